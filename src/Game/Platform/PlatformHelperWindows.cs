namespace Zomvara;

/// <summary>For desktop computers of every operating system.</summary>
public class PlatformHelperWindows : PlatformHelper
{
    protected override (int x, int y) GetWindowDanceResolution() => ((int)Stage().width, (int)Stage().height);
}
