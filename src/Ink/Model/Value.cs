using System.Globalization;

namespace Zomvara.Ink;

internal enum ValueKind : byte
{
    /// <summary>What a function without "return" gives.</summary>
    Void,
    Bool,
    Int,
    Float,
    List,
    Text,

    /// <summary>A place in the story, kept in a variable.</summary>
    Target,

    /// <summary>A variable that was passed by "ref".</summary>
    Pointer,

    /// <summary>A tag that waits beside the text of its choice.</summary>
    Tag,
}

/// <summary>Whatever a variable can hold.</summary>
internal readonly struct Value
{
    private readonly long number;
    private readonly object? thing;

    private Value(ValueKind kind, long number, object? thing)
    {
        Kind = kind;
        this.number = number;
        this.thing = thing;
    }

    public ValueKind Kind { get; }
    public bool IsNumber => Kind is ValueKind.Bool or ValueKind.Int or ValueKind.Float;

    public long Int => number;
    public float Float => Kind == ValueKind.Float ? BitConverter.Int32BitsToSingle((int)number) : number;
    public string Text => (string)thing!;
    public InkList List => (InkList)thing!;
    public Target Target => (Target)thing!;
    public VariablePlace Pointer => new((int)(number >> 32), (int)number);

    /// <summary>The name of the variable that a pointer in the story's text leads to.</summary>
    public string PointerName => (string)thing!;

    public bool IsTrue =>
        Kind switch
        {
            ValueKind.Float => Float != 0,
            ValueKind.List => List.Count > 0,
            ValueKind.Text => Text.Length > 0,
            _ => number != 0,
        };

    public static Value Of(bool value) => new(ValueKind.Bool, value ? 1 : 0, null);

    public static Value Of(long value) => new(ValueKind.Int, value, null);

    public static Value Of(float value) => new(ValueKind.Float, BitConverter.SingleToInt32Bits(value), null);

    public static Value Of(string value) => new(ValueKind.Text, 0, value);

    public static Value Of(InkList value) => new(ValueKind.List, 0, value);

    public static Value Of(Target value) => new(ValueKind.Target, 0, value);

    public static Value Of(VariablePlace value, string name) => new(ValueKind.Pointer, ((long)value.Frame << 32) | (uint)value.Index, name);

    public static Value Tag(string text) => new(ValueKind.Tag, 0, text);

    /// <summary>What the game gives. Anything that the language does not know becomes its text.</summary>
    public static Value From(object? value) =>
        value switch
        {
            null => default,
            bool b => Of(b),
            string s => Of(s),
            float f => Of(f),
            double d => Of((float)d),
            decimal d => Of((float)d),
            InkList list => Of(list),
            Target target => Of(target),
            Enum e => Of(Convert.ToInt64(e, CultureInfo.InvariantCulture)),
            byte or sbyte or short or ushort or int or uint or long => Of(Convert.ToInt64(value, CultureInfo.InvariantCulture)),
            _ => Of(Convert.ToString(value, CultureInfo.InvariantCulture) ?? ""),
        };

    /// <summary>What the game gets: bool, int (long if it must), float, string, a list, a place, or null.</summary>
    public object? ToObject() =>
        Kind switch
        {
            ValueKind.Void => null,
            ValueKind.Bool => number != 0,
            ValueKind.Int => number == (int)number ? (object)(int)number : number,
            ValueKind.Float => Float,
            _ => thing,
        };

    public override string ToString() =>
        Kind switch
        {
            ValueKind.Void => "",
            ValueKind.Bool => number != 0 ? "true" : "false",
            ValueKind.Int => number.ToString(CultureInfo.InvariantCulture),
            ValueKind.Float => Float.ToString(CultureInfo.InvariantCulture),
            _ => thing!.ToString()!,
        };
}
