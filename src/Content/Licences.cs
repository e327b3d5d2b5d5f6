using System.Text;
using System.Text.RegularExpressions;

namespace Zomvara.Content;

/// <summary>
/// "licences FILES.txt TEXTS OUT.txt": writes the licences of all libraries that a build to give away contains. They come from the packages;
/// the folder TEXTS has those that a package lacks. A library without a text stops the build.
/// </summary>
public static partial class Licences
{
    private const string Introduction =
        "Zomvara contains the work of others, with their permission. These are their names, libraries and terms.";

    private sealed record Package(string Name, string Folder, string[] Libraries);

    /// <param name="listPath">Names the library files, one a line. Those that lie in no package are our own.</param>
    public static int Run(string listPath, string textFolder, string outPath)
    {
        var packages = File.ReadAllLines(listPath)
            .Select(file => (File: file, Description: DescriptionOf(file)))
            .Where(l => l.Description is not null)
            .GroupBy(l => l.Description!, l => Path.GetFileName(l.File))
            .Select(p => new Package(NameIn(p.Key), Path.GetDirectoryName(p.Key)!, [.. p.Distinct().Order(StringComparer.Ordinal)]))
            .OrderBy(p => p.Name, StringComparer.Ordinal)
            .ToArray();
        var texts = packages.ToDictionary(p => p, p => TextsOf(p, textFolder));
        foreach (var package in packages.Where(p => texts[p].Length == 0))
            Console.Error.WriteLine($"{textFolder}: error CONTENT: there is no licence text for {package.Name}; add {package.Name}.txt");
        if (texts.Values.Any(t => t.Length == 0))
            return 1;

        var book = new StringBuilder(Introduction).Append("\n\n");
        foreach (var package in packages)
            book.Append($"{package.Name}: {string.Join(", ", package.Libraries)}\n");
        // Packages of one maker often share a text.
        foreach (var text in texts.SelectMany(t => t.Value, (t, text) => (t.Key.Name, Text: text)).GroupBy(t => t.Text, t => t.Name))
            book.Append($"\n\n{new string('=', 80)}\n{string.Join(", ", text)}\n{new string('=', 80)}\n\n{text.Key}\n");
        File.WriteAllText(outPath, book.ToString());
        return 0;
    }

    /// <summary>The file that describes the package from which a library comes, or null.</summary>
    private static string? DescriptionOf(string library)
    {
        for (var folder = Path.GetDirectoryName(library); folder is not null; folder = Path.GetDirectoryName(folder))
            if (Directory.Exists(folder) && Directory.EnumerateFiles(folder, "*.nuspec").FirstOrDefault() is { } description)
                return description;
        return null;
    }

    private static string NameIn(string description) => Id().Match(File.ReadAllText(description)).Groups["name"].Value;

    /// <summary>The licence, and the notices of what is compiled into the libraries.</summary>
    private static string[] TextsOf(Package package, string textFolder)
    {
        var files = Directory.EnumerateFiles(package.Folder).Order(StringComparer.Ordinal).ToList();
        var licences = files.FindAll(f => Path.GetFileName(f).StartsWith("LICENSE", StringComparison.OrdinalIgnoreCase));
        // "Silk.NET.txt" serves Silk.NET.Core too.
        for (var name = package.Name; licences.Count == 0 && name.Length > 0; name = name[..Math.Max(0, name.LastIndexOf('.'))])
            if (Path.Combine(textFolder, name + ".txt") is var own && File.Exists(own))
                licences.Add(own);
        if (licences.Count == 0)
            return [];
        var notices = files.Where(f => Path.GetFileName(f).StartsWith("THIRD-PARTY", StringComparison.OrdinalIgnoreCase));
        return [.. licences.Concat(notices).Select(f => File.ReadAllText(f).ReplaceLineEndings("\n").Trim())];
    }

    [GeneratedRegex("<id>(?<name>[^<]+)</id>")]
    private static partial Regex Id();
}
