/*
 * Tests how texts and dialogue scripts are fetched from sheets, with a local HTTP server at the
 * other end. The constructor starts the server, points a game at it through sheets.address and
 * replaces the game's documents with two small ones. Serve notes each request in asked and replies
 * with the content of answer. A test sets answer, calls ZVString.FetchLocalization and then reads
 * what the game has written to the folder.
 */
using System.Net;
using System.Text;
using Tabulo;
using Xunit;

namespace Zomvara.Game.Tests.Texts;

/// <summary>Fetches texts from a server that the test starts.</summary>
public sealed class FetchTests : IDisposable
{
    private const string Texts = """
        set({"table":{"cols":[{"label":"key"},{"label":"English"}],"rows":[{"c":[{"v":"fetched.text"},{"v":"Fresh"}]}]}});
        """;

    /// <summary>
    /// A dialogue sheet, one row per line. A name between two asterisks becomes a knot, one with
    /// only a leading asterisk a stitch, and SKIP does not reach the script. The Russian column has
    /// no cells.
    /// </summary>
    private const string Dialogue = """
        set({"table":{"cols":[{"label":"English"},{"label":"Russian"}],"rows":[{"c":[{"v":"*constants*"}]},{"c":[{"v":"VAR mood = 1"}]},
        {"c":[{"v":"*Start*"}]},{"c":[{"v":"Hello # there"}]},{"c":[{"v":"SKIP"}]},{"c":[{"v":"*Second"}]},{"c":[{"v":"Bye…"}]}]}});
        """;

    private readonly TestFolder folder = new();
    private readonly Headless game;
    private readonly HttpListener server;
    /// <summary>
    /// One entry per request, in order: the Authorization header, a space and the raw address.
    /// </summary>
    private readonly List<string?> asked = [];
    /// <summary>
    /// While this is null, the server replies with status 500 and an empty body.
    /// </summary>
    private string? answer;

    public FetchTests()
    {
        var address = LocalServer.Start(out server);
        // Not awaited, as it runs beside the test until Dispose closes the server.
        _ = Serve();
        game = folder.Play("--set", "sheets.address=" + address);
        // The game knows its translators' documents.
        Assert.Equal(
            ("ZVLocalization", "Spoiler"),
            (LocalizationConfig.Instance.LocalizationDoc?.name, Settings.Instance.docs[0].GetWorksheetName(8))
        );
        Assert.Contains("LevelSelect", Settings.Instance.GetDocByName("InkLocalization")!.GetWorksheetNames());
        // Known documents make the requests predictable. The key "a b" contains a space so that
        // its escaping shows up in the address as a%20b.
        Settings.Instance.docs.Clear();
        Settings.Instance.AddDoc(
            new DocTemplate
            {
                name = "ZVLocalization",
                key = "a b",
                worksheets = [new() { listName = "Spoiler", listId = 4 }],
            }
        );
        Settings.Instance.AddDoc(
            new DocTemplate
            {
                name = "InkLocalization",
                key = "ink",
                worksheets = [new() { listName = "Ward", listId = 1 }],
            }
        );
    }

    /// <summary>
    /// The game goes first, so that it no longer uses the server or the folder when they go.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        server.Close();
        folder.Dispose();
    }

    [Fact]
    public void AFetchBringsTextsAndAFailureKeepsThem()
    {
        ZVString.FetchLocalization(ZVString.LocalizationSheet.Strings, -1);
        // A request would be noted even though answer is still null, so the empty list proves that
        // none was sent without a password.
        Assert.Empty(asked);
        Persistence.generalPrefs.Set("localizationPassword", "open sesame"); // kept by an earlier run
        answer = Texts.ReplaceLineEndings("");
        ZVString.FetchLocalization(ZVString.LocalizationSheet.Strings, -1);
        // The password travels in the header and not in the address, and gid is the listId of the
        // sheet.
        Assert.Equal(["open sesame /tq?&tq=&key=a%20b&gid=4"], asked);
        Assert.Contains("Fresh", folder.Read("Localization/Spoiler.json"));

        // From here on the server fails, which must leave both the texts and the stamp of the last
        // fetch as they were.
        answer = null;
        var stamp = folder.Read("Localization/LastLocFetch.txt");
        ZVString.FetchLocalization(ZVString.LocalizationSheet.Strings, -1);
        Assert.Contains("Fresh", folder.Read("Localization/Spoiler.json"));
        Assert.Equal(stamp, folder.Read("Localization/LastLocFetch.txt"));
        Assert.DoesNotContain(game.Lines, l => l.Contains("sesame"));
    }

    [Fact]
    public void ASheetBecomesAScript()
    {
        Reader.localizationPassword = "x";
        answer = Dialogue.ReplaceLineEndings("");
        ZVString.FetchLocalization(ZVString.LocalizationSheet.Dialogues, 0);
        var script = folder.Read("Dialogues/diaWard_English.ink").Split('\n');
        // What the script holds before its constants is skipped. The # is escaped because ink
        // would take it for the start of a tag, and the single character … becomes three full
        // stops.
        Assert.Equal(
            ["VAR mood = 1", "", "", "=== Start ===", "Hello \\# there", "", "= Second", "Bye..."],
            script.SkipWhile(l => l != "VAR mood = 1")
        );
        Assert.False(File.Exists(Path.Combine(folder.Path, "Dialogues/diaWard_Russian.ink")));
        // The same answer again gives the same script, which is noticed and not written a second
        // time.
        ZVString.FetchLocalization(ZVString.LocalizationSheet.Dialogues, 0);
        Assert.Contains("Ward_English has the same contents, skipping", game.Lines);
    }

    [Fact]
    public void ALineWithoutATranslationIsSpokenInEnglish()
    {
        Reader.localizationPassword = "x";
        // Only Polish translates the line. The Spanish cell is null and falls back on "Hello", and
        // the note in the column without a label must not end up in either script.
        answer = """
            set({"table":{"cols":[{"label":"English"},{"label":"Polish"},{"label":"Spanish"},{"label":null}],"rows":[{"c":[{"v":"*constants*"}]},
            {"c":[{"v":"*Start*"},null,null,null]},{"c":[{"v":"Hello"},{"v":"Hej"},null,{"v":"a note"}]},{"c":[{"v":"SKIP"},null,null,null]}]}});
            """.ReplaceLineEndings("");
        ZVString.FetchLocalization(ZVString.LocalizationSheet.Dialogues, 0);
        Assert.EndsWith("\n=== Start ===\nHej", folder.Read("Dialogues/diaWard_Polish.ink"));
        Assert.EndsWith("\n=== Start ===\nHello", folder.Read("Dialogues/diaWard_Spanish.ink"));
    }

    /// <summary>
    /// Closing the server makes the pending GetContextAsync throw, so the two exceptions caught
    /// here are the normal end of the loop.
    /// </summary>
    private async Task Serve()
    {
        while (server.IsListening)
        {
            HttpListenerContext call;
            try
            {
                call = await server.GetContextAsync();
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            // Noted before the response is sent, so a finished fetch finds its request in the
            // list.
            asked.Add($"{call.Request.Headers["Authorization"]} {call.Request.RawUrl}");
            call.Response.StatusCode = answer is null ? 500 : 200;
            call.Response.Close(Encoding.UTF8.GetBytes(answer ?? ""), willBlock: false);
        }
    }
}
