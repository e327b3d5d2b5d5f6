namespace Zomvara;

/// <summary>
/// Warns of flashing pictures before the main menu. Who starts the game for the first time chooses the most important settings before.
/// </summary>
public class scnLogo : scnBase
{
    public const float fadeDuration = 0.5f;
    private const float MenuFadeSeconds = 0.15f;
    private const float MonitorFadeSeconds = 1;
    public const float SunX = 12;
    public const float SunY = 48;
    private const float SunXBesideMenu = 188;
    private const float SunYBesideMenu = -6;
    private const float SecondsAPose = 0.6f;

    public static new scnLogo? instance;

    public Image canvasFader = null!;
    public Text titleText = null!;
    public Text descriptionText = null!;
    public Text continueText = null!;
    public Image warningIcon = null!;

    /// <summary>The sign with the texts.</summary>
    public CanvasGroup monitor = null!;
    public Image sun = null!;
    public PauseMenu firstTimeSetupMenu = null!;
    public Image firstTimeSetupMenuBackground = null!;
    public bool lockInput;
    public bool showingFirstTimeSetup;

    private IReadOnlyList<Sprite> sunFrames = [];

    /// <summary>Whoever closes the first questions with a double press must still see the warning.</summary>
    private AnswerDelay warningDelay;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics() => instance = null;

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        sunFrames = Resources.LoadSheet("Menus/logo/warning_sun").frames;
        Localize();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Vfx.hudCameraOverlay.gameObject.SetActive(false);
        // Older versions asked until the first calibration, and didn't note the answers.
        var isFirstTime = !Persistence.didFirstTimeSetup.value && !Persistence.GetDidCalibration();
        var isAskedFor = Persistence.GetForceFirstTimeSetup();
        var needsSetup = isFirstTime || isAskedFor;
        if (needsSetup)
        {
            // Whoever needs the voice can't look for it. After a first start that was broken off, the answer to it holds, but whoever asks for
            // the questions again may do so for somebody else.
            if (isAskedFor || !Persistence.narration.isChosen)
                Narration.ForceNarrationOn(feedback: false);
            firstTimeSetupMenu.Initialize();
            firstTimeSetupMenu.toggleVisibility += OnToggleSettings;
            firstTimeSetupMenu.Show();
        }
        else
            PlayInitialNarration();
        if (!Persistence.GetDefaultResolution())
        {
            scrVfxControl.SetDefaultFullscreenResolution(
                DebugSettings.instance.RunningOnSteamDeck && SteamIntegration.IsSteamInBigPictureMode
            );
            Persistence.SetDefaultResolution(true);
        }
        if (needsSetup || Persistence.GetShowStartupWarnings())
            canvasFader.color = Color.black.WithAlpha(0);
        else
            Exit();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!GC.gameHasFocus)
            return;
        sun.sprite = sunFrames[(int)(Time.unscaledTime / SecondsAPose) % sunFrames.Count];
        if (lockInput || showingFirstTimeSetup || !warningDelay.isOverForClicks)
            return;
        if (!PadPlayers.AnyButtonDown && !ZVInput.anyPlayerPress && !ZVInput.selectPress)
            return;
        lockInput = true;
        PlaySound("sndPagerButton", 1, ZVUtils.GetMixerGroup(MixerPath.MainMenu));
        canvasFader.TweenAlpha(1, fadeDuration, new() { unscaled = true, onComplete = Exit });
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance == this)
            instance = null;
    }

    /// <summary>Goes on to the main menu, or to the browser of levels if the game was started by a link to a level.</summary>
    public void Exit()
    {
        var link = UrlProtocolHandler.GetArgument();
        if (link.Length == 0)
        {
            GoToMainMenu();
            return;
        }
        scnCLS.urlProtocolArg = link;
        GoToCustomLevelSelect();
    }

    public void OnToggleSettings(bool show)
    {
        showingFirstTimeSetup = show;
        // The sun looks out over the words beside the menu.
        sun.rectTransform.anchoredPosition = show ? new(SunXBesideMenu, -SunYBesideMenu) : new(SunX, -SunY);
        Tweens.Kill(firstTimeSetupMenuBackground);
        firstTimeSetupMenuBackground.TweenAlpha(show ? 0.5f : 0, MenuFadeSeconds, new() { unscaled = true });
        if (show)
        {
            FadeMonitorContent(0, 0);
            return;
        }
        warningDelay.Start();
        PlayInitialNarration();
        Persistence.SetForceFirstTimeSetup(false);
        Persistence.didFirstTimeSetup.value = true;
        FadeMonitorContent(1, MonitorFadeSeconds);
    }

    public void FadeMonitorContent(float target, float duration)
    {
        Tweens.Kill(monitor);
        monitor.TweenAlpha(target, duration, new() { unscaled = true });
    }

    public override void Localize()
    {
        base.Localize();
        MenuWords.Set(titleText, ZVString.Get("logo.warning.title"));
        MenuWords.Set(descriptionText, ZVString.Get("logo.warning.description"), bold: false);
        MenuWords.Set(continueText, ZVString.Get("logo.warning.continue"));
    }

    private void PlayInitialNarration()
    {
        Narration.Set(ZVVersionText.Spoken, -1, -1, ElementType.None);
        Narration.Set(titleText.text, -1, -1, ElementType.None);
        Narration.Set(descriptionText.text, -1, -1, ElementType.None);
        Narration.Say(continueText.text, NarrationCategory.Notification);
        Narration.SetInstructions(continueText.text);
    }
}
