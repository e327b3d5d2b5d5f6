/*
 * Changes screens and controls when input counts. SetScreen tidies up the old screen, blocks input
 * and starts a Flash, and in its middle Enter swaps the objects and prepares the next screen.
 * Until then the field screen still names the old one. ShowGameplayScreen moves only the camera
 * between floor and scoreboard and lets input through again by itself. The rest handles the fades
 * of the whole scene, the crowd's loop and the choice of a language.
 */
namespace Zomvara;

// The screens and the ways between them.
public sealed partial class scnRozezoZideruzedori
{
    /// <summary>How far the camera looks up to the scoreboard, in units of the barbell's height.</summary>
    private const float BoardHeight = 15.838f;
    private const float SecondsUntilCheer = 1.25f;

    public Screen screen;

    /// <summary>Where the screens for language and progress lead back to.</summary>
    public Screen lastScreenCache;
    public Dictionary<Screen, GameObject> screens = [];
    public Tween? sceneTransitionTween;
    /// <summary>
    /// Infinitely long ago, so that Responsive is true before the first dialogue.
    /// </summary>
    public double lastTimeDialogueWasPlayed = double.NegativeInfinity;

    /// <summary>
    /// The release planned by the last ShowGameplayScreen. The setter of canReceiveInput kills it,
    /// whichever value is set.
    /// </summary>
    private Tween? inputRelease;
    private bool receivesInput;
    /// <summary>
    /// Below 0 means not looked up yet. LanguageIndex does that on first use.
    /// </summary>
    private int languageIndex = -1;

    /// <summary>False while the picture changes. Blocking the input cancels a release that is still to come.</summary>
    public bool canReceiveInput
    {
        get => receivesInput;
        set
        {
            receivesInput = value;
            inputRelease?.Kill();
        }
    }

    /// <summary>A press that ended a dialogue doesn't lift too.</summary>
    public bool Responsive =>
        Time.time - lastTimeDialogueWasPlayed > SecondsAfterDialogue && sceneTransitionTween is not { isPlaying: true };

    /// <summary>For players who asked for fewer flashes, the hall goes dark instead.</summary>
    private static Color FlashColor =>
        Persistence.GetReducedFlash() ? Color.black : Color.white.WithBrightness(Persistence.GetFlashIntensity() / 100f, fadeAlpha: false);

    public void SetScreen(Screen next)
    {
        // These are read now, because screen has already changed when the later steps of Enter use
        // them.
        var fromIntro = screen == Screen.Intro;
        var picksUp = fromIntro && next != Screen.DeleteData;
        var fromLevelSelect = screen == Screen.LevelSelect;
        if (next == Screen.Intro && fromIntro)
            return;
        if (fromLevelSelect)
        {
            stage.levelSelect.StopInfiniteWeightAnimation();
            stage.TintPlates(Color.white);
        }
        Narration.StopSpeaking();
        // From the intro to the question and back, this stays Intro. Remembering the question or
        // the language list would make cancel lead back to the same screen.
        if (screen is not (Screen.DeleteData or Screen.LanguageSelection))
            lastScreenCache = screen;
        Metronome = false;
        if (next == Screen.Intro)
        {
            if (screen == Screen.Ending)
                PlaySound("sndChampionshipIntro", 1, ZVUtils.GetMixerGroup(MixerPath.MenuMusic));
            StopAmbience();
        }
        // Stays blocked until Enter runs, so the old screen can't react to a second press during
        // the delay and the fade.
        canReceiveInput = false;
        if (picksUp)
        {
            stage.foregroundFade.color = FlashColor;
            stage.foregroundFade.TweenAlpha(0, 0.3f, new() { ease = Ease.Linear });
            RWPlaySound("sndCrowdCheer");
            StartAmbience();
        }
        stage.crowd.Play(stage.crowd.neutral);
        // The object has to be in screens before Enter looks it up.
        if (next == Screen.Ending)
            SpawnEnding();
        ZVRichPresence.instance?.UpdatePresence();
        // Leaving the intro to play waits 1.25 seconds before the flash, so the cheer and the
        // lifted bar are seen. Other changes flash without that wait.
        Tween.Call(picksUp ? SecondsUntilCheer : 0, () => Flash(() => Enter(next, fromIntro, fromLevelSelect)), new() { target = this });
    }

