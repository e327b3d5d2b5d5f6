/*
 * Ties a whole-number property to the slider: the rounded slider value is saved as an int, and a
 * limit left at int.MinValue or int.MaxValue becomes 0 or 100.
 */
namespace ZVLevelEditor;

/// <summary>An opacity in percent.</summary>
public sealed class PropertyControl_SliderAlpha : PropertyControl_SliderWithField
{
    protected override bool isWhole => true;

    protected override (float min, float max) bounds =>
        underlying is IntPropertyInfo whole
            ? (whole.min == int.MinValue ? 0 : whole.min, whole.max == int.MaxValue ? 100 : whole.max)
            : (0, 100);

    public override void UpdateUI(LevelEvent_Base levelEvent) => Show((int)GetEventValue(levelEvent)!);

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, (int)MathF.Round(slider.value));
}
