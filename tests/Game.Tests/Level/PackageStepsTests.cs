/*
 * Tests single steps of ZVPackageInstaller: reading a file name from a server's header, choosing a
 * folder name for a package and moving an unpacked level to its place. The first two only turn one
 * string into another. The moves work on a small level that MakeLevel writes to disk, once within
 * the test's own folder and once from one file system to another.
 */
using Xunit;

namespace Zomvara.Game.Tests;

/// <summary>The steps that bring a package into a folder, one by one.</summary>
public sealed class PackageStepsTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// The extended "filename*" wins over the plain name, and its percent codes are read as UTF-8,
    /// so %C3%BC gives one letter. The charset may be in small letters, and a header without a name
    /// gives an empty string.
    /// </summary>
    [Theory]
    [InlineData("attachment; filename=\"A b.zvzip\"", "A b.zvzip")]
    [InlineData("attachment; filename*=UTF-8''A%20%C3%BC.zvzip", "A \u00fc.zvzip")]
    [InlineData("attachment; filename=\"first.zip\"; filename*=utf-8'en'second.zip", "second.zip")]
    [InlineData("filename=\"A.zvzip\", attachment", "A.zvzip")]
    [InlineData("inline", "")]
    public void A_server_tells_the_name_of_a_file(string header, string name) =>
        Assert.Equal(name, ZVPackageInstaller.NameFromDisposition(header));

    /// <summary>Some of these names lead out of the folder in which the package is unpacked, and others exist on some systems only.</summary>
    [Theory]
    [InlineData("Song.zvzip", "Song")]
    [InlineData(".zvzip", "Level")]
    [InlineData("...zvzip", "Level")]
    [InlineData("Con.zvzip", "LevelCon")]
    [InlineData("aux.one.zvzip", "Levelaux.one")]
    [InlineData("a\nb. .zvzip", "a_b")]
    public void A_package_is_unpacked_into_a_folder_of_its_own(string package, string folder) =>
        Assert.Equal(folder, ZVPackageInstaller.FolderNameOf("folder/" + package));

    [Fact]
    public void Only_the_files_of_the_level_itself_move_and_replace_nothing()
    {
        var target = Path.Combine(folder.Path, "Levels");
        // With "Song" and "Song0" taken, the next free name is "Song1".
        foreach (var taken in new[] { "Song", "Song0" })
            Directory.CreateDirectory(Path.Combine(target, taken));
        var moved = ZVPackageInstaller.MoveZVLevelFolder(MakeLevel(folder.Path), target);

        Assert.Equal(Path.Combine(target, "Song1"), moved);
        // MakeLevel also puts a folder "inner" into the level; this list would show it if it had
        // moved along.
        Assert.Equal(["main.zvlevel"], Directory.GetFileSystemEntries(moved).Select(Path.GetFileName));
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(target, "Song")));
    }

    [Fact]
    public void A_level_is_copied_whole_to_another_disk()
    {
        // On Linux this folder is usually a file system in memory. A folder can't simply be
        // renamed from one file system to another, so the level has to be copied.
        const string Memory = "/dev/shm";
        if (!Directory.Exists(Memory))
            return;
        var source = Directory.CreateTempSubdirectory("level").FullName;
        // Takes over the unique name of the temporary folder, so that test runs at the same time
        // don't share a target.
        var target = Path.Combine(Memory, Path.GetFileName(source));
        Directory.CreateDirectory(target);
        try
        {
            var moved = ZVPackageInstaller.MoveZVLevelFolder(MakeLevel(source), target);
            Assert.False(ZVPackageInstaller.anyErrors, ZVPackageInstaller.errorMessage);
            // Just one entry may be there, so no half-finished copy stays beside the level.
            Assert.Equal([moved], Directory.GetFileSystemEntries(target));
            Assert.True(File.Exists(Path.Combine(moved, "main.zvlevel")));
        }
        finally
        {
            Headless.DeleteFolder(source);
            Headless.DeleteFolder(target);
        }
    }

    private static string MakeLevel(string parent)
    {
        var level = Path.Combine(parent, "Song");
        Directory.CreateDirectory(Path.Combine(level, "inner"));
        File.WriteAllText(Path.Combine(level, "inner", "x.txt"), "");
        File.WriteAllText(Path.Combine(level, "main.zvlevel"), "");
        return level;
    }
}
