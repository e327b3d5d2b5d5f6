namespace ZVLevelEditor;

public sealed partial class LevelEvent_AddOneshotBeat
{
    /// <summary>The beat of the song, from its start, on which the hit falls.</summary>
    public float absoluteClapPos => BarAndBeatToAbsoluteBeat(barAndBeat, game.currentLevel.crotchetsInEachBar) + tick + delay;
}
