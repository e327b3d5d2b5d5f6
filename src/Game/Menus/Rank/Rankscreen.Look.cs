/*
 * Builds the result panel once and then uncovers it in steps: header, rank or custom text, and
 * description with optional results. Setup must run first, as the other methods write to the texts
 * and pictures it makes. ShowOnly opens the panel with a single text, and later steps switch
 * further parts on beside it. Boss and challenge levels take their own path, with a text in place
 * of the rank picture. What is shown is mostly also spoken, and a delayed prompt tells the
 * listener that a press goes on.
 */
using Zomvara.Engine;

namespace Zomvara;

/// <summary>How the result is shown and spoken.</summary>
public partial class Rankscreen
{
    private const float PromptSeconds = 5, CreditsFadeSeconds = 0.25f, HandSeconds = 0.3f;
    private static readonly Color dark = Color.Rgb(0x2a1240), paper = Color.Rgb(0xfff3d9);

    private Canvas canvas = null!;
    private Image panel = null!, rankPicture = null!, smallHand = null!;
    private Text header = null!, customText = null!, description = null!, results = null!, resultsP2 = null!, extraCredits = null!, skippableLabel = null!;
    private double timeToNarrate;
    private bool narratedPress = true;

    /// <summary>
    /// Tints the rank picture: a speed of 1.5 gives the red, 0.75 the blue, and exactly 1 white.
    /// </summary>
    private static Color SpeedColor => ZVTime.speed > 1 ? Color.Rgb(0xED7070) : ZVTime.speed < 1 ? Color.Rgb(0x70D8ED) : Color.white;

    public void Setup()
    {
        if (canvas.Exists()) return;
        canvas = Canvas.Make("Rankscreen", transform, order: 50);
        canvas.referenceSize = new(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight);
        panel = UI.Panel(canvas.transform, "Result");
        panel.rectTransform.Put(TextAnchor.MiddleCenter, 0, 8, 236, 132);
        header = Line(panel.transform, 0, -8, 220, 20, bold: true);
        customText = Line(panel.transform, 0, -36, 220, 36, bold: true);
        rankPicture = new GameObject("Rank", panel.transform, new RectTransform()).AddComponent<Image>();
        rankPicture.rectTransform.Put(TextAnchor.UpperCenter, 0, -26, 40, 40);
        description = Line(panel.transform, 0, -72, 216, 24);
        results = Line(panel.transform, 0, -98, 216, 30);
        resultsP2 = Line(panel.transform, 56, -92, 106, 36);
        smallHand = new GameObject("SmallHand", panel.transform, new RectTransform()).AddComponent<Image>();
        smallHand.sprite = Resources.FindSheet("UI/keys")?.frames.FirstOrDefault();
        smallHand.SetNativeSize();
        extraCredits = Line(canvas.transform, 0, -34, 320, 60);
        skippableLabel = Line(canvas.transform, 0, -176, 320, 14);
        extraCredits.color = skippableLabel.color = paper;
        // The texts and the rank picture need no entry here, since they are children of the panel
        // and vanish with it. The hand is listed because it has to stay off when the panel opens;
        // ShowSmallHand takes an active hand as already shown.
        foreach (var graphic in (Graphic[])[panel, extraCredits, skippableLabel, smallHand]) graphic.gameObject.SetActive(false);
    }

    public void ShowLevelFailed()
    {
        ShowOnly(customText);
        Speak(customText.text = ZVString.Get("status.levelFailed"));
    }

    /// <summary>
    /// Adds the description without opening the panel, so it relies on an earlier step such as
    /// ShowLevelFailed having done that.
    /// </summary>
    public void ShowDontGiveUp()
    {
        description.gameObject.SetActive(true);
        Speak(description.text = ZVString.Get("dialogue.dontGiveUp"));
        ExitLevelAfterSeconds(FailedExitSeconds, false);
    }

    /// <summary>Lines shown while a level waits for its first press.</summary>
    public void ShowExtraCredits(string text, float lineSpacing)
    {
        // The text starts transparent, so that the fade to 1 begins from nothing even if older
        // lines were still visible.
        extraCredits.gameObject.SetActive(true);
        (extraCredits.text, extraCredits.lineSpacing, extraCredits.color) = (text, lineSpacing, paper.WithAlpha(0));
        Speak(text);
        FadeCredits(1);
    }

    public void HideExtraCredits() => FadeCredits(0);

    /// <summary>Says how a cutscene is skipped; an empty text takes the label away.</summary>
    public void SkippableLabel(string text)
    {
        skippableLabel.gameObject.SetActive(text != "");
        skippableLabel.text = text;
    }

    private void ShowHeaderRankText()
    {
        game.handControllerOnTop?.Show(false, true);
        game.statusText.Hide();
        SkippableLabel("");
        ShowOnly(header);
        header.text = ZVString.Get("rankscreen.yourRank");
        // ShowOnly has already opened the panel, so for these levels it stays empty until ShowRank
        // puts the custom text in.
        if (game.currentLevel.levelType is LevelType.Boss or LevelType.Challenge) header.gameObject.SetActive(false);
        else Speak(header.text);
        AskForPressLater();
    }

