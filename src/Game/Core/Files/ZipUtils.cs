using System.IO.Compression;

namespace Zomvara;

/// <summary>Writes level packages and takes them apart.</summary>
public static class ZipUtils
{
    /// <summary>What one package may unpack to: far above any level, far below what fills a disk.</summary>
    private const long LargestUnpackedBytes = 8L << 30;

    private const int MostEntries = 100_000;

    /// <summary>A flat archive: every file under its bare name.</summary>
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

    /// <summary>Unpacks into the folder. An entry that would leave it or replace a file fails the whole.</summary>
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
        if (archive.Entries.Count > MostEntries)
            throw TooLarge(archivePath);
        var left = LargestUnpackedBytes;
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
            // What an entry says of its size need not be true, so the bytes themselves are counted.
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
