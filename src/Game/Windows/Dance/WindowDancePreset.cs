namespace Zomvara;

/// <summary>The ways in which a window dances.</summary>
public enum WindowDancePreset
{
    Move,
    Sway,
    Wrap,
    Ellipse,
    ShakePer,
}
