namespace Zomvara;

// Beats that repeat, and the voice that counts players in before oneshots.
public partial class scnGame
{
    /// <summary>One switch for each loop number: while it is on, the loops with this number make beats.</summary>
    public bool[] beatAlarm = [.. Enumerable.Repeat(element: true, GC.MaxBeatloopIDCount)];
    public List<scrBeatLoop> beatLoops = [];
    public scrBeatLoopOneshot?[] beatLoopsOneshot = new scrBeatLoopOneshot?[GC.MaxBeatloopIDCount];

    /// <summary>The loop of a shadow row has the number of its host's loop plus this.</summary>
    public int shadowIdBeatOffset = 100;

    private static AudioGroup? oneshotVoiceGroup => ZVUtils.GetMixerGroup("ZVGSVoice");
    private static AudioGroup? oneshotClicksGroup => ZVUtils.GetMixerGroup("ZVGSClicks");

    /// <summary>Starts a loop of classic beats. If the same loop exists already, it is switched on again.</summary>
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

    /// <summary>Starts oneshots at even distances. Their pace can change later.</summary>
    /// <param name="customBoomInterval">Crotchets from one to the next; 0 stands for two ticks.</param>
    public scrBeatLoopOneshot OnBeatOneshotConstInterval(int i, int rowID, float startBeat, float tick, float customBoomInterval = 0)
    {
        // Nothing could stop the old loop any more.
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

    /// <summary>With spillover, the oneshots of a bar go on at the distance of the last bar, not on its first beat.</summary>
    public void SetOneshotSpillover(int i, bool spillover)
    {
        if (OneshotLoop(i) is { } loop)
            loop.spilloverDelay = spillover;
    }

    public void ChangeLoopOneshot(int i, float startBeat, float tick, float customBeatInterval = 0, bool kill = false) =>
        OneshotLoop(i)?.AddLoopChange(startBeat, tick, customBeatInterval, kill);

    /// <summary>Changes the pace of the oneshots at this beat, and counts in before it.</summary>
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

    /// <summary>Counts in from this beat on, and changes the pace of the oneshots after that.</summary>
    public void ChangeLoopOneshotSimple(int i, float startBeat, float tick, bool sayReady, bool sayGo, float _customBoomInterval = 0)
    {
        OneshotWarn(sayReady ? startBeat + 2 * tick : startBeat, tick, _customBoomInterval, sayReady, sayGo);
        ChangeLoopOneshot(i, startBeat + Interval(tick, _customBoomInterval) * (sayReady ? 2 : 1), tick, _customBoomInterval);
    }

    public void KillOneshot(int i, float startBeat) => ChangeLoopOneshot(i, startBeat, 0, 0, kill: true);

    /// <summary>Counts in with voice and clicks: "get, set, go", or "ready, get, set, go".</summary>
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

    private static float Interval(float tick, float custom) => custom == 0 ? 2 * tick : custom;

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
