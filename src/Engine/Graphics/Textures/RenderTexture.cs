namespace Zomvara.Engine;

/// <summary>A texture that cameras draw into. Its colours are premultiplied by their alpha.</summary>
public sealed class RenderTexture(int width, int height, int depthBits = 0, bool halfFloat = false) : Texture
{
    public override int width { get; } = Math.Max(1, width);
    public override int height { get; } = Math.Max(1, height);
    public int depthBits { get; } = depthBits;
    public bool halfFloat { get; } = halfFloat;
    public override bool isPremultiplied => true;
    public bool isReleased { get; private set; }

    /// <summary>Frees the memory on the graphics card. The texture can't be used any more.</summary>
    public void Release()
    {
        isReleased = true;
        Gpu?.Release();
        Gpu = null;
    }
}
