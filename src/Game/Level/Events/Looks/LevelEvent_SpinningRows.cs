/*
 * Describes one step in joining, turning, merging or splitting rows around a main row. The action
 * decides which other settings are enabled, and most of those rules build on EnableDurationIf,
 * which relies on the order of the enum.
 */
namespace ZVLevelEditor;

/// <summary>
/// Connect and Disconnect must stay before Rotate: actions from Rotate on are treated as having a
/// duration.
/// </summary>
public enum SpinningRowsAction
{
    Connect,
    Disconnect,
    Rotate,
    ConstantRotation,
    WavyRotation,
    Merge,
    Split,
}

/// <summary>Joins rows around a main row and turns them.</summary>
[LevelEventInfo(defaultRow: 0)]
public sealed partial class LevelEvent_SpinningRows : LevelEvent_Base, IDurationHaver
{
    [JsonProperty]
    public SpinningRowsAction action { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableToRowIf)), Row]
    public int toRow { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableAngleIf)), InputField("º")]
    public float angle { get; set; }

    /// <summary>
    /// Null leaves the present amplitude alone, whereas 0 eases the swing away.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableWavyIf)), InputField("º"), Off]
    public float? amplitude { get; set; } = 0;

    /// <summary>
    /// Counts swings per beat, so 0.25 means one swing in four beats; null keeps the present
    /// frequency.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableWavyIf)), InputField("/beat"), Off]
    public float? frequency { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableEffectsIf)), Checkbox]
    public bool doEffects { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableDurationIf)), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableDurationIf))]
    public Ease ease { get; set; } = Ease.Linear;

    public bool EnableToRowIf() => action == SpinningRowsAction.Connect;

    /// <summary>
    /// A wavy rotation has a duration but is set by amplitude and frequency instead of an angle.
    /// </summary>
    public bool EnableAngleIf() => EnableDurationIf() && action != SpinningRowsAction.WavyRotation;

    public bool EnableWavyIf() => action == SpinningRowsAction.WavyRotation;

    public bool EnableEffectsIf() => action == SpinningRowsAction.Merge;

    public bool EnableDurationIf() => action >= SpinningRowsAction.Rotate;
}
