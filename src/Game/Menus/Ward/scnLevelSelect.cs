/*
 * Runs the hospital scene: it builds the wards, fills them with patients and things as the save
 * has them, and turns input into moving, choosing and pausing. OnCreate puts the save in order and
 * makes the helpers, OnStart builds the scene and loads the entities, and OnFrame then handles the
 * input of one frame. The entities stand in one list, which selectedEntityIndex points into, while
 * wards, patients and things hold their views by ward number or by entity. The index starts at -1,
 * on which OnFrameEnd and OnBeat return early. The two locks and dialogueIsRunning decide what
 * input gets through.
 */
namespace Zomvara;

/// <summary>
/// The ward from which the player picks story levels. The player goes from patient to patient and from door to door, by day and by night.
/// </summary>
public sealed partial class scnLevelSelect : scnBase, IStoryWard, IDetailsOwner
{
    public const Level FirstLevel = Level.OrientalTechno;
    public const string LevelSelectDialogueFile = "diaLevelSelect";
    public const string talkToJanitorId = "talkToJanitor";
    public const string talkToJanitorName = "TalkToJanitor";
    public const string artCanvasId = "artCanvas";
    public const string artCanvasName = "ArtCanvas";
    public const string vuzuzChairActionId = "vuzuzChair";
    public const string vuzuzChairName = "VuzuzChair";
    public const string vendingMachineVuzuzActionId = "vendingMachineVuzuz";
    public const string vendingMachineVuzuzName = "VendingMachineVuzuz";
    public const string BasementComputer = "BasementComputer";
    public const string SleevePaint = "sleevePaint";
    public const string ZirDesktop = "ZirDesktop";
    public const string MainElevator = "MainElevator";

    /// <summary>Who walks to a patient stands so far beside them.</summary>
    private const float BesideX = 40;

    /// <summary>
    /// Hides the instance of the base class. It is null while the current scene is of another kind,
    /// since the cast then fails.
    /// </summary>
    public static new scnLevelSelect? instance => scnBase.instance as scnLevelSelect;

    // What the scene is built from
    public GameObject scene = null!;
    /// <summary>
    /// Parent of the wards, so moving it moves them all together.
    /// </summary>
    public Transform verticalMovement = null!;
    public GameObject cameraObject = null!;
    public WardSigns signs = null!;

    /// <summary>Only on touch screens.</summary>
    public MobileUI? mobileUI;

    /// <summary>Dark screens and pictures of the story lie here, over everything but the dialogue.</summary>
    public Transform storyCanvas = null!;
    public HeartMonitor heartMonitor = null!;
    public PatientQuote patientQuote = null!;
    public PartnerLink partnerLink = null!;
    public PauseMenu pauseMenu = null!;
    public ZVGameTransition transitionAnimation = null!;
    public LevelWipe levelWipe = null!;

    /// <summary>Lies on the floor under whoever is selected.</summary>
    public SpriteRenderer selectionLight = null!;

    /// <summary>Everybody and everything, in the order of the level sequence.</summary>
    public List<SelectableEntity> selectableEntities = [];
    /// <summary>
    /// Stays -1 until something is selected. selectedEntity throws at -1, so code that can run
    /// earlier has to test the index or ask selectedPatient.
    /// </summary>
    public int selectedEntityIndex = -1;
    /// <summary>
    /// The ward's number from its plan, which is the key into wards, not a position in a list.
    /// </summary>
    public int currentWardIndex = 1;

    /// <summary>Normal is the day shift, Hard the night shift.</summary>
    public Difficulty currentDifficulty = Difficulty.Normal;
    public Level justPlayedLevel;
    public bool halloweenMode;

    /// <summary>The player can neither move nor choose anything.</summary>
    public bool controlsAreLocked;
    public bool enterIsLocked;
    public bool dialogueIsRunning;

    public readonly List<WalkingSelectableCharacter> walkingCharacters = [];
    private readonly Dictionary<int, WardView> wards = [];
    /// <summary>
    /// Place enters an entity either here or in things, depending on whether it is a
    /// SelectableCharacter.
    /// </summary>
    private readonly Dictionary<SelectableEntity, WardPatient> patients = [];
    private readonly Dictionary<SelectableEntity, WardThing> things = [];
    /// <summary>
    /// Kept in one field so that halloweenMode and the unlocks go by the same calendar.
    /// </summary>
    private readonly WardCalendar calendar = WardCalendar.Today;
    private LevelSelectDreamBubble? dreamBubble;
    private WardSpeech speech = null!;
    private HeldKeys heldKeys = null!;
    private WardSwipe swipe = null!;
    private bool firstFrame = true;

