/*
 * Holds a level's settings and converts them to and from JSON. A constructor fills in the
 * defaults, Decode then overwrites them from a parsed object, and Encode writes them back under
 * the same keys. Some keys differ from their field names, such as songNameHue for songLabelHue, so
 * a key has to be changed in both methods together. Decode changes the struct in place, and a copy
 * of the struct shares the rank arrays and the mods list with the one it was copied from. Enums
 * are written by member name, so renaming a member changes the saved form.
 */
using ZVLevelEditor;

namespace Zomvara;

public enum SpecialArtistType
{
    None,
    AuthorIsArtist,
    PublicLicense,
}

public enum LevelDifficulty
{
    Easy,
    Medium,
    Tough,
    VeryTough,
}

public enum LevelPlayMode
{
    None,
    OnePlayerOnly,
    TwoPlayerOnly,
    BothModes,
}

public enum MultiplayerAppearance
{
    HorizontalStrips,
    Nothing,
}

/// <summary>
/// A new level starts with RunEventsOnPrebar, while a default struct, for which no constructor
/// runs, has the zero member, RunNormally.
/// </summary>
public enum FirstBeatBehavior
{
    RunNormally,
    RunEventsOnPrebar,
}

/// <summary>Who made a level and its song, how it is listed, who may play it, and a few choices for the run.</summary>
public struct ZVLevelSettings
{
    /// <summary>
    /// Decode cuts artist, song and author to this many chars: a song title of 300 keeps its first
    /// 256.
    /// </summary>
    private const int MaxArtistLength = 256;
    private const int MaxDescriptionLength = 1000;
    /// <summary>
    /// The order of the texts in rankDescription. The length also sets how many of them Decode
    /// reads and Encode writes, and each letter ends a localization key, such as
    /// editor.LevelSettings.defaultF.
    /// </summary>
    private static readonly string[] rankLetters = ["F", "D", "C", "B", "A", "S"];

    public int version;
    public string? artist;
    public string? song;
    public SpecialArtistType specialArtistType;
    public string? artistPermissionFileName;
    public string? artistLinks;
    public string? author;
    public LevelDifficulty difficulty;
    public bool seizureWarning;
    public string? previewImageName;
    public string? syringeIconName;
    public string? previewSongName;
    public float previewSongStartTime;
    public float previewSongDuration;
    public string? description;
    public string? tags;

    /// <summary>The hue of the level's label in the list, from 0 to 1.</summary>
    public float songLabelHue;
    public bool songLabelGrayscale;
    public LevelPlayMode canBePlayedOn;
    public string? separate2PLevelFilename;

    /// <summary>How many mistakes the ranks D, C, B and A allow.</summary>
    public int[]? rankMaxMistakes;

    /// <summary>The texts for ranks F, D, C, B, A and S.</summary>
    public string?[]? rankDescription;

    /// <summary>The built-in level whose class runs this file.</summary>
    public string? customClass;
    public MultiplayerAppearance multiplayerAppearance;
    public FirstBeatBehavior firstBeatBehavior;

    /// <summary>
    /// Words that switch something on, such as "noHands". Old levels get some when they are read, so that they play as before.
    /// </summary>
    public List<string>? mods;
    public string? inkFile;
    public float levelVolume;

    // Saved only in the game's own list of levels.
    public string? lastModifiedTime;
    public string? firstSongFileName;
    public float firstSongoffset;
    public float bpm;
    public string? mainZVLevelRelativePath;

    /// <summary>
    /// Without this constructor, new ZVLevelSettings() would give a zeroed struct, with null texts
    /// and a levelVolume of 0. A default value or an element of a new array still skips it, so the
    /// texts and arrays can be null.
    /// </summary>
    public ZVLevelSettings()
        : this(ZVEditorConstants.CurrentVersion) { }

