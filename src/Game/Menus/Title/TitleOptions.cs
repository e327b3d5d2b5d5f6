/*
 * Builds the list of main menu options, lays it out for the platform and the language, and marks
 * the chosen one. Make creates a row for every entry of the table; Localize then picks the entries
 * that aren't hidden, places their rows and refills the list that all indexes refer to. Highlight
 * and FocusArrowsOnText read that list, so Localize has to run before them, and the name and label
 * of the current option can be read only once an option is highlighted. Pointing and clicking are
 * only reported, through two callbacks.
 */
namespace Zomvara;

/// <summary>
/// The options of the main menu, as the lines of an eye chart. A hand on a stick points at the chosen one, and somebody tries to read it.
/// </summary>
public sealed class TitleOptions : ZVBase
{
    public const float ShownX = 88;
    private const float PanelWidth = 100;
    private const float NumberX = 8;
    private const float NumberWidth = 10;
    private const float WordsX = 17;
    private const float WordsWidth = 92;
    /// <summary>
    /// The middle of the words' box: 17 + 92 / 2 = 63. It has to follow when WordsX or WordsWidth
    /// changes.
    /// </summary>
    private const float MiddleX = 63;
    private const float StickGap = 6;
    private const float MoveSeconds = 0.15f;
    private const int ReaderWidth = 72;
    /// <summary>
    /// Words in a row that reaches below ReaderY move left until they end here. Centred words 60
    /// wide would end at 63 + 30 = 93, so they move by 84 - 63 - 30 = -9; words 40 wide end at 83
    /// and stay.
    /// </summary>
    private const float ReaderX = 84;
    private const float ReaderY = 150;
    private const float LargestStep = 14;
    private const float RowWidth = 126;

    /// <summary>Lines divide the chart into these parts: their upper edge and their height.</summary>
    private static readonly (float Top, float Height)[] bands = [(26, 21), (59, 42), (107, 42), (154, 14)];

    /// <summary>Every option by name, with the part of the chart that it stands in.</summary>
    private static readonly (string Name, int Band, Func<bool> IsHidden)[] all =
    [
        ("storyMode", 0, static () => false),
        ("customLevels", 1, static () => scnBase.isXbox || scnBase.isMicrosoft || scnBase.isSwitch || IsMissing(GC.SceneCustomLevelSelect)),
        ("levelEditor", 1, static () => scnBase.isConsole || scnBase.isMicrosoft || IsMissing(GC.SceneLevelEditor)),
        ("calibration", 1, static () => IsMissing(GC.SceneCalibration)),
        ("rozezoZideruzedori", 1, static () => IsMissing(GC.SceneExpoLevelSelect)),
        ("expoMode", 2, static () => IsMissing(GC.SceneExpoLevelSelect)),
        ("music", 2, static () => scnBase.isConsole || scnBase.isMicrosoft || MusicLink.Length == 0),
        ("settings", 2, static () => false),
        ("credits", 2, static () => false),
        ("quit", 3, static () => scnBase.isXbox || scnBase.isSwitch),
    ];

    public Color optionHighlightColor = Theme.Red;

    /// <summary>The index of the highlighted option; -1 before the first.</summary>
    public int currentOption = -1;

    /// <summary>Called with the index of the option that the pointer reaches.</summary>
    public Action<int>? onPointed;

    /// <summary>Called when the player clicks an option.</summary>
    public Action? onClick;

    /// <summary>
    /// Holds only the options shown now, in the order of the table. The number printed on the chart
    /// is the index plus one.
    /// </summary>
    private readonly List<Option> options = [];
    private Image mark = null!;
    private Image mainRightArrow = null!;
    private Image reader = null!;
    private IReadOnlyList<Sprite> arrowFrames = [];
    private IReadOnlyList<Sprite> readerFrames = [];

    /// <summary>
    /// Y is measured downwards from the top edge of the panel, so it is negated wherever it becomes
    /// a position.
    /// </summary>
    private sealed record Option(string Name, Text Words, Text Number, float Y, float Height);

    /// <summary>Where the game's music can be found. The option is hidden while there is no address.</summary>
    public static string MusicLink => ZVString.GetWithCheck("mainMenu.musicLink", out var exists) is var link && exists ? link.Trim() : "";

