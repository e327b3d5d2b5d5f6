namespace Zomvara.Ink;

/// <summary>A name of a list of the story, with its number.</summary>
internal sealed record ListItem(ListDefinition Origin, string Name, int Value, int Order);

/// <summary>All names that a LIST of the story declares, by number.</summary>
internal sealed class ListDefinition(string name)
{
    private readonly Dictionary<string, ListItem> byName = [];
    private readonly Dictionary<int, ListItem> byValue = [];

    public string Name { get; } = name;
    public IEnumerable<ListItem> Items => byName.Values;

    public ListItem Add(string item, int value)
    {
        if (byName.TryGetValue(item, out var known))
            return known;
        var added = new ListItem(this, item, value, byName.Count);
        byName.Add(item, added);
        byValue.TryAdd(value, added);
        return added;
    }

    public ListItem? Find(string item) => byName.GetValueOrDefault(item);

    public ListItem? Find(long value) => value == (int)value ? byValue.GetValueOrDefault((int)value) : null;
}

/// <summary>A value of the story that is any number of names from its lists. It never changes.</summary>
public sealed class InkList
{
    internal static readonly InkList Empty = new([], []);

    private readonly ListItem[] items;
    private readonly ListDefinition[] origins;

    private InkList(ListItem[] sorted, ListDefinition[] origins)
    {
        items = sorted;
        this.origins = origins;
    }

    public int Count => items.Length;

    internal ReadOnlySpan<ListItem> Items => items;

    /// <summary>The lists that its names come from. An empty one remembers those of the variable that it lies in.</summary>
    internal ListDefinition[] Origins => items.Length > 0 ? [.. items.Select(item => item.Origin).Distinct()] : origins;

    internal ListItem? Min => items.Length > 0 ? items[0] : null;
    internal ListItem? Max => items.Length > 0 ? items[^1] : null;

    internal static InkList Of(ListItem item) => new([item], []);

    internal static InkList Of(IEnumerable<ListItem> items, ListDefinition[] origins)
    {
        var sorted = items.Distinct().ToArray();
        Array.Sort(sorted, Compare);
        return new(sorted, origins);
    }

    internal InkList WithOrigins(ListDefinition[] others) => new(items, others);

    internal bool Contains(ListItem item) => Array.BinarySearch(items, item, order) >= 0;

    internal InkList Where(Predicate<ListItem> isKept) => new(Array.FindAll(items, isKept), Origins);

    public override string ToString() => items.Length == 1 ? items[0].Name : string.Join(", ", items.Select(item => item.Name));

    private static readonly Comparer<ListItem> order = Comparer<ListItem>.Create(Compare);

    private static int Compare(ListItem a, ListItem b)
    {
        var difference = a.Value.CompareTo(b.Value);
        if (difference == 0)
            difference = string.CompareOrdinal(a.Origin.Name, b.Origin.Name);
        return difference != 0 ? difference : a.Order.CompareTo(b.Order);
    }
}
