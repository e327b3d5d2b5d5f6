/*
 * Builds the small type that the file lines and the alert boxes share, so that font, size, colour
 * and sorting layer are set together; callers choose parent, words, anchor and order.
 */
namespace Zomvara;

/// <summary>Type on Zadi's computer.</summary>
public static class CareLessText
{
    public static readonly Color Ink = Color.Rgb(0x2a1240);
    private const int LetterSize = 8;

    public static TextMesh Make(Transform parent, string words, TextAnchor anchor, int order)
    {
        var text = TextMesh.Make(parent, "Text", words, anchor);
        text.font = ZVString.GetAppropiateFontForString(words);
        text.fontSize = LetterSize;
        text.color = Ink;
        text.sortingLayer = SortingLayer.Background;
        text.sortingOrder = order;
        return text;
    }
}
