using System.Diagnostics;

namespace Zomvara.Engine;

/// <summary>The frame's times. They change once, at the start of a frame; whoever drives the game drives them.</summary>
public static class Time
{
    /// <summary>A frame that took longer counts as this long, so that a hitch never throws things across the room.</summary>
    public const float LongestFrameSeconds = 0.1f;

    private static readonly Stopwatch watch = new();
    private static bool driven;
    private static double drivenNow;
    private static float scale = 1;

    /// <summary>Number of this frame, from 1 up; 0 before the first.</summary>
    public static int frameCount { get; private set; }

    public static float deltaTime { get; private set; }
    public static float unscaledDeltaTime { get; private set; }
    public static double time { get; private set; }
    public static double unscaledTime { get; private set; }

    /// <summary>Real seconds since the game began, read now and not once a frame (driven by the test where there is one).</summary>
    public static double realtimeSinceStartup => driven ? drivenNow : watch.Elapsed.TotalSeconds;

    /// <summary>Game seconds a real second; 0 is a pause. Not a number, endless or below 0 leaves it as it is.</summary>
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
            Log.Warning($"A time scale of {value} is left out");
    }

    internal static void Reset(bool drivenByCaller)
    {
        driven = drivenByCaller;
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
        unscaledDeltaTime = (float)Math.Clamp(realSeconds, 0, LongestFrameSeconds);
        deltaTime = unscaledDeltaTime * scale;
        time += deltaTime;
        unscaledTime += unscaledDeltaTime;
    }
}
