/*
 * Turns one source into nodes and flows of the shared tree, choosing by the first signs of a line
 * how to read it. ParseFile loops over the outermost lines and ParseInnerLines over those inside
 * braces, and both hand each line to ParseStatement. Text within a line goes to the content
 * parser, which works on the same scanner. ParseFlow changes the flow that takes the lines below
 * it, and an INCLUDE runs a second parser on the same tree and messages. Errors are reported and
 * reading goes on.
 */
namespace Zomvara.Ink;

/// <summary>Reads a source line by line: knots, declarations, choices, logic and text.</summary>
internal sealed class StatementParser
{
    private readonly ParserContext context;
    private readonly Scanner scanner;
    private readonly Messages messages;
    private readonly ContentParser content;
    private readonly SourceTree tree;
    private readonly Includes includes;

    // Where the lines go that are being read.
    private Flow flow;
    /// <summary>
    /// The knot or function read last, which takes the stitches that follow. While it is null, a
    /// stitch goes to the root.
    /// </summary>
    private Flow? knot;

    public StatementParser(string source, string file, Messages messages, SourceTree tree, Includes includes)
    {
        scanner = new Scanner(source, file);
        this.messages = messages;
        this.tree = tree;
        this.includes = includes;
        context = new ParserContext(scanner, messages);
        content = new ContentParser(context);
        // Gives the logic parser the way back to ParseInnerLines, so that lines inside braces are
        // read by the same rules as those outside.
        content.Logic.Statements = this;
        flow = tree.Root;
    }

    public void ParseFile()
    {
        while (true)
        {
            scanner.SkipBlankLines();
            if (scanner.IsAtEnd)
                return;
            if (scanner.Next == '=')
                ParseFlow();
            else
                ParseStatement(flow.Body, false);
        }
    }

    /// <summary>The lines of a branch, up to the next dash or the closing brace.</summary>
    public List<Node> ParseInnerLines()
    {
        var nodes = new List<Node>();
        while (true)
        {
            scanner.SkipBlankLines();
            // Stops ahead of the sign without taking it, so the caller can see what ended the
            // lines. The "==" keeps a forgotten brace from swallowing the next knot. A dash that
            // begins an arrow is a divert and ends nothing.
            if (scanner.IsAtEnd || scanner.Next == '}' || scanner.IsAt("==") || scanner.Next == '-' && !scanner.IsAt("->"))
                return nodes;
            ParseStatement(nodes, true);
        }
    }

    /// <summary>
    /// Choices and gathers return by themselves: a choice checks its own line end, and behind a
    /// gather the line goes on. The other kinds reach EndLine and may leave only blanks, or a
    /// closing brace if they are in braces.
    /// </summary>
    private void ParseStatement(List<Node> nodes, bool isInBraces)
    {
        var line = scanner.Line;
        switch (scanner.Next)
        {
            case '*' or '+':
                ParseChoice(nodes, line);
                return;
            case '-' when !scanner.IsAt("->"):
                ParseGather(nodes, line);
                return;
            case '~':
                scanner.Position++;
                ParseLogicLine(nodes, line);
                break;
            case '-':
            case '<' when scanner.IsAt("<-"):
                content.ParseDiverts(nodes);
                CheckArrows(nodes);
                break;
            default:
                if (TakeDeclaration(nodes, line))
                    break;
                ParseTextLine(nodes, line);
                break;
        }
        EndLine(isInBraces);
    }

    /// <summary>
    /// Leaves a proper line end to the SkipBlankLines of the two loops. A line with something left
    /// over is skipped whole after the error.
    /// </summary>
    private void EndLine(bool isInBraces)
    {
        scanner.SkipBlanks();
        if (scanner.IsAtLineEnd || isInBraces && scanner.Next == '}')
            return;
        context.Error($"expected the end of the line, but saw {scanner.Rest}");
        scanner.SkipLine();
    }

