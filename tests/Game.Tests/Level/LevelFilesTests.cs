using System.IO.Compression;
using Xunit;

namespace Zomvara.Game.Tests;

public sealed class LevelFilesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("level").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("Song.ogg", true)]
    [InlineData("song.OGG", true)]
    [InlineData("sub/a.png", true)]
    [InlineData("SUB\\a.png", true)]
    [InlineData("sub/../Song.ogg", true)]
    [InlineData("../secret.txt", false)]
    [InlineData("sub/../../secret.txt", false)]
    [InlineData("..\\secret.txt", false)]
    [InlineData("/etc/hostname", false)]
    [InlineData("C:\\Song.ogg", false)]
    [InlineData("missing.ogg", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void A_name_never_leads_out_of_the_levels_folder(string? name, bool found)
    {
        var level = Path.Combine(folder, "level");
        Write("level/Song.ogg");
        Write("level/sub/a.png");
        Write("secret.txt");

        Assert.Equal(found, LevelFiles.Find(level, name) is { } path && path.StartsWith(level + Path.DirectorySeparatorChar));
    }

    [Fact]
    public void A_package_that_would_write_elsewhere_is_refused_and_leaves_nothing()
    {
        var package = Pack("evil.zvzip", "main.zvlevel", "../outside.txt");

        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(package));
        Assert.True(ZVPackageInstaller.anyErrors);
        Assert.Equal([package], Directory.EnumerateFileSystemEntries(folder));
    }

    [Theory]
    [InlineData("main.zvlevel", "a.zvlevel", "main.zvlevel")]
    [InlineData("backup.zvlevel", "song.ZVLEVEL", "song.ZVLEVEL")]
    [InlineData("backup.zvlevel", "song.ogg", "backup.zvlevel")]
    [InlineData("other.zvlevel", "sub/main.zvlevel", "sub/main.zvlevel")]
    public void The_main_level_of_a_package_is_found(string first, string second, string main)
    {
        Directory.CreateDirectory(Path.Combine(folder, "pack"));
        var path = ZVPackageInstaller.UnzipAndFindLevel(Pack("pack.zvzip", first, second));

        Assert.Equal(Path.Combine(folder, "pack0", main), path);
    }

    [Fact]
    public void A_file_that_is_no_package_is_told()
    {
        Write("text.zvzip");
        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(Path.Combine(folder, "text.zvzip")));
        Assert.Equal(ZVString.Get("zvPackageInstaller.fakeZipError"), ZVPackageInstaller.errorMessage);
        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(Path.Combine(folder, "missing.zvzip")));
        Assert.Equal(ZVString.Get("zvPackageInstaller.fileAccessError"), ZVPackageInstaller.errorMessage);
    }

    private void Write(string name)
    {
        var path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "some text");
    }

    private string Pack(string name, params string[] entries)
    {
        var path = Path.Combine(folder, name);
        using var archive = ZipFile.Open(path, ZipArchiveMode.Create);
        foreach (var entry in entries)
        {
            using var text = new StreamWriter(archive.CreateEntry(entry).Open());
            text.Write("{}");
        }
        return path;
    }
}
