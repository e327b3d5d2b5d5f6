using System.Diagnostics;
using System.Runtime.InteropServices;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Prepares the events of a level's document while the level loads, and starts them bar by bar while it plays.</summary>
public sealed class LevelEventRunner(LevelBase level) : ZVClass
{
    /// <summary>An event in a later bar than this is left out: no song is that long, and each bar costs memory.</summary>
    public const int LastBar = 100_000;

    /// <summary>How many events others may add while they prepare: a file can ask for endless repetitions in one line.</summary>
    private const int MaxAddedEvents = 20_000;

    /// <summary>Oneshots whose claps are closer than this, in beats, fall together.</summary>
    private const float SameBeat = 0.001f;

    /// <summary>The number by which files name the layer over all rooms.</summary>
    private const int OnTopRoom = 4;

    private const long MaxGarbageBytes = 64L << 20;

    /// <summary>So long may events prepare before the loading sign gets a frame.</summary>
    private static readonly TimeSpan longestSlice = TimeSpan.FromMilliseconds(12);

    /// <summary>A film has a thousand pictures that load in less time. With one in each frame, the player would wait for half a minute.</summary>
    private static readonly TimeSpan smallPicture = TimeSpan.FromMilliseconds(4);

    private float firstBPMFound;
    private int loadingFrame;
    private long loadingSince;

    /// <summary>The events of each bar, by bar number; null for a bar without events.</summary>
    public List<LevelEvent_Base>?[] levelEventsPerBar { get; private set; } = [];

    public BarLengths crotchetsInEachBar { get; private set; } = new([]);

    /// <summary>Every tempo that an event of the level sets.</summary>
    public List<BPMChange> bpmChanges { get; } = [];

    /// <summary>Every change of the bars' length.</summary>
    public List<LevelEvent_SetCrotchetsPerBar> cpbEvents { get; } =
    [
        new()
        {
            bar = 1,
            beat = 1,
            crotchetsPerBar = LevelBase.DefaultCrotchetsPerBar,
        },
    ];

    /// <summary>Events that other events have made while they prepared.</summary>
    public List<LevelEvent_Base> dynamicallyAddedEvents { get; } = [];

    /// <summary>The clicks that the editor plays in this bar.</summary>
    public List<AudioSource> metronomeAudioSources { get; } = [];

    /// <summary>
    /// The events have prepared long enough in this frame. What takes long, such as a list of pictures, asks this before each step: the loading
    /// sign must move, and the player can leave.
    /// </summary>
    public bool mustLoadInNextFrame
    {
        get
        {
            if (loadingFrame != Time.frameCount)
                (loadingFrame, loadingSince) = (Time.frameCount, Stopwatch.GetTimestamp());
            return Stopwatch.GetElapsedTime(loadingSince) >= longestSlice;
        }
    }

    /// <summary>Adds the changes of bar length among these events to the known ones, and works out the length of every bar.</summary>
    public void CalculateCrotchetsInEachBar(List<LevelEvent_Base> events)
    {
        cpbEvents.AddRange(events.OfType<LevelEvent_SetCrotchetsPerBar>());
        crotchetsInEachBar = new BarLengths(cpbEvents);
    }

    /// <summary>Adds an event that another one made while it prepared. False when there are too many.</summary>
    public bool AddDynamically(LevelEvent_Base levelEvent)
    {
        if (dynamicallyAddedEvents.Count >= MaxAddedEvents || levelEvent.bar > LastBar)
            return false;
        dynamicallyAddedEvents.Add(levelEvent);
        if (dynamicallyAddedEvents.Count == MaxAddedEvents)
            Log.Warning($"[LevelBase] The level repeats its events more than {MaxAddedEvents} times; the rest is left out.");
        return true;
    }

