namespace Zomvara;

/// <summary>The colours of a player's hand. Its picture holds their numbers.</summary>
public static class HandPalette
{
    // Where skin, palm and nails begin. The entry after the nails shows nothing.
    private const int Skin = 1;
    private const int Palm = 7;
    private const int Nails = 11;
    private const int Nothing = 13;
    private const int Size = 256;

    /// <summary>White in place of skin and nails.</summary>
    public static Texture2D Base => Resources.LoadTexture("Palettes/Palette_Hand");

    public static Texture2D Of(ArmSkin skin)
    {
        var palette = new Texture2D(Size, 1) { name = "Hand" };
        var white = Base;
        for (var i = 0; i < Size; i++)
            palette.SetPixel(i, 0, ColorOf(skin, i, white.GetPixel(i, 0)));
        return palette;
    }

    private static Color ColorOf(ArmSkin skin, int entry, Color white)
    {
        var own = new Color(white.r * skin.skinColor.r, white.g * skin.skinColor.g, white.b * skin.skinColor.b, white.a);
        return entry switch
        {
            >= Skin and < Palm => own,
            >= Palm and < Nails => own.WithLightnessBoost(skin.palmLightness),
            Nails or Nails + 1 => skin.nailsColor.WithAlpha(white.a),
            Nothing => new Color(0, 0, 0, 1 / 255f),
            _ => white,
        };
    }
}
