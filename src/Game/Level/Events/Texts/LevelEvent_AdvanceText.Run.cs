/*
 * On the beat, advances each text listed in currentIds of the first floating text event with this
 * id, which is none until that event has run.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_AdvanceText
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (
                game.currentLevel.levelEvents.Find(e => e is LevelEvent_FloatingText other && other.id == id)
                is not LevelEvent_FloatingText shown
            )
                return;
            foreach (var number in shown.currentIds)
                Vfx.FindLyrics(number)?.AdvanceText(fadeOutDuration is { } beats ? Seconds(beats) : null);
        });
}
