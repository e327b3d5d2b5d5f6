using ZVLevelEditor;

namespace Zomvara;

/// <summary>Groups of events that start together when their tag is run: by another event, a hit, a miss, a line of dialogue.</summary>
public partial class LevelBase
{
    /// <summary>Levels before this version space a tag's events by their beats within the bar alone.</summary>
    private const int FirstVersionWithWholeSpacing = 53;

    /// <summary>Tags that run each other on the same beat would never let the frame end.</summary>
    private const int MostTagRunsInAFrame = 500;

    private int frameOfTagRuns;

    private int tagRunsInFrame;

    public Dictionary<string, List<LevelEvent_Base>> taggedEvents = [];

    /// <summary>An event is being started by its tag.</summary>
    public bool runningFromTag;
    public TaggedEventType runningTagEventType;

    [LevelCall]
    public void RunTag(string tag) =>
        RunEventsWithTag(tag, -1, runPreEvent: false, legacyTaggedEvents, TaggedEventType.All, chooseOneRandomly: false);

    [LevelCall]
    public void RunTagWithType(string tag, TaggedEventType typeToRun) =>
        RunEventsWithTag(tag, -1, runPreEvent: false, legacyTaggedEvents, typeToRun, chooseOneRandomly: false);

    [LevelCall]
    public void RunRandomTagWithType(string tag, TaggedEventType typeToRun) =>
        RunEventsWithTag(tag, -1, runPreEvent: false, legacyTaggedEvents, typeToRun, chooseOneRandomly: true);

    [LevelCall]
    public void RunEventWithTag(string tag) =>
        RunEventsWithTag(tag, -1, runPreEvent: false, legacy: false, TaggedEventType.All, chooseOneRandomly: false);

    /// <summary>Runs every tag that contains all these texts.</summary>
    public void RunTagContaining(bool legacy, TaggedEventType typeToRun, params string[] tags) =>
        RunTagContainingGeneric(taggedEvents, legacy, typeToRun, tags);

    public void RunTagContaining(bool legacy, params string[] tags) =>
        RunTagContainingGeneric(taggedEvents, legacy, TaggedEventType.All, tags);

    public void RunTagContainingGeneric(Dictionary<string, List<LevelEvent_Base>> dict, bool legacy, params string[] tags) =>
        RunTagContainingGeneric(dict, legacy, TaggedEventType.All, tags);

    public void RunTagContainingGeneric(
        Dictionary<string, List<LevelEvent_Base>> dict,
        bool legacy,
        TaggedEventType typeToRun,
        params string[] tags
    )
    {
        foreach (var tag in dict.Keys)
            if (Array.TrueForAll(tags, t => tag.Contains(t, StringComparison.Ordinal)))
                RunEventsWithTag(tag, -1, runPreEvent: false, legacy || legacyTaggedEvents, typeToRun, chooseOneRandomly: false);
    }

    /// <summary>Switches off a tag, and those that are the same but for pieces in square brackets.</summary>
    [LevelCall]
    public void DisableTag(string tag) => SetTagsActive(active: false, t => t == tag || ZVUtils.ExcludeSquareBracketed(t) == tag);

    /// <summary>Switches a tag on, and the one that it is without its pieces in square brackets.</summary>
    [LevelCall]
    public void EnableTag(string tag)
    {
        var bare = ZVUtils.ExcludeSquareBracketed(tag);
        SetTagsActive(active: true, t => t == tag || t == bare);
    }

    [LevelCall]
    public void DisableTagsContaining(string tag) => SetTagsActive(active: false, t => t.Contains(tag, StringComparison.Ordinal));

    [LevelCall]
    public void DisableTagContaining(string tag) => DisableTagsContaining(tag);

    [LevelCall]
    public void EnableTagsContaining(string tag) => SetTagsActive(active: true, t => t.Contains(tag, StringComparison.Ordinal));

    [LevelCall]
    public void EnableTagContaining(string tag) => EnableTagsContaining(tag);

    /// <summary>
    /// Starts a tag's events from a beat of the bar that is seen (below 0: from now). They keep the spacing that they have in the level.
    /// </summary>
    [LevelCall]
    public void RunEventsWithTag(string tag, float beat, bool runPreEvent, bool legacy, TaggedEventType typeToRun, bool chooseOneRandomly)
    {
        if (!taggedEvents.TryGetValue(tag, out var all) || all.Count == 0 || RunsWithoutEnd(tag))
            return;
        if (beat < 0)
            beat = conductor.TimeToBeatRefreshOnBar(conductor.visualPos - conductor.startOfNextBarRefreshOnlyOnBar);

        List<LevelEvent_Base> chosen = chooseOneRandomly
            ? [all[RXRandom.Range(0, all.Count)]]
            : [.. all.OrderBy(static e => e.bar1000timesbeat)];
        // The first one sets the spacing, even if it does not run itself.
        var anchor = chosen[0];
        var withinBars = legacy || data!.settings.version < FirstVersionWithWholeSpacing;
        foreach (var levelEvent in chosen)
        {
            if (!levelEvent.tagActive || !BelongsTo(levelEvent, typeToRun))
                continue;
            var offset = withinBars ? levelEvent.beat - anchor.beat : AbsoluteBeat(levelEvent) - AbsoluteBeat(anchor);
            if (conductor.isScrubbingRefreshOnBar)
                RunFromTag(levelEvent, typeToRun);
            else
                scrExecuteOnCertainBeat.Add(() => RunFromTag(levelEvent, typeToRun), beat + offset, calledCloseToNextBarMaybe: true);
        }
    }

    private bool RunsWithoutEnd(string tag)
    {
        if (frameOfTagRuns != Time.frameCount)
        {
            frameOfTagRuns = Time.frameCount;
            tagRunsInFrame = 0;
        }
        if (++tagRunsInFrame == MostTagRunsInAFrame)
            Log.Error($"[LevelBase] The tag \"{tag}\" runs itself without end; it is stopped.");
        return tagRunsInFrame >= MostTagRunsInAFrame;
    }

    private static bool BelongsTo(LevelEvent_Base levelEvent, TaggedEventType type) =>
        levelEvent is LevelEvent_TagAction
        || type == TaggedEventType.All
        || levelEvent is LevelEvent_PlaySound == (type == TaggedEventType.OnlySound);

    private float AbsoluteBeat(LevelEvent_Base levelEvent) =>
        LevelEvent_Base.BarAndBeatToAbsoluteBeat(levelEvent.barAndBeat, crotchetsInEachBar);

    private void RunFromTag(LevelEvent_Base levelEvent, TaggedEventType typeToRun)
    {
        // One tag may run another: each leaves the marks as it found them.
        var (wasRunning, typeBefore) = (runningFromTag, runningTagEventType);
        runningFromTag = true;
        runningTagEventType = typeToRun;
        Guard(levelEvent, static e => e.Run());
        runningFromTag = wasRunning;
        runningTagEventType = typeBefore;
    }

    private void SetTagsActive(bool active, Predicate<string> which)
    {
        foreach (var (tag, events) in taggedEvents)
            if (which(tag))
                foreach (var levelEvent in events)
                    levelEvent.tagActive = active;
    }
}
