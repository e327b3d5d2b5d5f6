using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Published.Tests;

/// <summary>
/// Presses keys from inside the game's process until the game shows what the test asks for, looks at it for a while, and closes the window.
/// The keys go through the window's own events, so this also works where no display is.
/// </summary>
internal static class Visitor
{
    /// <summary>Names the class of the scene or of the level that the visitor wants to see.</summary>
    public const string GoalVariable = "ZOMVARA_VISITOR_GOAL";
    public const string Arrived = "The visitor arrived";

    /// <summary>How many seconds he plays there. Without it, he only looks.</summary>
    public const string PlayVariable = "ZOMVARA_VISITOR_PLAYS";

    private static readonly TimeSpan patience = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan stay = TimeSpan.FromSeconds(4);
    private static readonly TimeSpan keyHeld = TimeSpan.FromMilliseconds(60);
    private static readonly TimeSpan betweenKeys = TimeSpan.FromMilliseconds(700);

    public static void Begin()
    {
        var goal = Environment.GetEnvironmentVariable(GoalVariable);
        new Thread(() => Visit(goal)) { IsBackground = true }.Start();
    }

    private static void Visit(string? goal)
    {
        var watch = Stopwatch.StartNew();
        while (!IsAt(goal) && watch.Elapsed < patience)
        {
            // One button leads everywhere, but the calibration takes long.
            if (scnBase.instance is { } scene)
                Press(scene is scnCalibration ? SDL_Scancode.SDL_SCANCODE_ESCAPE : SDL_Scancode.SDL_SCANCODE_SPACE);
            Thread.Sleep(betweenKeys);
        }
        Console.WriteLine(IsAt(goal) ? Arrived : $"The visitor came no further than {scnBase.instance?.GetType().Name}");
        if (double.TryParse(Environment.GetEnvironmentVariable(PlayVariable), out var seconds))
            PlayFor(TimeSpan.FromSeconds(seconds));
        else
            Thread.Sleep(stay);
        Push(new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_QUIT });
    }

    private static void PlayFor(TimeSpan time)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < time; )
        {
            Thread.Sleep(betweenKeys);
            Press(SDL_Scancode.SDL_SCANCODE_SPACE);
        }
    }

    private static bool IsAt(string? goal) =>
        Scenes.Active.name == goal
        || scnBase.instance is scnGame { startTheGameCalled: true, currentLevel: { } level } && level.GetType().Name == goal;

    private static void Press(SDL_Scancode key)
    {
        Push(KeyEvent(SDL_EventType.SDL_EVENT_KEY_DOWN, key));
        Thread.Sleep(keyHeld);
        Push(KeyEvent(SDL_EventType.SDL_EVENT_KEY_UP, key));
    }

    private static SDL_Event KeyEvent(SDL_EventType type, SDL_Scancode key) =>
        new()
        {
            key = new SDL_KeyboardEvent { type = type, scancode = key },
        };

    private static unsafe void Push(SDL_Event e) => SDL_PushEvent(&e);
}
