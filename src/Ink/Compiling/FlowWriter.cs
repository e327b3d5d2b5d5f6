/*
 * Turns the parsed nodes of one flow into instructions, added to whichever container here names at
 * the moment. Write settles the parameters and hands the body to WriteLines, which keeps a stack
 * of levels and sends choices and gathers to their own methods, other nodes to WriteNode. A
 * container that ends without an arrow is kept as a loose end until WriteGather adds a divert to
 * it; ends that find no gather go up to the caller. WriteText, WriteBranch and WriteSequence put
 * here back when done, while WriteChoice and WriteGather leave it at their new container, which
 * takes the lines that follow.
 */
namespace Zomvara.Ink;

/// <summary>
/// Writes the lines of one knot, stitch or function. Choices and gathers become containers beside the text that offers them, and whatever
/// ends without an arrow goes on at the next gather.
/// </summary>
internal sealed class FlowWriter
{
    /// <summary>Choices of one depth, and the text between them.</summary>
    private sealed class Level(int depth, Container origin)
    {
        /// <summary>
        /// WriteLines begins with depth 1, and EnterLevel puts a level on top only if it is deeper,
        /// so depths rise strictly from the bottom of the stack to its top.
        /// </summary>
        public readonly int Depth = depth;

        /// <summary>Where this depth began. Its containers lie in here.</summary>
        public readonly Container Origin = origin;

        /// <summary>What offers the choices: the origin, or the last gather.</summary>
        public Container Section = origin;

        /// <summary>The section offers choices of this very depth, so the story waits there.</summary>
        public bool HasChoices;

        /// <summary>Ends that wait for the next gather.</summary>
        public readonly List<Container> LooseEnds = [];

        /// <summary>Whether the story falls out of the section into what stands next in the origin.</summary>
        public bool SectionFallsOut => Section == Origin || Section.Index >= 0;
    }

    /// <summary>Keeps the place to return to while a choice and its result share the choice's first text.</summary>
    private const string ReturnVariable = "$r";

    private readonly Scope scope;
    private readonly Names names;
    private readonly Messages messages;
    private readonly ExpressionWriter expressions;

    // What is written now, and whether it has offered choices. If so, the story waits there and does not go on behind them.
    private Container here = null!;
    private readonly HashSet<Container> offering = [];
    /// <summary>
    /// The counters run through the whole flow and not through one container, so two choices, two
    /// gathers or two branches from this writer cannot share a name, even side by side.
    /// </summary>
    private int choiceCount;
    private int gatherCount;
    private int branchCount;

    public FlowWriter(Scope scope, Names names, Messages messages)
    {
        this.scope = scope;
        this.names = names;
        this.messages = messages;
        // A text in quotes holds nodes as a line does, so the expression writer calls back into
        // WriteText, which moves here for as long as that text is written.
        expressions = new ExpressionWriter(scope, names, messages) { WriteContent = WriteText };
    }

    /// <summary>
    /// Needs a fresh writer for each flow. The outermost WriteLines finds here still null, so it
    /// leaves it at the container given, and the check for loose ends below relies on that.
    /// </summary>
    public void Write(Container into)
    {
        var flow = scope.Flow;
        foreach (var parameter in flow.Parameters)
            CheckName(parameter.Name, flow.Line);
        // The last value lies on top.
        for (var i = flow.Parameters.Count - 1; i >= 0; i--)
            into.Add(
                new Instruction(Op.SetTemporary)
                {
                    Line = flow.Line,
                    Name = flow.Parameters[i].Name,
                    IsDeclaration = true,
                }
            );
        if (scope.Parent is null)
        {
            // The added gather takes up the loose ends of choices, and DONE follows in it. After
            // plain text the gather is just the next piece, so DONE is reached either way and no
            // warning is needed.
            WriteLines([.. flow.Body, .. EndOfStory()], into);
            return;
        }
        var looseEnds = WriteLines(flow.Body, into);
        // A knot that holds nothing but stitches leads into the first of them. Without this divert
        // it would run out at once.
        if (flow.Body.Count == 0 && scope.Inner.FirstOrDefault() is { } first)
            into.Add(new Instruction(Op.Divert) { Line = flow.Line, Target = first.Target });
        else if (!flow.IsFunction)
            WarnOfLooseEnds([.. looseEnds, here]);
    }

    /// <summary>Ahead of the first knot nobody has to write "-> DONE".</summary>
    private static Node[] EndOfStory() =>
        [
            new GatherNode { Line = default, Depth = 1 },
            new DivertNode
            {
                Line = default,
                Kind = DivertKind.Divert,
                Path = "DONE",
                Arguments = [],
            },
        ];

