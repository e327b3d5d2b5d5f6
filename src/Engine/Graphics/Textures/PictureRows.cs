using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>Converts pixels for the graphics card, where the lowest row comes first.</summary>
internal static class PictureRows
{
    private static readonly (int x, int y)[] around = [(0, -1), (-1, 0), (1, 0), (0, 1), (-1, -1), (1, -1), (-1, 1), (1, 1)];

    /// <summary>
    /// Copies some rows in reversed order. If the texture will be smoothed, transparent pixels also get the colour of a neighbour: smoothing
    /// mixes colours whatever their alpha, and black pixels would give a dark edge.
    /// </summary>
    /// <param name="top">The first of the rows, from the top of the picture.</param>
    /// <param name="buffer">Has room for two more rows.</param>
    public static ReadOnlySpan<byte> ForUpload(ReadOnlySpan<byte> pixels, int width, int top, int count, bool smooth, Span<byte> buffer)
    {
        var row = width * 4;
        // Neighbours are also in the rows above and below.
        var (first, end) = smooth ? (Math.Max(top - 1, 0), Math.Min(top + count + 1, pixels.Length / row)) : (top, top + count);
        for (var y = first; y < end; y++)
            pixels.Slice(y * row, row).CopyTo(buffer[((end - 1 - y) * row)..]);
        if (smooth)
            SpreadColour(MemoryMarshal.Cast<byte, uint>(buffer), width, end - first);
        return buffer.Slice((end - top - count) * row, count * row);
    }

    /// <summary>True if no pixel is transparent.</summary>
    public static bool AreSolid(ReadOnlySpan<byte> pixels) => !MemoryMarshal.Cast<byte, uint>(pixels).ContainsAnyInRange(0u, 0xfeffffffu);

    public static void ReverseRows(Span<byte> pixels, int width, int height)
    {
        var row = new byte[width * 4];
        for (var y = 0; y < height / 2; y++)
        {
            var a = pixels.Slice(y * width * 4, width * 4);
            var b = pixels.Slice((height - 1 - y) * width * 4, width * 4);
            a.CopyTo(row);
            b.CopyTo(a);
            row.CopyTo(b);
        }
    }

    private static void SpreadColour(Span<uint> p, int width, int height)
    {
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                if (p[y * width + x] >> 24 != 0)
                    continue;
                p[y * width + x] = 0;
                foreach (var (dx, dy) in around)
                {
                    var (nx, ny) = (x + dx, y + dy);
                    if (nx < 0 || ny < 0 || nx >= width || ny >= height || p[ny * width + nx] >> 24 == 0)
                        continue;
                    p[y * width + x] = p[ny * width + nx] & 0xffffff;
                    break;
                }
            }
        }
    }
}
