/*
 * Draws the stacking game and keeps none of its rules: positions, widths and the score come from
 * the manager and its stack. Make builds the whole picture once and hands itself to the manager,
 * which then calls ShowStart, moves the sliding block in each frame and reports each drop. The
 * stack must already have taken a drop when Place or BlinkCutPiece is called, because both rely on
 * the new score. Blocks keep their place in the container while the player climbs; the container,
 * the roof and the stars sink instead, at different speeds.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// What the player sees of the stacking game: bunk beds that grow from the hospital's roof up to the stars. The stack has pixels twice as
/// large as the rest.
/// </summary>
public sealed class StackerView
{
    public const float Width = 256;
    public const float Height = 138;
    private const string Pictures = "Menus/stacker/";
    private const float PixelSize = 2;

    /// <summary>How far the lowest bed lies above the lower edge, in the stack's units.</summary>
    private const int GroundHeight = 9;

    /// <summary>More blocks than fit into the window: the lowest one becomes the next one on top.</summary>
    private const int VisibleBlocks = 14;
    /// <summary>
    /// Counted for each star layer, so there are 80 in all.
    /// </summary>
    private const int Stars = 40;
    private const float TitleY = 12;
    private const int BlockLooks = 4;

    // The parts of a bed that keep their size; the blanket between them has any length.
    private const int HeadWidth = 8;
    private const int FeetWidth = 4;

    /// <summary>How much slower things far away sink than the stack.</summary>
    private const float RoofShare = 0.6f;
    private const float StarShare = 0.25f;
    /// <summary>
    /// A share of the window's height: the first layer starts at 0.45 * 138 = 62.1.
    /// </summary>
    private const float FirstStarY = 0.45f;

    /// <summary>What players meet on the way up: its picture, and where it is above the roof.</summary>
    private static readonly (string Picture, float X, float Y)[] sights = [("cloud", 14, 190), ("moon", 174, 330), ("sole", 0, 560)];

    /// <summary>
    /// Ordered from the lowest floor to the highest. Place relies on this when it takes the first
    /// one away and adds it at the end.
    /// </summary>
    private readonly List<Image> blocks = [];
    /// <summary>
    /// Two copies of the sliding block, one lane width apart, so that a block leaving on the right
    /// is seen coming in on the left.
    /// </summary>
    private readonly Image[] halves = new Image[2];
    private readonly Sprite[] looks = new Sprite[BlockLooks];
    private readonly RectTransform[] starLayers = new RectTransform[2];
    private ZodiriStackerManager manager = null!;
    private RectTransform blocksContainer = null!;
    /// <summary>
    /// The roof. The sights are its children and therefore sink with it.
    /// </summary>
    private RectTransform backgroundFirst = null!;
    private RectTransform mainBlockContainer = null!;
    private Image wrongBlock = null!;
    private RectTransform startScreen = null!;
    private RectTransform titleImage = null!;
    private RectTransform gameoverContainer = null!;
    private Text scoreText = null!;
    private Text inputPrecisionText = null!;
    private Text hiScoreText = null!;
    private Image zirIcon = null!;
    private Tween? climbTween;
    private Routine? blinking;
    /// <summary>
    /// The height shown last, in blocks. A new climb starts from here, even if it interrupts
    /// another one.
    /// </summary>
    private float climbed;

    public static void Make(RectTransform parent, ZodiriStackerManager manager)
    {
        var view = new StackerView { manager = manager };
        // Must be set before the manager's OnStart, which calls ShowStart on it.
        manager.view = view;
        var window = RectTransform.Make("View", parent).Put(TextAnchor.MiddleCenter, 0, 0, Width, Height);
        window.gameObject.AddComponent<ClipRect>();
        view.Build(window);
    }

    // The screens

    public void ShowStart()
    {
        ShowScreen(startScreen);
        // A climb still running would otherwise move the stack up again after the reset.
        climbTween?.Kill();
        ShowHeight(0);
        blinking?.Stop();
        // The blinking may have been stopped while the piece was visible.
        wrongBlock.enabled = false;
        ShowScore(0, precision: 0);
        // The last of the 14 blocks gets floor 0 and the first one floor -13, so the stack also
        // reaches below the window's edge. The stack must be cleared before this, as its top block
        // gives the place and width.
        for (var i = 0; i < blocks.Count; i++)
            PutBlock(blocks[i], i - blocks.Count + 1, manager.stack.topX, manager.stack.topWidth);
        ShowLane();
    }

    /// <summary>
    /// Null matches neither screen, so both are hidden and the score appears.
    /// </summary>
    public void ShowGame() => ShowScreen(null);

    public void ShowGameOver(string hiScore, bool isJackpot)
    {
        ShowScreen(gameoverContainer);
        MenuWords.Set(hiScoreText, hiScore);
        zirIcon.gameObject.SetActive(isJackpot);
    }

    public void DipTitle(float distance) => titleImage.anchoredY = -TitleY - distance;

    /// <summary>
    /// ShowScreen leaves this text alone, so the player's choice lasts over several games.
    /// </summary>
    public void ShowPrecision(bool on) => inputPrecisionText.gameObject.SetActive(on);

    // The stack

    public void MoveBlock(int x)
    {
        // The halves are children of the lane, so x must count from its left edge. At the start
        // laneX is -50: a block at 30 gets 80 and its twin -20, and with a width of 40 each shows
        // 20 units.
        x -= manager.stack.laneX;
        halves[0].rectTransform.anchoredX = x;
        halves[1].rectTransform.anchoredX = x - ZodiriStackerManager.LaneWidth;
    }

    /// <summary>
    /// The score is also the floor of the new block: the first drop lands on floor 1, just above
    /// the starting block.
    /// </summary>
    public void Place(StackDrop drop, int score, int precision)
    {
        var lowest = blocks[0];
        blocks.RemoveAt(0);
        blocks.Add(lowest);
        PutBlock(lowest, score, drop.x, drop.width);
        ShowLane();
        ShowScore(score, precision);
    }

    /// <summary>
    /// The height is the total climb and not a step, so a skipped or interrupted climb adds no
    /// error.
    /// </summary>
    public void Climb(int height, float seconds) =>
        Tween.Replace(
            ref climbTween,
            Tween.To(
                () => climbed,
                ShowHeight,
                height,
                seconds,
                new()
                {
                    ease = Ease.Linear,
                    unscaled = true,
                    target = blocksContainer,
                }
            )
        );

    public void BlinkCutPiece(StackDrop drop, int changes, float seconds)
    {
        // Two routines would switch the same image on and off against each other.
        blinking?.Stop();
        // The score already includes this drop, so the piece lies level with the block it was cut
        // from.
        Put(wrongBlock.rectTransform, drop.cutX, manager.score * ZodiriStackerManager.BlockHeight, drop.cutWidth);
        blinking = manager.StartRoutine(Blink());

        IEnumerator<Wait> Blink()
        {
            for (var i = 0; i < changes; i++)
            {
                // Even steps show the piece. With 7 changes of 0.06 seconds it appears four times
                // within 0.42 seconds.
                wrongBlock.enabled = i % 2 == 0;
                yield return Wait.RealSeconds(seconds);
            }
            wrongBlock.enabled = false;
        }
    }

    private void ShowScore(int score, int precision)
    {
        MenuWords.Set(scoreText, score.ToString(), scale: 2);
        // The sign is written out: 3 gives "+3", -3 gives "-3" and 0 stays "0".
        MenuWords.Set(inputPrecisionText, precision.ToString("+0;-0;0"));
    }

    private void ShowScreen(RectTransform? screen)
    {
        startScreen.gameObject.SetActive(screen == startScreen);
        gameoverContainer.gameObject.SetActive(screen == gameoverContainer);
        // The score stays visible behind the result.
        scoreText.gameObject.SetActive(screen != startScreen);
    }

    /// <summary>Puts the next block into the lane above the stack.</summary>
    private void ShowLane()
    {
        var stack = manager.stack;
        Put(mainBlockContainer, stack.laneX, (stack.score + 1) * ZodiriStackerManager.BlockHeight, ZodiriStackerManager.LaneWidth);
        foreach (var half in halves)
        {
            // The floor this block will have once dropped, so it keeps its look when it lands.
            // MoveBlock sets the x of the halves.
            half.sprite = LookOf(stack.score + 1);
            half.rectTransform.sizeDelta = new Vector2(stack.topWidth, ZodiriStackerManager.BlockHeight);
        }
    }

    private void PutBlock(Image block, int floor, int x, int width)
    {
        block.sprite = LookOf(floor);
        Put(block.rectTransform, x, floor * ZodiriStackerManager.BlockHeight, width);
    }

    private static void Put(RectTransform rect, int x, int y, int width)
    {
        rect.anchoredPosition = new Vector2(x, y);
        rect.sizeDelta = new Vector2(width, ZodiriStackerManager.BlockHeight);
    }

    /// <summary>
    /// The remainder of a negative number is negative in C#, and ShowStart asks for floors below 0.
    /// Floor -13 gives -1, then 3.
    /// </summary>
    private Sprite LookOf(int floor) => looks[(floor % BlockLooks + BlockLooks) % BlockLooks];

    /// <summary>Moves everything to a height, counted in blocks.</summary>
    private void ShowHeight(float height)
    {
        climbed = height;
        // One block is 7 * 2 = 14 pixels. The rounding below keeps the pictures on whole pixels.
        var sunk = height * ZodiriStackerManager.BlockHeight * PixelSize;
        blocksContainer.anchoredY = GroundHeight * PixelSize - MathF.Round(sunk);
        backgroundFirst.anchoredY = -MathF.Round(sunk * RoofShare);
        for (var i = 0; i < starLayers.Length; i++)
        {
            // What sinks below the window comes back above it.
            var y = (FirstStarY + i) * Height - sunk * StarShare;
            // Wraps y into the range from -138 up to 138. At height 0 the layers start at 62.1 and
            // 200.1; the second becomes -75.9, so together they cover the window without a gap.
            starLayers[i].anchoredY = MathF.Round(y - MathF.Floor((y + Height) / (2 * Height)) * 2 * Height);
        }
    }

    // Building

    private void Build(RectTransform window)
    {
        MenuStage.Block(window, "Black", Theme.Night, 0, 0, Width, Height);
        // The fixed seed gives the same sky each time.
        var random = new Random(7);
        for (var layer = 0; layer < starLayers.Length; layer++)
        {
            starLayers[layer] = RectTransform.Make("Stars" + layer, window).Put(TextAnchor.LowerLeft, 0, 0, Width, Height);
            for (var i = 0; i < Stars; i++)
            {
                var color = random.Next(2) == 0 ? Theme.Paper : Color.Rgb(0x7C66D8);
                // Stars lie on a grid of large pixels, and the last column and row still fit
                // inside the layer.
                MenuStage.Block(
                    starLayers[layer],
                    "Star",
                    color,
                    random.Next((int)(Width / PixelSize)) * PixelSize,
                    random.Next((int)(Height / PixelSize)) * PixelSize,
                    PixelSize,
                    PixelSize
                );
            }
        }
        var roof = MenuStage.Picture(window, "Roof", Resources.LoadSprite(Pictures + "roof/0"), 0, 0);
        backgroundFirst = roof.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, roof.sprite!.width, roof.sprite.height);
        // A sight appears when the roof has sunk far enough. At 8.4 pixels a block, the cloud at
        // 190 enters the window of 138 during the seventh block climbed.
        foreach (var (picture, x, y) in sights)
        {
            var sight = MenuStage.Picture(backgroundFirst, picture, Resources.LoadSprite($"{Pictures}{picture}/0"), 0, 0);
            sight.rectTransform.Put(TextAnchor.LowerLeft, x, y, sight.sprite!.width, sight.sprite.height);
        }
        BuildStack(window);
        BuildScreens(window);
    }

    private void BuildStack(RectTransform window)
    {
        // Must come before the first MakeBlock, which takes looks[0].
        for (var i = 0; i < BlockLooks; i++)
            looks[i] = Resources.LoadSprite($"{Pictures}bed/{i}").WithBorder(HeadWidth, 0, FeetWidth, 0);
        // Without a size and anchored at the lower centre, it puts x = 0 in the middle of the
        // window, where the first block from -20 to 20 is centred.
        blocksContainer = RectTransform.Make("Blocks", window).Put(TextAnchor.LowerCenter, 0, 0, 0, 0);
        blocksContainer.localScale = new Vector3(PixelSize, PixelSize, 1);
        for (var i = 0; i < VisibleBlocks; i++)
            blocks.Add(MakeBlock(blocksContainer, "Block"));
        wrongBlock = MakeBlock(blocksContainer, "Wrong");
        wrongBlock.sprite = null;
        wrongBlock.color = Theme.Red;
        mainBlockContainer = RectTransform.Make("Lane", blocksContainer);
        // Cuts off what the two halves show outside the lane.
        mainBlockContainer.gameObject.AddComponent<ClipRect>();
        Anchor(mainBlockContainer);
        for (var i = 0; i < halves.Length; i++)
            halves[i] = MakeBlock(mainBlockContainer, "Moving" + i);
    }

    private Image MakeBlock(RectTransform parent, string name)
    {
        var block = Image.Make(parent, name, looks[0], ImageType.Sliced);
        block.catchesPointer = false;
        Anchor(block.rectTransform);
        return block;
    }

    /// <summary>
    /// The width stays 0 until Put or ShowLane sets it.
    /// </summary>
    private static void Anchor(RectTransform rect) => rect.Put(TextAnchor.LowerLeft, 0, 0, 0, ZodiriStackerManager.BlockHeight);

    private void BuildScreens(RectTransform window)
    {
        scoreText = MenuWords.Make(window, "Score", Width - 70, 10, 62, Theme.Paper, TextAnchor.UpperRight, height: 26);
        MenuWords.Outline(scoreText);
        inputPrecisionText = MenuWords.Make(window, "Precision", 8, 8, 60, Theme.Yellow, TextAnchor.MiddleLeft);
        // Matches the manager, which also starts with the display switched off.
        inputPrecisionText.gameObject.SetActive(false);

        startScreen = RectTransform.Make("Start", window).Fill();
        titleImage = RectTransform.Make("Title", startScreen).Put(TextAnchor.UpperLeft, 0, -TitleY, Width, 30);
        // Made before the yellow words and two pixels lower, so that it lies behind them.
        MenuWords.Set(
            MenuWords.Make(titleImage, "Shadow", 0, 5, Width, Theme.Ink, TextAnchor.UpperCenter, height: 30),
            ZVString.Get("zodiriStacker.title"),
            scale: 3
        );
        MenuWords.Set(
            MenuWords.Make(titleImage, "Words", 0, 3, Width, Theme.Yellow, TextAnchor.UpperCenter, height: 30),
            ZVString.Get("zodiriStacker.title"),
            scale: 3
        );
        MenuWords.Set(MenuWords.Make(startScreen, "Press", 0, 50, Width, Theme.Paper), ZVString.Get("zodiriStacker.press"));

        gameoverContainer = UI.Panel(window, "GameOver", "panel_flat").rectTransform.Put(TextAnchor.MiddleCenter, 0, -12, 164, 50);
        MenuWords.Set(MenuWords.Make(gameoverContainer, "Words", 8, 12, 148, Theme.Ink), ZVString.Get("zodiriStacker.gameOver"));
        hiScoreText = MenuWords.Make(gameoverContainer, "Best", 8, 28, 148, Color.Rgb(0xA3164F));
        zirIcon = MenuStage.Picture(gameoverContainer, "Zir", MenuStage.Person("Characters/Zir", 2), 44, -53);
        zirIcon.gameObject.SetActive(false);
    }
}
