using System.Diagnostics;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Menus;

namespace Zomvara.Bench;

/// <summary>The menus: what a steady frame allocates, how long a change of scene holds a frame, and what random input does to them.</summary>
public static class MenuScenes
{
    private const int SteadyFrames = 240;
    private const int RandomInputs = 100_000;
    private const int SceneChanges = 200;
    private const int FirstChanges = 20;
    private const int OrdersOfPlay = 1000;

    private static readonly Key[] keys = [Key.Space, Key.Return, Key.Escape, Key.Up, Key.Down, Key.Left, Key.Right, Key.A, Key.LeftControl];

    /// <summary>The sections of the main menu, by the keys that lead there from the title.</summary>
    private static readonly (string Name, Key[] Way)[] sections =
    [
        ("title", []),
        ("options", [Key.Space]),
        ("slots", [Key.Space, Key.Space]),
        ("open slot", [Key.Space, Key.Space, Key.Space]),
        ("credits", [Key.Space, Key.Up, Key.Up, Key.Space]),
        ("settings", [Key.Space, Key.Up, Key.Up, Key.Up, Key.Space]),
    ];

    public static void Run()
    {
        foreach (var (name, way) in sections)
        {
            using var game = Start(GC.SceneMainMenu);
            game.Frames(120);
            foreach (var key in way)
                Press(game, key, 90);
            game.Frames(SteadyFrames);
            var bytes = new long[SteadyFrames];
            for (var i = 0; i < SteadyFrames; i++)
                bytes[i] = Measure.Bytes(() => game.Frame());
            // The song clock makes a new list for each bar.
            Figure.AtMost($"menus: frames with new memory, {name}", 100.0 * bytes.Count(static b => b > 0) / SteadyFrames, 2, "%");
        }
        MeasureWard();
        string[] scenes = [GC.SceneLogo, GC.SceneMainMenu, GC.SceneCalibration, GC.SceneMainMenu];
        using var changing = Start(GC.SceneMainMenu, pictures: true);
        var longest = 0.0;
        for (var i = 0; i < 20; i++)
        {
            scnBase.GoToScene(scenes[i % scenes.Length]);
            for (var frame = 0; frame < 10; frame++)
            {
                var clock = Stopwatch.StartNew();
                changing.Frame();
                // The first changes compile code, which a published game has compiled already.
                if (i >= 4)
                    longest = Math.Max(longest, clock.Elapsed.TotalMilliseconds);
            }
        }
        Figure.AtMost("menus: longest frame of a change", longest, 100, "ms");
    }

    private static void MeasureWard()
    {
        using var game = Start(GC.SceneLevelSelect);
        // The first visit begins with a talk, so the second one is measured.
        scnBase.GoToLevelSelect();
        game.Frames(SteadyFrames);
        var bytes = new long[SteadyFrames];
        for (var i = 0; i < SteadyFrames; i++)
            bytes[i] = Measure.Bytes(() => game.Frame());
        Figure.AtMost("menus: frames with new memory, ward", 100.0 * bytes.Count(static b => b > 0) / SteadyFrames, 2, "%");
    }

    /// <summary>Random keys and clicks never lock the input or end in an exception, and the title can always be reached.</summary>
    public static void RunRandom()
    {
        using var game = Start(GC.SceneMainMenu);
        App.AskBeforeQuit(static () => false);
        var random = new Random(7);
        for (var i = 0; i < RandomInputs; i++)
        {
            if (random.Next(5) == 0)
                Click(game, random);
            else
                Press(game, keys[random.Next(keys.Length)], random.Next(4));
            // Levels are none of the menus.
            if (Scenes.Active.name == GC.SceneGame)
                scnBase.GoToMainMenu();
        }
        var exceptions = game.Lines.Where(static l => l.StartsWith("Exception", StringComparison.Ordinal)).ToArray();
        foreach (var line in exceptions.Take(3))
            Console.WriteLine(line);
        Figure.AtMost("menus: exceptions after random input", exceptions.Length, 0, "");
        for (var i = 0; i < 8 && scnMenu.instance?.section != MenuSection.TitleScreen; i++)
            Press(game, Key.Escape, 120);
        Figure.AtLeast("menus: title reached after random input", scnMenu.instance?.section == MenuSection.TitleScreen ? 1 : 0, 1, "");
    }

    /// <summary>A thousand players try things at random, and leave the game now and then. All of them must reach the end of the story.</summary>
    public static void RunStory()
    {
        var folder = Directory.CreateTempSubdirectory("story").FullName;
        using (Start(GC.SceneMainMenu, dataFolder: folder))
        {
            var stuck = 0;
            for (var seed = 0; seed < OrdersOfPlay; seed++)
                if (!new StoryWalk(new Random(seed)).ReachesTheEnd())
                    stuck++;
            Figure.AtMost($"ward: players who get stuck, of {OrdersOfPlay}", stuck, 0, "");
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Compares the memory after many changes of scene with that after a few.</summary>
    public static void RunMemory()
    {
        using var game = Start(GC.SceneMainMenu);
        var early = 0L;
        for (var i = 1; i <= SceneChanges; i++)
        {
            scnBase.GoToScene(i % 2 == 0 ? GC.SceneMainMenu : GC.SceneLogo);
            game.Frames(30);
            if (i == FirstChanges)
                early = System.GC.GetTotalMemory(forceFullCollection: true);
        }
        var late = System.GC.GetTotalMemory(forceFullCollection: true);
        Figure.AtMost("menus: memory after 200 changes against 20", (double)late / early, 1.1, "x");
    }

    private static Headless Start(string scene, bool pictures = false, string? dataFolder = null) =>
        new(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
                dataFolder = dataFolder,
            },
            pictures,
            arguments: ["--scene", scene]
        );

    private static void Press(Headless game, Key key, int frames)
    {
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        game.Frames(frames + 1);
    }

    private static void Click(Headless game, Random random)
    {
        InputFeed.MouseMove(new(random.Next(Screen.width), random.Next(Screen.height)));
        game.Frame();
        InputFeed.MouseDown(0);
        game.Frame();
        InputFeed.MouseUp(0);
        game.Frame();
    }
}
