/*
 * Builds small levels that ask for far too much work, memory or storage, plays each for some
 * seconds without a display, and checks the limits that the game must keep. Run lists the cases,
 * Write and the small helpers make their text, and the Add methods put files beside the level. Try
 * writes the folder and repeats the level through LongestFrame, which also checks exceptions,
 * changed saves and new folders. Memory is read once at the end, since the process remembers its
 * peak.
 */
using System.Diagnostics;
using System.IO.Compression;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>
/// Plays levels of a few kilobytes that ask for gigabytes, or for a frame without end. All run in this process, so its highest use of memory
/// is that of the worst one.
/// </summary>
public static class LevelBudgets
{
    private const double PlayedSeconds = 12;
    private const double FrameSeconds = 1.0 / 60;
    private const double MaxFrameSeconds = 0.25;
    private const double MaxMegabytes = 1000;
    private const int Rounds = 4;

    /// <summary>The game has some of its own beside its saves.</summary>
    private const int MaxFolders = 20;

    private const string DeepPackage = "deep.zvzip";

    /// <summary>The event runs in every frame of the next thousand beats.</summary>
    private const string Always = "\"if\": \"1d1000\"";

    private static readonly string fourRooms = "\"rooms\": [0, 1, 2, 3], \"count\": 1024, \"frequency\": 1000";

    private const string Row = "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\" }, ";

    private static readonly string Disable = Call("DisableTag(str:x)");

    /// <summary>
    /// Conditions 2 to 2001 lack their right side. They are in each level that Write makes, even
    /// where no event asks for them.
    /// </summary>
    private static readonly string brokenConditions = string.Concat(
        Enumerable
            .Range(2, 2000)
            .Select(static i => $", {{ \"type\": \"Custom\", \"name\": \"a\", \"id\": {i}, \"expression\": \"i0 <\" }}")
    );

