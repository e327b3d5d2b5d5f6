namespace Zomvara;

/// <summary>
/// The Watchman is awake again, and the Fox of his dreams has come to fetch him. The Fox stops the game, winds back the picture, sends
/// messages, takes the eighth beat away and moves the press, each time with an apology.
/// </summary>
public sealed class Level_InsomniacHard : LevelBase
{
    private const string Story = "diaInsomniacHard";
    private const string Song = "sndOrientalInsomniacHardRep";
    private const int BossRow = 1;
    private const int ShadowRow = 2;

    // Bars
    private const int FightBar = 4;
    private const int FirstTalkBar = 20;
    private const int SecondRoundBar = 24;
    private const int DarkBar = 29;
    private const int HeartBar = 31;
    private const int SevensBar = 41;
    private const int ZoomBar = 49;
    private const int LastTalkBar = 66;
    private const int MovingBar = 166;
    private const int EndBar = 182;

    /// <summary>The bar before the last part. The numbers after it are left out.</summary>
    private const int LastOfSevens = 69;

    /// <summary>In the last part a pattern begins every so many beats, whatever the bar.</summary>
    private const float BeatsPerPattern = 3.5f;

    private const int Patterns = 19;
    private const int BeatsPerBar = 4;

    private const float BeatVolume = 0.25f;
    private const int HitsOfFirstPart = 25;
    private const int HitsOfSevens = 29;
    private const int HitsOfLastPart = 19;
    private const int LivesAfterTalk = 3;

    /// <summary>One player's hand reaches into the middle, two hands leave it free.</summary>
    private const float BesideHand = 56;
    private const int TryWithOtherTalk = 5;

    // The Fox stands in the grass: hidden, up to his eyes, and whole
    private const int FoxHidden = -40;
    private const int FoxPeeping = 0;
    private const int FoxWhole = 22;
    private const float FoxSeconds = 0.2f;
    private const int FoxX = 116;
    private const int FoxOrder = 14;
    private const int RiseInTalks = 18;
    private const float TalkRiseSeconds = 0.4f;
    private const int WarningBudget = 32;
    private const int InFrontOfResults = 15;

    private static readonly StutterNote[] blinks = [new(1.75f, 1, 0.25f), new(2.25f, 1, 0.25f)];

    private static readonly Dictionary<int, StutterNote[]> stutters = new()
    {
        [7] = [new(1, 1, 1 / 6f, 3), new(3, 3, 0.25f, 2)],
        [8] = [new(2.5f, 2.5f, 1 / 6f, 3), new(3, 3, 0.125f, 8)],
        [9] = [new(1, 1, 0.25f, 4), new(3.75f, 3, 0.25f)],
        [10] = [new(1, 1, 0.25f, 4), new(2, 2, 0.25f, 4), new(3, 3, 0.25f, 4)],
        [11] = [new(2, 2, 0.25f, 4), new(3, 3, 1 / 6f, 6)],
        [12] = [new(1, 1, 0.25f, 4)],
        [13] = blinks,
        [14] = blinks,
        [15] = blinks,
        [16] = [new(1, 1, 0.125f, 3), new(2.5f, 2.5f, 0.125f, 4)],
        [17] = [new(1.5f, 1.5f, 1, 2)],
        [18] = [new(0, 0, 0.75f, 2), new(1, 1, 0.75f, 2), new(2.5f, 2.5f, 0.125f, 4)],
        [19] = [new(0, 0, 0.75f, 2), new(1, 1, 0.75f, 2), new(3, 3, 0.25f, 4)],
        [24] = StutterNote.Flutter,
        [25] = [new(3, 3, 0.25f, 4, Stack: true)],
        [27] = [new(1, 1, 0.125f, 4), new(2.5f, 2.5f, 0.125f, 4), new(3.5f, 0, 3.5f, Speed: -7)],
        [28] = [new(1, 1, 0.125f, 4), new(2.5f, 2.5f, 0.125f, 4)],
        [166] = [new(1, 1, 0.25f, 4)],
        [167] = StutterNote.HiccupOne,
        [168] = StutterNote.HiccupTwo,
        [169] = StutterNote.Nod,
        [170] = [new(3, 3, 0.25f, 4)],
        [171] = StutterNote.Drift,
        [172] = StutterNote.Chop,
        [173] = [new(2, 2, 0.25f, 4), new(3, 3, 0.25f, 2)],
        [174] = StutterNote.Blink,
        [175] = StutterNote.Blink,
        [177] = StutterNote.Blink,
        [178] = StutterNote.Blink,
        [179] = StutterNote.Burst,
    };

    /// <summary>The Fox has stopped the game since this level was entered. From then on the song begins with the fight.</summary>
    public static bool hasGlitched;

    /// <summary>How often the level began since the game started.</summary>
    public static int numberOfTries;

