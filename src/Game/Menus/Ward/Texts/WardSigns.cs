namespace Zomvara;

/// <summary>What is written over the ward: who is selected, in which ward and on which shift, and the arrows beside them.</summary>
public sealed class WardSigns : ZVBase
{
    private const int Rows = 3;
    private const float RowHeight = 13;
    private const float RowsTop = 5;
    private const float Frame = 11;
    private const float SignTop = 153;
    private const float Lowest = 197;
    private const float LeastFromEdge = 6;
    private const float PlateHeight = CornerButton.Height;
    private const float ShiftWords = 16;
    private const float StoryHeight = 14;
    private const float ArrowY = 131;

    /// <summary>The hints for the keys hang under the name of the ward: the lower edge belongs to the patients.</summary>
    private const float HintsY = 167;

    /// <summary>In the gym they hang below the scoreboard.</summary>
    private const float HintsYInGym = 128;
    private const string ChangeShift = "levelSelect.changeShift";
    private const string ChangeDestination = "levelSelect.changeDestination";

    // The panel finds a hint by the key that it shows.
    private static readonly Key[] buttonInstructionsDefault = [];
    private static readonly Key[] buttonInstructionsNightShift = [Key.Up];
    private static readonly Key[] buttonInstructionsVerticalDestination = [Key.Down];

    private static readonly Color nightPlate = Color.Rgb(0x553FAE);

    /// <summary>The colours that texts of the ward name, and the inks of the palette in which the sign prints them.</summary>
    private static readonly (string Named, string Ink)[] inks = [("#CCFF22", "#FFC629"), ("#6AF2F0", "#D6F5DC"), ("#6c802a", "#8F95C6")];

    public RectTransform description = null!;
    public Transform arrows = null!;
    public MovingArrow upArrow = null!;
    public MovingArrow downArrow = null!;

    /// <summary>The text of the selected entity.</summary>
    public string[] rows = [];

    /// <summary>The player clicked on the text.</summary>
    public Action? onChosen;

    /// <summary>The player clicked on one of the arrows.</summary>
    public Action<scnLevelSelect.Direction>? onArrow;

    /// <summary>The player clicked on the other shift, in which the story goes on.</summary>
    public Action? onStoryShift;

    /// <summary>The player clicked on the ward itself, so many units from the left edge of the screen.</summary>
    public Action<float>? onWard;

    /// <summary>A click on the ward begins. Returns for how many seconds it then takes no other one at the same place.</summary>
    public Func<float, double>? onClickBegins;

    /// <summary>The player clicked on the button for a break.</summary>
    public Action? onBreak;
    public bool isShown { get; private set; } = true;

    /// <summary>False: clicks on the signs that follow the selected one go through to the ward.</summary>
    public bool takeClicks
    {
        set
        {
            if (arrowsPointer.blocksPointer != value)
                arrowsPointer.blocksPointer = descriptionPointer.blocksPointer = value;
        }
    }

    private readonly List<Text> words = [];
    private RectTransform tail = null!;
    private Image leftArrow = null!;
    private Image rightArrow = null!;
    private readonly List<Image> arrowRims = [];
    private IReadOnlyList<Sprite> leftFrames = [];
    private IReadOnlyList<Sprite> rightFrames = [];
    private RectTransform leftRim = null!;
    private RectTransform rightRim = null!;
    private RectTransform upDown = null!;
    private CanvasGroup arrowsPointer = null!;
    private CanvasGroup descriptionPointer = null!;
    private Text wardWords = null!;
    private Image wardPlate = null!;

    /// <summary>Takes the clicks on the ward itself.</summary>
    private Image ward = null!;

    /// <summary>Opens the pause menu for those who play with the mouse.</summary>
    private CornerButton breakPlate = null!;
    private Text shiftWords = null!;
    private Image shiftPlate = null!;
    private Image shiftEdge = null!;
    private Image shiftDisc = null!;

