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
    private List<int>? ownConditionals;
    private List<string>? ownGlobalConditionals;
    private int[]? ownRooms;

    /// <summary>An event with a tag runs when its tag is run, unless <see cref="tagRunNormally"/>.</summary>
    public string? tag;
    public bool tagRunNormally;

    /// <summary>For how many beats the event waits for its conditions; 0 checks them once.</summary>
    public float conditionalDuration;
    public LevelEventExecutionTime executionTime = LevelEventExecutionTime.OnBar;
    private BarAndBeat place = new(1, 1);
    public LevelEventType type;

    /// <summary>Null only in a plain base event.</summary>
    public LevelEventInfo info = null!;
    public RoomsUsage roomsUsage;

    /// <summary>Tells events apart across the editor's snapshots.</summary>
    public int uid;
    public bool active = true;
    public bool tagActive = true;

    /// <summary>For an event of a decoration, the decoration's place in the list.</summary>
    public int row = InvalidRow;

    /// <summary>The event's line in its tab.</summary>
    public int y;
    public bool usesY = true;
    public int sortOrderOffset;
    public bool usesPrepare;
    public bool prepared;
    public bool isDragging;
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

    /// <summary>Ids of the level's conditions; a negated one is stored as the complement of its id.</summary>
    public List<int> conditionals
    {
        get => ownConditionals ??= [];
        set => ownConditionals = value;
    }

    /// <summary>Ids of the conditions that every level has; a negated one begins with "~".</summary>
    public List<string> globalConditionals
    {
        get => ownGlobalConditionals ??= [];
        set => ownGlobalConditionals = value;
    }

    /// <summary>0 to 3, and 4 for the layer over all rooms.</summary>
    public int[] rooms
    {
        get => ownRooms ??= [0];
        set => ownRooms = value;
    }

    public BarAndBeat barAndBeat
    {
        get => place;
        set => place = value;
    }
    public int bar
    {
        get => place.bar;
        set => place.bar = value;
    }

    /// <summary>Events that belong to a whole bar stay at its start, however they are placed.</summary>
    public float beat
    {
        get => !usesBeat && !isDragging ? 1 : place.beat;
        set => place.beat = !usesBeat && !isDragging ? 1 : value;
    }

    public int room
    {
        get => ownRooms is { Length: > 0 } ? ownRooms[0] : 0;
        set => rooms = [value];
    }

    /// <summary>Whether the editor shows what only experienced authors need.</summary>
    protected static bool isAdvanced => ZVBase.isAdvanced;

    public string name => type.ToString();
    public bool usesBar => info.attribute.usesBar;
    public bool usesBeat => info is null || info.attribute.usesBeat;
    public bool usesType => info.attribute.usesType;

    public int sortOrder => (int)(beat * 100f + bar * 10000f + sortOrderOffset);
    public float bar1000timesbeat => place.beat + bar * 1000f;

    public bool isBaseEvent => GetType() == typeof(LevelEvent_Base);
    public bool isClassicRowEvent =>
        type
            is LevelEventType.AddClassicBeat
                or LevelEventType.SetRowXs
                or LevelEventType.AddFreeTimeBeat
                or LevelEventType.PulseFreeTimeBeat;
    public bool isOneshotRowEvent => type is LevelEventType.AddOneshotBeat or LevelEventType.SetOneshotWave;
    public bool usesWindowDance =>
        type
            is LevelEventType.NewWindowDance
                or LevelEventType.WindowResize
                or LevelEventType.SetWindowContent
                or LevelEventType.SetMainWindow
                or LevelEventType.RenameWindow
                or LevelEventType.HideWindow;
    public bool isSpriteTabEvent => ZVEditorConstants.TabHolds(Tab.Sprites, type);

    /// <summary>The tab that shows the event.</summary>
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

    /// <summary>Takes the type's fixed values; runs once, in the constructor.</summary>
    protected virtual void Init()
    {
        var fixedValues = info.attribute;
        executionTime = fixedValues.executionTime;
        sortOrderOffset = fixedValues.sortOffset;
        usesY = !fixedValues.usesTargetId;
        roomsUsage = fixedValues.roomsUsage;
        row = fixedValues.defaultRow;
    }

    /// <summary>The editor made this event (no file did).</summary>
    public virtual void OnCreate()
    {
        foreach (var property in info.propertiesInfo)
            if (property is NullablePropertyInfo { offByDefault: true } optional)
                optional.SwitchOff(this);
    }

    /// <summary>The editor deletes this event.</summary>
    public virtual void OnDelete() { }

    /// <summary>Brings the rooms in line with what the type allows.</summary>
    public void SanitizeRoomsData()
    {
        if (roomsUsage == RoomsUsage.NotUsed && rooms.Length > 0)
            rooms = [];
        else if (roomsUsage == RoomsUsage.OneRoom && rooms.Length != 1)
            rooms = [room];
        else if (roomsUsage == RoomsUsage.ManyRooms && (rooms.Length == 0 || rooms.Contains(ZVEditorConstants.OnTopIndex)))
            rooms = [0];
    }

    /// <summary>Beats from the start of the song. A bar past the end of the list is as long as its last one.</summary>
    public static float BarAndBeatToAbsoluteBeat(BarAndBeat barAndBeat, IReadOnlyList<int> crotchetsInEachBar)
    {
        var beats = barAndBeat.beat - 1;
        var listed = Math.Min(barAndBeat.bar, crotchetsInEachBar.Count);
        for (var bar = 1; bar < listed; bar++)
            beats += crotchetsInEachBar[bar];
        return beats + Math.Max(0, barAndBeat.bar - listed) * (float)crotchetsInEachBar[^1];
    }

    /// <summary>The place of a beat that counts from the start of the song.</summary>
    public static BarAndBeat AbsoluteBeatToBarAndBeat(float absoluteBeat, IReadOnlyList<int> crotchetsInEachBar)
    {
        // A beat that rounding puts just before a bar belongs to the bar.
        const float rounding = 0.001f;
        // Behind every song, and still a number that others can be added to.
        const float FurthestBar = 1e9f;
        var (bar, left) = (1, absoluteBeat + rounding);
        for (; bar < crotchetsInEachBar.Count - 1 && left >= crotchetsInEachBar[bar]; bar++)
            left -= crotchetsInEachBar[bar];
        var lastLength = crotchetsInEachBar[Math.Min(bar, crotchetsInEachBar.Count - 1)];
        var further = (int)Math.Min(left / lastLength, FurthestBar);
        return new BarAndBeat(bar + further, Math.Max(left - further * lastLength - rounding, 0) + 1);
    }

    /// <summary>The palette entries that the event's colours name, one for each; marks their numbers when asked.</summary>
    public List<Color> GetPaletteColorsUsed(string?[] palette, bool[]? usedFlags = null)
    {
        var used = new List<Color>();
        foreach (var property in info.propertiesInfo)
        {
            var color = property.propertyInfo.GetValue(this) switch
            {
                ColorOrPalette value => value,
                string text
                    when property.propertyInfo.Name.Contains("Color", StringComparison.OrdinalIgnoreCase)
                        && text.StartsWith("pal", StringComparison.Ordinal)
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
