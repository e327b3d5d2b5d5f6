/*
 * Keeps a bar and a beat that both read as at least 1: the constructor raises lower numbers and
 * logs a warning, and each setter builds a whole new value through it.
 */
namespace Zomvara;

/// <summary>A position in a level. Both numbers count from 1; the beat may have a fraction.</summary>
public record struct BarAndBeat
{
    private int storedBar;
    private float storedBeat;

    public BarAndBeat(int barNumber, float beatNumber)
    {
        storedBar = barNumber;
        storedBeat = beatNumber;
        if (barNumber < 1)
        {
            Log.Warning($"Bar number is: {barNumber}, setting value to 1");
            storedBar = 1;
        }
        // Written as a negation so that NaN, which fails the comparison, becomes 1 too.
        if (!(beatNumber >= 1))
        {
            Log.Warning($"Beat number is: {NumberText.Write(beatNumber)}, setting value to 1");
            storedBeat = 1;
        }
    }

    public int bar
    {
        // A default value skips the constructor and stores 0, which reads as 1 here.
        readonly get => Math.Max(storedBar, 1);
        set => this = new BarAndBeat(value, beat);
    }

    public float beat
    {
        readonly get => Math.Max(storedBeat, 1);
        set => this = new BarAndBeat(bar, value);
    }

    public override readonly string ToString() => $"bar: {bar}, beat: {NumberText.Write(beat)}";
}
