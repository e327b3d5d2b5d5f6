using System.Diagnostics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>The document's events: made ready while the level loads, started bar by bar while it plays.</summary>
public partial class LevelBase
{
    /// <summary>An event in a later bar than this is left out: no song is that long, and each bar costs memory.</summary>
    public const int LastBar = 100_000;

    /// <summary>So many events may others add while they prepare: a file can ask for endless repetitions in one line.</summary>
    private const int MostAddedEvents = 20_000;

    private const float SameBeat = 0.001f;
    private static readonly TimeSpan longestSlice = TimeSpan.FromMilliseconds(12);
    private const int OnTopRoom = 4;

    /// <summary>The document's own list.</summary>
    public List<LevelEvent_Base> levelEvents = [];

    /// <summary>By bar number; a bar without events has none.</summary>
    public List<LevelEvent_Base>?[] levelEventsPerBar = [];
    public Dictionary<string, AudioClip> preparedAudioClips = [];

    /// <summary>Beats of each bar, by bar number.</summary>
    public int[] crotchetsInEachBar = [DefaultCrotchetsPerBar];
    public List<BPMChange> bpmChanges = [];
    public List<LevelEvent_SetCrotchetsPerBar> cpbEvents =
    [
        new()
        {
            bar = 1,
            beat = 1,
            crotchetsPerBar = DefaultCrotchetsPerBar,
        },
    ];

    /// <summary>What other events make while they prepare.</summary>
    public List<LevelEvent_Base> dynamicallyAddedEvents = [];

    public List<AudioSource> metronomeAudioSources = [];
    public int floatingTextsCreatedCount;
    private bool songPlaysAtFirstBar;
    private float firstBPMFound;

    /// <summary>Appends the level's changes of bar length to those it has, and works out every bar from them.</summary>
    public void CalculateCrotchetsInEachBar(List<LevelEvent_Base> events)
    {
        cpbEvents.AddRange(events.OfType<LevelEvent_SetCrotchetsPerBar>());
        var last = cpbEvents.Max(static e => Math.Clamp(e.bar, 1, LastBar));
        crotchetsInEachBar = new int[last + 1];
        foreach (var change in cpbEvents)
            if (change.bar >= 0 && change.bar <= last)
                crotchetsInEachBar[change.bar] = change.crotchetsPerBar;
        for (var bar = 0; bar <= last; bar++)
            if (crotchetsInEachBar[bar] is < 1 or > scrConductor.MaxBeatsInBar)
                crotchetsInEachBar[bar] = bar == 0 ? DefaultCrotchetsPerBar : crotchetsInEachBar[bar - 1];
    }

    /// <summary>Takes in what another event made while it prepared. False when there are too many.</summary>
    public bool AddDynamically(LevelEvent_Base levelEvent)
    {
        if (dynamicallyAddedEvents.Count >= MostAddedEvents || levelEvent.bar > LastBar)
            return false;
        dynamicallyAddedEvents.Add(levelEvent);
        if (dynamicallyAddedEvents.Count == MostAddedEvents)
            Log.Warning($"[LevelBase] The level repeats its events more than {MostAddedEvents} times; the rest is left out.");
        return true;
    }

