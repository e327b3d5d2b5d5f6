namespace Zomvara;

// Sets the tempo, and converts beats to seconds and back.
public sealed partial class scrConductor
{
    /// <summary>A level file cannot ask for more beats than this. No music needs as many, and a frame can still handle them.</summary>
    public const int MaxBeatsInBar = 10_000;
    private const float MaxBPM = 100_000;

    /// <summary>The latency stays at least this much shorter than a bar.</summary>
    private const float LatencyMargin = 0.01f;

    /// <summary>
    /// Beats of a tag that is run so shortly before the end of a bar belong to the next one. This is a little more than a beat at a tempo of 100.
    /// </summary>
    private const float EndOfBarSeconds = 0.65f;

    /// <summary>
    /// Beats that come late don't wait for the next bar when their own beat is over for less than this. A hit on that beat may have fulfilled their
    /// conditions, and hits can be late. It counts even later: by a frame, and by as much as the player's speakers are slower than the screen.
    /// </summary>
    private const float LateHitSeconds = GC.GAME_MARGIN_VERYEASY + 0.1f;

    /// <summary>A press that comes sooner is over, unless its whole pattern is about as short.</summary>
    private const float SecondsToReact = 0.2f;

    /// <summary>Two times that differ by less are the same beat.</summary>
    private const double SameTime = 0.001;
    private const float SecondsToSkipCutscene = 0.59f;
    private const float SecondsToSkipCutsceneDrumMode = 1.18f;

    /// <summary>The real seconds of a beat.</summary>
    public float crotchet => coming.crotchet;

    /// <summary>The game seconds of a beat. Tweens and routines count these, and they are longer or shorter while a level plays at another speed.</summary>
    public float unscaledCrotchet => crotchet * ZVTime.speed;
    public float visualCrotchet => crotchet * VisualBeat;

    public int crotchetsPerBar
    {
        get => coming.beats;
        set
        {
            if (value is < 1 or > MaxBeatsInBar)
            {
                Log.Warning($"A bar of {value} beats is left out");
                return;
            }
            var bar = crotchet * value;
            if (latency > bar)
            {
                latency = bar - LatencyMargin;
                Log.Warning("Latency altered to be below default, may be unstable.");
            }
            coming.beats = value;
            RefreshBarLength();
        }
    }

    /// <summary>Sets the tempo now.</summary>
    public void SetBPM(float _bpm, bool adjustForSpeed = true)
    {
        if (!IsTempo(_bpm))
            return;
        coming.bpm = adjustForSpeed ? _bpm * ZVTime.speed : _bpm;
        if (!hasSeenBar)
            seen.bpm = coming.bpm;
        RefreshBarLength();
        latency = MathF.Min(latency, crotchet * crotchetsPerBar - LatencyMargin);
        SetTimeToSkipCutscenes();
    }

    /// <summary>Players who drum need longer to hold a button, so that they skip nothing by accident.</summary>
    public void SetTimeToSkipCutscenes()
    {
        if (game is { } g)
            g.HoldDurationToSkipCutscene = NearestBPMMultiple(scnGame.drumMode ? SecondsToSkipCutsceneDrumMode : SecondsToSkipCutscene);
    }

    /// <summary>Changes the tempo from a beat of the coming bar on.</summary>
    public void AddBPMChange(float beat, float bpm, bool adjustForSpeed = true)
    {
        if (!IsTempo(bpm))
            return;
        coming.Change(beat, adjustForSpeed ? bpm * ZVTime.speed : bpm);
        RefreshBarLength();
    }

    /// <summary>
    /// Seconds from the start of the bar to a beat. The bar is the coming one; a beat below 0 comes before it. Near the end of a bar, when the
    /// next one may already be prepared, the flag chooses the bar that the player sees.
    /// </summary>
    public float BeatToTime(float beat, bool calledCloseToNextBarMaybe = false)
    {
        if (calledCloseToNextBarMaybe)
            return seen.SecondsTo(beat);
        return beat < 0 && isInEndOfBar ? beat * seen.lastCrotchet : coming.SecondsTo(beat);
    }

    /// <summary>The beat at a time, in seconds from the start of the bar that the player sees.</summary>
    public float TimeToBeatRefreshOnBar(double time) => seen.BeatAfter(time);

    /// <summary>The time so many beats after another one of the bar that the player sees, or of the coming one. Both are on the sound clock.</summary>
    public double TimeAfter(double time, float beats)
    {
        if (beats == 0)
            return time;
        var bar = IsInComingBar(time) ? coming : seen;
        var from = bar.BeatAt(time);
        return time + bar.SecondsTo(from + beats) - bar.SecondsTo(from);
    }