    public static void Run()
    {
        // Quiet, since these levels can fill the log. LongestFrame prints a few shortened lines
        // instead, and the log is switched on again at the end.
        Log.ToConsole = false;
        // The first level also loads what all levels share.
        new Play(Write("")).Dispose();
        // One event asks for the tag in every frame, and the event with that tag has the same
        // lasting condition, so both can feed each other.
        Try(
            "tags that run each other",
            Event(1, "TagAction", $"\"Action\": \"Run\", \"Tag\": \"a\", {Always}")
                + Event(1, "InvertColors", $"\"tag\": \"a\", \"rooms\": [0], {Always}")
        );
        Try("endless pulses", Event(1, "PulseCamera", $"{fourRooms}, {Always}"));
        Try("a thousand pulses", Repeat(1000, Event(1, "PulseCamera", fourRooms)));
        // Sixteen names for copies of one picture of size 8192. At four bytes a pixel, 8192 by
        // 8192 pixels are 268 MB, and all sixteen would be over 4 GB.
        Try("large pictures", Event(1, "SetForeground", $"\"rooms\": [0], \"image\": [{Names(16, "png")}]"), AddPictures);
        // Six files of 3,600 seconds each, all asked for in bar 9.
        Try("hours of sound", string.Concat(Enumerable.Range(0, 6).Select(static i => Sound(9, i))), AddSounds);
        Try(
            "free-time beats",
            Repeat(10_000, Event(2, "AddFreeTimeBeat", "\"row\": 0, \"pulse\": 0"))
                + Repeat(10_000, Event(4, "PulseFreeTimeBeat", "\"row\": 0, \"action\": \"Custom\", \"customPulse\": 1"))
        );
        // Nothing is there before bar 99,000, so work that goes through the bars one by one shows
        // up. The later bar is listed first.
        Try(
            "beats in far bars",
            Event(100_000, "SetCrotchetsPerBar", "\"crotchetsPerBar\": 4")
                + Event(99_000, "AddOneshotBeat", "\"row\": 0, \"loops\": 20000, \"interval\": 0.01")
        );
        Try("a million brackets", Event(1, "ShowStatusSign", $"\"text\": \"{new string('{', 1_000_000)}\", \"duration\": 4"));
        // How often the short pieces are repeated in the texts below. Each piece is cheap alone,
        // so a case is slow only if the cost grows faster than the text, or each piece makes
        // something large.
        var n = 100_000;
        Try("tags in a dialogue", Say(Repeat(n, "<a>x")));
        Try("moving letters in a dialogue", Say(Repeat(n, "<wave>x")));
        Try("coloured letters in a dialogue", Say(Repeat(n, "<bold>x")));
        Try("brackets in a dialogue", Say(new string('[', 1_000_000)));
        Try("formulas in a dialogue", Say(Repeat(n, "{i0}")));
        // Each line has another speaker, a0 to a99999. The double backslash leaves an escaped line
        // break in the JSON.
        Try("speakers in a dialogue", Say(string.Concat(Enumerable.Range(0, n).Select(static i => $"a{i}: b\\n"))));
        Try("a long story", Say("[[ink:this]]" + Repeat(n, "a -> b\\n")));
        Try("tags in a floating text", Event(1, "FloatingText", $"\"rooms\": [0], \"text\": \"{Repeat(n, "<color=red>x")}\""));
        Try("formulas in a floating text", Event(1, "FloatingText", $"\"rooms\": [0], \"text\": \"{Repeat(n, "{i0}/")}\""));
        Try("formulas on the status sign", Event(1, "ShowStatusSign", $"\"text\": \"{Repeat(n, "{i0+1}")}\", \"duration\": 4"));
        // A value of 1,900 letters is named 800 times: 17,600 characters in the file would become
        // 1.52 million in the dialogue.
        Try(
            "long values in a dialogue",
            Event(1, "CallCustomMethod", $"\"methodName\": \"customGameoverHeader = str:'{Repeat(1900, "a")}'\"")
                + Say(Repeat(800, "{customGameoverHeader}"))
        );
        Try("places on one beat", Repeat(4000, Event(1, "SetTheme", "\"rooms\": [0, 1, 2, 3], \"preset\": \"Matrix\"")));
        Try("rooms on one beat", Repeat(4000, Event(1, "ShowRooms", "\"rooms\": [0, 1, 2, 3], \"transitionTime\": 8")));
        // 198 letters in 4 rooms, 4,000 times, would be more than 3 million flying letters at
        // once.
        Try(
            "flying words on one beat",
            Repeat(4000, Event(1, "TextExplosion", $"\"rooms\": [0, 1, 2, 3], \"text\": \"{Repeat(99, "Wg")}\""))
        );
        Try(
            "hearts on one beat",
            Repeat(4000, Event(1, "TintRows", "\"row\": -1, \"rooms\": [4], \"heart\": \"Cracked\", \"duration\": 8"))
        );
        // This case and the next borrow the class of a story level and call methods that could
        // change the player's progress. What matters is the check for changed saves in
        // LongestFrame.
        Try(
            "another ending",
            Event(1, "CallCustomMethod", "\"methodName\": \"GoToLevelInstantly(str:Intro)\"")
                + Event(1, "CallCustomMethod", "\"methodName\": \"SetEnding(true)\""),
            storyClass: "PaigesReckoning"
        );
        Try(
            "a boss as passed",
            Event(1, "CallCustomMethod", "\"methodName\": \"GoToLevelInstantly(str:Intro)\"")
                + Event(1, "CallCustomMethod", "\"methodName\": \"SetLevelAsPassed()\"")
                + Event(1, "CallCustomMethod", "\"methodName\": \"PrepNextLevel()\""),
            storyClass: "Montage"
        );
        // An empty list of rooms, and row 15 in a level with a single row.
        Try(
            "events without a place",
            Event(1, "ShowDialogue", "\"rooms\": [], \"text\": \"a\"") + Event(1, "TintRows", "\"rooms\": [0], \"row\": 15, \"tint\": true")
        );
        TryFlash();
        // The level itself is empty and not opened directly: the player opens the package beside
        // it, which has to be unpacked.
        Try("thousands of folders", "", AddDeepPackage, opened: DeepPackage);
        Try("flashes on one beat", Repeat(50_000, Event(1, "CustomFlash", "\"rooms\": [0], \"duration\": 4")));
        Try("beats in one bar", Repeat(20_000, Event(2, "AddClassicBeat", "\"row\": 0, \"tick\": 1")));
        // Each event names conditions 2 to 51, all of them broken. With 4,000 events, that is
        // 200,000 uses of an expression that can't be read.
        Try(
            "broken conditions",
            Repeat(4000, Event(1, "InvertColors", $"\"rooms\": [0], \"if\": \"{string.Join('&', Enumerable.Range(2, 50))}d0\""))
        );
        // The list names condition 1 exactly as often as the limit allows, so it is not cut for
        // being too long. The condition adds up 601 terms, and 2,000 events ask for it in every
        // frame.
        Try(
            "long conditions in every frame",
            Repeat(2000, Event(1, "InvertColors", $"\"rooms\": [0], \"if\": \"1{Repeat(LevelBudget.MaxConditions - 1, "&1")}d1000\"")),
            firstCondition: $"i0{Repeat(600, "+i0")}<5"
        );
        // 100 sounds in each of bars 1 to 30, none of which exists. If each name were looked for
        // among the 30,000 files one by one, that would be 90 million comparisons.
        Try(
            "missing files in a crowded folder",
            string.Concat(Enumerable.Range(0, 3000).Select(static i => Sound(1 + i / 100, i))),
            AddCrowd
        );
        Try("a picture of zeros", Event(1, "SetForeground", "\"rooms\": [0], \"image\": [\"0.png\"]"), AddZeros);
        // One tag of 15 million brackets, and one event that looks for another tag, so a slow
        // comparison or pattern would show.
        Try("brackets in a tag", Disable + Tagged(new string('[', 15_000_000)));
        // 780 tags of 20,000 brackets are 15.6 million characters, and 20 events search through
        // them.
        Try("brackets in many tags", Repeat(20, Disable) + string.Concat(Enumerable.Range(0, 780).Select(LongTag)));
        // No tag contains a b, so no search can end early: 4,000 searches through 50,000 tags are
        // 200 million comparisons.
        Try(
            "tags that are searched for",
            Repeat(4000, Call("DisableTagsContaining(str:b)"))
                + string.Concat(Enumerable.Range(0, 50_000).Select(static i => Tagged($"a{i}")))
        );
        // The three braces write one brace around the digits, which makes the place a formula
        // instead of a number.
        Try("a place of a million digits", Move($"{{{new string('1', 1_000_000)}}}"));
        Try("places of many digits", Repeat(700, Move($"{{{new string('1', 20_000)}}}")));
        Try(
            "a condition of a million digits",
            Event(1, "InvertColors", "\"rooms\": [0], \"if\": \"1d1000\""),
            firstCondition: $"{{{new string('1', 1_000_000)}}}"
        );
        Try("rows with the same number", "", rows: 60_000);
        // The events stand in bar 1 and jump to bar 1, so each jump can lead back to the same
        // jumps.
        Try(
            "jumps on one beat",
            Repeat(5, Event(1, "SetPlayStyle", "\"PlayStyle\": \"ExtraImmediately\", \"NextBar\": 1, \"Relative\": false"))
        );
        Try("jumps to the next bar", Repeat(4000, Event(1, "CallCustomMethod", "\"methodName\": \"SetNextBarImmediately(1)\"")));
        // 4,000 decorations share one clip of 490,001 frames at a billion frames a second. A
        // sixtieth of a second passes over 16.7 million of them, about 34 rounds of the clip, so
        // stepping frame by frame would take too long.
        Try(
            "a clip of many frames",
            string.Concat(
                Enumerable.Range(0, 4000).Select(static i => Event(1, "PlayAnimation", $"\"target\": \"{i}\", \"expression\": \"neutral\""))
            ),
            AddLongClip,
            decorations: string.Concat(
                Enumerable
                    .Range(0, 4000)
                    .Select(static i =>
                        $"{{ \"id\": \"{i}\", \"row\": {i}, \"rooms\": [0], \"filename\": \"a\", \"depth\": 0, \"visible\": true }}, "
                    )
            )
        );
        // Windows has neither mkfifo nor /dev/zero.
        if (!OperatingSystem.IsWindows())
            Try("links and pipes", Event(1, "SetForeground", "\"rooms\": [0], \"image\": [\"0.png\", \"1.png\"]"), AddLinks);
        Log.ToConsole = true;
        PrintMemory("strangers' levels: memory");
    }

