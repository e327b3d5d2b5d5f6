using System.Numerics;

namespace Zomvara;

/// <summary>What the outlines made of copies share: copies beneath the text, moved a little and in one colour.</summary>
public abstract class CopyOutline : MeshEffect
{
    public const float kMaxEffectDistance = 600;

    private Color m_EffectColor = new(0, 0, 0, .5f);
    private bool m_UseGraphicAlpha = true;

    public abstract int copiesCount { get; }

    public Color effectColor
    {
        get => m_EffectColor;
        set
        {
            m_EffectColor = value;
            MarkDirty();
        }
    }

    /// <summary>Copies fade with the text.</summary>
    public bool useGraphicAlpha
    {
        get => m_UseGraphicAlpha;
        set
        {
            m_UseGraphicAlpha = value;
            MarkDirty();
        }
    }

    protected void AddCopies(List<UIVertex> vertices, ReadOnlySpan<Vector2> offsets) =>
        Shadow.AddCopies(vertices, offsets, m_EffectColor, m_UseGraphicAlpha);

    protected static float Held(float distance) => Math.Clamp(distance, -kMaxEffectDistance, kMaxEffectDistance);
}
