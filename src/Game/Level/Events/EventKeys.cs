using System.Collections.Immutable;

namespace ZVLevelEditor;

/// <summary>The keys that an event of one type can have in a file: first those of every event, then its own.</summary>
internal sealed class EventKeys
{
    public const int uid = 0;
    public const int bar = 1;
    public const int beat = 2;
    public const int type = 3;
    public const int conditional = 4;
    public const int tag = 5;
    public const int runTag = 6;
    public const int row = 7;
    public const int y = 8;
    public const int rooms = 9;
    public const int active = 10;
    public const int target = 11;
    public const int tab = 12;

    private static readonly string[] shared =
    [
        LevelEvent_Base.uidKey,
        LevelEvent_Base.barKey,
        LevelEvent_Base.beatKey,
        LevelEvent_Base.typeKey,
        LevelEvent_Base.conditionalKey,
        LevelEvent_Base.tagKey,
        LevelEvent_Base.tagRunKey,
        LevelEvent_Base.rowKey,
        LevelEvent_Base.yKey,
        LevelEvent_Base.roomsKey,
        LevelEvent_Base.activeKey,
        LevelEvent_Base.targetKey,
        LevelEvent_Base.tabKey,
    ];

    private readonly List<string> keys = [.. shared];
    private readonly byte[] places; // slot + 1 by the key's mark; 0 is free
    private readonly int mask;

    /// <summary>The number of each property's key. A property may have the same key as a value of every event.</summary>
    public readonly int[] OfProperty;

    public int Count => keys.Count;

    public EventKeys(ImmutableArray<BasePropertyInfo> properties)
    {
        OfProperty = new int[properties.Length];
        for (var i = 0; i < properties.Length; i++)
        {
            var known = keys.IndexOf(properties[i].name);
            if (known < 0)
            {
                known = keys.Count;
                keys.Add(properties[i].name);
            }
            OfProperty[i] = known;
        }
        mask = 127;
        places = new byte[mask + 1];
        for (var slot = 0; slot < keys.Count; slot++)
        {
            var place = Mark(keys[slot]);
            while (places[place] != 0)
                place = (place + 1) & mask;
            places[place] = (byte)(slot + 1);
        }
    }

    /// <summary>The number of a key, or -1 when this type has no such key.</summary>
    public int Find(ReadOnlySpan<char> key)
    {
        if (key.IsEmpty)
            return -1;
        for (var place = Mark(key); places[place] != 0; place = (place + 1) & mask)
            if (key.SequenceEqual(keys[places[place] - 1]))
                return places[place] - 1;
        return -1;
    }

    private int Mark(ReadOnlySpan<char> key) => (key[0] + key[^1] * 5 + key[key.Length / 2] * 11 + key.Length * 29) & mask;
}
