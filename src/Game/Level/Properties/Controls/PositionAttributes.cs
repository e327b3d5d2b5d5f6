/*
 * Attributes that give a property a control for positions on the screen or for the arrangement of
 * rooms. The arguments are kept in readonly fields for whoever finds the attribute, and nothing is
 * computed or checked here.
 */
namespace ZVLevelEditor;

/// <summary>A position on the screen.</summary>
public sealed class PositionPickerAttribute(bool crosshair = false, bool switchUnits = true, string? units = null, bool multiline = false)
    : ControlAttribute(multiline)
{
    public readonly bool crosshair = crosshair;
    public readonly bool switchUnits = switchUnits;
    public readonly string? units = units;
}

/// <summary>A place whose numbers may be expressions.</summary>
public sealed class ExpPositionPickerAttribute(bool crosshair = false, bool percent = true, bool multiline = false)
    : ControlAttribute(multiline)
{
    public readonly bool crosshair = crosshair;
    public readonly bool percent = percent;
}

public sealed class FlipScreenAttribute() : ControlAttribute(multiline: true, 0);

public sealed class ShowRoomsAttribute() : ControlAttribute(multiline: true, 0);

public sealed class ReorderRoomsAttribute(bool isWindow = false) : ControlAttribute(multiline: true)
{
    public readonly bool isWindow = isWindow;
}

/// <summary>
/// Both limits are infinite unless given, which leaves the values unbounded. The one pair is all
/// there is, so x and y can't have separate limits.
/// </summary>
public sealed class SetRoomPerspectiveAttribute(float min = float.NegativeInfinity, float max = float.PositiveInfinity)
    : ControlAttribute(multiline: true)
{
    public readonly float min = min;
    public readonly float max = max;
}