    /// <summary>The beat of the coming bar, from 0, at a time of the sound clock. It is negative before the bar.</summary>
    public float BeatOfComingBar(double time)
    {
        var fromStart = time - coming.start;
        return fromStart < 0 && isInEndOfBar ? (float)(fromStart / seen.lastCrotchet) : coming.BeatAfter(fromStart);
    }

    /// <summary>The beat that the player sees, from 0, on which the running action was due.</summary>
    public float dueBeat => seen.BeatAt(actionDue ?? visualPos);

    /// <summary>
    /// Where beats begin that a tag places now, in beats from the start of the coming bar. They keep their own beat of the bar that the player
    /// sees while their press is still to come. Otherwise they begin anew, moved by half beats to where they are nearest to now. At the end of a
    /// bar they wait for their beat of the next one, so that a tag can be in time for the first beat.
    /// </summary>
    /// <param name="toPress">How many beats after the start the player presses.</param>
    public float StartInTag(float ownBeat, float toPress)
    {
        if (meansComingBar)
            return ownBeat;
        var now = actionDue ?? visualPos;
        // Each hit of a beat has the same answer, however early or late it is.
        var beatTime = now - hitLate;
        var isInComingBar = IsInComingBar(beatTime);
        var start = (isInComingBar ? coming : seen).TimeOf(ownBeat);
        var barEnd = isInComingBar ? coming.start + coming.length : coming.start;
        // Counted in seconds of the song: at every speed, the same tags wait.
        if ((beatTime - start) * ZVTime.speed > LateHitSeconds && (barEnd - beatTime) * ZVTime.speed < EndOfBarSeconds)
            return isInComingBar ? coming.beats + ownBeat : ownBeat;
        var own = BeatOfComingBar(start);
        if (CanPress(own))
            return own;
        // So a rhythm of several events keeps its shape. Just between two half beats, all of them take the later one, whatever the rounding.
        var nearest = own + MathF.Round(2 * (BeatOfComingBar(now) - own) + 0.01f) / 2;
        return CanPress(nearest) ? nearest : nearest + 0.5f;

        bool CanPress(float from)
        {
            var press = BeatToTime(from + toPress);
            var needed = MathF.Min(SecondsToReact / ZVTime.speed, (press - BeatToTime(from)) / 2);
            return coming.start + press - now > needed - SameTime;
        }
    }

    public float DurationBeatsToTime(float startBeat, float durationInCrotchets, bool calledCloseToNextBarMaybe = false)
    {
        var isInRunningBar = calledCloseToNextBarMaybe || isInEndOfBar;
        var seconds = BeatToTime(startBeat + durationInCrotchets, isInRunningBar) - BeatToTime(startBeat, isInRunningBar);
        return MathF.Max(0, seconds) * ZVTime.speed;
    }

    /// <summary>The same from the current beat on.</summary>
    public float DurationBeatsToTime(float durationInCrotchets, bool calledCloseToNextBarMaybe = false) =>
        DurationBeatsToTime(currentBeat, durationInCrotchets, calledCloseToNextBarMaybe);

    /// <summary>
    /// The shortest musical length that is not shorter than this many seconds: some whole beats, or a half, a quarter and so on of one.
    /// </summary>
    public float NearestBPMMultiple(float goal)
    {
        var beats = goal / crotchet;
        return crotchet * (beats < 0.5f ? MathF.Pow(2, MathF.Ceiling(MathF.Log2(beats))) : MathF.Ceiling(beats));
    }

    /// <summary>
    /// What happens in the last beats of a bar keeps its tempo, although the next bar is already prepared and may have another one.
    /// </summary>
    private bool isInEndOfBar => betweenPrebarAndBar && hasSeenBar && !runsAheadOfBar;

    private bool IsInComingBar(double time) => time > coming.start - SameTime;

    /// <summary>If the tempo was changed while the bar is running, its remaining beats follow the new tempo.</summary>
    private void FollowTempo()
    {
        if (!betweenPrebarAndBar && coming.changes.Count == 0 && hasSeenBar && seen.lastBpm != coming.bpm)
            seen.Change(lastBeat, coming.bpm);
    }

    private void RefreshBarLength() => coming.length = MathF.Min(coming.SecondsTo(coming.beats), MaxBarSeconds);

    private static bool IsTempo(float bpm)
    {
        if (bpm is > 0 and <= MaxBPM)
            return true;
        Log.Warning($"A tempo of {bpm} is left out");
        return false;
    }
}
