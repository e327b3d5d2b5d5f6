/*
 * Measures the editor's frames in headless games and throws random input at it. Run measures a
 * level of 200 events and one of 20,000 in turn until the shortest times stop falling, then judges
 * the large level by its ratio to the small one, and the drag of many blocks and the bookmarks by
 * limits in milliseconds. RunRandom works on one game, loads the editor again when input has led
 * out of it, and at intervals checks that the level survives being written and read. The current
 * editor and its model are reached through static properties, so a game must be started before
 * they are used.
 */
using System.Diagnostics;
using System.Numerics;
using Zomvara.Game.Tests;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>The editor's screen with 20,000 events: what its frames cost while the author works, and what random input does to it.</summary>
public static class EditorFrames
{
    private const int Few = 200;
    private const int Bookmarks = 10_000;
    private const int Many = 20_000;
    private const int ManySelected = 1000;
    private const int Frames = 400;

    /// <summary>The code runs at its full speed when no time has become shorter in so many rounds.</summary>
    private const int SteadyRounds = 5;
    private const int MostRounds = 60;
    private const int RandomInputs = 50_000;
    /// <summary>
    /// 50,000 inputs give at most 100 checks, the first right after the first input.
    /// </summary>
    private const int InputsBetweenChecks = 500;

    private static readonly Key[] keys =
    [
        .. Enumerable.Range((int)Key.A, 26).Select(static key => (Key)key),
        .. Enumerable.Range((int)Key.Digit0, 10).Select(static key => (Key)key),
        Key.Delete,
        Key.Escape,
        Key.Return,
        Key.Left,
        Key.Right,
        Key.Up,
        Key.Down,
        Key.Home,
        Key.End,
        Key.Tab,
    ];

    private static readonly Key[] modifiers = [Key.LeftControl, Key.LeftShift, Key.LeftAlt];

    /// <summary>
    /// Looked up at each use, because the instance can go away and come back with its scene.
    /// RunRandom tests scnEditor.instance for null before it comes here.
    /// </summary>
    private static scnEditor editor => scnEditor.instance!;
    private static EditorModel model => editor.model;

    public static void Run()
    {
        var (few, many) = (new Dictionary<string, double>(), new Dictionary<string, double>());
        // They run in turn, so that other programs disturb both alike. The first rounds also warm the code up.
        for (int i = 0, steady = 0; i < MostRounds && steady < SteadyRounds; i++)
        {
            // ToArray copies the times now. The lazy Concat would read the dictionaries after the
            // new round and find nothing changed.
            var before = few.Values.Concat(many.Values).ToArray();
            Measured(Few, few);
            Measured(Many, many);
            // In the first round the old list is empty, so the lengths differ and the round isn't
            // steady. The loop thus ends after six rounds at the earliest.
            var isSteady = before.SequenceEqual(few.Values.Concat(many.Values), EqualityComparer<double>.Create(IsAsShort));
            steady = isSteady ? steady + 1 : 0;
        }
        // Only the large level has the drag of 1000 blocks, so that one has no yardstick and gets
        // a limit in milliseconds.
        foreach (var (name, time) in many)
            if (few.TryGetValue(name, out var yardstick))
                Figure.AtMost($"editor: frame of {name}, against {Few} events", time / yardstick, 1.5, "x");
            else
                Figure.AtMost($"editor: frame of {name}", time, 16, "ms");
        Figure.AtMost($"editor: frame with {Bookmarks} bookmarks", LongestWithBookmarks(), 250, "ms");
    }

