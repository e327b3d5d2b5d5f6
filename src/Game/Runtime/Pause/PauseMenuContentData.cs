namespace Zomvara;

/// <summary>The choices that the pause menu offers for its settings.</summary>
public static class PauseMenuContentData
{
    /// <summary>Windows can dance on the desktop only where the system lets programs move them.</summary>
    public static WindowMovement[] WindowMovements() =>
        scnBase.isLinux || scnBase.isMobile || scnBase.isConsole
            ? [WindowMovement.Simulate]
            : [WindowMovement.Full, WindowMovement.OneScreen, WindowMovement.Simulate];
}
