using System.Text;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Finds the files that a level names. Levels come from strangers: a name never leads out of the level's folder.</summary>
public static class LevelFiles
{
    /// <summary>Links can lead to each other without end.</summary>
    private const int MaxLinks = 16;

    public static bool IsAudioFile(string? name) => name is not null && ZVUtils.HasAudioFileExtension(name);

    public static bool IsImageFile(string? name) => name is not null && ZVUtils.HasImageFileExtension(name);

    /// <summary>The full path of a file of the level, or null when the name leads outside or there is no such file.</summary>
    public static string? Find(string levelDirectory, string? name) => Find(levelDirectory, name, File.Exists);

    /// <summary>The full path of a folder inside the level's folder, or null.</summary>
    public static string? FindDirectory(string levelDirectory, string? name) => Find(levelDirectory, name, Directory.Exists);

    /// <summary>Reads a level file. Throws if it is too long to be a level.</summary>
    public static string ReadLevel(string path) => ReadText(path, ZVEditorConstants.DefaultLevelEncoding);

    /// <summary>Reads a text that belongs to a level. Throws if it is longer than any honest one.</summary>
    public static string ReadText(string path, Encoding? encoding = null)
    {
        var file = new FileInfo(path);
        var bytes = file.ResolveLinkTarget(returnFinalTarget: true) is FileInfo target ? target.Length : file.Length;
        // Pipes and devices have no length, and no end either.
        if (bytes == 0)
            return "";
        RefuseTooLong(bytes);
        return ZVFile.ReadAllText(path, encoding);
    }

    /// <summary>Throws if a text of this length couldn't be read.</summary>
    public static void RefuseTooLong(long bytes)
    {
        if (bytes > LevelBudget.MaxTextBytes)
            throw new RefusedFileException(
                ZVString
                    .Get("zvPackageInstaller.tooMuchText")
                    .Replace("[size]", $"{(bytes >> 20) + 1}")
                    .Replace("[most]", $"{LevelBudget.MaxTextBytes >> 20}")
            );
    }

    /// <summary>
    /// The path of this name inside the folder, or null when it leads outside. The file doesn't have to exist. A level that was never saved has no
    /// folder.
    /// </summary>
    public static string? PathInside(string levelDirectory, string? name)
    {
        if (
            levelDirectory == ""
            || string.IsNullOrWhiteSpace(name)
            || name.Contains('\0')
            || name[0] is '/' or '\\'
            || name is [_, ':', ..]
        )
            return null;
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(levelDirectory)) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) && path.Length > root.Length ? path : null;
    }

    public static bool IsInside(string levelDirectory, string path) =>
        PathInside(levelDirectory, Path.GetRelativePath(levelDirectory, path)) is not null;

    private static string? Find(string levelDirectory, string? name, Func<string, bool> exists) =>
        FindName(levelDirectory, name, exists) is { } path && StaysInside(levelDirectory, path) ? path : null;

    private static string? FindName(string levelDirectory, string? name, Func<string, bool> exists)
    {
        if (PathInside(levelDirectory, name) is not { } path)
            return null;
        if (exists(path))
            return path;
        // Levels also come from systems that write "\" between folders and take "Song.ogg" for "song.ogg".
        if (PathInside(levelDirectory, name!.Replace('\\', '/')) is not { } other)
            return null;
        var root = Path.GetFullPath(levelDirectory);
        var found = root;
        foreach (var part in Path.GetRelativePath(root, other).Split(Path.DirectorySeparatorChar))
        {
            var next = Path.Combine(found, part);
            if (!Path.Exists(next) && (!Directory.Exists(found) || !FolderNames.Of(found).TryGetValue(part, out next)))
                return null;
            found = next;
        }
        return exists(found) ? found : null;
    }

    /// <summary>False when a link on the way leads out of the level's folder, and for what is no file or folder: a pipe would never end.</summary>
    private static bool StaysInside(string levelDirectory, string path)
    {
        var root = Path.GetFullPath(levelDirectory);
        for (var links = 0; links < MaxLinks; links++)
        {
            if (!IsInside(root, path))
                return false;
            if (FirstLink(root, path) is not { } link)
                // Pipes and devices have no length. Nothing can be read from an empty file either.
                return Directory.Exists(path) || new FileInfo(path).Length > 0;
            var target = Path.GetFullPath(Path.Combine(Path.GetDirectoryName(link.FullName)!, link.LinkTarget!));
            path = target + path[link.FullName.Length..];
        }
        return false;
    }

    private static FileSystemInfo? FirstLink(string root, string path)
    {
        var at = root;
        foreach (var part in Path.GetRelativePath(root, path).Split(Path.DirectorySeparatorChar))
        {
            at = Path.Combine(at, part);
            FileSystemInfo info = Directory.Exists(at) ? new DirectoryInfo(at) : new FileInfo(at);
            if (info.LinkTarget is not null)
                return info;
        }
        return null;
    }
}
