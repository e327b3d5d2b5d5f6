namespace Zomvara;

/// <summary>Lets the windows of a level dance, if it has any: those of the desktop, or simulated ones.</summary>
public sealed class WindowDance(scnGame scene) : ZVClass
{
    public WindowChoreographer? choreographer;

    /// <summary>The windows are there.</summary>
    public bool isRunning => choreographer is { setup: true };

    public void Begin()
    {
        if (!ZVC.windowDance || scene.currentLevel.data is not { usesWindowDance: true })
            return;
        choreographer = new VirtualWindowChoreographer();
        scene.StartRoutine(choreographer.Setup(scene.currentLevel.data.windowCount));
    }

    /// <summary>Lets the borders of the windows flash that show the row. Answers whether there are windows.</summary>
    public bool FlashBorders(Color color, float seconds, bool unscaled, Row? row)
    {
        if (!isRunning)
            return false;
        foreach (var dancer in choreographer!.dancers)
            if (dancer.roomIndex == scrVfxControl.AllRooms || dancer.roomIndex == row?.room)
                dancer.window.FlashBorder(color, seconds, unscaled);
        return true;
    }
}
