using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Edits one property in a panel. The property's attribute decides which kind it gets.</summary>
public abstract class PropertyControl : ZVBase
{
    /// <summary>The first attribute that fits decides, so derived attributes come before their bases.</summary>
    private static readonly (Type Attribute, Func<GameObject, Action<PropertyControl>, PropertyControl> Add)[] kinds =
    [
        Kind<DescriptionAttribute, PropertyControl_Description>(),
        Kind<ButtonAttribute, PropertyControl_Button>(),
        Kind<InputFieldAttribute, PropertyControl_InputField>(),
        Kind<ColorAttribute, PropertyControl_Color>(),
        Kind<DropdownAttribute, PropertyControl_Dropdown>(),
        Kind<RowAttribute, PropertyControl_Row>(),
        Kind<CheckboxAttribute, PropertyControl_Checkbox>(),
        Kind<ToggleGroupAttribute, PropertyControl_ToggleGroup>(),
        Kind<SliderAttribute, PropertyControl_Slider>(),
        Kind<SliderAlphaAttribute, PropertyControl_SliderAlpha>(),
        Kind<SliderPercentAttribute, PropertyControl_SliderPercent>(),
        Kind<PositionPickerAttribute, PropertyControl_PositionPicker>(),
        Kind<ExpPositionPickerAttribute, PropertyControl_ExpPositionPicker>(),
        Kind<CharacterPickerAttribute, PropertyControl_CharacterPicker>(),
        Kind<HandAttribute, PropertyControl_Hand>(),
        Kind<FlipScreenAttribute, PropertyControl_FlipScreen>(),
        Kind<PulsePickerAttribute, PropertyControl_PulsePicker>(),
        Kind<BeatModifiersAttribute, PropertyControl_BeatModifiers>(),
        Kind<SetCountingSound, PropertyControl_SetCountingSound>(),
        Kind<SetGameSoundAttribute, PropertyControl_SetGameSound>(),
        Kind<SoundAttribute, PropertyControl_Sound>(),
        Kind<ImageAttribute, PropertyControl_Image>(),
        Kind<BPMCalculatorAttribute, PropertyControl_BPMCalculator>(),
        Kind<ShowDialogueAttribute, PropertyControl_ShowDialogue>(),
        Kind<ShowRoomsAttribute, PropertyControl_ShowRooms>(),
        Kind<ReorderRoomsAttribute, PropertyControl_ReorderRooms>(),
        Kind<SetRoomPerspectiveAttribute, PropertyControl_SetRoomPerspective>(),
    ];

    public InspectorPanel inspectorPanel = null!;
    public Property parentProperty = null!;

    /// <summary>
    /// The author has changed the value since it was shown. Other values are never written back: a control may show less than the event has.
    /// </summary>
    public bool isEdited;

    public BasePropertyInfo propertyInfo => parentProperty.propertyInfo;
    public Text label => parentProperty.label;

    /// <summary>The height that the control needs in its row.</summary>
    public float height { get; private set; } = UI.FieldHeight;

    /// <summary>The object with the widget itself.</summary>
    public abstract GameObject controlObject { get; }

    /// <summary>The control takes the whole width, below its label.</summary>
    public virtual bool isWide => propertyInfo.controlAttribute.multiline;

    protected RectTransform rectTransform => (RectTransform)transform;
    protected float width => isWide ? Property.propertySize : Property.controlSize;

    /// <summary>The property's own type, also if its value is optional.</summary>
    protected BasePropertyInfo underlying => propertyInfo.NullableUnderlying;

    public static bool CanEdit(BasePropertyInfo info) =>
        Array.Exists(kinds, kind => kind.Attribute.IsInstanceOfType(info.controlAttribute))
        && !(info.propertyInfo.PropertyType.IsArray && info.controlAttribute is DropdownAttribute)
        && (
            info.controlAttribute is not ButtonAttribute button || info.propertyInfo.DeclaringType!.GetMethod(button.methodName) is not null
        );

    public static PropertyControl Create(Property row)
    {
        var kind = Array.Find(kinds, kind => kind.Attribute.IsInstanceOfType(row.propertyInfo.controlAttribute));
        if (kind.Add is null)
            throw new ArgumentOutOfRangeException(nameof(row), row.propertyInfo.controlAttribute, null);
        var root = RectTransform.Make(kind.Attribute.Name, row.controlContainer).Fill();
        return kind.Add(root.gameObject, control => control.parentProperty = row);
    }

    /// <summary>Makes the widget, whose edits end with a call of the action.</summary>
    public abstract void AddListeners(ChangeAction action);

    /// <summary>Shows the event's value.</summary>
    public abstract void UpdateUI(LevelEvent_Base levelEvent);

    /// <summary>Writes the shown value into the event.</summary>
    public abstract void Save(LevelEvent_Base levelEvent);

    /// <summary>Runs after all controls of the panel have written into the event, for values that depend on others.</summary>
    public virtual void OnPanelSaved(LevelEvent_Base levelEvent) { }

    public object? GetEventValue(LevelEvent_Base levelEvent) => propertyInfo.propertyInfo.GetValue(levelEvent);

    /// <param name="levelEvent">The event that the panel shows.</param>
    /// <param name="value">Null switches an optional value off.</param>
    public void SetEventValue(LevelEvent_Base levelEvent, object? value) => propertyInfo.propertyInfo.SetValue(levelEvent, value);

    /// <summary>The value that an optional property gets when it is switched on.</summary>
    public void SetToggleOnValue(object value) => (propertyInfo as NullablePropertyInfo)?.UpdateToggleOnValue(value);

    public void SetPropertyControlHeight(float value)
    {
        height = value;
        parentProperty.Arrange();
    }

    /// <summary>Units such as "beats" have a text of their own in the editor, and others, such as "%", have none.</summary>
    protected Text MakeUnit(string unit)
    {
        var translated = ZVString.GetWithCheck(InspectorPanel.EditorKey + unit, out var exists);
        var text = Text.Make(transform, "Unit", exists ? translated : unit, Corner.MiddleLeft, Theme.Plum);
        text.wrap = false;
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, isStatusText: false, 0);
        return text;
    }

    private static (Type, Func<GameObject, Action<PropertyControl>, PropertyControl>) Kind<TAttribute, TControl>()
        where TAttribute : ControlAttribute
        where TControl : PropertyControl, new() => (typeof(TAttribute), static (on, setUp) => on.AddComponent<TControl>(setUp));
}
