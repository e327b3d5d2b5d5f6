/*
 * Reads one pair of braces into a node by trying its possible forms in a fixed order: a sequence
 * with signs or words, a condition or a printed value, branches on lines of their own, and last
 * plain alternatives. Parse handles both braces and the recovery, and ParseInner picks the form. A
 * try that fails goes back to where it began. The scanner is shared with the content and statement
 * parsers, which read the texts and lines inside and can lead back here for nested braces, so each
 * method must leave the position where the next one expects it.
 */
namespace Zomvara.Ink;

/// <summary>Reads what stands in braces: values to print, conditions, and texts that change from visit to visit.</summary>
internal sealed class LogicParser(ParserContext context, ContentParser content)
{
    private readonly Scanner scanner = context.Scanner;

    /// <summary>Reads the lines of a branch. It reads braces itself, so it comes later.</summary>
    public StatementParser Statements { get; set; } = null!;

    /// <summary>Begins at the opening brace, and always gets past it. Null if it makes no sense; then the reason is told.</summary>
    public Node? Parse()
    {
        var line = scanner.Line;
        scanner.Position++;
        // Each Enter that succeeds is matched by the Leave below, also when nothing useful was
        // read. If it refuses, the brace is already passed, so the caller still moves on.
        if (!context.Enter())
            return null;
        var node = ParseInner(line);
        context.Leave();
        if (node is null)
        {
            SkipToBrace();
            return null;
        }
        scanner.SkipBlankLines();
        if (!scanner.Take('}'))
        {
            context.Messages.Error(line, $"expected a closing brace '}}', but saw {scanner.Rest}");
            SkipToBrace();
        }
        return node;
    }

    private Node? ParseInner(SourceLine line)
    {
        scanner.SkipBlanks();
        var start = scanner.Position;
        // Comes before the expression, so "{once: a|b}" is a sequence even if a variable is called
        // "once".
        if (TakeSequenceKind() is not SequenceKind.None and var kind)
            return ParseSequence(line, kind);

        scanner.Position = start;
        var messageCount = context.Messages.Count;
        var value = content.Expressions.Parse();
        scanner.SkipBlanks();
        if (value is not null)
        {
            if (scanner.Take(':'))
                return ParseCondition(line, value);
            // With HasBars set, a value is not printed but read again as alternatives, split at
            // '|'. A ':' behind it is tested first and makes it a condition in either case.
            if (scanner.Next == '}' && !content.Expressions.HasBars)
                return new PrintNode { Line = line, Value = value };
        }
        // The failed try may have reported errors that mean nothing for the other forms, so GoBack
        // gets the earlier message count along with the position.
        context.GoBack(start, messageCount);
        if (scanner.IsAtLineEnd)
            return ParseCondition(line, null);

        var parts = ParseParts();
        // A text without any '|' comes back as one part. That is no choice between alternatives,
        // so it ends in the error below.
        if (parts.Count > 1)
            return new SequenceNode
            {
                Line = line,
                Kind = SequenceKind.Stopping,
                Parts = parts,
            };
        context.GoBack(start, messageCount);
        context.Error($"expected a value, a condition or alternatives in braces, but saw {scanner.Rest}");
        return null;
    }

    /// <summary>Reads "&amp;", "!", "~", "$", or words such as "shuffle once:".</summary>
    private SequenceKind TakeSequenceKind()
    {
        // Signs can be combined, so "!~" gives Once and Shuffle together, and they need no ':'
        // behind them.
        var kind = SequenceKind.None;
        while (!scanner.IsAtEnd && "!&~$".IndexOf(scanner.Next) is >= 0 and var sign)
        {
            kind |= sign switch
            {
                0 => SequenceKind.Once,
                1 => SequenceKind.Cycle,
                2 => SequenceKind.Shuffle,
                _ => SequenceKind.Stopping,
            };
            scanner.Position++;
        }
        if (kind != SequenceKind.None)
            return kind;
        while (true)
        {
            scanner.SkipBlanks();
            if (scanner.TakeWord("once"))
                kind |= SequenceKind.Once;
            else if (scanner.TakeWord("cycle"))
                kind |= SequenceKind.Cycle;
            else if (scanner.TakeWord("shuffle"))
                kind |= SequenceKind.Shuffle;
            else if (scanner.TakeWord("stopping"))
                kind |= SequenceKind.Stopping;
            else
                return scanner.Take(':') ? kind : SequenceKind.None;
        }
    }

    private SequenceNode? ParseSequence(SourceLine line, SequenceKind kind)
    {
        var isKnown =
            kind
            is SequenceKind.Stopping
                or SequenceKind.Cycle
                or SequenceKind.Once
                or SequenceKind.Shuffle
                or (SequenceKind.Shuffle | SequenceKind.Once)
                or (SequenceKind.Shuffle | SequenceKind.Stopping);
        // The error does not end the reading: the parts are still taken in, so the scanner gets to
        // the closing brace.
        if (!isKnown)
            context.Error($"alternatives cannot be {kind.ToString().ToLowerInvariant().Replace(", ", " and ")} at once");
        var start = scanner.Position;
        scanner.SkipBlanks();
        var hasOwnLines = scanner.IsAtLineEnd;
        // The blanks were skipped just to look for the line end. On the same line they may belong
        // to the first part, so they are given back.
        if (!hasOwnLines)
            scanner.Position = start;
        var parts = hasOwnLines ? ParsePartLines() : ParseParts();
        if (parts.Count == 0)
        {
            context.Error($"expected the alternatives of a sequence, but saw {scanner.Rest}");
            return null;
        }
        return new SequenceNode
        {
            Line = line,
            Kind = kind,
            Parts = parts,
            HasOwnLines = hasOwnLines,
        };
    }

