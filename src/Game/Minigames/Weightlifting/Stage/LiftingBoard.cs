/*
 * Draws the scoreboard and switches its parts on and off; it holds no rules of the game. Build
 * creates everything at the start, with the status plates hidden, and Show then picks what fits
 * the state of the game. The words and numbers come separately, through SetLevel, ShowStats and
 * SetMetronomeText. In the pause menu the board only reports the mouse through onPointed and
 * onChosen; whoever listens has to call SelectOption to move the mark.
 */
using System.Numerics;

namespace Zomvara.RozezoZideruzedori;

/// <summary>
/// The scoreboard over the hall. Its lower half shows the level and how the lift goes. The upper half, which is seen when the camera looks
/// up, has the results or the pause menu.
/// </summary>
public sealed class LiftingBoard : ZVBase
{
    /// <summary>
    /// The size of the option arrays. Build makes this many on every platform but shows the last
    /// one only on mobile.
    /// </summary>
    public const int Options = 4;

    private const float Left = 68;
    private const float Top = -41;
    private const float InnerLeft = 8;
    private const float InnerWidth = 196;
    private const float OptionStep = 44;
    private const float OptionsMiddle = 99;
    private const float BarWidth = 36;

    // The lamp and the words beside it
    private static readonly Color pausedLEDPlaying = Color.Rgb(0xFFC629);
    private static readonly Color pausedLEDWon = Color.Rgb(0x4FAE3D);
    private static readonly Color pausedLEDLost = Color.Rgb(0xEE3350);
    private static readonly Color goodLiftColor = Color.Rgb(0x4FAE3D);
    private static readonly Color selectedColor = Color.Rgb(0xFFC629);
    private static readonly Color unselectedColor = Color.Rgb(0x7C66D8);
    private static readonly Color wordsColor = Color.Rgb(0xFFF3D9);
    private static readonly Color emptyBar = Color.Rgb(0x37257F);

    public RectTransform pausedStatus = null!;
    public RectTransform noLiftStatus = null!;
    public RectTransform tooSlowStatus = null!;
    public RectTransform tooInconsistentStatus = null!;
    public RectTransform goodLiftStatus = null!;
    public RectTransform stats = null!;
    public RectTransform pauseOptions = null!;
    public Text levelText = null!;
    public Text p1LoadText = null!;
    public Text p2LoadText = null!;
    public Text rankText = null!;
    public Text scoreText = null!;

    /// <summary>The mouse has come to an option of the pause.</summary>
    public Action<int>? onPointed;

    /// <summary>The mouse has clicked on it.</summary>
    public Action? onChosen;

    /// <summary>
    /// Both arrays follow the order of the words in Build: continue, metronome, quit, language. The
    /// indices given to SelectOption and reported by onPointed mean the same order.
    /// </summary>
    private readonly Image[] icons = new Image[Options];
    private readonly Text[] optionTexts = new Text[Options];
    private Image pausedLED = null!;
    /// <summary>
    /// The same plate as goodLiftStatus, kept as an Image because the flash changes its colour.
    /// </summary>
    private Image goodLiftPlate = null!;
    private Image selector = null!;
    private Image consistencyBarP1 = null!;
    private Image consistencyBarP2 = null!;
    private Image speedBar = null!;

