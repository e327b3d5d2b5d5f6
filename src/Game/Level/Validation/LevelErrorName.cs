/*
 * Numbers the faults in groups, mostly a block of ten for each setting, which leaves room for
 * more. LevelErrorContainer parses these names from its resource, so a renamed member must be
 * renamed there too.
 */
namespace Zomvara;

/// <summary>What is wrong with a level.</summary>
public enum LevelErrorName
{
    /// <summary>
    /// Below zero because 0 is LevelDataNull; a default value of this type is therefore a fault.
    /// </summary>
    None = -1,
    LevelDataNull, LevelSettingsNull, LevelEventsNull, LevelRowsNull,
    ArtistNull = 10, ArtistLength,
    SongNull = 20, SongLength,
    AuthorNull = 30, AuthorLength,
    DescriptionLength = 40,
    PreviewImageNull = 50, PreviewImageWrongExtension, PreviewImageFileNotFound, PreviewImageFileSize,
    SyringeIconNull = 60, SyringeIconFileNotFound, SyringeIconWrongExtension, SyringeIconFileSize, SyringeIconDimensions,
    PreviewSongWrongExtension = 71, PreviewSongFileNotFound, PreviewSongStartTimeNegative, PreviewSongDurationOutRange,
    TagsNull = 80, TagsLength,
    CanBePlayedOnNull = 90,
    SongLabelHueOutRange = 100,
    RankMaxMistakesNull = 110,
    Separate2PLevelNull = 120, Separate2PLevelWrongExtension, Separate2PLevelNotFound, Separate2PLevelDeserialization,
    FinishLevelEventNumberNotEnough = 130,
}
