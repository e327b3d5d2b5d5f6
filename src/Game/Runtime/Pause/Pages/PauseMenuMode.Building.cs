/*
 * Builds the objects of a pause menu page and keeps rows, title and tabs in step with the
 * selection. Make creates an empty page and Initialize fills it: first the frame with the
 * scrolling list, then the categories, their rows and at last the tabs, each stage using objects
 * of the one before. A page without tabs has one category; otherwise the categories share the
 * list, and the row of tabs stands first in each. Later ShowRow, PlaceRows, LocalizeTitle and
 * ShowSelection work on the current category, found through state that the rest of the class
 * shares.
 */
namespace Zomvara;

// The objects of a page.
public sealed partial class PauseMenuMode
{
    private const float Width = 138;
    private const float TitleY = 4;
    private const float TitleMargin = 2;
    private const float LineY = 16;
    private const float ListY = 18;
    /// <summary>
    /// The list is made this much wider than the page, 143 instead of 138, while the rows keep the
    /// page's width. That leaves room for the bar of 3 beside them.
    /// </summary>
    private const float ScrollbarSpace = 5;
    private const float ScrollbarWidth = 3;
    private const float HighlightShade = 2;

    private static readonly Color selectedContentDefaultColor = Theme.Yellow;
    private static readonly Color selectedContentPressedColor = Color.Rgb(0xfff3d9);
    private static readonly Color shadeColor = Color.Rgb(0xe07f1d);
    private static readonly Color barColor = Color.Rgb(0x8f95c6);
    private static readonly Color unselectedIconColor = Color.white.WithAlpha(0.4f);

    private Text titleText = null!;
    private ScrollView scrollRect = null!;
    private RectTransform selectedContent = null!;
    private Image selectedContentImage = null!;
    /// <summary>
    /// This and the container below stay null on a page without tabs.
    /// </summary>
    private PauseModeCategorySelector? categorySelector;
    private RectTransform? categorySelectorContainer;

    public static PauseMenuMode Make(Transform parent) =>
        RectTransform
            .Make("Page", parent)
            .Put(TextAnchor.UpperLeft, 0, 0, Width, ListY + VisibleRows * ContentHeight)
            .gameObject.AddComponent<PauseMenuMode>();

    /// <summary>Builds the rows. Called once, right after the page was made.</summary>
    public void Initialize(PauseMenu mainPauseMenu, PauseMenuModeData data, PauseMenuData pauseMenuData)
    {
        // These fields come first because the building methods below read them, above all
        // modeWidth, which is taken from the size that Make gave the page.
        parentPauseMenu = mainPauseMenu;
        modeData = data;
        modeName = data.name;
        usesLevelDetail = data.useLevelDetail;
        gameObject.name = data.name.ToString();
        rectTransform = (RectTransform)transform;
        modeWidth = rectTransform.width;
        BuildFrame();
        // An unknown page becomes an empty list, so building goes on with a category without
        // entries.
        var contents = pauseMenuData.GetModeContents(modeName) ?? [];
        if (data.useCategories)
            AddCategories(contents, pauseMenuData);
        else
            categories.Add(new PauseCategory(modeName, data.localizedText, contents));
        // AddCategories must have run, because the row of tabs wraps the container that it makes.
        foreach (var category in categories)
            BuildRows(category);
        if (data.useCategories)
            BuildTabs(pauseMenuData);
        CheckButtonsVisibility();
        // Comes after the tabs, since Localize ends in ShowSelection, which colours their icons as
        // well as the rows.
        Localize();
        selectedContent.anchoredY = 0;
    }

    /// <summary>Some settings make no sense where the system shows every window in full, and one only there.</summary>
    public static void RemoveSteamDeckOptions(List<PauseMenuContentData> list)
    {
        // The list is changed in place, so it must be the caller's own. The three display settings
        // go if all of the conditions hold; ForceDesktopFeatureSet stays just on the handheld and
        // there just in the main menu.
        var onHandheld = debugSettings.RunningOnSteamDeck;
        if (onHandheld && SteamIntegration.IsSteamInBigPictureMode && scnBase.isSteamDeck)
            list.RemoveAll(static e => e.name is PauseContentName.Resolution or PauseContentName.Fullscreen or PauseContentName.VSync);
        if (!onHandheld || currentSceneName != GC.SceneMainMenu)
            list.RemoveAll(static e => e.name == PauseContentName.ForceDesktopFeatureSet);
    }

