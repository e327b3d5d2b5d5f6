/*
 * Eases the game's visual speed to the event's value on its beat, through one tween slot that all
 * events of this kind share.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetSpeed
{
    /// <summary>One for all events: the last one decides.</summary>
    private static Tween? setSpeedTween;

    public static void ResetStatics() => setSpeedTween = null;

    public override void Run() =>
        RunOnBeat(() =>
        {
            // Read once, when the callback runs. With a visualSpeed of 3 and a ZVTime.speed of 1.5
            // the tween starts at 2.
            var now = game.visualSpeed / ZVTime.speed;
            Tween.Replace(
                ref setSpeedTween,
                Tween.To(
                    () => now,
                    v => game.SetVisualSpeed(v),
                    speed,
                    Seconds(duration),
                    new()
                    {
                        ease = ease,
                        unscaled = true,
                        target = game,
                    }
                )
            );
        });
}
