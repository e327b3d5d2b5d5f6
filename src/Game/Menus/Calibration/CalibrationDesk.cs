/*
 * Draws the calibration screen and passes clicks on to scnCalibration, which it asks to choose, go
 * on, move the lights or log off. Make creates the desk and has Build lay out the two choice
 * windows, the test window with its three inner pages, and Zuda with a speech bubble. After that,
 * callers switch pages with ShowPage and change single parts through the other Show methods,
 * Light, Darken, Kick and Say. OnFrame only runs what moves by itself: the knee's return to rest
 * and Zuda's alternating pictures, steered by kickLeft and zudaPoses.
 */
namespace Zomvara;

/// <summary>
/// The screen of an old computer that tests reflexes: a hammer falls on a knee with each seventh light, and the leg kicks when the player
/// presses.
/// </summary>
public sealed class CalibrationDesk : ZVBase
{
    private const string Pictures = "Menus/calibration/";
    private const float KickSeconds = 0.2f;
    private const float BlinkSeconds = 1 / 15f;
    private const float SecondsAPose = 0.5f;
    /// <summary>
    /// Together with FarthestPointer this lets the pointer show about 300 milliseconds to either
    /// side.
    /// </summary>
    private const float MillisecondsAUnit = 3.33333f;
    private const float FarthestPointer = 90;
    /// <summary>
    /// Squeezes 90 units into 66, half the width of the 132 wide scale that BuildTest makes.
    /// </summary>
    private const float PointerScale = 66 / FarthestPointer;
    private const float PointerX = 229;
    private const float PointerY = 101;
    private const float HammerY = 28;
    private const float HammerYUnderLeg = 58;
    private const float WordsX = 158;
    private const float WordsWidth = 158;
    private const int ZudaFrames = 8;

    private static readonly Color sky = Color.Rgb(0xcdf2dc);
    private static readonly Color emptySquare = Color.Rgb(0x8f95c6);
    private static readonly Color valueColor = Color.Rgb(0xa3164f);

    // The pages
    public RectTransform intro = null!;
    public RectTransform test = null!;
    public RectTransform visualCalibration = null!;
    public RectTransform inputTest = null!;
    public RectTransform inputResults = null!;

    public Text title = null!;
    public Text description = null!;
    public Text currentOffset = null!;
    public Text inputResultsDescription = null!;
    public Image pointer = null!;
    public Image zuda = null!;
    public RectTransform bubble = null!;
    public Text bubbleText = null!;

    /// <summary>Shows that a click on what Zuda says goes on, as a press does.</summary>
    public Image downArrow = null!;

    private readonly Image[] squares = new Image[BeepLoop.Beats];
    private readonly Image[] completionSquares = new Image[TapTest.InputTapsNeeded];
    /// <summary>
    /// In this array and the next two, 0 belongs to tapping and 1 to slamming.
    /// </summary>
    private readonly Image[] keyboards = new Image[2];
    private readonly Image[] hands = new Image[2];
    private readonly Button[] choices = new Button[2];
    /// <summary>
    /// 0 points left and 1 points right, as ShowArrows expects.
    /// </summary>
    private readonly Button[] arrows = new Button[2];
    /// <summary>
    /// The window of the test; BuildChoice has a local of the same name for its own windows.
    /// </summary>
    private Image window = null!;
    private Image knee = null!;
    private Image hammer = null!;
    private SpriteSheet kneeFrames = null!;
    private SpriteSheet hammerFrames = null!;
    private Sprite[] zudaFrames = [];
    /// <summary>
    /// Indices into zudaFrames, from 0 to 7. It must not be empty, since OnFrame takes a remainder
    /// by its length.
    /// </summary>
    private int[] zudaPoses = [0];
    /// <summary>
    /// Seconds until the knee goes back to rest; at zero or below no movement is running.
    /// </summary>
    private float kickLeft;

    public static CalibrationDesk Make(Transform canvas, scnCalibration scene) =>
        GameObject.Assemble(() =>
        {
            var desk = MenuStage.Page(canvas, "Desk").gameObject.AddComponent<CalibrationDesk>();
            // Must come before the first OnFrame, which reads the sheets and pictures loaded here.
            desk.Build(scene);
            return desk;
        });

    protected override void OnFrame()
    {
        base.OnFrame();
        kickLeft -= Time.unscaledDeltaTime;
        if (kickLeft <= 0)
            knee.sprite = kneeFrames.frames[0];
        var pose = (int)(Time.unscaledTime / SecondsAPose) % 2;
        // The remainder lets one picture stand still and two alternate every half second.
        zuda.sprite = zudaFrames[zudaPoses[pose % zudaPoses.Length]];
    }

