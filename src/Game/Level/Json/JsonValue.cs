using System.Globalization;
using ZVLevelEditor;

namespace Zomvara;

public enum JsonKind : byte
{
    Missing,
    Null,
    True,
    False,
    Whole,
    Number,
    Text,
    List,
    Object,
}

/// <summary>
/// A value of a parsed text. Nothing is converted before it is asked for, so a large level costs little to open.
/// The dialect is that of level files: see <see cref="JsonText"/>.
/// </summary>
public readonly struct JsonValue
{
    private readonly JsonText? text;
    private readonly int index;

    internal JsonValue(JsonText text, int index)
    {
        this.text = text;
        this.index = index;
    }

    public static JsonValue Parse(string text) => JsonText.Parse(text);

    public JsonKind Kind => text is null ? JsonKind.Missing : text.Nodes[index].Kind;
    public bool Exists => Kind != JsonKind.Missing;
    public bool IsText => Kind == JsonKind.Text;
    public bool IsNull => Kind == JsonKind.Null;
    public bool IsTrue => Kind == JsonKind.True;
    public bool IsBool => Kind is JsonKind.True or JsonKind.False;

    /// <summary>The format version of the level file that holds this value. Values from elsewhere are in the current version.</summary>
    public int LevelVersion => Reading?.Document.settings.version ?? ZVEditorConstants.CurrentVersion;

    internal LevelReading? Reading => text?.Reading;

    /// <summary>Elements of a list or members of an object. While a level plays, its lists have a greatest length.</summary>
    public int Count
    {
        get
        {
            if (Kind is not (JsonKind.List or JsonKind.Object))
                return 0;
            var all = text!.Nodes[index].End;
            return Kind == JsonKind.List && Reading is { } reading ? reading.Shorten(all) : all;
        }
    }

    /// <summary>Returns the memory of the whole text to the pool. Its values can't be used any more.</summary>
    internal void Release() => text?.Release();

    /// <summary>Tells all values of this text which level they belong to.</summary>
    internal void BelongsTo(LevelReading reading)
    {
        if (text is not null)
            text.Reading = reading;
    }

    internal JsonValue At(int other) => other == 0 ? default : new(text!, other);

    /// <summary>The value of this key. When an object has a key twice, the last one counts.</summary>
    public JsonValue this[string key]
    {
        get
        {
            var found = 0;
            foreach (var member in Members)
                if (member.KeyIs(key))
                    found = member.ValueIndex;
            return At(found);
        }
    }

    public JsonValue this[int element]
    {
        get
        {
            if (Kind != JsonKind.List || (uint)element >= (uint)Count)
                throw new FormatException($"The list has no element {element}.");
            var at = index + 1;
            for (var i = 0; i < element; i++)
                at = text!.Nodes[at].Next;
            return At(at);
        }
    }

    public bool Has(string key) => this[key].Exists;

    public MemberList Members => new(text, Kind == JsonKind.Object ? index : 0);
    public ElementList Elements => new(text, index, Kind == JsonKind.List ? Count : 0);

    /// <summary>All elements of a list that is no part of an event, such as the list of events itself.</summary>
    internal ElementList AllElements => new(text, index, Kind == JsonKind.List ? text!.Nodes[index].End : 0);

    /// <summary>The text, or null when the value is something else.</summary>
    public string? DecodeString() => IsText ? text!.TextOf(index) : null;

    public bool DecodeBool() => IsBool ? IsTrue : throw new FormatException($"{this} is neither true nor false.");

    /// <summary>Reads an integer. Fractions are rounded to the nearest one, halves to the even one.</summary>
    public int DecodeInt()
    {
        switch (Kind)
        {
            case JsonKind.Whole:
                return text!.WholeOf(index);
            case JsonKind.Number:
                return checked((int)Math.Round(text!.NumberOf(index)));
            case JsonKind.True:
                return 1;
            case JsonKind.False or JsonKind.Null:
                return 0;
            case JsonKind.Text when int.TryParse(DecodeString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var n):
                return n;
            default:
                throw new FormatException($"{this} is no whole number.");
        }
    }

    public float DecodeFloat() => TryFloat(out var number) ? number : throw new FormatException($"{this} is no number.");

    /// <summary>Reads a number. False for a text that is no number; throws for lists and objects.</summary>
    public bool TryFloat(out float number)
    {
        number = 0;
        switch (Kind)
        {
            case JsonKind.Whole:
                number = text!.WholeOf(index);
                return true;
            case JsonKind.Number:
                number = (float)text!.NumberOf(index);
                return true;
            case JsonKind.True:
                number = 1;
                return true;
            case JsonKind.False or JsonKind.Null:
                return true;
            case JsonKind.Text:
                return NumberText.TryRead(DecodeString(), out number);
            default:
                throw new FormatException($"{this} is no number.");
        }
    }

    /// <summary>
    /// Reads a member of an enumeration by its name in any letter case, or by its number in quotes. Anything else gives the member 0.
    /// </summary>
    public T DecodeEnum<T>()
        where T : struct, Enum =>
        IsText && Enum.TryParse<T>(DecodeString(), ignoreCase: true, out var value) && Enum.IsDefined(value) ? value : default;

    public int[] DecodeIntArray()
    {
        RequireList();
        var numbers = new int[Count];
        var i = 0;
        foreach (var element in Elements)
            numbers[i++] = element.DecodeInt();
        return numbers;
    }

    internal void RequireList()
    {
        if (Kind != JsonKind.List)
            throw new FormatException($"{this} is no list.");
    }

    /// <summary>Gives the characters between the quotes without copying them. False when the text has escapes.</summary>
    internal bool TryPlainText(out ReadOnlySpan<char> plain)
    {
        plain = default;
        if (!IsText || text!.Nodes[index].Escaped)
            return false;
        plain = text.SpanOf(index);
        return true;
    }

    /// <summary>A short text for messages.</summary>
    public override string ToString() =>
        Kind switch
        {
            JsonKind.Missing => "(nothing)",
            JsonKind.Object => "{...}",
            JsonKind.List => "[...]",
            JsonKind.Text => Cut($"\"{DecodeString()}\""),
            _ => Cut(text!.SpanOf(index).ToString()),
        };

    private static string Cut(string s) => s.Length <= 60 ? s : s[..57] + "...";

    public readonly ref struct Member(JsonText text, int key)
    {
        public int ValueIndex => key + 1;
        public JsonValue Value => new(text, key + 1);
        public string Key => text.TextOf(key);

        public bool KeyIs(ReadOnlySpan<char> name) =>
            text.Nodes[key].Escaped ? text.TextOf(key).AsSpan().SequenceEqual(name) : text.SpanOf(key).SequenceEqual(name);

        internal ReadOnlySpan<char> KeySpan => text.Nodes[key].Escaped ? text.TextOf(key) : text.SpanOf(key);
    }

    public ref struct MemberList(JsonText? text, int owner)
    {
        private readonly int end = owner == 0 ? 0 : text!.Nodes[owner].Next;
        private int at;

        public readonly MemberList GetEnumerator() => this;

        public readonly Member Current => new(text!, at);

        public bool MoveNext()
        {
            at = at == 0 ? owner + 1 : text!.Nodes[at + 1].Next;
            return at < end;
        }
    }

    public ref struct ElementList(JsonText? text, int owner, int count)
    {
        private int left = count;
        private int at;

        public int Count { get; } = count;

        public readonly ElementList GetEnumerator() => this;

        public readonly JsonValue Current => new(text!, at);

        public bool MoveNext()
        {
            if (left-- <= 0)
                return false;
            at = at == 0 ? owner + 1 : text!.Nodes[at].Next;
            return true;
        }
    }
}
