/*
 * Builds the widgets of the pause menu, slides the curtain and the explanation panel, sizes the
 * panel to its text and fades the screen for leaving. Build has to run first, since the other
 * methods use the widgets it makes. Show then calls DressForSpeed before the menu becomes active,
 * because Animate reads the frames chosen there on each visible frame. Curtain and panel live
 * under menuObject, which WasHidden switches off once the curtain has left. The overlay and the
 * camera outlive that, so a fade to black can go on after the menu is gone.
 */
using System.Numerics;

namespace Zomvara;

// The curtain, the panel beside it, and how they move.
public sealed partial class PauseMenu
{
    private const string Pictures = "Menus/pause/";
    private const float CurtainWidth = 186;
    private const float SecondsAPose = 0.5f;
    private const float DarkenSeconds = 0.15f;
    private const float LookThroughSeconds = 0.15f;
    private const float DelaySeconds = 0.1f;
    public const float SceneFadeSeconds = 0.6f;
    private const float WhiteSeconds = 0.4f;
    private const float BlackSeconds = 1;
    private const float WhiteOpacity = 0.8f;

    // The inside of the sheet of paper that hangs on the curtain
    private const float PageX = 24;
    private const float PageY = 23;
    private const float PageWidth = 143;
    private const float PageHeight = 139;

    // The panel of explanations
    private const float DetailWidth = 152;
    /// <summary>
    /// Distance from the top of the canvas down to the panel's lower edge. That edge stays put, and
    /// the panel grows upwards from it.
    /// </summary>
    private const float DetailBottom = 128;
    private const float HighestDetail = 8;
    private const float DetailInset = 12;
    private const float DetailTop = 15;
    private const float DetailEnd = 12;
    private const float NameHeight = 17;
    private const float LineHeight = 13;
    private const float BobUnits = 8;
    private const float BobSeconds = 4.9f;
    private const string ValueColor = "<color=#a3164f>";

    public Camera pauseMenuCamera = null!;
    public Canvas canvas = null!;
    public CanvasGroup canvasGroup = null!;
    public RectTransform phoneRect = null!;
    public RectTransform levelDetailContainer = null!;
    public Image overlay = null!;
    /// <summary>
    /// Has to stay above DelaySeconds, which ShowAnimated subtracts from it for the move that
    /// starts later.
    /// </summary>
    public float toggleAnimDuration = 0.3f;
    public Vector2 phoneShowPos = new(88, 0);
    public Vector2 phoneHidePos = new(-CurtainWidth - 4, 0);
    /// <summary>
    /// With the curtain at 2 and 186 wide, its right edge is at 188. The panel at 192 then leaves a
    /// gap of 4.
    /// </summary>
    public Vector2 usingDetailPhonePos = new(2, 0);
    public Vector2 levelDetailShowPos = new(192, 0);
    public Vector2 levelDetailHidePos = new(360, 0);

    /// <summary>The panel explains the chosen value too, not only the entry.</summary>
    public bool usingOptionDetail;

    private RectTransform menuObject = null!;
    private RectTransform phoneMask = null!;
    private Image phone = null!;
    private Image feet = null!;
    private Image staticNoise = null!;
    private RectTransform bobbing = null!;
    private Image detailPaper = null!;
    private Image detailName = null!;
    private Image helper = null!;
    private Text detailNameText = null!;
    private Text detailText = null!;
    private Text confirmationText = null!;
    private SpriteSheet phoneFrames = null!;
    private SpriteSheet feetFrames = null!;
    private SpriteSheet noiseFrames = null!;
    private Sprite[] helperFrames = [];
    private NightPrint? nightPrint;
    /// <summary>
    /// The state that LookThrough applied last. Show resets it together with the opacity, so both
    /// agree when the menu opens again.
    /// </summary>
    private bool isLookedThrough;

    /// <summary>The texts of the panel, as narration reads them.</summary>
    public string detailDescription { get; private set; } = "";
    public string detailValue { get; private set; } = "";

    /// <summary>The panel can show the whole explanation.</summary>
    public bool detailFits { get; private set; } = true;

