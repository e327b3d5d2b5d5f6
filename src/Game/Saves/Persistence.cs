namespace Zomvara;

/// <summary>
/// Every setting and every piece of progress, each with its key and default: what is missing or of the wrong kind reads as the default.
/// Most setters only change memory. The end of the game writes the files; a few setters do it at once.
/// </summary>
public static partial class Persistence
{
    public const int SlotCount = 3;

    /// <summary>The index that stands for the settings file where slots are counted.</summary>
    public const int GeneralPrefsIndex = -1;

    // Keys in the preference store. The code that owns each setting reads and writes it.
    public const string LastFilePathKey = "LastFilePathKey";
    public const string SwitcherTwoPlayerKey = "switcherTwoPlayer";
    public const string SwitcherGameSpeedKey = "switcherGameSpeed";
    public const string SwitcherCustomLevelKey = "switcherCustomLevel";
    public const string SwitcherLoadTutorialKey = "switcherLoadTutorial";
    public const string zvlevelToOpenKey = "zvlevelToOpen";

    public static string DataPath => App.dataFolder;

    public static PlayerPrefsJson generalPrefs => PlayerPrefsJson.Get(PlayerPrefsJson.FileType.Settings);

    internal static void ResetStatics()
    {
        currentSlotIndex = 0;
        isInStory = false;
        Array.Clear(skins);
        passwordOfThisRun = null;
    }

    public static void SaveAll() => PlayerPrefsJson.SaveAllFiles();

    /// <summary>The same, but the game goes on while the disk writes.</summary>
    public static void SaveAllBesideGame() => PlayerPrefsJson.SaveAllFilesBesideGame();

    /// <summary>Saves the settings, and those of the window. The menu goes on while the disk writes.</summary>
    public static void SaveSettings()
    {
        generalPrefs.SaveBesideGame();
        // A level that moves the window gives it back at its end.
        if (ZVBase.game is not { windowDancing: true })
            App.RememberWindow();
        Preferences.SaveBesideGame();
    }

    /// <summary>The desktop settings, except in the full-screen mode of a handheld PC.</summary>
    public static FeatureSet GetFeatureSet() =>
        DebugSettings.instance.RunningOnSteamDeck && !GetForceDesktopFeatureSet() && SteamIntegration.IsSteamInBigPictureMode
            ? FeatureSet.SteamDeck
            : FeatureSet.Desktop;
}
