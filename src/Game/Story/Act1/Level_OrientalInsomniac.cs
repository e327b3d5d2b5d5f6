/*
 * Runs the first boss fight from a bar table that Init fills: WriteChart adds what must be ready
 * before a bar, WriteScenes what is seen and heard in it. For each bar, preactions gives the
 * low-health warning and starts the prebar entries, then actions starts the entries of the bar
 * itself and its stutters. Hits take health from the boss, and before bar 53 that health decides
 * whether the song goes on or jumps to its end at bar 57. WheelIn makes the row and stores its
 * character before bar 5, and later entries depend on both.
 */
namespace Zomvara;

/// <summary>
/// The first boss. The Watchman has been awake for forty nights, because something in the wall counts to six and stops. The picture sticks as
/// his eyelids do, so the player counts blind. Whoever gives him twelve sevens in the end hears him drop off.
/// </summary>
public sealed class Level_OrientalInsomniac : LevelBase
{
    private const string Story = "diaInsomniac";
    private const float BPM = 90;
    private const float BeatVolume = 0.3f;
    /// <summary>
    /// OnHit takes one point for a hit, so these two counts are his health. Two players have to
    /// give double: 48 in the first part, and 24 in the last if both are alive by then.
    /// </summary>
    private const int HitsOfFirstPart = 24;
    private const int HitsOfLastPart = 12;

    /// <summary>The song has three parts. The second is left out when he drops off in time.</summary>
    private const int SecondPartBar = 53;
    /// <summary>
    /// Reached by counting through bar 56, or straight from 53 when he is already asleep. The
    /// scenes from 58 to 65 follow it with fixed numbers, so whoever moves this bar has to move
    /// them too.
    /// </summary>
    private const int EndBar = 57;

    /// <summary>For the first, second ... defeat: how many dialogues there are. -2 is one of the last two.</summary>
    private static readonly int[] gameOverVariants = [1, 1, 1, 1, 1, -2, -2, -2, -2, 1, -2, 1, 2];

    /// <summary>
    /// Looked up by bar number in actions; a bar without an entry gets no stutter. That holds for
    /// 14 and 48, and for 22 to 25 and 30 to 37, when the row has no beats. The entry for 53 is
    /// used only while he has health left, because otherwise the bar number has already become 57.
    /// </summary>
    private static readonly Dictionary<int, StutterNote[]> stutters = new()
    {
        [9] = [new(1, 1, 1 / 6f, 3), new(3, 3, 0.25f, 2)],
        [10] = [new(2.5f, 2.5f, 1 / 6f, 3), new(3, 3, 0.125f, 8)],
        [11] = [new(2, 2, 0.5f, 2)],
        [12] = [new(2, 2, 0.25f, 4), new(3, 3, 0.25f, 4)],
        [13] = [new(1, 1, 0.5f, 2), new(2, 2, 0.25f, 4), new(3, 3, 1 / 6f, 6)],
        [15] = [new(0, 0, 0.5f, 2), new(3, 3, 0.25f, 4)],
        [16] = [new(0, 0, 0.5f, 2), new(3, 3, 0.25f, 4)],
        [17] = [new(0, 0, 0.5f, 2), new(3, 3, 0.25f, 4)],
        [18] = [new(1, 1, 0.125f, 3), new(2.5f, 2.5f, 0.125f, 4)],
        [19] = [new(1, 0, 1, Speed: -4), new(1.5f, 1.5f, 1, 2)],
        [20] = [new(0, 0, 0.75f, 2), new(1, 1, 0.75f, 2), new(2.5f, 2.5f, 0.125f, 4)],
        [21] = [new(0, 0, 0.75f, 2), new(1, 1, 0.75f, 2), new(3, 3, 0.25f, 4)],
        [26] = StutterNote.Flutter,
        [27] = [.. StutterNote.Flutter, new(3, 3, 0.25f, 4, Stack: true)],
        [28] = [new(1.5f, 1.25f, 0.125f)],
        [29] = StutterNote.Flutter,
        [39] = StutterNote.HiccupOne,
        [40] = StutterNote.HiccupTwo,
        [41] = StutterNote.Nod,
        [42] = [new(3, 3, 0.25f, 4)],
        [43] = StutterNote.Drift,
        [44] = StutterNote.Chop,
        [45] = [new(2, 2, 0.25f, 4), new(3, 3, 0.25f, 2)],
        [46] = StutterNote.Blink,
        [47] = StutterNote.Blink,
        [49] = StutterNote.Blink,
        [50] = StutterNote.Blink,
        [51] = StutterNote.Burst,
        [52] = StutterNote.Burst,
        [53] = StutterNote.Chop,
    };

