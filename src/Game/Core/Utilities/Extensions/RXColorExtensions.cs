/*
 * Scales a colour's alpha without clamping the result, either as a new value or written over
 * another variable.
 */
namespace Zomvara;

public static class RXColorExtensions
{
    public static Color WithMultipliedAlpha(this Color color, float factor) => color with { a = color.a * factor };

    public static void ApplyMultipliedAlpha(this Color color, ref Color target, float factor) => target = color.WithMultipliedAlpha(factor);
}