    // The windows of the two ways to press

    /// <summary>One finger taps, or a fist comes down: whatever the player has pointed at.</summary>
    public void ShowPreference(bool tap)
    {
        // Gives 1 or 2, as picture 0 is kept for the way not chosen. It is worked out only at the
        // call, so the hand moves only if this is called again and again.
        var pose = (int)(Time.unscaledTime / SecondsAPose) % 2 + 1;
        for (var i = 0; i < 2; i++)
        {
            // True for exactly one of the two: with tap false, i = 0 gives false and i = 1 gives
            // true.
            var chosen = tap == (i == 0);
            keyboards[i].sprite = Resources.LoadSprite($"Menus/warning/{(i == 0 ? "Tap" : "Slam")}/{(chosen ? pose : 0)}");
            hands[i].sprite = Resources.LoadSprite($"Menus/warning/{(i == 0 ? "finger" : "fist")}/{(chosen ? pose : 0)}");
            ((Image)choices[i].targetGraphic!).sprite = Theme.Frame(chosen ? "button_pointed" : "button_normal");
        }
    }

    /// <summary>The frame of the chosen button goes off and on once.</summary>
    public IEnumerator<Wait> Blink(bool tap)
    {
        var button = (Image)choices[tap ? 0 : 1].targetGraphic!;
        button.sprite = Theme.Frame("button_pressed");
        yield return Wait.RealSeconds(BlinkSeconds);
        button.sprite = Theme.Frame("button_pointed");
        yield return Wait.RealSeconds(BlinkSeconds);
        // The button is left in its pressed frame until ShowPreference or another Blink changes
        // it.
        button.sprite = Theme.Frame("button_pressed");
    }

    // The test

    public void ShowPage(RectTransform? page)
    {
        intro.gameObject.SetActive(page == intro);
        // The three inner pages are children of test, so it has to be active for each of them.
        // Null hides both intro and test.
        test.gameObject.SetActive(page is not null && page != intro);
        visualCalibration.gameObject.SetActive(page == visualCalibration);
        inputTest.gameObject.SetActive(page == inputTest);
        inputResults.gameObject.SetActive(page == inputResults);
        // The lights, description and offset hang directly on test and not on an inner page, so
        // they must be switched off by hand to make room for the results.
        var hasLights = page != inputResults;
        window.sprite = Theme.Frame(page == visualCalibration ? "window_4" : "window_1");
        hammer.rectTransform.anchoredY = page == visualCalibration ? -HammerY : -HammerYUnderLeg;
        foreach (var square in squares)
            square.gameObject.SetActive(hasLights);
        description.gameObject.SetActive(hasLights);
        currentOffset.gameObject.SetActive(hasLights);
    }

    /// <summary>
    /// Shows one light alone, or none for a negative index, which leaves hammer and knee as they
    /// are. Other indices must lie within the eight squares.
    /// </summary>
    public void Light(int index)
    {
        Darken();
        if (index < 0)
            return;
        squares[index].sprite = Resources.LoadSprite(Pictures + "square_on/0");
        // The hammer is down only on the target light; the light after it lifts it again.
        hammer.sprite = hammerFrames.frames[index == BeepLoop.Target ? 1 : 0];
        // A movement still running is kept, so a player who presses just before the light sees the
        // full kick and not the small jerk of the hammer.
        if (index == BeepLoop.Target && kickLeft <= 0)
            Move(1);
    }

    public void Darken()
    {
        // The target square has its own dark picture, so that the player can see beforehand where
        // to press.
        for (var i = 0; i < squares.Length; i++)
            squares[i].sprite = Resources.LoadSprite(Pictures + (i == BeepLoop.Target ? "square_target/0" : "square_off/0"));
    }

    /// <summary>
    /// Replaces the knee's present picture even during a movement and starts its time afresh.
    /// </summary>
    public void Kick() => Move(2);

    public void ShowVisualOffset(float seconds)
    {
        var milliseconds = MathF.Round(seconds * 1000);
        MenuWords.Set(currentOffset, ZVString.Get("calibration.visual.current").Replace("[offset]", milliseconds.ToString("0")));
        // At 0.1 seconds, 100 / 3.33333 rounds to 30, and 30 * 66 / 90 = 22 puts the pointer at
        // 229 + 22 = 251. Larger offsets stop the pointer at 66 units from the middle, while the
        // text still shows the full number.
        var x = Math.Clamp(MathF.Round(milliseconds / MillisecondsAUnit), -FarthestPointer, FarthestPointer);
        pointer.rectTransform.anchoredX = PointerX + MathF.Round(x * PointerScale);
    }

