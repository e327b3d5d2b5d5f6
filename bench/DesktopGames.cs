/*
 * Plays the desktop scenes in headless games and hands the results to Figure. Run opens each
 * screen by its keys, counts the frames that take memory, and then builds a tower at three frame
 * rates with presses timed by the sound clock. RunRandom throws keys and clicks at two scenes,
 * goes back whenever one is left, and finally looks for logged exceptions and a way out. The input
 * and the active scene are reached through static members, and each game is disposed before the
 * next one starts.
 */
using System.Numerics;
using Zomvara.Game.Tests;

namespace Zomvara.Bench;

/// <summary>Zir's computer with its games, and the sleeve painter: steady frames, towers at any frame rate, and random input.</summary>
public static class DesktopGames
{
    private const int SteadyFrames = 240;
    private const int RandomInputs = 50_000;
    private const int Beds = 30;

    /// <summary>The screens, and the keys that lead there.</summary>
    private static readonly (string Name, string Scene, Key[] Way)[] screens =
    [
        ("lock screen", GC.SceneZirDesktop, []),
        ("password", GC.SceneZirDesktop, [Key.Space]),
        ("stacking", GC.SceneZodiriStacker, []),
        ("sleeves", GC.SceneSleevePaint, []),
        ("sleeve", GC.SceneSleevePaint, [Key.Space]),
    ];

    private static readonly Key[] keys =
    [
        Key.Space,
        Key.Return,
        Key.Escape,
        Key.Up,
        Key.Down,
        Key.Left,
        Key.Right,
        Key.Z,
        Key.Digit1,
        Key.Digit2,
        Key.Digit3,
        Key.Digit4,
    ];

    public static void Run()
    {
        foreach (var (name, scene, way) in screens)
        {
            using var game = Start(scene);
            game.Frames(120);
            foreach (var key in way)
                Press(game, key, 240);
            // These frames aren't measured, so memory for opening the screen doesn't count.
            game.Frames(SteadyFrames);
            var bytes = new long[SteadyFrames];
            // With 240 frames, the limit of 2 % allows four that take memory: 4 give 1.7 % and 5
            // give 2.1 %.
            for (var i = 0; i < SteadyFrames; i++)
                bytes[i] = Measure.Bytes(() => game.Frame());
            // The song clock makes a new list for each bar.
            Figure.AtMost($"desktop games: frames with new memory, {name}", 100.0 * bytes.Count(static b => b > 0) / SteadyFrames, 2, "%");
        }
        foreach (var rate in new[] { 30, 60, 144 })
            Figure.AtLeast($"desktop games: beds by presses on the beat, {rate} fps", BuildTower(rate), Beds, "");
    }

    /// <summary>Random keys and clicks in each scene. Afterwards the ward can still be reached.</summary>
    public static void RunRandom()
    {
        foreach (var scene in new[] { GC.SceneZirDesktop, GC.SceneSleevePaint })
        {
            using var game = Start(scene);
            var random = new Random((int)LongPlay.Setting("PLAY_SEED", 7));
            for (var i = 0; i < RandomInputs; i++)
            {
                if (random.Next(4) == 0)
                    Click(game, random);
                else
                    Press(game, keys[random.Next(keys.Length)], random.Next(8));
                if (Scenes.Active.name == scene)
                    continue;
                // Half of the visits begin at the desktop, behind the password.
                Persistence.SetZirDesktopLogin(random.Next(2) == 0);
                scnBase.GoToScene(scene);
                game.Frames(70);
            }
            // Exceptions are found by their lines in the game's output, so the loop above goes on
            // after one.
            var exceptions = game.Lines.Where(static l => l.StartsWith("Exception", StringComparison.Ordinal)).ToArray();
            foreach (var line in exceptions.Take(3))
                Console.WriteLine(line);
            Figure.AtMost($"desktop games: exceptions after random input, {scene}", exceptions.Length, 0, "");
            // Up to eight presses of Escape, each followed by 151 frames. It stops as soon as
            // another scene is active.
            for (var i = 0; i < 8 && Scenes.Active.name == scene; i++)
                Press(game, Key.Escape, 150);
            Figure.AtLeast($"desktop games: a way out of {scene}", Scenes.Active.name == scene ? 0 : 1, 1, "");
        }
    }

    private static int BuildTower(int framesASecond)
    {
        using var game = Start(GC.SceneZodiriStacker);
        var frame = 1.0 / framesASecond;
        game.Frames(10, frame);
        var stacker = (ZodiriStackerManager)scnBase.instance!;
        ZVCalibration.calibration_i = 0;
        // Beats 2 to 31 give 30 presses, as many as the score that Run asks for.
        for (var beat = 2; beat < Beds + 2; beat++)
        {
            var time = stacker.dspTimeAtStart + beat * stacker.crotchetTime;
            // Stops at the last frame before the beat, so the key goes down at most one frame
            // early: 33 ms at 30 fps, 7 ms at 144.
            while (Audio.Time + frame < time)
                game.Frame(frame);
            InputFeed.KeyDown(Key.Space);
            game.Frame(frame);
            InputFeed.KeyUp(Key.Space);
            game.Frame(frame);
        }
        // A top block of another width than the first turns the result to 0, so a high score alone
        // can't meet the limit in Run.
        return stacker.stack.topWidth == ZodiriStackerManager.FirstBlockWidth ? stacker.score : 0;
    }

    private static Headless Start(string scene) =>
        new(GameStart.Options with { resourceFolder = BuiltContent.Folder }, arguments: ["--scene", scene]);

    /// <summary>
    /// With 0 frames the key is down for one frame and up for one.
    /// </summary>
    private static void Press(Headless game, Key key, int frames)
    {
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        game.Frames(frames + 1);
    }

    private static void Click(Headless game, Random random)
    {
        InputFeed.MouseMove(new Vector2(random.Next(Screen.width), random.Next(Screen.height)));
        game.Frame();
        InputFeed.MouseDown(0);
        game.Frames(random.Next(3) + 1);
        InputFeed.MouseUp(0);
        game.Frame();
    }
}
