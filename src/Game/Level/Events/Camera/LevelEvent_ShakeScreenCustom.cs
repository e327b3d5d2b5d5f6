namespace ZVLevelEditor;

/// <summary>Shakes the picture as strongly and as long as the author likes.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_ShakeScreenCustom : LevelEvent_Base
{
    [JsonProperty]
    public EditorShakeType shakeType { get; set; }

    [JsonProperty, FloatInfo(0)]
    public float duration { get; set; } = 0.5f;

    [JsonProperty, FloatInfo(0, 50)]
    public float amplitude { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableFrequencyIf)), FloatInfo(0, 50)]
    public float frequency { get; set; } = 10;

    [JsonProperty(enableIfMethod: nameof(EnableFadeOutIf)), Checkbox]
    public bool fadeOut { get; set; }

    /// <summary>The duration counts beats, not seconds.</summary>
    [JsonProperty, ToggleGroup]
    public bool useBeats { get; set; }

    public bool EnableFrequencyIf() => shakeType != EditorShakeType.Normal;

    public bool EnableFadeOutIf() => shakeType is EditorShakeType.Smooth or EditorShakeType.Rotate;
}
