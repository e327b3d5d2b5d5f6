namespace Zomvara;

/// <summary>How a row appears and disappears.</summary>
public enum TransitionType
{
    Smooth,
    Instant,
    Full,
}
