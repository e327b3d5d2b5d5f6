namespace Zomvara;

/// <summary>
/// The song clock: turns the sound clock into bars and beats. A bar is prepared a latency ahead of its start, so that its sounds can be
/// scheduled to the sample; it begins, and its beats come, on visual time. Beats are counted in crotchets from 0 at the bar's start.
/// </summary>
public sealed partial class scrConductor : ZVBase
{
    public const float LongestBarSeconds = 9999;
    private const float BarSecondsBeforeTempo = 99999;
    private const float ShortestVisualBeat = 1 / 64f;
    private const int AudioSamples = 1024;

    private static scrConductor? current;

    // The coming bar, from its pre-bar on
    public int barNumber;
    public int barNumberToGo;
    public double startOfNextBar;
    public double startOfLastPrebar = double.PositiveInfinity;
    public float barLength = BarSecondsBeforeTempo;
    public float bpm = 100;

    /// <summary>In the order of their beats.</summary>
    public List<BPMChange> bpmChangesInBar = [];
    private float newestBPMChange;
    private int _crotchetsperbar = 8;

    /// <summary>Counts every pre-bar, also in loops and after jumps.</summary>
    public int barNumberMonotonic;
    public bool betweenPrebarAndBar;

    // The same of the bar that is seen: taken over when it begins
    public int barNumberUpdateOnBar;
    public double startOfNextBarRefreshOnlyOnBar;
    public float barLengthRefreshOnBar;
    public float crotchetRefreshOnlyOnBar;
    public int crotchetsPerBarOnBar = 8;
    public List<BPMChange> bpmChangesInBarRefreshOnBar = [];
    public bool hasCalculatedBPMChangeTimesOnBar;
    private float newestBPMChangeOnBar;

    /// <summary>Length of a visual beat in crotchets.</summary>
    public float visualBeatLengthMultiplier = 1;
    public double startOfLastBeatVisual;
    public int lastOnBeatFrame;
    private float lastBeat;

    public float actualPreBeatNumber;
    public double startOfLastPreActualBeat = double.PositiveInfinity;

    public bool songStarted;

    /// <summary>Holds the clock on this bar (a developer's switch).</summary>
    public bool stayOnBar;

    /// <summary>Shows where the song is (a developer's switch too).</summary>
    public bool debug;

    public List<ZVExecuteOn> executes = [];
    private readonly List<Beat> beatsOfFrame = [];

    /// <summary>Loudness of the last frame.</summary>
    public float mainVolume { get; private set; }
    private readonly float[] mSamples = new float[AudioSamples];

    public static scrConductor instance
    {
        get => current.Exists() ? current : current = GameObject.FindComponent<scrConductor>()!;
        set => current = value;
    }

    public static float latency
    {
        get => ZVCalibration.latency;
        set => ZVCalibration.latency = value;
    }
    public static float calibration_v
    {
        get => ZVCalibration.calibration_v;
        set => ZVCalibration.calibration_v = value;
    }
    public static float calibration_i
    {
        get => ZVCalibration.calibration_i;
        set => ZVCalibration.calibration_i = value;
    }

    public static float calibration_i_P2_internal
    {
        get => ZVCalibration.calibration_i_P2_internal;
        set => ZVCalibration.calibration_i_P2_internal = value;
    }

    protected override int FrameOrder => -80;
    protected override int FrameEndOrder => -80;

