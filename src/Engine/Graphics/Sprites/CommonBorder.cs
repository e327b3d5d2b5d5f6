namespace Zomvara.Engine;

/// <summary>
/// Draws the borders of pictures that together are one thing. It lies under all of them, so that the border runs around the whole and
/// no seam shows where they meet.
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
