using System.Globalization;

namespace Tabulo;

/// <summary>The fetched cells of one document, by worksheet and "row:column".</summary>
/// <param name="englishCol">The column of the English texts. In most documents, their keys stand before them.</param>
public sealed class SpreadsheetData(int englishCol = 2)
{
    private string english = "";

    public Dictionary<int, Dictionary<string, string>> worksheets { get; } = [];

    public static string CellName(int row, int col) => string.Create(CultureInfo.InvariantCulture, $"{row}:{col}");

    public string? Get(int worksheet, int row, int col) => worksheets.GetValueOrDefault(worksheet)?.GetValueOrDefault(CellName(row, col));

    /// <summary>Sets a cell. An empty cell of another language takes the row's English text.</summary>
    public void SetData(int worksheet, int row, int col, string text)
    {
        if (col == englishCol)
            english = text;
        // Row 0 names the columns, and those without a name belong to no language.
        else if (col > englishCol && row > 0 && text == Reader.EmptyCell)
            text = english;
        if (!worksheets.TryGetValue(worksheet, out var cells))
            worksheets[worksheet] = cells = [];
        cells[CellName(row, col)] = text;
    }
}
