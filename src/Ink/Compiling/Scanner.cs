/*
 * Holds one source text and a position in it, which the parsers move forward or set back after a
 * failed attempt. The constructor first cleans the text and makes all line ends '\n', then notes
 * where each line starts, so that Line can turn the position into a line number. The Take methods
 * move the position only if they find what is wanted. They do not skip blanks first, so the caller
 * has to do that between two words.
 */
using System.Globalization;
using System.Text;

namespace Zomvara.Ink;

/// <summary>Goes through a source text, of which the comments are gone.</summary>
internal sealed class Scanner
{
    /// <summary>
    /// Peek gives this behind the end of the text. It cannot come from the source, because
    /// WithoutComments turns zero characters into blanks.
    /// </summary>
    public const char End = '\0';

    private readonly string text;
    private readonly List<int> lineStarts = [0];

    public Scanner(string source, string file)
    {
        text = WithoutComments(source);
        File = file;
        for (var i = 0; i < text.Length; i++)
            if (text[i] == '\n')
                lineStarts.Add(i + 1);
    }

    public string File { get; }
    public int Position;

    public int Length => text.Length;
    public bool IsAtEnd => Position >= text.Length;
    public bool IsAtLineEnd => IsAtEnd || text[Position] == '\n';
    public char Next => Peek(0);

    public SourceLine Line
    {
        get
        {
            var index = lineStarts.BinarySearch(Math.Min(Position, text.Length));
            return new SourceLine(File, index >= 0 ? index + 1 : ~index);
        }
    }

    public char Peek(int offset) => Position + offset < text.Length ? text[Position + offset] : End;

    public ReadOnlySpan<char> From(int start) => text.AsSpan(start, Position - start);

    public bool IsAt(string wanted) => text.AsSpan(Position).StartsWith(wanted);

    public bool Take(char wanted)
    {
        // The second test keeps Take(End) from moving past the text.
        if (Next != wanted || IsAtEnd)
            return false;
        Position++;
        return true;
    }

    public bool Take(string wanted)
    {
        if (!IsAt(wanted))
            return false;
        Position += wanted.Length;
        return true;
    }

    /// <summary>Takes a word only if it does not go on.</summary>
    public bool TakeWord(string wanted)
    {
        if (!IsAt(wanted) || IsNamePart(Peek(wanted.Length)))
            return false;
        Position += wanted.Length;
        return true;
    }

    public void SkipBlanks()
    {
        while (Next is ' ' or '\t')
            Position++;
    }

    public void SkipBlankLines()
    {
        while (Next is ' ' or '\t' or '\n')
            Position++;
    }

    public void SkipLine()
    {
        var end = IsAtEnd ? -1 : text.IndexOf('\n', Position);
        Position = end < 0 ? text.Length : end + 1;
    }

    /// <summary>The rest of the line, for messages.</summary>
    public string Rest
    {
        get
        {
            if (IsAtLineEnd)
                return IsAtEnd ? "the end of the file" : "the end of the line";
            var end = text.IndexOf('\n', Position);
            return $"'{text[Position..(end < 0 ? text.Length : end)].Trim()}'";
        }
    }

    /// <summary>Letters of any script, digits and underscores, but not digits alone.</summary>
    public string? TakeName()
    {
        var end = Position;
        var hasLetter = false;
        while (end < text.Length && IsNamePart(text[end]))
            hasLetter |= !char.IsAsciiDigit(text[end++]);
        // "2nd" is a name, but "42" is not, and the position stays where it was.
        if (!hasLetter)
            return null;
        var name = text[Position..end];
        Position = end;
        return name;
    }

    public static bool IsNamePart(char c) =>
        char.IsAsciiLetterOrDigit(c)
        || c == '_'
        || c > '\u007F'
            && (char.IsLetter(c) || char.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark);

    /// <summary>Comments go, their line ends stay, so that lines keep their numbers.</summary>
    private static string WithoutComments(string source)
    {
        if (source.StartsWith('\uFEFF'))
            source = source[1..];
        source = source.ReplaceLineEndings("\n").Replace('\0', ' ');
        var at = source.IndexOf('/');
        if (at < 0)
            return source;
        var clean = new StringBuilder(source.Length);
        // What lies before this index is copied or dropped already, while "at" is the next slash
        // to look at.
        var from = 0;
        while (at >= 0 && at + 1 < source.Length)
        {
            if (source[at + 1] == '/')
            {
                clean.Append(source, from, at - from);
                // Copying goes on from the line end itself, so it is kept.
                from = source.IndexOf('\n', at);
            }
            else if (source[at + 1] == '*')
            {
                clean.Append(source, from, at - from);
                var end = source.IndexOf("*/", at + 2, StringComparison.Ordinal);
                from = end < 0 ? source.Length : end + 2;
                clean.Append('\n', source.AsSpan(at, from - at).Count('\n'));
            }
            else
            {
                at = source.IndexOf('/', at + 1);
                continue;
            }
            if (from < 0)
                from = source.Length;
            at = source.IndexOf('/', from);
        }
        return clean.Append(source, from, source.Length - from).ToString();
    }
}
