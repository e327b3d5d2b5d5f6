namespace Zomvara.Ink;

/// <summary>
/// Everything about a running story that changes. It can be marked at a line's end, and taken back to there when it turns out that the line
/// was finished.
/// </summary>
internal sealed class StoryState(Script script)
{
    private enum ChangeKind : byte
    {
        Global,
        Visits,
        LastTurn,
    }

    private readonly record struct Change(ChangeKind Kind, int Index, Value Before);

    /// <summary>What a mark keeps besides the threads and the changes since.</summary>
    private readonly record struct Moment(Output.State Output, int Turn, uint Random, long Seed);

    private readonly Value[] globals = new Value[script.SymbolCount];
    private readonly bool[] isDeclared = new bool[script.SymbolCount];
    private readonly int[] visits = new int[script.CounterCount];
    private readonly int[] lastTurns = new int[script.CounterCount];

    private List<CallThread> threads = [new CallThread()];
    private List<CallThread> markedThreads = [];
    private readonly List<Value> markedValues = [];
    private readonly List<Choice> markedChoices = [];
    private readonly List<Change> changes = [];
    private Moment marked;

    public Output Output { get; } = new();
    public List<Value> Values { get; } = [];
    public List<Choice> Choices { get; } = [];
    public int Turn;
    public uint Random = 1;
    public long Seed;

    /// <summary>How often the game moved the story elsewhere.</summary>
    public int Moves;

    /// <summary>The story came to an end that its writer wanted.</summary>
    public bool EndedWell;

    public bool IsMarked { get; private set; }
    public Output.State MarkedOutput => marked.Output;

    public CallThread Thread => threads[^1];
    public Frame Frame => threads[^1].Top;
    public bool HasThreads => threads.Count > 1;

    public void Begin(Place place)
    {
        threads.RemoveRange(1, threads.Count - 1);
        threads[0].Reset(place);
    }

    /// <summary>The story stops here. Variables and counts stay.</summary>
    public void End()
    {
        Begin(default);
        Choices.Clear();
        Values.Clear();
        EndedWell = true;
    }

    public void StartThread() => threads.Add(Thread.Copy());

    public void EndThread() => threads.RemoveAt(threads.Count - 1);

    /// <summary>Goes on in the calls that a choice was offered from.</summary>
    public void Resume(CallThread thread)
    {
        threads.Clear();
        threads.Add(thread.Copy());
    }

    public bool IsDeclared(int symbol) => isDeclared[symbol];

    public Value Global(int symbol) => globals[symbol];

    public void DeclareGlobal(int symbol, Value value)
    {
        isDeclared[symbol] = true;
        globals[symbol] = value;
    }

    public void SetGlobal(int symbol, Value value)
    {
        Note(ChangeKind.Global, symbol, globals[symbol]);
        globals[symbol] = value;
    }

    public int Visits(Container container) => container.Counter < 0 ? 0 : visits[container.Counter];

    /// <summary>How many turns ago it was entered, or -1.</summary>
    public int TurnsSince(Container container) =>
        container.Counter < 0 || lastTurns[container.Counter] == 0 ? -1 : Turn + 1 - lastTurns[container.Counter];

    public void Visit(Container container, bool atStart)
    {
        if (container.CountsAtStartOnly && !atStart)
            return;
        if (container.CountsVisits)
        {
            Note(ChangeKind.Visits, container.Counter, Value.Of(visits[container.Counter]));
            visits[container.Counter]++;
        }
        if (container.CountsTurns)
        {
            Note(ChangeKind.LastTurn, container.Counter, Value.Of(lastTurns[container.Counter]));
            lastTurns[container.Counter] = Turn + 1;
        }
    }

    /// <summary>Keeps this moment, to come back to it. Returns how much there was to copy.</summary>
    public int Mark()
    {
        IsMarked = true;
        changes.Clear();
        marked = new(Output.Now, Turn, Random, Seed);
        markedValues.Clear();
        markedValues.AddRange(Values);
        markedChoices.Clear();
        markedChoices.AddRange(Choices);
        var size = Values.Count + Choices.Count;
        for (var i = 0; i < threads.Count; i++)
        {
            if (i == markedThreads.Count)
                markedThreads.Add(new CallThread());
            markedThreads[i].CopyFrom(threads[i]);
            size += threads[i].Depth;
        }
        markedThreads.RemoveRange(threads.Count, markedThreads.Count - threads.Count);
        return size;
    }

    public void Forget() => IsMarked = false;

    public void ReturnToMark()
    {
        IsMarked = false;
        (threads, markedThreads) = (markedThreads, threads);
        Output.Return(marked.Output);
        Turn = marked.Turn;
        Random = marked.Random;
        Seed = marked.Seed;
        Values.Clear();
        Values.AddRange(markedValues);
        Choices.Clear();
        Choices.AddRange(markedChoices);
        EndedWell = false;
        for (var i = changes.Count - 1; i >= 0; i--)
        {
            var (kind, index, before) = changes[i];
            if (kind == ChangeKind.Global)
                globals[index] = before;
            else
                (kind == ChangeKind.Visits ? visits : lastTurns)[index] = (int)before.Int;
        }
    }

    private void Note(ChangeKind kind, int index, Value before)
    {
        if (IsMarked)
            changes.Add(new Change(kind, index, before));
    }
}
