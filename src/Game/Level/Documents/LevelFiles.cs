namespace Zomvara;

/// <summary>Finds the files that a level names. Levels come from strangers: a name never leads out of the level's folder.</summary>
public static class LevelFiles
{
    public static bool IsAudioFile(string? name) => name is not null && ZVUtils.HasAudioFileExtension(name);

    public static bool IsImageFile(string? name) => name is not null && ZVUtils.HasImageFileExtension(name);

    /// <summary>The full path of a file of the level, or null when the name leads outside or there is no such file.</summary>
    public static string? Find(string levelDirectory, string? name) => Find(levelDirectory, name, File.Exists);

    /// <summary>The full path of a folder inside the level's folder, or null.</summary>
    public static string? FindDirectory(string levelDirectory, string? name) => Find(levelDirectory, name, Directory.Exists);

    /// <summary>The path of this name inside the folder, or null when it leads outside. The file doesn't have to exist.</summary>
    public static string? PathInside(string levelDirectory, string? name)
    {
        if (string.IsNullOrWhiteSpace(name) || name.Contains('\0') || name[0] is '/' or '\\' || name is [_, ':', ..])
            return null;
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(levelDirectory)) + Path.DirectorySeparatorChar;
        var path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) && path.Length > root.Length ? path : null;
    }

    private static string? Find(string levelDirectory, string? name, Func<string, bool> exists)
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
            if (!Directory.Exists(found))
                return null;
            var next = Directory
                .EnumerateFileSystemEntries(found)
                .Where(entry => string.Equals(Path.GetFileName(entry), part, StringComparison.OrdinalIgnoreCase))
                .Order(StringComparer.Ordinal)
                .FirstOrDefault();
            if (next is null)
                return null;
            found = next;
        }
        return exists(found) ? found : null;
    }
}
