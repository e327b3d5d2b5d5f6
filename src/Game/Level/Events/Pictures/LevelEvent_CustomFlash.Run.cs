/*
 * Fades a room's overlay between two colours on the beat, weakened by the player's flash settings.
 * Both ends of the fade are worked out when the beat arrives, so unset values can start from the
 * overlay's present colour.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_CustomFlash
{
    /// <summary>Slower changes are no flashes: nobody needs them weaker.</summary>
    private const float SlowSeconds = 3;

    public override void Run() =>
        RunOnBeat(() =>
        {
            // A background flash does nothing if the top camera is among the rooms.
            if (background && rooms.Contains(scrVfxControl.TopCameraIndex))
                return;
            var seconds = Seconds(duration);
            var allowed = Persistence.GetFlashIntensity() / 100f;
            // Short changes get the allowed brightness, and from 3 seconds on the full one. With
            // 0.4 allowed, 1.5 seconds gives about 0.58.
            var brightness = allowed + (1 - allowed) * Eases.Evaluate(Ease.InSine, MathF.Min(seconds / SlowSeconds, 1));
            var strength = reducedStrength is { } reduced && game.reducedFlash ? Math.Clamp(reduced, 0, 100) / 100f : 1;
            foreach (var room in rooms)
            {
                var overlay = background ? Vfx.GetRoomBackgroundOverlay(room) : Vfx.GetRoomOverlay(room);
                var now = overlay.sprite.color;
                overlay.TweenColorFromTo(
                    Shade(startColor, startOpacity * strength / 100, now),
                    Shade(endColor, endOpacity / 100f, now),
                    seconds,
                    ease
                );
            }

            // A null opacity stays null through the arithmetic and falls back to the present
            // alpha.
            Color Shade(ColorOrPalette? color, float? opacity, Color now) =>
                (color?.ToColor() ?? now).WithAlpha(opacity ?? now.a).WithBrightness(brightness);
        });
}
