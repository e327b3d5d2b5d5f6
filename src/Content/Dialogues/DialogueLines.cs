using System.Text.RegularExpressions;

namespace Zomvara.Content;

/// <summary>
/// What everybody says, in another language: content/dialogue/LANGUAGE.txt has a line "English line = German line" for each. A line that it
/// lacks is said in English.
/// </summary>
public sealed partial class DialogueLines
{
    private const string Separator = " = ";

    private readonly record struct Line(int Number, string Text);

    private readonly string file;
    private readonly Dictionary<string, Line> lines = new(StringComparer.Ordinal);

    public DialogueLines(Source source, string file)
    {
        this.file = file;
        var number = 0;
        foreach (var line in source.Lines(file))
        {
            number++;
            if (string.IsNullOrWhiteSpace(line) || line.StartsWith('#'))
                continue;
            if (line.Split(Separator, 2, StringSplitOptions.TrimEntries) is not [var english, var own] || own == "")
                throw new ContentError(file, number, "a line is \"English line = line in this language\"");
            if (!Places(english).SequenceEqual(Places(own)))
                throw new ContentError(file, number, $"the line needs {string.Join(' ', Places(english))}");
            if (!lines.TryAdd(english, new Line(number, own)))
                throw new ContentError(file, number, $"\"{english}\" stands here twice");
        }
    }

    public string Language => Path.GetFileNameWithoutExtension(file);

    /// <summary>The texts that players read in the source of a story: what is said, told, or offered as an answer.</summary>
    public static IEnumerable<(int Number, string Text)> ReadIn(string story) =>
        story
            .Split('\n')
            .Select(static (line, i) => (Number: i + 1, Shown: Shown().Match(line)))
            .Where(static l => l.Shown.Success)
            .Select(static l => (l.Number, l.Shown.Groups["text"].Value));

    public bool Has(string english) => lines.ContainsKey(english);

    /// <summary>The source of a story with its lines in this language.</summary>
    public string PutInto(string story) =>
        string.Join(
            '\n',
            story
                .Split('\n')
                .Select(line =>
                    Shown().Match(line).Groups["text"] is { Success: true } shown && lines.TryGetValue(shown.Value, out var own)
                        ? line[..shown.Index] + own.Text + line[(shown.Index + shown.Length)..]
                        : line
                )
        );

    /// <summary>The lines of this table that no story has any more.</summary>
    public IEnumerable<ContentError> Unused(IReadOnlySet<string> spoken) =>
        lines
            .Where(line => !spoken.Contains(line.Key))
            .Select(line => new ContentError(file, line.Value.Number, $"nobody says \"{line.Key}\""));

    /// <summary>What the game fills in, and marks that stand for more than looks.</summary>
    private static IEnumerable<string> Places(string text) =>
        PlaceOrMark().Matches(text).Select(static m => m.Value).Order(StringComparer.Ordinal);

    // Before a text stand the dash of an alternative or the mark of an answer, for how many players it is, and who speaks.
    [GeneratedRegex(
        """
            ^\s*(?:[-+*](?!>)\s*)*
            (?!//|~|->|<-|[-=}]|\{.*->|[^:]*:\s*$|DOTHIS\b|(?:EXTERNAL|VAR|CONST|LIST|INCLUDE)\s)
            (?:\[(?![12]P\])(?<text>[^\]]+)\]|(?:\[[12]P\]\s*)?(?:\w+:\s+)?(?<text>\S.*?))\s*(?:->.*)?$
            """,
        RegexOptions.IgnorePatternWhitespace
    )]
    private static partial Regex Shown();

    [GeneratedRegex(@"\{\w+\}|</?\w+|^\[\w+\]")]
    private static partial Regex PlaceOrMark();
}
