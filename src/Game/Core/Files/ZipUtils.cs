using System.IO.Compression;

namespace Zomvara;

/// <summary>Packs and unpacks level packages.</summary>
public static class ZipUtils
{
    private const string Texts = "zvPackageInstaller.";

    /// <summary>
    /// Pictures and sounds are compressed already, so a package can't grow much. One that does is made to fill the disk. Small ones may,
    /// because text grows most.
    /// </summary>
    private const int MaxGrowth = 20;
    private const long AlwaysAllowedBytes = 64L << 20;

    /// <summary>What must stay free on the disk.</summary>
    private const long SpareDiskBytes = 256L << 20;

    /// <summary>For the files and their folders together.</summary>
    public const int MaxEntries = 100_000;

    private const int MaxNamesInLog = 10;

    /// <summary>Beside pictures and sounds. Licences often have no extension.</summary>
    private static readonly string[] textExtensions = ["", ".txt", ".md", ".json", ".ink", "." + GC.LevelFileExtension];

    /// <summary>How many folders can lie in each other. A name of a few kilobytes could make thousands.</summary>
    private const int MaxDepth = 20;

    /// <summary>Writes an archive without folders: every entry has only its file name.</summary>
    public static void Zip(string archivePath, string[] filePaths)
    {
        var folder = Path.GetDirectoryName(archivePath);
        if (ZVFile.Exists(archivePath))
            Log.Info($"Zip: Overwriting existing file at '{archivePath}'.");
        else if (!string.IsNullOrEmpty(folder) && !Directory.Exists(folder))
        {
            Log.Info($"Zip: Creating directory at '{folder}'.");
            Directory.CreateDirectory(folder);
        }
        using var archive = new ZipArchive(File.Create(archivePath), ZipArchiveMode.Create);
        foreach (var file in filePaths)
            archive.CreateEntryFromFile(file, Path.GetFileName(file), CompressionLevel.Optimal);
    }

    /// <summary>
    /// Unpacks an archive into a folder, without files that no level uses: the player's system might open or run them. Throws if an entry would
    /// leave the folder or replace a file. A new folder is then deleted again.
    /// </summary>
    public static void Unzip(string archivePath, string folderPath)
    {
        if (Directory.Exists(folderPath))
        {
            if (Directory.EnumerateFileSystemEntries(folderPath).Any())
                Log.Warning($"Unzip: Extracting to non-empty directory at '{folderPath}'.");
            else
                Log.Info($"Unzip: Extracting to existing empty directory at '{folderPath}'.");
            Extract(archivePath, folderPath);
            return;
        }
        Log.Info($"Unzip: Creating directory to extract to at '{folderPath}'.");
        Directory.CreateDirectory(folderPath);
        try
        {
            Extract(archivePath, folderPath);
        }
        catch
        {
            // A part of a level is of no use.
            Directory.Delete(folderPath, recursive: true);
            throw;
        }
    }

    private static void Extract(string archivePath, string folderPath)
    {
        using var archive = ZipFile.OpenRead(archivePath);
        var left = Math.Min(LevelBudget.MaxUnpackedBytes, AlwaysAllowedBytes + MaxGrowth * new FileInfo(archivePath).Length);
        var folders = archive.Entries.Select(static entry => entry.FullName[..^entry.Name.Length]).Distinct().Select(DepthOf).ToArray();
        if (Array.Exists(folders, static depth => depth > MaxDepth))
            throw new RefusedFileException(ZVString.Get(Texts + "tooDeep"));
        if (archive.Entries.Count + folders.Sum() > MaxEntries || archive.Entries.Sum(static entry => (double)entry.Length) > left)
            throw TooLarge(left);
        left = Math.Min(left, FreeBytes(folderPath) - SpareDiskBytes);
        if (archive.Entries.Sum(static entry => entry.Length) > left)
            throw new RefusedFileException(ZVString.Get("fileError.diskFull"));
        var leftOut = new List<string>();
        foreach (var entry in archive.Entries)
        {
            // Some programs also pack the folder itself.
            if (entry.FullName is "." or "./" or ".\\")
                continue;
            if (LevelFiles.PathInside(folderPath, entry.FullName) is not { } target)
            {
                // A device or another disk lies in no folder.
                if (OperatingSystem.IsWindows() && (LevelValidation.IsOfDevice(entry.Name) || entry.FullName.Contains(':')))
                    throw NameNotAllowed(archivePath, entry);
                Log.Warning($"'{Path.GetFileName(archivePath)}' would write outside its folder: '{entry.FullName}'.");
                throw new RefusedFileException(ZVString.Get(Texts + "leavesFolder"));
            }
            if (entry.Name != "" && !IsForLevels(entry.Name))
            {
                leftOut.Add(entry.FullName);
                continue;
            }
            using var to = Create(archivePath, entry, target);
            if (to is null)
                continue;
            using var from = entry.Open();
            // The size that an entry declares can be wrong, so the unpacked bytes are counted.
            var buffer = new byte[81920];
            for (int read; (read = from.Read(buffer)) > 0; )
            {
                left -= read;
                if (left < 0)
                    throw TooLarge(LevelBudget.MaxUnpackedBytes);
                to.Write(buffer, 0, read);
            }
        }
        if (leftOut.Count > 0)
            Log.Warning(
                $"'{Path.GetFileName(archivePath)}' has {leftOut.Count} files that no level uses. They are left out: "
                    + string.Join(", ", leftOut.Take(MaxNamesInLog))
            );
    }

    /// <summary>Returns null for a folder.</summary>
    private static FileStream? Create(string archivePath, ZipArchiveEntry entry, string target)
    {
        try
        {
            Directory.CreateDirectory(entry.Name == "" ? target : Path.GetDirectoryName(target)!);
            return entry.Name == "" ? null : new FileStream(target, FileMode.CreateNew);
        }
        // To Windows, "Song.OGG" is the same file as "song.ogg".
        catch (IOException) when (File.Exists(target))
        {
            Log.Warning($"'{Path.GetFileName(archivePath)}' has two files for one name: '{entry.FullName}'.");
            throw new RefusedFileException(ZVString.Get(Texts + "sameName"));
        }
        // To Windows, a folder of this name is a device, or it has cut a blank off the end of the name and doesn't find the folder any more.
        catch (DirectoryNotFoundException)
        {
            throw NameNotAllowed(archivePath, entry);
        }
    }

    private static RefusedFileException NameNotAllowed(string archivePath, ZipArchiveEntry entry)
    {
        Log.Warning($"'{Path.GetFileName(archivePath)}' has a name that this system doesn't allow: '{entry.FullName}'.");
        return new RefusedFileException(ZVString.Get("fileError.name"));
    }

    private static bool IsForLevels(string name)
    {
        // Windows drops these from the end of a name.
        name = name.TrimEnd('.', ' ');
        return LevelFiles.IsImageFile(name)
            || LevelFiles.IsAudioFile(name)
            || textExtensions.Contains(Path.GetExtension(name), StringComparer.OrdinalIgnoreCase);
    }

    private static int DepthOf(string folder) => folder.Count(static c => c is '/' or '\\');

    private static long FreeBytes(string folder)
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // Network folders don't always tell.
            return long.MaxValue;
        }
    }

    /// <summary>Tells the player how much an unpacked package may have.</summary>
    internal static RefusedFileException TooLarge(long most) =>
        new(ZVString.Get(Texts + "tooLarge").Replace("[most]", $"{most >> 20}").Replace("[files]", $"{MaxEntries}"));
}
