using ZVLevelEditor;

namespace Zomvara;

/// <summary>The document of a level: everything in its file, upgraded to the current version.</summary>
public sealed partial class ZVLevelData
{
    public const int ColorPaletteSize = 21;

    /// <summary>
    /// The level that is played or edited: the one that was read last. Reading only the settings of others leaves it alone.
    /// </summary>
    public static ZVLevelData? current;

    /// <summary>All events in the order in which they run, with those that make rows and decorations.</summary>
    public List<LevelEvent_Base> levelEvents = [];
    public List<LevelEvent_MakeRow> rows = [];
    public List<LevelEvent_MakeSprite> sprites = [];
    public List<Conditional> conditionals = [];

    /// <summary>The conditions by their ids, while the level plays and they can't change.</summary>
    private Dictionary<int, Conditional>? conditionalsById;
    public List<BookmarkData> bookmarks = [];
    public ZVLevelSettings settings;

    /// <summary>The level's colours as RRGGBBAA. Unused entries are null.</summary>
    public string?[] colorPalette = new string?[ColorPaletteSize];
    public LevelErrorName errorName = LevelErrorName.None;

    /// <summary>
    /// A part of the file couldn't be read and is missing here. Before this document is saved over the file, the file needs a backup.
    /// </summary>
    public bool somethingLeftOut;
    public bool usesWindowDance;
    public int windowCount = 1;

    public ZVLevelData() => settings = new ZVLevelSettings(ZVEditorConstants.CurrentVersion);

    /// <summary>Makes a document from lists that the caller keeps and may change.</summary>
    public ZVLevelData(
        ZVLevelSettings settings,
        List<LevelEvent_MakeRow> rows,
        List<LevelEvent_Base> levelEvents,
        List<Conditional> conditionals,
        List<LevelEvent_MakeSprite> sprites,
        List<BookmarkData> bookmarks,
        string?[] colorPalette
    )
    {
        this.settings = settings;
        this.rows = rows;
        this.levelEvents = levelEvents;
        this.conditionals = conditionals;
        this.sprites = sprites;
        this.bookmarks = bookmarks;
        this.colorPalette = colorPalette;
    }

    public string? GetFirstSongFileName() => FirstSong?.song.filename;

    /// <summary>The offset of the first song, in milliseconds.</summary>
    public float GetFirstSongOffset() => FirstSong?.song.offset ?? 0;

    /// <summary>
    /// The tempo of this song. When the level doesn't play it, that of its first song, or the first tempo that an event sets.
    /// </summary>
    public float GetSongBPM(string? songName)
    {
        var song = levelEvents.OfType<LevelEvent_PlaySong>().FirstOrDefault(other => other.song.filename == songName) ?? FirstSong;
        return song?.bpm
            ?? levelEvents.OfType<LevelEvent_SetBeatsPerMinute>().FirstOrDefault()?.beatsPerMinute
            ?? CustomLevelData.DefaultBpm;
    }

    /// <summary>Must be called before the level plays: its events look for their conditions again and again.</summary>
    internal void IndexConditionals() =>
        conditionalsById = conditionals.DistinctBy(static c => c.id).ToDictionary(static c => c.id, static c => c);

    /// <summary>The condition that a reference means. Null when there is none.</summary>
    internal Conditional? FindConditional(ConditionalID reference) =>
        conditionalsById is null || reference.global
            ? Conditionals.Find(reference, conditionals)
            : conditionalsById.GetValueOrDefault(reference.numID);

    internal static void ResetStatics() => current = null;

    private LevelEvent_PlaySong? FirstSong => levelEvents.OfType<LevelEvent_PlaySong>().FirstOrDefault();
}