    public SelectableEntity selectedEntity => selectableEntities[selectedEntityIndex];
    /// <summary>
    /// Null before the first selection, and also when a thing is selected instead of a patient.
    /// </summary>
    public SelectableCharacter? selectedPatient => selectedEntityIndex < 0 ? null : selectedEntity as SelectableCharacter;
    public bool isNight => currentDifficulty == Difficulty.Hard;
    public bool doingRobots => WardStory.doingRobots;

    public override PresencePlace presencePlace => PresencePlace.LevelSelect;

    /// <summary>
    /// The patterns give false while ink or artCanvas is null, so this can be asked before they
    /// exist.
    /// </summary>
    public override InputContext inputContext => new(mousePresses: ink is { visible: true } || artCanvas is { isShown: true });
    /// <summary>
    /// Null means that no message can be shown now, because the controls are locked or a dialogue,
    /// a menu, the details or a picture is up.
    /// </summary>
    public override Action<string>? tell =>
        controlsAreLocked || dialogueIsRunning || pauseMenu.showing || heartMonitor.visible || artCanvas.isShown ? null : Tell;
    public override bool dialogueIsPlaying => ink is { isPlaying: true };
    public override ReportPosition reportPosition => Persistence.GetLevelSelectReportPosition();

    protected override void OnCreate()
    {
        base.OnCreate();
        // Hangs the topmost effects on the camera, so that they stay in the picture wherever it
        // moves.
        Vfx.topObjects.SetParent(cameraObject.transform);
        Persistence.SaveAllBesideGame();
        currentLevelSelect = GC.SceneLevelSelect;
        if (Persistence.GetFirstTimePlaying())
        {
            // Cleared before the test below, so this branch isn't taken again even when the player
            // is already past the intro and gets no opening.
            Persistence.SetFirstTimePlaying(false);
            // Whoever skipped the lesson may have cured the first patient already.
            if (LevelSelector.LevelFromString(Persistence.GetLastPlayedLevel()) is Level.None or Level.Intro)
            {
                Persistence.SetLastPlayedLevel(Level.Intro);
                WardStory.Begin(WardOpening.FirstVisit);
            }
        }
        // Runs before OnStart, where LoadLevelData loads the entities from the unlocks.
        WardUnlocks.Repair();
        speech = new WardSpeech(this);
        heldKeys = new HeldKeys(this);
        swipe = new WardSwipe(this);
    }

    protected override void OnStart()
    {
        base.OnStart();
        ink.Load(LevelSelectDialogueFile);
        pauseMenu.Initialize();
        // Has to be set before LoadLevelData, which hangs the lanterns by it.
        halloweenMode = calendar.isHalloweenWeek;
        BuildStory();
        signs.onChosen = EnterAction;
        signs.onArrow = Go;
        signs.onStoryShift = () => Act(GoToStory);
        signs.onWard = ClickWard;
        signs.onClickBegins = BeginClick;
        // The pause key passes through ReadKeys, which OnFrame skips while the controls are
        // locked. A click on the sign doesn't go that way and needs a test of its own.
        signs.onBreak = () =>
        {
            if (!controlsAreLocked && !dialogueIsRunning)
                ShowPauseMenu();
        };
        if (isMobile)
            mobileUI = MobileUI.Make(signs.transform, this);
        LoadLevelData();
        Persistence.GiveLevelAchievements();
        // Comes after the achievements are given, so that they are stored along with the rest.
        SteamIntegration.StoreStats();
        heartMonitor.owner = this;
        if (errorLoadingLevel)
            Tell(TakeLevelError());
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The first selection waits for the first frame, when OnStart has put the entities into
        // the list.
        if (firstFrame)
            SelectFirst();
        advice.Follow();
        // Whoever can't see the ward hears Zir first, and then who is selected.
        if (advice.isOver)
            speech.SayFirst();
        KeepChoosingOff();
        // Only enterIsLocked holds this back here. controlsAreLocked governs the keys read below,
        // so code that wants both off has to set both.
        if (ZVInput.confirmPress && !enterIsLocked)
            PerformEntityAction();
        if (!controlsAreLocked)
            ReadKeys();
        // Once the monitor is going to a level, cancel no longer closes it. This stands after
        // ReadKeys, so if closing the details unlocks the controls, the same press doesn't open
        // the pause menu as well.
        if (ZVInput.cancelPress && heartMonitor is { visible: true, goingToLevel: false })
        {
            CloseDetails();
            ZVInput.NoteNewMenu();
        }
        // The && binds before the ||: cancel hides the picture at any time, confirm only when its
        // comment is over.
        if (artCanvas.isShown && (ZVInput.cancelPress || ZVInput.confirmPress && artCanvas.commentIsOver))
            artCanvas.Hide();
        swipe.TouchUpdate();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        scrVfxControl.FitScreen();
        if (selectedEntityIndex < 0)
            return;
        wards[currentWardIndex].Follow(cameraX);
        signs.Follow(selectedEntity, cameraX);
        // Whoever clicks quickly through the ward means the patients behind the signs that pass below the pointer.
        signs.takeClicks = !clicks.areDouble;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        GraphicsDevice.mostRows = 0;
        heldKeys.EndComplaint();
    }

