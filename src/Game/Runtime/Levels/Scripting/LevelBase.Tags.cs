using ZVLevelEditor;

namespace Zomvara;

// Calls that run, enable and disable tags.
public partial class LevelBase
{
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

    /// <summary>Runs the events of every tag whose name contains all these texts.</summary>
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
        foreach (var (tag, _) in tagGroups.Search(dict, name => Array.TrueForAll(tags, t => name.Contains(t, StringComparison.Ordinal))))
            RunEventsWithTag(tag, -1, runPreEvent: false, legacy || legacyTaggedEvents, typeToRun, chooseOneRandomly: false);
    }

    /// <summary>Disables a tag, and all tags that differ from it only by parts in square brackets.</summary>
    [LevelCall]
    public void DisableTag(string tag) => tagGroups.SetActive(active: false, t => t == tag || ZVUtils.ExcludeSquareBracketed(t) == tag);

    /// <summary>Enables a tag, and the tag of the same name without its parts in square brackets.</summary>
    [LevelCall]
    public void EnableTag(string tag)
    {
        var bare = ZVUtils.ExcludeSquareBracketed(tag);
        tagGroups.SetActive(active: true, t => t == tag || t == bare);
    }

    [LevelCall]
    public void DisableTagsContaining(string tag) => tagGroups.SetActive(active: false, t => t.Contains(tag, StringComparison.Ordinal));

    [LevelCall]
    public void DisableTagContaining(string tag) => DisableTagsContaining(tag);

    [LevelCall]
    public void EnableTagsContaining(string tag) => tagGroups.SetActive(active: true, t => t.Contains(tag, StringComparison.Ordinal));

    [LevelCall]
    public void EnableTagContaining(string tag) => EnableTagsContaining(tag);

    /// <summary>
    /// Runs the events of a tag, spaced as they are in the level. The first one runs on this beat of the current bar; -1 is now.
    /// </summary>
    [LevelCall]
    public void RunEventsWithTag(
        string tag,
        float beat,
        bool runPreEvent,
        bool legacy,
        TaggedEventType typeToRun,
        bool chooseOneRandomly
    ) => tagGroups.Run(tag, beat, legacy, typeToRun, chooseOneRandomly);
}
