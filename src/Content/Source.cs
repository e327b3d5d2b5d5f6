using System.Security.Cryptography;

namespace Zomvara.Content;

/// <summary>The files of content/, listed once. Paths are relative, with "/".</summary>
public sealed class Source
{
    private readonly Dictionary<string, FileInfo> files = new(StringComparer.Ordinal);

    public Source(string folder)
    {
        Folder = Path.GetFullPath(folder);
        foreach (var file in new DirectoryInfo(Folder).EnumerateFiles("*", SearchOption.AllDirectories))
            files[Path.GetRelativePath(Folder, file.FullName).Replace('\\', '/')] = file;
        Paths = files.Keys.Order(StringComparer.Ordinal).ToArray();
    }

    public string Folder { get; }

    /// <summary>All files in a fixed order.</summary>
    public IReadOnlyList<string> Paths { get; }

    /// <summary>The files below a folder ("people/") whose names end as asked (".txt"), in a fixed order.</summary>
    public string[] In(string folder, string ending = "") =>
        Paths.Where(p => p.StartsWith(folder, StringComparison.Ordinal) && p.EndsWith(ending, StringComparison.Ordinal)).ToArray();

    public bool Has(string path) => files.ContainsKey(path);

    public byte[] Bytes(string path) => File.ReadAllBytes(Full(path));

    public string Text(string path) => File.ReadAllText(Full(path));

    public string[] Lines(string path) => File.ReadAllLines(Full(path));

    /// <summary>The words of each line with its number, from 1; empty lines and those that begin with # are left out.</summary>
    public IEnumerable<(int Line, string[] Words)> Rows(string path) =>
        Lines(path)
            .Select((line, i) => (i + 1, line.Split(' ', StringSplitOptions.RemoveEmptyEntries)))
            .Where(row => row.Item2.Length > 0 && row.Item2[0][0] != '#');

    public string Full(string path) => Path.Combine(Folder, path);

    /// <summary>Length and time of a file: when neither differs, the file is taken as unchanged.</summary>
    public string Stamp(string path) => Stamp(files[path]);

    /// <summary>The file is still the one whose stamp was asked for first.</summary>
    public bool IsUnchanged(string path) => new FileInfo(Full(path)) is { Exists: true } now && Stamp(now) == Stamp(path);

    private static string Stamp(FileInfo file) => $"{file.Length}.{file.LastWriteTimeUtc.Ticks}";

    public string Hash(string path) => Convert.ToHexString(SHA256.HashData(Bytes(path)), 0, 16);
}
