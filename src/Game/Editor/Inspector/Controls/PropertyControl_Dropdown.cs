namespace ZVLevelEditor;

/// <summary>A list from which the author chooses a value. Panels can set its options.</summary>
public sealed class PropertyControl_Dropdown : PropertyControl
{
    private string[] offered = [];
    private bool isLocalized;

    public Dropdown dropdown = null!;

    /// <summary>Finds the values that only old levels have. They are red.</summary>
    public Predicate<string>? isLegacy;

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
        offered = options;
        isLocalized = localize;
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var value = GetEventValue(levelEvent);
        var name = value is int ? "" : value?.ToString() ?? "";
        // A value that isn't offered stands at the end of the list while the event has it.
        dropdownOptions = name == "" || offered.Contains(name) ? offered : [.. offered, name];
        dropdown.SetOptions(dropdownOptions.Select(ShownText));
        dropdown.SetSilently(value as int? ?? Array.IndexOf(dropdownOptions, name));
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        if (underlying is IntPropertyInfo)
            SetEventValue(levelEvent, dropdown.value);
        else if (dropdownOptions.ElementAtOrDefault(dropdown.value) is { } chosen)
            SetEventValue(levelEvent, enumType is null ? chosen : Enum.Parse(enumType, chosen));
    }

    private string ShownText(string option)
    {
        var text = isLocalized ? EnumChoices.TextOf(enumType!, option) : option;
        return isLegacy?.Invoke(option) == true ? $"<color=#8b0000>{text}</color>" : text;
    }
}
