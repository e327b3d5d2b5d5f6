/*
 * Builds everything visible in the weightlifting game and then changes it on request, while
 * Barbell holds the rules and the scene decides what to show. Build makes the hall, the pages, the
 * indicators and the frame in that order, since later steps use objects made by earlier ones, and
 * then hands the finished stage to the scene. The hall is drawn in the world, and canvases of
 * rising order lie over it. Follow carries the barbell's state into the picture, while the other
 * public methods switch objects, set sprites or start tweens. Before a tween starts here, older
 * ones on the same target are killed.
 */
using System.Numerics;

namespace Zomvara.RozezoZideruzedori;

/// <summary>All that is seen of the weightlifting game: the hall, the pages in front of it, and the cabinet around them.</summary>
public sealed class LiftingStage
{
    private const float WeightTextHeight = 69;
    /// <summary>
    /// In units of the barbell's height, not in pixels, because it is compared with positions from
    /// the rules.
    /// </summary>
    private const float RestHeight = 0.5f;
    private const float WidePlayers = 152;
    private const float NarrowPlayers = 54;
    private const float IndicatorSeconds = 0.3f;
    private const float IndicatorTop = 174;
    private const float IndicatorHeight = 16;
    private const float CrowdTop = 38;
    private const float StageTop = -36;
    private const float LampY = -14;
    private const float DialogueY = -44;

    private static readonly Color ground = Color.Rgb(0x2A2F9E);

    // The hall
    public Lifter lifter = null!;
    public BarbellView barbell = null!;
    public CrowdAnimation crowd = null!;

    // Pages
    public LiftingBoard board = null!;
    public LevelSelectPage levelSelect = null!;
    public Ending ending = null!;
    public Text howToBegin = null!;
    public Text languageText = null!;

    // In front of the hall while one lifts
    public CanvasGroup livesIndicators = null!;
    public Text livesText = null!;
    public CanvasGroup playerIndicators = null!;
    public ExtraLifeBanner extraLife = null!;
    public Image announcerCaption = null!;
    public Text announcerWords = null!;
    public Image leftLamp = null!;
    public Image rightLamp = null!;

    // Over everything
    public Image foregroundFade = null!;
    public Image fullScreenFade = null!;
    public ZVImageEffectPixelate pixelate = null!;

    /// <summary>For the mouse. In a pause, the way out is one of the options.</summary>
    public CornerButton? exit;

    /// <summary>On phones in place of the cabinet.</summary>
    public PhoneFrame? phone;

    private readonly scnRozezoZideruzedori scene;
    private readonly Camera camera;
    private readonly List<Image> hearts = [];
    private readonly Image[] playerPictures = new Image[2];
    private readonly Text[] playerNames = new Text[2];
    private readonly Image[] buttons = new Image[2];
    /// <summary>
    /// The first index is the side, 0 for left and 1 for right; the second is 0 for released and 1
    /// for pressed. On phones it stays empty, because only BuildCabinet fills it.
    /// </summary>
    private readonly Sprite[,] buttonFrames = new Sprite[2, 2];
    /// <summary>
    /// Holds what must move with the hall in LookUp: the board, the goal, the labels of the plates
    /// and both indicator strips. The pages lie beside it on the same canvas and stay where they
    /// are.
    /// </summary>
    private RectTransform canvasContainer = null!;
    private RectTransform pages = null!;
    private RectTransform goal = null!;
    private SpriteRenderer topLimit = null!;
    private Text goalText = null!;
    private IReadOnlyList<Sprite> heartFrames = [];
    private IReadOnlyList<Sprite> characters = [];
    /// <summary>
    /// The state CheckGameplayTextsFade last acted on, so that a fade starts once per change and
    /// not in each frame. It begins as false, so a barbell lying on the floor gets its labels at
    /// the first check.
    /// </summary>
    private bool weightTextsAreShown;
    /// <summary>
    /// The tint last asked for, which is not always the colour on screen, since the tween may still
    /// be under way.
    /// </summary>
    private Color buckling = Color.white;

    private LiftingStage(scnRozezoZideruzedori scene)
    {
        this.scene = scene;
        camera = scene.wrldCamera!;
    }

