using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Makes the further sheets of a character from the alpha of its main sheet: outline, glows and ice. All images have one byte a pixel, from
/// the top row down. The results are the alpha of white sheets.
/// </summary>
public static class SheetEffects
{
    private const int Shards = 14;

    // Frames of these sizes can break into shards. Smaller ones have no space for them, larger ones too many pixels.
    private const int MinBreakingSize = 14;
    private const int MaxBreakingSize = 128;

    /// <summary>An outline around all opaque pixels. Its width is measured in horizontal and vertical steps.</summary>
    public static byte[] Outline(ReadOnlySpan<byte> alpha, int width, int height, int stroke)
    {
        var ring = new byte[alpha.Length];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            if (IsClear(alpha[y * width + x]) && SolidWithin(alpha, x, y))
                ring[y * width + x] = 255;
        return ring;

        bool SolidWithin(ReadOnlySpan<byte> alpha, int x, int y)
        {
            for (var j = Math.Max(0, y - stroke); j <= Math.Min(height - 1, y + stroke); j++)
            {
                var reach = stroke - Math.Abs(j - y);
                for (var i = Math.Max(0, x - reach); i <= Math.Min(width - 1, x + reach); i++)
                    if (alpha[j * width + i] > 127)
                        return true;
            }
            return false;
        }
    }

