using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A few buttons, two in a line, of which one is on.</summary>
public sealed class PropertyControl_ToggleGroup : PropertyControl
{
    private const int Columns = 2;
    private const int Gap = 2;
    private const int CellHeight = 14;
    private const string Off = "off";
    private const string On = "on";

    public ToggleGroup toggleGroup = null!;

    /// <summary>The values behind the buttons.</summary>
    public string[] toggleOptions { get; private set; } = [];

    public override GameObject controlObject => toggleGroup.gameObject;

    private ToggleGroupAttribute controlAttribute => (ToggleGroupAttribute)propertyInfo.controlAttribute;
    private Type? enumType => (underlying as EnumPropertyInfo)?.enumType;

    public override void AddListeners(ChangeAction action)
    {
        toggleGroup = gameObject.AddComponent<ToggleGroup>();
        toggleOptions = controlAttribute.options ?? (enumType is null ? [Off, On] : EnumChoices.NamesOf(enumType));
        foreach (var option in toggleOptions)
        {
            var toggle = MakeToggle(option);
            toggle.name = option;
            InspectorPanel.RegisterToggle(toggle, action, null, "sndButtonClick");
        }
        UpdateGrid();
    }

    /// <summary>Offers only the first options, with these names.</summary>
    public void SetToggleOptions<T>(T[] options)
    {
        toggleOptions = [.. options.Select(static option => option!.ToString()!)];
        for (var i = 0; i < toggleGroup.toggles.Count; i++)
        {
            var toggle = toggleGroup.toggles[i];
            toggle.gameObject.SetActive(i < options.Length);
            if (i < options.Length && toggle.words is Text words)
                words.text = NameOf(toggleOptions[i]);
        }
        UpdateGrid();
    }

    public void UpdateGrid()
    {
        var cell = MathF.Floor((width - Gap) / Columns);
        for (var i = 0; i < toggleOptions.Length; i++)
        {
            var isAlone = i == toggleOptions.Length - 1 && i % Columns == 0;
            var x = isAlone ? MathF.Floor((width - cell) / 2) : i % Columns * (cell + Gap);
            toggleGroup.toggles[i].rectTransform.Put(Corner.UpperLeft, x, -(i / Columns) * (CellHeight + Gap), cell, CellHeight);
        }
        SetPropertyControlHeight((toggleOptions.Length + 1) / Columns * (CellHeight + Gap) - Gap);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var value = GetEventValue(levelEvent);
        var name = value is bool isOn ? (isOn ? On : Off) : value?.ToString() ?? "";
        // A value that isn't offered stays until the author chooses another one.
        toggleGroup.SetAllOff(notify: false);
        toggleGroup.Find(name)?.SetSilently(true);
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        if (toggleGroup.ActiveToggle?.name is not { } name)
            return;
        SetEventValue(
            levelEvent,
            underlying switch
            {
                BoolPropertyInfo => name == On,
                IntPropertyInfo => int.Parse(name, System.Globalization.CultureInfo.InvariantCulture),
                _ => Enum.Parse(enumType!, name),
            }
        );
    }

    private Toggle MakeToggle(string option)
    {
        var icon = controlAttribute.icons
            ? EnumChoices.IconOf(controlAttribute.customIcon ?? enumType?.Name ?? propertyInfo.name, option)
            : null;
        return icon is null
            ? UI.ToolToggle(toggleGroup.transform, NameOf(option), toggleGroup)
            : UI.ToolToggle(toggleGroup.transform, option, icon, toggleGroup);
    }

    private string NameOf(string option)
    {
        var prefix = controlAttribute.customLocalizationKey ?? "enum." + (enumType?.Name ?? "ToggleBool");
        return ZVString.Get($"{prefix}.{option}");
    }
}