    private readonly BarTable bars = new();
    private readonly Pagoda pagoda = new();
    private readonly bool hasGlitchedBefore = hasGlitched;
    private Background mSkyBackground = null!;

    /// <summary>The Fox sits beside the Watchman, who sleeps at last.</summary>
    private Background foxWatch = null!;
    private Background mDayBackground = null!;
    private Background mGreenTrees = null!;
    private Background mStars = null!;
    private Background mNightBackground = null!;
    private Background mPagoda = null!;
    private Background mPagodaLights = null!;
    private Background mBat = null!;
    private Background mCat = null!;
    private Background mPetals = null!;
    private scrStutter stutter = null!;
    private Filter vhs = null!;
    private Filter vhsRewind = null!;
    private scrVolumeTracker matrixVolTracker = null!;
    private ZVBossStageText mBossStageText = null!;
    private HPBarController hpController = null!;
    private scrChar fox = null!;

    /// <summary>Where the lamp finds the Watchman's heart.</summary>
    private float heartCenter;

    /// <summary>At exactly 0 there are no more warnings. It can pass below.</summary>
    private int LowHealthBeepCounter;
    private bool narratedLowHealth;

    /// <summary>The counted beats fill the floor: in the middle of the picture they would cover the row. Two rows leave less of it.</summary>
    private static (float BelowMiddle, int Size) count => GC.twoPlayerMode ? (74, 40) : (68, 56);

    private bool wasPerfect => numMistakes == 0 && game.GetPassedLevelWithoutCheckpoints;

    private static AudioGroup? cutsceneGroup => ZVUtils.GetMixerGroup("LevelCutscene");

    internal static new void ResetStatics()
    {
        hasGlitched = false;
        numberOfTries = 0;
    }

    public override SpeakerPlace? PlaceOf(Character speaker) =>
        speaker switch
        {
            Character.SamuraiBoss when foxWatch.visible => new(0.27f),
            Character.SamuraiBossAlt when foxWatch.visible => new(0.75f),
            // While the light is on his heart, the Watchman's face is in the dark.
            _ when conductor.barNumber is >= HeartBar and < SevensBar => null,
            _ => base.PlaceOf(speaker) ?? SpeakerPlaces.Of(speaker, fox),
        };

    public override void Init()
    {
        multiroom = true;
        songsUsed = [Song];
        mBossStageText = LoadLevelAsset<ZVBossStageText>();
        mBossStageText.SetColor(Color.black);
        mBossStageText.glitchMode = true;
        mBossStageText.gameObject.SetActive(!hasGlitchedBefore);
        mBossStageText.transform.localPosition = new(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 20);
        heartExplodeType = HeartExplodeType.Instant;
        glitchObstructionOnGameOverExit = true;
        hpController = game.hpController;
        hpController.Show(false, 0);
        hpController.bossHP.SetMaxHP(GC.twoPlayerMode ? 2 * HitsOfFirstPart : HitsOfFirstPart, compensateMisses: false);
        levelType = LevelType.Boss;
        missesToCrackHeart = 11;
        skippableRankScreen = false;
        // Most defeats come in the last part.
        checkpointBarsDesc = [MovingBar];
        wonBar = EndBar + 1;
        cutsceneBarsDesc = [(LastTalkBar, MovingBar), (DarkBar, SevensBar), (FirstTalkBar, SecondRoundBar)];
        ink.Load(Story);
        ink.SetPanelSide(PanelSide.Bottom);
        game.barToSkipToOnSlash = 174;
        WriteChart();
        WriteScenes();
        WriteLastPart();
        WriteEnd();
        DescribeScenes();
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        bossActNum = 4;
        stutter = game.rooms[0].stutter;
        mSkyBackground = Vfx.AddBgSingle("SkySS");
        mGreenTrees = Vfx.AddBgSingle("TreesSS", [0, 1, 2, 3], 1.5f);
        mDayBackground = Vfx.AddBgSingle("SkySS");
        mNightBackground = Vfx.AddBgSingle("InsomniacHard_Background");
        mStars = Vfx.AddBgSingle("InsomniacHard_Stars", [0, 1, 2, 3, 4], 1.5f);
        mPagoda = Vfx.AddBgSingle("InsomniacHard_PagodaUnlit");
        mPagodaLights = Vfx.AddBgSingle("InsomniacHard_PagodaGlowAndLights");
        mBat = Vfx.AddBgSingle("InsomniacHard_Bat", [0, 1, 2, 3, 4], 8);
        mCat = Vfx.AddBgSingle("InsomniacHard_Cat", [0, 1, 2, 3, 4, 3, 2, 1], 6);
        mPetals = Vfx.AddBgSingle("InsomniacHard_FrontPetals");
        foxWatch = Vfx.AddBgSingle("FoxWatch", [0, 1], 1, isForeground: true);
        foxWatch.visible = false;
        pagoda.mPagodas.AddRange([mPagoda, mPagodaLights]);
        pagoda.mBackgrounds.AddRange([mNightBackground, mStars, mPagoda, mPagodaLights, mPetals, mBat, mCat]);
        mGreenTrees.visible = false;
        SetNightVisible(false);
        game.SetupDistractions(Platform.iOS);
        matrixVolTracker = pagoda.AddRain(firstOrder: 15);
        var camera = Vfx.GetCamera(0);
        vhs = camera.GetFilter("VhsTape");
        vhsRewind = camera.GetFilter("TapeRewind");
        fox = scrChar.Create(Character.SamuraiBossAlt);
        fox.transform.SetParent(game.rooms[0].spriteContainer);
        fox.transform.localPosition = new(FoxX, FoxHidden, 0);
        fox.sprite.sortingLayer = SortingLayer.Background;
        fox.sprite.sortingOrder = FoxOrder;
        game.MakeRow(RowType.Classic, BossRow, 0.5f, Character.SamuraiBoss, shadowOrHostRow: ShadowRow, animate: false);
        foreach (var row in BossRows())
            row.Hide(keepCharacterVisible: false, effects: false);
        yield break;
    }

