using System.Text.RegularExpressions;

namespace Zomvara.Content;

/// <summary>One line of a sound or song text, without its comment.</summary>
public readonly record struct SourceLine(string File, int Number, string Text)
{
    public bool IsIndented => Text[0] is ' ' or '\t';
    public string[] Words => Text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    public ContentError Error(string message) => new(File, Number, message);
}

/// <summary>Reads the texts that describe instruments, songs and effects: "#" and a blank start a comment.</summary>
public static partial class SoundSource
{
    /// <param name="path">Names the text in messages.</param>
    public static IEnumerable<SourceLine> Lines(string path, IEnumerable<string> text)
    {
        var number = 0;
        foreach (var raw in text)
        {
            number++;
            var comment = Comment().Match(raw);
            var line = (comment.Success ? raw[..comment.Index] : raw).TrimEnd();
            if (line.Length > 0)
                yield return new SourceLine(path, number, line);
        }
    }

    [GeneratedRegex(@"(^|\s)#(\s|$)")]
    private static partial Regex Comment();
}
