using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// How a sprite is drawn beyond its texture and colour. Many sprites can share one look (all parts of a row do); a change shows in the same
/// frame. Sprites with different looks can still share a draw call.
/// </summary>
public sealed class SpriteLook
{
    internal static readonly SpriteLook Plain = new();

    /// <summary>
    /// The tones, dark to light, that replace a sprite's colours as <see cref="black"/> grows. The game can replace the default black.
    /// </summary>
    public static readonly Color[] darkTones = [Color.black, Color.black, Color.black, Color.black];

    /// <summary>A colour over the sprite. Its alpha is the strength.</summary>
    public Color overlay = Color.clear;

    /// <summary>When true, the overlay has lighter and darker shades, so that lines in the sprite stay visible.</summary>
    public bool overlayKeepsLines;

    /// <summary>A colour that is added to the sprite, multiplied by its alpha.</summary>
    public Color additive = Color.clear;

    /// <summary>The colour of the border. With an alpha of 0 there is none.</summary>
    public Color border = Color.clear;

    /// <summary>True for a hard border one unit wide, false for a glow that fades over three units.</summary>
    public bool outline = true;
    public float glowPower = 1;
    public bool hideOutline;

    public float opacity = 1;

    /// <summary>How far the colours are moved towards white, from 0 to 1.</summary>
    public float flash;

    /// <summary>How far the colours are moved towards <see cref="darkTones"/>, from 0 to 1.</summary>
    public float black;
    public float greyscale;
    public Texture? overlayTexture;
    public float overlayTexturePower;

    /// <summary>When true, this sprite ignores the overlay texture of its group.</summary>
    public bool refusesOverlayTexture;
    public Texture? noiseTexture;
    public float noiseTexturePower;

    /// <summary>The colours that replace pure white and pure grey (#808080) in the sprite. Transparent ones replace nothing.</summary>
    public Color lightTone = Color.clear;
    public Color darkTone = Color.clear;

    // The draw list that holds the look now, and the look's index in it
    internal int Stamp;
    internal int Place;

    internal bool HasBorder => border.a > 0 && !hideOutline;
    internal Texture? OverlayToUse => overlayTexturePower > 0 && !refusesOverlayTexture ? overlayTexture : null;
    internal Texture? NoiseToUse => noiseTexturePower > 0 ? noiseTexture : null;

    /// <summary>True if the look depends on the sprite's frame, so that each sprite needs an entry of its own.</summary>
    internal bool NeedsFrame => HasBorder || HasPrint;
    internal bool HasPrint => OverlayToUse is not null || NoiseToUse is not null;

    internal bool IsPlain =>
        overlay.a == 0
        && additive.a == 0
        && opacity == 1
        && flash == 0
        && black == 0
        && greyscale == 0
        && lightTone.a == 0
        && darkTone.a == 0
        && !NeedsFrame;

    /// <summary>The kinds of borders, numbered as Look.glsl knows them.</summary>
    private enum BorderKind
    {
        None,
        Outline,
        Glow,
        OwnSheet,
    }

    private BorderKind BorderIn(in LookFrame at)
    {
        if (!HasBorder || at.unit == default)
            return BorderKind.None;
        if (at.ownBorder)
            return BorderKind.OwnSheet;
        return outline ? BorderKind.Outline : BorderKind.Glow;
    }

    internal void Write(Span<Vector4> to, in LookFrame at)
    {
        to[0] = (overlayKeepsLines ? overlay.WithAlpha(-overlay.a) : overlay).Vector;
        to[1] = additive.Vector;
        to[2] = border.Vector;
        to[3] = new Vector4(opacity, flash, black, greyscale);
        to[4] = new Vector4(
            OverlayToUse is null ? 0 : overlayTexturePower,
            NoiseToUse is null ? 0 : noiseTexturePower,
            outline ? 1 : glowPower,
            (float)BorderIn(at)
        );
        to[5] = lightTone.Vector;
        to[6] = darkTone.Vector;
        to[7] = at.bounds;
        to[8] = at.frame;
        to[9] = new Vector4(at.unit, at.repeats ? 1 : 0, 0);
    }
}
