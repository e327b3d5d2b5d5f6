/*
 * Carries two floats, each with a flag that tells whether it was given. The constructors without
 * flags set both, and the arithmetic operators build their results through one of them, so a
 * result counts as fully given even when an operand wasn't. Only the text, the formulas and the
 * test for true look at the flags.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A pair in which each component may be left unset, so that an event can change only one of them.</summary>
public record struct Float2(float x, float y, bool xUsed, bool yUsed)
{
    public static readonly Float2 one = new(1, 1);
    public static readonly Float2 zero = new(0, 0);
    /// <summary>
    /// Both flags are off, so this tests as false, while zero tests as true.
    /// </summary>
    public static readonly Float2 empty = default;

    public Float2(float x, float y)
        : this(x, y, xUsed: true, yUsed: true) { }

    public Float2(Vector2 v)
        : this(v.X, v.Y) { }

    /// <summary>
    /// Needs at least two elements; further ones are ignored.
    /// </summary>
    public Float2(int[] pair)
        : this(pair[0], pair[1]) { }

    public float[] asArray
    {
        readonly get => [x, y];
        // Changes the numbers only. The flags stay, so an unset component remains unset.
        set
        {
            x = value[0];
            y = value[1];
        }
    }

    /// <summary>
    /// Drops the flags: an unset component passes on its stored number.
    /// </summary>
    public readonly Vector2 ToVector2() => new(x, y);

    /// <summary>An unset component becomes an empty formula.</summary>
    public readonly FloatExpression2 ToExpressions() => new(xUsed ? x : FloatExpression.EmptyInput, yUsed ? y : FloatExpression.EmptyInput);

    /// <summary>Rounds both values to the nearest integer, halves to the even one.</summary>
    public readonly (int x, int y) ToVector2Int() => ((int)MathF.Round(x), (int)MathF.Round(y));

    public static implicit operator Vector2(Float2 v) => v.ToVector2();

    public static explicit operator Float2(Vector2 v) => new(v);

    /// <summary>
    /// Asks whether a component was given, not whether it differs from 0.
    /// </summary>
    public static implicit operator bool(Float2 v) => v.xUsed || v.yUsed;

    public static Float2 operator +(Float2 a, Float2 b) => new(a.x + b.x, a.y + b.y);

    public static Float2 operator -(Float2 a, Float2 b) => new(a.x - b.x, a.y - b.y);

    public static Float2 operator *(Float2 a, Float2 b) => new(a.x * b.x, a.y * b.y);

    public static Float2 operator /(Float2 a, Float2 b) => new(a.x / b.x, a.y / b.y);

    public static Float2 operator *(Float2 a, float f) => new(a.x * f, a.y * f);

    public static Float2 operator *(float f, Float2 a) => a * f;

    public static Float2 operator /(Float2 a, float f) => new(a.x / f, a.y / f);

    /// <summary>
    /// Divides the number by each component: 6 / (2, 3) gives (3, 2).
    /// </summary>
    public static Float2 operator /(float f, Float2 a) => new(f / a.x, f / a.y);

    public override readonly string ToString() => PairText.Write(xUsed, NumberText.Write(x), yUsed, NumberText.Write(y));
}
