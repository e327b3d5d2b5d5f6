namespace Zomvara;

/// <summary>Where a level is: waiting, playing by hand, in a cutscene.</summary>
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
