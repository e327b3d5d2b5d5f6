using System.Globalization;

namespace Zomvara;

/// <summary>A field for numbers: what is none when the editing ends gives way to the last valid text, before anybody hears of it.</summary>
public class ZVInputField : InputField
{
    /// <summary>The number may be left out.</summary>
    public bool isNullableField;

    /// <summary>Texts that a kind of field refuses, numbers or not.</summary>
    public virtual bool IsInvalid(string s) => false;

    public void Validate(string s) => text = IsInvalid(s) ? lastValue : Tidied(s) ?? lastValue;

    protected override void OnEndEdit()
    {
        base.OnEndEdit();
        Validate(text);
    }

    private string? Tidied(string s) =>
        contentType switch
        {
            ContentType.Integer or ContentType.Decimal when isNullableField && s.Length == 0 => s,
            ContentType.Integer => int.TryParse(s, CultureInfo.InvariantCulture, out var whole)
                ? whole.ToString(CultureInfo.InvariantCulture)
                : null,
            ContentType.Decimal => float.TryParse(s, CultureInfo.InvariantCulture, out var f) && float.IsFinite(f)
                ? f.ToString(CultureInfo.InvariantCulture)
                : null,
            _ => s,
        };
}
