namespace Zomvara;

/// <summary>
/// The library's big wheel: which level each bed shows, where it stands, and how the wheel turns from level to level. The current level is
/// in the middle, next to the television.
/// </summary>
public sealed class LevelCarousel : ZVBase
{
    public enum ChangeManyLevelsOption
    {
        First,
        Last,
        NextPage,
        PreviousPage,
    }

    /// <summary>Up to this many levels stand on the wheel as they are. A longer list goes round.</summary>
    public const int FewLevelsLimit = 8;
    public const int MaxVisibleLevels = CustomLevelSyringe.Positions;
    public const int ChangeLevelPageQuantity = 6;

    /// <summary>While the player types a search, the beds stand in a column.</summary>
    public const float SearchModeLevelXPos = -31;

    private const float TimeToMoveLevel = 0.1f;
    private const float SecondsAStepInBurst = 0.04f;
    private const float SecondsToScrollFaster = 0.5f;
    private const float HiddenXPosOffset = 200;
    private const float FlyInSeconds = 0.8f;
    private const float FlyOutSeconds = 0.4f;
    private const float ShareEarlierForEachPlace = 0.2f;
    private const float Overshoot = 0.95f;
    private const int WheelFrames = 4;

    /// <summary>Icons of levels that were shown earlier are loaded again when the player comes back to them.</summary>
    private const int MaxIcons = 100;

    public List<CustomLevelSyringe> showableLevels = [];
    public List<CustomLevelSyringe> visibleLevels = [];
    public Scrollbar scrollbar = null!;
    public CanvasGroup scrollbarGroup = null!;
    public Image wheel = null!;

    private readonly Queue<CustomLevelData> levelsWithIcons = [];
    private IReadOnlyList<Sprite> wheelFrames = [];
    private IReadOnlyList<CustomLevelData> list = [];
    private int currentLevelIndex;
    private int wheelStep;
    private int levelsScrolled;
    private bool isChangingLevel;
    private bool pressingChangeLevelKey;
    private bool fadedLevels;
    private float fastScrollingTime;

    /// <summary>An arrow key is held, so the list runs and the beds save the work of getting dark.</summary>
    public bool scrollingFaster { get; private set; }

    /// <summary>The place of the current level in the list that is shown.</summary>
    public int CurrentLevelIndex
    {
        get => currentLevelIndex;
        set
        {
            CurrentLevel?.ToggleScrolling(scroll: false);
            currentLevelIndex = value;
            if (!cls.search.Searching)
                CurrentLevel?.ToggleScrolling(scroll: true);
            // The bar's own value counts from below.
            scrollbar.SetSilently(list.Count > 1 ? 1 - (float)value / (list.Count - 1) : 0);
        }
    }

    public CustomLevelSyringe? CurrentLevel => visibleLevels.Find(level => level.currentDataIndex == currentLevelIndex);

    public int Count => list.Count;
    private int MaxHalfLength => visibleLevels.Count / 2;

    // Laying out a list

    /// <summary>Shows a list with one of its levels in the middle.</summary>
    /// <param name="customDataIndex">An index outside of the list stands for the first level.</param>
    /// <param name="loadingLevelsData">The beds wait at the left, because the library is about to open.</param>
    public void ShowSyringes(IReadOnlyList<CustomLevelData> levelsData, int customDataIndex, bool loadingLevelsData)
    {
        CurrentLevel?.ToggleScrolling(scroll: false);
        list = levelsData;
        if (customDataIndex < 0 || customDataIndex >= list.Count)
            customDataIndex = 0;
        visibleLevels = showableLevels[..Math.Min(MaxVisibleLevels, list.Count)];
        for (var i = 0; i < showableLevels.Count; i++)
            showableLevels[i].gameObject.SetActive(i < visibleLevels.Count);
        currentLevelIndex = customDataIndex;
        var isFew = list.Count <= FewLevelsLimit;
        var data = isFew ? 0 : customDataIndex - MaxHalfLength;
        var position = CustomLevelSyringe.Middle - (isFew ? customDataIndex : MaxHalfLength);
        foreach (var syringe in visibleLevels)
        {
            syringe.currentPositionIndex = position;
            syringe.currentDataIndex = Around(data);
            syringe.UpdateInfo(list[syringe.currentDataIndex]);
            syringe.StopMove();
            Place(syringe, loadingLevelsData);
            data++;
            position = position == CustomLevelSyringe.Positions - 1 ? 0 : position + 1;
        }
        CurrentLevelIndex = customDataIndex;
        scrollbar.size = MathF.Max(1f / Math.Max(1, list.Count), Scrollbar.MinSize);
    }

