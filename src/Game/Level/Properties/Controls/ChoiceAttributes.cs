/*
 * Carries the settings of the controls that offer a choice, from the declaration of a property to
 * the panel that draws it. The classes have no logic: they keep their arguments in read-only
 * fields and hand the layout to ControlAttribute. BasePropertyInfo stores the attribute it finds
 * as controlAttribute, and makes a plain ToggleGroupAttribute or DropdownAttribute itself where
 * none is declared.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// The label height of 0 hides the usual label, and the control takes the whole width.
/// </summary>
public sealed class CheckboxAttribute() : ControlAttribute(multiline: true, 0);

/// <param name="options">The names offered; none for all of the enumeration.</param>
public sealed class DropdownAttribute(string[]? options = null, bool multiline = false) : ControlAttribute(multiline)
{
    /// <summary>
    /// Stays null in the dropdown that BasePropertyInfo makes by default for enumerations and
    /// arrays.
    /// </summary>
    public readonly string[]? options = options;
}

public sealed class ToggleGroupAttribute(
    bool icons = false,
    string? customIcon = null,
    string? customLocalizationKey = null,
    string[]? options = null,
    bool multiline = false,
    int labelHeight = ControlAttribute.DefaultLabelHeight
) : ControlAttribute(multiline, labelHeight)
{
    public readonly bool icons = icons;
    public readonly string? customIcon = customIcon;
    /// <summary>
    /// Separate from the key of the same name in BasePropertyInfo, which comes from
    /// JsonPropertyAttribute.
    /// </summary>
    public readonly string? customLocalizationKey = customLocalizationKey;
    public readonly string[]? options = options;
}

/// <param name="includeAll">Also offers all rows at once, stored as -1.</param>
public sealed class RowAttribute(bool includeAll = false, bool multiline = false) : ControlAttribute(multiline)
{
    /// <summary>
    /// If set, code that uses the stored row as an index must handle -1 first.
    /// </summary>
    public readonly bool includeAll = includeAll;
}

/// <summary>
/// Keeps the default label height of 14, so unlike the checkbox it has a label above it.
/// </summary>
public sealed class HandAttribute() : ControlAttribute(multiline: true);

public sealed class PulsePickerAttribute() : ControlAttribute(multiline: true);

/// <summary>A choice among characters, or among the expressions of a character.</summary>
public sealed class CharacterPickerAttribute(
    Character[]? availableCharacters = null,
    bool useDefaultCharacters = false,
    bool portraitPicker = false,
    bool returnsExpression = false,
    bool includesCustomChars = false,
    bool includesNew = false,
    bool includesNone = false,
    bool emptyIsIgnore = false,
    bool showFilePicker = false,
    bool multiline = false
) : ControlAttribute(multiline)
{
    public readonly Character[]? availableCharacters = availableCharacters;
    public readonly bool useDefaultCharacters = useDefaultCharacters;
    public readonly bool portraitPicker = portraitPicker;
    public readonly bool returnsExpression = returnsExpression;
    public readonly bool includesCustomChars = includesCustomChars;
    public readonly bool includesNew = includesNew;
    public readonly bool includesNone = includesNone;
    public readonly bool emptyIsIgnore = emptyIsIgnore;
    public readonly bool showFilePicker = showFilePicker;
}
