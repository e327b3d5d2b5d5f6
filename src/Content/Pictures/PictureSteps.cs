namespace Zomvara.Content;

/// <summary>Everything drawn: type, the interface, people, the row and the places.</summary>
public static class PictureSteps
{
    private static readonly string[] Code = ["Pictures"];

    public static IEnumerable<Step> List(Source source)
    {
        yield return CopyAll(source, "fonts/", "Fonts/");
    }

    /// <summary>A folder whose files are ready as they are.</summary>
    private static Step CopyAll(Source source, string from, string to)
    {
        var files = source.In(from).Where(p => !p.EndsWith(".md", StringComparison.Ordinal)).ToArray();
        return new Step(to, files, Code, output =>
        {
            foreach (var path in files) output.Write(to + path[from.Length..], source.Bytes(path));
        });
    }
}
