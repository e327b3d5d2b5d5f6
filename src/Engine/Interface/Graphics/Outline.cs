using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Draws four copies of the graphic beneath it, one shifted towards each corner.</summary>
public sealed class Outline : Shadow
{
    public override void ModifyMesh(List<UIVertex> vertices)
    {
        var (x, y) = (effectDistance.X, effectDistance.Y);
        AddCopies(vertices, [new Vector2(x, y), new Vector2(x, -y), new Vector2(-x, y), new Vector2(-x, -y)], effectColor);
    }
}
