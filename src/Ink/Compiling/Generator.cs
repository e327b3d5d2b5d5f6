namespace Zomvara.Ink;

/// <summary>Turns a source tree into the containers and instructions that a story runs.</summary>
internal sealed class Generator(SourceTree tree, Messages messages)
{
    private readonly Names names = new(tree, messages);

    public Script Generate()
    {
        // The lines ahead of the first knot lie in a container of their own, and behind it the story ends well.
        var root = new Scope(tree.Root, null, messages);
        var main = new Container();
        var whole = root.Container;
        whole.Add(main);
        whole.Add(new Instruction(Op.Done));
        new FlowWriter(root, names, messages).Write(main);
        WriteInner(root);
        whole.AddNamed(WriteGlobals(root));
        whole.Name = null;
        return new Script(whole, names.Lists);
    }

    private void WriteInner(Scope scope)
    {
        foreach (var inner in scope.Inner)
        {
            new FlowWriter(inner, names, messages).Write(inner.Container);
            scope.Container.AddNamed(inner.Container);
            WriteInner(inner);
        }
    }

    private Container WriteGlobals(Scope root)
    {
        var container = new Container { Name = Script.GlobalsName };
        var expressions = new ExpressionWriter(root, names, messages);
        container.Add(new Instruction(Op.BeginExpression));
        foreach (var declaration in tree.Lists)
        {
            var list = names.Lists[declaration.Name];
            var items = declaration.Items.Where(item => item.IsSet).Select(item => list.Find(item.Name)!);
            Declare(declaration.Name, new Instruction(Op.Value) { Value = Value.Of(InkList.Of(items, [list])) });
        }
        foreach (var declaration in tree.Declarations)
        {
            if (!IsFixed(declaration.Value, declaration.Kind == DeclarationKind.Variable))
                messages.Error(declaration.Line, $"'{declaration.Name}' must begin with a fixed value");
            else if (declaration.Kind == DeclarationKind.Variable)
            {
                expressions.Write(declaration.Value, container);
                Declare(declaration.Name, null);
            }
        }
        container.Add(new Instruction(Op.EndExpression));
        container.Add(new Instruction(Op.End));
        return container;

        void Declare(string name, Instruction? value)
        {
            if (value is not null)
                container.Add(value);
            container.Add(new Instruction(Op.SetGlobal) { Name = name, IsDeclaration = true });
        }
    }

    /// <summary>Variables get their values when nothing of the story has run, so they cannot depend on it.</summary>
    /// <param name="canBeSum">Sums of constants that are sums of constants would grow without end.</param>
    private bool IsFixed(Expression value, bool canBeSum) =>
        value switch
        {
            NameExpression name => canBeSum && names.FindConstant(name.Name) is not null
                || names.FindItem(name.Name, name.Line) is not null,
            OperatorExpression sum => canBeSum && IsFixed(sum.Left, true) && (sum.Right is null || IsFixed(sum.Right, true)),
            TextExpression text => text.Content.TrueForAll(node => node is TextNode),
            CallExpression => false,
            _ => true,
        };
}
