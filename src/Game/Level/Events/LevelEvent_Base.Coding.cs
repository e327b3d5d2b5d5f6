using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>How events are read from and written to a level file, and copied.</summary>
public partial class LevelEvent_Base
{
    // Private, so that derived classes have one of their own. The start of the game finds it by name.
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        runOnBeatRecursionDepth = 0;
        exitingRecursion = false;
    }

    /// <summary>The event's line in the editor's snapshots; null after a change.</summary>
    internal string? snapshotText;

    public void Decode(JsonValue json)
    {
        Span<int> values = stackalloc int[info.Keys.Count];
        Decode(new EventFields(json, info.Keys, values));
    }

    public string Encode()
    {
        var text = new LevelText();
        Encode(text);
        return text.ToString();
    }

    /// <summary>Types with old forms or further members read them before or after the base.</summary>
    protected virtual void Decode(EventFields fields)
    {
        DecodeBaseProperties(fields);
        var properties = info.propertiesInfo;
        for (var i = 0; i < properties.Length; i++)
        {
            if (properties[i].onlyUI)
                continue;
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
                Log.Error($"Failed to decode property '{properties[i].name}' in event '{name}'. See following exception");
                throw;
            }
        }
    }

    /// <summary>Writes the members of the event; the last one without a comma.</summary>
    public virtual void Encode(LevelText text)
    {
        var start = text.Length;
        EncodeBaseProperties(text);
        foreach (var property in info.propertiesInfo)
            property.Write(this, text);
        text.TrimCommas(start);
    }

    protected void DecodeBaseProperties(EventFields fields)
    {
        if (fields.Json.Reading is { KeepsUids: true } && fields.At(EventKeys.uid) is { Exists: true } id)
            uid = Whole(id, uidKey);
        var barValue = fields.At(EventKeys.bar);
        var beatValue = fields.At(EventKeys.beat);
        place = new BarAndBeat(
            usesBar && barValue.Exists ? Whole(barValue, barKey) : 1,
            usesBeat && beatValue.Exists ? beatValue.DecodeFloat() : 1
        );
        if (fields.At(EventKeys.y) is { Exists: true } line)
            y = line.Kind == JsonKind.Whole ? line.DecodeInt() : 0;
        if (fields.At(EventKeys.active) is { Exists: true } on)
            active = on.DecodeBool();
        if (fields.At(EventKeys.conditional) is { Exists: true } conditions)
            DecodeConditionals(conditions);
        if (fields.At(EventKeys.tag) is { Exists: true } tagValue)
        {
            tag = tagValue.DecodeString();
            if (string.IsNullOrWhiteSpace(tag))
                tag = null;
        }
        if (fields.At(EventKeys.runTag) is { Exists: true } runs)
            tagRunNormally = runs.DecodeBool();
        if (fields.At(EventKeys.tab) is { Exists: true } tabValue)
        {
            tab = Enum.Parse<Tab>(tabValue.DecodeString() ?? "");
            if (tab == Tab.Sprites)
                DecodeTargetId(fields);
        }
        else if (type == LevelEventType.Comment)
            tab = Tab.Actions;
        ownRooms = fields.At(EventKeys.rooms) is { Exists: true } list ? list.DecodeIntArray() : null;
        if (info.usesRow)
            row = fields.At(EventKeys.row) is { Exists: true } rowValue ? rowValue.DecodeInt() : throw Missing(rowKey);
        if (info.attribute.usesTargetId)
            DecodeTargetId(fields);
    }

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
            text.EncodeString(conditionalKey, ConditionalText());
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

    /// <summary>Finds the decoration that the event names; one that names none stands on the first line.</summary>
    private void DecodeTargetId(EventFields fields)
    {
        var value = fields.At(EventKeys.target);
        if (!value.Exists)
            throw Missing(targetKey);
        target = value.DecodeString();
        row = fields.Document?.IndexOfSprite(target) ?? -1;
        if (row >= 0)
            return;
        Log.Warning($"didn't found matching id {target}, setting to 0");
        row = 0;
    }

    /// <summary>"f&amp;1&amp;~3d2": conditions "f", 1 and not 3, within two beats. The oldest levels hold a list of ids.</summary>
    private void DecodeConditionals(JsonValue value)
    {
        conditionals = [];
        globalConditionals = [];
        conditionalDuration = 0;
        if (value.Kind == JsonKind.List)
        {
            conditionals.AddRange(value.DecodeIntArray());
            return;
        }
        var parts = (value.DecodeString() ?? "").Split('d');
        if (parts.Length < 2)
            throw new FormatException($"The conditions {value} have no duration.");
        foreach (var item in parts[0].Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var negated = item[0] == '~';
            var id = negated ? item[1..] : item;
            if (int.TryParse(id, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
                conditionals.Add(negated ? ~number : number);
            else if (Conditionals.usedGlobalConditionals.Contains(id))
                globalConditionals.Add(item);
        }
        conditionalDuration = NumberText.TryRead(parts[1], out var beats)
            ? beats
            : throw new FormatException($"The conditions {value} have no duration.");
    }

    private string ConditionalText()
    {
        var ids = globalConditionals.Concat(
            conditionals.Select(id => (id < 0 ? "~" : "") + (id < 0 ? ~id : id).ToString(CultureInfo.InvariantCulture))
        );
        return $"{string.Join('&', ids)}d{NumberText.Write(conditionalDuration)}";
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
        rooms = [.. other.rooms];
        conditionalDuration = other.conditionalDuration;
        target = other.target;
        tab = other.tab;
        if (copyRow)
        {
            row = other.row;
            roomsUsage = other.roomsUsage;
        }
        conditionals = [.. other.conditionals];
        globalConditionals = [.. other.globalConditionals];
    }

    public void CopyFrom(LevelEvent_Base other, bool copyBarAndBeat)
    {
        CopyBasePropertiesFrom(other, copyBarAndBeat, copyRow: true);
        CopyFromInternal(other);
    }

    public LevelEvent_Base Clone()
    {
        var clone = info.NewEvent();
        clone.CopyFrom(this, copyBarAndBeat: true);
        return clone;
    }

    protected virtual void CopyFromInternal(LevelEvent_Base other)
    {
        foreach (var property in info.propertiesInfo)
            if (!property.onlyUI)
                property.Copy(other, this);
    }

    private static int Whole(JsonValue value, string key) =>
        value.Kind == JsonKind.Whole ? value.DecodeInt() : throw new FormatException($"\"{key}\" is {value}, not a whole number.");

    private FormatException Missing(string key) => new($"The event '{name}' has no \"{key}\".");
}
