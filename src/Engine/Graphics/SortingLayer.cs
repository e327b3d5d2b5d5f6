namespace Zomvara.Engine;

/// <summary>The first thing that decides what lies over what, back to front.</summary>
public enum SortingLayer
{
    Background,
    BackgroundParticles,
    Default,
    ForegroundParticles,
    Foreground,
    Dialogue,
}