    internal static void Build()
    {
        var scene = MenuStage.Make<scnRozezoZideruzedori>(GC.SceneRozezoZideruzedori, ground);
        scene.gameObject.AddComponent<ZVCheatCode>();
        var stage = new LiftingStage(scene);
        // The art gives the limits of the bar in pixels and the rules count in units, hence the
        // division. LookUp goes the other way and multiplies.
        var barbell = new Barbell(LiftingArt.LowestBarY / LiftingArt.UnitPixels, LiftingArt.HighestBarY / LiftingArt.UnitPixels);
        var levels = LiftLevels.Make();
        // BuildPages gives labels to the barbell made here, and BuildIndicators puts its strips
        // into the container made by BuildPages, so these calls can't change places. Prepare comes
        // last because it receives the stage with its fields filled.
        stage.BuildHall(barbell);
        stage.BuildPages(levels);
        stage.BuildIndicators();
        stage.BuildFrame();
        scene.Prepare(stage, barbell, levels);
    }

    public ZVInk MakeDialogue(bool isInGame)
    {
        // Order 5 puts the words of the hall over the indicators (2) but under the flash (8) and
        // the frame (12). Order 14 puts the others over the frame, though still under the
        // full-screen fade (20). The panel in the hall is also inset by the margins of the glass,
        // so the frame doesn't cover its edges.
        var dialogue = ZVInk.Make(MenuStage.MakeCanvas(scene, isInGame ? "InGame" : "OutGame", order: isInGame ? 5 : 14));
        if (isInGame)
            ((RectTransform)dialogue.panel.transform).Fill(
                LiftingArt.GlassLeft,
                LiftingArt.GlassTop,
                LiftingArt.GlassLeft,
                LiftingArt.GlassTop
            );
        return dialogue;
    }

    /// <summary>Puts the words of the hall between the scoreboard and the labels of the plates.</summary>
    public static void PlaceDialogue(ZVInk dialogue)
    {
        dialogue.panel.Place(anchorY: 1, bottom: 0, top: 0);
        dialogue.panel.dialogue_panelUI.anchoredY = DialogueY;
    }

    public void SpawnEnding()
    {
        // The new ending goes under the parent of the old one. Callers have to read the ending
        // field again afterwards, because it then holds another object.
        var place = ending.transform.parent!;
        ending.gameObject.Destroy();
        ending = Ending.Make(place);
    }

    // What moves in each frame

    public void Follow(Barbell rules, Lifter.Face face)
    {
        // The barbell has to move first: the lifter follows its view, not the rules, and would
        // otherwise trail one frame behind.
        barbell.Follow();
        lifter.Follow(barbell);
        lifter.Show(face);
        // One label is enough to test, because ShowLifter switches both together. While they are
        // hidden no fade starts, and the remembered state stays as it was.
        if (barbell.p1.text.gameObject.activeInHierarchy)
            CheckGameplayTextsFade(rules);
    }

    public void ShowButtons(bool left, bool right)
    {
        // Without a cabinet the two button images were never made, so setting their sprites would
        // fail on null.
        if (phone is not null)
            return;
        buttons[0].sprite = buttonFrames[0, left ? 1 : 0];
        buttons[1].sprite = buttonFrames[1, right ? 1 : 0];
    }

    public void ShowGoal(bool isShown)
    {
        var alpha = isShown ? 1 : 0;
        // The line is a sprite in the hall and the words are on a canvas, so no common parent
        // could hide both. The words keep their own colour and change only in alpha.
        topLimit.color = Color.white.WithAlpha(alpha);
        goalText.color = goalText.color.WithAlpha(alpha);
    }

    /// <summary>Colours whoever carries the barbell.</summary>
    public void Buckle(Color tint, float seconds)
    {
        // A repeated call with the same tint must not restart the tween. If it were called in each
        // frame, the colour would keep starting over and arrive late.
        if (buckling == tint)
            return;
        buckling = tint;
        foreach (var part in lifter.Parts)
        {
            Tweens.Kill(part);
            part.TweenColor(tint, seconds);
        }
    }

    // What the scene asks for

    /// <param name="height">In units of the barbell's height.</param>
    public void LookUp(float height, float seconds, float delay = 0)
    {
        var pixels = height * LiftingArt.UnitPixels;
        var options = new TweenOptions { ease = Ease.OutExpo, delay = delay };
        Tweens.Kill(camera.transform);
        Tweens.Kill(canvasContainer);
        // Camera and container move by the same distance in opposite directions, with the same
        // time, ease and delay, so the texts on the canvas stay fixed to the hall behind them. A
        // height of 0 brings both back to rest, with the camera at half the screen's height.
        camera.transform.TweenLocalY(MenuStage.Height / 2 + pixels, seconds, options);
        canvasContainer.TweenAnchoredY(-pixels, seconds, options);
    }

