namespace Zomvara.Engine;

/// <summary>
/// Finds out which parts of a picture flicker so fast that it can harm people. The usual limit is three flashes a second over a quarter of the
/// picture.
/// </summary>
internal sealed class FlickerWatch
{
    // The picture is divided into fields. Smaller ones would also notice rows that light up with each beat, which harm nobody.
    public const int Columns = 4;
    public const int Rows = 2;
    public const int Fields = Columns * Rows;

    /// <summary>
    /// Each field is measured in so many spots across and down. They are so small that every pixel of the game counts: a level could keep
    /// single ones still, and let all others flicker.
    /// </summary>
    private const int SpotsInField = 16;
    public const int SpotsAcross = Columns * SpotsInField;
    public const int SpotsDown = Rows * SpotsInField;

    /// <summary>While fewer fields flicker, it is less than a quarter of the picture.</summary>
    private const int DangerousFields = Fields / 4;

    /// <summary>For each field: its luminance, and its pure red, which is more dangerous than other colours.</summary>
    private const int SignalsAField = 2;

    /// <summary>A smaller change, as a share of the largest possible one, is no flash.</summary>
    private const float LeastChange = 0.1f;

    /// <summary>
    /// A flash consists of two turns. At two flashes a second, fewer than these aren't forgotten yet; at three, more after the second flash.
    /// </summary>
    private const float MostTurns = 2.8f;

    /// <summary>A flicker lasts until fewer turns are left. Otherwise some of its flashes would be shown between the others.</summary>
    private const float TurnsAtEnd = 1.5f;

    /// <summary>So soon after a flicker, one more flash is the next one. Otherwise short bursts would be shown again and again.</summary>
    private const float SecondsOnGuard = 1;

    private const float SecondsToForget = 0.5f;

    /// <summary>More turns aren't counted, so that a fast flicker is forgotten as soon as a slow one.</summary>
    private const float TurnsCounted = 3.5f;

    private const float SecondsToSharpen = 0.25f;

    private readonly Signal[] signals = new Signal[Fields * SignalsAField];
    private readonly float[] softness = new float[Fields];
    private float secondsSinceDanger = float.PositiveInfinity;

    /// <summary>False while the whole picture can be shown as it is.</summary>
    public bool softens { get; private set; }

    /// <summary>How much each field must be softened, from 0 to 1, row by row.</summary>
    public ReadOnlySpan<float> Softness => softness;

    /// <summary>Takes the next picture: four bytes for each spot, of which the first two are its signals.</summary>
    public void See(ReadOnlySpan<byte> spots)
    {
        Span<int> sums = stackalloc int[Fields * SignalsAField];
        sums.Clear();
        for (var i = 0; i < SpotsAcross * SpotsDown; i++)
        {
            var (x, y) = (i % SpotsAcross / SpotsInField, i / SpotsAcross / SpotsInField);
            var field = y * Columns + x;
            for (var signal = 0; signal < SignalsAField; signal++)
                sums[field * SignalsAField + signal] += spots[i * 4 + signal];
        }
        for (var i = 0; i < signals.Length; i++)
            signals[i].See(sums[i] / (255f * SpotsInField * SpotsInField));
    }

    /// <summary>Must be called once a frame.</summary>
    public void Advance(float seconds)
    {
        var kept = MathF.Exp(-seconds / SecondsToForget);
        for (var i = 0; i < signals.Length; i++)
            signals[i].turns *= kept;
        secondsSinceDanger += seconds;
        var limit = secondsSinceDanger < SecondsOnGuard ? TurnsAtEnd : MostTurns;
        var count = 0;
        for (var i = 0; i < Fields; i++)
            count += TurnsOf(i) > limit ? 1 : 0;
        var isDangerous = count >= DangerousFields;
        if (isDangerous)
            secondsSinceDanger = 0;
        softens = false;
        for (var i = 0; i < Fields; i++)
        {
            // All fields that flicker begin together. Otherwise one could see where they meet.
            softness[i] = isDangerous && TurnsOf(i) > TurnsAtEnd ? 1 : MathF.Max(softness[i] - seconds / SecondsToSharpen, 0);
            softens |= softness[i] > 0;
        }
    }

    private float TurnsOf(int field) => MathF.Max(signals[field * SignalsAField].turns, signals[field * SignalsAField + 1].turns);

    /// <summary>A value whose turns between rising and falling are counted.</summary>
    private struct Signal
    {
        public float turns;
        private float extreme;
        private bool falls;

        public void See(float value)
        {
            if (falls ? value <= extreme : value >= extreme)
            {
                extreme = value;
                return;
            }
            if (MathF.Abs(value - extreme) < LeastChange)
                return;
            extreme = value;
            falls = !falls;
            turns = MathF.Min(turns + 1, TurnsCounted);
        }
    }
}
