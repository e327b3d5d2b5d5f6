/*
 * Lets one event run, enable or disable the events of a tag, with sounds and everything else
 * handled as separate passes. RunPrebar schedules the sounds ahead, Run does the rest on the beat,
 * and RunTaggedSounds does the sounds when this event is itself run by a tag. If the conditions
 * last for a duration, Run does both passes as one action. All paths end in RunTag, which picks
 * the level's method.
 */
using Zomvara;

namespace ZVLevelEditor;

public enum TagAction
{
    Run,
    RunAll,
    Enable,
    Disable,
    EnableAll,
    DisableAll,
    RunRandom,
}

/// <summary>Runs, enables or disables the events of a tag.</summary>
[LevelEventInfo(categories: [EventCategory.Utility])]
public sealed class LevelEvent_TagAction : LevelEvent_Base
{
    [
        JsonProperty,
        Dropdown(
            [
                nameof(TagAction.Run),
                nameof(TagAction.RunAll),
                nameof(TagAction.RunRandom),
                nameof(TagAction.Enable),
                nameof(TagAction.Disable),
                nameof(TagAction.EnableAll),
                nameof(TagAction.DisableAll),
            ],
            multiline: true
        )
    ]
    public TagAction Action { get; set; }

    [JsonProperty, InputField(characterLimit: 200)]
    public string? Tag { get; set; } = "";

    public override string? GetTooltipText() => Action == TagAction.Run ? Tag : $"{ZVString.GetEnumValue(Action)}\n{Tag}";

    public override TaggedEventType partsInTag => TaggedEventType.All;

    private bool RunsEvents => Action is TagAction.Run or TagAction.RunAll or TagAction.RunRandom;

    /// <summary>
    /// In time for the first beat of the bar, the sounds come first. They don't count: otherwise a tag that may run only once would have nothing
    /// but sounds.
    /// </summary>
    public override void RunPrebar()
    {
        // With a conditional duration nobody knows yet when the conditions come true, so the
        // sounds are left to RunBoth.
        if (RunsEvents && conditionalDuration == 0)
            RunOnBeat(RunSounds, forceNoIncrementTimesRun: true, startsSounds: true);
    }

    public override void Run()
    {
        // Enabling and disabling have no sound pass, so they go through RunOthers and happen once.
        // RunBoth remains for a running action with a conditional duration, outside a tag's run.
        var soundsComeApart = !RunsEvents || game.currentLevel.runningFromTag || conditionalDuration == 0;
        RunOnBeat(soundsComeApart ? RunOthers : RunBoth);
    }

    public override void RunTaggedSounds()
    {
        // Run leaves out the sounds while a tag runs the event, so they come from here. Run does
        // the counting; counting here too would make one run two.
        if (RunsEvents)
            RunOnBeat(RunSounds, forceNoIncrementTimesRun: true);
    }

    private void RunBoth()
    {
        RunOthers();
        RunSounds();
    }

    private void RunOthers() => RunTag(TaggedEventType.OnlyNonSound);

    private void RunSounds() => RunTag(TaggedEventType.OnlySound);

    /// <summary>
    /// The type matters only to the three running actions; the other four ignore it.
    /// </summary>
    private void RunTag(TaggedEventType type)
    {
        var level = game.currentLevel;
        // The tag is resolved at each run, so values in it are those of that moment. A null tag
        // counts as empty.
        var which = level.WithValues(Tag ?? "");
        // While the song clock winds forward, a tag doesn't run itself again.
        if (conductor.isScrubbingRefreshOnBar && tag == which)
            return;
        switch (Action)
        {
            case TagAction.Run:
                level.RunTagWithType(which, type);
                break;
            case TagAction.RunAll:
                level.RunTagContaining(legacy: false, type, which);
                break;
            case TagAction.RunRandom:
                level.RunRandomTagWithType(which, type);
                break;
            case TagAction.Enable:
                level.EnableTag(which);
                break;
            case TagAction.Disable:
                level.DisableTag(which);
                break;
            case TagAction.EnableAll:
                level.EnableTagsContaining(which);
                break;
            case TagAction.DisableAll:
                level.DisableTagsContaining(which);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(Action));
        }
    }
}
