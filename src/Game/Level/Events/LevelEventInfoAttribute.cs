namespace ZVLevelEditor;

/// <summary>When the level runs an event: ahead of its bar, or at the bar's start.</summary>
public enum LevelEventExecutionTime
{
    OnPrebar,
    OnBar,
}

/// <summary>How many rooms an event can be for. Room 4 is the layer above all rooms.</summary>
public enum RoomsUsage
{
    NotUsed,
    OneRoom,
    ManyRooms,
    ManyRoomsAndOnTop,
    OneRoomOrOnTop,
}

/// <summary>The rows on whose line an event can lie. All other events lie on lines of their own.</summary>
public enum RowKind
{
    None,
    Classic,
    Oneshot,
}

/// <summary>The editor's tabs.</summary>
public enum Tab
{
    None = -1,
    Song,
    Rows,
    Actions,
    Rooms,
    Sprites,
    Windows,
}

/// <summary>What all events of a type share: where they are placed, what is written, when they run, how the editor groups and shows them.</summary>
/// <param name="sortOffset">Among events of one beat, the lower ones run first.</param>
/// <param name="usesTargetId">The event acts on one decoration and has no line of its own.</param>
/// <param name="defaultRow">-10: no row; -1: all rows.</param>
/// <param name="constantConditionalsOnly">The editor offers only conditions that cannot change during a play.</param>
/// <param name="actsOnItsOwnBar">See <see cref="LevelEvent_Base.actsOnItsOwnBar"/>.</param>
/// <param name="choosesRow">The panel lets the author choose the row, although the event lies on its line.</param>
/// <param name="changesTiming">Bars and beats lie elsewhere once the event has changed.</param>
/// <param name="dancesWindows">A level with the event moves the windows of the game.</param>
/// <param name="block">The kind of block that shows the event, if it isn't the usual one of its tab (see BlockKinds).</param>
/// <param name="categories">The filters of the editor's list of events that show the type.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LevelEventInfoAttribute(
    LevelEventExecutionTime executionTime = LevelEventExecutionTime.OnBar,
    int sortOffset = 0,
    RoomsUsage roomsUsage = RoomsUsage.NotUsed,
    bool usesBar = true,
    bool usesBeat = true,
    bool usesType = true,
    bool usesTargetId = false,
    int defaultRow = LevelEvent_Base.InvalidRow,
    bool constantConditionalsOnly = false,
    bool actsOnItsOwnBar = false,
    RowKind rowKind = RowKind.None,
    bool choosesRow = false,
    bool changesTiming = false,
    bool dancesWindows = false,
    string? block = null,
    EventCategory[]? categories = null
) : Attribute
{
    public readonly LevelEventExecutionTime executionTime = executionTime;
    public readonly int sortOffset = sortOffset;
    public readonly RoomsUsage roomsUsage = roomsUsage;
    public readonly bool usesBar = usesBar;
    public readonly bool usesBeat = usesBeat;
    public readonly bool usesType = usesType;
    public readonly bool usesTargetId = usesTargetId;
    public readonly int defaultRow = defaultRow;
    public readonly bool constantConditionalsOnly = constantConditionalsOnly;
    public readonly bool actsOnItsOwnBar = actsOnItsOwnBar;
    public readonly RowKind rowKind = rowKind;
    public readonly bool choosesRow = choosesRow;
    public readonly bool changesTiming = changesTiming;
    public readonly bool dancesWindows = dancesWindows;
    public readonly string? block = block;
    public readonly EventCategory[] categories = categories ?? [EventCategory.None];
}
