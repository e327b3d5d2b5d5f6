/*
 * On its beat, starts one cluster of flying text in each chosen room, with samurai mode's text
 * instead of its own while that mode is on, and with a speed of 100 percent passed as 1.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_TextExplosion
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            var shown = ZVString.samuraiMode ? ZVString.SamuraiModeText : text ?? "";
            foreach (var room in rooms)
                scrVfxControl.RunScrollyTextCluster(
                    shown,
                    speed / 100,
                    ease,
                    mode == TextExplosionMode.Random,
                    color.ToColor().WithAlpha(1),
                    room,
                    direction == TextExplosionDirection.Right
                );
        });
}
