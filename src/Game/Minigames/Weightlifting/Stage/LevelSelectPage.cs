/*
 * Builds and drives the page on which a level is picked. Make puts the component on the parent's
 * own object, and Build creates the pictures and texts; after that the caller pushes in the state:
 * Choose moves the strip, ShowUnlocked hides cards, RefreshStats and ShowTotal fill in results,
 * SetWeights places the loads. These methods don't call one another. The last level of the array
 * is the infinite entry: its two columns are kept in leftBar and rightBar, and a looping tween
 * changes them until it is stopped or started anew. Player 1 is on the right and player 2 on the
 * left.
 */
using System.Numerics;

namespace Zomvara.RozezoZideruzedori;

/// <summary>Where the player chooses a level: a strip of cards with the loads of both sides, and the best result of the chosen one.</summary>
public sealed class LevelSelectPage : ZVBase
{
    private const float CardStep = 50;
    private const float CardWidth = 42;
    private const float CardHeight = 42;
    private const float StripSeconds = 0.2f;
    private const float BarWidth = 12;
    /// <summary>
    /// A load of 6 gives a column of 24, which still fits between the top of the card and its floor
    /// line at 36.
    /// </summary>
    private const float HeightAPlate = 4;
    private const float CardFloor = 36;
    private const float ScoreWidth = 130;

    // The columns of the infinite entry go up and down, in steps as large as a plate.
    private const float LowBar = 3;
    /// <summary>
    /// Snap turns both ends into whole steps, 3 into 4 and 19 into 20, so a column passes through
    /// 20, 16, 12, 8 and 4.
    /// </summary>
    private const float HighBar = 19;
    private const float BarStep = 4;
    private const float BarSeconds = 0.75f;

    private static readonly Color chosenCard = Color.Rgb(0xFFC629);
    private static readonly Color card = Color.Rgb(0xFFF3D9);
    private static readonly Color leftColor = Color.Rgb(0xFF7D26);
    private static readonly Color rightColor = Color.Rgb(0x3566EE);

    /// <summary>The colours that the plates of the infinite entry take.</summary>
    public static readonly Color[] InfiniteWeightColors = [new(0.788f, 0.235f, 0.098f, 1), new(0.192f, 0.651f, 0.494f, 1), new(1, 1, 1, 1)];

    /// <summary>Where the label of a load stands, from the lower edge of the screen; entry i for a load of i + 1. On the left, x is negative.</summary>
    public static readonly Vector2[] weightTextPositions =
    [
        .. Enumerable.Range(1, 6).Select(static load => new Vector2(BarbellView.EndX + 2 + load * 4.5f, 69)),
    ];
    public static readonly Vector2 unknownWeightPosition = new(82, 67);

    public RectTransform levelsContainer = null!;
    public Text p1WeightText = null!;
    public Text p2WeightText = null!;

    /// <summary>
    /// The papers of the cards, in the order of the levels array. Choose finds a card by its
    /// position here but moves the strip by index, while MakeCard places it by level.index, so the
    /// level at position i must have index i.
    /// </summary>
    private readonly List<Image> cards = [];
    private Text levelText = null!;
    private Text consistencyText = null!;
    private Text speedText = null!;
    private Text scoreText = null!;
    private Text totalScoreText = null!;
    private Text rankLabel = null!;
    private Text rankText = null!;
    private Image medal = null!;
    private IReadOnlyList<Sprite> medals = [];
    /// <summary>
    /// Set by MakeCard for the last level; the animation can't start before that.
    /// </summary>
    private Image leftBar = null!;
    private Image rightBar = null!;
    private Tween? infiniteWeightAnimation;

    /// <summary>The total, as it is shown; null while the campaign isn't finished.</summary>
    public string? TotalScore { get; private set; }

    public static LevelSelectPage Make(RectTransform parent, Level[] levels) =>
        GameObject.Assemble(() =>
        {
            var page = parent.gameObject.AddComponent<LevelSelectPage>();
            page.Build(levels);
            return page;
        });

    /// <summary>
    /// Slides the whole strip instead of single cards: index 3 moves the container to x = -150,
    /// which brings the card standing at 150 to the middle.
    /// </summary>
    public void Choose(int index)
    {
        // A slide that is still under way would go on writing the same x as the new one.
        Tweens.Kill(levelsContainer);
        levelsContainer.TweenAnchoredX(index * -CardStep, StripSeconds, new() { ease = Ease.OutExpo });
        for (var i = 0; i < cards.Count; i++)
            cards[i].color = i == index ? chosenCard : card;
    }