    /// <summary>Hangs under the shift when the story goes on in the other one.</summary>
    private Image storyPlate = null!;
    private Image storyFace = null!;
    private Text storyWords = null!;
    private float boxWidth;
    private bool isOnBeat;
    private KeyInfoPanel keys = null!;
    private Key[] shownKeys = buttonInstructionsDefault;

    public static WardSigns Make(Transform canvas)
    {
        var signs = MenuStage.Page(canvas, "Signs").gameObject.AddComponent<WardSigns>();
        signs.Build();
        return signs;
    }

    public void ShowText(EntityText text)
    {
        rows = text.Rows;
        boxWidth = 0;
        for (var i = 0; i < Rows; i++)
        {
            words[i].gameObject.SetActive(i < rows.Length);
            if (i >= rows.Length)
                continue;
            var printed = inks.Aggregate(rows[i], static (row, ink) => row.Replace(ink.Named, ink.Ink));
            MenuWords.Set(words[i], printed, bold: i == 0);
            boxWidth = MathF.Max(boxWidth, words[i].preferredWidth);
        }
        boxWidth = MathF.Ceiling(boxWidth / 2) * 2 + 18;
        var height = rows.Length * RowHeight + Frame;
        description.sizeDelta = new(boxWidth, height);
        description.anchoredY = -MathF.Min(SignTop, Lowest - height);
    }

    public void ShowWard(int number)
    {
        MenuWords.Set(wardWords, WardSpeech.WardName(number));
        wardPlate.rectTransform.sizeDelta = new(wardWords.preferredWidth + 14, PlateHeight);
        wardPlate.rectTransform.anchoredX = -CornerButton.Width - 7;
        keys.rect.anchoredY = number == WardPlan.Gym ? HintsYInGym : HintsY;
    }

    public void SetNightMode(bool isNight)
    {
        MenuWords.Set(shiftWords, WardSpeech.ShiftName(isNight));
        shiftWords.color = isNight ? Theme.Paper : Theme.Ink;
        shiftEdge.color = isNight ? nightPlate : Theme.Yellow;
        shiftDisc.color = isNight ? Theme.Paper : Theme.Red;
        shiftPlate.rectTransform.sizeDelta = new(shiftWords.preferredWidth + ShiftWords + 10, PlateHeight);
        shiftEdge.rectTransform.sizeDelta = new(shiftWords.preferredWidth + ShiftWords + 8, PlateHeight - 1);
    }

    /// <summary>Tells on which shift the story goes on in this ward. An empty name stands for this one.</summary>
    public void ShowStoryShift(string shift)
    {
        storyPlate.gameObject.SetActive(shift != "");
        MenuWords.Set(storyWords, $"<color=#{Theme.Red.ToHex()}>!</color> {shift}");
        storyPlate.rectTransform.sizeDelta = new(storyWords.preferredWidth + 14, StoryHeight);
        storyFace.rectTransform.sizeDelta = new(storyWords.preferredWidth + 12, StoryHeight - 1);
    }

    /// <summary>Nothing is written over the ward while the story speaks, nor on the way through a door.</summary>
    public void SetVisible(bool visible)
    {
        isShown = visible;
        // The click that ends a dialogue must not select somebody when the button goes up.
        ward.gameObject.SetActive(visible);
        description.gameObject.SetActive(visible);
        shiftPlate.gameObject.SetActive(visible);
        wardPlate.gameObject.SetActive(visible);
        breakPlate.gameObject.SetActive(visible);
    }

    /// <param name="sideways">The arrows that show that there are others in the ward.</param>
    /// <param name="upAndDown">The arrows that change the shift, or the floor of the lift.</param>
    public void ShowArrows(bool sideways, bool upAndDown)
    {
        leftArrow.gameObject.SetActive(sideways);
        rightArrow.gameObject.SetActive(sideways);
        upDown.gameObject.SetActive(upAndDown);
    }

    /// <summary>Tells which keys change the shift, or the floor of the lift.</summary>
    public void ShowKeys(bool shift, bool destination)
    {
        var wanted = buttonInstructionsDefault;
        if (shift)
            wanted = buttonInstructionsNightShift;
        else if (destination)
            wanted = buttonInstructionsVerticalDestination;
        if (wanted == shownKeys)
            return;
        shownKeys = wanted;
        keys.UpdateShortcutsRow(wanted);
    }

