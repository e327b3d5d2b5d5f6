using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A slider with a field beside it that shows its number.</summary>
internal sealed class SliderField
{
    public const float FieldWidth = 31;
    private const float Gap = 3;

    public readonly Slider slider;
    public readonly InputField field;

    public SliderField(Transform parent, float min, float max, bool isWhole)
    {
        slider = UI.Slider(parent, "Slider", min, max, min);
        slider.wholeNumbers = isWhole;
        slider.onValueChanged = _ => ShowNumber();
        field = UI.Field<ZVInputField>(parent, "Field");
        field.contentType = isWhole ? ContentType.Integer : ContentType.Decimal;
    }

    public void Put(float x, float y, float width, float fieldWidth = FieldWidth)
    {
        slider.rectTransform.Put(Corner.UpperLeft, x, y, width - fieldWidth - Gap, UI.FieldHeight);
        field.rectTransform.Put(Corner.UpperLeft, x + width - fieldWidth, y, fieldWidth, UI.FieldHeight);
    }

    /// <summary>Shows a value. The slider stops at its ends, but the value can lie beyond them.</summary>
    public void Show(float value)
    {
        slider.SetSilently(value);
        // With an exponent, a large whole number would be rounded by a mere click into the field.
        field.SetSilently(slider.wholeNumbers ? value.ToString("F0", CultureInfo.InvariantCulture) : NumberText.Write(value));
    }

    public void ShowNumber() => field.SetSilently(NumberText.Write(slider.value));

    /// <summary>Has a typed number move the slider, and then calls the action. What is no number changes nothing.</summary>
    public void OnTyped(Action then) =>
        field.onEndEdit += text =>
        {
            // A click into the field alone leaves a value where it is, also beyond the ends of the slider.
            if (text == field.lastValue)
                return;
            if (float.TryParse(text, CultureInfo.InvariantCulture, out var value))
                slider.SetSilently(value);
            ShowNumber();
            then();
        };
}
