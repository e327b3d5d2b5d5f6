/*
 * Applies the event to its decoration on the beat. Run looks the decoration up and starts one
 * tween for each of border, tint and opacity that isn't null, so a null setting leaves that
 * property alone. SetBorder also switches the outline and the pulse. The tweens are kept in fields
 * of the decoration, where a later event replaces them.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_Tint
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (FindDecoration() is not { } decoration)
                return;
            var look = decoration.look;
            var options = new TweenOptions { ease = ease, target = decoration };
            var seconds = Seconds(duration);
            if (border is { } kind)
                SetBorder(decoration, kind, seconds, options);
            if (tint is { } tinted)
            {
                // False isn't the same as null: it fades the overlay to clear, while null starts
                // no tween.
                var color = tinted ? tintColor.ToColor() : Color.clear;
                Tween.Replace(ref decoration.tintTween, Tween.To(() => look.overlay, v => look.overlay = v, color, seconds, options));
            }
            if (opacity is { } percent)
                Tween.Replace(
                    ref decoration.opacityTween,
                    Tween.To(() => look.opacity, v => look.opacity = v, percent / 100f, seconds, options)
                );
        });

    private void SetBorder(CustomSprite decoration, BorderType kind, float seconds, in TweenOptions options)
    {
        var look = decoration.look;
        var color = kind == BorderType.None ? Color.clear : borderColor.ToColor();
        look.outline = kind == BorderType.Outline;
        Tween.Replace(ref decoration.borderTween, Tween.To(() => look.border, v => look.border = v, color, seconds, options));
        // None passes false whatever borderPulse says, so the pulse doesn't go on for a border
        // that is fading out.
        scrVolumeTracker.Replace(
            ref decoration.borderGlowTracker,
            kind == BorderType.None ? false : borderPulse,
            () => look.border,
            v => look.border = v,
            borderPulseMin,
            borderPulseMax,
            color.a
        );
    }
}
