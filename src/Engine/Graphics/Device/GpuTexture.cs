namespace Zomvara.Engine;

/// <summary>
/// A texture on the graphics card. It belongs to one run of the device, and is deleted after its texture object was collected. That happens
/// at the start of the next frame, because only the drawing thread may delete it.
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

    /// <summary>No pixel is transparent.</summary>
    public bool IsSolid { get; set; }

    /// <summary>How often memory had been freed when the texture was last drawn.</summary>
    public int LastDrawn { get; set; }

    /// <summary>The framebuffer of a render texture.</summary>
    public uint Framebuffer { get; set; }

    /// <summary>The depth and stencil buffer, made when masks, shapes or depth tests first need it.</summary>
    public GpuDepth? Depth { get; set; }

    /// <summary>The buffer that is attached to the framebuffer now.</summary>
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
