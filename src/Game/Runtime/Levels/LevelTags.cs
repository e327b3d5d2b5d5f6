using ZVLevelEditor;

namespace Zomvara;

/// <summary>Groups of events that start together when their tag is run: by another event, a hit, a miss, a line of dialogue.</summary>
public sealed class LevelTags(LevelBase level) : ZVClass
{
    /// <summary>Levels before this version space a tag's events by their beats within the bar alone.</summary>
    private const int FirstVersionWithWholeSpacing = 53;

    /// <summary>
    /// Tags that run each other on the same beat would keep the frame from ending, so they are stopped after so many runs.
    /// </summary>
    private const int MaxRunsAtOnce = 500;

    /// <summary>An event that takes part in both starts its sounds first.</summary>
    private static readonly TaggedEventType[] parts = [TaggedEventType.OnlySound, TaggedEventType.OnlyNonSound];

    /// <summary>The log quotes so much of a tag.</summary>
    private const int MaxQuoteLength = 40;

    /// <summary>
    /// How many characters of tags are searched at once. The largest honest levels have some ten thousand in all, and search them a few times
    /// on a beat.
    /// </summary>
    private const int MaxSearchedAtOnce = 5_000_000;

    /// <summary>The sounds of a run and the rest of it are due at the same time, but for rounding.</summary>
    private const double SameMomentSeconds = 0.005;

    /// <summary>
    /// What was drawn for the sounds of a run, or for the rest of it. The other part comes a little later, and belongs to the same event.
    /// </summary>
    private readonly List<(string Tag, TaggedEventType Part, double Due, LevelEvent_Base Event)> drawn = [];

    /// <summary>The frame and the bar in which work is counted: a jump of the song clock runs many bars in one frame.</summary>
    private (int Frame, int Bar) counted;
    private int runs;
    private int searched;

    /// <summary>Tags with more events than they can run.</summary>
    private readonly HashSet<string> crowded = [];

    /// <summary>The events of each tag.</summary>
    public Dictionary<string, List<LevelEvent_Base>> taggedEvents { get; } = [];

    /// <summary>An event is being started by its tag.</summary>
    public bool runningFromTag { get; private set; }

    /// <summary>Which kinds of events are being started.</summary>
    public TaggedEventType runningTagEventType { get; private set; }

    public void Add(string tag, LevelEvent_Base levelEvent)
    {
        var events = taggedEvents.GetOrAdd(tag);
        if (events.Count < LevelBudget.MaxEventsAtOnce)
            events.Add(levelEvent);
        else if (crowded.Add(tag))
            Log.Warning(
                $"[LevelBase] A tag runs {events.Count} events; others of the tag \"{tag.Truncate(MaxQuoteLength)}\" are left out."
            );
    }

    /// <summary>Switches the events of these tags on or off. While an event is off, running its tag passes it over.</summary>
    public void SetActive(bool active, Predicate<string> which)
    {
        foreach (var (_, events) in Search(taggedEvents, which))
        foreach (var levelEvent in events)
            levelEvent.tagActive = active;
    }

    /// <summary>Finds the tags that fit. If a level searches too many at once, it finds no more of them.</summary>
    public IEnumerable<KeyValuePair<string, List<LevelEvent_Base>>> Search(
        Dictionary<string, List<LevelEvent_Base>> tags,
        Predicate<string> which
    )
    {
        BeginMoment();
        foreach (var group in tags)
        {
            if (searched > MaxSearchedAtOnce)
                yield break;
            searched += group.Key.Length + group.Value.Count;
            if (searched > MaxSearchedAtOnce)
                Log.Error(
                    $"[LevelBase] The level searches too many tags at once; the search ends at \"{group.Key.Truncate(MaxQuoteLength)}\"."
                );
            if (which(group.Key))
                yield return group;
        }
    }

