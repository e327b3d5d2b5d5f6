namespace ZVLevelEditor;

/// <summary>Changes the tempo from its beat on.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, sortOffset: -9, constantConditionalsOnly: true)]
public sealed partial class LevelEvent_SetBeatsPerMinute : LevelEvent_Base
{
    [JsonProperty, FloatInfo(1, 1000), BPMCalculator]
    public float beatsPerMinute { get; set; } = 100;
}
