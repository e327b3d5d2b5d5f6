using System.Diagnostics;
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
    /// <summary>Then the file ends. A message in every frame would otherwise fill the disk in a long session.</summary>
    private const long MaxFileBytes = 16L << 20;

    /// <summary>Further lines of a message stand below its first one.</summary>
    private const string NextLine = "\n    ";

    private static readonly Lock gate = new();
    private static StreamWriter? file;

    /// <summary>A line that comes again within this time is only counted.</summary>
    private static readonly TimeSpan repeatSpan = TimeSpan.FromSeconds(10);
    private const int MaxRecentLines = 256;

    /// <summary>The latest lines: when they were written, and how often they have come again since.</summary>
    private static readonly Dictionary<(LogKind Kind, string Text), (long Written, int Repeats)> recent = [];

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
        var trace = e.StackTrace ?? "";
        for (var cause = e.InnerException; cause is not null; cause = cause.InnerException)
            trace += $"\nbecause of {cause.GetType().Name}: {cause.Message}\n{cause.StackTrace}";
        Write($"{who}{e.GetType().Name}: {e.Message}", trace, LogKind.Exception);
    }

    /// <summary>
    /// Opens the log file. If it can't be written, the game goes on without it. The last file stays as "NAME-before": after a crash, players
    /// often start the game again before they look for its log.
    /// </summary>
    public static void OpenFile(string path)
    {
        CloseFile();
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (File.Exists(path))
                File.Move(path, Path.ChangeExtension(path, null) + "-before" + Path.GetExtension(path), overwrite: true);
            // Another start of the game may rename the file while this one writes it.
            var stream = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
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
            TellRepeats();
            try
            {
                file?.Dispose();
            }
            catch (IOException)
            { /* what a full disk didn't take is lost */
            }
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
            if (recent.TryGetValue((kind, text), out var known) && Stopwatch.GetElapsedTime(known.Written) < repeatSpan)
            {
                recent[(kind, text)] = known with { Repeats = known.Repeats + 1 };
            }
            else
            {
                if (recent.Count >= MaxRecentLines)
                    TellRepeats();
                recent[(kind, text)] = (Stopwatch.GetTimestamp(), 0);
                var times = known.Repeats > 0 ? $" ({known.Repeats} more times before)" : "";
                WriteLine((kind == LogKind.Info ? text : $"{kind}: {text}") + times, stack, kind);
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

    private static void TellRepeats()
    {
        foreach (var ((kind, text), (_, repeats)) in recent)
            if (repeats > 0)
                WriteLine($"({repeats} more times: {text})", "", kind);
        recent.Clear();
    }

    /// <summary>
    /// Makes a message safe for terminals and files. Texts of strangers can be in it: control characters would command the terminal, and a
    /// line break would begin a line that looks like one of the game's own.
    /// </summary>
    private static string Plain(string message)
    {
        if (!message.Any(char.IsControl))
            return message;
        var plain = new StringBuilder(message.Length);
        foreach (var c in message.ReplaceLineEndings("\n"))
            if (c == '\n')
                plain.Append(NextLine);
            else if (char.IsControl(c) && c != '\t')
                plain.Append($"\\x{(int)c:x2}");
            else
                plain.Append(c);
        return plain.ToString();
    }

    private static void WriteLine(string line, string stack, LogKind kind)
    {
        line = Plain(line);
        try
        {
            if (ToConsole)
                (kind >= LogKind.Error ? Console.Error : Console.Out).WriteLine(line);
            if (ToConsole && kind == LogKind.Exception)
                Console.Error.WriteLine(stack);
        }
        catch (IOException)
        {
            // The terminal was closed.
            ToConsole = false;
        }
        try
        {
            if (file is null || file.BaseStream.Position > MaxFileBytes)
                return;
            file.WriteLine(line);
            if (stack.Length > 0)
                file.WriteLine(stack);
            if (file.BaseStream.Position > MaxFileBytes)
                file.WriteLine("The log is full and ends here.");
        }
        catch (IOException)
        { /* a full disk must not end the game */
        }
    }
}
