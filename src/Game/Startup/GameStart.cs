namespace Zomvara;

/// <summary>The game as the engine runs it: in a window, or in a test without one.</summary>
public static class GameStart
{
    public static AppOptions Options =>
        new()
        {
            title = "Zomvara",
            folderName = "Zomvara",
            icon = "Menus/logo/splash/0",
            shape = scrVfxControl.DefaultAspectRatio,
            start = Begin,
        };

    /// <summary>What players send when something went wrong.</summary>
    public const string LogFileName = "output_log.txt";

    /// <summary>Everything in order: clean statics, scenes and templates by name, the start-up steps, the first scene.</summary>
    public static void Begin()
    {
        if (App.window is not null)
            Log.OpenFile(Path.Combine(App.dataFolder, LogFileName));
        Conventions.ResetAll();
        Conventions.RegisterAll();
        ZVStartup.Setup();
        Scenes.LoadNow(ZVStartup.firstScene);
        ZVStartup.EnsureRuntimeManagersAfterLoad();
    }
}