    /// <summary>Prepares all events. The level is ready when this has ended.</summary>
    public virtual IEnumerator<Wait> LoadCustomAssets()
    {
        var document = data!;
        if (scnGame.levelToLoadSource != LevelSource.InternalPath)
            game.handControllerOnTop.shouldShow = false;
        if (!string.IsNullOrEmpty(document.settings.inkFile))
            ink?.Load(document.settings.inkFile);
        else if (levelType == LevelType.Cutscene)
            ink?.Load("diaCutscenes");
        if (ModExists("adaptRowsToRoomHeight"))
            foreach (var room in game.rooms)
                room.rowSeparationTiedToRoomHeight = true;
        ResetRoomEffects();
        CalculateCrotchetsInEachBar(levelEvents);

        var slice = Stopwatch.GetTimestamp();
        foreach (var levelEvent in levelEvents)
        {
            StartPreparing(levelEvent);
            // Pictures and patients take their time: the loading sign must not freeze.
            if (Stopwatch.GetElapsedTime(slice) < longestSlice)
                continue;
            yield return Wait.Frame;
            slice = Stopwatch.GetTimestamp();
        }
        levelEvents.AddRange(dynamicallyAddedEvents);
        MergeOneshotCues();
        SortIntoBars();
        if (firstBPMFound <= 0)
            firstBPMFound = DefaultBPM;

        while (!levelEvents.TrueForAll(static e => e.prepared))
            yield return Wait.Frame;
        // Large pictures that are first shown in the middle of the song must not stop it.
        foreach (var picture in Vfx.textureCache.Values.ToArray())
            for (var preparing = picture.texture.Prepare(); preparing.MoveNext(); )
                yield return preparing.Current;
        yield return Wait.Frame;

        ResetRoomEffects();
        foreach (var room in game.rooms)
            room.SetPremultiplyAlpha(!oldRoomBlending);
        if (booleansDefaultToTrue)
            b0 = b1 = b2 = b3 = b4 = b5 = b6 = b7 = b8 = b9 = true;
        yield return Wait.Frame;
    }

    /// <summary>A latency ahead of each bar.</summary>
    public void basePreactions()
    {
        var bar = conductor.barNumber;
        if (levelType == LevelType.Boss && game.rows[1].ent.Exists() && Is1HP)
            OnLowHealthEveryPrebar();
        if (bar == 0 || data is null)
            return;
        if (bar == 1)
            StartFirstBar(data);
        if (failedLevel)
            return;

        // Changes of tempo first: whatever the others place in the bar rests on them.
        foreach (var levelEvent in EventsOf(bar))
            if (levelEvent is LevelEvent_SetBeatsPerMinute)
                Prepare(levelEvent);
        foreach (var levelEvent in EventsOf(bar))
            if (levelEvent is not LevelEvent_SetBeatsPerMinute)
                Prepare(levelEvent);
        if (editorMode && !conductor.isScrubbing)
            PlayMetronome();
    }

    /// <summary>As the bar begins.</summary>
    public void baseActions()
    {
        var bar = conductor.barNumber;
        if (bar == 0 || data is null)
            return;
        foreach (var room in game.rooms)
            room.ClearPictureCaches();
        if (failedLevel)
            return;
        foreach (var levelEvent in EventsOf(bar))
            if (
                levelEvent.executionTime == LevelEventExecutionTime.OnBar
                && (string.IsNullOrEmpty(levelEvent.tag) || levelEvent.tagRunNormally || runTaggedEventsWhileScrubbing)
            )
                Guard(levelEvent, static e => e.Run());
    }