    public void ShowLifter(bool isShown)
    {
        lifter.gameObject.SetActive(isShown);
        barbell.p1.text.gameObject.SetActive(isShown);
        barbell.p2.text.gameObject.SetActive(isShown);
    }

    public void TintPlates(Color color)
    {
        barbell.p1.Tint(color);
        barbell.p2.Tint(color);
    }

    public void PlaceWeightTexts(Level level)
    {
        // Loads start at 1 and the table at 0, so a load of 3 reads entry 2; a load of 0 would be
        // out of range. The table holds places for the right side, and -1 mirrors them for the
        // left. UpdateText takes its number from the weight itself, not from the level, so the
        // weights must already be loaded.
        Place(barbell.p1, level.player1Weight, 1);
        Place(barbell.p2, level.player2Weight, -1);

        static void Place(WeightView side, int load, int direction)
        {
            side.text.rectTransform.anchoredX = LevelSelectPage.weightTextPositions[load - 1].X * direction;
            side.UpdateText();
        }
    }

    public void ShowCharacters(Level level)
    {
        Show(0, level.leftCharacter);
        Show(1, level.rightCharacter);

        void Show(int side, LevelCharacterName name)
        {
            // The enum's value picks the frame and its name completes the text key. Reordering the
            // names therefore changes the pictures, and renaming one needs a new key in the texts.
            playerPictures[side].sprite = characters[(int)name];
            MenuWords.Set(playerNames[side], ZVString.Get("rozezoZideruzedori." + name));
        }
    }

    public void ShowLives(int lives)
    {
        // The count falls by one per heart, so with 2 lives the first two hearts get frame 1 and
        // the rest frame 0. Zero or less empties the whole row, and lives beyond the number of
        // hearts are not seen.
        foreach (var heart in hearts)
            heart.sprite = heartFrames[lives-- > 0 ? 1 : 0];
    }

    public void FadeIndicators(CanvasGroup strip, bool isShown)
    {
        // Naming the group as target lets this call find and stop an earlier fade. Only alpha
        // changes: the strips are built inactive, and fading one in doesn't activate it.
        Tweens.Kill(strip);
        Tween.To(() => strip.alpha, a => strip.alpha = a, isShown ? 1 : 0, IndicatorSeconds, new() { ease = Ease.OutExpo, target = strip });
    }

    public void ResizePlayers(bool maximized)
    {
        var strip = (RectTransform)playerIndicators.transform;
        // The size is tweened on the transform and the alpha on the CanvasGroup, so resizing
        // doesn't stop a fade that runs at the same time.
        Tweens.Kill(strip);
        strip.TweenSize(
            new Vector2(maximized ? WidePlayers : NarrowPlayers, IndicatorHeight),
            IndicatorSeconds,
            new() { ease = Ease.OutExpo }
        );
        foreach (var name in playerNames)
            name.gameObject.SetActive(maximized);
    }

    /// <summary>The labels of the plates show while the barbell lies on the floor.</summary>
    private void CheckGameplayTextsFade(Barbell rules)
    {
        // The higher end decides, so a tilted barbell with one end still on the floor doesn't
        // count as resting. With ends at 0.2 and 0.6 above the minimum the labels fade out; at 0.2
        // and 0.5 they show.
        var isResting = Math.Max(rules.p1Y, rules.p2Y) <= rules.minY + RestHeight;
        if (isResting == weightTextsAreShown)
            return;
        weightTextsAreShown = isResting;
        foreach (var side in (ReadOnlySpan<WeightView>)[barbell.p1, barbell.p2])
        {
            if (isResting)
            {
                // UpdateText stops the old fade and starts the new one itself, so only the way out
                // needs its own tween below.
                side.UpdateText();
                continue;
            }
            Tweens.Kill(side.text);
            side.text.TweenAlpha(0, WeightView.TextsFadeAnimDuration);
        }
    }

    // Building

    private void BuildHall(Barbell rules)
    {
        // The hall's origin is the middle of the screen, so places in it count from there with y
        // upwards. The canvas texts count from the top left corner, which is why BuildPages
        // converts the height of the limit line.
        var hall = new GameObject("Hall") { transform = { localPosition = new(MenuStage.Width / 2, MenuStage.Height / 2, 0) } }.transform;
        const float Left = -MenuStage.Width / 2;
        LiftingArt.Layer(hall, "hall", Left, MenuStage.Height / 2 + LiftingArt.RoomOverScreen, 0);
        crowd = new GameObject("Crowd", hall).AddComponent<CrowdAnimation>();
        crowd.picture = LiftingArt.Layer(crowd.transform, "crowd_neutral", Left, CrowdTop, 1);
        LiftingArt.Layer(hall, "stage", Left, StageTop, 2);
        topLimit = LiftingArt.Layer(hall, "limit", -LiftingArt.GlassWidth / 2, LiftingArt.HighestBarY, 2);
        lifter = Lifter.Make(hall);
        barbell = BarbellView.Make(hall, rules);
        lifter.gameObject.SetActive(false);
    }

