namespace Zomvara;

/// <summary>For phones: one screen, no windows.</summary>
public class PlatformHelperAndroid : PlatformHelper
{
    protected override (int x, int y) GetWindowDanceResolution() => (0, 0);
}
