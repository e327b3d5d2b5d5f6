namespace Zomvara;

/// <summary>The pictures, sounds and other files that a level needs beside its own. They can come along into another folder.</summary>
internal sealed class LevelCompanions
{
    private readonly string folder;
    private readonly List<string> names;

    /// <summary>Nobody misses these if they aren't there.</summary>
    private readonly List<string> optional = [];

    public bool any => names.Count > 0;

    /// <param name="path">The level's file.</param>
    /// <param name="text">What is in the editor. The file can be older.</param>
    public LevelCompanions(string path, string text)
    {
        folder = Path.GetDirectoryName(path)!;
        var level = ZVLevelData.ReadAside(text, onlyActiveEvents: false);
        // A level can name millions of files that aren't there, and each is looked for.
        names = [.. LevelFileList.GetFilesForLevel(path, optional, level).Skip(1).Take(ZipUtils.MaxEntries)];
        foreach (var name in (string?[])[level.settings.previewSongName, level.settings.syringeIconName])
            LevelFileList.CheckFile(names, name);
        // The level for two players can have pictures and sounds of its own.
        if (level.settings.separate2PLevelFilename is { Length: > 0 } second)
            names.AddRange(FilesOfLevelForTwo(second).Except(names).ToArray());
    }

    /// <summary>Copies the files, except for those that the other folder has already. Returns the names of those that are missing.</summary>
    public List<string> CopyTo(string otherFolder)
    {
        var missing = new List<string>();
        var harmless = optional.ToHashSet();
        foreach (var name in names)
            if (LevelFiles.Find(folder, name) is { } source && LevelFiles.PathInside(otherFolder, name) is { } target)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                if (!File.Exists(target))
                    SafeFile.Copy(source, target);
            }
            else if (!harmless.Contains(name))
                missing.Add(name);
        return missing;
    }

    private string[] FilesOfLevelForTwo(string name)
    {
        try
        {
            if (LevelFiles.Find(folder, name) is { } path)
                return LevelFileList.GetFilesForLevel(
                    path,
                    optional,
                    ZVLevelData.ReadAside(LevelFiles.ReadLevel(path), onlyActiveEvents: false)
                );
        }
        catch (Exception e) when (EditorFiles.IsExpected(e))
        {
            Log.Warning($"{name}: {e.Message}");
        }
        return [name];
    }
}
