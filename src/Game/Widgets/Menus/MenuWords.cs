using System.Numerics;

namespace Zomvara;

/// <summary>
/// Texts of menus at exact places. A text that is too wide for its place takes a narrower font, so that no language needs a layout of its
/// own.
/// </summary>
public static class MenuWords
{
    /// <summary>The height of a line, with room for accents above the capitals.</summary>
    public const float LineHeight = 13;
    public const float AboveCapitals = 3;
    private const int PixelSize = 8;
    private const int SmallestVectorSize = 5;

    /// <summary>Adds a text that is one line high.</summary>
    /// <param name="y">The upper edge of the capitals, counted from the upper edge of the parent.</param>
    public static Text Make(
        Transform parent,
        string name,
        float x,
        float y,
        float width,
        Color color,
        TextAnchor alignment = TextAnchor.MiddleCenter,
        float height = LineHeight
    )
    {
        var text = Text.Make(parent, name, "", alignment, color);
        Put(text, x, y, width, height);
        return text;
    }

    /// <inheritdoc cref="Make"/>
    public static void Put(Text text, float x, float y, float width, float height = LineHeight) =>
        text.rectTransform.Put(TextAnchor.UpperLeft, x, AboveCapitals - y, width, height);

    /// <summary>Sets the text in bold letters, or in the largest ones that fit into its rectangle.</summary>
    /// <param name="scale">2 for letters twice as high, if these fit.</param>
    /// <returns>False if the text had to take smaller letters than usual.</returns>
    public static bool Set(Text text, string words, int scale = 1, bool bold = true)
    {
        text.text = words;
        text.wrap = text.rectTransform.height > LineHeight * 2 * scale;
        text.evenLines = true;
        var pixelFont = !ZVString.isCJK && !Persistence.GetReducePixelFontUsage() && ZVString.LatinPixelFontSupports(words);
        for (; scale > 0; scale--)
        {
            text.fontSize = PixelSize * scale;
            text.font = PixelFont(bold);
            if (Fits(text))
                return true;
        }
        text.font = PixelFont(strong: false);
        if (Fits(text))
            return true;
        text.font = pixelFont ? Fonts.Vector : text.font;
        while (text.fontSize > SmallestVectorSize && !Fits(text))
            text.fontSize--;
        return false;

        Font PixelFont(bool strong)
        {
            if (!pixelFont)
                return ZVString.currentLanguageFont;
            return strong ? Fonts.Bold : Fonts.Plain;
        }
    }

    /// <summary>
    /// Sets a text in its usual size and a font that can draw it, for places where a long text scrolls. Tags for the size are left out,
    /// because a player's text could cover other parts of the menu.
    /// </summary>
    public static void SetInFont(Text text, string words, bool bold = false)
    {
        words = words.RemoveSizeTags();
        text.text = words;
        var font = ZVString.GetAppropiateFontForString(words);
        text.font = bold && font == Fonts.Plain ? Fonts.Bold : font;
    }

    /// <summary>Gives a text a dark edge, for places where a picture lies behind it.</summary>
    public static void Outline(Text text) =>
        text.gameObject.AddComponent<Outline>(static outline =>
        {
            outline.effectColor = Theme.Ink;
            outline.effectDistance = Vector2.One;
        });

    private static bool Fits(Text text) =>
        text.wrap ? text.preferredHeight <= text.rectTransform.height + 1 : text.preferredWidth <= text.rectTransform.width;
}
