/*
 * Drives the weightlifting game without a window and reports figures with limits. Run lets
 * simulated lifters try the levels at three frame rates and then measures what single frames
 * allocate; RunRandom presses random keys and checks the log and the way out. The memory and
 * random checks get their own game from Start, feed keys through InputFeed and then let frames
 * pass, because the game takes in input only as its frames run. They look at the game through
 * Scene, which is null once the player has left.
 */
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Minigames;
using Zomvara.RozezoZideruzedori;

namespace Zomvara.Bench;

/// <summary>The weightlifting game: whether the frame rate changes a lift, what a steady frame allocates, and what random input does.</summary>
public static class Weightlifting
{
    private const int SteadyFrames = 240;
    private const int RandomInputs = 50_000;
    /// <summary>
    /// One input in so many on average, which makes about 1000 won lifts in a run.
    /// </summary>
    private const int WonLiftEvery = 50;

    private static readonly Key[] keys = [Key.F, Key.J, Key.Escape, Key.Left, Key.Right, Key.A, Key.Space];

    /// <summary>
    /// Asked anew each time, because leaving and entering again changes the instance.
    /// </summary>
    private static scnRozezoZideruzedori? Scene => scnRozezoZideruzedori.gameInstance;

    public static void Run()
    {
        var levels = LiftLevels.Make()[..^1];
        foreach (var rate in (int[])[30, 60, 144])
        {
            // A new lifter for each level, so nothing carries over from one lift to the next. All
            // these levels must be won at each rate.
            var won = levels.Count(level => new SimulatedLifter().Lift(level, rate).IsWon);
            Figure.AtLeast($"weightlifting: even lifts won at {rate} frames/s", won, levels.Length, "");
        }
        MeasureMemory("barbell on the floor", unlocked: 1);
        // Runs inside MeasureMemory, when the scene of that game exists. Both ends at the top put
        // the bar in the air.
        MeasureMemory("barbell in the air", unlocked: 1, static () => Scene!.Barbell.p1Y = Scene.Barbell.p2Y = Scene.Barbell.maxY);
        MeasureMemory("level select", LiftLevels.Make().Length - 1);
    }

    /// <summary>Random keys never end in an exception, and afterwards the player can still leave.</summary>
    public static void RunRandom()
    {
        using var game = Start(unlocked: 0);
        // The same seed gives the same keys and pauses, so a failure can be repeated.
        var random = new Random((int)LongPlay.Setting("PLAY_SEED", 25));
        var seen = new HashSet<scnRozezoZideruzedori.Screen>();
        for (var i = 0; i < RandomInputs; i++)
        {
            var key = keys[random.Next(keys.Length)];
            InputFeed.KeyDown(key);
            game.Frames(1 + random.Next(4));
            // Now and then a key stays down while others are pressed.
            if (random.Next(4) > 0)
                foreach (var pressed in keys)
                    InputFeed.KeyUp(pressed);
            game.Frames(random.Next(30));
            // The keys may have led out of the game. It is entered again with 0 up to all levels
            // unlocked; the + 1 is there because Next leaves out its upper bound.
            if (Scene is null)
                Enter(game, random.Next(LiftLevels.Make().Length + 1));
            seen.Add(Scene!.screen);
            // Random presses win no lift, and what comes after one must be tried too.
            if (random.Next(WonLiftEvery) == 0)
                Scene.Barbell.p1Y = Scene.Barbell.p2Y = Scene.Barbell.maxY;
        }
        // A key that is still down would disturb the presses with which CanBeLeft looks for the
        // way out.
        foreach (var key in keys)
            InputFeed.KeyUp(key);
        var exceptions = game.Lines.Count(static line => line.StartsWith("Exception", StringComparison.Ordinal));
        Figure.AtMost("weightlifting: exceptions after random input", exceptions, 0, "");
        // A run that got stuck on one screen would have no exceptions either, but would prove
        // little.
        Figure.AtLeast("weightlifting: screens seen by random input", seen.Count, 4, "");
        Figure.AtLeast("weightlifting: can be left after random input", CanBeLeft(game) ? 1 : 0, 1, "");
    }

    private static void MeasureMemory(string name, int unlocked, Action? prepare = null)
    {
        using var game = Start(unlocked);
        Hold(game);
        // Ends the talk before the lift.
        if (Scene!.DialoguePlaying)
            Press(game, Key.Escape, 120);
        prepare?.Invoke();
        // What is allocated only once, at the beginning, should be over before the counting
        // starts.
        game.Frames(SteadyFrames);
        // The worst frame counts, not the average: with a limit of 0, a single frame that
        // allocates is enough to fail.
        var most = 0L;
        for (var frame = 0; frame < SteadyFrames; frame++)
            most = Math.Max(most, Measure.Bytes(() => game.Frame()));
        Figure.AtMost($"weightlifting: bytes in a steady frame, {name}", most, 0, "B");
    }

    private static bool CanBeLeft(Headless game)
    {
        // Tries at most 40 times and stops as soon as the scene is gone. Escape may pause, and
        // then two steps to the right and J choose the way out; a score or the ending wants J
        // instead. When Escape alone has led out, Scene is null and neither pattern matches.
        for (var i = 0; i < 40 && Scene is not null; i++)
        {
            Press(game, Key.Escape, 150);
            if (Scene is { paused: true })
            {
                Press(game, Key.Right, 5);
                Press(game, Key.Right, 5);
                Press(game, Key.J, 150);
            }
            else if (Scene is { ShowingScore: true } or { screen: scnRozezoZideruzedori.Screen.Ending })
                Press(game, Key.J, 150);
        }
        return Scene is null;
    }

    private static Headless Start(int unlocked)
    {
        var options = GameStart.Options with { resourceFolder = BuiltContent.Folder };
        var game = new Headless(options, arguments: ["--scene", GC.SceneRozezoZideruzedori]);
        // The arguments already open this scene; entering it again makes it begin with the wanted
        // progress. The caller must dispose the game.
        Enter(game, unlocked);
        return game;
    }

    private static void Enter(Headless game, int unlocked)
    {
        // Stored before the change of scene, so that the new scene finds it. The 80 frames let it
        // load, and callers use Scene right after.
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(unlocked);
        scnBase.GoToRozezoZideruzedori();
        game.Frames(80);
    }

    private static void Hold(Headless game)
    {
        // Both keys go down before the next frame, so the game sees them together.
        InputFeed.KeyDown(Key.F);
        InputFeed.KeyDown(Key.J);
        game.Frames(140);
        InputFeed.KeyUp(Key.F);
        InputFeed.KeyUp(Key.J);
        game.Frames(60);
    }

    private static void Press(Headless game, Key key, int frames)
    {
        InputFeed.KeyDown(key);
        // Without a frame between down and up, the game might never see the key down. A press thus
        // takes one frame more than asked: 150 makes 151.
        game.Frame();
        InputFeed.KeyUp(key);
        game.Frames(frames);
    }
}
