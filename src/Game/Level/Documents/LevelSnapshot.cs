namespace Zomvara;

/// <summary>A level at one moment of its editing. Its events know who they were when it is read back.</summary>
public sealed class LevelSnapshot
{
    private readonly List<string> parts;

    internal LevelSnapshot(List<string> parts) => this.parts = parts;

    public override string ToString() => string.Concat(parts);

    public ZVLevelData Read() => ZVLevelData.ReadSnapshot(ToString());
}
