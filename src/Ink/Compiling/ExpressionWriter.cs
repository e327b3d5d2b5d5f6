/*
 * Walks an expression tree and adds instructions to a container in the order a stack needs:
 * operands from left to right, then the operation on them. So "a + b * 2" becomes a, b, 2,
 * multiply, add. On the way, names are looked up in the scope and in Names, and the order of the
 * lookups decides what a name means if it fits several things. Mistakes go to the messages and
 * writing continues, so that one run can find more of them; Compiler makes no story once there is
 * an error.
 */
namespace Zomvara.Ink;

/// <summary>Writes what leaves the value of an expression on the story's stack.</summary>
internal sealed class ExpressionWriter(Scope scope, Names names, Messages messages)
{
    /// <summary>Functions of the language that are one instruction.</summary>
    private static readonly Dictionary<string, (Op Op, int Count)> functions = new()
    {
        ["CHOICE_COUNT"] = (Op.CountChoices, 0),
        ["TURNS"] = (Op.CountTurns, 0),
        ["TURNS_SINCE"] = (Op.TurnsSince, 1),
        ["READ_COUNT"] = (Op.VisitsOf, 1),
        ["RANDOM"] = (Op.Random, 2),
        ["SEED_RANDOM"] = (Op.SeedRandom, 1),
        ["LIST_RANGE"] = (Op.ListRange, 3),
        ["LIST_RANDOM"] = (Op.ListRandom, 1),
    };

    /// <summary>
    /// Adds the operators that are written as words of more than two letters, so they can be called
    /// like functions. The table above is filled by then, as field initializers run first. A name
    /// that occurs twice would make Add throw, and the class could not be used.
    /// </summary>
    static ExpressionWriter()
    {
        foreach (var (op, name, count) in Operators.All)
            if (char.IsAsciiLetter(name[0]) && name.Length > 2)
                functions.Add(name, (op, count));
    }

    /// <summary>Writes the nodes of a text in quotes.</summary>
    public Action<List<Node>, Container> WriteContent { get; init; } = (_, _) => { };

    public void Write(Expression expression, Container into)
    {
        switch (expression)
        {
            case ConstantExpression constant:
                Add(into, expression, new Instruction(Op.Value) { Value = constant.Value });
                break;
            case TextExpression text:
                WriteText(text, into);
                break;
            case ListExpression list:
                // An unknown item is reported by FindItem and then dropped by OfType, so the
                // others are still looked up.
                var items = list.Items.Select(name => FindItem(name, list.Line)).OfType<ListItem>();
                Add(into, expression, new Instruction(Op.Value) { Value = Value.Of(InkList.Of(items, [])) });
                break;
            case NameExpression name:
                WriteName(name, into);
                break;
            case TargetExpression target:
                // A variable can hold a place, so it goes first and is read when the story runs.
                // Otherwise the place is fixed now.
                if (IsVariable(target.Path))
                    Add(into, expression, new Instruction(Op.ReadVariable) { Name = target.Path });
                else if (FindPlace(target.Path, target.Line) is { } place)
                    Add(into, expression, new Instruction(Op.Value) { Value = Value.Of(place) });
                break;
            case CallExpression call:
                WriteCall(call, into);
                break;
            case OperatorExpression sum:
                Write(sum.Left, into);
                // Operators with one operand, such as "not", have no right side.
                if (sum.Right is not null)
                    Write(sum.Right, into);
                Add(into, expression, new Instruction(sum.Op));
                break;
        }
    }

    /// <summary>
    /// Looks at temporaries of this scope, then those of the root, then the names known everywhere.
    /// </summary>
    public bool IsVariable(string name) => scope.HasTemporary(name) || scope.Root.HasTemporary(name) || names.IsVariable(name);

    private Target? FindPlace(string path, SourceLine line)
    {
        if (scope.Find(path) is { } found)
            return found.Target;
        messages.Error(line, $"there is no '{path}' to go to");
        return null;
    }

    /// <summary>Writes the values for a knot or function. Those that it takes by "ref" are the names of variables.</summary>
    public void WriteArguments(string name, Flow? flow, List<Expression> arguments, SourceLine line, Container into)
    {
        // A wrong count doesn't stop the writing, so the loop must check the index before it asks
        // for a parameter. Without a flow there is nothing to compare with, and the values are
        // passed as they are.
        if (flow is not null && flow.Parameters.Count != arguments.Count)
            messages.Error(line, $"'{name}' takes {flow.Parameters.Count} values, but gets {arguments.Count}");
        for (var i = 0; i < arguments.Count; i++)
        {
            var isReference = flow is not null && i < flow.Parameters.Count && flow.Parameters[i].IsReference;
            // For a parameter taken by "ref", a value that names the variable goes on the stack
            // instead of what it holds. Calling f(a) works that way, while f(1) is an error,
            // having no variable to refer to.
            if (!isReference)
                Write(arguments[i], into);
            else if (arguments[i] is NameExpression { Name: var variable } && IsVariable(variable))
                Add(into, arguments[i], new Instruction(Op.Value) { Value = Value.Of(VariablePlace.Unknown, variable), Name = variable });
            else
                messages.Error(line, $"'{name}' takes '{flow!.Parameters[i].Name}' by 'ref', so it needs a variable");
        }
    }

