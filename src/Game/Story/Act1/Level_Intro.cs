using System.Numerics;

namespace Zomvara;

/// <summary>
/// The first level. In the cellar Zir takes the player for the help that he ordered, and the Farmer lends his bed for the first five sevens.
/// The dialogue "diaIntro" leads through it and calls the level's methods.
/// </summary>
public sealed class Level_Intro : LevelBase
{
    public enum LevelPhase
    {
        TitleScreen,
        FirstDialogue,
        Tutorial,
        AfterTutorial,
        OpeningCredits,
    }

    private const string Story = "diaIntro";
    private const string BoothSuffix = "_EXPO";

    /// <summary>The lesson begins again after a visit to the alarm clock. Who everybody is has been said.</summary>
    private const string AgainSuffix = "_AGAIN";
    private const float FadeInDuration = 3;
    private const float BasementBPM = 82;

    /// <summary>People stand behind the Long Bed, so far above the middle of the picture.</summary>
    private const float StageY = 56;

    /// <summary>The floor before the bed, on which they are mirrored, lies so far below them.</summary>
    private const float FloorBelow = 55;
    private const float ReflectionHeight = 1f / 3;
    private const float ReflectionOpacity = 0.4f;
    private const int ReflectionOrder = 10;

    /// <summary>In the cellar, the player's hand comes in by so much higher.</summary>
    private const float HandsOverPanel = 74;

    /// <summary>A press that hits comes first: only when it has been judged is it known whether somebody presses on every beat.</summary>
    private const float JudgedAfterSeconds = 0.1f;

    private Lesson lesson = null!;
    private scrChar zir = null!;
    private scrChar farmer = null!;
    private Background backgroundNotes = null!;

    /// <summary>The notes, and what lies over them.</summary>
    private Background[] classroom = [];
    private ZVBasement zvBasement = null!;
    private LevelPhase levelPhase = LevelPhase.TitleScreen;
    private readonly FirstPresses presses = new();
    private bool comesFromClock;

    /// <summary>The bar before the first one of the lesson; -1 until it begins.</summary>
    private int firstBarOnTutorial = -1;
    private int relativeBar;

    /// <summary>-1 until the dialogue asks for the song, 0 until the next bar, then 1.</summary>
    private int playTutorialMusic = -1;
    private float extraRatio = 1;
    private float raisedHands;

    private static Character characterToShow => Character.Farmer;
    private static string Suffix => scnBase.isBooth ? BoothSuffix : "";
    private string OpeningSuffix => comesFromClock ? AgainSuffix : Suffix;

    /// <summary>The classroom hides the cellar, and people come in from the side.</summary>
    public override SpeakerPlace? PlaceOf(Character speaker) =>
        base.PlaceOf(speaker)
        ?? (classroom is [{ visible: false }, ..] ? SpeakerPlaces.Of(speaker, zir) ?? SpeakerPlaces.Of(speaker, farmer) : null);

    public override void Init()
    {
        multiroom = true;
        songsUsed = ["sndIntro2", Lesson.Song];
        hideHandsAfterStart = true;
        levelToSkipTo = (int)(scnBase.isBooth ? Level.OrientalInsomniac : Level.OrientalTechno);
        levelType = scnBase.isBooth ? LevelType.Tutorial : LevelType.Intro;
        game.handControllerOnTop.shouldShow = false;
        extraRatio = (float)Screen.width / Screen.height / scrVfxControl.DefaultAspectRatio;
        lesson = new Lesson(this, Story);
        comesFromClock = scnBase.lastSceneName == GC.SceneCalibration && Persistence.GetPressHabit() != 0;
        if (game.changesStory)
            Persistence.SetPressHabit(0);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        yield return Wait.For(game.StartRoutine(base.LoadBigAssets()));
        const int notesOrder = 20;
        backgroundNotes = Vfx.AddBg("many_notes_tile_filled", -0.1f, -0.1f);
        classroom = [backgroundNotes, .. ZVUtils.AddClassroom(Color.Rgb(0xf4d197), Color.Rgb(0xfbe9c4))];
        for (var i = 0; i < classroom.Length; i++)
            classroom[i].SetBackgroundOrder(notesOrder + i).visible = false;
        ink.Load(Story);
        ink.SetPanelSide(PanelSide.Bottom);
        zvBasement = LoadLevelAsset<ZVBasement>();
    }