    private void BuildFrame()
    {
        titleText = MenuWords.Make(transform, "Title", TitleMargin, TitleY, modeWidth - 2 * TitleMargin, Theme.Red);
        var line = MenuStage.Picture(transform, "Line", null, TitleMargin, LineY);
        line.color = Theme.Ink;
        line.rectTransform.SetSize(modeWidth - 2 * TitleMargin, 1);

        // Made without a bar of its own, because MakeScrollbar below supplies one and needs the
        // finished list as its parent.
        scrollRect = UI.ScrollView(transform, "List", bar: false);
        ((RectTransform)scrollRect.transform).Put(TextAnchor.UpperLeft, 0, -ListY, modeWidth + ScrollbarSpace, VisibleRows * ContentHeight);
        // Nobody drags such a short list, and a drag would swallow clicks.
        scrollRect.draggable = false;
        scrollRect.verticalBar = MakeScrollbar();
        // The highlight becomes a child of the list's content before the tabs and rows do, so it
        // precedes them in the order of siblings.
        selectedContentImage = MenuStage.Picture(scrollRect.content, "Selected", null, 0, 0);
        selectedContentImage.color = selectedContentDefaultColor;
        selectedContent = selectedContentImage.rectTransform;
        // One separator shorter than a row, so that it doesn't cover the line between two rows.
        // The shade then fills the lowest 2 units of this height.
        selectedContent.SetSize(modeWidth, ContentHeight - SeparatorHeight);
        var shade = MenuStage.Picture(selectedContent, "Shade", null, 0, ContentHeight - SeparatorHeight - HighlightShade);
        shade.color = shadeColor;
        shade.rectTransform.SetSize(modeWidth, HighlightShade);
    }

    private Scrollbar MakeScrollbar() =>
        GameObject.Assemble(() =>
        {
            var track = Image.Make(scrollRect.transform, "Scrollbar");
            // Invisible, yet needed: the track is the target graphic of the scrollbar and spans
            // the full height of the list.
            track.color = Color.clear;
            track.rectTransform.Put(TextAnchor.UpperRight, 0, 0, ScrollbarWidth, VisibleRows * ContentHeight);
            var handle = Image.Make(track.transform, "Handle");
            handle.color = barColor;
            handle.rectTransform.Fill();
            // Leaves the pointer to the track beneath, which the scrollbar uses as its target.
            handle.catchesPointer = false;
            return track.gameObject.AddComponent<Scrollbar>(s =>
            {
                s.targetGraphic = track;
                s.handle = handle.rectTransform;
                s.canBeSelected = false;
            });
        });

    /// <summary>Entries that open other pages become tabs with the rows of these pages.</summary>
    private void AddCategories(List<PauseMenuContentData> contents, PauseMenuData pauseMenuData)
    {
        // One object for all categories. It isn't in the table of entries; BuildRows recognises it
        // by its name and gives it the shared row of tabs.
        var tabs = new PauseMenuContentData { name = PauseContentName.CategorySelector };
        // The first tab holds what the page itself offers, without the entries that lead to other
        // pages. It comes first because BuildRows leaves categories[0] visible.
        categories.Add(
            new PauseCategory(
                PauseModeName.DefaultCategory,
                modeData.defaultCategoryLocalizationKey,
                [tabs, .. contents.Where(static e => e.valueType != PauseContentValueType.ModeChanger)]
            )
        );
        // The type is tested before targetMode, which would log an error for an ordinary entry. An
        // entry without a known target gets no tab. GetModeContents can't return null here, as the
        // page has just been found.
        foreach (var entry in contents)
            if (
                entry.valueType == PauseContentValueType.ModeChanger
                && entry.targetMode is var target and not PauseModeName.None
                && pauseMenuData.GetModeByName(target) is { } page
            )
                categories.Add(new PauseCategory(target, page.localizedText, [tabs, .. pauseMenuData.GetModeContents(target)!]));
        categorySelectorContainer = RectTransform
            .Make("Tabs", scrollRect.content)
            .Put(TextAnchor.UpperLeft, 0, 0, modeWidth, ContentHeight);
    }

    private void BuildRows(PauseCategory category)
    {
        // Must come before the rows are made: rows and entries have to match place by place, since
        // currentIndex counts in the rows.
        RemoveSteamDeckOptions(category.contentsDataList);
        // The containers of all categories lie at the same spot, and the last line of the method
        // hides all but the first.
        category.container = RectTransform
            .Make(category.modeName + " Container", scrollRect.content)
            .Put(TextAnchor.UpperLeft, 0, 0, modeWidth, ContentHeight);
        foreach (var entry in category.contentsDataList)
        {
            // This row stands outside the category's container, so hiding a category doesn't hide
            // the tabs.
            if (entry.name == PauseContentName.CategorySelector)
            {
                category.rows.Add(new PauseRow(entry, categorySelectorContainer!));
                continue;
            }
            var row = new PauseRow(this, entry, category.container);
            category.rows.Add(row);
            // A row without arrows has no value to step, so there is nothing to prepare.
            if (row.arrows is not { } arrows)
                continue;
            // While the real windows dance, a change of size or full screen is locked. The state
            // is read here while the row is built; this method doesn't follow it afterwards.
            arrows.canChangeContentValue = !(
                entry.name is PauseContentName.Fullscreen or PauseContentName.Resolution
                && game is { windowDancing: true, windowChoreographer: RealWindowChoreographer }
            );
            arrows.Initialize(this, entry);
            // Nothing else shows the value of a row that is locked.
            if (!arrows.canChangeContentValue)
                arrows.UpdateValue();
        }
        category.container.gameObject.SetActive(category == categories[0]);
    }

