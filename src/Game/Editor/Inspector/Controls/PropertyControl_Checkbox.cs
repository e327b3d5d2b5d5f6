/*
 * Edits a bool with a check box that AddListeners makes and labels, UpdateUI sets from the event
 * and Save reads back.
 */
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A check box with the property's name beside it.</summary>
public sealed class PropertyControl_Checkbox : PropertyControl
{
    public Toggle checkbox = null!;

    public override GameObject controlObject => checkbox.gameObject;

    public override void AddListeners(ChangeAction action)
    {
        checkbox = UI.CheckBox(transform, propertyInfo.name);
        checkbox.rectTransform.Put(Corner.UpperLeft, 0, 0, Property.propertySize, UI.FieldHeight);
        InspectorPanel.RegisterToggle(checkbox, action, null, "sndButtonClick");
        var key = propertyInfo.customLocalizationKey;
        // A custom key replaces the property's name as the source of the label, and fromKey tells
        // LocalizeLabel which of the two it gets.
        inspectorPanel.LocalizeLabel((Text)checkbox.words!, key ?? propertyInfo.name, fromKey: key is not null);
    }

    /// <summary>
    /// A null value shows as unchecked.
    /// </summary>
    public override void UpdateUI(LevelEvent_Base levelEvent) => checkbox.SetSilently(GetEventValue(levelEvent) is true);

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, checkbox.isOn);
}
