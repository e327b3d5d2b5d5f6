namespace Zomvara.Bench;

/// <summary>Holds a button down for a moment on each beat, longer on held ones.</summary>
/// <param name="who">Whose beats are played; null: those of both players.</param>
/// <param name="press">Presses the button (true) or releases it.</param>
/// <param name="loose">Presses come too early, exactly and too late in turn.</param>
public sealed class SimulatedPlayer(ZVPlayer? who, Action<bool> press, bool loose = false)
{
    private const double SecondsHeld = 0.25;
    private const double SameTimeSeconds = 0.035;

    /// <summary>More than the usual button forgives.</summary>
    private const double SecondsOff = 0.12;

    private readonly HashSet<Beat> seen = [];
    private readonly List<(double Press, double Release)> presses = [];
    private double releaseAt;
    private int count;

    public bool isDown { get; private set; }

    public void Play(scnGame scene, double secondsAFrame)
    {
        foreach (var beat in scene.beats)
            if ((who is null || beat.player == who) && !beat.unhittable && !beat.bomb && seen.Add(beat))
                Plan(beat);
        // The coming frame judges a press by its own time, so that of the nearest one is the least off.
        var soon = Audio.Time + 1.5 * secondsAFrame;
        var due = presses.Count > 0 && presses[0].Press <= soon;
        // A button must be up for a frame before it can go down again.
        var next = presses.Count > 0 ? presses[0].Press - 2 * secondsAFrame : double.MaxValue;
        if (isDown && (releaseAt <= soon || next <= soon))
        {
            press(false);
            isDown = false;
        }
        else if (due && !isDown)
        {
            press(true);
            isDown = true;
            releaseAt = presses[0].Release;
            presses.RemoveAt(0);
        }
    }

    private void Plan(Beat beat)
    {
        // Beats of several rows at the same time need one press.
        if (presses.Exists(press => Math.Abs(press.Press - beat.inputTime) < SameTimeSeconds))
            return;
        var off = loose ? SecondsOff * (count++ % 3 - 1) : 0;
        presses.Add((beat.inputTime + off, beat.isHeldClap ? beat.releaseTime : beat.inputTime + SecondsHeld));
        presses.Sort();
    }
}