    public static LiftingBoard Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var picture = MenuStage.Picture(parent, "Board", LiftingArt.Sprite("board"), Left, Top);
            var board = picture.gameObject.AddComponent<LiftingBoard>();
            board.Build();
            return board;
        });

    /// <summary>
    /// The status plates share one place, so their conditions exclude one another: a lost lift
    /// shows the plate that matches the failure, and the failure has no effect in other states.
    /// </summary>
    public void Show(scnRozezoZideruzedori.GameState state, Failure failure)
    {
        var isLost = state == scnRozezoZideruzedori.GameState.NoLift;
        var isWon = state == scnRozezoZideruzedori.GameState.GoodLift;
        pausedStatus.gameObject.SetActive(state == scnRozezoZideruzedori.GameState.Paused);
        // The options remain active in every state but the two results, not just in the pause.
        // They share their place with the stats, which need a won lift, so the two never overlap
        // here.
        pauseOptions.gameObject.SetActive(!isLost && !isWon);
        noLiftStatus.gameObject.SetActive(isLost && failure == Failure.None);
        tooInconsistentStatus.gameObject.SetActive(isLost && failure == Failure.Consistency);
        tooSlowStatus.gameObject.SetActive(isLost && failure == Failure.Speed);
        goodLiftStatus.gameObject.SetActive(isWon);
        stats.gameObject.SetActive(isWon);
        if (isWon)
            FlashGoodLift();
        if (isLost)
            pausedLED.color = pausedLEDLost;
        else
            pausedLED.color = isWon ? pausedLEDWon : pausedLEDPlaying;
    }

    /// <summary>The end of an infinite run shows its results under a lost lift.</summary>
    public void ShowNoLiftOverStats()
    {
        // Changes only the plate and the lamp, and leaves the stats as they are. So Show must come
        // first with GoodLift; with NoLift it would have hidden the stats.
        goodLiftStatus.gameObject.SetActive(false);
        noLiftStatus.gameObject.SetActive(true);
        pausedLED.color = pausedLEDLost;
    }

    public void SetLevel(string words, int player1Weight, int player2Weight)
    {
        MenuWords.Set(levelText, words);
        // Loads are counted in plates and shown times ten: 3 plates read 30.
        MenuWords.Set(p1LoadText, (player1Weight * 10).ToString());
        MenuWords.Set(p2LoadText, (player2Weight * 10).ToString());
    }

    /// <summary>
    /// Rank and score come from the caller, but the bars read the last results from the static
    /// fields of Level, so those must be up to date before this call.
    /// </summary>
    public void ShowStats(string rank, string score, Color scoreColor)
    {
        Fill(consistencyBarP1, Level.lastConsistencyP1 / (float)LiftScores.consistencyScoreMax, BarWidth);
        Fill(consistencyBarP2, Level.lastConsistencyP2 / (float)LiftScores.consistencyScoreMax, BarWidth);
        // As wide as both consistency bars with the gap of 2 between them: 36 + 2 + 36 = 74.
        Fill(speedBar, Level.lastSpeed / (float)LiftScores.speedScoreMax, BarWidth * 2 + 2);
        MenuWords.Set(rankText, rank, scale: 3);
        MenuWords.Set(scoreText, score);
        scoreText.color = scoreColor;
    }

    // The pause menu

    public void SetMetronomeText(bool isOn) => MenuWords.Set(optionTexts[1], MetronomeWords(isOn));

    /// <summary>
    /// The caller must pass the option marked until now as from, or that one keeps its bright
    /// colour. The new one is coloured last, so from and to may be equal, as in Build's first call.
    /// </summary>
    public void SelectOption(int from, int to)
    {
        icons[from].color = unselectedColor;
        icons[to].color = selectedColor;
        selector.rectTransform.anchoredX = icons[to].rectTransform.anchoredX - 5;
        // The words of all options lie at the same place, so just those of the selected one may be
        // visible.
        for (var i = 0; i < Options; i++)
            optionTexts[i].gameObject.SetActive(i == to);
    }

    public static string MetronomeWords(bool isOn) =>
        ZVString.Get(isOn ? "rozezoZideruzedori.metronomeOn" : "rozezoZideruzedori.metronomeOff");

    private void FlashGoodLift()
    {
        // An earlier flash that still runs would write its colours into the new one.
        Tweens.Kill(goodLiftPlate);
        goodLiftPlate.color = Color.white;
        // Each of the three runs starts at white again and ends at green, so the plate is left in
        // its normal colour after 0.9 seconds.
        goodLiftPlate.TweenColor(goodLiftColor, 0.3f, new() { loops = 3, loop = LoopKind.Restart });
    }

    /// <summary>
    /// Sets the width in whole pixels and keeps the height. For a width of 36, a share of 0.7 gives
    /// 25.2 and so 25; shares below 0 or above 1 are held to an empty or a full bar.
    /// </summary>
    private static void Fill(Image bar, float share, float width) =>
        bar.rectTransform.sizeDelta = new Vector2(MathF.Round(width * Math.Clamp(share, 0, 1)), bar.rectTransform.height);

    private void Build()
    {
        // The lower half
        pausedLED = MenuStage.Block(transform, "LED", pausedLEDPlaying, 14, 52, 5, 5);
        levelText = MenuWords.Make(transform, "Level", 50, 52, 114, Theme.Yellow);
        p2LoadText = MenuWords.Make(transform, "LeftLoad", 18, 60, 34, wordsColor);
        p1LoadText = MenuWords.Make(transform, "RightLoad", 162, 60, 34, wordsColor);
        pausedStatus = Status("rozezoZideruzedori.paused", Theme.Plum).rectTransform;
        noLiftStatus = Status("rozezoZideruzedori.noLift", Theme.Red).rectTransform;
        tooSlowStatus = Status("rozezoZideruzedori.tooSlow", Theme.Red).rectTransform;
        tooInconsistentStatus = Status("rozezoZideruzedori.tooInconsistent", Theme.Red).rectTransform;
        // Made in the colour on which the flash ends.
        goodLiftPlate = Status("rozezoZideruzedori.goodLift", goodLiftColor);
        goodLiftStatus = goodLiftPlate.rectTransform;

        // The upper half
        stats = RectTransform.Make("Stats", transform).Put(TextAnchor.UpperLeft, 0, 0, 214, 48);
        Row("rozezoZideruzedori.consistency", 13);
        // The left bar belongs to player 2. It ends at 106, and that of player 1 begins at 108.
        consistencyBarP2 = Bar(70, 13, BarWidth, Color.Rgb(0xFF7D26));
        consistencyBarP1 = Bar(72 + BarWidth, 13, BarWidth, Color.Rgb(0x3566EE));
        Row("rozezoZideruzedori.speed", 25);
        speedBar = Bar(70, 25, BarWidth * 2 + 2, Theme.Yellow);
        scoreText = MenuWords.Make(stats, "Score", InnerLeft + 4, 37, 136, wordsColor, TextAnchor.MiddleLeft);
        rankText = MenuWords.Make(stats, "Rank", 152, 12, 50, Theme.Yellow, TextAnchor.MiddleCenter, height: 36);

        pauseOptions = RectTransform.Make("Options", transform).Put(TextAnchor.UpperLeft, 0, 0, 214, 48);
        selector = MenuStage.Block(pauseOptions, "Selector", emptyBar, 0, 10, 26, 22);
        string[] words =
        [
            "rozezoZideruzedori.continue",
            "rozezoZideruzedori.metronomeOff",
            "rozezoZideruzedori.quit",
            "rozezoZideruzedori.language",
        ];
        // The language option is last in the list, so leaving it out doesn't shift the indices of
        // the others.
        var count = scnBase.isMobile ? Options : Options - 1;
        for (var i = 0; i < Options; i++)
        {
            // Centres the visible icons around 99: three stand at 55, 99 and 143, four at 33, 77,
            // 121 and 165.
            var x = OptionsMiddle + (i - (count - 1) / 2f) * OptionStep;
            icons[i] = MenuStage.Picture(pauseOptions, words[i], LiftingArt.Sprite("option", i), x, 13);
            icons[i].color = unselectedColor;
            // The surplus icon is hidden but still made, so the loops over all options meet no
            // null.
            icons[i].gameObject.SetActive(i < count);
            // The handler needs its own copy: the loop variable is shared by all of them and would
            // be 4 by the time the mouse comes.
            var option = i;
            icons[i].catchesPointer = true;
            icons[i]
                .gameObject.AddComponent<MenuTarget>(target =>
                {
                    target.onPointed = () => onPointed?.Invoke(option);
                    // A click carries no index, so the listener has to act on the option that is
                    // selected at that time.
                    target.onClick = () => onChosen?.Invoke();
                });
            optionTexts[i] = MenuWords.Make(pauseOptions, words[i], InnerLeft, 37, InnerWidth, wordsColor);
            MenuWords.Set(optionTexts[i], ZVString.Get(words[i]));
        }
        // Comes last because it touches the selector, the icons and all texts. It marks the first
        // option and hides the words of the others.
        SelectOption(0, 0);
    }

    private Image Status(string key, Color color)
    {
        var plate = MenuStage.Block(transform, key, color, 52, 64, 110, 14);
        var words = MenuWords.Make(plate.transform, "Words", 2, 3, 106, wordsColor);
        MenuWords.Set(words, ZVString.Get(key));
        // Hidden until Show picks it, because all the status plates are made at this same place.
        plate.gameObject.SetActive(false);
        return plate;
    }

    private void Row(string key, float y)
    {
        var words = MenuWords.Make(stats, key, InnerLeft + 4, y, 56, wordsColor, TextAnchor.MiddleLeft);
        MenuWords.Set(words, ZVString.Get(key), bold: false);
    }

    /// <summary>
    /// Makes a dark track and a coloured bar of equal size over it. Only the coloured one is
    /// returned, so Fill shortens it and the track shows through as the missing part.
    /// </summary>
    private Image Bar(float x, float y, float width, Color color)
    {
        MenuStage.Block(stats, "Bar", emptyBar, x, y, width, 7);
        return MenuStage.Block(stats, "Fill", color, x, y, width, 7);
    }
}
