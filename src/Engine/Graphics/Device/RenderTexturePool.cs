namespace Zomvara.Engine;

/// <summary>Keeps temporary render textures for reuse, because effects need several of them in each frame.</summary>
internal sealed class RenderTexturePool
{
    /// <summary>How many frames an unused texture is kept.</summary>
    private const int MaxUnusedFrames = 120;

    private readonly List<(RenderTexture texture, int lastUse)> unused = [];
    private int frames;

    /// <summary>Takes a texture out of the pool, with random content, or makes a new one.</summary>
    public RenderTexture Take(int width, int height, bool halfFloat, TextureFilter filter)
    {
        for (var i = unused.Count - 1; i >= 0; i--)
        {
            var t = unused[i].texture;
            if (t.width != width || t.height != height || t.halfFloat != halfFloat)
                continue;
            unused.RemoveAt(i);
            t.filter = filter;
            return t;
        }
        return new RenderTexture(width, height, 0, halfFloat) { name = "Temporary", filter = filter };
    }

    public void GiveBack(RenderTexture texture)
    {
        if (!texture.isReleased)
            unused.Add((texture, frames));
    }

    /// <summary>Must be called once a frame. It frees a texture that was not used for long.</summary>
    public void BeginFrame()
    {
        frames++;
        if (unused.Count == 0 || frames - unused[0].lastUse <= MaxUnusedFrames)
            return;
        unused[0].texture.Release();
        unused.RemoveAt(0);
    }

    public void Clear()
    {
        foreach (var (texture, _) in unused)
            texture.Release();
        unused.Clear();
    }
}
