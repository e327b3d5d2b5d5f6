/*
 * Sends worksheets to the dialogue or section writer, and answers typed queries on the cells held
 * in Reader.sheets. Every query reads through Text, which resolves document and worksheet and
 * returns an empty text for whatever is missing; typed queries then pass the text to Convert.
 * Empty text therefore ends lists, lines and walks, and a gap in a sheet hides what follows it. A
 * document has no values to read until Reader.sheets holds an entry for it.
 */
using System.ComponentModel;
using System.Globalization;
using Zomvara;

namespace Tabulo;

/// <summary>Fetches worksheets, and reads the cells that were fetched in this run.</summary>
public static class API
{
    /// <summary>The path of the last dialogue that was written, with forward slashes.</summary>
    public static string lastWrittenInkFilePath
    {
        // The namespace is spelled out because GC alone could also mean System.GC here.
        get => Zomvara.GC.lastWrittenInkFilePath;
        internal set => Zomvara.GC.lastWrittenInkFilePath = value;
    }

    /// <summary>Fetches one worksheet of the document, or all of them for index -1.</summary>
    public static void RetrievePublicSheetData(
        DocTemplate doc,
        bool drawProgressBar,
        bool retrievingDialogues,
        int workSheetIndex,
        bool building,
        SystemLanguage[]? dialogueLanguages = null
    )
    {
        for (var i = 0; i < doc.worksheets.Count; i++)
        {
            // The index is a position in doc.worksheets, not a listId. One outside the list
            // matches nothing, so nothing is fetched.
            if (workSheetIndex != -1 && workSheetIndex != i)
                continue;
            // Only dialogues are split by language; null for the languages means no restriction.
            if (retrievingDialogues)
                DialogueWriter.Fetch(doc, doc.worksheets[i], dialogueLanguages);
            else
                SectionWriter.Fetch(doc, doc.worksheets[i]);
        }
    }

    public static void RetrievePublicSheetData(DocTemplate doc, WorksheetTemplate worksheet, bool drawProgressBar) =>
        SectionWriter.Fetch(doc, worksheet);

    public static T? GetValue<T>(string docName, Cell cell, string worksheet) => GetValue<T>(docName, cell.row, cell.col, worksheet);

    /// <summary>
    /// A missing cell and one that can't be converted look alike here: both can give the default of
    /// T. IsValueOfType tells whether the conversion works.
    /// </summary>
    public static T? GetValue<T>(string docName, int row, int col, string worksheet) =>
        Convert<T>(Text(docName, row, col, worksheet), out _);

    public static bool IsValueOfType<T>(string docName, int row, int col, string worksheet)
    {
        // The value is dropped, only the success of the conversion counts. A missing cell is
        // tested as empty text, which fits string but not int.
        Convert<T>(Text(docName, row, col, worksheet), out var fits);
        return fits;
    }

    /// <summary>The values from the start of the range to the first empty cell.</summary>
    public static List<T?> GetList<T>(string docName, CellRange range, string worksheet, List<int>? indexesOut = null)
    {
        var list = new List<T?>();
        var (row, col, inLine) = (range.StartCell.row, range.StartCell.col, 0);
        while (Text(docName, row, col, worksheet) is { Length: > 0 } text)
        {
            list.Add(Convert<T>(text, out _));
            // The row is noted, whatever the direction, so that GetDictionary can find the value
            // belonging to each key.
            indexesOut?.Add(row);
            if (range.direction == RangeDirection.Row)
                col++;
            else
                row++;
            // The counter only advances when line breaks are used. A Row range from B2 with
            // LineLength 3 reads B2, C2 and D2, then goes on at B3.
            if (!range.useLinebreak || ++inLine < range.LineLength)
                continue;
            // Start the next line at the range's first column, or at its first row for a Column
            // range.
            inLine = 0;
            (row, col) = range.direction == RangeDirection.Row ? (row + 1, range.StartCell.col) : (range.StartCell.row, col + 1);
        }
        return list;
    }

    public static T?[] GetArray<T>(string docName, CellRange range, string worksheet) => [.. GetList<T>(docName, range, worksheet)];

    /// <summary>
    /// Reads one cell per index, as a row number for Column ranges and a column number otherwise.
    /// Unlike GetList it doesn't stop at an empty cell, so the result keeps the length and order of
    /// the indexes.
    /// </summary>
    public static List<T?> GetListWithIndexes<T>(List<int> indexes, string docName, CellRange range, string worksheet) =>
        indexes.ConvertAll(i =>
        {
            var text =
                range.direction == RangeDirection.Column
                    ? Text(docName, i, range.StartCell.col, worksheet)
                    : Text(docName, range.StartCell.row, i, worksheet);
            // The word null in a cell counts as an empty cell.
            return Convert<T>(text == "null" ? "" : text, out _);
        });