    /// <summary>The settings of a new level, which always has the current version.</summary>
    public ZVLevelSettings(int version)
    {
        this.version = ZVEditorConstants.CurrentVersion;
        artist = song = artistPermissionFileName = artistLinks = author = "";
        difficulty = LevelDifficulty.Medium;
        previewImageName = syringeIconName = previewSongName = "";
        previewSongDuration = 10;
        description = tags = "";
        // From 0 up to, but not including, 1. Decode leaves this random hue in place when a file
        // has no songNameHue, so the hue can then differ from one reading to the next.
        songLabelHue = Random.Shared.NextSingle();
        canBePlayedOn = LevelPlayMode.OnePlayerOnly;
        separate2PLevelFilename = "";
        // The spread makes a new array, so that changing one level's limits doesn't change the
        // shared defaults.
        rankMaxMistakes = [.. LevelValidation.DefaultRankMaxMistakes];
        rankDescription = [.. rankLetters.Select(letter => ZVString.Get($"editor.LevelSettings.default{letter}"))];
        firstBeatBehavior = FirstBeatBehavior.RunEventsOnPrebar;
        inkFile = "";
        levelVolume = 1;
        lastModifiedTime = firstSongFileName = mainZVLevelRelativePath = "";
    }

    /// <summary>
    /// A null artist or song counts as empty, and the separator stays even then.
    /// </summary>
    public readonly string levelName => $"{artist} - {song}";

    /// <summary>How many mistakes each rank allows, from F to S.</summary>
    public readonly float[] rankLowerBounds => [float.MaxValue, .. rankMaxMistakes!.Select(mistakes => (float)mistakes), 0];

    /// <summary>Writes the settings, one on each line.</summary>
    public readonly void Encode(LevelText text, bool includeCacheData)
    {
        // These helpers end each member with a comma, so another member has to follow the last one
        // they write. That is rankDescription, which closes without a comma; a new setting belongs
        // before it.
        void Text(string key, string? value) => Member(text, key).AddQuoted(value).Add(", ").Line();
        void Number(string key, float value) => Member(text, key).Add(value).Add(", ").Line();
        void Switch(string key, bool value) => Member(text, key).Add(value).Add(", ").Line();

        // With cache data, the version that was read is kept. Otherwise the current one is
        // written, whatever version the settings were loaded with.
        Member(text, "version").Add(includeCacheData ? version : ZVEditorConstants.CurrentVersion).Add(", ").Line();
        Text("artist", artist);
        Text("song", song);
        Text("specialArtistType", specialArtistType.ToString());
        Text("artistPermission", artistPermissionFileName);
        Text("artistLinks", artistLinks);
        Text("author", author);
        Text("difficulty", difficulty.ToString());
        Switch("seizureWarning", seizureWarning);
        Text("previewImage", previewImageName);
        Text("syringeIcon", syringeIconName);
        Text("previewSong", previewSongName);
        Number("previewSongStartTime", previewSongStartTime);
        Number("previewSongDuration", previewSongDuration);
        Number("songNameHue", songLabelHue);
        Switch("songLabelGrayscale", songLabelGrayscale);
        Text("description", description);
        Text("tags", tags);
        Text("separate2PLevelFilename", separate2PLevelFilename);
        Text("canBePlayedOn", canBePlayedOn.ToString());
        Text("firstBeatBehavior", firstBeatBehavior.ToString());
        // Decode looks for these keys in either case and leaves the fields alone when they are
        // absent.
        if (includeCacheData)
        {
            Text("mainZVLevelRelativePath", mainZVLevelRelativePath);
            Text("lastModifiedTime", lastModifiedTime);
            Text("firstSong", firstSongFileName);
            Number("firstSongOffset", firstSongoffset);
            Number("bpm", bpm);
        }
        // Left out rather than written empty. Decode then keeps the value that the field has,
        // which is null in a new struct.
        if (!string.IsNullOrEmpty(customClass))
            Text("customClass", customClass);
        if (!string.IsNullOrEmpty(inkFile))
            Text("inkFile", inkFile);
        Text("multiplayerAppearance", multiplayerAppearance.ToString());
        Number("levelVolume", levelVolume);
        // A struct made without the constructor has no array here. The defaults stand in, because
        // Decode throws when this key is absent.
        text.Tabs(2).EncodeIntArray("rankMaxMistakes", rankMaxMistakes ?? LevelValidation.DefaultRankMaxMistakes);
        text.Line();
        // The words go on one line as a list, such as ["a", "b"], without the spaces around them.
        // An empty list is left out and comes back as null.
        if (mods is { Count: > 0 })
        {
            Member(text, "mods").Add('[');
            for (var i = 0; i < mods.Count; i++)
                text.Add(i > 0 ? ", " : "").AddQuoted(mods[i].Trim());
            text.Add("], ");
        }
        // Ends the line of the mods; without mods it only adds an empty line, which JSON ignores.
        text.Line();
        text.Tabs(2).Add("\"rankDescription\":").Line().Tabs(2).Add('[').Line();
        // One text for each rank letter, with a comma after each but the last. The array may be
        // null, but it must not be shorter than rankLetters.
        for (var i = 0; i < rankLetters.Length; i++)
            text.Tabs(3).AddQuoted(rankDescription?[i]).Add(i < rankLetters.Length - 1 ? "," : "").Line();
        text.Tabs(2).Add(']').Line();
    }

