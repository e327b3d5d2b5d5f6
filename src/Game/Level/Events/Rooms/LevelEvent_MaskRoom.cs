using Zomvara;

namespace ZVLevelEditor;

public enum MaskType
{
    Image,
    Room,
    Color,
    None,
}

public enum AlphaMode
{
    Normal,
    Inverted,
}

/// <summary>Cuts a room's picture with pictures, with another room or by a colour.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_MaskRoom : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public MaskType maskType { get; set; }

    [JsonProperty("image", enableIfMethod: nameof(EnableIfImage)), Image]
    public string[] images { get; set; } = [];

    [JsonProperty(enableIfMethod: nameof(EnableFpsIf))]
    public float fps { get; set; } = 30;

    [JsonProperty(enableIfMethod: nameof(EnableIfRoom)), IntInfo(0, ZVEditorConstants.RoomCount - 1)]
    public int sourceRoom { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIfColor))]
    public ColorOrPalette keyColor { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(EnableIfColor)), IntInfo(0, 100), Slider("%")]
    public int colorCutoff { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIfColor)), IntInfo(0, 100), Slider("%")]
    public int colorFeathering { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableAlphaModeIf)), ToggleGroup]
    public AlphaMode alphaMode { get; set; }

    public bool EnableIfImage() => maskType == MaskType.Image;

    public bool EnableFpsIf() => EnableIfImage() && images.Length > 1;

    public bool EnableIfRoom() => maskType == MaskType.Room;

    public bool EnableIfColor() => maskType == MaskType.Color;

    public bool EnableAlphaModeIf() => maskType != MaskType.None;

    protected override void Decode(EventFields fields)
    {
        var single = fields.TakeText("image");
        base.Decode(fields);
        if (single is not null)
            images = single == "" ? [] : [single];
        // The event acts on its own line, unless a file names rooms.
        if (fields.Has(roomsKey))
            roomsUsage = RoomsUsage.ManyRooms;
    }
}
