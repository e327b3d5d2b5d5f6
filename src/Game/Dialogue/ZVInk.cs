using Zomvara.Ink;

namespace Zomvara;

/// <summary>
/// Drives the dialogues: runs a story line by line, types the lines, offers its choices, and lets the song wait meanwhile. Each scene has
/// one, which its game manager holds.
/// </summary>
public sealed partial class ZVInk : ZVBase
{
    public const string ActionToken = "DOTHIS";
    public const string SwitchToken = "[NX]";
    public const string XboxToken = "[XBOX]";
    public const string GamepadToken = "[GAMEPAD]";
    public const string DesktopToken = "[DESKTOP]";
    public const string MobileToken = "[MOBILE]";
    public const string BoothToken = "[BOOTH]";
    public const string CustomButtonToken = "[CUSTOMBUTTON]";
    public const string OnePlayerModeToken = "[1P]";
    public const string TwoPlayerModeToken = "[2P]";

    // Dialogue seconds
    public const float DelayForInterruptingText = 0.15f;
    public const float DelayForInterruptingTextPassive = 0.5f;
    public const float HidePanelDuration = DialoguePanel.HideSeconds;

    /// <summary>No pause in a line or between two lines is longer.</summary>
    public const float MaxPause = 60;

    private const float SwitchWindowSeconds = 0.5f;
    private const float LateTextSeconds = 0.65f;

    /// <summary>How many dialogues in a row one new dialogue ends, when the callback of each starts the next.</summary>
    private const int MaxReplaced = 10;
    private const int MaxSkippedPerFrame = 100;

    /// <summary>An active dialogue waits for the player: beats don't count meanwhile.</summary>
    public static bool activeDialoguePresent;

    // The story
    public Story? story;
    public string file = "";
    public string currentKnot = "";

    // The run
    public ZVInkType type;
    public bool isPlaying;

    /// <summary>The game stands still until the player has chosen an answer.</summary>
    public bool waitsForAnswer => type == ZVInkType.Active && choices.isShown;

    public Routine? currentCoroutine;
    public Action? onComplete;
    public PlayStyleChange exitPlayStyleCache = PlayStyleChange.None;

    /// <summary>The pause that functions of the story asked for, and whether the next line waits for it.</summary>
    public float waitTime;
    public bool shouldWait;

    // The panel
    public bool visible;
    public bool stickyPanel;
    public bool isFirstPanel;

    /// <summary>0: the panel lies at the lower edge, 1: at the upper one.</summary>
    public float anchorY;

    /// <summary>The room whose picture the panel follows; -1 for the whole screen.</summary>
    public int room = -1;
    public bool startingFromPlayerAction;
    public bool isEditorTutorial;
    public bool weightlifterInGameDialogue;

    // The current line
    public float timePerChar = 0.05f;
    public float speedMultiplier = 1;

    /// <summary>Dialogue seconds that are not yet used up by typed characters and waits.</summary>
    public float playbackTime;
    public bool isWordByWord;
    public TextAnchor textAlignment;
    public Color colorToShow = Color.white;
    public float letterShakeRadius = 1;
    public float letterWaveFrequency = 1;
    public float letterWaveHeight = 1;
    public float letterSwirlFrequency = 1;
    public float letterSwirlRadius = 1;
    public string lastNarrationChar = "";
    public int finishedDialogueFrame;

    /// <summary>The bar for which the last jump of the song was added to the typing.</summary>
    public int lastBarScrubbed = -1;

    /// <summary>The song has jumped ahead since the dialogue began.</summary>
    private bool hasJumped;

    internal DialoguePanel panel = null!;
    internal SpeechVoice voice = null!;
    private DialogueChoices choices = null!;
    private LineTyper typer = null!;
    private StoryFunctions functions = null!;
    private SystemLanguage loadedLanguage;

    /// <summary>Grows when a dialogue begins and when it ends, so that a dialogue notices that it is over.</summary>
    private int runs;

    internal static void ResetStatics() => activeDialoguePresent = false;

    public static ZVInk? mainDialogue => scrGameManager.instance?.inkDialogue;

    /// <summary>Real seconds of this frame, faster with the level; 0 in a pause.</summary>
    public static float deltaTimeForDialogues => ZVTime.deltaTimeIndependentPauseAffected * ZVTime.speed;

    public float DefaultTimePerChar => TimePerChar(ZVString.isCJK);

