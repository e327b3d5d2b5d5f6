namespace Zomvara.Engine;

/// <summary>
/// Finds where the lines of a text end. Words aren't cut, and lines end with sentences or phrases where that costs no further line. Texts
/// that ask for it get lines of about equal length.
/// </summary>
internal sealed class LineBreaks
{
    private const int MostLinesCounted = 20;
    private const int FewestLettersInLastLine = 4;
    private const float LeastShareOfWidth = 0.5f;
    private const float NarrowingStep = 4;

    /// <summary>So many letters before a place tell whether a sentence or a phrase begins there.</summary>
    private const int LettersBefore = 12;

    private delegate bool Beginning(ReadOnlySpan<char> text, int index);

    private string text = "";
    private byte[] styles = [];
    private TextCell[] cells = [];
    private TextSettings settings = new() { font = null! };
    private bool isEven;
    private bool endsWithPhrases;

    /// <summary>Where lines break while <see cref="EvenOutLines"/> tries widths.</summary>
    private float lineWidth;
    private bool cutsWord;

    /// <summary>Takes a text whose letters have their widths.</summary>
    public void Read(string text, byte[] styles, TextCell[] cells, in TextSettings settings)
    {
        this.text = text;
        this.styles = styles;
        this.cells = cells;
        this.settings = settings;
        lineWidth = settings.rect.width;
        isEven = settings.wrap && settings.evenLines;
        endsWithPhrases = !isEven && JapanesePhrases.IsWrittenIn(text);
    }

    /// <summary>Where the line after this one begins.</summary>
    public int NextLine(int start)
    {
        if (isEven)
            return EndOfEvenLine(start);
        var end = EndOfLine(start);
        return endsWithPhrases && end < text.Length && !IsLineBreak(end - 1) ? EndOfPhrase(start, end) : end;
    }

    public bool IsLineBreak(int c) => text[c] == '\n' && styles[c] != TextTags.Hidden;

    public bool IsBlank(int c) => text[c] is ' ' or '\t' or '\u3000' or '\n' or '\r';

    /// <summary>
    /// An even line ends with a sentence, if that leaves it long enough, or else where it and all that follow are about equally long. Two
    /// lines look good even if the first one is short.
    /// </summary>
    private int EndOfEvenLine(int start)
    {
        var full = EndOfLine(start);
        var lines = LinesFrom(start);
        if (lines < 2)
            return full;
        var areTwo = lines == 2 && (start == 0 || IsLineBreak(start - 1));
        var least = PlaceAt(start, full, areTwo ? 1 / 5f : 1 / 2f);
        if (LastStart(Sentences.BeginsAt, least, full) is { } sentence)
            return sentence;
        EvenOutLines(start);
        var even = EndOfLine(start);
        lineWidth = settings.rect.width;
        if (!IsBetweenIdeographs(even))
            return WithoutLoneLetter(start, even);
        return NearestStart(JapanesePhrases.FollowsPause, start, full, even)
            ?? NearestStart(JapanesePhrases.BeginsAt, start, full, even)
            ?? NearestStart(JapanesePhrases.BeginsWordAt, start, full, even)
            ?? even;
    }

    /// <summary>A word of one letter goes with the next word: no Polish line ends with "i" or "o", unless that costs another line.</summary>
    private int WithoutLoneLetter(int start, int end)
    {
        var place = end;
        while (place > start + 3 && text[place - 1] == ' ' && char.IsLower(text[place - 2]) && text[place - 3] == ' ')
            place -= 2;
        return LinesFrom(place) <= LinesFrom(end) ? place : end;
    }

    /// <summary>The place nearest to an even one where the line can break without costing the rest of the text another line.</summary>
    private int? NearestStart(Beginning begins, int start, int full, int even)
    {
        var lines = LinesFrom(even);
        for (var away = 0; away <= (full - start) / 4; away++)
            foreach (var c in (ReadOnlySpan<int>)[even + away, even - away])
                if (c > start && c <= full && MayBreakAfter(c - 1) && Begins(begins, c) && LinesFrom(c) <= lines)
                    return c;
        return null;
    }

    /// <summary>Lets lines break as early as possible without another line and without cutting a word in two.</summary>
    private void EvenOutLines(int paragraph)
    {
        var lines = LinesFrom(paragraph);
        var least = lineWidth * LeastShareOfWidth;
        while (lines is > 1 and < MostLinesCounted && lineWidth > least)
        {
            lineWidth -= NarrowingStep;
            cutsWord = false;
            if (LinesFrom(paragraph) <= lines && !cutsWord)
                continue;
            lineWidth += NarrowingStep;
            return;
        }
    }

