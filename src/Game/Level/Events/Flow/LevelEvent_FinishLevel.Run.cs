/*
 * On the event's beat, advances the rank screen's game-over, flagged as not done by a player.
 */
namespace ZVLevelEditor;

public sealed partial class LevelEvent_FinishLevel
{
    public override void Run() => RunOnBeat(() => game.rankscreen.AdvanceGameover(false));
}
