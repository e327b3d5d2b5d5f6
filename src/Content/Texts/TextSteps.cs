/*
 * Lists the build steps for texts and tables, which do their work only when a step's Make runs.
 * One step covers all the texts, since each output table joins an English section with its
 * translations; Make reads the English first and checks each translation against it. Tables are
 * copied byte for byte, one step each, so a change in one leaves the others as they are. Faults in
 * a text end its step with a ContentError that names file and line.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Zomvara.Content;

/// <summary>
/// Texts and tables. content/texts/SECTION.txt holds the English texts, "key = text" a line; content/texts/LANGUAGE/SECTION.txt the same
/// keys in another language. What a language lacks is filled with English.
/// </summary>
public static partial class TextSteps
{
    private const string Folder = "texts/";
    private const string DataFolder = "data/";
    private const string Output = "Localization/Auto/";

    private static readonly JsonSerializerOptions indented = new()
    {
        WriteIndented = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    private readonly record struct Line(int Number, string Text);

    public static IEnumerable<Step> List(Source source)
    {
        // Takes in the language folders too, so a changed translation also makes the step again.
        var texts = source.In(Folder, ".txt");
        if (texts.Length > 0)
            yield return new Step("texts", texts, typeof(TextSteps), output => Make(source, output));
        foreach (var table in source.In(DataFolder, ".json").Concat(source.In(DataFolder, ".txt")))
            yield return new Step(
                "table " + table,
                [table],
                typeof(TextSteps),
                output => output.Write(table[DataFolder.Length..], source.Bytes(table))
            );
    }

    private static void Make(Source source, StepOutput output)
    {
        var whereFirst = new Dictionary<string, string>();
        // One slash means the file lies directly in texts/, so it is English; "texts/de/x.txt" has
        // two and is read through its section.
        foreach (var file in source.In(Folder, ".txt").Where(f => f.Count(c => c == '/') == 1))
        {
            var name = Path.GetFileName(file);
            if (name == "LastLocFetch.txt")
            {
                output.Write(Output + name, source.Bytes(file));
                continue;
            }
            var english = Read(source, file);
            // Keys must be unique across all sections, not just within one file.
            foreach (var (key, line) in english)
                if (!whereFirst.TryAdd(key, file))
                    throw new ContentError(file, line.Number, $"\"{key}\" stands in {whereFirst[key]} too");
            // The first language is skipped because English fills column 0; the rest keep the
            // order of GameLanguage.All, so a language's index there is its index in each row.
            var columns = GameLanguage
                .All.Skip(1)
                .Select(language => ReadTranslation(source, $"{Folder}{language.name}/{name}", english))
                .ToArray();
            var rows = english.ToDictionary(
                e => e.Key,
                e => (string[])[e.Value.Text, .. columns.Select(c => c.TryGetValue(e.Key, out var own) ? own.Text : e.Value.Text)]
            );
            output.Write(Output + Path.ChangeExtension(name, ".json"), JsonSerializer.SerializeToUtf8Bytes(rows, indented));
        }
    }

    /// <summary>A translation may lack keys, but has none of its own, and names the same things in brackets.</summary>
    private static Dictionary<string, Line> ReadTranslation(Source source, string file, Dictionary<string, Line> english)
    {
        if (!source.Has(file))
            return [];
        var texts = Read(source, file);
        foreach (var (key, line) in texts)
        {
            if (!english.TryGetValue(key, out var original))
                throw new ContentError(file, line.Number, $"\"{key}\" has no English text");
            // Places are sorted, so a translation may reorder them, but each must occur equally
            // often: "[a] [a]" doesn't match "[a]".
            if (!Places(line.Text).SequenceEqual(Places(original.Text)))
                throw new ContentError(file, line.Number, $"\"{key}\" needs {string.Join(' ', Places(original.Text))}");
        }
        return texts;
    }

    private static IEnumerable<string> Places(string text) => Bracketed().Matches(text).Select(m => m.Value).Order(StringComparer.Ordinal);

    private static Dictionary<string, Line> Read(Source source, string file)
    {
        var texts = new Dictionary<string, Line>();
        var number = 0;
        foreach (var line in source.Lines(file))
        {
            // Skipped lines count too, so that errors give the line's number in the file.
            number++;
            if (string.IsNullOrWhiteSpace(line) || line.StartsWith('#'))
                continue;
            // Only the first "=" splits: "a = b = c" gives key "a" and text "b = c". "a =" gives
            // an empty text, which in a translation isn't replaced by English.
            if (line.Split('=', 2, StringSplitOptions.TrimEntries) is not [var key, var text])
                throw new ContentError(file, number, "a line is \"key = text\"");
            // Quotes keep spaces at the ends, which the split would otherwise trim.
            if (text.Length >= 2 && text[0] == '"' && text[^1] == '"')
                text = text[1..^1];
            if (!texts.TryAdd(key, new Line(number, text.Replace("\\n", "\n"))))
                throw new ContentError(file, number, $"\"{key}\" stands here twice");
        }
        return texts;
    }

    [GeneratedRegex(@"\[\w+\]")]
    private static partial Regex Bracketed();
}
