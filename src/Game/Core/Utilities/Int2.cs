/*
 * Does arithmetic on integer pairs component by component and converts them from tuples, to
 * Vector2 and to or from arrays. Operators return new pairs.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A pair of whole numbers.</summary>
public record struct Int2(int x, int y)
{
    /// <summary>
    /// Reading builds a new array, so changing its elements doesn't change the pair. Assigning
    /// needs at least two elements and ignores further ones.
    /// </summary>
    public int[] asArray
    {
        readonly get => [x, y];
        set
        {
            x = value[0];
            y = value[1];
        }
    }

    /// <summary>Rounds both values to the nearest integer, halves to the even one.</summary>
    public static Int2 Round(Vector2 v) => new((int)MathF.Round(v.X), (int)MathF.Round(v.Y));

    /// <summary>
    /// Compares each component separately: (1, 5) and (3, 2) give (3, 5).
    /// </summary>
    public static Int2 Max(Int2 a, Int2 b) => new(Math.Max(a.x, b.x), Math.Max(a.y, b.y));

    public static Int2 operator +(Int2 a, Int2 b) => new(a.x + b.x, a.y + b.y);

    public static Int2 operator -(Int2 a, Int2 b) => new(a.x - b.x, a.y - b.y);

    public static Int2 operator *(Int2 a, int factor) => new(a.x * factor, a.y * factor);

    /// <summary>
    /// Truncates towards zero, so -3 / 2 is -1; a zero divisor throws.
    /// </summary>
    public static Int2 operator /(Int2 a, int divisor) => new(a.x / divisor, a.y / divisor);

    public static implicit operator Int2((int x, int y) pair) => new(pair.x, pair.y);

    public static implicit operator Vector2(Int2 v) => new(v.x, v.y);

    public override readonly string ToString() => $"x: {x} y: {y}";
}
