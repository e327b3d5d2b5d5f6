/*
 * Runs the game against a local HTTP server, to see how it reads the list of artists and the fan
 * art and what it does with broken answers. A test puts bytes into the shared table of pages, a
 * background task serves them, and Wait() plays the game until the answer has arrived. The server
 * has to listen before the game starts, because its address goes into the game's settings.
 */
using System.Net;
using System.Text;
using Xunit;

namespace Zomvara.Game.Tests.Core;

/// <summary>The artists and the canvas, from a small server on this computer.</summary>
public sealed class WebServicesTests : IDisposable
{
    private readonly string address;
    private readonly HttpListener server;
    /// <summary>
    /// Keyed by the path with its leading slash. A path that is missing here is answered with 404.
    /// </summary>
    private readonly Dictionary<string, byte[]> pages = [];
    private Headless game = null!;

    public WebServicesTests()
    {
        address = LocalServer.Start(out server);
        _ = Task.Run(Serve);
        Start();
    }

    /// <summary>
    /// The game goes first, so that it does not ask a server that is already closed.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        server.Close();
    }

    private void Start() =>
        game = new(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
            },
            false,
            AudioMode.NotesOnly,
            ["--set", $"artists.address={address}artists", "--set", $"fanart.address={address}fanart"]
        );

    /// <summary>
    /// Runs beside the test and answers one request after the other. Closing the server makes the
    /// pending GetContextAsync throw, which ends the task; nobody awaits it.
    /// </summary>
    private async Task Serve()
    {
        while (server.IsListening)
        {
            var context = await server.GetContextAsync();
            var found = pages.TryGetValue(context.Request.Url!.AbsolutePath, out var body);
            context.Response.StatusCode = found ? 200 : 404;
            context.Response.Close(body ?? [], willBlock: true);
        }
    }

    private void Wait(Func<bool> condition) =>
        Assert.True(
            game.Until(
                () =>
                {
                    // The answer comes in real time, however fast the frames are played, so each
                    // check gives the server a moment.
                    Thread.Sleep(10);
                    return condition();
                },
                60
            )
        );

    [Fact]
    public void The_list_of_artists_is_read_and_a_broken_one_leaves_everybody_pending()
    {
        var services = new GameObject("Services").AddComponent<EditorWebServices>();
        var isDone = false;
        // Even an answer that is no JSON has to call back, or the wait would run out.
        pages["/artists"] = Encoding.UTF8.GetBytes("<html>");
        services.LoadAllArtists(() => isDone = true);
        Wait(() => isDone);
        Assert.Equal(ApprovalLevel.Pending, EditorWebServices.ApprovalOf("Pip"));
        isDone = false;
        // The name has blanks and a line break around it, the evidence is a JSON list inside a
        // string, and one id is a string. Status 4 gives PartiallyAllowed; 7 and null both give
        // Declined.
        pages["/artists"] = Encoding.UTF8.GetBytes(
            """[{"id":1,"name":" Pip\n","evidence_url":"[\"a\",\"b\"]","link_1":null,"status_new":4},{"id":2,"name":"Hen","evidence_url":"","status_new":7},{"id":"3","name":"Cat","evidence_url":"a","status_new":null}]"""
        );
        services.LoadAllArtists(() => isDone = true);
        Wait(() => isDone);
        Assert.Equal(ApprovalLevel.PartiallyAllowed, EditorWebServices.ApprovalOf(" pIP "));
        Assert.Equal(ApprovalLevel.Declined, EditorWebServices.ApprovalOf("hen"));
        Assert.Equal(ApprovalLevel.Declined, EditorWebServices.ApprovalOf("cat"));
        Assert.Equal(["a", "b"], EditorWebServices.artists![0].evidenceURLs);
    }

    [Fact]
    public void The_canvas_shows_the_newest_picture_and_the_kept_one_without_a_network()
    {
        pages["/fanart"] = Encoding.UTF8.GetBytes($$"""{"artist":"Viz","tags":"happy, hen","url":"{{address}}picture"}""");
        // Four bytes for each pixel, 2 wide and 3 high. The width of 2 is what the test recognises
        // the picture by.
        pages["/picture"] = PictureFile.EncodePng(new byte[4 * 2 * 3], 2, 3);
        // The game asks when it starts.
        game.Dispose();
        Start();
        Wait(() => FanArtLoader.art is not null);
        Assert.Equal((2, "Viz"), (FanArtLoader.art!.width, FanArtLoader.artist));
        Assert.Equal(["happy", "hen"], FanArtLoader.tags);

        // The first case is a 404, the others are answers without a usable address. The picture's
        // page is gone as well, so "Viz" can only come from the copy that was kept.
        foreach (var answer in (string?[])[null, "<html>", "[]", "{\"url\":1}"])
        {
            pages.Clear();
            if (answer is not null)
                pages["/fanart"] = Encoding.UTF8.GetBytes(answer);
            // Without this the picture of the last round would end the wait at once.
            FanArtLoader.ResetStatics();
            new GameObject("FanArt").AddComponent<FanArtLoader>();
            Wait(() => FanArtLoader.art is not null);
            Assert.Equal("Viz", FanArtLoader.artist);
        }
    }

    [Fact]
    public void Only_web_addresses_are_asked_and_long_answers_are_refused()
    {
        pages["/long"] = new byte[100];
        // The limit is inclusive: 100 bytes pass a limit of 100 and fail one of 99.
        Assert.Throws<IOException>(() => WebText.Get("file:///etc/hostname", 1000).GetAwaiter().GetResult());
        Assert.Throws<IOException>(() => WebText.Get(address + "long", 99).GetAwaiter().GetResult());
        Assert.Equal(100, WebText.Get(address + "long", 100).GetAwaiter().GetResult().Length);
    }
}
