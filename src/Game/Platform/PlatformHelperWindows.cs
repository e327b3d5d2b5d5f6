namespace Zomvara;

/// <summary>For desktop computers of every operating system.</summary>
public class PlatformHelperWindows : PlatformHelper
{
    /// <summary>On monitors of another scale a window would change its size, so the stage ends before them.</summary>
    protected override Stage FindStage()
    {
        var own = App.window?.monitor ?? Monitors.FirstOrDefault();
        if (own is null)
            return default;
        var used = Monitors.FindAll(m => m == own || ZVC.windowMovement != WindowMovement.OneScreen && m.scale == own.scale);
        return Stage.Find([.. used.Select(static m => new Stage(m.x, m.y, m.x + m.width, m.y + m.height))], used.IndexOf(own));
    }
}