    /// <summary>
    /// An end is reported if the last thing it does is to show a text or a value. An arrow or an
    /// assignment there gives no warning, nor does a container that offers choices, since the story
    /// waits in it. Distinct keeps one container from being reported twice.
    /// </summary>
    private void WarnOfLooseEnds(IEnumerable<Container> ends)
    {
        foreach (var end in ends.Distinct())
            if (
                !offering.Contains(end) && end.Content.OfType<Instruction>().LastOrDefault(IsNoLineEnd) is { Op: Op.Value or Op.Print } last
            )
                messages.Warn(last.Line, "the story runs out behind this line. Is a '-> END' or another arrow missing?");
    }

    /// <summary>
    /// A printed value with a line end behind it gives Print, EndExpression and the text "\n". The
    /// search has to look past the last two to find Print.
    /// </summary>
    private static bool IsNoLineEnd(Instruction instruction) =>
        instruction.Op != Op.EndExpression && !(instruction.Value.Kind == ValueKind.Text && instruction.Value.Text == "\n");

    /// <summary>Returns the ends of choices that found no gather.</summary>
    private List<Container> WriteLines(List<Node> nodes, Container into)
    {
        var outer = here;
        here = into;
        var levels = new Stack<Level>([new Level(1, into)]);
        foreach (var node in nodes)
            switch (node)
            {
                case ChoiceNode choice:
                    WriteChoice(choice, EnterLevel(levels, choice.Depth));
                    break;
                case GatherNode gather:
                    WriteGather(gather, EnterLevel(levels, gather.Depth));
                    break;
                default:
                    // Choices in braces that found no gather in there wait for the next gather of
                    // the level that is open around the braces.
                    levels.Peek().LooseEnds.AddRange(WriteNode(node));
                    break;
            }
        var loose = new List<Container>();
        while (levels.Count > 0)
            loose.AddRange(Leave(levels));
        if (outer is not null)
            here = outer;
        return loose;
    }

    /// <summary>
    /// Closes deeper levels, and opens one for this depth if it is deeper still. What lies between two levels belongs to the deeper one.
    /// </summary>
    private Level EnterLevel(Stack<Level> levels, int depth)
    {
        // The level below the top decides whether the top is closed. With depths 1 and 3 open,
        // depth 2 leaves level 3 open and is treated as part of it, while depth 1 closes level 3
        // and hands its loose ends to level 1.
        var loose = new List<Container>();
        while (levels.Count > 1 && levels.ElementAt(1).Depth >= depth)
            loose.AddRange(Leave(levels));
        if (levels.Peek().Depth < depth)
            levels.Push(new Level(depth, here));
        var level = levels.Peek();
        level.LooseEnds.AddRange(loose);
        // What was written last, such as the inside of the choice before this one, stops here and
        // must go on at the next gather. The section is left out because WriteGather deals with
        // it.
        if (here != level.Section && !offering.Contains(here))
            level.LooseEnds.Add(here);
        return level;
    }

    private List<Container> Leave(Stack<Level> levels)
    {
        var level = levels.Pop();
        // The last container of a closed level is a loose end as well, unless the story waits in
        // it or falls out of it into the origin.
        if (!offering.Contains(here) && !(here == level.Section && level.SectionFallsOut))
            level.LooseEnds.Add(here);
        here = level.Origin;
        return level.LooseEnds;
    }

    private void WriteGather(GatherNode node, Level level)
    {
        var gather = new Container
        {
            Name = $"g-{gatherCount++}",
            CountsVisits = true,
            CountsTurns = true,
            CountsAtStartOnly = true,
        };
        // Without choices ahead of it, a gather is only the next piece of the text.
        if (level.SectionFallsOut && !level.HasChoices)
            level.Origin.Add(gather);
        else
        {
            // Behind choices the story must not fall into the gather, so it is only named and is
            // reached by diverts. A section without choices that does not fall out either, such as
            // a gather that was itself only named, needs a divert of its own.
            level.Origin.AddNamed(gather);
            if (!level.HasChoices)
                level.LooseEnds.Add(level.Section);
        }
        var target = new Target { Place = new Place(gather, -1) };
        if (node.Label is not null)
            scope.LabelTarget(node.Label).Place = target.Place;
        // For two choices and then a gather, c-0 and c-1 are the loose ends by now, and each gets
        // a divert to g-0.
        foreach (var end in level.LooseEnds)
            end.Add(new Instruction(Op.Divert) { Line = node.Line, Target = target });
        level.LooseEnds.Clear();
        // The gather takes over as the section: later choices of this depth are offered from it,
        // and the lines that follow are written into it.
        level.Section = here = gather;
        level.HasChoices = false;
    }

