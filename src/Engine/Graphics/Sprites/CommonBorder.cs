namespace Zomvara.Engine;

/// <summary>
/// Draws the border of a thing that consists of several sprites. It must lie under all of them, so that the border runs around the whole
/// and no seam shows where they meet.
/// </summary>
public sealed class CommonBorder : Renderer
{
    private readonly List<SpriteRenderer> parts = [];

    public void Add(SpriteRenderer part)
    {
        part.leavesBorder = true;
        parts.Add(part);
    }

    protected internal override void Collect(DrawList list)
    {
        foreach (var part in parts)
            if (part is { visible: true, Enabled: true })
                part.CollectBorder(list);
    }
}
