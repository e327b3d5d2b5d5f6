namespace Zomvara.Ink;

/// <summary>One step of the story.</summary>
internal sealed class Instruction(Op op) : Content
{
    public readonly Op Op = op;
    public Value Value;

    /// <summary>Where it leads, or whose visits it asks for.</summary>
    public Target? Target;

    /// <summary>The variable or the function of the game that it is about.</summary>
    public string Name = "";

    /// <summary>The number of that variable among all names of the story.</summary>
    public int Symbol = -1;

    /// <summary>How many arguments the game's function gets.</summary>
    public int Arguments;

    /// <summary>It leads on only if the last value is true.</summary>
    public bool IsConditional;

    /// <summary>It declares its variable. Otherwise the variable is there already.</summary>
    public bool IsDeclaration;

    public ChoiceKind Choice;

    /// <summary>Only known if the story comes from its source.</summary>
    public SourceLine Line;
}
