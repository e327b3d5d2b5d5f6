/*
 * Holds three mutable numbers, stored as given without a range check.
 */
namespace Zomvara;

public sealed class RXColorHSL(float h = 0, float s = 0, float l = 0)
{
    public float h = h;
    public float s = s;
    public float l = l;
}
