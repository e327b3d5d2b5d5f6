/*
 * Multiplies the stored fraction by 100 to show it and divides by 100 to save it, so 0.25 appears
 * as 25; finite limits are taken as percents, others become 0 or 100.
 */
namespace ZVLevelEditor;

/// <summary>Shows a fraction as percent.</summary>
public sealed class PropertyControl_SliderPercent : PropertyControl_SliderWithField
{
    protected override bool isWhole => false;

    protected override (float min, float max) bounds =>
        underlying is FloatPropertyInfo real
            ? (float.IsFinite(real.min) ? real.min : 0, float.IsFinite(real.max) ? real.max : 100)
            : (0, 100);

    public override void UpdateUI(LevelEvent_Base levelEvent) => Show((float)GetEventValue(levelEvent)! * 100);

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, slider.value / 100);
}
