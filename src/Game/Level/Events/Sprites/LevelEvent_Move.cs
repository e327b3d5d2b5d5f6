using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, scales and turns a decoration.</summary>
[LevelEventInfo(usesTargetId: true)]
public sealed class LevelEvent_Move : LevelEvent_Base, IDurationHaver
{
    private const float Percent = 0.01f;

    // Up to version 64 the frames of one character were 16 x 31 pixels. Now they are 19 x 37, so its pivots in old files are converted.
    private const float OldWidthShare = 16f / 19f;

    private const float OldHeightShare = 31f / 37f;

    /// <summary>The middle of a frame, in percent.</summary>
    private const float Middle = 50;

    [JsonProperty("position"), ExpPositionPicker(percent: false)]
    public FloatExpression2? spritePosition { get; set; } = new(50, 50);

    [JsonProperty, ExpPositionPicker, Off]
    public FloatExpression2? scale { get; set; } = new(1, 1);

    [JsonProperty, InputField("º"), Off]
    public FloatExpression? angle { get; set; } = 0;

    [JsonProperty, PositionPicker(crosshair: true), Off]
    public Float2? pivot { get; set; } = new Float2(50, 50);

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>The event that makes the decoration whose id is <see cref="LevelEvent_Base.target"/>.</summary>
    public LevelEvent_MakeSprite? makeSprite => ZVLevelData.current?.FindSprite(target);

    public override string GetTooltipText() =>
        TooltipText.Lines(
            TooltipText.Named("editor.Move.spritePosition", spritePosition),
            TooltipText.Named("editor.Move.scale", scale),
            TooltipText.Named("editor.Move.angle", angle),
            TooltipText.Named("editor.Move.pivot", pivot)
        );

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (fields.Version > 64 || pivot is not { } old || fields.Document?.FindSprite(target)?.character != Character.Beans)
            return;
        pivot = old with
        {
            x = old.xUsed ? (old.x - Middle) * OldWidthShare + Middle : old.x,
            y = old.yUsed ? (old.y - Middle) * OldHeightShare + Middle : old.y,
        };
    }

    /// <summary>It follows its formulas. A move that takes time would never get further than its first frame.</summary>
    public override bool runsInEachFrame =>
        duration <= 0 && (spritePosition is { isFormula: true } || scale is { isFormula: true } || angle is { isFormula: true });

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration(goesOn ? null : "Move R") is not { } decoration)
                return;
            var level = game.currentLevel;
            var seconds = Seconds(duration);
            var place = decoration.transform;
            var player = decoration.customAnimation;
            var options = new TweenOptions { ease = ease, target = decoration };

            var (x, y) = spritePosition?.Unbox(level) ?? default;
            if (x is { } left)
                Tween.Replace(
                    ref decoration.positionTweenX,
                    place.TweenLocalX(scrVfxControl.CanvasWidth * left * Percent, seconds, options)
                );
            if (y is { } up)
                Tween.Replace(
                    ref decoration.positionTweenY,
                    place.TweenLocalY(scrVfxControl.CanvasHeight * up * Percent, seconds, options)
                );

            var (wide, high) = scale?.Unbox(level) ?? default;
            if (wide is { } width)
                Tween.Replace(ref decoration.scaleTweenX, place.TweenScaleX(width, seconds, options));
            if (high is { } height)
                Tween.Replace(ref decoration.scaleTweenY, place.TweenScaleY(height, seconds, options));

            if (angle?.Unbox(level) is { } degrees)
                decoration.Rotate(degrees, seconds, ease);

            if (pivot is { xUsed: true } across)
                Tween.Replace(
                    ref decoration.pivotTweenX,
                    Tween.To(() => player.pivotX, v => player.pivotX = v, across.x * Percent, seconds, options)
                );
            if (pivot is { yUsed: true } above)
                Tween.Replace(
                    ref decoration.pivotTweenY,
                    Tween.To(() => player.pivotY, v => player.pivotY = v, above.y * Percent, seconds, options)
                );
        });
}