    private void ParseTextLine(List<Node> nodes, SourceLine line)
    {
        var parts = content.Parse(ContentEnd.Line);
        if (parts.Count == 0)
            return;
        // Catches "return" and "return x", but not "returning".
        if (parts[0] is TextNode { Text: var text } && text.StartsWith("return") && (text.Length == 6 || text[6] == ' '))
            messages.Warn(line, "this line writes the word 'return'. To return from a function, write '~ return'");
        // A line that is only a tag belongs to the text below it.
        var isTag = parts[0] is TagNode;
        if (parts[^1] is not DivertNode)
            ContentParser.TrimEnd(parts);
        else
            CheckArrows(parts);
        nodes.AddRange(parts);
        if (!isTag)
            nodes.Add(new TextNode { Line = line, Text = "\n" });
    }

    /// <summary>
    /// Looks at the last node only, so it has to run before the line end is added as a node.
    /// </summary>
    private void CheckArrows(List<Node> nodes)
    {
        if (nodes.Count > 0 && nodes[^1] is DivertNode { Path.Length: 0, Kind: DivertKind.Divert } arrow)
            messages.Error(arrow.Line, "an arrow leads nowhere. Only a choice can have one, as its way out when no other is left");
    }

    /// <summary>
    /// Blanks between the signs do not matter: "***" and "* * *" both give 3. In "- -&gt; knot" the
    /// count stops at 1, because the second dash belongs to an arrow. Too many signs are an error,
    /// and the result is cut down to the limit.
    /// </summary>
    private int TakeBullets(ReadOnlySpan<char> signs)
    {
        var count = 0;
        while (!scanner.IsAtEnd && signs.Contains(scanner.Next) && !scanner.IsAt("->"))
        {
            count++;
            scanner.Position++;
            scanner.SkipBlanks();
        }
        if (count > Limits.Nesting)
            context.Error($"more than {Limits.Nesting} choices lie inside each other");
        return Math.Min(count, Limits.Nesting);
    }

    /// <summary>
    /// Anything but a single name in brackets sets the scanner back, and the bracket is left for
    /// the text: "(door)" is a label, "(very slowly)" is not.
    /// </summary>
    private string? TakeLabel()
    {
        var start = scanner.Position;
        if (!scanner.Take('('))
            return null;
        scanner.SkipBlanks();
        var name = scanner.TakeName();
        scanner.SkipBlanks();
        if (name is not null && scanner.Take(')'))
            return name;
        scanner.Position = start;
        return null;
    }

    private void ParseGather(List<Node> nodes, SourceLine line)
    {
        // In "- * Go" this takes just the dash, and ParseFile reads the choice as the next
        // statement.
        var depth = TakeBullets("-");
        var label = TakeLabel();
        nodes.Add(
            new GatherNode
            {
                Line = line,
                Depth = depth,
                Label = label,
            }
        );
        // Whatever follows in the line is read as a line of its own.
    }

    private void ParseChoice(List<Node> nodes, SourceLine line)
    {
        // Has to be read before TakeBullets moves the scanner. Only the same sign adds to the
        // depth: "**" is 2, "*+" is 1.
        var isOnceOnly = scanner.Next == '*';
        var choice = new ChoiceNode
        {
            Line = line,
            IsOnceOnly = isOnceOnly,
            Depth = TakeBullets(isOnceOnly ? "*" : "+"),
        };
        choice.Label = TakeLabel();
        ParseConditions(choice);

        // "Hello[.] there" is split into "Hello" for Start, "." for ChoiceOnly and "there" for
        // Inner. Without brackets Inner gets only the diverts.
        choice.Start = content.Parse(ContentEnd.Choice);
        var hasBrackets = scanner.Take('[');
        if (hasBrackets)
        {
            choice.ChoiceOnly = content.Parse(ContentEnd.Choice);
            if (!scanner.Take(']'))
                context.Error($"expected a closing bracket ']' of the choice, but saw {scanner.Rest}");
            choice.Inner = content.Parse(ContentEnd.Choice);
        }
        content.ParseDiverts(choice.Inner);
        // Conditions and a label do not count as text, so "* {x} -> door" is a fallback too.
        // Brackets rule it out, even empty ones.
        choice.IsFallback = choice.Start.Count == 0 && choice.ChoiceOnly.Count == 0 && !hasBrackets;
        // Has to come before the bare arrow is removed below, or "* ->" would look empty and get
        // this warning itself.
        if (choice.IsFallback && choice.Inner.Count == 0)
            messages.Warn(line, "this choice is empty. If it is the way out when no other is left, write '* ->'");
        else if (hasBrackets && choice.Start.Count == 0 && choice.ChoiceOnly.Count == 0)
            messages.Warn(line, "this choice has no text. If it is the way out when no other is left, write '* ->'");
        // The arrow of "* ->" only says that the choice is never shown.
        if (choice.Inner.Count > 0 && choice.Inner[^1] is DivertNode { Path.Length: 0, Kind: DivertKind.Divert })
            choice.Inner.RemoveAt(choice.Inner.Count - 1);
        nodes.Add(choice);
        // Behind "* ->" its text can begin in the same line.
        if (!choice.IsFallback)
            EndLine(true);
    }

