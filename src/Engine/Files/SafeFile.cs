namespace Zomvara.Engine;

/// <summary>Writes a new file beside the old one and then replaces it, so that a crash never damages the old one.</summary>
public static class SafeFile
{
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = Beside(path);
        try
        {
            using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            // A part of a file is of no use, and takes room on a full disk.
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Copies a file over the old one, which stays whole if the disk is full.</summary>
    public static void Copy(string source, string path)
    {
        var beside = Beside(path);
        try
        {
            File.Copy(source, beside, overwrite: true);
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Writes the file, or logs the error and returns false.</summary>
    public static bool TryWrite(string path, ReadOnlySpan<byte> bytes)
    {
        try
        {
            Write(path, bytes);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{Path.GetFileName(path)} cannot be written: {e.Message}");
            return false;
        }
    }

    private static string Beside(string path) => path + ".new";
}
