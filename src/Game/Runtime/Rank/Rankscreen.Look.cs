/*
 * Draws, animates and narrates the result of a level on parts that Build makes once and Setup
 * hides again. The other half of the class counts the steps and calls ShowHeaderRankText, ShowRank
 * and ShowRankDescription in that order, each adding to what the one before left on the screen. A
 * failed fight takes another way, through ShowLevelFailed and ShowDontGiveUp. Which parts are
 * active is itself state: ShowResults, ShowSmallHand, Animate and asksForAnotherTry read it.
 * OnFrame drives Animate and the late spoken prompt.
 */
namespace Zomvara;

// How the result looks and sounds. The letter of the grade is a place, in which people do something different for each grade.
public partial class Rankscreen
{
    /// <summary>
    /// Counted in Time.time, while the poses, the hand and the fade of the credits run on unscaled
    /// time.
    /// </summary>
    private const float PromptSeconds = 5;
    private const float CreditsFadeSeconds = 0.25f;
    private const float HandSeconds = 0.3f;
    private const float SecondsAPose = 0.5f;
    private const float StripHeight = 22;
    private const float WordsHeight = 30;
    private const float HeaderWidth = 74;
    private const float HandX = 3;
    /// <summary>
    /// Kept free on both sides of the description, so that it stays centred. The hand also starts
    /// its slide this far outside of the left edge.
    /// </summary>
    private const float SpaceForHand = 34;
    private const float SlipMargin = 4;
    private const float TryAgainFromRight = 28;
    private const float TryAgainMargin = 5;
    private const float BadgeSize = 17;
    private const float BadgeX = 14;
    private const float BadgeY = 0;
    private const string Pictures = "Menus/rank/";
    private const float LeafX = 126;
    private const float LeafY = 26;

    /// <summary>In place of the places that are letters, the level "BrightStillness" shows this leaf of a calendar.</summary>
    public Image brightStillnessRank = null!;

    private RectTransform rankscreen = null!;
    private Image back = null!;
    private Image front = null!;
    private Image sign = null!;
    private Image smallHand = null!;
    private Image headerBack = null!;
    private Image headerLine = null!;
    private Image strip = null!;
    private Image customBack = null!;
    private Image resultsBack = null!;
    private Image resultsBackP2 = null!;
    private Text header = null!;
    private Text customText = null!;
    private Text description = null!;
    private Text results = null!;
    private Text resultsP2 = null!;
    private Text extraCredits = null!;

    /// <summary>Names the key that leads to another try. It hangs beside the button that does the same for the mouse.</summary>
    private Image tryAgain = null!;
    private KeyHelper tryAgainKey = null!;
    private SpriteSheet? backFrames;
    private SpriteSheet? frontFrames;
    private SpriteSheet? handFrames;
    /// <summary>
    /// The earliest Time.time for the spoken prompt; it counts only while narratedPress is false.
    /// </summary>
    private double timeToNarrate;
    /// <summary>
    /// True means that no prompt is pending, so nothing is said before AskForPressLater has run.
    /// </summary>
    private bool narratedPress = true;
    /// <summary>
    /// Read by ShowGrade, which shows either the leaf or the pair of back and front.
    /// </summary>
    private bool showsLeaf;

    /// <summary>The button under the small hand tells how difficult the first player has it.</summary>
    private static string ButtonOfDifficulty =>
        Persistence.GetDefibrillatorP1() switch
        {
            DefibMode.Hard => "Hard",
            DefibMode.Normal => "",
            _ => "Easy",
        };

    /// <summary>
    /// White means "no tint": callers compare with it and then keep their own colour. A speed of
    /// 1.5 gives the red, 0.75 the blue.
    /// </summary>
    private static Color SpeedColor =>
        ZVTime.speed switch
        {
            > 1 => Color.Rgb(0xED7070),
            < 1 => Color.Rgb(0x70D8ED),
            _ => Color.white,
        };

