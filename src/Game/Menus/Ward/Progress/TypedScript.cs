namespace Zomvara;

/// <summary>
/// A text that is typed. One or two lines appear letter by letter. Three or more lines are the pictures of the typing itself, for languages in
/// which letters change while one types; in them "/" breaks the line.
/// </summary>
public sealed class TypedScript
{
    private const float StepSeconds = 0.08f;
    private const int PlainLines = 2;

    private readonly string[]? frames;

    public TypedScript(string text)
    {
        var lines = text.Split('\n');
        if (lines.Length <= PlainLines)
        {
            Last = text;
            Length = text.Length;
            Break = text.IndexOf('\n', StringComparison.Ordinal) + 1;
            return;
        }
        Break = Array.FindIndex(lines, static line => line.Contains('/'));
        frames = Array.ConvertAll(lines, static line => line.Replace('/', '\n'));
        Last = frames[^1];
        Length = frames.Length - 1;
    }

    /// <summary>What stands there in the end.</summary>
    public string Last { get; }

    /// <summary>The last step.</summary>
    public int Length { get; }

    /// <summary>The typing pauses at this step and before it. 0 or less without a second line.</summary>
    public int Break { get; }

    /// <summary>The step after so many seconds. A slow frame never goes past the end.</summary>
    public int ProgressAt(float seconds) => Math.Min((int)(seconds / StepSeconds), Length);

    public string Shown(int progress) => frames?[progress] ?? Last[..progress];
}
