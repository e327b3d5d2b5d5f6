using System.Diagnostics;

namespace Zomvara.Engine;

/// <summary>The times of the current frame. They change once, at the start of the frame.</summary>
public static class Time
{
    /// <summary>A longer frame counts as this long, so that nothing jumps far after a hitch.</summary>
    public const float MaxFrameSeconds = 0.1f;

    private static readonly Stopwatch watch = new();
    private static bool drivenByCaller;
    private static double drivenNow;
    private static float scale = 1;

    /// <summary>The number of the current frame, counted from 1. 0 before the first frame.</summary>
    public static int frameCount { get; private set; }

    public static float deltaTime { get; private set; }
    public static float unscaledDeltaTime { get; private set; }
    public static double time { get; private set; }
    public static double unscaledTime { get; private set; }

    /// <summary>Real seconds since the game began. Each read asks the clock, which tests replace by their own.</summary>
    public static double realtimeSinceStartup => drivenByCaller ? drivenNow : watch.Elapsed.TotalSeconds;

    /// <summary>Game seconds for each real second; 0 pauses the game. Negative and infinite values are ignored.</summary>
    public static float timeScale
    {
        get => scale;
        set => TakeScale(ref scale, value);
    }

    internal static void TakeScale(ref float scale, float value)
    {
        if (float.IsFinite(value) && value >= 0)
            scale = value;
        else
            Log.Warning($"A time scale of {value} is ignored");
    }

    internal static void Reset(bool drivenByCaller)
    {
        Time.drivenByCaller = drivenByCaller;
        drivenNow = 0;
        scale = 1;
        frameCount = 0;
        deltaTime = unscaledDeltaTime = 0;
        time = unscaledTime = 0;
        watch.Restart();
    }

    internal static void Advance(double realSeconds)
    {
        drivenNow += realSeconds;
        frameCount++;
        unscaledDeltaTime = (float)Math.Clamp(realSeconds, 0, MaxFrameSeconds);
        deltaTime = unscaledDeltaTime * scale;
        time += deltaTime;
        unscaledTime += unscaledDeltaTime;
    }
}
