using ZVLevelEditor;

namespace Zomvara;

/// <summary>Lets windows of the desktop dance. Before the level starts and while it is paused, the player has the game's own window.</summary>
public sealed class RealWindowChoreographer : WindowChoreographer
{
    private const int BarsWithGlitch = 5;
    private const float SecondsToPrepare = 1;

    /// <summary>Beside the editor, its window stays where it is.</summary>
    private readonly PlayerWindow? player = editorMode ? null : new(App.window!);
    private readonly CustomWindow?[] orderShown = new CustomWindow?[ZVEditorConstants.WindowCount];
    private bool windowsAreShown;
    private bool isOver;

    public override Int2 WindowDanceResolution => platformHelper.stage.size;
    public override bool showsWindows => windowsAreShown;

    protected override int LeastScale => 2;

    /// <summary>Seconds that the desktop needs to bring a window back from full screen.</summary>
    public static float WindowedSwitchTime => OperatingSystem.IsMacOS() ? 1 : 0.2f;

    /// <summary>Without all windows, the set-up stays undone.</summary>
    public override IEnumerator<Wait> Setup(int dancerCount)
    {
        // The game may stand on another monitor than in the last level.
        platformHelper.ResetWindowStageValues();
        if (player is not null)
            RememberPlayerWindow();
        var windows = new List<WindowDancer>();
        for (var i = 0; i < dancerCount && CustomWindow.Open(i, this) is { } window; i++)
            windows.Add(new WindowDancer(window, this));
        dancers = [.. windows];
        if (windows.Count < dancerCount)
            yield break;
        if (player is { isLarge: true })
        {
            player.MakeSmall();
            yield return Wait.RealSeconds(WindowedSwitchTime);
        }
        foreach (var dancer in dancers)
            dancer.window.Reset(this);
        setup = true;
    }

    public override void OnPauseChanged(bool paused)
    {
        paused |= resting;
        windowsAreShown = !paused;
        base.OnPauseChanged(paused);
        if (paused)
            player?.Show();
        else
            player?.Hide(platformHelper.stage.ToDesktop(WindowDanceResolution * BesideStage, default));
    }

    /// <summary>Raises the windows only when their order has changed, because the desktop redraws them all.</summary>
    public override void UpdateWindowZOrders()
    {
        var changed = false;
        for (var i = 0; i < orderShown.Length; i++)
        {
            var window = i < zOrder.Length ? VisibleAt(i)?.window as CustomWindow : null;
            changed |= orderShown[i] != window || window is { hasAppeared: true };
            orderShown[i] = window;
        }
        for (var i = orderShown.Length - 1; changed && i >= 0; i--)
            orderShown[i]?.ShowOnTop();
    }

    public override void Cancel()
    {
        base.Cancel();
        GiveBack();
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        GiveBack();
    }

    protected override bool IsReady() => player is not { isLarge: true } && base.IsReady();

    protected override IEnumerator<Wait> PrepareForDancing()
    {
        changingWindowSize = true;
        var hidesBehindGlitch = preparedFirstTime && conductor.barNumber < BarsWithGlitch;
        if (hidesBehindGlitch)
        {
            ShowGlitch(true);
            yield return Wait.RealSeconds(SecondsToPrepare);
        }
        if (player is { isLarge: true })
        {
            player.MakeSmall();
            yield return Wait.RealSeconds(WindowedSwitchTime);
        }
        if (enabled)
        {
            OnPauseChanged(!game.startTheGameCalled || game.paused);
            CheckDancers();
        }
        if (hidesBehindGlitch)
            ShowGlitch(false);
        changingWindowSize = false;
        preparedFirstTime = true;
    }

    /// <summary>If the game ends in the middle of the dance, its next start brings the window back.</summary>
    private static void RememberPlayerWindow()
    {
        if (!Persistence.GetHasWindowDanceChangedResolution())
            Persistence.SaveWindowState();
        Preferences.Save();
    }

    private void GiveBack()
    {
        if (player is null || isOver || App.isQuitting)
            return;
        isOver = true;
        player.GiveBack();
        Persistence.SetHasWindowDanceChangedResolution(false);
        Preferences.Save();
    }
}
