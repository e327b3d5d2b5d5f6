namespace Zomvara;

// How fast the beats come, and from beats to seconds and back.
public sealed partial class scrConductor
{
    /// <summary>What a level file may ask for: far above any music, and still so slow that a frame can keep up.</summary>
    public const int MostBeatsInBar = 10_000;
    private const float FastestBPM = 100_000;

    /// <summary>How much shorter than a bar the latency stays.</summary>
    private const float LatencyMargin = 0.01f;
    private const float SecondsToSkipCutscene = 0.59f;
    private const float SecondsToSkipCutsceneDrumMode = 1.18f;

    public float crotchet => 60 / bpm;
    public float unscaledCrotchet => crotchet * ZVTime.speed;
    public float visualCrotchet => crotchet * VisualBeat;

    public int crotchetsPerBar
    {
        get => _crotchetsperbar;
        set
        {
            if (value is < 1 or > MostBeatsInBar)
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
            _crotchetsperbar = value;
            RefreshBarLength();
        }
    }

    /// <summary>Sets the tempo now.</summary>
    public void SetBPM(float _bpm, bool adjustForSpeed = true)
    {
        if (!IsTempo(_bpm))
            return;
        bpm = adjustForSpeed ? _bpm * ZVTime.speed : _bpm;
        if (crotchetRefreshOnlyOnBar == 0)
            crotchetRefreshOnlyOnBar = crotchet;
        RefreshBarLength();
        latency = MathF.Min(latency, crotchet * crotchetsPerBar - LatencyMargin);
        if (game is { } g)
            g.HoldDurationToSkipCutscene = NearestBPMMultiple(scnGame.drumMode ? SecondsToSkipCutsceneDrumMode : SecondsToSkipCutscene);
    }

    /// <summary>A new tempo from a beat of the coming bar on.</summary>
    public void AddBPMChange(float beat, float bpm, bool adjustForSpeed = true)
    {
        if (!IsTempo(bpm))
            return;
        newestBPMChange = adjustForSpeed ? bpm * ZVTime.speed : bpm;
        var place = bpmChangesInBar.FindIndex(c => c.beat > beat);
        bpmChangesInBar.Insert(place < 0 ? bpmChangesInBar.Count : place, new BPMChange(beat, newestBPMChange));
        RefreshBarLength();
    }

    /// <summary>
    /// Seconds from the bar's start to a beat: of the coming bar, or (for what is asked near a bar's end, when the next one may have been
    /// prepared already) of the one that is seen.
    /// </summary>
    public float BeatToTime(float beat, bool calledCloseToNextBarMaybe = false)
    {
        var seen = calledCloseToNextBarMaybe && crotchetRefreshOnlyOnBar > 0;
        return BeatToTime(
            beat,
            calledCloseToNextBarMaybe ? bpmChangesInBarRefreshOnBar : bpmChangesInBar,
            seen ? crotchetRefreshOnlyOnBar : crotchet
        );
    }

    /// <summary>The beat at a time from the start of the bar that is seen.</summary>
    public float TimeToBeatRefreshOnBar(double time)
    {
        if (!hasCalculatedBPMChangeTimesOnBar)
            RefreshBPMChangesOnBar();
        BPMChange? last = null;
        foreach (var change in bpmChangesInBarRefreshOnBar)
            if (change.time <= time)
                last = change;
        return (float)(last is null ? time / crotchetRefreshOnlyOnBar : last.beat + last.bpm * (time - last.time) / 60);
    }

    public float DurationBeatsToTime(float startBeat, float durationInCrotchets, bool calledCloseToNextBarMaybe = false) =>
        MathF.Max(
            0,
            BeatToTime(startBeat + durationInCrotchets, calledCloseToNextBarMaybe) - BeatToTime(startBeat, calledCloseToNextBarMaybe)
        ) * ZVTime.speed;

    /// <summary>From the beat that is seen now.</summary>
    public float DurationBeatsToTime(float durationInCrotchets, bool calledCloseToNextBarMaybe = false) =>
        DurationBeatsToTime(currentBeat, durationInCrotchets, calledCloseToNextBarMaybe);

    /// <summary>The musical length at or above this many seconds: whole beats, or a beat halved again and again.</summary>
    public float NearestBPMMultiple(float goal)
    {
        var beats = goal / crotchet;
        return crotchet * (beats < 0.5f ? MathF.Pow(2, MathF.Ceiling(MathF.Log2(beats))) : MathF.Ceiling(beats));
    }

    /// <summary>Somebody set another tempo while the bar runs: from its last beat on, its beats follow.</summary>
    private void FollowTempo()
    {
        if (betweenPrebarAndBar || bpmChangesInBar.Count > 0 || startOfNextBarRefreshOnlyOnBar == 0)
            return;
        if (bpmChangesInBarRefreshOnBar is [.., var last] ? last.bpm == bpm : crotchetRefreshOnlyOnBar == crotchet)
            return;
        bpmChangesInBarRefreshOnBar.Add(new BPMChange(0, lastBeat, bpm, BeatToTime(lastBeat, calledCloseToNextBarMaybe: true)));
        newestBPMChangeOnBar = bpm;
    }

    private void RefreshBarLength() => barLength = MathF.Min(BeatToTime(crotchetsPerBar), LongestBarSeconds);

    private void RefreshBPMChangesOnBar()
    {
        bpmChangesInBarRefreshOnBar = bpmChangesInBar.ConvertAll(c => new BPMChange(c.bar, c.beat, c.bpm, BeatToTime(c.beat)));
        newestBPMChangeOnBar = newestBPMChange;
        hasCalculatedBPMChangeTimesOnBar = true;
    }

    private static float BeatToTime(float beat, List<BPMChange> changes, float crotchet)
    {
        float sum = 0,
            from = 0;
        foreach (var change in changes)
        {
            if (change.beat >= beat)
                break;
            sum += crotchet * (change.beat - from);
            crotchet = 60 / change.bpm;
            from = change.beat;
        }
        return sum + crotchet * (beat - from);
    }

    private static bool IsTempo(float bpm)
    {
        if (bpm is > 0 and <= FastestBPM)
            return true;
        Log.Warning($"A tempo of {bpm} is left out");
        return false;
    }
}
