/*
 * Writes a generated level to a temporary folder, opens it in the editor without a window and
 * starts it a hundred times from the same bar. Each start is timed until the song really runs
 * there, and the shortest time counts. Memory is read after the tenth and after the last play;
 * their ratio shows whether plays leave something behind.
 */
using System.Diagnostics;
using Zomvara.Game.Tests;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>Playing a level from the editor, again and again: how long the author waits, and what stays in memory.</summary>
public static class PlayTesting
{
    private const int Events = 2000;
    private const int Rows = 4;
    /// <summary>
    /// MakeLevel fills bars 1 to 250, so a start here has 796 beats and as many flashes before it,
    /// and more still to come.
    /// </summary>
    private const int Bar = 200;
    private const int FewPlays = 10;
    private const int ManyPlays = 100;
    private const int PlayedFrames = 30;

    public static void Run()
    {
        Log.ToConsole = false;
        var folder = Directory.CreateTempSubdirectory("bench-editor").FullName;
        var file = Path.Combine(folder, "main.zvlevel");
        File.WriteAllText(file, MakeLevel().Encode());
        var options = GameStart.Options with { resourceFolder = BuiltContent.Folder, dataFolder = folder };
        // The block closes the game before its data folder is deleted below.
        using (var game = new Headless(options, arguments: ["--scene", GC.SceneLevelEditor, file]))
        {
            Persistence.SetAcceptedAgreement(true);
            game.Until(static () => scnEditor.gameInstance is { levelFinishedLoading: true });
            var shortest = double.MaxValue;
            long memoryOfFew = 0;
            for (var i = 1; i <= ManyPlays; i++)
            {
                var clock = Stopwatch.StartNew();
                // The play before this one may already be past the bar, so the wait below must
                // also see a new game instance, or it would end at once.
                var last = scnEditor.gameInstance;
                scnEditor.instance!.ScrubToBar(Bar, playAfterScrubbing: true);
                var hasBegun = game.Until(() =>
                    scnEditor.gameInstance != last
                    && scnEditor.instance!.isPlaying
                    && ZVBase.conductor is { isScrubbing: false, barNumber: >= Bar }
                );
                // Without this, a wait that failed would be taken for a measured time.
                if (!hasBegun)
                    throw new InvalidOperationException("The level does not play");
                shortest = Math.Min(shortest, clock.Elapsed.TotalSeconds);
                game.Frames(PlayedFrames);
                // The first plays load things that stay, so the comparison starts from here and
                // not from the first play.
                if (i == FewPlays)
                    memoryOfFew = System.GC.GetTotalMemory(forceFullCollection: true);
            }
            var memoryOfMany = System.GC.GetTotalMemory(forceFullCollection: true);
            Figure.AtMost($"Play begins at bar {Bar}, with {Events} events", shortest, 0.5, "s");
            Figure.AtMost($"Memory after {ManyPlays} plays, against {FewPlays}", (double)memoryOfMany / memoryOfFew, 1.1, "x");
        }
        Directory.Delete(folder, recursive: true);
        Log.ToConsole = true;
    }

    /// <summary>A song with beats in four rows, and an effect with each of them.</summary>
    private static ZVLevelData MakeLevel()
    {
        var level = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        for (var row = 0; row < Rows; row++)
            level.rows.Add(new LevelEvent_MakeRow());
        level.levelEvents.Add(new LevelEvent_PlaySong());
        for (var i = 0; i < Events / 2; i++)
        {
            // Whole division puts four beats in each bar, one for each row: i = 0 to 3 fall in bar
            // 1, and i = 999 in bar 250, row 3.
            var place = new BarAndBeat(1 + i / Rows, 1);
            level.levelEvents.Add(new LevelEvent_AddClassicBeat { barAndBeat = place, row = i % Rows });
            level.levelEvents.Add(new LevelEvent_Flash { barAndBeat = place });
        }
        return level;
    }
}
