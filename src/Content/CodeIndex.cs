using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Zomvara.Content;

/// <summary>
/// The builder carries its own source text. From a class it follows every name of another class, so a change in the code of the
/// synthesiser leaves all pictures alone. A word that only looks like a class makes it follow too much, never too little.
/// </summary>
public sealed partial class CodeIndex
{
    private sealed record CodeFile(string Name, string Hash, HashSet<string> Words);

    private readonly Dictionary<string, List<CodeFile>> declaring = [];
    private readonly Dictionary<Type, string> hashes = [];

    public CodeIndex()
    {
        var assembly = Assembly.GetExecutingAssembly();
        foreach (var name in assembly.GetManifestResourceNames().Order(StringComparer.Ordinal))
        {
            using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
            var text = Comment().Replace(reader.ReadToEnd(), "");
            var file = new CodeFile(name.Replace('\\', '/'), HashText(text), [.. Word().Matches(text).Select(m => m.Value)]);
            foreach (Match type in Declaration().Matches(text))
            {
                if (!declaring.TryGetValue(type.Groups["name"].Value, out var files))
                    declaring.Add(type.Groups["name"].Value, files = []);
                files.Add(file);
            }
        }
    }

    /// <summary>Changes with any code that a class can reach.</summary>
    public string HashOf(Type type)
    {
        if (!hashes.TryGetValue(type, out var hash))
            hashes.Add(type, hash = HashText(string.Concat(Reach(type).Select(f => $"{f.Name} {f.Hash}\n"))));
        return hash;
    }

    /// <summary>The names of the source files that a class can reach.</summary>
    public IEnumerable<string> FilesOf(Type type) => Reach(type).Select(f => f.Name);

    public static string HashText(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)), 0, 16);

    private IEnumerable<CodeFile> Reach(Type type)
    {
        var reached = new HashSet<CodeFile>();
        var names = new Queue<string>([type.Name]);
        while (names.TryDequeue(out var name))
            foreach (var file in declaring.GetValueOrDefault(name, []))
                if (reached.Add(file))
                    foreach (var word in file.Words.Where(declaring.ContainsKey))
                        names.Enqueue(word);
        return reached.OrderBy(f => f.Name, StringComparer.Ordinal);
    }

    [GeneratedRegex(@"^\s*//.*$", RegexOptions.Multiline)]
    private static partial Regex Comment();

    [GeneratedRegex(@"\b[A-Z]\w+")]
    private static partial Regex Word();

    /// <summary>Types that stand at the margin; those inside them come with their file.</summary>
    [GeneratedRegex(
        @"^(?:public|internal) [\w ]*?\b(?:class|interface|enum|struct|record(?: struct| class)?) (?<name>\w+)",
        RegexOptions.Multiline
    )]
    private static partial Regex Declaration();
}