    private void BuildTabs(PauseMenuData pauseMenuData)
    {
        categorySelector = categorySelectorContainer!.gameObject.AddComponent<PauseModeCategorySelector>();
        categorySelector.Initialize(modeWidth, ContentHeight, this);
        for (var i = 0; i < categories.Count; i++)
        {
            var category = categories[i];
            // DefaultCategory has no page and so no icon. The first tab therefore uses the icon of
            // the page being built.
            var iconPage = category.modeName == PauseModeName.DefaultCategory ? modeName : category.modeName;
            // The variable category is declared inside the loop, so each click handler keeps its
            // own tab and not the last one.
            category.icon = categorySelector.AddIcon(
                iconPage.ToString(),
                i,
                pauseMenuData.GetModeByName(iconPage)?.categoryIcon,
                () => ClickTab(category.modeName)
            );
        }
    }

    private void ClickTab(PauseModeName category)
    {
        if (!parentPauseMenu.takesClicks)
            return;
        // Cleared before the call, so that the flag already holds while ChangeCategory runs.
        changeIndexWithSound = false;
        ChangeCategory(category);
    }

    /// <summary>
    /// Shows or hides rows of the current category; a name without a row there is skipped and not
    /// counted. Hidden rows are added to hiddenContent and never taken off here, so the count has
    /// to start afresh before the rows are checked again. Positions stay as they are until
    /// PlaceRows runs.
    /// </summary>
    private void ShowRow(bool show, params PauseContentName[] names)
    {
        foreach (var name in names)
        {
            if (CurrentCategory.Find(name) is not { } row)
                continue;
            row.rect.gameObject.SetActive(show);
            if (!show)
                hiddenContent++;
        }
    }

    /// <summary>
    /// Hidden rows leave no gap. If the second of three is hidden, the others stand at 0 and
    /// -ContentHeight, and the content becomes two rows high, which sets how far the list can
    /// scroll. Call it after the visibility of rows has changed.
    /// </summary>
    private void PlaceRows()
    {
        var y = 0f;
        foreach (var row in CurrentCategory.rows)
        {
            if (!row.isShown)
                continue;
            row.rect.anchoredY = -y;
            y += ContentHeight;
        }
        scrollRect.content.SetSize(height: y);
    }

    internal void Localize()
    {
        LocalizeTitle();
        // The rows of hidden categories are included, so they have their texts when their tab is
        // opened. All are set as unselected first, and ShowSelection then marks the current one.
        foreach (var category in categories)
        foreach (var row in category.rows)
            row.Localize(selected: false);
        ShowSelection();
    }

    /// <summary>
    /// The title follows the current category, so it has to be set again after a change of tab.
    /// </summary>
    private void LocalizeTitle() => MenuWords.Set(titleText, ZVString.Get(CurrentCategory.localizationKey));

    /// <summary>Gives a text the font for its script, in the size that suits it.</summary>
    public static void CheckCJKText(Text text)
    {
        // The text must be set before this call, because its characters decide the font. The Latin
        // font gets size 8, others 7 and alignment by the shape of the glyphs.
        text.font = ZVString.GetAppropiateFontForString(text.text);
        var isOwnFont = text.font == ZVConstants.data.latinFontPack.font;
        text.fontSize = isOwnFont ? 8 : 7;
        text.alignByGeometry = !isOwnFont;
    }

    /// <summary>The selected row is bold. The lines above and below it would cut into its colour.</summary>
    private void ShowSelection()
    {
        // Each row owns the line below it. With A, B, C and D shown and B selected, A loses its
        // line because it touches B, B has none, C keeps its line, and D loses it as the last row.
        var rows = CurrentCategory.rows;
        // The previous row that is shown, not the previous in the list, so the right line goes
        // even if hidden rows lie between. It stays null if no row is shown.
        PauseRow? above = null;
        for (var i = 0; i < rows.Count; i++)
        {
            var row = rows[i];
            if (!row.isShown)
                continue;
            row.ShowSelected(i == currentIndex);
            row.ShowLine(i != currentIndex);
            if (i == currentIndex)
                above?.ShowLine(false);
            above = row;
        }
        above?.ShowLine(false);
        // While the row of tabs itself is selected, all icons are bright; otherwise just the one
        // of the open category.
        var onTabs = CurrentContentData.name == PauseContentName.CategorySelector;
        foreach (var category in categories)
            if (category.icon is { } icon)
                icon.color = onTabs || category == CurrentCategory ? Color.white : unselectedIconColor;
    }
}
