namespace Zomvara;

/// <summary>
/// A page of the pause menu: a title and a list of rows, of which one is selected. Tabs can split the rows into several lists.
/// </summary>
public sealed partial class PauseMenuMode : ZVBase
{
    public const float ContentHeight = 24;
    public const float SeparatorHeight = 1;
    public const float CategoryIconSize = 16;
    private const float ChangeModeAnimationDuration = 0.1f;
    private const int MinContentIndexToScroll = 3;
    private const int VisibleRows = 5;
    private const float SelectedContentAnimDuration = 0.2f;
    private const string MoveSnd = "sndPagerCursorMove";
    private const string CategorySnd = "sndPagerCategory";

    // The highest and the lowest sound of the cursor, in semitones.
    private const float TopSemitones = 4;
    private const float SemitonesOfList = 10;

    public PauseModeName modeName;

    /// <summary>A panel beside the page explains the selected row.</summary>
    public bool usesLevelDetail;
    public PauseMenu parentPauseMenu = null!;
    public RectTransform rectTransform = null!;
    public float modeWidth;
    public List<PauseCategory> categories = [];
    public int currentCategoryIndex;

    /// <summary>How many rows of the page are hidden for this level or computer.</summary>
    public int hiddenContent;

    /// <summary>The next change of the selection makes a sound. Without a sound it sets this again.</summary>
    public bool changeIndexWithSound = true;

    /// <summary>The next move of the selection takes no time.</summary>
    public bool moveSelectorInstantly;

    /// <summary>The page to which the player goes back.</summary>
    public PauseModeName lastModeName;

    /// <summary>The next selected row is not read aloud.</summary>
    public bool skipNarration;

    /// <summary>Whoever answers the first questions of all goes on without a confirmation. On other pages, the saved value comes back.</summary>
    public bool keepsChoices => modeName == PauseModeName.FirstTimeSetup;

    private PauseMenuModeData modeData = null!;
    private int currentIndex;

    /// <summary>The pointer selects. The list stays where it is then, because the next click at the same place is meant for the same row.</summary>
    private bool isPointing;

    public PauseCategory CurrentCategory => categories[currentCategoryIndex];
    public PauseMenuContentData CurrentContentData => CurrentCategory.contentsDataList[currentIndex];
    public PauseModeContentArrows? CurrentContentArrows => CurrentCategory.rows[currentIndex].arrows;
    public string TitleText => titleText.text;

    /// <summary>Which part of a long list can be seen: from 0 for its end to 1 for its top.</summary>
    internal float ListPosition
    {
        get => scrollRect.verticalNormalizedPosition;
        set => scrollRect.verticalNormalizedPosition = value;
    }

    public int CurrentActiveContentsLength
    {
        get
        {
            var shown = 0;
            foreach (var row in CurrentCategory.rows)
                if (row.isShown)
                    shown++;
            return shown;
        }
    }

    /// <summary>
    /// The selected row. A value beside the old one is a step of the player: it skips hidden rows, and goes on at the other end.
    /// </summary>
    public int CurrentContentIndex
    {
        get => currentIndex;
        set => Select(value);
    }

    // What the menu calls

    public void Show(bool moveWithinOneFrame, bool isReversed)
    {
        gameObject.SetActive(true);
        foreach (var row in CurrentCategory.rows)
            if (row.arrows is { canChangeContentValue: true } arrows)
                arrows.UpdateValue();
            else
                row.arrows?.HideGlitch();
        CheckButtonsVisibility();
        Tweens.Kill(rectTransform);
        rectTransform.anchoredX = 0;
        if (!moveWithinOneFrame)
        {
            rectTransform.anchoredX = isReversed ? -modeWidth : modeWidth;
            Slide(rectTransform, 0);
        }
        MoveSelectedContentRect(moveWithinOneFrame: true);
        var isFirstPage = modeName == parentPauseMenu.firstModeName;
        parentPauseMenu.ShowAnimated(usesLevelDetail, useDelay: !(usesLevelDetail && isFirstPage));
        PrepareDataToUpdateLevelDetail();
        SayCurrentContent();
    }

    public void Hide(bool isReversed)
    {
        Tweens.Kill(rectTransform);
        Slide(
            rectTransform,
            isReversed ? modeWidth : -modeWidth,
            () =>
            {
                if (isReversed)
                    SelectFirst();
                gameObject.SetActive(false);
            }
        );
    }

    /// <summary>Selects the first row without a sound, for the next time that the page is shown.</summary>
    public void SelectFirst()
    {
        changeIndexWithSound = false;
        moveSelectorInstantly = true;
        SelectDirectly(0);
    }