    /// <summary>Shows a list, and which level is the current one.</summary>
    public void ShowSyringesWithIndex(IReadOnlyList<CustomLevelData> levelsData, int customDataIndex)
    {
        ShowSyringes(levelsData, customDataIndex, loadingLevelsData: false);
        foreach (var syringe in visibleLevels)
        {
            var isCurrent = syringe == CurrentLevel;
            syringe.PlayPlungerIdle(isCurrent);
            syringe.ToggleSyringeUsb(isCurrent, moveInstantly: false);
            syringe.FadeOverlay(isCurrent, animate: true);
        }
    }

    /// <summary>Keeps the icon with its level. Only the icons of the last levels stay in memory.</summary>
    public void KeepIcon(CustomLevelData level, Texture icon)
    {
        level.syringeIcon = icon;
        levelsWithIcons.Enqueue(level);
        if (levelsWithIcons.Count > MaxIcons)
            levelsWithIcons.Dequeue().syringeIcon = null;
    }

    // Keys

    /// <summary>Reads the keys that move through the list. Returns false if the player pressed none of them.</summary>
    public bool ReadKeys()
    {
        // Whoever taps faster than the wheel turns gets as many levels further as they have tapped.
        if (isChangingLevel && (ZVInput.upPress || ZVInput.downPress))
        {
            ZVInput.KeepMenuKeys();
            return true;
        }
        if (list.Count > 1 && !isChangingLevel)
        {
            var (up, down) = (ZVInput.upIsPressed, ZVInput.downIsPressed);
            if ((ZVInput.downPress && !up) || (scrollingFaster && down))
                return ChangeLevel(-1);
            if ((ZVInput.upPress && !down) || (scrollingFaster && up))
                return ChangeLevel(1);
            if (Engine.Input.mouseScroll.Y is not 0 and var turns)
                return ChangeLevel(turns > 0 ? 1 : -1);
        }
        if (list.Count > ChangeLevelPageQuantity && (ZVInput.leftPress || ZVInput.rightPress))
            return ChangeManyLevels(ZVInput.leftPress ? ChangeManyLevelsOption.PreviousPage : ChangeManyLevelsOption.NextPage);
        if (list.Count <= 1)
            return false;
        if (Engine.Input.GetKeyDown(Key.Home) && currentLevelIndex > 0)
            return ChangeManyLevels(ChangeManyLevelsOption.First);
        if (Engine.Input.GetKeyDown(Key.End) && currentLevelIndex < list.Count - 1)
            return ChangeManyLevels(ChangeManyLevelsOption.Last);
        return false;
    }

    /// <summary>Goes to a level drawn by lot.</summary>
    public void ShowRandomLevel() => JumpTo(RXRandom.Range(0, list.Count));

    /// <summary>Goes to the level of a bed that was clicked.</summary>
    public void Bring(CustomLevelSyringe bed)
    {
        var way = currentLevelIndex - bed.currentDataIndex;
        if (way is 1 or -1)
        {
            ChangeLevel(way);
            return;
        }
        JumpTo(bed.currentDataIndex);
        cls.CLSPlaySound(CurrentLevel is { isWrapped: true } ? "sndLibrarySelectWrapper" : "sndLibrarySelectSyringe");
    }

    /// <summary>Turns the wheel by one level. 1 leads to the previous level, and its bed comes from above; -1 to the next.</summary>
    public bool ChangeLevel(int direction)
    {
        if (isChangingLevel || list.Count == 0)
            return true;
        isChangingLevel = true;
        cls.feed.LeaveLevel();
        CurrentLevel?.ToggleSyringeUsb(showing: false, moveInstantly: false);
        if (levelsScrolled == 0)
            ToggleScrollbar(show: true, instant: false);

        var old = currentLevelIndex;
        CurrentLevelIndex = Around(old - direction);
        var isAroundTheEnd = currentLevelIndex != old - direction;
        var seconds = levelsScrolled++ == 0 ? TimeToMoveLevel : SecondsAStepInBurst;
        // When many beds run past, their edges flicker.
        var secondsToMove = Persistence.GetReducedFlash() ? 0 : seconds;
        if (list.Count <= FewLevelsLimit && isAroundTheEnd)
            TurnBack(direction, secondsToMove);
        else
            Turn(direction, secondsToMove);
        wheelStep += direction;
        wheel.sprite = wheelFrames[RXMath.Wrap(wheelStep, WheelFrames)];
        ShowCurrentByLight();
        pressingChangeLevelKey = true;
        cls.CLSPlaySound(
            CurrentLevel is { isWrapped: true } ? "sndLibrarySelectWrapper" : "sndLibrarySelectSyringe",
            pitch: ZVUtils.PitchSemitonesToPercent(direction)
        );
        cls.feed.NarrateCurrentLevel();
        Tween.Call(seconds, () => isChangingLevel = false, new() { unscaled = true, target = this });
        return true;
    }