    /// <summary>Braces ahead of the text, each with a value. Anything else in braces belongs to the text.</summary>
    private void ParseConditions(ChoiceNode choice)
    {
        while (true)
        {
            // Marked anew for each attempt, so that a failed one is undone alone and the
            // conditions before it stay.
            var (start, messageCount) = (scanner.Position, messages.Count);
            scanner.SkipBlankLines();
            if (scanner.Take('{'))
            {
                var condition = content.Expressions.Parse();
                scanner.SkipBlanks();
                // The value has to fill the braces. "{x}" is a condition, but in "{x: yes}"
                // something follows the value, so the braces are read again as text.
                if (condition is not null && scanner.Take('}'))
                {
                    choice.Conditions.Add(condition);
                    continue;
                }
            }
            // This takes back the skipped line ends too, so an empty choice does not get the next
            // line as its text.
            context.GoBack(start, messageCount);
            scanner.SkipBlanks();
            // Behind a condition or a label, the text may begin in a later line.
            if (choice.Conditions.Count > 0 || choice.Label is not null)
                scanner.SkipBlankLines();
            return;
        }
    }

    private void ParseLogicLine(List<Node> nodes, SourceLine line)
    {
        scanner.SkipBlanks();
        if (scanner.TakeWord("return"))
        {
            scanner.SkipBlanks();
            // A bare "~ return" has no value, also when the closing brace of a branch comes right
            // behind it.
            var value = scanner.IsAtLineEnd || scanner.Next == '}' ? null : ParseValue("a value to return");
            nodes.Add(new ReturnNode { Line = line, Value = value });
            return;
        }
        var isDeclaration = scanner.TakeWord("temp");
        scanner.SkipBlanks();
        var start = scanner.Position;
        // A path alone does not decide. "f(x)" and "x == 1" begin with one as well, but
        // ParseAssignment gives null for them, and the line is read again from the start as a
        // calculation.
        if (content.Expressions.TakePath() is { } name && ParseAssignment(name, line, isDeclaration) is { } assignment)
        {
            nodes.Add(assignment);
            AddLineEnd(nodes, assignment.Value, line);
            return;
        }
        if (isDeclaration)
        {
            context.Error($"expected '~ temp name = value', but saw {scanner.Rest}");
            scanner.SkipLine();
            return;
        }
        scanner.Position = start;
        if (ParseValue("a calculation, an assignment or a call") is not { } expression)
            return;
        nodes.Add(new ExpressionNode { Line = line, Value = expression });
        AddLineEnd(nodes, expression, line);
    }

