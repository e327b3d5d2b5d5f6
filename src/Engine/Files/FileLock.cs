using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// An empty file that only one program can hold at a time, for work on files that several copies of a program share. The system frees it
/// when its program ends, even if it was killed.
/// </summary>
public sealed class FileLock : IDisposable
{
    private const int MillisecondsBetweenAttempts = 20;
    internal const int WindowsSharingViolation = unchecked((int)0x80070020);

    private readonly FileStream? file;

    private FileLock(FileStream? file) => this.file = file;

    /// <summary>
    /// Returns null if another program still holds the file after this time. Where no such file can be made, there is nobody to wait for: the
    /// result is a lock that holds nothing.
    /// </summary>
    public static FileLock? Take(string path, int milliseconds = 0)
    {
        for (var waited = 0; ; waited += MillisecondsBetweenAttempts)
        {
            try
            {
                return new FileLock(Open(path));
            }
            catch (IOException e) when (IsHeld(e))
            {
                if (waited >= milliseconds)
                    return null;
                Thread.Sleep(MillisecondsBetweenAttempts);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return new FileLock(null);
            }
        }
    }

    /// <summary>True while another program, or another part of this one, holds the file.</summary>
    public static bool IsTaken(string path)
    {
        using var free = Take(path);
        return free is null;
    }

    public void Dispose() => file?.Dispose();

    private static FileStream Open(string path)
    {
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        // A file of another user can be held all the same.
        catch (UnauthorizedAccessException) when (File.Exists(path))
        {
            return new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None);
        }
    }

    /// <summary>True if the error says that another program uses the file.</summary>
    public static bool IsHeld(IOException e)
    {
        const int LinuxWouldBlock = 11;
        const int MacWouldBlock = 35;
        if (OperatingSystem.IsWindows())
            return e.HResult == WindowsSharingViolation;
        return e.HResult == (RuntimeInformation.IsOSPlatform(OSPlatform.OSX) ? MacWouldBlock : LinuxWouldBlock);
    }
}
