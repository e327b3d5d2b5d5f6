namespace Zomvara;

public static partial class ZVPackageInstaller
{
    /// <summary>A folder of this name is still being copied or deleted. If the game ends meanwhile, its next start deletes it.</summary>
    private const string UnfinishedPrefix = ".unfinished-";

    /// <summary>
    /// Moves the files that lie directly in a level's folder into a new folder, and returns that. It appears there only when it is complete.
    /// </summary>
    public static string MoveZVLevelFolder(string sourceFolder, string targetFolder)
    {
        Succeed();
        var destination = "";
        try
        {
            foreach (var inner in Directory.GetDirectories(sourceFolder))
            {
                ZVUtils.SetDirectoryAttributes(inner);
                Directory.Delete(inner, recursive: true);
            }
            var name = Path.GetFileName(Path.TrimEndingDirectorySeparator(sourceFolder));
            destination = ZVUtils.GetAvailableDirectoryName(Path.Combine(targetFolder, name));
            ZVUtils.SetDirectoryAttributes(sourceFolder);
            MoveOrCopy(sourceFolder, destination);
        }
        catch (Exception e)
        {
            Log.Error($"Error moving directory: {e.Message}. Tried moving folder from:  {sourceFolder}   to:  {targetFolder}");
            Fail(FileErrors.Describe(e));
        }
        return destination;
    }

    /// <summary>
    /// Renames a level's folder, so that it is no level any more and can be deleted in the background. Returns the new path, or null if the
    /// system refuses that.
    /// </summary>
    internal static string? SetAside(string levelFolder)
    {
        try
        {
            var aside = UnfinishedNameFor(Path.TrimEndingDirectorySeparator(levelFolder));
            Directory.Move(levelFolder, aside);
            return aside;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"{levelFolder} cannot be renamed: {e.Message}");
            return null;
        }
    }

    /// <summary>True for a folder that is still being copied or deleted, or was when the game ended.</summary>
    internal static bool IsUnfinished(string folder) => Path.GetFileName(folder).StartsWith(UnfinishedPrefix, StringComparison.Ordinal);

    /// <summary>What an ended game has left. New folders take other names, so these can be deleted in the background.</summary>
    internal static string[] UnfinishedIn(string levelsFolder) =>
        Directory.Exists(levelsFolder) ? Directory.GetDirectories(levelsFolder, UnfinishedPrefix + "*") : [];

    private static string UnfinishedNameFor(string folder) =>
        ZVUtils.GetAvailableDirectoryName(Path.Combine(Path.GetDirectoryName(folder)!, UnfinishedPrefix + Path.GetFileName(folder)));

    private static void MoveOrCopy(string source, string destination)
    {
        try
        {
            SafeFile.Insist(() => Directory.Move(source, destination));
        }
        catch (IOException e)
        {
            // Folders can't be moved to another disk.
            Log.Info($"Error moving directory: {e.Message}. Copying folder instead from:  {source}   to:  {destination}");
            var unfinished = UnfinishedNameFor(destination);
            try
            {
                ZVUtils.CopyDirectory(source, unfinished);
                SafeFile.Insist(() => Directory.Move(unfinished, destination));
            }
            catch
            {
                if (Directory.Exists(unfinished))
                    Directory.Delete(unfinished, recursive: true);
                throw;
            }
        }
    }
}
