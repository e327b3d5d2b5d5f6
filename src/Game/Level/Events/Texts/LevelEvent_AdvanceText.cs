namespace ZVLevelEditor;

/// <summary>Shows the next line of the floating text with the same id.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_AdvanceText : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, DontShow]
    public int id { get; set; }

    /// <summary>In beats; off: as long as the floating text says.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableFadeOutDurationIf)), InputField("beats"), Off]
    public float? fadeOutDuration { get; set; } = 0;

    public float duration
    {
        get => fadeOutDuration ?? 0;
        set => fadeOutDuration = value;
    }

    public bool EnableFadeOutDurationIf() => fadeOutDuration.HasValue;
}
