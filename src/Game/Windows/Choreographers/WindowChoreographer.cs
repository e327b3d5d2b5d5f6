namespace Zomvara;

/// <summary>Owns the windows of a level that dances: makes them, moves them in every frame, and puts everything back in the end.</summary>
public abstract class WindowChoreographer : ZVClass
{
    /// <summary>In sizes of the stage.</summary>
    protected const int BesideStage = 3;

    private const float GlitchVolume = 0.5f;

    /// <summary>No window accepts a smaller view.</summary>
    public static readonly Int2 MinimumViewSize = new(2, 2);

    /// <summary>One for each window, by its number. Empty until the set-up.</summary>
    public WindowDancer[] dancers = [];

    /// <summary>The windows' numbers, from front to back.</summary>
    public int[] zOrder = [0, 1, 2, 3];
    public bool enabled = true;

    /// <summary>The windows are there.</summary>
    public bool setup;

    /// <summary>The windows are being prepared.</summary>
    public bool changingWindowSize;
    public bool preparedFirstTime;

    /// <summary>The level is shown as usual, until its windows begin to dance.</summary>
    public bool resting { get; private set; }

    /// <summary>False while the player has the game's one window.</summary>
    public virtual bool showsWindows => !resting;

    /// <summary>The size of the stage in pixels.</summary>
    public abstract Int2 WindowDanceResolution { get; }

    /// <summary>Pixels of a window's picture for each unit: as many as the window shows.</summary>
    public int pixelsPerUnit
    {
        get
        {
            var scale = GetWindowScaleForDancing();
            var most = (int)game.roomScale;
            return most == scrVfxControl.FullResolutionRenderTexture ? scale : Math.Min(most, scale);
        }
    }

    /// <summary>The dancer whose window also shows what lies over all rooms.</summary>
    public WindowDancer? mainDancer
    {
        get
        {
            foreach (var dancer in dancers)
                if (dancer.window.shouldRenderUI && dancer.visible)
                    return dancer;
            return null;
        }
    }

    protected abstract int LeastScale { get; }

    /// <summary>Makes the windows. It may take some frames.</summary>
    public abstract IEnumerator<Wait> Setup(int dancerCount);

    /// <summary>Brings the windows into the state in which they can dance.</summary>
    protected abstract IEnumerator<Wait> PrepareForDancing();

    /// <summary>The size of the picture in a window of the usual size: half of what fits the stage, in whole steps.</summary>
    public int GetWindowScaleForDancing()
    {
        var (width, height) = WindowDanceResolution;
        return Math.Max(Math.Min(width / (2 * scrVfxControl.CanvasWidth), height / (2 * scrVfxControl.CanvasHeight)), LeastScale);
    }

    /// <summary>The end of each frame.</summary>
    public virtual void LateUpdate()
    {
        // Windows that rest from the start are prepared all the same: later, that would undo where the level has put them.
        if (!enabled || !setup || resting && preparedFirstTime)
            return;
        if (preparedFirstTime && game is { startTheGameCalled: true, paused: false })
        {
            foreach (var dancer in dancers)
                dancer.Step();
            foreach (var room in game.rooms)
                room.PeekWindowModeUpdate();
            UpdateWindowZOrders();
        }
        Check();
    }

    /// <summary>Windows that aren't as the dance needs them are prepared again.</summary>
    public virtual void Check()
    {
        if (game.paused || changingWindowSize || preparedFirstTime && IsReady())
            return;
        game.StartRoutine(PrepareForDancing());
    }

    /// <summary>Puts the visible windows one over the other.</summary>
    public abstract void UpdateWindowZOrders();

    /// <summary>The first window appears in the middle.</summary>
    public void StartUsingCustomWindows()
    {
        dancers[0].SetVisible(true);
        dancers[0].window.Reset(this);
        OnPauseChanged(paused: false);
    }

    /// <summary>Moves all windows off the stage.</summary>
    public void HideWindows()
    {
        foreach (var dancer in dancers)
            dancer.window.SetCenter(WindowDanceResolution * BesideStage);
    }

    /// <summary>Lets the level play in the game's one window for a while, or shows the windows again.</summary>
    public virtual void Rest(bool rest)
    {
        if (!enabled || rest == resting)
            return;
        resting = rest;
        OnPauseChanged(paused: rest);
    }

    /// <summary>The dance is over: the player gets the one window back.</summary>
    public virtual void Cancel()
    {
        if (!enabled)
            return;
        foreach (var dancer in dancers)
        {
            dancer.Cancel();
            dancer.roomIndex = scrVfxControl.AllRooms;
        }
        FollowRooms();
        foreach (var room in game.rooms)
            if (room.peekWindowMode)
                room.peekWindowMode = false;
        OnPauseChanged(paused: true);
        enabled = setup = false;
    }

    public virtual void OnPauseChanged(bool paused)
    {
        foreach (var dancer in dancers)
            dancer.OnPauseChanged(paused);
    }

    public virtual void OnDestroy()
    {
        foreach (var dancer in dancers)
            dancer.window.OnDestroy();
    }

    /// <summary>-1 shows the picture of all rooms.</summary>
    public void SetWindowContentToRoom(int windowIndex, int roomIndex)
    {
        var shown = dancers[windowIndex];
        shown.roomIndex = roomIndex;
        shown.window.material.SetColor("_BackgroundColor", Vfx.GetCamera(roomIndex).camera.backgroundColor);
        FollowRooms();
    }

    /// <summary>A room that a window shows is drawn even if the picture of all rooms has no place for it.</summary>
    private void FollowRooms()
    {
        foreach (var room in game.rooms)
        {
            room.followedByWindow = Array.Exists(dancers, dancer => dancer.roomIndex == room.index);
            if (room.quadMaterial is not null)
                room.EnableRenderingDependingOnRoomSize();
        }
    }

    /// <summary>Hides behind a disturbance that the windows are prepared again.</summary>
    protected static void ShowGlitch(bool show)
    {
        if (show)
            scrConductor.PlayImmediately("sndNoiseMed", GlitchVolume, ZVUtils.GetMixerGroup(MixerPath.LevelInterface));
        // Until the first press, a curtain covers the rooms and what lies over them.
        Vfx.fxGlitch.visible = show && game.startTheGameCalled;
        Vfx.uiFxGlitch.SetActive(show && !game.startTheGameCalled);
    }

    /// <summary>The window that lies at this place of the order, if it is there and can be seen.</summary>
    protected WindowDancer? VisibleAt(int place) =>
        dancers.ElementAtOrDefault(zOrder[place]) is { visible: true } dancer && Array.IndexOf(zOrder, zOrder[place]) == place
            ? dancer
            : null;

    protected virtual bool IsReady()
    {
        foreach (var dancer in dancers)
            if (!dancer.window.Validate())
                return false;
        return true;
    }

    protected void CheckDancers()
    {
        foreach (var dancer in dancers)
        {
            dancer.CheckDefaultValues(setup: !preparedFirstTime);
            // The stage has another size now.
            if (preparedFirstTime)
                dancer.Step();
        }
    }
}
