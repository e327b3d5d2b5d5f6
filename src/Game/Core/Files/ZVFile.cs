/*
 * The static methods are what callers use; each passes its arguments on to the one Instance, whose
 * protected methods do the work. Other storage needs a subclass that implements these, and
 * Instance must then create it.
 */
using System.Text;

namespace Zomvara;

/// <summary>Reads and writes the game's own files, so that a platform with unusual storage can redirect them.</summary>
public abstract class ZVFile
{
    /// <summary>
    /// Chosen once, when the class is first used, and never replaced while the game runs.
    /// </summary>
    private static readonly ZVFile Instance = new ZVFile_Default();

    protected abstract Encoding DefaultEncoding { get; }
    protected abstract void InternalWriteAllText(string path, string text, Encoding encoding);
    protected abstract void InternalWriteAllBytes(string path, byte[] bytes);
    protected abstract string InternalReadAllText(string path, Encoding encoding);
    protected abstract byte[] InternalReadAllBytes(string path);
    protected abstract bool InternalExists(string? path);
    protected abstract void InternalCopy(string source, string target, bool overwrite);
    protected abstract void InternalDelete(string path);
    protected abstract void InternalMove(string source, string target);
    protected abstract void InternalCreate(string path);

    /// <summary>
    /// Without an encoding, both this and ReadAllText take the default of the Instance, so text
    /// written by one is read back the same way by the other.
    /// </summary>
    public static void WriteAllText(string path, string text, Encoding? encoding = null) =>
        Instance.InternalWriteAllText(path, text, encoding ?? Instance.DefaultEncoding);

    public static void WriteAllBytes(string path, byte[] bytes) => Instance.InternalWriteAllBytes(path, bytes);

    public static string ReadAllText(string path, Encoding? encoding = null) =>
        Instance.InternalReadAllText(path, encoding ?? Instance.DefaultEncoding);

    public static byte[] ReadAllBytes(string path) => Instance.InternalReadAllBytes(path);

    public static bool Exists(string? path) => Instance.InternalExists(path);

    /// <summary>
    /// With the default, an existing target is kept and the copy fails.
    /// </summary>
    public static void Copy(string source, string target, bool overwrite = false) => Instance.InternalCopy(source, target, overwrite);

    public static void Delete(string path) => Instance.InternalDelete(path);

    /// <summary>
    /// Has no overwrite option, so the target must not exist yet.
    /// </summary>
    public static void Move(string source, string target) => Instance.InternalMove(source, target);

    public static void Create(string path) => Instance.InternalCreate(path);
}
