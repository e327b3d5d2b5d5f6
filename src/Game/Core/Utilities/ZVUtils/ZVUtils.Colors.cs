namespace Zomvara;

// Colours, and the player's settings against flashes.
public static partial class ZVUtils
{
    private static readonly Color[] colorCycle = Array.ConvertAll<uint, Color>(
        [
            0xFFC65B4A,
            0xFFC67F4A,
            0xFF4AC6A7,
            0xFF4AA2C6,
            0xFF4A79C6,
            0xFF4A4AC6,
            0xFF734AC6,
            0xFF964AC6,
            0xFFB64AC6,
            0xFFC64AA4,
            0xFFC64A7F,
        ],
        ARGBToColor
    );

    public static Color ARGBToColor(uint argb) =>
        new((argb >> 16 & 255) / 255f, (argb >> 8 & 255) / 255f, (argb & 255) / 255f, (argb >> 24) / 255f);

    public static Color RGBAToColor(uint rgba) =>
        new((rgba >> 24) / 255f, (rgba >> 16 & 255) / 255f, (rgba >> 8 & 255) / 255f, (rgba & 255) / 255f);

    public static Color GrayColor(float f) => new(f, f, f);

    /// <summary>Picks one of eleven bright colours at random, but not the current one.</summary>
    public static Color CycleColor(Color current)
    {
        while (true)
        {
            var next = colorCycle.GetRandomItem();
            var (r, g, b, a) = (next.r - current.r, next.g - current.g, next.b - current.b, next.a - current.a);
            if (r * r + g * g + b * b + a * a >= 1e-10f)
                return next;
        }
    }

    /// <summary>True when the settings against flashes apply now. The player can exclude custom levels from them.</summary>
    public static bool IsInAccessibilityScope() =>
        scnGame.instance is null
        || scnGame.levelToLoadSource != LevelSource.ExternalPath
        || Persistence.GetAccessibilityScope() == AccessibilityScope.AllLevels && asksForCalm;

    /// <summary>For whoever never touched these settings, custom levels look as always, whatever values they give themselves.</summary>
    private static bool asksForCalm =>
        Persistence.accessibilityScope.isChosen || Persistence.GetFlashIntensity() < 100 || Persistence.GetBackgroundDimming() > 0;

    /// <summary>
    /// Darkens a flash or a background by the player's setting. Bright colours also lose up to three quarters of their opacity.
    /// </summary>
    public static Color WithBrightness(this Color color, float brightness, bool fadeAlpha = true)
    {
        if (!IsInAccessibilityScope())
            return color;
        brightness = Clamp01(brightness);
        var factor = 0.1f + 0.9f * brightness;
        var alpha = color.a;
        var perceived = color.PerceivedBrightness();
        if (fadeAlpha && perceived > 0)
        {
            var share = Clamp01(Eases.Evaluate(Ease.InOutQuad, perceived));
            alpha = Clamp01(alpha * Clamp(1 + (brightness - 1) * share, 0.25f, 1));
        }
        return new Color(color.r * factor, color.g * factor, color.b * factor, alpha);
    }

    /// <summary>From 0 to 1. Eyes see green as the brightest colour and blue as the darkest.</summary>
    public static float PerceivedBrightness(this Color color) =>
        0.299f * color.r * color.r + 0.587f * color.g * color.g + 0.114f * color.b * color.b;

    /// <summary>Moves the perceived lightness this share of the way to white.</summary>
    public static Color WithLightnessBoost(this Color color, float boost)
    {
        var (h, s, l) = HSLuv.From(color);
        return HSLuv.ToColor(h, s, l + (100 - l) * boost).WithAlpha(color.a);
    }
}