    private readonly BarTable bars = new();
    private readonly Pagoda pagoda = new();
    private Background mSkyBackground = null!;
    private Background mGreenTrees = null!;
    private Background mPagoda = null!;
    private Background mSakuraTree = null!;
    private Background eveningSky = null!;
    private Background eveningTrees = null!;
    private Background eveningPagoda = null!;
    private Background sleeper = null!;
    private scrStutter stutter = null!;
    private ZVBossStageText mBossStageText = null!;
    private HPBarController hpController = null!;

    /// <summary>Where the spotlight finds him after a defeat.</summary>
    private float xBossPosition = 35;

    /// <summary>So many bars of warning beeps are left.</summary>
    private int beepCounter = 4;
    /// <summary>
    /// The beeps can come in four bars, but they are narrated with the first of them only.
    /// </summary>
    private bool narratedLowHealth;
    private bool playedDisconnectCue;

    /// <summary>
    /// Nothing of the fight happens yet: the two Write methods only put actions into the table.
    /// Their lambdas read fields such as stutter or mPagoda when the bar comes, so it does no harm
    /// if those are still null now.
    /// </summary>
    public override void Init()
    {
        songsUsed = ["sndOrientalInsomniac1", "sndOrientalInsomniac2", "sndOrientalInsomniac3"];
        mBossStageText = LoadLevelAsset<ZVBossStageText>();
        mBossStageText.SetColor(Color.black);
        mBossStageText.transform.localPosition = new(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 20);
        heartExplodeType = HeartExplodeType.Instant;
        hpController = game.hpController;
        hpController.Show(false, 0);
        hpController.bossHP.SetMaxHP(GC.twoPlayerMode ? 2 * HitsOfFirstPart : HitsOfFirstPart, compensateMisses: false);
        dontAddEmptyStripsForPlayers = true;
        cutsceneBarsDesc = [(0, 38)];
        wonBar = EndBar;
        ink.Load(Story);
        ink.SetPanelSide(PanelSide.Bottom);
        multiroom = true;
        game.barToSkipToOnSlash = 29;
        WriteChart();
        WriteScenes();
    }

    /// <summary>
    /// Day and evening are loaded together, so the change at bar 38 only has to exchange layers
    /// that are already there.
    /// </summary>
    public override IEnumerator<Wait> LoadBigAssets()
    {
        missesToCrackHeart = 7;
        levelType = LevelType.Boss;
        bossActNum = 1;
        mSkyBackground = Vfx.AddBgSingle("SkySS");
        eveningSky = Vfx.AddBgSingle("EveningSky");
        mGreenTrees = Vfx.AddBgSingle("TreesSS", [0, 1, 2, 3], 1.5f);
        eveningTrees = Vfx.AddBgSingle("EveningTrees", [0, 1, 2, 3], 1.5f);
        mPagoda = Vfx.AddBgSingle("PagodaSS");
        eveningPagoda = Vfx.AddBgSingle("EveningPagoda");
        mSakuraTree = Vfx.AddBgSingle("SakuraTreeSS", [0, 1, 2, 3, 0, 1], 9).SetFollowBeat(FollowBeatType.HeadbobStyle);
        mSakuraTree.customBeatMultiplier = 2;
        sleeper = Vfx.AddBgSingle("WatchmanAsleep", [0, 1], 1, isForeground: true);
        // A span may not live across a yield, so a wait put between this line and the end of the
        // loop would not compile. The list in the loop joins these four layers to the other four,
        // and all eight start hidden.
        ReadOnlySpan<Background> day = [mSkyBackground, mGreenTrees, mPagoda, mSakuraTree];
        foreach (var layer in (ReadOnlySpan<Background>)[.. day, eveningSky, eveningTrees, eveningPagoda, sleeper])
            layer.visible = false;
        pagoda.mPagodas.Add(mPagoda);
        stutter = game.rooms[0].stutter;
        yield break;
    }

