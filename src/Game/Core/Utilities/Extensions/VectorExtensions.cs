/*
 * Builds changed copies of vectors. The argument is passed by value and keeps its numbers, so
 * callers must use the result.
 */
using System.Numerics;

namespace Zomvara;

public static class VectorExtensions
{
    public static Vector2 xy(this Vector3 v) => new(v.X, v.Y);

    public static Vector3 AddX(this Vector3 v, float x) => v with { X = v.X + x };

    public static Vector3 AddY(this Vector3 v, float y) => v with { Y = v.Y + y };

    /// <summary>
    /// Adds to X and Y, while WithXY replaces them: (1, 2, 3) with 4 and 5 gives (5, 7, 3) here and
    /// (4, 5, 3) there.
    /// </summary>
    public static Vector3 AddXY(this Vector3 v, float x, float y) => new(v.X + x, v.Y + y, v.Z);

    public static Vector3 WithX(this Vector3 v, float x) => v with { X = x };

    public static Vector3 WithY(this Vector3 v, float y) => v with { Y = y };

    public static Vector3 WithZ(this Vector3 v, float z) => v with { Z = z };

    public static Vector3 WithXY(this Vector3 v, float x, float y) => new(x, y, v.Z);

    public static Vector2 WithX(this Vector2 v, float x) => v with { X = x };

    public static Vector2 WithY(this Vector2 v, float y) => v with { Y = y };

    /// <summary>
    /// Appends Z to a 2D vector; the Vector3 overload replaces it.
    /// </summary>
    public static Vector3 WithZ(this Vector2 v, float z) => new(v, z);
}
