using System.Text;
using Zomvara.Ink;

namespace Zomvara.Content;

/// <summary>
/// Compiles the dialogues: content/dialogue/NAME.ink is the English story, content/dialogue/LANGUAGE/NAME.ink the same story in another
/// language. A long story includes its parts from a folder of its name: content/dialogue/NAME/PART.ink.
/// </summary>
public static class DialogueSteps
{
    private const string Folder = "dialogue/";
    private const string Output = "Dialogues/Auto/";

    /// <summary>The declarations of all functions that the game gives to stories. Stories in level files get them as text.</summary>
    private const string Functions = "ZVFunctions";

    public static IEnumerable<Step> List(Source source)
    {
        foreach (var file in source.In(Folder, ".ink"))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            if (source.Has(FolderOf(file).TrimEnd('/') + ".ink"))
                continue;
            var parts = file[Folder.Length..].Split('/');
            var language = parts.Length > 1 ? parts[0] : "English";
            yield return name == Functions
                ? new Step(
                    "dialogue functions",
                    [file],
                    typeof(DialogueSteps),
                    output =>
                    {
                        // The text is written as it is, but an error in it would break every story in a level file.
                        Compile(source, file);
                        output.Write($"{Output}{name}.txt", source.Bytes(file));
                    }
                )
                : new Step(
                    $"dialogue {name} {language}",
                    [file, .. source.In(file[..^4] + "/", ".ink").Union(IncludedBeside(source, file))],
                    typeof(DialogueSteps),
                    output => output.Write($"{Output}{name}_{language}.json", Compile(source, file))
                );
        }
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

    private static byte[] Compile(Source source, string file)
    {
        var messages = new List<InkMessage>();
        var story = Compiler.Compile(
            source.Text(file),
            messages.Add,
            file,
            name => source.Has(FolderOf(file) + name) ? source.Text(FolderOf(file) + name) : null
        );
        if (messages.Find(static m => m.Severity == InkSeverity.Error) is { Text.Length: > 0 } error)
            throw new ContentError(error.File == "" || error.File == file ? file : FolderOf(file) + error.File, error.Line, error.Text);
        return Encoding.UTF8.GetBytes(story!.ToJson());
    }

    private static string FolderOf(string file) => file[..(file.LastIndexOf('/') + 1)];
}
