namespace Zomvara;

/// <summary>The pages of the pause menu.</summary>
public enum PauseModeName
{
    None,
    Game,
    LevelSelect,
    MainMenuSettings,
    GameSettings,
    DogMode,
    AccessibilitySettings,
    AudioSettings,
    AdvancedSettings,

    /// <summary>No page of its own: the first tab of a page with tabs.</summary>
    DefaultCategory = 10,
    MainMenuAccessibility,
    MainMenuGeneralSettings,
    GameSettingsAccessibility,
    GameGeneralSettings,
    NarrationSettings,
    EditorSettings,
    FirstTimeSetup,
    AdvancedAudioSettings = 300,
    SoundGlossary = 700,
}
