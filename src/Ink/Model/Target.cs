namespace Zomvara.Ink;

/// <summary>A place that the story names by its path. It is looked up once, when the whole story is known.</summary>
internal sealed class Target(string path)
{
    public string Path { get; } = path;

    /// <summary>None if the path leads nowhere.</summary>
    public Place Place;

    public override string ToString() => Path;
}
