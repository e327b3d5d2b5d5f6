using System.Text.RegularExpressions;

namespace Zomvara.Content;

/// <summary>
/// What everybody says, in another language: content/dialogue/LANGUAGE.txt has a line "English line = German line" for each. Where two
/// people say the same in English only, "Speaker: English line = German line" is for one of them. A line that it lacks is said in English.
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
    public static IEnumerable<(int Number, string Speaker, string Text)> ReadIn(string story) =>
        story
            .Split('\n')
            .Select(static (line, i) => (Number: i + 1, Shown: Shown().Match(line)))
            .Where(static l => l.Shown.Success)
            .Select(static l => (l.Number, l.Shown.Groups["speaker"].Value, l.Shown.Groups["text"].Value));

    /// <summary>The key for what only this person says so.</summary>
    public static string KeyOf(string speaker, string english) => $"{speaker}: {english}";

    public bool Has(string speaker, string english) => Find(speaker, english) is not null;

    /// <summary>The source of a story with its lines in this language.</summary>
    public string PutInto(string story) =>
        string.Join(
            '\n',
            story
                .Split('\n')
                .Select(line =>
                {
                    var shown = Shown().Match(line).Groups;
                    var text = shown["text"];
                    return text.Success && Find(shown["speaker"].Value, text.Value) is { } own
                        ? line[..text.Index] + own + line[(text.Index + text.Length)..]
                        : line;
                })
        );

    /// <summary>The lines of this table that no story has any more.</summary>
    public IEnumerable<ContentError> Unused(IReadOnlySet<string> spoken) =>
        lines
            .Where(line => !spoken.Contains(line.Key))
            .Select(line => new ContentError(file, line.Value.Number, $"nobody says \"{line.Key}\""));

    private string? Find(string speaker, string english) =>
        lines.TryGetValue(KeyOf(speaker, english), out var own) || lines.TryGetValue(english, out own) ? own.Text : null;

    /// <summary>What the game fills in, and marks that stand for more than looks.</summary>
    private static IEnumerable<string> Places(string text) =>
        PlaceOrMark().Matches(text).Select(static m => m.Value).Order(StringComparer.Ordinal);

    // Before a text stand the dash of an alternative or the mark of an answer, for how many players it is, and who speaks.
    [GeneratedRegex(
        """
            ^\s*(?:[-+*](?!>)\s*)*
            (?!//|~|->|<-|[-=}]|\{.*->|[^:]*:\s*$|DOTHIS\b|(?:EXTERNAL|VAR|CONST|LIST|INCLUDE)\s)
            (?:\[(?![12]P\])(?<text>[^\]]+)\]|(?:\[[12]P\]\s*)?(?:(?<speaker>[^\W_]+)\w*:\s+)?(?<text>\S.*?))\s*(?:->.*)?$
            """,
        RegexOptions.IgnorePatternWhitespace
    )]
    private static partial Regex Shown();

    [GeneratedRegex(@"\{\w+\}|</?\w+|^\[\w+\]")]
    private static partial Regex PlaceOrMark();
}
