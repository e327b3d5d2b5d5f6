using Zomvara;

namespace ZVLevelEditor;

/// <summary>A list from which the author chooses a value. Panels can set its options.</summary>
public sealed class PropertyControl_Dropdown : PropertyControl
{
    public Dropdown dropdown = null!;

    /// <summary>The values behind the shown texts.</summary>
    public string[] dropdownOptions { get; private set; } = [];

    public override GameObject controlObject => dropdown.gameObject;

    private Type? enumType => (underlying as EnumPropertyInfo)?.enumType;

    public override void AddListeners(ChangeAction action)
    {
        dropdown = UI.Dropdown(transform, "Dropdown", []);
        dropdown.rectTransform.Fill();
        if (enumType is not null)
            SetDropdownOptions(((DropdownAttribute)propertyInfo.controlAttribute).options ?? EnumChoices.NamesOf(enumType), localize: true);
        dropdown.onValueChanged = _ => action(null, "sndListClick");
    }

    /// <param name="options">The values, as texts.</param>
    /// <param name="localize">Shows the names of the property's enumeration instead of the values.</param>
    public void SetDropdownOptions(string[] options, bool localize)
    {
        dropdownOptions = options;
        dropdown.ClearOptions();
        dropdown.AddOptions(localize ? options.Select(option => EnumChoices.TextOf(enumType!, option)) : options);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var value = GetEventValue(levelEvent);
        dropdown.SetSilently(value is int place ? place : Math.Max(0, Array.IndexOf(dropdownOptions, value?.ToString())));
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        // A value that the list doesn't offer stays until the author chooses another one.
        if (underlying is not IntPropertyInfo && dropdown.value == 0 && !dropdownOptions.Contains(GetEventValue(levelEvent)?.ToString()))
            return;
        if (underlying is IntPropertyInfo)
            SetEventValue(levelEvent, dropdown.value);
        else if (dropdownOptions.ElementAtOrDefault(dropdown.value) is { } chosen)
            SetEventValue(levelEvent, enumType is null ? chosen : Enum.Parse(enumType, chosen));
    }
}
