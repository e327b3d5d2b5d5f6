namespace Zomvara;

/// <summary>
/// The song clock. It divides the time of the sound clock into bars and beats. Each bar is prepared some time before it begins, so that its
/// sounds are exact to the sample. Its beats then come when the player sees them. Beats are counted in crotchets from the start of the bar.
/// </summary>
public sealed partial class scrConductor : ZVBase
{
    public const float MaxBarSeconds = 9999;
    private const float BarSecondsBeforeTempo = 99999;
    private const float MinVisualBeat = 1 / 64f;

    /// <summary>Sounds have to be scheduled this much ahead to begin in time.</summary>
    private const float MinLeadSeconds = 0.05f;

    private static scrConductor? current;

    /// <summary>The bar that the player sees and hears.</summary>
    public readonly SongBar seen = new();

    /// <summary>
    /// The bar that was prepared last. It begins up to a latency later. From then on the seen bar is the same, until the next one is prepared.
    /// </summary>
    public readonly SongBar coming = new() { length = BarSecondsBeforeTempo };

    /// <summary>The coming bar is prepared but has not begun yet.</summary>
    public bool betweenPrebarAndBar;

    /// <summary>How many bars have been prepared so far. Unlike the number of the bar, it never goes back.</summary>
    public int barNumberMonotonic;

    /// <summary>When the coming bar was prepared.</summary>
    public double startOfLastPrebar = double.PositiveInfinity;

    /// <summary>The bar that comes next instead of the following one; 0 for none.</summary>
    public int barNumberToGo;

    // The beats, to which everything on the screen moves.

    /// <summary>How many crotchets lie between two beats that are shown.</summary>
    public float visualBeatLengthMultiplier = 1;
    public double startOfLastBeatVisual;
    public int lastOnBeatFrame;

    /// <summary>The last beat that has come in this bar.</summary>
    private float lastBeat;

    /// <summary>How many beats of the song have been prepared. A song that repeats starts again after a certain number.</summary>
    public float actualPreBeatNumber;
    public double startOfLastPreActualBeat = double.PositiveInfinity;

    /// <summary>The bars are running, with or without a song.</summary>
    public bool songStarted;

    /// <summary>A switch for developers: the song clock stays on this bar.</summary>
    public bool stayOnBar;

    /// <summary>A switch for developers: shows the time since the start of the song.</summary>
    public bool debug;

    /// <summary>The actions that wait for a beat, a time or a hit.</summary>
    public List<ZVExecuteOn> executes = [];

    /// <summary>The level has scheduled more actions than it may, and the log says so.</summary>
    public bool hasTooManyActions;

    /// <summary>For the actions that are due. Those that don't fit run in the next frame.</summary>
    public readonly FrameBudget frameBudget = new();
    private readonly List<scrExecuteOnCertainBeat> dueActions = [];

    /// <summary>
    /// The <see cref="barNumberMonotonic"/> of the bar to which the running code belongs: a bar that is being prepared, or that of an action.
    /// 0 for everything else. If the preparation of a bar is undone, nothing that belongs to it runs.
    /// </summary>
    internal int scheduledBar;

    /// <summary>The last bar that has begun, as counted by <see cref="barNumberMonotonic"/>.</summary>
    private int begunBar;
    private bool hasSeenBar => begunBar > 0;

    /// <summary>The running code belongs to a bar that is prepared and hasn't begun.</summary>
    internal bool runsAheadOfBar => scheduledBar > begunBar;

    /// <summary>
    /// Beats that the running code names belong to the coming bar. Otherwise they belong to the one that the player sees. Before the first bar
    /// begins, there is none.
    /// </summary>
    internal bool meansComingBar => runsAheadOfBar || isScrubbingRefreshOnBar || !hasSeenBar;
    private readonly List<Beat> beatsOfFrame = [];

    private readonly LoudnessMeter meter = new();
    public float mainVolume => meter.loudness;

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
        smallMistakeTimerP1 = bigMistakeTimerP1 = smallMistakeTimerP2 = bigMistakeTimerP2 = 0;
        LoadSavedAudioSettings();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        JumpFromLastFrame();
        UpdateBeats();
        UpdateExecutes();
        if (!songStarted)
            return;
        if (debug)
            ShowGUIText($"tElapsed: {visualPos - startOfSong}");
        CountPreBeats();
        FollowTempo();
        // A bar can be shorter than the latency. The next one is only prepared after it has begun, or its events would be lost.
        if (BarIsDue())
            BeginBar();
        else if (BeatIsDue())
            NextBeat();
        if (!betweenPrebarAndBar && startOfLastPrebar < audioPos - coming.length)
            PrepareNextBar();
        meter.Update();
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

    /// <summary>
    /// The time of the sound clock. It is read once in each frame, so that everything in the frame is judged at the same moment.
    /// </summary>
    public double audioPos => Audio.Time;
    public double visualPos => audioPos - calibration_v;
    public double inputPos_p1 => audioPos - calibration_i;

    /// <summary>The beat that the player sees now, with its fraction.</summary>
    public float currentBeat => seen.BeatAt(visualPos);

    /// <summary>How much of the bar has passed, from 0 to 1.</summary>
    public float progressOnCurrentBar => currentBeat / seen.beats;

    public bool onBeat => lastOnBeatFrame == Time.frameCount;

    public float songFileTimeVisual => (float)(visualPos - startOfSong - songHeaderLengthDSpeedAdjusted - songHeaderLengthPrebar);

