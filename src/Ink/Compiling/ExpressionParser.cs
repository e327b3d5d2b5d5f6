/*
 * Reads an expression into a tree by the rank of its operators. Parse(int) takes a value from
 * ParseValue and then adds operators as long as they bind more tightly than the one to its left;
 * brackets, arguments and signs lead back into the same methods. Quotes are handed to the content
 * parser, whose braces can start a new expression here while the outer one is still open, so the
 * shared counters have to survive that. Failure is a null that is passed upwards, mostly without a
 * message, and the caller decides what to report or try instead.
 */
using System.Globalization;

namespace Zomvara.Ink;

/// <summary>Reads sums, comparisons, calls and values.</summary>
internal sealed class ExpressionParser(ParserContext context, ContentParser content)
{
    /// <summary>
    /// A long sum such as "1+1+1" nests to the left without any brackets, and ExpressionWriter goes
    /// down that tree by recursion. This limits how deep it gets.
    /// </summary>
    private const int MaxOperators = 1000;

    /// <summary>In this order, since some begin like others. A higher rank binds more tightly: "*" and "/" do not share one in this language.</summary>
    private static readonly (string Sign, Op Op, int Rank)[] operators =
    [
        ("&&", Op.And, 1),
        ("||", Op.Or, 1),
        ("and", Op.And, 1),
        ("or", Op.Or, 1),
        ("==", Op.Equal, 2),
        (">=", Op.GreaterOrEqual, 2),
        ("<=", Op.LessOrEqual, 2),
        ("<", Op.Less, 2),
        (">", Op.Greater, 2),
        ("!=", Op.NotEqual, 2),
        ("?", Op.Has, 3),
        ("has", Op.Has, 3),
        ("!?", Op.HasNot, 3),
        ("hasnt", Op.HasNot, 3),
        ("^", Op.Intersect, 3),
        ("+", Op.Add, 4),
        ("-", Op.Subtract, 5),
        ("*", Op.Multiply, 6),
        ("/", Op.Divide, 7),
        ("%", Op.Modulo, 8),
        ("mod", Op.Modulo, 8),
    ];

    private readonly Scanner scanner = context.Scanner;
    /// <summary>
    /// Runs on through brackets, arguments and quotes. Only a Parse() outside of quotes sets it
    /// back.
    /// </summary>
    private int operatorCount;

    /// <summary>How many texts in quotes are open. What is calculated in them belongs to the calculation around them.</summary>
    private int openTexts;

    /// <summary>The last expression has "||" in it, which can also be an empty alternative between two others.</summary>
    public bool HasBars { get; private set; }

    /// <summary>Returns null, and may have moved, if there is none here. Says something only where a value has surely begun.</summary>
    public Expression? Parse()
    {
        // With a quote open, this call comes from inside a larger calculation. Starting again at 0
        // would let that one grow past the limit.
        if (openTexts == 0)
            operatorCount = 0;
        HasBars = false;
        return Parse(0);
    }

    /// <summary>Reads "(a, b)" behind a name. Null if the brackets do not close.</summary>
    public List<Expression>? ParseArguments()
    {
        // The opening bracket is already taken. "()" gives an empty list, "(a,)" null, because a
        // value must follow the comma.
        var arguments = new List<Expression>();
        scanner.SkipBlanks();
        if (scanner.Take(')'))
            return arguments;
        do
        {
            if (Parse(0) is not { } argument)
                return null;
            arguments.Add(argument);
            scanner.SkipBlanks();
        } while (scanner.Take(','));
        return scanner.Take(')') ? arguments : null;
    }

    /// <summary>A name with its dots, such as "knot.stitch".</summary>
    public string? TakePath()
    {
        var start = scanner.Position;
        if (scanner.TakeName() is null)
            return null;
        // The dot belongs to the path only if a name goes on behind it, so "a." gives "a" and
        // leaves the dot.
        while (scanner.Next == '.' && Scanner.IsNamePart(scanner.Peek(1)))
        {
            scanner.Position++;
            if (scanner.TakeName() is null)
            {
                scanner.Position--;
                break;
            }
        }
        return scanner.From(start).ToString();
    }

    /// <summary>
    /// Reads operators that rank higher than the given one. In "a - b + c", "-" reads its right
    /// side with rank 5, where "+" with 4 is refused, so the result is (a - b) + c. In "a + b - c"
    /// the "-" is accepted on the right side: a + (b - c). Equal ranks group from the left.
    /// </summary>
    private Expression? Parse(int rank)
    {
        var left = ParseValue();
        while (left is not null)
        {
            var start = scanner.Position;
            scanner.SkipBlanks();
            var line = scanner.Line;
            if (!TakeOperator(rank, out var op, out var ownRank))
            {
                // Blanks behind a value are given back, since they may be text or matter to the
                // caller.
                scanner.Position = start;
                return left;
            }
            if (++operatorCount > MaxOperators)
            {
                context.Error("this calculation is too long");
                return null;
            }
            if (Parse(ownRank) is not { } right)
                return null;
            left = new OperatorExpression
            {
                Line = line,
                Op = op,
                Left = left,
                Right = right,
            };
        }
        return null;
    }

