namespace ZVLevelEditor;

/// <summary>Starts a pattern whose later pulses are placed by hand.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, defaultRow: 0)]
public sealed partial class LevelEvent_AddFreeTimeBeat : LevelEvent_Base
{
    /// <summary>The box on which it starts, from 0; 6 is the hit.</summary>
    [JsonProperty, IntInfo(0, 6), PulsePicker]
    public int pulse { get; set; }

    [JsonProperty, InputField("beats")]
    public float hold { get; set; }
}
