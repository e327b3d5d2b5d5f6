/*
 * Edits a whole number, a fraction or an enumeration value with a slider. AddListeners derives the
 * range from the property's type and makes either a bare slider or a SliderField, whose number
 * field stays in step with it. Enumeration values are counted from 1 in the order of names, so
 * UpdateUI adds 1 to an index and Save takes it off again. Moves of the slider are snapped to the
 * step before the action is called.
 */
using System.Globalization;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A slider for a number or for the values of an enumeration. With a unit, there is a field for the number too.</summary>
public sealed class PropertyControl_Slider : PropertyControl
{
    private const float NamesHeight = 13;
    private const float UnitGap = 4;

    /// <summary>
    /// Stays empty unless the property is an enumeration. ShowNames fills it, and the slider's
    /// value minus 1 is the index.
    /// </summary>
    private string[] names = [];
    private SliderField? pair;

    public Slider slider = null!;

    /// <summary>The slider stops at multiples of this. Shift halves it.</summary>
    public float snapInterval = 1;

    public override GameObject controlObject => slider.gameObject;

    private float step => Input.shift ? snapInterval / 2 : snapInterval;
    private SliderAttribute controlAttribute => (SliderAttribute)propertyInfo.controlAttribute;

    public override void AddListeners(ChangeAction action)
    {
        // A missing limit gets a default: whole numbers run from 0 to 100, fractions from 0 to 1,
        // so a whole number with only a minimum of 5 runs from 5 to 100. For enumerations,
        // ShowNames also fills names and writes the labels.
        var (min, max) = underlying switch
        {
            IntPropertyInfo whole => (whole.min == int.MinValue ? 0f : whole.min, whole.max == int.MaxValue ? 100f : whole.max),
            FloatPropertyInfo real => (float.IsFinite(real.min) ? real.min : 0, float.IsFinite(real.max) ? real.max : 1),
            _ => (1, ShowNames(((EnumPropertyInfo)underlying).enumType)),
        };
        var isWhole = underlying is not FloatPropertyInfo;
        // A null unit means no number field, while an empty one gives the field without a unit
        // text.
        if (controlAttribute.unit is null)
        {
            slider = UI.Slider(transform, "Slider", min, max, min);
            slider.wholeNumbers = isWhole;
            slider.rectTransform.Put(Corner.UpperLeft, 0, 0, width, UI.FieldHeight);
        }
        else
        {
            pair = new SliderField(transform, min, max, isWhole);
            pair.Put(0, 0, width - ShowUnit(controlAttribute.unit), SliderField.FieldWidth + controlAttribute.expandInputBy);
            pair.OnTyped(() => action(null, "sndEditorValueChange"));
            slider = pair.slider;
        }
        slider.onValueChanged = value =>
        {
            // With an interval of 1, a fraction slider at 3.4 snaps to 3, or with Shift to 3.5.
            // The result is set silently so that this handler doesn't call itself.
            slider.SetSilently(MathF.Round(value / step) * step);
            pair?.ShowNumber();
            action();
        };
        // The step is worked out at each call, so Shift and later changes of snapInterval count.
        slider.leastKeyStep = () => step;
        InspectorPanel.RegisterSliderClick(slider, action);
    }

    /// <summary>Other limits are no edit of the value, even if it lies beyond them.</summary>
    public void UpdateBounds(float min, float max)
    {
        var told = slider.onValueChanged;
        // New limits can move the slider's value, which would reach the action as an edit. The
        // handler is therefore detached until both are set.
        slider.onValueChanged = null;
        (slider.minValue, slider.maxValue) = (min, max);
        slider.onValueChanged = told;
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var value = GetEventValue(levelEvent);
        // Enumeration values are found by name. The first gives 1, and null or an unlisted name
        // gives 0.
        var number = value is int or float
            ? Convert.ToSingle(value, CultureInfo.InvariantCulture)
            : Array.IndexOf(names, value?.ToString()) + 1;
        if (pair is null)
            slider.SetSilently(number);
        else
            pair.Show(number);
    }

    /// <summary>
    /// The slider holds a float, so whole numbers and positions in names are rounded before use.
    /// Position 1 becomes names[0].
    /// </summary>
    public override void Save(LevelEvent_Base levelEvent) =>
        SetEventValue(
            levelEvent,
            underlying switch
            {
                IntPropertyInfo => (int)MathF.Round(slider.value),
                FloatPropertyInfo => slider.value,
                _ => Enum.Parse(((EnumPropertyInfo)underlying).enumType, names[(int)MathF.Round(slider.value) - 1]),
            }
        );

    /// <summary>Writes the unit at the right and returns the width that this takes.</summary>
    private float ShowUnit(string unit)
    {
        if (unit == "")
            return 0;
        var text = MakeUnit(unit);
        var unitWidth = text.preferredWidth;
        text.rectTransform.Put(Corner.UpperRight, 0, 0, unitWidth, UI.FieldHeight);
        return unitWidth + UnitGap;
    }

    /// <summary>Writes the name or icon of each value below the slider, and returns how many there are.</summary>
    private float ShowNames(Type enumType)
    {
        names = EnumChoices.NamesOf(enumType);
        for (var i = 0; i < names.Length; i++)
        {
            // The first name stands at the left, the last at the right and others in the middle.
            // The first case wins, so a single name stands at the left.
            var place = (Corner)(
                (int)Corner.UpperLeft
                + (
                    i == 0 ? 0
                    : i == names.Length - 1 ? 2
                    : 1
                )
            );
            if (EnumChoices.IconOf(controlAttribute.customIcon ?? enumType.Name, names[i]) is { } icon)
                Image.Make(transform, names[i], icon).rectTransform.Put(place, 0, -UI.FieldHeight, icon.width, icon.height);
            else
                Text.Make(transform, names[i], EnumChoices.TextOf(enumType, names[i]), place, Theme.Plum)
                    .rectTransform.Put(place, 0, -UI.FieldHeight, width / 2, NamesHeight);
        }
        // Makes room for the row of names below the slider.
        SetPropertyControlHeight(UI.FieldHeight + NamesHeight);
        return names.Length;
    }
}
