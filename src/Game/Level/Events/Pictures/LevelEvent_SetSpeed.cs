namespace ZVLevelEditor;

/// <summary>Eases the speed of all that moves.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_SetSpeed : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, FloatInfo(0), InputField("x")]
    public float speed { get; set; } = 1;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;
}