    public bool ChangeManyLevels(ChangeManyLevelsOption option)
    {
        var last = list.Count - 1;
        if (option == ChangeManyLevelsOption.First && currentLevelIndex == last)
            return ChangeLevel(-1);
        if (option == ChangeManyLevelsOption.Last && currentLevelIndex == 0)
            return ChangeLevel(1);
        var (next, previous) = (currentLevelIndex + ChangeLevelPageQuantity, currentLevelIndex - ChangeLevelPageQuantity);
        JumpTo(
            option switch
            {
                ChangeManyLevelsOption.First => 0,
                ChangeManyLevelsOption.Last => last,
                ChangeManyLevelsOption.NextPage => next > last ? next - last : next,
                _ => previous < 0 ? previous + last : previous,
            }
        );
        ToggleScrollbar(show: true, instant: true);
        ToggleScrollbar(show: false, instant: false);
        return true;
    }

    /// <summary>Notices when the player has let go of the arrows, and when they have held them for long. Called in each frame.</summary>
    public void FollowScrolling()
    {
        var isHeld = ZVInput.upIsPressed || ZVInput.downIsPressed;
        if (levelsScrolled > 0 && !isHeld && !cls.SelectedLevel && list.Count > 1)
            EndScrolling();
        if (!pressingChangeLevelKey)
            return;
        if (!isHeld)
            scrollingFaster = false;
        else if (!isChangingLevel && !scrollingFaster && (fastScrollingTime += ZVTime.unscaledDeltaTime) >= SecondsToScrollFaster)
        {
            fastScrollingTime = 0;
            scrollingFaster = true;
        }
    }

    public void ToggleScrollbar(bool show, bool instant)
    {
        if (show)
            Tweens.Kill(scrollbarGroup);
        scrollbarGroup.TweenAlpha(
            show ? 1 : 0,
            instant ? 0 : 0.3f,
            new()
            {
                ease = show ? Ease.OutExpo : Ease.InExpo,
                delay = show ? 0 : 1,
                unscaled = true,
            }
        );
    }

    // Opening and closing the library, and typing a search

    /// <summary>Lets the beds fly in from the left, or out to it. The current one arrives last.</summary>
    public void Fly(bool flyIn)
    {
        CurrentLevel?.ToggleScrolling(flyIn);
        if (!flyIn)
        {
            Tweens.Kill(scrollbarGroup);
            scrollbarGroup.TweenAlpha(0, 0.2f, new() { ease = Ease.InExpo, unscaled = true });
        }
        wheel.rectTransform.TweenAnchoredX(flyIn ? 0 : BrowserScene.WheelXBesideWard, FlyInSeconds, BrowserTween.With(Ease.OutBack));
        foreach (var syringe in visibleLevels)
        {
            var seconds = flyIn ? FlyInSeconds : FlyOutSeconds;
            seconds -= seconds * ShareEarlierForEachPlace * PlacesFromCurrent(syringe.currentDataIndex);
            var x = syringe.GetPosition().X - (flyIn ? 0 : HiddenXPosOffset);
            syringe.StopMove();
            if (flyIn && syringe == CurrentLevel)
                Sequence.Play(
                    s =>
                    {
                        s.Interval(0.1f);
                        s.Append(syringe.rect.TweenAnchoredX(5.5f, 0.6f * seconds, new() { ease = Ease.OutQuad }));
                        s.Append(syringe.rect.TweenAnchoredX(x, 0.4f * seconds, new() { ease = Ease.InOutQuad }));
                    },
                    new() { unscaled = true, target = syringe.rect }
                );
            else
                syringe.rect.TweenAnchoredX(x, MathF.Max(0, seconds), BrowserTween.With(Ease.OutBack, Overshoot));
        }
    }

    /// <summary>Without beds, the wheel leaves too.</summary>
    public void HideWheel() => wheel.rectTransform.TweenAnchoredX(-HiddenXPosOffset, FlyOutSeconds, BrowserTween.With(Ease.InExpo));

