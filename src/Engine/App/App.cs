using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>The running program: its folders, its frame rate, and how it ends.</summary>
public static class App
{
    private static readonly List<Func<bool>> quitChecks = [];
    private static string? requestedScene;

    internal static FramePace pace { get; private set; } = new();

    /// <summary>The folder of the player's files: saves, settings and logs.</summary>
    public static string dataFolder { get; internal set; } = Path.Combine(Path.GetTempPath(), "zomvara");

    /// <summary>The player's documents folder, or the data folder when the game was started with one of its own.</summary>
    public static string documentsFolder { get; internal set; } = dataFolder;

    public static IReadOnlyList<string> arguments { get; private set; } = [];

    /// <summary>Frames a second when the game doesn't wait for the display. 0 sets no limit.</summary>
    public static int targetFrameRate
    {
        get => pace.limit;
        set => pace.limit = value;
    }

    /// <summary>When true, each frame waits for the display.</summary>
    public static bool vsync
    {
        get => pace.vsync;
        set
        {
            pace.vsync = value;
            if (window is { isOpen: true })
                Desktop.ApplyVsync();
        }
    }

    /// <summary>When true, the game keeps running while another window has the focus.</summary>
    public static bool runInBackground { get; set; } = true;

    public static bool isFocused { get; internal set; } = true;

    /// <summary>
    /// True while the player holds the title bar, a button, the frame or the menu of a window, on Windows. No device can press until he lets go.
    /// </summary>
    public static bool isHeld { get; internal set; }

    /// <summary>The main window, or null in a headless game.</summary>
    public static GameWindow? window { get; internal set; }

    /// <summary>The preferred languages of the player's system, in their order ("de", "en-GB").</summary>
    public static IReadOnlyList<string> preferredLanguages { get; internal set; } = [];

    public static bool isQuitting { get; private set; }

    /// <summary>Whether the last wish to end the game came from the system, and not from the player.</summary>
    public static bool isEndedBySystem { get; private set; }

    /// <summary>The scene that the command line asks for by "--scene NAME", or the usual first one.</summary>
    public static string FirstScene(string usual)
    {
        if (requestedScene is null || Scenes.IsRegistered(requestedScene))
            return requestedScene ?? usual;
        Log.Warning($"There is no scene \"{requestedScene}\"; the game begins as usual");
        return usual;
    }

    /// <summary>
    /// Reads the options for developers: "--scene NAME", and any number of "--set KEY=VALUE", which set preferences for this run only.
    /// </summary>
    internal static void ReadArguments(string[] args)
    {
        arguments = args;
        for (var i = 0; i + 1 < args.Length; i++)
        {
            if (args[i] == "--scene")
                requestedScene = args[i + 1];
            if (args[i] == "--set" && args[i + 1].Split('=', 2) is [var key, var value])
                Preferences.SetForThisRun(key, value);
        }
    }

    /// <summary>Adds a check that runs before the game ends. If it returns false, the game keeps running.</summary>
    public static void AskBeforeQuit(Func<bool> mayQuit) => quitChecks.Add(mayQuit);

    public static void StopAskingBeforeQuit(Func<bool> mayQuit) => quitChecks.Remove(mayQuit);

    /// <summary>Ends the game after this frame, unless a check returns false.</summary>
    public static void Quit() => Quit(bySystem: false);

    /// <param name="bySystem">The system ends the game, and perhaps nobody can answer a question.</param>
    public static void Quit(bool bySystem)
    {
        isEndedBySystem = bySystem;
        // It would lie over what a check asks.
        FileDialog.Cancel();
        foreach (var mayQuit in quitChecks.ToArray())
            try
            {
                if (!mayQuit())
                    return;
            }
            catch (Exception e)
            {
                Log.Exception(e, "Quit");
            }
        isQuitting = true;
    }

    /// <summary>Ends the game after this frame, whatever the checks say. They have run, and have saved what they could.</summary>
    internal static void QuitAnyway() => isQuitting = true;

