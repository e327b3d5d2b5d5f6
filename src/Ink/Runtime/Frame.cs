namespace Zomvara.Ink;

internal enum FrameKind : byte
{
    Story,
    Tunnel,
    Function,
}

/// <summary>One call: where it stands, and its temporary variables.</summary>
internal sealed class Frame
{
    private struct Temporary
    {
        public int Symbol;
        public Value Value;

        /// <summary>The variable that this name stands for, if it came by "ref".</summary>
        public VariablePlace Other;
    }

    private Temporary[] temporaries = [];
    private int count;

    public FrameKind Kind;
    public Place Place;
    public bool IsInExpression;

    /// <summary>A function that has not written anything yet.</summary>
    public bool IsAtFunctionStart;

    /// <summary>The line as it was when the call began.</summary>
    public Output.State OutputStart;

    public void Begin(FrameKind kind, Place place, Output.State output)
    {
        count = 0;
        Kind = kind;
        Place = place;
        IsInExpression = false;
        IsAtFunctionStart = kind == FrameKind.Function;
        OutputStart = output;
    }

    public void CopyFrom(Frame other)
    {
        Begin(other.Kind, other.Place, other.OutputStart);
        IsInExpression = other.IsInExpression;
        IsAtFunctionStart = other.IsAtFunctionStart;
        if (temporaries.Length < other.count)
            temporaries = new Temporary[other.count];
        Array.Copy(other.temporaries, temporaries, other.count);
        count = other.count;
    }

    /// <summary>The number of a temporary variable in this frame, or -1.</summary>
    public int Find(int symbol)
    {
        for (var i = 0; i < count; i++)
            if (temporaries[i].Symbol == symbol)
                return i;
        return -1;
    }

    public VariablePlace OtherOf(int index) => temporaries[index].Other;

    public bool Has(int index) => (uint)index < (uint)count;

    public Value Get(int index) => temporaries[index].Value;

    public void Set(int index, Value value) => temporaries[index].Value = value;

    public void Declare(int symbol, Value value, VariablePlace other)
    {
        var index = Find(symbol);
        if (index < 0)
        {
            if (count == temporaries.Length)
                Array.Resize(ref temporaries, Math.Max(4, count * 2));
            index = count++;
            temporaries[index] = new Temporary { Symbol = symbol };
        }
        temporaries[index].Other = other;
        if (other == VariablePlace.None)
            temporaries[index].Value = value;
    }
}
