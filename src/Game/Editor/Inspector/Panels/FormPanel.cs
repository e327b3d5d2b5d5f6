using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// A panel whose lines are made one by one, not from the properties of an event. Each widget knows what it shows and what it writes, so an edit
/// writes one value and leaves the others as they are.
/// </summary>
public abstract class FormPanel : InspectorPanel
{
    private const int LabelHeight = 14;
    private const int NumberWidth = 40;
    private const int Gap = 3;

    private readonly List<(object Widget, Action Show, Action Save)> widgets = [];
    private object? edited;

    /// <summary>New lines are added here.</summary>
    protected Transform container = null!;

    /// <summary>Called for each edit, once the panel knows what <see cref="SaveEdited"/> has to write.</summary>
    protected virtual void OnEdited(Action? then, string? sound) => RegisterForChangeAction(then, sound);

    /// <summary>Corrects the values that follow from the edited one.</summary>
    protected virtual void Settle() { }

    /// <summary>Shows and hides lines for the values that there are now.</summary>
    protected virtual void ShowLines() { }

    protected abstract void BuildLines();

    protected sealed override void Build()
    {
        container = transform;
        BuildLines();
    }

    protected override void UpdateUIInternal(LevelEvent_Base levelEvent) => Fill();

    protected override void SaveInternal(LevelEvent_Base levelEvent)
    {
        SaveEdited();
        UpdateUI(levelEvent);
    }

    protected void Fill()
    {
        foreach (var (_, show, _) in widgets)
            show();
        ShowLines();
    }

    protected void SaveEdited()
    {
        // After a change of the position above the lines, none of them is edited.
        if (edited is not null)
            widgets.Find(widget => widget.Widget == edited).Save();
        edited = null;
        Settle();
    }

    /// <param name="widget">A widget that <see cref="InspectorPanel.AddOnEditListeners"/> knows.</param>
    /// <param name="show">Sets it without a notice.</param>
    /// <param name="save">Writes its value, after an edit.</param>
    /// <param name="then">Runs after an edit was saved.</param>
    protected void Bind(Component widget, Action show, Action save, Action? then = null)
    {
        widgets.Add((widget, show, save));
        AddOnEditListenersGeneric(
            (extra, sound, _) =>
            {
                edited = widget;
                OnEdited(extra, sound);
            },
            then,
            [widget]
        );
    }

    /// <summary>A part of the panel that can be hidden. New lines are added to it.</summary>
    protected RectTransform Page(string pageName)
    {
        var page = RectTransform.Make(pageName, transform);
        page.SetSize(Property.propertySize);
        page.gameObject.AddComponent<VerticalLayoutGroup>(static list => list.spacing = 4);
        page.gameObject.AddComponent<SizeFitter>();
        container = page;
        return page;
    }

    /// <summary>Adds a line and returns the place for its widget, beside the label. A wide widget stands below it.</summary>
    /// <param name="key">The key of the label. Without one, the widget has the whole line.</param>
    protected RectTransform Line(string key, float height = UI.FieldHeight, bool isWide = false)
    {
        var hasLabel = key != "";
        isWide |= !hasLabel;
        var top = isWide && hasLabel ? LabelHeight : 0;
        var line = RectTransform.Make(hasLabel ? key : "Line", container);
        line.SetSize(Property.propertySize, top + height);
        if (hasLabel)
        {
            var label = Text.Make(line, "Label", "", Corner.MiddleLeft, Theme.Ink);
            label.rectTransform.Put(Corner.UpperLeft, 0, 0, isWide ? Property.propertySize : Property.labelSize, LabelHeight);
            LocalizeLabel(label, key, fromKey: false);
        }
        var place = RectTransform.Make("Control", line);
        place.Put(Corner.UpperLeft, isWide ? 0 : Property.labelSize, -top, isWide ? Property.propertySize : Property.controlSize, height);
        return place;
    }

    /// <summary>Shows or hides the whole line of a widget.</summary>
    protected static void ShowLine(Component widget, bool isShown) => widget.transform.parent!.parent!.gameObject.SetActive(isShown);

