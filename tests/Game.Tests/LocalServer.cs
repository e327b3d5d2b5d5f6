using System.Net;
using System.Net.Sockets;

namespace Zomvara.Game.Tests;

/// <summary>A web server on this computer. Each has a port of its own, because several processes share the tests.</summary>
public static class LocalServer
{
    private const int Attempts = 20;

    /// <summary>Starts a server. The result is its address, with a slash at the end.</summary>
    public static string Start(out HttpListener server)
    {
        for (var attempt = 1; ; attempt++)
        {
            var address = $"http://127.0.0.1:{FreePort()}/";
            server = new HttpListener { Prefixes = { address } };
            try
            {
                server.Start();
                return address;
            }
            // Another process may have taken the port meanwhile.
            catch (HttpListenerException) when (attempt < Attempts) { }
        }
    }

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