    /// <summary>
    /// Writes two containers: the point, which works out texts and conditions and offers the
    /// choice, and c-N, which runs once it is taken. With Start "Hello ", ChoiceOnly "back." and
    /// Inner "again.", the offer reads "Hello back." and the result "Hello again."
    /// </summary>
    private void WriteChoice(ChoiceNode node, Level level)
    {
        if (scope.Flow.IsFunction)
            messages.Error(node.Line, "a function cannot offer choices");
        var taken = new Container
        {
            Name = $"c-{choiceCount++}",
            CountsVisits = true,
            CountsTurns = true,
            CountsAtStartOnly = true,
        };
        // Only named, so that the story cannot fall into a choice that was not taken.
        level.Section.AddNamed(taken);
        var target = new Target { Place = new Place(taken, -1) };
        if (node.Label is not null)
            scope.LabelTarget(node.Label).Place = target.Place;
        // The point has a container of its own, so that the shared text can be found from both sides.
        var point = new Container();
        level.Section.Add(point);
        level.HasChoices = true;
        MarkOffering(level.Section);

        var start = node.Start.Count > 0 ? WriteSharedText(node) : null;
        here = point;
        // The flags tell Choice which of start text, choice-only text and condition were put on
        // the stack, in that order. Each flag has to be set exactly where its value is written.
        var kind = node.IsOnceOnly ? ChoiceKind.OnceOnly : ChoiceKind.None;
        Add(node, Op.BeginExpression);
        if (start is not null)
        {
            kind |= ChoiceKind.HasStartText;
            point.AddNamed(start);
            Visit(node, start, () => Add(node, Op.BeginText));
            Add(node, Op.EndText);
        }
        if (node.ChoiceOnly.Count > 0)
        {
            kind |= ChoiceKind.HasChoiceOnlyText;
            Add(node, Op.BeginText);
            WriteText(node.ChoiceOnly, point);
            Add(node, Op.EndText);
        }
        // Three conditions are written as first, second, And, third, And, which leaves a single
        // value for Choice.
        for (var i = 0; i < node.Conditions.Count; i++)
        {
            kind |= ChoiceKind.HasCondition;
            expressions.Write(node.Conditions[i], point);
            if (i > 0)
                Add(node, Op.And);
        }
        Add(node, Op.EndExpression);
        if (node.IsFallback)
            kind |= ChoiceKind.IsFallback;
        Add(new Instruction(Op.Choice) { Target = target, Choice = kind }, node);

        // This stays the present container after the method returns, so the lines below the choice
        // go into it until the next choice or gather.
        here = taken;
        if (start is not null)
        {
            Add(node, Op.BeginExpression);
            Visit(node, start, () => Add(node, Op.EndExpression));
        }
        WriteText(node.Inner, taken);
        AddLineEnd(node);
    }

    /// <summary>What the story falls out of into a container that waits, waits as well.</summary>
    private void MarkOffering(Container? container)
    {
        // Climbs as long as the container stands in its parent's content. Branches in braces are
        // merely named, so the climb ends there and the text around the braces is not marked. A
        // container marked before ends it too, as its parents were dealt with then.
        while (container is not null && offering.Add(container) && container.Index >= 0)
            container = container.Parent;
    }

    private Container WriteSharedText(ChoiceNode node)
    {
        var start = new Container { Name = "s" };
        WriteText(node.Start, start);
        // Two places use this text, so the way back cannot be a fixed target. The divert reads it
        // from the variable, which Visit sets before each jump.
        start.Add(new Instruction(Op.Divert) { Line = node.Line, Name = ReturnVariable });
        return start;
    }

    /// <summary>Goes to the shared text and comes back behind this.</summary>
    private void Visit(Node node, Container shared, Action beginText)
    {
        // The target is used before its place is known. Once the divert is written, it is set to
        // the position of the Nothing added next, which gives the way back something to land on.
        var back = new Target();
        Add(new Instruction(Op.Value) { Value = Value.Of(back) }, node);
        Add(new Instruction(Op.SetTemporary) { Name = ReturnVariable, IsDeclaration = true }, node);
        // The caller decides how the shared text is taken: for the offer BeginText collects it as
        // a value, for the result EndExpression lets it go out as story text.
        beginText();
        Add(new Instruction(Op.Divert) { Target = new Target { Place = new Place(shared, -1) } }, node);
        back.Place = new Place(here, here.Content.Count);
        Add(node, Op.Nothing);
    }