    /// <summary>Moves the curtain and the panel to their places for the current page.</summary>
    public void ShowAnimated(bool showLevelDetail, bool useDelay)
    {
        // A hide that is still running would otherwise switch the panel off at its end, even
        // though it has been shown again.
        Tweens.Kill(levelDetailContainer);
        Tweens.Kill(phoneRect);
        var delay = useDelay ? DelaySeconds : 0;
        if (showLevelDetail)
        {
            levelDetailContainer.gameObject.SetActive(true);
            Move(phoneRect, usingDetailPhonePos, toggleAnimDuration, Ease.OutExpo, 0);
            // The delay is taken off the duration, so both moves end together: 0.1 of waiting and
            // 0.2 of moving against 0.3 for the curtain.
            Move(levelDetailContainer, levelDetailShowPos, toggleAnimDuration - delay, Ease.OutCirc, delay);
            return;
        }
        Move(
            levelDetailContainer,
            levelDetailHidePos,
            toggleAnimDuration,
            Ease.OutCubic,
            0,
            () => levelDetailContainer.gameObject.SetActive(false)
        );
        // Here the panel goes first and the curtain follows. When Hide is the caller, it kills
        // this move at once and sends the curtain out of sight instead.
        Move(phoneRect, phoneShowPos, toggleAnimDuration - delay, Ease.OutBack, delay);

        static void Move(RectTransform what, Vector2 to, float seconds, Ease ease, float delay, Action? then = null) =>
            what.TweenAnchoredPosition(
                to,
                seconds,
                new()
                {
                    ease = ease,
                    overshoot = ease == Ease.OutBack ? 1 : 0,
                    delay = delay,
                    unscaled = true,
                    onComplete = then,
                }
            );
    }

    /// <summary>Fills the panel, which is as high as its text.</summary>
    public void UpdateLevelDetail(string description, string value, bool showConfirmationText, string confirmationKey)
    {
        detailValue = value;
        // The value is part of this text too, after a blank line. An empty value adds nothing.
        detailDescription = value.Length > 0 ? $"{description}\n\n{value}" : description;
        detailText.text = detailDescription;
        confirmationText.gameObject.SetActive(showConfirmationText);
        if (showConfirmationText)
        {
            confirmationText.text = ZVString.Get(confirmationKey);
            PauseWords.Put(confirmationText, DetailInset, DetailWidth - 2 * DetailInset, bold: true);
        }
        // Room under the text: 12, or 12 + 13 + 4 = 29 when the confirmation needs a line of its
        // own.
        var below = DetailEnd + (showConfirmationText ? LineHeight + 4 : 0);
        // FitDetail measures the text set above, so the text has to be assigned first. Without a
        // confirmation it may take 128 - 8 - 15 - 12 = 93 units.
        var height = DetailTop + FitDetail(DetailBottom - HighestDetail - DetailTop - below) + below;
        // The offset keeps the lower edge at 128. The shortest panel is 15 + 26 + 12 = 53 high and
        // so starts 75 below the top.
        detailPaper.rectTransform.Put(TextAnchor.UpperLeft, 0, height - DetailBottom, DetailWidth, height);
        confirmationText.rectTransform.Put(
            TextAnchor.LowerLeft,
            DetailInset,
            DetailEnd - 2,
            DetailWidth - 2 * DetailInset,
            confirmationText.rectTransform.height
        );
        // Without a page the name is null and the title becomes empty. The category selector shows
        // the title of its page instead of a name of its own.
        var name = currentMode?.CurrentContentData.name;
        MenuWords.Set(
            detailNameText,
            name is null or PauseContentName.CategorySelector ? currentMode?.TitleText ?? "" : ZVString.Get("pauseMenu." + name)
        );
        detailName.rectTransform.SetSize(MathF.Min(detailNameText.preferredWidth, DetailWidth - 34) + 13, NameHeight);
    }

    /// <summary>Explains the value of a setting, if there is something to say about it.</summary>
    public string GetSettingDetailValue(PauseMenuContentData contentData, PauseModeContentArrows? arrows)
    {
        // Cleared first, so that each early return below leaves it false.
        usingOptionDetail = false;
        if (arrows is null || contentData.name is PauseContentName.StreamerMode or PauseContentName.NarrationDelayed)
            return "";
        string text;
        if (contentData.name == PauseContentName.Resolution)
            text = contentData.CurrentLongResolution;
        else
        {
            // Takes what follows the last dot: "a.b.On" gives "On". Without a dot, LastIndexOf
            // returns -1 and the whole key is used.
            var choice = arrows.valueKey[(arrows.valueKey.LastIndexOf('.') + 1)..];
            text = ZVString.GetWithCheck($"pauseMenu.optionDetail.{contentData.name}.{choice}", out var exists);
            if (!exists)
                return "";
        }
        usingOptionDetail = true;
        // A locked row shows a lock in place of its value.
        return arrows.valueText.text == "" ? text : $"{ValueColor}{arrows.valueText.text}{ZVString.colon}</color>{text}";
    }

