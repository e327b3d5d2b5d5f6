/*
 * Changes border, tint and opacity of the hands in the event's rooms. Run works out the two
 * colours once, and TintArm applies them to each sprite of the targeted arms. A setting that is
 * null leaves its part of the look alone.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_PaintHands
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            // Null means no change, while a border that is switched off becomes clear, so TintArm
            // still tweens the old one away.
            Color? borderTo =
                border is null ? null
                : HasBorder() ? borderColor.ToColor()
                : Color.clear;
            Color? tintTo =
                tint is null ? null
                : HasTint() ? tintColor.ToColor()
                : Color.clear;
            foreach (var place in rooms)
            foreach (var arm in game.GetHandControllerFromInt(place).Targets(hands))
                TintArm(arm, borderTo, tintTo);
        });

    private void TintArm(ZVArm arm, Color? borderTo, Color? tintTo)
    {
        var seconds = Seconds(duration);
        foreach (var sprite in arm.allSprites)
        {
            if (borderTo is { } line)
            {
                sprite.SetBorderType(border == BorderType.Outline);
                sprite.TweenBorder(arm.dontOutline.Contains(sprite) ? Color.clear : line, seconds, ease);
                // Called without a pulse too, then with false, so that the sprite's tracker
                // follows each border change.
                scrVolumeTracker.Replace(
                    ref sprite.borderGlowTracker,
                    HasBorder() ? borderPulse : false,
                    () => sprite.shaderData.borderColor,
                    v => sprite.shaderData.borderColor = v,
                    borderPulseMin,
                    borderPulseMax,
                    line.a
                );
            }
            if (tintTo is { } color)
                sprite.TweenTint(color, seconds, ease);
            // The setting is in percent: 50 tweens to 0.5.
            if (opacity is { } percent)
                sprite.TweenOpacity(percent / 100f, seconds, ease);
        }
    }
}
