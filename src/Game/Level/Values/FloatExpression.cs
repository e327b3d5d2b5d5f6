namespace Zomvara;

/// <summary>A number, or an expression that becomes one while the level runs. An expression without text stands for "not given".</summary>
public readonly record struct FloatExpression(string exp, float num, bool isExpression)
{
    public static readonly FloatExpression EmptyInput = new("");

    public FloatExpression(float num)
        : this("", num, isExpression: false) { }

    public FloatExpression(string exp)
        : this(exp, 0, isExpression: true) { }

    public bool isLiteral => !isExpression;

    public static implicit operator bool(FloatExpression e) => e.isLiteral || !string.IsNullOrEmpty(e.exp);

    public static implicit operator FloatExpression(float num) => new(num);

    /// <summary>Scales a literal; the text of an expression stays as it is.</summary>
    public static FloatExpression operator *(FloatExpression e, float f) => e with { num = e.num * f };

    public static FloatExpression operator /(FloatExpression e, float f) => e with { num = e.num / f };

    /// <summary>What a player typed.</summary>
    public static FloatExpression FromString(string? input)
    {
        if (string.IsNullOrEmpty(input))
            return EmptyInput;
        return NumberText.TryRead(input, out var number) ? new FloatExpression(number) : new FloatExpression(input);
    }

    public static FloatExpression FromJsonObject(JsonValue value)
    {
        if (value.IsNull)
            return EmptyInput;
        return value.TryFloat(out var number) ? new FloatExpression(number) : new FloatExpression(value.DecodeString()!);
    }

    public void ToJsonValue(LevelText text)
    {
        if (isLiteral)
            text.Add(num);
        else if (this)
            text.AddQuoted(exp);
        else
            text.Add("null");
    }

    public FloatExpression Clamp(float min, float max) => isLiteral ? new FloatExpression(Math.Clamp(num, min, max)) : this;

    /// <summary>The value now, or none when there is no number to be had.</summary>
    public float? Unbox(ILevelVariables? level)
    {
        if (isLiteral)
            return num;
        if (!this)
            return null;
        try
        {
            var text = level is null ? exp : level.EvaluateCurlyBracketsInString(exp);
            return NumberText.TryRead(text, out var number) ? number : null;
        }
        catch (Exception)
        {
            return null;
        }
    }

    public override string ToString() => isLiteral ? NumberText.Write(num) : exp ?? "";

    public string ToStringDebug() => $"exp={exp}, num={NumberText.Write(num)}, isString={isExpression}";
}
