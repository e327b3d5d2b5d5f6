using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// What every event of a level has: its place, its row or rooms, its tag, its conditions. Each type of events is a class of its
/// own.
/// </summary>
public partial class LevelEvent_Base : ZVClass
{
    public const int InvalidRow = -10;
    public const int AllRows = -1;

    public const string uidKey = "uid";

    public const string barKey = "bar";

    public const string beatKey = "beat";

    public const string typeKey = "type";

    public const string conditionalKey = "if";

    public const string tagKey = "tag";

    public const string tagRunKey = "runTag";

    public const string rowKey = "row";

    public const string yKey = "y";

    public const string roomsKey = "rooms";

    public const string activeKey = "active";

    public const string targetKey = "target";

    public const string tabKey = "tab";

    // A level has tens of thousands of events, and most have neither conditions nor rooms: their lists are made when they are asked for.
    private EventConditions? conditions;
    private int[]? ownRooms;

    /// <summary>The event runs when this tag is run. With <see cref="tagRunNormally"/> it also runs on its own beat.</summary>
    public string? tag;
    public bool tagRunNormally;

    public LevelEventExecutionTime executionTime = LevelEventExecutionTime.OnBar;
    private BarAndBeat position = new(1, 1);
    public LevelEventType type;

    /// <summary>Describes the event's type. Null only when the event is of no type.</summary>
    public LevelEventInfo info = null!;
    public RoomsUsage roomsUsage;

    /// <summary>Identifies the event across the editor's snapshots.</summary>
    public int uid;
    public bool active = true;
    public bool tagActive = true;

    /// <summary>The number of the event's row. For events of a decoration, the decoration's place in the list.</summary>
    public int row = InvalidRow;

    /// <summary>The event's line in its tab.</summary>
    public int y;
    public bool usesY = true;
    public int sortOrderOffset;
    public bool usesPrepare;
    public bool prepared;
    public string? target;
    public Tab tab = Tab.None;
    public int timesRun;
    public string debugStatsCustom = "";

    public LevelEvent_Base()
    {
        if (isBaseEvent)
            return;
        info = LevelEventInfo.Of(GetType());
        type = info.eventTypeEnum;
        GenerateNewUID();
        Init();
        usesPrepare = info.Prepares;
    }

    /// <summary>The event's conditions, by their ids in the level. A negated condition has the complement of its id.</summary>
    public List<int> conditionals
    {
        get => (conditions ??= new()).local;
        set => (conditions ??= new()).local = value;
    }

    /// <summary>The event's conditions among those that every level has. A negated one begins with "~".</summary>
    public List<string> globalConditionals
    {
        get => (conditions ??= new()).global;
        set => (conditions ??= new()).global = value;
    }

    /// <summary>For how many beats the event's conditions are checked again; 0 checks them once.</summary>
    public float conditionalDuration
    {
        get => conditions?.duration ?? 0;
        set => (conditions ??= new()).duration = value;
    }

    /// <summary>The rooms that the event is for: 0 to 3, and 4 for the layer above all rooms.</summary>
    public int[] rooms
    {
        get => ownRooms ??= [0];
        set => ownRooms = value;
    }

    public BarAndBeat barAndBeat
    {
        get => position;
        set => position = value;
    }
    public int bar
    {
        get => position.bar;
        set => position.bar = value;
    }

    /// <summary>The beat within the bar, from 1. Events that belong to a whole bar are always on beat 1.</summary>
    public float beat
    {
        get => usesBeat ? position.beat : 1;
        set => position.beat = usesBeat ? value : 1;
    }

    public int room
    {
        get => ownRooms is { Length: > 0 } ? ownRooms[0] : 0;
        set => rooms = [value];
    }

    /// <summary>Whether the editor's advanced features are on.</summary>
    protected static bool isAdvanced => ZVBase.isAdvanced;

    /// <summary>The event does nothing on its own beat, only when its tag is run.</summary>
    internal bool waitsForTag => !string.IsNullOrEmpty(tag) && !tagRunNormally;

    public string name => info?.name ?? type.ToString();
    public bool usesBar => info.attribute.usesBar;
    public bool usesBeat => info is null || info.attribute.usesBeat;
    public bool usesType => info.attribute.usesType;

    public int sortOrder => (int)(beat * 100f + bar * 10000f + sortOrderOffset);
    public float bar1000timesbeat => position.beat + bar * 1000f;

    public bool isBaseEvent => GetType() == typeof(LevelEvent_Base);
    public bool isClassicRowEvent => info?.attribute.rowKind == RowKind.Classic;
    public bool isOneshotRowEvent => info?.attribute.rowKind == RowKind.Oneshot;
    public bool usesWindowDance => info?.attribute.dancesWindows == true;
    public bool isSpriteTabEvent => ZVEditorConstants.TabHolds(Tab.Sprites, type);

    /// <summary>The tab of the editor that shows the event.</summary>
    public Tab defaultTab
    {
        get
        {
            if (ZVEditorConstants.TabHolds(tab, type))
                return tab;
            foreach (var (other, types) in ZVEditorConstants.levelEventTabs)
                if (types.Contains(type))
                    return other;
            return Tab.None;
        }
    }

    public void GenerateNewUID() => uid = Random.Shared.Next();

