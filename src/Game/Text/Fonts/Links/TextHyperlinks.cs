/*
 * Turns a click on a text into the web address of the link under it. The click's screen position
 * becomes a local position, then a line, then a character index, and FindAddress looks in the raw
 * string for a link that is still open at that index. An index of -1, or one at or past the end of
 * the string, means that no link was hit.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Opens the web address of an &lt;a href="..."&gt; link of the text when it is clicked.</summary>
public sealed class TextHyperlinks : ZVBase, IPointerClick
{
    private const string Opening = "<a href";
    private const string Closing = "</a>";

    protected override void OnCreate()
    {
        base.OnCreate();
        // Other texts let the pointer through.
        if (GetComponent<Text>() is { } text)
            text.catchesPointer = true;
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (
            GetComponent<Text>() is { } text
            && FindAddress(text.text, FindIntersectingCharacterIndex(text, e.position, null)) is { } address
        )
            App.OpenAddress(address);
    }

    /// <summary>The address of the link that contains the character, or null.</summary>
    public static string? FindAddress(string text, int character)
    {
        if (character < 0 || character >= text.Length)
            return null;
        // The character itself is left out, so only tags that begin before it count.
        var before = text[..character];
        var open = before.LastIndexOf(Opening, StringComparison.Ordinal);
        if (open < 0 || before.IndexOf(Closing, open, StringComparison.Ordinal) >= 0)
            return null;
        // Both quotes must lie before the character, so a position inside the address gives null.
        // With quotes at 8 and 10, character 12 gets what stands at 9, but character 10 gets null.
        var from = before.IndexOf('"', open);
        var to = from < 0 ? -1 : before.IndexOf('"', from + 1);
        return to < 0 ? null : before[(from + 1)..to];
    }

    public static int FindIntersectingCharacterIndex(Text text, Vector2 screenPosition, Camera? camera) =>
        GetCharacterIndexFromPosition(text, text.rectTransform.ScreenToLocal(screenPosition));

    public static int GetCharacterIndexFromPosition(Text text, Vector2 position)
    {
        var laid = text.layout;
        if (laid.lines.Count == 0)
            return -1;
        var line = GetUnclampedCharacterLineFromPosition(text, position, laid);
        if (line < 0)
            return -1;
        // Below the last line, the result lies one past the last visible character.
        if (line >= laid.lines.Count)
            return laid.characterCountVisible;
        var end = GetLineEndPosition(laid, line);
        for (var i = laid.lines[line].startCharIndex; i < end && i < laid.characterCountVisible; i++)
        {
            // The layout counts in pixels and the position in local units, hence the division.
            var left = laid.characters[i].cursorX / text.pixelsPerUnit;
            if (position.X > left && position.X < left + laid.characters[i].width / text.pixelsPerUnit)
                return i;
        }
        // Beside the characters, the line's end stands for the position.
        return end;
    }

    /// <summary>The line at this height. Between two lines, the nearer one counts.</summary>
    public static int GetUnclampedCharacterLineFromPosition(Text text, Vector2 position, TextLayout generator)
    {
        var y = position.Y * text.pixelsPerUnit;
        var bottom = 0f;
        for (var i = 0; i < generator.lines.Count; i++)
        {
            var top = generator.lines[i].topY;
            // Heights grow upwards and bottom is the lower edge of the line before. If that is 20
            // and this top is 10, the gap is split at 15: 17 belongs to the line before, 12 to
            // this one. Above the first line this can give -1.
            if (y > top)
                return y > top - .5f * (top - bottom) ? i - 1 : i;
            var next = top - generator.lines[i].height;
            if (y > next)
                return i;
            bottom = next;
        }
        return generator.lines.Count;
    }

    public static int GetLineEndPosition(TextLayout generator, int line)
    {
        line = Math.Max(line, 0);
        // If the next line starts at 12, this one ends at 11. The last line has no successor and
        // ends at the visible count.
        return line + 1 < generator.lines.Count ? generator.lines[line + 1].startCharIndex - 1 : generator.characterCountVisible;
    }
}