    /// <summary>Covers the hall with a colour, changes something behind it, and uncovers it again.</summary>
    public void Flash(Action? midFlashAction, float animDuration = FadeDuration, bool black = false)
    {
        var fade = stage.foregroundFade;
        // An earlier fade would pull at the same alpha as the new one.
        Tweens.Kill(fade);
        fade.color = (black ? Color.black : FlashColor).WithAlpha(0);
        RWPlaySound("sndDesktopFlash", 0.5f);
        fade.TweenAlpha(
            1,
            animDuration,
            new()
            {
                ease = Ease.Linear,
                onComplete = () =>
                {
                    // Runs when the colour is fully opaque, so the change behind it isn't seen.
                    midFlashAction?.Invoke();
                    fade.TweenAlpha(0, animDuration, new() { ease = Ease.Linear });
                },
            }
        );
    }

    /// <summary>
    /// Fading in goes from 8 to 0 in pixel size and from black to clear, fading out the other way,
    /// each in one second. The callback comes at the end. After fading out the effect stays on, or
    /// the picture would turn sharp again before the scene is left.
    /// </summary>
    public void DoSceneTransition(bool fadeIn, Action callback)
    {
        const float CoarsestPixels = 8;
        var effect = stage.pixelate;
        effect.enabled = true;
        effect.time = fadeIn ? CoarsestPixels : 0;
        sceneTransitionTween = Tween.To(
            () => effect.time,
            t => effect.time = t,
            fadeIn ? 0 : CoarsestPixels,
            1,
            new()
            {
                target = effect,
                onComplete = () =>
                {
                    callback();
                    if (fadeIn)
                        effect.enabled = false;
                },
            }
        );
        stage.fullScreenFade.color = Color.black.WithAlpha(fadeIn ? 1 : 0);
        stage.fullScreenFade.TweenAlpha(fadeIn ? 0 : 1, 1, new() { ease = fadeIn ? Ease.InQuad : Ease.OutQuad });
        scrConductor.PlayImmediately(
            "sndTransition" + (fadeIn ? "In" : "Out"),
            1,
            ZVUtils.GetMixerGroup(MixerPath.LevelInterface),
            ignoreListenerPause: true
        );
    }

    /// <summary>Lets the camera look up to the scoreboard, or back to the floor.</summary>
    public void ShowGameplayScreen(bool show, bool showingScore)
    {
        canReceiveInput = false;
        var seconds = showingScore ? 2 : 0.5f;
        stage.LookUp(show ? BoardHeight : 0, seconds, delay: showingScore ? 0.45f : 0.1f);
        // Input returns after three quarters of the move's duration: 1.5 seconds for a result,
        // 0.375 otherwise. The callback writes the field, because the property would kill the very
        // tween that is running. Setting canReceiveInput afterwards overrules this plan.
        inputRelease = Tween.Call(seconds * 0.75f, () => receivesInput = true, new() { unscaled = true, target = this });
    }

    /// <summary>A new championship each time.</summary>
    public void SpawnEnding()
    {
        stage.SpawnEnding();
        screens[Screen.Ending] = stage.ending.gameObject;
        // Enter switches it on later, behind the flash.
        stage.ending.gameObject.SetActive(false);
    }

    private void Enter(Screen next, bool fromIntro, bool fromLevelSelect)
    {
        // Comes first, because preparing a screen may block the input again for the camera's move.
        canReceiveInput = true;
        // Not every screen needs an object here. The old one goes off before the new one comes on,
        // so entering the same screen again leaves it on.
        if (screens.TryGetValue(screen, out var last))
            last.SetActive(false);
        screen = next;
        if (screens.TryGetValue(next, out var shown))
            shown.SetActive(true);
        stage.board.gameObject.SetActive(next == Screen.Gameplay);
        if (next == Screen.Gameplay)
            OnEnterGameplayScreen(fromIntro, fromLevelSelect);
        else
            OnEnterNonGameplayScreen();
    }

