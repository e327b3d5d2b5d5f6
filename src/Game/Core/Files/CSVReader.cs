using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>A table of texts, by column and row. It has a column and a row more than there are; cells without a text are null.</summary>
public sealed partial class CSVReader
{
    public string?[,] grid { get; }

    public CSVReader(string text)
    {
        var lines = text.Split('\n');
        var rows = Array.ConvertAll(lines, line => Field().Matches(line).Select(m => m.Groups["x"].Value).ToArray());
        grid = new string?[rows.Max(r => r.Length) + 1, rows.Length + 1];
        for (var y = 0; y < rows.Length; y++)
        for (var x = 0; x < rows[y].Length; x++)
            grid[x, y] = rows[y][x].Replace("\"\"", "\"");
    }

    /// <summary>Empty, in quotes, or up to the next comma; the comma behind it goes with it.</summary>
    [GeneratedRegex("""\G((?<x>(?=[,\r\n]))|"(?<x>([^"]|"")+)"|(?<x>[^,\r\n]+)),?""", RegexOptions.ExplicitCapture)]
    private static partial Regex Field();
}
