/*
 * Gathers the variables, constants, list names and list items that hold for the whole story, and
 * answers which of them a name means. The constructor fills the tables from a source tree that
 * must be read already. Lists come first, so a declaration that takes a list's or an item's name
 * is the one reported. Clashes go to the shared messages and do not stop the work. The lookups
 * only read the tables, though FindItem may report a name that is in two lists.
 */
namespace Zomvara.Ink;

/// <summary>What the names mean that the whole story shares.</summary>
internal sealed class Names
{
    private readonly Dictionary<string, Declaration> declarations = [];
    private readonly Dictionary<string, ListItem[]> items = [];
    private readonly Messages messages;

    public Names(SourceTree tree, Messages messages)
    {
        this.messages = messages;
        Externals = tree.Externals;
        foreach (var list in tree.Lists)
            AddList(list);
        foreach (var declaration in tree.Declarations)
            if (Lists.ContainsKey(declaration.Name) || items.ContainsKey(declaration.Name))
                messages.Error(declaration.Line, $"'{declaration.Name}' is the name of a list or its item already");
            else if (!declarations.TryAdd(declaration.Name, declaration))
                messages.Error(
                    declaration.Line,
                    $"'{declaration.Name}' is declared already, in line {declarations[declaration.Name].Line.Number}"
                );
            else if (tree.Root.Inner.TryGetValue(declaration.Name, out var flow))
                messages.Error(flow.Line, $"'{flow.Name}' is the name of a variable already, in line {declaration.Line.Number}");
    }

    public Dictionary<string, ListDefinition> Lists { get; } = [];
    public IReadOnlyDictionary<string, ExternalDeclaration> Externals { get; }

    /// <summary>
    /// A list's own name counts as a variable too, while a constant does not.
    /// </summary>
    public bool IsVariable(string name) =>
        Lists.ContainsKey(name) || declarations.TryGetValue(name, out var found) && found.Kind == DeclarationKind.Variable;

    /// <summary>The whole story comes first, so nothing in a knot could be reached under such a name.</summary>
    public bool IsTaken(string name) => declarations.ContainsKey(name) || Lists.ContainsKey(name) || items.ContainsKey(name);

    public Declaration? FindConstant(string name) =>
        declarations.TryGetValue(name, out var found) && found.Kind == DeclarationKind.Constant ? found : null;

    /// <summary>The item of that name, with its list ahead of it or without. Null if there is none; if there are many, says so too.</summary>
    public ListItem? FindItem(string name, SourceLine line)
    {
        var dot = name.IndexOf('.');
        if (dot > 0)
            return Lists.GetValueOrDefault(name[..dot])?.Find(name[(dot + 1)..]);
        if (!items.TryGetValue(name, out var found))
            return null;
        if (found.Length > 1)
            messages.Error(
                line,
                $"'{name}' is in the lists '{found[0].Origin.Name}' and '{found[1].Origin.Name}'. Write the list ahead of it"
            );
        // A name in two lists still gives an item after the error, so the caller can go on.
        return found[0];
    }

    private void AddList(ListDeclaration declaration)
    {
        var list = new ListDefinition(declaration.Name);
        if (!Lists.TryAdd(declaration.Name, list))
            messages.Error(declaration.Line, $"there is a list '{declaration.Name}' already");
        // Items without a number count on from the one before: "a, b = 5, c" gives 1, 5 and 6.
        var next = 1;
        foreach (var item in declaration.Items)
        {
            var value = item.Value ?? next;
            var added = list.Add(item.Name, value);
            // Keeps at most two items for a name, enough to name two lists in the message. If the
            // lists A, B and C all hold x, the pair ends as those of A and C.
            items[item.Name] = items.TryGetValue(item.Name, out var others) && others[0].Origin != list ? [others[0], added] : [added];
            next = unchecked(value + 1);
        }
    }
}
