using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, turns and zooms what rooms show.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_MoveCamera : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, Float2Info(-100, -100, 200, 200), PositionPicker]
    public Float2? cameraPosition { get; set; } = new Float2(50, 50);

    [JsonProperty, IntInfo(1, 9999), InputField("%"), Off]
    public int? zoom { get; set; } = 100;

    [JsonProperty, FloatInfo(-9999, 9999), InputField("º"), Off]
    public float? angle { get; set; } = 0;

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Unset;

    /// <summary>Moves the camera itself, not the picture that it made.</summary>
    [
        JsonProperty(
            "real",
            customLocalizationKey: "editor.MoveCamera.realMovement",
            enableIfMethod: nameof(EnableRealMovementIf),
            saveIf: nameof(SaveRealMovementIf)
        ),
        Checkbox
    ]
    public bool realMovement { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableRealMovementWindowIf)), IntInfo(-1, 3)]
    public int window { get; set; } = -1;

    /// <summary>Levels from before version 53 stopped every movement of the top camera first.</summary>
    public bool legacyOnTopMovement { get; private set; }

    public bool EnableRealMovementIf() => isAdvanced || realMovement;

    public bool SaveRealMovementIf() => realMovement;

    public bool EnableRealMovementWindowIf() => realMovement && window != -1;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        legacyOnTopMovement = ZVLevelData.currentVersion < 53;
        if (ZVLevelData.currentVersion <= 24)
            rooms = [ZVEditorConstants.OnTopIndex];
    }
}
