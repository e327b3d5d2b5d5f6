using System.Diagnostics;

namespace Zomvara.Engine;

/// <summary>
/// The whole game without a window, for tests, measurements and tools. The caller drives every clock. Without pictures it opens no OpenGL;
/// without sound it mixes and decodes nothing, but notes each sound's start.
/// </summary>
public sealed class Headless : IDisposable
{
    /// <summary>The game from which the running code was started, also if that runs on in the background after the game's end.</summary>
    private static readonly AsyncLocal<Headless?> startedFrom = new();

    private readonly List<string> lines = [];
    private readonly List<float> heard = [];
    private readonly bool dataFolderIsOurs;
    private double passed;

    public Headless(AppOptions options, bool pictures = false, AudioMode sound = AudioMode.NotesOnly, params string[] arguments)
    {
        GameLoop.Begin(
            options with
            {
                dataFolder = options.dataFolder ?? Directory.CreateTempSubdirectory("zomvara").FullName,
            },
            arguments,
            drivenByCaller: true
        );
        dataFolderIsOurs = options.dataFolder is null;
        startedFrom.Value = this;
        Log.ToConsole = false;
        Log.Written += (kind, text, stack) =>
        {
            if (startedFrom.Value is { } other && other != this)
                return;
            lock (lines)
                lines.Add(kind == LogKind.Info ? text : $"{kind}: {text}");
        };
        try
        {
            if (pictures && Desktop.Start(options, offscreen: true) is { } problem)
                throw new PlatformNotSupportedException(options.explain(problem));
            Screen.width = options.width;
            Screen.height = options.height;
            Audio.Start(sound);
            if (sound == AudioMode.Offline)
                GameLoop.RenderSound = Hear;
            GameLoop.Start(options);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>A game without scenes of its own, for tests of the engine.</summary>
    public static Headless Empty(bool pictures = false, AudioMode sound = AudioMode.NotesOnly, int width = 704, int height = 396) =>
        new(
            new AppOptions
            {
                title = "Test",
                folderName = "test",
                width = width,
                height = height,
                start = () =>
                {
                    Scenes.Register("Empty", () => { });
                    Scenes.LoadNow("Empty");
                },
            },
            pictures,
            sound
        );

    /// <summary>Everything that was logged; warnings and errors begin with their kind.</summary>
    public IReadOnlyList<string> Lines
    {
        get
        {
            lock (lines)
                return lines.ToArray();
        }
    }

    /// <summary>The sound so far, with left and right samples in turn. Only <see cref="AudioMode.Offline"/> records it.</summary>
    public IReadOnlyList<float> Sound => heard;

    /// <summary>Switched off, frames leave the last picture as it is, which makes them much faster.</summary>
    public bool draws
    {
        get => GameLoop.Draws;
        set => GameLoop.Draws = value;
    }

    /// <summary>Seconds that the longest frame took, without the tasks that <see cref="Frame"/> finished before it.</summary>
    public double longestFrame { get; private set; }

    /// <summary>
    /// Runs a frame. It first finishes the tasks that routines wait for, unless <paramref name="waitForTasks"/> is false: then frames go on
    /// meanwhile, as on a desktop.
    /// </summary>
    public void Frame(double seconds = 1.0 / 60, bool waitForTasks = true)
    {
        if (GameLoop.Waits())
            return;
        if (waitForTasks)
            Routines.FinishTasks();
        var started = Stopwatch.GetTimestamp();
        GameLoop.Frame(seconds);
        GameLoop.FinishFrame();
        longestFrame = Math.Max(longestFrame, Stopwatch.GetElapsedTime(started).TotalSeconds);
    }

    public void Frames(int count, double seconds = 1.0 / 60)
    {
        for (var i = 0; i < count; i++)
            Frame(seconds);
    }

    /// <summary>
    /// Simulates that the game's window gains or loses the focus. With <paramref name="held"/>, the player holds its title bar on Windows.
    /// </summary>
    public void Focus(bool focused, bool held = false) => GameLoop.TellFocus(focused, held);

    /// <summary>Simulates that the player changes the size of the game's window. Only a game without pictures can do so.</summary>
    public static void Resize(int width, int height) => (Screen.width, Screen.height) = (width, height);

    /// <summary>Copies the picture to the invisible window, so that measurements include this part of a frame.</summary>
    public void ShowPicture() => Desktop.ShowWindows();

    /// <summary>Runs frames until the condition holds. Returns false if it doesn't within the given seconds.</summary>
    public bool Until(Func<bool> condition, double maxSeconds = 60, double step = 1.0 / 60)
    {
        for (var t = 0.0; t < maxSeconds; t += step)
        {
            if (condition())
                return true;
            Frame(step);
        }
        return condition();
    }

    private void Hear(double seconds)
    {
        passed += seconds;
        var frames = (int)(Math.Round(passed * Audio.SampleRate) - heard.Count / 2);
        var buffer = new float[frames * 2];
        Audio.Render(buffer);
        heard.AddRange(buffer);
    }

    public void Dispose()
    {
        var folder = App.dataFolder;
        var pictures = GameLoop.Pictures;
        GameLoop.End();
        if (pictures)
            Desktop.Stop();
        if (dataFolderIsOurs)
            DeleteFolder(folder);
    }

    /// <summary>Deletes what a game has used. Something in the background, or a program of the game, may still write or delete a file there.</summary>
    public static void DeleteFolder(string folder)
    {
        const int attempts = 40;
        for (var attempt = 1; Directory.Exists(folder); attempt++)
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException) when (attempt < attempts)
            {
                Thread.Sleep(50);
            }
    }
}
