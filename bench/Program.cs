/*
 * Finds the measurements that the arguments ask for and either runs a single one in this process
 * or starts this program again for each of several. Main tells the special commands, the child
 * processes of measurements and the names apart, in that order. RunEach learns the result of a
 * process only from its exit code, where anything but 0 means short. With "--write" each of these
 * processes puts its own rows into the shared page, under a lock.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Zomvara.Published.Tests;

namespace Zomvara.Bench;

/// <summary>
/// Runs the measurement with this name, or those whose names contain it: "dotnet run -c Release --project bench -- NAME". Without a name, all
/// run. With "--write" before it, their figures replace those in docs/performance.md. "-- strip LEVEL" makes pictures of a level instead
/// (<see cref="Strip"/>), and "-- pads" plays the game with virtual pads (<see cref="VirtualPads"/>). PLAY_SEED in the environment changes
/// what random players press, LEVEL_SEED and LEVEL_COUNT which random levels are played.
/// </summary>
public static class Program
{
    private const string WriteTable = "--write";
    private const int MillisecondsForPage = 10_000;

    /// <summary>
    /// The names are keys: they are passed to the processes and begin the rows of the page, whose
    /// order follows this list. They must differ in more than case, or a process would find two
    /// matches for its name and start processes again without end.
    /// </summary>
    private static readonly List<(string Name, Action Run)> all =
    [
        ("engine tweens", EngineTweens.Run),
        ("engine routines", EngineTweens.RunRoutines),
        ("graphics sprites", GraphicsSprites.Run),
        ("graphics start", GraphicsStart.Run),
        ("Level documents", LevelDocuments.Run),
        ("Editor steps", EditorSteps.Run),
        ("Editor random edits", EditorSteps.RunRandom),
        ("Inspector panels", InspectorPanels.Run),
        ("Editor play-testing", PlayTesting.Run),
        ("editor frames", EditorFrames.Run),
        ("editor random input", EditorFrames.RunRandom),
        ("Level damage", LevelDamage.Run),
        ("Sound damage", SoundDamage.Run),
        ("Foundation start-up", Foundation.RunStartup),
        ("Foundation input", Foundation.RunInput),
        ("sound mixer", SoundMixer.Run),
        ("sound clock", SoundClock.Run),
        ("interface scrolling", InterfaceScrolling.Run),
        ("rhythm rows", RhythmRows.Run),
        ("rhythm presses", RhythmPresses.Run),
        ("play pictures", LevelPlay.RunPictures),
        ("play headless", LevelPlay.RunFast),
        ("play loading", LevelPlay.RunLoading),
        ("story loading", StoryLoading.Run),
        ("story curve", StoryCurve.Run),
        ("story presses", StoryPresses.Run),
        ("story limits", StoryLimits.Run),
        ("story levels", StoryLevels.Run),
        ("window", WindowFrames.Run),
        ("play bars", LevelBars.Run),
        ("rooms frames", RoomFrames.Run),
        ("rooms themes", RoomFrames.RunThemes),
        ("rooms effects", RoomFrames.RunEffects),
        ("library list", LevelLibrary.RunList),
        ("library packages", LevelLibrary.RunPackages),
        ("library strangers", LevelLibrary.RunStrangers),
        ("rooms windows", RoomFrames.RunWindows),
        ("play random", LevelRandom.Run),
        ("play budgets", LevelBudgets.Run),
        ("play lists", LevelLists.Run),
        ("play flashes", Flashes.Run),
        ("play near limits", LevelNearLimits.Run),
        ("play exits", LevelExits.Run),
        ("editor strangers", EditorStrangers.Run),
        ("menus frames", MenuScenes.Run),
        ("menus random input", MenuScenes.RunRandom),
        ("menus memory", MenuScenes.RunMemory),
        ("ward story", MenuScenes.RunStory),
        ("desktop games", DesktopGames.Run),
        ("desktop random input", DesktopGames.RunRandom),
        ("dialogue", Dialogues.Run),
        ("text layout", TextLayouts.Run),
        ("content songs", ContentSongs.Run),
        ("content edit", ContentSongs.RunEdit),
        ("content first run", FreshCheckout.Run),
        ("songs", SongChecks.Run),
        ("ink stories", InkStories.Run),
        ("ink damage", InkStories.RunDamage),
        ("weightlifting", Weightlifting.Run),
        ("weightlifting random input", Weightlifting.RunRandom),
        ("whole game random input", WholeGame.Run),
        ("long play", LongPlay.Run),
        ("killed play", KilledPlay.Run),
        ("killed pairs", KilledPlay.RunPairs),
    ];

    /// <summary>These take long and measure no time, so they run side by side after all others.</summary>
    private static readonly string[] untimed =
    [
        "killed play",
        "killed pairs",
        "long play",
        "play flashes",
        "songs",
        "ward story",
        "editor random input",
        "play random",
        "menus random input",
        "desktop random input",
        "whole game random input",
    ];

    public static int Main(string[] args)
    {
        if (args is [Strip.Command, .. var wanted])
            return Strip.Make(wanted);
        if (args is [VirtualPads.Command, .. var arguments])
            return VirtualPads.Run(arguments);
        if (args is [WindowFrames.Command, .. var levels])
            return WindowFrames.Run(levels);
        // A measurement that needs processes of its own starts this program with one argument,
        // such as "ward walks 0 8". The RunChild that knows the argument does the work and returns
        // true. This has to come before the search for names, where such an argument would match
        // nothing and end with 1.
        if (
            args.Length == 1
            && (
                GraphicsSprites.RunChild(args[0])
                || LevelNearLimits.RunChild(args[0])
                || StoryCurve.RunChild(args[0])
                || StoryPresses.RunChild(args[0])
                || StoryLimits.RunChild(args[0])
                || StoryLevels.RunChild(args[0])
                || KilledPlay.RunChild(args[0])
                || WholeGame.RunChild(args[0])
                || MenuScenes.RunChild(args[0])
                || RoomFrames.RunChild(args[0])
            )
        )
            return 0;
        var writes = args is [WriteTable, ..];
        // Without a name this is the empty text, which equals no name but is contained in all of
        // them, so everything is chosen.
        var wish = args.ElementAtOrDefault(writes ? 1 : 0) ?? "";
        // The exact name goes first because some names are part of others: "window" is also in
        // "rooms windows". With the search for parts alone, a process started for "window" would
        // find both and start processes again.
        var chosen = all.FindAll(m => m.Name.Equals(wish, StringComparison.OrdinalIgnoreCase));
        if (chosen.Count == 0)
            chosen = all.FindAll(m => m.Name.Contains(wish, StringComparison.OrdinalIgnoreCase));
        // No match goes this way too, and RunEach then returns 1.
        if (chosen.Count != 1)
            return RunEach([.. chosen.Select(static m => m.Name)], writes);
        var (name, run) = chosen[0];
        // Set before the run, since figures are reported during it, and WritePage takes only rows
        // that begin with this name.
        Figure.Measurement = name;
        var clock = Stopwatch.StartNew();
        run();
        Console.WriteLine($"{name} took {clock.Elapsed.TotalSeconds:0} s");
        if (writes)
            WritePage(name);
        // RunEach reads this exit code in the process that started this one.
        return Figure.Short == 0 ? 0 : 1;
    }

    /// <summary>Each measurement has a process of its own, or it would count the memory that the one before it has left.</summary>
    private static int RunEach(string[] names, bool write)
    {
        // Processes that run side by side may end on different threads and add their names at the
        // same time.
        var bad = new ConcurrentQueue<string>();
        // One after another, so that no measurement takes processor time from another that is
        // being timed.
        foreach (var name in names.Except(untimed))
            RunApart(name).Wait();
        // Half the processors, but at least one: 8 give 4, and 1 gives 1, because a limit of 0
        // isn't allowed.
        var atOnce = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Parallel.ForEachAsync(untimed.Intersect(names), atOnce, async (name, _) => await RunApart(name)).Wait();
        // The computer may have been busy for a while, so what is short is measured once more. A real fault is short again.
        var repeated = bad.ToArray();
        // Emptied after the copy, so that afterwards it holds only the names that were short
        // twice. The second runs go one at a time, even for the untimed ones.
        bad.Clear();
        foreach (var name in repeated)
            RunApart(name).Wait();
        Console.WriteLine($"{names.Length - bad.Count} of {names.Length} measurements meet their figures");
        foreach (var name in bad)
            Console.WriteLine($"short: {name}");
        // A name that matches nothing counts as a failure, so a misspelt one doesn't look like
        // success.
        return names.Length > 0 && bad.IsEmpty ? 0 : 1;

        async Task RunApart(string name)
        {
            // The name is one element of the argument list, so its spaces don't split it. A
            // process that ends with an unhandled exception also has an exit code other than 0 and
            // counts as short.
            using var process = Process.Start(Environment.ProcessPath!, write ? [WriteTable, name] : [name]);
            await process.WaitForExitAsync();
            if (process.ExitCode != 0)
                bad.Enqueue(name);
        }
    }

    /// <summary>The rows of other measurements stay as they are.</summary>
    private static void WritePage(string measured)
    {
        // Several measurements may end at the same time.
        using var taken = FileLock.Take(Path.Combine(Path.GetTempPath(), "zomvara-performance.lock"), MillisecondsForPage);
        // The lock is held from before the page is read until the method ends. Otherwise two
        // processes could read the same old page, and the later one would write it back without
        // the rows of the other.
        var page = Path.Combine(Publishing.Top, "docs", "performance.md");
        var old = File.Exists(page) ? File.ReadAllLines(page) : [];
        // Rows come from this run for the measured name and from the old page for the others; rows
        // whose name is no longer in the list drop out. The bar after the name keeps
        // "weightlifting" from also taking the rows of "weightlifting random input".
        var rows = all.SelectMany(m => (m.Name == measured ? Figure.Rows : old).Where(row => row.StartsWith($"| {m.Name} |")));
        // The whole page is written anew, so text added to it by hand is lost, and the date and
        // the number of processors are those of the latest run, even if only one measurement was
        // repeated.
        File.WriteAllText(
            page,
            $"""
            # Performance

            Last measured on {DateTime.UtcNow:yyyy-MM-dd} with {Environment.ProcessorCount} processors and no graphics card, by
            `dotnet run -c Release --project bench -- {WriteTable}`. With a name from the first column behind it, only its rows are measured
            again.

            | measurement | what | measured | asked | |
            |---|---|---|---|---|
            {string.Join('\n', rows)}

            """
        );
    }
}
