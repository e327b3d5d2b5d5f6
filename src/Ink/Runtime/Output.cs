namespace Zomvara.Ink;

/// <summary>
/// The line that the story is writing. It decides which line ends count: none before the first text, after glue, in a row, or at the edges of
/// a function's text.
/// </summary>
internal sealed class Output
{
    private enum MarkKind : byte
    {
        Glue,
        Text,
        TagStart,
        TagEnd,
    }

    /// <summary>How the line stood at some moment.</summary>
    public readonly record struct State(int Length, int Marks, int OpenTexts, int Pieces, int Solid, int LineEnd);

    private readonly record struct Mark(MarkKind Kind, State Before);

    private char[] characters = new char[256];
    private Mark[] marks = new Mark[16];
    private int length;
    private int markCount;

    // How often something was written, even if it was empty.
    private int pieces;

    // Behind this place there are only blanks and at most one line end, which stands at lineEnd.
    private int solid;
    private int lineEnd = -1;

    // How many of the marks begin a text that is still open.
    private int openTexts;

    public State Now => new(length, markCount, openTexts, pieces, solid, lineEnd);
    public bool IsInText => openTexts > 0;
    public bool EndsInLineEnd => lineEnd >= 0;

    public void Clear() => Return(new State(0, 0, 0, 0, 0, -1));

    public void Return(State state) => (length, markCount, openTexts, pieces, solid, lineEnd) = state;

    /// <summary>Whether the line end that stood last at that moment is gone, by glue or at a function's end.</summary>
    public bool LostLineEnd(State since) => length < since.Length || characters[since.LineEnd] != '\n';

    /// <summary>Whether more than blanks followed.</summary>
    public bool WentOn(State since) => solid > since.Length || markCount > since.Marks && marks[markCount - 1].Kind != MarkKind.Glue;

    public void Write(ReadOnlySpan<char> text, CallThread thread)
    {
        if (text is "\n")
        {
            WriteLineEnd(thread);
            return;
        }
        // A text can bring line ends of its own at both edges. Those follow the same rules, those in its middle stay.
        var head = text[..(text.Length - text.TrimStart(" \t\n").Length)];
        var tail = head.Length == text.Length ? default : text[text.TrimEnd(" \t\n").Length..];
        var (start, end) = (0, text.Length);
        if (head.Contains('\n'))
        {
            if (head.IndexOf('\n') is > 0 and var blanks)
                WriteBlanks(head[..blanks]);
            WriteLineEnd(thread);
            start = head.LastIndexOf('\n') + 1;
        }
        if (tail.Contains('\n'))
            end = text.Length - tail.Length + tail.IndexOf('\n');
        if (end > start || text.Length == 0)
            WritePiece(text[start..end], thread);
        if (tail.Contains('\n'))
        {
            WriteLineEnd(thread);
            if (tail.LastIndexOf('\n') + 1 is var last && last < tail.Length)
                WriteBlanks(tail[last..]);
        }
    }

    /// <summary>Joins what follows to what stands here: line ends on both sides go.</summary>
    public void WriteGlue()
    {
        if (lineEnd >= 0)
        {
            length = lineEnd;
            lineEnd = -1;
        }
        if (markCount == 0 || marks[markCount - 1].Kind != MarkKind.Glue)
            Add(MarkKind.Glue);
    }

    public void BeginTag() => Begin(MarkKind.TagStart);

    public void EndTag() => Begin(MarkKind.TagEnd);

    /// <summary>From here on a text for a variable or a choice is written, not the line.</summary>
    public void BeginText()
    {
        Begin(MarkKind.Text);
        openTexts++;
    }

    /// <summary>Takes the text out of the line again. Null if none was begun.</summary>
    public string? EndText()
    {
        for (var i = markCount - 1; i >= 0; i--)
            if (marks[i].Kind == MarkKind.Text)
                return Cut(i);
        return null;
    }

    /// <summary>Takes a tag out of the text of a choice. Null if none was begun.</summary>
    public string? CutTag()
    {
        for (var i = markCount - 1; i >= 0 && marks[i].Kind != MarkKind.Text; i--)
            if (marks[i].Kind == MarkKind.TagStart)
            {
                var text = Cut(i);
                var room = new char[text.Length];
                return new string(room, 0, Tidy(text, room));
            }
        return null;
    }

    /// <summary>Line ends and blanks at the end of a function's text go.</summary>
    public void TrimFunction(State start)
    {
        var kept = Math.Max(solid, start.Length);
        if (length <= kept)
            return;
        length = kept;
        if (kept == start.Length)
            pieces = start.Pieces;
        if (lineEnd >= length)
            lineEnd = -1;
    }

