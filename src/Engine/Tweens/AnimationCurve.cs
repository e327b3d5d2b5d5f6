namespace Zomvara.Engine;

/// <summary>A point of a curve, with the slopes before and after it.</summary>
public readonly record struct CurveKey(float time, float value, float slopeIn = 0, float slopeOut = 0);

/// <summary>A smooth curve through keys. Before the first and after the last key, the value is constant.</summary>
public sealed class AnimationCurve(params CurveKey[] keys)
{
    public IReadOnlyList<CurveKey> keys { get; } = keys;
    public float duration => keys.Count == 0 ? 0 : keys[^1].time;

    /// <summary>Makes a curve of straight lines between points.</summary>
    public static AnimationCurve Lines(params (float time, float value)[] points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var slopeIn = i == 0 ? 0 : Slope(i - 1);
            var slopeOut = i == points.Length - 1 ? 0 : Slope(i);
            keys[i] = new CurveKey(points[i].time, points[i].value, slopeIn, slopeOut);
        }
        return new AnimationCurve(keys);

        float Slope(int i) => (points[i + 1].value - points[i].value) / MathF.Max(points[i + 1].time - points[i].time, 1e-6f);
    }

    public static AnimationCurve Linear(float fromTime, float from, float toTime, float to) => Lines((fromTime, from), (toTime, to));

    public float Evaluate(float time)
    {
        if (keys.Count == 0)
            return 0;
        if (time <= keys[0].time)
            return keys[0].value;
        if (time >= keys[^1].time)
            return keys[^1].value;
        var i = 1;
        while (keys[i].time < time)
            i++;
        var (a, b) = (keys[i - 1], keys[i]);
        var span = b.time - a.time;
        var k = (time - a.time) / span;
        var (k2, k3) = (k * k, k * k * k);
        return (2 * k3 - 3 * k2 + 1) * a.value
            + (k3 - 2 * k2 + k) * span * a.slopeOut
            + (3 * k2 - 2 * k3) * b.value
            + (k3 - k2) * span * b.slopeIn;
    }
}
