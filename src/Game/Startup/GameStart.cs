namespace Zomvara;

/// <summary>Starts the game: in a window, or without one in a test.</summary>
public static class GameStart
{
    public static AppOptions Options =>
        new()
        {
            title = "Zomvara",
            folderName = "Zomvara",
            icon = "Menus/logo/splash/0",
            shape = scrVfxControl.DefaultAspectRatio,
            sizeAfterFullScreen = WindowSizes.LargestWindowOn,
            logFile = LogFileName,
            explain = StartTexts.Explain,
            showWaiting = SongWaitSign.Show,
            wantsCalmPicture = Persistence.GetReducedFlash,
            start = Begin,
        };

    /// <summary>The same, with what the command line changes. A build for a show never sees the files of a player at home.</summary>
    public static AppOptions OptionsFor(string[] arguments) =>
        Options with
        {
            // Whoever asks for a scene looks at it beside other windows.
            beginsInFullScreen = !arguments.Contains("--scene"),
            seeThroughWindows = arguments.Contains(ZVStartup.RealWindows),
            dataFolder = arguments.Contains(BuildKind.ShowFloor) ? App.UsualDataFolder(ShowFloorFolder) : null,
        };

    private const string ShowFloorFolder = "Zomvara Show Floor";

    /// <summary>The log file, which players send with reports of errors.</summary>
    public const string LogFileName = "output_log.txt";

    /// <summary>Resets all static fields, registers scenes and templates, prepares the game, and loads the first scene.</summary>
    public static void Begin()
    {
        Conventions.ResetAll();
        Conventions.RegisterAll();
        ZVStartup.Setup();
        Scenes.LoadNow(ZVStartup.firstScene);
        ZVStartup.EnsureRuntimeManagersAfterLoad();
    }
}