    public bool HasReachedVisual(double time) => visualPos - time > 0;

    public bool HasReachedVisualFromSongStart(double time) => visualPos - startOfSong - time > 0;

    /// <summary>Prepares the coming bar: the level makes its beats and schedules its sounds.</summary>
    public void OnPreBar()
    {
        barNumberMonotonic++;
        scheduledSounds.OnPreBar();
        foreach (var source in explosionAudioSources.Keys)
            if (!source.Exists())
                explosionAudioSources.Remove(source);
        justPlayedSongInThisBar = false;
        // The next bar begins with the tempo that was set last in this one.
        if (coming.changes.Count > 0)
            SetBPM(coming.newestChange, adjustForSpeed: false);
        coming.changes.Clear();
        RefreshBarLength();
        if (playStyle == PlayStyle.Prolong || stayOnBar)
            return;
        if (playStyle is PlayStyle.Normal or PlayStyle.LoopBetween)
        {
            jumpOfPreBar = barNumberToGo;
            if (playStyle == PlayStyle.LoopBetween && coming.number == loopBetweenEnd)
                barNumberToGo = loopBetweenStart;
            coming.number = barAfterThis;
            barNumberToGo = 0;
        }
        var barBefore = scheduledBar;
        scheduledBar = barNumberMonotonic;
        try
        {
            scnCurrent?.OnPreBar();
        }
        finally
        {
            scheduledBar = barBefore;
        }
        betweenPrebarAndBar = true;
    }

    /// <summary>The coming bar begins.</summary>
    public void OnNewBar()
    {
        begunBar = barNumberMonotonic;
        songOfLastBar = seenSong;
        songsOfComingBar.Clear();
        seen.Become(coming);
        scnCurrent?.OnNewBar();
    }

    /// <summary>Tells everything that moves with the music that a beat has come.</summary>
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

    private float VisualBeat => visualBeatLengthMultiplier > 0 ? MathF.Max(visualBeatLengthMultiplier, MinVisualBeat) : 1;

    private void UpdateBeats()
    {
        if (game is not { } g || g.beats.Count == 0)
            return;
        // This walks through a copy, because beats can leave the list meanwhile.
        beatsOfFrame.Clear();
        beatsOfFrame.AddRange(g.beats);
        foreach (var beat in beatsOfFrame)
            Guard(beat, static b => b.OnFrame());
    }

    private void UpdateExecutes()
    {
        RunDueActions();
        // Actions that are scheduled during this loop run in it too.
        for (var i = 0; i < executes.Count; i++)
            Guard(executes[i], static e => e.OnFrame());
    }

    /// <summary>When a frame took long, several actions are due at once. They run in the order of their beats.</summary>
    private void RunDueActions()
    {
        dueActions.Clear();
        foreach (var action in executes)
            if (action is scrExecuteOnCertainBeat { removed: false, isReadyToExecute: true } due)
                dueActions.Add(due);
        if (dueActions.Count > 1)
            foreach (var due in dueActions.OrderBy(static e => e.timeToExecuteAbs).ToArray())
                Guard(due, static e => e.OnFrame());
    }

    private void CountPreBeats()
    {
        while (startOfLastPreActualBeat < audioPos - crotchet)
        {
            startOfLastPreActualBeat += crotchet;
            actualPreBeatNumber++;
        }
    }

    /// <summary>
    /// The prepared bar begins when the player sees its start. This doesn't depend on when it was prepared, because that may have been late.
    /// A very short bar begins earlier, so that the sounds of the next one are in time.
    /// </summary>
    private bool BarIsDue() =>
        betweenPrebarAndBar && (visualPos > coming.start || audioPos > coming.start + MathF.Max(0, coming.length - MinLeadSeconds));

    private void PrepareNextBar()
    {
        if (playStyleTempCounter < 1)
            playStyle = playStyleCache;
        else if (--playStyleTempCounter == 0)
            playStyle = PlayStyle.Normal;
        startOfLastPrebar += coming.length;
        coming.start += coming.length;
        OnPreBar();
        LoopSongWhenItIsTime();
    }

    private void BeginBar()
    {
        // After a very long frame, some beats of the old bar may still be missing.
        while (BeatIsDue())
            NextBeat();
        OnNewBar();
        TakeOverBar();
        isScrubbingRefreshOnBar = isScrubbing;
        // Actions on the first beat of the bar run now and not in the next frame.
        RunDueActions();
        for (var i = 0; i < executes.Count; i++)
            if (executes[i] is scrExecuteOnCertainBeat)
                Guard(executes[i], static e => e.OnFrame());
    }

    /// <summary>The coming bar becomes the one that the player sees, and its first beat comes at once.</summary>
    private void TakeOverBar()
    {
        betweenPrebarAndBar = false;
        startOfLastBeatVisual = seen.start + calibration_v;
        lastBeat = 0;
        OnBeatCond();
    }

    /// <summary>The time of the next beat has come. The first one of the coming bar comes with that bar.</summary>
    private bool BeatIsDue()
    {
        var now = betweenPrebarAndBar ? Math.Min(visualPos, coming.start - SameTime) : visualPos;
        return hasSeenBar && now > seen.TimeOf(lastBeat + VisualBeat);
    }

    private void NextBeat()
    {
        lastBeat += VisualBeat;
        startOfLastBeatVisual = seen.TimeOf(lastBeat) + calibration_v;
        OnBeatCond();
    }

    /// <summary>Runs a step. If it fails, the others still run.</summary>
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