    /// <summary>"x = 1", "x += 1", "x -= 1", "x++", "x--"</summary>
    private AssignmentNode? ParseAssignment(string name, SourceLine line, bool isDeclaration)
    {
        scanner.SkipBlanks();
        // Stays null for a plain "=". Otherwise "x -= 2" is built as "x = x - 2" below, and "x++"
        // as "x = x + 1".
        Op? op = null;
        Expression? value = null;
        if (scanner.Take("++"))
        {
            op = Op.Add;
            value = new ConstantExpression { Line = line, Value = Value.Of(1L) };
        }
        else if (scanner.Take("--"))
        {
            op = Op.Subtract;
            value = new ConstantExpression { Line = line, Value = Value.Of(1L) };
        }
        else if (scanner.Take("+="))
            op = Op.Add;
        else if (scanner.Take("-="))
            op = Op.Subtract;
        else if (scanner.Next != '=' || scanner.Peek(1) == '=')
            return null;
        else
            scanner.Position++;

        // A missing value becomes 0 after its message. If this returned null instead, the caller
        // would read the line again as a calculation and could report it twice.
        value ??= ParseValue($"a value for '{name}'") ?? new ConstantExpression { Line = line, Value = Value.Of(0L) };
        if (op is { } change)
            value = new OperatorExpression
            {
                Line = line,
                Op = change,
                Left = new NameExpression { Line = line, Name = name },
                Right = value,
            };
        return new AssignmentNode
        {
            Line = line,
            Name = name,
            Value = value,
            IsDeclaration = isDeclaration,
        };
    }

    /// <summary>Null, with a message, if there is none. The rest of the line is skipped then.</summary>
    private Expression? ParseValue(string wanted)
    {
        scanner.SkipBlanks();
        // Noted before parsing, since a failed attempt may leave the scanner further on, and the
        // message should show where the value was expected.
        var (line, rest) = (scanner.Line, scanner.Rest);
        if (content.Expressions.Parse() is { } value)
            return value;
        messages.Error(line, $"expected {wanted}, but saw {rest}");
        // Stops ahead of the line end, so that the EndLine in ParseStatement finds it.
        while (!scanner.IsAtLineEnd)
            scanner.Position++;
        return null;
    }

    /// <summary>A called function can write text, and that is a line of its own.</summary>
    private static void AddLineEnd(List<Node> nodes, Expression value, SourceLine line)
    {
        if (HasCall(value))
            nodes.Add(new TextNode { Line = line, Text = "\n" });
    }

    /// <summary>
    /// A call can hide on either side of an operator or in quoted text. Null, as for a branch
    /// without a condition, counts as no call.
    /// </summary>
    private static bool HasCall(Expression? value) =>
        value switch
        {
            CallExpression => true,
            OperatorExpression sum => HasCall(sum.Left) || HasCall(sum.Right),
            TextExpression text => HasCall(text.Content),
            _ => false,
        };

    /// <summary>
    /// The two methods call each other, so a call in a branch that lies in braces inside quotes is
    /// found as well.
    /// </summary>
    private static bool HasCall(List<Node> nodes) =>
        nodes.Exists(node =>
            node switch
            {
                PrintNode print => HasCall(print.Value),
                ConditionNode condition => HasCall(condition.Subject)
                    || condition.Branches.Exists(branch => HasCall(branch.Condition) || HasCall(branch.Body)),
                SequenceNode sequence => sequence.Parts.Exists(HasCall),
                _ => false,
            }
        );

    private bool TakeDeclaration(List<Node> nodes, SourceLine line)
    {
        // The keywords are all in capitals, so one look rules out other lines. False means that
        // nothing was taken and the line can still be read as text, as with "VARIOUS", where
        // TakeWord refuses "VAR".
        if (!char.IsAsciiLetterUpper(scanner.Next))
            return false;
        if (scanner.TakeWord("VAR"))
            ParseVariable(DeclarationKind.Variable, line);
        else if (scanner.TakeWord("CONST"))
            ParseVariable(DeclarationKind.Constant, line);
        else if (scanner.TakeWord("LIST"))
            ParseList(line);
        else if (scanner.TakeWord("EXTERNAL"))
            ParseExternal(line);
        else if (scanner.TakeWord("INCLUDE"))
            ParseInclude(nodes, line);
        else if (scanner.TakeWord("TODO"))
        {
            scanner.SkipBlanks();
            scanner.Take(':');
            scanner.SkipBlanks();
            // Rest puts its text between single quotes, which the note does without.
            messages.Note(line, scanner.IsAtLineEnd ? "TODO" : scanner.Rest.Trim('\''));
            SkipRest();
        }
        else
            return false;
        return true;
    }

