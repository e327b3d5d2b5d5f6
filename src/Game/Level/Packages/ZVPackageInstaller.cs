using System.Text;

namespace Zomvara;

/// <summary>Unpacks level packages. When a step fails, this object has the error, and nothing is thrown.</summary>
public static partial class ZVPackageInstaller
{
    private const string ZipSignature = "PK";
    private const int SignatureBytes = 4;

    public static bool anyErrors;

    /// <summary>What went wrong, as a text for the player. Empty after a success.</summary>
    public static string errorMessage = "";

    internal static void ResetStatics() => Succeed();

    /// <summary>Unpacks the package into a new folder beside it and returns its main level file, or null.</summary>
    public static string? UnzipAndFindLevel(string packagePath, string newFolderName = "")
    {
        CheckFileIsZip(packagePath);
        if (anyErrors)
            return null;
        string? target = null;
        try
        {
            if (newFolderName == "")
                newFolderName = Path.GetFileNameWithoutExtension(packagePath);
            target = ZVUtils.GetAvailableDirectoryName(Path.Combine(Path.GetDirectoryName(Path.GetFullPath(packagePath))!, newFolderName));
            ZipUtils.Unzip(packagePath, target);
        }
        catch (Exception e)
        {
            Fail(ZVString.Get("editor.openURL.genericError").Replace("[errorOpeningLevel]", e.Message));
            // An incomplete level is of no use.
            if (target is not null && Directory.Exists(target))
                Directory.Delete(target, recursive: true);
            return null;
        }
        return FindZVLevel(target);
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

    /// <summary>Finds the main level file of a folder: by its name, otherwise the first one that is no backup.</summary>
    public static string? FindZVLevel(string folder)
    {
        Succeed();
        try
        {
            var main = Path.Combine(folder, LevelValidation.MainFilename);
            if (File.Exists(main))
                return main;
            var levels = Directory
                .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Where(file => Path.GetExtension(file).Equals("." + GC.LevelFileExtension, StringComparison.OrdinalIgnoreCase))
                .ToList();
            string Name(string file) => Path.GetFileNameWithoutExtension(file);
            var found = levels.Find(file => Name(file) == "main") ?? levels.Find(file => Name(file) != "backup") ?? levels.FirstOrDefault();
            if (found is null)
                Fail(ZVString.Get("zvPackageInstaller.zvLevelNotFound"));
            return found;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Fail(e.Message);
            return null;
        }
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
