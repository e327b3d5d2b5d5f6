/*
 * Holds the changeable values of one sound, together with the names of the event members they are
 * stored under. Decode and Encode use those names, so they must be set first, normally by the long
 * constructor. Reading, writing and limiting go through SoundDataStruct, which also upgrades
 * sounds of old levels; this class adds the pitch range and the group. Prepare loads the clip and
 * sets externalClip, on which conductorFilename depends.
 */
namespace Zomvara;

/// <summary>
/// A sound while a level runs or is edited. It reads and writes its values as loose members of an event under names of its own,
/// and may stand for one sound of a group of game sounds.
/// </summary>
public partial class SoundData
{
    public const int defaultVolume = 100;
    public const int defaultOffset = 0;
    public const int defaultPitch = 100;
    public const int defaultPan = 0;
    /// <summary>
    /// Marks a sound that stands alone; Encode then writes neither the group nor the used flag.
    /// </summary>
    public const GameSoundType notInGroup = 0;

    public string? filename;
    public int volume = defaultVolume;
    public int pitch = defaultPitch;

    /// <summary>A beat sound's pitch is drawn between this and <see cref="maxPitch"/>.</summary>
    public int minPitch = defaultPitch;
    /// <summary>
    /// Decode and Validate set both ends to the pitch, so a wider range has to be set after them.
    /// </summary>
    public int maxPitch = defaultPitch;
    public int pan = defaultPan;
    public int offset = defaultOffset;

    /// <summary>Whether the sound is a file in the level's folder.</summary>
    public bool externalClip;
    public GameSoundType groupSubtype = notInGroup;
    public bool used = true;
    public string filenameKey = "";
    public string volumeKey = "";
    public string pitchKey = "";
    public string panKey = "";
    public string offsetKey = "";
    public string groupSubtypeKey = "";
    public string usedKey = "";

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
        this.filenameKey = filenameKey;
        this.volumeKey = volumeKey;
        this.pitchKey = pitchKey;
        this.panKey = panKey;
        this.offsetKey = offsetKey;
        this.groupSubtypeKey = groupSubtypeKey;
        this.usedKey = usedKey;
    }

    public float volumePercentage
    {
        get => volume / 100f;
        // The cast cuts the fraction off instead of rounding: 0.999 becomes 99.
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
        // Cut to whole milliseconds: 0.0125 seconds become 12.
        set => offset = (int)(value * 1000);
    }

    /// <summary>The name under which the song clock knows the clip.</summary>
    public string conductorFilename => externalClip ? filename + GC.ExternalSoundSuffix : filename ?? "";

    public void Decode(JsonValue json)
    {
        var name = json[filenameKey];
        // A missing name is read as an empty text, not as null. Read also adapts old levels: a
        // file's volume of 40 becomes 100 at level version 9 or below.
        var sound = SoundDataStruct.Read(json, name.Exists ? name.DecodeString() : "", volumeKey, pitchKey, panKey, offsetKey);
        filename = sound.filename;
        volume = sound.volume;
        pitch = sound.pitch;
        pan = sound.pan;
        offset = sound.offset;
        minPitch = maxPitch = pitch;
        var group = json[groupSubtypeKey];
        // A missing member means no group, but a null or a name that the enum doesn't have makes
        // Parse throw.
        groupSubtype = group.Exists ? Enum.Parse<GameSoundType>(group.DecodeString() ?? "") : notInGroup;
        // An absent flag counts as used.
        used = !json.Has(usedKey) || json[usedKey].DecodeBool();
    }

    /// <summary>Writes the values, without the braces around them.</summary>
    public void Encode(LevelText text)
    {
        var start = text.Length;
        if (groupSubtype != notInGroup)
        {
            text.EncodeString(groupSubtypeKey, groupSubtype.ToString());
            text.EncodeBool(usedKey, used);
        }
        // A group's sound that is switched off writes just its group and the flag. Its name and
        // numbers are left out, so they read back as defaults.
        if (groupSubtype == notInGroup || used)
            SoundDataStruct.FromSoundData(this).Write(text, filenameKey, volumeKey, pitchKey, panKey, offsetKey);
        text.TrimCommas(start);
    }

    public void Validate()
    {
        // Limits volume and pitch to 0 to 300 and pan to -100 to 100. The offset isn't limited.
        var valid = SoundDataStruct.FromSoundData(this).Validated();
        volume = valid.volume;
        pitch = valid.pitch;
        pan = valid.pan;
        // Any range for beat sounds collapses to the limited pitch.
        minPitch = maxPitch = pitch;
    }

    public void CopyFrom(SoundData another)
    {
        // The member names and externalClip aren't copied: the target goes on writing under its
        // own names, and Prepare decides anew where the clip comes from.
        filename = another.filename;
        used = another.used;
        offset = another.offset;
        volume = another.volume;
        pitch = another.pitch;
        minPitch = another.minPitch;
        maxPitch = another.maxPitch;
        pan = another.pan;
        groupSubtype = another.groupSubtype;
    }
}
