using Zomvara;

namespace ZVLevelEditor;

/// <summary>Fades an overlay from one colour to another. What is off is taken from the overlay as it is then.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed class LevelEvent_CustomFlash : LevelEvent_Base, IDurationHaver
{
    /// <summary>Slower changes are no flashes: nobody needs them weaker.</summary>
    private const float SlowSeconds = 3;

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

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (background && rooms.Contains(scrVfxControl.TopCameraIndex))
                return;
            var seconds = Seconds(duration);
            var allowed = Persistence.GetFlashIntensity() / 100f;
            var brightness = allowed + (1 - allowed) * Eases.Evaluate(Ease.InSine, MathF.Min(seconds / SlowSeconds, 1));
            var strength = reducedStrength is { } reduced && game.reducedFlash ? Math.Clamp(reduced, 0, 100) / 100f : 1;
            foreach (var room in rooms)
            {
                var overlay = background ? Vfx.GetRoomBackgroundOverlay(room) : Vfx.GetRoomOverlay(room);
                var now = overlay.sprite.color;
                overlay.TweenColorFromTo(
                    Shade(startColor, startOpacity * strength / 100, now),
                    Shade(endColor, endOpacity / 100f, now),
                    seconds,
                    ease
                );
            }

            Color Shade(ColorOrPalette? color, float? opacity, Color now) =>
                (color?.ToColor() ?? now).WithAlpha(opacity ?? now.a).WithBrightness(brightness);
        });
}