    /// <summary>Writes what stands in a line, or in quotes, into a container of its own or the present one.</summary>
    private void WriteText(List<Node> nodes, Container into)
    {
        var outer = here;
        here = into;
        foreach (var node in nodes)
            WriteNode(node);
        here = outer;
    }

    /// <summary>Returns the ends of choices in braces that go on at the next gather outside.</summary>
    private List<Container> WriteNode(Node node)
    {
        switch (node)
        {
            case TextNode text:
                Add(new Instruction(Op.Value) { Value = Value.Of(text.Text) }, node);
                break;
            case GlueNode:
                Add(node, Op.Glue);
                break;
            case TagNode tag:
                Add(node, tag.IsStart ? Op.BeginTag : Op.EndTag);
                break;
            case PrintNode print:
                Evaluate(node, print.Value);
                Add(node, Op.Print);
                Add(node, Op.EndExpression);
                break;
            case ExpressionNode expression:
                Evaluate(node, expression.Value);
                // The call or value was wanted for its effect. Without Drop its result would stay
                // on the stack below whatever comes next.
                Add(node, Op.Drop);
                Add(node, Op.EndExpression);
                break;
            case AssignmentNode assignment:
                WriteAssignment(assignment);
                break;
            case ReturnNode result:
                if (!scope.Flow.IsFunction)
                    messages.Error(node.Line, "only a function can return");
                Add(node, Op.BeginExpression);
                // A bare return still puts a value on the stack, the one a new instruction holds,
                // so Return finds one in both cases.
                if (result.Value is null)
                    Add(new Instruction(Op.Value), node);
                else
                    expressions.Write(result.Value, here);
                Add(node, Op.EndExpression);
                Add(node, Op.Return);
                break;
            case DivertNode divert:
                WriteDivert(divert);
                break;
            case ConditionNode condition:
                return WriteCondition(condition);
            case SequenceNode sequence:
                return WriteSequence(sequence);
        }
        return [];
    }

    private void Add(Node node, Op op) => Add(new Instruction(op), node);

    private void Add(Instruction instruction, Node from)
    {
        instruction.Line = from.Line;
        here.Add(instruction);
    }

    private void AddLineEnd(Node node) => Add(new Instruction(Op.Value) { Value = Value.Of("\n") }, node);

    /// <summary>
    /// Leaves the expression open. Each caller adds EndExpression itself, behind Print or Drop
    /// where the value is used up inside.
    /// </summary>
    private void Evaluate(Node node, Expression value)
    {
        Add(node, Op.BeginExpression);
        expressions.Write(value, here);
    }

    private void WriteAssignment(AssignmentNode node)
    {
        if (!expressions.IsVariable(node.Name))
            messages.Error(node.Line, $"there is no variable '{node.Name}' to set");
        if (node.IsDeclaration)
            CheckName(node.Name, node.Line);
        Evaluate(node, node.Value);
        Add(node, Op.EndExpression);
        Add(new Instruction(Op.SetTemporary) { Name = node.Name, IsDeclaration = node.IsDeclaration }, node);
    }

    private void CheckName(string name, SourceLine line)
    {
        if (names.IsTaken(name))
            messages.Error(line, $"'{name}' is the name of a variable or a list item of the whole story already");
    }

    private void WriteDivert(DivertNode node)
    {
        if (scope.Flow.IsFunction)
            messages.Error(node.Line, "a function cannot lead elsewhere. It ends with '~ return'");
        if (node.Kind == DivertKind.LeaveTunnel)
        {
            WriteLeaveTunnel(node);
            return;
        }
        // These two are tested before variables and places, so a knot of that name cannot be
        // reached by the bare name.
        if (node.Path is "DONE" or "END")
        {
            Add(node, node.Path == "DONE" ? Op.Done : Op.End);
            return;
        }
        // An arrow without a path writes nothing, so its container can still become a loose end
        // and go on at the next gather.
        if (node.Path.Length == 0)
            return;
        // A variable wins over a place of the same name. Where it leads is known only when the
        // story runs, so the divert then carries the name and no target.
        var isVariable = expressions.IsVariable(node.Path);
        var found = isVariable ? null : scope.Find(node.Path);
        if (!isVariable && found is null)
        {
            messages.Error(node.Line, $"there is no '{node.Path}' to go to");
            return;
        }
        // Values come first, then Thread, then the jump: what is passed must be on the stack
        // before control leaves.
        WriteArguments(node, found?.Scope?.Flow, isVariable);
        if (node.Kind == DivertKind.Thread)
            Add(node, Op.Thread);
        var divert = new Instruction(node.Kind == DivertKind.Tunnel ? Op.Tunnel : Op.Divert)
        {
            Target = found?.Target,
            Name = isVariable ? node.Path : "",
        };
        Add(divert, node);
    }

