namespace Zomvara.Ink;

/// <summary>A piece of the story that runs from top to bottom and can be reached from elsewhere: a knot, a choice, a branch.</summary>
internal sealed class Container : Content
{
    public string? Name;
    public readonly List<Content> Content = [];

    /// <summary>Containers that are only entered by name. The running story never falls into them.</summary>
    public Dictionary<string, Container>? Named;

    /// <summary>Its number among the containers whose visits are counted, or -1.</summary>
    public int Counter = -1;

    public bool CountsVisits;

    public bool CountsTurns;

    public bool CountsAtStartOnly;

    /// <summary>How many containers it lies in.</summary>
    public int Depth;

    public void Add(Content content)
    {
        content.Parent = this;
        content.Index = Content.Count;
        Content.Add(content);
    }

    public void AddNamed(Container container)
    {
        container.Parent = this;
        (Named ??= [])[container.Name!] = container;
    }

    public Container? Find(string name)
    {
        if (Named is not null && Named.TryGetValue(name, out var found))
            return found;
        foreach (var content in Content)
            if (content is Container { Name: not null } container && container.Name == name)
                return container;
        return null;
    }
}