    private bool TakeOperator(int rank, out Op op, out int ownRank)
    {
        foreach (var (sign, signOp, signRank) in operators)
        {
            op = signOp;
            ownRank = signRank;
            if (!scanner.IsAt(sign))
                continue;
            // An arrow is no minus, and a word must end.
            if (sign == "-" && scanner.Peek(1) == '>' || char.IsAsciiLetter(sign[0]) && Scanner.IsNamePart(scanner.Peek(sign.Length)))
                continue;
            // The sign stays unread, so that a caller with a lower rank can take it.
            if (signRank <= rank)
                return false;
            scanner.Position += sign.Length;
            HasBars |= sign == "||";
            return true;
        }
        op = default;
        ownRank = 0;
        return false;
    }

    private Expression? ParseValue()
    {
        scanner.SkipBlanks();
        var line = scanner.Line;
        // Must come before the minus, which would otherwise take the first half of the arrow.
        if (scanner.IsAt("->"))
            return ParseTarget(line);
        if (scanner.Take('-'))
            return ParseUnary(line, Op.Negate);
        if (scanner.Take('!') || scanner.TakeWord("not"))
            return ParseUnary(line, Op.Not);
        if (scanner.Take('('))
            return ParseBrackets(line);
        if (scanner.Take('"'))
            return ParseText(line);
        // "2nd" is no number. ParseNumber then goes back to its start and the name below gets its
        // turn.
        if (char.IsAsciiDigit(scanner.Next) && ParseNumber(line) is { } number)
            return number;
        if (TakePath() is not { } name)
            return null;
        if (name is "true" or "false")
            return new ConstantExpression { Line = line, Value = Value.Of(name == "true") };

        // A call may have blanks before its bracket. For a plain name they are given back.
        var end = scanner.Position;
        scanner.SkipBlanks();
        if (scanner.Take('('))
            return ParseCall(line, name);
        scanner.Position = end;
        return new NameExpression { Line = line, Name = name };
    }

    private TargetExpression? ParseTarget(SourceLine line)
    {
        scanner.Position += 2;
        scanner.SkipBlanks();
        return TakePath() is { } path ? new TargetExpression { Line = line, Path = path } : null;
    }

    private Expression? ParseUnary(SourceLine line, Op op)
    {
        if (!context.Enter())
            return null;
        // Takes one value and not a whole sum, so "-a + b" is (-a) + b and "not a == b" is (not a)
        // == b. Signs in a row recurse without counting as operators, which is why Enter is asked
        // first. A Leave belongs only to an Enter that succeeded.
        var value = ParseValue();
        context.Leave();
        if (value is null)
            return null;
        // "-5" becomes a constant instead of an operation on 5.
        if (op == Op.Negate && value is ConstantExpression { Value.Kind: ValueKind.Int or ValueKind.Float } number)
            return new ConstantExpression { Line = line, Value = Operators.Apply(op, number.Value) };
        return new OperatorExpression
        {
            Line = line,
            Op = op,
            Left = value,
        };
    }

    /// <summary>Names with commas between them are a list, anything else is a sum.</summary>
    private Expression? ParseBrackets(SourceLine line)
    {
        var start = scanner.Position;
        var names = new List<string>();
        do
        {
            scanner.SkipBlanks();
            if (TakePath() is { } name)
                names.Add(name);
            scanner.SkipBlanks();
        } while (names.Count > 0 && scanner.Take(','));
        // "()" is the empty list and "(a, b)" a list of two. A single name in brackets is read
        // again as an expression, since it could be a variable, and so is "(a + b)", where the
        // names stop before the bracket closes.
        if (names.Count != 1 && scanner.Take(')'))
            return new ListExpression { Line = line, Items = names };

        scanner.Position = start;
        if (!context.Enter())
            return null;
        var inner = Parse(0);
        context.Leave();
        scanner.SkipBlanks();
        return scanner.Take(')') ? inner : null;
    }

    private Expression? ParseText(SourceLine line)
    {
        if (!context.Enter())
            return null;
        // Braces in the text can call Parse(), which clears the flag. What was seen before the
        // quote must outlast that.
        var hadBars = HasBars;
        openTexts++;
        var text = content.Parse(ContentEnd.Quote);
        openTexts--;
        HasBars = hadBars;
        context.Leave();
        if (scanner.Take('"'))
            return new TextExpression { Line = line, Content = text };
        return null;
    }

    private ConstantExpression? ParseNumber(SourceLine line)
    {
        var start = scanner.Position;
        SkipDigits();
        // The dot needs a digit behind it, so "1." gives 1 and leaves the dot.
        var isFloat = scanner.Next == '.' && char.IsAsciiDigit(scanner.Peek(1));
        if (isFloat)
        {
            scanner.Position++;
            SkipDigits();
        }
        if (Scanner.IsNamePart(scanner.Next))
        {
            scanner.Position = start;
            return null;
        }
        var digits = scanner.From(start);
        // Digits that are too many for a long become a float. The invariant culture keeps "." the
        // decimal sign on any system.
        var value =
            !isFloat && long.TryParse(digits, CultureInfo.InvariantCulture, out var whole)
                ? Value.Of(whole)
                : Value.Of(float.Parse(digits, CultureInfo.InvariantCulture));
        return new ConstantExpression { Line = line, Value = value };
    }

    private void SkipDigits()
    {
        while (char.IsAsciiDigit(scanner.Next))
            scanner.Position++;
    }

    private CallExpression? ParseCall(SourceLine line, string name)
    {
        // Calls within calls recurse, so they count as nesting too.
        if (!context.Enter())
            return null;
        var arguments = ParseArguments();
        context.Leave();
        return arguments is null
            ? null
            : new CallExpression
            {
                Line = line,
                Name = name,
                Arguments = arguments,
            };
    }
}
