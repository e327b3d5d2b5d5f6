namespace ZVLevelEditor;

public enum PulseAction
{
    Decrement,
    Increment,
    Custom,
    Remove,
}

/// <summary>Moves the pulse of a free-time pattern on.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, defaultRow: 0)]
public sealed partial class LevelEvent_PulseFreeTimeBeat : LevelEvent_Base
{
    [JsonProperty, ToggleGroup(icons: true)]
    public PulseAction action { get; set; }

    [JsonProperty, InputField("beats")]
    public float hold { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableCustomPulseIf)), IntInfo(0, 6), PulsePicker]
    public int customPulse { get; set; }

    public bool EnableCustomPulseIf() => action == PulseAction.Custom;
}