    /// <summary>A thin line between two groups of lines.</summary>
    protected void Divider()
    {
        var place = Line("", 3);
        EditorLook.Block(place, "Divider", Theme.Faded).rectTransform.Put(Corner.UpperLeft, 0, -1, Property.propertySize, 1);
    }

    /// <summary>A text that takes as many lines as it needs, and none while it is empty.</summary>
    protected Text Message(Color color)
    {
        var text = Text.Make(Line(""), "Message", "", Corner.UpperLeft, color);
        ShowMessage(text, "");
        return text;
    }

    protected static void ShowMessage(Text text, string message)
    {
        text.rectTransform.Put(Corner.UpperLeft, 0, 0, Property.propertySize, 0);
        text.text = message;
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, isStatusText: false, 0);
        text.rectTransform.SetSize(height: text.preferredHeight);
        ((RectTransform)text.transform.parent!.parent!).SetSize(height: text.preferredHeight);
        ShowLine(text, message != "");
    }

    protected InputField TextField(string key, Func<string?> get, Action<string> set, int lines = 1, Action? then = null)
    {
        var isLong = lines > 1;
        var height = isLong ? lines * 13 + 4 : UI.FieldHeight;
        var place = Line(key, height, isLong);
        var field = UI.Field(place, "Field", lines: isLong ? Zomvara.Engine.LineType.MultiLineNewline : Zomvara.Engine.LineType.SingleLine);
        field.rectTransform.Fill();
        BindField(field, () => get() ?? "", text => set(text), then);
        return field;
    }

    protected InputField Number(string key, Func<float> get, Action<float> set, string unit = "", Action? then = null)
    {
        var field = NumberField(key, ContentType.Decimal, unit);
        BindField(field, () => NumberText.Write(get()), text => SetNumber(text, set), then);
        return field;
    }

    protected InputField Whole(string key, Func<int> get, Action<int> set, string unit = "", Action? then = null)
    {
        var field = NumberField(key, ContentType.Integer, unit);
        BindField(field, () => TextOf(get()), text => SetWhole(text, set), then);
        return field;
    }

    protected Toggle CheckBox(string key, Func<bool> get, Action<bool> set, Action? then = null)
    {
        var box = UI.CheckBox(Line(""), key);
        box.rectTransform.Fill();
        LocalizeLabel((Text)box.words!, key, fromKey: false);
        Bind(box, () => box.SetSilently(get()), () => set(box.isOn), then);
        return box;
    }

    /// <summary>A few buttons, of which one is on. None is on for a value that isn't offered.</summary>
    protected ToggleGroup Choice<T>(string key, T[] values, Func<T> get, Action<T> set, Action? then = null)
        where T : struct, Enum
    {
        var place = Line(key, isWide: true);
        var group = ToggleLine(
            place,
            Array.ConvertAll(values, static value => (value.ToString(), EnumChoices.TextOf(typeof(T), $"{value}")))
        );
        Bind(
            group,
            () => ShowToggle(group, get().ToString()),
            () =>
            {
                if (group.ActiveToggle is { } chosen)
                    set(Enum.Parse<T>(chosen.name));
            },
            then
        );
        return group;
    }

    protected static void ShowToggle(ToggleGroup group, string name)
    {
        group.SetAllOff(notify: false);
        group.Find(name)?.SetSilently(true);
    }

    /// <summary>Fills a place with toggles of equal width.</summary>
    protected static ToggleGroup ToggleLine(RectTransform place, IReadOnlyList<(string Name, string Text)> options, bool mayBeOff = false)
    {
        var group = place.gameObject.AddComponent<ToggleGroup>(g => g.allowAllOff = mayBeOff);
        var step = (place.width + 2) / options.Count;
        for (var i = 0; i < options.Count; i++)
        {
            var toggle = UI.ToolToggle(place, options[i].Text, group);
            toggle.name = options[i].Name;
            var x = MathF.Round(i * step);
            toggle.rectTransform.Put(Corner.UpperLeft, x, 0, MathF.Round((i + 1) * step) - 2 - x, UI.FieldHeight);
        }
        return group;
    }

    /// <summary>A list. A value that isn't offered stands at its end while it is there.</summary>
    protected Dropdown List<T>(string key, IReadOnlyList<T> values, Func<T, string> textOf, Func<T> get, Action<T> set, Action? then = null)
    {
        var list = UI.Dropdown(Line(key, isWide: true), "List", []);
        list.rectTransform.Fill();
        IReadOnlyList<T> offered = [];
        Bind(
            list,
            () =>
            {
                var value = get();
                offered = values.Contains(value) ? values : [.. values, value];
                list.SetOptions(offered.Select(textOf));
                list.SetSilently(offered.ToList().IndexOf(value));
            },
            () => set(offered[list.value]),
            then
        );
        return list;
    }

    protected Dropdown List<T>(string key, T[] values, Func<T> get, Action<T> set, Action? then = null)
        where T : struct, Enum => List(key, values, static value => ZVString.GetEnumValue(value), get, set, then);

    /// <summary>A slider for whole numbers, with a field. Numbers beyond its ends can be typed.</summary>
    protected Slider SliderLine(string key, int min, int max, Func<int> get, Action<int> set, Action? then = null)
    {
        var place = Line(key);
        var pair = new SliderField(place, min, max, isWhole: true);
        pair.Put(0, 0, place.width);
        BindField(pair.field, () => TextOf(get()), text => SetWhole(text, set), then);
        Bind(pair.slider, () => pair.slider.SetSilently(get()), () => set((int)pair.slider.value), then);
        return pair.slider;
    }

    /// <summary>The name of a file, with a button that looks for it.</summary>
    protected InputField FileField(string key, Func<string?> get, Action<string> set, Action browse)
    {
        const int ButtonWidth = 18;
        var place = Line(key, isWide: true);
        var field = UI.Field(place, "Field");
        field.rectTransform.Put(Corner.UpperLeft, 0, 0, place.width - ButtonWidth - 2, UI.FieldHeight);
        BindField(field, () => get() ?? "", set, null);
        var button = UI.ToolButton(place, "Browse", Resources.LoadSprite("UI/Tools", "open"), browse);
        button.rectTransform.Put(Corner.UpperRight, 0, 0, ButtonWidth, UI.FieldHeight);
        return field;
    }

    protected Button ButtonLine(string key, Action onClick)
    {
        var button = UI.ToolButton(Line("", 18), GetLocalizedString(key), onClick);
        button.rectTransform.Fill();
        // Most of these add something to the level. A double click adds it once.
        button.secondsUntilNextClick = EventSystem.DoubleClickSeconds;
        return button;
    }

    protected CharacterPicker CharacterLine(
        string key,
        IReadOnlyList<Character> characters,
        Action<CharacterPicker> show,
        Action<CharacterPicker> save,
        Action? then = null
    )
    {
        var picker = CharacterPicker.Make(Line(key));
        ((RectTransform)picker.transform).Fill();
        picker.availableCharacters = characters;
        Bind(picker, () => show(picker), () => save(picker), then);
        return picker;
    }

    protected void BindField(InputField field, Func<string> get, Action<string> set, Action? then) =>
        Bind(
            field,
            () => field.SetSilently(get()),
            () =>
            {
                // The text can be shorter than the value.
                if (field.text != get())
                    set(field.text);
            },
            then
        );

    protected static string TextOf(int value) => value.ToString(CultureInfo.InvariantCulture);

    protected static void SetNumber(string text, Action<float> set)
    {
        if (NumberText.TryRead(text, out var value))
            set(value);
    }

    protected static void SetWhole(string text, Action<int> set)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var value))
            set(value);
    }

    protected InputField NumberField(string key, ContentType type, string unit)
    {
        var place = Line(key);
        var field = UI.Field<ZVInputField>(place, "Field");
        field.contentType = type;
        field.rectTransform.Put(Corner.UpperLeft, 0, 0, NumberWidth, UI.FieldHeight);
        if (unit != "")
            Text.Make(place, "Unit", unit, Corner.MiddleLeft, Theme.Plum)
                .rectTransform.Put(Corner.UpperLeft, NumberWidth + Gap, 0, place.width - NumberWidth - Gap, UI.FieldHeight);
        return field;
    }
}
