namespace Zomvara;

/// <summary>Lets the windows of a level dance, if it has any: those of the desktop, or simulated ones.</summary>
public sealed class WindowDance(scnGame scene) : ZVClass
{
    public WindowChoreographer? choreographer;

    /// <summary>The windows are there.</summary>
    public bool isRunning => choreographer is { setup: true };

    /// <summary>Null while the picture is on the screen as usual.</summary>
    public WindowChoreographer? shown => choreographer is { setup: true, showsWindows: true } ? choreographer : null;

    public void Begin()
    {
        if (ZVC.windowDance && scene.currentLevel.data is { usesWindowDance: true } document)
            scene.StartRoutine(Open(document.windowCount));
    }

    private IEnumerator<Wait> Open(int windowCount)
    {
        if (ZVC.windowMovement != WindowMovement.Simulate && App.window is not null)
        {
            choreographer = new RealWindowChoreographer();
            yield return Wait.For(scene.StartRoutine(choreographer.Setup(windowCount)));
            if (isRunning)
                yield break;
            Log.Warning("Not all windows can be opened: the game draws them itself");
            choreographer.OnDestroy();
        }
        choreographer = new VirtualWindowChoreographer();
        scene.StartRoutine(choreographer.Setup(windowCount));
    }

    /// <summary>Lets the borders of the windows flash that show the row. Answers whether there are windows.</summary>
    public bool FlashBorders(Color color, float seconds, bool unscaled, Row? row)
    {
        if (shown is not { } windows)
            return false;
        foreach (var dancer in windows.dancers)
            if (dancer.roomIndex == scrVfxControl.AllRooms || dancer.roomIndex == row?.room)
                dancer.window.FlashBorder(color, seconds, unscaled);
        return true;
    }
}
