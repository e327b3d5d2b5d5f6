using System.Text;

namespace Zomvara.Engine;

/// <summary>The GLSL files, which travel inside the program. A line <c>#include NAME</c> stands for another file.</summary>
internal static class ShaderSource
{
    public static string Read(string name, string stage)
    {
        var text = new StringBuilder();
        Append(text, stage, []);
        Append(text, name, []);
        return text.ToString();
    }

    private static void Append(StringBuilder text, string name, HashSet<string> above)
    {
        if (!above.Add(name)) throw new FormatException($"{name}.glsl includes itself");
        using var stream = typeof(ShaderSource).Assembly.GetManifestResourceStream($"{name}.glsl")
            ?? throw new FileNotFoundException($"there is no file {name}.glsl");
        using var reader = new StreamReader(stream);
        // Messages of the compiler then count lines as the file does.
        text.Append("#line 1\n");
        for (var number = 1; reader.ReadLine() is { } line; number++)
        {
            if (!line.StartsWith("#include "))
            {
                text.Append(line).Append('\n');
                continue;
            }
            Append(text, line[9..].Trim(), above);
            text.Append("#line ").Append(number + 1).Append('\n');
        }
        above.Remove(name);
    }
}