    public void SelectDirectly(int index)
    {
        // A neighbour would be taken for a step of the player, which skips hidden rows.
        var before = currentIndex;
        currentIndex = index;
        AfterSelecting(before);
    }

    /// <summary>Selects and activates the first row of an entry. Returns false if the list shows none.</summary>
    public bool SelectFirstContentWithName(PauseContentName contentName)
    {
        var i = CurrentCategory.rows.FindIndex(row => row.entry.name == contentName);
        if (i < 0 || !CurrentCategory.rows[i].isShown)
            return false;
        // Whoever goes back hears what comes next.
        var leaves = contentName is PauseContentName.Back or PauseContentName.Continue or PauseContentName.Dog_Continue;
        if (leaves && i != currentIndex)
            skipNarration = true;
        parentPauseMenu.StartRoutine(SelectContent(i));
        return true;
    }

    /// <summary>Activates a row, or with -1 the selected one.</summary>
    public IEnumerator<Wait> SelectContent(int forceIndex)
    {
        if (forceIndex < 0)
            BackIntoView();
        return new PauseActions(this).Activate(forceIndex);
    }

    public void ChangeContentValue(int direction, bool finerChange)
    {
        BackIntoView();
        if (CurrentContentArrows is { } arrows)
            arrows.ChangeContentValue(direction, finerChange);
        else if (CurrentContentData.name == PauseContentName.CategorySelector)
            ChangeCategory(categories[(currentCategoryIndex + direction + categories.Count) % categories.Count].modeName);
    }

    public void ChangeCategory(PauseModeName categoryName)
    {
        if (CurrentCategory.modeName == categoryName)
            return;
        var target = categories.FindIndex(c => c.modeName == categoryName);
        var side = currentCategoryIndex < target ? 1 : -1;
        changeIndexWithSound = false;
        SelectDirectly(0);
        var old = CurrentCategory.container;
        Tweens.Kill(old);
        Slide(old, -side * modeWidth, () => old.gameObject.SetActive(false));
        currentCategoryIndex = target;
        PlayCategorySFX(categoryName);

        var next = CurrentCategory.container;
        next.gameObject.SetActive(true);
        Tweens.Kill(next);
        next.anchoredX = side * modeWidth;
        Slide(next, 0);
        foreach (var row in CurrentCategory.rows)
            if (row.arrows is { canChangeContentValue: true } arrows)
                arrows.UpdateValue();
        LocalizeTitle();
        categorySelector?.UpdateSelector();
        CheckButtonsVisibility();
        ShowSelection();
        PrepareDataToUpdateLevelDetail();
        SayCurrentContent();
    }

    /// <summary>Hides what makes no sense in this level or on this computer, and closes the gaps.</summary>
    public void CheckButtonsVisibility()
    {
        hiddenContent = 0;
        if (modeName is PauseModeName.Game or PauseModeName.DogMode && game is { currentLevel: not null } scene)
        {
            ShowRow(scene.levelIsSkippable, PauseContentName.Skip, PauseContentName.Dog_Skip);
            ShowRow(scene.levelIsRestartable, PauseContentName.Restart, PauseContentName.Dog_Restart);
            ShowRow(scene.levelIsQuittable, PauseContentName.Quit, PauseContentName.Dog_Quit);
            ShowRow(scene.levelStart.nextCheckpoint > 0, PauseContentName.RestartFromCheckpoint);
        }
        if (modeName == PauseModeName.FirstTimeSetup)
        {
            var movesWindows = !PauseMenuContentData.usesConsoleWindowMovement;
            var isForced = Persistence.GetForceFirstTimeSetup();
            ShowRow(movesWindows && !isForced, PauseContentName.StreamerMode);
            ShowRow(movesWindows && isForced, PauseContentName.WindowMovement);
        }
        PlaceRows();
    }

    public void PrepareDataToUpdateLevelDetail()
    {
        if (!usesLevelDetail || parentPauseMenu.currentModeName != modeName)
            return;
        var entry = CurrentContentData;
        var value = parentPauseMenu.GetSettingDetailValue(entry, CurrentContentArrows);
        var key = entry.name switch
        {
            PauseContentName.CategorySelector => CurrentCategory.modeName.ToString(),
            PauseContentName.Back when parentPauseMenu.instantiatedModes.GetValueOrDefault(lastModeName) is { usesLevelDetail: true } =>
                "backSettings",
            PauseContentName.Back => parentPauseMenu.firstModeName == PauseModeName.MainMenuSettings ? "backMainMenu" : "backPauseMenu",
            PauseContentName.RestoreDefaultSettings when CurrentCategory.modeName == PauseModeName.AccessibilitySettings =>
                "restoreComfort",
            PauseContentName.WindowMovement when PauseMenuContentData.usesConsoleWindowMovement => "WindowMovementConsole",
            _ => entry.name.ToString(),
        };
        parentPauseMenu.UpdateLevelDetail(
            ZVString.Get("pauseMenu.levelDetail." + key),
            value,
            CurrentContentArrows is { isWaiting: true },
            CurrentContentData.confirmationKey
        );
    }

