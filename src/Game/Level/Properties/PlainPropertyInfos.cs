/*
 * Converters between JSON and the plain types of properties: booleans, numbers, strings, vectors,
 * expressions, colours and sounds. Each record supplies DecodeValue and EncodeValue, and
 * ValuePropertyInfo calls them when it reads or writes a property of an event. Records with limits
 * fetch them once from the property's attribute, or use that attribute's defaults. Floats, vectors
 * and expressions are clamped while decoding, but integers and Float2 pairs are not. No encoder
 * clamps, so a value set in memory is written as it stands.
 */
using System.Numerics;
using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

public sealed record BoolPropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<bool>(property, whole)
{
    public override bool DecodeValue(JsonValue value) => value.DecodeBool();

    public override void EncodeValue(bool value, LevelText text) => text.Add(value);
}

public sealed record IntPropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<int>(property, whole)
{
    /// <summary>
    /// Without the attribute the limits are those of int itself, and Clamp returns its argument
    /// unchanged.
    /// </summary>
    private readonly IntInfoAttribute bounds = Declarations.Of<IntInfoAttribute>(property) ?? new IntInfoAttribute();

    public int min => bounds.min;
    public int max => bounds.max;

    /// <summary>The limits of what authors can type. Values in files may be outside.</summary>
    public int Clamp(int value) => Math.Clamp(value, min, max);

    public override int DecodeValue(JsonValue value) => value.DecodeInt();

    public override void EncodeValue(int value, LevelText text) => text.Add(value);
}

public sealed record FloatPropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<float>(property, whole)
{
    private readonly FloatInfoAttribute bounds = Declarations.Of<FloatInfoAttribute>(property) ?? new FloatInfoAttribute();

    public float min => bounds.min;
    public float max => bounds.max;

    /// <summary>
    /// Math.Clamp throws if min is greater than max, so the attribute must give them in order. NaN
    /// passes through unchanged.
    /// </summary>
    public float Clamp(float value) => Math.Clamp(value, min, max);

    /// <summary>
    /// With limits 0 and 1, a file's 1.5 is read as 1, and saving the level then writes 1.
    /// </summary>
    public override float DecodeValue(JsonValue value) => Clamp(value.DecodeFloat());

    public override void EncodeValue(float value, LevelText text) => text.Add(value);
}

public sealed record StringPropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<string?>(property, whole)
{
    /// <summary>
    /// May return null, which T allows here because it is string?.
    /// </summary>
    public override string? DecodeValue(JsonValue value) => value.DecodeString();

    public override void EncodeValue(string? value, LevelText text) => text.AddQuoted(value);
}

public sealed record Vector2PropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<Vector2>(property, whole)
{
    private readonly Vector2InfoAttribute bounds = Declarations.Of<Vector2InfoAttribute>(property) ?? new Vector2InfoAttribute();

    /// <summary>
    /// The attribute holds four separate floats, since a Vector2 can't be an attribute argument.
    /// The vector is put together on each access.
    /// </summary>
    public Vector2 min => new(bounds.minX, bounds.minY);
    public Vector2 max => new(bounds.maxX, bounds.maxY);

    public Vector2 Clamp(Vector2 value) => Vector2.Clamp(value, min, max);

    /// <summary>
    /// Element 0 is x and element 1 is y, and each is limited on its own. With both ranges from 0
    /// to 1, [5, -3] becomes (1, 0).
    /// </summary>
    public override Vector2 DecodeValue(JsonValue value) => Clamp(new Vector2(value[0].DecodeFloat(), value[1].DecodeFloat()));

    public override void EncodeValue(Vector2 value, LevelText text) => text.Add('[').Add(value.X).Add(", ").Add(value.Y).Add(']');
}

public sealed record Float2PropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<Float2>(property, whole)
{
    private readonly Float2InfoAttribute bounds = Declarations.Of<Float2InfoAttribute>(property) ?? new Float2InfoAttribute();

    public Float2 min => bounds.min;
    public Float2 max => bounds.max;

    /// <summary>The limits of what authors can type. Values in files may be outside.</summary>
    public Float2 Clamp(Float2 value) => new(Math.Clamp(value.x, min.x, max.x), Math.Clamp(value.y, min.y, max.y));

