/*
 * Level folders and the cache file lie on disk below the folder of a TestFolder, and the tests
 * read them through LevelFolderReader.Read with a LevelCache. Most tests write a level, read it,
 * change something on disk and read it again, to see whether the cached entry or the file decides.
 * Known() loads the cache file into a new object, so entries pass from one cache to the next only
 * if Save was called in between.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>How levels get from their folders into the list, with and without the cache.</summary>
public sealed class LevelCacheTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Headless game;

    /// <summary>
    /// Field initializers run before this body, so the folder is there when the game starts from
    /// it.
    /// </summary>
    public LevelCacheTests() => game = folder.Play();

    public void Dispose()
    {
        // The game was started from the folder, so it ends before the folder goes.
        game.Dispose();
        folder.Dispose();
    }

    private string CacheFile => Path.Combine(folder.Path, "LevelsCache.zv");

    private string LevelFolder(string name) => Path.Combine(folder.Path, "Levels", name);

    /// <summary>
    /// What an earlier cache has not saved is missing here, and a file that doesn't exist yet must
    /// be accepted too.
    /// </summary>
    private LevelCache Known()
    {
        var cache = new LevelCache(CacheFile);
        cache.Read();
        return cache;
    }

    [Fact]
    public void An_unchanged_level_is_listed_without_opening_its_file()
    {
        // The text puts \" into the JSON, which is read as a plain quote: Song "1".
        var level = LevelFolders.Write(LevelFolder("A"), LevelFolders.Text("Song \\\"1\\\""));
        var main = Path.Combine(level, "main.zvlevel");
        var first = Known();
        Assert.Equal("Song \"1\"", LevelFolderReader.Read(level, first)!.name);
        first.Save();

        // The text is broken now, but the time says that nothing has changed.
        var written = File.GetLastWriteTimeUtc(main);
        File.WriteAllText(main, "{");
        // Writing has set a new time, so the old one is put back to make the file look untouched.
        File.SetLastWriteTimeUtc(main, written);
        var second = Known();
        var listed = LevelFolderReader.Read(level, second)!;
        // The file holds only a brace now, so all three values must come from the cache. Tempo 123
        // and offset 12 stem from the PlaySong event, not from the settings.
        Assert.Equal(("Song \"1\"", 123f, 12f), (listed.name, listed.settings.bpm, listed.settings.firstSongoffset));
        Assert.Equal(main, listed.mainZVLevelFilePath);

        // Another time makes the entry stale: the file is opened, turns out to be broken, and the
        // level is not listed.
        File.SetLastWriteTimeUtc(main, written.AddSeconds(2));
        Assert.Null(LevelFolderReader.Read(level, second));
        second.Save();
        var third = Known();
        // No level is read with this cache before, so no entry may remain.
        third.RemoveUnused();
        Assert.Equal(0, third.Count);
    }

    [Fact]
    public void Endless_texts_of_an_earlier_version_are_cut()
    {
        var earlier = Known();
        var settings = new ZVLevelSettings { artistLinks = new string('a', 2 * LevelBudget.MaxText), song = "Song" };
        // The text is twice as long as allowed. After saving and loading, exactly MaxText letters
        // are left, and the short song is whole.
        earlier.AddOrUpdate("Local/A", settings);
        earlier.Save();
        Assert.True(Known().TryGet("Local/A", out var known));
        Assert.Equal((LevelBudget.MaxText, "Song"), (known.artistLinks!.Length, known.song));
    }

    [Fact]
    public void A_linked_level_is_read_again_after_a_change_where_it_leads()
    {
        // Windows lets only some users make links.
        if (OperatingSystem.IsWindows())
            return;
        var shared = Path.Combine(LevelFolders.Write(Path.Combine(folder.Path, "Shared"), LevelFolders.Text("Before")), "main.zvlevel");
        // The hour makes sure that the later write gives the target another time. The link itself
        // doesn't change, so its own time would tell nothing.
        File.SetLastWriteTimeUtc(shared, DateTime.UtcNow.AddHours(-1));
        var level = Directory.CreateDirectory(LevelFolder("Linked")).FullName;
        File.CreateSymbolicLink(Path.Combine(level, "main.zvlevel"), shared);
        var cache = Known();
        Assert.Equal("Before", LevelFolderReader.Read(level, cache)!.name);
        File.WriteAllText(shared, LevelFolders.Text("After"));
        Assert.Equal("After", LevelFolderReader.Read(level, cache)!.name);
    }

    [Fact]
    public void A_picture_that_was_missing_is_found_once_it_is_there()
    {
        var level = LevelFolders.Write(LevelFolder("A"), LevelFolders.Text("A"));
        var picture = Path.Combine(level, "cover.png");
        File.Move(picture, picture + ".away");
        var cache = Known();
        // This puts the level into the cache while the picture is away. Moving the picture back
        // leaves main.zvlevel as it was, so its time can't reveal the change.
        LevelFolderReader.Read(level, cache);
        File.Move(picture + ".away", picture);
        Assert.Equal("cover.png", LevelFolderReader.Read(level, cache)!.settings.previewImageName);
    }

    [Fact]
    public void An_old_level_is_named_after_its_files_and_folders()
    {
        var level = LevelFolders.Write(LevelFolder("Tide"), LevelFolders.Text("", ""), "waves.zvlevel");
        // An empty second level file must not be taken for the level.
        LevelFolders.Write(LevelFolder("Tide"), "", "backup.zvlevel");
        var listed = LevelFolderReader.Read(level, Known())!;

        Assert.True(listed.isLegacyLevel);
        // With song and artist empty, the name comes from the file, the song from its folder and
        // the artist from the folder above. The text says OnePlayerOnly, yet an old level counts
        // for both modes.
        Assert.Equal(("waves", "Tide", "Levels"), (listed.name, listed.settings.song, listed.settings.artist));
        Assert.Equal(LevelPlayMode.BothModes, listed.settings.canBePlayedOn);
    }

    [Fact]
    public void A_level_that_is_saved_under_its_new_name_is_listed_instead_of_the_old_file()
    {
        var level = LevelFolders.Write(LevelFolder("Tide"), LevelFolders.Text("Before"), "waves.zvlevel");
        var cache = Known();
        Assert.Equal("Before", LevelFolderReader.Read(level, cache)!.settings.song);
        // Both files lie in the folder now, and the cache still knows the old one.
        LevelFolders.Write(level, LevelFolders.Text("After"));
        var listed = LevelFolderReader.Read(level, cache)!;
        Assert.Equal((false, "After"), (listed.isLegacyLevel, listed.settings.song));
    }

    [Fact]
    public void A_folder_that_leads_into_itself_is_only_one_that_has_no_level()
    {
        if (OperatingSystem.IsWindows())
            return;
        var round = Directory.CreateDirectory(LevelFolder("Round")).FullName;
        Directory.CreateSymbolicLink(Path.Combine(round, "again"), round);
        // The first link leads to the folder itself, this one to its parent. Following them would
        // never end.
        Directory.CreateSymbolicLink(Path.Combine(round, "and again"), "..");
        Assert.Null(LevelFolderReader.Read(round, Known()));
    }

    /// <summary>
    /// Nothing at all, a list instead of an object, missing rows and events, a number as settings,
    /// and settings with nothing but a version.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[]")]
    [InlineData("{ \"settings\": {} }")]
    [InlineData("{ \"settings\": 5, \"rows\": [], \"events\": [] }")]
    [InlineData("{ \"settings\": { \"version\": 67 }, \"rows\": [], \"events\": [] }")]
    public void A_damaged_level_is_not_listed_and_says_why(string text)
    {
        var level = LevelFolders.Write(LevelFolder("Broken"), text);
        Assert.Null(LevelFolderReader.Read(level, Known()));
        Assert.Contains(game.Lines, static line => line.Contains("Error loading") && line.Contains("Broken"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("no list")]
    [InlineData("{ \"Local/0\": 5 }")]
    [InlineData("{ \"Local/0\": { \"firstSongOffset\": [] } }")]
    [InlineData(null)]
    public void A_damaged_cache_costs_only_time(string? damage)
    {
        var cache = Known();
        for (var i = 0; i < 3; i++)
            LevelFolderReader.Read(LevelFolders.Write(LevelFolder($"{i}"), LevelFolders.Text($"Song {i}")), cache);
        cache.Save();
        // Null stands for a file of which the end is missing.
        File.WriteAllText(CacheFile, damage ?? File.ReadAllText(CacheFile)[..^100]);

        // Whatever the damage, reading must not throw. The names then come from the level files,
        // and saving yields a whole cache with three entries again.
        var read = Known();
        for (var i = 0; i < 3; i++)
            Assert.Equal($"Song {i}", LevelFolderReader.Read(LevelFolder($"{i}"), read)!.name);
        read.Save();
        Assert.Equal(3, Known().Count);
    }
}