    private void OnEnterGameplayScreen(bool fromIntro, bool fromLevelSelect)
    {
        stage.livesIndicators.gameObject.SetActive(isInfiniteMode);
        stage.playerIndicators.gameObject.SetActive(!isInfiniteMode);
        stage.ShowLifter(true);
        ShowingScore = false;
        if (isInfiniteMode)
            OnEnterInfiniteModeGameplay(fromLevelSelect, fromIntro);
        else
            ResetGameplay(playWhistle: true);
        // Also ends a pause that was left through the menu, which still counts as paused until
        // now. It starts a camera move of half a second, and the LookUp below asks for the floor
        // without any duration.
        SetPaused(false);
        gameState = GameState.Playing;
        stage.LookUp(0, 0);
        // Only a level unlocked after this entry may lead on to the next one.
        shouldAdvanceLevel = false;
    }

    private void OnEnterNonGameplayScreen()
    {
        stage.livesIndicators.gameObject.SetActive(false);
        stage.playerIndicators.gameObject.SetActive(false);
        stage.announcerCaption.gameObject.SetActive(false);
        stage.ShowLifter(false);
        switch (screen)
        {
            case Screen.Intro:
                // Both sides start unwanted, so the next hold is seen as a change by FollowHold.
                stage.barbell.p1.Toggle(false);
                stage.barbell.p2.Toggle(false);
                break;
            case Screen.LevelSelect:
                EnterLevelSelect();
                break;
            case Screen.Ending:
                stage.ending.ShowScoreboard(CalculateFinalScore());
                // Cleared once the ending is really shown, or the next result would lead here
                // again.
                shouldShowEnding = false;
                break;
            case Screen.DeleteData:
                Narration.Say(ZVString.Get("rozezoZideruzedori.deleteData"), NarrationCategory.Notification);
                break;
            case Screen.LanguageSelection:
                ShowLanguage();
                break;
        }
    }

    private void StartAmbience()
    {
        // Called on many ways into play, so it must not start a second loop over the first.
        if (ambienceLoopAudioSrc.Exists())
            return;
        ambienceLoopAudioSrc = RWPlaySound("sndCrowdAmbienceLoop");
        if (ambienceLoopAudioSrc is not null)
            ambienceLoopAudioSrc.loop = true;
    }

    private void StopAmbience()
    {
        if (ambienceLoopAudioSrc.Exists())
            ambienceLoopAudioSrc.gameObject.Destroy();
        ambienceLoopAudioSrc = null;
    }

    // Languages, on phones

    public int LanguageIndex
    {
        get
        {
            if (languageIndex < 0)
                languageIndex = Math.Max(0, ZVString.AvailableLanguages.ToList().IndexOf(ZVString.language));
            return languageIndex;
        }
    }

    public void ChangeLanguage(int direction)
    {
        var count = ZVString.AvailableLanguages.Count;
        // Adding count keeps the sum from going below 0. With 5 languages, -1 from index 0 gives
        // 4, and 1 from index 4 gives 0.
        languageIndex = (LanguageIndex + direction + count) % count;
        ShowLanguage();
        PlayMenuSound("sndDogToy", "sndDesktopBeepD4_6");
    }

    public void ConfirmLanguageSelection()
    {
        PlayMenuSound("sndDogToyOut", "sndDesktopBeepD5_6");
        // The language is changed before the game is opened anew, so that its texts are fetched in
        // the new one.
        ZVString.ChangeLanguage(ZVString.AvailableLanguages[LanguageIndex], setLanguageForVoice: true);
        GoToRozezoZideruzedori();
    }

    private void ShowLanguage()
    {
        var language = ZVString.AvailableLanguages[LanguageIndex];
        stage.languageText.text = $"< {ZVString.GetNativeLanguageName(language)} >";
        // The font is chosen for the finished text, so the text has to be set first.
        stage.languageText.font = ZVString.GetAppropiateFontForString(stage.languageText.text);
    }
}
