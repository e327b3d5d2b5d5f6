/*
 * Starts the game as a separate process without a window or a sound device, and reads its startup
 * time from a line that the game prints itself. Run looks for the folder that holds the run
 * script, starts the game once through it, and then reports the fastest of three starts of the
 * built program. Start throws if the game ends without that line.
 */
using System.Diagnostics;
using System.Globalization;

namespace Zomvara.Bench;

/// <summary>Measures how long the game that "./run" has built needs to show its first frame, without a display.</summary>
public static class GraphicsStart
{
    private const int Rounds = 3;

    public static void Run()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "run")))
            folder = folder.Parent ?? throw new FileNotFoundException("There is no ./run above this program");
        // The first start builds what has changed, and fills the disk cache.
        Start(Path.Combine(folder.FullName, "run"));
        var best = Enumerable.Range(0, Rounds).Min(_ => Start("dotnet", Path.Combine(folder.FullName, "build", "play", "zomvara.dll")));
        Figure.AtMost("start: from process start to the first frame", best / 1000, 1, "s");
    }

    private static double Start(string program, params string[] arguments)
    {
        var data = Directory.CreateTempSubdirectory("zomvara");
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["SDL_VIDEODRIVER"] = "offscreen";
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        start.Environment["XDG_DATA_HOME"] = data.FullName;
        using var game = Process.Start(start)!;
        // Standard error must be emptied although nobody needs it: with a full pipe, the game
        // would block before its first picture.
        game.ErrorDataReceived += (_, _) => { };
        game.BeginErrorReadLine();
        try
        {
            // The number is the last word but one, in milliseconds: a line that ends in "850 ms"
            // is reported as 0.85 s.
            while (game.StandardOutput.ReadLine() is { } line)
                if (line.StartsWith(GraphicsDevice.FirstPicture))
                    return double.Parse(line.Split(' ')[^2], CultureInfo.InvariantCulture);
            throw new InvalidOperationException($"The game ended with code {game.ExitCode} before its first picture");
        }
        finally
        {
            // The game still runs after its first picture, and must be gone before its data folder
            // is deleted.
            game.Kill();
            game.WaitForExit();
            data.Delete(recursive: true);
        }
    }
}
