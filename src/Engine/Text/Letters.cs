using System.Globalization;

namespace Zomvara.Engine;

/// <summary>Letters as readers see them. One can have several characters: a letter with its accents, an emoji of a family.</summary>
internal static class Letters
{
    public static int After(string text, int from) => from + StringInfo.GetNextTextElementLength(text, from);

    public static int Before(string text, int from)
    {
        // Where letters begin can only be told from the front.
        var start = text.AsSpan(0, from).LastIndexOf('\n') + 1;
        if (start == from)
            return Math.Max(0, from - 1);
        while (After(text, start) is var next && next < from)
            start = next;
        return start;
    }

    /// <summary>Whether a character belongs to a word, as letters, digits, accents and emoji do, and the joiners of Persian words.</summary>
    public static bool IsOfWord(char c) =>
        char.IsLetterOrDigit(c)
        || char.GetUnicodeCategory(c)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.EnclosingMark
                or UnicodeCategory.Surrogate
                or UnicodeCategory.Format;
}
