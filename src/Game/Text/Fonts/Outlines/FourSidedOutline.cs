/*
 * Draws the text's outline as four copies, at plus and minus X across and plus and minus Y
 * upwards, so the sign of a distance doesn't change where the copies lie.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>An outline of four copies, one to each side.</summary>
public sealed class FourSidedOutline : CopyOutline
{
    /// <summary>
    /// Compared with a squared length, so changes shorter than 0.00001 are ignored.
    /// </summary>
    private const float SameDistance = 1e-10f;

    private Vector2 m_EffectDistance = new(1, -1);

    public override int copiesCount => 4;

    public Vector2 effectDistance
    {
        get => m_EffectDistance;
        set
        {
            value = new Vector2(ClampDistance(value.X), ClampDistance(value.Y));
            if ((value - m_EffectDistance).LengthSquared() < SameDistance)
                return;
            m_EffectDistance = value;
            MarkDirty();
        }
    }

    public override void ModifyMesh(List<UIVertex> vertices)
    {
        var (x, y) = (m_EffectDistance.X, m_EffectDistance.Y);
        AddCopies(vertices, [new(x, 0), new(0, y), new(-x, 0), new(0, -y)]);
    }
}