    public override void preactions()
    {
        // Has to come before the table: it reads conductor.barNumber, which the entry for bar 53
        // may set to 57.
        PlayLowHealthIfLow();
        bars.StartPrebar();
    }

    public override void actions()
    {
        // Stands before the test, so the cache is also cleared in the bars after a defeat, when
        // neither scenes nor new stutters are started.
        stutter.ClearStutterCache();
        if (failedLevel)
            return;
        bars.StartBar();
        if (stutters.TryGetValue(conductor.barNumber, out var ofBar))
            StutterNote.Schedule(ofBar);
    }

    /// <summary>
    /// Only the stutter under way is cut off. The next bar schedules its own again in actions.
    /// </summary>
    public override void OnMistake(RowEntity? ent) => stutter.EndCurrentStutter();

    public override void OnHit(HitType hitType, Beat beat) => hpController.bossHP.DealDamage(hitType, 1, instant: false);

    /// <summary>
    /// Uses the characters that WheelIn stores, the second of them only with two players. The
    /// position is still 35 if he is lost before bar 6 has measured the real one. The dialogue is
    /// handed over as a callback, so it waits until BossDefeat calls it.
    /// </summary>
    public override bool FailLevel(RowEntity? ent)
    {
        var defeat = new BossDefeat(this, pagoda.mBossCharacter, pagoda.mBossCharacter2)
        {
            description = "BattlewornInsomniac.GameOver",
            bossX = xBossPosition,
        };
        defeat.Play(ent, () => PlayGameOverDialogue([], new GameOverBarInfo(-1, gameOverVariants), "GameOver"));
        return true;
    }

    // The beats: a seven every bar, on its fourth beat

    private void WriteChart()
    {
        // The row has beats in bars 6 to 21, 26 to 29 and from 38 on; OffBeat stops them at 22 for
        // the talk and at 30 for the interlude. The game state changes around the same bars, and
        // the ranges in PlayLowHealthIfLow follow them, so a boundary has to be moved in all three
        // places.
        bars.Before(1, SetUp);
        bars.Before(2, () => hpController.Show(true, 1));
        bars.Before(5, WheelIn);
        bars.Before(6, () => game.gameState = GameState.Handmode);
        bars.Before(6, () => OnBeatClassic(1, 1, 0));
        bars.Before(6, () => pagoda.CustomPlayExpression(GC.NeutralExpression));
        bars.Before(22, () => game.gameState = GameState.HandmodePreCutscene);
        bars.Before([22, 30], () => OffBeat(1));
        bars.Before([26, 38], () => game.gameState = GameState.Handmode);
        bars.Before([26, 38], () => OnBeat(1));
        bars.Before(38, () => pagoda.SetPossessed(2));
        bars.Before([48, 54], () => Pagoda.SetBeatSounds("", BeatVolume));
        bars.Before(49, () => Pagoda.SetBeatSounds("sndShaker", BeatVolume));
        bars.Before(
            SecondPartBar,
            () =>
            {
                // Tests the health that EndInterlude has set, not that of the first part. With any
                // left, the second song starts and bars 53 to 56 are played. With none, the end
                // starts at once and the number jumps to 57. As actions runs after this, it
                // already looks for the stutters of bar 57, and there are none.
                if (hpController.bossHP.Health > 0)
                {
                    PlayMusic(songsUsed![1]);
                    return;
                }
                StartEnd();
                conductor.barNumber = EndBar;
            }
        );
        bars.Before(EndBar, StartEnd);
    }