    /// <summary>Fades to black and then changes the scene.</summary>
    public void GoToScene(string scene) => FadeOut(() => scnBase.GoToScene(scene));

    /// <summary>Fades to black with the menu still open, and then leaves the scene.</summary>
    public void FadeOut(Action leave)
    {
        // Set before the fade starts, so the menu already counts as leaving while the screen
        // darkens.
        goingToScene = true;
        ShowOverlay(Color.black.WithAlpha(0));
        overlay.TweenAlpha(
            1,
            SceneFadeSeconds,
            new()
            {
                ease = Ease.InCubic,
                unscaled = true,
                onComplete = leave,
            }
        );
    }

    /// <summary>Lets the picture fade to black and then leaves the level. If the level was skipped, there is a white flash first.</summary>
    public void FadeToBlack(bool whiteFirst, Action then, float seconds = BlackSeconds)
    {
        // Hide does nothing if the menu is already closed. Otherwise the curtain leaves under the
        // fade, and WasHidden finds the overlay active and keeps the camera on.
        Hide();
        if (!whiteFirst)
        {
            ShowOverlay(Color.black.WithAlpha(0));
            Fade(Color.black, seconds);
            Timer.Add(then, seconds);
            return;
        }
        // The setting is a percentage, so 50 dims the flash to a brightness of 0.5.
        ShowOverlay(ZVUtils.WithBrightness(Color.white.WithAlpha(WhiteOpacity), Persistence.GetFlashIntensity() / 100f));
        Fade(Color.white.WithAlpha(0), WhiteSeconds, Ease.Linear);
        Timer.Add(
            () =>
            {
                // The flash has ended as transparent white. Starting from there, the fade would
                // pass through grey, so the colour is swapped while nothing can be seen.
                overlay.color = Color.black.WithAlpha(0);
                Fade(Color.black, BlackSeconds, Ease.OutExpo);
            },
            WhiteSeconds
        );
        // With the flash, leaving takes 0.4 + 1 = 1.4 seconds. The seconds argument counts only
        // without it.
        Timer.Add(then, WhiteSeconds + BlackSeconds);

        void Fade(Color to, float fadeSeconds, Ease ease = Ease.OutQuad) =>
            overlay.TweenColor(to, fadeSeconds, new() { ease = ease, unscaled = true });
    }

    /// <summary>
    /// Initialize calls this only while there is no canvas, so a later Initialize keeps the
    /// widgets. Children made later lie on top, so the order here puts the feet behind the cloth
    /// and the pages over the sheet.
    /// </summary>
    private void Build()
    {
        canvas = GameplayScene.MakeCanvas("PauseMenu", pauseMenuCamera, ZVLayer.PauseMenu, transform);
        canvas.lettersFirst = true;
        menuObject = RectTransform.Make("Menu", canvas.transform).Fill();
        canvasGroup = menuObject.gameObject.AddComponent<CanvasGroup>();
        phoneRect = RectTransform.Make("Curtain", menuObject);
        phoneRect.Put(TextAnchor.UpperLeft, phoneHidePos.X, phoneHidePos.Y, CurtainWidth, scrVfxControl.CanvasHeight);
        feetFrames = Resources.LoadSheet(Pictures + "feet");
        noiseFrames = Resources.LoadSheet(Pictures + "staticNoise");
        feet = MenuStage.Picture(phoneRect, "Feet", feetFrames.frames[0], 6, 168);
        phone = MenuStage.Picture(phoneRect, "Cloth", Resources.LoadSheet(Pictures + "normalPhone").frames[0], 0, 0);
        MenuStage.Picture(phoneRect, "Sheet", Resources.LoadSprite(Pictures + "sheet"), 18, 14);
        // ChangeMode makes the pages inside this rectangle, as wide and high as the inside of the
        // sheet.
        phoneMask = RectTransform.Make("Pages", phoneRect).Put(TextAnchor.UpperLeft, PageX, -PageY, PageWidth, PageHeight);
        phoneMask.gameObject.AddComponent<ClipRect>();
        staticNoise = MenuStage.Picture(phoneMask, "Static", noiseFrames.frames[0], 0, 18);
        BuildDetail();
        // A child of the canvas and not of the menu, so neither the opacity of the menu nor
        // switching it off affects the overlay.
        overlay = Image.Make(canvas.transform, "Overlay");
        overlay.rectTransform.Fill();
        overlay.catchesPointer = false;
        overlay.gameObject.SetActive(false);
        staticNoise.gameObject.SetActive(false);
        // isInSight reads this state, so the menu counts as closed until Show switches it on.
        menuObject.gameObject.SetActive(false);
        pauseMenuCamera.needsAllPixels = true;
        pauseMenuCamera.enabled = false;
    }

