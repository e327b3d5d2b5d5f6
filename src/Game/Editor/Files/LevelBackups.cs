namespace Zomvara;

/// <summary>
/// Writes the changes that the author hasn't saved into a file beside the level, and finds what another run of the editor has left there. That
/// is neither overwritten nor deleted before the author has answered for it.
/// </summary>
public sealed class LevelBackups : IDisposable
{
    private const string TurnName = "backup.lock";
    private const int MillisecondsForTurn = 2000;

    /// <summary>
    /// The files with the changes of this editor. It keeps them open: another editor sees by that that they are no leftovers.
    /// </summary>
    private readonly Dictionary<string, FileStream> own = [];

    /// <summary>The author has chosen the saved level instead of these.</summary>
    private readonly List<LevelBackup> declined = [];

    /// <summary>Replaces the last backup of this editor in the folder, and no other one.</summary>
    /// <param name="folder">Where the backup shall lie.</param>
    /// <param name="level">The level's file. Empty if it has none.</param>
    /// <param name="text">The text of the level.</param>
    /// <param name="saved">What the level's file holds.</param>
    public bool TryWrite(string folder, string level, string text, string saved)
    {
        // When a session ends, all editors write at once, and each needs a name of its own.
        using var turn = FileLock.Take(Path.Combine(Persistence.DataPath, TurnName), MillisecondsForTurn);
        var path = own.Keys.FirstOrDefault(file => Path.GetDirectoryName(file) == folder) ?? LevelBackup.FreeNameIn(folder);
        if (own.Remove(path, out var open))
            open.Dispose();
        var isWritten = SafeFile.TryWrite(path, EditorFiles.BytesOf(LevelBackup.Mark(text, level, saved, folder)));
        // What lies in another folder, from when this one was full, is older now. The author would be asked about it after he has saved.
        if (isWritten)
            DeleteOwn();
        Take(path);
        return isWritten;
    }

    /// <summary>The newest backup that another run has left of this level, or null.</summary>
    public LevelBackup? Find(string level)
    {
        try
        {
            var beside = level == "" ? [] : LevelBackup.FilesIn(Path.GetDirectoryName(level)!);
            return beside
                .Concat(LevelBackup.FilesIn(LevelBackup.FolderOfNewLevels))
                .Where(file => !own.ContainsKey(file) && !declined.Exists(backup => backup.path == file) && !FileLock.IsTaken(file))
                .OrderByDescending(File.GetLastWriteTimeUtc)
                .Select(TryRead)
                .FirstOrDefault(backup => backup is not null && backup.level == level && HasNews(backup));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The backups of {level} cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>The author goes on with the changes in this file.</summary>
    public void Take(string path)
    {
        try
        {
            if (File.Exists(path) && !FileLock.IsTaken(path))
                own[path] = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"{path} cannot be taken over: {e.Message}");
        }
    }

    /// <summary>The author has chosen the saved level. The backup stays until he saves it.</summary>
    public void Decline(LevelBackup backup) => declined.Add(backup);

    /// <summary>The author opens a level again, and may want to answer otherwise.</summary>
    public void ForgetAnswers() => declined.Clear();

    /// <summary>The level's own file has all that the author wants to keep.</summary>
    public void DeleteAll(string level)
    {
        foreach (var backup in declined.FindAll(backup => backup.level == level))
            Delete(backup.path);
        DeleteOwn();
    }

    /// <summary>The changes of this editor were saved elsewhere, or the author doesn't want them.</summary>
    public void DeleteOwn()
    {
        string[] files = [.. own.Keys];
        Dispose();
        Array.ForEach(files, Delete);
    }

    public static void Delete(string path)
    {
        try
        {
            if (File.Exists(path))
                File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} cannot be deleted: {e.Message}");
        }
    }

    /// <summary>Closes the files. What they hold stays.</summary>
    public void Dispose()
    {
        foreach (var file in own.Values)
            file.Dispose();
        own.Clear();
    }

    private static LevelBackup? TryRead(string path)
    {
        try
        {
            return LevelBackup.Read(path);
        }
        catch (Exception e) when (EditorFiles.IsExpected(e))
        {
            Log.Warning($"{path} cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// A backup that names its level is deleted when the level is saved, so its time doesn't matter, and clocks can be wrong. Older versions have
    /// left theirs.
    /// </summary>
    private static bool HasNews(LevelBackup backup) =>
        backup.level == ""
        || (backup.isMarked || File.GetLastWriteTimeUtc(backup.path) > SafeFile.WrittenAt(backup.level))
            && backup.text != LevelFiles.ReadLevel(backup.level);
}
