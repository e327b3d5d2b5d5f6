/*
 * Runs the game in child processes, kills them, and checks at each next start that nothing they
 * had reported as stored is gone. KillMany owns one folder of files and a table of what must be
 * kept, and PlayUntilKilled starts one child, reads its lines and ends it. The child runs
 * RunChild: it first tells what it finds in the files, then that it has started, and then each
 * rank or edit once it is stored. Several folders are worked on at once, so the static counters
 * are changed only through Interlocked.
 */
using System.Collections.Concurrent;
using System.Globalization;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>
/// Kills the game at random moments, most of them while it saves. It must start again without an error and with everything that was stored:
/// ranks, and levels from the editor. Each game goes on with the files that the one before it left. Two copies can share these files.
/// </summary>
public static class KilledPlay
{
    private const int Kills = 200;
    private const int FoldersAtOnce = 4;

    /// <summary>Most games are killed while they write one of their first files, the others after some seconds.</summary>
    private const int MaxFiles = 12;
    /// <summary>
    /// Games that are killed by time get up to 8 seconds. Those that wait for a file get 60, which
    /// ends them even if too few files are written.
    /// </summary>
    private const int MaxSeconds = 8;
    private const int SecondsForSaves = 60;

    /// <summary>
    /// The child gets this text with a seed, the number of its copy and the folder. The next three
    /// constants begin the lines with which it answers, and both sides must agree on them.
    /// </summary>
    private const string Argument = "play until killed ";
    private const string Stored = "stored ";
    private const string Problem = "problem ";
    private const string Started = "started";

    private static int inSave;
    private static int stored;
    private static int lost;
    private static int problems;

    public static void Run() => Run("killed play", copies: 1);

    /// <summary>Two copies of the game play and edit with the same files, and each is killed in its own time.</summary>
    public static void RunPairs() => Run("killed pairs", copies: 2);

    /// <summary>PLAY_KILLS in the environment changes the number of kills.</summary>
    private static void Run(string name, int copies)
    {
        // The counters are static and shared by both kinds of run, so each run starts them at
        // zero.
        inSave = stored = lost = problems = 0;
        var kills = (int)LongPlay.Setting("PLAY_KILLS", Kills);
        // The kills are shared out among folders and copies: 200 kills in 4 folders with 2 copies
        // are 25 for each copy. Whole division drops a rest.
        Task.WaitAll([.. Enumerable.Range(0, FoldersAtOnce).Select(seed => KillMany(seed, copies, kills / FoldersAtOnce / copies))]);
        // These lower limits guard the test itself: without enough kills during a save and enough
        // stored values, finding no loss would say little.
        Figure.AtLeast($"{name}: kills in the middle of a file, of {kills}", inSave, kills / 10, "");
        Figure.AtLeast($"{name}: ranks and levels to keep", stored, kills / 10, "");
        Figure.AtMost($"{name}: ranks and edits lost", lost, 0, "");
        Figure.AtMost($"{name}: problems at the next start", problems, 0, "");
    }

    /// <summary>Plays and edits until it is killed, and tells everything once it is stored.</summary>
    public static bool RunChild(string argument)
    {
        // Any other argument is not meant for this class, and false lets the caller go on with it.
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        // At most three parts, so that a folder with spaces in its path stays whole.
        var words = argument[Argument.Length..].Split(' ', 3);
        var random = new Random(int.Parse(words[0]));
        using var player = new RandomPlayer(random.Next(), words[2]);
        var told = new Dictionary<string, string>();
        // What the files hold must be told before the line that says the game has started, because
        // the parent compares exactly the values that come before it.
        TellRanks(told);
        foreach (var file in Directory.EnumerateFiles(words[2], "*.zvlevel"))
            Tell(told, Path.GetFileName(file), ZVLevelData.Read(File.ReadAllText(file)).settings.description ?? "");
        foreach (var line in player.Lines.Where(static l => l.Contains("PlayerPrefsJson") || l.StartsWith(nameof(LogKind.Exception))))
            Console.WriteLine(Problem + line.ReplaceLineEndings(" "));
        Console.WriteLine(Started);
        var levels = LongPlay.Levels.ToArray();
        // Only the kill from outside ends this loop.
        while (true)
        {
            if (random.Next(4) == 0)
                Edit(player, Path.Combine(words[2], $"{words[1]}.zvlevel"), random, told);
            player.GoTo(random.Next(4) == 0 ? GC.SceneLevelSelect : levels[random.Next(levels.Length)]);
            // In the main menu, random presses could delete the saves.
            for (var i = 0; i < 100 && Scenes.Active.name != GC.SceneMainMenu; i++)
            {
                player.Play(0.2);
                // A win in every tenth step makes ranks to store, which random presses alone would
                // seldom reach.
                if (i % 10 == 9)
                    RandomPlayer.WinLevel();
                TellRanks(told);
            }
        }
    }