    public int count => options.Count;
    public string currentName => options[currentOption].Name;
    public string currentLabel => options[currentOption].Words.text;
    public RectTransform rectTransform => (RectTransform)transform;

    public static TitleOptions Make(Transform parent)
    {
        var list = RectTransform
            .Make("Options", parent)
            .Put(TextAnchor.MiddleCenter, MenuStage.Width, 0, PanelWidth, MenuStage.Height)
            .gameObject.AddComponent<TitleOptions>();
        MenuStage.Picture(list.transform, "Chart", Resources.LoadSprite("Menus/menu/chart/0"), 0, 4);
        list.mark = MenuStage.Block(list.transform, "Mark", Theme.Yellow, 3, 0, 120, 15);
        // Hidden options get a row too, because Localize finds each row by its name and only
        // switches it on or off.
        foreach (var (name, _, _) in all)
            list.Add(name);
        list.arrowFrames = Resources.LoadSheet("Menus/menu/mainRightArrow").frames;
        list.mainRightArrow = MenuStage.Picture(list.transform, "mainRightArrow", list.arrowFrames[0], 0, 0);
        list.readerFrames = Resources.LoadSheet("Menus/menu/reader").frames;
        list.reader = MenuStage.Picture(list.transform, "Reader", list.readerFrames[0], 72, 134);
        // The scale of -1 mirrors the picture about its left edge. Placed one width further right,
        // at 144, it covers 72 to 144 again.
        list.reader.rectTransform.Put(TextAnchor.UpperLeft, 72 + ReaderWidth, -134, ReaderWidth, ReaderWidth);
        list.reader.transform.localScale = new(-1, 1, 1);
        return list;
    }

    /// <summary>Shows the options that exist here, in the player's language.</summary>
    public void Localize()
    {
        options.Clear();
        for (var band = 0; band < bands.Length; band++)
        {
            var names = all.Where(o => o.Band == band && !o.IsHidden()).Select(static o => o.Name).ToArray();
            var isFirst = band == 0;
            // The rows share the height of their band, but outside the first band a step is at
            // most 14, and the block is centred. Two options in the second band get 14 and start
            // at 59 + (42 - 28) / 2 = 66; four get 42 / 4 = 10.5 and start at 59. Math.Max avoids
            // a division by zero when a band has no options.
            var step = MathF.Min(isFirst ? bands[band].Height : LargestStep, bands[band].Height / Math.Max(1, names.Length));
            var top = bands[band].Top + (bands[band].Height - step * names.Length) / 2;
            for (var i = 0; i < names.Length; i++)
                Show(names[i], MathF.Round(top + i * step), isFirst ? step : step + 1, isFirst ? 2 : 1);
        }
        foreach (var (name, _, _) in all)
            transform.Find(name)!.gameObject.SetActive(options.Exists(o => o.Name == name));
        // The new words may have another width, so the hand must be placed again. Before the first
        // Highlight there is nothing to point at.
        if (currentOption >= 0)
            FocusArrowsOnText(animated: false);
    }

    /// <summary>The index of the option whose number was typed in this frame.</summary>
    public int? NumberPressed()
    {
        // The key codes of the digits follow one another, so the key 3 gives index 2. A tenth
        // option has no key.
        for (var i = 0; i < Math.Min(count, 9); i++)
            if (Engine.Input.GetKeyDown(Key.Digit1 + i) || Engine.Input.GetKeyDown(Key.Keypad1 + i))
                return i;
        return null;
    }

    /// <summary>Highlights an option. One past an end is the first from the other end.</summary>
    public void Highlight(int index, bool animated)
    {
        // The remainder keeps the sign in C#, hence the second one. With 9 options, -1 becomes -1
        // + 9 = 8, the last, and 9 becomes 0. The list must not be empty here.
        currentOption = (index % count + count) % count;
        for (var i = 0; i < count; i++)
        {
            var color = i == currentOption ? Theme.Ink : Theme.Plum;
            options[i].Words.color = color;
            options[i].Number.color = i == currentOption ? Theme.Ink : Theme.Faded;
        }
        FocusArrowsOnText(animated);
    }

