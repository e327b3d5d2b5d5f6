using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

// Textures on the graphics card: uploads, render targets, and a pool of temporary ones
public static unsafe partial class GraphicsDevice
{
    private const int Units = 16;

    /// <summary>A large picture is uploaded in parts, because each is copied first.</summary>
    private const int UploadBytes = 2 << 20;

    /// <summary>The texture unit for uploads, so that they don't change what is bound for a draw call.</summary>
    private const int UploadUnit = Units - 1;

    private static readonly ConcurrentQueue<GpuTexture> forgotten = new();
    private static readonly ConcurrentQueue<GpuMesh> forgottenMeshes = new();
    private static readonly RenderTexturePool pool = new();
    private static readonly uint[] bound = new uint[Units];
    private static uint drawnInto;
    private static Texture2D white = null!;
    private static int maxTextureSize;
    private static int timesFreed;

    /// <summary>Takes a render texture from the pool, with random content. Must be given back to <see cref="ReleaseTemporary"/>.</summary>
    public static RenderTexture GetTemporary(int width, int height, bool halfFloat = false, TextureFilter filter = TextureFilter.Point) =>
        pool.Take(width, height, halfFloat, filter);

    /// <summary>Takes a temporary texture with one pixel for each unit of the game's picture.</summary>
    internal static RenderTexture GetUnits(TextureFilter filter = TextureFilter.Point) =>
        GetTemporary((int)UnitsWide, (int)UnitsHigh, filter: filter);

    public static void ReleaseTemporary(RenderTexture texture) => pool.GiveBack(texture);

    /// <summary>Marks a texture for deletion. Finalizers call this, on any thread.</summary>
    internal static void Forget(GpuTexture texture) => forgotten.Enqueue(texture);

    internal static void Forget(GpuMesh mesh) => forgottenMeshes.Enqueue(mesh);

    internal static void UploadNow(Texture2D texture) => Upload(texture);

    /// <summary>
    /// Frees the copies of content pictures that haven't been drawn since the call before the last one. When one of them is drawn again, its
    /// file is read again.
    /// </summary>
    public static void FreeUnseen()
    {
        if (!isRunning)
            return;
        foreach (var texture in Resources.LoadedTextures)
            if (texture.Gpu is { } gpu && gpu.LastDrawn < timesFreed - 1)
                texture.FreeCopy();
        timesFreed++;
        DeleteForgotten();
        SoftwareDrawing.ReturnMemory();
    }

    private static void StartTextures()
    {
        white = new Texture2D(1, 1) { name = "White" };
        white.Pixels.AsSpan().Fill(255);
        Array.Clear(bound);
        maxTextureSize = gl.GetInteger(GetPName.MaxTextureSize);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
    }

    private static void StopTextures()
    {
        pool.Clear();
        screen?.Release();
        DeleteForgotten();
    }

    private static void DeleteForgotten()
    {
        while (forgottenMeshes.TryDequeue(out var mesh))
            if (mesh.Run == run)
                mesh.Delete(gl);
        while (forgotten.TryDequeue(out var t))
        {
            // Textures of an earlier run were deleted with its OpenGL context.
            if (t.Run != run)
                continue;
            for (var i = 0; i < Units; i++)
                if (bound[i] == t.Id)
                    bound[i] = 0;
            gl.DeleteTexture(t.Id);
            if (t.Framebuffer != 0)
                gl.DeleteFramebuffer(t.Framebuffer);
            if (t.Depth is { } depth)
                gl.DeleteRenderbuffer(depth.Id);
        }
    }

    private static void Bind(int unit, Texture? texture)
    {
        var t = texture ?? white;
        var gpu = t is RenderTexture r ? Target(r) : Upload((Texture2D)t);
        BindName(unit, gpu.Id);
        if (gpu.Filter == t.filter && gpu.Wrap == t.wrap)
            return;
        gpu.Filter = t.filter;
        gpu.Wrap = t.wrap;
        BindForChange(gpu);
        SetFilter(t.filter);
        SetWrap(t.wrap);
    }

    private static void BindForChange(GpuTexture gpu)
    {
        BindName(UploadUnit, gpu.Id);
        gl.ActiveTexture(TextureUnit.Texture0 + UploadUnit);
    }