    /// <summary>Lets the beds stand in a column while the player types, or on the wheel.</summary>
    public void ShowAsColumn(bool oneColumn, bool skipAnimations)
    {
        var current = CurrentLevel;
        foreach (var syringe in visibleLevels)
        {
            if (scnCLS.showedAnyLevel)
            {
                syringe.StopMove();
                syringe.rect.anchoredY = syringe.GetPosition().Y;
                syringe.rect.TweenAnchoredX(
                    oneColumn ? SearchModeLevelXPos : syringe.GetPosition().X,
                    skipAnimations ? 0 : 0.2f,
                    BrowserTween.With(Ease.OutBack)
                );
            }
            syringe.FadeOverlay(oneColumn || syringe == current, !skipAnimations);
            if (!oneColumn && syringe == current && cls.search.showingSearchContent)
            {
                syringe.ToggleLiquidPressing(pressing: false, deletedLevel: false);
                syringe.PlayPlungerIdle(play: true);
            }
            else
            {
                syringe.ToggleSyringeUsb(showing: false, skipAnimations);
                syringe.PlayPlungerIdle(play: false);
            }
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        wheelFrames = Resources.LoadSheet("Menus/browser/wheel").frames;
        for (var i = 0; i < MaxVisibleLevels; i++)
        {
            showableLevels.Add(CustomLevelSyringe.Make(transform, i));
            showableLevels[i].gameObject.SetActive(false);
        }
    }

    // Private steps

    private int Around(int index) => list.Count == 0 ? 0 : RXMath.Wrap(index, list.Count);

    private void Place(CustomLevelSyringe syringe, bool isWaiting)
    {
        var target = syringe.GetPosition();
        if (isWaiting)
            syringe.rect.anchoredPosition = target with { X = target.X - HiddenXPosOffset };
        else if (cls.search.Searching && scnCLS.showedAnyLevel)
            syringe.rect.TweenAnchoredPosition(target with { X = SearchModeLevelXPos }, TimeToMoveLevel, BrowserTween.With(Ease.OutExpo));
        else
            syringe.rect.TweenAnchoredPosition(target, TimeToMoveLevel, BrowserTween.With(Ease.OutBack, Overshoot));
    }

    private void JumpTo(int index)
    {
        cls.feed.Stop();
        ShowSyringesWithIndex(list, index);
        cls.feed.Restart(timeToUpdate: 0);
        cls.feed.NarrateCurrentLevel();
    }

    /// <summary>Each bed goes one place further. Whoever leaves the wheel comes back at its other end.</summary>
    private void Turn(int direction, float seconds)
    {
        // 9 and 10 levels leave places free at the ends, which can't be seen.
        var free = Math.Max(0, MaxVisibleLevels - list.Count);
        var isFew = list.Count <= FewLevelsLimit;
        var first = isFew ? 0 : free - (free + 1) / 2;
        var last = CustomLevelSyringe.Positions - 1 - (isFew ? 0 : (free + 1) / 2);
        foreach (var syringe in visibleLevels)
        {
            var position = syringe.currentPositionIndex + direction;
            // A short list may begin above the wheel.
            var isAbove = position < first && (!isFew || direction < 0);
            var isBelow = position > last && (!isFew || direction > 0);
            if (!isAbove && !isBelow)
            {
                syringe.currentPositionIndex = position;
                syringe.Move(direction, seconds);
                continue;
            }
            syringe.currentPositionIndex = isAbove ? position + last - first + 1 : position - (last - first + 1);
            if (list.Count >= MaxVisibleLevels)
            {
                syringe.currentDataIndex = Around(currentLevelIndex + (isAbove ? MaxHalfLength : -MaxHalfLength));
                syringe.UpdateInfo(list[syringe.currentDataIndex]);
            }
            syringe.Move(direction, -1);
        }
    }

    /// <summary>From one end of a short list to the other, all beds go back the whole way.</summary>
    private void TurnBack(int direction, float seconds)
    {
        foreach (var syringe in visibleLevels)
        {
            var position = syringe.currentPositionIndex - direction * (list.Count - 1);
            var isOutside = direction > 0 ? position < 0 : position >= CustomLevelSyringe.Positions;
            syringe.currentPositionIndex = isOutside ? position + direction * CustomLevelSyringe.Positions : position;
            syringe.Move(-direction, isOutside ? -1 : seconds);
        }
    }

    private void ShowCurrentByLight()
    {
        if (scrollingFaster && fadedLevels)
            return;
        foreach (var syringe in visibleLevels)
            syringe.FadeOverlay(scrollingFaster || syringe.currentDataIndex == currentLevelIndex, animate: true);
        fadedLevels = scrollingFaster;
    }

    private void EndScrolling()
    {
        levelsScrolled = 0;
        ToggleScrollbar(show: false, instant: false);
        if (!cls.search.Searching && !cls.hidingLevels)
        {
            cls.feed.Restart(LevelFeed.TimeToUpdateDetail);
            foreach (var syringe in visibleLevels)
            {
                var isCurrent = syringe == CurrentLevel;
                syringe.PlayPlungerIdle(isCurrent);
                if (fadedLevels)
                    syringe.FadeOverlay(isCurrent, animate: true);
            }
        }
        fadedLevels = false;
    }

    /// <summary>In a long list, the shorter way around counts.</summary>
    private int PlacesFromCurrent(int index)
    {
        var straight = Math.Abs(index - currentLevelIndex);
        return list.Count <= FewLevelsLimit ? straight : Math.Min(straight, list.Count - straight);
    }
}