    public void ShowArrows(bool left, bool right)
    {
        arrows[0].words!.color = left ? gc.desktop_yellow : Theme.Red;
        arrows[1].words!.color = right ? gc.desktop_yellow : Theme.Red;
    }

    public void ShowTaps(int taps)
    {
        // Fills the squares from the left; 0 empties the row, and a count beyond its length just
        // fills it.
        for (var i = 0; i < completionSquares.Length; i++)
            completionSquares[i].color = i < taps ? Theme.Yellow : emptySquare;
    }

    /// <summary>Zuda looks at the player.</summary>
    /// <param name="poses">One or two of its pictures, which take turns.</param>
    public void ShowMood(int[] poses) => zudaPoses = poses;

    /// <summary>Zuda says something while no dialogue is running.</summary>
    public void Say(string? words, bool waitsForClick = false)
    {
        // The arrow is also the switch for clicks: the bubble's handler in Build goes on only
        // while it is active.
        downArrow.gameObject.SetActive(waitsForClick);
        bubble.gameObject.SetActive(words is not null);
        zuda.gameObject.SetActive(words is not null);
        if (words is not null)
            MenuWords.Set(bubbleText, words, bold: false);
    }

    // Building

    private void Move(int frame)
    {
        // OnFrame counts this down and then puts back frame 0, so no caller has to end the
        // movement.
        kickLeft = KickSeconds;
        knee.sprite = kneeFrames.frames[frame];
    }

    private void Build(scnCalibration scene)
    {
        // The sheets and Zuda's pictures are loaded first because the parts built below start with
        // their frames.
        kneeFrames = Resources.LoadSheet(Pictures + "knee");
        hammerFrames = Resources.LoadSheet(Pictures + "hammer");
        zudaFrames = [.. Enumerable.Range(0, ZudaFrames).Select(static i => MenuStage.Person("Characters/Zuda", i))];
        MenuStage.Picture(transform, "Desktop", Resources.LoadSprite(Pictures + "desktop/0"), 0, 0);
        intro = MenuStage.Page(transform, "Preference");
        BuildChoice(0, "tap.exe", "window_3", 40, "finger", "calibration.preference.tap", scene, tap: true);
        BuildChoice(1, "slam.exe", "window_2", 184, "fist", "calibration.preference.slam", scene, tap: false);
        test = MenuStage.Page(transform, "Test");
        BuildTest(scene);
        MenuStage.Picture(transform, "Bezel", Resources.LoadSprite(Pictures + "bezel/0"), 0, 0);
        // Both lie where the dialogue shows them too.
        zuda = MenuStage.Picture(transform, "Zuda", zudaFrames[0], 10, 134);
        bubble = UI.Panel(transform, "Bubble", "speech_orange").rectTransform;
        bubble.Put(TextAnchor.UpperLeft, 86, -140, 234, 44);
        bubbleText = MenuWords.Make(bubble, "Words", 12, 9, 206, Theme.Ink, TextAnchor.UpperLeft, height: 27);
        downArrow = DialogueArrow.Make(bubble);
        bubble.GetComponent<Image>()!.catchesPointer = true;
        bubble.gameObject.AddComponent<MenuTarget>(target =>
            target.onClick = () =>
            {
                if (downArrow.gameObject.activeSelf)
                    scene.Next();
            }
        );
    }

    private void BuildChoice(int i, string name, string frame, float x, string hand, string words, scnCalibration scene, bool tap)
    {
        // Shared by the window and its button, so both clicks lead to the same choice.
        var choose = () => scene.Choose(tap);
        var window = UI.Panel(intro, name, frame);
        window.rectTransform.Put(TextAnchor.UpperLeft, x, -10, 130, 110);
        // Many click on the hand and not on the button below it.
        window.catchesPointer = true;
        window.gameObject.AddComponent<MenuTarget>(target => target.onClick = choose);
        MenuWords.Set(MenuWords.Make(window.transform, "Title", 17, 4, 80, Theme.Ink, TextAnchor.MiddleLeft), name);
        var view = MenuStage.Block(window.transform, "View", Theme.Paper, 4, 15, 119, 88).rectTransform;
        view.gameObject.AddComponent<ClipRect>();
        MakeCross(window, scene);
        // The folders follow i, so index 0 has to come with tap true and "finger"; ShowPreference
        // picks its pictures by the same rule.
        keyboards[i] = MenuStage.Picture(view, "Keyboard", Resources.LoadSprite($"Menus/warning/{(i == 0 ? "Tap" : "Slam")}/0"), -52, 28);
        hands[i] = MenuStage.Picture(view, "Hand", Resources.LoadSprite($"Menus/warning/{hand}/0"), 30, -86);
        choices[i] = UI.Button(intro, " ", choose, words);
        choices[i].rectTransform.Put(TextAnchor.UpperLeft, x + 9, -92, 112, UI.ButtonHeight);
        choices[i].canBeSelected = false;
        choices[i].look = null;
        MenuWords.Set((Text)choices[i].words!, ZVString.Get(words));
    }

