/*
 * Drives the whole screen through one field, `state`: OnStart picks Login or Desktop from the
 * saved login, and OnFrame reads input differently in each state. Many state changes happen in
 * callbacks at the end of tweens, so the order in which tweens are killed or completed matters.
 * The private field `openWindow` and the activity of `desktopBar` split InAnimation into opening,
 * closing and waiting for the browser. A program opens by first calling Select, which claims the
 * state, and then OpenProgram; closing runs the same tween back to the icon. One VevuvurManager
 * serves both as the password and as a program.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// Zir's computer in the cellar. The password is a game, and behind it are two more games and a shop. Who has logged in once finds the desktop
/// open from then on.
/// </summary>
public class scnZirDesktop : scnBase
{
    /// <summary>
    /// These three index both `programs` and `programButtons`, so the two arrays must keep the same
    /// order.
    /// </summary>
    public const int StackerProgram = 0;
    public const int VevuvurProgram = 1;
    public const int StoreProgram = 2;
    private const int Tempo = 120;
    private const float WindowSeconds = 0.5f;
    private const float ExitSeconds = 1;
    private const int HappyFrame = 2;
    private const float FreeplayInputDelay = 0.6f;
    private const string HighBeep = "sndDesktopBeepD5_6";
    private const string LowBeep = "sndDesktopBeepD4_6";

    // Made by the builder of the scene
    public RectTransform lockScreen = null!;
    public RectTransform desktopScreen = null!;
    public RectTransform vevuvurScreen = null!;
    public RectTransform stackerScreen = null!;
    public Image mainFader = null!;
    public CanvasGroup loginCanvas = null!;
    public RectTransform avatarLayer = null!;
    public Image portrait = null!;
    public CanvasGroup welcomeLayer = null!;
    public RectTransform loadingIcon = null!;
    public RectTransform currentProgramSelected = null!;
    public ZirProgram[] programs = [];
    public Button[] programButtons = [];
    public RectTransform desktopBar = null!;
    public RectTransform programBar = null!;
    public Text shopNote = null!;

    /// <summary>In the games nearly every button plays, so the strip names the one that leads back.</summary>
    public KeyInfoPanel keys = null!;

    /// <summary>It would lie over the windows of the games.</summary>
    public GameObject passwordNote = null!;
    /// <summary>
    /// The avatar waits at this height until the first press, then glides to `loginEndYPos`.
    /// </summary>
    public float loginInitialPosition;
    public float welcomeMessageDelay = 2;
    public VevuvurManager vevuvurManager = null!;
    public Image vevuvurBGImage = null!;
    public ZodiriStackerManager stackerManager = null!;

    public AudioSource? desktopAmbience;
    public ComputerState state;
    public int currentProgramIndex;
    /// <summary>
    /// Tells the two meanings of a press at the login apart: the first one brings up the game,
    /// later ones are taps in it.
    /// </summary>
    public bool firstPress;
    public float loginEndYPos;

    /// <summary>The window that is open, or opens or closes now. Meanwhile another program can already be marked.</summary>
    private RectTransform? openWindow;

    /// <summary>The last tap in a game that closes must not open a program.</summary>
    private AnswerDelay tapDelay;

    // The icons are seen again as soon as a window begins to close.
    private bool isOpening => state == ComputerState.InAnimation && openWindow is not null && !desktopBar.gameObject.activeSelf;
    /// <summary>
    /// The bar of icons gives the direction: OpenProgram hides it, CloseProgram shows it again.
    /// Both leave `openWindow` set while the window moves.
    /// </summary>
    private bool isClosing => state == ComputerState.InAnimation && openWindow is not null && desktopBar.gameObject.activeSelf;

    /// <summary>
    /// OpenMorrowlit claims InAnimation through Select but sets no window, so a missing window is
    /// what marks the wait for the browser.
    /// </summary>
    private bool waitsForBrowser => state == ComputerState.InAnimation && openWindow is null;

    public RectTransform vevuvurBG => vevuvurBGImage.rectTransform;
    public RectTransform vevuvurBar => programs[VevuvurProgram].title!;
    public RectTransform stackerBar => programs[StackerProgram].title!;

    /// <summary>In the games the mouse and every button of a pad play. A click on the cross of a window only closes it.</summary>
    public override InputContext inputContext
    {
        get
        {
            var plays = state is ComputerState.Login or ComputerState.InGame;
            // When the pointer is over something that takes clicks, the mouse doesn't count as a
            // press, or closing a window would also be a tap in its game.
            var closes = EventSystem.FindHandler<IPointerClick>(EventSystem.pointed) is not null;
            return new InputContext(mousePresses: plays && !closes, padPresses: plays, padPauses: plays);
        }
    }

    internal static void Register() => Scenes.Register(GC.SceneZirDesktop, ZirDesktopBuilder.Build);

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The height at which the avatar was laid out is its goal. It has to be read before the
        // next line overwrites it.
        loginEndYPos = avatarLayer.anchoredY;
        avatarLayer.anchoredY = loginInitialPosition;
        conductor.SetBPM(Tempo);
        desktopAmbience = conductor.PlaySong("sndDesktopAmbienceStartup", ZVUtils.GetMixerGroup(MixerPath.Ambience));
        desktopAmbience?.loop = true;
        var isKnown = Persistence.GetZirDesktopLogin();
        state = isKnown ? ComputerState.Desktop : ComputerState.Login;
        lockScreen.gameObject.SetActive(!isKnown);
        desktopScreen.gameObject.SetActive(isKnown);
        // A step of 0 puts the marker on the current icon without a beep and without speech.
        MoveBetweenPrograms(0);
        mainFader.color = Color.black;
        mainFader.TweenAlpha(0, WindowSeconds, new() { unscaled = true });
        Narration.Say(ZVString.Get(isKnown ? "zirDesktop.title" : "zirDesktop.login"), NarrationCategory.Notification);
        Narration.SetInstructions("", NarrationActionName.ToExit);
        if (isKnown)
            SayProgram();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        switch (state)
        {
            // Cancel is tested first because it may count as a player press too, and closing must
            // win over a tap.
            case ComputerState.InGame:
                if (ZVInput.cancelPress)
                    CloseProgram();
                else if (ZVInput.anyPlayerPress)
                    InputOnLogin();
                break;
            case ComputerState.Desktop:
                FollowDesktop();
                break;
            case ComputerState.Login:
                if (ZVInput.cancelPress)
                    ExitToHospital();
                else if (ZVInput.confirmWentDown)
                    InputOnLogin();
                break;
            case ComputerState.InAnimation:
                // The shop is open in the browser. Not every system tells when the window loses the focus.
                if (!waitsForBrowser)
                    FollowMovingWindow();
                else if (ZVInput.cancelPress)
                {
                    // The switch has already chosen its case for this frame, so FollowDesktop
                    // doesn't see this same press and leave the computer with it.
                    state = ComputerState.Desktop;
                    ZVInput.NoteNewMenu();
                }
                break;
        }
    }

    protected override void OnApplicationFocus(bool focused)
    {
        base.OnApplicationFocus(focused);
        // Losing the focus means that the browser has come to the front, so the wait is over. At
        // other times the focus changes nothing here.
        if (!focused && waitsForBrowser)
            state = ComputerState.Desktop;
    }

    // The login

    /// <summary>The password was right: Zir's computer greets whom it takes for Zir.</summary>
    public void StartLoginAnimation()
    {
        // Saved before the greeting plays. The state is still Login until the greeting ends, so
        // the player can leave during it and yet find the desktop open next time.
        Persistence.SetZirDesktopLogin(true);
        Persistence.SaveCurrentSlot();
        portrait.sprite = MenuStage.Person("Characters/Zir", HappyFrame);
        Narration.Say(ZVString.Get("zirDesktop.welcome"), NarrationCategory.Notification);
        var welcome = (RectTransform)welcomeLayer.transform;
        var restY = welcome.anchoredY;
        welcome.anchoredY = restY - 10;
        welcomeLayer.alpha = 0;
        welcomeLayer.gameObject.SetActive(true);
        // The desktop is switched on while the lock screen is still active, so that it is there
        // when the login fades. OpenDesktop removes the lock screen.
        desktopScreen.gameObject.SetActive(true);
        // Linear over 100 seconds, so it turns by an even 100 per second and far outlasts the
        // greeting. OpenDesktop stops it.
        loadingIcon.TweenRotateFully(new Vector3(0, 0, -10000), 100, new() { ease = Ease.Linear });
        var options = new TweenOptions { ease = Ease.OutCubic };
        // With the delay of 2 the greeting rises from 0.33 to 1.33 seconds, everything of the
        // login fades from 2 to 2.5, and at 2.5 OpenDesktop changes the state.
        Sequence.Play(s =>
            s.Insert(0.33f, welcome.TweenAnchoredY(restY, 1, options))
                .Insert(0.33f, welcomeLayer.TweenAlpha(1, 1, options))
                .Insert(welcomeMessageDelay, loginCanvas.transform.TweenLocalY(-160, 0.5f, options))
                .Insert(welcomeMessageDelay, loginCanvas.TweenAlpha(0, 0.5f, options))
                .Insert(welcomeMessageDelay, welcomeLayer.TweenAlpha(0, 0.5f, options))
                .Insert(welcomeMessageDelay, vevuvurBG.TweenLocalY(-180, 0.5f, options))
                .InsertCallback(welcomeMessageDelay + 0.5f, OpenDesktop)
        );
    }

    /// <summary>
    /// Serves Login and InGame alike. In InGame the first branch can't be taken, so a press is
    /// either a tap or, if the manager is inactive or takes no input yet, nothing.
    /// </summary>
    private void InputOnLogin()
    {
        if (state == ComputerState.Login && !firstPress)
        {
            firstPress = true;
            ShowVevuvurLogin();
        }
        else if (vevuvurManager.isActiveAndEnabled && vevuvurManager.enableInput)
            vevuvurManager.Tap();
    }

    private void ShowVevuvurLogin()
    {
        vevuvurScreen.gameObject.SetActive(true);
        PlaySound(HighBeep);
        SayHowToPlay();
        // The scale from the layout is kept before it is set to zero, as it is the goal of the
        // tween below.
        var scale = vevuvurBG.localScale;
        vevuvurBG.localScale = new Vector3(0, 0, 1);
        vevuvurBG.gameObject.SetActive(true);
        // Taps count from second 1, although the window goes on growing until 1.65. The bars are
        // made at 0.4, before the first tap can arrive.
        Sequence.Play(s =>
            s.Insert(0, avatarLayer.TweenAnchoredY(loginEndYPos, 0.75f, new() { ease = Ease.OutCubic }))
                .Insert(0.15f, vevuvurBG.TweenScale(scale, 1.5f, new() { ease = Ease.OutExpo }))
                .InsertCallback(0.4f, vevuvurManager.InitializeBars)
                .InsertCallback(1, () => vevuvurManager.enableInput = true)
        );
    }

    private void OpenDesktop()
    {
        // If the player left during the greeting, the state is Quit, and this late callback must
        // not bring the desktop back.
        if (state != ComputerState.Login)
            return;
        state = ComputerState.Desktop;
        vevuvurScreen.gameObject.SetActive(false);
        lockScreen.gameObject.SetActive(false);
        welcomeLayer.gameObject.SetActive(false);
        Tweens.Kill(loadingIcon);
        SayProgram();
    }

    // The programs

    public void OpenStacker()
    {
        if (!Select(StackerProgram))
            return;
        // The window shows the game's title while it grows. The game itself runs when the window is open.
        stackerManager.enabled = false;
        OpenProgram(stackerScreen, () => stackerManager.enabled = true);
        stackerManager.gameObject.SetActive(true);
        stackerManager.RestartExternal();
    }

    public void OpenVevuvur()
    {
        if (!Select(VevuvurProgram))
            return;
        ZirDesktopBuilder.ShowAsProgram(this);
        vevuvurManager.freeplay = true;
        vevuvurManager.enableInput = false;
        // The last game may have been closed before it took taps.
        Tweens.Kill(vevuvurManager);
        // On a first start with the login already saved, the manager has played no round, so there
        // is nothing to reset and the bars are first made when the window is open.
        if (vevuvurManager.initalized)
        {
            vevuvurManager.Restart();
            vevuvurManager.PreInitializeBars();
        }
        OpenProgram(
            vevuvurScreen,
            () =>
            {
                vevuvurManager.InitializeBars();
                SayHowToPlay();
                // The manager is the target so that the kill above finds this call. Without it, a
                // game closed 0.1 seconds after opening and started again at once would take taps
                // 0.5 seconds later, while its window is still growing.
                Tween.Call(FreeplayInputDelay, () => vevuvurManager.enableInput = true, new() { target = vevuvurManager });
            }
        );
    }

    /// <summary>Opens the page of another game in the browser.</summary>
    public void OpenMorrowlit()
    {
        if (!Select(StoreProgram))
            return;
        var isOpen = App.OpenAddress(gc.morrowlitStorePage);
        // On success the state stays InAnimation until the focus is lost or cancel is pressed. On
        // failure neither need come, so the desktop takes input again at once.
        if (!isOpen)
            state = ComputerState.Desktop;
        var words = ZVString.Get(isOpen ? "zirDesktop.shopOpen" : "zirDesktop.shopClosed");
        MenuWords.Set(shopNote, words);
        Narration.Say(words, NarrationCategory.Notification);
    }

    public AudioSource? PlaySound(string sound, float volume = 1, float pitch = 1) =>
        scrConductor.PlayImmediately(sound, volume, ZVUtils.GetMixerGroup(MixerPath.ZirDesktop), pitch);

    private void FollowDesktop()
    {
        if (ZVInput.leftPress)
            MoveBetweenPrograms(-1);
        else if (ZVInput.rightPress)
            MoveBetweenPrograms(1);
        else if (ZVInput.cancelPress)
            ExitToHospital();
        else if (ZVInput.confirmWentDown)
            programButtons[currentProgramIndex].Click();
    }

    private void MoveBetweenPrograms(int direction)
    {
        // The marker stops at the ends: with three buttons, a step right from 2 gives 3, clamped
        // to 2, and the beep and the name still come. There must be at least one button, since
        // Clamp throws if its maximum is below its minimum.
        currentProgramIndex = Math.Clamp(currentProgramIndex + direction, 0, programButtons.Length - 1);
        currentProgramSelected.localPosition = programButtons[currentProgramIndex].transform.localPosition;
        if (direction == 0)
            return;
        PlaySound(LowBeep);
        SayProgram();
    }

    private static void SayHowToPlay()
    {
        var words = ZVString.Get("vevuvur.description");
        Narration.Say(words, NarrationCategory.Navigation);
        Narration.SetInstructions(words, NarrationActionName.ToExit);
    }

    private void SayProgram() =>
        Narration.Say(
            ZVString.Get(programs[currentProgramIndex].key),
            NarrationCategory.Navigation,
            flipCategoryQueueBehaviour: false,
            NarrationActionName.ToOpen,
            NarrationActionName.ToExit
        );

    /// <summary>Marks a program. False if none can be opened now.</summary>
    private bool Select(int program)
    {
        // A click on an icon during closing ends the closing first, which sets the state to
        // Desktop so that the program can open. Before the delay is over, the click only moves the
        // marker.
        if (isClosing && tapDelay.isOverForNext)
            FinishClosing();
        currentProgramIndex = program;
        MoveBetweenPrograms(0);
        if (state != ComputerState.Desktop)
            return false;
        // From here the caller owes a way out of InAnimation, either through OpenProgram or by
        // setting the state itself.
        state = ComputerState.InAnimation;
        PlaySound(HighBeep);
        MenuWords.Set(shopNote, "");
        return true;
    }

    private void OpenProgram(RectTransform program, Action onOpen)
    {
        passwordNote.SetActive(false);
        desktopBar.gameObject.SetActive(false);
        programBar.gameObject.SetActive(true);
        // Only the title of the opening window shows. The shop has neither window nor title, hence
        // the null check.
        foreach (var other in programs)
            other.title?.gameObject.SetActive(other.window == program);
        openWindow = program;
        program.gameObject.SetActive(true);
        // Window and bar start at the icon with no size. The place comes from
        // `currentProgramIndex`, which Select has set before.
        program.localPosition = programBar.localPosition = ProgramButtonPlace;
        program.localScale = programBar.localScale = new Vector3(0, 0, 1);
        Grow(
            program,
            Vector3.Zero,
            1,
            () =>
            {
                onOpen();
                state = ComputerState.InGame;
                keys.UpdateShortcutsRow([Key.Escape]);
            }
        );
    }

    public void CloseProgram()
    {
        // A window can be closed while it still opens. A second call during closing is ignored, so
        // the tween and the delay don't start again.
        if (!isOpening && state != ComputerState.InGame)
            return;
        state = ComputerState.InAnimation;
        // The game may have been in the middle of a record.
        Persistence.SaveCurrentSlot();
        keys.UpdateShortcutsRow([]);
        tapDelay.Start();
        PlaySound(LowBeep);
        desktopBar.gameObject.SetActive(true);
        programBar.gameObject.SetActive(false);
        var program = openWindow!;
        Grow(
            program,
            ProgramButtonPlace,
            0,
            () =>
            {
                program.gameObject.SetActive(false);
                passwordNote.SetActive(true);
                program.localScale = Vector3.One;
                program.localPosition = Vector3.Zero;
                // Must be cleared, or the next visit to the shop would look like a closing window
                // instead of a wait for the browser.
                openWindow = null;
                state = ComputerState.Desktop;
                SayProgram();
            }
        );
    }

    /// <summary>
    /// Nobody has to wait for a window: it turns round as it opens, and is gone at once as it closes. But Escape does nothing then, so that a
    /// double press closes the game and not the computer.
    /// </summary>
    private void FollowMovingWindow()
    {
        if (isOpening)
        {
            if (ZVInput.cancelPress)
                CloseProgram();
        }
        else if (!ZVInput.cancelPress && (ZVInput.leftPress || ZVInput.rightPress || ZVInput.confirmWentDown && tapDelay.isOverForNext))
        {
            // The closing callback sets the state to Desktop, and then the same press moves the
            // marker or opens a program, so none is lost.
            FinishClosing();
            FollowDesktop();
        }
    }

    private void FinishClosing()
    {
        Tweens.Complete(programBar);
        Tweens.Complete(openWindow!);
    }

    /// <summary>Windows fly out of the icon of their program, and back into it.</summary>
    private void Grow(RectTransform program, Vector3 to, float scale, Action onComplete)
    {
        // A window turned round halfway still has its opening tweens. They are stopped first, so
        // that they don't pull against the new ones or report the window as open.
        Tweens.Kill(programBar);
        Tweens.Kill(program);
        var options = new TweenOptions { ease = Ease.OutExpo, unscaled = true };
        program.TweenLocalMove(to, WindowSeconds, options);
        programBar.TweenLocalMove(to, WindowSeconds, options);
        programBar.TweenScale(new Vector3(scale, scale, 1), WindowSeconds, options);
        // Only this one of the four tweens carries the callback, so it runs once for each
        // movement. All four take the same 0.5 seconds.
        program.TweenScale(new Vector3(scale, scale, 1), WindowSeconds, options with { onComplete = onComplete });
    }

    private Vector3 ProgramButtonPlace =>
        desktopScreen.InverseTransformPoint(programButtons[currentProgramIndex].transform.position) with
        {
            Z = 0,
        };

    public void ExitToHospital()
    {
        if (state == ComputerState.Quit)
            return;
        // OnFrame has no case for Quit, so input is ignored during the fade, and a second call
        // returns above instead of starting another one.
        state = ComputerState.Quit;
        var options = new TweenOptions { ease = Ease.OutExpo, unscaled = true };
        desktopAmbience?.DOFade(0, ExitSeconds, options);
        mainFader.TweenAlpha(1, ExitSeconds, options with { onComplete = GoToLevelSelect });
    }
}
