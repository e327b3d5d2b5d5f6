namespace ZVLevelEditor;

/// <summary>Marks a property as saved: it is written, read, copied and shown in the order in which its class declares it.</summary>
/// <param name="name">The key in the file; empty for the property's own name.</param>
/// <param name="enableIfMethod">A method of the class without parameters: while it says false, the property is neither shown nor written.</param>
/// <param name="saveIfMethod">Likewise, but the property is still shown.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class JsonPropertyAttribute(
    string name = "",
    string unit = "",
    string? customLocalizationKey = null,
    string placeholder = "",
    bool required = false,
    bool enabled = true,
    string? enableIfMethod = null,
    string? saveIfMethod = null
) : Attribute
{
    public readonly string name = name;
    public readonly string unit = unit;
    public readonly string? customLocalizationKey = customLocalizationKey;
    public readonly string placeholder = placeholder;
    public readonly bool required = required;
    public readonly bool enabled = enabled;
    public readonly string? enableIfMethod = enableIfMethod;
    public readonly string? saveIfMethod = saveIfMethod;
}
