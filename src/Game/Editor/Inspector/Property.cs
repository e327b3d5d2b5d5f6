using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A row of a panel: the name of a property, and the control that edits it.</summary>
public sealed class Property : Component
{
    public const int propertySize = 154;
    public const int labelSize = 77;
    public const int controlSize = 77;

    private string offString = "";

    /// <summary>Switches an optional value on and off. Other values have none.</summary>
    private Toggle? box;
    private ZVColorHoverEventTrigger? light;

    /// <summary>
    /// The values that events had when theirs was switched off, by the ids of the events. Beside each is the value for switching on at that time.
    /// </summary>
    private readonly Dictionary<int, (object Value, object ToggleOn)> switchedOff = [];

    public Text label = null!;
    public RectTransform controlContainer = null!;
    public PropertyControl control = null!;
    public BasePropertyInfo propertyInfo = null!;

    private RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Makes the row, or returns null if nothing can edit such a property yet.</summary>
    public static Property? Create(BasePropertyInfo info, InspectorPanel panel)
    {
        if (!PropertyControl.CanEdit(info))
        {
            Log.Info(
                $"The panel {panel.panelName} leaves out \"{info.name}\": there is no {info.controlAttribute.GetType().Name} control."
            );
            return null;
        }
        return GameObject.Assemble(() =>
        {
            var root = RectTransform.Make(info.name, panel.propertiesContainer.transform);
            var row = root.gameObject.AddComponent<Property>(p =>
            {
                p.propertyInfo = info;
                p.box = info is NullablePropertyInfo ? UI.CheckBox(root, "") : null;
                p.label = p.box is { words: Text words } ? words : Text.Make(root, "Label", "", Corner.MiddleLeft, Theme.Ink);
                p.controlContainer = RectTransform.Make("Control", root);
            });
            row.control = PropertyControl.Create(row);
            row.control.inspectorPanel = panel;
            row.control.AddListeners(row.Change);
            if (info is NullablePropertyInfo optional)
                row.MakeSwitch(optional, panel);
            row.Arrange();
            if (info.controlAttribute.labelHeight > 0)
                panel.LocalizeLabel(row.label, info.customLocalizationKey ?? info.name, fromKey: info.customLocalizationKey is not null);
            row.offString = ZVString.colon + ZVString.Get("editor.off");
            return row;
        });
    }

    public void UpdateUI(LevelEvent_Base levelEvent)
    {
        var isUsed = UpdateControlUsed(levelEvent);
        UpdateControlVisibility(levelEvent);
        if (isUsed)
            control.UpdateUI(levelEvent);
        control.isEdited = false;
    }

    /// <summary>Writes the value into the event, if the author has changed it.</summary>
    public void Save(LevelEvent_Base levelEvent)
    {
        if (control.isEdited)
            control.Save(levelEvent);
        control.isEdited = false;
        UpdateControlVisibility(levelEvent);
    }

    /// <summary>Shows whether an optional value is on. Other values always are.</summary>
    public bool UpdateControlUsed(LevelEvent_Base levelEvent)
    {
        if (propertyInfo is not NullablePropertyInfo optional)
            return true;
        var isUsed = optional.IsUsed(levelEvent);
        controlContainer.gameObject.SetActive(isUsed);
        var text = label.text.Replace(offString, "");
        label.text = isUsed ? text : text + offString;
        light!.enterColor = EditorLook.ShadeOf(levelEvent.tab);
        light.Rest(isUsed ? Theme.Ink : Theme.Faded);
        box!.SetSilently(isUsed);
        Arrange();
        return isUsed;
    }

    public void UpdateControlVisibility(LevelEvent_Base levelEvent)
    {
        var needsRows = control.inspectorPanel.levelEventInfo is { usesRow: true };
        gameObject.SetActive(propertyInfo.enableIf?.Invoke(levelEvent) != false && (!needsRows || control.inspectorPanel.theresRows));
    }

    /// <summary>Places label and control. Called again when the control has another height.</summary>
    public void Arrange()
    {
        var attribute = propertyInfo.controlAttribute;
        var isOff = !controlContainer.gameObject.activeSelf;
        var labelHeight = attribute.labelHeight;
        var height = isOff ? 0 : control.height;
        var isBeside = !control.isWide && labelHeight > 0;
        var head = box?.rectTransform ?? label.rectTransform;
        head.gameObject.SetActive(labelHeight > 0);
        head.Put(Corner.UpperLeft, 0, 0, isBeside && !isOff ? labelSize : propertySize, labelHeight);
        controlContainer.Put(
            Corner.UpperLeft,
            isBeside ? labelSize : 0,
            isBeside ? 0 : -labelHeight,
            isBeside ? controlSize : propertySize,
            control.height
        );
        rectTransform.SetSize(propertySize, isBeside ? Math.Max(height, labelHeight) : height + labelHeight);
    }

    private void Change(Action? extraActions, string? sound, string? group)
    {
        control.isEdited = true;
        control.inspectorPanel.RegisterForChangeAction(extraActions, sound, group);
    }

    /// <summary>A click on the check box or its label switches an optional value on or off.</summary>
    private void MakeSwitch(NullablePropertyInfo optional, InspectorPanel panel)
    {
        // The label has colours of its own.
        box!.words = null;
        box.canBeSelected = false;
        light = box.gameObject.AddComponent<ZVColorHoverEventTrigger>(trigger => trigger.graphic = label);
        box.onValueChanged = _ =>
        {
            if (panel.currentEventControl is not { levelEvent: var levelEvent } block)
                return;
            var isUsed = optional.IsUsed(levelEvent);
            var value = isUsed ? null : ValueBefore(levelEvent) ?? optional.toggleOnValue;
            if (isUsed)
                switchedOff[levelEvent.uid] = (control.GetEventValue(levelEvent)!, optional.toggleOnValue);
            ZVEditorBase.model.events.Change(
                block,
                _ => PanelTunings.Save(levelEvent, isEdited: true, () => control.SetEventValue(levelEvent, value))
            );
            ZVEditorBase.LevelEditorPlaySound(isUsed ? "sndButtonClick" : "sndButtonClickOn", MixerPath.LevelEditorInspectorPanel);
            panel.UpdateUI(levelEvent);
        };

        // Another effect, for example, brings a colour of its own. Then the one before no longer fits.
        object? ValueBefore(LevelEvent_Base levelEvent) =>
            switchedOff.TryGetValue(levelEvent.uid, out var before) && before.ToggleOn.Equals(optional.toggleOnValue) ? before.Value : null;
    }
}
