using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, scales and turns the picture of one room.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_MoveRoom : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, Float2Info(-10000, -10000, 10000, 10000), PositionPicker]
    public Float2? roomPosition { get; set; } = new Float2(50, 50);

    [JsonProperty, PositionPicker, Off]
    public Float2? scale { get; set; } = new Float2(100, 100);

    [JsonProperty, FloatInfo(-9999, 9999), InputField("º"), Off]
    public float? angle { get; set; } = 0;

    [JsonProperty, PositionPicker(crosshair: true), Off]
    public Float2? pivot { get; set; } = new Float2(50, 50);

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;
}