    /// <summary>
    /// The peak covers the whole life of the process, so whatever ran before in it counts too, and
    /// a single level can't be told from it.
    /// </summary>
    internal static void PrintMemory(string name) =>
        Figure.AtMost(name, Process.GetCurrentProcess().PeakWorkingSet64 / 1e6, MaxMegabytes, "MB");

    /// <param name="opened">The file that the player opens.</param>
    internal static void Try(
        string name,
        string events,
        Action<LevelFolder>? add = null,
        string storyClass = "",
        string opened = "main.zvlevel",
        string firstCondition = "i0 < 5",
        int rows = 1,
        string decorations = ""
    )
    {
        using var folder = new LevelFolder(Write(events, storyClass, firstCondition, rows, decorations));
        // The files must be there before the first round opens the level.
        add?.Invoke(folder);
        var longest = double.MaxValue;
        // The first rounds also compile the code that reads and plays a level. Players get it compiled.
        for (var round = 0; round < Rounds && longest > MaxFrameSeconds; round++)
            longest = Math.Min(longest, LongestFrame(name, Path.Combine(folder.Folder, opened)));
        Figure.AtMost($"strangers' levels: frame, {name}", longest, MaxFrameSeconds, "s");
    }

    private static double LongestFrame(string name, string level)
    {
        // A new folder for each round, so that neither saves nor unpacked files of an earlier
        // round change the result.
        var saves = Directory.CreateTempSubdirectory("saves").FullName;
        double longest;
        using (var play = new Play(level, dataFolder: saves))
        {
            // Taken before the level begins, so that anything the level does to the saves shows in
            // the second reading.
            var saved = Saved();
            // There may be no game scene, if the level was not opened or has led elsewhere. Then
            // there is nothing to play, but the checks below still run.
            if (scnGame.instance is not null)
                play.Begin();
            for (var t = 0.0; t < PlayedSeconds && scnGame.instance is not null; t += FrameSeconds)
                play.Frame();
            longest = play.Game.longestFrame;
            // Complaints can quote the level, and so be a million letters long. Three different
            // ones, cut at 150 letters, are enough to see what happened.
            foreach (var line in play.Complaints.Distinct().Take(3))
                Console.WriteLine("    " + line[..Math.Min(line.Length, 150)]);
            var errors = play.Complaints.Count(static line => line.StartsWith(nameof(LogKind.Exception), StringComparison.Ordinal));
            Figure.AtMost($"strangers' levels: exceptions, {name}", errors, 0, "", onlyShort: true);
            Figure.AtMost($"strangers' levels: changed saves, {name}", Saved() == saved ? 0 : 1, 0, "", onlyShort: true);
        }
        // Counted once the game is closed and before the folder is deleted. Folders at any depth
        // count, which is what the deep package is about.
        var folders = Directory.GetDirectories(saves, "*", SearchOption.AllDirectories).Length;
        Figure.AtMost($"strangers' levels: folders, {name}", folders, MaxFolders, "", onlyShort: true);
        Directory.Delete(saves, recursive: true);
        return longest;
    }

