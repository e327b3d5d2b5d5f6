using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, turns and scales a row, its character or its heart.</summary>
[LevelEventInfo(defaultRow: 0, categories: [EventCategory.RowFX])]
public sealed class LevelEvent_MoveRow : LevelEvent_Base, IDurationHaver
{
    private const float Percent = 0.01f;

    /// <summary>
    /// The slowing-down part of a custom ease takes at least this share of the time: without any, the move would end in a jump.
    /// </summary>
    private const float ShortestDeceleration = 0.001f;

    /// <summary>In beats. A shorter move is a jump to another place.</summary>
    private const float ShortestMove = 0.001f;

    [JsonProperty, ToggleGroup]
    public new MoveRowTarget target { get; set; }

    /// <summary>Switched off, the row goes back to its place in the room's layout.</summary>
    [JsonProperty(enableIfMethod: nameof(IsWholeRow)), Checkbox]
    public bool customPosition { get; set; } = true;

    [JsonProperty(enableIfMethod: nameof(Moves)), ExpPositionPicker(percent: false)]
    public FloatExpression2? rowPosition { get; set; } = new(50, 50);

    [JsonProperty(enableIfMethod: nameof(Moves)), ExpPositionPicker, Off]
    public FloatExpression2? scale { get; set; } = new(1, 1);

    [JsonProperty(enableIfMethod: nameof(Moves)), InputField("º"), Off]
    public FloatExpression? angle { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnablePivotIf)), SliderPercent, Off]
    public float? pivot { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(Moves)), InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableEaseIf))]
    public Ease ease { get; set; } = Ease.Linear;

    [JsonProperty(enableIfMethod: nameof(Moves)), FloatInfo(0), InputField("beats"), Off]
    public float? accelerationDuration { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableDecelerationIf)), FloatInfo(0), InputField("beats"), Off]
    public float? decelerationDuration { get; set; } = 0;

    public bool IsWholeRow() => target == MoveRowTarget.WholeRow;

    public bool Moves() => !IsWholeRow() || customPosition;

    public bool EnablePivotIf() => IsWholeRow() && customPosition;

    public bool EnableEaseIf() => Moves() && accelerationDuration is null;

    public bool EnableDecelerationIf() => Moves() && accelerationDuration is not null;

    public override string? GetTooltipText()
    {
        var part = IsWholeRow() ? "" : " - " + ZVString.GetEnumValue(target);
        if (TooltipText.Row(row) is not { } name)
            return null;
        return !Moves()
            ? name + part
            : TooltipText.Lines(
                name + part,
                TooltipText.Named("editor.MoveRow.rowPosition", rowPosition),
                TooltipText.Named("editor.MoveRow.scale", scale),
                TooltipText.Named("editor.MoveRow.angle", angle),
                TooltipText.Named("editor.MoveRow.pivot", EnablePivotIf() ? pivot : null)
            );
    }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (fields.Version <= 24)
            customPosition = true;
    }

    /// <summary>It follows its formulas. A move that takes time would never get further than its first frame.</summary>
    public override bool runsInEachFrame =>
        Moves() && duration <= 0 && (rowPosition is { isFormula: true } || scale is { isFormula: true } || angle is { isFormula: true });

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rows.ElementAtOrDefault(row)?.ent is not { } shown)
                return;
            // A jump to another place is no jump from the floor.
            if (target != MoveRowTarget.Heart && duration <= ShortestMove && game.currentLevel.rowReflectionsJumping)
                game.rows[row].UpdateReflectionOrigin();
            if (!IsWholeRow())
            {
                SetMovingTweens(shown);
                return;
            }
            if (!shown.customPosition && customPosition)
            {
                shown.moves[0].x?.Kill();
                shown.moves[0].y?.Kill();
            }
            shown.customPosition = customPosition;
            if (customPosition)
                SetMovingTweens(shown);
            // The other rows glide to their places. If that began anew in each frame, they would stand still.
            if (!goesOn)
                game.rooms[Math.Clamp(game.rows[row].room, 0, game.rooms.Length - 1)].RepositionRowsAndStrips(instant: false);
        });

    /// <summary>
    /// An ease that speeds up evenly, keeps its speed and slows down evenly. Turns the share of the time into the share of the way.
    /// </summary>
    public static Func<float, float> VelocityBasedEase(float accelerationSeconds, float decelerationSeconds, float duration)
    {
        var a = Math.Clamp(accelerationSeconds / duration, 0, 1);
        var b = Math.Clamp(decelerationSeconds / duration, 0, 1);
        var full = 1 - a - b;
        if (full < 0)
            (a, b, full) = (a / (a + b), b / (a + b), 0);
        var speed = 1 / (full + (a + b) / 2);
        return t =>
        {
            t = Math.Clamp(t, 0, 1);
            if (t < a)
                return t * t * speed / (2 * a);
            if (t < a + full)
                return (t - a / 2) * speed;
            var left = 1 - t;
            return b > 0 ? Math.Clamp(1 - left * left * speed / (2 * b), 0, 1) : 1;
        };
    }

    private void SetMovingTweens(RowEntity shown)
    {
        var level = game.currentLevel;
        var seconds = Seconds(duration);
        var moves = shown.moves[(int)target];
        // This may also make the event linear, so it comes before the ease is read.
        var easing = OwnEase(seconds);
        var options = new TweenOptions { ease = ease, easing = easing };
        var part = target switch
        {
            MoveRowTarget.Character => shown.characterContainer,
            MoveRowTarget.Heart => shown.heartContainer,
            _ => shown.transform,
        };
        // The character's container has the position. Scale and angle belong to the character itself.
        var sized = target == MoveRowTarget.Character ? shown.character.transform : part;

        var (x, y) = rowPosition?.Unbox(level) ?? default;
        if (x is { } left)
            Tween.Replace(ref moves.x, part.TweenLocalX(scrVfxControl.ZVWidth * left * Percent, seconds, options));
        if (y is { } up)
            Tween.Replace(ref moves.y, part.TweenLocalY(scrVfxControl.ZVHeight * up * Percent, seconds, options));
        if (angle?.Unbox(level) is { } degrees)
            shown.Rotate(degrees, seconds, ease, target);
        var (wide, high) = scale?.Unbox(level) ?? default;
        if (wide is { } width)
            Tween.Replace(ref moves.scaleX, sized.TweenScaleX(width, seconds, options));
        if (high is { } height)
            Tween.Replace(ref moves.scaleY, sized.TweenScaleY(height, seconds, options));
        if (pivot is { } around && IsWholeRow())
            Tween.Replace(
                ref shown.pivotTween,
                Tween.To(() => shown.pivot, v => shown.pivot = v, around, seconds, new() { ease = ease, target = shown })
            );
    }

    private Func<float, float>? OwnEase(float seconds)
    {
        if (accelerationDuration is not { } speedUp || seconds <= 0)
            return null;
        var acceleration = Seconds(speedUp);
        var deceleration = decelerationDuration is { } slowDown ? Seconds(slowDown) : acceleration;
        if (acceleration == 0 && deceleration == 0)
        {
            ease = Ease.Linear;
            return null;
        }
        return VelocityBasedEase(acceleration, deceleration == 0 ? ShortestDeceleration : deceleration, seconds);
    }
}
