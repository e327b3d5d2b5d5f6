namespace Zomvara;

// How levels and events make beats. Times are in crotchets from the start of the bar unless the name says otherwise.
public partial class scnGame
{
    /// <summary>As a tick, this number stands for the row's own tick.</summary>
    private const float RowTick = 999;

    /// <summary>While the song clock jumps ahead, beats are only made for the last bars before its destination.</summary>
    private const int ScrubBarsWithBeats = 3;

    /// <summary>No song needs as many beats at once. A level that asked for more would make the game stand still.</summary>
    private const int MaxBeats = 1000;

    /// <summary>The beats that are waiting or running.</summary>
    public List<Beat> beats = [];
    private bool warnedOfTooManyBeats;

    public BeatClassic? AddBeat(
        int rowID,
        float startBeat,
        float tick = RowTick,
        SwingBeatType beattype = SwingBeatType.Normal,
        float customswing = 0,
        float holdTime = 0,
        int length = 7,
        SoundData? customBeatsound = null
    )
    {
        var row = rows[rowID];
        if (tick == RowTick)
            tick = row.tick;
        return HasTooManyBeats() || IsSkippedByScrub(conductor.BeatToTime((length - 1) * tick + startBeat))
            ? null
            : Track(
                new BeatClassic(rowID).Add7BeatsClassic(
                    startBeat,
                    tick,
                    beattype,
                    customswing,
                    0,
                    row.syncoBeat,
                    row.syncoSwing,
                    length,
                    customBeatsound
                )
            );
    }

    public BeatClassic? AddBeatHold(
        int rowID,
        float startBeat,
        float tick = RowTick,
        float holdTimeInCrotchets = 1,
        int length = 7,
        SoundData? customBeatsound = null
    )
    {
        if (tick == RowTick)
            tick = rows[rowID].tick;
        return HasTooManyBeats() || IsSkippedByScrub(conductor.BeatToTime((length - 1) * tick + startBeat))
            ? null
            : Track(
                new BeatClassic(rowID).Add7BeatsClassic(
                    startBeat,
                    tick,
                    SwingBeatType.Normal,
                    0,
                    holdTimeInCrotchets,
                    -1,
                    0,
                    length,
                    customBeatsound
                )
            );
    }

    /// <summary>Makes a classic beat whose seven pulses come at these seconds of the song.</summary>
    public BeatClassic? AddBeatFree(
        int rowID,
        float[] arrTimes,
        bool playerDrives7thBeat = false,
        bool _isLenientMargins = false,
        float offset = 0
    )
    {
        if (conductor.isScrubbing || HasTooManyBeats())
            return null;
        var times = offset == 0 ? arrTimes : Array.ConvertAll(arrTimes, t => t + offset);
        return Track(new BeatClassic(rowID).Add7BeatsFreetime(times, playerDrives7thBeat, _isLenientMargins));
    }

    /// <summary>Makes a classic beat that lights chosen boxes at chosen times, in seconds from the start of the bar.</summary>
    public BeatClassic? AddBeatFreeFlex(int rowID, int[] arrBeatboxes, float[] arrTimesFSAB, float[]? arrReleaseTimesFSAB = null) =>
        arrTimesFSAB.Length == 0 || HasTooManyBeats() || IsSkippedByScrub(arrTimesFSAB[^1])
            ? null
            : Track(
                new BeatClassic(rowID).Add7BeatsFreetimeFlexible(
                    arrBeatboxes,
                    arrTimesFSAB,
                    arrReleaseTimesFSAB,
                    playerDrives7thBeat: false,
                    isLenientMargins: false,
                    -1,
                    null
                )
            );

    public BeatOneshot? AddBeatOneshot(
        int rowID,
        float startBeat,
        float tick = RowTick,
        OneshotPulseType pulseType = OneshotPulseType.Wave,
        string customHitSound = "",
        float delay = 0,
        float delayBeatOffset = 0,
        float visualFreezeBeatOverride = 0,
        int subdivCount = 1,
        int subdivIndex = 0,
        bool isBurnshot = false,
        float holdDuration = 0,
        float holdCueOffset = 0
    )
    {
        if (conductor.isScrubbing || HasTooManyBeats())
            return null;
        if (tick == RowTick)
            tick = rows[rowID].tick;
        return Track(
            new BeatOneshot(rowID).AddBeatOneShot(
                startBeat,
                tick,
                pulseType,
                customHitSound,
                delay,
                delayBeatOffset,
                visualFreezeBeatOverride,
                subdivCount,
                subdivIndex,
                isBurnshot,
                holdDuration,
                holdCueOffset
            )
        );
    }

    /// <summary>Stops all beats with their sounds, or only those of one bar. -1 stands for all bars.</summary>
    public void StopBeats(bool killHalfwayPlayingSounds, int bar)
    {
        foreach (var row in rows)
        {
            if (row.ent is not { } drawn)
                continue;
            foreach (var box in drawn.classicRowController.beatboxes)
                box.Flatten();
            drawn.oneshotRowController.FlattenWaves();
            drawn.subdivisionSpotlightController.Kill();
            // A held beat belongs to an earlier bar, so it ends only when all bars do.
            if (bar == -1)
                drawn.playerBox.DropHold();
        }
        for (var i = beats.Count - 1; i >= 0; i--)
            if (i < beats.Count)
                beats[i].DestroyBeat(killSounds: true, killHalfwayPlayingSounds, cutHeldSounds: true, bar);
        conductor.scheduledSounds.Stop(onlyComingBar: bar != -1, evenIfPlaying: killHalfwayPlayingSounds);
    }

    /// <summary>The song clock skipped so many seconds: beats and their sounds come that much earlier.</summary>
    public void MoveBackBeats(double time)
    {
        foreach (var beat in beats.ToArray())
            beat.MoveBackBy(time);
        presses.ForgetTimes();
        conductor.scheduledSounds.MoveBack(time, conductor.audioPos);
    }

    public void StopBeatsFromRow(int rowID, bool killHalfwayPlayingSounds = true)
    {
        if (rows[rowID].rowType is RowType.Classic or RowType.Hold)
            foreach (var box in rows[rowID].ent?.classicRowController.beatboxes ?? [])
                box.Flatten();
        for (var i = beats.Count - 1; i >= 0; i--)
            if (i < beats.Count && beats[i].rowID == rowID)
                beats[i].DestroyBeat(killSounds: true, killHalfwayPlayingSounds, cutHeldSounds: true);
    }

    private T Track<T>(T beat)
        where T : Beat
    {
        beats.Add(beat);
        return beat;
    }

    public bool HasTooManyBeats()
    {
        if (beats.Count < MaxBeats)
            return false;
        if (!warnedOfTooManyBeats)
            Log.Warning($"The level asks for more than {MaxBeats} beats at once; the rest is left out");
        return warnedOfTooManyBeats = true;
    }

    private bool IsSkippedByScrub(float lastPulse) =>
        conductor.isScrubbing && (lastPulse < conductor.barLength || conductor.scrubDestination > conductor.barNumber + ScrubBarsWithBeats);
}
