using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// A texture from a file or from code, with rows from the top down and four bytes a pixel (red, green, blue, alpha). It is uploaded at its
/// first draw. In a headless game it never is, and a file isn't even decoded: the size comes from its header.
/// </summary>
public sealed class Texture2D : Texture
{
    private readonly Func<byte[]>? load;
    private byte[]? pixels;

    public Texture2D(int width, int height)
    {
        this.width = width;
        this.height = height;
        pixels = new byte[width * height * 4];
    }

    /// <summary>Makes a texture whose pixels are loaded on first use.</summary>
    public Texture2D(int width, int height, Func<byte[]> load)
    {
        this.width = width;
        this.height = height;
        this.load = load;
    }

    public override int width { get; }
    public override int height { get; }

    /// <summary>Grows when the pixels change, so that the copy on the graphics card is updated.</summary>
    public int version { get; private set; } = 1;

    public byte[] Pixels => pixels ??= Load();

    /// <summary>The pixels for the upload. Unlike <see cref="Pixels"/>, it doesn't keep what it loads from a file.</summary>
    internal byte[] PixelsOnce => pixels ?? Load();

    /// <summary>
    /// Decodes a file on another thread and uploads it, so that the first draw causes no delay. In a headless game it does nothing.
    /// </summary>
    /// <param name="patience">A picture that takes no longer than this is ready in the same frame.</param>
    public IEnumerator<Wait> Prepare(TimeSpan patience = default)
    {
        if (!GraphicsDevice.isRunning)
            yield break;
        if (Gpu is not null)
        {
            // This counts as drawn. Otherwise the copy could be freed before its first use.
            GraphicsDevice.UploadNow(this);
            yield break;
        }
        byte[]? decoded = null;
        var decoding = Task.Run(() =>
        {
            decoded = PixelsOnce;
        });
        if (Task.WaitAny([decoding], patience) < 0)
            yield return Wait.For(decoding);
        if (!decoding.IsCompletedSuccessfully)
            yield break;
        var known = pixels;
        pixels = decoded;
        GraphicsDevice.UploadNow(this);
        pixels = known;
        // Somebody may still hold this routine while the next picture is decoded.
        decoded = null;
    }

    /// <summary>Must be called after a change of <see cref="Pixels"/>.</summary>
    public void Apply() => version++;

    public Color GetPixel(int x, int y)
    {
        var i = (Math.Clamp(y, 0, height - 1) * width + Math.Clamp(x, 0, width - 1)) * 4;
        var p = Pixels;
        return new Color(p[i] / 255f, p[i + 1] / 255f, p[i + 2] / 255f, p[i + 3] / 255f);
    }

    public void SetPixel(int x, int y, Color color)
    {
        if (x < 0 || y < 0 || x >= width || y >= height)
            return;
        BitConverter.TryWriteBytes(Pixels.AsSpan((y * width + x) * 4), color.Packed);
    }

    /// <summary>Loads the pixels. A player's file may have changed or vanished since its header was read.</summary>
    private byte[] Load()
    {
        var reason = "it has another size now";
        try
        {
            var read = load!();
            if (read.Length == width * height * 4)
                return read;
        }
        catch (Exception e)
        {
            reason = e.Message;
        }
        Log.Error($"The picture \"{name}\" cannot be read: {reason}");
        var pink = new byte[width * height * 4];
        MemoryMarshal.Cast<byte, uint>(pink.AsSpan()).Fill(Color.Rgb(0xf45aa5).Packed);
        return pink;
    }
}
