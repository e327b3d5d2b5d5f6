namespace Zomvara.Ink;

/// <summary>One thing in a container: an instruction, or another container.</summary>
internal abstract class Content
{
    public Container? Parent;

    /// <summary>Where it stands in its parent, or -1 if it is only reached by its name.</summary>
    public int Index = -1;
}
