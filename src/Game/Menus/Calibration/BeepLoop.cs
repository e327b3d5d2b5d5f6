namespace Zomvara;

/// <summary>
/// Eight beeps, again and again, with a light for each. The seventh is the one to press on. Its times are those of the clock by which
/// levels judge presses.
/// </summary>
public sealed class BeepLoop : ZVClass
{
    public const int Beats = 8;

    /// <summary>The seventh, counted from 0.</summary>
    public const int Target = 6;

    /// <summary>How long a light stays on, where it doesn't wait for the next one.</summary>
    public const double beepDuration = 0.16766666666666666;

    /// <summary>How many beats before its time a beep is scheduled.</summary>
    private const int BeatsAhead = 2;
    private const int FirstBeat = -BeatsAhead - 1;
    private const string LowBeep = "sndDesktopBeepD4_6";
    private const string HighBeep = "sndDesktopBeepD5_6";
    private const float SoftestBeep = 0.2f;
    private const float LoudestBeep = 0.6f;

    /// <summary>Called with the number of the light that goes on, from 0 to 7.</summary>
    public required Action<int> OnLight { get; init; }
    public required Action OnDark { get; init; }

    private readonly AudioSource?[] beeps = new AudioSource?[Beats];
    private double initialTime;
    private int lastAudioBeep;
    private int lastVisualBeep;
    private double visualOffBeep;
    private bool isBlinking;

    public double beatDuration { get; private set; } = 0.5;
    public bool playingBeeps { get; private set; }

    /// <summary>Seconds since beat 0, for the ear and for the eye.</summary>
    public double time => conductor.audioPos - initialTime;
    public double visualTime => time - ZVCalibration.calibration_v;

    /// <summary>How late the press of this frame is for the target that it belongs to.</summary>
    public float inputOffset
    {
        get
        {
            var time = this.time - Input.pressAge;
            var beat = (int)Math.Floor(time / beatDuration);
            var closest7thBeatIndex = (int)Math.Floor((beat + 5) / (double)Beats) * Beats - (Beats - Target);
            return (float)(time - beatDuration * closest7thBeatIndex);
        }
    }

    /// <summary>When the next beep comes on which to press, in seconds since beat 0.</summary>
    public double NextTarget => beatDuration * (Math.Ceiling((time / beatDuration - Target) / Beats) * Beats + Target);

    /// <param name="blinks">The lights go off again before the next beat, and the beeps get louder towards the last.</param>
    public void Start(double secondsABeat, bool blinks)
    {
        Stop();
        beatDuration = secondsABeat;
        isBlinking = blinks;
        Rewind();
    }

    public void Rewind()
    {
        Stop();
        playingBeeps = true;
        lastAudioBeep = FirstBeat;
        lastVisualBeep = -1;
        visualOffBeep = double.MaxValue;
        initialTime = conductor.audioPos - beatDuration * FirstBeat;
    }

    public void Stop()
    {
        playingBeeps = false;
        foreach (var beep in beeps)
            if (beep.Exists())
                beep.Stop();
        Array.Clear(beeps);
    }

    public void Update()
    {
        if (!playingBeeps)
            return;
        var visualBeep = (int)Math.Floor(visualTime / beatDuration);
        if (visualBeep > lastVisualBeep)
        {
            lastVisualBeep = visualBeep;
            visualOffBeep = isBlinking ? visualTime + beepDuration : double.MaxValue;
            OnLight(visualBeep % Beats);
        }
        else if (visualTime > visualOffBeep)
        {
            visualOffBeep = double.MaxValue;
            OnDark();
        }
        var audioBeep = (int)Math.Floor(time / beatDuration);
        if (audioBeep <= lastAudioBeep)
            return;
        lastAudioBeep = audioBeep;
        Schedule(audioBeep + BeatsAhead);
    }

    public override string ToString() =>
        $"time\t{time}\nvTime\t{visualTime}\nloopDuration {Beats * beatDuration}\naudioBeep {lastAudioBeep}\n"
        + $"inputOffset {inputOffset}\nplayingBeeps {playingBeeps}\n";

    private void Schedule(int beat)
    {
        var index = beat % Beats;
        if (index < 0)
            return;
        var share = isBlinking ? Eases.Evaluate(Ease.InExpo, index / (Beats - 1f)) : 1;
        beeps[index] = conductor.PlayAbs(
            index == Target ? HighBeep : LowBeep,
            initialTime + beatDuration * beat,
            SoftestBeep + (LoudestBeep - SoftestBeep) * share,
            isBeatSound: false,
            ZVUtils.GetMixerGroup(MixerPath.Gameplay)
        );
    }
}
