namespace Zomvara.Engine;

public enum TextureFilter
{
    Point,
    Bilinear,
}

public enum TextureWrap
{
    Clamp,
    Repeat,
}

/// <summary>Base of all textures that a shader can read.</summary>
public abstract class Texture
{
    public string name { get; set; } = "";
    public abstract int width { get; }
    public abstract int height { get; }
    public TextureFilter filter { get; set; } = TextureFilter.Point;
    public TextureWrap wrap { get; set; } = TextureWrap.Clamp;

    /// <summary>Render textures hold colours multiplied by their alpha; loaded pictures don't.</summary>
    public virtual bool isPremultiplied => false;

    /// <summary>The copy on the graphics card, which exists once the texture was drawn.</summary>
    internal GpuTexture? Gpu;

    /// <summary>
    /// Frees the copy on the graphics card at once, and not when somebody collects this object. The next draw makes another one; the image of a
    /// render texture is lost.
    /// </summary>
    public void FreeCopy()
    {
        Gpu?.Release();
        Gpu = null;
    }
}