    /// <summary>
    /// Second step of the result. Boss and challenge levels return early, without picture, rank
    /// voice or a new prompt time; other levels keep the header and get the picture below it.
    /// </summary>
    private void ShowRank()
    {
        var level = game.currentLevel;
        if (level.levelType is LevelType.Challenge or LevelType.Boss)
        {
            customText.gameObject.SetActive(true);
            // The text is shared with ShowLevelFailed and may have been given another colour, so
            // it is set again here.
            customText.color = dark;
            customText.text = level.levelType == LevelType.Challenge ? "challenge complete!" : BossHeader(level);
            if (level.levelType == LevelType.Boss) Speak(customText.text);
            return;
        }
        rankPicture.gameObject.SetActive(true);
        rankPicture.sprite = Resources.LoadSprite("UI/ranks", PictureName(mRank));
        rankPicture.SetNativeSize();
        rankPicture.color = SpeedColor;
        rankPicture.transform.TweenPunchScale(new(0.25f), 0.3f, o: new() { unscaled = true });
        Speak(ZVString.Get("narration.rank." + mRank));
        AskForPressLater();
        // With delayRankVoice the line is played by ShowRankDescription instead, so it is heard
        // once either way.
        if (!level.delayRankVoice) PlayRankVoiceline();
    }

    /// <summary>
    /// Last step of the result. Offsets are shown and put before the description in the spoken
    /// text, but just for levels with a rank and when the game is set to show them.
    /// </summary>
    private void ShowRankDescription()
    {
        var level = game.currentLevel;
        var plain = level.levelType is not (LevelType.Challenge or LevelType.Boss);
        description.gameObject.SetActive(true);
        description.text = level.levelType switch
        {
            LevelType.Challenge => ZVString.Get("rankscreen.challengeRankDescription"),
            LevelType.Boss => BossDescription(level),
            _ => DescriptionForRank(level),
        };
        var spoken = description.text;
        if (plain && game.showAbsoluteOffsets) spoken = ShowResults() + "\n" + spoken;
        if (plain && level.delayRankVoice) PlayRankVoiceline();
        ShowSmallHand();
        Speak(spoken);
    }

    /// <summary>
    /// Fills the result texts and returns them for narration. One player gets the full width. For
    /// two, the first text moves to the left column: widths of 106 centred on -56 and 56 cover -109
    /// to -3 and 3 to 109, which leaves a gap of 6.
    /// </summary>
    private string ShowResults()
    {
        results.gameObject.SetActive(true);
        if (!GC.twoPlayerMode) return results.text = Results(ZVPlayer.BOTH);
        results.rectTransform.Put(TextAnchor.UpperCenter, -56, -92, 106, 36);
        resultsP2.gameObject.SetActive(true);
        // With swapped players, P2's results stand on the left and are also spoken first.
        var (left, right) = ZVInput.persistenceSwapped ? (ZVPlayer.P2, ZVPlayer.P1) : (ZVPlayer.P1, ZVPlayer.P2);
        (results.text, resultsP2.text) = (Results(left), Results(right));
        return results.text + "\n" + resultsP2.text;
    }

    /// <summary>
    /// Slides the hand from 50 to -6 at the panel's right edge. A hand already on is left alone, so
    /// a repeated call neither restarts the slide nor repeats the sound.
    /// </summary>
    private void ShowSmallHand()
    {
        if (smallHand.gameObject.activeSelf) return;
        smallHand.gameObject.SetActive(true);
        smallHand.rectTransform.Put(TextAnchor.LowerRight, 50, 4, smallHand.rectTransform.sizeDelta.X, smallHand.rectTransform.sizeDelta.Y);
        Tween.To(() => smallHand.rectTransform.anchoredPosition.X, v => smallHand.rectTransform.anchoredPosition = smallHand.rectTransform.anchoredPosition with { X = v },
            -6, HandSeconds, new() { ease = Ease.OutExpo, unscaled = true, target = smallHand });
        if (Narration.IsEnabled) PlaySound("sndPressToContinue", 1, ZVUtils.GetMixerGroup("InterfaceSoundsParent"));
    }

    /// <summary>
    /// Passing one of the listed texts hides the other five graphics. The small hand isn't in the
    /// list and keeps its state.
    /// </summary>
    private void ShowOnly(Text shown)
    {
        panel.gameObject.SetActive(true);
        foreach (var graphic in (Graphic[])[header, customText, rankPicture, description, results, resultsP2]) graphic.gameObject.SetActive(graphic == shown);
    }

    /// <summary>
    /// Each call starts the wait anew: a header at second 10 sets the prompt for 15, and a rank at
    /// 12 moves it to 17.
    /// </summary>
    private void AskForPressLater() => (narratedPress, timeToNarrate) = (false, Time.time + PromptSeconds);

    private void SayThatAPressGoesOn()
    {
        if (narratedPress || Time.time < timeToNarrate) return;
        // Set before the state is checked, so a prompt that falls due in another state is dropped
        // and not spoken later.
        narratedPress = true;
        if (trueGameover is Header or RankShown) Speak(ZVString.Get("calibration.input.continue"));
    }

    /// <summary>
    /// Starts from the present alpha, so hiding the lines in the middle of their fade causes no
    /// jump.
    /// </summary>
    private void FadeCredits(float alpha) => Tween.To(() => extraCredits.color.a, v => extraCredits.color = paper.WithAlpha(v), alpha, CreditsFadeSeconds,
        new() { ease = Ease.Linear, unscaled = true, target = extraCredits });

    /// <summary>
    /// Turns the signs into words for the picture's name: "A+" becomes "A_plus" and "A-" becomes
    /// "A_minus".
    /// </summary>
    private static string PictureName(Rank rank) => rank.ToString().Replace("+", "_plus").Replace("-", "_minus");
    private static void Speak(string text) => Narration.Say(text, NarrationCategory.Notification);

    private static Text Line(Transform parent, float x, float y, float width, float height, bool bold = false)
    {
        var text = UI.Label(parent, "", TextAnchor.UpperCenter, dark, bold);
        text.rectTransform.Put(TextAnchor.UpperCenter, x, y, width, height);
        return text;
    }
}
