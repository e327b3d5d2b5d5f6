/*
 * Edits a Float2 value through a PositionPicker that AddListeners makes, so that must run before
 * the other methods. UpdateUI hands the event's value to the picker as expressions, and Save turns
 * them back into numbers, limits them and shows the result again.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>A place of two numbers, of which each may stay unset.</summary>
public sealed class PropertyControl_PositionPicker : PropertyControl
{
    public PositionPicker positionPicker = null!;

    public override GameObject controlObject => positionPicker.gameObject;
    public override bool isWide => true;

    public override void AddListeners(ChangeAction action)
    {
        var attribute = (PositionPickerAttribute)propertyInfo.controlAttribute;
        positionPicker = PositionPicker.Make(transform, withFormulas: false);
        positionPicker.onEndEdit = () => action(null, "sndEditorValueChange");
        positionPicker.crosshair.gameObject.SetActive(attribute.crosshair);
        if (attribute.units is { } units)
            positionPicker.units.text = units;
        else if (attribute.switchUnits)
            positionPicker.AllowSwitch();
        else
            positionPicker.units.gameObject.SetActive(false);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent) =>
        positionPicker.percent = ((Float2)GetEventValue(levelEvent)!).ToExpressions();

    public override void Save(LevelEvent_Base levelEvent)
    {
        var chosen = positionPicker.percent.UnboxToFloat2(null);
        // Clamp supplies the numbers, while the used flags are taken from what was chosen, so a
        // number that the author left unset stays unset whatever Clamp returns for it.
        var allowed = ((Float2PropertyInfo)underlying).Clamp(chosen);
        SetEventValue(levelEvent, allowed with { xUsed = chosen.xUsed, yUsed = chosen.yUsed });
        UpdateUI(levelEvent);
    }
}
