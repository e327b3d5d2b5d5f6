using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Zomvara;

// Texts and dates.
public static partial class ZVUtils
{
    private const string Ellipsis = "...";

    public static bool IsNullOrEmpty(this string? text) => string.IsNullOrEmpty(text);

    public static string RemoveNewLines(this string text) => text.Replace("\n", "");

    /// <summary>Removes line breaks, and characters that turn the direction of a text or can't be seen.</summary>
    public static string RemoveInvisible(this string text) =>
        string.Concat(
            text.Where(static c =>
                char.GetUnicodeCategory(c)
                    is not (
                        UnicodeCategory.Control
                        or UnicodeCategory.Format
                        or UnicodeCategory.LineSeparator
                        or UnicodeCategory.ParagraphSeparator
                    )
            )
        );

    public static string TrimAllSpaces(this string text) => text.Replace(" ", "");

    public static string? Truncate(this string? text, int maxLength) => text is null || text.Length <= maxLength ? text : text[..maxLength];

    /// <summary>Cuts a text to a number of bytes in UTF-8, dots included. The callback runs only if the text was too long.</summary>
    public static string TruncateAnyEncoding(this string input, int maxBytes, Action? onTruncate = null)
    {
        if (Encoding.UTF8.GetByteCount(input) <= maxBytes)
            return input;
        onTruncate?.Invoke();
        var budget = maxBytes - Ellipsis.Length;
        var length = 0;
        while (length < input.Length && Encoding.UTF8.GetByteCount(input.AsSpan(0, length + 1)) <= budget)
            length++;
        // Half of a surrogate pair is no character.
        if (length > 0 && char.IsHighSurrogate(input[length - 1]))
            length--;
        return input[..length] + Ellipsis;
    }

    /// <summary>Removes texts in square brackets. Empty brackets stay. It reads the text once, because no tag of a level may take long.</summary>
    public static string ExcludeSquareBracketed(this string text)
    {
        var result = new StringBuilder();
        var done = 0;
        for (var at = 0; text.IndexOf('[', at) is >= 0 and var open && text.IndexOf(']', open) is >= 0 and var end; at = end + 1)
        {
            if (end == open + 1)
                continue;
            result.Append(text, done, open - done);
            done = end + 1;
        }
        return done == 0 ? text : result.Append(text, done, text.Length - done).ToString();
    }

    /// <summary>Removes colour tags. It reads the text once from left to right, because no title of a custom level may take long.</summary>
    public static string RemoveRichTextColorTags(this string text)
    {
        const string Open = "<color";
        const string Close = "</color>";
        var result = new StringBuilder(text.Length);
        var at = 0;
        // The results of the last searches for ">" and for a line's end, so that no part is searched twice.
        int end = -1;
        int lineEnd = -1;
        while (at < text.Length)
        {
            if (text[at] == '<')
            {
                if (string.Compare(text, at, Close, 0, Close.Length, StringComparison.OrdinalIgnoreCase) == 0)
                {
                    at += Close.Length;
                    continue;
                }
                if (string.Compare(text, at, Open, 0, Open.Length, StringComparison.OrdinalIgnoreCase) == 0)
                {
                    if (end < at + Open.Length)
                        end = Next('>', at + Open.Length);
                    if (lineEnd < at)
                        lineEnd = Next('\n', at);
                    if (end < lineEnd)
                    {
                        at = end + 1;
                        continue;
                    }
                }
            }
            result.Append(text[at++]);
        }
        return result.ToString();

        int Next(char c, int from) => text.IndexOf(c, from) is var i and >= 0 ? i : text.Length;
    }

    /// <summary>Removes tags for the size, also those that are only complete when others are gone.</summary>
    public static string RemoveSizeTags(this string text)
    {
        while (SizeTag().IsMatch(text))
            text = SizeTag().Replace(text, "");
        return text;
    }

    public static bool Has(this string text, string search, out int index)
    {
        index = text.IndexOf(search, StringComparison.Ordinal);
        return index >= 0;
    }

    /// <summary>True when the character lies in this range of Unicode.</summary>
    public static bool Contains(this (int first, int length) range, char c) => c >= range.first && c < range.first + range.length;

    /// <summary>The positions of the search text, without overlaps.</summary>
    public static IEnumerable<int> AllIndexesOf(this string text, string search)
    {
        if (search.Length == 0)
            yield break;
        for (
            var i = text.IndexOf(search, StringComparison.Ordinal);
            i >= 0;
            i = text.IndexOf(search, i + search.Length, StringComparison.Ordinal)
        )
            yield return i;
    }

    public static IEnumerable<int> AllIndexesOf(this string text, char c)
    {
        for (var i = text.IndexOf(c); i >= 0; i = text.IndexOf(c, i + 1))
            yield return i;
    }

    public static bool IsNumeric(this string text) => double.TryParse(text, out _);

    public static void AppendMany(this StringBuilder builder, params string[] texts)
    {
        foreach (var text in texts)
            builder.Append(text);
    }

    /// <summary>The date of the Chinese New Year in the current year.</summary>
    public static (int year, int month, int day) GetDateOfChineseNewYear()
    {
        var date = new ChineseLunisolarCalendar().ToDateTime(DateTime.UtcNow.Year, 1, 1, 0, 0, 0, 0);
        return (date.Year, date.Month, date.Day);
    }

    [GeneratedRegex("</?size[^<>]*>", RegexOptions.IgnoreCase)]
    private static partial Regex SizeTag();
}