    /// <summary>
    /// Stays ahead of the line end, unlike Scanner.SkipLine, so that EndLine can be called in the
    /// same line.
    /// </summary>
    private void SkipRest()
    {
        while (!scanner.IsAtLineEnd)
            scanner.Position++;
    }

    /// <summary>
    /// The value is kept as an expression and not worked out here. If there is none, ParseValue has
    /// reported it and nothing is declared.
    /// </summary>
    private void ParseVariable(DeclarationKind kind, SourceLine line)
    {
        scanner.SkipBlanks();
        var name = scanner.TakeName();
        scanner.SkipBlanks();
        if (name is null || !scanner.Take('='))
        {
            context.Error($"expected 'name = value' here, but saw {scanner.Rest}");
            SkipRest();
        }
        else if (ParseValue($"a value for '{name}'") is { } value)
            tree.Declarations.Add(new Declaration(kind, name, value, line));
    }

    private void ParseList(SourceLine line)
    {
        scanner.SkipBlanks();
        var name = scanner.TakeName();
        scanner.SkipBlanks();
        if (name is null || !scanner.Take('='))
        {
            context.Error($"expected 'LIST name = item, item', but saw {scanner.Rest}");
            SkipRest();
            return;
        }
        var items = new List<ListItemDeclaration>();
        do
        {
            // Long lists go on in the next lines.
            scanner.SkipBlankLines();
            // One bad item drops the whole list, since it joins the tree only after the last item.
            if (ParseListItem() is not { } item)
            {
                context.Error($"expected an item of the list '{name}', but saw {scanner.Rest}");
                SkipRest();
                return;
            }
            items.Add(item);
            scanner.SkipBlanks();
        } while (scanner.Take(','));
        tree.Lists.Add(new ListDeclaration(name, items, line));
    }

    /// <summary>"item", "item = 3", and in brackets if the list holds it from the start.</summary>
    private ListItemDeclaration? ParseListItem()
    {
        var isSet = scanner.Take('(');
        scanner.SkipBlanks();
        if (scanner.TakeName() is not { } name)
            return null;
        var value = TakeItemValue();
        scanner.SkipBlanks();
        if (isSet && !scanner.Take(')'))
            return null;
        // The number may stand inside the brackets or behind them: "(a = 3)" and "(a) = 3" give
        // the same item.
        return new ListItemDeclaration(name, value ?? TakeItemValue(), isSet);
    }

    /// <summary>
    /// Null means that no "=" follows, and the item then gets its number from the one before it.
    /// </summary>
    private int? TakeItemValue()
    {
        var start = scanner.Position;
        scanner.SkipBlanks();
        if (!scanner.Take('='))
        {
            scanner.Position = start;
            return null;
        }
        scanner.SkipBlanks();
        var number = scanner.Position;
        scanner.Take('-');
        while (char.IsAsciiDigit(scanner.Next))
            scanner.Position++;
        // Fails without digits and for numbers beyond an int, such as 3000000000. The 0 keeps the
        // item, and as it is not null, ParseListItem does not look for a second number.
        if (int.TryParse(scanner.From(number), out var value))
            return value;
        context.Error("the number of a list's item must be whole");
        return 0;
    }

    private void ParseExternal(SourceLine line)
    {
        scanner.SkipBlanks();
        var name = scanner.TakeName();
        scanner.SkipBlanks();
        if (name is null || !scanner.Take('(') || ParseParameters() is not { } parameters)
        {
            context.Error($"expected 'EXTERNAL name(a, b)', but saw {scanner.Rest}");
            SkipRest();
            return;
        }
        // Keeps how many parameters there are, not their names. A later line with the same name
        // replaces the earlier one.
        tree.Externals[name] = new ExternalDeclaration(name, parameters.Count, line);
    }