    /// <summary>
    /// Builds all parts and hides them. The results are behind the curtain that closes at the end, and the texts at the start are in front
    /// of it.
    /// </summary>
    public void Build(Canvas under, Canvas over)
    {
        // Build has to run before anything else here, because the fields are null until then.
        rankscreen = RectTransform.Make("Rankscreen", under.transform).Fill();
        back = Whole("Back");
        front = Whole("Front");
        brightStillnessRank = Picture("Leaf", LeafX, LeafY);
        sign = Picture("Sign", 258, 54);

        strip = MenuStage.Block(
            rankscreen,
            "Strip",
            Theme.Ink,
            0,
            scrVfxControl.CanvasHeight - StripHeight,
            scrVfxControl.CanvasWidth,
            StripHeight
        );
        description = Words(strip, Theme.Paper, bold: true);
        // Replaces the margins of 4 that Words has set, or long lines would run under the small
        // hand.
        description.rectTransform.Fill(SpaceForHand, 0, SpaceForHand, 0);
        smallHand = Picture("SmallHand", HandX, 175);

        headerBack = MenuStage.Block(rankscreen, "Header", Theme.Ink, 6, 0, HeaderWidth, 17);
        // The paper is 2 narrower and 1 lower than the ink behind it, which leaves a border of 1
        // at the left, right and bottom. Just the innermost block is kept, because ShowGrade
        // changes its colour.
        headerLine = MenuStage.Block(
            MenuStage.Block(headerBack.transform, "Paper", Theme.Paper, 1, 0, HeaderWidth - 2, 16).transform,
            "Line",
            Theme.Red,
            0,
            13,
            HeaderWidth - 2,
            2
        );
        header = Words(headerBack, Theme.Ink, bold: true);

        // Stands directly on the strip at its lowest height, so the strip can't grow while these
        // words are shown.
        customBack = MenuStage.Block(
            rankscreen,
            "Words",
            Theme.Ink,
            0,
            scrVfxControl.CanvasHeight - StripHeight - WordsHeight,
            scrVfxControl.CanvasWidth,
            WordsHeight
        );
        customText = Words(customBack, Theme.Paper, bold: true);
        customText.fontSize = 16;

        (resultsBack, results) = Slip(262, SlipMargin);
        (resultsBackP2, resultsP2) = Slip(SlipMargin, 22);

        tryAgain = CornerButton.MakePlate(rankscreen, "TryAgain", 0, TryAgainFromRight);
        CornerButton.Listen(
            tryAgain,
            static () =>
            {
                // In the pause, the same key would end it.
                if (!game.paused)
                    ZVInput.CancelByMouse();
            }
        );
        // The plate gets its width from this key, in FitTryAgain.
        tryAgainKey = KeyHelper.Make(tryAgain.transform, "status.bossFailRestart", (ZVInputAction.Cancel, Key.Escape));
        tryAgainKey.rect.Put(TextAnchor.MiddleLeft, TryAgainMargin, 0, 0, 10);

        extraCredits = UI.Label(over.transform, "", TextAnchor.UpperCenter, Theme.Paper);
        // The letters cross the light edges of the curtain.
        MenuWords.Outline(extraCredits);
        SkippableLabel = UI.Label(over.transform, "", TextAnchor.LowerCenter, Theme.Paper, bold: true);

        Image Whole(string name)
        {
            var picture = Image.Make(rankscreen, name);
            picture.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight);
            return picture;
        }

        Image Picture(string name, float x, float y)
        {
            var picture = Image.Make(rankscreen, name);
            // Callers count y from the top, but anchored positions grow upwards, hence the minus.
            // The size of 1 by 1 lasts until a sprite is set and SetNativeSize is called.
            picture.rectTransform.Put(TextAnchor.UpperLeft, x, -y, 1, 1);
            return picture;
        }

