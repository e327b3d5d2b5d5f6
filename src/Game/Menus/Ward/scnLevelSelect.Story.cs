namespace Zomvara;

// What the story shows in the ward, and what its dialogues can do here.
public sealed partial class scnLevelSelect
{
    private const float SpotlightAlpha = 0.5f;

    // These were seen since the game was started.
    public static bool bitternessWarningPlayed;
    public static bool robotJanitorDialoguePlayed;
    public static bool steamOverlayDialoguePlayed;

    public ArtCanvas artCanvas = null!;
    public VizWalk viz = null!;
    public WardEvents events = null!;

    /// <summary>The entity behind the door through which the player went last.</summary>
    public string previousWard = "";

    private EntityActions actions = null!;
    private PassedLevelScenes passedLevel = null!;
    private ActIntros actIntros = null!;
    private WardAdvice advice = null!;
    private AthleteDream dream = null!;
    private WardPerson? zuredaAct5Blockage;

    /// <summary>Vuzuz stays in her chair until the dialogue after her level sends her to the machine.</summary>
    private bool dontMoveVuzuzYet;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics() => bitternessWarningPlayed = robotJanitorDialoguePlayed = steamOverlayDialoguePlayed = false;

    public static bool HasCutscene(string name) => Resources.LoadText(PathForCutscene(name)) is not null;

    /// <summary>Plays a cutscene. The story goes on without one that isn't there.</summary>
    public static void PlayCutscene(string name)
    {
        if (HasCutscene(name))
        {
            GoToCutscene(name);
            return;
        }
        Log.Info($"There is no cutscene \"{name}\"; the story goes on in the ward.");
        Persistence.EndScene();
        if (name == WardStory.WayHome)
            GoToLevelWithEnum(Level.HelpingHands);
        else
            GoToLevelSelect();
    }

    /// <summary>The story has nothing more to show: the player may go on.</summary>
    public void GiveControlsBack()
    {
        controlsAreLocked = dialogueIsRunning = false;
        SetUIVisible(true);
        speech.NoteKeys();
    }

    /// <summary>A scene of the story was played to its end in the ward.</summary>
    public void EndStoryScene()
    {
        Persistence.EndScene();
        GiveControlsBack();
        // The talk may have begun while the voice was about to say who stands there.
        UpdateUI();
    }

    /// <summary>After a talk, whoever can't see the ward hears again who is selected there.</summary>
    public void EndTalk()
    {
        GiveControlsBack();
        speech.Repeat();
    }

    /// <summary>Lights the selected one.</summary>
    public void FocusSpotlight(bool playSwitchSound) =>
        Vfx.SpotlightFocusFromCenter(
            selectedEntity.gamePosition.X,
            SpotlightAlpha,
            playSwitchSound,
            ZVUtils.GetMixerGroup(MixerPath.StoryLevelSelect),
            1
        );

    public static void OpenSpotlight() =>
        Vfx.SpotlightOpenAllTheWay(1, playSwitchSound: true, ZVUtils.GetMixerGroup(MixerPath.StoryLevelSelect));

    public bool isInDream => dream.isSeen;

    public WardView ViewOf(int ward) => wards[ward];

    public WardPerson? PersonOf(string patient) =>
        GetSelectableEntity(patient) is { } entity && patients.TryGetValue(entity, out var shown) ? shown.first : null;

    /// <summary>The player arrives behind a door.</summary>
    public void EnterWard(SelectableEntity at)
    {
        speech.changingWard = true;
        MoveCamera(selectableEntities.IndexOf(at), animateCamera: false, force: true);
        UpdateUI();
    }

    /// <summary>Makes somebody or something selectable by day.</summary>
    public void Reveal(string id)
    {
        if (FindSelectableEntity(id) is not { } entity)
            return;
        entity.normalEnabled = true;
        UpdateUI(refreshCharacters: true);
    }

    /// <summary>Opens a door for good.</summary>
    public void UnlockEntrance(string id)
    {
        if (FindSelectableEntity(id) is not { } door)
            return;
        door.normalEnabled = door.hardEnabled = true;
        ShowWhoIsAtTheDoor(door);
    }

    // What dialogues can do

    public void ShakeCamera() => actions.Shake();

    public void CancelSongCall() => conductor.volumeTween?.Kill();

    public void RestartMusic()
    {
        conductor.StopSong();
        StartConductor();
    }

    public void StartAmbiences(float fadeDuration) => StartAllAmbiences(fadeDuration);

    public void StopAmbiences(float fadeDuration) => StopAllAmbiences(fadeDuration);

    public void DoAthleteWardTransition() => WhenDialogueHasEnded(dream.DoAthleteWardTransition);

    public void DoAct5Intro() => WhenDialogueHasEnded(() => StartRoutine(actIntros.Act5IntroCo(instant: false)));

    public void LiftSheet() => wards[WardPlan.Count].LiftSheet();

    public SpeakerPlace? PlaceOf(Character speaker) => wards[currentWardIndex].PlaceOf(speaker);

