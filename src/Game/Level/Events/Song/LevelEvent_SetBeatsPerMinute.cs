namespace ZVLevelEditor;

/// <summary>Changes the tempo from its beat on.</summary>
[LevelEventInfo(
    LevelEventExecutionTime.OnPrebar,
    sortOffset: -9,
    constantConditionalsOnly: true,
    actsOnItsOwnBar: true,
    changesTiming: true,
    categories: [EventCategory.Song]
)]
public sealed class LevelEvent_SetBeatsPerMinute : LevelEvent_Base
{
    private const float AtOnce = 0.001f;

    [JsonProperty, FloatInfo(1, 1000), BPMCalculator]
    public float beatsPerMinute { get; set; } = 100;

    public override string GetTooltipText() => $"{beatsPerMinute} BPM";

    /// <summary>Runs whatever the event's tag is, because all other events of the bar are placed by the tempo.</summary>
    public override void Run()
    {
        if (MathF.Abs(beat - 1) < AtOnce)
            conductor.SetBPM(beatsPerMinute);
        conductor.AddBPMChange(beat - 1, beatsPerMinute);
    }
}
