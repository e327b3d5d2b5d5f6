namespace Zomvara;

/// <summary>
/// Switches for developers, and a few settings of the running game. Nothing here is saved; start-up sets some from the player's settings.
/// </summary>
public sealed class DebugSettings
{
    public static DebugSettings instance { get; private set; } = new();

    private bool vuzuzStays;
    private bool pauseOnFocusLost = true;
    private bool unlimitedFramerate;

    public bool Debug { get; set; }

    /// <summary>Treats everybody as a player, developers included.</summary>
    public bool NoPro { get; set; }

    /// <summary>The game hits every beat itself.</summary>
    public bool Auto { get; set; }

    public bool BeatSounds { get; set; } = true;
    public bool ForceNoSteamworks { get; set; }
    public bool EmulateMobile { get; set; }
    public bool InstantDialogue { get; set; }
    public bool SkipMenuTransitions { get; set; }
    public bool DebugAmbience { get; set; }
    public bool RunningOnSteamDeck { get; set; }
    public bool GiveAchievements { get; set; }
    public WindowMovement WindowMovement { get; set; }
    public SystemLanguage Language { get; set; } = SystemLanguage.English;

    /// <summary>The ending that the player chose. It is also stored in the save slot.</summary>
    public bool VuzuzStays
    {
        get => vuzuzStays;
        set
        {
            vuzuzStays = value;
            Persistence.SetVuzuzEnding(value);
        }
    }

    public bool PauseOnFocusLost
    {
        get => pauseOnFocusLost;
        set
        {
            pauseOnFocusLost = value;
            App.runInBackground = !value;
        }
    }

    public bool UnlimitedFramerate
    {
        get => unlimitedFramerate;
        set
        {
            unlimitedFramerate = value;
            App.targetFrameRate = value ? 10000 : 120;
        }
    }

    internal static void ResetStatics() => instance = new DebugSettings();
}
