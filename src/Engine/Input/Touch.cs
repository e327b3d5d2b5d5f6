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
/// <param name="at">The real time at which the finger came down or went up, if the system told it.</param>
public readonly record struct Touch(long fingerId, TouchPhase phase, Vector2 position, double? at = null)
{
    /// <summary>When the finger came down or went up, on the clock of the sound.</summary>
    public double time => Input.CountedTime(at);
}
