/*
 * Fetches a worksheet through Reader and writes it as the JSON file that LocalizationClient reads.
 * The cells are kept in Reader.sheets under the document's name, and Texts turns them into one
 * list of languages for each token. The list name must match a LangSection, since the client looks
 * for the file under that name.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tabulo;

/// <summary>Turns a worksheet into a section of texts.</summary>
internal static class SectionWriter
{
    private static readonly JsonSerializerOptions indented = new()
    {
        WriteIndented = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>Downloads the worksheet, then replaces the old copy and its timestamp. A failed download changes nothing.</summary>
    public static void Fetch(DocTemplate doc, WorksheetTemplate worksheet)
    {
        if (!Reader.sheets.TryGetValue(doc.name, out var cells))
            Reader.sheets[doc.name] = cells = new SpreadsheetData();
        if (!Reader.LoadSheetData(cells, worksheet.listId, doc, drawProgressBar: false, loadingDialogues: false))
            return;
        var folder = Reader.externalLocalizationDataPath;
        // Drops any folders in the list name, so the file lands directly in the target folder.
        var name = Path.GetFileName(worksheet.listName);
        // The stamp comes last and only after a successful write, so that it never makes an old
        // copy look new.
        if (
            SafeFile.TryWrite(
                Path.Combine(folder, name + ".json"),
                JsonSerializer.SerializeToUtf8Bytes(Texts(cells, worksheet.listId), indented)
            )
        )
            SafeFile.TryWrite(Path.Combine(folder, Reader.LastLocFetchFilename), Encoding.UTF8.GetBytes(Reader.GetTimestamp()));
    }

    internal static Dictionary<string, List<string>> Texts(SpreadsheetData cells, int worksheetId)
    {
        var texts = new Dictionary<string, List<string>>();
        // Rows and columns each end at the first absent cell, while an EmptyCell does not end
        // them. Column 2 becomes index 0, which is LangCode.English. A repeated token keeps its
        // last row.
        for (var row = 1; cells.Get(worksheetId, row, 1) is { } token; row++)
        {
            if (token == Reader.EmptyCell)
                continue;
            var languages = new List<string>();
            for (var col = 2; cells.Get(worksheetId, row, col) is { } text; col++)
                languages.Add(text);
            texts[token.Trim()] = languages;
        }
        return texts;
    }
}
