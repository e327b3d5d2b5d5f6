using System.Text;

namespace Zomvara;

/// <summary>
/// The steps that bring a level package from a file or a link into a folder. When a step fails, this object has the error, and nothing is
/// thrown.
/// </summary>
public static partial class ZVPackageInstaller
{
    private const string ZipSignature = "PK";
    private const int SignatureBytes = 4;
    private const string FolderWithoutName = "Level";

    /// <summary>Links can lead out of a level's folder, or round and round in it.</summary>
    private static readonly EnumerationOptions inAllFolders = new()
    {
        RecurseSubdirectories = true,
        IgnoreInaccessible = true,
        AttributesToSkip = FileAttributes.ReparsePoint,
    };

    public static bool anyErrors;

    /// <summary>What went wrong, as a text for the player. Empty after a success.</summary>
    public static string errorMessage = "";

    internal static void ResetStatics()
    {
        Succeed();
        cancelDownload = false;
    }

    /// <summary>Unpacks the package into a new folder beside it and returns its main level file, or null.</summary>
    public static string? UnzipAndFindLevel(string packagePath, string newFolderName = "")
    {
        CheckFileIsZip(packagePath);
        if (anyErrors)
            return null;
        try
        {
            if (newFolderName == "")
                newFolderName = FolderNameOf(packagePath);
            var target = ZVUtils.GetAvailableDirectoryName(
                Path.Combine(Path.GetDirectoryName(Path.GetFullPath(packagePath))!, newFolderName)
            );
            ZipUtils.Unzip(packagePath, target);
            return FindZVLevel(target);
        }
        catch (Exception e)
        {
            Fail(ZVString.Get("editor.openURL.genericError").Replace("[errorOpeningLevel]", FileErrors.Describe(e)));
            return null;
        }
    }

    public static void CheckFileIsZip(string path)
    {
        Succeed();
        try
        {
            var start = new byte[SignatureBytes];
            using (var file = File.OpenRead(path))
                file.ReadAtLeast(start, SignatureBytes, throwOnEndOfStream: false);
            var signature = string.Concat(Encoding.ASCII.GetString(start).Where(c => !char.IsControl(c)));
            if (signature != ZipSignature)
                Fail(ZVString.Get("zvPackageInstaller.fakeZipError"));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Fail(ZVString.Get("zvPackageInstaller.fileAccessError"));
        }
    }

    /// <summary>Finds the main level file of a folder, or returns null and has the error.</summary>
    public static string? FindZVLevel(string folder)
    {
        Succeed();
        try
        {
            var found = FindLevelFile(folder);
            if (found is null)
                Fail(ZVString.Get("zvPackageInstaller.zvLevelNotFound"));
            return found;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Fail(FileErrors.Describe(e));
            return null;
        }
    }

    /// <summary>Returns the main level file of a folder: by its name, otherwise the first one that is no backup.</summary>
    internal static string? FindLevelFile(string folder)
    {
        var main = Path.Combine(folder, LevelValidation.MainFilename);
        if (File.Exists(main))
            return main;
        // By name, a level comes before the copies of it that the editor keeps, such as "Song_old".
        var levels = Directory
            .EnumerateFiles(folder, "*", inAllFolders)
            .Where(static file => Path.GetExtension(file).Equals("." + GC.LevelFileExtension, StringComparison.OrdinalIgnoreCase))
            .OrderBy(static file => file.Count(static c => c == Path.DirectorySeparatorChar))
            .ThenBy(NameOf, StringComparer.OrdinalIgnoreCase)
            .ToList();
        return levels.Find(static file => NameOf(file) == "main")
            ?? levels.Find(static file => !LevelValidation.IsBackup(file))
            ?? levels.FirstOrDefault();

        static string NameOf(string file) => Path.GetFileNameWithoutExtension(file);
    }

    /// <summary>
    /// The name of the folder into which a package is unpacked: its own, but visible and allowed on every system. The package "..zvzip" would
    /// lead out of the folder.
    /// </summary>
    internal static string FolderNameOf(string packagePath)
    {
        var name = Clean(Path.GetFileNameWithoutExtension(packagePath));
        return name == "" ? FolderWithoutName : name;
    }

    private static void Succeed()
    {
        anyErrors = false;
        errorMessage = "";
    }

    private static void Fail(string message)
    {
        anyErrors = true;
        errorMessage = message;
    }
}
