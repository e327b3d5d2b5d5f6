namespace Zomvara.Engine;

public enum LogKind { Info, Warning, Error }

/// <summary>What happened, for players who report a fault and for tests. Listeners hear every line.</summary>
public static class Log
{
    public static event Action<LogKind, string>? Written;

    public static void Info(string message) => Write(LogKind.Info, message);
    public static void Warning(string message) => Write(LogKind.Warning, message);
    public static void Error(string message) => Write(LogKind.Error, message);

    private static void Write(LogKind kind, string message)
    {
        (kind == LogKind.Info ? Console.Out : Console.Error).WriteLine(message);
        Written?.Invoke(kind, message);
    }
}
