/*
 * Works out the result of an operator on one or two story values and keeps the table that ties
 * each operator to its written form and number of operands. The two public Apply methods look only
 * at the kinds of the values and hand over to a private method for numbers, texts, targets or
 * lists, where a switch on the operator gives the result. Operators that a kind does not support
 * end in a StoryError built by Refuse, which takes the written name from the same table. Nothing
 * here changes after start-up, so calls do not depend on each other.
 */
namespace Zomvara.Ink;

/// <summary>Sums, comparisons and the rest: what works out one value from one or two others.</summary>
internal static class Operators
{
    /// <summary>How each is written in a compiled story, and how many values it takes.</summary>
    public static readonly (Op Op, string Name, int Count)[] All =
    [
        (Op.Add, "+", 2),
        (Op.Subtract, "-", 2),
        (Op.Multiply, "*", 2),
        (Op.Divide, "/", 2),
        (Op.Modulo, "%", 2),
        (Op.Negate, "_", 1),
        (Op.Equal, "==", 2),
        (Op.NotEqual, "!=", 2),
        (Op.Greater, ">", 2),
        (Op.Less, "<", 2),
        (Op.GreaterOrEqual, ">=", 2),
        (Op.LessOrEqual, "<=", 2),
        (Op.Not, "!", 1),
        (Op.And, "&&", 2),
        (Op.Or, "||", 2),
        (Op.Min, "MIN", 2),
        (Op.Max, "MAX", 2),
        (Op.Power, "POW", 2),
        (Op.Floor, "FLOOR", 1),
        (Op.Ceiling, "CEILING", 1),
        (Op.ToInt, "INT", 1),
        (Op.ToFloat, "FLOAT", 1),
        (Op.Has, "?", 2),
        (Op.HasNot, "!?", 2),
        (Op.Intersect, "L^", 2),
        (Op.ListMin, "LIST_MIN", 1),
        (Op.ListMax, "LIST_MAX", 1),
        (Op.ListAll, "LIST_ALL", 1),
        (Op.ListCount, "LIST_COUNT", 1),
        (Op.ListValue, "LIST_VALUE", 1),
        (Op.ListInvert, "LIST_INVERT", 1),
    ];

    /// <summary>
    /// The distance from Op.Add is the index, so the rows of All must stand in the order of the
    /// enum, without gaps from Op.Add on. A row out of place gives wrong names in messages and
    /// wrong counts in CountOf, without any error.
    /// </summary>
    public static string NameOf(Op op) => All[op - Op.Add].Name;

    public static int CountOf(Op op) => All[op - Op.Add].Count;

    /// <summary>
    /// A Bool is reckoned through its Int like a whole number. Void, texts and targets support none
    /// of the one-value operators and are refused here.
    /// </summary>
    public static Value Apply(Op op, Value value) =>
        value.Kind switch
        {
            ValueKind.List => ApplyToList(op, value.List),
            ValueKind.Float => ApplyToNumber(op, value.Float),
            ValueKind.Int or ValueKind.Bool => ApplyToNumber(op, value.Int),
            _ => throw Refuse(op, value),
        };

    /// <summary>
    /// The order of the checks ranks the kinds: the first that matches either value decides how
    /// both are treated. A list therefore outranks a target, a target a text, a text a float, and a
    /// float a whole number.
    /// </summary>
    public static Value Apply(Op op, Value a, Value b)
    {
        if (a.Kind is ValueKind.Void || b.Kind is ValueKind.Void)
            throw new StoryError($"'{NameOf(op)}' needs a value. Did you forget to 'return' one from a function?");
        if (a.Kind is ValueKind.List || b.Kind is ValueKind.List)
            return ApplyToLists(op, a, b);
        if (a.Kind is ValueKind.Target || b.Kind is ValueKind.Target)
            return ApplyToTargets(op, a, b);
        // One text is enough to turn the other value into text, so 1 + "a" is joined to "1a" and
        // not added.
        if (a.Kind is ValueKind.Text || b.Kind is ValueKind.Text)
            return ApplyToTexts(op, a.ToString(), b.ToString());
        // One float makes the whole sum a float sum: 7 / 2.0 gives 3.5, while 7 / 2 below gives 3.
        if (a.Kind is ValueKind.Float || b.Kind is ValueKind.Float)
            return ApplyToNumbers(op, a.Float, b.Float);
        return ApplyToNumbers(op, a.Int, b.Int);
    }

    /// <summary>
    /// Whole numbers are already rounded, so three of the operators hand them back as they are.
    /// Negating wraps: the smallest long stays itself.
    /// </summary>
    private static Value ApplyToNumber(Op op, long x) =>
        op switch
        {
            Op.Negate => Value.Of(unchecked(-x)),
            Op.Not => Value.Of(x == 0),
            Op.Floor or Op.Ceiling or Op.ToInt => Value.Of(x),
            Op.ToFloat => Value.Of((float)x),
            _ => throw Refuse(op, Value.Of(x)),
        };

