using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>The running program: where its files lie, how fast it draws, and how it ends.</summary>
public static class App
{
    private static readonly List<Func<bool>> refusals = [];

    /// <summary>Where the player's files lie.</summary>
    public static string dataFolder { get; internal set; } = Path.Combine(Path.GetTempPath(), "zomvara");

    /// <summary>The player's own documents; beside the data folder when that was moved.</summary>
    public static string documentsFolder { get; internal set; } = dataFolder;

    public static IReadOnlyList<string> arguments { get; private set; } = [];

    /// <summary>Frames a second where the display does not set the pace; 0 is as fast as it goes.</summary>
    public static int targetFrameRate { get; set; }

    /// <summary>Waits for the display with each picture.</summary>
    public static bool vsync
    {
        get => vsyncWanted;
        set
        {
            vsyncWanted = value;
            if (window is { } w)
                w.ApplyVsync(value);
        }
    }

    /// <summary>Goes on while another window has the keyboard.</summary>
    public static bool runInBackground { get; set; } = true;

    public static bool isFocused { get; internal set; } = true;

    /// <summary>None in a headless game.</summary>
    public static GameWindow? window { get; internal set; }

    /// <summary>Languages that the player's system asks for, the favourite first ("de", "en-GB").</summary>
    public static IReadOnlyList<string> preferredLanguages { get; internal set; } = [];

    public static bool isQuitting { get; private set; }

    private static bool vsyncWanted = true;

    /// <summary>The scene that the command line asks for ("--scene NAME"), or the usual first one.</summary>
    public static string FirstScene(string usual)
    {
        if (wantedScene is null || Scenes.IsRegistered(wantedScene))
            return wantedScene ?? usual;
        Log.Warning($"There is no scene \"{wantedScene}\"; the game begins as usual");
        return usual;
    }

    private static string? wantedScene;

    /// <summary>The doors for developers: "--scene NAME" and, as often as needed, "--set KEY=VALUE" for this run only.</summary>
    internal static void ReadArguments(string[] args)
    {
        arguments = args;
        for (var i = 0; i + 1 < args.Length; i++)
        {
            if (args[i] == "--scene")
                wantedScene = args[i + 1];
            if (args[i] == "--set" && args[i + 1].Split('=', 2) is [var key, var value])
                Preferences.SetForThisRun(key, value);
        }
    }

    /// <summary>Asked before the game ends; false keeps it running.</summary>
    public static void AskBeforeQuit(Func<bool> mayQuit) => refusals.Add(mayQuit);

    public static void StopAskingBeforeQuit(Func<bool> mayQuit) => refusals.Remove(mayQuit);

    /// <summary>Ends the game after this frame, unless somebody refuses.</summary>
    public static void Quit()
    {
        foreach (var mayQuit in refusals.ToArray())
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

    /// <summary>Opens a web page in the player's browser: http and https addresses only.</summary>
    public static bool OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps))
            return Desktop.Open(uri.AbsoluteUri);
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
        try
        {
            if (!Desktop.Start(options, out var reason))
            {
                Console.Error.WriteLine(reason);
                return 1;
            }
            Audio.Start(AudioMode.Device);
            GameLoop.Start(options);
            Desktop.Loop();
            return 0;
        }
        finally
        {
            GameLoop.End();
            Desktop.Stop();
        }
    }

    internal static string UsualDataFolder(string folderName)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        var root = RuntimeInformation.IsOSPlatform(OSPlatform.Linux)
            ? Environment.GetEnvironmentVariable("XDG_DATA_HOME") is { Length: > 0 } set
                ? set
                : Path.Combine(home, ".local", "share")
            : RuntimeInformation.IsOSPlatform(OSPlatform.OSX)
                ? Path.Combine(home, "Library", "Application Support")
                : Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData);
        return Path.Combine(root, folderName);
    }

    internal static void Reset()
    {
        refusals.Clear();
        isQuitting = false;
        targetFrameRate = 0;
        vsyncWanted = runInBackground = isFocused = true;
        window = null;
        // Without a window these are only what we keep of them ourselves.
        Pointer.visible = true;
        Clipboard.text = "";
        arguments = [];
        wantedScene = null;
    }
}
