namespace Zomvara;

/// <summary>Lets windows of the desktop dance. Before the level starts and while it is paused, the player has the game's own window.</summary>
public sealed class RealWindowChoreographer : WindowChoreographer
{
    private const int BarsWithGlitch = 5;
    private const float SecondsToPrepare = 1;

    private readonly PlayerWindow player = new(App.window!);
    private readonly int[] orderShown = [-1, -1, -1, -1];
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
        RememberPlayerWindow();
        var windows = new List<WindowDancer>();
        for (var i = 0; i < dancerCount && CustomWindow.Open(i, this) is { } window; i++)
            windows.Add(new WindowDancer(window, this));
        dancers = [.. windows];
        if (windows.Count < dancerCount)
            yield break;
        if (player.isLarge)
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
        windowsAreShown = !paused;
        base.OnPauseChanged(paused);
        if (paused)
            player.Show();
        else
            player.Hide(platformHelper.stage.ToDesktop(WindowDanceResolution * BesideStage, default));
    }

    /// <summary>Raises the windows only when their order has changed, because the desktop redraws them all.</summary>
    public override void UpdateWindowZOrders()
    {
        var changed = false;
        for (var i = 0; i < orderShown.Length; i++)
        {
            var index = i < zOrder.Length && VisibleAt(i) is { } dancer ? dancer.window.index : -1;
            changed |= orderShown[i] != index;
            orderShown[i] = index;
        }
        for (var i = orderShown.Length - 1; changed && i >= 0; i--)
            if (orderShown[i] >= 0)
                ((CustomWindow)dancers[orderShown[i]].window).ShowOnTop();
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

    protected override bool IsReady() => !player.isLarge && base.IsReady();

    protected override IEnumerator<Wait> PrepareForDancing()
    {
        changingWindowSize = true;
        var hidesBehindGlitch = preparedFirstTime && conductor.barNumber < BarsWithGlitch;
        if (hidesBehindGlitch)
        {
            ShowGlitch(true);
            yield return Wait.RealSeconds(SecondsToPrepare);
        }
        if (player.isLarge)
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
        Persistence.generalPrefs.Save();
    }

    private void GiveBack()
    {
        if (isOver || App.isQuitting)
            return;
        isOver = true;
        player.GiveBack();
        Persistence.SetHasWindowDanceChangedResolution(false);
        Persistence.generalPrefs.Save();
    }
}