    /// <summary>The level wants full flashes, and the player allows a tenth.</summary>
    private static void TryFlash()
    {
        // This doesn't go through Try, because the player's settings must be made between opening
        // the level and its begin.
        using var play = new Play(
            Write(
                Event(1, "CallCustomMethod", "\"methodName\": \"vfx.flashIntensity = 1\"")
                    + Event(2, "Flash", "\"rooms\": [0], \"duration\": \"Long\"")
            )
        );
        Persistence.SetAccessibilityScope(AccessibilityScope.AllLevels);
        Persistence.SetFlashIntensity(10);
        play.Begin();
        var brightest = 0f;
        for (var t = 0.0; t < PlayedSeconds; t += FrameSeconds)
        {
            play.Frame();
            var flash = ZVBase.Vfx.GetRoomOverlay(0).sprite.color;
            // Red times alpha is what the overlay adds over black: a white flash at full strength
            // gives 1, and a tenth of it 0.1.
            brightest = Math.Max(brightest, flash.r * flash.a);
        }
        Figure.AtMost("strangers' levels: a flash where a tenth is allowed", brightest, 0.1, "");
    }

    /// <summary>
    /// Rows and events each end with a comma, so the lists do too. Strict JSON forbids that, and
    /// the reader of the game has to accept it.
    /// </summary>
    internal static string Write(
        string events,
        string storyClass = "",
        string firstCondition = "i0 < 5",
        int rows = 1,
        string decorations = ""
    ) =>
        $$"""
            { "settings": { "version": {{ZVEditorConstants.CurrentVersion}}, "customClass": "{{storyClass}}", "rankMaxMistakes": [20, 15, 10, 5],
            "rankDescription": ["f", "d", "c", "b", "a", "s"] },
            "rows": [{{Repeat(rows, Row)}}], "decorations": [{{decorations}}],
            "conditionals": [{ "type": "Custom", "name": "a", "id": 1, "expression": "{{firstCondition}}" }{{brokenConditions}}],
            "events": [{{events}}] }
            """;

