namespace Zomvara;

/// <summary>The run of single lights that both versions of "Wait for It" let go through their room, bar by bar.</summary>
public static class FreezeLights
{
    public const int LastBar = 19;
    private const string Run = "1111111111111111";
    private const string ShortRun = "1111111111111000";
    private const string Dark = "0000000000000000";

    /// <summary>The beat of each light within a bar, counted from 0.</summary>
    private static readonly float[] lightTimings =
    [
        .. (float[])[0, 0.25f, 0.5f, 0.625f, 0.75f, 1, 1.25f, 1.75f],
        .. (float[])[2, 2.25f, 2.5f, 2.75f, 3, 3.125f, 3.25f, 3.5f],
    ];

    private static readonly Dictionary<int, string> lightPatterns = new()
    {
        [3] = ShortRun,
        [4] = Run,
        [5] = ShortRun,
        [6] = Run,
        [8] = Run,
        [10] = "1111111110101111",
        [17] = Run,
        [19] = Run,
    };

    /// <summary>Schedules the lights of the bar that begins now.</summary>
    public static void Play(LightChase lights, int bar)
    {
        if (bar is >= 1 and <= LastBar)
            lights.Play(lightPatterns.GetValueOrDefault(bar, Dark), static step => lightTimings[step]);
    }
}
