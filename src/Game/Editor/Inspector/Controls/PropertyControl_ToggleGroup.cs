/*
 * Lets the author pick a bool, int or enum value with buttons. AddListeners makes one button for
 * each option and names it after the value; UpdateUI finds the button by that name, and Save turns
 * the name back into a value. SetToggleOptions and SetThemeOptions later change only how many
 * buttons are visible and what they say, then UpdateGrid lays them out again. Both therefore need
 * AddListeners to have run.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A few buttons, two in a line, of which one is on.</summary>
public class PropertyControl_ToggleGroup : PropertyControl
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

    /// <summary>The names of all values.</summary>
    protected virtual string[] allOptions => controlAttribute?.options ?? (enumType is null ? [Off, On] : EnumChoices.NamesOf(enumType));

    private ToggleGroupAttribute? controlAttribute => propertyInfo.controlAttribute as ToggleGroupAttribute;
    private Type? enumType => (underlying as EnumPropertyInfo)?.enumType;

    public override void AddListeners(ChangeAction action)
    {
        toggleGroup = gameObject.AddComponent<ToggleGroup>();
        toggleOptions = allOptions;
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
        // Entry i relabels button i, whose name stays the one from AddListeners. The new options
        // must therefore follow the same order, and there can't be more of them than buttons, or
        // UpdateGrid indexes past the end.
        toggleOptions = [.. options.Select(static option => option!.ToString()!)];
        Offer(options.Length, i => NameOf(toggleOptions[i]));
    }

    /// <summary>Offers the variants of a theme.</summary>
    public void SetThemeOptions(ZVTheme theme)
    {
        var variants = ZVEditorConstants.ThemeVariants[theme];
        // These are texts to show, not values: Save still reads the name of the button.
        toggleOptions = [.. Enumerable.Range(0, variants).Select(variant => LevelEvent_SetTheme.VariantText(theme, variant))];
        Offer(variants, i => toggleOptions[i]);
    }

    public void UpdateGrid()
    {
        var cell = MathF.Floor((width - Gap) / Columns);
        for (var i = 0; i < toggleOptions.Length; i++)
        {
            // An odd last button has its line to itself and is centred. With a width of 100, a
            // cell is 49 wide and the third of three buttons starts at 25.
            var isAlone = i == toggleOptions.Length - 1 && i % Columns == 0;
            var x = isAlone ? MathF.Floor((width - cell) / 2) : i % Columns * (cell + Gap);
            toggleGroup.toggles[i].rectTransform.Put(Corner.UpperLeft, x, -(i / Columns) * (CellHeight + Gap), cell, CellHeight);
        }
        // Adding 1 before the division rounds up to full lines, and the last line has no gap below
        // it: three options give 2 * 16 - 2 = 30.
        SetPropertyControlHeight((toggleOptions.Length + 1) / Columns * (CellHeight + Gap) - Gap);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        // No button is on for a value that isn't offered.
        toggleGroup.SetAllOff(notify: false);
        // Set silently, so that showing a value isn't reported as a change.
        toggleGroup.Find(ShownOption(levelEvent))?.SetSilently(true);
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        // Relies on one button being on. Its name is used rather than its text, which may be
        // translated.
        var name = toggleGroup.ActiveToggle!.name;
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

    /// <summary>The name of the event's value.</summary>
    protected virtual string ShownOption(LevelEvent_Base levelEvent) =>
        GetEventValue(levelEvent) switch
        {
            bool isOn => isOn ? On : Off,
            var value => value?.ToString() ?? "",
        };

    /// <summary>The text on a button.</summary>
    protected virtual string NameOf(string option)
    {
        if (underlying is IntPropertyInfo)
            return option;
        // A bool without a key of its own looks up "enum.ToggleBool.on" or "enum.ToggleBool.off".
        var prefix = controlAttribute?.customLocalizationKey ?? "enum." + (enumType?.Name ?? "ToggleBool");
        return ZVString.Get($"{prefix}.{option}");
    }

    private void Offer(int count, Func<int, string> nameOf)
    {
        for (var i = 0; i < toggleGroup.toggles.Count; i++)
        {
            var toggle = toggleGroup.toggles[i];
            toggle.gameObject.SetActive(i < count);
            // A button that has no text, only an icon, keeps its look.
            if (i < count && toggle.words is Text words)
                words.text = nameOf(i);
        }
        UpdateGrid();
    }

    private Toggle MakeToggle(string option)
    {
        var icon = controlAttribute is { icons: true }
            ? EnumChoices.IconOf(controlAttribute.customIcon ?? enumType?.Name ?? propertyInfo.name, option)
            : null;
        return icon is null
            ? UI.ToolToggle(toggleGroup.transform, NameOf(option), toggleGroup)
            : UI.ToolToggle(toggleGroup.transform, option, icon, toggleGroup);
    }
}
