using Zomvara;

namespace ZVLevelEditor;

// Lets the widgets of panels that are made by hand report their changes.
public partial class InspectorPanel
{
    /// <summary>Has each change of the widgets save the event.</summary>
    /// <param name="extraActions">Runs after that.</param>
    /// <param name="widgets">Fields, lists, toggles and their groups, sliders, buttons and pickers.</param>
    public void AddOnEditListeners(Action? extraActions, params IEnumerable<object?> widgets) =>
        AddOnEditListenersGeneric(RegisterForChangeAction, extraActions, widgets);

    /// <summary>Like <see cref="AddOnEditListeners"/>, but the extra actions run before the event is saved.</summary>
    public void AddOnEditListenersSaveLast(Action? extraActions, params IEnumerable<object?> widgets) =>
        AddOnEditListenersGeneric(RegisterForChangeActionSaveLast, extraActions, widgets);

    /// <summary>Only runs the extra actions.</summary>
    public void AddOnEditListenersNoSave(Action? extraActions, params IEnumerable<object?> widgets) =>
        AddOnEditListenersGeneric(RegisterForChangeActionNoSave, extraActions, widgets);

    public void AddOnEditListenersGeneric(ChangeAction action, Action? extraActions, IEnumerable<object?> widgets)
    {
        foreach (var widget in widgets)
            Listen(widget, sound => action(extraActions, sound));
    }

    private void Listen(object? widget, Action<string?> edited)
    {
        switch (widget)
        {
            case null:
                Log.Warning("theres a null object on inspector panel " + name);
                break;
            case InputField field:
                field.onEndEdit += _ => edited("sndEditorValueChange");
                break;
            case ColorPicker color:
                color.onEndEdit += _ => edited("sndEditorValueChange");
                break;
            case PositionPicker place:
                place.onEndEdit += () => edited("sndEditorValueChange");
                break;
            case ToggleGroup group:
                foreach (var toggle in group.toggles)
                    RegisterToggle(toggle, (_, sound, _) => edited(sound), null, "sndButtonClick");
                break;
            case Dropdown list:
                list.onValueChanged += _ => edited("sndListClick");
                break;
            case Toggle toggle:
                toggle.onValueChanged += _ => edited("sndButtonRadio");
                break;
            case Slider slider:
                slider.gameObject.GetOrAddComponent<SliderReport>().onReleased += edited;
                break;
            case CharacterPicker character:
                character.onEndEdit += _ => edited("sndButtonClick");
                break;
            case Button button:
                button.onClick += () => edited("sndButtonClick");
                break;
            default:
                Log.Warning($"{widget} is not supported yet.");
                break;
        }
    }
}
