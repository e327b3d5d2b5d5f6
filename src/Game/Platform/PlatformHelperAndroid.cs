namespace Zomvara;

/// <summary>For phones: one screen, no windows.</summary>
public class PlatformHelperAndroid : PlatformHelper
{
    protected override Stage FindStage() => default;
}
