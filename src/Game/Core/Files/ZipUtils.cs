using System.IO.Compression;

namespace Zomvara;

/// <summary>Packs and unpacks level packages.</summary>
public static class ZipUtils
{
    /// <summary>The limit for the unpacked size of a package: far above any level, and too little to fill a disk.</summary>
    private const long MaxUnpackedBytes = 8L << 30;

    private const int MaxEntries = 100_000;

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

    /// <summary>Unpacks an archive into a folder. Throws if an entry would leave the folder or replace a file.</summary>
    public static void Unzip(string archivePath, string folderPath)
    {
        if (!Directory.Exists(folderPath))
        {
            Log.Info($"Unzip: Creating directory to extract to at '{folderPath}'.");
            Directory.CreateDirectory(folderPath);
        }
        else if (Directory.EnumerateFileSystemEntries(folderPath).Any())
            Log.Warning($"Unzip: Extracting to non-empty directory at '{folderPath}'.");
        else
            Log.Info($"Unzip: Extracting to existing empty directory at '{folderPath}'.");
        using var archive = ZipFile.OpenRead(archivePath);
        if (archive.Entries.Count > MaxEntries)
            throw TooLarge(archivePath);
        var left = MaxUnpackedBytes;
        foreach (var entry in archive.Entries)
        {
            var target =
                LevelFiles.PathInside(folderPath, entry.FullName)
                ?? throw new InvalidDataException(
                    $"The package '{Path.GetFileName(archivePath)}' would write outside its folder: '{entry.FullName}'."
                );
            if (entry.Name == "")
            {
                Directory.CreateDirectory(target);
                continue;
            }
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            using var from = entry.Open();
            using var to = new FileStream(target, FileMode.CreateNew);
            // The size that an entry declares can be wrong, so the unpacked bytes are counted.
            var buffer = new byte[81920];
            for (int read; (read = from.Read(buffer)) > 0; )
            {
                left -= read;
                if (left < 0)
                    throw TooLarge(archivePath);
                to.Write(buffer, 0, read);
            }
        }
    }

    private static InvalidDataException TooLarge(string archivePath) =>
        new($"The package '{Path.GetFileName(archivePath)}' is too large to unpack.");
}