    /// <summary>Sets the values that all events of the type begin with. Runs in the constructor.</summary>
    protected virtual void Init()
    {
        var fixedValues = info.attribute;
        executionTime = fixedValues.executionTime;
        sortOrderOffset = fixedValues.sortOffset;
        usesY = !fixedValues.usesTargetId;
        roomsUsage = fixedValues.roomsUsage;
        row = fixedValues.defaultRow;
    }

    /// <summary>
    /// Removes rooms that don't exist from the event, and says so once. False when nothing is left for it to act on: then the level goes on
    /// without it.
    /// </summary>
    public bool HasPlace()
    {
        // These two choose the nearest room themselves: other events need what they make.
        if (this is LevelEvent_MakeRow or LevelEvent_MakeSprite)
            return true;
        var firstRow = info.attribute.defaultRow == AllRows ? AllRows : 0;
        // The row of a decoration's event is a line of the editor.
        if (info.usesRow && tab != Tab.Sprites && (row < firstRow || row >= GC.MaxRowCount))
            return LeaveOut($"is for row {row}, which doesn't exist");
        if (roomsUsage == RoomsUsage.NotUsed)
            return true;
        if (rooms.Length == 0 && roomsUsage is RoomsUsage.OneRoom or RoomsUsage.OneRoomOrOnTop)
            return LeaveOut("names no room");
        // The layer above all rooms takes the place of the others, wherever it stands in the list.
        if (Array.Exists(rooms, IsOnTop))
            rooms = [ZVEditorConstants.OnTopIndex];
        var known = Array.FindAll(rooms, number => number is >= 0 and < ZVEditorConstants.RoomCount || IsOnTop(number));
        if (known.Length == rooms.Length)
            return true;
        var missing = string.Join(", ", rooms.Except(known));
        rooms = known;
        return LeaveOut($"is for room {missing}, which doesn't exist") || known.Length > 0;
    }

    /// <summary>Only some types can use the layer above all rooms.</summary>
    private bool IsOnTop(int room) => room == ZVEditorConstants.OnTopIndex && roomsUsage != RoomsUsage.ManyRooms;

    private bool LeaveOut(string why)
    {
        Log.Warning($"[LevelBase] {type} at bar {bar}, beat {beat} {why}.");
        return false;
    }

    /// <summary>Runs when the author adds the event in the editor.</summary>
    public virtual void OnCreate()
    {
        foreach (var property in info.propertiesInfo)
            if (property is NullablePropertyInfo { offByDefault: true } optional)
                optional.SwitchOff(this);
    }

    /// <summary>Runs when the author deletes the event in the editor.</summary>
    public virtual void OnDelete() { }

    /// <summary>What the editor says about the event while the pointer is over its block. Null says nothing.</summary>
    public virtual string? GetTooltipText() => null;

    /// <summary>Corrects the rooms when the type allows fewer or others.</summary>
    public void SanitizeRoomsData()
    {
        if (roomsUsage == RoomsUsage.NotUsed && rooms.Length > 0)
            rooms = [];
        else if (roomsUsage == RoomsUsage.OneRoom && rooms.Length != 1)
            rooms = [room];
        else if (roomsUsage == RoomsUsage.ManyRooms && (rooms.Length == 0 || rooms.Contains(ZVEditorConstants.OnTopIndex)))
            rooms = [0];
    }

    /// <summary>Counts a position in beats from the start of the song.</summary>
    public static float BarAndBeatToAbsoluteBeat(BarAndBeat barAndBeat, BarLengths bars) => (float)bars.ColumnOf(barAndBeat);

    /// <summary>Finds bar and beat of a position that is counted in beats from the start of the song.</summary>
    public static BarAndBeat AbsoluteBeatToBarAndBeat(float absoluteBeat, BarLengths bars)
    {
        // A beat that rounding has put just before a bar belongs to that bar.
        const double rounding = 0.001;
        // Later than the end of any song, and small enough to add to without an overflow.
        const float lastCountedBeat = 1e9f;
        var position = bars.PositionAt(Math.Min(absoluteBeat, lastCountedBeat) + rounding);
        return position with { beat = Math.Max(position.beat - (float)rounding, 1) };
    }

    /// <summary>
    /// The palette colours that the event uses, one for each of its properties. Also marks their numbers in <paramref name="usedFlags"/>.
    /// </summary>
    public List<Color> GetPaletteColorsUsed(string?[] palette, bool[]? usedFlags = null)
    {
        var used = new List<Color>();
        foreach (var property in info.Colors)
        {
            var color = property.propertyInfo.GetValue(this) switch
            {
                ColorOrPalette value => value,
                string text
                    when text.StartsWith("pal", StringComparison.Ordinal)
                        && int.TryParse(text.Replace("pal", ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
                        && number is >= 0 and < ZVLevelData.ColorPaletteSize => new ColorOrPalette(number),
                _ => default,
            };
            if (color.paletteIndex is not { } index)
                continue;
            used.Add(color.ToColor(palette).WithAlpha(1));
            if (usedFlags is not null)
                usedFlags[index] = true;
        }
        return used;
    }

    public override string ToString()
    {
        var text = $"{debugStatsCustom}{name} | {barAndBeat} | row: {row} | target: {target} | execution: {executionTime}\nfields:";
        foreach (var property in GetType().GetProperties().Where(property => property.GetIndexParameters().Length == 0))
        {
            try
            {
                text += $"\n<b>{property.Name}:</b> {property.GetValue(this)}";
            }
            catch (Exception e)
            {
                text += $"\n{property.Name}: {(e.InnerException ?? e).Message}";
            }
        }
        return text;
    }
}
