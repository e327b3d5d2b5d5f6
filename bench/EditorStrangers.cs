/*
 * Measures how long the level editor stalls on levels with one absurdly large event or a huge
 * number of rows. Run builds each level as text and hands it to Try, which writes it to a folder,
 * starts a headless game in the editor scene and opens the level there. The event is selected
 * halfway through the watched frames, and the slowest frame becomes one figure. Listing the
 * level's files, timed after those frames, gives a second one.
 */
using System.Diagnostics;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>Opens levels in the editor that were made to stop the game, and selects their events.</summary>
public static class EditorStrangers
{
    private const double MaxFrameSeconds = 0.25;
    private const int Frames = 10;

    public static void Run()
    {
        Try(
            "a tag of 15 million characters",
            LevelBudgets.Write(LevelBudgets.Event(1, "Flash", $"\"tag\": \"{new string('[', 15_000_000)}\""))
        );
        // Doubled braces print one brace, so the row position arrives as a million ones within
        // braces, as text and not as a number.
        Try(
            "a place of a million digits",
            LevelBudgets.Write(LevelBudgets.Event(1, "MoveRow", $"\"row\": 0, \"rowPosition\": [\"{{{new string('1', 1_000_000)}}}\", 0]"))
        );
        Try(
            "a dialogue of a million words",
            LevelBudgets.Write(
                LevelBudgets.Event(1, "ShowDialogue", $"\"text\": \"{string.Concat(Enumerable.Repeat("word ", 1_000_000))}\"")
            )
        );
        Try(
            "a list of a million pictures",
            LevelBudgets.Write(LevelBudgets.Event(1, "SetForeground", $"\"image\": [{Repeat(1_000_000, "\"a.png\",")}]"))
        );
        Try(
            "a million pictures that are missing",
            LevelBudgets.Write(LevelBudgets.Event(1, "SetForeground", $"\"image\": [{LevelBudgets.Names(1_000_000, "png")}]"))
        );
        foreach (var type in (string[])["SetGameSound", "SetCountingSound"])
            Try(
                $"{type} with 400,000 sounds",
                LevelBudgets.Write(
                    LevelBudgets.Event(
                        1,
                        type,
                        $"\"row\": 0, \"voiceSource\": \"Custom\", \"sounds\": [{Repeat(400_000, "{ \"filename\": \"a.wav\" },")}]"
                    )
                )
            );
        Try("a list of rooms", LevelBudgets.Write(LevelBudgets.Event(1, "InvertColors", $"\"rooms\": [{Repeat(5_000_000, "1,")}]")));
        Try("an order of rooms", LevelBudgets.Write(LevelBudgets.Event(1, "ReorderRooms", $"\"order\": [{Repeat(5_000_000, "1,")}]")));
        Try("60000 rows", LevelBudgets.Write(LevelBudgets.Event(1, "MoveRow", "\"row\": 0"), rows: 60_000));
    }

    /// <summary>
    /// Each copy brings its own comma: Repeat(3, "1,") gives 1,1,1, and the list ends with a comma
    /// before its bracket.
    /// </summary>
    private static string Repeat(int count, string text) => string.Concat(Enumerable.Repeat(text, count));

    private static void Try(string name, string text)
    {
        // Disposal runs in reverse order, so the game ends before the folder it reads from is
        // disposed.
        using var folder = new LevelFolder(text).AddPicture("a.png", 8);
        using var game = new Headless(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
            },
            arguments: ["--scene", GC.SceneLevelEditor]
        );
        Persistence.SetAcceptedAgreement(true);
        game.Frames(10);
        var model = scnEditor.instance!.model;
        scnEditor.instance.files.OpenFileWithPath(folder.Level);
        var longest = 0.0;
        for (var i = 0; i < Frames; i++)
        {
            // With ten frames this holds at i = 5, so frames 0 to 4 are timed without the
            // selection and 5 to 9 with it. Events that make rows or sprites are passed over to
            // reach the one under test. If there is none, the frames are timed all the same.
            if (
                i == Frames / 2
                && model.document.eventControls.Find(static block => block.levelEvent is not (LevelEvent_MakeRow or LevelEvent_MakeSprite))
                    is { } block
            )
            {
                model.selection.SelectEventControls([block]);
            }
            // The clock starts after the selection, so only the work inside game.Frame counts.
            var clock = Stopwatch.StartNew();
            game.Frame();
            longest = Math.Max(longest, clock.Elapsed.TotalSeconds);
        }
        Figure.AtMost($"strangers' levels in the editor: frame, {name}", longest, MaxFrameSeconds, "s");
        // The text is read before the clock starts; the second allowed below is for the listing
        // alone.
        var level = ZVLevelData.Read(text);
        var listing = Stopwatch.StartNew();
        LevelFileList.GetFilesForLevel(folder.Level, [], level);
        Figure.AtMost($"strangers' levels in the editor: list of files, {name}", listing.Elapsed.TotalSeconds, 1, "s", onlyShort: true);
    }
}
