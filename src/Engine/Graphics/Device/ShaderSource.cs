using System.Text;

namespace Zomvara.Engine;

/// <summary>
/// Reads the GLSL files, which are embedded in the program. A line <c>#include NAME</c> inserts another file. <c>#switch _Name</c> compiles
/// another version of the file, with <c>WITH_Name</c> defined, for materials whose value of that name is not 0.
/// </summary>
internal static class ShaderSource
{
    private const string Switch = "#switch ";
    private const string Include = "#include ";

    public static string Read(string name, string stage)
    {
        var text = new StringBuilder();
        Append(text, stage, []);
        Append(text, name, []);
        return text.ToString();
    }

    public static string[] Switches(string name)
    {
        using var stream = Open(name);
        if (stream is null)
            return [];
        using var reader = new StreamReader(stream);
        return [.. reader.ReadToEnd().Split('\n').Where(l => l.StartsWith(Switch)).Select(l => l[Switch.Length..].Trim())];
    }

    private static Stream? Open(string name) => typeof(ShaderSource).Assembly.GetManifestResourceStream($"{name}.glsl");

    private static void Append(StringBuilder text, string name, HashSet<string> above)
    {
        if (!above.Add(name))
            throw new FormatException($"{name}.glsl includes itself");
        using var stream = Open(name) ?? throw new FileNotFoundException($"there is no file {name}.glsl");
        using var reader = new StreamReader(stream);
        // The compiler's messages then have the line numbers of the file.
        text.Append("#line 1\n");
        for (var number = 1; reader.ReadLine() is { } line; number++)
        {
            if (!line.StartsWith(Include))
            {
                text.Append(line.StartsWith(Switch) ? "" : line).Append('\n');
                continue;
            }
            Append(text, line[Include.Length..].Trim(), above);
            text.Append("#line ").Append(number + 1).Append('\n');
        }
        above.Remove(name);
    }
}
