using System.IO.Enumeration;

namespace Zomvara.Engine;

/// <summary>
/// The content of a folder for a file dialog: its folders, then the files of one kind, both sorted by name. Hidden ones are left out.
/// </summary>
internal sealed record FolderContent(string path, FolderContent.Entry[] entries, bool isReadable)
{
    public readonly record struct Entry(string name, bool isFolder);

    /// <summary>Reads a folder. Without a kind, only folders are listed. A folder that can't be read is logged and empty.</summary>
    public static FolderContent Read(string path, FileKind? kind)
    {
        try
        {
            var found = new FileSystemEnumerable<Entry>(
                path,
                static (ref e) => new Entry(e.FileName.ToString(), e.IsDirectory),
                new EnumerationOptions { IgnoreInaccessible = false }
            )
            {
                ShouldIncludePredicate = (ref e) => e.IsDirectory || kind is { } wanted && FileDialog.Fits(e.FileName, wanted),
            };
            var entries = found.ToArray();
            Array.Sort(
                entries,
                static (a, b) => a.isFolder != b.isFolder ? b.isFolder.CompareTo(a.isFolder) : PlainLetters.Compare(a.name, b.name)
            );
            return new FolderContent(path, entries, isReadable: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            Log.Warning($"The folder {path} cannot be read: {e.Message}");
            return new FolderContent(path, [], isReadable: false);
        }
    }

    /// <summary>This folder, or the nearest existing one above it.</summary>
    public static string Nearest(string? path)
    {
        for (var at = path; !string.IsNullOrEmpty(at); at = Path.GetDirectoryName(at))
            if (Directory.Exists(at))
                return Path.GetFullPath(at);
        return Home;
    }

    public static string Home =>
        Environment.GetFolderPath(Environment.SpecialFolder.UserProfile) is { Length: > 0 } home ? home : Path.GetFullPath("/");
}
