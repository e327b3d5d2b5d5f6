using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A field for a number, a formula or a text.</summary>
public sealed class PropertyControl_InputField : PropertyControl
{
    private const float UnitGap = 4;

    public InputField inputField = null!;

    public override GameObject controlObject => inputField.gameObject;

    private InputFieldAttribute controlAttribute => (InputFieldAttribute)propertyInfo.controlAttribute;

    /// <summary>How many characters can be typed, or 0 for any number. Half a formula would be none.</summary>
    private int limit => underlying is FloatExpressionPropertyInfo ? 0 : controlAttribute.characterLimit;

    public override void AddListeners(ChangeAction action)
    {
        var isText = underlying is StringPropertyInfo;
        var lines = (Zomvara.Engine.LineType)controlAttribute.lineType;
        inputField =
            underlying is FloatExpressionPropertyInfo
                ? UI.Field<ExpInputField>(transform, "Field", lines: lines)
                : UI.Field<ZVInputField>(transform, "Field", lines: lines);
        inputField.contentType = underlying switch
        {
            IntPropertyInfo => ContentType.Integer,
            FloatPropertyInfo => ContentType.Decimal,
            _ => ContentType.Any,
        };
        inputField.onEndEdit += _ => action(null, "sndEditorValueChange");
        if (controlAttribute.autocomplete)
            SuggestMethods();
        var fieldWidth = isText ? width : width / 2;
        var fieldHeight = Math.Max(UI.FieldHeight, controlAttribute.inputFieldHeight);
        inputField.rectTransform.Put(Corner.UpperLeft, 0, 0, fieldWidth, fieldHeight);
        if (controlAttribute.unit.Length > 0)
            AddUnit(fieldWidth);
        SetPropertyControlHeight(fieldHeight);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var text = TextOf(GetEventValue(levelEvent));
        // Levels that were made elsewhere can have longer texts. A click into the field must not cut them.
        inputField.characterLimit = limit == 0 ? 0 : Math.Max(limit, text.Length);
        inputField.SetSilently(text);
    }

    public override void Save(LevelEvent_Base levelEvent)
    {
        var text = inputField.text;
        object? value = underlying switch
        {
            IntPropertyInfo whole => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? whole.Clamp(number) : null,
            FloatPropertyInfo real => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? real.Clamp(number) : null,
            FloatExpressionPropertyInfo formula => formula.Clamp(FloatExpression.FromString(text)),
            _ => text,
        };
        // What is no number leaves the event as it is, and so does a click into the field: values in files can be beyond the limits.
        if (value is not null && text != TextOf(GetEventValue(levelEvent)))
            SetEventValue(levelEvent, value);
        UpdateUI(levelEvent);
    }

    private void SuggestMethods()
    {
        inputField.onValueChanged = text => ZVEditorBase.editor.popups.autocomplete.Search(inputField, text);
        inputField.onEndEdit += static _ => ZVEditorBase.editor.popups.autocomplete.HideSoon();
    }

    /// <summary>Changes the text beside a field that has a unit.</summary>
    public void ShowUnit(string text) => transform.Find("Unit")!.GetComponent<Text>()!.text = text;

    private void AddUnit(float x)
    {
        var unit = MakeUnit(controlAttribute.unit);
        unit.rectTransform.Put(Corner.UpperLeft, x + UnitGap, 0, width - x - UnitGap, UI.FieldHeight);
    }

    private static string TextOf(object? value) =>
        value is float number ? NumberText.Write(number) : Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}
