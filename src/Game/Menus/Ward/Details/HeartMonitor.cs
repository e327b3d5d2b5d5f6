/*
 * Shows a patient's level on a chart that slides in over the ward, and lets the player choose
 * players and speed before starting it. Make builds the chart once, hidden; Show fills it again
 * for each patient, and Hide slides it out. While it is visible, OnFrame sends the keys to Press,
 * Change and Step, and clicks reach the same methods through AddClicks. What these do depends on
 * currentSelected, the row that is chosen. The start and the closing by mouse are passed on to the
 * owner, while the number of players and the speed are left in static fields for the level.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// The patient's chart, which lies over the ward before a level starts: who it is, how it went, for how many players and at which speed.
/// </summary>
public sealed class HeartMonitor : ZVBase
{
    /// <summary>From top to bottom.</summary>
    public enum SelectorPosition
    {
        /// <summary>
        /// Step adds 1 or -1 to these values, so their order must stay the order of the rows. Start
        /// lies in the middle because it is the one row that is there for each level.
        /// </summary>
        GuestCredits,
        Start,
        Speed,
    }

    private const string Folder = "Menus/panel/";
    private const float Left = 174;
    private const float Top = 4;
    private const float ShowSeconds = 0.45f;
    /// <summary>
    /// Hiding takes 0.45 * 0.2 = 0.09 seconds.
    /// </summary>
    private const float HideShare = 0.2f;
    private const float Overshoot = 1.1f;

    // Places on the chart
    private const float PortraitSize = 50;
    private const float DescriptionWidth = 92;
    /// <summary>
    /// The description begins at 67. With this width it ends at 123, about where the picture of the
    /// rank begins, instead of running on to 159.
    /// </summary>
    private const float DescriptionWidthBesideRank = 56;
    private const float PressDepth = 1;
    private const int PenFramesABeat = 4;

    private const float CreditSeconds = 3;
    /// <summary>
    /// Part of the names of the start button's pictures, as is the next one. See StartPicture.
    /// </summary>
    private const string OnePlayer = "1P";
    private const string TwoPlayers = "2P";

    /// <summary>These levels have one speed.</summary>
    private static readonly Level[] withoutSpeeds = [Level.AthleteTherapy, Level.RozezoZideruzedori, Level.Montage, Level.Montage2];

    /// <summary>
    /// Is told to close the chart or to start the level, and gives the patient's quote. Without an
    /// owner these calls are skipped.
    /// </summary>
    public IDetailsOwner? owner;

    private RectTransform rectTransform = null!;
    private Text levelName = null!;
    private Text characterName = null!;
    private Text description = null!;
    private Text startWords = null!;
    private RawImage characterPortraitStatic = null!;
    private Image screen = null!;
    private Image crack = null!;
    private Image rankImage = null!;
    private Image star = null!;
    private Image papyrus = null!;
    private Image start = null!;

    /// <summary>Covers the whole screen behind the chart, for clicks that close it.</summary>
    private Image beside = null!;
    private Image leftArrow = null!;
    private Image rightArrow = null!;
    private SpeedRow speedRow = null!;

    /// <summary>Stands in the place of the speeds, which nobody can choose before the first try.</summary>
    private Text playersHint = null!;
    /// <summary>
    /// Set by ShowPaper, which Show calls before the chart becomes visible. OnFrame divides by
    /// their count, so the list must not be empty by then.
    /// </summary>
    private IReadOnlyList<Sprite> penFrames = [];

    private string levelToGo = "";
    /// <summary>
    /// True once the chart has slid in completely. Until then Press doesn't start the level,
    /// although the selection can already move.
    /// </summary>
    private bool canGoToLevel;
    private bool canChangePlayerMode;
    private SelectorPosition currentSelected = SelectorPosition.Start;
    private bool isSpeedOptionShown;
    private bool twoPlayerSelected;
    /// <summary>
    /// Length of one beat of the patient's heart, which sets the pace of the pen.
    /// </summary>
    private float beatSeconds = 1;

    // The names of the guests who worked on the level take turns with the level's own.
    private readonly List<GuestData> guests = [];
    private string title = "";
    /// <summary>
    /// 0 stands for the level's own title, and n for guests[n - 1]. So there is one entry more than
    /// there are guests.
    /// </summary>
    private int currentCredit;
    private float creditsTimer;

    /// <summary>
    /// What the player last chose in the ward. Levels for only one or two players, the library and the editor change
    /// <see cref="GC.twoPlayerMode"/>, but not this.
    /// </summary>
    public static bool preferTwoPlayerMode { get; internal set; }

    /// <summary>
    /// Turns false as soon as hiding begins, not when the chart has left the screen.
    /// </summary>
    public bool visible { get; private set; }
    /// <summary>
    /// Set by Press and cleared by the next Show. Hide leaves it set and reads it to decide whether
    /// the mode of the level is kept.
    /// </summary>
    public bool goingToLevel { get; private set; }
    public LevelSpeed CurrentLevelSpeedName => speedRow.speed;

    /// <summary>
    /// The number of players for the level on the chart. Setting it also changes the global mode
    /// and redraws the start button, but not preferTwoPlayerMode; ChangePlayers sets that itself.
    /// </summary>
    public bool TwoPlayerSelected
    {
        get => twoPlayerSelected;
        set
        {
            GC.twoPlayerMode = twoPlayerSelected = value;
            ShowStart();
        }
    }

    private static string PlayerModeNarration => ZVString.Get(GC.twoPlayerMode ? "narration.twoPlayerMode" : "narration.onePlayerMode");
    private string Title => ZVString.Get("narration.characterSelectedTitle").Replace("[playerMode]", PlayerModeNarration);

    internal static void ResetStatics() => preferTwoPlayerMode = false;

    public static HeartMonitor Make(Transform canvas) =>
        GameObject.Assemble(() =>
        {
            // Made before the chart, so that it lies behind it.
            var beside = MenuStage.Block(canvas, "Beside", Color.clear, 0, 0, MenuStage.Width, MenuStage.Height);
            var chart = MenuStage.Picture(canvas, "HeartMonitor", Picture("heartMonitor"), Left, MenuStage.Height);
            // A click on the chart itself stops here and doesn't reach the area behind it, which
            // would close the chart.
            chart.catchesPointer = true;
            return chart.gameObject.AddComponent<HeartMonitor>(m =>
            {
                // Must be set before Build, which puts a click on it and hides it.
                m.beside = beside;
                m.Build();
            });
        });

    /// <summary>Whoever has played a level to its end can choose its speed.</summary>
    public static bool OffersSpeeds(Level level) => Persistence.GetLevelRank(level).isNormalRank && !withoutSpeeds.Contains(level);

    /// <summary>Fills the chart for a patient's level and slides it in.</summary>
    public void Show(SelectableCharacter character, LevelSpeed speed, Difficulty difficulty, LevelPlayMode playMode)
    {
        var level = character.levels[difficulty];
        levelToGo = level.ToString();
        var rank = Persistence.GetLevelRank(level);
        // Comes before the patient, because it sets the width in which the description is then
        // written.
        ShowRank(rank);
        ShowPatient(level, difficulty == Difficulty.Hard ? character.portraitsHard : character.portraitsNormal, rank);
        ShowCredits(level);
        speedRow.Set(speed);
        isSpeedOptionShown = OffersSpeeds(level);
        speedRow.gameObject.SetActive(isSpeedOptionShown);
        // A patient with 120 beats a minute gives 0.5 seconds. The lower limit of 1 keeps a
        // missing rate of 0 from dividing by zero.
        beatSeconds = 60f / Math.Max(difficulty == Difficulty.Hard ? character.bpmHard : character.bpmNormal, 1);
        // Must come before ShowPaper, which recognises a boss by whether the crack is active. The
        // speed is set above for the same reason.
        crack.gameObject.SetActive(character.isBossLevel);
        ShowPaper();

        // Set before TwoPlayerSelected, whose setter redraws the start button and its arrows from
        // this value.
        canChangePlayerMode = playMode == LevelPlayMode.BothModes;
        playersHint.gameObject.SetActive(canChangePlayerMode && !isSpeedOptionShown);
        MenuWords.Set(playersHint, ZVString.Get("enum.LevelPlayMode.BothModes"));
        // If both modes are possible, the player's last choice counts. Otherwise the level
        // decides, and the choice is kept for later patients.
        TwoPlayerSelected = canChangePlayerMode ? preferTwoPlayerMode : playMode == LevelPlayMode.TwoPlayerOnly;
        currentSelected = SelectorPosition.Start;
        ShowSelection();

        // With leftPager the chart is mirrored: the gap of 174 units then lies at the right edge
        // of the screen instead of the left.
        rectTransform.anchoredX = character.leftPager ? MenuStage.Width - Left - rectTransform.width : Left;
        visible = true;
        goingToLevel = canGoToLevel = false;
        gameObject.SetActive(true);
        beside.gameObject.SetActive(true);
        // A slide out that is still running would otherwise switch the chart off at its end,
        // though it has just been opened again.
        Tweens.Kill(rectTransform);
        rectTransform.TweenAnchoredY(
            -Top,
            ShowSeconds,
            new()
            {
                ease = Ease.OutBack,
                overshoot = Overshoot,
                unscaled = true,
                onComplete = () => canGoToLevel = true,
            }
        );
        // Comes last, since it reads the names and the description from the texts filled above,
        // and the mode of play set with them.
        Narrate(character, level, rank);
    }

    /// <summary>
    /// Slides the chart out and then calls onComplete. If the chart is already hidden or on its way
    /// out, nothing happens and onComplete is not called.
    /// </summary>
    public void Hide(Action? onComplete = null)
    {
        if (!visible)
            return;
        // Show may have forced the mode of a single level. If the player leaves without starting,
        // the choice for the ward comes back; if the level starts, its mode must stay.
        if (!goingToLevel)
            GC.twoPlayerMode = preferTwoPlayerMode;
        // Cleared at once, so that keys and clicks are ignored while the chart slides out.
        visible = canGoToLevel = canChangePlayerMode = false;
        beside.gameObject.SetActive(false);
        Tweens.Kill(rectTransform);
        rectTransform.TweenAnchoredY(
            -MenuStage.Height,
            ShowSeconds * HideShare,
            new()
            {
                ease = Ease.InQuad,
                unscaled = true,
                onComplete = () =>
                {
                    gameObject.SetActive(false);
                    onComplete?.Invoke();
                },
            }
        );
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!visible)
            return;
        // Four pictures a beat, repeated from the start. With beats of 0.5 seconds, the time 1.3
        // gives 1.3 / 0.5 * 4 = 10.4, so picture 10, wrapped round by the number of pictures.
        screen.sprite = penFrames[(int)(Time.unscaledTime / beatSeconds * PenFramesABeat) % penFrames.Count];
        creditsTimer -= Time.deltaTime;
        // The names change by themselves only while their row isn't selected; there the player
        // turns them. The timer runs on meanwhile, so after a long stay the next name comes as
        // soon as the row is left.
        if (creditsTimer <= 0 && currentSelected != SelectorPosition.GuestCredits)
            ScrollCredits(1);
        // The pen and the names go on moving during the start of the level, but no more input is
        // taken.
        if (goingToLevel)
            return;
        // Only one action is taken in a frame: confirming goes before left and right, and these
        // before up and down.
        if (ZVInput.confirmPress)
            Press();
        else if (ZVInput.leftPress || ZVInput.rightPress)
            Change(ZVInput.leftPress ? -1 : 1);
        else if (ZVInput.upPress || ZVInput.downPress)
            Step(ZVInput.upPress ? -1 : 1);
    }

    private static Sprite Picture(string name) => Resources.LoadSprite($"{Folder}{name}/0");

    private static void Sound(string name, float pan = 0) => PlaySound(name, 1, ZVUtils.GetMixerGroup(MixerPath.StoryLevelSelect), 1, pan);

    private void Build()
    {
        rectTransform = (RectTransform)transform;
        // Other places change the mode without changing the player's choice, so the ward takes up
        // that choice again here.
        GC.twoPlayerMode = preferTwoPlayerMode;
        // Stains of the paper lie under everything else.
        crack = MenuStage.Picture(transform, "Crack", Picture("screenCrackImage"), 0, 0);
        levelName = MenuWords.Make(transform, "LevelName", 10, 19, 148, Theme.Ink);
        var frame = RectTransform.Make("Portrait", transform).Put(TextAnchor.UpperLeft, 11, -36, PortraitSize, PortraitSize);
        characterPortraitStatic = RawImage.Make(frame, "Picture");
        characterPortraitStatic.rectTransform.Fill();
        characterName = MenuWords.Make(transform, "CharacterName", 0, 0, 0, Theme.Red);
        description = MenuWords.Make(transform, "Description", 67, 50, DescriptionWidth, Theme.Ink, TextAnchor.UpperLeft, height: 39);
        screen = MenuStage.Picture(transform, "Screen", Picture("screen"), 8, 92);
        start = MenuStage.Picture(transform, "Start", Picture("startBackground1P_selected"), 10, 122);
        startWords = MenuWords.Make(start.transform, "Words", 14, 6, 86, Theme.Ink);
        leftArrow = Arrow("arrow_left", 1);
        rightArrow = Arrow("arrow_right", 129);
        speedRow = SpeedRow.Make(transform);
        playersHint = MenuWords.Make(transform, "Players", 14, SpeedRow.Y, 140, Theme.Ink);
        // Has no picture until ShowRank finds a rank to show.
        rankImage = MenuStage.Picture(transform, "Rank", null, 122, 56);
        rankImage.rectTransform.sizeDelta = new Vector2(40, 40);
        star = MenuStage.Picture(transform, "Star", Picture("star"), 150, 84);
        papyrus = MenuStage.Picture(transform, "Papyrus", Picture("papyrus"), 108, 84);
        // Needs the start button, its arrows and the row of speeds, so it follows them.
        AddClicks();
        // Both stay off until Show switches them on.
        beside.gameObject.SetActive(false);
        gameObject.SetActive(false);

        Image Arrow(string name, float x) => MenuStage.Picture(start.transform, name, Resources.LoadSprite($"Menus/ward/{name}/0"), x, 2);
    }

    /// <summary>The mouse can do what the keys do.</summary>
    private void AddClicks()
    {
        OnClick(beside, () => owner?.CloseDetails());
        OnClick(start, () => Use(SelectorPosition.Start, Press));
        OnClick(leftArrow, () => Use(SelectorPosition.Start, () => Change(-1)));
        OnClick(rightArrow, () => Use(SelectorPosition.Start, () => Change(1)));
        var row = (RectTransform)speedRow.transform;
        // Two clear areas cover the row: a click on its left half makes the level slower, one on
        // its right half faster.
        var half = row.width / 2;
        OnClick(MenuStage.Block(row, "Slower", Color.clear, 0, 0, half, row.height), () => Use(SelectorPosition.Speed, () => Change(-1)));
        OnClick(MenuStage.Block(row, "Faster", Color.clear, half, 0, half, row.height), () => Use(SelectorPosition.Speed, () => Change(1)));

        void OnClick(Image place, Action act)
        {
            place.catchesPointer = true;
            place.gameObject.AddComponent<MenuTarget>(target =>
                target.onClick = () =>
                {
                    // The same conditions that OnFrame sets for the keys.
                    if (visible && !goingToLevel)
                        act();
                }
            );
        }

        // Selects the row that was clicked before acting, because Press and Change go by
        // currentSelected. A row that is already selected is not selected again, which would
        // repeat its sound and narration.
        void Use(SelectorPosition position, Action act)
        {
            if (currentSelected != position)
                Select(position);
            act();
        }
    }

    private void ShowPatient(Level level, Character[] portraits, Rank rank)
    {
        var key = "levelSelect." + level;
        // The title has to fit one line here, also when it takes turns with the guests, so its
        // line breaks become spaces.
        title = ZVString.Get(key).Replace('\n', ' ');
        MenuWords.Set(levelName, title);
        ShowNames(string.Join(", ", portraits.Select(static c => CharacterNames.ShortOf(c))));
        // There is one text for before and one for after passing the level. If the words don't
        // exist, the description stays empty.
        var text = ZVString.GetWithCheck(key + (rank.passed ? ".passed" : ".notPassed"), out var exists);
        MenuWords.Set(description, exists ? text.Replace("[bestScore]", $"{Persistence.GetLevelScore(level)}") : "", bold: false);
        var person = MenuStage.Person("Characters/" + portraits.FirstOrDefault(Character.None));
        characterPortraitStatic.picture = person.texture;
        // The middle of the person's frame
        var inset = (MenuStage.PersonWidth - PortraitSize) / 2;
        // The part of the texture to show, in shares of its size. Pixels count from the top and
        // these shares from the bottom, hence the 1 minus. For a person at y = 0 in a texture 200
        // high, the lower edge is 1 - 52 / 200 = 0.74 and the height 0.25, which leaves 2 pixels
        // free at the top.
        characterPortraitStatic.uvRect = new Rect(
            (person.x + inset) / person.texture.width,
            1 - (person.y + 2 + PortraitSize) / person.texture.height,
            PortraitSize / person.texture.width,
            PortraitSize / person.texture.height
        );
    }

    /// <summary>The name stands beside the portrait. Long names, like those of a couple, have the whole line below the title.</summary>
    private void ShowNames(string names)
    {
        // The chart is used for one patient after another, so the place beside the portrait is
        // restored first. A long name before may have left the text in the wide line.
        Put(TextAnchor.MiddleLeft, 67, 36, 94);
        if (MenuWords.Set(characterName, names))
            return;
        Put(TextAnchor.MiddleCenter, 8, 34, 152);
        // Set again because the width has changed since the first attempt.
        MenuWords.Set(characterName, names);

        void Put(TextAnchor alignment, float x, float y, float width)
        {
            characterName.alignment = alignment;
            MenuWords.Put(characterName, x, y, width);
        }
    }

    private void ShowRank(Rank rank)
    {
        var isShown = rank.isNormalRank;
        rankImage.gameObject.SetActive(isShown);
        if (isShown)
            rankImage.sprite = Picture("rank_" + rank.pictureName);
        // The star and the papyrus need a normal rank as well, so neither is seen without the
        // picture of the rank.
        star.gameObject.SetActive(isShown && rank.unlocksNightShift);
        papyrus.gameObject.SetActive(isShown && rank.perfected);
        // Set in both cases, since the patient before may have left the other width.
        description.rectTransform.sizeDelta = description.rectTransform.sizeDelta with
        {
            X = isShown ? DescriptionWidthBesideRank : DescriptionWidth,
        };
    }

    private void ShowCredits(Level level)
    {
        // Levels without metadata, or without guests in it, leave the list empty. Then Step
        // doesn't offer the row of the credits. Empty places between guests are passed over.
        guests.Clear();
        if (GC.levelMetadata.GetValueOrDefault(level) is { } data)
            foreach (var guest in (ReadOnlySpan<GuestData?>)[data.guest1, data.guest2, data.guest3, data.guest4])
                if (guest is not null)
                    guests.Add(guest);
        currentCredit = 0;
        // 0.9 seconds: the chart slides in during the first half, and the title stands still for
        // the second before the first guest follows.
        creditsTimer = ShowSeconds * 2;
    }

    /// <summary>
    /// Confirms the selected row. The credits open the link of the guest shown, if there is one;
    /// Start begins the level once the chart has arrived; on the speeds nothing happens.
    /// </summary>
    private void Press()
    {
        if (currentSelected == SelectorPosition.GuestCredits)
        {
            if (CreditLink is { } link)
                App.OpenAddress(link);
            return;
        }
        if (currentSelected != SelectorPosition.Start || !canGoToLevel)
            return;
        // Set before the owner is called. If the owner hides the chart in answer, Hide then keeps
        // the level's mode, and a second press has no effect.
        goingToLevel = true;
        scnGame.levelSpeed = speedRow.factor;
        start.sprite = StartPicture("pressed");
        // The button looks pressed for a tenth of a second, in unscaled time.
        Tween.Call(0.1f, () => start.sprite = StartPicture("selected"), new() { unscaled = true, target = this });
        owner?.GoToLevel(levelToGo);
    }

    /// <summary>
    /// Left is -1 and right is 1. On Start nothing changes if the level allows only one mode.
    /// </summary>
    private void Change(int direction)
    {
        switch (currentSelected)
        {
            case SelectorPosition.GuestCredits:
                ScrollCredits(direction);
                NarrateCredit();
                break;
            case SelectorPosition.Start when canChangePlayerMode:
                ChangePlayers(direction);
                break;
            case SelectorPosition.Speed:
                ChangeSpeed(direction);
                break;
        }
    }

    private void ChangePlayers(int direction)
    {
        // There are only two modes, so both directions switch to the other one. The direction only
        // decides which arrow moves.
        TwoPlayerSelected = preferTwoPlayerMode = !TwoPlayerSelected;
        if (TwoPlayerSelected)
        {
            Sound("sndTwoPlayersActivateR", GC.PanP1);
            Sound("sndTwoPlayersActivateL", GC.PanP2);
        }
        else
            Sound("sndTwoPlayersDeactivate");
        Sound("sndPagerValue");
        Nudge(direction < 0 ? leftArrow : rightArrow, direction);
        Narration.Say(PlayerModeNarration, NarrationCategory.Navigation, actions: Actions());
    }

    private static void Nudge(Image arrow, int direction)
    {
        var rest = MathF.Round(arrow.rectTransform.anchoredX);
        Tweens.Complete(arrow.rectTransform);
        // The two loops go 2 units out and back again, 0.09 seconds each way.
        arrow.rectTransform.TweenAnchoredX(
            rest + 2 * direction,
            0.09f,
            new()
            {
                ease = Ease.OutQuad,
                unscaled = true,
                loops = 2,
                loop = LoopKind.Yoyo,
            }
        );
    }

    private void ChangeSpeed(int direction)
    {
        // False means that the row can't go further in this direction. Then only the sound of the
        // border is played and the paper stays.
        if (!speedRow.Change(direction))
        {
            Sound("sndPagerCursorBorder");
            return;
        }
        ShowPaper();
        // The normal speed has no sound of its own, only that of a changed value.
        if (speedRow.speed != LevelSpeed.Normal)
            Sound("sndLevelDetailsSpeed" + speedRow.speed);
        Sound("sndPagerValue");
        Narration.Say(
            ZVString.Get("narration." + speedRow.speed),
            NarrationCategory.Navigation,
            actions: [NarrationActionName.ToChangeValue, NarrationActionName.ForStartButtonUp, NarrationActionName.ToClose]
        );
    }

    /// <summary>The paper under the pen is cold or hot like the speed.</summary>
    private void ShowPaper()
    {
        // A boss at normal speed gets "screen_boss". Other speeds add an underscore and their name
        // in small letters.
        var paper = crack.gameObject.activeSelf ? "screen_boss" : "screen";
        if (speedRow.speed != LevelSpeed.Normal)
            paper += "_" + speedRow.speed.ToString().ToLowerInvariant();
        penFrames = Resources.LoadSheet(Folder + paper).frames;
    }

    private void Step(int step)
    {
        // The rows at both ends exist only for some levels. Without guests and speeds, first and
        // last are both Start, and each step ends at the border.
        var first = guests.Count > 0 ? SelectorPosition.GuestCredits : SelectorPosition.Start;
        var last = isSpeedOptionShown ? SelectorPosition.Speed : SelectorPosition.Start;
        var next = currentSelected + step;
        if (next < first || next > last)
        {
            Sound("sndPagerCursorBorder");
            return;
        }
        Select(next);
    }

    /// <summary>
    /// Doesn't check whether the row exists. Step keeps to the range, and clicks come only from
    /// areas that are shown.
    /// </summary>
    private void Select(SelectorPosition next)
    {
        currentSelected = next;
        Sound("sndPagerCursorMove");
        ShowSelection();
        switch (next)
        {
            case SelectorPosition.GuestCredits:
                // The title is one of the entries, so the list is one longer than the number of
                // guests.
                Narration.Set(ZVString.Get("narration.levelGuestCredits"), ElementType.HorizontalList, guests.Count + 1);
                NarrateCredit();
                break;
            case SelectorPosition.Speed:
                Narration.Say(
                    ZVString.Get("narration.levelSpeedSlider").Replace("[speed]", ZVString.Get("narration." + speedRow.speed)),
                    NarrationCategory.Navigation,
                    actions: [NarrationActionName.ToChangeValue, NarrationActionName.ForStartButtonUp, NarrationActionName.ToClose]
                );
                break;
            default:
                Narration.Say(Title, NarrationCategory.Navigation, actions: Actions());
                break;
        }
    }

    /// <summary>
    /// Redraws the marks of all three rows from currentSelected. It makes no sound, so Show can use
    /// it too.
    /// </summary>
    private void ShowSelection()
    {
        speedRow.Select(currentSelected == SelectorPosition.Speed);
        levelName.color = currentSelected == SelectorPosition.GuestCredits ? Theme.Red : Theme.Ink;
        ShowStart();
    }

    private void ShowStart()
    {
        var isSelected = currentSelected == SelectorPosition.Start;
        start.sprite = StartPicture(isSelected ? "selected" : "idle");
        // The words follow the picture of the button: at -3 while it is selected and one unit
        // lower, at -4, while it is idle.
        startWords.rectTransform.anchoredY = -3 - (isSelected ? 0 : PressDepth);
        MenuWords.Set(startWords, ZVString.Get("common.startLevelButton"));
        // The arrows are seen only where left and right would change something.
        leftArrow.gameObject.SetActive(canChangePlayerMode && isSelected);
        rightArrow.gameObject.SetActive(canChangePlayerMode && isSelected);
    }

    /// <summary>
    /// Joins the mode and the state to a name such as "startBackground2P_idle". The mode comes from
    /// the field, so it must be set before the picture is chosen.
    /// </summary>
    private Sprite StartPicture(string state) => Picture($"startBackground{(twoPlayerSelected ? TwoPlayers : OnePlayer)}_{state}");

    private void ScrollCredits(int direction)
    {
        // Set even if there are no guests, so OnFrame asks again only after 3 seconds and not in
        // each frame.
        creditsTimer = CreditSeconds;
        if (guests.Count == 0)
            return;
        // Goes round in both directions. The added length keeps the sum from being negative, for
        // which % would give a negative index. With 2 guests, a step left from 0 gives (0 - 1 + 3)
        // % 3 = 2, and a step right from 2 gives 6 % 3 = 0.
        currentCredit = (currentCredit + direction + guests.Count + 1) % (guests.Count + 1);
        MenuWords.Set(levelName, CreditText());
    }

    private string CreditText() =>
        currentCredit == 0 ? title : $"{ZVString.Get("enum.GuestType." + guests[currentCredit - 1].type)} {guests[currentCredit - 1].name}";

    /// <summary>The web address of the guest whose name is shown.</summary>
    private string? CreditLink => currentCredit > 0 && guests[currentCredit - 1].link is { Length: > 0 } link ? link : null;

    private void NarrateCredit()
    {
        // Confirming is announced only for guests with a link, because Press does nothing for the
        // others.
        var hasLink = CreditLink is not null;
        NarrationActionName[] actions =
        [
            NarrationActionName.ToChangeValue,
            NarrationActionName.ForStartButtonDown,
            NarrationActionName.ToClose,
        ];
        Narration.Say(
            CreditText(),
            NarrationCategory.Navigation,
            -1,
            -1,
            hasLink ? ElementType.Link : ElementType.None,
            actions: hasLink ? [NarrationActionName.ToConfirm, .. actions] : actions
        );
    }

    /// <summary>
    /// The rows of speeds and guests are named only if Step can reach them for this level.
    /// </summary>
    private NarrationActionName[] Actions()
    {
        List<NarrationActionName> actions = [NarrationActionName.ToStart, NarrationActionName.ToChangePlayerMode];
        if (isSpeedOptionShown)
            actions.Add(NarrationActionName.ForLevelSpeedSlider);
        if (guests.Count > 0)
            actions.Add(NarrationActionName.ForGuestCredits);
        actions.Add(NarrationActionName.ToClose);
        return [.. actions];
    }

    private void Narrate(SelectableCharacter character, Level level, Rank rank)
    {
        // Counts the rows that Step can reach: 1 to 3, with Start among them.
        var rows = 1 + (isSpeedOptionShown ? 1 : 0) + (guests.Count > 0 ? 1 : 0);
        Narration.Set(ZVString.Get("narration.patientDetailsScreen"), ElementType.VerticalMenu, rows);
        var about = ZVString
            .Get("narration.characterSelectedDescription")
            .Replace("[characterName]", characterName.text)
            .Replace("[description]", description.text);
        // The quote is added after a long pause, and only if there is one. It is given to the
        // first person: ShowPatient joins names with commas, so the part before the first comma is
        // taken.
        if (owner?.QuoteOf(level) is { Length: > 0 } quote)
            about =
                Narration.AddPause(about, Narration.LongPause)
                + ZVString
                    .Get("narration.characterSelectedQuote")
                    .Replace("[firstCharacterName]", characterName.text.Split(',')[0])
                    .Replace("[patientQuote]", quote);
        Narration.Say(Title, NarrationCategory.Navigation, -1, -1, ElementType.None, null, about, actions: Actions());
    }
}
