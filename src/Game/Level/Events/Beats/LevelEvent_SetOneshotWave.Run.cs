/*
 * On its beat, gives a oneshot row's line its wave type and size; a row without such a line is
 * left alone.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetOneshotWave
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            if (game.rows[row].ent?.oneshotRowController is not { } line)
                return;
            line.waveManager.waveType = waveType;
            (line.waveHeightMultiplier, line.waveWidthMultiplier) = (height / 100f, width / 100f);
        });
}