    /// <summary>Changes a level that belongs to this copy of the game. Its description counts how often it was saved.</summary>
    private static void Edit(RandomPlayer player, string file, Random random, Dictionary<string, string> told)
    {
        player.GoTo(GC.SceneLevelEditor);
        player.Play(0.2);
        // The random presses may have left the editor.
        if (scnEditor.instance is not { } editor || !editor.files.OpenFileWithPath(file))
            return;
        for (var i = random.Next(1, 5); i > 0; i--)
        {
            editor.model.events.CreateInCell(random.Next(40), random.Next(4));
            ref var settings = ref editor.model.document.levelSettings;
            // The description is the counter that the parent compares: it only grows, so a smaller
            // number after a kill means a lost edit.
            var edits = int.Parse(settings.description ?? "0", CultureInfo.InvariantCulture) + 1;
            settings.description = edits.ToString(CultureInfo.InvariantCulture);
            editor.files.SaveFile();
            // A level that still has unsaved changes was not stored, and telling it would make the
            // parent expect an edit that was never on the disk.
            if (!editor.model.document.hasUnsavedChanges)
                Tell(told, Path.GetFileName(file), settings.description);
            // The number of edits is part of the key, so each edit adds a rank under a new name.
            Persistence.SetCustomLevelRank($"{Path.GetFileName(file)}{edits}", random.Next(Rank.F, Rank.S), speed: 1);
            TellRanks(told);
        }
    }

    private static void TellRanks(Dictionary<string, string> told)
    {
        // What waits is stored later.
        if (PlayerPrefsJson.anyIsWaiting)
            return;
        foreach (var prefs in (PlayerPrefsJson[])[Persistence.generalPrefs, .. Persistence.slotPrefs])
        foreach (var (key, value) in prefs.dict ?? [])
            if (
                value is string rank
                && (key.EndsWith("_rank", StringComparison.Ordinal) || key.StartsWith("CustomLevel_", StringComparison.Ordinal))
            )
                Tell(told, $"{prefs.fileType}/{key}", rank);
    }

    private static void Tell(Dictionary<string, string> told, string name, string value)
    {
        // A value is told only when it has changed, since TellRanks goes through all ranks each
        // time.
        if (told.GetValueOrDefault(name) == value)
            return;
        told[name] = value;
        // The line comes after the value is stored. A kill between the two loses only the report,
        // and the parent then expects less than the files hold. The parent splits the line at
        // spaces, so names must not contain any.
        Console.WriteLine($"{Stored}{name} {value}");
    }

    private static async Task KillMany(int seed, int copies, int kills)
    {
        var folder = Directory.CreateTempSubdirectory("killed").FullName;
        // Both copies write here from their own threads, because what one has stored must also be
        // found by the other.
        var saved = new ConcurrentDictionary<string, string>();
        var level = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        level.settings.description = "0";
        // The level files must exist before the first child starts, as the child only opens them.
        // They start with 0 edits.
        for (var copy = 0; copy < copies; copy++)
            File.WriteAllText(Path.Combine(folder, $"{copy}.zvlevel"), level.Encode());
        // Each copy blocks its thread while it reads the lines of its child, so it gets a thread
        // of its own.
        await Task.WhenAll(
            Enumerable.Range(0, copies).Select(copy => Task.Factory.StartNew(() => KillCopy(copy), TaskCreationOptions.LongRunning))
        );
        // One more start after the last kill, or nobody would check what that kill left behind.
        PlayUntilKilled(folder, copy: 0, new Random(seed), saved, killAtStart: true);
        Interlocked.Add(ref stored, saved.Count);
        Directory.Delete(folder, recursive: true);

        void KillCopy(int copy)
        {
            // Each copy in each folder gets its own seed: with two copies, folder 1 uses 2 and 3.
            var random = new Random(seed * copies + copy);
            for (var i = 0; i < kills; i++)
                PlayUntilKilled(folder, copy, random, saved, killAtStart: false);
        }
    }