    /// <summary>Runs one event's part. A failure costs that event alone, and the log names it.</summary>
    public static void Guard(LevelEvent_Base levelEvent, Action<LevelEvent_Base> run)
    {
        try
        {
            run(levelEvent);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"[LevelBase] {levelEvent.type} at bar {levelEvent.bar}, beat {levelEvent.beat}");
        }
    }

    private List<LevelEvent_Base> EventsOf(int bar) => (uint)bar < (uint)levelEventsPerBar.Length ? levelEventsPerBar[bar] ?? [] : [];

    // While loading

    private void ResetRoomEffects()
    {
        foreach (var room in game.rooms)
        {
            room.DisableThemeGeneralEffects(paintRows: true);
            room.PreloadFX();
        }
    }

    private void StartPreparing(LevelEvent_Base levelEvent)
    {
        if (levelEvent.rooms is [OnTopRoom, ..])
            levelEvent.rooms = [-1];
        // Nothing happens twice in a room that is named twice.
        else if (levelEvent.rooms.Length > 1)
            levelEvent.rooms = [.. levelEvent.rooms.Distinct()];
        if (levelEvent is LevelEvent_PlaySong song)
        {
            if (firstBPMFound == 0)
                firstBPMFound = song.bpm;
            songPlaysAtFirstBar |= song.bar == 1;
            bpmChanges.Add(new BPMChange(song.bar, song.beat, song.bpm, 0));
        }
        else if (levelEvent is LevelEvent_SetBeatsPerMinute tempo)
            bpmChanges.Add(new BPMChange(tempo.bar, tempo.beat, tempo.beatsPerMinute, 0));

        if (!levelEvent.usesPrepare)
            levelEvent.prepared = true;
        else
            game.StartRoutine(PrepareEvent(levelEvent));
    }

    /// <summary>An event that fails to prepare must not keep the level from starting.</summary>
    private static IEnumerator<Wait> PrepareEvent(LevelEvent_Base levelEvent)
    {
        var preparing = game.StartRoutine(Steps());
        if (!preparing.isDone)
            yield return Wait.For(preparing);
        if (preparing.error is not null)
            Log.Error($"[LevelBase] {levelEvent.type} at bar {levelEvent.bar}, beat {levelEvent.beat} could not be prepared.");
        levelEvent.prepared = true;

        IEnumerator<Wait> Steps()
        {
            for (var steps = levelEvent.Prepare(); steps.MoveNext(); )
                yield return steps.Current;
        }
    }

    /// <summary>Oneshots of two bars whose claps fall together are one cue: they go into the same bar.</summary>
    private void MergeOneshotCues()
    {
        LevelEvent_AddOneshotBeat? anchor = null;
        foreach (var oneshot in levelEvents.OfType<LevelEvent_AddOneshotBeat>())
        {
            if (anchor is null || anchor.bar == oneshot.bar || MathF.Abs(anchor.absoluteClapPos - oneshot.absoluteClapPos) >= SameBeat)
            {
                anchor = oneshot;
                continue;
            }
            var beats = oneshot.beat + StartOf(oneshot.bar) - StartOf(anchor.bar);
            oneshot.bar = anchor.bar;
            oneshot.beat = beats;
        }

        float StartOf(int bar) => LevelEvent_Base.BarAndBeatToAbsoluteBeat(new BarAndBeat(bar, 1), crotchetsInEachBar);
    }

    private void SortIntoBars()
    {
        var last = 0;
        foreach (var levelEvent in levelEvents)
            if (levelEvent.bar <= LastBar)
                last = Math.Max(last, levelEvent.bar);
            else
                Log.Warning($"[LevelBase] {levelEvent.type} at bar {levelEvent.bar} lies behind every song and is left out.");
        levelEventsPerBar = new List<LevelEvent_Base>?[last + 1];
        foreach (var levelEvent in levelEvents)
            if (levelEvent.bar >= 0 && levelEvent.bar <= last)
                (levelEventsPerBar[levelEvent.bar] ??= []).Add(levelEvent);
    }

    // While playing

    private void StartFirstBar(ZVLevelData document)
    {
        conductor.SetBPM(firstBPMFound);
        if (!songPlaysAtFirstBar)
            conductor.PlayNoSong();
        if (!runFirstActionBarInPreactions && document.settings.firstBeatBehavior != FirstBeatBehavior.RunEventsOnPrebar)
            return;
        foreach (var levelEvent in EventsOf(1))
            if (levelEvent is { beat: 1, executionTime: LevelEventExecutionTime.OnBar } and not LevelEvent_ShowHands)
                levelEvent.executionTime = LevelEventExecutionTime.OnPrebar;
    }

    private static void Prepare(LevelEvent_Base levelEvent)
    {
        Guard(levelEvent, static e => e.RunPrebar());
        if (levelEvent is LevelEvent_AddClassicBeat { linkedSetRowXs: { } pattern })
        {
            Guard(pattern, static e => e.RunPrebar());
            Guard(pattern, static e => e.Run());
        }
        if (levelEvent.executionTime == LevelEventExecutionTime.OnPrebar)
            Guard(levelEvent, static e => e.Run());
    }

    private void PlayMetronome()
    {
        metronomeAudioSources.Clear();
        var group = ZVUtils.GetMixerGroup("MetronomeClicks");
        var (high, middle) = editor.xmasSeason ? ("sndSleighHi", "sndSleighLo") : ("sndMetronomeClickHigh", "sndMetronomeClickMid");
        for (var beat = 0; beat < conductor.crotchetsPerBar; beat++)
            if (
                conductor.PlayBeat(beat == 0 ? high : middle, conductor.BeatToTime(beat), 1, group, useGlobalBeatSound: false) is { } source
            )
                metronomeAudioSources.Add(source);
    }
}
