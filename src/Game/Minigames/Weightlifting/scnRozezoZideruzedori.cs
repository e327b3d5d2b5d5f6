/*
 * Runs the weightlifting scene, joining input, barbell, sound and stage. Prepare hands over the
 * stage, barbell and levels, which OnCreate needs for its dialogues, sounds and callbacks; OnStart
 * then loads progress and opens the intro. Each frame, OnFrame steps the metronome, follows input,
 * moves the barbell and fits the lifter's height to it, and OnFrameEnd shows what came of that.
 * The values screen, gameState and paused are shared by these steps and decide which of them act.
 */
using Zomvara.RozezoZideruzedori;
using LiftLevel = Zomvara.RozezoZideruzedori.Level;

namespace Zomvara;

/// <summary>
/// The weightlifting game: two players, or two hands, lift one barbell. It rises with each press, but only while both sides stay level and
/// each player keeps an even pace.
/// </summary>
public sealed partial class scnRozezoZideruzedori : scnBase
{
    public enum Screen
    {
        Intro,
        LevelSelect,
        Gameplay,
        Ending,
        DeleteData,
        LanguageSelection,
    }

    /// <summary>
    /// Playing and Paused belong to a running attempt, in which the metronome is stepped; NoLift
    /// and GoodLift are its outcomes, by which FaceOfLifter picks a face.
    /// </summary>
    public enum GameState
    {
        Playing,
        Paused,
        NoLift,
        GoodLift,
    }

    /// <summary>How high the lifter stretches. The values are the shares of the way, in percent, up to which it is so.</summary>
    public enum HeadHeight
    {
        Low = 33,
        Mid = 66,
        /// <summary>
        /// CheckBodyHeight never compares with this number: whatever exceeds Mid is High, so 66.5
        /// percent already counts as High.
        /// </summary>
        High = 67,
    }

    public const float FadeDuration = 0.5f;

    private const string Story = "diaRozezoZideruzedori";
    /// <summary>
    /// Turns a volume counted in tenths into the sound controller's scale: 7 becomes 0.7.
    /// </summary>
    private const float VolumeStep = 0.1f;
    private const float SecondsAfterDialogue = 1;
    private const float BucklingSeconds = 0.2f;

    private static readonly Color bucklingTint = Color.Rgb(0xFF9D8A);

    // Levels
    public LiftLevel[] levels = [];
    /// <summary>
    /// Clamped to between 0 and levels.Length when loaded. With five levels, the campaign counts as
    /// finished from 4 on, the index of the last level, which is the infinite mode.
    /// </summary>
    public int lastUnlockedLevelIndex;

    /// <summary>The level of the last attempt. Another one begins with its dialogue.</summary>
    public int lastLevelPlayed = -1;

    // The attempt
    public bool paused;
    public bool shouldShowEnding;
    public bool shouldAdvanceLevel;
    /// <summary>
    /// The height the lifter was last stretched to, kept so that CheckBodyHeight acts on changes
    /// alone. As it starts at High, Stretch is first called when the height differs from that.
    /// </summary>
    public HeadHeight headCurrentHeight = HeadHeight.High;
    public readonly InfiniteMode infinite = new();

    // Sound
    public RWSoundController_Vantle soundController = null!;
    public RWSound flexHigh = null!;
    public RWSound flexHighAlt = null!;
    public RWSound flexLow = null!;
    public RWSound flexLowAlt = null!;
    public RWSound dogHigh = null!;
    public RWSound dogHighAlt = null!;
    public RWSound dogLow = null!;
    public RWSound dogLowAlt = null!;
    public RWSound wobbleHigh = null!;
    public RWSound wobbleLow = null!;
    public RWSound dropP1 = null!;
    public RWSound dropP2 = null!;
    public RWSound metronomeLSound = null!;
    public RWSound metronomeRSound = null!;
    public AudioGroup? mixerGroup;
    public AudioSource? ambienceLoopAudioSrc;

    // What is seen
    internal LiftingStage stage = null!;
    public ZVInk inGameInk = null!;
    public ZVInk outGameInk = null!;

    private readonly List<string> announcerLines = [];
    private LiftMetronome metronome = null!;
    private RWSound[] sounds = [];
    private bool dogMode;