    /// <summary>
    /// Floor and Ceiling stay floats, only ToInt changes to a whole number, and it cuts towards
    /// zero: -2.7 becomes -2, where Floor gives -3.
    /// </summary>
    private static Value ApplyToNumber(Op op, float x) =>
        op switch
        {
            Op.Negate => Value.Of(-x),
            Op.Not => Value.Of(x == 0),
            Op.Floor => Value.Of(MathF.Floor(x)),
            Op.Ceiling => Value.Of(MathF.Ceiling(x)),
            Op.ToInt => Value.Of((long)x),
            Op.ToFloat => Value.Of(x),
            _ => throw Refuse(op, Value.Of(x)),
        };

    /// <summary>
    /// Sums wrap around on overflow instead of throwing. Division cuts towards zero and the
    /// remainder takes the sign of x: -7 / 2 is -3 and -7 % 3 is -1. The arm for y == 0 must stay
    /// ahead of Divide and Modulo. Power gives a float even for two whole numbers.
    /// </summary>
    private static Value ApplyToNumbers(Op op, long x, long y) =>
        op switch
        {
            Op.Add => Value.Of(unchecked(x + y)),
            Op.Subtract => Value.Of(unchecked(x - y)),
            Op.Multiply => Value.Of(unchecked(x * y)),
            Op.Divide or Op.Modulo when y == 0 => throw new StoryError("a number is divided by 0"),
            // The smallest number has no positive twin, and the processor refuses to look for it.
            Op.Divide => Value.Of(y == -1 ? unchecked(-x) : x / y),
            Op.Modulo => Value.Of(y == -1 ? 0 : x % y),
            Op.Equal => Value.Of(x == y),
            Op.NotEqual => Value.Of(x != y),
            Op.Greater => Value.Of(x > y),
            Op.Less => Value.Of(x < y),
            Op.GreaterOrEqual => Value.Of(x >= y),
            Op.LessOrEqual => Value.Of(x <= y),
            Op.And => Value.Of(x != 0 && y != 0),
            Op.Or => Value.Of(x != 0 || y != 0),
            Op.Min => Value.Of(Math.Min(x, y)),
            Op.Max => Value.Of(Math.Max(x, y)),
            Op.Power => Value.Of((float)Math.Pow(x, y)),
            _ => throw Refuse(op, Value.Of(x)),
        };

    /// <summary>
    /// Dividing by 0 raises no StoryError here: floats give infinity or NaN instead.
    /// </summary>
    private static Value ApplyToNumbers(Op op, float x, float y) =>
        op switch
        {
            Op.Add => Value.Of(x + y),
            Op.Subtract => Value.Of(x - y),
            Op.Multiply => Value.Of(x * y),
            Op.Divide => Value.Of(x / y),
            Op.Modulo => Value.Of(x % y),
            Op.Equal => Value.Of(x == y),
            Op.NotEqual => Value.Of(x != y),
            Op.Greater => Value.Of(x > y),
            Op.Less => Value.Of(x < y),
            Op.GreaterOrEqual => Value.Of(x >= y),
            Op.LessOrEqual => Value.Of(x <= y),
            Op.And => Value.Of(x != 0 && y != 0),
            Op.Or => Value.Of(x != 0 || y != 0),
            Op.Min => Value.Of(MathF.Min(x, y)),
            Op.Max => Value.Of(MathF.Max(x, y)),
            Op.Power => Value.Of(MathF.Pow(x, y)),
            _ => throw Refuse(op, Value.Of(x)),
        };

    /// <summary>
    /// The length is checked before joining, so a text over the limit is never built. Has looks for
    /// y inside x by exact characters, and an empty y is found in every text.
    /// </summary>
    private static Value ApplyToTexts(Op op, string x, string y) =>
        op switch
        {
            Op.Add when x.Length + y.Length > Limits.TextLength => throw new StoryError(
                $"a text has more than {Limits.TextLength} characters"
            ),
            Op.Add => Value.Of(x + y),
            Op.Equal => Value.Of(x == y),
            Op.NotEqual => Value.Of(x != y),
            Op.Has => Value.Of(x.Contains(y, StringComparison.Ordinal)),
            Op.HasNot => Value.Of(!x.Contains(y, StringComparison.Ordinal)),
            _ => throw Refuse(op, Value.Of(x)),
        };

    private static Value ApplyToTargets(Op op, Value a, Value b)
    {
        // Only two targets can be compared, and only for being equal or not. With mixed kinds the
        // message describes the one that is a target.
        if (a.Kind != b.Kind || op is not (Op.Equal or Op.NotEqual))
            throw Refuse(op, a.Kind is ValueKind.Target ? a : b);
        // The first comparison yields whether the places match, the second flips that for
        // NotEqual: different places give false == false, thus true.
        return Value.Of(a.Target.Place == b.Target.Place == (op == Op.Equal));
    }