    public static void ResetStatics()
    {
        current = null;
        smallMistakeTimerP1 = bigMistakeTimerP1 = smallMistakeTimerP2 = bigMistakeTimerP2 = 0;
        GlobalPanningStrength = 1;
        GlobalPanningInvert = 1;
        BeatsoundPitchVarianceMultiplier = 1;
        BeatsoundPitchMode = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        current = this;
        ZVCalibration.Setup();
        crotchetsPerBar = crotchetsPerBarOnBar = 8;
        barLength = BarSecondsBeforeTempo;
        smallMistakeTimerP1 = bigMistakeTimerP1 = smallMistakeTimerP2 = bigMistakeTimerP2 = 0;
        LoadSavedAudioSettings();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        StepBeats();
        StepExecutes();
        if (!songStarted)
            return;
        if (debug)
            ShowGUIText($"tElapsed: {visualPos - startOfSong}");
        CountPreBeats();
        FollowTempo();
        if (startOfLastPrebar < audioPos - barLength)
            CrossPrebar();
        // By the bar's own start: pre-bars are noticed late, and the latency may change meanwhile.
        if (betweenPrebarAndBar && visualPos > startOfNextBar)
            BeginBar();
        else if (BeatIsDue())
            NextBeat();
        ReadLoudness();
        CountMistakeTimers();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (game is { } g)
            for (var i = 0; i < g.beats.Count; i++)
                Guard(g.beats[i], static b => b.OnFrameEnd());
        var count = executes.Count;
        for (var i = 0; i < count && i < executes.Count; i++)
            Guard(executes[i], static e => e.OnFrameEnd());
        executes.RemoveAll(static e => e.removed);
    }

    /// <summary>The sound clock, which is read once a frame: everything in a frame judges against the same instant.</summary>
    public double audioPos => Audio.Time;
    public double visualPos => audioPos - calibration_v;
    public double inputPos_p1 => audioPos - calibration_i;

    /// <summary>The beat of the bar that is seen, in parts too.</summary>
    public float currentBeat => TimeToBeatRefreshOnBar(visualPos - startOfNextBarRefreshOnlyOnBar);

    /// <summary>0 at the bar's start, 1 at its end.</summary>
    public float progressOnCurrentBar => currentBeat / crotchetsPerBarOnBar;

    public bool onBeat => lastOnBeatFrame == Time.frameCount;

    public float songFileTimeVisual => (float)(visualPos - startOfSong - songHeaderLengthDSpeedAdjusted - songHeaderLengthPrebar);

    public bool HasReachedVisual(double time) => visualPos - time > 0;

    public bool HasReachedVisualFromSongStart(double time) => visualPos - startOfSong - time > 0;

    /// <summary>Prepares the coming bar.</summary>
    public void OnPreBar()
    {
        barNumberMonotonic++;
        ForgetEndedSounds();
        justPlayedSongInThisBar = false;
        // The bar that ends carries the tempo on that was added last, whatever its beat.
        if (bpmChangesInBar.Count > 0)
            SetBPM(newestBPMChange, adjustForSpeed: false);
        bpmChangesInBar = [];
        RefreshBarLength();
        if (playStyle == PlayStyle.Prolong || stayOnBar)
            return;
        if (playStyle is PlayStyle.Normal or PlayStyle.LoopBetween)
        {
            jumpOfPreBar = barNumberToGo;
            if (playStyle == PlayStyle.LoopBetween && barNumber == loopBetweenEnd)
                barNumberToGo = loopBetweenStart;
            barNumber = barNumberToGo != 0 ? barNumberToGo : barNumber + 1;
            barNumberToGo = 0;
        }
        scnCurrent?.OnPreBar();
        betweenPrebarAndBar = true;
    }

    /// <summary>The coming bar becomes the one that is seen.</summary>
    public void OnNewBar()
    {
        barNumberUpdateOnBar = barNumber;
        crotchetsPerBarOnBar = crotchetsPerBar;
        RefreshBPMChangesOnBar();
        barLengthRefreshOnBar = barLength;
        scnCurrent?.OnNewBar();
    }

    /// <summary>One beat, for all who move with the music.</summary>
    public void OnBeatCond()
    {
        lastOnBeatFrame = Time.frameCount;
        if (scrGameManager.instance is { } manager)
            for (var i = 0; i < manager.invisibleEntityPool.Count; i++)
                Guard(manager.invisibleEntityPool[i], static e => e.CountBeat());
        var count = executes.Count;
        for (var i = 0; i < count && i < executes.Count; i++)
            Guard(executes[i], static e => e.OnBeat());
        scnCurrent?.OnBeat();
    }

