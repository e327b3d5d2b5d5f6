using System.Globalization;

namespace ZVLevelEditor;

/// <summary>An event's reference to a condition: a number or its complement, or a letter with or without "~".</summary>
public readonly record struct ConditionalID
{
    /// <summary>The text of a condition that every level has. Numbers are only written out when somebody asks.</summary>
    private readonly string? letter;

    public int numID { get; }
    public bool negated { get; }

    public ConditionalID(int number)
    {
        negated = number < 0;
        numID = negated ? ~number : number;
    }

    public ConditionalID(string text)
    {
        if (int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
        {
            this = new ConditionalID(number);
            return;
        }
        letter = text;
        negated = text.StartsWith('~');
    }

    public bool global => letter is not null;
    public string str => letter ?? Text(negated ? ~numID : numID);
    public string id => letter is null ? Text(numID) : letter[(negated ? 1 : 0)..];

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
