/*
 * Loads a worksheet and writes one Ink file for each language column that the game and the caller
 * accept. Fetch picks the columns, Script builds the text of one column, and Write stores it
 * unless only the time stamp would change. Cells come from the shared Reader.sheets, where Fetch
 * adds an entry for the document if there is none, so API can read the same cells afterwards.
 */
using System.Text;
using Zomvara;

namespace Tabulo;

/// <summary>Turns a worksheet into a dialogue script for each language. Row 0 names the languages, and column 1 is the original.</summary>
internal static class DialogueWriter
{
    /// <summary>
    /// In column 1, marks the row after which the constants begin; rows above it don't reach the
    /// script.
    /// </summary>
    private const string ConstantsRow = "*constants*";
    private const string SkippedRow = "SKIP";

    public static void Fetch(DocTemplate doc, WorksheetTemplate worksheet, SystemLanguage[]? languages)
    {
        if (!Reader.sheets.TryGetValue(doc.name, out var cells))
            Reader.sheets[doc.name] = cells = new SpreadsheetData(englishCol: 1);
        // Without loaded cells, existing files and the fetch stamp stay as they are.
        if (!Reader.LoadSheetData(cells, worksheet.listId, doc, drawProgressBar: false, loadingDialogues: true))
            return;
        var folder = Reader.externalDialoguesDataPath;
        for (var col = 1; cells.Get(worksheet.listId, 0, col) is { } label && label != Reader.EmptyCell; col++)
        {
            // TryParse also accepts numbers and surrounding spaces, so the label must equal the
            // name it was parsed to.
            if (!Enum.TryParse(label, ignoreCase: false, out SystemLanguage language) || language.ToString() != label)
                continue;
            // With null for the languages the comparison isn't true, so no column is skipped here.
            if (languages?.Contains(language) == false)
                continue;
            if (!Localization.AvailableLanguages.Contains(language) && !Localization.AlphaOnlyLanguages.Contains(language))
                continue;
            var script = Script(cells, worksheet.listId, col, Resources.LoadText("Dialogues/Auto/ZVFunctions") ?? "");
            // GetFileName drops folders from the worksheet's name: "Act/Intro" in English gives
            // diaIntro_English.ink.
            Write(Path.Combine(folder, $"dia{Path.GetFileName(worksheet.listName)}_{label}.ink"), $"{worksheet.listName}_{label}", script);
        }
        SafeFile.TryWrite(Path.Combine(folder, Reader.LastInkFetchFilename), Encoding.UTF8.GetBytes(Reader.GetTimestamp()));
    }

    internal static string Script(SpreadsheetData cells, int sheet, int col, string functions)
    {
        var script = new StringBuilder(functions).Append('\n');
        var row = 0;
        // Stops at the marker or at the end of column 1. Without a marker the script holds just
        // the functions.
        while (cells.Get(sheet, row, 1) is { } text && text != ConstantsRow)
            row++;
        if (cells.Get(sheet, row, 1) == ConstantsRow)
        {
            // Constants last until the next row whose first column starts with an asterisk. That
            // row isn't consumed, because it opens the dialogue.
            for (row++; cells.Get(sheet, row, 1) is { } first && !first.StartsWith('*'); row++)
                if (TextAt(row) is { Length: > 0 } constant && !constant.Contains(Reader.EmptyCell))
                    script.Append('\n').Append(constant);
            script.Append('\n');
            // The dialogue ends at the first missing cell of this language's own column. The skip
            // word is also looked for there, before any fallback to the original.
            for (; cells.Get(sheet, row, col) is { } cell; row++)
                if (cell != SkippedRow)
                    script.Append('\n').Append(Line(TextAt(row)));
        }
        // Ink reads a bare # as the start of a tag, so it is escaped, in the functions as well.
        // Uniform line ends let Write compare texts.
        return script.ToString().Replace("#", "\\#").Replace("\r\n", "\n");

        // An untranslated cell falls back to the original in column 1. The original itself keeps
        // its empty mark, which Line turns into an empty line.
        string TextAt(int at) =>
            cells.Get(sheet, at, col) is { } own && (own != Reader.EmptyCell || col == 1) ? own : cells.Get(sheet, at, 1) ?? "";
    }

    /// <summary>"*name*" begins a knot, "*name" a stitch.</summary>
    private static string Line(string text)
    {
        text = text.Replace("…", "...");
        if (text == Reader.EmptyCell)
            return "";
        if (!text.StartsWith('*'))
            return text;
        // "*intro*" becomes "=== intro ===" and "*door" becomes "= door", each after an empty
        // line.
        var name = text.Replace("*", "");
        return text.EndsWith('*') ? $"\n=== {name} ===" : $"\n= {name}";
    }

    private static void Write(string path, string name, string script)
    {
        // Line ends are evened out first, or a file saved with Windows ones would never match the
        // script.
        var old = Reader.ReadOrEmpty(path).Replace("\r\n", "\n");
        var firstLine = old.IndexOf('\n');
        // The stamp's own line break leaves an empty line between it and the script.
        if (firstLine >= 0 && firstLine + 2 <= old.Length && old[(firstLine + 2)..] == script)
            Log.Info(name + " has the same contents, skipping");
        else
        {
            Log.Info($"previousInkText \n{old} inkText \n{script}");
            if (!SafeFile.TryWrite(path, Encoding.UTF8.GetBytes($"// {Reader.GetTimestamp()}\n{script}")))
                return;
        }
        // Recorded for unchanged files too, but not after a failed write.
        API.lastWrittenInkFilePath = path.Replace('\\', '/');
    }
}
