namespace ZVLevelEditor;

/// <summary>The limits of a float or an expression. Values in files are kept within them too.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class FloatInfoAttribute(float min = float.NegativeInfinity, float max = float.PositiveInfinity) : Attribute
{
    public readonly float min = min;
    public readonly float max = max;
}

/// <summary>The limits of an integer in the editor. Values in files may be outside.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IntInfoAttribute(int min = int.MinValue, int max = int.MaxValue) : Attribute
{
    public readonly int min = min;
    public readonly int max = max;
}

/// <summary>The limits of a vector's two values. Values in files are kept within them too.</summary>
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

/// <summary>The limits of a pair's two values in the editor. Values in files may be outside.</summary>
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

/// <summary>Writes a member of an enumeration as its number instead of its name.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class EnumInfoAttribute(bool asInt = false) : Attribute
{
    public readonly bool asInt = asInt;
}

/// <summary>An optional property that is off in new events.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class OffAttribute : Attribute;

/// <summary>A list that always has this many elements, however many a file contains.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class FixedLengthAttribute(int length) : Attribute
{
    public readonly int length = length;
}
