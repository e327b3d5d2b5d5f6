using System.ComponentModel;
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;

namespace Zomvara;

// Files, folders and paths.
public static partial class ZVUtils
{
    /// <summary>Shows a file in the system's file manager, or opens a folder.</summary>
    public static void RevealInExplorer(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return;
        if (OperatingSystem.IsWindows())
            RevealOnWindows(path.Replace('/', '\\'));
        else if (OperatingSystem.IsMacOS())
            RevealOnMac(path.Replace('\\', '/'));
        else if (OperatingSystem.IsLinux())
            RevealOnLinux(path.Replace('\\', '/'));
        else
            Log.Warning($"RevealInExplorer not implemented for {ZVBase.platform} platform, path: {path}");
    }

    /// <summary>The "file://" address of a path. Commas are encoded too, because lists of addresses are separated by them.</summary>
    internal static string FileAddress(string path) => "file://" + string.Join('/', path.Split('/').Select(Uri.EscapeDataString));

    /// <summary>Makes a name that any file system accepts. Plain ASCII names don't change.</summary>
    public static string SanitizeFileName(string fileName, char defaultChar = '_')
    {
        var extension = Path.GetExtension(fileName);
        var name = fileName[..^extension.Length];
        var plain = string.Concat(name.Where(c => char.IsAscii(c) && c != '?'));
        if (plain == name)
            return fileName;
        if (plain.Length > 0)
            name = plain;
        return string.Concat(
                name.Select(c => char.IsAsciiLetterOrDigit(c) || char.IsWhiteSpace(c) || c is '(' or ')' or '-' ? c : defaultChar)
            ) + extension;
    }

    /// <summary>The part of the path that lies inside the folder.</summary>
    public static string GetRelativePath(string filePath, string folderPath) =>
        filePath.StartsWith(folderPath, StringComparison.Ordinal) && filePath.Length > folderPath.Length
            ? filePath[(folderPath.Length + 1)..]
            : filePath;

    /// <summary>Reads a part of a file. Bytes behind the end of the file are 0.</summary>
    public static bool GetFileBuffer(string filePath, int offset, int length, out byte[]? buffer)
    {
        buffer = null;
        try
        {
            using var file = new FileStream(filePath, FileMode.Open, FileAccess.ReadWrite);
            file.Position = offset;
            buffer = new byte[length];
            file.ReadAtLeast(buffer, length, throwOnEndOfStream: false);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or OverflowException) { }
        return buffer is not null;
    }

    public static void CopyDirectory(string source, string target)
    {
        var made = Directory.CreateDirectory(target);
        foreach (var file in Directory.GetFiles(source))
        {
            Console.WriteLine($@"Copying {made.FullName}\{Path.GetFileName(file)}");
            File.Copy(file, Path.Combine(target, Path.GetFileName(file)), overwrite: true);
        }
        foreach (var folder in Directory.GetDirectories(source))
            CopyDirectory(folder, Path.Combine(target, Path.GetFileName(folder)));
    }

    /// <summary>The first free name: as given, else with 0, 1, 2 ... added.</summary>
    public static string GetAvailableFilename(string pathWithoutExtension, string extension) =>
        FirstFree(pathWithoutExtension, extension, ZVFile.Exists);

    public static string GetAvailableDirectoryName(string path) => FirstFree(path, "", p => Directory.Exists(p) || ZVFile.Exists(p));

    public static bool HasImageFileExtension(string fileName) => HasExtension(fileName, GC.SupportedImageFilesSet);

    /// <summary>Finds files by their extension, which is given in lower case and without its dot.</summary>
    public static string[] GetFilesWithExtension(
        string folderPath,
        string extension,
        SearchOption option = SearchOption.TopDirectoryOnly
    ) => Array.FindAll(Directory.GetFiles(folderPath, "*", option), f => Path.GetExtension(f).ToLowerInvariant() == "." + extension);

