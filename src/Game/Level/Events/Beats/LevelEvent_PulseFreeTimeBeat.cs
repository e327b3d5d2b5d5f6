namespace ZVLevelEditor;

public enum PulseAction
{
    Decrement,
    Increment,
    Custom,
    Remove,
}

/// <summary>The next pulse of a free-time beat. It does nothing by itself: the event that started the beat takes it in.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, defaultRow: 0, rowKind: RowKind.Classic, choosesRow: true, block: "FreeTimeBeat")]
public sealed class LevelEvent_PulseFreeTimeBeat : LevelEvent_Base
{
    [JsonProperty, ToggleGroup(icons: true)]
    public PulseAction action { get; set; }

    [JsonProperty, InputField("beats")]
    public float hold { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableCustomPulseIf)), IntInfo(0, 6), PulsePicker]
    public int customPulse { get; set; }

    public bool EnableCustomPulseIf() => action == PulseAction.Custom;

    /// <summary>The box, from 0, that pulses after this one.</summary>
    public int PulseAfter(int current) =>
        Math.Clamp(
            action switch
            {
                PulseAction.Decrement => current - 1,
                PulseAction.Increment => current + 1,
                PulseAction.Custom => customPulse,
                _ => current,
            },
            0,
            6
        );
}