    /// <summary>Random clicks, drags, turns of the wheel and keys never end in an exception, and the level can always be saved and read.</summary>
    public static void RunRandom()
    {
        var folder = Directory.CreateTempSubdirectory("editor").FullName;
        var random = new Random((int)LongPlay.Setting("PLAY_SEED", 7));
        var broken = 0;
        using var game = Start(Few);
        var level = Path.Combine(folder, "level.zvlevel");
        // Questions for a file get this one path as their answer, inside the temporary folder that
        // is deleted at the end.
        FileDialog.Stand = _ => [level];
        App.AskBeforeQuit(static () => false);
        for (var i = 0; i < RandomInputs; i++)
        {
            Act(game, random);
            if (scnEditor.instance is null || editor.isLeaving)
                Scenes.Load(GC.SceneLevelEditor);
            // If the instance is missing, a check is dropped and not put off: the next one comes
            // 500 inputs later.
            if (i % InputsBetweenChecks != 0 || scnEditor.instance is null)
                continue;
            game.Frames(2);
            var text = editor.EncodeData();
            if (ZVLevelData.Read(text).Encode() != text)
                broken++;
            // Some keys open a new level.
            if (model.document.eventControls.Count < Few / 2)
                model.Open(ZVLevelData.Read(LevelDocuments.MakeLevel(Few).Encode()));
        }
        FileDialog.Stand = null;
        var exceptions = game.Lines.Where(static line => line.StartsWith("Exception", StringComparison.Ordinal)).ToArray();
        foreach (var line in exceptions.Distinct().Take(8))
            Console.WriteLine(line);
        Figure.AtMost("editor: exceptions after random input", exceptions.Length, 0, "");
        Figure.AtMost("editor: levels that change when they are read again", broken, 0, "");
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The bookmarks are those of a stranger's level: no author sets so many.</summary>
    private static double LongestWithBookmarks()
    {
        using var game = Start(Few);
        var level = ZVLevelData.Read(LevelDocuments.MakeLevel(Few).Encode());
        // Eight bookmarks fill a bar: index 7 is at bar 1, beat 8, index 8 at bar 2, beat 1, and
        // the last at bar 1250, beat 8.
        level.bookmarks.AddRange(
            Enumerable.Range(0, Bookmarks).Select(static i => new BookmarkData(new BarAndBeat(1 + i / 8, 1 + i % 8), 0))
        );
        model.Open(level);
        var longest = 0.0;
        for (var i = 0; i < Frames; i++)
        {
            editor.timelineScript.ScrollTo(i * 100, float.NaN, 0);
            var clock = Stopwatch.StartNew();
            game.Frame();
            longest = Math.Max(longest, clock.Elapsed.TotalMilliseconds);
        }
        return longest;
    }

    /// <summary>
    /// After 10 ms, 9.6 ms still counts as no shorter, while 9.4 ms is progress. The order matters,
    /// and SequenceEqual passes the older time first.
    /// </summary>
    private static bool IsAsShort(double before, double after) => after > 0.95 * before;

    /// <summary>Measures the frames and keeps the shortest time of each kind.</summary>
    private static void Measured(int events, Dictionary<string, double> times)
    {
        using var game = Start(events);
        editor.ShowTabSection(Tab.Actions, playSound: false);
        game.Frames(60);
        var timeline = editor.timelineScript;
        // Runs once, in the first round of the large level, while no times are kept yet. The
        // middle value must be 0, so more than half of the frames have to take no memory.
        if (events == Many && times.Count == 0)
        {
            var bytes = Enumerable.Range(0, Frames).Select(_ => Measure.Bytes(() => game.Frame())).Order().ToArray();
            Figure.AtMost("editor: bytes of an idle frame", bytes[Frames / 2], 0, "");
        }
        // So near, both levels have events in the whole view.
        timeline.ZoomIn();
        Keep("scrolling", Frame(game, i => timeline.ScrollTo(i % 14 * 11, float.NaN, 0)));
        Keep("zooming", Frame(game, i => (i % 8 < 4 ? (Action)timeline.ZoomIn : timeline.ZoomOut)()));
        // Drag looks for a block near the start of the timeline, so the view goes back there
        // first.
        timeline.ScrollTo(0, float.NaN, 0);
        game.Frames(2);
        Keep("dragging one block", Drag(game, model.document.eventControls_actions));
        if (events == Few)
            return;
        model.selection.SelectEventControls(model.document.eventControls_actions.Take(ManySelected));
        game.Frames(2);
        Keep($"dragging {ManySelected} blocks", Drag(game, model.selection.selectedControls));

        // Kept times only ever fall, which the test for steady rounds relies on.
        void Keep(string name, double time) => times[name] = Math.Min(time, times.GetValueOrDefault(name, double.MaxValue));
    }

    /// <summary>Drags the first of the blocks that is in view.</summary>
    private static double Drag(Headless game, List<LevelEventControl_Base> blocks)
    {
        // First throws if no block lies wholly between 100 and 300.
        var place = blocks.Select(static block => block.Measure(model.grid)).First(static place => place.x > 100 && place.right < 300);
        var start = editor.timelineScript.scrollRect.content.LocalToScreen(new(place.x + place.width / 2, -place.y - place.height / 2));
        InputFeed.MouseMove(start);
        game.Frame();
        InputFeed.MouseDown(0);
        game.Frame();
        // The pointer goes from 20 to 305 to the right of the start in steps of 15, then jumps
        // back, so each frame has a move to handle.
        var time = Frame(game, i => InputFeed.MouseMove(start + new Vector2(20 + i % 20 * 15, 0)));
        InputFeed.MouseUp(0);
        game.Frames(2);
        return time;
    }

    /// <summary>The usual time of a frame, in milliseconds.</summary>
    private static double Frame(Headless game, Action<int> change)
    {
        var times = new double[Frames];
        for (var i = 0; i < Frames; i++)
        {
            // The change itself isn't timed, only the frame that follows it.
            change(i);
            var clock = Stopwatch.StartNew();
            game.Frame();
            times[i] = clock.Elapsed.TotalMilliseconds;
        }
        Array.Sort(times);
        // This is the upper of the two middle values, so a few stalls don't alter the result.
        return times[Frames / 2];
    }

    private static Headless Start(int events)
    {
        var game = new Headless(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
            },
            arguments: ["--scene", GC.SceneLevelEditor]
        );
        Persistence.SetAcceptedAgreement(true);
        game.Frames(10);
        // Reading corrects some of the random numbers.
        model.Open(ZVLevelData.Read(LevelDocuments.MakeLevel(events).Encode()));
        game.Frames(10);
        return game;
    }

