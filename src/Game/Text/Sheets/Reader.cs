/*
 * Downloads worksheets into SpreadsheetData and compares the timestamps that decide between
 * fetched and built-in texts. LoadSheetData checks the password and the address, Download waits
 * for the answer, and FillSpreadsheetWithData takes the JSON out of it and stores the cells by row
 * and column. The folders and the password are shared static state that must be set before a
 * fetch. Failures of the request or the parsing are reported as null or false, most with a
 * warning, so callers must check the result.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tabulo;

/// <summary>
/// Reads worksheets through the translators' proxy. A tool for developers, which blocks the game until the answer arrives.
/// </summary>
public static partial class Reader
{
    /// <summary>Stands for an empty cell.</summary>
    public const string EmptyCell = "ZVNull";

    public const string LastLocFetchFilename = "LastLocFetch.txt";
    public const string LastInkFetchFilename = "LastInkFetch.txt";
    /// <summary>
    /// Stamps go down to the minute, so two made within the same minute count as equal and neither
    /// is more recent.
    /// </summary>
    public const string DateFormat = "yyyy/MM/dd, (HH:mm)";

    /// <summary>
    /// Covers the whole request, including the reading of its body.
    /// </summary>
    private const int TimeoutMilliseconds = 20_000;

    private const int PollMilliseconds = 100;

    /// <summary>
    /// A fixed culture, so that a stamp is written and read alike whatever the system's language
    /// is.
    /// </summary>
    public static readonly CultureInfo DateCulture = CultureInfo.GetCultureInfo("en-US");

    /// <summary>The cells that were fetched in this run, by document.</summary>
    public static readonly Dictionary<string, SpreadsheetData> sheets = [];

    public static string externalDialoguesDataPath = "";

    public static string externalLocalizationDataPath = "";

    /// <summary>The password, which is sent only in the header of requests.</summary>
    public static string localizationPassword = "";

    public static bool escapePressed => Input.GetKey(Key.Escape) || Input.GetKeyDown(Key.Escape);

    internal static void ResetStatics()
    {
        sheets.Clear();
        externalDialoguesDataPath = externalLocalizationDataPath = localizationPassword = "";
    }

    /// <summary>
    /// The line break ends the stamp, because the reading side looks at the first line only.
    /// </summary>
    public static string GetTimestamp() => DateTime.UtcNow.ToString(DateFormat, DateCulture) + "\n";

    /// <summary>Compares two timestamps. One that can't be read is never more recent.</summary>
    public static bool IsTimestampMoreRecent(string timestamp, string timestampToCompareAgainst) =>
        GetDateTimeOfLocalizationText(timestamp) is { } a && GetDateTimeOfLocalizationText(timestampToCompareAgainst) is { } b && a > b;

    /// <summary>Fetches the cells of one worksheet. The old cells stay until the new ones have arrived.</summary>
    public static bool LoadSheetData(
        SpreadsheetData spreadsheetData,
        int worksheetId,
        DocTemplate doc,
        bool drawProgressBar,
        bool loadingDialogues
    )
    {
        if (localizationPassword.Length == 0)
        {
            Log.Warning("Localization password is empty!");
            return false;
        }
        var host = Settings.Instance.address;
        // The password travels in a header, so the scheme must be https. Plain http passes only
        // for a loopback address, such as a proxy on the same machine.
        if (
            !Uri.TryCreate($"{host}/tq?&tq=&key={Uri.EscapeDataString(doc.key)}&gid={worksheetId}", UriKind.Absolute, out var address)
            || address.Scheme != Uri.UriSchemeHttps && !address.IsLoopback
        )
        {
            Log.Warning("The address of the text sheets is missing or would not be encrypted; see the preference \"sheets.address\"");
            return false;
        }
        if (Download(address) is not { } body)
            return false;
        return FillSpreadsheetWithData(spreadsheetData, worksheetId, body, includeFirstRow: true);
    }

    /// <summary>Reads the answer, a function call with the table as its argument. Returns false if there is no table.</summary>
    internal static bool FillSpreadsheetWithData(SpreadsheetData spreadsheet, int worksheetId, string body, bool includeFirstRow)
    {
        // Typographic apostrophes become plain ones, both as characters and as JSON escapes. This
        // happens before parsing, so it also covers keys and column labels.
        body = body.Replace('\u2019', '\'').Replace("\\u2019", "'");
        if (Argument().Match(body) is not { Success: true } match)
            return false;
        try
        {
            using var document = JsonDocument.Parse(match.Groups[1].Value);
            if (
                document.RootElement.ValueKind != JsonValueKind.Object
                || !document.RootElement.TryGetProperty("table", out var table)
                || table.ValueKind != JsonValueKind.Object
            )
                return false;
            // The old cells go only once the answer has proved to hold a table. Without the
            // removal, rows beyond the end of a shorter new sheet would remain.
            spreadsheet.worksheets.Remove(worksheetId);
            if (includeFirstRow && table.TryGetProperty("cols", out var columns))
            {
                // Column labels fill row 0 and the data starts at row 1. Columns count from 1, and
                // a label that is missing or no string becomes EmptyCell.
                var col = 0;
                foreach (var column in columns.EnumerateArray())
                    spreadsheet.SetData(
                        worksheetId,
                        0,
                        ++col,
                        Member(column, "label") is { ValueKind: JsonValueKind.String } label ? label.GetString()! : EmptyCell
                    );
            }
            var row = 0;
            foreach (var entry in table.GetProperty("rows").EnumerateArray())
            {
                // Entries without cells are counted too, so a row keeps its position in the
                // answer.
                row++;
                if (Member(entry, "c") is { ValueKind: JsonValueKind.Array } cells)
                    FillRow(spreadsheet, worksheetId, row, cells);
            }
            return true;
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            Log.Warning($"The answer of the text sheets cannot be read: {e.Message}");
            return false;
        }
    }

    /// <summary>
    /// A missing or unreadable file gives an empty text, which as a stamp is never newer and as a
    /// section fails to parse, so the built-in copy is used.
    /// </summary>
    internal static string ReadOrEmpty(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllText(path) : "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} cannot be read: {e.Message}");
            return "";
        }
    }

    /// <summary>
    /// Stores each cell, even in a skipped row, so that columns and rows stay in place. With
    /// "//note" in column 1, all cells of the row become EmptyCell. With the cells "play", "Play"
    /// and null, column 3 is passed on as EmptyCell, and SetData then puts the English "Play"
    /// there.
    /// </summary>
    private static void FillRow(SpreadsheetData spreadsheet, int worksheetId, int row, JsonElement cells)
    {
        var skipped = false;
        var col = 0;
        foreach (var cell in cells.EnumerateArray())
        {
            col++;
            var text = Member(cell, "v") is { ValueKind: JsonValueKind.String } value ? value.GetString()! : null;
            // A row without a key, or with a comment in its place, holds no text.
            if (col == 1 && (string.IsNullOrEmpty(text) || text.StartsWith("//", StringComparison.Ordinal)))
                skipped = true;
            // A number is no text either, but its cell is kept: languages are found by their column.
            spreadsheet.SetData(worksheetId, row, col, skipped ? EmptyCell : text ?? EmptyCell);
        }
    }

    /// <summary>
    /// Cells and entries can be JSON null, on which TryGetProperty would throw, so the kind is
    /// checked first.
    /// </summary>
    private static JsonElement? Member(JsonElement element, string name) =>
        element.ValueKind == JsonValueKind.Object && element.TryGetProperty(name, out var member) ? member : null;

    private static string? Download(Uri address)
    {
        try
        {
            // Redirects are not followed, so the request stays with the checked address. A
            // redirect answer then fails in EnsureSuccessStatusCode.
            using var client = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            // Added without validation, because the password need not have the form of an
            // Authorization header.
            request.Headers.TryAddWithoutValidation("Authorization", localizationPassword);
            using var giveUp = new CancellationTokenSource(TimeoutMilliseconds);
            var answer = Task.Run(async () =>
            {
                using var response = await client.SendAsync(request, giveUp.Token);
                response.EnsureSuccessStatusCode();
                return await response.Content.ReadAsStringAsync(giveUp.Token);
            });
            while (!answer.IsCompleted)
            {
                Thread.Sleep(PollMilliseconds);
                if (!escapePressed)
                    continue;
                giveUp.Cancel();
                Log.Error("Escaped!!!! Omg");
                return null;
            }
            // GetResult throws the task's own exception, not an AggregateException, so the catch
            // blocks below match. A timeout ends in the first of them and returns null without a
            // warning.
            return answer.GetAwaiter().GetResult();
        }
        catch (OperationCanceledException)
        {
            return null;
        }
        catch (HttpRequestException e)
        {
            Log.Warning("[GoogleDataAPI] " + e.Message);
            return null;
        }
    }

    /// <summary>
    /// Takes the first line, without leading slashes and outer blanks. Text in another format gives
    /// null, which IsTimestampMoreRecent treats as not newer.
    /// </summary>
    private static DateTime? GetDateTimeOfLocalizationText(string text)
    {
        var end = text.IndexOf('\n');
        if (end > 0)
            text = text[..end];
        return DateTime.TryParseExact(text.TrimStart('/').Trim(), DateFormat, DateCulture, DateTimeStyles.None, out var time) ? time : null;
    }

    /// <summary>
    /// Greedy, so it runs from the first bracket to the last one on the line: f({"a":"(b)"}); gives
    /// {"a":"(b)"}. Brackets within the texts do no harm.
    /// </summary>
    [GeneratedRegex(@"\((.+)\)", RegexOptions.IgnoreCase)]
    private static partial Regex Argument();
}
