using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// How a sprite is printed beyond its picture and colour. Many sprites may share one record (all parts of a row do): a change shows in
/// the same frame. The record travels as instance data, so it never splits a draw call.
/// </summary>
public sealed class SpriteLook
{
    internal static readonly SpriteLook Plain = new();

    /// <summary>The tones, dark to light, that a picture is printed in as <see cref="black"/> rises; all black unless the game says otherwise.</summary>
    public static readonly Color[] darkTones = [Color.black, Color.black, Color.black, Color.black];

    /// <summary>Laid over the picture; its alpha is the strength.</summary>
    public Color overlay = Color.clear;

    /// <summary>The overlay prints the picture in shades of its colour: lines within it stay to be seen.</summary>
    public bool overlayKeepsLines;

    /// <summary>Added to the picture, times its alpha.</summary>
    public Color additive = Color.clear;

    /// <summary>Colour of the border around the shape; none when its alpha is 0.</summary>
    public Color border = Color.clear;

    /// <summary>A hard border one unit wide, or a glow that falls off over three.</summary>
    public bool outline = true;
    public float glowPower = 1;
    public bool hideOutline;

    public float opacity = 1;

    /// <summary>Towards white, 0 to 1.</summary>
    public float flash;

    /// <summary>Towards the dark tones, 0 to 1.</summary>
    public float black;

    public float greyscale;

    public Texture? overlayTexture;
    public float overlayTexturePower;

    /// <summary>The texture over a group of pictures spares this one.</summary>
    public bool refusesOverlayTexture;
    public Texture? noiseTexture;
    public float noiseTexturePower;

    /// <summary>What pure white and pure half grey (#808080) in the picture are printed in; clear leaves them as they are.</summary>
    public Color lightTone = Color.clear;
    public Color darkTone = Color.clear;

    // Where this frame's list keeps the record.

    // Where this frame's list keeps the record.
    internal int Stamp;

    // Where this frame's list keeps the record.
    internal int Place;

    internal bool HasBorder => border.a > 0 && !hideOutline;
    internal Texture? OverlayToUse => overlayTexturePower > 0 && !refusesOverlayTexture ? overlayTexture : null;
    internal Texture? NoiseToUse => noiseTexturePower > 0 ? noiseTexture : null;

    /// <summary>Each picture needs a record of its own, for these lie on its frame.</summary>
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
            !HasBorder || at.unit == default ? 0
                : at.ownBorder ? 3
                : outline ? 1
                : 2
        );
        to[5] = lightTone.Vector;
        to[6] = darkTone.Vector;
        to[7] = at.bounds;
        to[8] = at.frame;
        to[9] = new Vector4(at.unit, at.repeats ? 1 : 0, at.borderAlone ? 1 : 0);
    }
}
