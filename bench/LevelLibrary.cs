/*
 * Runs the level browser without a window on temporary data folders and measures how it copes with
 * many, huge or broken files. RunList lists 5,000 levels first without and then with the saved
 * cache, and Browse scrolls and searches them. RunStrangers visits levels with enormous settings,
 * and RunPackages installs damaged packages and counts what goes wrong. Each starts its games with
 * Start, drives them frame by frame, and deletes its folder only after the last game is disposed.
 */
using System.Diagnostics;
using System.Text;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Menus;

namespace Zomvara.Bench;

/// <summary>Measures the browser's files with a collector's library: listing 5,000 levels, and 1,000 damaged packages.</summary>
public static class LevelLibrary
{
    private const int Levels = 5_000;
    private const int Packages = 1_000;
    private const int LevelBytes = 50_000;
    /// <summary>
    /// In characters. Lists divide it by the length of an item: five characters for each mod give
    /// 3,000,000 mods, and two for each number give 7,500,000 numbers.
    /// </summary>
    private const int LongSetting = 15_000_000;
    private const double FrameMilliseconds = 1000.0 / 60;

    public static void RunList()
    {
        var folder = Directory.CreateTempSubdirectory("library").FullName;
        double yardstick;
        using (Start(folder))
        {
            var files = WriteLevels();
            // The time of reading the same files without the browser, in milliseconds. The limit
            // below is a multiple of it, so it adapts to the speed of the machine.
            yardstick = Measure.Best(() => ReadAndParse(files), 2);
        }

        // The order matters: the first listing finds a new folder without a cache and saves one at
        // its end, which the second listing then loads.
        var (seconds, longestFrame) = List(folder);
        Figure.AtMost("library without its cache, against parsing it", seconds * 1000 / yardstick, 2, "times");
        Figure.AtMost("library without its cache: longest frame", longestFrame, 50, "ms");
        (seconds, longestFrame) = List(folder);
        Figure.AtMost("library with its cache", seconds, 0.5, "s");
        Figure.AtMost("library with its cache: longest frame", longestFrame, 50, "ms");
        Browse(folder);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The settings of one installed level can be as long as its whole file.</summary>
    public static void RunStrangers()
    {
        Log.ToConsole = false;
        var folder = Directory.CreateTempSubdirectory("library").FullName;
        var longText = new string('[', LongSetting);
        // Each entry goes into a level of its own. The first six are long in themselves; the last
        // two name files that the loop below puts beside the level.
        string[] settings =
        [
            $"\"tags\": \"{longText}\"",
            $"\"artistLinks\": \"{longText}\"",
            $"\"previewImage\": \"{longText}.png\"",
            $"\"customClass\": \"{longText}\"",
            $"\"song\": \"{longText}\"",
            $"\"mods\": [{string.Concat(Enumerable.Repeat("\"a\", ", LongSetting / 5))}]",
            "\"previewImage\": \"cover.png\", \"canBePlayedOn\": \"BothModes\", \"separate2PLevelFilename\": \"long.txt\"",
            "\"previewImage\": \"comments.png\", \"syringeIcon\": \"few.png\"",
        ];
        using (Start(folder))
            for (var i = 0; i < settings.Length; i++)
            {
                var level = Directory.CreateDirectory(Path.Combine(LevelValidation.CustomLevelsPath, $"{i}")).FullName;
                // The setting takes the place of the empty customClass, so the text to replace
                // must match exactly. The number as artist tells the levels apart.
                var text = LevelBudgets.Write("").Replace("\"customClass\": \"\"", $"\"artist\": \"{i}\", {settings[i]}");
                File.WriteAllText(Path.Combine(level, "main.zvlevel"), text);
                LevelLists.AddComments(Path.Combine(level, "cover.png"), 0);
                LevelLists.AddComments(Path.Combine(level, "comments.png"), 200);
                LevelLists.AddComments(Path.Combine(level, "few.png"), 2);
                File.WriteAllText(
                    Path.Combine(level, "long.txt"),
                    $"{{ \"a\": [{string.Concat(Enumerable.Repeat("1,", LongSetting / 2))}], \"b\": 1 }}"
                );
            }
        // The first visit starts without a cache and saves one at its end, so the second visit
        // measures the same levels with it.
        for (var visit = 0; visit < 2; visit++)
        {
            using var game = Start(folder);
            game.Until(static () => scnCLS.instance!.CanReceiveInput);
            var browser = scnCLS.instance!;
            var clock = Stopwatch.StartNew();
            browser.StartRoutine(browser.feed.LoadLevelsData(-1));
            game.Until(() => browser is { ShowingWard: false, CanReceiveInput: true, carousel.Count: > 0 });
            var longest = 0.0;
            for (var i = 0; i < settings.Length; i++)
            {
                longest = Math.Max(longest, Milliseconds(() => browser.carousel.ChangeLevel(-1)));
                // Sixty frames follow each step, so that work which the step starts and later
                // frames finish is measured too. The pause between frames gives background tasks
                // time, since Frame does not wait for them.
                for (var frame = 0; frame < 60; frame++)
                {
                    longest = Math.Max(longest, Milliseconds(() => game.Frame(waitForTasks: false)));
                    Thread.Sleep((int)FrameMilliseconds);
                }
            }
            Figure.AtMost("library with strangers' levels: longest frame", longest, 250, "ms");
            DesktopLevelLoader.SaveCacheLevelsDict().Wait();
        }
        Log.ToConsole = true;
        Directory.Delete(folder, recursive: true);
    }

    public static void RunPackages()
    {
        Log.ToConsole = false;
        var folder = Directory.CreateTempSubdirectory("packages").FullName;
        using (var game = Start(folder))
        {
            // The packages lie beside the game's level folder, so that the files here can be
            // counted afterwards without mixing them with installed levels.
            var outside = Directory.CreateDirectory(Path.Combine(folder, "outside")).FullName;
            var whole = File.ReadAllBytes(Pack(Path.Combine(outside, "whole"), LevelOf(LevelBytes)));
            var random = new Random(21);
            int silent = 0;
            int installed = 0;
            for (var i = 0; i < Packages; i++)
            {
                var package = Path.Combine(outside, $"Package {i}.zvzip");
                Damage(package, whole, i, random);
                var install = new PackageInstall(package, isUrl: false, []);
                var installing = scnBase.instance!.StartRoutine(install.Run(null, static () => false));
                game.Until(() => installing.isDone);
                // An install must end with a level or with an error message. One with neither is
                // silent: the player would not learn that it failed.
                if (install.level is not null)
                    installed++;
                else if (string.IsNullOrEmpty(install.error))
                    silent++;
            }
            Figure.AtMost($"Damaged packages without a message, of {Packages}", silent, 0, "");
            // The folder should hold the 1,000 packages and the whole one: 1,001 - 1,000 - 1 = 0.
            // A higher figure means that installing left files here.
            Figure.AtMost("Damaged packages: files left elsewhere", Directory.GetFiles(outside).Length - Packages - 1, 0, "");
            // The level folder starts empty, so each directory beyond the number of installed
            // levels was left by an install that did not finish.
            Figure.AtMost(
                "Damaged packages: unfinished levels",
                Directory.GetDirectories(LevelValidation.CustomLevelsPath).Length - installed,
                0,
                ""
            );
            Console.WriteLine($"    ({installed} were damaged so little that they could be installed)");
        }
        Log.ToConsole = true;
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Opens the browser as a player does, and returns how long the list took and the longest frame meanwhile.</summary>
    private static (double seconds, double longestFrame) List(string folder)
    {
        using var game = Start(folder);
        game.Frames(5);
        var browser = scnCLS.instance!;
        // Cleared so that the count at the end covers only what this listing adds.
        browser.levelsData.Clear();
        var clock = Stopwatch.StartNew();
        // Runs after the clock starts, so that loading the cache is part of the measured time.
        DesktopLevelLoader.InitializeCacheLevelsDict();
        var listing = browser.StartRoutine(DesktopLevelLoader.LoadLevelsPreviewFromPath(LevelValidation.CustomLevelsPath));
        double longest = 0;
        while (!listing.isDone)
        {
            var begin = clock.Elapsed.TotalMilliseconds;
            game.Frame(waitForTasks: false);
            var took = clock.Elapsed.TotalMilliseconds - begin;
            longest = Math.Max(longest, took);
            // Fills up the frame to about a sixtieth of a second: after 6 ms of work it sleeps 10
            // ms. These pauses count towards the seconds, as they would for a player, but not
            // towards the longest frame.
            if (took < FrameMilliseconds)
                Thread.Sleep((int)(FrameMilliseconds - took));
        }
        var seconds = clock.Elapsed.TotalSeconds;
        if (browser.levelsData.Count != Levels)
            Console.WriteLine($"    only {browser.levelsData.Count} levels were listed");
        // Saved after the clock is read, so that it is not measured, and waited for, so that the
        // next start finds the whole file.
        DesktopLevelLoader.SaveCacheLevelsDict().Wait();
        return (seconds, longest);
    }

    /// <summary>Turns the wheel through all levels and types a search.</summary>
    private static void Browse(string folder)
    {
        using var game = Start(folder);
        game.Until(static () => scnCLS.instance!.CanReceiveInput);
        var browser = scnCLS.instance!;
        browser.StartRoutine(browser.feed.LoadLevelsData(-1));
        game.Until(() => browser is { ShowingWard: false, CanReceiveInput: true, carousel.Count: > 0 });
        double longestStep = 0;
        long early = 0;
        for (var i = 0; i < Levels; i++)
        {
            // Two levels in a row are new to the code that runs here.
            var step = Milliseconds(() => browser.carousel.ChangeLevel(-1));
            longestStep = i < 2 ? 0 : Math.Max(longestStep, step);
            game.Frames(8);
            // The first levels fill what the browser keeps anyway, so memory is compared from here
            // on. The forced collection leaves only objects still in use. The 5 MB allowed over
            // the remaining 4,899 levels come to about 1 KB for each.
            if (i == 100)
                early = System.GC.GetTotalMemory(forceFullCollection: true);
        }
        var grown = (System.GC.GetTotalMemory(forceFullCollection: true) - early) / 1e6;
        Figure.AtMost("library: longest step of the wheel", longestStep, FrameMilliseconds, "ms");
        Figure.AtMost("library: memory after all levels, beyond that of the first 100", grown, 5, "MB");

        browser.search.ToggleSearchMode(showing: true, skipAnimations: false);
        game.Frames(60);
        double longestLetter = 0;
        // Each text extends the one before, as in typing. Only the assignment is timed, with no
        // frames between, so work that the search leaves to later frames is not in this figure.
        foreach (var text in new[] { "s", "so", "son", "song", "song 4", "song 49" })
            longestLetter = Math.Max(longestLetter, Milliseconds(() => browser.search.searchBarInputField.text = text));
        Figure.AtMost("library: a letter of the search", longestLetter, FrameMilliseconds, "ms");
    }

    private static double Milliseconds(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>
    /// Opens the browser's scene directly. The caller owns the game and must dispose it before the
    /// folder is deleted.
    /// </summary>
    private static Headless Start(string folder) =>
        new(GameStart.Options with { resourceFolder = BuiltContent.Folder, dataFolder = folder }, arguments: ["--scene", "scnCLS"]);

    /// <summary>
    /// Needs a running game started on the right folder, as the levels go to CustomLevelsPath. All
    /// share one text and differ only in the song name. The cover is a single byte: the file
    /// exists, but holds no image that could be decoded.
    /// </summary>
    private static string[] WriteLevels()
    {
        var text = LevelOf(LevelBytes);
        for (var i = 0; i < Levels; i++)
        {
            var level = Directory.CreateDirectory(Path.Combine(LevelValidation.CustomLevelsPath, $"Level {i}")).FullName;
            File.WriteAllText(Path.Combine(level, LevelValidation.MainFilename), text.Replace("NAME", $"Song {i}"));
            File.WriteAllBytes(Path.Combine(level, "cover.png"), [1]);
        }
        return Directory.GetFiles(LevelValidation.CustomLevelsPath, LevelValidation.MainFilename, SearchOption.AllDirectories);
    }

    private static void ReadAndParse(string[] files)
    {
        // Reads only the settings, one file after the other.
        foreach (var file in files)
            ZVLevelData.Read(File.ReadAllText(file), onlySettings: true);
    }

    /// <summary>
    /// Adds 20 events at a time, starting with 120, until the text has at least the given number of
    /// characters, so it usually ends a little longer. NAME is a mark that WriteLevels replaces
    /// with each song's name.
    /// </summary>
    private static string LevelOf(int bytes)
    {
        var events = 100;
        string text;
        do
        {
            var level = LevelDocuments.MakeLevel(events += 20);
            level.settings.song = "NAME";
            level.settings.artist = level.settings.author = "Pip";
            level.settings.previewImageName = "cover.png";
            text = level.Encode();
        } while (text.Length < bytes);
        return text;
    }

    /// <summary>
    /// The remainder of the number picks the damage, so each kind gets 200 of the 1,000 packages;
    /// package 7 has kind 2.
    /// </summary>
    private static void Damage(string package, byte[] whole, int kind, Random random)
    {
        switch (kind % 5)
        {
            case 0:
                // Cuts the package off at a random length, from nothing to one byte less than the
                // whole.
                File.WriteAllBytes(package, whole[..random.Next(whole.Length)]);
                break;
            case 1:
                File.WriteAllBytes(package, LevelDamage.Damage(whole, random));
                break;
            case 2:
                // An entry whose path points out of the folder it is unpacked to, beside a level
                // with no content.
                LevelFolders.Pack(package, ("../stranger.txt", "x"), (LevelValidation.MainFilename, "{}"));
                break;
            case 3:
                // Here the package itself is intact and only the level's text is damaged, so the
                // fault shows up when the level is read and not when it is unpacked.
                var text = Encoding.UTF8.GetBytes(LevelOf(5_000));
                Pack(package, Encoding.UTF8.GetString(LevelDamage.Damage(text, random)));
                break;
            default:
                // A readable package without a level in it.
                LevelFolders.Pack(package, ("readme.txt", "x"));
                break;
        }
    }

    /// <summary>
    /// Passes on the result of LevelFolders.Pack, which RunPackages uses as the path of the package
    /// to read.
    /// </summary>
    private static string Pack(string package, string level) =>
        LevelFolders.Pack(package, (LevelValidation.MainFilename, level), ("cover.png", "x"));
}