    /// <summary>
    /// Needs the containers that MakeCard assigns. The limit is inclusive: with lastUnlocked = 2,
    /// the cards with index 0, 1 and 2 are shown.
    /// </summary>
    public void ShowUnlocked(Level[] levels, int lastUnlocked)
    {
        foreach (var level in levels)
            level.container!.SetActive(level.index <= lastUnlocked);
    }

    /// <param name="bestRound">Null for a level of the campaign.</param>
    public void RefreshStats(Level level, int? bestRound)
    {
        // The missing best round alone marks a campaign level; the level itself isn't asked.
        var isStory = bestRound is null;
        MenuWords.Set(
            levelText,
            isStory
                ? ZVString.Get("rozezoZideruzedori.level").Replace("[levelNumber]", (level.index + 1).ToString())
                : ZVString.Get("rozezoZideruzedori.infiniteMode")
        );
        SetPercent(consistencyText, "rozezoZideruzedori.zodiriPercent", level.consistency);
        SetPercent(speedText, "rozezoZideruzedori.speedPercent", level.speed);
        consistencyText.gameObject.SetActive(isStory);
        speedText.gameObject.SetActive(isStory);
        MenuWords.Set(
            scoreText,
            isStory
                ? ZVString.Get("rozezoZideruzedori.score").Replace("[score]", level.score + "/200")
                : ZVString.Get("rozezoZideruzedori.bestInfiniteRound").Replace("[roundNumber]", bestRound.ToString())
        );
        // In the campaign the score is one line below the percentages. The infinite entry has no
        // other results, so its text gets the full 40 of its holder and is centred in that height.
        var (scoreY, scoreHeight) = isStory ? (-19, 16) : (0, 40);
        scoreText.rectTransform.Put(TextAnchor.UpperLeft, 0, scoreY, ScoreWidth, scoreHeight);
        rankLabel.gameObject.SetActive(isStory);
        rankText.gameObject.SetActive(isStory);
        medal.gameObject.SetActive(isStory);
        // Rank and medal keep their old content while they are hidden; the next campaign level
        // overwrites it.
        if (!isStory)
            return;
        var rank = Level.GetRank(level.score);
        MenuWords.Set(rankText, rank, scale: 2);
        // A rank other than S, A or B takes the fourth frame, so the medal sheet must have at
        // least four.
        medal.sprite = medals[
            rank switch
            {
                "S" => 0,
                "A" => 1,
                "B" => 2,
                _ => 3,
            }
        ];
    }

    /// <summary>
    /// A null total also clears the text, so a total shown earlier doesn't stay on the page.
    /// </summary>
    public void ShowTotal(int? total)
    {
        TotalScore = total is null ? null : ZVString.Get("rozezoZideruzedori.totalScore").Replace("[score]", total.ToString());
        MenuWords.Set(totalScoreText, TotalScore ?? "");
    }

    /// <summary>Shows what the sides weigh; null for loads that nobody knows yet.</summary>
    public void SetWeights(Level? level)
    {
        SetWeight(p1WeightText, level?.player1Weight, side: 1);
        SetWeight(p2WeightText, level?.player2Weight, side: -1);
    }