    private void BuildPages(Level[] levels)
    {
        var canvas = MenuStage.MakeCanvas(scene).transform;
        canvasContainer = MenuStage.Page(canvas, "Container");
        board = LiftingBoard.Make(canvasContainer);
        board.gameObject.SetActive(false);
        goal = RectTransform.Make("Goal", canvasContainer).Put(TextAnchor.UpperLeft, 0, 0, MenuStage.Width, MenuStage.Height);
        goalText = MenuWords.Make(
            goal,
            "Words",
            244,
            MenuStage.Height / 2 - LiftingArt.HighestBarY - 9,
            66,
            Theme.Yellow,
            TextAnchor.MiddleRight
        );
        MenuWords.Set(goalText, ZVString.Get("rozezoZideruzedori.goal"));
        // BarbellView.Make leaves the labels unset, since they belong on the canvas and not in the
        // hall. They must be there before anything calls UpdateText or ShowLifter.
        barbell.p1.text = WeightLabel();
        barbell.p2.text = WeightLabel();

        pages = MenuStage.Page(canvas, "Pages");
        var intro = MenuStage.Page(pages, "Intro");
        MenuStage.Picture(intro, "Title", LiftingArt.Sprite("title"), 60, 14);
        // On the mat, where it covers nobody in the audience
        var prompt = MenuStage.Block(intro, "Prompt", Theme.Ink, 66, 163, 220, 15);
        howToBegin = MenuWords.Make(prompt.transform, "Words", 3, 4, 214, Theme.Yellow);
        levelSelect = LevelSelectPage.Make(MenuStage.Page(pages, "LevelSelect"), levels);
        var language = TextPage("Language", "rozezoZideruzedori.language");
        languageText = MenuWords.Make(language, "Name", 76, 90, 200, Theme.Red);
        var delete = TextPage("DeleteData", "rozezoZideruzedori.deleteData");
        ending = Ending.Make(pages);
        // Gameplay has no page of its own: its entry is the goal inside the container, so
        // switching screens hides the words of the goal but not the line in the hall.
        scene.screens = new()
        {
            [scnRozezoZideruzedori.Screen.Intro] = intro.gameObject,
            [scnRozezoZideruzedori.Screen.LevelSelect] = levelSelect.gameObject,
            [scnRozezoZideruzedori.Screen.Gameplay] = goal.gameObject,
            [scnRozezoZideruzedori.Screen.Ending] = ending.gameObject,
            [scnRozezoZideruzedori.Screen.DeleteData] = delete.gameObject,
            [scnRozezoZideruzedori.Screen.LanguageSelection] = language.gameObject,
        };
        foreach (var (screen, page) in scene.screens)
            page.SetActive(screen == scnRozezoZideruzedori.Screen.Intro);

        Text WeightLabel()
        {
            var text = Text.Make(canvasContainer, "Weight", "", TextAnchor.MiddleCenter, Theme.Paper);
            text.rectTransform.Put(TextAnchor.LowerCenter, 0, WeightTextHeight, 60, MenuWords.LineHeight);
            text.gameObject.SetActive(false);
            return text;
        }
    }

    private RectTransform TextPage(string name, string key)
    {
        var page = MenuStage.Page(pages, name);
        UI.Panel(page, "Paper", "panel").rectTransform.Put(TextAnchor.UpperLeft, 62, -40, 228, 76);
        MenuWords.Set(MenuWords.Make(page, "Words", 76, 52, 200, Theme.Ink, TextAnchor.UpperCenter, height: 40), ZVString.Get(key));
        return page;
    }

