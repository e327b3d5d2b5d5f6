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

    public override void Run()
    {
        var level = game.currentLevel;
        if (Action is not (TagAction.Run or TagAction.RunAll or TagAction.RunRandom))
            RunOnBeat(RunOthers);
        else if (level.runningFromTag)
            RunOnBeat(level.runningTagEventType == TaggedEventType.OnlySound ? RunSounds : RunOthers);
        else if (conditionalDuration > 0)
            RunOnBeat(RunBoth);
        else
            RunInHalves();
    }

    /// <summary>Both halves count as one run of this event: otherwise a tag that may run only once would lose its second half.</summary>
    private void RunInHalves()
    {
        var halfHasRun = false;
        RunOnBeat(() => RunHalf(RunOthers), forceNoIncrementTimesRun: true);
        // The sound clock runs the sounds, one beat later less the latency. At a fast tempo, that is before the others.
        RunOnBeat(() => RunHalf(RunSounds), beatOverrideZI: beat, forceNoIncrementTimesRun: true, forceMinusLatency: true);

        void RunHalf(Action run)
        {
            if (halfHasRun)
                timesRun++;
            halfHasRun = true;
            run();
        }
    }

    private void RunBoth()
    {
        RunOthers();
        RunSounds();
    }

    private void RunOthers() => RunTag(TaggedEventType.OnlyNonSound);

    private void RunSounds() => RunTag(TaggedEventType.OnlySound);

    private void RunTag(TaggedEventType type)
    {
        var level = game.currentLevel;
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
