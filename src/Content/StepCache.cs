using System.Security.Cryptography;

namespace Zomvara.Content;

/// <summary>
/// What steps have made, by the hash of all that they used. All checkouts of one user share it. Each entry is one file that appears
/// whole or not at all, so several builders can work at once, and one that is killed leaves nothing broken behind.
/// </summary>
public sealed class StepCache(string? folder, long maxBytes = StepCache.DefaultMaxBytes)
{
    public const long DefaultMaxBytes = 2L << 30;

    private const int HashBytes = 32;
    private const string FreshEnding = ".new";
    private const string LockEnding = ".lock";

    /// <summary>A file that is written for longer than this has lost its builder.</summary>
    private static readonly TimeSpan abandoned = TimeSpan.FromHours(1);

    /// <summary>Where systems keep what can be made again.</summary>
    public static string UserFolder
    {
        get
        {
            var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
            var caches = Environment.GetEnvironmentVariable("XDG_CACHE_HOME");
            if (OperatingSystem.IsWindows())
                caches = Environment.GetFolderPath(
                    Environment.SpecialFolder.LocalApplicationData,
                    Environment.SpecialFolderOption.DoNotVerify
                );
            else if (string.IsNullOrEmpty(caches))
                caches = Path.Combine(home, OperatingSystem.IsMacOS() ? "Library/Caches" : ".cache");
            return Path.Combine(caches, "zomvara-content");
        }
    }

    /// <summary>The result with this hash, or null. A damaged entry is none.</summary>
    public StepResult? Find(string hash)
    {
        if (folder is null)
            return null;
        var path = Path.Combine(folder, hash);
        try
        {
            if (!File.Exists(path))
                return null;
            var bytes = File.ReadAllBytes(path);
            if (bytes.Length < HashBytes || !SHA256.HashData(bytes.AsSpan(HashBytes)).AsSpan().SequenceEqual(bytes.AsSpan(0, HashBytes)))
                return null;
            // The time of the last use decides which entries leave first.
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
            return Decode(bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Without a folder to write to, or on a full disk, the build goes on without the cache.</summary>
    public void Keep(string hash, StepResult result)
    {
        if (folder is null)
            return;
        var fresh = Path.Combine(folder, $"{hash}.{Guid.NewGuid():N}{FreshEnding}");
        try
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes(fresh, Encode(result));
            File.Move(fresh, Path.Combine(folder, hash), overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Delete(fresh);
        }
    }

    /// <summary>
    /// Says to other builders that this result is being made; null: another one is at it. The system ends the claim of a killed builder.
    /// </summary>
    public IDisposable? Claim(string hash)
    {
        if (folder is null)
            return Stream.Null;
        var path = Path.Combine(folder, hash + LockEnding);
        try
        {
            Directory.CreateDirectory(folder);
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Where nobody can write, nobody else is at it.
            return e is IOException && File.Exists(path) ? null : Stream.Null;
        }
    }

    /// <summary>Takes away what was not used for longest until the rest keeps within the limit.</summary>
    public void Trim()
    {
        if (folder is null || !Directory.Exists(folder))
            return;
        // Another builder may take files away meanwhile: asking once whether a file is there also keeps its size and time.
        var files = new DirectoryInfo(folder).GetFiles().Where(f => f.Exists).ToList();
        foreach (var file in files.Where(f => f.Name.EndsWith(FreshEnding) && DateTime.UtcNow - f.LastWriteTimeUtc > abandoned))
            Delete(file.FullName);
        long kept = 0;
        foreach (var file in files.Where(f => !f.Name.Contains('.')).OrderByDescending(f => f.LastWriteTimeUtc))
        {
            kept += file.Length;
            if (kept > maxBytes)
                Delete(file.FullName);
        }
    }

    private static void Delete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Another builder reads it, or was quicker.
        }
    }

    private static byte[] Encode(StepResult result)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(new byte[HashBytes]);
        writer.Write(result.Notes.Count);
        foreach (var note in result.Notes)
            writer.Write(note);
        writer.Write(result.Files.Count);
        foreach (var (path, bytes) in result.Files)
        {
            writer.Write(path);
            writer.Write(bytes.Length);
            writer.Write(bytes);
        }
        var all = stream.ToArray();
        SHA256.HashData(all.AsSpan(HashBytes)).CopyTo(all, 0);
        return all;
    }

    private static StepResult Decode(byte[] all)
    {
        using var reader = new BinaryReader(new MemoryStream(all, HashBytes, all.Length - HashBytes));
        var result = new StepResult([], []);
        for (var i = reader.ReadInt32(); i > 0; i--)
            result.Notes.Add(reader.ReadString());
        for (var i = reader.ReadInt32(); i > 0; i--)
            result.Files.Add((reader.ReadString(), reader.ReadBytes(reader.ReadInt32())));
        return result;
    }
}
