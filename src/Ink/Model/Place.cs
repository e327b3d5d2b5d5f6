namespace Zomvara.Ink;

/// <summary>A place in the story. Without a container there is none; with the index -1 it is the container as a whole.</summary>
internal readonly record struct Place(Container? Container, int Index)
{
    public bool IsNone => Container is null;

    /// <summary>An empty container stands for what it lacks.</summary>
    public Content? Content
    {
        get
        {
            if (Container is null)
                return null;
            if (Index < 0 || Container.Content.Count == 0)
                return Container;
            if (Index < Container.Content.Count)
                return Container.Content[Index];
            return null;
        }
    }

    /// <summary>The first thing in a container, so that coming from inside of it is no new visit.</summary>
    public Place Start => Index < 0 ? this with { Index = 0 } : this;

    public static Place Of(Content content) =>
        content as Container is { } container ? new(container, -1) : new(content.Parent, content.Index);
}