    public override void preactions()
    {
        if (!failedLevel)
            bars.StartPrebar();
    }

    public override void actions()
    {
        stutter.ClearStutterCache();
        if (failedLevel)
            return;
        bars.StartBar();
        if (stutters.TryGetValue(conductor.barNumber, out var ofBar))
            StutterNote.Schedule(ofBar);
    }

    public override void OnMistake(RowEntity? ent) => stutter.EndCurrentStutter();

    public override void OnHit(HitType hitType, Beat beat) => hpController.bossHP.DealDamage(hitType, 1, instant: false);

    public override void OnEnterLowHealth()
    {
        LowHealthBeepCounter = WarningBudget;
        base.OnEnterLowHealth();
        StoryStage.ShowLowHealth(StoryStage.AtOnce);
    }

    public override void OnExitLowHealth()
    {
        base.OnExitLowHealth();
        Vfx.FlashTextUIInstant("", 32, flash: false);
    }

    public override bool FailLevel(RowEntity? ent)
    {
        game.KillDistraction_OnePopup();
        game.KillDistraction_ManyPopups();
        fox.gameObject.SetActive(false);
        if (Vfx.infiniteZoom)
            Vfx.beatLegion!.JustShowASimpleScreen();
        game.rooms[0].wavyRows = false;
        game.frontOfAllOverlay.gameObject.SetActive(false);
        SetVHSEffect(false);
        SetVHSRewindEffect(false);
        var knot = conductor.barNumber switch
        {
            < 31 => "GameOver0",
            <= 100 => "GameOver1",
            _ => "GameOverClose",
        };
        var defeat = new BossDefeat(this, pagoda.mBossCharacter, pagoda.mBossCharacter2)
        {
            description = "BattlewornInsomniac.GameOver",
            bossX = pagoda.mBossCharacter?.transform.position.X ?? -1,
            switchVolume = 1.4f,
        };
        defeat.Play(ent, () => ink.Run(knot, GameOverExit));
        return true;
    }

    // The chart

    private void WriteChart()
    {
        bars.Before(1, SetUp);
        bars.Before(2, () => hpController.Show(true, 1));
        bars.Before(FightBar, StartFight);
        bars.Before(20, () => game.gameState = GameState.HandmodePreCutscene);
        bars.Before([20, DarkBar], () => OffBeat(1));
        bars.Before(24, () => game.gameState = GameState.Handmode);
        bars.Before(24, () => OnBeat(1));
        bars.Before(25, () => Pagoda.SetBeatSounds("", BeatVolume));
        bars.Before(26, () => Pagoda.SetBeatSounds("sndShaker", BeatVolume));
        bars.Before(33, () => conductor.SetBPM(360));
        bars.Before(33, () => conductor.visualBeatLengthMultiplier = 2);
        bars.Before(33, () => conductor.crotchetsPerBar = 10);
        bars.Before(34, () => conductor.crotchetsPerBar = 7);
        bars.Before(SevensBar, () => OnBeatClassic(2, BossRow, 0, 1));
        bars.Before(66, () => OffBeat(2));
        bars.Before(LastOfSevens, () => conductor.crotchetsPerBar = 9);
        bars.Before(LastOfSevens, () => conductor.barNumberToGo = MovingBar);
        bars.Before(MovingBar, StartMoving);
        for (var bar = MovingBar; bar < EndBar; bar++)
            bars.Before(bar, AddMovingBeats);
        bars.Before(EndBar, () => StoryStage.PlayCues("sndPatientDisconnect", beatOfPlayer2: 3, beatOfPlayer1: 2.5f));
    }