    /// <summary>
    /// At 90 beats a minute, a beat lasts 0.67 seconds and a bar of four 2.67. The shadow row style
    /// is set here, ahead of WheelIn, where MakeRow asks for row 2 as the shadow or host of row 1.
    /// </summary>
    private void SetUp()
    {
        Pagoda.Glow();
        game.shadowRowStyle = ShadowRowStyle.HostToShadowIf2P;
        conductor.SetBPM(BPM);
        PlayMusic(songsUsed![0]);
        Vfx.BgColor(Color.white, 0);
        conductor.crotchetsPerBar = 4;
        game.SetPlayerHitSounds(RowType.Classic, "sndReverbClap", "sndReverbClapP2");
        Pagoda.SetBeatSounds("sndShaker", BeatVolume);
    }

    /// <summary>
    /// Makes the row first and reads game.rows after it. The entries that use game.rows[1] or
    /// mBossCharacter all come later in the table, and none of them may be moved ahead of this.
    /// </summary>
    private void WheelIn()
    {
        AddThemeFX(ZVThemeFX.FallingPetalsInstant, 0);
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.Outline, Color.black, scrVfxControl.AllRooms, 1, resetOverrides: false);
        game.MakeRow(RowType.Classic, 1, 0.5f, Character.SamuraiBoss, shadowOrHostRow: 2);
        pagoda.mBossCharacter = game.rows[1].ent!.character;
        if (GC.twoPlayerMode)
        {
            pagoda.mBossCharacter2 = game.rows[2].ent!.character;
            game.rows[1].ent!.ChangeCharacter(Character.SamuraiBossAlt, showParticles: false);
        }
        StoryStage.PlayCues(GC.PatientConnectSound, beatOfPlayer2: 2);
    }

    private void StartEnd()
    {
        OffBeat(1);
        PlayMusic(songsUsed![2]);
        // Both bar 53 and bar 57 lead here. The cue must sound once only, whichever way the end is
        // reached.
        if (playedDisconnectCue)
            return;
        playedDisconnectCue = true;
        StoryStage.PlayCues("sndPatientDisconnect", beatOfPlayer2: 2);
    }

    // The scenes

    private void WriteScenes()
    {
        bars.At(1, OpenCurtain);
        bars.At(2, ShowTitle);
        bars.At(3, () => pagoda.Add(mPagoda));
        bars.At(4, () => pagoda.Add(mSakuraTree));
        bars.At(5, () => Narration.NarrateRowInfo(game.rows[1], NarrateInfoType.Connect));
        bars.At(5, 2, () => Narration.NarrateRowInfo(game.rows[2], NarrateInfoType.Connect));
        // Possible since WheelIn stored the character before bar 5. FailLevel takes the position
        // from here on.
        bars.At(6, () => xBossPosition = pagoda.mBossCharacter!.transform.position.X);
        bars.At(6, () => pagoda.StartPulses());
        bars.At([9, 26], () => pagoda.SetPossessed(1));
        bars.At(13, () => MarginFlashFeedback(active: false, keepCompleteMiss: false));
        bars.At(19, () => stutter.EndStutterOnBeat(3));

        bars.At(22, StartTalk);
        // The second revival has to stay ahead of bar 37, where EndInterlude counts the living
        // players to set the new health.
        bars.At([24, 36], game.ReviveDeadRows);
        bars.At(26, () => pagoda.SetAllPulses(true));
        bars.At(30, () => game.handControllerOnTop.Show(false));
        bars.At(30, StartInterlude);
        bars.At(31, () => ink.Run("insomniac2"));
        bars.At(36, () => ink.Run("insomniac3"));
        bars.At(37, 2.5f, () => ink.Run("insomniac4"));
        bars.At(37, 2.5f, () => Vfx.ShakeCam(60, 20, 0));
        bars.At(37, 3, EndInterlude);
        bars.At(38, StartLastPart);

        bars.At(41, Narration.Stop);
        bars.At([41, 45, 49], () => Pagoda.Obstruct(Vfx.fxGlitch, 3.5f, 0.5f));
        bars.At(48, () => Pagoda.Obstruct(Vfx.fxNoise, 0.55f, 0.52f));
        bars.At(48, () => Pagoda.Obstruct(Vfx.fxNoise, 1.32f, 0.55f));
        bars.At(48, () => Pagoda.Obstruct(Vfx.fxNoise, 2.07f, 0.93f));
        bars.At([54, 55, 56], () => Pagoda.ObstructSlowly(0, 3));

        bars.At(EndBar, DropOff);
        bars.At(58, Sleep);
        bars.At(59, () => game.DeleteRow(1, 0, deleteShadowRow: true, repositionRows: true));
        bars.At([60, 63], () => hpController.Show(true, 1));
        bars.At(60, () => game.handControllerOnTop.Show(false));
        bars.At(60, () => mSakuraTree.FadeOut(1));
        bars.At(61, () => mPagoda.FadeOut(1));
        bars.At(62, () => mGreenTrees.FadeOut(1));
        // Nobody counts any more.
        bars.At(62, () => pagoda.ShowMatrixes(false));
        bars.At(62, 3, () => sleeper.FadeIn(1));
        bars.At(63, scrExecuteOnEveryBeat.Clear);
        bars.At(63, () => Vfx.BgColor(Color.black, 0));
        // Bar 63 is listed twice: two steps in that bar and one in the next make three.
        bars.At([63, 63, 64], StoryStage.AdvanceRank);
        bars.At(65, () => game.rankscreen.ExitLevelAfterSeconds(3, closeBlades: true));

        // The place in the list gives the number of the text: the fourth entry is 34, so bar 34
        // narrates d4. A new text variable is made in each turn of the loop. If the lambda used i
        // itself, it would find 7 every time, as the loop is over long before the first bar.
        int[] described = [1, 10, 14, 34, 42, 46, 60];
        for (var i = 0; i < described.Length; i++)
        {
            var text = $"BattlewornInsomniac.d{i + 1}";
            bars.At(described[i], () => NarrateDescription(text));
        }
    }

    private void OpenCurtain()
    {
        game.gameState = GameState.Cutscene;
        pagoda.Add(mSkyBackground);
    }

    private void ShowTitle()
    {
        // Only the title is left out while scrubbing. The settings below are made in any case,
        // because later bars need them.
        if (!conductor.isScrubbing)
            mBossStageText.Play(1, 1, 1);
        pagoda.Add(mGreenTrees);
        game.rooms[0].showTextAboveBeatboxes = true;
        SetUpFlashMarginFeedback(RowType.Classic, 1, flash: false);
        game.rooms[0].enableSyncText = true;
        game.handControllerOnTop.SetHandsInFront(inFront: false, beforeGameStart: false);
    }

    private void StartTalk()
    {
        StoryStage.Flash();
        pagoda.SetAllPulses(false);
        pagoda.WakeUp();
        ink.Run("insomniac1");
    }

    /// <summary>
    /// Takes away the petals and the main backgrounds, and StartLastPart brings both back at bar
    /// 38. What is hidden here needs its counterpart there.
    /// </summary>
    private void StartInterlude()
    {
        StoryStage.Flash();
        DisableThemeFX(ZVThemeFX.FallingPetalsInstant, 0);
        alwaysSkippableCutscene = true;
        game.gameState = GameState.CutsceneSkippable;
        pagoda.WakeUp();
        pagoda.ShowMainBackgrounds(false);
        Vfx.BgColor(Color.black, 0);
        pagoda.AddRain(firstOrder: 5);
    }

    /// <summary>
    /// Comes on beat 3 of bar 37. The fade of 0.3 seconds is shorter than one beat, so the picture
    /// is dark before StartLastPart exchanges the layers.
    /// </summary>
    private void EndInterlude()
    {
        ink.Stop(instant: false);
        game.gameState = GameState.Handmode;
        Vfx.FadeOut(0.3f, scrVfxControl.AllRooms);
        // If one of two players is still dead, 12 hits are enough, or the survivor would have to
        // give 24 alone.
        hpController.bossHP.SetMaxHP(
            GC.twoPlayerMode && game.playersAlive == 2 ? 2 * HitsOfLastPart : HitsOfLastPart,
            compensateMisses: false
        );
    }

    private void StartLastPart()
    {
        game.handControllerOnTop.Show(true);
        AddThemeFX(ZVThemeFX.FallingPetalsInstant, 0);
        pagoda.SetPossessed(2);
        Vfx.BlackScreenOff(scrVfxControl.AllRooms);
        StoryStage.FlashAlways();
        pagoda.ShowMainBackgrounds(true);
        // Passed by reference, so that Exchange can put another layer into the field itself. The
        // fades of bars 61 and 62 read the fields only then, and so act on what is in them by that
        // time.
        pagoda.Exchange(ref mSkyBackground, eveningSky);
        pagoda.Exchange(ref mGreenTrees, eveningTrees);
        pagoda.Exchange(ref mPagoda, eveningPagoda);
        // Has to stay above the Add at the end of this method, or it would throw out the new
        // tracker as well.
        scrVolumeTracker.ClearAll();
        pagoda.SetRainAlpha(1);
        // The smallest numbers are the most, and the largest cover the tree: without them, the scene is seen again.
        pagoda.arrMatrix[0].visible = pagoda.arrMatrix[2].visible = false;
        scrVolumeTracker.Add(static loudness => Vfx.scrollYMultiplier = loudness, 0.1f, 2);
    }

    private static void DropOff()
    {
        Vfx.ShakeCam(200, 30, 0);
        Vfx.ReverseFlash(2, scrVfxControl.AllRooms);
        Narration.NarrateRowInfo(game.rows[1], NarrateInfoType.Disconnect);
        scrExecuteOnCertainBeat.Add(() => Narration.NarrateRowInfo(game.rows[2], NarrateInfoType.Disconnect), 2);
    }

    private void Sleep()
    {
        pagoda.WakeUp();
        Vfx.StopShakeCam(0);
        StoryStage.FlashAlways();
    }

    // Warnings, when one more miss breaks the heart

    private void PlayLowHealthIfLow()
    {
        var bar = conductor.barNumber;
        // Two players get no warning. As bars below 7 leave here, the "<= 20" further down means 7
        // to 20.
        if (GC.twoPlayerMode || bar < 7 || !Is1HP)
            return;
        // The first arm that fits wins, so an empty counter silences every bar. Bars 22 to 25, 30
        // to 37, 48 and those from 53 on have no beeps, and bar 21 changes the sound for its last
        // two.
        string[] beeps = bar switch
        {
            _ when beepCounter == 0 => [],
            <= 20 or >= 26 and <= 29 => ["sndLowHealthDA", "sndLowHealthDA", "sndLowHealthDA", "sndLowHealthDA"],
            21 => ["sndLowHealthDA", "sndLowHealthDA", "sndLowHealthCSharpA", "sndLowHealthCSharpA"],
            >= 38 and <= 47 or >= 49 and <= 52 => ["sndLowHealthEB", "sndLowHealthEB", "sndLowHealthEB", "sndLowHealthEB"],
            _ => [],
        };
        if (beeps.Length == 0)
        {
            // If he is down to the last miss from bar 19 on, the beeps of 19, 20 and 21 leave the
            // counter at 1: bar 22 plays this sound, and 26 has the last beeps. From bar 18 on,
            // the fourth warning falls on 21, the counter is 0, and bar 22 does not play it.
            if (bar == 22 && beepCounter > 0)
                conductor.PlayBeatInCrotchets("sndMelonMorse", 0);
            Vfx.FlashTextUI("", 0, 0, 40, flash: false);
            return;
        }
        var group = ZVUtils.GetMixerGroup("LowHealthBeeps");
        for (var beat = 0; beat < beeps.Length; beat++)
        {
            conductor.PlayBeatInCrotchets(beeps[beat], beat, 1, group);
            StoryStage.ShowLowHealth(beat);
        }
        if (!narratedLowHealth)
            StoryStage.NarrateLowHealth(0);
        narratedLowHealth = true;
        beepCounter--;
    }
}
