namespace Zomvara.Bench;

/// <summary>
/// Counts the flashes that a quarter of the picture has within a second. A flash is a change of the luminance by a tenth and back, of which the
/// darker side lies below 0.8; or the same in pure red.
/// </summary>
public sealed class FlashMeter
{
    private const int Columns = 32;
    private const int Rows = 18;
    private const int Area = Columns * Rows / 4;
    private const float LeastChange = 0.1f;
    private const float BrightSide = 0.8f;

    private static readonly float[] light = [.. Enumerable.Range(0, 256).Select(static value => MathF.Pow(value / 255f, 2.2f))];

    private readonly Place[] places = [.. Enumerable.Range(0, 2 * Columns * Rows).Select(static _ => new Place())];
    private readonly int[] counts = new int[Columns * Rows];

    /// <summary>The most flashes of any second until now.</summary>
    public int most { get; private set; }

    public void See(Texture picture, double now)
    {
        var pixels = GraphicsDevice.ReadBack(picture);
        var (width, height) = (picture.width / Columns, picture.height / Rows);
        for (var i = 0; i < counts.Length; i++)
        {
            var (luminance, red) = (0f, 0f);
            for (var y = i / Columns * height; y < (i / Columns + 1) * height; y += 2)
            for (var x = i % Columns * width; x < (i % Columns + 1) * width; x += 2)
            {
                var at = (y * picture.width + x) * 4;
                var (r, g, b) = (light[pixels[at]], light[pixels[at + 1]], light[pixels[at + 2]]);
                luminance += 0.2126f * r + 0.7152f * g + 0.0722f * b;
                red += MathF.Max(0, r - g - b);
            }
            var count = ((width + 1) / 2) * ((height + 1) / 2);
            counts[i] = Math.Max(places[2 * i].Flashes(luminance / count, now), places[2 * i + 1].Flashes(red / count, now));
        }
        Array.Sort(counts);
        most = Math.Max(most, counts[^Area]);
    }

    private sealed class Place
    {
        private readonly Queue<double> turns = [];
        private float extreme = -1;
        private bool falls;

        public int Flashes(float value, double now)
        {
            if (extreme < 0 || (falls ? value <= extreme : value >= extreme))
            {
                extreme = value;
            }
            else if (MathF.Abs(value - extreme) >= LeastChange && MathF.Min(value, extreme) < BrightSide)
            {
                extreme = value;
                falls = !falls;
                turns.Enqueue(now);
            }
            while (turns.Count > 0 && turns.Peek() <= now - 1)
                turns.Dequeue();
            return turns.Count / 2;
        }
    }
}