    public override void preactions()
    {
        switch (levelPhase)
        {
            case LevelPhase.TitleScreen when conductor.barNumber == 1:
                OpenCellar();
                break;
            case LevelPhase.FirstDialogue when playTutorialMusic == 0:
                playTutorialMusic = 1;
                conductor.SetBPM(Lesson.BPM);
                conductor.crotchetsPerBar = DefaultCrotchetsPerBar;
                PlayMusic(Lesson.Song);
                break;
            case LevelPhase.Tutorial:
                Teach();
                break;
        }
    }

    public override void actions()
    {
        if (levelPhase != LevelPhase.Tutorial)
            return;
        presses.CountAnew();
        relativeBar = conductor.barNumber - firstBarOnTutorial;
    }

    // What the dialogue calls

    [LevelCall]
    public void ShowBasement()
    {
        foreach (var layer in classroom)
            layer.visible = false;
        Vfx.BgColor(Color.black, 0);
        game.gameState = GameState.Cutscene;
        game.ShowCutsceneBars(true);
        Vfx.SetHorizontalStripsVisible(false);
        zvBasement.StartAmbiences(FadeInDuration);
    }

    [LevelCall]
    public void PlayTutorialMusic()
    {
        playTutorialMusic = 0;
        game.statusText.showYPos = LEDSign.LessonY;
        foreach (var layer in classroom)
        {
            if (extraRatio > 1)
                layer.transform.localScale = new Vector3(extraRatio, 1, 1);
            layer.visible = true;
            layer.SetAlphaWithoutCoroutine(0).FadeIn(0.5f);
        }
        var hands = game.handControllerOnTop;
        hands.gameObject.SetActive(true);
        hands.transform.TweenLocalMove(hands.transform.localPosition - new Vector3(0, raisedHands, 0), 0.5f);
        raisedHands = 0;
        game.gameState = GameState.Handmode;
        zvBasement.StopAmbiences(FadeInDuration);
    }

    [LevelCall]
    public void ShowArm()
    {
        game.handControllerOnTop.gameObject.SetActive(true);
        // They talk about the hand, so it comes in over the panel.
        raisedHands = HandsOverPanel;
        game.handControllerOnTop.transform.y += raisedHands;
        game.handControllerOnTop.SlideIn();
        game.handControllerOnTop.SetHandsInFront(inFront: true, beforeGameStart: false);
    }

    [LevelCall]
    public void CreateRow()
    {
        Tweens.Kill(farmer.transform);
        game.repositionRows = false;
        var row = Lesson.WheelIn(RowType.Classic, 1);
        Lesson.Glow();
        row.ent!.character.transform.x = 0;
        if (!Narration.IsEnabled)
            return;
        scrConductor.PlayImmediately(GC.PatientConnectSound, 1, game.cuesoundsGroup);
        Narration.NarrateRowInfo(row, NarrateInfoType.Connect, narrateSkipBeats: false, customRowLength: -1);
    }

    [LevelCall]
    public void GoToAlarmClock()
    {
        if (game.changesStory)
            Persistence.SetPressHabit(presses.habit);
        scnBase.ReturnHereAfterCalibration();
        scnBase.GoToCalibration();
    }

    /// <summary>Dialogues of older versions call it. The lesson begins by itself when the talk before it has ended.</summary>
    [LevelCall]
    public void ShowTutorial() { }

    // The cellar

    private void OpenCellar()
    {
        game.gameState = GameState.Cutscene;
        game.ShowCutsceneBars(true);
        conductor.SetBPM(BasementBPM);
        conductor.crotchetsPerBar = 4;
        conductor.PlayNoSong();

        var stage = new GameObject("sceneContainer").transform;
        scrVfxControl.CenterThis(stage);
        stage.y += StageY;
        zir = Enter(Character.Zir, "typing", stage, new Vector3(-500, 0, 0), mirrored: true);
        farmer = Enter(characterToShow, GC.NeutralExpression, stage, new Vector3(220, 0, 0), mirrored: false);
        foreach (var thing in zvBasement.onFloor)
            Mirror(thing);
        game.rooms[0].backgroundOverlay.SetColor(Color.black.WithAlpha(0.43f));
        if (!scnBase.isBooth)
            levelPhase = LevelPhase.FirstDialogue;
        game.StartRoutine(IntroSequence());
    }