    private static void BindName(int unit, uint id)
    {
        if (bound[unit] == id)
            return;
        bound[unit] = id;
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, id);
    }

    private static GpuTexture NewTexture(Texture t)
    {
        var gpu = new GpuTexture(gl.GenTexture(), run) { Filter = t.filter, Wrap = t.wrap };
        t.Gpu = gpu;
        BindForChange(gpu);
        SetFilter(t.filter);
        SetWrap(t.wrap);
        return gpu;
    }

    private static GpuTexture Upload(Texture2D t)
    {
        var known = t.Gpu is { } g && g.Run == run ? g : null;
        var smooth = t.filter == TextureFilter.Bilinear;
        var gpu = known ?? NewTexture(t);
        gpu.LastDrawn = timesFreed;
        if (gpu.Version == t.version && (gpu.Smoothed || !smooth))
            return gpu;
        BindForChange(gpu);
        var drawn = t.width <= maxTextureSize && t.height <= maxTextureSize ? t : TooLarge(t);
        var (width, height) = ((uint)drawn.width, (uint)drawn.height);
        var pixels = drawn.PixelsOnce;
        gpu.IsSolid = PictureRows.AreSolid(pixels);
        if (known is null)
            gl.TexImage2D(
                TextureTarget.Texture2D,
                0,
                InternalFormat.Rgba,
                width,
                height,
                0,
                PixelFormat.Bgra,
                PixelType.UnsignedByte,
                null
            );
        var mostRows = Math.Clamp(UploadBytes / 4 / drawn.width, 1, drawn.height);
        var buffer = new byte[(mostRows + 2) * drawn.width * 4];
        for (var top = 0; top < drawn.height; top += mostRows)
        {
            var count = Math.Min(mostRows, drawn.height - top);
            var bottom = drawn.height - top - count;
            fixed (byte* p = PictureRows.ForUpload(pixels, drawn.width, top, count, smooth, buffer))
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, bottom, width, (uint)count, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        }
        gpu.Version = t.version;
        gpu.Smoothed = smooth;
        return gpu;
    }

    private static Texture2D TooLarge(Texture2D t)
    {
        Log.Error($"The picture \"{t.name}\" is {t.width} x {t.height} pixels; this computer draws at most {maxTextureSize}");
        return PictureFile.StandIn(t.name);
    }

    private static GpuTexture Target(RenderTexture t)
    {
        if (t.isReleased)
            return Upload(white);
        if (t.Gpu is { } old && old.Run == run)
            return old;
        var gpu = NewTexture(t);
        // With blue first, as screens have it, Mesa without a graphics card draws unrotated sprites twice as fast.
        gl.TexImage2D(
            TextureTarget.Texture2D,
            0,
            t.halfFloat ? InternalFormat.Rgba16f : InternalFormat.Rgba,
            (uint)t.width,
            (uint)t.height,
            0,
            t.halfFloat ? PixelFormat.Rgba : PixelFormat.Bgra,
            t.halfFloat ? PixelType.HalfFloat : PixelType.UnsignedByte,
            null
        );
        gpu.Framebuffer = gl.GenFramebuffer();
        var before = gl.GetInteger(GetPName.DrawFramebufferBinding);
        BindTarget(gpu.Framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, gpu.Id, 0);
        ClearWhole(Color.clear);
        BindTarget((uint)before);
        return gpu;
    }

    /// <summary>
    /// Makes this the target of all following draw calls. The depth buffer is attached only when needed, because drawing is faster without
    /// it.
    /// </summary>
    private static void DrawInto(RenderTexture t, bool withDepth = false)
    {
        var gpu = Target(t);
        BindTarget(gpu.Framebuffer);
        gl.Viewport(0, 0, (uint)t.width, (uint)t.height);
        ClipTo(t);
        var depth = withDepth ? gpu.Depth ??= NewDepth(t) : null;
        if (gpu.AttachedDepth == depth)
            return;
        gpu.AttachedDepth = depth;
        gl.FramebufferRenderbuffer(
            FramebufferTarget.Framebuffer,
            FramebufferAttachment.DepthStencilAttachment,
            RenderbufferTarget.Renderbuffer,
            depth?.Id ?? 0
        );
    }

    private static void BindTarget(uint framebuffer)
    {
        if (framebuffer != drawnInto)
            SoftwareDrawing.KeepFence(gl);
        drawnInto = framebuffer;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
    }

    private static GpuDepth NewDepth(RenderTexture t)
    {
        var depth = new GpuDepth(gl.GenRenderbuffer());
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth.Id);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)t.width, (uint)t.height);
        return depth;
    }

    /// <summary>
    /// Clears more than the part to draw. Without a graphics card, that is faster: Mesa draws a rectangle to clear a part, and then everything on
    /// it takes longer, too.
    /// </summary>
    private static void ClearWhole(Color c)
    {
        var wasClipping = isClipping;
        EnableClipping(on: false);
        Clear(c);
        EnableClipping(wasClipping);
    }

    private static void Clear(Color c)
    {
        gl.ClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    private static void SetFilter(TextureFilter filter)
    {
        var f = (int)(filter == TextureFilter.Point ? GLEnum.Nearest : GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, f);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, f);
    }

    private static void SetWrap(TextureWrap wrap)
    {
        var w = (int)(wrap == TextureWrap.Clamp ? GLEnum.ClampToEdge : GLEnum.Repeat);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, w);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, w);
    }
}