    /// <summary>
    /// The beat is fixed at 2, so repeated events of one bar all fall on the same moment.
    /// </summary>
    internal static string Event(int bar, string type, string more) =>
        $"{{ \"bar\": {bar}, \"beat\": 2, \"type\": \"{type}\", {more} }},\n";

    /// <summary>The bytes of all save files.</summary>
    private static string Saved()
    {
        // Values that are only in memory are written first, or a change could be missed. The files
        // are sorted because the system promises no order, and their bytes are compared as text.
        Persistence.SaveAll();
        var files = Directory.GetFiles(PlayerPrefsJson.GetFileFolderPath()).Order();
        return string.Join('\n', files.Select(static file => $"{file} {Convert.ToHexString(File.ReadAllBytes(file))}"));
    }

    private static string Call(string method) => Event(1, "CallCustomMethod", $"\"methodName\": \"{method}\"");

    private static string Tagged(string tag) => Event(3, "InvertColors", $"\"rooms\": [0], \"tag\": \"{tag}\"");

    /// <summary>
    /// The number in front makes each tag different, so they can't be kept as one.
    /// </summary>
    private static string LongTag(int number) => Tagged(number + new string('[', 20_000));

    private static string Move(string x) => Event(1, "MoveRow", $"\"row\": 0, \"rowPosition\": [\"{x}\", 0]");

    private static string Say(string text) => Event(1, "ShowDialogue", $"\"rooms\": [0], \"text\": \"{text}\"");

    private static string Repeat(int count, string text) => string.Concat(Enumerable.Repeat(text, count));

    internal static string Names(int count, string extension) =>
        string.Join(", ", Enumerable.Range(0, count).Select(i => $"\"{i}.{extension}\""));

    internal static string Sound(int bar, int number) =>
        Event(bar, "PlaySound", $"\"sound\": {{ \"filename\": \"{number}.wav\", \"volume\": 100 }}");

    private static void AddDeepPackage(LevelFolder folder)
    {
        using var package = ZipFile.Open(Path.Combine(folder.Folder, DeepPackage), ZipArchiveMode.Create);
        package.CreateEntryFromFile(folder.Level, Path.GetFileName(folder.Level));
        // Each of the 60 entries lies under 1,801 folders, its number and 1,800 times a, so
        // unpacking them all would make 108,060 folders.
        for (var i = 0; i < 60; i++)
            package.CreateEntry($"{i}/{Repeat(1800, "a/")}b");
    }

    private static void AddLongClip(LevelFolder folder)
    {
        folder.AddPicture("a.png", 8);
        File.WriteAllText(
            Path.Combine(folder.Folder, "a.json"),
            $$"""{ "size": [8, 8], "clips": [{ "name": "neutral", "frames": [{{Repeat(490_000, "0,")}}0], "fps": 1000000000, "loop": "yes" }] }"""
        );
    }

    private static void AddPictures(LevelFolder folder)
    {
        // The large picture is made only once, and copies are cheaper than making it sixteen
        // times.
        folder.AddPicture("0.png", 8192);
        for (var i = 1; i < 16; i++)
            File.Copy(Path.Combine(folder.Folder, "0.png"), Path.Combine(folder.Folder, $"{i}.png"));
    }

    private static void AddSounds(LevelFolder folder)
    {
        for (var i = 0; i < 6; i++)
            folder.AddSilence($"{i}.wav", 3600);
    }

    private static void AddCrowd(LevelFolder folder)
    {
        for (var i = 0; i < 30_000; i++)
            File.WriteAllText(Path.Combine(folder.Folder, $"{i}.txt"), "");
    }

    private static void AddZeros(LevelFolder folder)
    {
        using var file = File.Create(Path.Combine(folder.Folder, "0.png"));
        // Setting the length makes a file of 1,000 MiB that reads as zeros, without writing them.
        // Many file systems store almost nothing for it.
        file.SetLength(1000L << 20);
    }

    private static void AddLinks(LevelFolder folder)
    {
        // The link leads to a file that has no end, so reading until the end would not stop.
        File.CreateSymbolicLink(Path.Combine(folder.Folder, "0.png"), "/dev/zero");
        // Nobody writes into this pipe, so opening it for reading in the usual way would wait
        // without end.
        Process.Start("mkfifo", Path.Combine(folder.Folder, "1.png")).WaitForExit();
    }
}
