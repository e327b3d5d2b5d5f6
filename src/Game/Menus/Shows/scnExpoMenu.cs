/*
 * Lays five pages out on one stage and moves between them by panning. currentScene is the page in
 * charge: TransitionInto changes it, OnFrame passes input to the method that follows it, and
 * GoBack derives the way back from it. While isTransitioning is set, input is ignored. On the two
 * level pages the row holds the selection, and the plate, the focus and the walking Zir are
 * brought after it. OnFrameEnd separately lowers the volume when nobody presses a key.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// The menu at a stand, where visitors play one level after the other. It exists only in builds for shows, which have a data folder of their
/// own, because it erases what the last visitor left.
/// </summary>
public sealed partial class scnExpoMenu : ShowMenu
{
    private const float LowVolume = 0.3f;
    private const float FullVolume = 1;
    private const float VolumeSeconds = 0.3f;
    private const float IdleFadeSeconds = 1;
    private const float SecondsToIdle = 5;
    private const float PanSeconds = 0.5f;
    private const float LightSeconds = 0.5f;

    private const float BehindSelected = 20;

    public static readonly ShowEntry[] levels1p =
    [
        new(nameof(Level.OrientalInsomniac), "medium", Character.SamuraiBoss),
        new(nameof(Level.Boss2), "cups", Character.Barista),
        new(nameof(Level.VododiDuet), "hard", Character.Girl),
        new(nameof(Level.Diduza), "hard", Character.MrsRizodovoz),
        new(nameof(Level.InsomniacHard), "harder", Character.SamuraiBossAlt),
        new(ShowEntry.SleevePaint, "sleevePaint", Character.Rodney),
        new(ShowEntry.Op10No4, "easiest", Character.Owl),
        new(ShowEntry.ArtExercise, "easy", Character.Lune),
    ];

    /// <summary>
    /// Shares entries with levels1p by position, so a change of order there changes this list too.
    /// Static fields are initialised from top to bottom, so levels1p has to stay above.
    /// </summary>
    public static readonly ShowEntry[] levels2p =
    [
        levels1p[0],
        levels1p[1],
        levels1p[2],
        levels1p[3],
        new(ShowEntry.RozezoZideruzedori, "bonus", Character.Bodybuilder),
        new(ShowEntry.MyFutureGirlfriend, "bonus", Character.Boy),
        levels1p[5],
    ];

    /// <summary>A show has no time for these.</summary>
    private static readonly string[] hidden = [ShowEntry.Op10No4, ShowEntry.ArtExercise, ShowEntry.MyFutureGirlfriend];

    public static new scnExpoMenu? instance => scnBase.instance as scnExpoMenu;

    private readonly List<(LevelRow Row, WalkingSelectableCharacter Walker)> walkers = [];
    private ShowPage intro = null!;
    private ShowPage players = null!;
    private ShowPage onePlayer = null!;
    private ShowPage twoPlayer = null!;
    private ShowPage credits = null!;
    private ShowPage currentScene = null!;
    private LevelRow onePlayerRow = null!;
    private LevelRow twoPlayerRow = null!;
    private StagePlate onePlayerPlate = null!;
    private StagePlate twoPlayerPlate = null!;
    private TicketPair tickets = null!;
    private CreditsPages creditsPages = null!;
    private ZVIntroMenu introMenu = null!;
    private ExpoSettings settings = null!;
    /// <summary>
    /// The fade now running. A new one replaces it, so that two never pull the volume in different
    /// directions.
    /// </summary>
    private Tween? volumeFade;
    private double anyKeyTimestamp;
    private bool isIdle;

    protected override LevelRow developersRow => onePlayerRow;
    protected override bool findsLessons => true;

    /// <summary>The levels on the page that is shown, if there are any.</summary>
    private LevelRow? currentRow
    {
        // Null on the intro, players and credits pages. Other methods use that to tell whether a
        // page has levels.
        get
        {
            if (currentScene == onePlayer)
                return onePlayerRow;
            return currentScene == twoPlayer ? twoPlayerRow : null;
        }
    }

    internal static void Register()
    {
        if (BuildKind.IsShowFloor)
            Scenes.Register(
                GC.SceneExpoLevelSelect,
                static () =>
                {
                    var scene = MakeScene<scnExpoMenu>(GC.SceneExpoLevelSelect);
                    scene.settings = ExpoSettings.Make(MenuStage.MakeCanvas(scene, "Settings", order: 18).transform);
                }
            );
    }

    protected override void OnCreate()
    {
        // Visitors play in slot 0. GoToMainGame unlocks levels in another slot, so what is
        // unlocked there does not show up here.
        Persistence.currentSlotIndex = 0;
        base.OnCreate();
        currentLevelSelect = GC.SceneExpoLevelSelect;
        ZVC.booth = true;
    }

    protected override void OnStart()
    {
        base.OnStart();
        BoothTimer.instance.Run();
        // Comes before everything that touches the intro menu, the rows or currentScene, all of
        // which are made there.
        BuildPages();
        stage.FadeFrom(Color.black, LightSeconds);
        anyKeyTimestamp = Time.unscaledTime;
        conductor.SetBPM(82);
        PlayMusic();
        // Somebody may have come back from another scene of the lists.
        var isBack = lastSceneName is GC.SceneSleevePaint or GC.SceneZirDesktop;
        introMenu.logo.playSounds = !isBack;
        // A returning visitor lands at once on the list they left, told by twoPlayerMode, which
        // FollowLevels set on the way out. TransitionInto raises the volume in that case; a fresh
        // start is set low directly.
        if (isBack)
            TransitionInto(GC.twoPlayerMode ? twoPlayer : onePlayer, instant: true);
        else
            Audio.Volume = LowVolume;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Decided anew on every frame. Leave sets isTransitioning, so the switch that FadeOut
        // turned off is not turned on again here.
        introMenu.textSwitch.enabled = currentScene == intro && !isTransitioning;
        // ShowSettings is asked first, so that the settings appear and vanish with the key even
        // during a transition.
        if (ShowSettings() || isTransitioning)
            return;
        if (ZVInput.anyPlayerPress)
            PlayHammerSound(MixerPath.Interface);
        if (ZVInput.cancelPress)
            GoBack();
        scrVfxControl.CheckKeyComboForResolutionChange();
        // GoBack may just have changed currentScene. Without this second check the page being
        // entered would react to the presses of the same frame.
        if (isTransitioning)
            return;
        // The intro has no branch here, since its text switch reports choices to SelectOption by
        // itself.
        if (currentScene == credits)
            FollowCredits();
        else if (currentScene == players)
            FollowPlayers();
        else if (currentRow is { } row)
            FollowLevels(row);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (ZVInput.anyKeyDown)
        {
            anyKeyTimestamp = Time.unscaledTime;
            // Keys on the intro count as activity but do not raise the volume, so that page stays
            // quiet.
            if (currentScene != intro)
                FadeAudioListenerVolume(FullVolume, VolumeSeconds);
            // Cleared by any key, and set once after more than five seconds without one, so the
            // fade below is not started again on every frame. With the last key at 100 seconds, it
            // begins just after 105.
            isIdle = false;
        }
        else if (!isIdle && Time.unscaledTime - anyKeyTimestamp > SecondsToIdle)
        {
            isIdle = true;
            FadeAudioListenerVolume(LowVolume, IdleFadeSeconds);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Stopped first, because a running fade would write its own value over the full volume.
        volumeFade?.Kill();
        // The low volume is that of the waiting menu, and not of what comes after it.
        Audio.Volume = FullVolume;
    }

    public override void OnBeat()
    {
        base.OnBeat();
        introMenu.logo.OnBeat((int)conductor.currentBeat % 2 == 0);
    }

    public override void OnPreBar()
    {
        base.OnPreBar();
        if (scnMenu.SongStartsAgain(conductor.barNumber))
            PlayMusic();
    }

    /// <summary>Alone, the Watchman comes after the very first lesson.</summary>
    protected override string FirstPartOf(string level) =>
        level == nameof(Level.OrientalInsomniac) && !GC.twoPlayerMode ? nameof(Level.Intro) : base.FirstPartOf(level);

    private static void PlayMusic() => conductor.PlaySong(scnMenu.songName, ZVUtils.GetMixerGroup(Sounds));

    // The pages

    private void BuildPages()
    {
        const float width = MenuStage.Width;
        const float height = MenuStage.Height;
        intro = currentScene = stage.AddPage("Intro");
        // Neighbouring pages lie one whole stage width or height apart, so a step between them
        // pans along a single axis: players shares its x with the intro, the two level pages lie
        // to either side of players, and credits lies beside the intro.
        players = stage.AddPage("Players", 0, -height);
        onePlayer = stage.AddPage("OnePlayer", -width, -height);
        twoPlayer = stage.AddPage("TwoPlayer", width, -height);
        credits = stage.AddPage("Credits", -width);
        introMenu = ZVIntroMenu.Make(intro.words);
        // Needs the intro menu from the line above, whose tip it reads and whose switch it fills.
        FillOptions();
        tickets = new TicketPair(players);
        // The hidden ids leave six of the eight entries here and six of the seven in the list for
        // two.
        onePlayerRow = new LevelRow(onePlayer, "Level1P_", levels1p, static e => hidden.Contains(e.Id));
        twoPlayerRow = new LevelRow(twoPlayer, "Level2P_", levels2p, static e => hidden.Contains(e.Id));
        onePlayerPlate = StagePlate.Make(onePlayer.words, "LevelDescription1P");
        twoPlayerPlate = StagePlate.Make(twoPlayer.words, "LevelDescription2P");
        creditsPages = CreditsPages.Make(credits.words);
        AddWalker(onePlayer, onePlayerRow);
        AddWalker(twoPlayer, twoPlayerRow);
    }

    /// <summary>Zir looks over the shoulder of whoever is selected.</summary>
    private void AddWalker(ShowPage page, LevelRow row)
    {
        var walker = WalkingSelectableCharacter.Make(
            page.world,
            Character.Zir,
            zir =>
            {
                zir.walkDuration = PanSeconds;
                // Only people who are active become destinations, so the rows are built, with
                // their hidden entries, before the walkers. The object's name serves as the id
                // that Walk looks up.
                zir.dayDestinations =
                [
                    .. row
                        .people.Where(static p => p.gameObject.activeSelf)
                        .Select(static p => new WalkingSelectableCharacter.Destination
                        {
                            id = p.gameObject.name,
                            offset = new(BehindSelected, 3),
                        }),
                ];
            }
        );
        walker.person.SetOrder(ShowStage.People - 1);
        walker.person.shadow.color = ShowStage.ShadowColor;
        // Added before the first Walk, which finds the walker through this list.
        walkers.Add((row, walker));
        Walk(row, instant: true);
    }

    private void Walk(LevelRow row, bool instant)
    {
        // The row must have been given to AddWalker. If the selected person has no destination, or
        // the destination no place, Zir stays where he is.
        var walker = walkers.Find(w => w.Row == row).Walker;
        var destination = walker.dayDestinations.Find(d => d.id == row.person.gameObject.name);
        if (destination?.destEnt is not { } place)
            return;
        // The pages move, and the places with them.
        var now = row.person.transform.position;
        place.gamePosition = new Vector2(now.X, now.Y);
        walker.MoveCharacter(destination, instant);
    }

    /// <summary>Pans to another page.</summary>
    private void TransitionInto(ShowPage page, bool instant = false)
    {
        // A request during a running pan is dropped and not queued.
        if (isTransitioning)
            return;
        // Set before the rest, because currentRow, read further down for the selection and the
        // light, depends on it.
        currentScene = page;
        var seconds = instant ? 0 : PanSeconds;
        stage.PanTo(page.world.x, page.world.y, seconds, Ease.OutCubic);
        isTransitioning = true;
        // Unscaled time lets the pan end and input return even if the game's time is slowed or
        // stopped.
        Tween.Call(seconds, () => isTransitioning = false, new() { unscaled = true, target = this });
        FadeAudioListenerVolume(page == intro ? LowVolume : FullVolume, VolumeSeconds);
        if (currentRow is { } row)
        {
            // Each arrival at a list begins with its first entry, and Zir is placed there without
            // walking.
            row.selected = 0;
            ShowSelection(row);
            Walk(row, instant: true);
        }
        // The stage is lit only on pages with levels; the others have nobody to show.
        stage.FadeLight(currentRow is null ? 0 : 1, instant ? 0 : LightSeconds);
    }

    private void GoBack()
    {
        // From a list of levels back to the choice of players, from there or the credits to the
        // intro. On the intro, cancel can only close a list of languages.
        if (currentRow is not null)
            TransitionInto(players);
        else if (currentScene != intro)
            TransitionInto(intro);
        else
            LeaveLanguages();
    }

    private void FollowCredits()
    {
        // ShowNext returns false when no page is left, and the same press then leads back to the
        // intro.
        if (ZVInput.anyPlayerPress && !creditsPages.ShowNext())
            TransitionInto(intro);
    }

    private void FollowPlayers()
    {
        if (ZVInput.anyPlayerPress)
            TransitionInto(tickets.isForTwo ? twoPlayer : onePlayer);
        else if (ZVInput.leftPress || ZVInput.rightPress)
        {
            // With two tickets, left and right both mean the other one.
            tickets.Choose(!tickets.isForTwo);
            PlayCursorSound(Sounds);
        }
    }

    private void FollowLevels(LevelRow row)
    {
        if (ZVInput.anyPlayerPress)
        {
            // Set before the level is started, because FirstPartOf reads the mode to decide which
            // lesson comes first.
            GC.twoPlayerMode = currentScene == twoPlayer;
            GoToLevelTrigger(row.entry);
        }
        else if (ZVInput.leftPress || ZVInput.rightPress)
        {
            // Changes the selection first; the plate, the focus and Zir's walk all read the person
            // or entry it leads to.
            SelectNeighbour(row);
            ShowSelection(row);
            Walk(row, instant: false);
        }
    }

    private void ShowSelection(LevelRow row)
    {
        row.Paint();
        stage.focus = row.person.transform;
        (row == onePlayerRow ? onePlayerPlate : twoPlayerPlate).Show(row.entry.Text);
    }

    private void FadeAudioListenerVolume(float value, float duration) =>
        Tween.Replace(
            ref volumeFade,
            Tween.To(() => Audio.Volume, static v => Audio.Volume = v, value, duration, new() { unscaled = true })
        );

    /// <summary>Developers see the settings while they hold Tab.</summary>
    private bool ShowSettings()
    {
        var isShown = DebugSettings.instance.Debug && Engine.Input.GetKey(Key.Tab);
        settings.gameObject.SetActive(isShown);
        if (isShown)
            settings.Refresh();
        // True makes OnFrame stop, so the menu takes no input there while the settings are open.
        return isShown;
    }
}
