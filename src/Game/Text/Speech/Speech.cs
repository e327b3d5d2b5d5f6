namespace Zomvara;

/// <summary>Hands texts to the back end of this system, and remembers what was said.</summary>
public static class Speech
{
    private const int MostSpokenKept = 200;

    /// <summary>0 is the system's own rate, else 1 to 100.</summary>
    public const int SystemRate = 0;

    /// <summary>11 is the system's own volume, else 1 to 10.</summary>
    public const int SystemVolume = 11;

    private static readonly List<string> spoken = [];
    private static int rateNow;
    private static int volumeNow = SystemVolume;

    public static bool enabled { get; set; }
    public static int rate
    {
        get => rateNow;
        set => rateNow = Math.Clamp(value, SystemRate, 100);
    }
    public static int volume
    {
        get => volumeNow;
        set => volumeNow = Math.Clamp(value, 1, SystemVolume);
    }

    /// <summary>Who speaks. Made at the first text; a game without a window stays silent unless a test sets one.</summary>
    public static ISpeechBackEnd? backEnd { get; set; }

    /// <summary>The newest texts that went out, oldest first.</summary>
    public static IReadOnlyList<string> Spoken => spoken;

    public static bool isSpeaking => backEnd?.IsSpeaking() == true;

    internal static void ResetStatics()
    {
        spoken.Clear();
        enabled = false;
        rateNow = SystemRate;
        volumeNow = SystemVolume;
        backEnd = null;
    }

    /// <summary>Speaks at once, in place of what is being said.</summary>
    public static void Say(string text)
    {
        if (!enabled)
            return;
        if (spoken.Count == MostSpokenKept)
            spoken.RemoveAt(0);
        spoken.Add(text);
        backEnd ??= App.window is null ? null : Make();
        backEnd?.Speak(text);
    }

    public static void Stop() => backEnd?.Stop();

    private static ISpeechBackEnd? Make()
    {
        var keeper = new GameObject("Speech");
        keeper.SurviveSceneLoads();
        return ZVBase.platform switch
        {
            Platform.Linux => keeper.AddComponent<LinuxTTS>(),
            Platform.Mac => keeper.AddComponent<MacOSTTS>(),
            Platform.Windows => keeper.AddComponent<WindowsTTS>(),
            _ => null,
        };
    }
}
