using System.Diagnostics;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Menus;

namespace Zomvara.Bench;

/// <summary>The menus: what a steady frame allocates, how long a change of scene holds a frame, and what random input does to them.</summary>
public static class MenuScenes
{
    private const int SteadyFrames = 240;
    private const int RandomInputs = 100_000;
    private const int InputsARound = 1000;
    private const int SceneChanges = 200;
    private const int FirstChanges = 20;
    private const int OrdersOfPlay = 400;
    private const string Walks = "ward walks ";
    private const string MemoryFolder = "/dev/shm";

    private static readonly Key[] keys = [Key.Space, Key.Return, Key.Escape, Key.Up, Key.Down, Key.Left, Key.Right, Key.A, Key.LeftControl];

    private static readonly PadButton[] buttons =
    [
        PadButton.Up,
        PadButton.Down,
        PadButton.Left,
        PadButton.Right,
        PadButton.South,
        PadButton.East,
        PadButton.Start,
    ];

    private static readonly string[] menus = [GC.SceneLogo, GC.SceneMainMenu, GC.SceneCalibration, GC.SceneLevelSelect];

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
                // Otherwise one frame would wait for the pictures of many earlier ones, because no window shows them.
                GraphicsDevice.Finish();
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
        // The first visit begins with a talk, so the second one is measured. It would begin with the same talk if that hadn't ended.
        Persistence.EndScene();
        scnBase.GoToLevelSelect();
        game.Frames(2);
        var ward = scnLevelSelect.instance!;
        var most = 0L;
        // Lucky walks through the gym with the player.
        foreach (var patient in (string[])["1-1", "5-1"])
        {
            ward.MoveCamera(ward.selectableEntities.FindIndex(e => e.id == patient), animateCamera: false);
            ward.UpdateUI();
            // It is steady when it has faded in and the song has gone through a few bars.
            game.Frames(4 * SteadyFrames);
            for (var i = 0; i < SteadyFrames; i++)
                most = Math.Max(most, Measure.Bytes(() => game.Frame()));
        }
        Figure.AtMost("menus: memory of a steady frame, ward", most, 0, "bytes");
    }

    /// <summary>Random keys, pad buttons and clicks never lock the input or end in an exception, and the title can always be reached.</summary>
    public static void RunRandom()
    {
        using var game = Start(GC.SceneMainMenu);
        App.AskBeforeQuit(static () => false);
        var exceptions = 0;
        Log.Written += (kind, text, stack) =>
        {
            if (kind == LogKind.Exception && exceptions++ < 3)
                Console.WriteLine($"{Scenes.Active.name}: {text}\n{stack}");
        };
        var random = new Random((int)LongPlay.Setting("PLAY_SEED", 7));
        var pad = InputFeed.ConnectPad("Pad", family: PadFamily.Xbox);
        var lost = 0;
        for (var round = 0; round < RandomInputs / InputsARound; round++)
        {
            Scenes.Load(menus[round % menus.Length]);
            game.Frame();
            for (var i = 0; i < InputsARound; i++)
            {
                var device = random.Next(5);
                if (device == 0)
                    Click(game, random);
                else if (device == 1)
                    Press(game, pad, buttons[random.Next(buttons.Length)]);
                else
                    Press(game, keys[random.Next(keys.Length)], random.Next(4));
                StayInMenus(game);
            }
            if (!FindTitle(game))
            {
                lost++;
                Console.WriteLine($"From {menus[round % menus.Length]} to {Scenes.Active.name} in round {round}");
            }
        }
        Figure.AtMost("menus: exceptions after random input", exceptions, 0, "");
        Figure.AtMost("menus: ends from where no keys lead to the title", lost, 0, "");
    }

    /// <summary>Levels, the editor and the browser of levels are tried out elsewhere.</summary>
    private static void StayInMenus(Headless game)
    {
        if (menus.Contains(Scenes.Active.name))
            return;
        // A scene that is still being loaded may ask for another one beside it.
        game.Frames(2);
        Scenes.Load(GC.SceneMainMenu);
        game.Frame();
    }

    /// <summary>Goes back to the title with keys, as a player does who has had enough.</summary>
    private static bool FindTitle(Headless game)
    {
        for (var i = 0; i < 60; i++)
        {
            Press(game, Key.Escape, 90);
            StayInMenus(game);
            if (scnMenu.instance is { section: MenuSection.TitleScreen })
                return true;
            // The last row of each menu leads out of it. In the first questions, Escape itself selects that row and then presses it.
            if (GameObject.FindComponent<PauseMenu>() is { showing: true, currentModeName: not PauseModeName.FirstTimeSetup })
            {
                Press(game, Key.Up, 30);
                Press(game, Key.Return, 90);
            }
            else if (scnBase.instance is { dialogueIsPlaying: true })
                Press(game, Key.Return, 30);
        }
        return false;
    }

    /// <summary>Hundreds of players try things at random, and leave the game now and then. All of them must reach the end of the story.</summary>
    public static void RunStory()
    {
        // A process can hold only one slot at a time.
        var stuck = new double[Environment.ProcessorCount];
        Parallel.For(0, stuck.Length, i => stuck[i] = Child.Run($"{Walks}{i} {stuck.Length}")[0]);
        Figure.AtMost($"ward: players who get stuck, of {OrdersOfPlay}", stuck.Sum(), 0, "");
    }

    /// <summary>Lets one of so many processes play its share of the orders.</summary>
    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Walks, StringComparison.Ordinal))
            return false;
        var words = argument[Walks.Length..].Split(' ');
        var stuck = 0;
        // Each step saves, which takes a disk far longer than the step.
        var top = Directory.Exists(MemoryFolder) ? MemoryFolder : Path.GetTempPath();
        var folder = Directory.CreateDirectory(Path.Combine(top, $"story{Environment.ProcessId}")).FullName;
        using (Start(GC.SceneMainMenu, dataFolder: folder))
            for (var seed = int.Parse(words[0]); seed < OrdersOfPlay; seed += int.Parse(words[1]))
                if (!new StoryWalk(new Random(seed)).ReachesTheEnd())
                    stuck++;
        Directory.Delete(folder, recursive: true);
        Child.Answer(stuck);
        return true;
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

    private static void Press(Headless game, Pad pad, PadButton button)
    {
        InputFeed.PadDown(pad, button);
        game.Frame();
        InputFeed.PadUp(pad, button);
        game.Frame();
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
