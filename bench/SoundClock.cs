namespace Zomvara.Bench;

/// <summary>Measures how far the game's clock is from the sound, in an hour on a device with delays and an inexact clock.</summary>
public static class SoundClock
{
    private const double Hour = 3600;

    public static void Run()
    {
        foreach (var (speed, pitch) in new[] { (1.0005, 1f), (0.9995, 1f), (1.0005, 0.5f), (0.9995, 1.5f) })
        {
            var (worst, back) = SoundClockTrial.Play(Hour, speed, pitch, 7);
            var name = FormattableString.Invariant($"sound clock, an hour, device at {speed:0.0000}, speed {pitch}");
            Figure.AtMost(name, worst * 1000, 1, "ms");
            Figure.AtMost(name + ", steps back", back, 0, "");
        }
    }
}