    private void WriteArguments(DivertNode node, Flow? flow, bool isVariable)
    {
        if (flow is { IsFunction: true })
            messages.Error(node.Line, $"'{node.Path}' is a function. Call it by '~ {node.Path}()' or in braces");
        // Nothing is given and nothing asked for. A flow with parameters goes on even without
        // values, so that the expression writer is handed both the flow and the empty list.
        if (node.Arguments.Count == 0 && (isVariable || flow is not { Parameters.Count: > 0 }))
            return;
        if (flow is null && !isVariable)
            messages.Error(node.Line, $"'{node.Path}' takes no values");
        Add(node, Op.BeginExpression);
        expressions.WriteArguments(node.Path, flow, node.Arguments, node.Line, here);
        Add(node, Op.EndExpression);
    }

    /// <summary>"->->" goes back, "->-> elsewhere" leaves the tunnel for good.</summary>
    private void WriteLeaveTunnel(DivertNode node)
    {
        // LeaveTunnel finds a value on top in both cases: that of a new instruction for a plain
        // return, or the target to go to, above the values passed along.
        Add(node, Op.BeginExpression);
        if (node.Path.Length == 0)
            Add(new Instruction(Op.Value), node);
        else
        {
            var flow = expressions.IsVariable(node.Path) ? null : scope.Find(node.Path)?.Scope?.Flow;
            expressions.WriteArguments(node.Path, flow, node.Arguments, node.Line, here);
            expressions.Write(new TargetExpression { Line = node.Line, Path = node.Path }, here);
        }
        Add(node, Op.EndExpression);
        Add(node, Op.LeaveTunnel);
    }

    private List<Container> WriteCondition(ConditionNode node)
    {
        // Three forms meet here. In "{x: a|b}" the subject itself is the test, so the first branch
        // is conditional without a comparison. If branches have values, each is compared with the
        // subject. Without a subject, each branch brings its own condition.
        var loose = new List<Container>();
        var rejoin = new Target();
        // Branches with values of their own are compared with the subject, which stays on the stack until one fits.
        var isSwitch = node.Subject is not null && node.Branches.Exists(branch => branch.Condition is not null);
        if (node.Subject is not null)
        {
            Evaluate(node, node.Subject);
            Add(node, Op.EndExpression);
        }
        var hasElse = false;
        for (var i = 0; i < node.Branches.Count; i++)
        {
            var branch = node.Branches[i];
            var body = new Container { Name = $"b-{branchCount++}" };
            here.AddNamed(body);
            var isConditional = branch.Condition is not null || !isSwitch && node.Subject is not null && i == 0 && !branch.IsElse;
            if (branch.Condition is not null)
            {
                Add(node, Op.BeginExpression);
                // With subject 2 and branches for 1 and 2, the stack holds 2, then 2 2 1, then 2
                // and false, and after the divert 2 again. Equal uses up the copy, and the subject
                // is left for the next branch.
                if (isSwitch)
                    Add(node, Op.Duplicate);
                expressions.Write(branch.Condition, here);
                if (isSwitch)
                    Add(node, Op.Equal);
                Add(node, Op.EndExpression);
            }
            hasElse |= !isConditional;
            GoTo(node, body, isConditional);
            loose.AddRange(WriteBranch(node, branch.Body, body, isSwitch, node.HasOwnLines, rejoin));
        }
        // No branch fitted, so none has dropped the subject. Branches that were taken come back
        // behind this instruction and do not drop it twice.
        if (isSwitch && !hasElse)
            Add(node, Op.Drop);
        Rejoin(node, rejoin);
        return loose;
    }

    private void GoTo(Node node, Container body, bool isConditional) =>
        Add(
            new Instruction(Op.Divert)
            {
                Target = new Target { Place = new Place(body, -1) },
                IsConditional = isConditional,
            },
            node
        );