    /// <summary>Shows everything again in the player's language, but for the text of the selected entity.</summary>
    public void Localize(int ward, bool isNight)
    {
        ShowWard(ward);
        SetNightMode(isNight);
        foreach (var hint in keys.shortcutKeyHelpers)
            hint.Localize();
        keys.UpdateShortcutsRow(shownKeys);
    }

    /// <summary>The rims of the arrows tell how far the player got with the selected patient.</summary>
    public void ChangeArrowsOutline(Color color)
    {
        foreach (var rim in arrowRims)
            rim.color = color;
    }

    public void Pulse(scnLevelSelect.Direction direction) => (direction == scnLevelSelect.Direction.Up ? upArrow : downArrow).Pulse();

    public void OnBeat()
    {
        isOnBeat = !isOnBeat;
        leftArrow.sprite = leftFrames[isOnBeat ? 1 : 0];
        rightArrow.sprite = rightFrames[isOnBeat ? 1 : 0];
        // On the beat both arrows point one unit further.
        leftRim.anchoredX = isOnBeat ? -1 : 0;
        rightRim.anchoredX = isOnBeat ? 1 : 0;
    }

    /// <summary>Keeps text and arrows beside the entity while the camera moves.</summary>
    public void Follow(SelectableEntity entity, float cameraX)
    {
        var x = MathF.Round(entity.gamePosition.X - cameraX);
        var half = boxWidth / 2;
        var room = upDown.gameObject.activeSelf ? 14 : 0;
        var middle = Math.Clamp(x, half + LeastFromEdge, MathF.Max(half + LeastFromEdge, MenuStage.Width - half - LeastFromEdge - room));
        description.anchoredX = MathF.Round(middle - half);
        tail.anchoredX = x - description.anchoredX;
        // The doors at the end of a ward stand so near to the edge that an arrow would be cut off.
        leftArrow.rectTransform.anchoredX = MathF.Max(0, x - 50);
        rightArrow.rectTransform.anchoredX = MathF.Min(MenuStage.Width - rightArrow.rectTransform.width, x + 46);
    }

    private void Build()
    {
        ward = MenuStage.Block(transform, "WardTarget", Color.clear, 0, 0, MenuStage.Width, MenuStage.Height);
        ward.catchesPointer = true;
        ward.gameObject.AddComponent<MenuTarget>(target =>
        {
            target.onClick = () => onWard?.Invoke(PointerX());
            target.onClickBegins = () => onClickBegins?.Invoke(PointerX()) ?? EventSystem.DoubleClickSeconds;

            static float PointerX() => Engine.Input.mousePosition.X / Screen.width * MenuStage.Width;
        });
        arrows = MenuStage.Page(transform, "Arrows");
        arrowsPointer = arrows.gameObject.AddComponent<CanvasGroup>();
        leftFrames = WardLook.Frames("arrow_left");
        rightFrames = WardLook.Frames("arrow_right");
        leftArrow = MenuStage.Picture(arrows, "Left", leftFrames[0], 0, ArrowY);
        rightArrow = MenuStage.Picture(arrows, "Right", rightFrames[0], 0, ArrowY);
        leftRim = PrepareArrow(leftArrow, "arrow_left", scnLevelSelect.Direction.Previous);
        rightRim = PrepareArrow(rightArrow, "arrow_right", scnLevelSelect.Direction.Next);
        description = RectTransform.Make("Description", transform).Put(TextAnchor.UpperLeft, 0, -SignTop, 100, 40);
        descriptionPointer = description.gameObject.AddComponent<CanvasGroup>();
        Image.Make(description, "Frame", Theme.Frame("tooltip"), ImageType.Sliced).rectTransform.Fill();
        description.gameObject.AddComponent<MenuTarget>(target => target.onClick = () => onChosen?.Invoke());
        var point = Image.Make(description, "Tail", Theme.Frame("tooltip_tail"));
        tail = point.rectTransform.Put(TextAnchor.UpperLeft, 0, 2, point.sprite!.width, point.sprite.height);
        tail.pivot = new(0.5f, 0.5f);
        tail.localScale = new(1, -1, 1);
        for (var i = 0; i < Rows; i++)
        {
            var row = MenuWords.Make(description, "Row" + i, 0, RowsTop + 1 + i * RowHeight, 0, Theme.Paper);
            row.rectTransform.Put(TextAnchor.UpperCenter, 0, -(RowsTop - 2 + i * RowHeight), MenuStage.Width - 40, MenuWords.LineHeight);
            words.Add(row);
        }
        upDown = RectTransform.Make("UpDown", description).Put(TextAnchor.MiddleRight, 13, 0, 11, 24);
        upArrow = Arrow("arrow_up", 7, isDown: false);
        downArrow = Arrow("arrow_down", -7, isDown: true);
        BuildPlates();
        keys = KeyInfoPanel.Make(transform, (ChangeShift, ZVInputAction.Up, Key.Up), (ChangeDestination, ZVInputAction.Down, Key.Down));
    }

