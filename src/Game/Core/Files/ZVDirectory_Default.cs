namespace Zomvara;

/// <summary>Plain folders of the operating system.</summary>
public sealed class ZVDirectory_Default : ZVDirectory
{
    protected override bool InternalExists(string? path) => Directory.Exists(path);

    protected override void InternalCreateDirectory(string path) => Directory.CreateDirectory(path);
}
