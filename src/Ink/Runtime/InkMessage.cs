namespace Zomvara.Ink;

public enum InkSeverity
{
    /// <summary>A note that the writer left in the story for later.</summary>
    Note,
    Warning,
    Error,
}

/// <summary>What compiler or story have to say. The line is 0 where none is known.</summary>
public readonly record struct InkMessage(InkSeverity Severity, string Text, string File = "", int Line = 0)
{
    public override string ToString()
    {
        var place = Line > 0 ? $"{File}:{Line}: ".TrimStart(':') : "";
        return $"{place}{Text}";
    }
}
