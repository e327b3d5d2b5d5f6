namespace Zomvara;

/// <summary>What a player can do. Main is the press that is judged against beats.</summary>
public enum ZVInputAction
{
    Main,
    Cancel,
    Left,
    Right,
    Up,
    Down,
    Skip,
    Restart,
    Quit,
    FinerControl,
    FaceLeft,
    FaceUp,
    Select,
    None,
}
