/*
 * Runs the calibration as a chain of pages: an intro, a choice between tap and slam, a page where
 * the player shifts the lights, and a test of ten presses with its results. ChangeToPage enters a
 * page; then OnFrameEnd calls FollowPage in the frames without a dialogue, which reads the input
 * and starts the dialogue whose end enters the next page. BeepLoop keeps the time and calls back
 * for the lights, TapTest judges the presses, and ZVCalibration holds the offsets. ExitScreen can
 * end it from any page and fades to the scene in nextSceneName.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>
/// Measures how late the player sees the picture and presses. An alarm clock tests the reflexes: first those of the eye, then those of the
/// hand.
/// </summary>
public class scnCalibration : scnBase
{
    public enum CalibrationPage
    {
        None,
        Intro,
        PreferenceSelection,
        Visual,
        Input,
    }

    /// <summary>
    /// EnterInput raises tries before the test begins, so the first attempt has tries 1 and the
    /// last has tries 2.
    /// </summary>
    public const int MaxTries = 2;

    private const string Dialogue = "diaCalibration";
    private const float VisualStep = 0.01f;
    private const int Tempo = 120;
    /// <summary>
    /// At 120 beats a minute a beat lasts 60 / 120 = 0.5 seconds. The lights get a whole beat and
    /// the test of the hand half of one, so both values have to follow a change of Tempo.
    /// </summary>
    private const double SecondsAVisualBeat = 0.5;
    private const double SecondsAnInputBeat = 0.25;
    private const float SecondsUntilDialogue = 0.5f;
    private const float LeavingSeconds = 0.5f;

    // Zuda's pictures. At a perfect result it can't stop ringing.
    private static readonly int[] neutral = [0, 1];
    private static readonly int[] superb = [2, 7];
    private static readonly int[] happy = [2];
    private static readonly int[] puzzled = [3];
    private static readonly int[] unhappy = [4];

    // What the word for the light looks like in the dialogue: usually, and while a light is on
    private const string UsualColor = "color=#5A2FA6";
    /// <summary>
    /// HighlightWord finds and swaps these as plain text, so the usual colour must be spelled
    /// exactly as in the dialogue, and the two lit ones must differ from it.
    /// </summary>
    private const string GreenColor = "color=#14808F";
    private const string PinkColor = "color=#A3267F";

    /// <summary>Texts on the page, and what the clock then says in a dialogue.</summary>
    private readonly record struct Objection(string Words, string Hint, string Knot);

    private static readonly Objection unsteady = new("calibration.input.inconsistent", "calibration.input.hint", "Inconsistent1");
    private static readonly Objection tooLate = new("calibration.input.steadyLate", "calibration.input.steadyLate.hint", "SteadyLate");
    private static readonly Objection tooEarly = new("calibration.input.steadyEarly", "calibration.input.steadyEarly.hint", "SteadyEarly");

    private static readonly NarrationActionName[] visualActions =
    [
        NarrationActionName.ToMakeBlinksEarlier,
        NarrationActionName.ToMakeBlinksLater,
        NarrationActionName.ToConfirm,
        NarrationActionName.ToExit,
    ];

    public static new scnCalibration? instance;

    /// <summary>Where the player goes afterwards. An empty name is the first level of a new story.</summary>
    public static string nextSceneName = "";

    public CalibrationPage page;
    public CalibrationDesk desk = null!;
    public Image overlay = null!;
    public KeyInfoPanel keys = null!;
    public BeepLoop beeps = null!;
    public int tries;
    public bool tapSelected = true;
    public bool preferenceSelected;

    /// <summary>Shows developers the numbers of the test.</summary>
    public bool renderOnGUI;

    private TapTest taps = new();
    private AudioSource? desktopAmbience;
    /// <summary>
    /// True once the explanation of the lights or of the hand test is over. Until then a press
    /// can't confirm the lights and isn't measured as a tap. Both pages share it, so each sets it
    /// to false on entering.
    /// </summary>
    private bool knotHasFinished;
    /// <summary>
    /// Lasts until the end of one OnFrameEnd. A click during a dialogue or while presses are
    /// blocked is therefore dropped and doesn't take effect later.
    /// </summary>
    private bool nextClicked;
    private bool exitScreenCalled;
    /// <summary>
    /// Seconds that are left until presses count again. They run down in unscaled time, also while
    /// a dialogue plays.
    /// </summary>
    private float timeSpaceBlocked;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        nextSceneName = "";
    }

    /// <summary>
    /// Every button of a pad presses while the player's hand is tested. Before that, some of them choose and others confirm. A click also goes
    /// on in a dialogue; where there are buttons on the screen, it presses only those.
    /// </summary>
    public override InputContext inputContext
    {
        get
        {
            var testsHand = page == CalibrationPage.Input;
            return new(mousePresses: testsHand || dialogueIsPlaying, padPresses: testsHand, padPauses: testsHand);
        }
    }

    public override bool dialogueIsPlaying => ink is { isPlaying: true };

    /// <summary>A player pressed, and presses count now.</summary>
    public bool SpacePressed => timeSpaceBlocked <= 0 && (ZVInput.confirmWentDown || nextClicked);

    internal static void Register() =>
        Scenes.Register(
            GC.SceneCalibration,
            static () =>
            {
                var scene = MenuStage.Make<scnCalibration>(GC.SceneCalibration, Color.black);
                scene.desk = CalibrationDesk.Make(MenuStage.MakeCanvas(scene).transform, scene);
                // Before a new story, nobody has asked for the test.
                var leave = Persistence.GetDidCalibration() ? "customLevelSelect.helpPanel.back" : "calibration.later";
                scene.keys = KeyInfoPanel.Make(
                    MenuStage.MakeCanvas(scene, "Keys", order: 15).transform,
                    (leave, ZVInputAction.Cancel, Key.Escape)
                );
                // The canvases are stacked by order: dialogue 10, keys 15, this one 20, so the
                // fade covers everything. It starts black and OnStart clears it. It lies over the
                // buttons even when it is transparent, so it must not catch the pointer.
                scene.overlay = Image.Make(MenuStage.MakeCanvas(scene, "Overlay", order: 20).transform, "Black");
                scene.overlay.rectTransform.Fill();
                scene.overlay.catchesPointer = false;
                scene.overlay.color = Color.black;
            }
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        // The loop calls back into the desk and the dialogue, but it is silent until a page calls
        // Start, and by then both exist.
        beeps = new BeepLoop { OnLight = VisualBeepOn, OnDark = VisualBeepsOff };
        gm.inkDialogue = ZVInk.Make(MenuStage.MakeCanvas(this, "Dialogue", order: 10));
        ink.Load(Dialogue);
        // The dialogue takes the place of Zuda's other words, inside the screen of the computer.
        ((RectTransform)ink.panel.transform).Fill(left: 2, bottom: 10, right: 26);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Vfx.hudCameraOverlay.gameObject.SetActive(false);
        conductor.SetBPM(Tempo);
        desktopAmbience = scrConductor.PlayImmediately("sndDesktopAmbienceStartup", 1, ZVUtils.GetMixerGroup(MixerPath.Ambience));
        desktopAmbience?.loop = true;
        overlay.TweenAlpha(0, LeavingSeconds, new() { unscaled = true });
        keys.UpdateShortcutsRow([Key.Escape]);
        // Comes last because it can go further than the intro: for a player who has done the
        // calibration, RunInkDialogue finishes at once, and the page is already
        // PreferenceSelection when this returns.
        ChangeToPage(CalibrationPage.Intro);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Once the scene is being left, no input may change a page or start a dialogue under the
        // fade.
        if (exitScreenCalled)
            return;
        if (ZVInput.cancelPress)
        {
            ExitScreen();
            return;
        }
        // It is also one of the keys to press with, and the test of the hand must go on in time.
        if (page == CalibrationPage.Visual && Engine.Input.GetKeyDown(Key.R))
            beeps.Rewind();
        // The order matters from here on: the block runs down and the loop moves on before the
        // page reads a press, so the press is measured against the time of this frame. The click
        // is cleared only after the page has had its chance to see it.
        timeSpaceBlocked = MathF.Max(0, timeSpaceBlocked - Time.unscaledDeltaTime);
        beeps.Update();
        // While a dialogue plays, a press belongs to it. The loop above still runs, so the lights
        // blink during the explanation.
        if (!dialogueIsPlaying)
            FollowPage();
        nextClicked = false;
        if (renderOnGUI)
            ShowGUIText(beeps + $"InkPlaying {dialogueIsPlaying}\n");
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Another scene of this kind may have put itself here in the meantime, and its entry must
        // stay.
        if (instance == this)
            instance = null;
    }

    // What the buttons on the screen do

    public void Next() => nextClicked = true;

    public void LogOffButton() => ExitScreen();

    /// <summary>
    /// The longer block wins: with 0.5 seconds left, a call with 0.25 changes nothing.
    /// </summary>
    public void BlockSpace(float seconds) => timeSpaceBlocked = MathF.Max(timeSpaceBlocked, seconds);

    /// <summary>
    /// One click both chooses and confirms, since Next makes SpacePressed true for
    /// FollowPreference. While presses are blocked, only the choice remains.
    /// </summary>
    public void Choose(bool tap)
    {
        tapSelected = tap;
        Next();
    }

    /// <summary>Lets the lights come earlier (-1) or later (1).</summary>
    public void MoveLights(int direction)
    {
        // A step is 10 milliseconds: from 0.05, direction -1 leads to 0.04. The value takes effect
        // here but is saved only when the player confirms it or leaves the page.
        ZVCalibration.calibration_v += direction * VisualStep;
        desk.ShowVisualOffset(ZVCalibration.calibration_v);
        SayOffset(ZVCalibration.calibration_v, NarrationCategory.Navigation, visualActions);
    }

    // The pages

    public void ChangeToPage(CalibrationPage next)
    {
        // Set before the page is entered, because RunInkDialogue and inputContext read it on the
        // way.
        page = next;
        switch (next)
        {
            case CalibrationPage.Intro:
                desk.ShowPage(null);
                desk.Say(null);
                RunInkDialogue("Intro", () => ChangeToPage(CalibrationPage.PreferenceSelection));
                break;
            case CalibrationPage.PreferenceSelection:
                EnterPreference();
                break;
            case CalibrationPage.Visual:
                EnterVisual();
                break;
            case CalibrationPage.Input:
                EnterInput();
                break;
        }
    }

    /// <summary>Zuda explains. Who knows the test already isn't told again.</summary>
    public void RunInkDialogue(string knot, Action onComplete)
    {
        // Here onComplete runs inside this call and not some frames later, so whatever a caller
        // needs afterwards must be set before it calls. The answer stays false during the whole
        // first visit, since ExitScreen is what sets it.
        if (Persistence.GetDidCalibration())
        {
            onComplete();
            return;
        }
        desk.Say(null);
        Narration.SetInstructions("", NarrationActionName.ToContinue, NarrationActionName.ToExit);
        // For most players this is the first dialogue of all. The others answer a press, so they don't wait for what is being said.
        if (page == CalibrationPage.Intro)
            Narration.SayInstructions();
        else
            ink.startingFromPlayerAction = true;
        ink.Run(knot, onComplete);
    }

    /// <summary>Goes on to the scene that was asked for.</summary>
    public void ExitScreen()
    {
        if (exitScreenCalled)
            return;
        // Set first, so that a second press or click during the fade can't start another one or
        // save again.
        exitScreenCalled = true;
        // The lights stay where the player has left them, as in the settings.
        if (page == CalibrationPage.Visual)
            ZVCalibration.Save();
        beeps.Stop();
        desktopAmbience?.DOFade(0, LeavingSeconds, new() { unscaled = true });
        // Leaving early counts too: whoever cancels on the first page hears no explanations the
        // next time.
        if (!Persistence.GetDidCalibration())
            Persistence.SetDidCalibration(true);
        // Copied before the static is cleared, because the callback runs only after the fade and
        // would otherwise find an empty name and go to the first level. Clearing it keeps this
        // destination from leaking into a later visit.
        var next = nextSceneName;
        nextSceneName = "";
        overlay.TweenAlpha(
            1,
            LeavingSeconds,
            new()
            {
                unscaled = true,
                onComplete = () =>
                {
                    if (next.Length == 0)
                        GoToLevelWithEnum(Level.Intro);
                    else
                        GoToScene(next);
                },
            }
        );
    }

    private void FollowPage()
    {
        // After the choice, the page stays the same until the dialogues are over, and
        // preferenceSelected keeps further presses from choosing again. The input page has two
        // faces, and whether inputTest is active tells the test from its results.
        if (page == CalibrationPage.PreferenceSelection && !preferenceSelected)
            FollowPreference();
        else if (page == CalibrationPage.Visual)
            FollowVisual();
        else if (page == CalibrationPage.Input && desk.inputTest.gameObject.activeSelf)
            FollowInput();
        else if (page == CalibrationPage.Input && SpacePressed)
            LeaveResults();
    }

    // How the player presses

    private void EnterPreference()
    {
        beeps.Stop();
        preferenceSelected = false;
        desk.ShowPage(desk.intro);
        desk.Say(ZVString.Get("calibration.preference.description"));
        // The press that ended the intro must not choose at once.
        BlockSpace(0.25f);
        Narration.Set(
            ZVString.Get("narration.calibrationAssistant") + Narration.LongPause + ZVString.Get("calibration.preference.description"),
            -1,
            2,
            ElementType.HorizontalList,
            description: ZVString.Get("calibration.preference.confirm")
        );
        Narration.SetInstructions(
            ZVString.Get("calibration.preference.description"),
            NarrationActionName.ToChangeHorizontal,
            NarrationActionName.ToConfirm,
            NarrationActionName.ToExit
        );
        SayPreference();
    }

    private void FollowPreference()
    {
        // There are just two choices, so each direction simply flips to the other one.
        if (ZVInput.upPress || ZVInput.downPress || ZVInput.leftPress || ZVInput.rightPress)
        {
            tapSelected = !tapSelected;
            PlayOnDesktop("sndDesktopBeepD4_6");
            SayPreference();
        }
        desk.ShowPreference(tapSelected);
        if (!SpacePressed)
            return;
        preferenceSelected = true;
        PlayOnDesktop("sndDesktopBeepD5_6");
        // The wait of 0.2 seconds below lets the blinking show before the dialogue covers it. Each
        // choice has its own knot, then both share TapSelectedEnd, which leads on to the lights.
        StartRoutine(desk.Blink(tapSelected));
        Later(
            0.2f,
            () =>
                RunInkDialogue(
                    tapSelected ? "TapSelected" : "SlamSelected",
                    () => RunInkDialogue("TapSelectedEnd", () => ChangeToPage(CalibrationPage.Visual))
                )
        );
    }

    private void SayPreference() =>
        Narration.Say(
            ZVString.Get("calibration.preference." + (tapSelected ? "tap" : "slam")),
            NarrationCategory.Navigation,
            tapSelected ? 1 : 2,
            2,
            ElementType.None
        );

    // How late the player sees

    private void EnterVisual()
    {
        desk.ShowPage(desk.visualCalibration);
        desk.ShowMood(neutral);
        desk.Say(null);
        MenuWords.Set(desk.title, ZVString.Get("calibration.visual.title"));
        MenuWords.Set(desk.description, "");
        desk.Darken();
        desk.ShowVisualOffset(ZVCalibration.calibration_v);
        // Starts before the dialogue so that the player sees the lights it talks about.
        beeps.Start(SecondsAVisualBeat, blinks: true);
        knotHasFinished = false;
        Later(
            SecondsUntilDialogue,
            () =>
                RunInkDialogue(
                    "Visual",
                    () =>
                    {
                        // Keeps the press that closed the dialogue from confirming an offset the
                        // player hasn't yet looked at.
                        BlockSpace(1);
                        knotHasFinished = true;
                        desk.Say(ZVString.Get("calibration.visual.description"), waitsForClick: true);
                        MenuWords.Set(desk.description, ZVString.Get("calibration.visual.question"));
                        Narration.Say(
                            ZVString
                                .Get("narration.visualOffset")
                                .Replace("[visualTitle]", ZVString.Get("calibration.visual.title"))
                                .Replace("[visualDescription]", ZVString.Get("calibration.visual.description")),
                            NarrationCategory.Notification
                        );
                        Narration.SetInstructions("", visualActions);
                    }
                )
        );
    }

    private void FollowVisual()
    {
        // Moving the lights doesn't wait for knotHasFinished, only confirming does. Left wins if
        // both are pressed in one frame.
        if (ZVInput.leftPress)
            MoveLights(-1);
        else if (ZVInput.rightPress)
            MoveLights(1);
        desk.ShowArrows(ZVInput.leftIsPressed, ZVInput.rightIsPressed);
        if (!knotHasFinished || !SpacePressed)
            return;
        // Keeps a second press from saving and starting the dialogue again before that one has
        // begun.
        knotHasFinished = false;
        ZVCalibration.Save();
        PlayOnDesktop("sndDesktopBeepD5_6");
        RunInkDialogue("VisualEnd", () => ChangeToPage(CalibrationPage.Input));
    }

    // How late the player presses

    private void EnterInput()
    {
        // Each attempt is judged by its own ten presses; none of an earlier attempt may count.
        taps = new TapTest();
        desk.ShowPage(desk.inputTest);
        desk.ShowMood(neutral);
        desk.Say(null);
        MenuWords.Set(desk.title, ZVString.Get("calibration.input.title"));
        MenuWords.Set(desk.description, "");
        desk.currentOffset.text = "";
        desk.ShowTaps(0);
        desk.Darken();
        beeps.Start(SecondsAnInputBeat, blinks: false);
        knotHasFinished = false;
        tries++;
        // From the second attempt on, the dialogue and the wait before it are left out, as the
        // clock has just said what to do differently.
        if (tries > 1)
        {
            ExplainInput();
            return;
        }
        Later(
            SecondsUntilDialogue,
            () =>
                RunInkDialogue(
                    "Input",
                    () =>
                    {
                        BlockSpace(0.5f);
                        ExplainInput();
                    }
                )
        );
    }

    private void ExplainInput()
    {
        knotHasFinished = true;
        var words = ZVString.Get("calibration.input.description");
        desk.Say(words);
        MenuWords.Set(desk.description, ZVString.Get("calibration.input.press"));
        Narration.Say(
            ZVString
                .Get("narration.inputOffset")
                .Replace("[inputTitle]", ZVString.Get("calibration.input.title"))
                .Replace("[inputDescription]", words),
            NarrationCategory.Notification
        );
        Narration.SetInstructions(words, NarrationActionName.ToExit);
    }

    private void FollowInput()
    {
        // Keys that only confirm play no level either.
        if (!knotHasFinished || !SpacePressed || !ZVInput.anyPlayerPress)
            return;
        // Comes before the next check, so the desk answers a press even if it isn't counted.
        desk.Kick();
        // After a gap in the sound, some players go on in time and others follow what they hear, so this press tells nothing.
        if (Audio.Standstill > 0)
            return;
        var offset = beeps.inputOffset;
        taps.Add(offset);
        desk.ShowTaps(taps.Taps);
        MenuWords.Set(desk.currentOffset, ZVUtils.ToMilliseconds(offset));
        // The last press isn't read out by itself, since ShowResults has its own announcement.
        if (taps.IsFull)
            ShowResults();
        else
            SayOffset(offset, NarrationCategory.Notification);
    }

    /// <summary>What the clock objects to, or null if the result counts. At the last attempt, steady presses count wherever they lie.</summary>
    private Objection? objection
    {
        // Worked out anew at each read from taps and tries, which change only when the test is
        // entered again or a tap is added. Steadiness comes first, because the average of
        // scattered presses says nothing about being late or early. A steady but doubtfully late
        // average gives tooLate at tries 1 and null at tries 2.
        get
        {
            if (!taps.IsConsistent)
                return unsteady;
            if (tries == MaxTries)
                return null;
            if (ZVCalibration.IsDoubtfullyLate(taps.Average))
                return tooLate;
            return ZVCalibration.IsDoubtfullyEarly(taps.Average) ? tooEarly : null;
        }
    }

    private void ShowResults()
    {
        BlockSpace(0.5f);
        beeps.Stop();
        desk.ShowPage(desk.inputResults);
        // This line also stores the offset or turns it down, with picture and sound; the text is
        // only what it returns. An attempt that was refused at tries 1 offers another, and all
        // other results go on.
        var text = objection is { } found ? Refuse(found) : TakeResult();
        var next = ZVString.Get(objection is null || tries == MaxTries ? "calibration.input.continue" : "calibration.input.tryAgain");
        MenuWords.Set(desk.inputResultsDescription, text);
        desk.Say(next);
        Narration.Say($"{text}\n{next}", NarrationCategory.Notification);
        Narration.SetInstructions(next, NarrationActionName.ToExit);
    }

    private string TakeResult()
    {
        var grade = taps.Grade;
        // The average leaves out stray presses, but the grade counts all ten. Nine presses at 0.05
        // and one at 0.6 store 0.05, yet their spread of 0.165 gives a D. The second player gets
        // the same offset.
        ZVCalibration.calibration_i = ZVCalibration.calibration_i_P2_internal = taps.Average;
        ZVCalibration.Save();
        desk.ShowMood(grade == Rank.S ? superb : happy);
        if (grade == Rank.S)
        {
            PlayOnDesktop("sndDesktopJingleJackpot");
            Later(0.25f, static () => PlayOnDesktop("sndDesktopJinglePositive"));
        }
        else
            PlayOnDesktop(grade == Rank.A ? "sndDesktopJinglePositive" : "sndDesktopJingleNeutral");
        return ZVString.Get("calibration.input.results")
            + ZVString.sentenceGap
            + ZVString.Get("calibration.input.rank").Replace("[rank]", grade.ToString())
            + "\n"
            + ZVString
                .Get(taps.Average < 0 ? "calibration.input.currentEarly" : "calibration.input.current")
                .Replace("[offset]", Milliseconds(MathF.Abs(taps.Average)));
    }

    private string Refuse(Objection found)
    {
        var isLast = tries == MaxTries;
        desk.ShowMood(isLast ? unhappy : puzzled);
        PlayOnDesktop("sndDesktopJingleNegative");
        return ZVString.Get(found.Words) + "\n" + ZVString.Get(isLast ? "calibration.input.defaults" : found.Hint);
    }

    private void LeaveResults()
    {
        // The dialogue takes some frames to begin, and a second press must not start it again.
        BlockSpace(0.5f);
        // Without an objection, or after the last attempt, the dialogue leads out of the scene.
        // Otherwise the knot of the objection leads back to the test, where tries goes up, so this
        // can't go round forever.
        if (objection is not { } found)
            RunInkDialogue(taps.Grade == Rank.S ? "ConsistentS" : "Consistent", ExitScreen);
        else if (tries == MaxTries)
            RunInkDialogue("Inconsistent3", ExitScreen);
        else
            RunInkDialogue(
                found.Knot,
                () =>
                {
                    // The press that closed the dialogue must not become the first tap of the new
                    // attempt.
                    BlockSpace(0.5f);
                    ChangeToPage(CalibrationPage.Input);
                }
            );
    }

    // Lights

    public void VisualBeepOn(int index)
    {
        desk.Light(index);
        // The desk is told about each index, but the word goes back to its usual colour for a
        // negative one and for the one right after the target.
        HighlightWord(index >= 0 && index != BeepLoop.Target + 1);
    }

    public void VisualBeepsOff()
    {
        desk.Darken();
        HighlightWord(on: false);
    }

    /// <summary>While Zuda explains the lights, the word for them lights up too.</summary>
    private void HighlightWord(bool on)
    {
        if (!dialogueIsPlaying)
            return;
        var lit = ink.currentKnot.StartsWith("Visual", StringComparison.Ordinal) ? GreenColor : PinkColor;
        var words = ink.panel.dialogue;
        // Lighting a word that is already lit finds nothing to replace and changes nothing.
        // Switching off looks for both colours, so it works whichever knot was playing when the
        // word lit up.
        words.text = on ? words.text.Replace(UsualColor, lit) : words.text.Replace(GreenColor, UsualColor).Replace(PinkColor, UsualColor);
    }

    /// <summary>Many voices leave out a minus, so a word stands for it.</summary>
    private static void SayOffset(float seconds, NarrationCategory category, params NarrationActionName[] actions)
    {
        var offset = Milliseconds(MathF.Abs(seconds));
        var key = "narration.offsetMilliseconds";
        // Asks the rounded text, not the number: -0.0004 seconds is read as 0, and neither early
        // nor late would fit that.
        if (offset != "0")
            key += seconds < 0 ? ".early" : ".late";
        Narration.Say(ZVString.Get(key).Replace("[offset]", offset), category, flipCategoryQueueBehaviour: false, actions);
    }

    /// <summary>
    /// Callers pass an absolute value, so no minus can turn up, not even before a rounded zero.
    /// </summary>
    private static string Milliseconds(float seconds) => MathF.Round(seconds * 1000).ToString("0", CultureInfo.InvariantCulture);

    private static void PlayOnDesktop(string sound) => scrConductor.PlayImmediately(sound, 1, ZVUtils.GetMixerGroup(MixerPath.ZirDesktop));

    private void Later(float seconds, Action action) => Tween.Call(seconds, action, new() { unscaled = true, target = this });
}
