/*
 * Draws the text's outline as eight shifted copies, using one distance for both axes, so the
 * corner copies lie about 1.41 times as far away as the side ones.
 */
namespace Zomvara;

/// <summary>An outline of eight copies: one to each side and each corner.</summary>
public sealed class EightSidedOutline : CopyOutline
{
    private float m_EffectDistance = 1;

    public override int copiesCount => 8;

    public float effectDistance
    {
        get => m_EffectDistance;
        set
        {
            // Clamping comes before the comparison, so setting 700 twice stores 600 once and marks
            // the mesh dirty once.
            value = ClampDistance(value);
            if (value == m_EffectDistance)
                return;
            m_EffectDistance = value;
            MarkDirty();
        }
    }

    public override void ModifyMesh(List<UIVertex> vertices)
    {
        var d = m_EffectDistance;
        AddCopies(vertices, [new(d, 0), new(0, d), new(-d, 0), new(0, -d), new(d, d), new(d, -d), new(-d, d), new(-d, -d)]);
    }
}
