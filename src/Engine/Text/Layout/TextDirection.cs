namespace Zomvara.Engine;

/// <summary>
/// Decides the direction of each character, in a simplified form that is enough for a game: letters have their own direction, numbers run
/// to the right, and neutral characters follow their neighbours.
/// </summary>
internal static class TextDirection
{
    private const string Brackets = "()[]{}";

    /// <summary>Between two digits, these belong to the number: "3.5", "9:15".</summary>
    private const string InNumbers = ".,:/+-";

    /// <summary>Beside a digit, these belong to the number: "100%".</summary>
    private const string BesideNumbers = "%#°$€£¥";
    private const int MaxOpenBrackets = 64;

    /// <summary>Stands for the level of a bracket that has the direction of its paragraph, whatever stands around it.</summary>
    private const byte OfParagraph = byte.MaxValue;

    private enum Kind
    {
        Neutral,
        Left,
        Right,
        Number,
    }

    public static bool HasRightToLeft(ReadOnlySpan<char> text) =>
        text.IndexOfAnyInRange('\u0590', '\u08FF') >= 0 || text.IndexOfAnyInRange('\uFB1D', '\uFEFC') >= 0;

    /// <summary>
    /// Finds the level of each character. Even levels run to the right, odd ones to the left. Letters of tags (with the style "Hidden") are
    /// neutral.
    /// </summary>
    public static void FindLevels(ReadOnlySpan<char> text, ReadOnlySpan<byte> styles, Span<byte> levels)
    {
        var start = 0;
        while (start < text.Length)
        {
            var length = text[start..].IndexOf('\n');
            length = length < 0 ? text.Length - start : length + 1;
            FindParagraph(text.Slice(start, length), styles.Slice(start, length), levels.Slice(start, length));
            start += length;
        }
    }

    /// <summary>Sorts the characters of a line from left to right.</summary>
    public static void Order(ReadOnlySpan<byte> levels, int start, Span<int> order)
    {
        var highest = 0;
        for (var i = 0; i < order.Length; i++)
        {
            order[i] = start + i;
            highest = Math.Max(highest, levels[start + i]);
        }
        for (var level = highest; level > 0; level--)
        for (var i = 0; i < order.Length; i++)
        {
            if (levels[start + i] < level)
                continue;
            var end = i;
            while (end < order.Length && levels[start + end] >= level)
                end++;
            order[i..end].Reverse();
            i = end;
        }
    }

    /// <summary>The level of a paragraph is that of its first letter.</summary>
    public static byte LevelOf(ReadOnlySpan<char> paragraph, ReadOnlySpan<byte> styles)
    {
        for (var i = 0; i < paragraph.Length; i++)
        {
            var kind = styles[i] == TextTags.Hidden ? Kind.Neutral : KindAt(paragraph, i);
            if (kind is Kind.Left or Kind.Right)
                return (byte)(kind == Kind.Right ? 1 : 0);
        }
        return 0;
    }

    private static void FindParagraph(ReadOnlySpan<char> text, ReadOnlySpan<byte> styles, Span<byte> levels)
    {
        var paragraph = LevelOf(text, styles);
        levels.Clear();
        FindInParagraph(text, styles, levels, paragraph);
        if (PairBrackets(text, styles, levels))
            FindInParagraph(text, styles, levels, paragraph);
    }

    private static void FindInParagraph(ReadOnlySpan<char> text, ReadOnlySpan<byte> styles, Span<byte> levels, byte paragraph)
    {
        var usual = paragraph == 1 ? Kind.Right : Kind.Left;
        var strong = usual;
        var neutralFrom = 0;
        for (var i = 0; i <= text.Length; i++)
        {
            var kind = usual;
            if (i < text.Length && levels[i] != OfParagraph)
                kind = styles[i] == TextTags.Hidden ? Kind.Neutral : KindAt(text, i);
            if (kind == Kind.Neutral)
                continue;
            var effective = kind == Kind.Number ? strong : kind;
            var between = effective == strong ? Level(strong, paragraph) : paragraph;
            levels[neutralFrom..i].Fill(between);
            if (i < text.Length)
                levels[i] = kind == Kind.Number && strong == Kind.Right ? (byte)2 : Level(effective, paragraph);
            neutralFrom = i + 1;
            strong = effective;
        }
    }

    /// <summary>
    /// Marks the pairs of brackets that have different levels: "a (ב) 2" would show one of them at the wrong end. Returns whether there are any.
    /// </summary>
    private static bool PairBrackets(ReadOnlySpan<char> text, ReadOnlySpan<byte> styles, Span<byte> levels)
    {
        Span<int> open = stackalloc int[MaxOpenBrackets];
        var count = 0;
        var found = false;
        for (var i = 0; i < text.Length; i++)
        {
            var bracket = styles[i] == TextTags.Hidden ? -1 : Brackets.IndexOf(text[i]);
            if (bracket < 0)
                continue;
            var opens = (bracket & 1) == 0;
            if (opens && count == MaxOpenBrackets)
                return found;
            if (opens)
                open[count++] = i;
            else if (count > 0 && text[open[count - 1]] == Brackets[bracket - 1] && levels[open[--count]] != levels[i])
            {
                levels[open[count]] = levels[i] = OfParagraph;
                found = true;
            }
        }
        return found;
    }

    private static byte Level(Kind kind, byte paragraph)
    {
        if (kind == Kind.Right)
            return 1;
        return paragraph == 1 ? (byte)2 : (byte)0;
    }

    private static Kind KindAt(ReadOnlySpan<char> text, int i)
    {
        var afterDigit = i > 0 && KindOf(text[i - 1]) == Kind.Number;
        var beforeDigit = i + 1 < text.Length && KindOf(text[i + 1]) == Kind.Number;
        var isOfNumber =
            afterDigit && beforeDigit && InNumbers.Contains(text[i]) || (afterDigit || beforeDigit) && BesideNumbers.Contains(text[i]);
        return isOfNumber ? Kind.Number : KindOf(text[i]);
    }

    private static Kind KindOf(char c) =>
        c switch
        {
            >= '0' and <= '9' or >= '\u0660' and <= '\u0669' => Kind.Number,
            >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFEFC' => Kind.Right,
            _ => char.IsLetter(c) ? Kind.Left : Kind.Neutral,
        };
}
