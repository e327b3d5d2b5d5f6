using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Zomvara.Published.Tests;

namespace Zomvara.Bench;

/// <summary>
/// Plays the first half minute of each level of the road in the window of a virtual screen, drawn in software on two processors. The graphics
/// driver itself writes down how long each frame took. "-- frames LEVEL ..." does it for some levels.
/// </summary>
public static class WindowFrames
{
    public const string Command = "frames";

    private const int Seconds = 30;
    private const int ProcessorsAGame = 2;
    private const double SlowMilliseconds = 1000.0 / 60;

    /// <summary>So many frames of a hundred may be slow.</summary>
    private const double MostSlow = 1;

    /// <summary>On a computer that is busier than this, nothing can be said about the frames.</summary>
    private const double MostSlowdown = 2.5;

    public static void Run()
    {
        Run([.. StoryCurve.Road.Select(static level => level.ToString())]);
        Figure.PrintMet("window: ");
    }

    public static int Run(string[] levels)
    {
        var program = Publishing.Publish();
        using var computer = new BusyComputer();
        // Each game has two processors and a screen of its own. Two more processors are left for the screens and for everything else.
        var games = Math.Max(1, Environment.ProcessorCount / ProcessorsAGame - 1);
        var free = new ConcurrentBag<(Process Screen, string Display, string Processors)>(
            Enumerable.Range(0, games).Select(static i => OpenScreen(i * ProcessorsAGame))
        );
        var played = levels
            .AsParallel()
            .AsOrdered()
            .WithDegreeOfParallelism(games)
            .WithMergeOptions(ParallelMergeOptions.NotBuffered)
            .Select(level =>
            {
                free.TryTake(out var place);
                var times = Watch(program, place.Display, place.Processors, level);
                free.Add(place);
                return (level, times);
            });
        var slow = played.Select(p => (Level: p.level, Share: Print(p.level, p.times, computer.Slowdown))).ToList();
        foreach (var (level, share) in slow)
        {
            // The games beside it may have held this one up, so it gets a second try alone.
            var best =
                share <= MostSlow
                    ? share
                    : Math.Min(
                        share,
                        Print(level, Watch(program, free.First().Display, free.First().Processors, level), computer.Slowdown)
                    );
            Figure.AtMost($"window: {level}, frames slower than 60 a second", best, MostSlow, "%", onlyShort: true);
        }
        Figure.AtMost("window: how much others hold this computer up", computer.Slowdown, MostSlowdown, "times");
        foreach (var (screen, _, _) in free)
            screen.Kill();
        return 0;
    }

    private static (Process Screen, string Display, string Processors) OpenScreen(int firstProcessor)
    {
        // The server looks for a free display by itself, and writes its number when it is ready.
        var screen = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x720x24") { RedirectStandardOutput = true })!;
        return (screen, ":" + screen.StandardOutput.ReadLine(), $"{firstProcessor}-{firstProcessor + ProcessorsAGame - 1}");
    }

    /// <summary>Returns how many frames of a hundred were slow.</summary>
    private static double Print(string level, double[] times, double slowdown)
    {
        Array.Sort(times);
        Console.WriteLine(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{level, -20} {1000 * times.Length / times.Sum(), 4:0} frames a second; half take {times[times.Length / 2]:0.0} ms, one in a hundred {times[times.Length - 1 - times.Length / 100]:0.0} ms"
            )
        );
        return 100.0 * times.Count(time => time > SlowMilliseconds * slowdown) / times.Length;
    }

    /// <summary>The milliseconds of each frame since the level began.</summary>
    private static double[] Watch(string program, string display, string processors, string level)
    {
        var folder = Directory.CreateTempSubdirectory("zomvara-frames");
        string[] arguments = ["-c", processors, "dotnet", program, "--scene", "scnGame", "--set", "switcherCustomLevel=" + level];
        var start = new ProcessStartInfo("taskset", arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["DISPLAY"] = display;
        start.Environment["SDL_AUDIODRIVER"] = "dummy";
        start.Environment["XDG_DATA_HOME"] = start.Environment["HOME"] = folder.FullName;
        start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(Visitor).Assembly.Location;
        start.Environment[Visitor.GoalVariable] = "Level_" + level;
        start.Environment[Visitor.PlayVariable] = Seconds.ToString(CultureInfo.InvariantCulture);
        start.Environment["LP_NUM_THREADS"] = ProcessorsAGame.ToString(CultureInfo.InvariantCulture);
        start.Environment["GALLIUM_HUD"] = "frametime";
        start.Environment["GALLIUM_HUD_PERIOD"] = "0";
        start.Environment["GALLIUM_HUD_VISIBLE"] = "false";
        start.Environment["GALLIUM_HUD_DUMP_DIR"] = folder.FullName;
        using var game = Process.Start(start)!;
        game.ErrorDataReceived += static (_, _) => { };
        game.BeginErrorReadLine();
        var before = 0;
        while (game.StandardOutput.ReadLine() is { } line)
            if (line == Visitor.Arrived)
                before = Read().Length;
        game.WaitForExit();
        var times = Read()[before..];
        folder.Delete(recursive: true);
        return times.Length > 0 ? times : throw new InvalidOperationException($"{level} was never reached");

        double[] Read() =>
            [
                .. File.ReadLines(Directory.EnumerateFiles(folder.FullName, "frametime*").Single())
                    .Select(static line => double.Parse(line, CultureInfo.InvariantCulture)),
            ];
    }
}