        (Image, Text) Slip(float x, float y)
        {
            var frame = UI.Panel(rankscreen, "Results", "panel_flat");
            // A first size only: FitSlip replaces it once the text is known. The x matters, as it
            // tells FitSlip to which side the slip belongs.
            frame.rectTransform.Put(TextAnchor.UpperLeft, x, -y, 86, 34);
            var words = UI.Label(frame.transform, "", TextAnchor.UpperLeft, Theme.Ink);
            words.rectTransform.Fill(8, 4, 4, 7);
            return (frame, words);
        }
    }

    /// <summary>
    /// Brings the screen back to the state before any result. The small hand has to be hidden here,
    /// since ShowOnly doesn't touch it and ShowSmallHand does nothing while it is active.
    /// </summary>
    public void Setup()
    {
        // Has to come before the loop, because ShowOnly activates the rankscreen that the loop
        // then hides.
        ShowOnly();
        foreach (var graphic in (Component[])[rankscreen, smallHand, extraCredits, SkippableLabel])
            graphic.gameObject.SetActive(false);
        // Talks lie below.
        SetSkippableLabelAnchor(TextAnchor.UpperRight, 0, 0);
        // Drops a prompt that is still pending.
        narratedPress = true;
    }

    public void ShowLevelFailed()
    {
        ShowOnly(customBack);
        game.statusText.Hide();
        // ShowRank may colour the same text by speed, so the colour is set anew.
        customText.color = Theme.Paper;
        ShowWords(ZVString.Get("status.levelFailed"));
        Speak(customText.text, NarrationActionName.ToContinue);
    }

    public void ShowDontGiveUp()
    {
        // Adds the strip to what is there, without ShowOnly. It is seen only if the rankscreen is
        // already active, as after ShowLevelFailed.
        strip.gameObject.SetActive(true);
        Speak(description.text = ZVString.Get("dialogue.dontGiveUp"), NarrationActionName.ToContinue);
        OfferAnotherTry();
        // Moves straight to the last step, so presses no longer lead on. OnFrame counts the 3
        // seconds down and then starts to leave.
        ExitLevelAfterSeconds(FailedExitSeconds, closeBlades: false);
    }

    /// <summary>From now on the rank is a leaf of a calendar, and its words have these colours.</summary>
    public void ShowCalendarLeaf(Color headerColor, Color descriptionColor)
    {
        // Works before and after the grade appears. If the grade already stands, it is drawn again
        // as a leaf; otherwise ShowGrade picks the leaf when its step comes. A second call finds
        // the back hidden and changes just the colours.
        showsLeaf = true;
        header.color = headerColor;
        description.color = descriptionColor;
        if (back.gameObject.activeSelf)
            ShowGrade();
    }

    /// <summary>Shows lines of text while the level waits for its first press.</summary>
    public void ShowExtraCredits(string text, float lineSpacing)
    {
        extraCredits.gameObject.SetActive(true);
        var top = GC.twoPlayerMode ? PlayerSides.Bottom + 6 : 34;
        extraCredits.rectTransform.Put(TextAnchor.UpperCenter, 0, -top, 320, 100);
        extraCredits.text = text;
        extraCredits.lineSpacing = lineSpacing;
        // Starts transparent, because the fade runs from the present colour to the wanted alpha.
        extraCredits.color = Theme.Paper.WithAlpha(0);
        // When the language changes in a pause, the menu speaks.
        if (!game.paused)
            Speak(text);
        FadeCredits(1);
    }

    /// <summary>
    /// The text stays active but transparent until Setup switches it off.
    /// </summary>
    public void HideExtraCredits() => FadeCredits(0);

    /// <summary>
    /// The first step. It clears away the hands, the status and the low health of the level before
    /// the header comes.
    /// </summary>
    private void ShowHeaderRankText()
    {
        game.handController0.Show(false);
        game.handControllerOnTop.Show(false);
        game.statusText.Hide();
        Vfx.ShowLowHealth(false);
        ShowOnly(headerBack);
        MenuWords.Set(header, ZVString.Get("rankscreen.yourRank"));
        // Bosses and challenges get their words in ShowRank instead. That the header is hidden
        // also tells ShowResults to move the left slip up.
        if (game.currentLevel.levelType is LevelType.Boss or LevelType.Challenge)
            headerBack.gameObject.SetActive(false);
        else
            Speak(header.text);
        // The countdown also runs when the header is hidden.
        AskForPressLater();
    }

    /// <summary>
    /// The second step; mRank must be final by now. Bosses and challenges show words and no grade,
    /// and they leave the countdown of the header running.
    /// </summary>
    private void ShowRank()
    {
        var level = game.currentLevel;
        if (level.levelType is LevelType.Challenge or LevelType.Boss)
        {
            customBack.gameObject.SetActive(true);
            // Only a boss takes the colour of the speed. At normal speed that colour is white, and
            // the words stay in the colour of paper.
            customText.color = level.levelType == LevelType.Boss && SpeedColor != Color.white ? SpeedColor : Theme.Paper;
            ShowWords(level.levelType == LevelType.Challenge ? "challenge complete!" : BossHeader(level));
            if (level.levelType == LevelType.Boss)
                Speak(customText.text, NarrationActionName.ToContinue);
            return;
        }
        ShowGrade();
        Speak(ZVString.Get("narration.rank." + mRank));
        AskForPressLater();
        // With a delayed voice, ShowRankDescription plays the line, so it is heard in one of the
        // two steps and not in both.
        if (!level.delayRankVoice)
            PlayRankVoiceline();
    }

    /// <summary>S+ has a picture of its own. All other grades show their plus or minus beside the letter.</summary>
    private void ShowGrade()
    {
        // ToNormal drops the plus or minus, so ranks that differ only in their sign share the
        // pictures of one letter.
        var grade = mRank == Rank.Splus ? "S_plus" : mRank.ToNormal().ToString();
        back.gameObject.SetActive(!showsLeaf);
        front.gameObject.SetActive(!showsLeaf);
        brightStillnessRank.gameObject.SetActive(showsLeaf);
        if (showsLeaf)
        {
            brightStillnessRank.sprite = Resources.LoadSprite($"{Pictures}leaf_{grade}");
            // Needed after the sprite is set, because Build left the picture at 1 by 1.
            brightStillnessRank.SetNativeSize();
            brightStillnessRank.color = SpeedColor;
        }
        else
        {
            // Only loads the frames; Animate puts them on the pictures. It takes frontFrames for
            // granted once backFrames is set, so load both together.
            backFrames = Resources.LoadSheet($"{Pictures}{grade}_back");
            frontFrames = Resources.LoadSheet($"{Pictures}{grade}_front");
        }
        // If the level was played faster or slower, the line under the header has the colour of that speed.
        if (SpeedColor != Color.white)
            headerLine.color = SpeedColor;
        // The sign is read from the text of the rank. One character means no sign; a longer text
        // gets the plus if it ends with '+', and otherwise the minus. "A-" has two characters and
        // no '+' at the end, so it gets the minus.
        var beside = mRank.ToString();
        if (mRank == Rank.Splus || beside.Length < 2)
            return;
        sign.gameObject.SetActive(true);
        sign.sprite = Resources.LoadSprite(Pictures + (beside.EndsWith('+') ? "plus" : "minus"));
        sign.SetNativeSize();
    }

    /// <summary>Shows words in large letters, or in small ones if they are long.</summary>
    private void ShowWords(string words) => MenuWords.Set(customText, words, scale: 2);

    /// <summary>
    /// The third step. The results are spoken before the description, although both appear at once.
    /// </summary>
    private void ShowRankDescription()
    {
        var level = game.currentLevel;
        var plain = level.levelType is not (LevelType.Challenge or LevelType.Boss);
        strip.gameObject.SetActive(true);
        description.text = level.levelType switch
        {
            LevelType.Challenge => ZVString.Get("rankscreen.challengeRankDescription"),
            LevelType.Boss => BossDescription(level),
            _ => DescriptionForRank(level),
        };
        // Some players write long descriptions.
        description.font = description.preferredWidth > scrVfxControl.CanvasWidth - 2 * SpaceForHand ? Fonts.Plain : Fonts.Bold;
        // The font has to be chosen before, since the height depends on it. For bosses and
        // challenges the strip keeps its height, or it would cover the words above it.
        if (plain)
            FitStrip();
        var spoken = description.text;
        var offsets = plain && game.showAbsoluteOffsets;
        // One rank for two players doesn't tell who made the mistakes.
        if (offsets || GC.twoPlayerMode)
            spoken = ShowResults(offsets) + "\n" + spoken;
        if (plain && level.delayRankVoice)
            PlayRankVoiceline();
        ShowSmallHand();
        Speak(spoken, NarrationActionName.ToContinue);
        // A plain level is judged by its rank, a boss or challenge by whether it was failed. This
        // comes after ShowResults, which may still move the left slip up, and after the
        // description is spoken.
        if (plain ? !mRank.passed : level.failedLevel)
            OfferAnotherTry();
    }

    /// <summary>The strip grows upwards until all lines of the description stand on it.</summary>
    private void FitStrip()
    {
        // A text 30 high gives a strip of 32. One that is 12 high would give 14, so the strip
        // stays at 22.
        var height = MathF.Max(StripHeight, description.preferredHeight + 2);
        strip.rectTransform.SetSize(height: height);
        // The position is that of the upper edge, counted down from the top. Height minus canvas
        // height keeps the lower edge on the bottom of the picture.
        strip.rectTransform.anchoredY = height - scrVfxControl.CanvasHeight;
    }

    private void OfferAnotherTry()
    {
        if (!game.levelIsRestartable || editorMode)
            return;
        // The slips with the mistakes make room.
        foreach (var slip in (Image[])[resultsBack, resultsBackP2])
            slip.rectTransform.anchoredY = MathF.Min(slip.rectTransform.anchoredY, -CornerButton.Height - SlipMargin);
        // More than a picture: asksForAnotherTry is true exactly while this is active.
        tryAgain.gameObject.SetActive(true);
        // Refreshes the key before its width is measured and its text is spoken.
        tryAgainKey.ControllerTypeWasUpdated();
        FitTryAgain();
        Speak(tryAgainKey.text.text, NarrationActionName.ToPause);
    }

    /// <summary>
    /// Fills the slips and returns their text for the narration. One player, or both counted
    /// together, uses the right slip alone.
    /// </summary>
    private string ShowResults(bool offsets)
    {
        resultsBack.gameObject.SetActive(true);
        // OnFrame ignores presses until this time, so a press meant for the step before can't skip
        // the numbers.
        mistakesReadAt = Time.unscaledTime + SecondsToReadMistakes;
        if (!GC.twoPlayerMode)
        {
            results.text = Results(ZVPlayer.BOTH, offsets);
            FitSlip(resultsBack, results);
            return results.text;
        }
        resultsBackP2.gameObject.SetActive(true);
        // The health of a boss level stands where the slips come.
        game.hpController.Show(show: false, 0);
        // Without the header, the left slip moves up: a patient's face is below.
        if (!headerBack.gameObject.activeSelf)
            resultsBackP2.rectTransform.anchoredY = -SlipMargin;
        // The fields with P2 in their names are the left slip, whoever plays there. When the sides
        // are swapped, it holds the results of P1.
        var (left, right) = ZVInput.persistenceSwapped ? (ZVPlayer.P1, ZVPlayer.P2) : (ZVPlayer.P2, ZVPlayer.P1);
        resultsP2.text = Results(left, offsets);
        results.text = Results(right, offsets);
        FitSlip(resultsBack, results);
        FitSlip(resultsBackP2, resultsP2);
        // Both badges hang over the inner edges, towards the middle of the picture.
        PlayerSides.Badge(resultsBackP2.transform, left).rectTransform.Put(TextAnchor.UpperRight, BadgeX, BadgeY, BadgeSize, BadgeSize);
        PlayerSides.Badge(resultsBack.transform, right).rectTransform.Put(TextAnchor.UpperLeft, -BadgeX, BadgeY, BadgeSize, BadgeSize);
        return resultsP2.text + "\n" + results.text;
    }

    private static void FitSlip(Image frame, Text words)
    {
        // Has to come before the measuring, so that the width is that of the longest line and not
        // of a wrapped text.
        words.wrap = false;
        var place = frame.rectTransform;
        // The 14 and the 12 below cover the margins from Slip, 8 + 4 across and 4 + 7 down, with a
        // little to spare. Change them together.
        var width = words.preferredWidth + 14;
        // The old x decides the side. A slip in the left half begins at the margin, and one in the
        // right half ends at it: with a width of 100, x is the canvas width minus 104.
        var x = place.anchoredX < scrVfxControl.CanvasWidth / 2f ? SlipMargin : scrVfxControl.CanvasWidth - SlipMargin - width;
        place.Put(TextAnchor.UpperLeft, x, place.anchoredY, width, words.preferredHeight + 12);
    }

    private void ShowSmallHand()
    {
        // While the level waits to be left, OnFrame calls this with every frame. Without this
        // check, the slide and the sound would start again each time.
        if (smallHand.gameObject.activeSelf)
            return;
        smallHand.gameObject.SetActive(true);
        handFrames = Resources.LoadSheet(Pictures + "smallHand" + ButtonOfDifficulty);
        // The first frame is set at once, because SetNativeSize takes the size from the sprite.
        smallHand.sprite = handFrames.frames[0];
        smallHand.SetNativeSize();
        smallHand.rectTransform.anchoredX = -SpaceForHand;
        smallHand.rectTransform.TweenAnchoredX(HandX, HandSeconds, new() { ease = Ease.OutExpo, unscaled = true });
        if (Narration.IsEnabled)
            PlaySound("sndPressToContinue", 1, ZVUtils.GetMixerGroup("InterfaceSoundsParent"));
    }

    /// <summary>Shows the next frames with each heartbeat.</summary>
    private void Animate()
    {
        // Comes from the clock and not from the music. At 7.3 seconds, 14 % 2 gives frame 0; at
        // 7.6 seconds, 15 % 2 gives frame 1. All sheets share the pose, so each needs two frames.
        var pose = (int)(Time.unscaledTime / SecondsAPose) % 2;
        if (backFrames is not null)
        {
            back.sprite = backFrames.frames[pose];
            front.sprite = frontFrames!.frames[pose];
        }
        if (smallHand.gameObject.activeSelf)
            smallHand.sprite = handFrames!.frames[pose];
        if (tryAgain.gameObject.activeSelf)
            FitTryAgain();
    }

    /// <summary>Whoever changes from a pad to the keyboard sees a wider key.</summary>
    private void FitTryAgain() => tryAgain.rectTransform.SetSize(tryAgainKey.rect.width + 2 * TryAgainMargin);

    /// <summary>
    /// Without an argument, it hides every part in the list. The small hand and the texts in front
    /// of the curtain aren't in it and keep their state.
    /// </summary>
    private void ShowOnly(Image? shown = null)
    {
        rankscreen.gameObject.SetActive(true);
        foreach (
            var part in (Image[])
                [back, front, brightStillnessRank, sign, strip, headerBack, customBack, resultsBack, resultsBackP2, tryAgain]
        )
            part.gameObject.SetActive(part == shown);
    }

    /// <summary>
    /// Starts the wait anew, so a player who goes on to the rank in time hears no prompt for the
    /// header.
    /// </summary>
    private void AskForPressLater()
    {
        narratedPress = false;
        timeToNarrate = Time.time + PromptSeconds;
    }

    /// <summary>
    /// Called with each frame in which no press leads on, but speaks once for each
    /// AskForPressLater. Asked at 20 seconds, it speaks in the first such frame from 25 on.
    /// </summary>
    private void SayThatAPressGoesOn()
    {
        if (narratedPress || Time.time < timeToNarrate)
            return;
        narratedPress = true;
        Speak(ZVString.Get("calibration.input.continue"));
    }

    private void FadeCredits(float alpha) =>
        extraCredits.TweenColor(Theme.Paper.WithAlpha(alpha), CreditsFadeSeconds, new() { ease = Ease.Linear, unscaled = true });

    private static void Speak(string text, params NarrationActionName[] actions) =>
        Narration.Say(text, NarrationCategory.Notification, flipCategoryQueueBehaviour: false, actions);

    private static Text Words(Image on, Color color, bool bold)
    {
        var words = UI.Label(on.transform, "", TextAnchor.MiddleCenter, color, bold);
        words.rectTransform.Fill(4, 0, 4, 0);
        return words;
    }
}
