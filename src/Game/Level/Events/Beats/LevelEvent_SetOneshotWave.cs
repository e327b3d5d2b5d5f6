using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes how the line of a oneshot row looks.</summary>
[LevelEventInfo(sortOffset: -1, defaultRow: 0)]
public sealed partial class LevelEvent_SetOneshotWave : LevelEvent_Base
{
    [JsonProperty]
    public WaveType waveType { get; set; }

    [JsonProperty, InputField("%")]
    public int height { get; set; } = 100;

    [JsonProperty, InputField("%")]
    public int width { get; set; } = 100;
}
