namespace Zomvara;

/// <summary>
/// Finds and creates folders, so that a platform with unusual storage can redirect them like the files of <see cref="ZVFile"/>.
/// </summary>
public abstract class ZVDirectory
{
    private static readonly ZVDirectory Instance = new ZVDirectory_Default();

    protected abstract bool InternalExists(string? path);
    protected abstract void InternalCreateDirectory(string path);

    public static bool Exists(string? path) => Instance.InternalExists(path);

    public static void CreateDirectory(string path) => Instance.InternalCreateDirectory(path);
}
