using Zomvara;

namespace ZVLevelEditor;

/// <summary>Fades an overlay from one colour to another. A value that is switched off begins as the overlay is at that moment.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.VisualFX, EventCategory.Environment])]
public sealed class LevelEvent_CustomFlash : LevelEvent_Base, IDurationHaver
{
    /// <summary>
    /// A change that takes longer than this isn't a flash, so it stays as it is for players who have chosen reduced flashing.
    /// </summary>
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

    /// <summary>Covers only what is behind the rows.</summary>
    [JsonProperty, ToggleGroup]
    public bool background { get; set; }

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 2;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>How strong the flash is: less for players who have chosen reduced flashing.</summary>
    [JsonProperty(enableIfMethod: nameof(EnabledReducedStrengthIf)), IntInfo(0, 100), Slider("%"), Off]
    public int? reducedStrength { get; set; } = 50;

    public bool EnabledReducedStrengthIf() => isAdvanced || reducedStrength.HasValue || Persistence.GetReducedFlash();

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (!fields.Has(nameof(startOpacity)) && OldOpacity(fields[nameof(startColor)], startColor) is { } start)
            startOpacity = start;
        if (!fields.Has(nameof(endOpacity)) && OldOpacity(fields[nameof(endColor)], endColor) is { } end)
            endOpacity = end;
    }

    /// <summary>In old files the opacity is part of the colour.</summary>
    private static int? OldOpacity(JsonValue text, ColorOrPalette? color) =>
        text.DecodeString()?.Length == HexWithAlpha && color?.alpha is { } alpha ? (int)(alpha * 100) : null;

    public override void Run() =>
        RunOnBeat(() =>
        {
            if (background && rooms.Contains(scrVfxControl.TopCameraIndex))
                return;
            var seconds = Seconds(duration);
            var allowed = Persistence.GetFlashIntensity() / 100f;
            var strength = reducedStrength is { } reduced && game.reducedFlash ? Math.Clamp(reduced, 0, 100) / 100f : 1;
            foreach (var room in rooms)
            {
                var overlay = background ? Vfx.GetRoomBackgroundOverlay(room) : Vfx.GetRoomOverlay(room);
                var now = overlay.sprite.color;
                // Slow changes that quickly replace each other flicker as much as short ones.
                var calm = MathF.Min(seconds, overlay.secondsSinceFlash);
                var brightness = allowed + (1 - allowed) * Eases.Evaluate(Ease.InSine, MathF.Min(calm / SlowSeconds, 1));
                overlay.TweenColorFromTo(
                    Shade(startColor, startOpacity * strength / 100),
                    Shade(endColor, endOpacity / 100f),
                    seconds,
                    ease
                );

                Color Shade(ColorOrPalette? color, float? opacity) =>
                    (color?.ToColor() ?? now).WithAlpha(opacity ?? now.a).WithBrightness(brightness);
            }
        });
}
