using Zomvara;

namespace ZVLevelEditor;

/// <summary>The colours that the label of a level can have in the list of levels.</summary>
internal static class LabelColors
{
    private static readonly Color[] hues =
    [
        .. new uint[] { 0xff0000, 0xffff00, 0x00ff00, 0x00ffff, 0x0000ff, 0xff00ff }.Select(static rgb => Color.Rgb(rgb)),
    ];

    /// <param name="hue">From 0 to 1. Of a grey label, it is the brightness.</param>
    /// <param name="isGrey">The label has no colour.</param>
    public static Color Of(float hue, bool isGrey)
    {
        if (isGrey)
            return new Color(hue, hue, hue);
        var place = hue * hues.Length;
        var first = (int)place % hues.Length;
        var pure = Color.Lerp(hues[first], hues[(first + 1) % hues.Length], place - MathF.Floor(place));
        var color = Color.Lerp(Color.white, pure, LevelValidation.Saturation / 100) * (LevelValidation.Brightness / 100);
        return color.WithAlpha(1);
    }

    /// <summary>All of them, from left to right.</summary>
    public static Texture2D Strip(bool isGrey)
    {
        const int Steps = 32;
        var strip = new Texture2D(Steps, 1);
        for (var i = 0; i < Steps; i++)
            strip.SetPixel(i, 0, Of(i / (Steps - 1f), isGrey));
        return strip;
    }
}
