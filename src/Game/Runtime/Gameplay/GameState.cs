namespace Zomvara;

/// <summary>What the game is doing: waiting for the players, playing, or showing a cutscene.</summary>
public enum GameState
{
    PreStart,
    SpacePressedPreStart,
    HandmodePreCutscene,
    Handmode,
    Cutscene,
    CutsceneSkippable,
    RankShown,
}