    /// <summary>The pointer selects a row before it changes its value.</summary>
    public void Point(PauseContentName name)
    {
        var i = CurrentCategory.rows.FindIndex(row => row.entry.name == name);
        if (i < 0 || i == currentIndex)
            return;
        changeIndexWithSound = false;
        isPointing = true;
        SelectDirectly(i);
        isPointing = false;
    }

    internal void Click(PauseContentName name)
    {
        changeIndexWithSound = false;
        isPointing = true;
        SelectFirstContentWithName(name);
        isPointing = false;
    }

    internal void FlashSelection()
    {
        selectedContentImage.color = selectedContentPressedColor;
        Tweens.Kill(selectedContentImage);
        selectedContentImage.TweenColor(
            selectedContentDefaultColor,
            SelectedContentAnimDuration,
            new() { ease = Ease.InQuad, unscaled = true }
        );
    }

    // Selecting

    private void Select(int value)
    {
        var before = currentIndex;
        var step = value - currentIndex;
        if (step is not (1 or -1))
            currentIndex = value;
        else
        {
            var rows = CurrentCategory.rows;
            do currentIndex = (currentIndex + step + rows.Count) % rows.Count;
            while (!rows[currentIndex].isShown);
        }
        AfterSelecting(before);
    }

    private void AfterSelecting(int before)
    {
        var left = CurrentCategory.rows[before];
        if (currentIndex != before && usesLevelDetail && left.arrows is { isWaiting: true, canChangeContentValue: true } unconfirmed)
        {
            if (keepsChoices)
                parentPauseMenu.StartRoutine(new PauseActions(this).Keep(left));
            else
                unconfirmed.Initialize(this, left.entry);
        }
        var row = CurrentCategory.rows[currentIndex];
        if (row.arrows is { canChangeContentValue: false } locked && currentIndex != before)
        {
            if (!locked.showedGlitchOnce)
                locked.ShowDisabledIcon();
            locked.showedGlitchOnce = true;
            locked.PlayGlitchAnimation();
        }
        PlayCursorSound();
        ShowSelection();
        if (!isPointing)
            Scroll();
        MoveSelectedContentRect(moveSelectorInstantly);
        PrepareDataToUpdateLevelDetail();
        if (currentIndex != before && parentPauseMenu.currentModeName == modeName && parentPauseMenu.showing)
            SayCurrentContent();
    }

    private void PlayCursorSound()
    {
        if (!changeIndexWithSound)
        {
            changeIndexWithSound = true;
            return;
        }
        var isTabs = CurrentContentData.name == PauseContentName.CategorySelector;
        if (isTabs)
            PlayCategorySFX(CurrentCategory.modeName);
        var last = CurrentCategory.rows.Count - 1;
        var semitones = isTabs || last == 0 ? TopSemitones : TopSemitones - SemitonesOfList * currentIndex / last;
        PauseMenu.PlaySound(MoveSnd, ZVUtils.PitchSemitonesToPercent(semitones));
    }

    /// <summary>Each tab has a note of its own.</summary>
    private static void PlayCategorySFX(PauseModeName categoryName)
    {
        var inEditor = currentSceneName == GC.SceneLevelEditor;
        var semitones = categoryName switch
        {
            PauseModeName.AccessibilitySettings => 1,
            PauseModeName.AudioSettings => -2,
            PauseModeName.AdvancedSettings => 6,
            PauseModeName.DefaultCategory => inEditor ? -9 : -6,
            PauseModeName.GameGeneralSettings => inEditor ? -6 : 0,
            _ => 0,
        };
        PauseMenu.PlaySound(CategorySnd, ZVUtils.PitchSemitonesToPercent(semitones));
    }

    /// <summary>The wheel may have moved the selected row out of sight. Who changes it with a key has to see it.</summary>
    private void BackIntoView()
    {
        var firstVisible = MathF.Round((1 - ListPosition) * (CurrentActiveContentsLength - VisibleRows));
        if (PlaceOf(currentIndex) - firstVisible is < 0 or >= VisibleRows)
            Scroll();
    }

