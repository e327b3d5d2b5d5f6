namespace Zomvara;

/// <summary>What is wrong with a file from outside, as a text for the player.</summary>
public sealed class RefusedFileException(string message) : IOException(message);

/// <summary>Says in the player's language why something could not be done with a file. The exceptions of the system speak English.</summary>
public static class FileErrors
{
    private const int WindowsDiskFull = unchecked((int)0x80070070);
    private const int WindowsWriteProtected = unchecked((int)0x80070013);
    private const int WindowsInvalidName = unchecked((int)0x8007007B);
    private const int UnixDiskFull = 28;
    private const int UnixReadOnly = 30;

    public static string Describe(Exception e) =>
        e switch
        {
            RefusedFileException => e.Message,
            InvalidDataException => ZVString.Get("fileError.damaged"),
            UnauthorizedAccessException => ZVString.Get("fileError.denied"),
            IOException when e.HResult is WindowsDiskFull or UnixDiskFull => ZVString.Get("fileError.diskFull"),
            IOException when e.HResult is WindowsWriteProtected or UnixReadOnly => ZVString.Get("fileError.denied"),
            IOException when e.HResult == WindowsInvalidName => ZVString.Get("fileError.name"),
            IOException io when FileLock.IsHeld(io) => ZVString.Get("fileError.inUse"),
            _ => e.Message,
        };
}
