namespace ZVLevelEditor;

/// <summary>A list from which the author chooses a value. Panels can set its options.</summary>
public sealed class PropertyControl_Dropdown : PropertyControl
{
    /// <summary>The event has a value that the list doesn't offer. It stays until the author chooses another one.</summary>
    private bool showsOther;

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
        dropdown.onValueChanged = _ =>
        {
            showsOther = false;
            action(null, "sndListClick");
        };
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
        var place = value as int? ?? Array.IndexOf(dropdownOptions, value?.ToString());
        showsOther = place < 0;
        dropdown.SetSilently(Math.Max(0, place));
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        if (showsOther)
            return;
        if (underlying is IntPropertyInfo)
            SetEventValue(levelEvent, dropdown.value);
        else if (dropdownOptions.ElementAtOrDefault(dropdown.value) is { } chosen)
            SetEventValue(levelEvent, enumType is null ? chosen : Enum.Parse(enumType, chosen));
    }
}
