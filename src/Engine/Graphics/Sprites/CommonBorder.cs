using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Draws the border of a thing that consists of several sprites. It must lie under all of them, so that the border runs around the whole
/// and no seam shows where they meet.
/// </summary>
public sealed class CommonBorder : Renderer
{
    private readonly List<(SpriteRenderer Part, float Hidden)> parts = [];

    /// <param name="hidden">The parts cover a band of this height around the border's place, so nobody sees the border there.</param>
    public void Add(SpriteRenderer part, float hidden = 0)
    {
        part.leavesBorder = true;
        parts.Add((part, hidden));
    }

    protected internal override void Collect(DrawList list)
    {
        foreach (var (part, hidden) in parts)
            if (part is { visible: true, Enabled: true })
                part.CollectBorder(list, hidden > 0 ? BandIn(part.transform, hidden) : default);
    }

    /// <summary>From where to where the band reaches, in the upright units of a part that stands parallel to the border.</summary>
    private (float Low, float High) BandIn(Transform part, float height)
    {
        ref readonly var own = ref transform.worldMatrix;
        ref readonly var its = ref part.worldMatrix;
        var (up, partUp) = (new Vector2(own.M21, own.M22), new Vector2(its.M21, its.M22));
        var (unit, partUnit) = (up.Length(), partUp.Length());
        if (unit == 0 || partUnit == 0 || Vector2.Dot(up, partUp) < 0.999f * unit * partUnit)
            return default;
        var above = Vector2.Dot(new Vector2(its.M41 - own.M41, its.M42 - own.M42), up) / unit;
        return ((-height / 2 * unit - above) / partUnit, (height / 2 * unit - above) / partUnit);
    }
}