    private void Rejoin(Node node, Target rejoin)
    {
        rejoin.Place = new Place(here, here.Content.Count);
        Add(node, Op.Nothing);
    }

    private List<Container> WriteBranch(Node node, List<Node> nodes, Container body, bool dropsValue, bool hasOwnLines, Target rejoin)
    {
        var outer = here;
        here = body;
        // Tests used up copies, so the subject or the part number still lies on the stack when the
        // body begins.
        if (dropsValue)
            Add(node, Op.Drop);
        if (hasOwnLines)
            AddLineEnd(node);
        // WriteLines puts here back to the body, so the divert below closes the body itself and
        // not a choice or gather inside it.
        var loose = WriteLines(nodes, body);
        // Behind choices too: what offers them in braces does not wait there.
        Add(new Instruction(Op.Divert) { Target = rejoin }, node);
        here = outer;
        return loose;
    }

    private List<Container> WriteSequence(SequenceNode node)
    {
        var loose = new List<Container>();
        var rejoin = new Target();
        var outer = here;
        // Each sequence has a container to itself because VisitsHere must count this one's visits
        // alone.
        var sequence = new Container { CountsVisits = true, CountsAtStartOnly = true };
        outer.Add(sequence);
        here = sequence;

        var count = node.Parts.Count;
        var bodies = new List<Container>();
        // "Once" ends with a part that says nothing.
        for (var i = 0; i < (node.Kind.HasFlag(SequenceKind.Once) ? count + 1 : count); i++)
        {
            bodies.Add(new Container { Name = $"s-{i}" });
            sequence.AddNamed(bodies[i]);
        }
        WriteIndex(node, count, bodies);
        for (var i = 0; i < bodies.Count; i++)
        {
            // Three parts give a test for 0, a test for 1, and a plain divert to the last, which
            // takes whatever number is left.
            var isLast = i == bodies.Count - 1;
            if (!isLast)
                WriteComparison(node, i);
            GoTo(node, bodies[i], !isLast);
        }
        // The extra body of "once" has no part: it drops the number, adds no line end and goes
        // straight back.
        for (var i = 0; i < bodies.Count; i++)
            loose.AddRange(WriteBranch(node, i < count ? node.Parts[i] : [], bodies[i], true, node.HasOwnLines && i < count, rejoin));
        Rejoin(node, rejoin);
        here = outer;
        return loose;
    }

    /// <summary>Works out which part it is this time, and leaves its number on the stack.</summary>
    private void WriteIndex(SequenceNode node, int count, List<Container> bodies)
    {
        // With visits 0, 1, 2, 3, 4 and three parts, cycle gives 0, 1, 2, 0, 1 and stopping gives
        // 0, 1, 2, 2, 2. Once has a fourth, silent body and gives 0, 1, 2, 3, 3.
        Add(node, Op.BeginExpression);
        Add(node, Op.VisitsHere);
        if (node.Kind == SequenceKind.Cycle)
            AddNumber(node, count, Op.Modulo);
        else if (node.Kind == SequenceKind.Shuffle)
            AddNumber(node, count, Op.ShuffledIndex);
        else
            AddNumber(node, bodies.Count - 1, Op.Min);
        Add(node, Op.EndExpression);
        if (node.Kind is SequenceKind.Stopping or SequenceKind.Once or SequenceKind.Cycle or SequenceKind.Shuffle)
            return;

        // The last part comes last and stays. The ones before it are shuffled.
        WriteComparison(node, bodies.Count - 1);
        GoTo(node, bodies[^1], true);
        // A single body has nothing ahead of it to shuffle, and a shuffle among zero parts must
        // not be written.
        if (bodies.Count == 1)
            return;
        Add(node, Op.BeginExpression);
        // Three parts of "shuffle once" make four bodies: 3 has gone to the silent one, and 0 to 2
        // are shuffled. With "shuffle stopping" the same parts have 2 fixed and only 0 and 1
        // shuffled.
        AddNumber(node, bodies.Count - 1, Op.ShuffledIndex);
        Add(node, Op.EndExpression);
    }

    private void AddNumber(Node node, int number, Op op)
    {
        Add(new Instruction(Op.Value) { Value = Value.Of((long)number) }, node);
        Add(node, op);
    }

    private void WriteComparison(Node node, int index)
    {
        // Compares a copy, so the number is still there for the next test and for the Drop that
        // begins each body.
        Add(node, Op.BeginExpression);
        Add(node, Op.Duplicate);
        AddNumber(node, index, Op.Equal);
        Add(node, Op.EndExpression);
    }
}
