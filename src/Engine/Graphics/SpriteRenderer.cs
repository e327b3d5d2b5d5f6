using System.Numerics;

namespace Zomvara.Engine;

public enum SpriteMode
{
    Simple,

    /// <summary>Repeated over <see cref="SpriteRenderer.size"/>.</summary>
    Tiled,

    /// <summary>Stretched to <see cref="SpriteRenderer.size"/>, the borders kept.</summary>
    Sliced,
}

public enum MaskInteraction { None, VisibleInside, VisibleOutside }

/// <summary>Draws a sprite at the object's place.</summary>
public class SpriteRenderer : Renderer
{
    public Sprite? sprite { get; set; }
    public Color color { get; set; } = Color.white;
    public bool flipX { get; set; }
    public bool flipY { get; set; }
    public SpriteMode mode { get; set; }

    /// <summary>In units, for the tiled and the sliced mode.</summary>
    public Vector2 size { get; set; }

    /// <summary>Shared with whoever looks the same; none is the plain picture.</summary>
    public SpriteLook? look { get; set; }

    public Blend blend { get; set; } = Blend.Normal;
    public MaskInteraction maskInteraction { get; set; }

    /// <summary>Moves the picture within its frame, for tiled ones that scroll (in units).</summary>
    public Vector2 textureOffset { get; set; }

    public Tween TweenColor(Color to, float seconds, TweenOptions o = default) => Tween.To(() => color, v => color = v, to, seconds, o.On(this));

    public Tween TweenAlpha(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color.a, v => color = color.WithAlpha(v), to, seconds, o.On(this));
}