    public bool isNotification
    {
        get => panel.isNotification;
        set => panel.isNotification = value;
    }

    public AudioSource speechSource => voice.source;
    public CustomPortrait customPortrait => panel.customPortrait;

    public static ZVInk Make(Canvas canvas) =>
        GameObject.Assemble(() =>
        {
            var ink = new GameObject("DialogueDriver", canvas.transform).AddComponent<ZVInk>();
            ink.panel = DialoguePanel.Make(canvas.transform);
            ink.choices = DialogueChoices.Make(canvas.transform);
            return ink;
        });

    protected override void OnCreate()
    {
        base.OnCreate();
        voice = new SpeechVoice(gameObject.AddComponent<AudioSource>());
        typer = new LineTyper(this);
        functions = new StoryFunctions(this);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (game.Exists() && game.paused)
            return;
        if (choices.isShown)
            FollowChoices();
        voice.Advance();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (!visible)
            return;
        typer.FollowSpeaker();
        if (room >= 0)
            UpdatePanelPosition();
    }

    // Running a dialogue

    public ZVInk Run(
        string? file,
        string knot,
        Action? onComplete = null,
        Dictionary<string, object>? variables = null,
        bool keepExitPlayStyle = false
    )
    {
        EndOthers();
        if (!keepExitPlayStyle)
            exitPlayStyleCache = PlayStyleChange.None;
        return Begin(Play(file, knot, onComplete, variables));
    }

    public ZVInk Run(
        string knot,
        Action? onComplete = null,
        Dictionary<string, object>? variables = null,
        bool keepExitPlayStyle = false
    ) => Run(null, knot, onComplete, variables, keepExitPlayStyle);

    public ZVInk RunNotification(string? file, string knot, Action? onComplete = null, Dictionary<string, object>? variables = null) =>
        Run(file, knot, onComplete, variables);

    public void RunOnBeat(string knot, Action? onComplete, float beat, bool keepExitPlayStyle = false) =>
        scrExecuteOnCertainBeat.Add(() => Run(knot, onComplete, null, keepExitPlayStyle), beat);

    /// <summary>For routines that go on when the dialogue has ended. It isn't stopped by <see cref="Stop"/>.</summary>
    public IEnumerator<Wait> RunAndWait(
        string? file,
        string knot,
        Action? onComplete = null,
        Dictionary<string, object>? variables = null,
        PanelSide panelSide = PanelSide.Bottom
    )
    {
        EndOthers();
        exitPlayStyleCache = PlayStyleChange.None;
        return Follow(Play(file, knot, onComplete, variables));
    }

    /// <summary>Shows lines that belong to no story.</summary>
    public ZVInk RunFromText(string text, PanelSide panelSide, PortraitSide portraitSide, bool keepExitPlayStyle = false)
    {
        EndOthers();
        SetPanelSide(panelSide);
        SetPortraitSide(portraitSide);
        if (!keepExitPlayStyle)
            exitPlayStyleCache = PlayStyleChange.None;
        return Begin(PlayText(text));
    }

    /// <summary>Runs a story that stands in a level file.</summary>
    public void RunInlineInk(string text)
    {
        if (DialogueFiles.CompileInline(text) is not { } inline)
        {
            Log.Warning("story wasn't compiled properly");
            return;
        }
        // The callback of the dialogue before may still need its own story.
        EndOthers();
        Use(inline, "");
        Run("Dialogue");
    }

    /// <summary>After a break, whoever can't see the answers hears again which one is selected.</summary>
    public void AskAgain()
    {
        if (choices.isShown)
            choices.Introduce(afterQuestion: false);
    }

    public void Stop(bool instant)
    {
        if (currentCoroutine is null)
            return;
        currentCoroutine.Stop();
        DialogueEnded(instant);
    }

    /// <summary>The song jumped ahead: typing and waits catch up, once a bar.</summary>
    public void FastForward(float seconds)
    {
        if (currentCoroutine is null)
            return;
        if (conductor.lastBarScrubbed == lastBarScrubbed)
            return;
        lastBarScrubbed = conductor.lastBarScrubbed;
        playbackTime += seconds;
        hasJumped = true;
    }

    /// <summary>The song has jumped past the moment that the dialogue has reached. Where it would wait for the player, he has answered long ago.</summary>
    internal bool IsBehind() => hasJumped &= playbackTime > LateTextSeconds;

