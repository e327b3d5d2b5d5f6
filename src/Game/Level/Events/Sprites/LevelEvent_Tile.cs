using Zomvara;

namespace ZVLevelEditor;

/// <summary>Repeats a decoration's image, and scrolls it.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed class LevelEvent_Tile : LevelEvent_Base, IDurationHaver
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

    public override string GetTooltipText() =>
        TooltipText.Lines(
            TooltipText.Named("editor.Tile.tiling", tiling),
            TooltipText.Named("editor.Tile.position", position),
            TooltipText.Named("editor.Tile.speed", speed)
        );

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (fields.Version <= 59 && position is { } old)
            position = old with { x = -old.x, y = -old.y };
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration("Tile R") is not { } decoration)
                return;
            if (tiling is null && position is null && speed is null)
                return;
            decoration.RepeatPicture();
            var seconds = Seconds(duration);
            var options = new TweenOptions { ease = ease, target = decoration };
            if (position is { xUsed: true } left)
                Tween.Replace(
                    ref decoration.offsetTweenX,
                    Tween.To(() => decoration.tileOffset.X, v => decoration.tileOffset.X = v, left.x, seconds, options)
                );
            if (position is { yUsed: true } up)
                Tween.Replace(
                    ref decoration.offsetTweenY,
                    Tween.To(() => decoration.tileOffset.Y, v => decoration.tileOffset.Y = v, up.y, seconds, options)
                );
            if (tiling is { xUsed: true } across)
                Tween.Replace(
                    ref decoration.tilingTweenX,
                    Tween.To(() => decoration.tileAmount.X, v => decoration.tileAmount.X = v, across.x, seconds, options)
                );
            if (tiling is { yUsed: true } down)
                Tween.Replace(
                    ref decoration.tilingTweenY,
                    Tween.To(() => decoration.tileAmount.Y, v => decoration.tileAmount.Y = v, down.y, seconds, options)
                );
            if (speed is { xUsed: true } right)
                decoration.SetTileSpeedX(right.x, tilingType, seconds, ease, interval, MeantBeat);
            if (speed is { yUsed: true } rise)
                decoration.SetTileSpeedY(rise.y, tilingType, seconds, ease, interval, MeantBeat);
        });
}
