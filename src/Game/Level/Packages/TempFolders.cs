using System.Globalization;

namespace Zomvara;

/// <summary>
/// Several copies of the game can run at the same time. Each has a folder of its own for packages, with a number as its name, and holds a lock
/// beside it. A folder whose lock is free belongs to a run that has ended.
/// </summary>
public static class TempFolders
{
    private const string LockExtension = ".lock";

    /// <summary>Frees the folder when the game ends. The process may go on with another game, and Windows deletes no file that is open.</summary>
    private sealed class Holder : Component
    {
        protected override void OnDestroy()
        {
            base.OnDestroy();
            ResetStatics();
        }
    }

    private static FileLock? taken;
    private static int number = 1;

    public static string ofThisRun => Path.Combine(Parent, number.ToString(CultureInfo.InvariantCulture));

    /// <summary>Another copy of the game is running.</summary>
    public static bool hasOtherRuns => Directory.Exists(Parent) && Directory.GetFiles(Parent, "*" + LockExtension).Any(IsOfOtherRun);

    private static string Parent => Path.Combine(Persistence.DataPath, "Temp");
    private static string Aside => Parent + "_old";

    internal static void ResetStatics()
    {
        taken?.Dispose();
        taken = null;
        number = 1;
    }

    /// <summary>Takes a folder for this run, and deletes those of ended runs in the background.</summary>
    public static void Begin()
    {
        try
        {
            Directory.CreateDirectory(Parent);
            while ((taken = FileLock.Take(ofThisRun + LockExtension)) is null)
                number++;
            new GameObject("TempFolder").AddComponent<Holder>().gameObject.SurviveSceneLoads();
            MoveLeftoversAside();
            // Among them are those that an earlier run could not delete.
            foreach (var folder in Directory.GetDirectories(Persistence.DataPath, Path.GetFileName(Aside) + "*"))
                _ = Task.Run(() => Delete(folder));
            // Another copy of the game may be installing these.
            if (!hasOtherRuns)
                foreach (var folder in ZVPackageInstaller.UnfinishedIn(LevelValidation.CustomLevelsPath))
                    _ = Task.Run(() => Delete(folder));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("The temps folder stays until the next start: " + e.Message);
        }
    }

    /// <summary>Renames the folders first, because this run may use one of their names before they are deleted.</summary>
    private static void MoveLeftoversAside()
    {
        foreach (var folder in Directory.GetDirectories(Parent))
        {
            var file = folder + LockExtension;
            var hasLock = folder != ofThisRun && File.Exists(file);
            using var free = hasLock ? FileLock.Take(file) : null;
            if (!hasLock || free is not null)
                Directory.Move(folder, ZVUtils.GetAvailableDirectoryName(Aside));
        }
    }

    private static bool IsOfOtherRun(string file) => file != ofThisRun + LockExtension && FileLock.IsTaken(file);

    private static async Task Delete(string folder)
    {
        try
        {
            ZVUtils.SetDirectoryAttributes(folder);
            // Another copy of the game may be deleting it too.
            if (await ZVUtils.TryDeleteDirectory(folder) != "" && Directory.Exists(folder))
                Log.Warning("Error deleting temps folder");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (Directory.Exists(folder))
                Log.Warning("Error deleting temps folder: " + e.Message);
        }
    }
}
