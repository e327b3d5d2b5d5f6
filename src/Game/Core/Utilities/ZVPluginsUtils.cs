namespace Zomvara;

/// <summary>What several tools ask of the game.</summary>
public static class ZVPluginsUtils
{
    public static string DataPath => Persistence.DataPath;

    /// <summary>A request that is done and brought no good answer: no connection, an error of the server, or broken data.</summary>
    public static bool AnyErrors(Task<HttpResponseMessage> request) =>
        request.IsCompleted && !(request.IsCompletedSuccessfully && request.Result.IsSuccessStatusCode);
}
