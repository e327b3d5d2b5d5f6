namespace ZVLevelEditor;

/// <summary>Fades a room's picture.</summary>
[LevelEventInfo]
public sealed partial class LevelEvent_FadeRoom : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, IntInfo(0, 100), SliderAlpha]
    public int opacity { get; set; } = 100;

    [JsonProperty, InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;
}