    public static void SetAttributesNormal(DirectoryInfo folder)
    {
        foreach (var inner in folder.GetDirectories())
        {
            // A link leads out of the folder, and nothing there may be changed.
            if (inner.LinkTarget is not null)
                continue;
            SetAttributesNormal(inner);
            inner.Attributes = FileAttributes.Normal;
        }
        foreach (var file in folder.GetFiles())
            if (file.LinkTarget is null)
                file.Attributes = FileAttributes.Normal;
    }

    /// <summary>Removes the read-only mark from everything in a folder, so that it can be deleted.</summary>
    public static void SetDirectoryAttributes(string folderPath)
    {
        if (Directory.Exists(folderPath))
            SetAttributesNormal(new DirectoryInfo(folderPath));
    }

    /// <summary>
    /// Deletes a folder with its contents, and tries again while something uses it. Returns an empty text, or the last error.
    /// </summary>
    public static async Task<string> TryDeleteDirectory(string folderPath, int maxRetries = 10, int millisecondsDelay = 30)
    {
        // Outside Windows, this is all that the error tells when the system refuses.
        const int noReason = unchecked((int)0x80131620);
        var error = "";
        for (var attempt = 0; attempt < maxRetries; attempt++)
        {
            var watch = Stopwatch.StartNew();
            try
            {
                Directory.Delete(folderPath, recursive: true);
                Log.Info($"SUCCESS Finished deleting: {folderPath} ({watch.Elapsed.TotalSeconds}s)");
                return "";
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                error = e.HResult == noReason ? ZVString.Get("fileError.denied") : FileErrors.Describe(e);
                Log.Info($"Error try deleting: {folderPath}, {e.Message}");
            }
            await Task.Delay(millisecondsDelay).ConfigureAwait(continueOnCapturedContext: false);
        }
        Log.Info($"FAILED Finished deleting: {folderPath}, {error}");
        return error;
    }

    public static string GetHomePath() => Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>The hash by which a custom level is known: 32 hexadecimal digits.</summary>
    public static string GetHash(params string[] texts) =>
        Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(string.Concat(texts))));

    private static bool HasExtension(string fileName, IReadOnlySet<string> extensions) =>
        fileName.LastIndexOf('.') is var dot and >= 0 && extensions.Contains(fileName[(dot + 1)..].ToLowerInvariant());

    private static string FirstFree(string path, string extension, Func<string, bool> taken)
    {
        var candidate = path + extension;
        for (var i = 0; taken(candidate); i++)
            candidate = path + i + extension;
        return candidate;
    }

    private static void RevealOnWindows(string path)
    {
        // Explorer expects the option and the quoted path as one argument.
        var option = Directory.Exists(path) ? "/root," : "/select,";
        Start(new ProcessStartInfo("explorer.exe", $"{option}\"{path}\""));
    }

    private static void RevealOnMac(string path) => Start(new ProcessStartInfo("open", Directory.Exists(path) ? [path] : ["-R", path]));

    private static void RevealOnLinux(string path)
    {
        if (Directory.Exists(path))
        {
            Start(new ProcessStartInfo("xdg-open", [path]));
            return;
        }
        path = path.TrimEnd('/');
        using var process = Start(
            new ProcessStartInfo(
                "dbus-send",
                [
                    "--session",
                    "--print-reply",
                    "--dest=org.freedesktop.FileManager1",
                    "--type=method_call",
                    "/org/freedesktop/FileManager1",
                    "org.freedesktop.FileManager1.ShowItems",
                    "array:string:" + FileAddress(path),
                    "string:",
                ]
            )
        );
        if (process is null)
        {
            Log.Error($"Revealing file '${path}' returned null process");
            return;
        }
        process.WaitForExit();
        if (process.ExitCode != 0)
            Log.Error($"Revealing file '${path}' returned exit code {process.ExitCode}");
    }

    /// <summary>Returns null when the program can't be started.</summary>
    private static Process? Start(ProcessStartInfo start)
    {
        try
        {
            return Process.Start(start);
        }
        catch (Exception e) when (e is Win32Exception or InvalidOperationException)
        {
            return null;
        }
    }
}
