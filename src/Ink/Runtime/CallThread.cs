namespace Zomvara.Ink;

/// <summary>A line of calls inside each other. A choice keeps a copy of the one that offered it.</summary>
internal sealed class CallThread
{
    private Frame[] frames = new Frame[2];

    public CallThread() => Reset(default);

    public int Depth { get; private set; }
    public Frame Top { get; private set; } = null!;

    /// <summary>Where the story was before it came to its present place.</summary>
    public Place Previous;

    public void Reset(Place place)
    {
        Depth = 0;
        Previous = default;
        Push(FrameKind.Story, place, default);
    }

    public void Push(FrameKind kind, Place place, Output.State output)
    {
        if (Depth == Limits.CallDepth)
            throw new StoryError($"more than {Limits.CallDepth} tunnels or functions call each other");
        Next().Begin(kind, place, output);
    }

    public void Pop() => Top = frames[--Depth - 1];

    public Frame Frame(int index) => frames[index];

    /// <summary>A text was written, so the functions that are being called are past their start.</summary>
    public void EndFunctionStarts()
    {
        for (var i = Depth - 1; i >= 0 && frames[i].Kind == FrameKind.Function; i--)
            frames[i].IsAtFunctionStart = false;
    }

    public void CopyFrom(CallThread other)
    {
        Depth = 0;
        for (var i = 0; i < other.Depth; i++)
            Next().CopyFrom(other.frames[i]);
        Previous = other.Previous;
    }

    public CallThread Copy()
    {
        var copy = new CallThread();
        copy.CopyFrom(this);
        return copy;
    }

    private Frame Next()
    {
        if (Depth == frames.Length)
            Array.Resize(ref frames, Depth * 2);
        return Top = frames[Depth++] ??= new Frame();
    }
}
