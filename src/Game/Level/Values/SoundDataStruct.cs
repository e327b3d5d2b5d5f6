namespace Zomvara;

/// <summary>
/// A sound as an event stores it: a built-in name or a file of the level's folder, with whole percentages and milliseconds.
/// </summary>
public readonly record struct SoundDataStruct(
    string? filename,
    int volume = SoundDataStruct.defaultVolume,
    int pitch = SoundDataStruct.defaultPitch,
    int pan = SoundDataStruct.defaultPan,
    int offset = SoundDataStruct.defaultOffset,
    bool used = SoundDataStruct.defaultUsed
)
{
    public const string filenameKey = "filename";
    public const string volumeKey = "volume";
    public const string pitchKey = "pitch";
    public const string panKey = "pan";
    public const string offsetKey = "offset";
    public const string usedKey = "used";
    public const int defaultVolume = 100;
    public const int defaultPitch = 100;
    public const int defaultPan = 0;
    public const int defaultOffset = 0;
    public const bool defaultUsed = true;

    public float volumePercentage => volume / 100f;
    public float pitchPercentage => pitch / 100f;
    public float panPercentage => pan / 100f;
    public float offsetInSeconds => offset / 1000f;

    public static SoundDataStruct Decode(JsonValue json)
    {
        if (json.Kind != JsonKind.Object)
            throw new FormatException($"{json} is no sound.");
        var name = json[filenameKey];
        if (!name.IsText && !name.IsNull)
            throw new FormatException("The sound has no name.");
        return Read(json, name.DecodeString()) with { used = ReadUsed(json[usedKey]) };
    }

    /// <summary>
    /// The sound of an old event that keeps it as loose members: with a prefix "p1" they are "p1Filename" or "p1Sound", "p1Volume"
    /// and so on, without one "filename" or "sound", "volume". Null when the event names no sound that way.
    /// </summary>
    public static SoundDataStruct? FromLooseKeys(JsonValue json, string prefix = "")
    {
        string Name(string key) => prefix == "" ? key : prefix + char.ToUpperInvariant(key[0]) + key[1..];
        var name = json[Name(filenameKey)];
        if (!name.Exists)
            name = json[Name("sound")];
        if (!name.IsText)
            return null;
        return Read(json, name.DecodeString(), Name(volumeKey), Name(pitchKey), Name(panKey), Name(offsetKey)).Validated();
    }

    public static SoundDataStruct FromSoundData(SoundData sound) =>
        new(sound.filename, sound.volume, sound.pitch, sound.pan, sound.offset, sound.used);

    public SoundData ToSoundData() =>
        new(filename)
        {
            volume = volume,
            pitch = pitch,
            minPitch = pitch,
            maxPitch = pitch,
            pan = pan,
            offset = offset,
            used = used,
        };

    public SoundDataStruct Validated() =>
        this with
        {
            volume = Math.Clamp(volume, 0, 300),
            pitch = Math.Clamp(pitch, 0, 300),
            pan = Math.Clamp(pan, -100, 100),
        };

    public SoundDataStruct WithNewVolume(int v) => this with { volume = v };

    public SoundDataStruct WithNewOffset(int ms) => this with { offset = ms };

    public SoundDataStruct WithNewFilename(string name) => this with { filename = name };

    public SoundDataStruct WithNewUsed(bool flag) => this with { used = flag };

    /// <summary>Whether the sound is a file in the folder of the open level.</summary>
    public bool IsExternalClip() => LevelFiles.IsAudioFile(filename) && ZVEditorUtils.LevelHasFile(LevelSource.ExternalPath, filename!);

    /// <summary>The name that players see: built-in sounds are translated, files keep their names.</summary>
    public string LocalizedName() =>
        Enum.IsDefined(typeof(SoundEffect), filename ?? "") ? ZVString.Get($"enum.{nameof(SoundEffect)}.{filename}") : filename ?? "";

    public string GetTooltip()
    {
        if (pitch == defaultPitch && pan == defaultPan)
            return $"{volume}%";
        var text = $"{ZVString.Get("editor.volume")} {volume}%";
        if (pitch != defaultPitch)
            text += $"\n{ZVString.Get("editor.pitch")} {pitch}%";
        if (pan != defaultPan)
            text += $"\n{ZVString.Get("editor.pan")} {pan}%";
        return text;
    }

    public void Encode(LevelText text)
    {
        text.Add('{');
        var start = text.Length;
        Write(text);
        if (!used)
            text.EncodeBool(usedKey, value: false);
        text.TrimCommas(start);
        text.Add('}');
    }

    /// <summary>Reads the numbers of a sound, which can have names of their own. Sounds of old levels are upgraded.</summary>
    internal static SoundDataStruct Read(
        JsonValue json,
        string? filename,
        string volumeName = volumeKey,
        string pitchName = pitchKey,
        string panName = panKey,
        string offsetName = offsetKey
    )
    {
        return Upgraded(
            new SoundDataStruct(
                filename,
                Whole(volumeName, defaultVolume),
                Whole(pitchName, defaultPitch),
                Whole(panName, defaultPan),
                Whole(offsetName, defaultOffset)
            ),
            json.LevelVersion
        );

        int Whole(string key, int absent) => json[key] is { Exists: true } value ? value.DecodeInt() : absent;
    }

    /// <summary>Writes the name, and the numbers that aren't the usual ones.</summary>
    internal void Write(
        LevelText text,
        string filenameName = filenameKey,
        string volumeName = volumeKey,
        string pitchName = pitchKey,
        string panName = panKey,
        string offsetName = offsetKey
    )
    {
        text.EncodeString(filenameName, filename);
        if (volume != defaultVolume)
            text.EncodeInt(volumeName, volume);
        if (pitch != defaultPitch)
            text.EncodeInt(pitchName, pitch);
        if (pan != defaultPan)
            text.EncodeInt(panName, pan);
        if (offset != defaultOffset)
            text.EncodeInt(offsetName, offset);
    }

    private static bool ReadUsed(JsonValue json) =>
        json.Kind switch
        {
            JsonKind.Missing => defaultUsed,
            JsonKind.Text => bool.Parse(json.DecodeString()!),
            _ => json.DecodeFloat() != 0,
        };

    /// <summary>Upgrades a sound of an old level: the volume of files had another scale, and two beat sounds had other names.</summary>
    private static SoundDataStruct Upgraded(SoundDataStruct sound, int version)
    {
        if (version <= 9 && LevelFiles.IsAudioFile(sound.filename))
            sound = sound with { volume = (int)Math.Clamp(MathF.Floor(sound.volume / 0.4f), int.MinValue, int.MaxValue) };
        if (version > 42 || sound.filename is not ("Stick" or "ClosedHat"))
            return sound;
        Log.Info($"Pre v43 level, adjusted {sound.filename} beatsound to legacy version!");
        return sound with { filename = sound.filename + "Old" };
    }
}
