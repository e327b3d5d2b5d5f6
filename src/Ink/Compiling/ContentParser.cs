/*
 * Turns the inside of a line of ink into nodes: text, glue, tags, logic in braces and arrows.
 * Parse sets the rule for where the text ends, ParseNodes collects nodes until a sign comes up
 * that it has no branch for, and the scanner is left at that sign for the caller to judge. The
 * expression and logic parsers are made here and work on the context that this parser has, so a
 * quote or brace can lead from one into the other and back through Parse or ParsePart.
 */
using System.Text;

namespace Zomvara.Ink;

/// <summary>What ends a piece of text before its line does. "}" always does, and "|" except in quotes.</summary>
internal enum ContentEnd : byte
{
    /// <summary>
    /// The only end at which ParseNodes itself goes on to read arrows. A choice also stops at them,
    /// but leaves them to its caller.
    /// </summary>
    Line,

    /// <summary>The square brackets of a choice, and its arrow.</summary>
    Choice,
    /// <summary>
    /// Arrows are plain text here, so "a -&gt; b" in quotes is one piece. Glue and braces still
    /// count.
    /// </summary>
    Quote,
}

/// <summary>Reads text with everything that can stand inside a line: braces, glue, tags, arrows.</summary>
internal sealed class ContentParser
{
    private readonly ParserContext context;
    private readonly Scanner scanner;

    // What is known of the text that the parser is in. Braces inside it follow the same rules.
    private ContentEnd end;
    /// <summary>
    /// Kept apart from the end, because a part in braces stops at "|" even when the text around it
    /// is a quote, where "|" is plain.
    /// </summary>
    private bool endsAtBar;

    public ContentParser(ParserContext context)
    {
        this.context = context;
        scanner = context.Scanner;
        Expressions = new ExpressionParser(context, this);
        Logic = new LogicParser(context, this);
    }

    public ExpressionParser Expressions { get; }
    public LogicParser Logic { get; }

    public List<Node> Parse(ContentEnd until) => Parse(until, endsAtBar: until != ContentEnd.Quote);

    /// <summary>A part between "|" or braces, which also ends where the text around it does.</summary>
    public List<Node> ParsePart() => Parse(end, endsAtBar: true);

    private List<Node> Parse(ContentEnd until, bool endsAtBar)
    {
        // Parsing nests: a brace in a line can hold a quote, which can hold a brace again. The
        // rule of the outer text must be back before its parser reads on, or it would stop at the
        // wrong signs.
        var outer = (end, this.endsAtBar);
        end = until;
        this.endsAtBar = endsAtBar;
        var nodes = ParseNodes();
        (end, this.endsAtBar) = outer;
        return nodes;
    }

    private List<Node> ParseNodes()
    {
        var nodes = new List<Node>();
        var isTagOpen = false;
        while (!scanner.IsAtLineEnd)
        {
            var line = scanner.Line;
            if (ParseText(line) is { } text)
                nodes.Add(text);
            else if (scanner.Take("<>"))
                nodes.Add(new GlueNode { Line = line });
            else if (scanner.Next == '#')
            {
                // A tag lasts until the next "#" or the end of this text. "a #b #c" gives "a ",
                // start, "b ", end, start, "c", end.
                if (isTagOpen)
                    nodes.Add(new TagNode { Line = line, IsStart = false });
                BeginTag(nodes, line);
                isTagOpen = true;
            }
            else if (scanner.Next == '{')
            {
                // Logic that yields no node must still have moved past its brace, since the loop
                // would otherwise meet the same brace again.
                if (Logic.Parse() is { } logic)
                    nodes.Add(logic);
            }
            else
                break;
        }
        // Closed before the arrows are read, so that in "#b -> c" the divert lies outside the tag.
        if (isTagOpen)
            nodes.Add(new TagNode { Line = scanner.Line, IsStart = false });
        if (end == ContentEnd.Line && (scanner.IsAt("->") || scanner.IsAt("<-")))
        {
            // However many blanks stand before the arrow, one is left: "a   -> b" keeps "a ".
            // Without a text node at the end, none is added.
            TrimEnd(nodes, " ");
            ParseDiverts(nodes);
        }
        return nodes;
    }

    /// <summary>Blanks at the end of a line are nothing that its writer sees.</summary>
    public static void TrimEnd(List<Node> nodes, string instead = "")
    {
        if (nodes.Count == 0 || nodes[^1] is not TextNode last)
            return;
        var text = last.Text.TrimEnd(' ', '\t') + instead;
        nodes.RemoveAt(nodes.Count - 1);
        if (text.Length > 0)
            nodes.Add(new TextNode { Line = last.Line, Text = text });
    }

