using System.Diagnostics;

namespace Zomvara.Engine;

/// <summary>
/// Writes a new file beside the old one and then replaces it, so that a crash never damages the old one. Where the path is a link, as into a
/// folder that other computers share, the file that it leads to is replaced.
/// </summary>
public static class SafeFile
{
    /// <summary>A virus scanner or a cloud folder may hold a file for so long after it has changed. Windows keeps all others out meanwhile.</summary>
    private const int MillisecondsForOthers = 1000;
    private const int MillisecondsBetweenAttempts = 20;
    private const int WindowsAccessDenied = unchecked((int)0x80070005);

    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        path = TargetOf(path);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = Beside(path);
        try
        {
            using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            Replace(beside, path);
        }
        catch
        {
            // A part of a file is of no use, and takes room on a full disk.
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>
    /// Copies a file over the old one, which stays whole if the disk is full. The copy is on the disk at the end, because the source may be
    /// replaced next, and then the power may go.
    /// </summary>
    public static void Copy(string source, string path)
    {
        path = TargetOf(path);
        var beside = Beside(path);
        try
        {
            Insist(() => File.Copy(source, beside, overwrite: true));
            FlushToDisk(beside);
            Replace(beside, path);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Puts a finished file in the place of an old one.</summary>
    public static void Replace(string finished, string path)
    {
        try
        {
            Insist(() => File.Move(finished, path, overwrite: true));
        }
        // Windows denies access to a file that is in use and to one that is protected, and the player should know which of them it is.
        catch (UnauthorizedAccessException e) when (File.Exists(path) && FileLock.IsTaken(path))
        {
            throw new IOException(e.Message, FileLock.WindowsSharingViolation);
        }
    }

    /// <summary>Takes a step with files. While another program holds one of them, it tries again for a second.</summary>
    public static void Insist(Action step) =>
        Insist(() =>
        {
            step();
            return true;
        });

    /// <inheritdoc cref="Insist(Action)"/>
    public static T Insist<T>(Func<T> step)
    {
        for (var watch = Stopwatch.StartNew(); ; Thread.Sleep(MillisecondsBetweenAttempts))
            try
            {
                return step();
            }
            catch (Exception e) when (MayBeHeld(e) && watch.ElapsedMilliseconds < MillisecondsForOthers)
            {
                // The next attempt may succeed.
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

    /// <summary>The path itself, or where it leads if it is a link. The file may be missing there.</summary>
    public static string TargetOf(string path)
    {
        try
        {
            return new FileInfo(path).LinkTarget is null ? path : File.ResolveLinkTarget(path, returnFinalTarget: true)!.FullName;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A link that leads to itself is of no use, and may be replaced.
            return path;
        }
    }

    /// <summary>When the file or folder was written last. A link has a time of its own, which doesn't change with what it leads to.</summary>
    public static DateTime WrittenAt(string path) => File.GetLastWriteTimeUtc(TargetOf(path));

    private static bool MayBeHeld(Exception e) =>
        e is IOException io && FileLock.IsHeld(io) || OperatingSystem.IsWindows() && e.HResult == WindowsAccessDenied;

    private static void FlushToDisk(string path)
    {
        try
        {
            // Only Windows asks for the right to write.
            using var file = File.OpenHandle(path, access: OperatingSystem.IsWindows() ? FileAccess.ReadWrite : FileAccess.Read);
            RandomAccess.FlushToDisk(file);
        }
        catch (UnauthorizedAccessException)
        {
            // The copy of a protected file gets there a little later.
        }
    }

    private static string Beside(string path) => path + ".new";
}
