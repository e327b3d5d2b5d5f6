namespace Zomvara;

/// <summary>A saved state of a level in the editor. When it is read back, its events have the same ids as before.</summary>
public sealed class LevelSnapshot
{
    private readonly List<string> parts;

    internal LevelSnapshot(List<string> parts) => this.parts = parts;

    public override string ToString() => string.Concat(parts);

    public ZVLevelData Read() => ZVLevelData.ReadSnapshot(ToString());
}
