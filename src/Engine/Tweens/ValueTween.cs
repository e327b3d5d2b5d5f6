/*
 * Moves a value from start to end through a getter and setter, or only calls a function at the end
 * of a delay. ValueTween gets its start in ReadStart and then writes a mix of start and end for
 * each share of the way. Tweens.Run tries TryFastStep first and calls Advance with the same
 * seconds if that returns false. The arithmetic comes from the struct passed as TMath, so one
 * class serves numbers, vectors and colours.
 */
using System.Numerics;

namespace Zomvara.Engine;

internal interface ITweenMath<T>
{
    /// <summary>
    /// The share isn't clamped, so that an ease can swing past the end: Mix(10, 20, 1.2) gives 22.
    /// </summary>
    static abstract T Mix(T from, T to, float share);
    static abstract T Round(T value);
}

internal struct FloatMath : ITweenMath<float>
{
    public static float Mix(float a, float b, float k) => a + (b - a) * k;

    public static float Round(float v) => MathF.Round(v);
}

internal struct Vector2Math : ITweenMath<Vector2>
{
    public static Vector2 Mix(Vector2 a, Vector2 b, float k) => a + (b - a) * k;

    public static Vector2 Round(Vector2 v) => new(MathF.Round(v.X), MathF.Round(v.Y));
}

internal struct Vector3Math : ITweenMath<Vector3>
{
    public static Vector3 Mix(Vector3 a, Vector3 b, float k) => a + (b - a) * k;

    public static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));
}

internal struct Vector4Math : ITweenMath<Vector4>
{
    public static Vector4 Mix(Vector4 a, Vector4 b, float k) => a + (b - a) * k;

    public static Vector4 Round(Vector4 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z), MathF.Round(v.W));
}

internal struct ColorMath : ITweenMath<Color>
{
    public static Color Mix(Color a, Color b, float k) => Color.LerpUnclamped(a, b, k);

    /// <summary>
    /// Colours have no whole units, so snap changes nothing here.
    /// </summary>
    public static Color Round(Color v) => v;
}

/// <summary>Changes a value from its current one to an end value.</summary>
internal sealed class ValueTween<T, TMath>(Func<T> get, Action<T> set, T end, float seconds, in TweenOptions options)
    : Tween(seconds, options)
    where TMath : struct, ITweenMath<T>
{
    private readonly bool snap = options.snap;
    private T start = default!;

    public override object? endValue => end;

    internal override bool TryFastStep(float seconds)
    {
        if (!NextShare(seconds, out var share))
            return false;
        var value = TMath.Mix(start, end, share);
        set(snap ? TMath.Round(value) : value);
        return true;
    }

    protected override void ReadStart() => start = get();

    protected override void Apply(float share)
    {
        // At share 1 the end is taken as it is, because Mix can miss it by float rounding: from
        // 1e8 to 1 it gives 0.
        var value = share == 1 ? end : TMath.Mix(start, end, share);
        set(snap ? TMath.Round(value) : value);
    }
}

/// <summary>A delayed call of a function.</summary>
internal sealed class CallTween(Action action, float seconds, in TweenOptions options) : Tween(seconds, options with { loops = 1 })
{
    protected override void ReadStart() { }

    protected override void Apply(float share) { }

    // No value moves here, so only the arrival counts: the function runs if callbacks are wanted
    // and the tween is complete.
    protected override void Travel(double from, double to, bool callbacks)
    {
        if (callbacks && isComplete)
            Guard(action);
    }
}
