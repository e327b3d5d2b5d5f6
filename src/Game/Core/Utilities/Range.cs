namespace Zomvara;

/// <summary>A span of floats.</summary>
public struct Range(float min, float max)
{
    public float min = min;
    public float max = max;

    public Range(float value)
        : this(value, value) { }

    /// <summary>A random value between min and max, both included.</summary>
    public readonly float RandomValue() => min + (max - min) * RXRandom.Share();
}