    /// <summary>The title names the buttons of a pad, not the keys.</summary>
    private bool tellsOfPad;

    /// <summary>Set while it is being played.</summary>
    public static scnRozezoZideruzedori? gameInstance => instance as scnRozezoZideruzedori;

    public Barbell Barbell { get; private set; } = null!;

    /// <summary>On a pad, all buttons lift. Where one chooses, one of them selects, one goes back, and the cross moves.</summary>
    public override InputContext inputContext
    {
        get
        {
            // The pattern's "or" binds before the &&, so this means Intro or Gameplay, and not
            // paused. A pause in Gameplay thus turns the pad back to choosing.
            var lifts = screen is Screen.Intro or Screen.Gameplay && !paused;
            return new(padPresses: lifts, padPauses: lifts, seatsPlayers: screen == Screen.Intro);
        }
    }

    public override PresencePlace presencePlace => PresencePlace.Weightlifting;
    public override bool dialogueIsPlaying => DialoguePlaying;
    public bool DialoguePlaying => inGameInk.isPlaying || outGameInk.isPlaying;
    public bool isInfiniteMode => LevelIndex >= levels.Length - 1;
    public bool finishedCampaign => lastUnlockedLevelIndex >= levels.Length - 1;

    /// <summary>In the infinite mode the level is that of the round.</summary>
    public LiftLevel CurrentLevel =>
        screen == Screen.Gameplay && isInfiniteMode ? infinite.infiniteModeCurrentLevel ?? levels[LevelIndex] : levels[LevelIndex];

    public Failure failure
    {
        get => Barbell.failure;
        set => Barbell.failure = value;
    }

    /// <summary>The dog sings and lifts in place of the lifter. It can only be changed where levels are chosen.</summary>
    public bool DogMode
    {
        get => dogMode;
        set
        {
            // Elsewhere the change is dropped without a sound, so a cheat entered during an
            // attempt leaves the lifter as it was.
            if (screen != Screen.LevelSelect)
                return;
            dogMode = value;
            stage.lifter.Disguise(value ? LiftingArt.Sprite("dog") : null);
            RWPlaySound(value ? "sndDogHowl" : "sndDogCry");
        }
    }

    public override void OnDogCheat() => DogMode = !DogMode;

    internal static void Register() => Scenes.Register(GC.SceneRozezoZideruzedori, static () => LiftingStage.Build());

