using Zomvara;

namespace ZVLevelEditor;

/// <summary>Fades an overlay from one colour to another. What is off is taken from the overlay as it is then.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_CustomFlash : LevelEvent_Base, IDurationHaver
{
    private const int HexWithAlpha = 8;

    [JsonProperty, ColorInfo(false)]
    public ColorOrPalette? startColor { get; set; } = Color.white;

    [JsonProperty, IntInfo(0, 100), SliderAlpha]
    public int? startOpacity { get; set; } = 100;

    [JsonProperty, ColorInfo(false)]
    public ColorOrPalette? endColor { get; set; } = Color.white;

    [JsonProperty, IntInfo(0, 100), SliderAlpha]
    public int? endOpacity { get; set; } = 0;

    /// <summary>Dims what lies behind the rows instead of the whole picture.</summary>
    [JsonProperty, ToggleGroup]
    public bool background { get; set; }

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 2;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>How much is left of it for players who asked for less flashing.</summary>
    [JsonProperty(enableIfMethod: nameof(EnabledReducedStrengthIf)), IntInfo(0, 100), SliderPercent, Off]
    public int? reducedStrength { get; set; } = 50;

    public bool EnabledReducedStrengthIf() => isAdvanced || reducedStrength.HasValue;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (!fields.Has(nameof(startOpacity)) && OldOpacity(fields[nameof(startColor)], startColor) is { } start)
            startOpacity = start;
        if (!fields.Has(nameof(endOpacity)) && OldOpacity(fields[nameof(endColor)], endColor) is { } end)
            endOpacity = end;
    }

    /// <summary>The opacity was once part of the colour.</summary>
    private static int? OldOpacity(JsonValue text, ColorOrPalette? color) =>
        text.DecodeString()?.Length == HexWithAlpha && color?.alpha is { } alpha ? (int)(alpha * 100) : null;
}
