/*
 * Runs a title screen of four pages that lie side by side on one ShowStage. OnStart creates the
 * pages before BuildPages fills them, and mCurrentScene then tells OnFrame which page a press is
 * meant for. A choice goes through SelectOption to TransitionInto, which pans to the page and
 * ignores input until the pan is over. Starting a level goes through EnterToLevel, which takes the
 * same lock and keeps it until the scene changes.
 */
namespace Zomvara;

/// <summary>
/// The title of a release with a single level: the level, the credits, the size of the window, and a form for feedback. No menu leads here:
/// "--scene scnMonthlyLevel" does.
/// </summary>
public sealed class scrWrldMonthlyLevel : scnBase
{
    private const float PanSeconds = 1;
    private const float FlashSeconds = 1;
    private const float FadeSeconds = 2;
    private const string Texts = "monthly.";

    private static readonly string[] options = ["start", "credits", "resolution", "quit"];

    public ShowStage stage = null!;
    private ZVIntroMenu introMenu = null!;
    private CreditsPages creditsPages = null!;
    private ShowPage intro = null!;
    private ShowPage enterLevel = null!;
    private ShowPage credits = null!;
    private ShowPage quit = null!;
    private ShowPage mCurrentScene = null!;
    /// <summary>
    /// The menu's own tip, kept because "press any button" and later the window's scale are written
    /// over it.
    /// </summary>
    private string mDefaultInstructions = "";
    private bool mPlayerHasPressedButton;
    private bool mIsTransitioning;
    /// <summary>
    /// A pan's delayed call copies this into mIsTransitioning, so a pan that ends after a level was
    /// started can't give the input back.
    /// </summary>
    private bool mIsEnteringLevel;

    internal static void Register() =>
        Scenes.Register(
            GC.SceneMonthlyLevel,
            static () =>
            {
                var scene = MenuStage.Make<scrWrldMonthlyLevel>(GC.SceneMonthlyLevel, Color.black);
                scene.stage = ShowStage.Make(scene);
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        intro = mCurrentScene = stage.AddPage("Intro");
        // The offsets are whole screens, so a page that isn't shown lies just outside the picture.
        enterLevel = stage.AddPage("EnterLevel", 0, MenuStage.Height);
        credits = stage.AddPage("Credits", -MenuStage.Width);
        quit = stage.AddPage("Quit", MenuStage.Width);
        BuildPages();
        conductor.SetBPM(82);
        conductor.crotchetsPerBar = 4;
        PlayMusic();
        stage.FadeFrom(Color.black, 0.8f);
    }

    /// <summary>
    /// The quit page leaves players' presses to its form, where they may be typing, but Escape
    /// still leads back from it. The press is tested before Escape, so on other pages a key that
    /// counts as both acts as a press.
    /// </summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        // Set anew in each frame, so that switching it off for a hidden key below lasts for that
        // frame only.
        introMenu.textSwitch.enabled = mPlayerHasPressedButton && mCurrentScene == intro && !mIsTransitioning;
        if (mIsTransitioning)
            return;
        // These keys are players' buttons too, and must not choose an option as well.
        if (mCurrentScene == intro && mPlayerHasPressedButton && PressHiddenKey())
            introMenu.textSwitch.enabled = false;
        else if (ZVInput.anyPlayerPress && mCurrentScene != quit)
            Press();
        else if (Engine.Input.GetKeyDown(Key.Escape) && mCurrentScene != intro)
            TransitionInto(intro);
        else if (mCurrentScene == intro && (ZVInput.leftPress || ZVInput.rightPress) && mPlayerHasPressedButton)
            introMenu.tip = mDefaultInstructions;
    }

    public override void OnPreBar()
    {
        base.OnPreBar();
        // The song and the rule for its repeat both come from scnMenu, so a change there is heard
        // here too.
        if (scnMenu.SongStartsAgain(conductor.barNumber))
            PlayMusic();
    }

    /// <summary>The form for feedback leads back.</summary>
    public void TransitionFromQuitToIntroScene() => TransitionInto(intro);

