using Zomvara.Engine;

namespace Zomvara;

/// <summary>Answers what depends on the operating system: monitors, and where windows may stand.</summary>
public abstract class PlatformHelper
{
    public static PlatformHelper? instance;

    private (int x, int y) windowDanceResolution;

    /// <summary>The size of the stage on which windows may be placed, worked out once.</summary>
    public (int x, int y) WindowDanceResolution
    {
        get
        {
            if (windowDanceResolution != (0, 0)) return windowDanceResolution;
            windowDanceResolution = GetWindowDanceResolution();
            if (windowDanceResolution != (0, 0)) Log.Info($"Window Dance Resolution: {windowDanceResolution}");
            return windowDanceResolution;
        }
    }

    public virtual void ResetWindowStageValues() => windowDanceResolution = (0, 0);

    protected abstract (int x, int y) GetWindowDanceResolution();
}