    // The story

    /// <summary>Loads a story, unless it is loaded already in the player's language.</summary>
    public void Load(string file)
    {
        if (file == this.file && loadedLanguage == ZVString.language)
            return;
        var loaded = DialogueFiles.Load(file);
        Use(loaded, loaded is null ? "" : file);
    }

    public void LoadFromExternalFile(string path) => Use(DialogueFiles.LoadFromExternalFile(path), "");

    public void LoadFromJSONText(string json) => Use(Story.FromJson(json, DialogueFiles.Report), "");

    /// <summary>Moves the story there. Returns false if it has no such knot.</summary>
    public bool SetKnot(string knot)
    {
        currentKnot = knot;
        return story?.MoveTo(knot) == true;
    }

    public void SetType(string name) => SetType(ZVUtils.ParseEnum(name, ZVInkType.Passive));

    public void SetType(ZVInkType newType)
    {
        type = newType;
        activeDialoguePresent = newType == ZVInkType.Active;
    }

    // The song waits for the dialogue

    public ZVInk Freeze(PlayStyleChange changeAtStart, PlayStyleChange changeAfterDialogue)
    {
        conductor.SetPlayStyle(changeAtStart);
        exitPlayStyleCache = changeAfterDialogue;
        return this;
    }

    public ZVInk Prolong(int bars)
    {
        Freeze(PlayStyleChange.Prolong, PlayStyleChange.OnNextBar);
        conductor.playStyleTempCounter = bars;
        return this;
    }

    public ZVInk Loop() => Freeze(PlayStyleChange.Loop, PlayStyleChange.OnNextBar);

    /// <summary>The song goes on as it was asked to after the dialogue.</summary>
    public void Unfreeze()
    {
        if (exitPlayStyleCache == PlayStyleChange.None || !conductor.Exists())
            return;
        conductor.SetPlayStyle(exitPlayStyleCache);
    }

    public ZVInk WaitForNextBarOnEnd() => OnEnd(PlayStyleChange.OnNextBar);

    public ZVInk JumpOnEnd() => OnEnd(PlayStyleChange.Immediately);

    public ZVInk LoopOnEnd() => OnEnd(PlayStyleChange.Loop);

    public ZVInk BeatLoopOnlyOnEnd() => OnEnd(PlayStyleChange.BeatLoopOnly);

    // What the functions of stories ask for

    public string SetSpeed(float speed)
    {
        if (speed > 0)
            timePerChar = DefaultTimePerChar / speed;
        return "";
    }

    public void WaitForAnimation(float seconds) => waitTime = Math.Max(waitTime, Math.Min(seconds, MaxPause));

    public void WaitBeforeLine(float seconds)
    {
        waitTime = Math.Clamp(seconds, 0, MaxPause);
        shouldWait = true;
    }

    public void HideTemporarily(float seconds)
    {
        HidePanel(instant: false);
        WaitBeforeLine(seconds);
    }

    public void ChangeToNotification(string imageName)
    {
        SetNotificationImage(imageName);
        isNotification = true;
    }

    public void SetNotificationImage(string name) => panel.SetNotificationPicture(Resources.FindSprite("Notifications/" + name));

    /// <summary>Leaves a cutscene for the ward. The level editor only says that it would end here.</summary>
    public void EndCutscene()
    {
        if (editorMode)
        {
            editor.dialog.Tell("endCutscene() has been called on ink.");
            return;
        }
        HidePanel(instant: false);
        Timer.Add(
            static () =>
            {
                Vfx.FadeOut(1, scrVfxControl.TopCameraIndex);
                conductor.StopSong(1);
                if (game.Exists())
                    game.currentLevel?.StopAmbiences(1);
                Timer.Add(scnBase.GoToLevelSelect, 1.2f);
            },
            HidePanelDuration
        );
    }

    /// <summary>Dialogues of a level may be typed without a sound.</summary>
    public void EnableSpeech(bool enabled) => voice.enabled = enabled;

    internal void ResetLetterMovement()
    {
        letterShakeRadius = 1;
        letterWaveFrequency = 1;
        letterWaveHeight = 1;
        letterSwirlFrequency = 1;
        letterSwirlRadius = 1;
    }

    private ZVInk OnEnd(PlayStyleChange change)
    {
        exitPlayStyleCache = change;
        return this;
    }