    private static void Add(Container into, Expression from, Instruction instruction)
    {
        // Gives the instruction the line of the expression that it comes from.
        instruction.Line = from.Line;
        into.Add(instruction);
    }

    private void WriteText(TextExpression text, Container into)
    {
        // Empty quotes or plain text need only one value. Anything else is put together when the
        // story runs, between BeginText and EndText, which must stay a pair around the content.
        if (text.Content is [] or [TextNode])
        {
            var value = text.Content is [TextNode only] ? only.Text : "";
            Add(into, text, new Instruction(Op.Value) { Value = Value.Of(value) });
            return;
        }
        Add(into, text, new Instruction(Op.BeginText));
        WriteContent(text.Content, into);
        Add(into, text, new Instruction(Op.EndText));
    }

    private void WriteName(NameExpression name, Container into)
    {
        // A variable hides a constant, a constant hides a place, and a place hides a list item of
        // the same name. A constant has no instruction of its own: its expression is written out
        // again wherever it is used. The name of a place stands for its read count.
        if (IsVariable(name.Name))
            Add(into, name, new Instruction(Op.ReadVariable) { Name = name.Name });
        else if (names.FindConstant(name.Name) is { } constant)
            Write(constant.Value, into);
        else if (scope.Find(name.Name) is { } place)
            Add(into, name, new Instruction(Op.ReadCount) { Target = place.Target });
        else if (names.FindItem(name.Name, name.Line) is { } item)
            Add(into, name, new Instruction(Op.Value) { Value = Value.Of(InkList.Of(item)) });
        else
            messages.Error(name.Line, $"there is no variable, knot or list item '{name.Name}'");
    }

    private ListItem? FindItem(string name, SourceLine line)
    {
        var item = names.FindItem(name, line);
        if (item is null)
            messages.Error(line, $"no list has the item '{name}'");
        return item;
    }

    private void WriteCall(CallExpression call, Container into)
    {
        // Functions of the language come first, then externals, lists, variables and at last the
        // functions of the story. A knot named like one of the earlier kinds is therefore not
        // reached by a call.
        var count = call.Arguments.Count;
        if (functions.TryGetValue(call.Name, out var function))
        {
            if (count != function.Count)
                messages.Error(call.Line, $"'{call.Name}' takes {function.Count} values, but gets {count}");
            // Written even if their number is wrong, so that mistakes inside them are reported
            // too.
            foreach (var argument in call.Arguments)
                Write(argument, into);
            Add(into, call, new Instruction(function.Op));
        }
        else if (names.Externals.TryGetValue(call.Name, out var external))
        {
            if (count != external.Arguments)
                messages.Error(call.Line, $"'{call.Name}' takes {external.Arguments} values, but gets {count}");
            foreach (var argument in call.Arguments)
                Write(argument, into);
            // The instruction carries the number of values, as no flow with parameters stands
            // behind an external.
            Add(into, call, new Instruction(Op.CallExternal) { Name = call.Name, Arguments = count });
        }
        else if (names.Lists.TryGetValue(call.Name, out var list))
        {
            if (count == 0)
            {
                // No item, but it remembers which ones there are.
                Add(into, call, new Instruction(Op.Value) { Value = Value.Of(InkList.Of([], [list])) });
                return;
            }
            if (count != 1)
                messages.Error(call.Line, $"the list '{call.Name}' takes one number or none, but gets {count}");
            // The name of the list lies below the number on the stack: for "colors(2)" it is
            // "colors", 2, then ListFromNumber.
            Add(into, call, new Instruction(Op.Value) { Value = Value.Of(call.Name) });
            foreach (var argument in call.Arguments)
                Write(argument, into);
            Add(into, call, new Instruction(Op.ListFromNumber));
        }
        else if (IsVariable(call.Name))
        {
            // Which function the variable holds is known only when the story runs. Without its
            // flow, neither the count nor "ref" can be checked here, and the call goes by name
            // instead of target.
            WriteArguments(call.Name, null, call.Arguments, call.Line, into);
            Add(into, call, new Instruction(Op.Call) { Name = call.Name });
        }
        else if (scope.Find(call.Name) is { Scope: { } callee })
        {
            // Only a place with a scope of its own gets this far; others end in the message below.
            // A knot that is no function is reported, but its values are still checked.
            if (!callee.Flow.IsFunction)
                messages.Error(call.Line, $"'{call.Name}' is called like a function, but it is none");
            WriteArguments(call.Name, callee.Flow, call.Arguments, call.Line, into);
            Add(into, call, new Instruction(Op.Call) { Target = callee.Target });
        }
        else
            messages.Error(call.Line, $"there is no function '{call.Name}'");
    }
}