    /// <summary>Prepares all events. The level is ready when this has ended.</summary>
    public IEnumerator<Wait> Load()
    {
        var document = level.data!;
        var levelEvents = level.levelEvents;
        if (scnGame.levelToLoadSource != LevelSource.InternalPath)
            game.handControllerOnTop.shouldShow = false;
        if (!string.IsNullOrEmpty(document.settings.inkFile))
            ink?.Load(document.settings.inkFile);
        else if (level.levelType == LevelType.Cutscene)
            ink?.Load("diaCutscenes");
        if (level.ModExists("adaptRowsToRoomHeight"))
            foreach (var room in game.rooms)
                room.rowSeparationTiedToRoomHeight = true;
        ResetRoomEffects();
        CalculateCrotchetsInEachBar(levelEvents);

        foreach (var levelEvent in levelEvents)
        {
            if (mustLoadInNextFrame)
                yield return Wait.Frame;
            StartPreparing(levelEvent);
        }
        levelEvents.AddRange(dynamicallyAddedEvents);
        MergeOneshotCues();
        SortIntoBars();
        if (firstBPMFound <= 0)
            firstBPMFound = LevelBase.DefaultBPM;

        while (!levelEvents.TrueForAll(static e => e.prepared))
            yield return Wait.Frame;
        if (level.budget.tooLarge is not null)
            yield break;
        // Sounds are decoded in the background; a clip can play before all of it is read.
        if (!Audio.NotesOnly)
            foreach (var clip in level.preparedAudioClips.Values)
                _ = clip.Load();
        // A large texture that is first drawn in the middle of the song would make the game stall.
        var decodedBytes = 0L;
        foreach (var texture in scrVfxControl.textureCache.Values.Select(static cached => cached.texture).OfType<Texture2D>().ToArray())
        {
            while (mustLoadInNextFrame)
                yield return Wait.Frame;
            for (var preparing = texture.Prepare(smallPicture); preparing.MoveNext(); )
                yield return preparing.Current;
            decodedBytes += 4L * texture.width * texture.height;
            if (decodedBytes < MaxGarbageBytes)
                continue;
            // The graphics card has the pixels now. By itself, the garbage collector would let hundreds of megabytes gather.
            System.GC.Collect(System.GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            decodedBytes = 0;
        }
        yield return Wait.Frame;

        ResetRoomEffects();
        foreach (var room in game.rooms)
            room.SetPremultiplyAlpha(!level.oldRoomBlending);
        if (level.booleansDefaultToTrue)
            level.SetAllBooleans();
        yield return Wait.Frame;
    }

    /// <summary>Runs a latency ahead of each bar, so that sounds can be scheduled in time.</summary>
    public void StartPrebar()
    {
        var bar = conductor.barNumber;
        if (level.levelType == LevelType.Boss && level.Is1HP)
            level.OnLowHealthEveryPrebar();
        if (bar == 0 || level.data is null)
            return;
        if (bar == 1)
            StartFirstBar(level.data);
        if (level.failedLevel)
            return;

        // Tempo, length and song come first: they decide when the bar begins and ends, and the other events place their beats and sounds by
        // that.
        Run<LevelEvent_SetBeatsPerMinute>();
        Run<LevelEvent_SetCrotchetsPerBar>();
        Run<LevelEvent_PlaySong>();
        // A song may wait for its tag or its condition, or have no name: then the bars begin without music.
        if (!conductor.songStarted)
            conductor.PlayNoSong();
        foreach (var levelEvent in EventsOf(bar))
            if (levelEvent is not (LevelEvent_SetBeatsPerMinute or LevelEvent_SetCrotchetsPerBar or LevelEvent_PlaySong))
                RunPrebar(levelEvent);
        if (editorMode && !conductor.isScrubbing)
            PlayMetronome();

        void Run<T>()
            where T : LevelEvent_Base
        {
            foreach (var levelEvent in EventsOf(bar))
                if (levelEvent is T)
                    RunPrebar(levelEvent);
        }
    }

    /// <summary>Runs as each bar begins.</summary>
    public void StartBar()
    {
        var bar = conductor.barNumber;
        if (bar == 0 || level.data is null)
            return;
        foreach (var room in game.rooms)
            room.ClearPictureCaches();
        if (level.failedLevel)
            return;
        foreach (var levelEvent in EventsOf(bar))
            if (
                levelEvent.executionTime == LevelEventExecutionTime.OnBar
                && (!levelEvent.waitsForTag || level.runTaggedEventsWhileScrubbing)
            )
                Guard(levelEvent, static e => e.Run());
    }

    /// <summary>Runs a step of one event. When it fails, the log names the event, and all others go on.</summary>
    public static void Guard(LevelEvent_Base levelEvent, Action<LevelEvent_Base> run)
    {
        try
        {
            run(levelEvent);
        }
        catch (Exception e)
        {
            // An event can run in every frame, and fail each time.
            if (levelEvent.hasFailed)
                return;
            levelEvent.hasFailed = true;
            Log.Exception(e, $"[LevelBase] {levelEvent.type} at bar {levelEvent.bar}, beat {levelEvent.beat}");
        }
    }

    private ReadOnlySpan<LevelEvent_Base> EventsOf(int bar) => CollectionsMarshal.AsSpan(levelEventsPerBar.ElementAtOrDefault(bar));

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
        // An event that names a room twice still acts there once.
        else if (levelEvent.rooms.Length > 1)
            levelEvent.rooms = [.. levelEvent.rooms.Distinct()];
        if (levelEvent is LevelEvent_PlaySong song)
        {
            if (firstBPMFound == 0)
                firstBPMFound = song.bpm;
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
        foreach (var oneshot in level.levelEvents.OfType<LevelEvent_AddOneshotBeat>())
        {
            // No position lies before its bar, so a shot only moves to an earlier one.
            if (anchor is null || anchor.bar >= oneshot.bar || MathF.Abs(anchor.absoluteClapPos - oneshot.absoluteClapPos) >= SameBeat)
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
        foreach (var levelEvent in level.levelEvents)
            if (levelEvent.bar <= LastBar)
                last = Math.Max(last, levelEvent.bar);
            else
                Log.Warning($"[LevelBase] {levelEvent.type} at bar {levelEvent.bar} lies behind every song and is left out.");
        levelEventsPerBar = new List<LevelEvent_Base>?[last + 1];
        foreach (var levelEvent in level.levelEvents)
            if (levelEvent.bar >= 0 && levelEvent.bar <= last)
                (levelEventsPerBar[levelEvent.bar] ??= []).Add(levelEvent);
    }

    // While playing

    private void StartFirstBar(ZVLevelData document)
    {
        conductor.SetBPM(firstBPMFound);
        if (!level.runFirstActionBarInPreactions && document.settings.firstBeatBehavior != FirstBeatBehavior.RunEventsOnPrebar)
            return;
        // Only what runs on its beat can catch up with the song clock, when that begins with a jump to a later bar.
        if (game.barToScrubTo > conductor.barNumber)
            return;
        foreach (var levelEvent in EventsOf(1))
            if (levelEvent is { beat: 1, executionTime: LevelEventExecutionTime.OnBar, waitsForTag: false } and not LevelEvent_ShowHands)
                levelEvent.executionTime = LevelEventExecutionTime.OnPrebar;
    }

    private static void RunPrebar(LevelEvent_Base levelEvent)
    {
        Guard(levelEvent, static e => e.RunPrebar());
        if (levelEvent.executionTime == LevelEventExecutionTime.OnPrebar)
            Guard(levelEvent, static e => e.Run());
    }

    private void PlayMetronome()
    {
        metronomeAudioSources.Clear();
        var group = ZVUtils.GetMixerGroup("MetronomeClicks");
        var (first, others) = editor.xmasSeason ? ("sndSleighHi", "sndSleighLo") : ("sndMetronomeClickHigh", "sndMetronomeClickMid");
        for (var beat = 0; beat < conductor.crotchetsPerBar; beat++)
            if (
                conductor.PlayBeat(beat == 0 ? first : others, conductor.BeatToTime(beat), 1, group, useGlobalBeatSound: false) is
                { } source
            )
                metronomeAudioSources.Add(source);
    }
}
