/*
 * Builds a slider and its field from the range and the whole-number flag that a subclass supplies.
 * AddListeners must run first, because Show and the public properties all read the pair created
 * there.
 */
namespace ZVLevelEditor;

/// <summary>A slider with a field for its number.</summary>
public abstract class PropertyControl_SliderWithField : PropertyControl
{
    private SliderField pair = null!;

    public Slider slider => pair.slider;
    public InputField inputField => pair.field;

    public override GameObject controlObject => slider.gameObject;

    protected abstract (float min, float max) bounds { get; }
    protected abstract bool isWhole { get; }

    public override void AddListeners(ChangeAction action)
    {
        // Read once, so a later change of bounds doesn't move the slider's ends.
        var (min, max) = bounds;
        pair = new SliderField(transform, min, max, isWhole);
        pair.Put(0, 0, width);
        slider.onValueChanged += _ => action();
        InspectorPanel.RegisterSliderClick(slider, action);
        pair.OnTyped(() => action(null, "sndEditorValueChange"));
    }

    protected void Show(float value) => pair.Show(value);
}