    private static void PlayMusic() => conductor.PlaySong(scnMenu.songName, ZVUtils.GetMixerGroup(MixerPath.MenuMusic));

    private void BuildPages()
    {
        introMenu = ZVIntroMenu.Make(intro.words);
        // Must be read before the next line replaces the tip.
        mDefaultInstructions = introMenu.tip;
        introMenu.tip = ZVString.Get("mainMenu.pressAnyButton");
        introMenu.textSwitch.optionSelected = SelectOption;
        StagePlate.Make(enterLevel.words, "Level").Show(ZVString.Get("levelSelect." + GC.MonthlyLevelToGo), ZVString.Get(Texts + "enter"));
        stage.focus = ShowStage.AddPerson(enterLevel, "Fox", Character.SamuraiBossAlt, MenuStage.Width / 2).transform;
        creditsPages = CreditsPages.Make(credits.words);
        Survey.Make(quit.words).onBack = TransitionFromQuitToIntroScene;
    }

    /// <summary>
    /// True if a key was used, which keeps OnFrame from passing the same key on to Press.
    /// </summary>
    private bool PressHiddenKey()
    {
        if (Engine.Input.GetKeyDown(Key.K))
            PlaySound("sndOah");
        else if (Engine.Input.GetKeyDown(Key.L))
            EnterToLevel(Level.Lean);
        else
            return false;
        return true;
    }

    /// <summary>
    /// On the intro, presses after the first only make the sound here, as the text switch reports
    /// the choice to SelectOption. In the credits each press turns a page, and the one after the
    /// last page leads back.
    /// </summary>
    private void Press()
    {
        PlaySound("sndHammer", 0.2f);
        if (!mPlayerHasPressedButton)
        {
            // The first press only shows what there is to choose.
            mPlayerHasPressedButton = true;
            introMenu.tip = mDefaultInstructions;
            // The texts keep the order of the options, because SelectOption looks the chosen index
            // up in the same array.
            introMenu.textSwitch.Fill([.. options.Select(static o => Texts + o)], 0);
        }
        else if (mCurrentScene == enterLevel)
            EnterToLevel(GC.MonthlyLevelToGo);
        else if (mCurrentScene == credits && !creditsPages.ShowNext())
            TransitionInto(intro);
    }

    private void SelectOption(int index)
    {
        switch (options[index])
        {
            case "start":
                TransitionInto(enterLevel);
                break;
            case "credits":
                // Leafing through leaves the last page open, so the credits go back to the start
                // before they come into view.
                creditsPages.Rewind();
                TransitionInto(credits);
                break;
            case "resolution":
                // The scale stays in the tip until a press to the left or right brings the default
                // back in OnFrame.
                introMenu.tip = scrVfxControl.CycleWindowResolutions() + "x scale";
                break;
            case "quit":
                TransitionInto(quit);
                break;
        }
    }

    private void TransitionInto(ShowPage page)
    {
        mCurrentScene = page;
        mIsTransitioning = true;
        stage.PanTo(page.world.x, page.world.y, PanSeconds, Ease.OutCubic);
        // The spotlight follows the person on the level's page, so it is lit there and dark
        // elsewhere.
        stage.FadeLight(page == enterLevel ? 1 : 0, PanSeconds);
        // The flag is read when the call runs, not when it is set up.
        Tween.Call(PanSeconds, () => mIsTransitioning = mIsEnteringLevel, new() { unscaled = true, target = this });
    }

    private void EnterToLevel(Level level)
    {
        mIsTransitioning = mIsEnteringLevel = true;
        PlaySound("sndMenuSelect");
        stage.FadeFrom(Color.white, FlashSeconds);
        var unscaled = new TweenOptions { unscaled = true, target = this };
        Tween.Call(FlashSeconds, () => stage.FadeToBlack(FadeSeconds), unscaled);
        // The times add up: the flash lasts until second 1, the fade to black until second 3, and
        // only then does the level load.
        Tween.Call(FlashSeconds + FadeSeconds, () => GoToLevelWithEnum(level), unscaled);
    }
}
