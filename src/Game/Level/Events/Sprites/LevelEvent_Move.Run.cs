using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_Move
{
    private const float Percent = 0.01f;

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration("Move R") is not { } decoration)
                return;
            var (level, seconds, place, player) = (game.currentLevel, Seconds(duration), decoration.transform, decoration.customAnimation);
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
