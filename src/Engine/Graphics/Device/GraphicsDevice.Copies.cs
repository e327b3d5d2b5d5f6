using System.Numerics;
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

// Copies of whole textures: through a material, into a rectangle, and back into memory
public static unsafe partial class GraphicsDevice
{
    // The size of the game's picture in units
    public const float UnitsWide = 352;
    public const float UnitsHigh = 198;

    private const float MaxBlurUnits = 30;

    private static readonly Material fourTap = new("FourTap");

    /// <summary>Copies the source over the whole target, stretched to fit, through a material if one is given.</summary>
    public static void Blit(Texture source, RenderTexture target, Material? material = null, Blend? blend = null)
    {
        if (!isRunning || target.isReleased)
            return;
        DrawInto(target);
        Fill(source, material, blend: blend);
    }

    /// <summary>Draws the source into a rectangle of the target. The rectangle is given in units, as if the target had 352 x 198.</summary>
    public static void BlitInto(
        Texture source,
        RenderTexture target,
        Rect units,
        bool flipX = false,
        bool flipY = false,
        Blend? blend = null
    )
    {
        if (!isRunning || target.isReleased)
            return;
        DrawInto(target);
        Fill(source, null, Shares(units), new Vector4(flipX ? 1 : 0, flipY ? 1 : 0, flipX ? 0 : 1, flipY ? 0 : 1), blend);
    }

    /// <summary>Draws a material over a rectangle of the target, given in the same units.</summary>
    internal static void PaintInto(RenderTexture target, Rect units, Material material)
    {
        if (!isRunning || target.isReleased)
            return;
        DrawInto(target);
        Fill(white, material, Shares(units), blend: Blend.Normal);
    }

    /// <summary>A cheap blur: each pixel becomes the mean of four points at this distance in pixels.</summary>
    public static void BlitFourTap(Texture source, RenderTexture target, float pixels)
    {
        fourTap.SetFloat("_Offset", pixels);
        Blit(source, target, fourTap);
    }

    /// <summary>The source at one pixel a unit, blurred. Must be given back to <see cref="ReleaseTemporary"/>.</summary>
    internal static RenderTexture GetSoftened(Texture source, float units)
    {
        var soft = GetUnits(TextureFilter.Bilinear);
        Blit(source, soft);
        // The squares of the steps' radii add up to the square of the whole radius. Growing steps leave no visible pattern.
        var left = MathF.Min(units * units, MaxBlurUnits * MaxBlurUnits);
        for (var step = .5f; left > 0; step += .5f)
        {
            var next = GetUnits(TextureFilter.Bilinear);
            BlitFourTap(soft, next, MathF.Min(step, MathF.Sqrt(left)));
            ReleaseTemporary(soft);
            soft = next;
            left -= step * step;
        }
        soft.filter = TextureFilter.Point;
        return soft;
    }

    /// <summary>Draws an effect into a temporary texture, because drivers finish compiling a shader only at its first use.</summary>
    public static void Try(ImageEffect effect)
    {
        if (!isRunning)
            return;
        var (from, to) = (GetUnits(), GetUnits());
        effect.Draw(from, to);
        ReleaseTemporary(from);
        ReleaseTemporary(to);
    }

    /// <summary>Draws a mesh with a material into a temporary texture, for the same reason.</summary>
    public static void Try(Material material)
    {
        if (!isRunning)
            return;
        var target = GetUnits();
        DrawInto(target);
        program = null;
        var tried = ShaderProgram.Get(gl, material.shader, KindOf(LookUse.None) | ShaderKind.Mesh, material);
        tried.Use();
        tried.Apply(material, bind);
        DrawMesh(new DrawList.Command { mesh = Mesh.square, color = Color.white }, tried);
        ReleaseTemporary(target);
    }

    public static void Clear(RenderTexture target, Color color)
    {
        if (!isRunning || target.isReleased)
            return;
        DrawInto(target);
        Clear(color);
    }

    /// <summary>Reads the pixels back, rows from the top down and with straight colours. Empty without a graphics device.</summary>
    public static byte[] ReadBack(Texture texture)
    {
        if (texture is Texture2D t)
            return (byte[])t.Pixels.Clone();
        if (!isRunning || texture is RenderTexture { isReleased: true })
            return [];
        var pixels = new byte[texture.width * texture.height * 4];
        DrawInto((RenderTexture)texture);
        fixed (byte* p = pixels)
            gl.ReadPixels(0, 0, (uint)texture.width, (uint)texture.height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        PictureRows.ReverseRows(pixels, texture.width, texture.height);
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var a = pixels[i + 3];
            if (a is 0 or 255)
                continue;
            for (var c = i; c < i + 3; c++)
                pixels[c] = (byte)Math.Min(255, (pixels[c] * 255 + a / 2) / a);
        }
        return pixels;
    }

    internal static LateReading NewReading(int bytes) => new(gl, bytes);

    /// <summary>Begins to read a small texture back, with rows from the bottom up.</summary>
    internal static void Read(RenderTexture texture, LateReading reading)
    {
        DrawInto(texture);
        reading.Begin(texture.width, texture.height);
    }

    public static void SavePng(Texture texture, string path)
    {
        var pixels = ReadBack(texture);
        if (pixels.Length > 0)
            SafeFile.Write(path, PictureFile.EncodePng(pixels, texture.width, texture.height));
    }

    private static Vector4 Shares(Rect units) =>
        new(units.xMin / UnitsWide, units.yMin / UnitsHigh, units.xMax / UnitsWide, units.yMax / UnitsHigh);

    private static void Fill(
        Texture source,
        Material? material,
        Vector4? to = null,
        Vector4? from = null,
        Blend? blend = null,
        bool opaque = false
    )
    {
        var kind = ShaderKind.Copy | (material is null && source.isPremultiplied ? ShaderKind.Plain : 0);
        var p = ShaderProgram.Get(gl, material?.shader ?? "Copy", kind, material);
        program = null;
        p.Use();
        p.Apply(material, bind);
        Bind(ShaderProgram.MainUnit, source);
        var (t, f) = (to ?? new Vector4(0, 0, 1, 1), from ?? new Vector4(0, 0, 1, 1));
        gl.Uniform4(p.Target, t.X, t.Y, t.Z, t.W);
        gl.Uniform4(p.Source, f.X, f.Y, f.Z, f.W);
        if (p.Premultiplied >= 0)
            gl.Uniform1(p.Premultiplied, source.isPremultiplied ? 1f : 0f);
        if (p.SourceSize >= 0)
            gl.Uniform2(p.SourceSize, (float)source.width, source.height);
        if (p.Time >= 0)
            gl.Uniform1(p.Time, (float)(Time.time % 3600));
        gl.Disable(EnableCap.StencilTest);
        SetDepth(test: false, write: false);
        SetBlend(blend);
        // With a window's alpha below 1, the desktop could shine through.
        if (opaque)
            gl.ColorMask(red: true, green: true, blue: true, alpha: false);
        buffers.Bind();
        gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
        if (opaque)
            gl.ColorMask(red: true, green: true, blue: true, alpha: true);
    }
}
