namespace Zomvara;

/// <summary>A mark on the editor's timeline.</summary>
public readonly record struct BookmarkData(BarAndBeat barAndBeat, int colorIndex)
{
    public override string ToString() => $"{barAndBeat}, color: {colorIndex}";
}
