using System.Diagnostics;
using Zomvara.Game.Tests;

namespace Zomvara.Bench;

/// <summary>
/// How long somebody waits for the first picture who has just fetched the sources. Packages are already there. The songs are rendered later,
/// while the game runs.
/// </summary>
public static class FreshCheckout
{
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
        var hasPicture = false;
        while (!hasPicture && game.StandardOutput.ReadLine() is { } line)
            hasPicture = line.StartsWith(GraphicsDevice.FirstPicture, StringComparison.Ordinal);
        var seconds = hasPicture ? watch.Elapsed.TotalSeconds : double.PositiveInfinity;
        if (!game.HasExited)
            game.Kill(entireProcessTree: true);
        game.WaitForExit();
        // The builder ends soon after the game.
        SpinWait.SpinUntil(() => !PendingContent.IsBeingBuilt(Path.Combine(folder, "build", "resources")));
        Directory.Delete(folder, recursive: true);
        Figure.AtMost("content: first run of a fresh checkout", seconds, 45, "s");
    }
}
