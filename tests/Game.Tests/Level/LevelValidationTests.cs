/*
 * Tests the checks that LevelValidation makes on settings, on the file for two players and on the
 * events that end a level, and also the hash by which a level is known. Good gives settings
 * without a fault, and the repair test changes them to bring out many faults at once. The files
 * that the settings name are made in a temporary folder, because the checks look for them on disk.
 */
using Xunit;
using ZVLevelEditor;
using static Zomvara.LevelErrorName;

namespace Zomvara.Game.Tests;

public sealed class LevelValidationTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("level").FullName;

    public void Dispose() => Headless.DeleteFolder(folder);

    private ZVLevelSettings Good()
    {
        // The picture must exist before the settings are checked. One byte is enough for these
        // checks, and the capital extension shows that case doesn't matter.
        File.WriteAllBytes(Path.Combine(folder, "shot.PNG"), [1]);
        return new ZVLevelSettings
        {
            artist = "A",
            song = "B",
            author = "C",
            tags = "one, two",
            previewImageName = "shot.PNG",
            syringeIconName = "shot.PNG",
            songLabelHue = 1,
        };
    }

    [Fact]
    public void Good_settings_pass() => Assert.Empty(LevelValidation.GetLevelSettingsErrors(folder, Good()));

    [Fact]
    public void Repair_leaves_only_what_nobody_can_mend()
    {
        // The lengths lie just above what is allowed: 257 letters for the artist and 1001 for the
        // description. The tags have 513 times 2, that is 1026 characters.
        var settings = Good() with
        {
            artist = new string('a', 257),
            song = "  ",
            tags = string.Concat(Enumerable.Repeat("a,", 513)),
            description = new string('d', 1001),
            previewImageName = "shot.bmp",
            syringeIconName = "../shot.PNG",
            previewSongStartTime = -1,
            previewSongDuration = 90,
            canBePlayedOn = LevelPlayMode.None,
            songLabelHue = 50,
            rankMaxMistakes = null,
            previewSongName = "gone.ogg",
        };
        // The order counts, since Assert.Equal compares the lists place by place. The duration of
        // 90 brings no entry here, although the repair below changes it.
        Assert.Equal(
            [
                ArtistLength,
                SongNull,
                TagsLength,
                DescriptionLength,
                PreviewImageWrongExtension,
                SyringeIconFileNotFound,
                PreviewSongFileNotFound,
                CanBePlayedOnNull,
                SongLabelHueOutRange,
                RankMaxMistakesNull,
                PreviewSongStartTimeNegative,
            ],
            LevelValidation.GetLevelSettingsErrors(folder, settings)
        );

        // The mended settings come back through the ref parameter, and the result holds the faults
        // that remain: 4 of the 11 above. A missing song title or file can't be made up.
        var left = LevelValidation.ForceSettingsValidation(folder, ref settings);

        Assert.Equal([SongNull, PreviewImageWrongExtension, SyringeIconFileNotFound, PreviewSongFileNotFound], left);
        Assert.Equal(("shot.bmp", "../shot.PNG"), (settings.previewImageName, settings.syringeIconName));
        // Values that are too large go down to the limit rather than to a default: 90 becomes 20,
        // a hue of 50 becomes 1, and 257 letters become 256.
        Assert.Equal((20f, 1f, 256), (settings.previewSongDuration, settings.songLabelHue, settings.artist!.Length));
        // The lower bound fails a repair that drops far more of the 1026 characters than it needs
        // to.
        Assert.InRange(settings.tags!.Length, 1000, LevelValidation.MaxTagTotalLength);
    }

    [Theory]
    [InlineData("two.zvlevel", "{ \"rows\": [], \"events\": [] }", None)]
    [InlineData("two.json", "{ \"rows\": [], \"events\": [] }", Separate2PLevelWrongExtension)]
    [InlineData("two.zvlevel", "{}", Separate2PLevelDeserialization)]
    [InlineData("two.zvlevel", null, Separate2PLevelDeserialization)]
    public void The_file_for_two_players_must_hold_a_level(string name, string? text, LevelErrorName error)
    {
        // A null text means that the file isn't written, so the last case is a missing file.
        if (text is not null)
            File.WriteAllText(Path.Combine(folder, name), text);
        Assert.Equal(error, LevelValidation.GetSeparate2PLevelErrors(folder, name));
    }

    [Theory]
    [InlineData(2, FinishLevelEventNumberNotEnough)]
    [InlineData(3, None)]
    public void The_end_of_a_level_has_three_steps(int steps, LevelErrorName error) =>
        Assert.Equal(error, LevelValidation.GetFinishLevelEventError(Enumerable.Range(0, steps).Select(_ => new LevelEvent_FinishLevel())));

    [Fact]
    public void A_level_is_known_by_its_makers_or_by_its_old_folder()
    {
        // The expected hash is written out, so a change in how it is built shows here. The
        // comparison below couldn't tell, because both of its sides would change together.
        Assert.Equal(
            "902fbdd2b1df0c4f70b4a5d23525e932",
            new CustomLevelData
            {
                settings = new()
                {
                    author = "A",
                    artist = "B",
                    song = "C",
                },
            }.Hash
        );
        // For an old level, the folder name takes the place of the author, with no artist and no
        // song. The path ends in a separator, after which Path.GetFileName would find an empty
        // name.
        Assert.Equal(
            new CustomLevelData
            {
                settings = new()
                {
                    author = "My Level",
                    artist = null,
                    song = "",
                },
            }.Hash,
            new CustomLevelData { path = Path.Combine(folder, "My Level") + Path.DirectorySeparatorChar, isLegacyLevel = true }.Hash
        );
    }
}
