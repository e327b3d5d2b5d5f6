/*
 * Connects a PositionPicker to a pair of expressions. The picker's value is in percent whichever
 * unit its fields show, so UpdateUI and Save only convert between percent and shares of 1 where
 * the attribute asks for it: a stored .5 is shown as 50.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>A pair of numbers or formulas.</summary>
public sealed class PropertyControl_ExpPositionPicker : PropertyControl
{
    private const float Percent = 100;

    public PositionPicker expPositionPicker = null!;

    public override GameObject controlObject => expPositionPicker.gameObject;
    public override bool isWide => true;

    /// <summary>Events keep shares of 1, and the fields show percent.</summary>
    private bool storesShares => controlAttribute.percent;
    private ExpPositionPickerAttribute controlAttribute => (ExpPositionPickerAttribute)propertyInfo.controlAttribute;

    public override void AddListeners(ChangeAction action)
    {
        expPositionPicker = PositionPicker.Make(transform, withFormulas: true);
        expPositionPicker.onEndEdit = () => action(null, "sndEditorValueChange");
        expPositionPicker.crosshair.gameObject.SetActive(controlAttribute.crosshair);
        if (!storesShares)
            expPositionPicker.AllowSwitch();
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var value = (FloatExpression2)GetEventValue(levelEvent)!;
        expPositionPicker.percent = storesShares ? value * Percent : value;
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        var value = expPositionPicker.percent;
        // The limits apply to the stored unit, so the division comes first: with shares, 150
        // becomes 1.5 before it is clamped.
        SetEventValue(levelEvent, ((FloatExpression2PropertyInfo)underlying).Clamp(storesShares ? value / Percent : value));
        // Shows what was stored, as Clamp may have changed the author's input.
        UpdateUI(levelEvent);
    }
}
