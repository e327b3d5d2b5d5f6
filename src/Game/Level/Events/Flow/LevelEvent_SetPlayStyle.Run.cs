/*
 * On the event's beat, gives the level its next bar, then gives the conductor the play style.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetPlayStyle
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (Relative)
                game.currentLevel.SetNextBarRelative(NextBar);
            else
                game.currentLevel.SetNextBar(NextBar);
            conductor.SetPlayStyle(PlayStyle);
        });
}
