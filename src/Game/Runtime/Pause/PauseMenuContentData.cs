namespace Zomvara;

/// <summary>What the pause menu offers to choose from.</summary>
public static class PauseMenuContentData
{
    /// <summary>Windows can only dance for real where programs may place them.</summary>
    public static WindowMovement[] WindowMovements() =>
        scnBase.isLinux || scnBase.isMobile || scnBase.isConsole
            ? [WindowMovement.Simulate]
            : [WindowMovement.Full, WindowMovement.OneScreen, WindowMovement.Simulate];
}
