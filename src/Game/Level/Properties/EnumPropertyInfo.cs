/*
 * Converts an enumeration property between its JSON form and an int. The constructor fetches the
 * shared EnumNames of the type and reads from EnumInfoAttribute whether to write numbers. Decoding
 * and encoding then follow that choice, with names as the default.
 */
using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>An enumeration, written as the name of its member or as its number.</summary>
public sealed record EnumPropertyInfo : ValuePropertyInfo<int>
{
    private readonly EnumNames names;

    public Type enumType { get; }
    public bool asInt { get; }

    public EnumPropertyInfo(PropertyInfo property, Type enumType, bool whole)
        : base(property, whole)
    {
        this.enumType = enumType;
        names = EnumNames.Of(enumType);
        asInt = Declarations.Of<EnumInfoAttribute>(property)?.asInt ?? false;
    }

    /// <summary>
    /// The boxed result must have the enumeration's own type, because a boxed int is a different
    /// type to reflection and casts.
    /// </summary>
    public override object? Decode(JsonValue value) => Enum.ToObject(enumType, DecodeValue(value));

    public override int DecodeValue(JsonValue value)
    {
        // This number isn't looked up, so one without a member is kept, while names.Parse turns it
        // into 0.
        if (asInt)
            return value.DecodeInt();
        if (value.IsNull)
            return 0;
        if (value.TryPlainText(out var plain))
            return names.Parse(plain);
        return names.Parse(value.DecodeString() ?? throw new FormatException($"{value} is no name."));
    }

    public override void EncodeWithoutKey(object? value, LevelText text) => EncodeValue(Convert.ToInt32(value), text);

    public override void EncodeValue(int value, LevelText text)
    {
        if (asInt)
            text.Add(value);
        else
            text.Add('"').Add(names.NameOf(value)).Add('"');
    }
}
