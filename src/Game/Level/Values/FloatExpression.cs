namespace Zomvara;

/// <summary>A number, or a formula that gives one while the level plays. An empty formula means that the value isn't given.</summary>
public readonly record struct FloatExpression(string exp, float num, bool isExpression)
{
    public static readonly FloatExpression EmptyInput = new("");

    public FloatExpression(float num)
        : this("", num, isExpression: false) { }

    public FloatExpression(string exp)
        : this(exp, 0, isExpression: true) { }

    public bool isLiteral => !isExpression;

    /// <summary>The value can be another one in each frame.</summary>
    public bool isFormula => isExpression && this && !LevelFormulas.ThrowsDice(exp);

    public static implicit operator bool(FloatExpression e) => e.isLiteral || !string.IsNullOrEmpty(e.exp);

    public static implicit operator FloatExpression(float num) => new(num);

    /// <summary>Multiplies a number. A formula stays as it is.</summary>
    public static FloatExpression operator *(FloatExpression e, float f) => e with { num = e.num * f };

    public static FloatExpression operator /(FloatExpression e, float f) => e with { num = e.num / f };

    /// <summary>Reads what an author has typed.</summary>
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

    /// <summary>The value at this moment. Null when the formula gives no number.</summary>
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
