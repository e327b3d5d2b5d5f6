namespace Zomvara;

/// <summary>Where the player is, as the chat service shows it.</summary>
public enum PresencePlace
{
    Elsewhere,
    MainMenu,
    LevelSelect,
    CustomLevelSelect,
    Editor,
    Weightlifting,
    Level,
}
