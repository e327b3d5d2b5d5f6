using System.Text;
using Zomvara.Ink;

namespace Zomvara.Content;

/// <summary>
/// Compiles the dialogues: content/dialogue/NAME.ink is the English story. Each table of lines, content/dialogue/LANGUAGE.txt, makes the
/// same story in its language. A long story includes its parts from a folder of its name: content/dialogue/NAME/PART.ink.
/// </summary>
public static class DialogueSteps
{
    private const string Folder = "dialogue/";
    private const string Output = "Dialogues/Auto/";
    private const string English = "English";

    /// <summary>The declarations of all functions that the game gives to stories. Stories in level files get them as text.</summary>
    private const string Functions = Folder + "ZVFunctions.ink";

    public static IEnumerable<Step> List(Source source)
    {
        var tables = source.In(Folder, ".txt");
        var stories = source.In(Folder, ".ink");
        if (source.Has(Functions))
            yield return new Step(
                "dialogue functions",
                [Functions],
                typeof(DialogueSteps),
                output =>
                {
                    // The text is written as it is, but an error in it would break every story in a level file.
                    Compile(source, Functions, null);
                    output.Write($"{Output}{Path.ChangeExtension(Path.GetFileName(Functions), ".txt")}", source.Bytes(Functions));
                }
            );
        foreach (var file in stories.Where(file => file != Functions && !source.Has(FolderOf(file).TrimEnd('/') + ".ink")))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            string[] inputs = [file, .. source.In(file[..^4] + "/", ".ink").Union(IncludedBeside(source, file))];
            foreach (var table in (string?[])[null, .. tables])
            {
                var language = table is null ? English : Path.GetFileNameWithoutExtension(table);
                yield return new Step(
                    $"dialogue {name} {language}",
                    table is null ? inputs : [.. inputs, table],
                    typeof(DialogueSteps),
                    output =>
                        output.Write(
                            $"{Output}{name}_{language}.json",
                            Compile(source, file, table is null ? null : new DialogueLines(source, table))
                        )
                );
            }
        }
        if (tables.Length > 0)
            yield return new Step("dialogue tables", [.. stories, .. tables], typeof(DialogueSteps), _ => Compare(source, stories, tables));
    }

    /// <summary>Names the lines that some languages lack, and those of a table that nobody says any more.</summary>
    private static void Compare(Source source, string[] stories, string[] tables)
    {
        DialogueLines[] languages = [.. tables.Select(table => new DialogueLines(source, table))];
        var spoken = new HashSet<string>(StringComparer.Ordinal);
        foreach (var story in stories)
        foreach (var (number, speaker, text) in DialogueLines.ReadIn(source.Text(story)))
        {
            string[] lacking = [.. languages.Where(language => !language.Has(speaker, text)).Select(static language => language.Language)];
            spoken.Add(text);
            if (spoken.Add(DialogueLines.KeyOf(speaker, text)) && lacking.Length > 0)
                Builder.Warn(source, new ContentError(story, number, $"not yet in {string.Join(", ", lacking)}: \"{text}\""));
        }
        foreach (var line in languages.SelectMany(language => language.Unused(spoken)))
            Builder.Warn(source, line);
    }

    /// <summary>Several stories can include one that stands beside them.</summary>
    private static IEnumerable<string> IncludedBeside(Source source, string file)
    {
        const string include = "INCLUDE ";
        return source
            .Text(file)
            .Split('\n')
            .Where(static line => line.StartsWith(include, StringComparison.Ordinal))
            .Select(line => FolderOf(file) + line[include.Length..].Trim())
            .Where(source.Has);
    }

    private static byte[] Compile(Source source, string file, DialogueLines? lines)
    {
        string Read(string path) => lines?.PutInto(source.Text(path)) ?? source.Text(path);
        var messages = new List<InkMessage>();
        var story = Compiler.Compile(
            Read(file),
            messages.Add,
            file,
            name => source.Has(FolderOf(file) + name) ? Read(FolderOf(file) + name) : null
        );
        if (messages.Find(static m => m.Severity == InkSeverity.Error) is { Text.Length: > 0 } error)
            throw new ContentError(error.File == "" || error.File == file ? file : FolderOf(file) + error.File, error.Line, error.Text);
        return Encoding.UTF8.GetBytes(story!.ToJson());
    }

    private static string FolderOf(string file) => file[..(file.LastIndexOf('/') + 1)];
}
