using ZVLevelEditor;

namespace Zomvara;

/// <summary>A level: what its file holds, read, upgraded and ready to be played, edited or written again.</summary>
public sealed partial class ZVLevelData
{
    public const int ColorPaletteSize = 21;

    /// <summary>The level that is played or edited: the one that was read last. Reading only the settings of others leaves it alone.</summary>
    public static ZVLevelData? current;

    /// <summary>Every event, rows and decorations included, in the order in which they run.</summary>
    public List<LevelEvent_Base> levelEvents = [];
    public List<LevelEvent_MakeRow> rows = [];
    public List<LevelEvent_MakeSprite> sprites = [];
    public List<Conditional> conditionals = [];
    public List<BookmarkData> bookmarks = [];
    public ZVLevelSettings settings;

    /// <summary>RRGGBBAA; entries that were never filled are null.</summary>
    public string?[] colorPalette = new string?[ColorPaletteSize];
    public LevelErrorName errorName = LevelErrorName.None;

    /// <summary>Something in the file could not be read and is missing here: keep the old file before this is saved over it.</summary>
    public bool somethingLeftOut;
    public bool usesWindowDance;
    public int windowCount = 1;

    public ZVLevelData() => settings = new ZVLevelSettings(ZVEditorConstants.CurrentVersion);

    /// <summary>A document over lists that somebody else keeps.</summary>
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

    /// <summary>Milliseconds.</summary>
    public float GetFirstSongOffset() => FirstSong?.song.offset ?? 0;

    /// <summary>The tempo of that song, else of the first one, else the first tempo set.</summary>
    public float GetSongBPM(string? songName)
    {
        var song = levelEvents.OfType<LevelEvent_PlaySong>().FirstOrDefault(other => other.song.filename == songName) ?? FirstSong;
        return song?.bpm
            ?? levelEvents.OfType<LevelEvent_SetBeatsPerMinute>().FirstOrDefault()?.beatsPerMinute
            ?? CustomLevelData.DefaultBpm;
    }

    internal static void ResetStatics() => current = null;

    private LevelEvent_PlaySong? FirstSong => levelEvents.OfType<LevelEvent_PlaySong>().FirstOrDefault();
}
