namespace Zomvara.Engine;

/// <summary>
/// Finds out which parts of a picture flicker so fast that it can harm people. The usual limit is three flashes a second over a quarter of the
/// picture. A flash consists of two turns: the picture gets lighter and darker again.
/// </summary>
internal sealed class FlickerWatch
{
    /// <summary>The picture is measured in so many spots. In each of them, every pixel of the game counts.</summary>
    public const int SpotsAcross = 64;
    public const int SpotsDown = 36;

    /// <summary>So many spots across and down are softened together.</summary>
    private const int SpotsInPlace = 2;
    public const int Columns = SpotsAcross / SpotsInPlace;
    public const int Rows = SpotsDown / SpotsInPlace;

    private const float SecondsToSharpen = 0.25f;

    /// <summary>
    /// Squares that take turns can't be seen in fields that are larger than they are. But small fields also change when something moves or the
    /// picture shakes, and the more so the smaller they are. There, only larger changes count. The smaller the changes, the more of the picture
    /// must have them, or the longer they must go on. With these limits, no level of the story is softened, however much it shakes.
    /// </summary>
    private readonly FlickerGrid[] grids =
    [
        new(spotsInField: 4, leastChange: 0.15f),
        new(4, 0.1f, dangerousShare: 0.5f),
        new(2, 0.28f),
        new(2, 0.15f, dangerousShare: 0.5f),
        new(1, 0.4f),
        new(1, 0.2f, dangerousShare: 0.8f),
        new(2, 0.1f, mustLast: true),
    ];

    private readonly float[] softness = new float[Columns * Rows];

    // Turns that never happened are long ago.
    private double now = 10;
    private bool isDangerous;

    /// <summary>False while the whole picture can be shown as it is.</summary>
    public bool softens { get; private set; }

    /// <summary>How much each place must be softened, from 0 to 1, row by row.</summary>
    public ReadOnlySpan<float> Softness => softness;

    /// <summary>Takes the next picture: four bytes for each spot, of which the first two are its signals.</summary>
    public void See(ReadOnlySpan<byte> spots)
    {
        foreach (var grid in grids)
            grid.See(spots, now);
    }

    /// <summary>Must be called once a frame.</summary>
    public void Advance(float seconds)
    {
        now += seconds;
        var wasDangerous = isDangerous;
        isDangerous = false;
        foreach (var grid in grids)
            isDangerous |= grid.IsDangerous(now, wasDangerous);
        if (!isDangerous && !softens)
            return;
        for (var i = 0; i < softness.Length; i++)
            softness[i] = MathF.Max(softness[i] - seconds / SecondsToSharpen, 0);
        // All places that flicker begin together. Otherwise one could see where they meet.
        if (isDangerous)
            for (var y = 0; y < SpotsDown; y++)
            for (var x = 0; x < SpotsAcross; x++)
                if (IsRestless(x, y))
                    SoftenAround(x / SpotsInPlace, y / SpotsInPlace);
        softens = softness.AsSpan().ContainsAnyExcept(0);
    }

    private bool IsRestless(int x, int y)
    {
        foreach (var grid in grids)
            if (grid.IsRestless(x, y, now))
                return true;
        return false;
    }

    /// <summary>Where one square ends and the next begins, a field has a bit of both, and may look calm.</summary>
    private void SoftenAround(int column, int row)
    {
        for (var y = Math.Max(row - 1, 0); y <= Math.Min(row + 1, Rows - 1); y++)
        for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, Columns - 1); x++)
            softness[y * Columns + x] = 1;
    }
}
