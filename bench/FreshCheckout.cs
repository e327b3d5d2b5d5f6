using System.Diagnostics;
using Zomvara.Game.Tests;

namespace Zomvara.Bench;

/// <summary>How long somebody waits who has just fetched the sources and plays the game for the first time. Packages are already there.</summary>
public static class FreshCheckout
{
    /// <summary>The game says this when its window is open and its first scene about to be built.</summary>
    private const string WindowIsOpen = "ZVStartup done!";

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("checkout").FullName;
        var top = Path.GetDirectoryName(BuiltContent.Sources)!;
        Process.Start("git", ["clone", "--quiet", "--local", top, folder]).WaitForExit();
        var start = new ProcessStartInfo(Path.Combine(folder, "run")) { RedirectStandardOutput = true };
        start.Environment["SDL_VIDEODRIVER"] = "offscreen";
        start.Environment["XDG_DATA_HOME"] = Path.Combine(folder, "data");
        start.Environment["XDG_CACHE_HOME"] = Path.Combine(folder, "cache");
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(start)!;
        var isOpen = false;
        while (!isOpen && game.StandardOutput.ReadLine() is { } line)
            isOpen = line.Contains(WindowIsOpen, StringComparison.Ordinal);
        var seconds = isOpen ? watch.Elapsed.TotalSeconds : double.PositiveInfinity;
        if (!game.HasExited)
            game.Kill(entireProcessTree: true);
        game.WaitForExit();
        Directory.Delete(folder, recursive: true);
        Figure.AtMost("content: first run of a fresh checkout", seconds, 45, "s");
    }
}
