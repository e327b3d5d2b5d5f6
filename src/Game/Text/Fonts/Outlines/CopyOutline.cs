using System.Numerics;

namespace Zomvara;

/// <summary>Base of outlines that draw shifted copies beneath the text, in one colour.</summary>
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

    /// <summary>When true, the outline fades with the text.</summary>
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

    protected static float ClampDistance(float distance) => Math.Clamp(distance, -kMaxEffectDistance, kMaxEffectDistance);
}