    public override Float2 DecodeValue(JsonValue value)
    {
        var x = value[0];
        var y = value[1];
        // The last two arguments record which halves are in use, so [null, 3] gives a pair where
        // only y counts. EncodeValue depends on these flags to write the null again.
        return new Float2(x.DecodeFloat(), y.DecodeFloat(), !x.IsNull, !y.IsNull);
    }

    public override void EncodeValue(Float2 value, LevelText text)
    {
        text.Add('[');
        // The flag decides and not the number: an unused half is written as null whatever x holds.
        // The place must still be filled, because DecodeValue finds the halves by position.
        if (value.xUsed)
            text.Add(value.x);
        else
            text.Add("null");
        text.Add(", ");
        if (value.yUsed)
            text.Add(value.y);
        else
            text.Add("null");
        text.Add(']');
    }
}

public sealed record FloatExpressionPropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<FloatExpression>(property, whole)
{
    /// <summary>
    /// Expressions share FloatInfoAttribute with plain floats, so one declaration serves either
    /// type of property.
    /// </summary>
    private readonly FloatInfoAttribute bounds = Declarations.Of<FloatInfoAttribute>(property) ?? new FloatInfoAttribute();

    public float min => bounds.min;
    public float max => bounds.max;

    public FloatExpression Clamp(FloatExpression value) => value.Clamp(min, max);

    public override FloatExpression DecodeValue(JsonValue value) => Clamp(FloatExpression.FromJsonObject(value));

    public override void EncodeValue(FloatExpression value, LevelText text) => value.ToJsonValue(text);
}

public sealed record FloatExpression2PropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<FloatExpression2>(property, whole)
{
    private readonly Vector2InfoAttribute bounds = Declarations.Of<Vector2InfoAttribute>(property) ?? new Vector2InfoAttribute();

    public Vector2 min => new(bounds.minX, bounds.minY);
    public Vector2 max => new(bounds.maxX, bounds.maxY);

    public FloatExpression2 Clamp(FloatExpression2 value) => value.Clamp(min, max);

    /// <summary>
    /// Both halves are parsed separately, so one can be a number and the other an expression. The
    /// limits are applied to the finished pair.
    /// </summary>
    public override FloatExpression2 DecodeValue(JsonValue value) =>
        Clamp(new FloatExpression2(FloatExpression.FromJsonObject(value[0]), FloatExpression.FromJsonObject(value[1])));

    public override void EncodeValue(FloatExpression2 value, LevelText text)
    {
        text.Add('[');
        // ToJsonValue appends to the text itself, so the calls must stay between the bracket and
        // the comma in this order.
        value.x.ToJsonValue(text);
        text.Add(", ");
        value.y.ToJsonValue(text);
        text.Add(']');
    }
}

public sealed record ColorPropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<ColorOrPalette>(property, whole)
{
    /// <summary>
    /// True without the attribute. It affects only writing, since DecodeValue hands over the string
    /// without looking at it.
    /// </summary>
    public bool hasAlpha { get; } = Declarations.Of<ColorInfoAttribute>(property)?.hasAlpha ?? true;

    /// <summary>
    /// A colour has no fallback: if DecodeString gives null, reading stops with a FormatException.
    /// </summary>
    public override ColorOrPalette DecodeValue(JsonValue value) =>
        ColorOrPalette.FromString(value.DecodeString() ?? throw new FormatException($"{value} is no colour."));

    public override void EncodeValue(ColorOrPalette value, LevelText text) => text.AddQuoted(value.Encode(hasAlpha));
}

public sealed record SoundDataPropertyInfo(PropertyInfo property, bool whole) : ValuePropertyInfo<SoundDataStruct>(property, whole)
{
    /// <summary>
    /// Validated runs on what was read from JSON, and its result is what the property gets.
    /// EncodeValue doesn't repeat that step.
    /// </summary>
    public override SoundDataStruct DecodeValue(JsonValue value) => SoundDataStruct.Decode(value).Validated();

    public override void EncodeValue(SoundDataStruct value, LevelText text) => value.Encode(text);
}
