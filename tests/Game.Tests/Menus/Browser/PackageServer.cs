using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Zomvara.Game.Tests.Menus;

/// <summary>
/// A web server on this computer that can also answer wrongly. What it says to a path is given byte by byte; to paths that begin with "silent"
/// it says nothing.
/// </summary>
public sealed class PackageServer : IDisposable
{
    private readonly TcpListener server = new(IPAddress.Loopback, 0);
    private readonly Dictionary<string, (string Head, byte[] Body, bool Waits)> pages = [];
    private readonly ManualResetEventSlim end = new();

    public PackageServer()
    {
        server.Start();
        _ = Task.Run(Serve);
    }

    /// <param name="length">What the answer says about its length. Null tells the truth.</param>
    /// <param name="waits">The server sends only the first half, and keeps the connection open.</param>
    public string Add(string path, byte[] body, string headers = "", string status = "200 OK", long? length = null, bool waits = false)
    {
        pages["/" + path] = (
            $"HTTP/1.1 {status}\r\nContent-Length: {length ?? body.Length}\r\nConnection: close\r\n{headers}\r\n",
            body,
            waits
        );
        return Address(path);
    }

    public string Address(string path) => $"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/{path}";

    public void Dispose()
    {
        end.Set();
        server.Stop();
    }

    private async Task Serve()
    {
        while (true)
        {
            var client = await server.AcceptTcpClientAsync();
            _ = Task.Run(() => Answer(client));
        }
    }

    private void Answer(TcpClient client)
    {
        using (client)
        {
            var stream = client.GetStream();
            using var reader = new StreamReader(stream, Encoding.ASCII, leaveOpen: true);
            var asked = reader.ReadLine()!.Split(' ');
            while (!string.IsNullOrEmpty(reader.ReadLine()))
                ;
            if (!pages.TryGetValue(asked[1], out var page))
                page = ("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n", [], false);
            if (asked[1].StartsWith("/silent", StringComparison.Ordinal))
                end.Wait();
            stream.Write(Encoding.UTF8.GetBytes(page.Head));
            if (asked[0] == "HEAD")
                return;
            stream.Write(page.Waits ? page.Body.AsSpan(0, page.Body.Length / 2) : page.Body);
            if (page.Waits)
                end.Wait();
        }
    }
}
