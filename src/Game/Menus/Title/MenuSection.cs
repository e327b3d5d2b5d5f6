namespace Zomvara;

/// <summary>The parts of the main menu between which the player moves.</summary>
public enum MenuSection
{
    TitleScreen,
    MainMenu,
    SlotMenu,
    Credits,
}
