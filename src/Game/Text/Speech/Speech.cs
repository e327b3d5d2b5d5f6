namespace Zomvara;

/// <summary>Passes texts to the speech back end of the operating system, and keeps a list of them.</summary>
public static class Speech
{
    private const int MaxSpokenTexts = 200;

    /// <summary>The rate that stands for the system's own. Other rates are 1 to 100.</summary>
    public const int SystemRate = 0;

    /// <summary>The volume that stands for the system's own. Other volumes are 1 to 10.</summary>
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

    /// <summary>How much faster than usual a voice speaks.</summary>
    public static float pace => rateNow == SystemRate ? 1 : MathF.Pow(2, (rateNow - 50) / 50f);

    public static int volume
    {
        get => volumeNow;
        set => volumeNow = Math.Clamp(value, 1, SystemVolume);
    }

    /// <summary>The back end that speaks, made for the first text. A game without a window stays silent unless a test sets one.</summary>
    public static ISpeechBackEnd? backEnd { get; set; }

    /// <summary>The last spoken texts, oldest first.</summary>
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

    /// <summary>Speaks a text, if speech is switched on.</summary>
    public static void Say(string text)
    {
        if (!enabled)
            return;
        if (spoken.Count == MaxSpokenTexts)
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
