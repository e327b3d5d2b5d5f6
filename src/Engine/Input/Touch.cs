using System.Numerics;

namespace Zomvara.Engine;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>A finger on the screen in this frame. Its position is in window pixels from the lower left.</summary>
public readonly record struct Touch(long fingerId, TouchPhase phase, Vector2 position);
