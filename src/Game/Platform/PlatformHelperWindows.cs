namespace Zomvara;

/// <summary>For every computer with windows.</summary>
public class PlatformHelperWindows : PlatformHelper
{
    protected override (int x, int y) GetWindowDanceResolution() => ((int)Stage().width, (int)Stage().height);
}