    public static Dictionary<K, V?> GetDictionary<K, V>(string docName, CellDictionaryRange range, string worksheet)
        where K : notnull
    {
        // GetList fills this in step with the keys, one row for each key.
        var rows = new List<int>();
        var keys = GetList<K>(docName, range.cellRange, worksheet, rows);
        var start = range.cellRange.StartCell;
        // Only the start and direction matter for the values, since the indexes already say which
        // cells to read. Keys in A2 to A4 of a Column range with columnShift 1 take their values
        // from B2 to B4.
        var shifted = new CellRange
        {
            StartCell = new Cell(start.row + range.rowShift, start.col + range.columnShift),
            direction = range.cellRange.direction,
        };
        var values = GetListWithIndexes<V>(rows.ConvertAll(r => r + range.rowShift), docName, shifted, worksheet);
        var map = new Dictionary<K, V?>();
        // Keys and values share their positions. For a repeated key the first value stays and the
        // later one is only logged.
        for (var i = 0; i < keys.Count; i++)
            if (!map.TryAdd(keys[i]!, values[i]))
                Log.Info("it already exists on " + keys[i]);
        return map;
    }

    /// <summary>
    /// Without a match the default tuple is returned, whose cell is null. The walk is lazy and
    /// stops reading at the first match.
    /// </summary>
    public static Cell? FindCellByContent(string docName, string content, string worksheet) =>
        Walk(docName, worksheet).FirstOrDefault(c => c.text == content).cell;

    public static Cell? FindCellByContent(string docName, string column, string content, string worksheet) =>
        FindCellsByContent(docName, column, content, worksheet).FirstOrDefault();

    public static Cell? FindCellByContent(string docName, int row, string content, string worksheet) =>
        FindCellsByContent(docName, row, content, worksheet).FirstOrDefault();

    public static List<Cell> FindCellsByContent(string docName, string content, string worksheet) =>
        [.. Walk(docName, worksheet).Where(c => c.text == content).Select(c => c.cell)];

    /// <summary>
    /// Searches down from row 1 of the column given by its letters, as far as the first empty cell.
    /// </summary>
    public static List<Cell> FindCellsByContent(string docName, string column, string content, string worksheet) =>
        [.. Line(docName, worksheet, 1, new Cell(column).col, 1, 0).Where(c => c.text == content).Select(c => c.cell)];

    public static List<Cell> FindCellsByContent(string docName, int row, string content, string worksheet) =>
        [.. Line(docName, worksheet, row, 1, 0, 1).Where(c => c.text == content).Select(c => c.cell)];

    /// <summary>All cells, row by row. A row ends at its first empty cell, and the walk ends at the first empty row.</summary>
    private static IEnumerable<(Cell cell, string text)> Walk(string docName, string worksheet)
    {
        for (var row = 1; Text(docName, row, 1, worksheet).Length > 0; row++)
            foreach (var found in Line(docName, worksheet, row, 1, 0, 1))
                yield return found;
    }

    /// <summary>
    /// Steps by down and right after each cell; callers pass 1 and 0 for a column, 0 and 1 for a
    /// row. Both being 0 would repeat a filled cell forever.
    /// </summary>
    private static IEnumerable<(Cell cell, string text)> Line(string docName, string worksheet, int row, int col, int down, int right)
    {
        for (; Text(docName, row, col, worksheet) is { Length: > 0 } text; row += down, col += right)
            yield return (new Cell(row, col), text);
    }

    private static string Text(string docName, int row, int col, string worksheet)
    {
        if (Settings.Instance.GetDocByName(docName) is not { } doc || !Reader.sheets.TryGetValue(docName, out var cells))
            return "";
        // Text that is a number is taken as the worksheet's id before any name is tried.
        // GetWorksheetId gives 0 for a name it doesn't find.
        var id = int.TryParse(worksheet, CultureInfo.InvariantCulture, out var number) ? number : doc.GetWorksheetId(worksheet);
        return cells.Get(id, row, col) ?? "";
    }

    private static T? Convert<T>(string text, out bool fits)
    {
        try
        {
            fits = true;
            // The invariant culture makes a cell such as "1.5" read the same whatever the system's
            // language.
            return (T?)TypeDescriptor.GetConverter(typeof(T)).ConvertFromInvariantString(text);
        }
        catch (Exception e) when (e is ArgumentException or FormatException or NotSupportedException)
        {
            // Undoes the true set before the attempt. Other kinds of exception pass on to the
            // caller.
            fits = false;
            return default;
        }
    }
}