    private float TimePerChar(bool isCJK)
    {
        var c = ZVConstants.data;
        var time = type == ZVInkType.Active ? c.ink_baseTimePerCharacterActive : c.ink_baseTimePerCharacterPassive;
        return isCJK ? time * c.ink_baseTime_CJK_multiplier : time;
    }

    private void Use(Story? loaded, string name)
    {
        story = loaded;
        file = name;
        loadedLanguage = ZVString.language;
        if (loaded is not null)
            functions.BindTo(loaded);
    }

    private ZVInk Begin(IEnumerator<Wait> dialogue)
    {
        var routine = StartRoutine(Follow(dialogue));
        // A dialogue without lines has ended already, and its callback may have started another.
        if (!routine.isDone)
            currentCoroutine = routine;
        return this;
    }

    /// <summary>Steps a dialogue. Whatever goes wrong in it, it ends the usual way: its caller may have locked the controls until then.</summary>
    private IEnumerator<Wait> Follow(IEnumerator<Wait> dialogue)
    {
        var run = ++runs;
        while (run == runs)
        {
            try
            {
                if (!dialogue.MoveNext())
                    yield break;
            }
            catch (Exception e)
            {
                Log.Exception(e, this);
                if (run == runs)
                    DialogueEnded(instant: false);
                yield break;
            }
            yield return dialogue.Current;
        }
    }

    /// <summary>Ends what is running, so that a new dialogue can begin. The callbacks may start further ones, which have to go too.</summary>
    private void EndOthers()
    {
        for (var ended = 0; isPlaying || currentCoroutine is not null; ended++)
        {
            if (ended == MaxReplaced)
                onComplete = null;
            currentCoroutine?.Stop();
            DialogueEnded(instant: false);
        }
    }

    private IEnumerator<Wait> Play(string? file, string knot, Action? onComplete, Dictionary<string, object>? variables)
    {
        Prepare(onComplete);
        panel.SetActiveText(null);
        if (!string.IsNullOrEmpty(file))
            Load(file);
        else if (this.file != "" && loadedLanguage != ZVString.language)
            Load(this.file);
        timePerChar = DefaultTimePerChar;
        if (!FindKnot(knot))
        {
            var searched = this.file == "" ? "The dialogue in the level" : $"The dialogue {this.file}";
            Log.Warning($"{searched} has no knot {knot}, so nothing is said");
            DialogueEnded(instant: false);
            yield break;
        }
        foreach (var (name, value) in variables ?? [])
            if (!story!.Variables.TrySet(name, value))
                Log.Warning($"[ZVInk] The story {this.file} has no variable {name}");
        story!.Variables.TrySet("vuzuzStays", Persistence.GetVuzuzEnding());
        // Since the last talk, the player may have chosen another language or taken another device.
        foreach (var button in ButtonNames.variables)
            story.Variables.TrySet(button, ButtonNames.Of(button));
        SetType(story.Variables["type"] as string ?? "");
        timePerChar = DefaultTimePerChar;
        colorToShow = Color.white;
        panel.dialogueText = "";
        for (var lines = RefreshView(); lines.MoveNext(); )
            yield return lines.Current;
    }

    private void Prepare(Action? onComplete)
    {
        Punctuation.Load();
        if (visible && isNotification)
            HidePanel(instant: true);
        isNotification = shouldWait = hasJumped = isWordByWord = false;
        // What a jump has added to the dialogue before doesn't count for this one.
        lastBarScrubbed = -1;
        waitTime = 0;
        isPlaying = true;
        panel.ShowName(null, default);
        this.onComplete = onComplete;
        choices.Hide();
    }

    /// <summary>A knot may have a form of its own for two players or for a device.</summary>
    private bool FindKnot(string knot) => SetKnot(knot + KnotEnding()) || SetKnot(knot);

    private static string KnotEnding()
    {
        if (GC.twoPlayerMode)
            return "_2p";
        if (ZVC.booth)
            return "_expo";
        if (scnBase.isDesktop)
            return "_desktop";
        return scnBase.isSwitch ? "_nx" : "";
    }

