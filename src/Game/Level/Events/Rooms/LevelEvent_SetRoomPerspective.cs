using Zomvara;

namespace ZVLevelEditor;

/// <summary>Drags the corners of a room's picture.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_SetRoomPerspective : LevelEvent_Base, IDurationHaver
{
    private const int Corners = 4;

    /// <summary>Bottom left, bottom right, top left, top right, in percent of the room.</summary>
    [JsonProperty, FixedLength(Corners), SetRoomPerspective(-10000, 10000)]
    public Float2[] cornerPositions { get; set; } = [new(0, 0), new(100, 0), new(0, 100), new(100, 100)];

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public readonly bool[] cornersUsed = [true, true, true, true];
}
