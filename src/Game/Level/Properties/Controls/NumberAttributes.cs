/*
 * Attributes that give a property a control for typing, sliding or tapping in a value. Their
 * constructors pass multiline to ControlAttribute and store the remaining options unchanged in
 * readonly fields. No argument is checked here, so a negative limit or height would be kept as it
 * is.
 */
namespace ZVLevelEditor;

public enum LineType
{
    SingleLine,
    MultiLineSubmit,
    MultiLineNewline,
}

/// <summary>A field to type numbers and texts in.</summary>
public sealed class InputFieldAttribute(
    string unit = "",
    LineType lineType = LineType.SingleLine,
    int characterLimit = 40,
    int inputFieldHeight = 14,
    bool autocomplete = false,
    bool multiline = false
) : ControlAttribute(multiline)
{
    /// <summary>
    /// Empty when no unit is given, whereas the unit of SliderAttribute is null in that case.
    /// </summary>
    public readonly string unit = unit;
    public readonly LineType lineType = lineType;
    public readonly int characterLimit = characterLimit;
    public readonly int inputFieldHeight = inputFieldHeight;

    /// <summary>Whether the field suggests the methods that a level may call.</summary>
    public readonly bool autocomplete = autocomplete;
}

public sealed class SliderAttribute(
    string? unit = null,
    string? customIcon = null,
    int expandInputBy = 0,
    bool expandToLeft = true,
    bool multiline = false
) : ControlAttribute(multiline)
{
    public readonly string? unit = unit;
    public readonly string? customIcon = customIcon;
    public readonly int expandInputBy = expandInputBy;
    public readonly bool expandToLeft = expandToLeft;
}

/// <summary>
/// Takes no unit, icon or size. As it doesn't derive from SliderAttribute, a search for that type
/// misses it.
/// </summary>
public sealed class SliderAlphaAttribute(bool multiline = false) : ControlAttribute(multiline);

public sealed class SliderPercentAttribute(bool multiline = false) : ControlAttribute(multiline);

/// <summary>Finds a tempo from taps.</summary>
public sealed class BPMCalculatorAttribute() : ControlAttribute(multiline: true, 0);
