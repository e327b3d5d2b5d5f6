namespace Zomvara;

/// <summary>Helpers that several of the game's tools share.</summary>
public static class ZVPluginsUtils
{
    public static string DataPath => Persistence.DataPath;

    /// <summary>True when a request has ended without a usable answer: no connection, an error of the server, or broken data.</summary>
    public static bool AnyErrors(Task<HttpResponseMessage> request) =>
        request.IsCompleted && !(request.IsCompletedSuccessfully && request.Result.IsSuccessStatusCode);
}
