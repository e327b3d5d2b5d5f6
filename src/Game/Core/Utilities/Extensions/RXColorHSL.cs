/*
 * Holds three mutable floats, 0 by default, without checking their range.
 */
namespace Zomvara;

public sealed class RXColorHSL(float h = 0, float s = 0, float l = 0)
{
    public float h = h,
        s = s,
        l = l;
}