    /// <summary>The list begins to move when the selection comes near its end.</summary>
    private void Scroll()
    {
        var shown = CurrentActiveContentsLength;
        var index = PlaceOf(currentIndex);
        var target = 1 - (float)(index - MinContentIndexToScroll) / (shown - 2 * MinContentIndexToScroll);
        if (index >= shown - MinContentIndexToScroll)
            target = 0;
        else if (index <= MinContentIndexToScroll)
            target = 1;
        // Whole rows, so that none is cut.
        var hidden = shown - VisibleRows;
        target = hidden > 0 ? 1 - MathF.Round((1 - target) * hidden) / hidden : 1;
        Tweens.Kill(scrollRect);
        if (moveSelectorInstantly || !gameObject.activeInHierarchy)
            scrollRect.verticalNormalizedPosition = target;
        else
            Tween.To(
                () => scrollRect.verticalNormalizedPosition,
                v => scrollRect.verticalNormalizedPosition = v,
                target,
                SelectedContentAnimDuration,
                new()
                {
                    ease = Ease.OutExpo,
                    unscaled = true,
                    target = scrollRect,
                }
            );
    }

    private void MoveSelectedContentRect(bool moveWithinOneFrame)
    {
        var y = CurrentCategory.rows[currentIndex].rect.anchoredY;
        Tweens.Kill(selectedContent);
        moveSelectorInstantly = false;
        if (moveWithinOneFrame || !gameObject.activeInHierarchy)
            selectedContent.anchoredY = y;
        else
            selectedContent.TweenAnchoredY(y, SelectedContentAnimDuration, new() { ease = Ease.OutExpo, unscaled = true });
    }

    /// <summary>Each list shows the place of a row without the hidden ones.</summary>
    private int PlaceOf(int index)
    {
        var place = 0;
        for (var i = 0; i < index; i++)
            if (CurrentCategory.rows[i].isShown)
                place++;
        return place;
    }

    private static void Slide(RectTransform what, float x, Action? then = null) =>
        what.TweenAnchoredX(
            x,
            ChangeModeAnimationDuration,
            new()
            {
                ease = Ease.OutExpo,
                unscaled = true,
                onComplete = then,
            }
        );

    // Narration

    private void SayCurrentContent()
    {
        if (skipNarration)
        {
            skipNarration = false;
            return;
        }
        var entry = CurrentContentData;
        if (entry.name == PauseContentName.CategorySelector)
        {
            Say(
                titleText.text,
                currentCategoryIndex + 1,
                categories.Count,
                ElementType.Tab,
                null,
                null,
                NarrationActionName.ToChangeHorizontal,
                NarrationActionName.ToNavigateVertical,
                NarrationActionName.ToGoBack
            );
            return;
        }
        var name = ZVString.Get("pauseMenu." + entry.name);
        // The row of tabs doesn't count.
        var tabs = modeData.useCategories ? 1 : 0;
        var place = PlaceOf(currentIndex) + 1 - tabs;
        var count = CurrentActiveContentsLength - tabs;
        if (CurrentContentArrows is not { } arrows)
        {
            Say(
                name,
                place,
                count,
                ElementType.Button,
                null,
                DescriptionOf(entry, ""),
                NarrationActionName.ToSelect,
                NarrationActionName.ToGoBack,
                NarrationActionName.ToNavigateVertical
            );
            return;
        }
        var value = parentPauseMenu.usingOptionDetail ? parentPauseMenu.detailValue.RemoveRichTextColorTags() : arrows.valueText.text;
        NarrationActionName[] actions =
        [
            NarrationActionName.ToChangeHorizontal,
            NarrationActionName.ToNavigateVertical,
            NarrationActionName.ToGoBack,
        ];
        if (arrows.isWaiting)
            actions = [NarrationActionName.ToConfirm, .. actions];
        Say(name, place, count, ElementType.Selection, value, DescriptionOf(entry, value), actions);

        static void Say(
            string speech,
            int index,
            int length,
            ElementType type,
            string? value,
            string? description,
            params NarrationActionName[] actions
        ) => Narration.Say(speech, NarrationCategory.Navigation, index, length, type, value, description, false, actions);
    }

    private string? DescriptionOf(PauseMenuContentData entry, string value)
    {
        if (!usesLevelDetail)
            return null;
        var description = parentPauseMenu.detailDescription.RemoveRichTextColorTags();
        if (parentPauseMenu.usingOptionDetail && value.Length > 0)
            description = description.Replace(value, "").Trim();
        return CurrentContentArrows is { isWaiting: true }
            ? $"{description} {ZVString.Get(CurrentContentData.confirmationKey)}"
            : description;
    }
}
