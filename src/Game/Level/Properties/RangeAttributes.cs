namespace ZVLevelEditor;

/// <summary>Bounds of a float or of a number that may be an expression; they also hold for what a file says.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class FloatInfoAttribute(float min = float.NegativeInfinity, float max = float.PositiveInfinity) : Attribute
{
    public readonly float min = min;
    public readonly float max = max;
}

/// <summary>Bounds of a whole number, for the editor only.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IntInfoAttribute(int min = int.MinValue, int max = int.MaxValue) : Attribute
{
    public readonly int min = min;
    public readonly int max = max;
}

/// <summary>Bounds of both axes of a vector; they also hold for what a file says.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class Vector2InfoAttribute(
    float minX = float.NegativeInfinity,
    float minY = float.NegativeInfinity,
    float maxX = float.PositiveInfinity,
    float maxY = float.PositiveInfinity
) : Attribute
{
    public readonly float minX = minX;
    public readonly float minY = minY;
    public readonly float maxX = maxX;
    public readonly float maxY = maxY;
}

/// <summary>Bounds of both axes of a pair, for the editor only.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class Float2InfoAttribute(
    float minX = float.NegativeInfinity,
    float minY = float.NegativeInfinity,
    float maxX = float.PositiveInfinity,
    float maxY = float.PositiveInfinity
) : Attribute
{
    public readonly Zomvara.Float2 min = new(minX, minY);
    public readonly Zomvara.Float2 max = new(maxX, maxY);
}

[AttributeUsage(AttributeTargets.Property)]
public sealed class ColorInfoAttribute(bool hasAlpha) : Attribute
{
    public readonly bool hasAlpha = hasAlpha;
}

/// <summary>An enumeration that is written as its number.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class EnumInfoAttribute(bool asInt = false) : Attribute
{
    public readonly bool asInt = asInt;
}

/// <summary>An optional property that is switched off in a new event.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class OffAttribute : Attribute;

/// <summary>A list that always has this many elements, whatever a file holds.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class FixedLengthAttribute(int length) : Attribute
{
    public readonly int length = length;
}
