namespace Zomvara;

/// <summary>
/// A sound while a level runs or is edited. It reads and writes its values as loose members of an event under names of its own,
/// and may stand for one sound of a group of game sounds.
/// </summary>
public partial class SoundData
{
    public const int defaultVolume = 100,
        defaultOffset = 0,
        defaultPitch = 100,
        defaultPan = 0;
    public const GameSoundType notInGroup = 0;

    public string? filename;
    public int volume = defaultVolume;
    public int pitch = defaultPitch;

    /// <summary>A beat sound's pitch is drawn between these two.</summary>
    public int minPitch = defaultPitch,
        maxPitch = defaultPitch;
    public int pan = defaultPan;
    public int offset = defaultOffset;

    /// <summary>The sound is a file of the level's folder.</summary>
    public bool externalClip;
    public GameSoundType groupSubtype = notInGroup;
    public bool used = true;
    public string filenameKey = "",
        volumeKey = "",
        pitchKey = "",
        panKey = "",
        offsetKey = "",
        groupSubtypeKey = "",
        usedKey = "";

    public SoundData() { }

    public SoundData(
        string? filename,
        string filenameKey = "filename",
        string volumeKey = "volume",
        string pitchKey = "pitch",
        string panKey = "pan",
        string offsetKey = "offset",
        string groupSubtypeKey = "groupSubtype",
        string usedKey = "used"
    )
    {
        this.filename = filename;
        (this.filenameKey, this.volumeKey, this.pitchKey, this.panKey) = (filenameKey, volumeKey, pitchKey, panKey);
        (this.offsetKey, this.groupSubtypeKey, this.usedKey) = (offsetKey, groupSubtypeKey, usedKey);
    }

    public float volumePercentage
    {
        get => volume / 100f;
        set => volume = (int)(value * 100);
    }
    public float pitchPercentage
    {
        get => pitch / 100f;
        set => pitch = (int)(value * 100);
    }
    public float minPitchPercentage
    {
        get => minPitch / 100f;
        set => minPitch = (int)(value * 100);
    }
    public float maxPitchPercentage
    {
        get => maxPitch / 100f;
        set => maxPitch = (int)(value * 100);
    }
    public float panPercentage
    {
        get => pan / 100f;
        set => pan = (int)(value * 100);
    }
    public float offsetInSeconds
    {
        get => offset / 1000f;
        set => offset = (int)(value * 1000);
    }

    /// <summary>The name under which the song clock knows the clip.</summary>
    public string conductorFilename => externalClip ? filename + GC.ExternalSoundSuffix : filename ?? "";

    public void Decode(JsonValue json)
    {
        int Whole(string key, int absent) => json[key] is { Exists: true } value ? value.DecodeInt() : absent;
        var name = json[filenameKey];
        var sound = SoundDataStruct.Upgraded(
            new SoundDataStruct(
                name.Exists ? name.DecodeString() : "",
                Whole(volumeKey, defaultVolume),
                Whole(pitchKey, defaultPitch),
                Whole(panKey, defaultPan),
                Whole(offsetKey, defaultOffset)
            )
        );
        (filename, volume, pitch, pan, offset) = (sound.filename, sound.volume, sound.pitch, sound.pan, sound.offset);
        minPitch = maxPitch = pitch;
        var group = json[groupSubtypeKey];
        groupSubtype = group.Exists ? Enum.Parse<GameSoundType>(group.DecodeString() ?? "") : notInGroup;
        used = !json.Has(usedKey) || json[usedKey].DecodeBool();
    }

    /// <summary>Writes the members; the last one without a comma.</summary>
    public void Encode(LevelText text)
    {
        var start = text.Length;
        if (groupSubtype != notInGroup)
        {
            text.EncodeString(groupSubtypeKey, groupSubtype.ToString());
            text.EncodeBool(usedKey, used);
        }
        if (groupSubtype == notInGroup || used)
        {
            text.EncodeString(filenameKey, filename);
            if (volume != defaultVolume)
                text.EncodeInt(volumeKey, volume);
            if (pitch != defaultPitch)
                text.EncodeInt(pitchKey, pitch);
            if (pan != defaultPan)
                text.EncodeInt(panKey, pan);
            if (offset != defaultOffset)
                text.EncodeInt(offsetKey, offset);
        }
        text.TrimCommas(start);
    }

    public void Validate()
    {
        var valid = SoundDataStruct.FromSoundData(this).Validated();
        (volume, pitch, pan) = (valid.volume, valid.pitch, valid.pan);
        minPitch = maxPitch = pitch;
    }

    public void CopyFrom(SoundData another)
    {
        (filename, used, offset, volume) = (another.filename, another.used, another.offset, another.volume);
        (pitch, minPitch, maxPitch, pan) = (another.pitch, another.minPitch, another.maxPitch, another.pan);
        groupSubtype = another.groupSubtype;
    }
}
