namespace Zomvara.Engine;

/// <summary>A picture that cameras draw into. Its colours are multiplied by their alpha.</summary>
public sealed class RenderTexture(int width, int height, int depthBits = 0, bool halfFloat = false) : Texture
{
    public override int width { get; } = Math.Max(1, width);
    public override int height { get; } = Math.Max(1, height);
    public int depthBits { get; } = depthBits;
    public bool halfFloat { get; } = halfFloat;
    public override bool isPremultiplied => true;
    public bool isReleased { get; private set; }

    /// <summary>Gives the memory on the graphics card back; it may not be drawn again.</summary>
    public void Release()
    {
        isReleased = true;
        Gpu?.Release();
        Gpu = null;
    }
}