    /// <summary>Lets the columns of the infinite entry, and the plates on the bar while it is chosen, change all the time.</summary>
    /// <param name="tintLeft">Colours the plates of the left side.</param>
    /// <param name="tintRight">Colours those of the right side.</param>
    public void StartInfiniteWeightAnimation(Action<Color> tintLeft, Action<Color> tintRight)
    {
        // Two loops at once would both write to the same columns and plates.
        StopInfiniteWeightAnimation();
        // The left column starts high and the right one low, because the first Heights step below
        // takes them up from exactly there.
        var left = Snap(HighBar);
        var right = Snap(LowBar);
        // Four separate draws: a column and its plates can differ until the first colour step
        // gives both the same colour.
        leftBar.color = RandomColor();
        rightBar.color = RandomColor();
        tintLeft(RandomColor());
        tintRight(RandomColor());
        SetHeights();
        infiniteWeightAnimation = Sequence.Play(
            s =>
            {
                // One round is four steps of 0.75 seconds, 3 seconds in all. The heights end where
                // they began, so the loop repeats without a jump.
                s.Append(Heights(LowBar, HighBar)).Append(Colors()).Append(Heights(HighBar, LowBar)).Append(Colors());
            },
            new() { loops = -1, target = this }
        );

        Tween Heights(float toLeft, float toRight)
        {
            // The sides trade places, so each starts where the other ends: Heights(3, 19) takes
            // the left from 19 to 3 and the right from 3 to 19. This holds only while the steps
            // alternate.
            var (fromLeft, fromRight) = (toRight, toLeft);
            return Tween.Run(
                BarSeconds,
                k =>
                {
                    // Halfway, at k = 0.5, both sides are at 11, which snaps to 12.
                    left = Snap(float.Lerp(fromLeft, toLeft, k));
                    right = Snap(float.Lerp(fromRight, toRight, k));
                    SetHeights();
                },
                new() { ease = Ease.InOutSine }
            );
        }

        Tween Colors()
        {
            // White lasts only until onStart sets the real ends. They can't be read here, because
            // the sequence is put together before the earlier steps have run.
            var (fromLeft, toLeft, fromRight, toRight) = (Color.white, Color.white, Color.white, Color.white);
            return Tween.Run(
                BarSeconds,
                k =>
                {
                    // Blends in quarters and not smoothly: k = 0.3 is 1.2 quarters, rounds to 1
                    // and gives a share of 0.25.
                    var share = Math.Clamp(0.25f * MathF.Round(k / 0.25f, MidpointRounding.ToEven), 0, 1);
                    // The inner assignment passes one colour on to the column and to the plates,
                    // so the two stay alike.
                    tintLeft(leftBar.color = Color.Lerp(fromLeft, toLeft, share));
                    tintRight(rightBar.color = Color.Lerp(fromRight, toRight, share));
                },
                new()
                {
                    onStart = () =>
                    {
                        (fromLeft, toLeft) = (leftBar.color, RandomColor());
                        (fromRight, toRight) = (rightBar.color, RandomColor());
                    },
                }
            );
        }

        void SetHeights()
        {
            SetHeight(leftBar, left);
            SetHeight(rightBar, right);
        }
    }

    /// <summary>
    /// Leaves columns and plates as they are at that moment, and does nothing before the first
    /// start.
    /// </summary>
    public void StopInfiniteWeightAnimation() => infiniteWeightAnimation?.Kill();

    /// <summary>
    /// Rounds to the nearest multiple of 4. Exact halves go to the even number of steps: 10 is 2.5
    /// steps and becomes 8, 14 is 3.5 and becomes 16.
    /// </summary>
    private static float Snap(float value) => BarStep * MathF.Round(value / BarStep, MidpointRounding.ToEven);

    private static Color RandomColor() => InfiniteWeightColors[RXRandom.Int(InfiniteWeightColors.Length)];

    private static void SetPercent(Text text, string key, int percent) =>
        MenuWords.Set(text, ZVString.Get(key).Replace("[percent]", percent.ToString()), bold: false);

    /// <summary>
    /// Accepts loads of 1 to 6, or null; a load of 0 or 7 would fall outside of the table. A load
    /// of 4 reads entry 3, which is x = EndX + 20, and shows the number 40. With side = -1 the same
    /// place is mirrored to the left half.
    /// </summary>
    private static void SetWeight(Text text, int? load, int side)
    {
        var place = load is { } plates ? weightTextPositions[plates - 1] : unknownWeightPosition;
        MenuWords.Set(
            text,
            load is null ? "?" : ZVString.Get("rozezoZideruzedori.kgNumber").Replace("[weightNumber]", (load * 10).ToString())
        );
        text.rectTransform.anchoredPosition = place with { X = place.X * side };
    }

    private static void SetHeight(Image bar, float height)
    {
        bar.rectTransform.sizeDelta = new(BarWidth, height);
        // Keeps the foot of the column on the floor line while its height changes: a height of 12
        // puts the upper edge 24 below the top of the card, and 24 + 12 is 36 again.
        bar.rectTransform.anchoredY = height - CardFloor;
    }

