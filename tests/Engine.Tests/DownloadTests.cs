/*
 * Tests Download against a small HTTP server on this machine, which runs on a thread of its own
 * and answers one request per test. The server sends five of ten bytes and then waits for goOn, so
 * a test can look at a download that is surely half done. Tests set goOn to let the file finish,
 * or leave it unset to see what a stopped or silent download leaves behind.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Xunit;

namespace Zomvara.Engine.Tests;

public sealed class DownloadTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("zomvara").FullName;
    /// <summary>
    /// Port 0 lets the system pick a free one, which Address reads back once the server has
    /// started.
    /// </summary>
    private readonly TcpListener server = new(IPAddress.Loopback, 0);
    private readonly ManualResetEventSlim goOn = new();
    private readonly Headless game = Headless.Empty();

    public DownloadTests()
    {
        server.Start();
        _ = Task.Run(Serve);
    }

    public void Dispose()
    {
        // Opened first, so that a server thread still waiting in Serve can leave. Stop then ends
        // an accept that no client came for.
        goOn.Set();
        server.Stop();
        game.Dispose();
        Headless.DeleteFolder(folder);
    }

    /// <summary>A server that sends half of ten bytes at once, and the rest when the test allows it.</summary>
    private void Serve()
    {
        using var client = server.AcceptTcpClient();
        var stream = client.GetStream();
        var request = new byte[1000];
        var asked = Encoding.ASCII.GetString(request, 0, stream.Read(request));
        // The requested name picks the answer, so a test asks for "missing" to get a 404.
        var status = asked.Contains("missing") ? "404 Not Found" : "200 OK";
        stream.Write(Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: 10\r\nContent-Disposition: attachment\r\n\r\n"));
        // An answer to HEAD has no body, though it tells the same length.
        if (asked.StartsWith("HEAD", StringComparison.Ordinal))
            return;
        stream.Write("01234"u8);
        goOn.Wait();
        stream.Write("56789"u8);
    }

    private string Address(string name) => $"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/{name}";

    /// <summary>
    /// The folder "new" does not exist yet, so the download has to make it. Listing it would throw
    /// otherwise.
    /// </summary>
    private string Target => Path.Combine(folder, "new", "level.zip");

    private IEnumerator<Wait> Fetch(List<Download> made)
    {
        // Disposed when the routine ends, and also when it is stopped at the yield.
        using var download = new Download(Address("level"), Target);
        made.Add(download);
        yield return Wait.For(download.answer);
    }

    [Fact]
    public void A_file_arrives_whole_or_not_at_all()
    {
        var made = new List<Download>();
        // The routine has to run up to its first yield within this call, as made[0] is read right
        // after it.
        var routine = new GameObject("Loader").AddComponent<RawImage>().StartRoutine(Fetch(made));
        // No frames run here, so the progress must move without the game. Five of ten bytes are
        // exactly .5.
        Assert.True(SpinWait.SpinUntil(() => made[0].progress == .5f, 10_000));
        Assert.False(File.Exists(Target));
        goOn.Set();
        // The routine needs frames to notice that the answer has come.
        Assert.True(game.Until(() => routine.isDone));
        Assert.Equal("0123456789", File.ReadAllText(Target));
        Assert.Equal(1, made[0].progress);
    }

    [Fact]
    public void What_a_stopped_routine_fetched_leaves_nothing_behind()
    {
        var made = new List<Download>();
        var loader = new GameObject("Loader");
        loader.AddComponent<RawImage>().StartRoutine(Fetch(made));
        Assert.True(SpinWait.SpinUntil(() => made[0].progress == .5f, 10_000));
        // The second half is still held back, so only the stop can end this download.
        loader.Destroy();
        Assert.True(SpinWait.SpinUntil(() => made[0].answer.IsCanceled, 10_000));
        Assert.Empty(Directory.GetFileSystemEntries(Path.GetDirectoryName(Target)!));
    }

    [Fact]
    public void A_download_whose_connection_has_died_ends_by_itself()
    {
        // Five bytes arrive and then nothing, so the patience runs out while the connection is
        // still open.
        using var download = new Download(Address("level"), Target, patienceSeconds: 0.2f);
        Assert.True(SpinWait.SpinUntil(() => download.answer.IsCanceled, 10_000));
        Assert.Empty(Directory.GetFileSystemEntries(Path.GetDirectoryName(Target)!));
    }

    [Theory]
    [InlineData("level", true)]
    [InlineData("missing", false)]
    public void Headers_can_be_asked_for_alone(string name, bool isThere)
    {
        using var download = new Download(Address(name), Target, HttpMethod.Head);
        Assert.Equal(isThere, download.answer.Result.IsSuccessStatusCode);
        Assert.Equal("attachment", download.answer.Result.Content.Headers.ContentDisposition?.DispositionType);
        // A successful HEAD leaves a file at the target too, while a 404 leaves none.
        Assert.Equal(isThere, File.Exists(Target));
    }
}