    private static void PlayUntilKilled(
        string folder,
        int copy,
        Random random,
        ConcurrentDictionary<string, string> saved,
        bool killAtStart
    )
    {
        // The other copy goes on while this one starts.
        var before = saved.ToArray();
        var began = DateTime.UtcNow;
        using var game = Child.Start($"{Argument}{random.Next()} {copy} {folder}");
        // One game in four is killed by time. The others die when file number 1 to 12 with the
        // ending "new" appears.
        var filesLeft = random.Next(4) == 0 ? int.MaxValue : 1 + random.Next(MaxFiles);
        var seconds = filesLeft == int.MaxValue ? random.NextDouble() * MaxSeconds : SecondsForSaves;
        using var watcher = new FileSystemWatcher(folder, "*.new");
        watcher.Created += (_, _) =>
        {
            // Events can come on several threads, and the countdown reaches zero for just one of
            // them. From int.MaxValue it does not get there.
            if (Interlocked.Decrement(ref filesLeft) == 0 && !killAtStart)
                game.Kill();
        };
        watcher.EnableRaisingEvents = true;
        // The timer has no time yet. It is set once the child has started, so slow loading does
        // not use up the seconds.
        using var clock = new System.Threading.Timer(_ => game.Kill());
        var found = new Dictionary<string, string>();
        var hasStarted = false;
        while (game.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith(Stored, StringComparison.Ordinal))
            {
                var words = line[Stored.Length..].Split(' ');
                // Lines before the start tell what was found, later ones what must be kept. The
                // better value stays, since reports of two copies can arrive in another order than
                // they were stored.
                if (hasStarted)
                    saved.AddOrUpdate(words[0], words[1], (_, old) => IsAtLeast(words[1], old) ? words[1] : old);
                else
                    found[words[0]] = words[1];
            }
            else if (line.StartsWith(Problem, StringComparison.Ordinal))
            {
                Console.WriteLine("    " + line);
                Interlocked.Increment(ref problems);
            }
            else if (line == Started)
            {
                // A kill at a file can come before this line. Then nothing is compared, and the
                // next start checks the same values.
                hasStarted = true;
                Compare(before, found);
                clock.Change(TimeSpan.FromSeconds(killAtStart ? 0 : seconds), Timeout.InfiniteTimeSpan);
            }
        game.WaitForExit();
        // A file with the ending "new" that is left over from this run shows that a save was cut
        // off.
        if (Directory.EnumerateFiles(folder, "*.new").Any(file => File.GetLastWriteTimeUtc(file) > began))
            Interlocked.Increment(ref inSave);
        // Nothing kills this game before it has started.
        if (killAtStart && !hasStarted)
        {
            Console.WriteLine($"    the game in {folder} does not start any more");
            Interlocked.Increment(ref problems);
        }
    }

    private static void Compare(KeyValuePair<string, string>[] saved, Dictionary<string, string> found)
    {
        // A better value than the stored one is fine, as the other copy may have gone on, or the
        // kill came before the report.
        foreach (var (name, value) in saved)
            if (found.GetValueOrDefault(name) is not { } now || !IsAtLeast(now, value))
            {
                Console.WriteLine($"    {name} was {value}, and is {found.GetValueOrDefault(name, "missing")} after a kill");
                Interlocked.Increment(ref lost);
            }
    }

    /// <summary>Compares two ranks, or two numbers of edits.</summary>
    private static bool IsAtLeast(string value, string other) =>
        int.TryParse(value, out var edits)
            ? edits >= int.Parse(other)
            : Persistence.IsBetterRank(Rank.FromString(value), Rank.FromString(other));
}