    private void BuildDetail()
    {
        levelDetailContainer = RectTransform.Make("Detail", menuObject);
        levelDetailContainer.Put(TextAnchor.UpperLeft, levelDetailHidePos.X, 0, DetailWidth, scrVfxControl.CanvasHeight);
        // Has no picture until Animate assigns one. It stays outside the bobbing part, so the
        // person stands still while the panel floats.
        helper = MenuStage.Picture(levelDetailContainer, "Helper", null, 74, 144);
        // A layer of its own for the floating. It disturbs neither the slide of the container nor
        // the place that UpdateLevelDetail gives the paper.
        bobbing = RectTransform.Make("Panel", levelDetailContainer).Fill();
        detailPaper = UI.Panel(bobbing, "Paper", "speech_teal");
        detailText = Text.Make(detailPaper.transform, "Text", "", TextAnchor.UpperLeft, Theme.Plum);
        detailText.evenLines = true;
        confirmationText = Text.Make(detailPaper.transform, "Confirm", "", TextAnchor.UpperLeft, Theme.Red);
        detailName = UI.Panel(detailPaper.transform, "Name", "name_teal");
        // The width of 40 holds until UpdateLevelDetail fits the label to its name.
        detailName.rectTransform.Put(TextAnchor.UpperLeft, 10, 8, 40, NameHeight);
        detailNameText = MenuWords.Make(detailName.transform, "Text", 6, 4, DetailWidth - 34, Theme.Paper, TextAnchor.MiddleLeft);
        levelDetailContainer.gameObject.SetActive(false);
    }

    /// <summary>The curtain has another cloth when the level is faster or slower than usual.</summary>
    private void DressForSpeed()
    {
        // Read on each Show, so a changed speed appears at the next opening. Exactly 1 gives the
        // normal cloth.
        var cloth = ZVTime.speed switch
        {
            > 1 => "chiliPhone",
            < 1 => "icePhone",
            _ => "normalPhone",
        };
        phoneFrames = Resources.LoadSheet(Pictures + cloth);
        // Goes by the first page and not the current one, so the person stays the same while the
        // player changes pages.
        var isSetup = firstModeName == PauseModeName.FirstTimeSetup;
        var person = Resources.LoadTexture(isSetup ? "Characters/Vuzuz" : "Characters/ZodiriNurse");
        helperFrames = [Upper(0), Upper(1)];

        Sprite Upper(int frame) =>
            new()
            {
                texture = person,
                x = frame * 76,
                width = 76,
                height = 54,
            };
    }

    /// <summary>Everybody who waits behind the curtain taps with the foot.</summary>
    private void Animate()
    {
        // Changes every half second of real time: 0.7 / 0.5 = 1.4 gives pose 1, and 1.2 / 0.5 =
        // 2.4 gives pose 0 again. Cloth, feet and helper share it and stay in step.
        var pose = (int)(Time.unscaledTime / SecondsAPose) % 2;
        phone.sprite = phoneFrames.frames[pose];
        feet.sprite = feetFrames.frames[pose];
        helper.sprite = helperFrames[pose];
        helper.rectTransform.sizeDelta = new(76, 54);
        // Swings smoothly between 0 and 8: 0 at the start, 8 after 4.9 seconds, and 0 again after
        // 9.8.
        var low = BobUnits / 2 * (1 - MathF.Cos((float)(Time.unscaledTime / BobSeconds % 2) * MathF.PI));
        // Equal offsets move the panel without resizing it. Rounding keeps it on whole units.
        bobbing.offsetMin = bobbing.offsetMax = new(0, -MathF.Round(low));
        if (staticNoise.gameObject.activeSelf)
            staticNoise.sprite = TelevisionNoise.Of(noiseFrames.frames);
    }