    /// <summary>Reads arrows: "-> a", "-> tunnel -> b", "-> tunnel ->", "->->", "->-> a", "&lt;- thread".</summary>
    public void ParseDiverts(List<Node> nodes)
    {
        var line = scanner.Line;
        if (scanner.Take("<-"))
        {
            if (ParseTarget(line, DivertKind.Thread) is { Path.Length: > 0 } thread)
                nodes.Add(thread);
            else
                context.Error($"expected the name of a thread after '<-', but saw {scanner.Rest}");
            return;
        }
        if (scanner.Take("->->"))
        {
            nodes.Add(ParseTarget(line, DivertKind.LeaveTunnel));
            return;
        }
        // In "-> a -> b ->", a starts as a divert and becomes a tunnel at the second arrow, b
        // likewise at the third. The empty path behind that one then ends the loop without a node.
        DivertNode? last = null;
        while (scanner.Take("->"))
        {
            // An arrow behind a place makes a tunnel of it.
            if (last is not null)
                last = Change(nodes, last, DivertKind.Tunnel);
            if (scanner.Take("->"))
            {
                nodes.Add(ParseTarget(line, DivertKind.LeaveTunnel));
                return;
            }
            var next = ParseTarget(line, DivertKind.Divert);
            if (next.Path.Length == 0 && last is not null)
                return;
            // A lone "->" also gets here and is kept as a divert with an empty path.
            nodes.Add(next);
            last = next;
            scanner.SkipBlanks();
        }
    }

    private static DivertNode Change(List<Node> nodes, DivertNode divert, DivertKind kind)
    {
        var changed = new DivertNode
        {
            Line = divert.Line,
            Kind = kind,
            Path = divert.Path,
            Arguments = divert.Arguments,
        };
        // The divert must be the last node, which holds because ParseDiverts adds nothing between
        // reading a place and changing it.
        nodes[^1] = changed;
        return changed;
    }

    private DivertNode ParseTarget(SourceLine line, DivertKind kind)
    {
        scanner.SkipBlanks();
        var path = Expressions.TakePath() ?? "";
        var arguments = new List<Expression>();
        // Brackets may follow after blanks. If there are none, the scanner goes back to here, so
        // that the blanks stay unread.
        var end = scanner.Position;
        scanner.SkipBlanks();
        if (path.Length > 0 && scanner.Take('('))
        {
            if (Expressions.ParseArguments() is { } given)
                arguments = given;
            else
                context.Error($"expected values between the brackets of '{path}', but saw {scanner.Rest}");
        }
        else
            scanner.Position = end;
        return new DivertNode
        {
            Line = line,
            Kind = kind,
            Path = path,
            Arguments = arguments,
        };
    }

    private void BeginTag(List<Node> nodes, SourceLine line)
    {
        // The tag is read in spite of the error, so the parser gets past the sign.
        if (end == ContentEnd.Quote)
            context.Error("a text in quotes cannot have a tag. Write \\# for the sign itself");
        scanner.Position++;
        scanner.SkipBlanks();
        nodes.Add(new TagNode { Line = line, IsStart = true });
    }

    private TextNode? ParseText(SourceLine line)
    {
        var start = scanner.Position;
        StringBuilder? escaped = null;
        // Returns null without moving if a sign that ends the text comes first. ParseNodes relies
        // on this to try its other branches.
        while (!scanner.IsAtLineEnd && !IsAtEnd())
        {
            if (scanner.Next == '\\')
            {
                // In "a\#b", "a" is put aside, the backslash skipped, and "#" passed over without
                // asking whether it ends the text. This gives "a#b". A backslash at the end of the
                // line just vanishes.
                escaped ??= new StringBuilder();
                escaped.Append(scanner.From(start));
                scanner.Position++;
                start = scanner.Position;
                if (scanner.IsAtLineEnd)
                    break;
            }
            scanner.Position++;
        }
        var text = escaped is null ? scanner.From(start).ToString() : escaped.Append(scanner.From(start)).ToString();
        return text.Length == 0 ? null : new TextNode { Line = line, Text = text };
    }

    private bool IsAtEnd() =>
        scanner.Next switch
        {
            '{' or '}' or '#' => true,
            '|' => endsAtBar,
            '[' or ']' => end == ContentEnd.Choice,
            '"' => end == ContentEnd.Quote,
            '-' => end != ContentEnd.Quote && scanner.Peek(1) == '>',
            '<' => scanner.Peek(1) == '>' || end != ContentEnd.Quote && scanner.Peek(1) == '-',
            _ => false,
        };
}
