/*
 * Names fixed orders from -100 to 2000, with Sprite at 0 and Background as the only negative one.
 */
namespace Zomvara;

/// <summary>Drawing orders inside one sorting layer.</summary>
public static class ZVSortingOrder
{
    public const int Background = -100;
    public const int Sprite = 0;
    public const int Foreground = 1;
    public const int BackgroundOverlay = 50;
    public const int HitStrip = 500;
    public const int PauseOverlay = 2000;
}
