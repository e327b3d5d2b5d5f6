namespace Zomvara;

// Beats, beat loops, and the count-in of oneshot rows. Beats count in crotchets from 0 at the bar's start; a tick of 999 is the row's own.
public partial class scnGame
{
    private const float RowTick = 999;
    private const int PauseBeat = 6;

    /// <summary>While the clock scrubs, beats are made for the last bars before the destination only.</summary>
    private const int ScrubBarsWithBeats = 3;

    /// <summary>No music has more at once. A level that asks for them would stop the picture.</summary>
    private const int MostBeats = 2000;

    public List<Beat> beats = [];
    private bool toldOfTooManyBeats;

    /// <summary>A loop plays while the alarm of its number is on.</summary>
    public bool[] beatAlarm = [.. Enumerable.Repeat(element: true, GC.MaxBeatloopIDCount)];
    public List<scrBeatLoop> beatLoops = [];
    public scrBeatLoopOneshot?[] beatLoopsOneshot = new scrBeatLoopOneshot?[GC.MaxBeatloopIDCount];

    /// <summary>A shadow row's loop has the number of its host's, plus this.</summary>
    public int shadowIdBeatOffset = 100;

    private static AudioGroup? oneshotVoiceGroup => ZVUtils.GetMixerGroup("ZVGSVoice");
    private static AudioGroup? oneshotClicksGroup => ZVUtils.GetMixerGroup("ZVGSClicks");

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
            : Live(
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
            : Live(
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

    /// <summary>Seven pulses at seconds of song time.</summary>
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
        return Live(new BeatClassic(rowID).Add7BeatsFreetime(times, playerDrives7thBeat, _isLenientMargins));
    }

    /// <summary>Chosen boxes at seconds from the bar's start.</summary>
    public BeatClassic? AddBeatFreeFlex(int rowID, int[] arrBeatboxes, float[] arrTimesFSAB, float[]? arrReleaseTimesFSAB = null) =>
        arrTimesFSAB.Length == 0 || HasTooManyBeats() || IsSkippedByScrub(arrTimesFSAB[^1])
            ? null
            : Live(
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
        return Live(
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

    /// <summary>Starts a loop, or switches on the one that is there.</summary>
    public void OnBeatClassic(
        int i,
        int _rowID,
        float _startbeat,
        float _tick = RowTick,
        int _cyclefreq = 1,
        SwingBeatType beattype = SwingBeatType.Normal,
        bool offOtherBeats = false,
        float customswing = 0
    )
    {
        if (beatLoops.Exists(l => l.i == i && l.rowID == _rowID && l.startbeat == _startbeat && l.tick == _tick))
        {
            beatAlarm[i] = true;
            return;
        }
        SwitchOn(i, offOtherBeats);
        new scrBeatLoop().SetupClassic(i, _rowID, _startbeat, _tick, _cyclefreq, (int)beattype, customswing);
    }

    public void OnBeatHold(
        int _i,
        int _rowID,
        float _startbeat,
        float _tick = RowTick,
        float holdTimeInCrotchets = 1,
        int _cyclefreq = 1,
        bool offOtherBeats = false
    )
    {
        SwitchOn(_i, offOtherBeats);
        new scrBeatLoop().SetupHold(_i, _rowID, _startbeat, _tick, _cyclefreq, holdTimeInCrotchets);
    }

    public void OnBeatOneshotBar(
        int _i,
        int _rowID,
        float _startbeat,
        float _tick = RowTick,
        int _cyclefreq = 1,
        bool offotherbeats = false
    )
    {
        SwitchOn(_i, offotherbeats);
        new scrBeatLoop().SetupOneshot(_i, _rowID, _startbeat, _tick, _cyclefreq);
    }

    public void OnBeat(int id) => beatAlarm[id] = true;

    public void OffBeat(int i) => beatAlarm[i] = false;

    public void OffAllBeatLoops() => Array.Clear(beatAlarm);

    public scrBeatLoopOneshot OnBeatOneshotConstInterval(int i, int rowID, float startBeat, float tick, float customBoomInterval = 0)
    {
        // The one that it replaces could never be stopped any more.
        if (beatLoopsOneshot[i] is { } old)
            beatLoops.Remove(old);
        var loop = beatLoopsOneshot[i] = new scrBeatLoopOneshot();
        loop.Setup(i, rowID, startBeat, tick, customBoomInterval);
        return loop;
    }

    public scrBeatLoopOneshot OnBeatOneshotAndBeep(
        int _i,
        int _rowID,
        float _startbeat,
        float _tick,
        float _customBoomInterval = 0,
        bool sayReady = false,
        bool sayGo = true
    )
    {
        OneshotWarn(_startbeat - Interval(_tick, _customBoomInterval), _tick, _customBoomInterval, sayReady, sayGo);
        return OnBeatOneshotConstInterval(_i, _rowID, _startbeat, _tick, _customBoomInterval);
    }

    public void SetOneshotSpillover(int i, bool spillover)
    {
        if (OneshotLoop(i) is { } loop)
            loop.spilloverDelay = spillover;
    }

    public void ChangeLoopOneshot(int i, float startBeat, float tick, float customBeatInterval = 0, bool kill = false) =>
        OneshotLoop(i)?.AddLoopChange(startBeat, tick, customBeatInterval, kill);

    /// <summary>Counts in before the change.</summary>
    public void ChangeLoopOneshotAndBeep(
        int i,
        float startBeat,
        float tick,
        float customBoomInterval = 0,
        bool kill = false,
        bool sayReady = false,
        bool sayGo = true
    )
    {
        OneshotWarn(startBeat - Interval(tick, customBoomInterval), tick, customBoomInterval, sayReady, sayGo);
        ChangeLoopOneshot(i, startBeat, tick, customBoomInterval, kill);
    }

    /// <summary>Counts in from this beat, and changes after it.</summary>
    public void ChangeLoopOneshotSimple(int i, float startBeat, float tick, bool sayReady, bool sayGo, float _customBoomInterval = 0)
    {
        OneshotWarn(sayReady ? startBeat + 2 * tick : startBeat, tick, _customBoomInterval, sayReady, sayGo);
        ChangeLoopOneshot(i, startBeat + Interval(tick, _customBoomInterval) * (sayReady ? 2 : 1), tick, _customBoomInterval);
    }

    public void KillOneshot(int i, float startBeat) => ChangeLoopOneshot(i, startBeat, 0, 0, kill: true);

    /// <summary>Says and clicks "get, set, go" (and "ready" before them).</summary>
    public void OneshotWarn(float _sayGetBeat, float _tick, float customBoomInterval = 0, bool sayReady = false, bool sayGo = true)
    {
        var interval = Interval(_tick, customBoomInterval);
        var get = AfterPause(_sayGetBeat);
        var set = AfterPause(_sayGetBeat + _tick);
        var go = AfterPause(_sayGetBeat + interval);
        Say(get, "Get", "sndClickMid");
        Say(set, "Set", "sndClickMid");
        if (sayGo)
            Say(go, "Go", "sndClickHi");
        if (sayReady)
            Say(AfterPause(_sayGetBeat - interval), "Ready", "sndClickLow");
        var period = (set - get) * conductor.crotchet;
        scrExecuteOnCertainBeat.Add(() => currentLevel.BeepGet(period), get);
        scrExecuteOnCertainBeat.Add(() => currentLevel.BeepSet(period), set);
        scrExecuteOnCertainBeat.Add(() => currentLevel.BeepGo(period), go);
    }

    public void OneshotWarnSimple(float startBeat, bool startOnReady, bool sayGo, float _tick, float customBoomInterval = 0) =>
        OneshotWarn(startOnReady ? startBeat + 2 * _tick : startBeat, _tick, customBoomInterval, startOnReady, sayGo);

    public void OneshotSayReady(float sayReadyBeat, float tick, float customBoomInterval = 0, bool sayGo = true) =>
        OneshotWarn(sayReadyBeat + Interval(tick, customBoomInterval), tick, customBoomInterval, sayReady: true, sayGo);

    public void OneshotSayGetSet(float _sayGetBeat, float _tick, float customBoomInterval = 0, bool sayGo = true) =>
        OneshotWarn(_sayGetBeat, _tick, customBoomInterval, sayReady: false, sayGo);

    public void StopBeatsFromRow(int rowID, bool killHalfwayPlayingSounds = true)
    {
        if (rows[rowID].rowType is RowType.Classic or RowType.Hold)
            foreach (var box in rows[rowID].ent?.classicRowController.beatboxes ?? [])
                box.Flatten();
        for (var i = beats.Count - 1; i >= 0; i--)
            if (i < beats.Count && beats[i].rowID == rowID)
                beats[i].DestroyBeat(killSounds: true, killHalfwayPlayingSounds, cutHeldSounds: true);
    }

    public void RefreshBeatSkipAesthetics()
    {
        foreach (var row in rows)
            row.RefreshBeatSkipAesthetic();
    }

    public void RefreshSyncopationAesthetics()
    {
        foreach (var row in rows)
            row.RefreshSyncopationAesthetic();
    }

    private static float Interval(float tick, float custom) => custom == 0 ? 2 * tick : custom;

    private T Live<T>(T beat)
        where T : Beat
    {
        beats.Add(beat);
        return beat;
    }

    private bool HasTooManyBeats()
    {
        if (beats.Count < MostBeats)
            return false;
        if (!toldOfTooManyBeats)
            Log.Warning($"The level asks for more than {MostBeats} beats at once; the rest is left out");
        return toldOfTooManyBeats = true;
    }

    private bool IsSkippedByScrub(float lastPulse) =>
        conductor.isScrubbing && (lastPulse < conductor.barLength || conductor.scrubDestination > conductor.barNumber + ScrubBarsWithBeats);

    private void SwitchOn(int loop, bool offOthers)
    {
        if (offOthers)
            OffAllBeatLoops();
        beatAlarm[loop] = true;
    }

    private scrBeatLoopOneshot? OneshotLoop(int i)
    {
        if (beatLoopsOneshot.ElementAtOrDefault(i) is { } loop)
            return loop;
        Log.Warning($"There is no stream of oneshots {i} to change");
        return null;
    }

    private float AfterPause(float beat) => currentLevel.pauseOn7thBeat && beat >= PauseBeat ? beat + 1 : beat;

    private void Say(float beat, string word, string click)
    {
        var time = beat * conductor.crotchet;
        if (currentLevel.shouldQoruSayOneshot)
            conductor.PlayBeat("sndQoru - ZVGS_" + word, time, 1, oneshotVoiceGroup);
        conductor.PlayBeat(click, time, 1, oneshotClicksGroup);
    }
}
