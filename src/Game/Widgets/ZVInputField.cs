using System.Globalization;

namespace Zomvara;

/// <summary>
/// A field for numbers. When the editing ends, an invalid text is replaced by the last valid one before listeners are told.
/// </summary>
public class ZVInputField : InputField
{
    /// <summary>True when the field may stay empty.</summary>
    public bool isNullableField;

    /// <summary>A whole number is rounded when the editing ends. Without the point, 9.5 would become 95.</summary>
    protected override bool takesFractions => contentType is ContentType.Integer or ContentType.Decimal;

    /// <summary>Lets a derived field reject more texts.</summary>
    public virtual bool IsInvalid(string s) => false;

    public void Validate(string s) => text = IsInvalid(s) ? lastValue : Normalized(s) ?? lastValue;

    protected override void OnEndEdit()
    {
        base.OnEndEdit();
        Validate(text);
    }

    private string? Normalized(string s) =>
        contentType switch
        {
            ContentType.Integer or ContentType.Decimal when isNullableField && s.Length == 0 => s,
            ContentType.Integer => double.TryParse(s, CultureInfo.InvariantCulture, out var number) && Math.Abs(number) <= int.MaxValue
                ? ((int)Math.Round(number)).ToString(CultureInfo.InvariantCulture)
                : null,
            ContentType.Decimal => float.TryParse(s, CultureInfo.InvariantCulture, out var f) && float.IsFinite(f)
                ? f.ToString(CultureInfo.InvariantCulture)
                : null,
            _ => s,
        };
}