    /// <summary>Finds letters in which the text fits into a height, and returns the height that it takes.</summary>
    private float FitDetail(float most)
    {
        const float Width = DetailWidth - 2 * DetailInset;
        detailText.wrap = true;
        detailText.lineSpacing = 12 / LineHeight;
        PauseMenuMode.CheckCJKText(detailText);
        // The text starts 4 units above DetailTop, which is why 4 is taken off the returned
        // height. Wrapping and width have to be set before preferredHeight is read.
        detailText.rectTransform.Put(TextAnchor.UpperLeft, DetailInset, 4 - DetailTop, Width, most);
        // Text in the plain font first changes to the vector font at size 7. The loop below then
        // shrinks whatever is still too high, down to size 5 at the least.
        if (detailText.preferredHeight > most && detailText.font == Fonts.Plain)
        {
            detailText.font = Fonts.Vector;
            detailText.fontSize = 7;
        }
        while (detailText.preferredHeight > most && detailText.fontSize > 5)
            detailText.fontSize--;
        // False if the text is too high even at the smallest size. The height returned is then
        // still that of the whole text.
        detailFits = detailText.preferredHeight <= most;
        // Short texts still get two lines, 26 units.
        return MathF.Max(detailText.preferredHeight - 4, 2 * LineHeight);
    }

    /// <summary>
    /// Runs when the curtain has left, or earlier if EndHiding completes that move. The first page
    /// may not have been made yet, hence the check.
    /// </summary>
    private void WasHidden()
    {
        if (instantiatedModes.GetValueOrDefault(firstModeName) is { } first)
            first.SelectFirst();
        if (currentMode is { } page)
            page.skipNarration = false;
        menuObject.gameObject.SetActive(false);
        // A fade to black may still be running, and the overlay needs this camera to be seen.
        pauseMenuCamera.enabled = overlay.gameObject.activeSelf;
    }

    private void ShowOverlay(Color color)
    {
        pauseMenuCamera.enabled = true;
        overlay.transform.SetAsLastSibling();
        overlay.gameObject.SetActive(true);
        // Killed before the colour is set, or an older fade would go on overwriting it.
        Tweens.Kill(overlay);
        overlay.color = color;
    }

    private void ShowStatic(bool on)
    {
        // Pages made later would otherwise cover the noise, since they share its parent.
        staticNoise.transform.SetAsLastSibling();
        staticNoise.gameObject.SetActive(on);
    }

    /// <summary>While the player holds Tab, the picture behind the first page can be seen.</summary>
    private void LookThrough()
    {
        // Looking through has to begin with a fresh press on a first page. Tab held while coming
        // from another page doesn't start it, and leaving the page or letting go ends it.
        var onFirstPage = currentModeName is PauseModeName.Game or PauseModeName.DogMode;
        // A quick press can begin and end within one frame. So what counts is whether the key is still down.
        var looks = onFirstPage && Engine.Input.GetKey(Key.Tab) && (isLookedThrough || Engine.Input.GetKeyDown(Key.Tab));
        // Acts only on a change, otherwise the fade would start again on each frame.
        if (looks == isLookedThrough)
            return;
        isLookedThrough = looks;
        TemporaryFade(looks);
    }

    private void TemporaryFade(bool fade)
    {
        Tweens.Kill(canvasGroup);
        // takesClicks wants full opacity, so the menu takes input again only when the fade back
        // has finished.
        canvasGroup.TweenAlpha(fade ? 0 : 1, LookThroughSeconds, new() { unscaled = true });
        DarkenPicture(fade ? 0 : 1);
    }

    /// <summary>During a pause, the picture is shown in dark colours.</summary>
    private void DarkenPicture(float strength)
    {
        // Made when first needed and then kept. Its depth is one below that of the menu's camera.
        if (!nightPrint.Exists())
            nightPrint = NightPrint.Make(transform, pauseMenuCamera.depth - 1);
        nightPrint.Fade(strength, DarkenSeconds);
    }
}