    /// <summary>A Gaussian blur of the alpha, twice as bright.</summary>
    public static byte[] Glow(ReadOnlySpan<byte> alpha, int width, int height, float radius)
    {
        var reach = (int)MathF.Ceiling(radius * 2.57f);
        var weights = new float[reach * 2 + 1];
        for (var i = -reach; i <= reach; i++)
            weights[i + reach] = radius > 0 ? MathF.Exp(-(i * i) / (2 * radius * radius)) : 1;
        var sum = weights.Sum();

        // The blur runs in two passes: first along the rows, then along the columns.
        var rows = new float[alpha.Length];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        for (var i = -reach; i <= reach; i++)
            rows[y * width + x] += weights[i + reach] * alpha[y * width + Math.Clamp(x + i, 0, width - 1)];
        var glow = new byte[alpha.Length];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            var light = 0f;
            for (var i = -reach; i <= reach; i++)
                light += weights[i + reach] * rows[Math.Clamp(y + i, 0, height - 1) * width + x];
            glow[y * width + x] = (byte)Math.Min(255, MathF.Round(2 * light / (sum * sum)));
        }
        return glow;
    }

    /// <summary>A glow that fades with the distance from the opaque pixels, which are white.</summary>
    public static byte[] SoftGlow(ReadOnlySpan<byte> alpha, int width, int height, int radius)
    {
        var glow = new byte[alpha.Length];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            if (!IsClear(alpha[y * width + x]))
            {
                glow[y * width + x] = 255;
                continue;
            }
            var nearest = radius + 0.001f;
            for (var j = Math.Max(0, y - radius); j <= Math.Min(height - 1, y + radius); j++)
            for (var i = Math.Max(0, x - radius); i <= Math.Min(width - 1, x + radius); i++)
                if (alpha[j * width + i] > 127)
                    nearest = MathF.Min(nearest, MathF.Sqrt((i - x) * (i - x) + (j - y) * (j - y)));
            var near = radius > 0 ? Math.Clamp(1 - nearest / radius, 0, 1) : 0;
            glow[y * width + x] = (byte)MathF.Round(255 * MathF.Pow(MathF.Max(0, MathF.Cos((near - 1) * MathF.PI / 2)), 3.5f));
        }
        return glow;
    }

    /// <summary>
    /// A jagged block of ice that fits around every frame. For frames of usual size, the 14 shards that it breaks into follow.
    /// </summary>
    public static (byte[] Alpha, int Width, int Height) Ice(
        ReadOnlySpan<byte> alpha,
        int width,
        int height,
        int frameWidth,
        int frameHeight,
        Random random
    )
    {
        // In this method, y grows from the lower edge up.
        var (left, right, low, high) = SolidBox(alpha, width, height, frameWidth, frameHeight);
        var halfWidth = (right - left + (right - left & 1) + 4) / 2;
        var halfHeight = (high - low + (high - low & 1) + 4) / 2;
        var block = JaggedBlock(halfWidth, halfHeight, random);
        for (var i = 0; i < block.Count; i++)
            block[i] += new Vector2(left - 2 + halfWidth, low - 2 + halfHeight);
        var size = FitSquare(block, frameWidth, frameHeight);

        var larger = Math.Max(frameWidth, frameHeight);
        var breaks = larger is >= MinBreakingSize and <= MaxBreakingSize;
        var centres = breaks ? ShardCentres(block, size, random) : [];
        var wide = size * (1 + centres.Length);
        var ice = new byte[wide * size];
        for (var y = 0; y < size; y++)
        for (var x = 0; x < size; x++)
        {
            if (!Inside(block, new Vector2(x, y)))
                continue;
            var at = (size - 1 - y) * wide + x;
            ice[at] = 255;
            if (breaks)
                ice[at + size * (1 + Nearest(centres, new Vector2(x, y)))] = 255;
        }
        return (ice, wide, size);
    }

    /// <summary>True if a polygon contains a point. Each edge between the point and the outside changes the answer.</summary>
    public static bool Inside(IReadOnlyList<Vector2> polygon, Vector2 point)
    {
        var inside = false;
        for (int i = 0, j = polygon.Count - 1; i < polygon.Count; j = i++)
        {
            var (a, b) = (polygon[i], polygon[j]);
            if (point.Y > a.Y != point.Y > b.Y && point.X > a.X + (point.Y - a.Y) / (b.Y - a.Y) * (b.X - a.X))
                inside = !inside;
        }
        return inside;
    }

    private static bool IsClear(byte alpha) => alpha < 3; // 0.01 of 255

    private static (int Left, int Right, int Low, int High) SolidBox(
        ReadOnlySpan<byte> alpha,
        int width,
        int height,
        int frameWidth,
        int frameHeight
    )
    {
        var (left, right, low, high) = (frameWidth, 0, frameHeight, 0);
        var columns = width / frameWidth * frameWidth;
        for (var y = 0; y < height; y++)
        for (var x = 0; x < columns; x++)
        {
            if (IsClear(alpha[(height - 1 - y) * width + x]))
                continue;
            left = Math.Min(left, x % frameWidth);
            right = Math.Max(right, x % frameWidth);
            low = Math.Min(low, y % frameHeight);
            high = Math.Max(high, y % frameHeight);
        }
        return right < left ? (0, 0, 0, 0) : (left, right, low, high);
    }

    private static List<Vector2> JaggedBlock(int a, int b, Random random)
    {
        Vector2 lowerRight = new(a, -b);
        Vector2 upperRight = new(a, b);
        Vector2 upperLeft = new(-a, b);
        Vector2 lowerLeft = new(-a, -b);
        var side = Chain(lowerRight, upperRight, random);
        return
        [
            .. side.Where(p => p.Y >= b),
            upperRight,
            .. Chain(upperRight, upperLeft, random),
            upperLeft,
            .. Chain(upperLeft, lowerLeft, random),
            lowerLeft,
            .. Chain(lowerLeft, lowerRight, random),
            lowerRight,
            .. side.Where(p => p.Y < b),
        ];
    }

    /// <summary>A jagged line from one corner to the next, which first moves away from the block and then back.</summary>
    private static List<Vector2> Chain(Vector2 from, Vector2 to, Random random)
    {
        var count = random.Next(3, 8);
        var turn = count % 2 == 0 ? (int)MathF.Round(count / 2f) + 1 : (count + 1) / 2;
        var push = 0f;
        var chain = new List<Vector2>();
        for (var k = 1; k <= count; k++)
        {
            var t = Math.Clamp(k / (count + 1f) + Between(-0.05f, 0.05f), 0, 1);
            if (k <= turn)
                push = Between(push + 0.06f, push + 0.16f);
            else
            {
                var step = push / (count - k + 1) * 0.5f;
                push -= Between(0.8f * step, 1.3f * step);
            }
            chain.Add(Vector2.Lerp(from, to, t) * (1 + push));
        }
        return chain;

        float Between(float low, float high) => low + (high - low) * random.NextSingle();
    }

    /// <summary>Moves the block into a square that contains it and the frame, and returns the square's side.</summary>
    private static int FitSquare(List<Vector2> block, int frameWidth, int frameHeight)
    {
        var low = new Vector2(block.Min(p => p.X), block.Min(p => p.Y));
        var high = new Vector2(block.Max(p => p.X), block.Max(p => p.Y));
        var wide = (int)MathF.Ceiling(MathF.Max(high.X, frameWidth) - MathF.Min(low.X, 0));
        var tall = (int)MathF.Ceiling(MathF.Max(high.Y, frameHeight) - MathF.Min(low.Y, 0));
        var side = Math.Max(wide, tall);
        var move = new Vector2(MathF.Max(0, -low.X) + (side - wide) / 2, MathF.Max(0, -low.Y) + (side - tall) / 2);
        for (var i = 0; i < block.Count; i++)
            block[i] += move;
        return side;
    }

    /// <summary>Random points in the block, sorted clockwise around its middle from the top.</summary>
    private static Vector2[] ShardCentres(List<Vector2> block, int size, Random random)
    {
        var centres = new List<Vector2>();
        while (centres.Count < Shards)
        {
            var point = new Vector2(random.Next(size), random.Next(size));
            if (Inside(block, point))
                centres.Add(point);
        }
        return [.. centres.OrderBy(p => (MathF.Atan2(p.X - size / 2f, p.Y - size / 2f) + MathF.Tau) % MathF.Tau)];
    }

    private static int Nearest(Vector2[] centres, Vector2 point)
    {
        var best = 0;
        for (var i = 1; i < centres.Length; i++)
            if (Vector2.DistanceSquared(centres[i], point) < Vector2.DistanceSquared(centres[best], point))
                best = i;
        return best;
    }
}