    /// <summary>Somebody on the wet floor, with a faint picture below.</summary>
    private scrChar Enter(Character who, string expression, Transform stage, Vector3 at, bool mirrored)
    {
        var person = Make(who.ToString(), stage, at, new Vector3(mirrored ? -1 : 1, 1, 1));
        var reflection = Make(who + "Reflection", person.transform, new Vector3(0, -FloorBelow, 0), new Vector3(1, -ReflectionHeight, 1));
        person.sprite.sortingLayer = SortingLayer.Background;
        person.sprite.sortingOrder = zvBasement.longBed.sortingOrder - 1;
        reflection.usesOwnShaderData = true;
        reflection.shaderData.opacity = ReflectionOpacity;
        reflection.sprite.sortingLayer = SortingLayer.Background;
        reflection.sprite.sortingOrder = ReflectionOrder;
        return person;

        scrChar Make(string name, Transform parent, Vector3 place, Vector3 scale)
        {
            var made = scrChar.Create(who, expression);
            made.gameObject.name = name;
            made.transform.SetParent(parent);
            made.transform.localPosition = place;
            made.transform.localScale = scale;
            return made;
        }
    }

    /// <summary>Things of the cellar are drawn from its upper edge, so their pictures turn over around the line on which they stand.</summary>
    private static void Mirror(SheetSprite thing)
    {
        var reflection = new GameObject(thing.name + "Reflection", thing.transform)
        {
            transform =
            {
                localPosition = new Vector3(0, -ZVBasement.FloorLine * (1 + ReflectionHeight), 0),
                localScale = new Vector3(1, -ReflectionHeight, 1),
            },
        }.AddComponent<SheetSprite>();
        reflection.sprite = thing.sprite;
        reflection.color = Color.white.WithAlpha(ReflectionOpacity);
        reflection.sortingLayer = SortingLayer.Background;
        reflection.sortingOrder = ReflectionOrder;
    }

    private IEnumerator<Wait> IntroSequence()
    {
        var room = game.rooms[0];
        yield return Wait.Frame;
        room.backgroundOverlay.TweenColorTo(Color.clear, FadeInDuration);
        if (!scnBase.isBooth)
        {
            room.SetVignette(true);
            room.SetVignetteAlpha(0);
            Tween.Run(FadeInDuration, share => room.SetVignetteAlpha(0.4f * share), new() { target = room });
            room.vignette.transform.localScale *= new Vector3(extraRatio, 1, 1);
        }
        yield return Wait.Seconds(1);
        if (scnBase.isBooth)
        {
            Lesson.OfferToSkip();
            levelPhase = LevelPhase.FirstDialogue;
        }
        yield return Wait.For(game.StartRoutine(ink.RunAndWait(Story, "part1" + OpeningSuffix, RunPart2Ish)));
    }

    /// <summary>From now on the dialogue stands above the row, and the hand below it.</summary>
    private void RunPart2Ish()
    {
        Lesson.ShowTalksAbove();
        lesson.Say("part2ish" + OpeningSuffix, () => levelPhase = LevelPhase.Tutorial);
    }

    // The lesson

    private void Teach()
    {
        if (firstBarOnTutorial == -1)
            firstBarOnTutorial = conductor.barNumber - 1;
        relativeBar = conductor.barNumber - firstBarOnTutorial;
        presses.CountAnew();
        if (relativeBar <= 5)
        {
            game.handControllerOnTop.shouldShow = true;
            game.handControllerOnTop.Show(true);
        }
        switch (relativeBar)
        {
            case 1:
                StartLesson();
                break;
            case 2 or 3 or 4:
                Lesson.RepeatBeats(this);
                var praise = "tutorial" + relativeBar;
                Lesson.OnHitOnce(() => lesson.SayAndGoOn(praise));
                break;
            case 5:
                Lesson.RepeatBeats(this);
                game.nurseCount = false;
                scrExecuteOnHit.Clear(clearUnoverwritables: false);
                Lesson.OnHitOnce(() =>
                {
                    lesson.SayAndJump("tutorial5");
                    OffBeat(1);
                });
                break;
            case 6:
                EndLesson();
                break;
        }
    }