    private void BuildIndicators()
    {
        var canvas = MenuStage.MakeCanvas(scene, "Indicators", order: 2).transform;
        extraLife = ExtraLifeBanner.Make(canvas, 60);
        livesIndicators = Strip("Lives");
        heartFrames = LiftingArt.Frames("heart");
        // The words end at 88 and the hearts start at 94, 112, 130 and so on. In a strip 152 wide
        // a fourth heart would begin at 148, so more lives need a wider strip or a smaller step.
        for (var i = 0; i < InfiniteMode.infiniteModeMaxLives; i++)
            hearts.Add(MenuStage.Picture(livesIndicators.transform, "Heart", heartFrames[1], 94 + 18 * i, 3));
        livesText = MenuWords.Make(livesIndicators.transform, "Words", 8, 6, 80, Theme.Paper, TextAnchor.MiddleLeft);
        MenuWords.Set(livesText, ZVString.Get("rozezoZideruzedori.lives"));

        playerIndicators = Strip("Players");
        characters = LiftingArt.Frames("lifter");
        for (var i = 0; i < 2; i++)
        {
            var isLeft = i == 0;
            playerPictures[i] = MenuStage.Picture(playerIndicators.transform, "Picture", characters[0], 0, 0);
            // The pictures hang on the two ends and move inwards when the strip shrinks. At 54
            // wide, two pictures of 24 with a margin of 1 leave 4 pixels between them, hence the
            // names are hidden then.
            playerPictures[i].rectTransform.Put(isLeft ? TextAnchor.MiddleLeft : TextAnchor.MiddleRight, isLeft ? 1 : -1, 0, 24, 16);
            playerNames[i] = MenuWords.Make(playerIndicators.transform, "Name", isLeft ? 28 : 78, 6, 46, Theme.Paper);
        }

        announcerCaption = UI.Panel(canvas, "Announcer", "speech_red");
        announcerCaption.rectTransform.Put(TextAnchor.UpperCenter, 0, -100, 200, 30);
        announcerWords = MenuWords.Make(announcerCaption.transform, "Words", 8, 11, 184, Theme.Ink);
        announcerCaption.gameObject.SetActive(false);
        (leftLamp, rightLamp) = (Lamp(), Lamp());

        CanvasGroup Strip(string name)
        {
            // The strips go into the container, not onto the indicator canvas, so that they move
            // with the hall. Both take the same place, so only one can be read at a time.
            var strip = MenuStage.Block(canvasContainer, name, Theme.Ink, 0, 0, WidePlayers, IndicatorHeight);
            strip.rectTransform.Put(TextAnchor.UpperCenter, 0, -IndicatorTop, WidePlayers, IndicatorHeight);
            strip.gameObject.SetActive(false);
            return strip.gameObject.AddComponent<CanvasGroup>();
        }

        // Both lamps are made at the same point in the middle and coincide until something moves
        // them apart.
        Image Lamp()
        {
            var lamp = MenuStage.Picture(canvas, "Lamp", LiftingArt.Sprite("lamp"), 0, 0);
            lamp.rectTransform.Put(TextAnchor.MiddleCenter, 0, LampY, 22, 22);
            return lamp;
        }
    }

    private void BuildFrame()
    {
        // This cover lies below the frame, so a flash fills the hall and leaves the cabinet or
        // phone strips visible. The cover of the overlay lies above both.
        foregroundFade = Cover(MenuStage.MakeCanvas(scene, "Flash", order: 8));
        var frame = MenuStage.MakeCanvas(scene, "Frame", order: 12);
        // After this, either phone or exit is set and the other stays null, so users of both
        // fields must check.
        if (scnBase.isMobile)
            phone = PhoneFrame.Make(frame.transform, [camera]);
        else
            BuildCabinet(frame.transform);
        var top = MenuStage.MakeCanvas(scene, "Overlay", order: 20);
        fullScreenFade = Cover(top);
        pixelate = top.camera!.gameObject.AddComponent<ZVImageEffectPixelate>();

        static Image Cover(Canvas canvas)
        {
            var cover = Image.Make(canvas.transform, "Cover");
            cover.rectTransform.Fill();
            // The cover lies over the buttons even while it is clear, and would otherwise swallow
            // their clicks.
            cover.catchesPointer = false;
            cover.color = Color.clear;
            return cover;
        }
    }

    private void BuildCabinet(Transform parent)
    {
        MenuStage.Picture(parent, "Cabinet", LiftingArt.Sprite("cabinet"), 0, 0);
        for (var side = 0; side < 2; side++)
        {
            var name = side == 0 ? "button2" : "button1";
            (buttonFrames[side, 0], buttonFrames[side, 1]) = (LiftingArt.Sprite(name, 0), LiftingArt.Sprite(name, 1));
            buttons[side] = MenuStage.Picture(parent, name, buttonFrames[side, 0], side == 0 ? 4 : 321, 135);
        }
        exit = CornerButton.MakeExit(parent);
    }
}
