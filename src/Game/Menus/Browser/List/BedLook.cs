namespace Zomvara;

/// <summary>The bed that suits the colour of a level's label. Beds are drawn in the colours of the palette, so the nearest one is taken.</summary>
/// <param name="bed">The name of its picture.</param>
/// <param name="tint">Only the white bed is tinted, for labels in shades of grey.</param>
public readonly record struct BedLook(string bed, Color tint, Color words)
{
    private const string White = "white";
    private const float DarkestGreyForInk = 0.5f;

    /// <summary>The hues go round in a circle from 0 to 1.</summary>
    private static readonly (float Hue, string Bed)[] beds =
    [
        (0.07f, "orange"),
        (0.12f, "yellow"),
        (0.31f, "green"),
        (0.46f, "teal"),
        (0.62f, "blue"),
        (0.73f, "violet"),
        (0.92f, "pink"),
        (0.97f, "red"),
    ];

    public static BedLook Of(CustomLevelData level)
    {
        var hue = level.settings.songLabelHue;
        if (level.isLegacyLevel || !(hue >= 0))
            return new(White, Color.white, Theme.Ink);
        if (level.settings.songLabelGrayscale)
            return new(White, new Color(hue, hue, hue), hue <= DarkestGreyForInk ? Theme.Paper : Theme.Ink);
        var bed = beds.MinBy(bed => Distance(bed.Hue, hue)).Bed;
        return new(bed, Color.white, bed == "yellow" ? Theme.Ink : Theme.Paper);
    }

    private static float Distance(float a, float b)
    {
        var apart = MathF.Abs(a - b) % 1;
        return MathF.Min(apart, 1 - apart);
    }
}
