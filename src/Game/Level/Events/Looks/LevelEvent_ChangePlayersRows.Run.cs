/*
 * Changes which players the rows belong to, through RunOnBeat in Run and immediately in
 * TaggedActionVariant, with the same arguments.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ChangePlayersRows
{
    private bool ForOnePlayer => playerMode == PlayerMode.OnePlayer || playerMode == PlayerMode.OneOrTwoPlayers && !GC.twoPlayerMode;
    private bool Warns => !game.currentLevel.disableRowChangeWarningFlashes;

    /// <summary>
    /// Beats count from 1 here and from 0 in the call, so beat 3 passes 2.
    /// </summary>
    public override void Run() =>
        RunOnBeat(() => game.ChangeRowPlayers(ForOnePlayer, players, beat - 1, 0, flashingOnBeat, Warns, cpuMarkers));

    public override void TaggedActionVariant() =>
        game.ChangeRowPlayersImmediately(ForOnePlayer, players, beat - 1, 0, flashingOnBeat, Warns, cpuMarkers);
}
