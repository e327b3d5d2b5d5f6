namespace ZVLevelEditor;

/// <summary>Chooses which rooms are seen, and how high each one is.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRooms)]
public sealed partial class LevelEvent_ShowRooms : LevelEvent_Base, IDurationHaver
{
    /// <summary>Percent of the screen; a room with 0 takes its share of what the others leave.</summary>
    [JsonProperty, FixedLength(ZVEditorConstants.RoomCount), ShowRooms]
    public int[] heights { get; set; } = [0, 0, 0, 0];

    [JsonProperty("transitionTime"), InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.InOutSine;
}
