using Zomvara;

namespace ZVLevelEditor;

/// <summary>Repeats a decoration's picture and moves it.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed partial class LevelEvent_Tile : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, PositionPicker(switchUnits: false)]
    public Float2? tiling { get; set; } = new Float2(2, 2);

    [JsonProperty, PositionPicker(switchUnits: false), Off]
    public Float2? position { get; set; } = Float2.zero;

    [JsonProperty, PositionPicker(switchUnits: false, units: "px"), Off]
    public Float2? speed { get; set; } = Float2.zero;

    [JsonProperty(enableIfMethod: nameof(EnableTilingIf)), ToggleGroup]
    public TilingType tilingType { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIntervalIf)), FloatInfo(0.01f), InputField("beats")]
    public float interval { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableSpeedDescriptionIf)), Description("editor.SetBackgroundColor.speedDescription")]
    public string? speedDescription => null;

    [JsonProperty(enableIfMethod: nameof(EnablePulseDescriptionIf)), Description("editor.SetBackgroundColor.pulseDescription")]
    public string? pulseDescription => null;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public bool EnableTilingIf() => speed.HasValue;

    public bool EnableIntervalIf() => speed.HasValue && tilingType == TilingType.Pulse;

    public bool EnableSpeedDescriptionIf() => speed.HasValue && tilingType == TilingType.Scroll;

    public bool EnablePulseDescriptionIf() => EnableIntervalIf();

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (ZVLevelData.currentVersion <= 59 && position is { } old)
            position = old with { x = -old.x, y = -old.y };
    }
}
