using Xunit;

namespace Zomvara.Game.Tests.Content;

/// <summary>Lays frames of the built sheets on one picture, pixel by pixel, as a camera at the size of the logical picture would.</summary>
internal sealed class Print(int width, int height, uint ground = 0)
{
    private static readonly Dictionary<string, (uint[] Pixels, int Width, SheetFile File)> sheets = [];

    public int Width => width;
    public int Height => height;
    public uint[] Pixels { get; } = [.. Enumerable.Repeat(ground, width * height)];

    /// <summary>The row's light tone and shade, which take the place of white and grey.</summary>
    public (uint Light, uint Shade) Tones { get; set; } = (0xFFFFFFFF, 0xFF808080);

    public static SheetFile Sheet(string path) => Load(path).File;

    /// <summary>A frame with its anchor at x, y.</summary>
    public void Put(string path, string frame, int x, int y)
    {
        var (pixels, wide, file) = Load(path);
        var f = file.Frames.Find(f => f.Name == frame);
        Assert.True(f.Name == frame, $"{path} has no frame {frame}");
        for (var j = 0; j < f.Height; j++)
        for (var i = 0; i < f.Width; i++)
            Set(x - (int)f.AnchorX + i, y - (int)f.AnchorY + j, pixels[(f.Y + j) * wide + f.X + i]);
    }

    /// <summary>A piece whose columns are all alike, over so many pixels.</summary>
    public void Stretch(string path, string frame, int x, int y, int across)
    {
        var (pixels, wide, file) = Load(path);
        var f = file.Frames.Find(f => f.Name == frame);
        for (var j = 0; j < f.Height; j++)
        for (var i = 0; i < across; i++)
            Set(x + i, y - (int)f.AnchorY + j, pixels[(f.Y + j) * wide + f.X]);
    }

    public void Tile(string path, int x, int y, int across)
    {
        var (pixels, wide, file) = Load(path);
        var f = file.Frames[0];
        for (var j = 0; j < f.Height; j++)
        for (var i = 0; i < across; i++)
            Set(x + i, y - (int)f.AnchorY + j, pixels[(f.Y + j) * wide + f.X + i % f.Width]);
    }

    /// <summary>Part of a picture that has no list of frames.</summary>
    public void PutPart(string path, int fromX, int fromY, int w, int h, int x, int y)
    {
        var (pixels, wide, _) = Load(path);
        for (var j = 0; j < h; j++)
        for (var i = 0; i < w; i++)
            Set(x + i, y + j, pixels[(fromY + j) * wide + fromX + i]);
    }

    /// <summary>Compares with the copy beside the tests. What was printed is left for looking at when they differ.</summary>
    public void ShouldEqual(string sample)
    {
        var wanted = PictureFile.ReadPixels(
            Path.Combine(AppContext.BaseDirectory, "Content", "Samples", sample),
            out var wide,
            out var high
        );
        var different =
            (wide, high) == (width, height)
                ? Enumerable
                    .Range(0, Pixels.Length)
                    .Where(i =>
                        (Pixels[i] >> 24 | BitConverter.ToUInt32(wanted, i * 4) >> 24) != 0
                        && Pixels[i] != BitConverter.ToUInt32(wanted, i * 4)
                    )
                    .ToArray()
                : [0];
        if (different.Length == 0)
            return;
        var mine = Path.Combine(Path.GetTempPath(), "printed-" + sample);
        File.WriteAllBytes(mine, PictureFile.EncodePng([.. Pixels.SelectMany(BitConverter.GetBytes)], width, height));
        Assert.Fail(
            $"{different.Length} pixels differ from {sample}, the first at {different[0] % width}, {different[0] / width}; see {mine}"
        );
    }

    private void Set(int x, int y, uint color)
    {
        if (color >> 24 == 0 || (uint)x >= (uint)width || (uint)y >= (uint)height)
            return;
        Pixels[y * width + x] = color switch
        {
            0xFFFFFFFF => Tones.Light,
            0xFF808080 => Tones.Shade,
            _ => color,
        };
    }

    private static (uint[] Pixels, int Width, SheetFile File) Load(string path)
    {
        if (sheets.TryGetValue(path, out var sheet))
            return sheet;
        var list = Path.Combine(BuiltContent.Folder, path + SheetFile.Extension);
        var file = File.Exists(list) ? SheetFile.Parse(File.ReadAllText(list)) : new SheetFile();
        var picture = file.Picture.Length > 0 ? file.Picture : path;
        var bytes = PictureFile.ReadPixels(Path.Combine(BuiltContent.Folder, picture + ".png"), out var wide, out _);
        var pixels = new uint[bytes.Length / 4];
        Buffer.BlockCopy(bytes, 0, pixels, 0, bytes.Length);
        return sheets[path] = (pixels, wide, file);
    }
}