    /// <summary>Reads the settings. Absent ones keep their value or become empty; throws when a required one is absent.</summary>
    public void Decode(JsonValue json)
    {
        // Nothing has changed yet when this throws. The checks further down throw after some
        // fields have been replaced.
        if (json.Kind != JsonKind.Object)
            throw new FormatException($"The settings are {json}.");
        version = Required(json, "version").DecodeInt();
        // GetStringValue gives an empty text for an absent key, so the earlier value is lost here,
        // unlike that of the settings behind an Exists or Has check.
        artist = GetStringValue(json, "artist", MaxArtistLength);
        song = GetStringValue(json, "song", MaxArtistLength);
        if (json["specialArtistType"] is { Exists: true } special)
            specialArtistType = special.DecodeEnum<SpecialArtistType>();
        artistPermissionFileName = GetStringValue(json, "artistPermission");
        artistLinks = GetStringValue(json, "artistLinks");
        description = GetStringValue(json, "description", MaxDescriptionLength);
        author = GetStringValue(json, "author", MaxArtistLength);
        previewImageName = GetStringValue(json, "previewImage");
        syringeIconName = GetStringValue(json, "syringeIcon");
        previewSongName = GetStringValue(json, "previewSong");
        tags = GetStringValue(json, "tags");
        separate2PLevelFilename = GetStringValue(json, "separate2PLevelFilename");
        if (json["canBePlayedOn"] is { Exists: true } modes)
            canBePlayedOn = modes.DecodeEnum<LevelPlayMode>();
        // Absent means 0 for both, so without previewSongDuration the constructor's 10 becomes 0.
        previewSongStartTime = GetFloatValue(json, "previewSongStartTime");
        previewSongDuration = GetFloatValue(json, "previewSongDuration");
        if (json.Has("songNameHue"))
            songLabelHue = GetFloatValue(json, "songNameHue");
        // Checked first, because GetFloatValue would turn an absent volume into 0 and replace the
        // constructor's 1.
        if (json.Has("levelVolume"))
            levelVolume = GetFloatValue(json, "levelVolume");
        if (json["songLabelGrayscale"] is { Exists: true } grey)
            songLabelGrayscale = grey.DecodeBool();
        // Four limits, for D, C, B and A; rankLowerBounds adds the outer two. Limits of 20, 15, 10
        // and 5 become float.MaxValue, 20, 15, 10, 5 and 0, one for each rank letter.
        rankMaxMistakes = FirstOf(Required(json, "rankMaxMistakes"), 4, value => value.DecodeInt());
        rankDescription = FirstOf(Required(json, "rankDescription"), rankLetters.Length, value => value.DecodeString());
        if (json["customClass"] is { Exists: true } levelClass)
            customClass = levelClass.DecodeString();
        if (json["inkFile"] is { Exists: true } ink)
            inkFile = ink.DecodeString();
        if (json["multiplayerAppearance"] is { Exists: true } looks)
            multiplayerAppearance = looks.DecodeEnum<MultiplayerAppearance>();
        if (json["firstBeatBehavior"] is { Exists: true } first)
            firstBeatBehavior = first.DecodeEnum<FirstBeatBehavior>();
        if (json["difficulty"] is { Exists: true } how)
            difficulty = how.DecodeEnum<LevelDifficulty>();
        if (json["seizureWarning"] is { Exists: true } warning)
            seizureWarning = warning.DecodeBool();
        // Assigned without a check, so settings without mods clear a list that was there before.
        mods = DecodeMods(json["mods"]);
        if (json.Has("lastModifiedTime"))
            lastModifiedTime = GetStringValue(json, "lastModifiedTime");
        if (json.Has("firstSong"))
            firstSongFileName = GetStringValue(json, "firstSong");
        if (json.Has("firstSongOffset"))
            firstSongoffset = GetFloatValue(json, "firstSongOffset");
        if (json.Has("bpm"))
            bpm = GetFloatValue(json, "bpm");
        if (json.Has("mainZVLevelRelativePath"))
            mainZVLevelRelativePath = GetStringValue(json, "mainZVLevelRelativePath");
    }

