/*
 * Derives outline, glow and ice sheets from a character's main sheet, and reads the text that sets
 * their strengths. Each maker takes the alpha of the source, lets SheetEffects compute a new alpha
 * from it, and has that painted white in a new texture named after the source plus a suffix.
 * MakeEffectsToTexture parses the text and picks the makers for glow and outline. Apart from
 * these, ZVGetGlowColors fills the shared glowColors array, so its contents depend on the last
 * pictures scanned.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A character's further sheets, made from its main one.</summary>
public static class SheetTextureTools
{
    // How the files of these sheets end, without the extension.
    public const string OutlineSheet = "_outline";
    public const string GlowSheet = "_glow";
    public const string FreezeSheet = "_freeze";

    public const int maxGlowColors = 4;
    /// <summary>
    /// Tells "name absent" apart from "name present without digits", which gives ValueNotFound. The
    /// latter equals the makers' default argument of -1, so a bare name asks for the default
    /// strength.
    /// </summary>
    public const int ParamNotFound = -99;
    public const int ValueNotFound = -1;

    /// <summary>Digits of a value, counted from the end of its name.</summary>
    private const int LongestValue = 3;

    public static readonly string[] effectSheets = [OutlineSheet, GlowSheet, FreezeSheet];

    public static readonly Color[] glowColors = new Color[maxGlowColors];

    /// <summary>The file of a further sheet, which lies beside the main one.</summary>
    public static string PathOf(string mainSheet, string effectSheet) => Path.ChangeExtension(mainSheet, null) + effectSheet + ".png";

    public static Texture2D OutlineTexture(Texture2D source, int strokeWidth = -1) =>
        White(
            source.name + OutlineSheet,
            SheetEffects.Outline(AlphaOf(source), source.width, source.height, strokeWidth == -1 ? 1 : strokeWidth),
            source.width,
            source.height
        );

    public static Texture2D GaussianBlur(Texture2D source, float radius = -1) =>
        White(
            source.name + GlowSheet,
            SheetEffects.Glow(AlphaOf(source), source.width, source.height, radius == -1 ? 2 : radius),
            source.width,
            source.height
        );

    public static Texture2D ZVBlur(Texture2D source, int radius = -1) =>
        White(
            source.name + GlowSheet,
            SheetEffects.SoftGlow(AlphaOf(source), source.width, source.height, radius == -1 ? 5 : radius),
            source.width,
            source.height
        );

    /// <summary>The block of ice around frames of that size, and its shards.</summary>
    public static Texture2D FreezeTexture(Texture2D source, Int2 spriteSize)
    {
        // A frame is kept between one pixel and the whole sheet. Math.Clamp throws if the sheet
        // itself is less than one pixel wide or high.
        var (frameWidth, frameHeight) = (Math.Clamp(spriteSize.x, 1, source.width), Math.Clamp(spriteSize.y, 1, source.height));
        // The ice comes back with its own width and height, and the texture must be made with
        // these, not with those of the source.
        var (ice, width, height) = SheetEffects.Ice(AlphaOf(source), source.width, source.height, frameWidth, frameHeight, new Random());
        return White(source.name + FreezeSheet, ice, width, height);
    }

    public static bool IsPointInPolygon4(Vector2[] polygon, Vector2 point) => SheetEffects.Inside(polygon, point);

    public static void SaveTextureToPNG(Texture2D texture, string path) =>
        ZVFile.WriteAllBytes(path, PictureFile.EncodePng(texture.Pixels, texture.width, texture.height));

    /// <summary>Glow and outline as a text asks for them: "gaussianBlur 2, outline 1".</summary>
    public static ZVTextureEffects MakeEffectsToTexture(string parameters, bool hasCustomOutline, Texture2D source)
    {
        // Spaces go first, so that the digits directly follow the name: "outline 1" becomes
        // "outline1".
        parameters = parameters.Replace(" ", "");
        var (gaussian, soft, outline) = (Value("gaussianBlur"), Value("zvBlur"), Value("outline"));
        // A glow is made in every case. The soft one needs zvBlur without gaussianBlur; with both
        // or neither named, the Gaussian one is made, and without a number it falls back to radius
        // 2.
        var blur = gaussian is null && soft is { } radius ? ZVBlur(source, radius) : GaussianBlur(source, gaussian ?? ValueNotFound);
        return new ZVTextureEffects(blur, hasCustomOutline ? null : OutlineTexture(source, outline ?? ValueNotFound));

        int? Value(string name) => GetValueFromParameter(parameters, name) is var value and not ParamNotFound ? value : null;
    }

    public static int GetValueFromParameter(string parameters, string name)
    {
        var at = parameters.IndexOf(name, StringComparison.Ordinal);
        if (at < 0)
            return ParamNotFound;
        // Looks at no more than three characters after the name and keeps their digits: for
        // "gaussianBlur2,outline1" that is "2,o", hence 2. The Math.Min keeps Substring within the
        // text when the name stands near its end.
        var digits = NumberFromString(parameters.Substring(at + name.Length, Math.Min(LongestValue, parameters.Length - at - name.Length)));
        return digits == "" ? ValueNotFound : int.Parse(digits);
    }

    public static string NumberFromString(string text) => string.Concat(text.Where(char.IsAsciiDigit));

    /// <summary>Notes the first shades of red that none of the pictures uses.</summary>
    public static void ZVGetGlowColors(Texture2D[] textures)
    {
        // One flag for each possible red byte. Pixels take four bytes with red first, hence the
        // step of 4; transparent pixels count as well.
        var used = new bool[256];
        foreach (var texture in textures)
            for (var i = 0; i < texture.Pixels.Length; i += 4)
                used[texture.Pixels[i]] = true;
        var found = 0;
        // Stops at four free shades or after 255. If only 0 and 1 are used, the slots get reds 2
        // to 5, each divided by 255.
        for (var red = 0; red < used.Length && found < maxGlowColors; red++)
            if (!used[red])
                glowColors[found++] = new Color(red / 255f, 1, 1, 1);
    }

    private static byte[] AlphaOf(Texture2D source)
    {
        var pixels = source.Pixels;
        var alpha = new byte[source.width * source.height];
        for (var i = 0; i < alpha.Length; i++)
            alpha[i] = pixels[i * 4 + 3];
        return alpha;
    }

    /// <summary>
    /// Expects one alpha byte for each pixel, row lengths matching the given width. Everything
    /// starts as opaque white, then only alpha is replaced, so half-clear pixels stay pure white.
    /// </summary>
    private static Texture2D White(string name, byte[] alpha, int width, int height)
    {
        var texture = new Texture2D(width, height) { name = name };
        texture.Pixels.AsSpan().Fill(255);
        // Clear pixels are black: smoothing must not meet white there.
        for (var i = 0; i < alpha.Length; i++)
            if (alpha[i] == 0)
                texture.Pixels.AsSpan(i * 4, 4).Clear();
            else
                texture.Pixels[i * 4 + 3] = alpha[i];
        return texture;
    }
}
