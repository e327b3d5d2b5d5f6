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
    /// <param name="before">Declarations that the source needs. Its lines are counted without them.</param>
    public static Story? CompileInk(string text, string before = "")
    {
        Log.Info("Compiling ink:\n\n" + text);
        var linesBefore = before.Count(static letter => letter == '\n');
        return Compiler.Compile(
            before + text,
            message => Log.Warning($"Couldn't parse log {message with { Line = Math.Max(0, message.Line - linesBefore) }}")
        );
    }

    /// <summary>True when a request has ended without a usable answer: no connection, an error of the server, or broken data.</summary>
    public static bool AnyErrors(Task<HttpResponseMessage> request) =>
        request.IsCompleted && !(request.IsCompletedSuccessfully && request.Result.IsSuccessStatusCode);
}