    /// <summary>
    /// Runs the events of a tag, spaced as they are in the level. The first one runs on this beat of the current bar; -1 is now.
    /// </summary>
    public void Run(string tag, float beat, bool legacy, TaggedEventType typeToRun, bool chooseOneRandomly)
    {
        if (!taggedEvents.TryGetValue(tag, out var all) || all.Count == 0 || RunsWithoutEnd(tag))
            return;
        var soundsDue = conductor.soundsDue;
        if (beat >= 0)
            soundsDue ??= conductor.seen.TimeOf(beat);

        List<LevelEvent_Base> chosen = chooseOneRandomly ? [Draw(tag, all, typeToRun)] : [.. all.OrderBy(static e => e.bar1000timesbeat)];
        // The others are spaced from the first event, even if that one is switched off or of another kind.
        var anchor = chosen[0];
        var withinBars = legacy || level.data!.settings.version < FirstVersionWithWholeSpacing;
        foreach (var levelEvent in chosen)
        {
            if (!levelEvent.tagActive)
                continue;
            // In old levels, an event of a later bar can lie before the first one. It runs together with it, not in the past.
            var offset = MathF.Max(0, withinBars ? levelEvent.beat - anchor.beat : AbsoluteBeat(levelEvent) - AbsoluteBeat(anchor));
            foreach (var part in parts)
                if (Includes(typeToRun, part) && Includes(levelEvent.partsInTag, part))
                    Schedule(levelEvent, part, beat, offset, soundsDue);
        }
    }

    private LevelEvent_Base Draw(string tag, List<LevelEvent_Base> all, TaggedEventType part)
    {
        // On the first beat of all, everything but the sounds runs ahead of its bar.
        var start = conductor.runsAheadOfBar ? conductor.coming.start : 0;
        var due = conductor.soundsDue ?? Math.Max(start, conductor.actionDue ?? conductor.visualPos);
        var other = drawn.FindIndex(run => run.Tag == tag && run.Part != part && Math.Abs(run.Due - due) < SameMomentSeconds);
        if (other >= 0)
        {
            var sameEvent = drawn[other].Event;
            drawn.RemoveAt(other);
            return sameEvent;
        }
        var chosen = all[RXRandom.Range(0, all.Count)];
        if (part == TaggedEventType.All)
            return chosen;
        // Some runs have only one part, because their conditions have changed.
        if (drawn.Count == MaxRunsAtOnce)
            drawn.RemoveAt(0);
        drawn.Add((tag, part, due, chosen));
        return chosen;
    }

    private void BeginMoment()
    {
        var now = (Time.frameCount, conductor.barNumberMonotonic);
        if (counted == now)
            return;
        counted = now;
        runs = searched = 0;
    }

    private bool RunsWithoutEnd(string tag)
    {
        BeginMoment();
        if (++runs == MaxRunsAtOnce)
            Log.Error($"[LevelBase] The tag \"{tag.Truncate(MaxQuoteLength)}\" runs itself without end; it is stopped.");
        return runs >= MaxRunsAtOnce;
    }

    private static bool Includes(TaggedEventType which, TaggedEventType part) => which == TaggedEventType.All || which == part;

    private void Schedule(LevelEvent_Base levelEvent, TaggedEventType part, float beat, float offset, double? soundsDue)
    {
        // Sounds that nobody could foresee, such as the first one after a hit, start at once. The others keep to the beat that the player sees.
        if (part == TaggedEventType.OnlySound && !conductor.isScrubbing && (soundsDue is not null || offset > 0))
            scrExecuteOnCertainBeat.AddSounds(Run, conductor.TimeAfter(soundsDue ?? conductor.visualPos, offset));
        else if (conductor.isScrubbingRefreshOnBar)
            scrExecuteOnCertainBeat.AddWhileSkipping(Run, offset);
        else if (beat < 0)
            scrExecuteOnCertainBeat.AddAfter(Run, offset);
        else
            scrExecuteOnCertainBeat.Add(Run, beat + offset, calledCloseToNextBarMaybe: true);

        void Run() => RunFromTag(levelEvent, part);
    }

    private float AbsoluteBeat(LevelEvent_Base levelEvent) =>
        LevelEvent_Base.BarAndBeatToAbsoluteBeat(levelEvent.barAndBeat, level.crotchetsInEachBar);

    private void RunFromTag(LevelEvent_Base levelEvent, TaggedEventType typeToRun)
    {
        // An event may run another tag: afterwards the values of the outer run come back.
        var wasRunning = runningFromTag;
        var typeBefore = runningTagEventType;
        runningFromTag = true;
        runningTagEventType = typeToRun;
        if (typeToRun == TaggedEventType.OnlySound)
            LevelBase.Guard(levelEvent, static e => e.RunTaggedSounds());
        else
            LevelBase.Guard(levelEvent, static e => e.Run());
        runningFromTag = wasRunning;
        runningTagEventType = typeBefore;
    }
}
