namespace Zomvara;

/// <summary>What the buttons of a pad can mean.</summary>
public enum PadAction
{
    menuCancel = 52,
    menuSelect,
    gameplayInput,
    finerControl,
    up,
    down,
    left,
    right,
    gameplayCancel,
    faceLeft,
    faceUp,
}
