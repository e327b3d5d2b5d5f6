/*
 * Holds the names, keys, limits and colours that levels and their editor share. The class has a
 * static constructor that loads the table of tab events, so the first use of a static readonly
 * field here also reads that table. The constants are compiled into the code that uses them and
 * start no such loading.
 */
using System.Text;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Fixed values of levels and of their editor.</summary>
public static partial class ZVEditorConstants
{
    /// <summary>The version that every written level has.</summary>
    public const int CurrentVersion = 67;
    /// <summary>
    /// Built from CurrentVersion, so 67 shows as "r67" and a new version number needs no second
    /// change here.
    /// </summary>
    public static readonly string DisplayVersion = $"r{CurrentVersion}";

    /// <summary>The encoding of level files. They are written with a byte order mark, and read with or without one.</summary>
    public static readonly Encoding DefaultLevelEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: true);

    public const string DefaultPlaySongFilename = "sndOrientalTechno";
    public const string SettingsKey = "settings";
    public const string RowsKey = "rows";
    public const string DecorationsKey = "decorations";
    public const string EventsKey = "events";
    public const string ConditionalsKey = "conditionals";
    public const string BookmarksKey = "bookmarks";

    /// <summary>The colours that tell the four windows apart.</summary>
    public static readonly Color[] windowColors = [Color.Rgb(0xffbb00), Color.Rgb(0xff66bb), Color.Rgb(0x33dd99), Color.Rgb(0x8455e0)];

    public const string ColorPaletteKey = "colorPalette";
    public const string EventsTypeKey = "type";
    public const string BorderKey = "border";
    public const string BorderColorKey = "borderColor";
    public const string LegacyBorderOpacityKey = "borderOpacity";
    public const string TintKey = "tint";
    public const string TintColorKey = "tintColor";
    public const string LegacyTintOpacityKey = "tintOpacity";
    /// <summary>
    /// The namespace, a dot and LevelEventClassName. Being plain text, it doesn't follow when the
    /// namespace or the event classes are renamed.
    /// </summary>
    public const string LevelEventClassFullName = "ZVLevelEditor.LevelEvent_";
    public const string LevelEventClassName = "LevelEvent_";
    public const string EditorStringsKey = "editor.";
    public const string WhiteHexColor = "ffffff";
    public const string DefaultHexColor = "000000";
    public const string DefaultHexColorWithAlpha = "00000000";
    public const string InternalSoundPrefix = "snd";

    public const int MaxRowsPerPage = 4;
    /// <summary>
    /// OnTopIndex is the number just after the rooms 0 to 3, so the two have to change together.
    /// </summary>
    public const int RoomCount = 4;
    /// <summary>
    /// windowColors has one colour for each window and has to grow with this count.
    /// </summary>
    public const int WindowCount = 4;

    /// <summary>The number of the layer above all rooms.</summary>
    public const int OnTopIndex = 4;
    public const int ColorPaletteSize = ZVLevelData.ColorPaletteSize;

    /// <summary>
    /// Eight hex digits each, the last two for opacity: "ff0000ff" is solid red, and the last entry
    /// is fully transparent. Nothing ties the number of entries to ColorPaletteSize.
    /// </summary>
    public static readonly string[] defaultColorPalette =
    [
        "000000ff",
        "ffffffff",
        "7f7f7fff",
        "c3c3c3ff",
        "880015ff",
        "b97a57ff",
        "ff0000ff",
        "ffaec9ff",
        "ff7f27ff",
        "ffc90eff",
        "fff200ff",
        "efe4b0ff",
        "22b14cff",
        "b5e61dff",
        "00a2e8ff",
        "99d9eaff",
        "3f48ccff",
        "7092beff",
        "a349a4ff",
        "c8bfe7ff",
        "00000000",
    ];
}