    /// <summary>Moves the mark and the pointing hand to the highlighted option.</summary>
    public void FocusArrowsOnText(bool animated)
    {
        var option = options[currentOption];
        var words = option.Words;
        var markY = -option.Y;
        // The words are centred in their box, so they end at half the sum of both widths from its
        // left edge. With the box at 17 and words 40 wide this is 17 + 66 + 6 = 89. Reading
        // anchoredX takes in the shift that Show may have given the words.
        var arrowX = words.rectTransform.anchoredX + (WordsWidth + words.preferredWidth) / 2 + StickGap;
        var arrowY = -(option.Y + (option.Height - arrowFrames[0].height) / 2);
        mark.rectTransform.sizeDelta = mark.rectTransform.sizeDelta with { Y = option.Height };
        Tweens.Kill(mark.rectTransform);
        Tweens.Kill(mainRightArrow.rectTransform);
        var seconds = animated ? MoveSeconds : 0;
        var way = new TweenOptions { ease = Ease.OutExpo, unscaled = true };
        mark.rectTransform.TweenAnchoredY(markY, seconds, way);
        mainRightArrow.rectTransform.TweenAnchoredPosition(new(MathF.Round(arrowX), MathF.Round(arrowY)), seconds, way);
    }

    /// <summary>The highlighted option lights up when it leads to another scene.</summary>
    public void Flash()
    {
        // The flash ends in the same ink that Highlight gives the chosen option, so the list then
        // looks as it did before.
        var words = options[currentOption].Words;
        words.color = optionHighlightColor;
        words.TweenColor(Theme.Ink, 0.5f, new() { unscaled = true });
        mainRightArrow.color = optionHighlightColor;
        mainRightArrow.TweenColor(Color.white, 0.5f, new() { unscaled = true });
    }

    public void ShowArrows(bool on) => mainRightArrow.enabled = mark.enabled = on;

    public void OnBeat(bool on)
    {
        mainRightArrow.sprite = arrowFrames[on ? 1 : 0];
        reader.sprite = readerFrames[on ? 1 : 0];
    }

    private void Add(string name)
    {
        // The row is clear but takes the pointer over its whole area, not just on the letters. Its
        // size is provisional until Show sets it.
        var row = MenuStage.Block(transform, name, Color.clear, 0, 0, RowWidth, LargestStep);
        row.catchesPointer = true;
        MenuWords.Make(row.transform, "Number", NumberX, 0, NumberWidth, Theme.Faded, TextAnchor.MiddleLeft);
        MenuWords.Make(row.transform, "Words", WordsX, 0, WordsWidth, Theme.Plum);
        row.gameObject.AddComponent<MenuTarget>();
    }

    private void Show(string name, float y, float height, int scale)
    {
        var row = (RectTransform)transform.Find(name)!;
        row.Put(TextAnchor.UpperLeft, 0, -y, RowWidth, height);
        // Taken before the option is added, so it is the option's own index. Each call replaces
        // the callbacks, which keeps their index right when other options are shown than before.
        var index = options.Count;
        var target = row.GetComponent<MenuTarget>()!;
        target.onPointed = () => onPointed?.Invoke(index);
        target.onClick = () => onClick?.Invoke();
        var number = Place("Number", NumberX, NumberWidth, 1);
        MenuWords.Set(number, $"{index + 1}");
        number.font = Fonts.Small;
        var words = Place("Words", WordsX, WordsWidth, scale);
        MenuWords.Set(words, ZVString.Get(KeyOf(name)), scale);
        // The reader stands in front of the last lines.
        if (y + height > ReaderY)
            words.rectTransform.anchoredX += MathF.Min(0, MathF.Floor(ReaderX - MiddleX - words.preferredWidth / 2));
        options.Add(new Option(name, words, number, y, height));

        Text Place(string part, float x, float width, int lines)
        {
            var text = row.Find(part)!.GetComponent<Text>()!;
            var lineHeight = MenuWords.LineHeight * lines;
            text.rectTransform.Put(TextAnchor.UpperLeft, x, -MathF.Round((height - lineHeight) / 2), width, lineHeight);
            return text;
        }
    }

    private static bool IsMissing(string scene) => !Scenes.IsRegistered(scene);

    private static string KeyOf(string name) => name == "rozezoZideruzedori" ? "levelSelect.RozezoZideruzedori" : "mainMenu." + name;
}
