/*
 * Builds and updates the table page, and translates points of the screen into places on the arm.
 * It decides nothing itself: the buttons call methods of the scene, and the scene calls back the
 * Show methods to display the result. Make has to run first and leaves the page hidden; ShowArm
 * then lays an arm on it, and ShowTool sets out the controls that fit a tool. The large arm and
 * the window on the small one share a single position, viewX, which is changed only in
 * SetViewAreaX so that they can't drift apart.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// The table on which a sleeve is painted: a part of the arm three times as large, the whole arm below it, and the tools. For the second
/// player both arms are mirrored.
/// </summary>
public sealed class SleeveTable
{
    public const int ColorButtons = 12;
    private const string Pictures = "Menus/sleeve/";

    /// <summary>The large arm against the small one.</summary>
    private const int zoomFactor = 3;
    private const float AreaX = 23;
    private const float AreaWidth = 306;
    private const float AreaHeight = 72;
    private const float StripX = 26;
    private const float StripWidth = 300;
    private const float StripHeight = 24;
    /// <summary>
    /// The strip is 300 wide and the arm 296, so this leaves 2 free at both ends.
    /// </summary>
    private const float ArmX = 2;
    /// <summary>
    /// 306 / 3 = 102: so much of the small arm fills the drawing area when enlarged, and the window
    /// on the strip is just as wide.
    /// </summary>
    private const float WindowWidth = AreaWidth / zoomFactor;
    private const float ToolSize = 22;
    private const float ColorSize = 14;
    private const float SliderWidth = 96;

    private static readonly Color cloth = Color.Rgb(0xD5DCEC);

    public RectTransform root = null!;
    public Text title = null!;
    public Text message = null!;
    public Slider lightnessSlider = null!;
    public InputField colorInputField = null!;
    public SleeveButton clearAll = null!;
    public SleevePreview arm = null!;
    public RectTransform previewArea = null!;

    /// <summary>
    /// Indexed by ToolPreset through ButtonOf, as Nails has no button here.
    /// </summary>
    private readonly SleeveButton[] toolButtons = new SleeveButton[4];
    private readonly SleeveButton[] sizeButtons = new SleeveButton[3];
    private readonly SleeveButton[] handDetailButtons = new SleeveButton[2];
    private readonly SleeveButton[] colorButtons = new SleeveButton[ColorButtons];
    private readonly Image[] colorBorders = new Image[ColorButtons];
    /// <summary>
    /// Indexed by player: unchanged for the first, flipped from left to right for the second.
    /// </summary>
    private readonly Vector3[] mirror = [Vector3.One, new(-1, 1, 1)];
    private SleevePreview preview = null!;
    private RectTransform sheet = null!;
    private RectTransform viewArea = null!;
    private RawImage brush = null!;
    private Image highlight = null!;
    private RectTransform sizes = null!;
    private RectTransform handDetails = null!;
    private RectTransform lightness = null!;
    private Text colorButtonsLabel = null!;
    private SpriteAnimation clearAllAnimation = null!;

    /// <summary>The left edge of the part that the large arm shows, on the small one.</summary>
    public float viewX { get; private set; }

    public static SleeveTable Make(Transform canvas, scnSleevePaint scene)
    {
        var table = new SleeveTable { root = MenuStage.Page(canvas, "Table") };
        MenuStage.Picture(table.root, "Ground", Resources.LoadSprite(Pictures + "table/0"), 0, 0);
        table.title = MenuWords.Make(table.root, "Title", 10, 5, 180, Theme.Paper, TextAnchor.MiddleLeft);
        table.BuildArms();
        table.BuildTools(scene);
        table.BuildColors(scene);
        table.message = MenuWords.Make(table.root, "Message", 10, 186, 332, Theme.Yellow);
        table.root.gameObject.SetActive(false);
        return table;
    }

    // The arms

    public void ShowArm(ArmSkin skin, SleeveCanvas canvas)
    {
        // The parents are flipped and not the arms, so viewX and the arm's anchoredX are reckoned
        // alike for both players. On the screen they run the other way for the second player,
        // which the scene makes up for in Pan.
        sheet.localScale = previewArea.localScale = mirror[(int)skin.player];
        arm.SetArmSkin(skin);
        preview.SetArmSkin(skin);
        brush.picture = canvas.texture_cursor;
        // Also places the large arm, whose horizontal position is set nowhere else.
        SetViewAreaX(0);
    }

    /// <summary>
    /// Leaves the texture alone, so it can be called while a drawing is in work.
    /// </summary>
    public void ShowColors(ArmSkin skin)
    {
        arm.SetColors(skin);
        preview.SetColors(skin);
    }

    public void SetViewAreaX(float x)
    {
        // The range is 0 to 300 - 102 = 198, which keeps the window on the strip. At viewX 0 the
        // large arm lies at (2 - 0) * 3 = 6, and at 198 it lies at (2 - 198) * 3 = -588.
        viewX = MathF.Round(Math.Clamp(x, 0, StripWidth - WindowWidth));
        viewArea.anchoredX = viewX;
        ((RectTransform)arm.transform).anchoredX = (ArmX - viewX) * zoomFactor;
    }

    /// <summary>Shows the middle of the window at a point of the small arm.</summary>
    public void CentreViewAt(Vector2 screen) => SetViewAreaX(InStrip(screen).X - WindowWidth / 2);

    public bool IsOverStrip(Vector2 screen) => previewArea.ContainsScreenPoint(screen);

    public void ShowHighlight(bool on) => highlight.enabled = on;

    /// <summary>The pixel of the drawing under a point of the screen. It may lie beside the drawing.</summary>
    public (int X, int Y) PixelAt(Vector2 screen)
    {
        // Measured in the sleeve's own rectangle, which moves, grows and flips with the arm, so
        // neither viewX nor the zoom has to be reckoned in here. Subtracting rect.position makes
        // the lower left corner the origin.
        var place = arm.sleeve.rectTransform;
        var local = place.ScreenToLocal(screen) - place.rect.position;
        // Floor and not a bare cast: a point just beside the drawing at -0.3 gives -1, where a
        // cast would give column 0. Rows count from the top, so local.Y is taken from the height:
        // the upper edge is row 0, and a point a quarter of the way down gives a quarter of
        // SleeveCanvas.Height.
        return (
            (int)MathF.Floor(local.X / place.width * SleeveCanvas.Width),
            (int)MathF.Floor((place.height - local.Y) / place.height * SleeveCanvas.Height)
        );
    }

    /// <summary>Only the visible part of the large arm can be painted.</summary>
    public bool IsOverArm(Vector2 screen) => ((RectTransform)sheet.parent!).ContainsScreenPoint(screen);

    // The tools

    public void ShowTool(ToolPreset preset, string label, IReadOnlyList<Color> palette, int color)
    {
        ShowChosen(toolButtons, ButtonOf(preset));
        var paints = preset is ToolPreset.Brush or ToolPreset.Eraser;
        // The sizes and the hand details lie in the same place, at x 114, so the two conditions
        // must exclude each other.
        sizes.gameObject.SetActive(paints);
        handDetails.gameObject.SetActive(preset is ToolPreset.Hand or ToolPreset.Nails);
        lightness.gameObject.SetActive(preset is ToolPreset.Hand);
        arm.ShowPalm(preset is ToolPreset.Hand);
        preview.ShowPalm(preset is ToolPreset.Hand);
        // The field and the lightness slider share a corner, at x 188 and 190, and are not shown
        // together: Hand has the slider, Brush, Eraser and Sleeve have the field, and Nails has
        // neither.
        colorInputField.gameObject.SetActive(paints || preset == ToolPreset.Sleeve);
        MenuWords.Set(colorButtonsLabel, ZVString.Get(label));
        ShowPalette(palette, color);
    }

    /// <summary>
    /// The palette needs at least ColorButtons entries. The index marks one of them.
    /// </summary>
    public void ShowPalette(IReadOnlyList<Color> palette, int color)
    {
        for (var i = 0; i < ColorButtons; i++)
        {
            // Shown opaque, whatever alpha the palette holds.
            var ink = palette[i].WithAlpha(1);
            ((Image)colorButtons[i].targetGraphic!).color = ink;
            colorBorders[i].enabled = i == color;
            // The complement of the ink, so that the mark differs from its ground: (1, 0.8, 0) is
            // framed in (0, 0.2, 1).
            colorBorders[i].color = new Color(1 - ink.r, 1 - ink.g, 1 - ink.b, 1);
        }
    }

    public SleeveButton ColorButton(int index) => colorButtons[index];

    public void ShowSize(int size) => ShowChosen(sizeButtons, size);

    public void ShowHandDetail(int detail) => ShowChosen(handDetailButtons, detail);

    /// <summary>
    /// Hand is 2 and Nails is 4, which would lie past the four tool buttons, so both give 2. The
    /// others give their own number.
    /// </summary>
    public static int ButtonOf(ToolPreset preset) => preset == ToolPreset.Nails ? (int)ToolPreset.Hand : (int)preset;

    /// <summary>The bin opens its lid as long as the crosshair is over it.</summary>
    public void OpenBin(bool on)
    {
        // The scene calls this in each frame of work at the table. When the crosshair leaves, the
        // loop may run to its end before it stops. Play is called only if nothing is running, or
        // the lid would start anew in each frame.
        clearAllAnimation.stopOnLoopEnding = !on;
        if (on && !clearAllAnimation.playing)
            clearAllAnimation.Play();
    }

    // Building

    private static void ShowChosen(SleeveButton[] buttons, int chosen)
    {
        for (var i = 0; i < buttons.Length; i++)
            buttons[i].look = i == chosen ? Theme.ToolOn : Theme.Tool;
    }

    /// <summary>
    /// Counts from the corner of the strip in its own direction, mirrored or not, which is also how
    /// viewX counts.
    /// </summary>
    private Vector2 InStrip(Vector2 screen) => previewArea.ScreenToLocal(screen) - previewArea.rect.position;

    private void BuildArms()
    {
        var area = MenuStage.Block(root, "DrawingArea", cloth, AreaX, 18, AreaWidth, AreaHeight).rectTransform;
        area.gameObject.AddComponent<ClipRect>();
        // The sheet takes the mirror, while the area around it, which clips, does not. IsOverArm
        // can therefore test that area: the arm is 296 * 3 = 888 wide, and at most 306 of it lie
        // inside.
        sheet = RectTransform.Make("Sheet", area).Put(TextAnchor.MiddleCenter, 0, 0, AreaWidth, AreaHeight);
        arm = SleevePreview.Make(sheet, "Arm");
        arm.transform.localScale = new Vector3(zoomFactor, zoomFactor, 1);
        ((RectTransform)arm.transform).anchoredY = -3;
        // A child of the sleeve that fills it, so that the texture of the cursor scrolls, scales
        // and flips together with the drawing.
        brush = RawImage.Make(arm.sleeve.transform, "Brush");
        brush.color = Color.white.WithAlpha(0.9f);
        brush.catchesPointer = false;
        brush.rectTransform.Fill();

        var strip = MenuStage.Block(root, "Strip", cloth, StripX, 94, StripWidth, StripHeight);
        previewArea = RectTransform.Make("PreviewArea", strip.transform).Put(TextAnchor.MiddleCenter, 0, 0, StripWidth, StripHeight);
        preview = SleevePreview.Make(previewArea, "Preview");
        ((RectTransform)preview.transform).Put(TextAnchor.UpperLeft, ArmX, -1, SleevePreview.Width, SleevePreview.Height);
        viewArea = MenuStage
            .Picture(previewArea, "Window", Resources.LoadSprite(Pictures + "window/0"), 0, 0)
            .rectTransform.Put(TextAnchor.LowerLeft, 0, 0, WindowWidth, StripHeight);
        highlight = MenuStage.Block(viewArea, "Highlight", Color.white.WithAlpha(0.3f), 1, 1, WindowWidth - 2, StripHeight - 2);
    }

    private void BuildTools(scnSleevePaint scene)
    {
        MakeLabel("sleevePaint.tool", 10, 94);
        // In the order of ToolPreset, because the index is cast to it below: 0 Brush, 1 Eraser, 2
        // Hand, 3 Sleeve.
        string[] tools = ["brush/0", "eraser/0", "hand/0", "coat/0"];
        for (var i = 0; i < tools.Length; i++)
        {
            // A copy for each round. A lambda that used i itself would see its value after the
            // loop, 4, on all four buttons. The loops below copy their index for the same reason.
            var preset = (ToolPreset)i;
            toolButtons[i] = MakeTool(root, tools[i], 10 + i * 24, 132, () => scene.ChooseTool(preset));
        }
        sizes = RectTransform.Make("Sizes", root).Put(TextAnchor.UpperLeft, 114, 0, 72, 60);
        for (var i = 0; i < sizeButtons.Length; i++)
        {
            var size = i;
            sizeButtons[i] = MakeTool(sizes, "size/" + i, i * 24, 132, () => scene.SetBrushSize(size));
        }
        handDetails = RectTransform.Make("HandDetails", root).Put(TextAnchor.UpperLeft, 114, 0, 72, 60);
        for (var i = 0; i < handDetailButtons.Length; i++)
        {
            var detail = i;
            handDetailButtons[i] = MakeTool(handDetails, i == 0 ? "skin/0" : "nails/0", i * 24, 132, () => scene.SetHandDetail(detail));
        }
        MakeLabel("sleevePaint.undo", 194, 46);
        MakeTool(root, "undo/0", 194, 132, scene.Undo);
        clearAll = MakeTool(root, "bin/0", 218, 132, scene.ClearAll);
        clearAllAnimation = clearAll.words!.gameObject.AddComponent<SpriteAnimation>(a =>
            a.currentAnimationData.sprites = [.. Resources.LoadSheet(Pictures + "bin").frames]
        );
        MakeButton("sleevePaint.save", 254, 128, scene.Done);
        MakeButton("sleevePaint.discard", 254, 156, scene.DiscardChanges);
        MakePan("◀", StripX - 16, -1);
        MakePan("▶", StripX + StripWidth + 4, 1);

        void MakePan(string sign, float x, int way)
        {
            var pan = MakeFrame(root, sign, x, 94, 12, StripHeight);
            pan.look = Theme.ToolWords;
            pan.words = MenuWords.Make(pan.transform, "Sign", 0, 8, 12, Theme.Ink);
            ((Text)pan.words).text = sign;
            // Holding hands over the direction and letting go hands over 0. The movement itself
            // happens in the frames of the scene.
            pan.onHold = on => scene.Pan(on ? way : 0);
        }
    }

    private void BuildColors(scnSleevePaint scene)
    {
        colorButtonsLabel = MakeLabel("sleevePaint.brushColor", 10, 130);
        // MakeLabel puts its labels in the row above the tools. This one belongs above the
        // colours, so it is moved down.
        colorButtonsLabel.rectTransform.anchoredY = 3 - 158;
        for (var i = 0; i < ColorButtons; i++)
        {
            var index = i;
            // The frames are 15 wide but 14 apart, so neighbours share a line: they begin at 10,
            // 24, 38 and so on, and the last ends at 10 + 11 * 14 + 15 = 179.
            var frame = MenuStage.Block(root, "Color" + i, Theme.Ink, 10 + i * ColorSize, 169, ColorSize + 1, 16);
            frame.catchesPointer = true;
            var fill = MenuStage.Block(frame.transform, "Fill", Color.white, 1, 1, ColorSize - 1, 14);
            colorBorders[i] = MenuStage.Picture(fill.transform, "Border", Resources.LoadSprite(Pictures + "chosen/0"), 0, 0);
            colorButtons[i] = frame.gameObject.AddComponent<SleeveButton>(b =>
            {
                b.targetGraphic = fill;
                b.onClick = () => scene.ChooseColor(index);
            });
        }
        lightness = RectTransform.Make("Lightness", root).Put(TextAnchor.UpperLeft, 190, -157, SliderWidth, 32);
        MenuWords.Set(
            MenuWords.Make(lightness, "Label", 0, 1, 60, Theme.Paper, TextAnchor.MiddleLeft),
            ZVString.Get("sleevePaint.lightness")
        );
        lightnessSlider = UI.Slider(lightness, "Slider", 0, 1, 0, "pink");
        lightnessSlider.rectTransform.Put(TextAnchor.UpperLeft, -4, -12, 64, 15);
        // The crosshair moves it.
        lightnessSlider.enabled = false;
        colorInputField = UI.Field(root, "Hex", placeholder: "RRGGBB");
        colorInputField.rectTransform.Put(TextAnchor.UpperLeft, 188, -169, 54, UI.FieldHeight);
        colorInputField.characterLimit = 8;
    }

    private Text MakeLabel(string key, float x, float width)
    {
        var label = MenuWords.Make(root, key, x, 122, width, Theme.Paper, TextAnchor.MiddleLeft);
        MenuWords.Set(label, ZVString.Get(key));
        return label;
    }

    private static SleeveButton MakeTool(RectTransform parent, string icon, float x, float y, Action onClick)
    {
        var button = MakeFrame(parent, icon, x, y, ToolSize, ToolSize);
        button.words = MenuStage.Picture(button.transform, "Icon", Resources.LoadSprite(Pictures + icon), 3, 2);
        button.look = Theme.Tool;
        button.onClick = onClick;
        return button;
    }

    private void MakeButton(string key, float x, float y, Action onClick)
    {
        var button = MakeFrame(root, key, x, y, 88, UI.ButtonHeight);
        var words = MenuWords.Make(button.transform, "Words", 4, 8, 80, Theme.Ink);
        MenuWords.Set(words, ZVString.Get(key));
        button.words = words;
        button.look = Theme.Button;
        button.onClick = onClick;
    }

    private static SleeveButton MakeFrame(RectTransform parent, string name, float x, float y, float width, float height)
    {
        var frame = Image.Make(parent, name, Theme.Frame("tool_normal"), ImageType.Sliced);
        // Callers count y downwards from the top, while Put wants it negative there, hence the
        // sign.
        frame.rectTransform.Put(TextAnchor.UpperLeft, x, -y, width, height);
        return frame.gameObject.AddComponent<SleeveButton>();
    }
}