    private void StartLesson()
    {
        game.rooms[0].showTextAboveBeatboxes = true;
        scrExecuteOnUpdate.Add(CountPresses);
        game.nurseCount = true;
        Lesson.Instruct("status.hitOnSeventhBeat");
        OnBeatClassic(1, 1, 0);
        scrExecuteOnHit.Add(() => lesson.SayAndGoOn("tutorial1Perfect"), HitType.Hit, persistent: false, autoDelete: true);
        scrExecuteOnHit.Add(
            () => Timer.Add(() => presses.hasHitOnce = true, JudgedAfterSeconds),
            HitType.Hit,
            persistent: false,
            autoDelete: true,
            overwrite: false
        );
        Lesson.React(HitType.JustMiss, Help);
        Lesson.React(HitType.BigMiss, Help);
        Lesson.React(HitType.MissCompletely, AskForPress);
    }

    private void AskForPress()
    {
        presses.MissSeven();
        if (!SpeaksOfClock())
            lesson.Say("tutorial1NoInput");
    }

    private void Help()
    {
        presses.hasHitOnce = true;
        if (presses.helpgiven)
        {
            // The press that was just judged isn't counted yet.
            Timer.Add(HelpAgain, JudgedAfterSeconds);
            return;
        }
        presses.helpgiven = true;
        presses.CountAnew();
        SayBeforeSeven("tutorial1Miss");
    }

    private void HelpAgain()
    {
        // Whoever presses on every beat is often early at the seventh, too, and no clock can mend that.
        if (presses.areOnEveryBeat)
            ForbidOtherBeats();
        else
            SpeaksOfClock();
        presses.CountAnew();
    }

    /// <summary>Whoever is always early or always late can press as steadily as he likes: the lesson never ends.</summary>
    private bool SpeaksOfClock()
    {
        if (presses.hasHeardOfClock || presses.habit == 0 || scnBase.isBooth || ink.isPlaying)
            return false;
        presses.hasHeardOfClock = true;
        SayBeforeSeven(presses.habit < 0 ? "AlwaysEarly" : "AlwaysLate");
        return true;
    }

    /// <summary>The next seven waits until this was said.</summary>
    private void SayBeforeSeven(string knot)
    {
        game.StopBeats(killHalfwayPlayingSounds: false, -1);
        var talk = lesson.SayAndWait(knot, () => OnBeat(1));
        // From the second bar on, each one is repeated until somebody hits its seven.
        if (relativeBar > 1)
            talk.BeatLoopOnlyOnEnd();
        OffBeat(1);
    }

    /// <summary>Notices who presses on every beat instead of the seventh.</summary>
    private void CountPresses()
    {
        if (game.paused)
            return;
        if (ZVInput.anyPlayerPress)
            presses.Count(hasBeats: game.beats.Count > 0);
        if (presses.areOnEveryBeat && relativeBar == 1 && !presses.hasHitOnce)
            Timer.Add(EveryBeat, JudgedAfterSeconds);
    }

    private void EveryBeat()
    {
        if (presses.hasHitOnce || !presses.areOnEveryBeat || relativeBar != 1)
            return;
        presses.StopCounting();
        ForbidOtherBeats();
    }

    private void ForbidOtherBeats()
    {
        Vfx.ShoutEffect();
        SayBeforeSeven("EveryBeat");
    }

    private void EndLesson()
    {
        LEDSign.status = "";
        OffBeat(1);
        game.DeleteRow(1);
        levelPhase = LevelPhase.AfterTutorial;
        scrExecuteOnCertainBeat.Add(() => Vfx.FadeOut(0.5f, scrVfxControl.AllRooms), 0);
        scrExecuteOnCertainBeat.Add(() => game.StartRoutine(LoadNextLevel()), 1);
    }

    private IEnumerator<Wait> LoadNextLevel()
    {
        // It would lie under the panel.
        game.handControllerOnTop.Show(false);
        ink.SetPanelSide(PanelSide.Bottom);
        ink.SetPortraitSide(PortraitSide.Left);
        yield return Wait.For(game.StartRoutine(ink.RunAndWait(Story, "part2" + Suffix)));
        FadeOutMusic(1);
        zvBasement.StopAmbiences(1);
        yield return Wait.Seconds(1);
        if (game.changesStory)
            Persistence.SetFirstTimePlaying(false);
        // The ward shows the first patient as one whom the player has met.
        if (game.changesStory && !scnBase.isBooth)
            Persistence.SetLevelRank(nameof(Level.OrientalTechno), Rank.NotFinished, force: false, setResult: true);
        scnBase.GoToLevelWithEnum((Level)levelToSkipTo);
    }
}
