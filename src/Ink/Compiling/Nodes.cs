namespace Zomvara.Ink;

/// <summary>One thing that the source says, with its line.</summary>
internal abstract class Node
{
    public required SourceLine Line;
}

internal sealed class TextNode : Node
{
    public required string Text;
}

internal sealed class GlueNode : Node;

internal sealed class TagNode : Node
{
    /// <summary>Otherwise a tag ends here.</summary>
    public required bool IsStart;
}

internal sealed class PrintNode : Node
{
    public required Expression Value;
}

internal enum DivertKind : byte
{
    Divert,
    Tunnel,
    Thread,

    /// <summary>Out of a tunnel, back or to another place.</summary>
    LeaveTunnel,
}

internal sealed class DivertNode : Node
{
    public required DivertKind Kind;

    /// <summary>Empty for an arrow that leads to the text behind it.</summary>
    public required string Path;
    public required List<Expression> Arguments;
}

internal sealed class Branch
{
    public required SourceLine Line;
    public Expression? Condition;
    public bool IsElse;
    public required List<Node> Body;
}

internal sealed class ConditionNode : Node
{
    /// <summary>What the branches compare with, or the condition of the first one.</summary>
    public Expression? Subject;
    public required List<Branch> Branches;
    public bool HasOwnLines;
}

[Flags]
internal enum SequenceKind
{
    None = 0,
    Stopping = 1,
    Cycle = 2,
    Shuffle = 4,
    Once = 8,
}

internal sealed class SequenceNode : Node
{
    public required SequenceKind Kind;
    public required List<List<Node>> Parts;
    public bool HasOwnLines;
}

internal sealed class ChoiceNode : Node
{
    public required int Depth;
    public required bool IsOnceOnly;
    public string? Label;
    public List<Expression> Conditions = [];
    public List<Node> Start = [];
    public List<Node> ChoiceOnly = [];

    /// <summary>What is written when it was taken, in the line of the choice itself.</summary>
    public List<Node> Inner = [];
    public bool IsFallback;
}

internal sealed class GatherNode : Node
{
    public required int Depth;
    public string? Label;
}

internal sealed class ExpressionNode : Node
{
    public required Expression Value;
}

internal sealed class AssignmentNode : Node
{
    public required string Name;
    public required Expression Value;
    public bool IsDeclaration;
}

internal sealed class ReturnNode : Node
{
    public Expression? Value;
}

internal enum DeclarationKind : byte
{
    Variable,
    Constant,
}

internal sealed record Declaration(DeclarationKind Kind, string Name, Expression Value, SourceLine Line);

internal sealed record ListItemDeclaration(string Name, int? Value, bool IsSet);

internal sealed record ListDeclaration(string Name, List<ListItemDeclaration> Items, SourceLine Line);

internal sealed record ExternalDeclaration(string Name, int Arguments, SourceLine Line);

internal sealed record Parameter(string Name, bool IsReference, bool IsTarget);

/// <summary>The story itself, a knot, a stitch or a function.</summary>
internal sealed class Flow(string name, SourceLine line)
{
    public string Name { get; } = name;
    public SourceLine Line { get; } = line;
    public bool IsFunction;
    public Flow? Parent;
    public List<Parameter> Parameters = [];
    public List<Node> Body = [];
    public Dictionary<string, Flow> Inner = [];
}

/// <summary>A whole source with everything that it includes.</summary>
internal sealed class SourceTree
{
    public Flow Root { get; } = new("", default);
    public List<Declaration> Declarations { get; } = [];
    public List<ListDeclaration> Lists { get; } = [];
    public Dictionary<string, ExternalDeclaration> Externals { get; } = [];
}
