namespace Zomvara;

/// <summary>How a row comes and goes.</summary>
public enum TransitionType
{
    Smooth,
    Instant,
    Full,
}
