namespace Zomvara.Engine;

/// <summary>Counts the turns in the fields of a picture, which are all of one size.</summary>
/// <param name="spotsInField">How many spots a field has across and down.</param>
/// <param name="leastChange">A smaller change, as a share of the largest possible one, is no flash.</param>
/// <param name="dangerousShare">The part of the picture that must flicker before it is dangerous.</param>
/// <param name="mustLast">Only a flicker that goes on is dangerous.</param>
internal sealed class FlickerGrid(int spotsInField, float leastChange, float dangerousShare = 0.25f, bool mustLast = false)
{
    /// <summary>For each field: its luminance, and its pure red, which is more dangerous than other colours.</summary>
    private const int SignalsAField = 2;

    /// <summary>
    /// After so many turns in so short a time, the fourth flash within a second is near. Of a fast flicker fewer turns are enough, because the
    /// picture is read some frames late.
    /// </summary>
    private static readonly (int Turns, double Seconds)[] limits = [(7, 0.88), (6, 0.58), (5, 0.28), (4, 0.15)];

    /// <summary>What shakes for a moment, or slides from one scene to the next, stays below these.</summary>
    private static readonly (int Turns, double Seconds)[] lastingLimits = [(16, 2), (11, 1.02), (8, 0.45)];
    private const int TurnsKept = 16;

    /// <summary>A field counts as flickering for so much longer than its longest limit, because not all fields turn in the same frame.</summary>
    private const double SecondsTogether = 0.12;

    /// <summary>A flicker lasts until a second has fewer turns. Otherwise short bursts would be shown again and again.</summary>
    private const int TurnsOfUnrest = 3;

    private const int SpotsAcross = FlickerWatch.SpotsAcross;

    private readonly (int Turns, double Seconds)[] ownLimits = mustLast ? lastingLimits : limits;
    private readonly int columns = SpotsAcross / spotsInField;
    private readonly Signal[] signals = new Signal[Fields(spotsInField) * SignalsAField];

    /// <summary>For each signal, when it turned last, the latest turn first.</summary>
    private readonly double[] turns = new double[Fields(spotsInField) * SignalsAField * TurnsKept];
    private readonly double[] flickersUntil = new double[Fields(spotsInField)];
    private readonly double[] isRestlessUntil = new double[Fields(spotsInField)];

    private static int Fields(int spotsInField) => SpotsAcross * FlickerWatch.SpotsDown / (spotsInField * spotsInField);

    public bool IsRestless(int x, int y, double now) => isRestlessUntil[y / spotsInField * columns + x / spotsInField] > now;

    /// <summary>Too much of the picture flickers, or hasn't come to rest since.</summary>
    public bool IsDangerous(double now, bool wasDangerous)
    {
        var count = 0;
        foreach (var end in wasDangerous ? isRestlessUntil : flickersUntil)
            count += end > now ? 1 : 0;
        return count >= flickersUntil.Length * dangerousShare;
    }

    /// <summary>Takes the next picture: four bytes for each spot, of which the first two are its signals.</summary>
    public void See(ReadOnlySpan<byte> spots, double now)
    {
        var share = 1 / (255f * spotsInField * spotsInField);
        for (var field = 0; field < flickersUntil.Length; field++)
        {
            var first = (field / columns * SpotsAcross + field % columns) * spotsInField;
            var (light, red) = (0, 0);
            for (var y = 0; y < spotsInField; y++)
            for (var x = 0; x < spotsInField; x++)
            {
                var spot = (first + y * SpotsAcross + x) * 4;
                light += spots[spot];
                red += spots[spot + 1];
            }
            if (signals[field * SignalsAField].Turns(light * share, leastChange))
                NoteTurn(field, 0, now);
            if (signals[field * SignalsAField + 1].Turns(red * share, leastChange))
                NoteTurn(field, 1, now);
        }
    }

    private void NoteTurn(int field, int signal, double now)
    {
        var last = turns.AsSpan((field * SignalsAField + signal) * TurnsKept, TurnsKept);
        last[..^1].CopyTo(last[1..]);
        last[0] = now;
        isRestlessUntil[field] = Math.Max(isRestlessUntil[field], last[TurnsOfUnrest - 1] + 1);
        foreach (var (count, seconds) in ownLimits)
            if (now - last[count - 1] <= seconds)
                flickersUntil[field] = Math.Max(flickersUntil[field], last[count - 1] + ownLimits[0].Seconds + SecondsTogether);
    }

    /// <summary>A value that rises and falls.</summary>
    private struct Signal
    {
        private float extreme;
        private bool falls;

        /// <summary>Takes the next value. Returns true if it has begun to fall after it had risen, or to rise after it had fallen.</summary>
        public bool Turns(float value, float leastChange)
        {
            if (falls ? value <= extreme : value >= extreme)
            {
                extreme = value;
                return false;
            }
            if (MathF.Abs(value - extreme) < leastChange)
                return false;
            extreme = value;
            falls = !falls;
            return true;
        }
    }
}
