namespace Zomvara;

/// <summary>
/// Fits texts into rows, in as large letters as there is space for. So no language needs a layout of its own.
/// </summary>
internal static class PauseWords
{
    private const int PixelSize = 8;
    private const int LargestVectorSize = 8;
    private const int SmallestVectorSize = 5;
    private const float LineHeight = 13;

    /// <summary>Two lines fit into a row when they are 10 units apart.</summary>
    private const float TightSpacing = 10 / LineHeight;

    // The upper edges of the letters' rectangles in a row, for one line and for two.
    private const float TopOfOne = -4;
    private const float TopOfTwo = 0;

    /// <summary>Places a text in a row and chooses its letters.</summary>
    /// <param name="left">The left edge, or for texts that end at the right the right one.</param>
    public static void Put(Text text, float left, float width, bool bold)
    {
        var atRight = (int)text.alignment % 3 == (int)TextAnchor.UpperRight;
        text.fontStyle = FontStyle.Normal;
        if (UsesPixelFont(text.text))
        {
            if (bold && FitsOneLine(Fonts.Bold) || FitsOneLine(Fonts.Plain) || FitsTwoLines())
                return;
            if (Fonts.Small.Supports(text.text) && FitsOneLine(Fonts.Small))
                return;
        }
        text.font = UsesPixelFont(text.text) ? Fonts.Vector : ZVString.GetAppropiateFontForString(text.text);
        text.lineSpacing = 1;
        text.alignByGeometry = true;
        text.alignment = atRight ? TextAnchor.MiddleRight : TextAnchor.MiddleLeft;
        Place(0, PauseMenuMode.ContentHeight - 1);
        for (text.fontSize = LargestVectorSize; text.fontSize > SmallestVectorSize; text.fontSize--)
        {
            text.wrap = false;
            if (text.preferredWidth <= width)
                return;
            text.wrap = true;
            if (text.preferredHeight <= PauseMenuMode.ContentHeight && BreaksBetweenWords(text))
                return;
        }

        bool FitsOneLine(Font font)
        {
            UsePixels(font, 1, wrap: false);
            Place(font == Fonts.Small ? TopOfOne - PauseMenuMode.ContentHeight / 6 : TopOfOne, LineHeight);
            return text.preferredWidth <= width;
        }

        bool FitsTwoLines()
        {
            UsePixels(Fonts.Plain, TightSpacing, wrap: true);
            Place(TopOfTwo, PauseMenuMode.ContentHeight);
            return text.lineCount <= 2 && BreaksBetweenWords(text);
        }

        void UsePixels(Font font, float spacing, bool wrap)
        {
            text.font = font;
            text.fontSize = PixelSize;
            text.lineSpacing = spacing;
            text.wrap = wrap;
            text.evenLines = wrap;
            text.alignByGeometry = false;
            text.alignment = atRight ? TextAnchor.UpperRight : TextAnchor.UpperLeft;
        }

        void Place(float top, float height) =>
            text.rectTransform.Put(TextAnchor.UpperLeft, atRight ? left - width : left, top, width, height);
    }

    /// <summary>The whole text can be seen.</summary>
    public static bool Fits(Text text) =>
        text.wrap ? text.preferredHeight <= PauseMenuMode.ContentHeight + 2 : text.preferredWidth <= text.rectTransform.width;

    public static bool UsesPixelFont(string text) =>
        !ZVString.isCJK && !Persistence.GetReducePixelFontUsage() && ZVString.LatinPixelFontSupports(text);

    private static bool BreaksBetweenWords(Text text)
    {
        var lines = text.layout.lines;
        for (var i = 1; i < lines.Count; i++)
            if (lines[i].startCharIndex is var start and > 0 && !char.IsWhiteSpace(text.text[start - 1]) && text.text[start - 1] != '-')
                return false;
        return true;
    }
}
