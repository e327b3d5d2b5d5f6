using System.Numerics;

namespace Zomvara;

/// <summary>A flat shape that says which points of the world lie inside. It moves, turns and grows with its object.</summary>
public abstract class MaskShape : Component
{
    public bool Contains(Vector3 point)
    {
        var scale = transform.lossyScale;
        // Nothing lies inside a shape without a size, and its points couldn't be calculated.
        if (scale.X == 0 || scale.Y == 0)
            return false;
        var local = transform.InverseTransformPoint(point with { Z = transform.position.Z });
        return Covers(new Vector2(local.X, local.Y));
    }

    protected abstract bool Covers(Vector2 local);
}