    private void SetUp()
    {
        // The first bars look as in the fight that the player knows.
        Pagoda.Glow();
        game.shadowRowStyle = ShadowRowStyle.HostToShadowIf2P;
        conductor.SetBPM(90);
        PlayMusic(Song);
        Vfx.BgColor(Color.white, 0);
        conductor.crotchetsPerBar = BeatsPerBar;
        conductor.visualBeatLengthMultiplier = 1;
        game.SetPlayerHitSounds(RowType.Classic, "sndReverbClap", "sndReverbClapP2");
        Pagoda.SetBeatSounds("sndShaker", BeatVolume);
    }

    private void StartFight()
    {
        conductor.SetBPM(160);
        AddThemeFX(ZVThemeFX.FallingPetalsInstant, 0);
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.Glow, Color.white.WithAlpha(0.6f), scrVfxControl.AllRooms, 1, resetOverrides: false);
        foreach (var row in BossRows())
            row.Show(ShowAnimationType.InstantNoEffects, setup: false, keepCharacterVisible: true);
        pagoda.mBossCharacter = game.rows[BossRow].ent!.character;
        if (GC.twoPlayerMode)
        {
            pagoda.mBossCharacter2 = game.rows[ShadowRow].ent!.character;
            game.rows[BossRow].ent!.ChangeCharacter(Character.SamuraiBossAlt, showParticles: false);
        }
        OnBeatClassic(1, BossRow, 0);
        pagoda.CustomPlayExpression(GC.NeutralExpression);
        StoryStage.PlayCues(GC.PatientConnectSound, beatOfPlayer2: 0.5f);
    }

    private void StartMoving()
    {
        conductor.SetBPM(180);
        conductor.crotchetsPerBar = BeatsPerBar;
        conductor.visualBeatLengthMultiplier = 1;
        pagoda.SetPossessed(2);
        game.gameState = GameState.Handmode;
    }

    private void AddMovingBeats()
    {
        foreach (var beat in PatternBeats())
            if (IsInBar(beat))
                AddBeat(BossRow, beat);
    }

    /// <summary>Where all patterns of the last part begin, counted in beats from the start of this bar.</summary>
    private static IEnumerable<float> PatternBeats()
    {
        var startOfBar = (conductor.barNumber - MovingBar) * BeatsPerBar;
        for (var i = 0; i < Patterns; i++)
            yield return i * BeatsPerPattern - startOfBar;
    }

    private static bool IsInBar(float beat) => beat is >= 0 and < BeatsPerBar;

    private static IEnumerable<RowEntity> BossRows() => new[] { game.rows[BossRow].ent, game.rows[ShadowRow].ent }.OfType<RowEntity>();

    // The scenes

    private void WriteScenes()
    {
        bars.At(1, OpenCurtain);
        bars.At(1, InOpening(ShowTitle));
        bars.At(2, InOpening(StickAndStop));
        bars.At(3, InOpening(GoOn));
        bars.At(FightBar, ShowNight);
        bars.At([5, SevensBar], () => game.rooms[0].wavyRows = true);
        bars.At([7, 24], () => pagoda.SetPossessed(1));
        bars.At(8, () => heartCenter = game.rows[BossRow].ent!.heart.transform.position.X);
        bars.At([12, SevensBar, MovingBar], () => game.rooms[0].showTextAboveBeatboxes = false);
        // With two players, he lies in one of the beds
        if (!GC.twoPlayerMode)
        {
            bars.At([12, 166], () => MoveFox(FoxPeeping));
            bars.At([16, 174], () => MoveFox(FoxWhole));
            bars.At(19, 2, () => MoveFox(FoxHidden));
        }
        bars.At(17, FlipForAMoment);
        bars.At(17, () => stutter.EndStutterOnBeat(3));

        // Whoever has lost the fight before has heard the talks. Each ends where the next round begins, also if it was skipped.
        bars.At([FirstTalkBar, DarkBar, LastTalkBar], () => game.gameState = GameState.CutsceneSkippable);
        bars.At([SecondRoundBar, SevensBar, MovingBar], () => ink.Stop(instant: false));
        bars.At(20, StoryStage.Flash);
        bars.At(20, pagoda.WakeUp);
        bars.At(20, () => ink.Run(numberOfTries == TryWithOtherTalk ? "InterludeAlt" : "Interlude"));
        bars.At([20, 187], () => pagoda.SetAllPulses(false));
        bars.At([22, 35], () => game.HealRowsToMinimum(LivesAfterTalk));
        bars.At([22, 35, 66], game.ReviveDeadRows);
        bars.At(24, () => pagoda.SetAllPulses(true));

        // Whoever jumped to the fight has seen the messages
        bars.At(25, () => SendMessages(game.ShowDistraction_OnePopup));
        bars.At(25, 3, game.KillDistraction_OnePopup);
        bars.At(26, () => SendMessages(game.ShowDistraction_ManyPopups));
        bars.At(27, game.KillDistraction_ManyPopups);
        bars.At(27, 3.5f, () => SetVHSRewindEffect(true));
        bars.At(28, () => SetVHSRewindEffect(false));

        bars.At(DarkBar, TurnLightsOff);
        bars.At(30, 4.5f, () => PlayNoise("sndBossVirusDie", 0.8f));
        bars.At(HeartBar, FindHeart);
        bars.At(33, 1, () => PlayNoise("sndBossDisappear", 1));
        bars.At(33, () => FlashFor(2));
        bars.At(33, 4, () => Talk("Interlude2"));

        bars.At(SevensBar, StartSevens);
        for (var bar = SevensBar; bar < ZoomBar; bar++)
            bars.At(bar, NumberFlashingOnAction);
        bars.At(48, () => Pagoda.Obstruct(Vfx.fxNoise, 6, 1, 0.5f));
        bars.At(ZoomBar, StartZoom);
        bars.At(57, StoryStage.Flash);
        bars.At(57, () => game.SetVisualSpeed(3));
        bars.At(66, EndZoom);
        bars.At(LastOfSevens, 7, () => Vfx.BlackScreenOn(scrVfxControl.AllRooms));
    }

    /// <summary>A jump to the checkpoint leaves out how the game seems to stop.</summary>
    private static Action InOpening(Action scene) =>
        () =>
        {
            if (!game.isJumpingToCheckpoint)
                scene();
        };

    private void OpenCurtain()
    {
        game.rooms[0].showTextAboveBeatboxes = true;
        game.gameState = GameState.Cutscene;
        pagoda.mBackgrounds.Add(mDayBackground);
        numberOfTries++;
    }

    private void ShowTitle()
    {
        const float jumpEarliest = 0.2f;
        const float jumpWithin = 2.5f;
        if (hasGlitchedBefore)
        {
            scrExecuteOnCertainBeat.Add(JumpToFight, jumpEarliest + jumpWithin * Random.Shared.NextSingle());
            return;
        }
        mBossStageText.Play(1, 1, 1);
        hasGlitched = true;
    }

    /// <summary>In a jump to a later bar, another one would begin this bar again, and with it the next jump, without end.</summary>
    private void JumpToFight()
    {
        if (!isScrubbing)
            conductor.ScrubToBarNumNoCoroutine(FightBar);
    }

    private void StickAndStop()
    {
        const int notices = 13;
        mGreenTrees.FadeIn(4 * conductor.unscaledCrotchet);
        if (!hasGlitchedBefore)
            StutterNote.Schedule([new(0.25f, 0.25f, 0.25f, notices)]);
        for (var i = 1; i <= notices; i++)
            scrExecuteOnCertainBeat.Add(
                () =>
                    Narration.Say(ZVString.Get("status.bossStageGlitch"), NarrationCategory.Notification, flipCategoryQueueBehaviour: true),
                i * 0.25f
            );
        scrExecuteOnCertainBeat.Add(
            () =>
            {
                Vfx.scrollYMultiplier = 0;
                matrixVolTracker.isActive = false;
            },
            2
        );
    }

    private void GoOn()
    {
        if (hasGlitchedBefore)
        {
            Vfx.invertScreen = true;
            SetVHSRewindEffect(true);
        }
        else
        {
            scrExecuteOnCertainBeat.Add(ClearTheCrash, 3.25f);
        }
        Pagoda.Obstruct(Vfx.fxGlitch, 3.5f, 0.5f);
    }

    private void ClearTheCrash()
    {
        if (game.pauseMenu.showing)
            game.pauseMenu.Hide();
        scnGame.pauseBlocked = false;
        Vfx.GetCamera(0).bloom.enabled = false;
        game.activityIndicator.gameObject.SetActive(false);
        game.activityIndicatorPivot.gameObject.SetActive(false);
        game.frontOfAllOverlay.gameObject.SetActive(false);
        mBossStageText.gameObject.SetActive(false);
    }

    private void ShowNight()
    {
        Vfx.invertScreen = false;
        Vfx.scrollYMultiplier = 1;
        matrixVolTracker.isActive = true;
        SetVHSRewindEffect(false);
        CoolDown();
        ClearView();
        game.gameState = GameState.Handmode;
        game.handControllerOnTop.SetHandsInFront(inFront: false, beforeGameStart: false);
        conductor.Pause(false);
        StoryStage.Flash();
        scrVolumeTracker.Add(ShineWithMusic, 0, 7);
        pagoda.StartPulses(lengthShare: 0.5f);
        Narration.NarrateRowInfo(game.rows[BossRow], NarrateInfoType.Connect);
        if (GC.twoPlayerMode)
            scrExecuteOnCertainBeat.Add(() => Narration.NarrateRowInfo(game.rows[ShadowRow], NarrateInfoType.Connect), 0.5f);
    }

    /// <summary>The lamps keep the light in which they were last seen: the last part begins in a silence, and without a tracker.</summary>
    private void ShineWithMusic(float loudness)
    {
        if (mPagodaLights.gameObject.activeSelf)
            mPagodaLights.SetAlphaWithoutCoroutine(Math.Min(loudness, 1));
    }

    private void MoveFox(int y, float seconds = FoxSeconds)
    {
        if (!failedLevel)
            fox.transform.TweenLocalY(y, seconds, new() { ease = Ease.OutBack });
    }

    private static void FlipForAMoment()
    {
        if (game.reducedFlash)
            return;
        scrExecuteOnCertainBeat.Add(static () => Vfx.SetFlipScreenX(true, scrVfxControl.TopCameraIndex), 1.25f);
        scrExecuteOnCertainBeat.Add(static () => Vfx.SetFlipScreenX(false, scrVfxControl.TopCameraIndex), 1.5f);
    }

    private static void SendMessages(Action show)
    {
        // The last step of that jump starts in the bar before the fight.
        if (conductor.lastBarScrubbed < FightBar - 1)
            show();
    }

    private void TurnLightsOff()
    {
        StoryStage.Flash();
        DisableThemeFX(ZVThemeFX.FallingPetalsInstant, 0);
        pagoda.WakeUp();
        pagoda.ShowMainBackgrounds(false);
        mSkyBackground.visible = true;
        Vfx.GetCamera(0).bloom.MasterAmount = 0.35f;
        Vfx.BgColor(Color.black, 0);
        game.rooms[0].wavyRows = false;
        pagoda.ShowMatrixes(true);
        ClearView();
    }

    private void FindHeart()
    {
        Vfx.SpotlightFocusFromCenter(heartCenter, 0.7f, playSwitchSound: true, cutsceneGroup, 1);
        foreach (var row in BossRows())
            InfectHeart(row.row.id, instant: false);
    }

    private void StartSevens()
    {
        SetBossHits(HitsOfSevens, compensateMisses: false);
        game.gameState = GameState.Handmode;
        Vfx.SpotlightOpenAllTheWay(1, playSwitchSound: false, cutsceneGroup);
        game.flashTextUI.rectTransform.anchoredY = -count.BelowMiddle;
        if (!GC.twoPlayerMode)
            game.flashTextUI.rectTransform.anchoredX = -BesideHand;
    }

    /// <summary>A bar of seven beats has no rest at its end, so for a while the beats are counted.</summary>
    private static void NumberFlashingOnAction()
    {
        const int untilTheNext = 99;
        for (var beat = 0; beat < 7; beat++)
            Vfx.FlashTextUI(
                $"<color={(beat == 6 ? "#3566ee" : "#2a1240")}>{beat + 1}</color>",
                beat,
                untilTheNext,
                count.Size,
                flash: false
            );
        if (!game.reducedFlash)
            scrExecuteOnCertainBeat.Add(static () => Vfx.Flash(scrVfxControl.AllRooms, 0.25f, 0.5f), 6);
    }

    private void StartZoom()
    {
        Vfx.FlashTextUI("", 0, 0, 40, flash: true);
        game.flashTextUI.rectTransform.anchoredX = game.flashTextUI.rectTransform.anchoredY = 0;
        game.rooms[0].showTextAboveBeatboxes = true;
        mSkyBackground.visible = false;
        StoryStage.Flash();
        Vfx.infiniteZoom = true;
        // The sixth and the seventh of seven beats
        Vfx.beatLegion!.rest = (5, 7);
        SetVHSEffect(true, 0.35f);
        game.SetVisualSpeed(2);
        CoolDown();
    }

    private void EndZoom()
    {
        StoryStage.Flash();
        Vfx.infiniteZoom = false;
        SetVHSEffect(false);
        SetVHSRewindEffect(true);
        game.SetVisualSpeed(1);
        Talk("Interlude3");
    }

    // The last part, in which the press moves

    private void WriteLastPart()
    {
        bars.At(MovingBar, OpenSky);
        bars.At([169, 173, 177], () => Pagoda.Obstruct(Vfx.fxGlitch, 3.5f, 0.5f));
        bars.At(173, () => SetVHSEffect(true));
        bars.At(173, () => game.SetVisualSpeed(3));
        bars.At(176, () => Pagoda.Obstruct(Vfx.fxNoise, 0.55f, 0.52f));
        bars.At(
            176,
            () =>
            {
                if (!game.reducedFlash)
                    Pagoda.Obstruct(Vfx.fxNoise, 1.32f, 0.55f);
            }
        );
        bars.At(176, () => Pagoda.Obstruct(Vfx.fxNoise, 2.07f, 0.93f));
        bars.At(180, () => SetVHSEffect(true, 1));
        bars.At(180, 3.5f, () => SetVHSEffect(true, 2));
        bars.At(180, FlashOnHits);
        bars.At(181, 3, () => SetVHSEffect(true, 3));
    }

    private void OpenSky()
    {
        // What waits for a beat belongs to the part before.
        scrExecuteOnCertainBeat.Clear(execute: false);
        SetVHSRewindEffect(false);
        SetBossHits(HitsOfLastPart, compensateMisses: true);
        AddThemeFX(ZVThemeFX.FallingPetalsInstant, 0);
        pagoda.SetPossessed(2);
        StoryStage.FlashAlways();
        Vfx.BlackScreenOff(scrVfxControl.AllRooms);
        pagoda.ShowMainBackgrounds(true);
        ClearView();
        scrVolumeTracker.ClearAll();
        pagoda.SetRainAlpha(1);
        scrVolumeTracker.Add(static loudness => Vfx.scrollYMultiplier = loudness, 0.1f, 2);
        game.SetVisualSpeed(2);
        game.rooms[0].wavyRowsAmplitude *= 2;
    }

    private static void FlashOnHits()
    {
        if (!game.reducedFlash)
            scrExecuteOnHit.Add(StoryStage.FlashAlways, HitType.Hit, persistent: true);
    }

    private void WriteEnd()
    {
        bars.At(EndBar, pagoda.WakeUp);
        bars.At(EndBar, () => FlashFor(3));
        bars.At(EndBar, () => game.SetVisualSpeed(0.5f));
        bars.At(EndBar, 2.5f, () => Narration.NarrateRowInfo(game.rows[BossRow], NarrateInfoType.Disconnect));
        bars.At(EndBar, 3, SwitchTapesOff);
        bars.At(185, () => game.DeleteRow(BossRow));
        bars.At(187, Darken);
        bars.At(188, () => FadeOut(mCat, mBat));
        // From the next bar on, he sits beside the Watchman.
        bars.At(189, () => MoveFox(FoxHidden, 1));
        bars.At(189, () => FadeOut(mPetals, mNightBackground, mStars));
        bars.At(189, () => DisableThemeFX(ZVThemeFX.FallingPetalsInstant, 0));
        bars.At(189, () => pagoda.ShowMatrixes(false));
        bars.At(190, scrExecuteOnEveryBeat.Clear);
        bars.At(190, () => foxWatch.FadeIn(1));
        bars.At([190, 190, 191], StoryStage.AdvanceRank);
        bars.At(190, ThankPerfectHands);
        bars.At(192, LeaveAfterMistakes);
    }

    private void SwitchTapesOff()
    {
        SetVHSEffect(false);
        SetVHSRewindEffect(false);
        if (GC.twoPlayerMode)
            Narration.NarrateRowInfo(game.rows[ShadowRow], NarrateInfoType.Disconnect);
    }

    private void Darken()
    {
        game.handControllerOnTop.Show(false);
        hpController.Show(true, 1);
        Vfx.BgColor(Color.black, 0);
        scrVolumeTracker.ClearAll();
        FadeOut(mPagodaLights, mPagoda);
    }

    private static void FadeOut(params ReadOnlySpan<Background> layers)
    {
        foreach (var layer in layers)
            layer.FadeOut(1);
    }

    private void ThankPerfectHands()
    {
        if (!wasPerfect)
            return;
        // The rank stands below, and the health above. The slips that count the mistakes of two players wait behind the words.
        hpController.Show(false, 1);
        ink.SetPanelSide(PanelSide.Top);
        ink.GetComponentInParent<Canvas>()!.sortingOrder = InFrontOfResults;
        ink.Run("Perfect", static () => game.rankscreen.ExitLevelAfterSeconds(2, closeBlades: true));
    }

    private void LeaveAfterMistakes()
    {
        if (!wasPerfect)
            game.rankscreen.ExitLevelAfterSeconds(3, closeBlades: true);
    }

    // The night

    /// <summary>Night, cold light and raining numbers.</summary>
    private void CoolDown()
    {
        pagoda.ShowMatrixes(true);
        Vfx.spriteGlowColor = Color.white;
        Vfx.spriteGlowPower = 0.75f;
        StoryStage.Glow(0, 0x2641fbff, 0.14f, 3.36f, 74.9f, 2.8f);
        Vfx.SetVignette(true, 0);
        mGreenTrees.visible = mSkyBackground.visible = mDayBackground.visible = Vfx.fxNoise.visible = false;
        SetNightVisible(true);
    }

    /// <summary>The smallest numbers are the most. Without them, sun, temple and cat are seen.</summary>
    private void ClearView() => pagoda.arrMatrix[0].visible = false;

    private void SetNightVisible(bool visible)
    {
        foreach (var layer in (ReadOnlySpan<Background>)[mNightBackground, mStars, mPagoda, mPagodaLights, mBat, mCat, mPetals])
            layer.visible = visible;
    }

    // Small things

    private void DescribeScenes()
    {
        int[] described = [8, 12, 16, 18, DarkBar, 31, ZoomBar, 57, MovingBar, 173, 185];
        for (var i = 0; i < described.Length; i++)
        {
            var text = $"InsomniacHard.desc{i + 2}";
            bars.At(described[i], () => NarrateDescription(text));
        }
    }

    /// <param name="hits">For one player. Two have to do twice as much while both are there.</param>
    private void SetBossHits(int hits, bool compensateMisses)
    {
        var players = GC.twoPlayerMode && game.playersAlive == 2 ? 2 : 1;
        hpController.bossHP.SetMaxHP(players * hits, compensateMisses);
    }

    private static void TakeHands() => game.gameState = GameState.Handmode;

    /// <summary>Two beds make room for the words, or the Watchman would speak from behind them.</summary>
    private static void Talk(string knot)
    {
        var room = game.rooms[0];
        var bobbed = room.wavyRows;
        if (GC.twoPlayerMode)
        {
            room.wavyRows = false;
            room.rowContainer.TweenLocalY(RiseInTalks, TalkRiseSeconds);
        }
        ink.Run(
            knot,
            () =>
            {
                TakeHands();
                if (GC.twoPlayerMode)
                    room.rowContainer.TweenLocalY(0, TalkRiseSeconds, new() { onComplete = () => room.wavyRows |= bobbed });
            }
        );
    }

    private static void PlayNoise(string sound, float volume) => scrConductor.PlayImmediately(sound, volume, cutsceneGroup, ZVTime.speed);

    private static void FlashFor(float beats)
    {
        if (!game.reducedFlash)
            Vfx.Flash(scrVfxControl.AllRooms, beats * conductor.unscaledCrotchet, 1);
    }

    /// <param name="wear">How badly the tape is worn.</param>
    private void SetVHSEffect(bool on, float? wear = null)
    {
        vhs["_TapeLookOff"] = on ? 0 : 1;
        if (wear is { } calibration)
            vhs["_Calibration"] = calibration;
        vhs.enabled = on;
    }

    private void SetVHSRewindEffect(bool on)
    {
        // It still ends for players who have asked for less flashing while they saw it.
        if (on && game.reducedFlash)
            return;
        vhsRewind["_Strength"] = on ? 1 : 0;
        vhsRewind.enabled = on;
    }

    // Warnings, when one more miss breaks the heart

    public override void OnLowHealthEveryPrebar()
    {
        var bar = conductor.barNumber;
        if (LowHealthBeepCounter != 0 && bar is >= MovingBar and <= EndBar)
        {
            BeepWithPatterns();
            return;
        }
        int[] beeps = bar switch
        {
            _ when LowHealthBeepCounter == 0 => [],
            >= 4 and <= 19 or >= 24 and <= 28 => [0, 2],
            >= SevensBar and <= 65 => [0, 4],
            _ => [],
        };
        foreach (var beat in beeps)
            conductor.PlayBeatInCrotchets("sndLowHealthDA", beat);
        // The counted beats stand where the warning would.
        if (beeps.Length == 0 || bar is >= SevensBar and <= ZoomBar)
        {
            Vfx.FlashTextUI("", 0, 0, 40, flash: false);
            return;
        }
        for (var beat = 0; beat < 4; beat++)
            Warn(beat);
        LowHealthBeepCounter -= 4;
    }

    /// <summary>In the last part each pattern has four beeps, a beat apart.</summary>
    private void BeepWithPatterns()
    {
        string[] beeps = ["sndLowHealthE", "sndLowHealthB", "sndLowHealthE", "sndLowHealthB"];
        foreach (var start in PatternBeats())
            for (var i = 0; i < beeps.Length; i++)
                if (IsInBar(start + i))
                    LowHealthBeep(beeps[i], start + i, 1);
    }

    private void LowHealthBeep(string soundfile, float crotchet, float gainmultiplier)
    {
        conductor.PlayBeatInCrotchets(soundfile, crotchet, gainmultiplier, ZVUtils.GetMixerGroup("LowHealthBeeps"));
        Warn(crotchet);
        LowHealthBeepCounter--;
    }

    private void Warn(float beat)
    {
        StoryStage.ShowLowHealth(beat);
        NarrateLowHealth(beat);
    }

    /// <summary>Players who use narration are told once.</summary>
    private void NarrateLowHealth(float crotchet)
    {
        if (narratedLowHealth)
            return;
        narratedLowHealth = true;
        StoryStage.NarrateLowHealth(crotchet);
    }
}
