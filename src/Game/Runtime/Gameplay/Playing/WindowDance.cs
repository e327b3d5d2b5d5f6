namespace Zomvara;

/// <summary>Lets the windows of a level dance, if it has any: those of the desktop, or simulated ones.</summary>
public sealed class WindowDance(scnGame scene) : ZVClass
{
    private const int HintPlace = 4;
    private const int HintHeight = 18;
    private const int HintMargin = 8;

    public WindowChoreographer? choreographer;
    private Image? movementHint;

    /// <summary>The windows are there.</summary>
    public bool isRunning => choreographer is { setup: true };

    /// <summary>Null while the picture is on the screen as usual.</summary>
    public WindowChoreographer? shown => choreographer is { setup: true, showsWindows: true } ? choreographer : null;

    public void Begin()
    {
        if (ZVC.windowDance && scene.currentLevel.data is { usesWindowDance: true } document)
            scene.StartRoutine(Open(document.windowCount));
    }

    public void UpdateAtFrameEnd()
    {
        // Whoever asks for a calm picture in a pause plays on in the game's one window. Until the level starts, this is still the only one, and
        // the start needs the others.
        if (isRunning && scene.startTheGameCalled && choreographer is RealWindowChoreographer && mustBeCalm)
            choreographer.Cancel();
        choreographer?.LateUpdate();
    }

    private IEnumerator<Wait> Open(int windowCount)
    {
        if (ZVC.windowMovement != WindowMovement.Simulate && canUseDesktop && !mustBeCalm)
        {
            yield return Wait.For(Try(new RealWindowChoreographer(), windowCount));
            if (isRunning)
                yield break;
            Log.Warning("Not all windows can be opened: the game draws them itself");
            choreographer!.OnDestroy();
        }
        yield return Wait.For(Try(new VirtualWindowChoreographer(), windowCount));
        // Without windows, the level plays on the screen as usual.
        if (!isRunning)
            choreographer = null;
    }

    /// <summary>The editor offers windows of the desktop on every system, but on Linux they are still being tried.</summary>
    private static bool canUseDesktop => App.window is not null && (!scnBase.isLinux || App.arguments.Contains(ZVStartup.RealWindows));

    /// <summary>
    /// A stranger's level can hide, move and reorder windows many times a second. Only what the game draws itself can be softened.
    /// </summary>
    private bool mustBeCalm => Persistence.GetReducedFlash() && !scene.changesStory;

    private Routine Try(WindowChoreographer next, int windowCount)
    {
        choreographer = next;
        var setup = scene.StartRoutine(next.Setup(windowCount));
        // At once: a single frame with an empty desktop would be seen.
        if (scene.currentLevel.beginsInOneWindow)
            next.Rest(true);
        return setup;
    }

    /// <summary>On several monitors, a break in the fight that has windows all over them says how they stay on one.</summary>
    public void ShowMovementHint(bool paused)
    {
        var wanted =
            paused
            && scene.windowDanceEventCalled
            && scene.levelIdentifier == nameof(Level.Boss2)
            && choreographer is RealWindowChoreographer
            && platformHelper.Monitors.Count > 1;
        if (wanted && movementHint is null)
        {
            movementHint = UI.Panel(scene.pauseMenu.canvas.transform, "WindowMovementHint", "tooltip");
            var words = UI.Label(
                movementHint.transform,
                ZVString.Get("pauseMenu.windowMovementHint"),
                TextAnchor.MiddleCenter,
                Theme.Paper
            );
            movementHint.rectTransform.Put(TextAnchor.LowerCenter, 0, HintPlace, words.preferredWidth + 2 * HintMargin, HintHeight);
            words.rectTransform.Fill();
        }
        movementHint?.gameObject.SetActive(wanted);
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
