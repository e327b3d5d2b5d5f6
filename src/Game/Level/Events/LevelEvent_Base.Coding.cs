/*
 * Turns an event into level text and back, and copies events. Decoding reads the shared values
 * first and then the properties listed in the type's LevelEventInfo; encoding goes in the same
 * order. Missing keys mostly leave a field as it is, so decoding belongs on a new event: a used
 * one would keep its old tag or conditions. Copying works on the objects directly, without going
 * through text.
 */
using Zomvara;

namespace ZVLevelEditor;

// Reads events from level files, writes them, and copies them.
public partial class LevelEvent_Base
{
    // Private, so that derived classes have one of their own. The start of the game finds it by name.
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        // RunOnBeat uses both as its guard against endless recursion. If exitingRecursion stayed
        // true, it would return before running anything.
        runOnBeatRecursionDepth = 0;
        exitingRecursion = false;
    }

    /// <summary>The text of the event in the editor's last snapshot. Null when the event has changed since.</summary>
    internal string? snapshotText;

    public void Decode(JsonValue json)
    {
        // This buffer is on the stack and ends with the call, so the fields must not be used
        // afterwards.
        Span<int> values = stackalloc int[info.Keys.Count];
        Decode(new EventFields(json, info.Keys, values));
    }

    public string Encode()
    {
        var text = new LevelText();
        Encode(text);
        return text.ToString();
    }

    /// <summary>Reads the event. Types that had another form in old files override this and upgrade it.</summary>
    protected virtual void Decode(EventFields fields)
    {
        DecodeBaseProperties(fields);
        var properties = info.propertiesInfo;
        for (var i = 0; i < properties.Length; i++)
        {
            if (properties[i].onlyUI)
                continue;
            // OfProperty runs parallel to propertiesInfo: the same index gives a property and its
            // key.
            var value = fields.At(info.Keys.OfProperty[i]);
            if (!value.Exists)
            {
                properties[i].ReadMissing(this);
                continue;
            }
            try
            {
                properties[i].Read(this, value);
            }
            catch (Exception)
            {
                // The exception itself may not say which property failed, so the log does, and the
                // exception goes on to the caller.
                Log.Error($"Failed to decode property '{properties[i].name}' in event '{name}'. See following exception");
                throw;
            }
        }
    }

    /// <summary>Writes the event's values, without the braces around them.</summary>
    public virtual void Encode(LevelText text)
    {
        // The text may already hold other content, so TrimCommas is told where this event begins.
        var start = text.Length;
        EncodeBaseProperties(text);
        foreach (var property in info.propertiesInfo)
            property.Write(this, text);
        text.TrimCommas(start);
    }

    protected void DecodeBaseProperties(EventFields fields)
    {
        // Only a snapshot restores the uid; in any other reading, a uid in the text is ignored.
        if (fields.Json.Reading is { Purpose: ReadingPurpose.Snapshot } && fields.At(EventKeys.uid) is { Exists: true } id)
            uid = Whole(id, uidKey);
        var barValue = fields.At(EventKeys.bar);
        var beatValue = fields.At(EventKeys.beat);
        // A missing bar or beat becomes 1, as does one the type doesn't use, even if it is
        // written. The beat may be 2.5, but a bar of 2.5 throws.
        position = new BarAndBeat(
            usesBar && barValue.Exists ? Whole(barValue, barKey) : 1,
            usesBeat && beatValue.Exists ? beatValue.DecodeFloat() : 1
        );
        // Unlike the bar, a line that isn't a whole number is accepted and becomes 0.
        if (fields.At(EventKeys.y) is { Exists: true } line)
            y = line.Kind == JsonKind.Whole ? line.DecodeInt() : 0;
        if (fields.At(EventKeys.active) is { Exists: true } on)
            active = on.DecodeBool();
        if (fields.At(EventKeys.conditional) is { Exists: true } references)
            conditions = ReadConditions(references);
        if (fields.At(EventKeys.tag) is { Exists: true } tagValue)
        {
            tag = tagValue.DecodeString();
            // RunOnBeat tests only for null or empty, so a tag of mere spaces would otherwise
            // count as a tag.
            if (string.IsNullOrWhiteSpace(tag))
                tag = null;
        }
        if (fields.At(EventKeys.runTag) is { Exists: true } runs)
            tagRunNormally = runs.DecodeBool();
        if (fields.At(EventKeys.tab) is { Exists: true } tabValue)
        {
            // An unknown or null name throws. On the sprites' tab, the target is then required as
            // well.
            tab = Enum.Parse<Tab>(tabValue.DecodeString() ?? "");
            if (tab == Tab.Sprites)
                DecodeTargetId(fields);
        }
        else if (type == LevelEventType.Comment)
            tab = Tab.Actions;
        ownRooms = fields.At(EventKeys.rooms) is { Exists: true } list ? list.DecodeIntArray() : null;
        if (info.usesRow)
            row = fields.At(EventKeys.row) is { Exists: true } rowValue ? rowValue.DecodeInt() : throw Missing(rowKey);
        // This comes after the row is read because it sets row too: the decoration's index wins.
        if (info.attribute.usesTargetId)
            DecodeTargetId(fields);
    }

    private static EventConditions ReadConditions(JsonValue references)
    {
        var read = EventConditions.Decode(references);
        // Local and global conditions count together, and exactly the maximum still passes. The
        // limit holds only when reading for play.
        if (references.Reading is { Purpose: ReadingPurpose.Play } && read.local.Count + read.global.Count > LevelBudget.MaxConditions)
            throw new FormatException($"An event has at most {LevelBudget.MaxConditions} conditions.");
        return read;
    }

    /// <summary>
    /// Writes tag, runTag, active and conditions only when they say something: an active event has
    /// no key for it, and Decode then leaves the field alone.
    /// </summary>
    protected void EncodeBaseProperties(LevelText text)
    {
        if (text.KeepsUids)
            text.EncodeInt(uidKey, uid);
        if (usesBar)
            text.EncodeInt(barKey, bar);
        if (usesBeat)
            text.EncodeFloat(beatKey, beat);
        if (usesY)
            text.EncodeInt(yKey, y);
        if (usesType)
            text.EncodeString(typeKey, info.name);
        if (HasAnyConditionals)
            text.EncodeString(conditionalKey, conditions!.ToString());
        if (!string.IsNullOrEmpty(tag))
            text.EncodeString(tagKey, tag);
        if (tagRunNormally)
            text.EncodeBool(tagRunKey, value: true);
        if (!active)
            text.EncodeBool(activeKey, value: false);
        if (roomsUsage != RoomsUsage.NotUsed)
            text.EncodeIntArray(roomsKey, rooms);
        if (ZVEditorConstants.SharesTabs(type))
        {
            text.EncodeString(tabKey, tab.ToString());
            if (tab == Tab.Sprites)
                text.EncodeString(targetKey, target);
        }
        if (info.usesRow)
            text.EncodeInt(rowKey, row);
        if (info.attribute.usesTargetId)
            text.EncodeString(targetKey, target);
    }

    /// <summary>Reads the id of the event's decoration and finds its row in the editor. An unknown id gets the first row.</summary>
    private void DecodeTargetId(EventFields fields)
    {
        var value = fields.At(EventKeys.target);
        if (!value.Exists)
            throw Missing(targetKey);
        target = value.DecodeString();
        // Without a document the id counts as unknown too. Only row falls back to 0; target keeps
        // the id, so encoding writes it out again.
        row = fields.Document?.IndexOfSprite(target) ?? -1;
        if (row >= 0)
            return;
        Log.Warning($"didn't found matching id {target}, setting to 0");
        row = 0;
    }

    public void CopyBasePropertiesFrom(LevelEvent_Base other, bool copyBarAndBeat, bool copyRow)
    {
        if (copyBarAndBeat)
        {
            bar = other.bar;
            beat = other.beat;
            y = other.y;
        }
        active = other.active;
        tag = other.tag;
        tagRunNormally = other.tagRunNormally;
        // A new list, so that changing the rooms of one event doesn't change the other's.
        rooms = [.. other.rooms];
        target = other.target;
        tab = other.tab;
        if (copyRow)
        {
            row = other.row;
            roomsUsage = other.roomsUsage;
        }
        // SetConditional edits its lists in place, so shared lists would change both events.
        conditions = other.conditions is { } copied
            ? new EventConditions
            {
                local = [.. copied.local],
                global = [.. copied.global],
                duration = copied.duration,
            }
            : null;
    }

    public void CopyFrom(LevelEvent_Base other, bool copyBarAndBeat)
    {
        CopyBasePropertiesFrom(other, copyBarAndBeat, copyRow: true);
        CopyFromInternal(other);
    }

    /// <summary>Copies what the event does from one of the same type, but not when and for whom.</summary>
    public void CopyPropertiesFrom(LevelEvent_Base other) => CopyFromInternal(other);

    public LevelEvent_Base Clone()
    {
        // The info creates an object of this event's own class, as CopyFromInternal needs. The uid
        // is not among the base values copied.
        var clone = info.NewEvent();
        clone.CopyFrom(this, copyBarAndBeat: true);
        return clone;
    }

    /// <summary>
    /// Goes by this event's property list, so the other event must be of the same type.
    /// </summary>
    protected virtual void CopyFromInternal(LevelEvent_Base other)
    {
        foreach (var property in info.propertiesInfo)
            if (!property.onlyUI)
                property.Copy(other, this);
    }

    /// <summary>
    /// Names the key in the error: 3 is decoded, while 3.5 or a text throws a FormatException.
    /// </summary>
    private static int Whole(JsonValue value, string key) =>
        value.Kind == JsonKind.Whole ? value.DecodeInt() : throw new FormatException($"\"{key}\" is {value}, not a whole number.");

    /// <summary>
    /// Only builds the exception; the caller throws it, which lets it stand in a conditional
    /// expression.
    /// </summary>
    private FormatException Missing(string key) => new($"The event '{name}' has no \"{key}\".");
}