    /// <summary>The finished line and its tags. Blanks in a row become one, those at its edges go.</summary>
    public string Read(List<string> tags)
    {
        tags.Clear();
        Span<char> tidy = length <= 1024 ? stackalloc char[length] : new char[length];
        if (markCount == 0)
            return AsText(tidy[..Tidy(characters.AsSpan(0, length), tidy)]);

        var line = new char[length];
        int lineLength = 0,
            from = 0;
        var isInTag = false;
        for (var i = 0; i <= markCount; i++)
        {
            var kind = i < markCount ? marks[i].Kind : MarkKind.TagEnd;
            if (kind is MarkKind.Glue or MarkKind.Text)
                continue;
            var to = i < markCount ? marks[i].Before.Length : length;
            var piece = characters.AsSpan(from, to - from);
            from = to;
            if (!isInTag)
            {
                piece.CopyTo(line.AsSpan(lineLength));
                lineLength += piece.Length;
            }
            else if (Tidy(piece, tidy) is > 0 and var tagLength)
                tags.Add(new string(tidy[..tagLength]));
            isInTag = kind == MarkKind.TagStart;
        }
        return AsText(tidy[..Tidy(line.AsSpan(0, lineLength), tidy)]);
    }

    private static string AsText(ReadOnlySpan<char> text) => text is "\n" ? "\n" : text.ToString();

    private static int Tidy(ReadOnlySpan<char> text, Span<char> tidy)
    {
        int count = 0,
            blanks = 0;
        foreach (var c in text)
        {
            if (c is ' ' or '\t')
            {
                blanks++;
                continue;
            }
            if (blanks > 0 && c != '\n' && count > 0 && tidy[count - 1] != '\n')
                tidy[count++] = ' ';
            blanks = 0;
            tidy[count++] = c;
        }
        return count;
    }

    private void WriteLineEnd(CallThread thread)
    {
        if (lineEnd >= 0 || pieces == 0 || SwallowsLineEnds(thread.Top))
            return;
        lineEnd = length;
        Append("\n");
    }

    private void WriteBlanks(ReadOnlySpan<char> blanks) => Append(blanks);

    private void WritePiece(ReadOnlySpan<char> text, CallThread thread)
    {
        Append(text);
        if (!text.ContainsAnyExcept(' ', '\t'))
            return;
        solid = length;
        lineEnd = -1;
        if (WritesFor(thread.Top))
            thread.EndFunctionStarts();
        while (markCount > 0 && marks[markCount - 1].Kind == MarkKind.Glue)
            markCount--;
    }

    private void Append(ReadOnlySpan<char> text)
    {
        if (length + text.Length > Limits.TextLength)
            throw new StoryError($"a line or text has more than {Limits.TextLength} characters");
        if (length + text.Length > characters.Length)
            Array.Resize(ref characters, Math.Max(characters.Length * 2, length + text.Length));
        text.CopyTo(characters.AsSpan(length));
        length += text.Length;
        pieces++;
    }

    /// <summary>Line ends go after glue, and while a function has written nothing yet.</summary>
    private bool SwallowsLineEnds(Frame frame) => FindBreak() is >= 0 and var mark && marks[mark].Kind == MarkKind.Glue || WritesFor(frame);

    /// <summary>Whether this is the first that a function writes. A text for a variable that begins inside of it is not its own.</summary>
    private bool WritesFor(Frame frame) =>
        frame.IsAtFunctionStart && (FindBreak() is var mark && mark < frame.OutputStart.Marks || marks[mark].Kind == MarkKind.Glue);

    /// <summary>The last glue or begin of a text, or -1.</summary>
    private int FindBreak()
    {
        var mark = markCount - 1;
        while (mark >= 0 && marks[mark].Kind is not (MarkKind.Glue or MarkKind.Text))
            mark--;
        return mark;
    }

    private void Begin(MarkKind kind)
    {
        Add(kind);
        solid = length;
        lineEnd = -1;
    }

    private void Add(MarkKind kind)
    {
        if (markCount == Limits.MarksPerLine)
            throw new StoryError($"a line has more than {Limits.MarksPerLine} tags or texts inside each other");
        if (markCount == marks.Length)
            Array.Resize(ref marks, markCount * 2);
        marks[markCount] = new Mark(kind, Now);
        markCount++;
    }

    private string Cut(int mark)
    {
        var before = marks[mark].Before;
        var text = new string(characters, before.Length, length - before.Length);
        Return(before);
        return text;
    }
}
