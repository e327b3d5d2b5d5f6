namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetHeartExplodeVolume
{
    public override void Run() => game.currentLevel.heartExplodeMultiplier = volume / 100f;
}
