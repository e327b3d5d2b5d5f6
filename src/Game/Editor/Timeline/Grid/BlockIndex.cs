namespace Zomvara;

/// <summary>Finds the blocks of a tab by their columns, however many there are: each stretch of the timeline has a list of its own.</summary>
internal sealed class BlockIndex
{
    private const int StretchColumns = 16;

    /// <summary>Blocks in more stretches than this are looked at everywhere.</summary>
    private const int MaxStretches = 64;

    /// <summary>The timeline doesn't grow further, whatever a file says.</summary>
    private const int MaxLines = 256;

    /// <summary>At the smallest zoom, blocks that keep their size in pixels are up to so many columns wide.</summary>
    private const int WidestIcon = 4;

    private readonly Dictionary<int, List<LevelEventControl_Base>> stretches = [];
    private readonly List<LevelEventControl_Base> longOnes = [];

    /// <summary>How many blocks are on each line.</summary>
    private readonly int[] lines = new int[MaxLines];
    private int search;

    /// <summary>The last stretch in which a block begins, or null if it must be looked for.</summary>
    private int? lastStretch;

    /// <summary>The lowest line with a block, or -1.</summary>
    public int lastLine => Array.FindLastIndex(lines, static count => count > 0);

    /// <summary>The last bar in which a block begins.</summary>
    public int lastBar
    {
        get
        {
            lastStretch ??= stretches
                .Where(static one => one.Value.Exists(block => block.indexed.First == one.Key))
                .Select(static one => one.Key)
                .DefaultIfEmpty(-1)
                .Max();
            var last = 1;
            foreach (var block in longOnes)
                last = Math.Max(last, block.bar);
            if (stretches.TryGetValue(lastStretch.Value, out var blocks))
                foreach (var block in blocks)
                    last = Math.Max(last, block.bar);
            return last;
        }
    }

    /// <summary>Adds a block, or moves it to its new place.</summary>
    public void Put(LevelEventControl_Base block, double column)
    {
        var end = column + WidestIcon + Math.Max(0, block.lengthInBeats);
        var (first, last) = (Stretch(column), Stretch(end));
        if (last - first >= MaxStretches)
            (first, last) = (0, -1);
        var line = block.isBase ? -1 : Math.Clamp(block.levelEvent.y, 0, MaxLines - 1);
        var place = new IndexPlace(first, last, line);
        if (block.indexed == place && IsIn(block))
            return;
        Remove(block);
        block.indexed = place;
        block.indexedIn = this;
        // Another index may have found it in a search of the same number.
        block.foundBy = 0;
        if (last < first)
            longOnes.Add(block);
        else if (first > lastStretch)
            lastStretch = first;
        for (var i = first; i <= last; i++)
            (stretches.TryGetValue(i, out var stretch) ? stretch : stretches[i] = []).Add(block);
        if (line >= 0)
            lines[line]++;
    }

    public void Remove(LevelEventControl_Base block)
    {
        if (!IsIn(block))
            return;
        var (first, last, line) = block.indexed;
        block.indexedIn = null;
        if (last < first)
            longOnes.Remove(block);
        for (var i = first; i <= last; i++)
            stretches[i].Remove(block);
        if (first == lastStretch)
            lastStretch = null;
        if (line >= 0)
            lines[line]--;
    }

    /// <summary>Adds each block that may be visible between the columns.</summary>
    public void Find(double from, double to, List<LevelEventControl_Base> into)
    {
        search++;
        AddNew(longOnes, into);
        for (var i = Stretch(from); i <= Stretch(to); i++)
            if (stretches.TryGetValue(i, out var stretch))
                AddNew(stretch, into);
    }

    private void AddNew(List<LevelEventControl_Base> blocks, List<LevelEventControl_Base> into)
    {
        foreach (var block in blocks)
        {
            if (block.foundBy == search)
                continue;
            block.foundBy = search;
            into.Add(block);
        }
    }

    private bool IsIn(LevelEventControl_Base block) => block.indexedIn == this;

    /// <summary>Levels of strangers can have any numbers.</summary>
    private static int Stretch(double column) => (int)Math.Clamp(column / StretchColumns, 0, int.MaxValue / 2);
}

/// <summary>Where a block stands in the index: from which stretch to which, and on which line.</summary>
internal readonly record struct IndexPlace(int First, int Last, int Line);
