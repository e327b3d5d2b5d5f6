using System.Text;

namespace Zomvara;

/// <summary>Many names in ten long lines that pass sideways. Each name goes into the shortest line, so that all end together.</summary>
public sealed class HorizontalCredits : ZVBase
{
    public const int RowCount = 10;
    private const float GapWidth = 15;
    private const string Gap = "</color>      ";
    private const string Measured = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_:().,!'\" ";

    /// <summary>A table with one column of names.</summary>
    public string asset = "visitors";
    public Text topText = null!;
    public Text bottomText = null!;
    public List<Color> colors = [Theme.Paper, Theme.Yellow, Color.Rgb(0xF45AA5)];

    private readonly Dictionary<char, float> charWidthLUT = [];
    private float aproxWidth;
    private SystemLanguage? language;

    /// <summary>One line while it is being filled.</summary>
    private sealed class PreordersRow
    {
        public readonly StringBuilder sb = new();
        public float width;
        public int names;
    }

    /// <summary>
    /// Fills both texts, with five lines each, unless they are already there in the player's language. Returns how far the longest line reaches.
    /// </summary>
    public float Populate()
    {
        if (language != ZVString.language)
            Write();
        return MathF.Max(topText.preferredWidth, bottomText.preferredWidth);
    }

    private void Write()
    {
        language = ZVString.language;
        MeasureLetters();
        var rows = Enumerable.Range(0, RowCount).Select(static _ => new PreordersRow()).ToArray();
        foreach (var name in NamesIn(asset))
        {
            var row = rows.MinBy(static r => r.width)!;
            var color = colors[(Array.IndexOf(rows, row) + row.names) % colors.Count];
            row.sb.Append($"<color={RXUtils.ToHex(color)}>").Append(name).Append(Gap);
            row.width += name.Sum(c => charWidthLUT.GetValueOrDefault(c, aproxWidth)) + GapWidth;
            row.names++;
        }
        topText.text = string.Join("\n\n", [.. rows[..(RowCount / 2)].Select(static r => r.sb.ToString()), ""]);
        bottomText.text = string.Join("\n\n", ["", .. rows[(RowCount / 2)..].Select(static r => r.sb.ToString())]);
    }

    /// <summary>The first column of a table without its heading.</summary>
    internal static IEnumerable<string> NamesIn(string asset)
    {
        if (Resources.LoadText(asset) is not { } table)
            yield break;
        var grid = new CSVReader(table).grid;
        for (var row = 1; row < grid.GetLength(1) - 1; row++)
            if (grid[0, row] is { Length: > 0 } name)
                yield return Credits.TextOf(name);
    }

    private void MeasureLetters()
    {
        var before = topText.text;
        topText.text = Measured;
        for (var i = 0; i < Measured.Length; i++)
            charWidthLUT[Measured[i]] = topText.layout.characters[i].width;
        aproxWidth = charWidthLUT['a'];
        topText.text = before;
    }
}
