using System.Globalization;

namespace Zomvara;

/// <summary>Builds the text of a level file: values end with ", ", texts are escaped, and lines end as is usual on this system.</summary>
public sealed class LevelText(int capacity = 1000)
{
    private char[] text = new char[capacity];

    /// <summary>Whether events also write their ids, as the editor's snapshots need.</summary>
    public bool KeepsUids { get; init; }

    public int Length { get; private set; }

    public void Clear() => Length = 0;

    public LevelText Add(char c)
    {
        if (Length == text.Length)
            Grow(1);
        text[Length++] = c;
        return this;
    }

    public LevelText Add(ReadOnlySpan<char> more)
    {
        if (Length + more.Length > text.Length)
            Grow(more.Length);
        more.CopyTo(text.AsSpan(Length));
        Length += more.Length;
        return this;
    }

    public LevelText Tabs(int count)
    {
        while (count-- > 0)
            Add('\t');
        return this;
    }

    public LevelText Line() => Add(Environment.NewLine);

    public LevelText Add(int number)
    {
        if (Length + 11 > text.Length)
            Grow(11);
        number.TryFormat(text.AsSpan(Length), out var written, default, CultureInfo.InvariantCulture);
        Length += written;
        return this;
    }

    public LevelText Add(float number)
    {
        if (Length + 24 > text.Length)
            Grow(24);
        Length += NumberText.Write(number, text.AsSpan(Length));
        return this;
    }

    public LevelText Add(bool value) => Add(value ? "true" : "false");

    /// <summary>Adds a text in quotes, with escapes. Null gives an empty text.</summary>
    public LevelText AddQuoted(string? value)
    {
        Add('"');
        AddEscaped(value);
        return Add('"');
    }

    public LevelText Key(string key) => Add('"').Add(key).Add("\": ");

    public void EncodeInt(string key, int value) => Key(key).Add(value).Add(", ");

    public void EncodeFloat(string key, float value) => Key(key).Add(value).Add(", ");

    public void EncodeBool(string key, bool value) => Key(key).Add(value).Add(", ");

    public void EncodeString(string key, string? value) => Key(key).AddQuoted(value).Add(", ");

    public void EncodeIntArray(string key, ReadOnlySpan<int> values)
    {
        Key(key).Add('[');
        for (var i = 0; i < values.Length; i++)
        {
            if (i > 0)
                Add(", ");
            Add(values[i]);
        }
        Add("], ");
    }

    /// <summary>Removes blanks and commas from the end, but nothing before this position.</summary>
    public void TrimCommas(int start)
    {
        while (Length > start && text[Length - 1] is ' ' or ',')
            Length--;
    }

    /// <summary>Removes the comma at the end of the last line, if there is one.</summary>
    public void DropLastComma()
    {
        var end = Length - Environment.NewLine.Length - 1;
        if (end < 0 || text[end] != ',')
            return;
        Length = end;
        Line();
    }

    public string From(int start) => new(text, start, Length - start);

    public override string ToString() => From(0);

    private void AddEscaped(ReadOnlySpan<char> value)
    {
        while (true)
        {
            var special = value.IndexOfAny("\\\"\n\r\t");
            if (special < 0)
            {
                Add(value);
                return;
            }
            Add(value[..special]);
            var c = value[special];
            value = value[(special + 1)..];
            if (c == '\r' && value is ['\n', ..])
                continue; // the line feed behind it says enough
            if (c == '\r')
                Add(c);
            else
                Add('\\')
                    .Add(
                        c switch
                        {
                            '\n' => 'n',
                            '\t' => 't',
                            _ => c,
                        }
                    );
        }
    }

    private void Grow(int needed) => Array.Resize(ref text, Math.Max(text.Length * 2, Length + needed));
}