    private static void Act(Headless game, Random random)
    {
        // ToArray fixes the draw. Without it the second loop would draw again and let go of other
        // keys than were pressed.
        var held = modifiers.Where(_ => random.Next(8) == 0).ToArray();
        foreach (var key in held)
            InputFeed.KeyDown(key);
        var kind = random.Next(10);
        if (kind < 3)
        {
            var key = keys[random.Next(keys.Length)];
            InputFeed.KeyDown(key);
            game.Frame();
            InputFeed.KeyUp(key);
        }
        else if (kind == 3)
            InputFeed.Wheel(new Vector2(0, random.Next(2) * 2 - 1));
        else
        {
            var button = random.Next(6) == 0 ? 1 : 0;
            InputFeed.MouseMove(AnyPlace(random));
            game.Frame();
            InputFeed.MouseDown(button);
            game.Frame();
            for (var moves = random.Next(4); moves > 0; moves--)
            {
                InputFeed.MouseMove(AnyPlace(random));
                game.Frame();
            }
            InputFeed.MouseUp(button);
        }
        // The modifiers are still down in this frame, so a turn of the wheel is handled together
        // with them.
        game.Frame();
        foreach (var key in held)
            InputFeed.KeyUp(key);
        game.Frame();
    }

    /// <summary>Mostly on the timeline, which is the lower part of the screen.</summary>
    private static Vector2 AnyPlace(Random random) =>
        new(random.Next(Screen.width), random.Next(random.Next(3) == 0 ? Screen.height : Screen.height / 3));
}