    private float VisualBeat => visualBeatLengthMultiplier > 0 ? MathF.Max(visualBeatLengthMultiplier, ShortestVisualBeat) : 1;

    private void StepBeats()
    {
        if (game is not { } g || g.beats.Count == 0)
            return;
        // A copy: beats leave the list while they are stepped.
        beatsOfFrame.Clear();
        beatsOfFrame.AddRange(g.beats);
        foreach (var beat in beatsOfFrame)
            Guard(beat, static b => b.OnFrame());
    }

    private void StepExecutes()
    {
        // By index and with the living count: what is scheduled during the pass runs in it.
        for (var i = 0; i < executes.Count; i++)
            Guard(executes[i], static e => e.OnFrame());
    }

    private void CountPreBeats()
    {
        while (startOfLastPreActualBeat < audioPos - crotchet)
        {
            startOfLastPreActualBeat += crotchet;
            actualPreBeatNumber++;
        }
    }

    private void CrossPrebar()
    {
        if (playStyleTempCounter < 1)
            playStyle = playStyleCache;
        else if (--playStyleTempCounter == 0)
            playStyle = PlayStyle.Normal;
        startOfLastPrebar += barLength;
        startOfNextBar += barLength;
        OnPreBar();
        LoopSongWhenItIsTime();
    }

    private void BeginBar()
    {
        // A long frame may have swallowed beats of the bar that ends.
        while (lastBeat + VisualBeat < crotchetsPerBarOnBar && BeatIsDue(startOfNextBar - 0.001))
            NextBeat();
        OnNewBar();
        TakeOverBar();
        isScrubbingRefreshOnBar = isScrubbing;
        // What the bar does on its first beat is due now, not a frame later.
        for (var i = 0; i < executes.Count; i++)
            if (executes[i] is scrExecuteOnCertainBeat)
                Guard(executes[i], static e => e.OnFrame());
    }

    /// <summary>From now on the prepared bar is the one that is seen; its first beat comes with it.</summary>
    private void TakeOverBar()
    {
        betweenPrebarAndBar = false;
        startOfLastBeatVisual = startOfNextBar + calibration_v;
        startOfNextBarRefreshOnlyOnBar = startOfNextBar;
        crotchetRefreshOnlyOnBar = crotchet;
        lastBeat = 0;
        OnBeatCond();
    }

    /// <summary>Whether the next beat's time has come. In a bar that waits for the next one, no beat comes beyond its length.</summary>
    private bool BeatIsDue() => (!betweenPrebarAndBar || lastBeat + VisualBeat < crotchetsPerBarOnBar) && BeatIsDue(visualPos);

    private bool BeatIsDue(double now) =>
        startOfNextBarRefreshOnlyOnBar > 0
        && now - startOfNextBarRefreshOnlyOnBar > BeatToTime(lastBeat + VisualBeat, calledCloseToNextBarMaybe: true);

    private void NextBeat()
    {
        lastBeat += VisualBeat;
        startOfLastBeatVisual = startOfNextBarRefreshOnlyOnBar + BeatToTime(lastBeat, calledCloseToNextBarMaybe: true) + calibration_v;
        OnBeatCond();
    }

    private void ReadLoudness()
    {
        Audio.GetOutputData(mSamples, 0);
        var sum = 0f;
        foreach (var s in mSamples)
            sum += s * s;
        mainVolume = Audio.Volume == 0 ? 0 : MathF.Sqrt(sum / AudioSamples) / Audio.Volume;
    }

    /// <summary>A failure ends that one alone.</summary>
    private static void Guard<T>(T who, Action<T> step)
        where T : class
    {
        try
        {
            step(who);
        }
        catch (Exception e)
        {
            Log.Exception(e, who);
        }
    }
}
