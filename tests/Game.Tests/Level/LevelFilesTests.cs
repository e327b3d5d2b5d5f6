/*
 * Tests how files of a level are looked up by name and how packages are unpacked, mostly with
 * input that must be refused. The constructor starts a headless game, and each test builds real
 * files in a temporary folder with Write and Pack. Lookups go through LevelFiles, packages through
 * ZVPackageInstaller or straight through ZipUtils. The installer returns null on failure and tells
 * the reason in static members, which are read right after the call. Many tests end by listing the
 * folder, where only the package itself may be left.
 */
using System.IO.Compression;
using Xunit;

namespace Zomvara.Game.Tests;

public sealed class LevelFilesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("level").FullName;

    // Refusals are told in the player's language.
    private readonly TestFolder player = new();
    private readonly Headless game;

    public LevelFilesTests() => game = player.Play();

    public void Dispose()
    {
        // The game goes first, because it runs on the player folder that is deleted next.
        game.Dispose();
        player.Dispose();
        Headless.DeleteFolder(folder);
    }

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
        // This file really exists beside the level, so "../secret.txt" can't pass the test merely
        // by pointing at nothing.
        Write("secret.txt");

        // A refused name gives null, which counts as not found. The separator at the end matters:
        // without it, a path in a sibling such as "level2" would also begin with the level's
        // folder.
        Assert.Equal(found, LevelFiles.Find(level, name) is { } path && path.StartsWith(level + Path.DirectorySeparatorChar));
    }

    [Fact]
    public void A_name_in_another_case_is_found_as_soon_as_the_file_is_there()
    {
        // This lookup comes before the file exists, so an answer or a listing kept from it would
        // make the second one fail.
        Assert.Null(LevelFiles.Find(folder, "song.ogg"));
        Write("Song.ogg");
        // As if some time had passed: the clock of a file system can be slower than this test.
        Directory.SetLastWriteTimeUtc(folder, DateTime.UtcNow.AddSeconds(1));
        Assert.Equal(Path.Combine(folder, "Song.ogg"), LevelFiles.Find(folder, "song.ogg"));
    }

    [Fact]
    public void A_package_that_would_write_elsewhere_is_refused_and_leaves_nothing()
    {
        var package = Pack("evil.zvzip", "main.zvlevel", "../outside.txt");

        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(package));
        Assert.True(ZVPackageInstaller.anyErrors);
        // The entry "../outside.txt" would land beside the package if it escaped, and this list
        // holds both files and folders, so it shows that as well as a leftover folder.
        Assert.Equal([package], Directory.EnumerateFileSystemEntries(folder));
    }

    [Fact]
    public void A_link_never_leads_out_of_the_levels_folder_and_a_pipe_is_no_file()
    {
        // The test needs the mkfifo program and Unix paths such as /dev/zero.
        if (OperatingSystem.IsWindows())
            return;
        var level = Path.Combine(folder, "level");
        Write("level/song.ogg");
        Write("outside/secret.png");
        // A relative link whose target stays in the level's folder is allowed, as the first check
        // below expects.
        File.CreateSymbolicLink(Path.Combine(level, "own.ogg"), "song.ogg");
        File.CreateSymbolicLink(Path.Combine(level, "link.png"), Path.Combine(folder, "outside/secret.png"));
        File.CreateSymbolicLink(Path.Combine(level, "round.png"), "round.png");
        Directory.CreateSymbolicLink(Path.Combine(level, "dir"), "../outside");
        // Neither this link nor its text names a place outside: it leads there only through "dir",
        // which is a link itself. So looking at the last link alone isn't enough.
        File.CreateSymbolicLink(Path.Combine(level, "second.png"), "dir/secret.png");
        // Reading this device never reaches an end, and opening the pipe below for reading would
        // wait for a writer. Both must be refused before anything reads them.
        File.CreateSymbolicLink(Path.Combine(level, "zero.png"), "/dev/zero");
        System.Diagnostics.Process.Start("mkfifo", Path.Combine(level, "pipe.png")).WaitForExit();

        Assert.NotNull(LevelFiles.Find(level, "own.ogg"));
        Assert.All(
            ["link.png", "round.png", "dir/secret.png", "second.png", "zero.png", "pipe.png"],
            name => Assert.Null(LevelFiles.Find(level, name))
        );
        Assert.Null(LevelFiles.FindDirectory(level, "dir"));
    }

    [Fact]
    public void A_small_package_that_would_fill_the_disk_is_refused()
    {
        var package = Path.Combine(folder, "big.zvzip");
        // Writes 100 blocks of 1048576 zero bytes, about 105 million bytes, which deflate to a
        // small file. Both streams have to be closed before the package is read, since the zip
        // directory is written only at the end.
        using (var archive = ZipFile.Open(package, ZipArchiveMode.Create))
        using (var entry = archive.CreateEntry("big.png").Open())
            for (var megabyte = 0; megabyte < 100; megabyte++)
                entry.Write(new byte[1 << 20]);

        // ZipUtils throws, while the installer turns the same refusal into null. Both ways must
        // leave nothing behind, so the list of files is checked after the two.
        Assert.Contains("Too large", Assert.Throws<RefusedFileException>(() => ZipUtils.Unzip(package, folder)).Message);
        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(package));
        Assert.Equal([package], Directory.EnumerateFileSystemEntries(folder));
    }

    [Fact]
    public void A_package_with_very_deep_folders_is_refused()
    {
        // 1800 times "a/" and a "b" make a name of 3601 characters, 1800 folders deep.
        var package = Pack("deep.zvzip", "main.zvlevel", string.Concat(Enumerable.Repeat("a/", 1800)) + "b");

        Assert.Contains("folders", Assert.Throws<RefusedFileException>(() => ZipUtils.Unzip(package, Path.Combine(folder, "new"))).Message);
        Assert.Equal([package], Directory.EnumerateFileSystemEntries(folder));
    }

    /// <summary>To Windows, "Song.OGG" and "song.ogg" are such files too.</summary>
    [Fact]
    public void Two_files_of_one_name_are_refused()
    {
        // A zip archive may hold two entries of the same name, so Pack really writes "song.ogg"
        // twice.
        var package = Pack("twins.zvzip", "main.zvlevel", "song.ogg", "song.ogg");

        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(package));
        Assert.Contains("same name", ZVPackageInstaller.errorMessage);
        Assert.Equal([package], Directory.EnumerateFileSystemEntries(folder));
    }

    [Fact]
    public void Only_what_levels_use_is_unpacked()
    {
        var path = ZVPackageInstaller.UnzipAndFindLevel(
            Pack(
                "pack.zvzip",
                "main.zvlevel",
                "a.PNG",
                "LICENCE",
                "read.me.txt",
                "open.lnk",
                "open.URL",
                "open.lnk.",
                ".directory",
                "sub/a.exe"
            )
        );
        var found = Directory.GetFiles(Path.GetDirectoryName(path)!, "*", SearchOption.AllDirectories).Select(Path.GetFileName);
        // Sorted without regard to case, "a.PNG" comes before "LICENCE"; an ordinal sort would put
        // the capital L first. "open.lnk." is in the package because Windows drops a dot at the
        // end of a name, which would turn it into a shortcut.
        Assert.Equal(["a.PNG", "LICENCE", "main.zvlevel", "read.me.txt"], found.Order(StringComparer.OrdinalIgnoreCase));
    }

    [Fact]
    public void A_package_may_hold_its_own_folder()
    {
        // Pack writes text into each entry, so even the folder entry "./" has content here and
        // must not stop the unpacking.
        var path = ZVPackageInstaller.UnzipAndFindLevel(Pack("pack.zvzip", "./", "./main.zvlevel"));
        Assert.Equal("main.zvlevel", Path.GetFileName(path));
    }

    /// <summary>
    /// The place in the package doesn't decide: "main.zvlevel" wins as the first entry,
    /// "song.zvlevel" wins as the second. A main level in a subfolder also goes before another
    /// level at the top.
    /// </summary>
    [Theory]
    [InlineData("main.zvlevel", "a.zvlevel", "main.zvlevel")]
    [InlineData("backup.zvlevel", "song.ZVLEVEL", "song.ZVLEVEL")]
    [InlineData("backup.zvlevel", "song.ogg", "backup.zvlevel")]
    [InlineData("other.zvlevel", "sub/main.zvlevel", "sub/main.zvlevel")]
    [InlineData("song_old.zvlevel", "song.zvlevel", "song.zvlevel")]
    public void The_main_level_of_a_package_is_found(string first, string second, string main)
    {
        // The name "pack" is taken, so the package has to go to "pack0", which the expected path
        // below relies on.
        Directory.CreateDirectory(Path.Combine(folder, "pack"));
        var path = ZVPackageInstaller.UnzipAndFindLevel(Pack("pack.zvzip", first, second));

        Assert.Equal(Path.Combine(folder, "pack0", main), path);
    }

    [Fact]
    public void A_file_that_is_no_package_is_told()
    {
        Write("text.zvzip");
        // The file can be opened but holds plain words, so the message is about a false zip. The
        // missing file further down can't be opened at all and gets another message.
        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(Path.Combine(folder, "text.zvzip")));
        Assert.Equal(ZVString.Get("zvPackageInstaller.fakeZipError"), ZVPackageInstaller.errorMessage);
        Assert.Null(ZVPackageInstaller.UnzipAndFindLevel(Path.Combine(folder, "missing.zvzip")));
        Assert.Equal(ZVString.Get("zvPackageInstaller.fileAccessError"), ZVPackageInstaller.errorMessage);
    }

    private void Write(string name)
    {
        var path = Path.Combine(folder, name);
        // Names such as "level/sub/a.png" need their folders first, since WriteAllText doesn't
        // make them.
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "some text");
    }

    private string Pack(string name, params string[] entries)
    {
        var path = Path.Combine(folder, name);
        using var archive = ZipFile.Open(path, ZipArchiveMode.Create);
        foreach (var entry in entries)
        {
            // Disposed at the end of each round, because an archive in Create mode allows only one
            // open entry at a time. The archive itself is closed on return, so the caller gets the
            // path of a finished package.
            using var text = new StreamWriter(archive.CreateEntry(entry).Open());
            text.Write("{}");
        }
        return path;
    }
}
