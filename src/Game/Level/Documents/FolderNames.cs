namespace Zomvara;

/// <summary>
/// What lies in the folders of levels, to find names in another case. A folder can have tens of thousands of files, and a level can name as
/// many that don't exist, so a folder is only listed again when something was added to it or removed.
/// </summary>
internal static class FolderNames
{
    /// <summary>When more folders are known, all are forgotten.</summary>
    private const int MaxFolders = 1000;

    private sealed record Listing(DateTime written, Dictionary<string, string> paths);

    private static readonly Dictionary<string, Listing> known = [];

    internal static void ResetStatics()
    {
        lock (known)
            known.Clear();
    }

    /// <summary>The paths of a folder's entries, by their names in any case. Of several names that differ only in that, the first one counts.</summary>
    public static IReadOnlyDictionary<string, string> Of(string folder)
    {
        var written = SafeFile.WrittenAt(folder);
        // The library reads levels on other threads.
        lock (known)
        {
            if (known.TryGetValue(folder, out var listing) && listing.written == written)
                return listing.paths;
            var paths = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
            foreach (var path in Directory.EnumerateFileSystemEntries(folder).Order(StringComparer.Ordinal))
                paths.TryAdd(Path.GetFileName(path), path);
            if (known.Count >= MaxFolders)
                known.Clear();
            known[folder] = new Listing(written, paths);
            return paths;
        }
    }
}
