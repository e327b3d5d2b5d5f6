/*
 * Pairs two values that are each a number, a formula or not given, and passes every operation on
 * to both halves, which are worked out independently.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A pair of numbers that may be expressions.</summary>
public readonly record struct FloatExpression2(FloatExpression x, FloatExpression y)
{
    public FloatExpression2(float x, float y)
        : this(new FloatExpression(x), new FloatExpression(y)) { }

    /// <inheritdoc cref="FloatExpression.isFormula"/>
    public bool isFormula => x.isFormula || y.isFormula;

    public static implicit operator bool(FloatExpression2 e) => e.x || e.y;

    /// <summary>
    /// Scales literal numbers only; a formula keeps its text and its result isn't scaled.
    /// </summary>
    public static FloatExpression2 operator *(FloatExpression2 e, float f) => new(e.x * f, e.y * f);

    public static FloatExpression2 operator /(FloatExpression2 e, float f) => new(e.x / f, e.y / f);

    /// <summary>
    /// Formulas pass through unlimited, since their value isn't known yet.
    /// </summary>
    public FloatExpression2 Clamp(Vector2 min, Vector2 max) => new(x.Clamp(min.X, max.X), y.Clamp(min.Y, max.Y));

    public (float? x, float? y) Unbox(ILevelVariables? level) => (x.Unbox(level), y.Unbox(level));

    public Float2 UnboxToFloat2(ILevelVariables? level)
    {
        var (a, b) = Unbox(level);
        // A half without a value becomes 0 with its flag off, whether it was empty or its formula
        // failed: 2 and an empty formula give (2, 0) with only x used.
        return new Float2(a ?? 0, b ?? 0, a.HasValue, b.HasValue);
    }

    public override string ToString() => PairText.Write(x, x.ToString(), y, y.ToString());

    public string ToStringDebug() => $"x: {x.ToStringDebug()}, y: {y.ToStringDebug()}";
}
