using System.Globalization;

namespace Zomvara;

/// <summary>
/// When a visitor has left, their progress is erased and the show floor's menu comes back for the next one. This happens only while the game
/// is on show.
/// </summary>
public sealed class BoothTimer : ZVBase
{
    public const float defaultMinutesForInactivity = 5;

    /// <summary>Holds the minutes as a number. Below a hundredth of a minute, the timer is off.</summary>
    public const string FileName = "BoothInactivityMinutes.txt";
    private const float LeastMinutes = 0.01f;

    public static float minutesForInactivity = defaultMinutesForInactivity;

    /// <summary>Nobody has pressed anything since the last restart.</summary>
    public static bool dontRestart = true;

    /// <summary>On the clock of the running program.</summary>
    public static double timeToRestartAt = double.PositiveInfinity;

    private static BoothTimer? _instance;

    public static BoothTimer instance
    {
        get
        {
            if (_instance.Exists())
                return _instance;
            var made = new GameObject("BOOTH TIMER");
            made.SurviveSceneLoads();
            return _instance = made.AddComponent<BoothTimer>();
        }
    }

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        _instance = null;
        minutesForInactivity = defaultMinutesForInactivity;
        dontRestart = true;
        timeToRestartAt = double.PositiveInfinity;
    }

    /// <summary>Starts the timer with the minutes in its file, which is made if it is missing.</summary>
    public void Run()
    {
        var path = Path.Combine(Persistence.DataPath, FileName);
        try
        {
            if (!ZVFile.Exists(path))
                ZVFile.WriteAllText(path, defaultMinutesForInactivity.ToString(CultureInfo.InvariantCulture));
            else if (float.TryParse(ZVFile.ReadAllText(path), CultureInfo.InvariantCulture, out var minutes))
                minutesForInactivity = minutes;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{FileName} cannot be used: {e.Message}");
        }
    }

    public void RestartDemo()
    {
        if (dontRestart || !scnBase.isBooth || minutesForInactivity < LeastMinutes)
            return;
        dontRestart = true;
        Persistence.currentSlotIndex = 0;
        Persistence.ToggleLevelsState(unlock: false);
        AudioManager.Instance?.DestroyAllAudioSources();
        // The next visitor hasn't come back from anywhere.
        scnBase.lastSceneName = null;
        Scenes.Load(GC.SceneExpoLevelSelect);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var now = Time.realtimeSinceStartup;
        if (PadPlayers.AnyButtonDown)
        {
            dontRestart = false;
            timeToRestartAt = now + minutesForInactivity * 60;
        }
        if (now >= timeToRestartAt)
            RestartDemo();
    }
}
