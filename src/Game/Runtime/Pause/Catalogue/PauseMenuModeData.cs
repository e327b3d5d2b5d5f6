namespace Zomvara;

/// <summary>A page of the pause menu, as the table of pages describes it.</summary>
public sealed class PauseMenuModeData
{
    public PauseModeName name;

    /// <summary>The key of the title, which is also the name of the page where it is a tab.</summary>
    public string localizedText = "";

    /// <summary>A panel beside the page explains the selected entry.</summary>
    public bool useLevelDetail;

    /// <summary>Entries that open other pages become tabs.</summary>
    public bool useCategories;

    /// <summary>The key of the title while the first tab is shown.</summary>
    public string defaultCategoryLocalizationKey = "";
    public Sprite? categoryIcon;
    public PauseContentName[] contentNames = [];
}