    /// <summary>
    /// Not gives the number 1 or 0. An empty list has no Min or Max, so those give an empty list
    /// and ListValue gives 0. ListAll and ListInvert draw on the items of the list's origins and
    /// pass those origins on.
    /// </summary>
    private static Value ApplyToList(Op op, InkList list) =>
        op switch
        {
            Op.Not => Value.Of(list.Count == 0 ? 1L : 0L),
            Op.ListMin => Value.Of(list.Min is { } min ? InkList.Of(min) : InkList.Empty),
            Op.ListMax => Value.Of(list.Max is { } max ? InkList.Of(max) : InkList.Empty),
            Op.ListAll => Value.Of(InkList.Of(list.Origins.SelectMany(origin => origin.Items), list.Origins)),
            Op.ListCount => Value.Of(list.Count),
            Op.ListValue => Value.Of(list.Max?.Value ?? 0),
            Op.ListInvert => Value.Of(
                InkList.Of(list.Origins.SelectMany(origin => origin.Items).Where(item => !list.Contains(item)), list.Origins)
            ),
            _ => throw Refuse(op, Value.Of(list)),
        };

    private static Value ApplyToLists(Op op, Value a, Value b)
    {
        // And and Or come before the check of kinds, because they need only the truth of each side
        // and so also take a list beside another kind.
        if (op is Op.And)
            return Value.Of(a.IsTrue && b.IsTrue);
        if (op is Op.Or)
            return Value.Of(a.IsTrue || b.IsTrue);
        // Only a list on the left with an Int on the right is shifted; 2 + list falls through to
        // the refusal below.
        if (a.Kind is ValueKind.List && b.Kind is ValueKind.Int && op is Op.Add or Op.Subtract)
            return Value.Of(Shift(a.List, op == Op.Add ? b.Int : unchecked(-b.Int)));
        // The message describes the value that is not the list, as that is the one that does not
        // fit.
        if (a.Kind != b.Kind)
            throw Refuse(op, a.Kind is ValueKind.List ? b : a);

        var (x, y) = (a.List, b.List);
        // Greater wants every value of x above every value of y, while GreaterOrEqual compares
        // lowest with lowest and highest with highest. For values {1,3} and {1,2}, > fails as 1 >
        // 2 is false, but >= holds as 1 >= 1 and 3 >= 2. The counts are tested first because Min
        // and Max are null on an empty list.
        return op switch
        {
            Op.Add => Value.Of(InkList.Of([.. x.Items, .. y.Items], x.Origins)),
            Op.Subtract => Value.Of(x.Where(item => !y.Contains(item))),
            Op.Intersect => Value.Of(x.Where(y.Contains).WithOrigins([])),
            Op.Has => Value.Of(HasAll(x, y)),
            Op.HasNot => Value.Of(!HasAll(x, y)),
            Op.Equal => Value.Of(x.Items.SequenceEqual(y.Items)),
            Op.NotEqual => Value.Of(!x.Items.SequenceEqual(y.Items)),
            Op.Greater => Value.Of(x.Count > 0 && (y.Count == 0 || x.Min!.Value > y.Max!.Value)),
            Op.Less => Value.Of(y.Count > 0 && (x.Count == 0 || x.Max!.Value < y.Min!.Value)),
            Op.GreaterOrEqual => Value.Of(x.Count > 0 && (y.Count == 0 || x.Min!.Value >= y.Min!.Value && x.Max!.Value >= y.Max!.Value)),
            Op.LessOrEqual => Value.Of(y.Count > 0 && (x.Count == 0 || x.Max!.Value <= y.Max!.Value && x.Min!.Value <= y.Min!.Value)),
            _ => throw Refuse(op, a),
        };
    }

    private static bool HasAll(InkList list, InkList wanted)
    {
        foreach (var item in wanted.Items)
            if (!list.Contains(item))
                return false;
        // Without this an empty wanted list would pass the loop and count as contained. Here it
        // does not, unlike an empty text.
        return wanted.Count > 0 && list.Count > 0;
    }

    /// <summary>Each name becomes the one that stands so many numbers further on in its list. Those that would leave it go.</summary>
    private static InkList Shift(InkList list, long by)
    {
        var moved = new List<ListItem>();
        // With values 1 to 3 in the origin, shifting {1,3} by 1 gives {2}: 1 finds 2, but nothing
        // stands at 4.
        foreach (var item in list.Items)
            if (item.Origin.Find(item.Value + by) is { } other)
                moved.Add(other);
        return InkList.Of(moved, []);
    }

    /// <summary>
    /// Returns the error rather than throwing it, so that callers can write throw in a switch arm.
    /// </summary>
    private static StoryError Refuse(Op op, Value value) => new($"'{NameOf(op)}' cannot be used on {Describe(value)}");

    /// <summary>
    /// Each result must finish the sentence begun in Refuse. Void arrives only from the one-value
    /// Apply, since the other rejects it first with its own message.
    /// </summary>
    private static string Describe(Value value) =>
        value.Kind switch
        {
            ValueKind.Void => "nothing. Did you forget to 'return' a value from a function?",
            ValueKind.Text => $"the text \"{value}\"",
            ValueKind.List => $"the list ({value})",
            ValueKind.Target => $"the place {value}",
            _ => value.ToString(),
        };
}
