using System.Diagnostics;
using Zomvara.Published.Tests;

namespace Zomvara.Bench;

/// <summary>The game as players get it, compiled ahead of time. Only with it can start-up times be measured.</summary>
public static class PublishedGame
{
    private static string? program;

    /// <summary>
    /// Starts the game without a display, and calls a function for each log line, with the seconds since the start. The game ends when it
    /// returns false.
    /// </summary>
    public static void Watch(string dataFolder, Func<string, double, bool> onLine)
    {
        program ??= Publishing.Publish();
        var start = new ProcessStartInfo("dotnet", [program]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["SDL_VIDEODRIVER"] = "offscreen";
        start.Environment["XDG_DATA_HOME"] = dataFolder;
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(start)!;
        game.ErrorDataReceived += (_, _) => { };
        game.BeginErrorReadLine();
        while (game.StandardOutput.ReadLine() is { } line && onLine(line, watch.Elapsed.TotalSeconds)) { }
        game.Kill();
        game.WaitForExit();
    }
}