    /// <summary>Where the next line begins if this one holds as much as it can.</summary>
    private int EndOfLine(int start)
    {
        var width = lineWidth + .01f;
        var (x, breakAt) = (0f, -1);
        for (var c = start; c < text.Length; c++)
        {
            if (IsLineBreak(c))
                return c + 1;
            var advance = cells[c].Advance;
            if (advance > 0 && settings.wrap && !IsBlank(c) && c > start && x > 0 && x + advance - cells[c].Gap > width)
            {
                cutsWord |= breakAt <= start;
                return breakAt > start ? breakAt : c;
            }
            x += advance;
            if (MayBreakAfter(c))
                breakAt = c + 1;
        }
        return text.Length;
    }

    /// <summary>
    /// Japanese may break anywhere, but reads badly when a word is cut in two. So a line ends with a sentence, if that leaves it half
    /// full, else with a phrase, or at least with a word. The text never needs more lines for it.
    /// </summary>
    private int EndOfPhrase(int start, int end) =>
        LastStart(Sentences.BeginsAt, PlaceAt(start, end, 1 / 2f), end)
        ?? LastStart(JapanesePhrases.BeginsAt, PlaceAt(start, end, 1 / 3f), end)
        ?? LastStart(JapanesePhrases.BeginsWordAt, PlaceAt(start, end, 1 / 3f), end)
        ?? end;

    /// <summary>The first character behind this share of a line's width. It is never the first one, so that no line is empty.</summary>
    private int PlaceAt(int start, int end, float share)
    {
        var left = 0f;
        for (var c = start; c < end; c++)
            left += cells[c].Advance * share;
        var place = start;
        do left -= cells[place++].Advance;
        while (place < end && left > 0.01f);
        return place;
    }

    private int? LastStart(Beginning begins, int least, int end)
    {
        int? best = null;
        for (var c = end; c >= least; c--)
        {
            if (!MayBreakAfter(c - 1) || !Begins(begins, c))
                continue;
            if (c < end && LinesFrom(c) > LinesFrom(end))
                break;
            best = c;
            // A last line of one or two letters looks forgotten.
            if (text.Length - c >= FewestLettersInLastLine)
                break;
        }
        return best;
    }

    /// <summary>Whether a sentence or a phrase begins at a character. The letters of tags don't count.</summary>
    private bool Begins(Beginning begins, int character)
    {
        var next = VisibleFrom(character);
        if (next == text.Length)
            return false;
        Span<char> near = stackalloc char[LettersBefore + 1];
        var first = LettersBefore;
        near[LettersBefore] = text[next];
        for (var c = character - 1; c >= 0 && first > 0; c--)
            if (styles[c] != TextTags.Hidden)
                near[--first] = text[c];
        return begins(near[first..], LettersBefore - first);
    }

    private bool IsBetweenIdeographs(int character)
    {
        var next = VisibleFrom(character);
        return next < text.Length && (IsIdeograph(text[next]) || character > 0 && IsIdeograph(text[character - 1]));
    }

    /// <summary>The number of lines up to the end of the paragraph. In a very long one, nobody counts.</summary>
    private int LinesFrom(int start)
    {
        var lines = 0;
        while (start < text.Length && lines < MostLinesCounted)
        {
            start = EndOfLine(start);
            lines++;
            if (IsLineBreak(start - 1))
                break;
        }
        return lines;
    }

    private int VisibleFrom(int character)
    {
        while (character < text.Length && styles[character] == TextTags.Hidden)
            character++;
        return character;
    }

    private bool MayBreakAfter(int c)
    {
        if (styles[c] == TextTags.Hidden)
            return false;
        var here = text[c];
        var after = VisibleFrom(c + 1);
        if (here is ' ' or '\t' or '\u200B' or '\u3000')
            return after == text.Length || !StandsAfterBlank(text[after]);
        if (after == text.Length)
            return false;
        var next = text[after];
        if (here is '-' or '\u2013')
            return char.IsLetter(next);
        // Ideographs and kana break anywhere, but closing marks never begin a line and opening ones never end it.
        return (IsIdeograph(here) || IsIdeograph(next)) && !IsClosing(next) && !IsOpening(here) && !char.IsLowSurrogate(next);
    }

    /// <summary>French writes a blank before these, and they don't begin a line either.</summary>
    private static bool StandsAfterBlank(char c) => "!?:;".Contains(c);

    private static bool IsIdeograph(char c) =>
        c is >= '\u3000' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF';

    private static bool IsClosing(char c) =>
        "、。，．！？：；”’）」』】〕》〉・·ー―…～〜％々ゝゞヽヾ!?.,:;)]}>ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ \n".Contains(c);

    private static bool IsOpening(char c) => "“‘（「『【〔《〈([{<".Contains(c);
}
