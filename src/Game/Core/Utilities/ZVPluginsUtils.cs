using Zomvara.Ink;

namespace Zomvara;

/// <summary>Helpers that several of the game's tools share.</summary>
public static class ZVPluginsUtils
{
    public static string DataPath => Persistence.DataPath;

    /// <summary>
    /// Turns ink source into a story. If it has errors, they go to the log and the result is null. The source goes there too, because the
    /// errors name its lines.
    /// </summary>
    public static Story? CompileInk(string text)
    {
        Log.Info("Compiling ink:\n\n" + text);
        return Compiler.Compile(text, static message => Log.Warning($"Couldn't parse log {message}"));
    }

    /// <summary>True when a request has ended without a usable answer: no connection, an error of the server, or broken data.</summary>
    public static bool AnyErrors(Task<HttpResponseMessage> request) =>
        request.IsCompleted && !(request.IsCompletedSuccessfully && request.Result.IsSuccessStatusCode);
}
