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

/// <summary>One finger in this frame; the position in window pixels from the lower left.</summary>
public readonly record struct Touch(long fingerId, TouchPhase phase, Vector2 position);