    /// <summary>
    /// Two bars give three parts and no bar gives one, so the list is not empty, though a part in
    /// it can be.
    /// </summary>
    private List<List<Node>> ParseParts()
    {
        var parts = new List<List<Node>> { content.ParsePart() };
        while (scanner.Take('|'))
            parts.Add(content.ParsePart());
        return parts;
    }

    private List<List<Node>> ParsePartLines()
    {
        var parts = new List<List<Node>>();
        scanner.SkipBlankLines();
        while (TakeDash())
        {
            parts.Add(Statements.ParseInnerLines());
            scanner.SkipBlankLines();
        }
        return parts;
    }

    /// <summary>
    /// An arrow begins with the same sign but belongs to the lines of a branch.
    /// </summary>
    private bool TakeDash() => !scanner.IsAt("->") && scanner.Take('-');

    private ConditionNode? ParseCondition(SourceLine line, Expression? subject)
    {
        var start = scanner.Position;
        scanner.SkipBlanks();
        var hasOwnLines = scanner.IsAtLineEnd;
        if (!hasOwnLines)
            scanner.Position = start;
        var branches = hasOwnLines ? ParseBranchLines(subject is not null) : ParseBranches(line);
        if (branches is null)
            return null;
        var condition = new ConditionNode
        {
            Line = line,
            Subject = subject,
            Branches = branches,
            HasOwnLines = hasOwnLines,
        };
        Check(condition);
        return condition;
    }

    /// <summary>"{condition: then|else}"</summary>
    private List<Branch>? ParseBranches(SourceLine line)
    {
        var parts = ParseParts();
        // "{x:}" has one empty part and is refused, while "{x:|b}" has two and is fine: it says
        // something only if x fails.
        if (parts is [{ Count: 0 }])
        {
            context.Error($"expected something after the condition, but saw {scanner.Rest}");
            return null;
        }
        // Reports the surplus but keeps the first two parts, so a node still comes out and reading
        // goes on behind it.
        if (parts.Count > 2)
            context.Error("a condition in a line has at most two alternatives, with one '|' between them");
        return
        [
            .. parts
                .Take(2)
                .Select(
                    (part, index) =>
                        new Branch
                        {
                            Line = line,
                            Body = part,
                            IsElse = index > 0,
                        }
                ),
        ];
    }

    private List<Branch>? ParseBranchLines(bool hasSubject)
    {
        var branches = new List<Branch>();
        scanner.SkipBlankLines();
        // With a condition in front, the first branch can do without its dash.
        if (hasSubject && scanner.Next != '}' && (scanner.Next != '-' || scanner.IsAt("->")))
            branches.Add(new Branch { Line = scanner.Line, Body = Statements.ParseInnerLines() });
        scanner.SkipBlankLines();
        while (TakeDash())
        {
            branches.Add(ParseBranch());
            scanner.SkipBlankLines();
        }
        if (branches.Count > 0)
            return branches;
        context.Error($"expected branches that begin with '-', but saw {scanner.Rest}");
        return null;
    }

    /// <summary>"- condition: lines", "- else: lines" or "- lines"</summary>
    private Branch ParseBranch()
    {
        // Tries "else:", then a condition with ':', then plain lines. In "- else we leave" the
        // word has no ':' behind it, so it is read again from the start. A branch of plain lines
        // ends up with no condition and IsElse false.
        scanner.SkipBlanks();
        var (line, start, messageCount) = (scanner.Line, scanner.Position, context.Messages.Count);
        Expression? condition = null;
        var isElse = false;
        if (scanner.TakeWord("else"))
        {
            scanner.SkipBlanks();
            isElse = scanner.Take(':');
        }
        if (!isElse)
        {
            context.GoBack(start, messageCount);
            condition = content.Expressions.Parse();
            scanner.SkipBlanks();
            if (condition is null || !scanner.Take(':'))
            {
                condition = null;
                context.GoBack(start, messageCount);
            }
        }
        return new Branch
        {
            Line = line,
            Condition = condition,
            IsElse = isElse,
            Body = Statements.ParseInnerLines(),
        };
    }

    /// <summary>Only the last branch can do without a condition, but for the first one of two after a condition in front.</summary>
    private void Check(ConditionNode node)
    {
        var branches = node.Branches;
        if (node.Subject is null && branches is [{ Condition: null }])
            context.Messages.Error(branches[0].Line, "this has no condition. Is a ':' missing?");
        // With a subject and two branches, the first is what happens if the subject holds and the
        // second is the else, so the first needs no condition. With three, both the first and the
        // second need one.
        for (var i = 0; i < branches.Count - 1; i++)
            if (branches[i].Condition is null && (node.Subject is null || i > 0 || branches.Count > 2))
                context.Messages.Error(branches[i].Line, "only the last branch can do without a condition. Is a ':' missing?");
    }

    /// <summary>Goes on behind the brace that closes what made no sense.</summary>
    private void SkipToBrace()
    {
        // A knot inside of braces means that they were never closed.
        if (scanner.IsAt("=="))
            return;
        // The opening brace counts as 1. Over "a {b} c} d" the count goes 2, 1, 0 and the scanner
        // stops ahead of " d". A line end stops it too, so a brace left open costs no more than
        // the rest of its line.
        var open = 1;
        while (!scanner.IsAtLineEnd && open > 0)
        {
            open += scanner.Next switch
            {
                '{' => 1,
                '}' => -1,
                _ => 0,
            };
            scanner.Position++;
        }
    }
}
