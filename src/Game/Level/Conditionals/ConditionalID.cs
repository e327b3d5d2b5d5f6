using System.Globalization;

namespace ZVLevelEditor;

/// <summary>An event's reference to a condition: a number or its complement, or a letter with or without "~".</summary>
public readonly record struct ConditionalID
{
    public string str { get; }
    public string id { get; }
    public int numID { get; }
    public bool negated { get; }
    public bool global { get; }

    public ConditionalID(int number)
        : this(number.ToString(CultureInfo.InvariantCulture)) { }

    public ConditionalID(string text)
    {
        str = text;
        global = !int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number);
        negated = global ? text.StartsWith('~') : number < 0;
        if (global)
        {
            id = negated ? text[1..] : text;
            return;
        }
        numID = negated ? ~number : number;
        id = numID.ToString(CultureInfo.InvariantCulture);
    }
}