    public override void OnBeat()
    {
        base.OnBeat();
        if (selectedEntityIndex < 0)
            return;
        // The cast drops the fraction, so beat 4.02 gives true and beat 5.3 gives false. The flag
        // changes from one beat to the next.
        wards[currentWardIndex].OnBeat((int)conductor.currentBeat % 2 == 0);
        signs.OnBeat();
        // Patients of the other wards get no beat.
        foreach (var (entity, patient) in patients)
            if (entity.group == currentWardIndex)
                patient.OnBeat();
    }

    /// <summary>
    /// Renews the dialogue, the signs and the spoken text. It reads selectedEntity, so something
    /// has to be selected when it is called.
    /// </summary>
    public override void Localize()
    {
        base.Localize();
        ink.Load(LevelSelectDialogueFile);
        signs.Localize(currentWardIndex, isNight);
        ShowStoryShift();
        var text = TextOf(selectedEntity);
        signs.ShowText(text);
        speech.Change(text.Message);
    }

    /// <summary>Starts the duet in which dogs sing, if the player has reached it.</summary>
    public override void OnDogCheat()
    {
        if (Persistence.GetStateFromLevel(Level.Diduza) == LevelState.NotAvailable)
            return;
        // This and levelSpeed are statics of scnGame, which outlive the ward. They are set before
        // the level sequence is started.
        scnGame.loadDogMode = true;
        Persistence.UnlockAchievement(Achievement.ZomvaDog, storeStats: true);
        scnGame.levelSpeed = GC.NormalLevelSpeed;
        GoToLevelSequence(nameof(Level.Diduza));
    }

    // Entities

    public SelectableEntity? GetSelectableEntity(string id) => selectableEntities.Find(entity => entity.id == id);

    /// <summary>
    /// Searches by id, whatever the parameter is called. It differs from GetSelectableEntity only
    /// in that a miss is logged; both return null then.
    /// </summary>
    public SelectableEntity? FindSelectableEntity(string name)
    {
        if (GetSelectableEntity(name) is { } entity)
            return entity;
        Log.Warning("SelectableEntity not found: " + name);
        return null;
    }

    /// <summary>The patient with that level, or else the first one.</summary>
    public int GetCharacterIndexFromLevel(Level level) =>
        level == Level.None
            ? 0
            : Math.Max(0, selectableEntities.FindIndex(entity => entity is SelectableCharacter patient && patient.Holds(level)));

    /// <summary>
    /// The index counts through all entities and has to be that of a patient, or the cast throws.
    /// </summary>
    public Level GetLevelWithIndexAndDifficulty(int index, Difficulty difficulty) =>
        ((SelectableCharacter)selectableEntities[index]).levels[difficulty];

    /// <summary>The shift on which the player finds the patient again after a level.</summary>
    public Difficulty GetDifficultyFromIndex(int index)
    {
        var levels = ((SelectableCharacter)selectableEntities[index]).levels;
        // Day is the answer when no level was played or only the intro or the opening credits, and
        // when the level is this patient's normal one or tutorial. Anything else means night, even
        // a level that belongs to another patient.
        var isDay =
            justPlayedLevel is Level.None or Level.Intro or Level.OpeningCreds
            || justPlayedLevel == levels[Difficulty.Normal]
            || justPlayedLevel == levels[Difficulty.Tutorial];
        return isDay ? Difficulty.Normal : Difficulty.Hard;
    }

    /// <summary>
    /// The answer depends on the ward and the shift, so it has to be asked again when either
    /// changes.
    /// </summary>
    public bool IsEntitySelectable(SelectableEntity entity) => entity.group == currentWardIndex && entity.IsEnabled(currentDifficulty);

    /// <summary>The selected patient has a level on both shifts.</summary>
    public bool CharacterHasManyLevels() =>
        selectedEntity is SelectableCharacter { normalEnabled: true, hardEnabled: true } patient
        && patient.levels[Difficulty.Normal] != Level.None
        && patient.levels[Difficulty.Hard] != Level.None;

