using System.Globalization;

namespace Zomvara.Engine;

/// <summary>The one frame of the game, and the start and end of everything in it. Windows and tests both drive this.</summary>
internal static class GameLoop
{
    private static bool waited;
    private static bool soundWasPaused;

    public static bool Pictures { get; set; }

    /// <summary>Everything that does not need a window yet: clean statics, folders, preferences.</summary>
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

    public static void Start(AppOptions options) => options.start();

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

        Steps.RunStarts();
        InterfaceSystem.Layout();

        if (Pictures)
            GraphicsDevice.DrawFrame();
    }

    /// <summary>Takes the sound of each frame where the caller drives it: for a headless game that wants to hear itself.</summary>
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

    /// <summary>After the picture was shown.</summary>
    public static void FinishFrame()
    {
        Routines.Run(frameEnd: true);
        Scenes.CarryOutWishes();
        // Whoever makes something between two frames (a window's event, a test) makes it for the scene that is seen.
        Scenes.Current = Scenes.Active;
    }

    public static void TellFocus(bool focused)
    {
        App.isFocused = focused;
        if (!focused)
            InputFeed.ReleaseKeys();
        TellAll(c => c.OnApplicationFocus(focused));
    }

    /// <summary>Asked before each frame: whether the game waits for its window to have the keyboard again.</summary>
    public static bool Waits()
    {
        var waits = !App.runInBackground && !App.isFocused;
        if (waits != waited)
            TellPause(waits);
        return waits;
    }

    /// <summary>The song waits with the game.</summary>
    private static void TellPause(bool paused)
    {
        waited = paused;
        if (paused)
            soundWasPaused = Audio.Paused;
        Audio.Paused = paused || soundWasPaused;
        TellAll(c => c.OnApplicationPause(paused));
    }

    public static void End()
    {
        TellAll(static c => c.OnApplicationQuit());
        Preferences.Save();
        Scenes.Reset();
        if (Pictures)
            GraphicsDevice.Stop();
        Audio.Stop();
        ResetEverything(drivenByCaller: false);
    }

    private static void ResetEverything(bool drivenByCaller)
    {
        Pictures = waited = false;
        RenderSound = null;
        Log.Reset();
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
