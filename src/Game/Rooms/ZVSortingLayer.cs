namespace Zomvara;

/// <summary>The sorting layers as level files number them; that is not their drawing order.</summary>
public enum ZVSortingLayer
{
    ForegroundParticles,
    Foreground,
    Default,
    Background,
    BackgroundParticles,
    Dialogue,
}
