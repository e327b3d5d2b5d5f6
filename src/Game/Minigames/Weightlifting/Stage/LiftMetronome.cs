namespace Zomvara.RozezoZideruzedori;

/// <summary>
/// Ticks evenly for each player, as often in a bar as there are plates on the player's side, and lights a lamp with each tick. The ticks of
/// a bar are scheduled half a second ahead.
/// </summary>
public sealed class LiftMetronome(RWSoundController controller, RWSound left, RWSound right, Image leftLamp, Image rightLamp)
{
    public const int MetronomeBeatsPerBar = 4;

    private const double SecondsAhead = 0.5;
    private const double LampSeconds = 0.07;
    private const float VolumeWhilePlaying = 0.8f;
    private const float VolumeWhilePaused = 0.25f;

    private const float ShownLampX = 122;
    private const float HiddenLampX = 200;
    private const float LampMoveSeconds = 0.25f;

    /// <summary>When the next bar is due, on the controller's clock.</summary>
    public double nextBar;

    /// <summary>When the ticks come that a lamp still has to show.</summary>
    public readonly List<double> metronomeLTimes = [];
    public readonly List<double> metronomeRTimes = [];

    private readonly Sprite off = LiftingArt.Sprite("lamp", 0);
    private readonly Sprite on = LiftingArt.Sprite("lamp", 1);

    public bool IsOn { get; private set; }

    /// <param name="glide">The lamps move visibly.</param>
    public void Switch(bool isOn, bool glide)
    {
        IsOn = isOn;
        if (isOn)
            StartBar();
        else
            ClearMetronomeSounds();
        var x = isOn ? ShownLampX : HiddenLampX;
        var seconds = glide ? LampMoveSeconds : 0;
        Tweens.Kill(leftLamp.rectTransform);
        Tweens.Kill(rightLamp.rectTransform);
        leftLamp.rectTransform.TweenAnchoredX(-x, seconds);
        rightLamp.rectTransform.TweenAnchoredX(x, seconds);
    }

    /// <summary>The next bar begins now.</summary>
    public void StartBar() => nextBar = controller.Clock;

    public void Step(Level level, bool isPaused)
    {
        var now = controller.Clock;
        if (now > nextBar)
        {
            var bar = 60 / (double)level.bpm * MetronomeBeatsPerBar;
            // The ticks count from the mark and not from this frame, so that one bar follows the other evenly.
            var start = now - nextBar < bar ? nextBar : now;
            Schedule(right, metronomeRTimes, level.player1Weight);
            Schedule(left, metronomeLTimes, level.player2Weight);
            nextBar = start + bar;

            void Schedule(RWSound sound, List<double> times, int ticks)
            {
                sound.Volume = isPaused ? VolumeWhilePaused : VolumeWhilePlaying;
                for (var i = 0; i < ticks; i++)
                {
                    var time = start + bar * i / ticks + SecondsAhead;
                    sound.Schedule(time);
                    times.Add(time);
                }
            }
        }
        leftLamp.sprite = IsLit(metronomeLTimes, now) ? on : off;
        rightLamp.sprite = IsLit(metronomeRTimes, now) ? on : off;
    }

    public void ClearMetronomeSounds()
    {
        left.Unschedule();
        right.Unschedule();
        metronomeLTimes.Clear();
        metronomeRTimes.Clear();
        leftLamp.sprite = rightLamp.sprite = off;
    }

    private static bool IsLit(List<double> times, double now)
    {
        while (times.Count > 0 && now >= times[0] + LampSeconds)
            times.RemoveAt(0);
        return times.Count > 0 && now > times[0];
    }
}
