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

/// <summary>The settings that all events of a type share: where they are placed, what is written, when they run.</summary>
/// <param name="sortOffset">Among events of one beat, the lower ones run first.</param>
/// <param name="usesTargetId">The event acts on one decoration and has no line of its own.</param>
/// <param name="defaultRow">-10: no row; -1: all rows.</param>
/// <param name="constantConditionalsOnly">The editor offers only conditions that cannot change during a play.</param>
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
    bool constantConditionalsOnly = false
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
}