    /// <summary>
    /// Tells the player something when the game ends and can't show it itself any more. Returns when the player has closed the message.
    /// </summary>
    public static void ShowLastMessage(string text)
    {
        Log.Error(text);
        if (window is not { isOpen: true } open)
            return;
        // It may fill the screen and hide the message.
        open.visible = false;
        Desktop.ShowBox(open.title, text);
    }

    /// <summary>Notes the size and the state of the main window for the next start. The end of the game does so too.</summary>
    public static void RememberWindow()
    {
        if (window is { } w)
            LastWindow.Remember(w);
    }

    /// <summary>Opens a web page in the player's browser. Only http and https addresses are allowed.</summary>
    public static bool OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps))
            return Desktop.Open(uri.AbsoluteUri);
        // A page that doesn't exist yet has an empty address.
        if (address.Length > 0)
            Log.Warning($"\"{address}\" is no web address and is not opened");
        return false;
    }

    /// <summary>Shows a folder in the player's file manager.</summary>
    public static bool OpenFolder(string folder) =>
        Directory.Exists(folder) && Desktop.Open(new Uri(Path.GetFullPath(folder) + Path.DirectorySeparatorChar).AbsoluteUri);

    /// <summary>Plays the game in a window until it ends. The result is the program's exit code.</summary>
    public static int Run(AppOptions options, string[] args)
    {
        GameLoop.Begin(options, args, drivenByCaller: false);
        if (options.logFile is { } log)
            Log.OpenFile(Path.Combine(dataFolder, log));
        if (Play(options) is not { } problem)
            return 0;
        // The game's window is gone by now: filling the screen, it would hide the message.
        Desktop.ShowProblem(options, problem);
        return 1;
    }

    private static StartProblem? Play(AppOptions options)
    {
        try
        {
            // A folder that was copied or unpacked in part counts as none.
            if (!File.Exists(Path.Combine(Resources.folder, SoundIndex.FileName)))
            {
                Log.Error($"The folder {Resources.folder} is missing, or has nothing in it");
                return StartProblem.NoContent;
            }
            if (Desktop.Start(options) is { } problem)
                return problem;
            Audio.Start(AudioMode.Device);
            GameLoop.Start(options);
            Desktop.Loop();
            return null;
        }
        catch (Exception e)
        {
            Log.Exception(e, "App");
            return StartProblem.Broken;
        }
        finally
        {
            End(GameLoop.End);
            End(Desktop.Stop);
        }
    }

    /// <summary>
    /// Where a library can't be loaded, as on systems that are too old, each call of it fails, also those that end what never began. The player
    /// still has to be told.
    /// </summary>
    private static void End(Action end)
    {
        try
        {
            end();
        }
        catch (Exception e)
        {
            Log.Exception(e, "App");
        }
    }

    /// <summary>Where the player's system keeps the files of a program.</summary>
    public static string UsualDataFolder(string folderName)
    {
        // The folder may not exist yet. An empty path would lead to wherever the game was started.
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
        var root = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        if (RuntimeInformation.IsOSPlatform(OSPlatform.Linux))
            root = Environment.GetEnvironmentVariable("XDG_DATA_HOME") is { Length: > 0 } set ? set : Path.Combine(home, ".local", "share");
        else if (RuntimeInformation.IsOSPlatform(OSPlatform.OSX))
            root = Path.Combine(home, "Library", "Application Support");
        return Path.Combine(root, folderName);
    }

    internal static void Reset()
    {
        quitChecks.Clear();
        isQuitting = isEndedBySystem = false;
        pace = new();
        runInBackground = isFocused = true;
        isHeld = false;
        window = null;
        // Without a window, the pointer and the clipboard are only values of our own.
        Pointer.visible = true;
        Clipboard.text = "";
        arguments = [];
        requestedScene = null;
    }
}
