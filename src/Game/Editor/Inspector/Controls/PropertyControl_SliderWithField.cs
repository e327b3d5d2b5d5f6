using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A slider with a field for its number.</summary>
public abstract class PropertyControl_SliderWithField : PropertyControl
{
    private const float FieldWidth = 27;

    public Slider slider = null!;
    public InputField inputField = null!;

    public override GameObject controlObject => slider.gameObject;

    protected abstract (float min, float max) bounds { get; }
    protected abstract bool isWhole { get; }

    public override void AddListeners(ChangeAction action)
    {
        var (min, max) = bounds;
        slider = UI.Slider(transform, "Slider", min, max, min);
        slider.rectTransform.Put(Corner.UpperLeft, 0, 0, width - FieldWidth - 3, UI.FieldHeight);
        slider.onValueChanged = _ =>
        {
            ShowNumber();
            action();
        };
        InspectorPanel.RegisterSliderClick(slider, action);
        inputField = UI.Field<ZVInputField>(transform, "Field");
        inputField.contentType = isWhole ? ContentType.Integer : ContentType.Decimal;
        inputField.rectTransform.Put(Corner.UpperRight, 0, 0, FieldWidth, UI.FieldHeight);
        inputField.onEndEdit += text =>
        {
            if (float.TryParse(text, CultureInfo.InvariantCulture, out var value))
                slider.SetSilently(value);
            ShowNumber();
            action(null, "sndEditorValueChange");
        };
    }

    protected void Show(float value)
    {
        slider.SetSilently(value);
        // The slider stops at its ends, but the event may have more.
        inputField.SetSilently(NumberText.Write(value));
    }

    private void ShowNumber() => inputField.SetSilently(NumberText.Write(isWhole ? MathF.Round(slider.value) : slider.value));
}