    /// <summary>
    /// Reads a text, "" when it is absent. With a limit, longer texts are cut, and a value of another kind throws; without a limit, it
    /// gives null.
    /// </summary>
    public static string? GetStringValue(JsonValue json, string key, int maxLength = 0)
    {
        var value = json[key];
        if (!value.Exists)
            return "";
        var text = value.DecodeString();
        if (maxLength <= 0)
            return text;
        // The limit needs the length of the text, which null doesn't have.
        if (text is null)
            throw new FormatException($"\"{key}\" is {value}, not a text.");
        return text.Length > maxLength ? text[..maxLength] : text;
    }

    /// <summary>
    /// An absent key and a saved 0 look alike in the result, so a caller that must tell them apart
    /// asks Has first.
    /// </summary>
    public static float GetFloatValue(JsonValue json, string key) => json[key] is { Exists: true } value ? value.DecodeFloat() : 0;

    /// <summary>
    /// Indents to the depth of the settings' members and returns the text, so that the value can be
    /// chained on.
    /// </summary>
    private static LevelText Member(LevelText text, string key) => text.Tabs(2).Key(key);

    private static JsonValue Required(JsonValue json, string key) =>
        json[key] is { Exists: true } value ? value : throw new FormatException($"The settings have no \"{key}\".");

    /// <summary>
    /// Reads the entries by index and ignores those after count: with a count of 4, a list of six
    /// gives the first four.
    /// </summary>
    private static T[] FirstOf<T>(JsonValue list, int count, Func<JsonValue, T> decode)
    {
        list.RequireList();
        return [.. Enumerable.Range(0, count).Select(i => decode(list[i]))];
    }

    /// <summary>
    /// Takes two forms of the setting: the text "a, b" and the list ["a", "b"] both give the words
    /// a and b.
    /// </summary>
    private static List<string>? DecodeMods(JsonValue value)
    {
        // Parts are trimmed but empty ones stay, so "a,,b" gives three entries.
        if (value.IsText)
            return [.. value.DecodeString()!.Split(',', StringSplitOptions.TrimEntries)];
        // Any other kind of value means no mods and isn't an error, whereas a list entry that
        // decodes to null throws below.
        if (value.Kind != JsonKind.List)
            return null;
        var words = new List<string>();
        foreach (var word in value.Elements)
            words.Add(word.DecodeString() ?? throw new FormatException($"The mod {word} is no text."));
        return words;
    }
}