    private void Build(Level[] levels)
    {
        var window = RectTransform.Make("Strip", transform).Put(TextAnchor.UpperLeft, LiftingArt.GlassLeft, -24, LiftingArt.GlassWidth, 46);
        // Cuts off the cards that reach beyond the window.
        window.gameObject.AddComponent<ClipRect>();
        // As large as one card and centred in the window, so whichever card lies at the window's
        // middle is the chosen one once Choose has moved the strip.
        levelsContainer = RectTransform.Make("Levels", window).Put(TextAnchor.MiddleCenter, 0, 0, CardWidth, CardHeight);
        foreach (var level in levels)
            MakeCard(level, isInfinite: level == levels[^1]);

        var heading = UI.Panel(transform, "Heading", "name_violet").rectTransform;
        heading.Put(TextAnchor.UpperCenter, 0, -8, 150, 17);
        MenuWords.Set(MenuWords.Make(heading, "Words", 4, 5, 142, Theme.Paper), ZVString.Get("rozezoZideruzedori.selectLevel"));

        var plate = UI.Panel(transform, "Result", "panel").rectTransform;
        plate.Put(TextAnchor.UpperLeft, 62, -68, 228, 46);
        levelText = MenuWords.Make(plate, "Level", 12, 5, 108, Theme.Red, TextAnchor.MiddleLeft);
        consistencyText = MenuWords.Make(plate, "Consistency", 12, 16, 64, Theme.Ink, TextAnchor.MiddleLeft);
        speedText = MenuWords.Make(plate, "Speed", 78, 16, 64, Theme.Ink, TextAnchor.MiddleLeft);
        var scorePlace = RectTransform.Make("ScorePlace", plate).Put(TextAnchor.UpperLeft, 12, -4, ScoreWidth, 40);
        scoreText = MenuWords.Make(scorePlace, "Score", 0, 0, ScoreWidth, Theme.Ink, TextAnchor.MiddleLeft);
        rankLabel = MenuWords.Make(plate, "RankLabel", 144, 5, 36, Theme.Ink);
        MenuWords.Set(rankLabel, ZVString.Get("rozezoZideruzedori.rank"), bold: false);
        rankText = MenuWords.Make(plate, "Rank", 144, 16, 36, Theme.Red, height: 26);
        medals = LiftingArt.Frames("medal");
        medal = MenuStage.Picture(plate, "Medal", medals[0], 183, 2);
        totalScoreText = MenuWords.Make(transform, "Total", 62, 126, 228, Theme.Yellow);
        MenuWords.Outline(totalScoreText);

        // Both labels stay empty, and at the lower middle, until SetWeights gives them words and a
        // place.
        p1WeightText = Label("RightWeight");
        p2WeightText = Label("LeftWeight");
    }

    private Text Label(string name)
    {
        var text = Text.Make(transform, name, "", TextAnchor.MiddleCenter, Theme.Paper);
        text.rectTransform.Put(TextAnchor.LowerCenter, 0, 0, 60, MenuWords.LineHeight);
        return text;
    }

    /// <summary>
    /// Also ties the level to its card through level.container, which ShowUnlocked relies on.
    /// </summary>
    private void MakeCard(Level level, bool isInfinite)
    {
        var back = MenuStage.Block(levelsContainer, "Level " + level.index, Theme.Ink, level.index * CardStep, 0, CardWidth, CardHeight);
        // One pixel smaller on each side, so that the dark back shows as a frame. Choose recolours
        // this paper and leaves the frame alone.
        var paper = MenuStage.Block(back.transform, "Paper", card, 1, 1, CardWidth - 2, CardHeight - 2);
        cards.Add(paper);
        level.container = back.gameObject;
        var left = MenuStage.Block(back.transform, "Left", leftColor, 7, 0, BarWidth, 0);
        var right = MenuStage.Block(back.transform, "Right", rightColor, 23, 0, BarWidth, 0);
        // The columns are made with no height; this gives them 4 for each plate and sets them on
        // the floor.
        SetHeight(left, level.player2Weight * HeightAPlate);
        SetHeight(right, level.player1Weight * HeightAPlate);
        MenuStage.Block(back.transform, "Floor", Theme.Ink, 4, CardFloor, CardWidth - 8, 1);
        if (isInfinite)
            (leftBar, rightBar) = (left, right);
    }
}
