namespace Zomvara.Engine;

/// <summary>Layers of the drawing order, from back to front.</summary>
public enum SortingLayer
{
    Background,
    BackgroundParticles,
    Default,
    ForegroundParticles,
    Foreground,
    Dialogue,
}
