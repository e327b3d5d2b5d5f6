namespace Zomvara;

/// <summary>The looks of <see cref="ZVRooftop"/>.</summary>
public enum RooftopMode
{
    Regular,
    Summer,
    Autumn,
}