    public void GoToAlarmClock() =>
        WhenDialogueHasEnded(static () =>
        {
            ReturnHereAfterCalibration();
            GoToCalibration();
        });

    public void MoveVuzuzToVendingMachine() => WhenDialogueHasEnded(GetVuzuzUp);

    /// <summary>
    /// A story reads ahead, so it calls while its last line is still shown. What it called must not come before what follows the dialogue.
    /// </summary>
    private void WhenDialogueHasEnded(Action act)
    {
        StartRoutine(Follow());

        IEnumerator<Wait> Follow()
        {
            yield return Wait.Until(static () => !ink.isPlaying);
            yield return Wait.RealSeconds(0.1);
            act();
        }
    }

    /// <summary>Vuzuz gets up and buys soup. The screen is dark meanwhile.</summary>
    private void GetVuzuzUp()
    {
        dontMoveVuzuzYet = false;
        StartFadeOut(1);
        Timer.Add(
            () =>
            {
                PlaceVuzuz();
                UpdateUI(refreshCharacters: true);
                StartFadeIn();
                GiveControlsBack();
                UpdateMusic(selectedEntity, changedArea: true);
            },
            1
        );
    }

    private void BuildStory()
    {
        actions = new EntityActions(this);
        passedLevel = new PassedLevelScenes(this);
        viz = new VizWalk(this);
        events = new WardEvents(this);
        dream = new AthleteDream(this);
        artCanvas = new ArtCanvas(this);
        actIntros = new ActIntros(this);
        advice = new WardAdvice(this);
        artCanvas.Build(storyCanvas);
        actIntros.Build(storyCanvas);
    }

    private void ShowWhoIsAtTheDoor(SelectableEntity door)
    {
        if (door is { id: "GoToZivuZoroRoom", normalEnabled: true })
            viz.ActivateEntranceViz();
        if (door is not { id: "GoToAthleteWard", normalEnabled: true } || ZVUtils.Passed(Level.CareLess) || zuredaAct5Blockage is not null)
            return;
        zuredaAct5Blockage = WardPerson.Make(door.gameObject!.transform, "Zureda", Character.Barista, WardLook.Patients);
        zuredaAct5Blockage.Outline(Theme.Ink);
    }

    /// <summary>Decides whether the story has something to show before the player may move.</summary>
    private void CheckForCutscene()
    {
        if (Persistence.ReturnToScene() is { } interrupted)
        {
            Play(interrupted);
            return;
        }
        var opening = WardStory.Next(selectedPatient, justPlayedLevel, isFromTitle: lastSceneName is null or GC.SceneMainMenu);
        switch (opening)
        {
            case WardOpening.None:
                Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
                break;
            case WardOpening.LevelJustPassed:
                // The result of the level stays until the patient has given thanks, also if the game is closed meanwhile.
                controlsAreLocked = true;
                dontMoveVuzuzYet = justPlayedLevel == Level.Diduza;
                StartRoutine(passedLevel.LevelJustPassedSequenceCo(selectedPatient!));
                break;
            default:
                Play(WardStory.Begin(opening) ?? opening.ToString());
                break;
        }
    }

    /// <summary>Plays a scene by the name that the slot keeps: an opening of the ward, the level of a new patient, or a cutscene.</summary>
    private void Play(string scene)
    {
        controlsAreLocked = true;
        if (scene == nameof(WardOpening.FirstVisit))
            StartRoutine(passedLevel.IntroTransitionCo());
        else if (Enum.TryParse(scene, out WardOpening opening))
            actIntros.Play(opening);
        else if (LevelSelector.LevelFromString(scene) is not Level.None and var level)
            StartRoutine(passedLevel.ReturnToIntroductionCo(level));
        else
            PlayCutscene(scene);
    }

    private void PlaceJanitors()
    {
        var playedIn = selectableEntities[GetCharacterIndexFromLevel(justPlayedLevel)].group;
        foreach (var (entity, thing) in things)
        {
            if (!entity.id.StartsWith(talkToJanitorName, StringComparison.Ordinal))
                continue;
            if (doingRobots)
                thing.person!.Become(Character.ZodiriJanitorReal, GC.NeutralExpression);
            if (Janitors.AreAllAway(justPlayedLevel) || !Janitors.Stays(entity, justPlayedLevel, playedIn))
                entity.normalEnabled = entity.hardEnabled = false;
        }
    }

    private void PlaceVuzuz()
    {
        if (dontMoveVuzuzYet || !WardStory.vuzuzIsAtVendingMachine)
            return;
        WardUnlocks.MoveVuzuzToVendingMachine(selectableEntities);
        if (selectedEntity.id != "3-X")
            return;
        MoveCamera(selectableEntities.FindIndex(static e => e.id == vuzuzChairName), animateCamera: false);
        // It is ten to twelve at night.
        currentDifficulty = Difficulty.Hard;
        SetBackgroundAppearance(currentDifficulty);
    }
}
