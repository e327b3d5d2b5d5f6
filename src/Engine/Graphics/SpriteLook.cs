namespace Zomvara.Engine;

/// <summary>
/// How a sprite is printed beyond its picture and colour. Many sprites may share one record (all parts of a row do): a change shows in
/// the same frame. The record travels as instance data, so it never splits a draw call.
/// </summary>
public sealed class SpriteLook
{
    /// <summary>Laid over the picture; its alpha is the strength.</summary>
    public Color overlay = Color.clear;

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

    /// <summary>Towards black, 0 to 1.</summary>
    public float black;

    public float greyscale;

    public Texture? overlayTexture;
    public float overlayTexturePower;
    public Texture? noiseTexture;
    public float noiseTexturePower;
}
