/*
 * Holds a story's tree of containers and its lists, and turns names and paths into numbers and
 * places. Link walks the tree once, depth first: it sets depths and visit counters, gives the
 * names that instructions carry a symbol, and completes targets, by Find where the place is
 * missing and by PathOf where only the path is. Symbols, counters and depths mean nothing before
 * it has run. FindListItem needs only the lists and remembers its answers.
 */
using System.Globalization;

namespace Zomvara.Ink;

/// <summary>A whole compiled story: what the compiler writes and the reader reads. Nothing in it changes while the story runs.</summary>
internal sealed class Script(Container root, Dictionary<string, ListDefinition> lists)
{
    /// <summary>The container that gives the variables their first values.</summary>
    public const string GlobalsName = "global decl";

    private readonly Dictionary<string, int> symbols = [];
    private readonly List<string> names = [];
    /// <summary>
    /// Answers of FindListItem, null included, so that a name that is no list item is searched for
    /// only once.
    /// </summary>
    private readonly Dictionary<string, InkList?> listItems = [];

    public Container Root { get; } = root;
    public IReadOnlyDictionary<string, ListDefinition> Lists => lists;
    public int CounterCount { get; private set; }

    /// <summary>Functions that the story expects from the game.</summary>
    public HashSet<string> Externals { get; } = [];

    public int SymbolCount => names.Count;

    public string NameOf(int symbol) => names[symbol];

    public int? FindSymbol(string name) => symbols.TryGetValue(name, out var symbol) ? symbol : null;

    /// <summary>Numbers variables and counters and looks up every path. To be called once, when the tree is whole.</summary>
    public void Link() => Link(Root, 0);

    /// <summary>The list with this one name in it ("item" or "List.item"), or null.</summary>
    public InkList? FindListItem(string name)
    {
        if (listItems.TryGetValue(name, out var known))
            return known;
        // With a dot after the first character, as in "Colors.red", only that list is asked. A
        // bare name gives the first match in the order of the lists.
        var dot = name.IndexOf('.');
        var item =
            dot > 0
                ? lists.GetValueOrDefault(name[..dot])?.Find(name[(dot + 1)..])
                : lists.Values.Select(list => list.Find(name)).FirstOrDefault(found => found is not null);
        return listItems[name] = item is null ? null : InkList.Of(item);
    }

    /// <summary>Follows a path such as "knot.stitch" or "0.c-1.3", or ".^.b" from a place.</summary>
    public Place Find(string path, Content? from = null)
    {
        Content? at = Root;
        var rest = path.AsSpan();
        if (rest.StartsWith("."))
        {
            // A relative path starts at the thing itself, so from an instruction ".^.b" goes up to
            // its container and finds b there.
            at = from;
            rest = rest[1..];
        }
        // "0.c-1.3" takes the root's first child, then the container named c-1 in it, then that
        // one's fourth child. A step that finds nothing ends the walk, and the result is none.
        while (rest.Length > 0 && at is not null)
        {
            var dot = rest.IndexOf('.');
            var part = dot < 0 ? rest : rest[..dot];
            rest = dot < 0 ? default : rest[(dot + 1)..];
            if (part is "^")
                at = at.Parent;
            else if (at is not Container container)
                return default;
            else if (int.TryParse(part, out var index))
                at = (uint)index < (uint)container.Content.Count ? container.Content[index] : null;
            else
                at = container.Find(part.ToString());
        }
        return at is null ? default : Place.Of(at);
    }

    private static string PathOf(Place place)
    {
        // Parts are gathered from the inside out and then reversed: index 3 in a container c that
        // is only named, inside the root's first child, gives "0.c.3". The root adds nothing.
        var parts = new List<string>();
        if (place.Index >= 0)
            parts.Add(place.Index.ToString(CultureInfo.InvariantCulture));
        for (var at = place.Container!; at.Parent is not null; at = at.Parent)
            parts.Add(at.Index >= 0 ? at.Index.ToString(CultureInfo.InvariantCulture) : at.Name!);
        parts.Reverse();
        return string.Join('.', parts);
    }

    private void Link(Container container, int depth)
    {
        container.Depth = depth;
        if (container.CountsVisits || container.CountsTurns)
            container.Counter = CounterCount++;
        foreach (var content in container.Content)
        {
            if (content is Container inner)
                Link(inner, depth + 1);
            else
                Link((Instruction)content);
        }
        if (container.Named is not null)
            foreach (var inner in container.Named.Values)
                Link(inner, depth + 1);
    }

    private void Link(Instruction instruction)
    {
        var target = instruction.Value.Kind == ValueKind.Target ? instruction.Value.Target : instruction.Target;
        // A path that leads nowhere leaves the place none. Linking goes on, and the interpreter
        // throws when a divert wants to go there.
        if (target is not null && target.Place.IsNone)
            target.Place = Find(target.Path, instruction);
        else if (target is { Path: "" })
            target.Path = PathOf(target.Place);
        if (instruction.Name.Length == 0)
            return;
        if (instruction.Op == Op.CallExternal)
            Externals.Add(instruction.Name);
        if (!symbols.TryGetValue(instruction.Name, out instruction.Symbol))
        {
            instruction.Symbol = names.Count;
            symbols.Add(instruction.Name, instruction.Symbol);
            names.Add(instruction.Name);
        }
    }
}
