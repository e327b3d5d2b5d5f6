namespace Zomvara.Ink;

/// <summary>Something in the source that has a value.</summary>
internal abstract class Expression
{
    public required SourceLine Line;
}

internal sealed class ConstantExpression : Expression
{
    public required Value Value;
}

/// <summary>A text in quotes, which can hold whatever a line can.</summary>
internal sealed class TextExpression : Expression
{
    public required List<Node> Content;
}

/// <summary>Names of list items in brackets.</summary>
internal sealed class ListExpression : Expression
{
    public required List<string> Items;
}

/// <summary>A variable, a constant, a list item, or a place whose visits are asked for.</summary>
internal sealed class NameExpression : Expression
{
    public required string Name;
}

/// <summary>A place to go to, as a value: "-> knot".</summary>
internal sealed class TargetExpression : Expression
{
    public required string Path;
}

internal sealed class CallExpression : Expression
{
    public required string Name;
    public required List<Expression> Arguments;
}

internal sealed class OperatorExpression : Expression
{
    public required Op Op;
    public required Expression Left;
    public Expression? Right;
}
