namespace Zomvara.Engine;

/// <summary>
/// A texture on the graphics card. It belongs to one run of the device, and goes when nobody holds the picture any more: the names are
/// given back at the start of the next frame, for only the drawing thread may do that.
/// </summary>
internal sealed class GpuTexture(uint id, int run)
{
    private bool released;

    public uint Id { get; set; } = id;
    public int Run { get; } = run;
    public int Version { get; set; }
    public bool Smoothed { get; set; }
    public TextureFilter Filter { get; set; }
    public TextureWrap Wrap { get; set; }

    /// <summary>Only of pictures that are drawn into.</summary>
    public uint Framebuffer { get; set; }

    /// <summary>Made for the first who uses masks, shapes or depth.</summary>
    public GpuDepth? Depth { get; set; }

    /// <summary>What the framebuffer draws with now.</summary>
    public GpuDepth? AttachedDepth { get; set; }

    ~GpuTexture() => GiveBack();

    public void Release()
    {
        GiveBack();
        GC.SuppressFinalize(this);
    }

    private void GiveBack()
    {
        if (released)
            return;
        released = true;
        GraphicsDevice.Forget(this);
    }
}
