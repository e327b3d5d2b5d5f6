namespace Zomvara.Engine;

/// <summary>A texture that cameras draw into. Its colours are premultiplied by their alpha.</summary>
public sealed class RenderTexture(int width, int height, int depthBits = 0, bool halfFloat = false) : Texture
{
    private int pixelsWide = Math.Max(1, width);
    private int pixelsHigh = Math.Max(1, height);

    public override int width => pixelsWide;
    public override int height => pixelsHigh;
    public int depthBits { get; } = depthBits;
    public bool halfFloat { get; } = halfFloat;
    public override bool isPremultiplied => true;
    public bool isReleased { get; private set; }

    /// <summary>Changes the number of pixels. The image is lost, so somebody must draw it again.</summary>
    public void Resize(int width, int height)
    {
        if (isReleased || (width, height) == (pixelsWide, pixelsHigh))
            return;
        pixelsWide = Math.Max(1, width);
        pixelsHigh = Math.Max(1, height);
        FreeCopy();
    }

    /// <summary>Frees the memory on the graphics card. The texture can't be used any more.</summary>
    public void Release()
    {
        isReleased = true;
        FreeCopy();
    }
}
