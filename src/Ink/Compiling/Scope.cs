/*
 * Builds one scope for each flow, nested as the flows are, and finds what a path or a name means
 * inside it. The constructor makes the flow's container and target, walks the body for labels and
 * temporaries, then does the same for the flows inside. Labels in the body thus have a target
 * before any path is looked up, and a path may lead to a label further down. Lookups start in the
 * scope at hand and go outward through Parent.
 */
namespace Zomvara.Ink;

/// <summary>What the names in a knot, a stitch or a function stand for.</summary>
internal sealed class Scope
{
    private readonly Dictionary<string, Scope> inner = [];
    private readonly Dictionary<string, Target> labels = [];
    private readonly HashSet<string> temporaries = [];

    public Scope(Flow flow, Scope? parent, Messages messages)
    {
        Flow = flow;
        Parent = parent;
        // The root is the only scope without a parent, and its visits and turns are not counted.
        Container = new Container
        {
            Name = flow.Name,
            CountsVisits = parent is not null,
            CountsTurns = parent is not null,
        };
        Target = new Target { Place = new Place(Container, -1) };
        foreach (var parameter in flow.Parameters)
            temporaries.Add(parameter.Name);
        Collect(flow.Body, messages);
        foreach (var (name, child) in flow.Inner)
            inner.Add(name, new Scope(child, this, messages));
    }

    public Flow Flow { get; }
    public Scope? Parent { get; }
    public Scope Root => Parent?.Root ?? this;
    public Container Container { get; }
    public Target Target { get; }
    public IEnumerable<Scope> Inner => inner.Values;

    public bool HasTemporary(string name) => temporaries.Contains(name);

    /// <summary>What leads to a label. One inside of quotes is known from here on only.</summary>
    public Target LabelTarget(string name)
    {
        // The first request makes the target. Later ones, and Find, get the same object.
        if (!labels.TryGetValue(name, out var target))
            labels.Add(name, target = new Target());
        return target;
    }

    /// <summary>Finds "knot", "knot.stitch", "label" and so on, as seen from here. The scope is null for a label.</summary>
    public (Target Target, Scope? Scope)? Find(string path)
    {
        var parts = path.Split('.');
        // The nearest scope that knows the first part decides. If a later part is missing there,
        // the result is null and no outer scope is tried.
        for (var scope = this; scope is not null; scope = scope.Parent)
        {
            if (scope.FindChild(parts[0]) is not { } found)
                continue;
            for (var i = 1; i < parts.Length; i++)
            {
                if (found.Scope?.FindChild(parts[i]) is not { } next)
                    return null;
                found = next;
            }
            return found;
        }
        return null;
    }

    private (Target Target, Scope? Scope)? FindChild(string name)
    {
        // Own labels come first, so a label hides an inner flow of the same name. The root does
        // not search the labels of its knots below, so from outside a knot its labels need the
        // knot's name ahead of them.
        if (labels.TryGetValue(name, out var label))
            return (label, null);
        if (inner.TryGetValue(name, out var child))
            return (child.Target, child);
        // The labels of a knot's stitches are known in the whole knot.
        if (Parent is not null)
            foreach (var other in inner.Values)
                if (other.labels.TryGetValue(name, out label))
                    return (label, null);
        return null;
    }

    /// <summary>
    /// Goes into choices, branches and sequences, but not into expressions or inner flows. A
    /// temporary is known in its whole flow, wherever in it the declaration stands.
    /// </summary>
    private void Collect(List<Node> nodes, Messages messages)
    {
        foreach (var node in nodes)
            switch (node)
            {
                case ChoiceNode choice:
                    if (choice.Label is not null)
                        AddLabel(choice.Label, node.Line, messages);
                    Collect(choice.Start, messages);
                    Collect(choice.ChoiceOnly, messages);
                    Collect(choice.Inner, messages);
                    break;
                case GatherNode { Label: { } name }:
                    AddLabel(name, node.Line, messages);
                    break;
                case AssignmentNode { IsDeclaration: true } assignment:
                    temporaries.Add(assignment.Name);
                    break;
                case ConditionNode condition:
                    foreach (var branch in condition.Branches)
                        Collect(branch.Body, messages);
                    break;
                case SequenceNode sequence:
                    foreach (var part in sequence.Parts)
                        Collect(part, messages);
                    break;
            }
    }

    private void AddLabel(string name, SourceLine line, Messages messages)
    {
        // The first label keeps its target. Equal labels in two stitches do not clash here, as
        // each scope has its own table.
        if (!labels.TryAdd(name, new Target()))
            messages.Error(line, $"there is a label '{name}' here already");
    }
}
