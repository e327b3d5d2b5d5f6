/*
 * Shows a button that calls the method named by its attribute on the event in the panel. It holds
 * no value, so UpdateUI and Save do nothing.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Runs a method of the event.</summary>
public sealed class PropertyControl_Button : PropertyControl
{
    private Button button = null!;

    public override GameObject controlObject => button.gameObject;

    public override void AddListeners(ChangeAction action)
    {
        var attribute = (ButtonAttribute)propertyInfo.controlAttribute;
        button = UI.ToolButton(
            transform,
            ZVString.Get(attribute.key ?? propertyInfo.name),
            () =>
            {
                // The event is looked up at the click, and without one the click does nothing.
                if (inspectorPanel.currentLevelEvent is not { } levelEvent)
                    return;
                BasePropertyInfo.GetAction(attribute.methodName, propertyInfo.propertyInfo.DeclaringType, levelEvent)();
                // The method may have changed other properties, so the whole panel is shown again.
                inspectorPanel.UpdateUI(levelEvent);
            }
        );
        button.rectTransform.Fill();
        SetPropertyControlHeight(18);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent) { }

    public override void Save(LevelEvent_Base levelEvent) { }
}