    protected override void OnCreate()
    {
        base.OnCreate();
        inGameInk = stage.MakeDialogue(isInGame: true);
        outGameInk = stage.MakeDialogue(isInGame: false);
        inGameInk.Load(Story);
        outGameInk.Load(Story);
        inGameInk.weightlifterInGameDialogue = true;
        // Has to come before the metronome is made, whose constructor takes the controller and
        // both tick sounds; they are null until this call.
        MakeSounds();
        metronome = new LiftMetronome(soundController, metronomeLSound, metronomeRSound, stage.leftLamp, stage.rightLamp);
        Metronome = false;
        // The barbell decides when a weight sounds or the bar topples, and the scene chooses the
        // sound or the words through these callbacks.
        Barbell.onSound = PlayWeightSound;
        Barbell.onTopple = SayTopple;
        Barbell.onHalfway = static () =>
            Narration.Say(ZVString.Get("narration.rozezoZideruzedori.halfway"), NarrationCategory.Notification);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (isBooth)
            ResetProgress();
        ZVRichPresence.instance?.UpdatePresence();
        // Input stays shut until WelcomePlayer, handed to the transition below, opens it. Without
        // that callback the intro would not react to a press.
        canReceiveInput = false;
        DoSceneTransition(fadeIn: true, WelcomePlayer);
        foreach (var level in levels)
            level.Load();
        lastUnlockedLevelIndex = Math.Clamp(Persistence.GetRozezoZideruzedoriLastLevel(), 0, levels.Length);
        LevelIndex = lastUnlockedLevelIndex;
        LoadBarbell();
        SetScreen(Screen.Intro);
        stage.crowd.Play(stage.crowd.neutral);
        scrConductor.LoadSavedAudioSettings();
        // The factors are multiplied into the pans that MakeSounds set, so this must run once per
        // scene. With a strength of 0.5 and an invert of 1, a pan of 0.5 becomes 0.25; a second
        // run would make it 0.125.
        foreach (var sound in sounds)
            sound.Pan *= scrConductor.GlobalPanningStrength * scrConductor.GlobalPanningInvert;
        mixerGroup = ZVUtils.GetMixerGroup(MixerPath.ZirDesktop);
        ShowHowToBegin();
        ListenToMouse();
        // The right button lifts the right side, whatever the players chose for levels.
        if (ZVInput.actuallySwapped)
            ZVInput.SwapP1AndP2Controls(changePersistence: false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (screen == Screen.Intro && tellsOfPad != isGamepad)
            ShowHowToBegin();
        stage.phone?.LayOut();
        if (Metronome && screen == Screen.Gameplay && gameState is GameState.Playing or GameState.Paused)
            metronome.Step(CurrentLevel, gameState == GameState.Paused);
        if (canReceiveInput)
            FollowInput();
        else if (!isLeaving && questionDelay.isOverForKeys)
            ZVInput.KeepCancel();
        // CheckBodyHeight reads the barbell's LowerShare, so it has to follow this step, or the
        // lifter would lag a frame behind. While a score shows, the height is left as it was.
        Barbell.Step(Time.deltaTime, ShowingScore);
        if (!ShowingScore)
            CheckBodyHeight();
        stage.ShowButtons(P2Held, P1Held);
        // Results and the ending only go on with a press. There the way out would do nothing.
        stage.exit?.gameObject.SetActive(screen != Screen.Ending && (screen != Screen.Gameplay || !paused && !ShowingScore));
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // In a pause, it would lie under the metronome's lamp.
        stage.ShowGoal(screen == Screen.Gameplay && !inGameInk.isPlaying && !paused);
        stage.Buckle(Barbell.unbalancedWarning ? bucklingTint : Color.white, BucklingSeconds);
        stage.Follow(Barbell, FaceOfLifter);
        if (DialoguePlaying)
            lastTimeDialogueWasPlayed = Time.time;
    }

    protected override void OnApplicationFocus(bool focused)
    {
        base.OnApplicationFocus(focused);
        // These sounds go past the mixer's groups, so they have to be muted by themselves.
        soundController.Volume = scrGameManager.volume * VolumeStep;
    }

    protected override void OnApplicationPause(bool paused)
    {
        base.OnApplicationPause(paused);
        // The parameter hides the field of the same name: it tells of the application, not of the
        // player's pause. On return, the metronome's old sounds are cleared before a new bar
        // begins.
        if (paused || !Metronome)
            return;
        metronome.ClearMetronomeSounds();
        metronome.StartBar();
    }

    internal void Prepare(LiftingStage newStage, Barbell barbell, LiftLevel[] newLevels) =>
        (stage, Barbell, levels) = (newStage, barbell, newLevels);

    // Sounds

    public AudioSource? RWPlaySound(string sound, float volume = 1, float pitch = 1) =>
        scrConductor.PlayImmediately(sound, volume, mixerGroup, pitch);

    /// <summary>Plays the first sound in dog mode, else the second.</summary>
    private void PlayMenuSound(string dogSound, string usualSound) => RWPlaySound(DogMode ? dogSound : usualSound);

    private void MakeSounds()
    {
        soundController = new RWSoundController_Vantle();
        soundController.Setup();
        const float Side = 0.5f;
        // A new sound has to be listed here, since the loops that call Setup and apply the panning
        // settings go through this array.
        sounds =
        [
            flexHigh = Sound("sndLiftHigh", Side),
            flexHighAlt = Sound("sndLiftHighAlt", Side),
            flexLow = Sound("sndLiftLow", -Side),
            flexLowAlt = Sound("sndLiftLowAlt", -Side),
            dogHigh = Sound("sndLiftDogHigh", Side),
            dogHighAlt = Sound("sndLiftDogHighAlt", Side),
            dogLow = Sound("sndLiftDogLow", -Side),
            dogLowAlt = Sound("sndLiftDogLowAlt", -Side),
            wobbleHigh = Sound("sndLiftWobbleHigh", Side),
            wobbleLow = Sound("sndLiftWobbleLow", -Side),
            dropP1 = Sound("sndLiftDropRight", Side),
            dropP2 = Sound("sndLiftDropLeft", -Side),
            metronomeLSound = Sound("sndLiftTickLeft", -Side),
            metronomeRSound = Sound("sndLiftTickRight", Side),
        ];
        foreach (var sound in sounds)
            sound.Setup(soundController);
        soundController.Volume = Persistence.GetGlobalVolume() * VolumeStep;

        RWSound Sound(string name, float pan) => RWSound.Make(transform, name, volume: 1, pan);
    }

    private void PlayWeightSound(Weight weight, WeightSound kind)
    {
        // The dog has lifting sounds of its own but shares wobbles and drops. The last two arms
        // take every remaining kind, so one added to WeightSound would sound like a drop until it
        // gets its own arms.
        var sound = (kind, weight.IsP1Weight) switch
        {
            (WeightSound.Lift, true) => DogMode ? dogHigh : flexHigh,
            (WeightSound.Lift, false) => DogMode ? dogLow : flexLow,
            (WeightSound.AltLift, true) => DogMode ? dogHighAlt : flexHighAlt,
            (WeightSound.AltLift, false) => DogMode ? dogLowAlt : flexLowAlt,
            (WeightSound.Wobble, true) => wobbleHigh,
            (WeightSound.Wobble, false) => wobbleLow,
            (_, true) => dropP1,
            (_, false) => dropP2,
        };
        sound.Play();
    }

    private void SayTopple()
    {
        // Cuts off what is being read, so that the topple is heard at once. P1 has the right side:
        // with p1Y at 5 and p2Y at 3, the words are those for the left. Failures other than
        // Consistency are told as too slow, so failure has to be set before the barbell calls
        // this.
        Narration.Stop();
        Narration.Say(
            ZVString.Get("narration.rozezoZideruzedori.topple" + (Barbell.p1Y > Barbell.p2Y ? "Left" : "Right"))
                + Narration.ShortPause
                + ZVString.Get("rozezoZideruzedori." + (failure == Failure.Consistency ? "tooInconsistent" : "tooSlow")),
            NarrationCategory.Notification
        );
    }

    private void ShowHowToBegin()
    {
        // Remembered so that OnFrame notices a change between pad and keys, and sets the words
        // again just then.
        tellsOfPad = isGamepad;
        var words = ZVString.Get("rozezoZideruzedori.holdToBegin");
        MenuWords.Set(stage.howToBegin, words);
        Narration.SetInstructions(
            words + Narration.ShortPause + ZVString.Get("narration.rozezoZideruzedori.resetProgress"),
            NarrationActionName.ToExit
        );
    }

    private void WelcomePlayer()
    {
        PlaySound("sndChampionshipIntro", 1, ZVUtils.GetMixerGroup(MixerPath.MenuMusic));
        Narration.Say(
            ZVString.Get("rozezoZideruzedori.title") + Narration.ShortPause + ZVString.Get("rozezoZideruzedori.holdToBegin"),
            NarrationCategory.Navigation
        );
        canReceiveInput = true;
    }

    private void CheckBodyHeight()
    {
        // A LowerShare of 0.5 makes 50, which is above 33 but within 66, hence Mid. Low has to be
        // tested first, as 20 would pass the test for Mid too.
        var percent = Barbell.LowerShare * 100;
        var height = HeadHeight.High;
        if (percent <= (int)HeadHeight.Low)
            height = HeadHeight.Low;
        else if (percent <= (int)HeadHeight.Mid)
            height = HeadHeight.Mid;
        if (headCurrentHeight == height)
            return;
        headCurrentHeight = height;
        stage.lifter.Stretch(height);
    }

    /// <summary>
    /// The arms are tried in order. A good lift makes a happy face unless isRunOver is set; then it
    /// falls to the second arm and looks unhappy, like a failed one. Results go before the balance
    /// warning, and that before the height.
    /// </summary>
    private Lifter.Face FaceOfLifter =>
        gameState switch
        {
            GameState.GoodLift when !isRunOver => Lifter.Face.Happy,
            GameState.GoodLift or GameState.NoLift => Lifter.Face.Unhappy,
            _ when Barbell.unbalancedWarning => Lifter.Face.Strained,
            _ => headCurrentHeight == HeadHeight.High ? Lifter.Face.Hopeful : Lifter.Face.Calm,
        };
}