    private IEnumerator<Wait> PlayText(string text)
    {
        Prepare(onComplete: null);
        if (game.Exists() && game.currentLevel is { } level && (level.activeDialogues || level.activeDialoguesImmediately))
            SetType(ZVInkType.Active);
        panel.SetActiveText(text);
        colorToShow = Color.white;
        timePerChar = TimePerChar(ZVString.GetAppropiateFontPackForString(text).isCJK);
        playbackTime = 0;
        foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries))
            for (var saying = SayInPanel(line); saying.MoveNext(); )
                yield return saying.Current;
        for (var ending = EndAfterLastLine(); ending.MoveNext(); )
            yield return ending.Current;
    }

    /// <summary>Goes through the story to its end. At a choice, it waits for the player.</summary>
    private IEnumerator<Wait> RefreshView()
    {
        var running = story!;
        var run = runs;
        while (true)
        {
            for (var lines = ShowLines(running, run); lines.MoveNext(); )
                yield return lines.Current;
            if (run != runs)
                yield break;
            if (running.CurrentChoices.Count == 0)
                break;
            if (IsBehind())
                break;
            choices.Show(running.CurrentChoices, isOverPanel: anchorY < 0.5f && !isNotification);
            yield return Wait.Until(() => !choices.isShown);
            running.Choose(choices.index);
        }
        for (var ending = EndAfterLastLine(); ending.MoveNext(); )
            yield return ending.Current;
    }

    /// <summary>If the song jumped past the end of the dialogue, its last line isn't shown any more.</summary>
    private IEnumerator<Wait> EndAfterLastLine()
    {
        var isLate = playbackTime > LateTextSeconds;
        if (!isLate && type == ZVInkType.Passive)
            yield return new WaitForSecondsForDialogueCharacters(DelayForInterruptingTextPassive);
        DialogueEnded(isLate);
    }

    private IEnumerator<Wait> ShowLines(Story running, int run)
    {
        var tokens = PlatformLines.Current();
        var skipped = 0;
        playbackTime = 0;
        while (running.CanContinue)
        {
            var wasNotification = isNotification;
            var next = running.Continue();
            // A function of the story may have ended this dialogue, or started another.
            if (run != runs)
                yield break;
            if (isNotification != wasNotification && visible)
            {
                (var wanted, isNotification) = (isNotification, wasNotification);
                HidePanel(instant: false);
                yield return Wait.RealSeconds(SwitchWindowSeconds);
                isNotification = wanted;
            }
            var line = PlatformLines.Filter(next, tokens);
            // The pause before a line for another device is meant for the next one that is said.
            if (line is not null && shouldWait)
            {
                panel.downArrow.gameObject.SetActive(false);
                shouldWait = false;
                var pause = waitTime;
                waitTime = 0;
                // After a jump of the song, the pause may be over already.
                if (playbackTime >= pause)
                    playbackTime -= pause;
                else
                    yield return new WaitForSecondsForDialogueCharacters(pause);
            }
            if (line is not { Length: > 0 } || line.Contains(ActionToken, StringComparison.Ordinal))
            {
                // A story that runs in circles without anything to show must not stop the game.
                if (++skipped % MaxSkippedPerFrame == 0)
                    yield return Wait.Frame;
                continue;
            }
            if (!isNotification)
                panel.SetActiveText(null);
            for (var saying = SayInPanel(panel.usingPixelText ? line : line.Replace('’', '\'')); saying.MoveNext(); )
                yield return saying.Current;
        }
    }

    private IEnumerator<Wait> SayInPanel(string line)
    {
        panel.downArrow.gameObject.SetActive(false);
        ClearPanel();
        if (!visible)
        {
            isFirstPanel = true;
            ShowPanel();
        }
        for (var saying = typer.Say(line); saying.MoveNext(); )
            yield return saying.Current;
    }

    private void FollowChoices()
    {
        if (ZVInput.downPress)
            choices.SelectByPlayer(choices.index + 1);
        else if (ZVInput.upPress)
            choices.SelectByPlayer(choices.index - 1);
        else if (InputNext() && choices.TakesPress())
        {
            PlayPress();
            choices.Hide();
        }
    }

    private void DialogueEnded(bool instant)
    {
        runs++;
        isPlaying = false;
        currentCoroutine = null;
        Unfreeze();
        choices.Hide();
        if (!stickyPanel && visible)
            HidePanel(instant || weightlifterInGameDialogue);
        stickyPanel = activeDialoguePresent = false;
        if (!isEditorTutorial)
            ZVInput.touchBlocked = true;
        // The callback may start the next dialogue, which has a callback of its own.
        var callback = onComplete;
        onComplete = null;
        callback?.Invoke();
    }
}