    private void ParseInclude(List<Node> nodes, SourceLine line)
    {
        scanner.SkipBlanks();
        var start = scanner.Position;
        SkipRest();
        var name = scanner.From(start).Trim().ToString();
        if (includes.Open(name, line) is not { } source)
            return;
        // Its knots join the story, and what stands ahead of them is read here.
        var parser = new StatementParser(source, name, messages, tree, includes) { flow = new Flow("", line) };
        // Has to be kept before ParseFile, which moves the inner parser on to other flows when it
        // meets knots. This one gets only what stands ahead of them. The outer parser's own flow
        // and knot do not change, so the lines below the INCLUDE go on where they were.
        var lines = parser.flow;
        parser.ParseFile();
        nodes.AddRange(lines.Body);
        nodes.Add(new TextNode { Line = line, Text = "\n" });
        // Closed only after the source was read to its end. The early return above has nothing
        // open to close.
        includes.Close();
    }

    /// <summary>"=== knot ===", "=== function name(a, ref b)" or "= stitch"</summary>
    private void ParseFlow()
    {
        var line = scanner.Line;
        // One sign makes a stitch, two or more make a knot or a function.
        var signs = 0;
        while (scanner.Take('='))
            signs++;
        scanner.SkipBlanks();
        var isFunction = false;
        var start = scanner.Position;
        if (signs > 1 && scanner.TakeWord("function"))
        {
            scanner.SkipBlanks();
            // The word may be a name itself. In "=== function ===" no name follows, so the scanner
            // goes back and the knot is called "function".
            isFunction = Scanner.IsNamePart(scanner.Next);
            if (!isFunction)
                scanner.Position = start;
        }
        if (scanner.TakeName() is not { } name)
        {
            context.Error($"expected the name of a {(signs > 1 ? "knot" : "stitch")}, but saw {scanner.Rest}");
            scanner.SkipLine();
            return;
        }
        var next = new Flow(name, line) { IsFunction = isFunction };
        scanner.SkipBlanks();
        if (scanner.Take('('))
        {
            if (ParseParameters() is { } parameters)
                next.Parameters = parameters;
            else
                context.Error($"expected names between the brackets of '{name}', but saw {scanner.Rest}");
        }
        scanner.SkipBlanks();
        // The closing signs may be missing, and their number need not match the opening ones.
        while (signs > 1 && scanner.Take('=')) { }
        EndLine(false);

        // A stitch lies in the knot above it.
        var parent = signs > 1 ? tree.Root : knot ?? tree.Root;
        next.Parent = parent;
        // A second flow of the same name stays out of the tree, but it still takes the lines below
        // it, so they do not end up in the flow before.
        if (!parent.Inner.TryAdd(name, next))
            messages.Error(line, $"there is a '{name}' already, in line {parent.Inner[name].Line.Number}");
        flow = next;
        if (signs > 1)
            knot = next;
    }

    /// <summary>Reads up to the closing bracket. Null if it makes no sense.</summary>
    private List<Parameter>? ParseParameters()
    {
        // The opening bracket must be taken already. "()" gives an empty list, which callers tell
        // apart from the null of a failure.
        var parameters = new List<Parameter>();
        scanner.SkipBlanks();
        if (scanner.Take(')'))
            return parameters;
        do
        {
            scanner.SkipBlanks();
            // The order is fixed: "ref", then "->", then the name. A name such as "reference"
            // stays whole, because TakeWord wants the word to end there.
            var isReference = scanner.TakeWord("ref");
            scanner.SkipBlanks();
            var isTarget = scanner.Take("->");
            scanner.SkipBlanks();
            if (scanner.TakeName() is not { } name)
                return null;
            parameters.Add(new Parameter(name, isReference, isTarget));
            scanner.SkipBlanks();
        } while (scanner.Take(','));
        return scanner.Take(')') ? parameters : null;
    }
}
