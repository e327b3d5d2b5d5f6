using System.Text;

namespace Zomvara.Engine;

public enum LogKind
{
    Info,
    Warning,
    Error,
    Exception,
}

/// <summary>Writes the program's messages to the console, to the log file once it is open, and to listeners.</summary>
public static class Log
{
    private static readonly Lock gate = new();
    private static StreamWriter? file;

    /// <summary>Kind, text and call stack (empty for plain messages). Called on the thread that logs.</summary>
    public static event Action<LogKind, string, string>? Written;

    public static bool ToConsole { get; set; } = true;

    public static void Info(object? message) => Write(message?.ToString() ?? "Null", "", LogKind.Info);

    public static void Warning(object? message) => Write(message?.ToString() ?? "Null", "", LogKind.Warning);

    public static void Error(object? message) => Write(message?.ToString() ?? "Null", "", LogKind.Error);

    /// <summary>Logs an exception that ended one step, routine or callback, with the name of its owner.</summary>
    public static void Exception(Exception e, object? owner = null)
    {
        var who = owner switch
        {
            null => "",
            Component c => $"[{c.GetType().Name} on {c.name}] ",
            string s => $"[{s}] ",
            _ => $"[{owner.GetType().Name}] ",
        };
        Write($"{who}{e.GetType().Name}: {e.Message}", e.StackTrace ?? "", LogKind.Exception);
    }

    /// <summary>Opens the log file. If it can't be written, the game goes on without it.</summary>
    public static void OpenFile(string path)
    {
        CloseFile();
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            var stream = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.ReadWrite);
            lock (gate)
                file = new StreamWriter(stream, new UTF8Encoding(encoderShouldEmitUTF8Identifier: false)) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Warning($"The log file cannot be written: {e.Message}");
        }
    }

    public static void CloseFile()
    {
        lock (gate)
        {
            file?.Dispose();
            file = null;
        }
    }

    internal static void Reset()
    {
        CloseFile();
        Written = null;
        ToConsole = true;
    }

    private static void Write(string text, string stack, LogKind kind, bool tell = true)
    {
        lock (gate)
        {
            try
            {
                if (ToConsole)
                    (kind >= LogKind.Error ? Console.Error : Console.Out).WriteLine(kind == LogKind.Info ? text : $"{kind}: {text}");
                if (ToConsole && kind == LogKind.Exception)
                    Console.Error.WriteLine(stack);
                file?.WriteLine(kind == LogKind.Info ? text : $"{kind}: {text}");
                if (stack.Length > 0)
                    file?.WriteLine(stack);
            }
            catch (IOException)
            { /* a full disk must not end the game */
            }
        }
        if (!tell)
            return;
        try
        {
            Written?.Invoke(kind, text, stack);
        }
        catch (Exception e)
        {
            Write($"[Log] {e.GetType().Name}: {e.Message}", e.StackTrace ?? "", LogKind.Exception, tell: false);
        }
    }
}
