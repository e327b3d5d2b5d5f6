namespace Zomvara.Bench;

/// <summary>
/// Kills the game at random moments, most of them while it saves. It must start again without an error and with every rank that it had.
/// Each game goes on with the files that the one before it left.
/// </summary>
public static class KilledPlay
{
    private const int Kills = 200;
    private const int FoldersAtOnce = 4;

    /// <summary>Most games are killed while they write one of their first files, the others after some seconds.</summary>
    private const int MaxFiles = 30;
    private const int MaxSeconds = 20;
    private const int SecondsForSaves = 60;

    private const string Argument = "play until killed ";
    private const string Rank = "rank ";
    private const string Problem = "problem ";
    private const string Started = "started";

    private static int inSave;
    private static int ranks;
    private static int lost;
    private static int problems;

    /// <summary>PLAY_KILLS in the environment changes the number of kills.</summary>
    public static void Run()
    {
        var kills = (int)LongPlay.Setting("PLAY_KILLS", Kills);
        Parallel.For(
            0,
            FoldersAtOnce,
            new ParallelOptions { MaxDegreeOfParallelism = FoldersAtOnce },
            folder => KillMany(folder, kills / FoldersAtOnce)
        );
        Figure.AtLeast($"killed play: kills in the middle of a file, of {kills}", inSave, kills / 10, "");
        Figure.AtLeast("killed play: ranks to keep", ranks, kills / 10, "");
        Figure.AtMost("killed play: ranks lost", lost, 0, "");
        Figure.AtMost("killed play: problems at the next start", problems, 0, "");
    }

    /// <summary>Plays until it is killed, and tells each rank once it is saved.</summary>
    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        var words = argument[Argument.Length..].Split(' ', 2);
        var random = new Random(int.Parse(words[0]));
        using var player = new RandomPlayer(random.Next(), words[1]);
        var told = new Dictionary<string, string>();
        TellRanks(told);
        foreach (var line in player.Lines.Where(static l => l.Contains("PlayerPrefsJson") || l.StartsWith(nameof(LogKind.Exception))))
            Console.WriteLine(Problem + line.ReplaceLineEndings(" "));
        Console.WriteLine(Started);
        var levels = LongPlay.Levels.ToArray();
        while (true)
        {
            player.GoTo(random.Next(4) == 0 ? GC.SceneLevelSelect : levels[random.Next(levels.Length)]);
            // In the main menu, random presses could delete the saves.
            for (var i = 0; i < 100 && Scenes.Active.name != GC.SceneMainMenu; i++)
            {
                player.Play(0.2);
                if (i % 10 == 9)
                    RandomPlayer.WinLevel();
                TellRanks(told);
            }
        }
    }

    private static void TellRanks(Dictionary<string, string> told)
    {
        for (var slot = 0; slot < Persistence.SlotCount; slot++)
            foreach (var (key, value) in Persistence.slotPrefs[slot].dict ?? [])
            {
                var name = $"{slot}/{key}";
                if (!key.EndsWith("_rank", StringComparison.Ordinal) || value is not string rank || told.GetValueOrDefault(name) == rank)
                    continue;
                told[name] = rank;
                Console.WriteLine($"{Rank}{name} {rank}");
            }
    }

    private static void KillMany(int seed, int kills)
    {
        var random = new Random(seed);
        var folder = Directory.CreateTempSubdirectory("killed").FullName;
        var saved = new Dictionary<string, string>();
        for (var i = 0; i < kills; i++)
        {
            var began = DateTime.UtcNow;
            PlayUntilKilled(folder, random, saved, killAtStart: false);
            if (Directory.EnumerateFiles(folder, "*.new").Any(file => File.GetLastWriteTimeUtc(file) > began))
                Interlocked.Increment(ref inSave);
        }
        PlayUntilKilled(folder, random, saved, killAtStart: true);
        Interlocked.Add(ref ranks, saved.Count);
        Directory.Delete(folder, recursive: true);
    }

    private static void PlayUntilKilled(string folder, Random random, Dictionary<string, string> saved, bool killAtStart)
    {
        using var game = Child.Start($"{Argument}{random.Next()} {folder}");
        var filesLeft = random.Next(4) == 0 ? int.MaxValue : 1 + random.Next(MaxFiles);
        var seconds = filesLeft == int.MaxValue ? random.NextDouble() * MaxSeconds : SecondsForSaves;
        using var watcher = new FileSystemWatcher(folder, "*.new");
        watcher.Created += (_, _) =>
        {
            if (Interlocked.Decrement(ref filesLeft) == 0 && !killAtStart)
                game.Kill();
        };
        watcher.EnableRaisingEvents = true;
        using var clock = new System.Threading.Timer(_ => game.Kill());
        var found = new Dictionary<string, string>();
        var hasStarted = false;
        while (game.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith(Rank, StringComparison.Ordinal))
            {
                var words = line[Rank.Length..].Split(' ');
                (hasStarted ? saved : found)[words[0]] = words[1];
            }
            else if (line.StartsWith(Problem, StringComparison.Ordinal))
            {
                Console.WriteLine("    " + line);
                Interlocked.Increment(ref problems);
            }
            else if (line == Started)
            {
                hasStarted = true;
                Compare(saved, found);
                clock.Change(TimeSpan.FromSeconds(killAtStart ? 0 : seconds), Timeout.InfiniteTimeSpan);
            }
        game.WaitForExit();
        // Nothing kills this game before it has started.
        if (killAtStart && !hasStarted)
        {
            Console.WriteLine($"    the game in {folder} does not start any more");
            Interlocked.Increment(ref problems);
        }
    }

    private static void Compare(Dictionary<string, string> saved, Dictionary<string, string> found)
    {
        foreach (var (level, rank) in saved)
            if (
                found.GetValueOrDefault(level) is not { } now
                || !Persistence.IsBetterRank(Zomvara.Rank.FromString(now), Zomvara.Rank.FromString(rank))
            )
            {
                Console.WriteLine($"    {level} had the rank {rank}, and has {found.GetValueOrDefault(level, "none")} after a kill");
                Interlocked.Increment(ref lost);
            }
    }
}
