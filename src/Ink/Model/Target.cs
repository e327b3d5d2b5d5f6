namespace Zomvara.Ink;

/// <summary>A place that the story leads to. A compiled story knows its path, the compiler its place; linking finds the other one.</summary>
internal sealed class Target(string path = "")
{
    public string Path = path;

    /// <summary>None if the path leads nowhere.</summary>
    public Place Place;

    public override string ToString() => Path;
}