    private MovingArrow Arrow(string sheet, float y, bool isDown)
    {
        var place = RectTransform.Make(sheet, upDown).Put(TextAnchor.MiddleCenter, 0, y, 1, 1);
        var picture = WardLook.Frames(sheet)[0];
        var image = Image.Make(place, "Picture", picture);
        image.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, picture.width, picture.height);
        PrepareArrow(image, sheet, isDown ? scnLevelSelect.Direction.Down : scnLevelSelect.Direction.Up);
        return image.gameObject.AddComponent<MovingArrow>(arrow => arrow.invertDirection = isDown);
    }

    /// <summary>Lets the mouse choose an arrow, and gives it a rim.</summary>
    private RectTransform PrepareArrow(Image arrow, string sheet, scnLevelSelect.Direction direction)
    {
        arrow.catchesPointer = true;
        arrow.gameObject.AddComponent<MenuTarget>(target => target.onClick = () => onArrow?.Invoke(direction));
        var rim = MenuStage.Picture(arrow.transform, "Rim", WardLook.Frames(sheet + "_rim")[0], 0, 0);
        rim.color = Color.clear;
        arrowRims.Add(rim);
        return rim.rectTransform;
    }

    private void BuildPlates()
    {
        shiftPlate = MenuStage.Block(transform, "Shift", Theme.Ink, 6, 0, 100, PlateHeight);
        shiftEdge = MenuStage.Block(shiftPlate.transform, "Face", Theme.Yellow, 1, 0, 98, PlateHeight - 1);
        shiftDisc = MenuStage.Picture(shiftPlate.transform, "Disc", WardLook.Ellipse(9, 9), 5, 3);
        shiftWords = MenuWords.Make(shiftPlate.transform, "Words", ShiftWords + 2, 4, 120, Theme.Ink, TextAnchor.UpperLeft);
        storyPlate = MenuStage.Block(shiftPlate.transform, "Story", Theme.Ink, 0, PlateHeight, 100, StoryHeight);
        storyFace = MenuStage.Block(storyPlate.transform, "Face", Theme.Paper, 1, 0, 98, StoryHeight - 1);
        storyWords = MenuWords.Make(storyPlate.transform, "Words", 7, 3, 120, Theme.Ink, TextAnchor.UpperLeft);
        storyPlate.catchesPointer = true;
        storyPlate.gameObject.AddComponent<MenuTarget>(target => target.onClick = () => onStoryShift?.Invoke());
        wardPlate = CornerButton.MakePlate(transform, "Ward", 100);
        wardWords = MenuWords.Make(wardPlate.transform, "Words", 0, 4, 0, Theme.Ink);
        wardWords.rectTransform.Put(TextAnchor.UpperCenter, 0, -1, 160, MenuWords.LineHeight);
        // Doors lie behind them.
        shiftPlate.catchesPointer = wardPlate.catchesPointer = true;
        breakPlate = CornerButton.MakeBreak(transform, () => onBreak?.Invoke());
    }
}
