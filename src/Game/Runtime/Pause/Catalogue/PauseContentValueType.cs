namespace Zomvara;

/// <summary>What an entry of the pause menu changes.</summary>
public enum PauseContentValueType
{
    /// <summary>Nothing: pressing the entry does something.</summary>
    None,

    /// <summary>Opens another page.</summary>
    ModeChanger,
    String,
    Int,
    Bool = 5,
    LanguageLocalization,
    Resolution,
    Defibrillator,
    WindowMovement,
    AccessibilityScope,
    NarrationReportPosition,
    DiscordPresence,

    /// <summary>One of the <see cref="PauseSetting.Choices"/> of its setting.</summary>
    Choice,
}
