using System.Diagnostics;
using System.Globalization;

namespace Zomvara.Engine;

/// <summary>Runs the game's frames, and starts and ends all systems. Both the desktop and tests drive it.</summary>
internal static class GameLoop
{
    /// <summary>Whoever waits for longer than this is told why.</summary>
    private const double SecondsWithoutSign = 1;

    private static bool waited;
    private static bool waitsForContent;
    private static long waitBegan;
    private static bool hasWaitSign;
    private static Action<bool> showWaiting = static _ => { };
    private static bool soundWasPaused;
    private static bool isEnding;

    public static bool Pictures { get; set; }

    /// <summary>False while a tool needs no pictures of the frames that it skips.</summary>
    public static bool Draws { get; set; } = true;

    /// <summary>The part of the start that needs no window: resets all statics, and finds folders and preferences.</summary>
    public static void Begin(AppOptions options, string[] args, bool drivenByCaller)
    {
        ResetEverything(drivenByCaller);
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo("en-US");
        App.dataFolder = options.dataFolder ?? App.UsualDataFolder(options.folderName);
        App.documentsFolder =
            options.dataFolder
            ?? Environment.GetFolderPath(Environment.SpecialFolder.MyDocuments, Environment.SpecialFolderOption.DoNotVerify);
        Resources.Open(options.resourceFolder);
        Preferences.Load();
        App.ReadArguments(args);
    }

    public static void Start(AppOptions options)
    {
        showWaiting = options.showWaiting;
        options.start();
    }

    public static void Frame(double realSeconds)
    {
        FileDialog.TakeAnswers();
        InputFeed.Apply();
        Time.Advance(realSeconds);
        ReadSoundClock(realSeconds);
        SpriteAnimator.ListenerIsPaused = Audio.Paused;

        Steps.RunFrame();

        Routines.Run(frameEnd: false);
        Tweens.Run();

        Steps.RunFrameEnd();
        Draw();
        // A new scene shows itself before the game stands still.
        waitsForContent = PendingContent.isAwaited;
    }

    private static void Draw()
    {
        Steps.RunStarts();
        InterfaceSystem.Layout();

        if (Pictures && Draws)
            GraphicsDevice.DrawFrame();
    }

    /// <summary>Renders the sound of a frame (given its seconds) in a headless game that records its sound.</summary>
    public static Action<double>? RenderSound { get; set; }

    private static void ReadSoundClock(double realSeconds)
    {
        if (!Audio.Offline)
            Audio.BeginFrame();
        else if (RenderSound is { } render)
            render(realSeconds);
        else
            Audio.Advance(realSeconds);
    }

    /// <summary>The end of a frame, after its picture was shown.</summary>
    public static void FinishFrame()
    {
        Routines.Run(frameEnd: true);
        Scenes.RunRequests();
        // Objects that are made between two frames, by a window's event or a test, belong to the active scene.
        Scenes.Current = Scenes.Active;
    }

    /// <param name="held">The keyboard is lost only as long as the player holds a window.</param>
    public static void TellFocus(bool focused, bool held = false)
    {
        App.isFocused = focused;
        App.isHeld = held;
        if (!focused)
            InputFeed.ReleaseKeys();
        TellAll(c => c.OnApplicationFocus(focused));
    }

    /// <summary>
    /// Must be called before each frame. True while the game waits for its window to get the focus back, or for a file that is being made.
    /// </summary>
    public static bool Waits()
    {
        waitsForContent = waitsForContent && PendingContent.isAwaited;
        if (waitsForContent && InputFeed.TakeBack(Key.Escape))
            PendingContent.GiveUp();
        var waits = waitsForContent || (!App.runInBackground && !App.isFocused);
        if (waits != waited)
            TellPause(waits);
        return waits;
    }

    /// <summary>Draws the sign for players who wait for a file. True when there is a new picture to show.</summary>
    public static bool DrawWaitSign()
    {
        if (hasWaitSign == waitsForContent || Stopwatch.GetElapsedTime(waitBegan).TotalSeconds < SecondsWithoutSign)
            return false;
        ShowWaitSign(true);
        Draw();
        return true;
    }

    private static void ShowWaitSign(bool show)
    {
        hasWaitSign = show;
        showWaiting(show);
    }

    /// <summary>Tells all components of a pause, and pauses the sound with the game.</summary>
    private static void TellPause(bool paused)
    {
        waited = paused;
        waitBegan = Stopwatch.GetTimestamp();
        if (hasWaitSign)
            ShowWaitSign(false);
        if (paused)
            soundWasPaused = Audio.Paused;
        Audio.Paused = paused || soundWasPaused;
        TellAll(c => c.OnApplicationPause(paused));
    }

    /// <summary>Lets everybody save what is only in memory.</summary>
    public static void SaveAll()
    {
        TellAll(static c => c.OnApplicationQuit());
        Preferences.Save();
    }

    /// <summary>
    /// Saves everything when the system ends the program without waiting for an answer. Whoever would ask the player first saves, too.
    /// </summary>
    public static void SaveForSuddenEnd(string reason)
    {
        // The system may say so once for each window, or again while the game saves.
        if (isEnding)
            return;
        isEnding = true;
        try
        {
            Log.Info(reason);
            App.Quit(bySystem: true);
            SaveAll();
        }
        catch (Exception e)
        {
            Log.Exception(e, nameof(SaveForSuddenEnd));
        }
    }

    public static void End()
    {
        SaveAll();
        Scenes.Reset();
        if (Pictures)
            GraphicsDevice.Stop();
        Audio.Stop();
        ResetEverything(drivenByCaller: false);
    }

    private static void ResetEverything(bool drivenByCaller)
    {
        Pictures = waited = waitsForContent = hasWaitSign = isEnding = false;
        showWaiting = static _ => { };
        Draws = true;
        RenderSound = null;
        Log.Reset();
        PendingContent.Reset();
        FileDialog.Reset();
        Scenes.Reset();
        Templates.Reset();
        Routines.Reset();
        Tweens.Reset();
        Steps.Reset();
        GameObject.Reset();
        Time.Reset(drivenByCaller);
        Input.Reset();
        InputFeed.Reset();
        InterfaceSystem.Reset();
        Preferences.Reset();
        Screen.Reset();
        App.Reset();
    }

    private static void TellAll(Action<Component> hook)
    {
        foreach (var c in GameObject.FindComponents<Component>())
            if (c.Exists())
                c.Guard(hook);
    }
}
