using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>
/// Reads a CSV text into a grid by column and row. The grid has one column and one row more than the table; cells without text are null.
/// </summary>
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

    /// <summary>Matches one field and the comma behind it. A field is empty, in quotes, or all up to the next comma.</summary>
    [GeneratedRegex("""\G((?<x>(?=[,\r\n]))|"(?<x>([^"]|"")+)"|(?<x>[^,\r\n]+)),?""", RegexOptions.ExplicitCapture)]
    private static partial Regex Field();
}
