namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetHeartExplodeInterval
{
    public override void Run() => (game.currentLevel.heartExplodeType, game.currentLevel.crotchetsToExplode) = (intervalType, interval);
}