    /// <summary>Puts everybody into their wards, as the save finds them.</summary>
    public void LoadLevelData()
    {
        // The wards have to exist before Place runs, as it hangs each entity under the ward of its
        // group.
        foreach (var plan in WardPlan.All)
            wards[plan.Number] = WardView.Make(verticalMovement, plan);
        wards[1].lightsAreOut = WardStory.hospitalLightsAreOut;
        if (!ZVUtils.Locked(Level.Montage))
            LiftSheet();
        if (halloweenMode)
            foreach (var ward in (ReadOnlySpan<WardView>)[wards[1], wards[2]])
                ward.HangLanterns();
        // An entity for which the plan has no place is left out. Whatever gets into the list
        // therefore has a gameObject and a view, and the others keep their order.
        foreach (var entity in new WardUnlocks(calendar).Load())
            if (Place(entity))
                selectableEntities.Add(entity);
        // OfType drops the wards whose environment is null.
        environments.AddRange(wards.Values.Select(static ward => ward.environment).OfType<ZVEnvironment>());
        selectableEntities.ForEach(ShowWhoIsAtTheDoor);
        AddWalkers();
    }

    private bool Place(SelectableEntity entity)
    {
        // The plan decides where an entity stands: its Places give the x for an id, counted inside
        // the ward. Without an entry nothing is made, and false keeps the entity out of the list.
        var plan = WardPlan.Of(entity.group);
        if (!plan.Places.TryGetValue(entity.id, out var x))
        {
            Log.Warning(entity is SelectableCharacter ? $"character with id: {entity.id} not found." : "Couldn't find " + entity.id);
            return false;
        }
        entity.gameObject = new GameObject(entity.id, wards[entity.group].transform)
        {
            transform = { localPosition = new(x, WardLook.PatientFloor, 0) },
        };
        // Takes the position in the world, which includes where the ward itself stands, whereas x
        // is only the place within the ward.
        var place = entity.gameObject.transform.position;
        entity.gamePosition = new(place.X, place.Y);
        // The sign of the last patient has to be in the picture too.
        const float roomForSign = 20;
        // Patients pass 20 as the room for their sign, things pass 0.
        entity.cameraOffset = new(plan.CameraOffsetAt(x, entity is SelectableCharacter ? roomForSign : 0), 0);
        // Whatever isn't a patient has to be a SelectableObject, or the cast below throws.
        if (entity is SelectableCharacter patient)
            patients[entity] = WardPatient.Make(patient);
        else
            things[entity] = WardThing.Make((SelectableObject)entity);
        return true;
    }

    /// <summary>Those who go through the wards. While Vuzuz is away, machines do the staff's work.</summary>
    private void AddWalkers()
    {
        if (doingRobots)
        {
            wards[1].AddRobot(Character.ZodiriSecurity, 176);
            wards[1].AddRobot(Character.ZodiriNurse, 440, pace: 130);
            wards[1].AddRobot(Character.ZodiriSecurity, 1010, pace: 90);
            wards[2].AddRobot(Character.ZodiriNurse, 264, pace: 130);
        }
        else
        {
            wards[1].AddPasser(Character.Lucia, 420, 24);
            wards[1].AddPasser(Character.Rodney, 1100, -15);
        }
        // The walkers' destinations are ids of patients, so a changed id has to be changed here
        // too.
        walkingCharacters.Add(
            WalkingSelectableCharacter.Make(
                wards[WardPlan.Gym].transform,
                Character.Athlete,
                static lucky => lucky.dayDestinations = BesidesOf("5-1", "5-2", "5-3", "5-X")
            )
        );
        walkingCharacters.Add(
            WalkingSelectableCharacter.Make(
                wards[10].transform,
                Character.Mark,
                static mark => mark.dayDestinations = BesidesOf("6-2", "6-X", "7-1")
            )
        );

        // Turns ids into destinations in the same order, each shifted by (-40, -2) from the
        // entity, so that the walker stands next to the patient and not on top.
        static List<WalkingSelectableCharacter.Destination> BesidesOf(params string[] ids) =>
            [
                .. ids.Select(static id => new WalkingSelectableCharacter.Destination
                {
                    id = id,
                    keepSpriteVisible = true,
                    offset = new(-BesideX, -2),
                }),
            ];
    }

    /// <summary>
    /// Closing the message unlocks the controls, whoever locked them. That is why the property tell
    /// offers this method only while they are free.
    /// </summary>
    private void Tell(string message)
    {
        controlsAreLocked = true;
        ZVDialog.Make(transform).Tell(message, () => controlsAreLocked = false);
    }

    /// <summary>
    /// OnFrame calls this only while the controls are unlocked. The tests are independent, so two
    /// keys pressed in one frame both act.
    /// </summary>
    private void ReadKeys()
    {
        if (ZVInput.leftPress)
            LeftArrowAction();
        if (ZVInput.rightPress)
            RightArrowAction();
        if (ZVInput.upPress)
            UpArrowAction();
        if (ZVInput.downPress)
            DownArrowAction();
        if (ZVInput.cancelPress)
            ShowPauseMenu();
        // The cancel key may have opened the pause menu just above, in which case held keys must
        // not move the selection behind it.
        if (!pauseMenu.showing)
            heldKeys.Read();
    }
}