    private void BuildTest(scnCalibration scene)
    {
        window = UI.Panel(test, "Window", "window_4");
        window.rectTransform.Put(TextAnchor.UpperLeft, 30, -14, 296, 118);
        MenuStage.Block(window.transform, "View", sky, 4, 15, 285, 96);
        title = MenuWords.Make(window.transform, "Title", 17, 4, 200, Theme.Ink, TextAnchor.MiddleLeft);
        knee = MenuStage.Picture(test, "Knee", kneeFrames.frames[0], 36, 36);
        hammer = MenuStage.Picture(test, "Hammer", hammerFrames.frames[0], 96, HammerY);
        for (var i = 0; i < squares.Length; i++)
            squares[i] = MenuStage.Picture(test, "Light" + i, Resources.LoadSprite(Pictures + "square_off/0"), 160 + 19 * i, 40);
        description = MenuWords.Make(test, "Description", WordsX, 66, WordsWidth, Theme.Ink);
        currentOffset = MenuWords.Make(test, "Offset", WordsX + 40, 84, WordsWidth - 80, valueColor);

        // Made before the pointer and arrows, which become its children and so vanish with the
        // page.
        visualCalibration = MenuStage.Page(test, "Visual");
        UI.Panel(visualCalibration, "Scale", "slider_track").rectTransform.Put(TextAnchor.UpperLeft, 170, -106, 132, 4);
        pointer = MenuStage.Picture(visualCalibration, "Pointer", Theme.Frame("slider_knob"), PointerX, PointerY);
        arrows[0] = MakeArrow("◀", 186, () => scene.MoveLights(-1));
        arrows[1] = MakeArrow("▶", 272, () => scene.MoveLights(1));

        inputTest = MenuStage.Page(test, "Input");
        for (var i = 0; i < completionSquares.Length; i++)
        {
            // The dark block is 11 wide and its fill 9, which leaves a border of one unit;
            // ShowTaps recolours only the fill.
            var frame = MenuStage.Block(inputTest, "Tap" + i, Theme.Ink, 168 + 14 * i, 102, 11, 11);
            completionSquares[i] = MenuStage.Block(frame.transform, "Fill", emptySquare, 1, 1, 9, 9);
        }
        inputResults = MenuStage.Page(test, "Results");
        inputResultsDescription = MenuWords.Make(
            inputResults,
            "Words",
            WordsX,
            42,
            WordsWidth,
            Theme.Ink,
            TextAnchor.UpperCenter,
            height: 78
        );

        MakeCross(window, scene);
    }

    /// <summary>The cross in the corner of a window leads out.</summary>
    private static void MakeCross(Image window, scnCalibration scene)
    {
        var cross = Image.Make(window.transform, "Close");
        // Invisible, as it only gives the button an area of 16 by 16 to click on.
        cross.color = Color.clear;
        cross.rectTransform.Put(TextAnchor.UpperRight, -6, 0, 16, 16);
        cross.gameObject.AddComponent<Button>(b =>
        {
            b.targetGraphic = cross;
            b.canBeSelected = false;
            b.onClick = scene.LogOffButton;
        });
    }

    /// <summary>
    /// Makes a clear area with a sign on it. The sign is stored as the button's words because
    /// ShowArrows colours it through them; it starts out red.
    /// </summary>
    private Button MakeArrow(string sign, float x, Action onClick)
    {
        var area = Image.Make(visualCalibration, sign);
        area.color = Color.clear;
        area.rectTransform.Put(TextAnchor.UpperLeft, x, -78, 16, 18);
        var words = Text.Make(area.transform, "Sign", sign, TextAnchor.MiddleCenter, Theme.Red);
        words.rectTransform.Fill();
        return area.gameObject.AddComponent<Button>(b =>
        {
            b.targetGraphic = area;
            b.words = words;
            b.canBeSelected = false;
            b.onClick = onClick;
        });
    }
}
