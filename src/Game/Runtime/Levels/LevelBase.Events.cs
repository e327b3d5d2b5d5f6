using ZVLevelEditor;

namespace Zomvara;

// The names by which others reach the level's events, bars and tags.
public partial class LevelBase
{
    /// <summary>The document's own list of events.</summary>
    public List<LevelEvent_Base> levelEvents = [];

    /// <summary>How many floating texts events have made.</summary>
    public int floatingTextsCreatedCount;

    public List<LevelEvent_Base>?[] levelEventsPerBar => eventRunner.levelEventsPerBar;
    public BarLengths crotchetsInEachBar => eventRunner.crotchetsInEachBar;
    public List<BPMChange> bpmChanges => eventRunner.bpmChanges;
    public List<LevelEvent_SetCrotchetsPerBar> cpbEvents => eventRunner.cpbEvents;
    public List<LevelEvent_Base> dynamicallyAddedEvents => eventRunner.dynamicallyAddedEvents;
    public List<AudioSource> metronomeAudioSources => eventRunner.metronomeAudioSources;
    public Dictionary<string, List<LevelEvent_Base>> taggedEvents => tagGroups.taggedEvents;
    public bool runningFromTag => tagGroups.runningFromTag;
    public TaggedEventType runningTagEventType => tagGroups.runningTagEventType;

    /// <inheritdoc cref="LevelEventRunner.CalculateCrotchetsInEachBar"/>
    public void CalculateCrotchetsInEachBar(List<LevelEvent_Base> events) => eventRunner.CalculateCrotchetsInEachBar(events);

    /// <inheritdoc cref="LevelEventRunner.AddDynamically"/>
    public bool AddDynamically(LevelEvent_Base levelEvent) => eventRunner.AddDynamically(levelEvent);

    /// <inheritdoc cref="LevelEventRunner.mustLoadInNextFrame"/>
    internal bool mustLoadInNextFrame => eventRunner.mustLoadInNextFrame;

    /// <summary>Prepares the events of the document. The level is ready when this has ended.</summary>
    public virtual IEnumerator<Wait> LoadCustomAssets() => eventRunner.Load();

    /// <summary>Runs a latency ahead of each bar.</summary>
    public void basePreactions() => eventRunner.StartPrebar();

    /// <summary>Runs as each bar begins.</summary>
    public void baseActions() => eventRunner.StartBar();

    /// <inheritdoc cref="LevelEventRunner.Guard"/>
    public static void Guard(LevelEvent_Base levelEvent, Action<LevelEvent_Base> run) => LevelEventRunner.Guard(levelEvent, run);
}
