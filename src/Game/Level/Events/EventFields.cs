using Zomvara;

namespace ZVLevelEditor;

/// <summary>The values of one event in a file, by their keys, while the event is read.</summary>
public readonly ref struct EventFields
{
    private readonly EventKeys keys;
    private readonly Span<int> values;
    private readonly bool hasOtherKeys;

    public JsonValue Json { get; }

    /// <summary>The format version of the file that the event is read from.</summary>
    public int Version => Json.LevelVersion;

    /// <summary>The level that the event belongs to. A pasted event joins the level that is open.</summary>
    internal ZVLevelData? Document => Json.Reading?.Document ?? ZVLevelData.current;

    internal EventFields(JsonValue json, EventKeys keys, Span<int> values)
    {
        if (json.Kind is not JsonKind.Object)
            throw new FormatException($"{json} is no event.");
        Json = json;
        this.keys = keys;
        this.values = values;
        values.Clear();
        foreach (var member in json.Members)
        {
            var slot = keys.Find(member.KeySpan);
            if (slot >= 0)
                values[slot] = member.ValueIndex;
            else
                hasOtherKeys = true;
        }
    }

    public JsonValue this[string key]
    {
        get
        {
            if (keys.Find(key) is var slot and >= 0)
                return At(slot);
            return hasOtherKeys ? Json[key] : default;
        }
    }

    public bool Has(string key) => this[key].Exists;

    /// <summary>Returns a value and hides it from the usual reading, which wouldn't understand values of old files.</summary>
    public JsonValue Take(string key)
    {
        var value = this[key];
        if (keys.Find(key) is var slot and >= 0)
            values[slot] = 0;
        return value;
    }

    /// <summary>
    /// The sound that an old file keeps as loose members of the event. What then stands under the sound's own key is hidden, since it
    /// may be a plain name. Null for a file of today.
    /// </summary>
    public SoundDataStruct? TakeLooseSound(string key, string prefix = "")
    {
        if (!hasOtherKeys && this[key].Kind != JsonKind.Text)
            return null;
        var sound = SoundDataStruct.FromLooseKeys(Json, prefix);
        if (sound is not null)
            Take(key);
        return sound;
    }

    /// <summary>
    /// Returns the text that old files have in place of a list, and hides it from the usual reading. Null when there is none.
    /// </summary>
    public string? TakeText(string key) => this[key].Kind == JsonKind.Text ? Take(key).DecodeString() : null;

    internal JsonValue At(int slot) => Json.At(values[slot]);
}
