/*
 * Reads included sources through the given callback and keeps a stack of the names being read,
 * with the main file at the bottom. Each Open that returns a text needs one Close; after null
 * nothing was pushed.
 */
namespace Zomvara.Ink;

/// <summary>Finds the sources that a story includes. None is read while it is being read already.</summary>
internal sealed class Includes(string file, Func<string, string?>? read, Messages messages)
{
    private const int MaxFiles = 1000;

    private readonly Stack<string> open = new([file]);
    /// <summary>
    /// Counts attempts over the whole story, failed ones too, since the stack alone would not limit
    /// files included one after another.
    /// </summary>
    private int count;

    public string? Open(string name, SourceLine line)
    {
        if (open.Contains(name))
            messages.Error(line, $"'{name}' includes itself");
        else if (open.Count > Limits.IncludeDepth || ++count > MaxFiles)
            messages.Error(line, "too many files include each other");
        else if (Read(name, line) is { } source)
        {
            open.Push(name);
            return source;
        }
        return null;
    }

    public void Close() => open.Pop();

    private string? Read(string name, SourceLine line)
    {
        var reason = "";
        try
        {
            if (read?.Invoke(name) is { } source)
                return source;
        }
        catch (Exception e)
        {
            reason = $": {e.Message}";
        }
        messages.Error(line, $"there is no '{name}' to include{reason}");
        return null;
    }
}
