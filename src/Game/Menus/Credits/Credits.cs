using System.Text;

namespace Zomvara;

/// <summary>
/// Builds the text of the credits from a table with the columns key, name and note. A key without a name begins a section; "::" before a
/// key begins a list with one line for each row.
/// </summary>
public sealed class Credits : ZVBase
{
    private const string LineMark = "::";

    /// <summary>Only those see this section who look for it in the menu: the story ends with its people.</summary>
    private const string Tools = "credits.tools";
    private const string Grey = "<color=#aaa>";
    private const string SectionColor = "<color=#FB3C68>";
    private const string EndColor = "</color>";
    private const float SmoothFontLift = 1.8f;
    private const float SmoothFontLiftInStory = 1.5f;
    private const int LinesBetweenBeds = 5;
    private const int LinesOfBed = 5;

    /// <summary>As many beds ride up between the names. Behind the last one, names that belong together stay together.</summary>
    private const int BedsBetweenNames = 9;

    /// <summary>Each row of these sections is one line: what it is for, and the name.</summary>
    private static readonly string[] listSections = [Tools, "credits.localization"];

    public string asset = "credits";

    /// <summary>The colours of the roles, in turn.</summary>
    public List<Color> colors = [Theme.Yellow, Color.Rgb(0x1FC4A0), Color.Rgb(0xF45AA5), Color.Rgb(0xFF7D26)];

    /// <summary>By how much the text lies higher in a smooth font.</summary>
    public float extraY;

    /// <summary>This text belongs to the end of a story level, where beds ride between the names.</summary>
    public bool isHelpingHands;
    public RectTransform rect = null!;
    public Text text = null!;

    private readonly StringBuilder sb = new(10_000);

    /// <summary>The middle line of each gap for a bed.</summary>
    private readonly List<int> bedLines = [];
    private float lineHeight;
    private string?[,] grid = new string?[0, 0];
    private SystemLanguage lastLanguage = SystemLanguage.English;
    private bool firstTime = true;
    private float initialY;

    public static Credits Make(Transform parent, float width)
    {
        var text = Text.Make(parent, "Credits", "", TextAnchor.UpperCenter, Theme.Paper);
        text.rectTransform.Put(TextAnchor.UpperCenter, 0, 0, width, 1);
        var credits = text.gameObject.AddComponent<Credits>();
        credits.text = text;
        credits.rect = text.rectTransform;
        return credits;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        initialY = rect.anchoredY;
        Read(Resources.LoadText(asset) ?? "");
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!firstTime && lastLanguage == Persistence.GetLanguage())
            return;
        firstTime = false;
        lastLanguage = Persistence.GetLanguage();
        UpdateCredits();
    }

    /// <summary>Takes another table.</summary>
    public void Read(string table) => grid = new CSVReader(table).grid;

    /// <summary>Writes the whole text again.</summary>
    public void UpdateCredits()
    {
        sb.Clear();
        bedLines.Clear();
        var section = "";
        var written = 0;
        for (var row = 1; row < grid.GetLength(1) - 1; row++)
        {
            if (grid[0, row] is not { Length: > 0 } key)
                continue;
            if (isHelpingHands && key.StartsWith(Tools, StringComparison.Ordinal))
                continue;
            if (isHelpingHands && (bedLines.Count < BedsBetweenNames || key != grid[0, row - 1]))
                LeaveRoomForBed();
            var name = grid[1, row] ?? "";
            var startsLines = key.StartsWith(LineMark, StringComparison.Ordinal);
            if (name.Length == 0)
                section = key;
            if (name.Length == 0 && !startsLines)
            {
                sb.Append($"\n\n\n{SectionColor}{TextOf(key).ToUpperInvariant()}{EndColor}");
                if (listSections.Contains(section))
                    sb.Append('\n');
                continue;
            }
            var color = colors[written++ % colors.Count];
            var inLines = section.StartsWith(LineMark, StringComparison.Ordinal) && !startsLines && name.Length > 0;
            if (listSections.Contains(section) || inLines)
            {
                var what = TextOf(key);
                // The wide colon of Chinese and Japanese has its own room.
                var gap = what.EndsWith('：') ? "" : " ";
                sb.Append($"\n{what}{gap}{Grey}{name}{EndColor}");
            }
            else if (key == grid[0, row - 1])
                AppendName(name, grid[2, row]);
            else
            {
                sb.Append($"\n\n<color={RXUtils.ToHex(color)}>{TextOf(startsLines ? key[LineMark.Length..] : key)}{EndColor}");
                if (name.Length > 0)
                    sb.Append('\n').Append(TextOf(name));
            }
        }
        text.text = sb.ToString();
        UpdateFont();
    }

    /// <summary>Lays the text out for the font of the language.</summary>
    public void UpdateFont()
    {
        var isSmooth = ZVString.isCJK || Persistence.GetReducePixelFontUsage();
        text.font = isSmooth ? ZVString.currentLanguageFont : Fonts.Plain;
        extraY = 0;
        if (isSmooth)
            extraY = isHelpingHands ? SmoothFontLiftInStory : SmoothFontLift;
        if (isHelpingHands)
            KeepLineHeight();
        rect.anchoredY = initialY + extraY;
        rect.sizeDelta = rect.sizeDelta with { Y = text.preferredHeight };
    }

    /// <summary>The beds ride up in time with the song, so lines are as high in a smooth font as in the plain one.</summary>
    private void KeepLineHeight()
    {
        var font = text.font;
        text.lineSpacing = 1;
        text.font = Fonts.Plain;
        text.text = "A";
        lineHeight = text.preferredHeight;
        text.font = font;
        text.text = sb.ToString();
        // Without any font for the language, the text has no height.
        text.lineSpacing = lineHeight * Lines / Math.Max(1, text.preferredHeight);
    }

    /// <summary>How far below the top of the text a bed fits between the names. The last gap has no end.</summary>
    public float BedDepth(int gap) => bedLines[Math.Clamp(gap, 0, bedLines.Count - 1)] * lineHeight;

    private int Lines => sb.ToString().Count('\n') + 1;

    private void LeaveRoomForBed()
    {
        var lastEnd = bedLines.Count == 0 ? -LinesBetweenBeds : bedLines[^1] + LinesOfBed / 2;
        if (Lines - lastEnd < LinesBetweenBeds)
            return;
        bedLines.Add(Lines + LinesOfBed / 2);
        sb.Append('\n', LinesOfBed);
    }

    private void AppendName(string name, string? note)
    {
        sb.Append('\n').Append(TextOf(name));
        if (!string.IsNullOrEmpty(note))
            sb.Append($" {Grey}{TextOf(note)}{EndColor}");
    }

    /// <summary>Names that aren't the same in all languages stand in the tables as keys of their texts.</summary>
    internal static string TextOf(string key)
    {
        var found = ZVString.GetWithCheck(key, out var exists);
        return exists ? found : key;
    }
}
