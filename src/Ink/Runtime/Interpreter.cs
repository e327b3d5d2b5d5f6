/*
 * Runs a linked script over a story state, one step at a time: Step enters the containers at the
 * frame's place, executes the instruction found there, and advances to a divert's goal, the next
 * thing, or the caller. Operands and results pass through the state's stack of values, text
 * through its output, calls through the frames of its thread. BeginLine comes before the steps of
 * a line, as it refills the budget that an endless loop uses up. Take, TakeFallback and GoTo move
 * the story between steps.
 */
namespace Zomvara.Ink;

/// <summary>Carries out the instructions of a story, one after another.</summary>
internal sealed class Interpreter(Script script, StoryState state, ExternalFunctions externals, Action<InkSeverity, string> report)
{
    // Copying so many takes about as long as a usual step.
    private const int CharactersPerStep = 64;

    private int stepsLeft;
    /// <summary>
    /// Where the current instruction wants to go, or none to go on with what follows. Advance uses
    /// it up after Execute, when a call has already pushed its frame.
    /// </summary>
    private Place diverted;

    /// <summary>The story came to a function that may only run when its line is really wanted.</summary>
    public bool StoppedBeforeCall { get; private set; }

    /// <summary>What ran last, if the source is known.</summary>
    public SourceLine Line { get; private set; }

    public bool HasNext => !state.Frame.Place.IsNone;

    public void BeginLine()
    {
        stepsLeft = Limits.StepsPerLine;
        StoppedBeforeCall = false;
    }

    /// <summary>Work that grows with the story's data counts too.</summary>
    public void Spend(int steps)
    {
        stepsLeft -= steps;
        if (stepsLeft < 0)
            throw new StoryError("the story runs in circles without another line", isEndless: true);
    }

    public void Step()
    {
        Spend(1);
        var content = Enter(state.Frame.Place);
        // Divert can set this and then throw, as when calls get too deep. Cleared here, the old
        // goal cannot steer this step.
        diverted = default;
        var startsThread = false;
        if (content is Instruction instruction)
        {
            Line = instruction.Line;
            startsThread = instruction.Op == Op.Thread;
            Execute(instruction);
            // At a withheld call the place stays on the instruction, so that it is tried again
            // after BeginLine. Without a place, Advance would have no container to move in.
            if (StoppedBeforeCall || !HasNext)
                return;
        }
        Advance();
        // The thread starts only after Advance, when the story already stands on what follows the
        // instruction. Execute itself does nothing for it.
        if (startsThread)
        {
            Spend(state.Thread.Depth);
            state.StartThread();
        }
    }

    /// <summary>Takes the choice that is never shown, when the story stands still and offers no other.</summary>
    public void TakeFallback()
    {
        var fallback = state.Choices.Find(choice => choice.IsFallback);
        if (fallback is not null && state.Choices.TrueForAll(choice => choice.IsFallback))
            Take(fallback);
    }

    public void Take(Choice choice)
    {
        // The choice's thread has to be current first, since GoTo writes to the frame on top.
        state.Resume(choice.Thread);
        GoTo(choice.Target.Place);
    }

    /// <summary>Moves there from outside, not by a divert.</summary>
    public void GoTo(Place place)
    {
        state.Choices.Clear();
        // Start turns the index -1 into 0, so that CountEntered judges the visit now instead of
        // leaving it to the next step.
        state.Frame.Place = place.Start;
        CountEntered();
    }

    /// <summary>Goes into the containers that begin here, down to the first instruction.</summary>
    private Content? Enter(Place place)
    {
        var content = place.Content;
        while (content is Container container)
        {
            state.Visit(container, true);
            // An empty container is its own content, so the loop would never end. The story stays
            // on it, and Advance steps past it.
            if (container.Content.Count == 0)
                break;
            place = new Place(container, 0);
            content = place.Content;
        }
        state.Frame.Place = place;
        return content;
    }

    /// <summary>Moves on to where a divert led, or to what stands next. At a function's or thread's end that is in its caller.</summary>
    private void Advance()
    {
        while (true)
        {
            state.Thread.Previous = state.Frame.Place;
            if (!diverted.IsNone)
            {
                state.Frame.Place = diverted;
                diverted = default;
                CountEntered();
                return;
            }
            if (MoveToNext())
                return;
            if (state.Frame.Kind == FrameKind.Function && state.Thread.Depth > 1)
            {
                // A function that ran out without a return still owes its caller's expression a
                // value, so a void one is pushed. The loop then goes round again, because the
                // caller still stands on its call instruction.
                LeaveCall();
                if (state.Frame.IsInExpression)
                    state.Values.Add(default);
            }
            else if (state.HasThreads)
                state.EndThread();
            else
                return;
            if (!HasNext)
                return;
        }
    }

    private bool MoveToNext()
    {
        var place = state.Frame.Place;
        place = place with { Index = place.Index + 1 };
        // After the last item of a container at index 4 comes index 5 of its parent, and so on
        // upwards if that is past the end too. A container with index -1 has no successor, so the
        // flow ends there instead of falling into a neighbour.
        while (place.Index >= place.Container!.Content.Count)
        {
            if (place.Container.Parent is not { } parent || place.Container.Index < 0)
            {
                state.Frame.Place = default;
                return false;
            }
            place = new Place(parent, place.Container.Index + 1);
        }
        state.Frame.Place = place;
        return true;
    }

    /// <summary>Counts a visit to each container that the story was outside of, and to those that it is at the start of again.</summary>
    private void CountEntered()
    {
        var place = state.Frame.Place;
        // A container as a whole counts when the next step enters it.
        if (place.Index < 0 || place.Content is not { } child)
            return;
        // The walk goes outwards from the new place and ends at the first container that the story
        // was in already, unless that one counts at its start only.
        var shared = SharedDepth(state.Thread.Previous, place.Container!);
        var atStart = true;
        for (var container = place.Container; container is not null; container = container.Parent)
        {
            if (container.Depth <= shared && !container.CountsAtStartOnly)
                break;
            // A container is at its start only if those inside it on the way are too. At index 0
            // of a parent's third child, the child is at its start, the parent is not. An empty
            // container is its own content, which is no start.
            atStart = atStart && child != container && child.Index == 0;
            state.Visit(container, atStart);
            child = container;
        }
    }

    /// <summary>How deep the innermost container lies that both are in, or -1.</summary>
    private static int SharedDepth(Place previous, Container other)
    {
        // The deeper side climbs until both are equally deep, then both climb until they meet.
        // This relies on the depths that Link has set. Without a previous place the result is -1,
        // and CountEntered goes all the way to the root.
        var one = previous.Content as Container ?? previous.Container;
        var two = (Container?)other;
        while (one != two && one is not null && two is not null)
        {
            if (one.Depth > two.Depth)
                one = one.Parent;
            else if (two.Depth > one.Depth)
                two = two.Parent;
            else
            {
                one = one.Parent;
                two = two.Parent;
            }
        }
        return one is null || two is null ? -1 : one.Depth;
    }

    private void Execute(Instruction instruction)
    {
        switch (instruction.Op)
        {
            case Op.Value:
                // Inside an expression values go on the stack; outside, only text has an effect. A
                // pointer is resolved now, while the caller's frame is still on top.
                if (state.Frame.IsInExpression)
                    Push(instruction.Value.Kind == ValueKind.Pointer ? PointTo(instruction.Symbol) : instruction.Value);
                else if (instruction.Value.Kind == ValueKind.Text)
                    Write(instruction.Value.Text);
                break;
            case Op.Glue:
                state.Output.WriteGlue();
                break;
            case Op.Divert:
            case Op.Tunnel:
            case Op.Call:
                Divert(instruction);
                break;
            case Op.CallExternal:
                CallExternal(instruction);
                break;
            case Op.Choice:
                Offer(instruction);
                break;

            case Op.ReadVariable:
                Push(Read(instruction));
                break;
            case Op.ReadCount:
                Push(Value.Of(ContainerAt(instruction.Target!) is { } counted ? state.Visits(counted) : 0));
                break;
            case Op.SetGlobal:
            case Op.SetTemporary:
                Assign(instruction);
                break;

            case Op.BeginExpression:
                state.Frame.IsInExpression = true;
                break;
            case Op.EndExpression:
                state.Frame.IsInExpression = false;
                break;
            case Op.Print:
                if (state.Values.Count > 0 && Pop() is { Kind: not ValueKind.Void } printed)
                    Write(printed.ToString());
                break;
            case Op.Drop:
                Pop();
                break;
            case Op.Duplicate:
                Push(Peek());
                break;
            case Op.BeginText:
                // Leaving the expression lets the values that follow be written as text. EndText
                // gathers them into one value and goes back into the expression.
                state.Output.BeginText();
                state.Frame.IsInExpression = false;
                break;
            case Op.EndText:
                Push(EndText());
                state.Frame.IsInExpression = true;
                break;
            case Op.BeginTag:
                state.Output.BeginTag();
                break;
            case Op.EndTag:
                // Within a text the tag is cut out and put on the stack, where PopText later finds
                // it below that text.
                if (!state.Output.IsInText)
                    state.Output.EndTag();
                else if (state.Output.CutTag() is { } tag)
                    Push(Value.Tag(tag));
                break;
            case Op.Tag:
                state.Output.BeginTag();
                state.Output.Write(instruction.Value.Text, state.Thread);
                state.Output.EndTag();
                break;

            case Op.Return:
            case Op.LeaveTunnel:
                Return(instruction.Op);
                break;
            case Op.Done:
                // A thread's end leads back to where it was started.
                if (state.HasThreads)
                    state.EndThread();
                else
                {
                    state.EndedWell = true;
                    state.Frame.Place = default;
                }
                break;
            case Op.End:
                state.End();
                break;
            case Op.Thread:
            case Op.Nothing:
                break;

            case Op.CountChoices:
                Push(Value.Of(state.Choices.Count));
                break;
            case Op.CountTurns:
                Push(Value.Of(state.Turn));
                break;
            case Op.TurnsSince:
                Push(Value.Of(ContainerAt(PopTarget()) is { } since ? state.TurnsSince(since) : -1));
                break;
            case Op.VisitsOf:
                Push(Value.Of(ContainerAt(PopTarget()) is { } visited ? state.Visits(visited) : 0));
                break;
            case Op.VisitsHere:
                // The visit under way is taken off, so the first one gives 0.
                Push(Value.Of(state.Visits(instruction.Parent!) - 1));
                break;
            case Op.ShuffledIndex:
                Push(Value.Of(Shuffle(instruction.Parent!)));
                break;
            case Op.Random:
                Push(Value.Of(PickNumber()));
                break;
            case Op.SeedRandom:
                state.Seed = PopNumber("SEED_RANDOM");
                // The cast keeps the low 32 bits, and the lowest bit is set so that the random
                // state does not become 0. The seed itself is kept for Shuffle.
                state.Random = Scramble((uint)state.Seed) | 1;
                Push(default);
                break;
            case Op.ListFromNumber:
                Push(Value.Of(ListFromNumber()));
                break;
            case Op.ListRange:
                Push(Value.Of(ListRange()));
                break;
            case Op.ListRandom:
                var all = PopList("LIST_RANDOM");
                Push(Value.Of(all.Count == 0 ? InkList.Empty : InkList.Of(all.Items[(int)(NextRandom() % (uint)all.Count)])));
                break;

            default:
                Push(Operate(instruction.Op));
                break;
        }
    }

    private void Write(string text)
    {
        SpendOn(text);
        state.Output.Write(text, state.Thread);
    }

    private Value EndText()
    {
        var text = state.Output.EndText() ?? throw new StoryError("a text ends that has not begun");
        SpendOn(text);
        return Value.Of(text);
    }

    /// <summary>
    /// Whole multiples only: 63 characters are free, 640 cost 10 steps.
    /// </summary>
    private void SpendOn(string text) => Spend(text.Length / CharactersPerStep);

    private Value Operate(Op op)
    {
        var last = Pop();
        SpendOn(last);
        // The right operand was pushed last and comes off first: for 7 - 2, last is 2 and first is
        // 7.
        var result = Operators.CountOf(op) == 1 ? Operators.Apply(op, last) : Operate(op, Pop(), last);
        SpendOn(result);
        return result;
    }

    private Value Operate(Op op, Value first, Value last)
    {
        SpendOn(first);
        return Operators.Apply(op, first, last);
    }

    private void SpendOn(Value value)
    {
        if (value.Kind == ValueKind.List)
            Spend(value.List.Count);
        else if (value.Kind == ValueKind.Text)
            SpendOn(value.Text);
    }

    private void Push(Value value) => state.Values.Add(value);

    private Value Peek() => state.Values.Count > 0 ? state.Values[^1] : throw new StoryError("a value is missing");

    private Value Pop()
    {
        var value = Peek();
        state.Values.RemoveAt(state.Values.Count - 1);
        return value;
    }

    private long PopNumber(string function)
    {
        if (Pop() is not { IsNumber: true } value)
            throw new StoryError($"{function} needs a number");
        // A float loses its fraction towards zero, so 2.7 gives 2 and -2.7 gives -2. A bool counts
        // as 1 or 0.
        return value.Kind == ValueKind.Float ? (long)value.Float : value.Int;
    }

    private InkList PopList(string function) =>
        Pop() is { Kind: ValueKind.List } value ? value.List : throw new StoryError($"{function} needs a list");

    private Target PopTarget() =>
        Pop() is { Kind: ValueKind.Target } value
            ? value.Target
            : throw new StoryError("TURNS_SINCE and READ_COUNT need a place, such as '-> knot'");

    private static Container? ContainerAt(Target target) => target.Place.Content as Container ?? target.Place.Container;

    private void Divert(Instruction instruction)
    {
        // The condition is popped whether or not the divert happens. Returning leaves the goal
        // none, so the story goes on with the next instruction.
        if (instruction.IsConditional && !Pop().IsTrue)
            return;
        if (instruction.Target is { } target)
            diverted = target.Place.Start;
        else
        {
            var value = Read(instruction);
            if (value.Kind != ValueKind.Target)
                throw new StoryError($"the variable '{instruction.Name}' should hold a place to go to, but it holds '{value}'");
            target = value.Target;
            // Unlike a fixed target this keeps an index of -1, so the next step's Enter visits the
            // container even when the story comes from inside it.
            diverted = target.Place;
        }
        if (diverted.IsNone)
            throw new StoryError($"there is no '{target.Path}' to go to");
        // The caller's frame stays on the call instruction, and Advance moves only the new one to
        // the goal. Once that is popped, the story goes on behind the call.
        if (instruction.Op != Op.Divert)
            Enter(instruction.Op == Op.Call ? FrameKind.Function : FrameKind.Tunnel);
    }

    private void Enter(FrameKind kind) => state.Thread.Push(kind, state.Frame.Place, state.Output.Now);

    private void Return(Op op)
    {
        var kind = op == Op.Return ? FrameKind.Function : FrameKind.Tunnel;
        Target? instead = null;
        // '->->' takes a value off the stack each time: void to go on behind the call, a place to
        // go there instead.
        if (op == Op.LeaveTunnel && Pop() is { Kind: not ValueKind.Void } value)
            instead = value.Kind == ValueKind.Target ? value.Target : throw new StoryError("'->->' can only lead to a place");
        if (state.Frame.Kind != kind || state.Thread.Depth == 1)
            throw new StoryError(
                $"found {(op == Op.Return ? "'~ return'" : "'->->'")}, but the story is "
                    + state.Frame.Kind switch
                    {
                        FrameKind.Function => "in a function, which ends with '~ return'",
                        FrameKind.Tunnel => "in a tunnel, which ends with '->->'",
                        _ => "neither in a function nor in a tunnel",
                    }
            );
        LeaveCall();
        if (instead is null)
            return;
        if (instead.Place.IsNone)
            throw new StoryError($"there is no '{instead.Path}' to go to");
        diverted = instead.Place;
    }

    private void LeaveCall()
    {
        // The frame is read before Pop puts its caller on top. Its output start is handed on only
        // while the function has written nothing.
        if (state.Frame.Kind == FrameKind.Function)
            state.Output.TrimFunction(state.Frame.IsAtFunctionStart ? state.Frame.OutputStart : default);
        state.Thread.Pop();
    }

    private void CallExternal(Instruction instruction)
    {
        var function = externals.Find(instruction.Name);
        if (function is null)
        {
            // Without a function of the game, the story's own container of that name is called.
            // The arguments stay on the stack for it.
            if (script.Root.Find(instruction.Name) is not { } ownVersion)
                throw new StoryError($"the function '{instruction.Name}' is EXTERNAL, but the game does not have it");
            Enter(FrameKind.Function);
            diverted = new Place(ownVersion, 0);
            return;
        }
        // The stop comes before the arguments are popped, so that the repeated call finds them as
        // they were.
        if (!function.IsSafeToLookAhead && state.IsMarked)
        {
            StoppedBeforeCall = true;
            return;
        }
        var arguments = new object?[instruction.Arguments];
        // The last argument lies on top: for f(1, 2), 2 is popped into slot 1, then 1 into slot 0.
        for (var i = arguments.Length - 1; i >= 0; i--)
            arguments[i] = Pop().ToObject();
        var moves = state.Moves;
        var result = Call(instruction.Name, function, arguments);
        // If the story was moved during the call, the result no longer belongs to where it stands,
        // so the step ends before pushing it.
        if (state.Moves != moves)
            throw new StoryMoved();
        Push(result);
    }

    private static Value Call(string name, ExternalFunctions.Function function, object?[] arguments)
    {
        try
        {
            return Value.From(function.Call(arguments));
        }
        catch (Exception e) when (e is not StoryError)
        {
            throw new StoryError($"the function '{name}' failed: {e.Message}");
        }
    }

    private void Offer(Instruction instruction)
    {
        var kind = instruction.Choice;
        // From the top, the stack holds the condition, the choice-only text with its tags, and the
        // start text with its tags. All are popped before the early return, or a hidden choice
        // would leave values behind.
        var isShown = !kind.HasFlag(ChoiceKind.HasCondition) || Pop().IsTrue;
        var tags = new List<string>();
        var choiceOnly = kind.HasFlag(ChoiceKind.HasChoiceOnlyText) ? PopText(tags) : "";
        var start = kind.HasFlag(ChoiceKind.HasStartText) ? PopText(tags) : "";
        var target = instruction.Target!;
        if (target.Place.IsNone)
            throw new StoryError($"there is no '{target.Path}' to go to");
        if (!isShown || kind.HasFlag(ChoiceKind.OnceOnly) && state.Visits(ContainerAt(target)!) > 0)
            return;
        Spend(state.Thread.Depth);
        tags.Reverse();
        var text = (start + choiceOnly).Trim(' ', '\t');
        // The copy keeps the calls as they are now, because the running thread goes on changing
        // its own frames.
        state.Choices.Add(new Choice(text, tags, target, state.Thread.Copy(), kind.HasFlag(ChoiceKind.IsFallback)));
    }

    /// <summary>A part of a choice's text. Its tags lie below it.</summary>
    private string PopText(List<string> tags)
    {
        var text = Pop().ToString();
        while (state.Values.Count > 0 && Peek().Kind == ValueKind.Tag)
            tags.Add(Pop().Text);
        return text;
    }

    private Value Read(Instruction instruction)
    {
        // A global variable wins over a temporary one of the same name; Assign keeps to that order
        // too. Only then is the name tried as a list item.
        if (state.IsDeclared(instruction.Symbol))
            return state.Global(instruction.Symbol);
        var index = state.Frame.Find(instruction.Symbol);
        if (index >= 0)
        {
            var other = state.Frame.OtherOf(index);
            return other == VariablePlace.None ? state.Frame.Get(index) : Read(other);
        }
        if (script.FindListItem(instruction.Name) is { } item)
            return Value.Of(item);
        report(InkSeverity.Warning, $"there is no variable '{instruction.Name}' here yet, so it counts as 0");
        return Value.Of(0L);
    }

    private Value Read(VariablePlace place)
    {
        if (place.Frame == VariablePlace.Global)
            return state.Global(place.Index);
        CheckFrame(place);
        return state.Thread.Frame(place.Frame).Get(place.Index);
    }

    /// <summary>Where the variable lies that a "ref" argument names. If that one came by "ref" itself, it is the first of them all.</summary>
    private Value PointTo(int symbol)
    {
        var name = script.NameOf(symbol);
        if (state.IsDeclared(symbol))
            return Value.Of(new VariablePlace(VariablePlace.Global, symbol), name);
        var index = state.Frame.Find(symbol);
        if (index < 0)
            throw new StoryError($"there is no variable '{name}' here to pass by 'ref'");
        var other = state.Frame.OtherOf(index);
        // At depth 3 a temporary variable gives frame 2. One that came by 'ref' hands on the place
        // it stands for, so Read has a single step to follow, however often it was passed on.
        return Value.Of(other == VariablePlace.None ? new VariablePlace(state.Thread.Depth - 1, index) : other, name);
    }

    private void Assign(Instruction instruction)
    {
        var value = Pop();
        var symbol = instruction.Symbol;
        // Only here does a pointer stay one: the new temporary becomes another name for its
        // variable. Otherwise the value behind the pointer is fetched first.
        if (instruction.IsDeclaration && instruction.Op == Op.SetTemporary)
        {
            state.Frame.Declare(symbol, value, value.Kind == ValueKind.Pointer ? value.Pointer : VariablePlace.None);
            return;
        }
        if (value.Kind == ValueKind.Pointer)
            value = Read(value.Pointer);
        if (instruction.IsDeclaration)
        {
            state.DeclareGlobal(symbol, value);
            return;
        }
        if (state.IsDeclared(symbol))
        {
            state.SetGlobal(symbol, KeepOrigins(state.Global(symbol), value));
            return;
        }
        var index = state.Frame.Find(symbol);
        if (index < 0)
            throw new StoryError($"there is no variable '{instruction.Name}' to set");
        // A name that came by 'ref' writes to the variable it stands for, not to its own slot.
        var place = state.Frame.OtherOf(index);
        if (place == VariablePlace.None)
            state.Frame.Set(index, KeepOrigins(state.Frame.Get(index), value));
        else if (place.Frame == VariablePlace.Global)
            state.SetGlobal(place.Index, KeepOrigins(state.Global(place.Index), value));
        else
        {
            CheckFrame(place);
            var frame = state.Thread.Frame(place.Frame);
            frame.Set(place.Index, KeepOrigins(frame.Get(place.Index), value));
        }
    }

    /// <summary>Only a damaged story keeps a "ref" longer than the call that its variable lies in.</summary>
    private void CheckFrame(VariablePlace place)
    {
        // Has may only be asked of a frame within the present depth, so it comes last. The global
        // frame, -1, would fail here, so callers handle it first.
        if (place.Frame < 0 || place.Frame >= state.Thread.Depth || !state.Thread.Frame(place.Frame).Has(place.Index))
            throw new StoryError("a variable that was passed by 'ref' is gone");
    }

    /// <summary>An emptied list still knows which lists its names came from.</summary>
    public static Value KeepOrigins(Value before, Value value) =>
        before.Kind == ValueKind.List && value is { Kind: ValueKind.List, List.Count: 0 }
            ? Value.Of(value.List.WithOrigins(before.List.Origins))
            : value;

    private InkList ListFromNumber()
    {
        var number = PopNumber("a list");
        var name = Pop().ToString();
        if (!script.Lists.TryGetValue(name, out var list))
            throw new StoryError($"there is no list '{name}'");
        // A number that no item has gives an empty list, while an unknown list name has already
        // thrown.
        return list.Find(number) is { } item ? InkList.Of(item) : InkList.Empty;
    }

    private InkList ListRange()
    {
        var max = Pop();
        var min = Pop();
        var list = PopList("LIST_RANGE");
        // Both bounds are included. A list as bound gives its lowest item for the minimum or its
        // highest for the maximum; an empty one gives 0 or int.MaxValue. With items 1 to 4, the
        // range from 2 to 3 keeps two.
        var from = min.Kind == ValueKind.List ? min.List.Min?.Value ?? 0 : min.Int;
        var to = max.Kind == ValueKind.List ? max.List.Max?.Value ?? int.MaxValue : max.Int;
        return list.Where(item => item.Value >= from && item.Value <= to);
    }

    private long PickNumber()
    {
        var max = PopNumber("RANDOM");
        var min = PopNumber("RANDOM");
        // The second test catches a span too wide for a long, whose difference turns negative.
        if (max < min || max - min < 0)
            throw new StoryError($"RANDOM cannot pick a number from {min} to {max}");
        // Both ends are included: from 1 to 6 the remainder runs from 0 to 5.
        return min + NextRandom() % (max - min + 1);
    }

    private uint NextRandom()
    {
        state.Random = Scramble(state.Random + 0x9E3779B9);
        return state.Random;
    }

    /// <summary>Each of the parts comes once before any comes again. The order depends on the place, the round and the seed alone.</summary>
    private long Shuffle(Container sequence)
    {
        var count = PopNumber("a shuffle");
        var visits = PopNumber("a shuffle");
        if (count <= 0 || visits < 0)
            throw new StoryError("a shuffle has no parts");
        Spend((int)Math.Min(count, int.MaxValue));
        var order = new int[count];
        // visits / count is the round, so the order stays the same for all of it: with 3 parts,
        // visits 6, 7 and 8 are round 2 and read positions 0, 1 and 2. state.Random is left alone,
        // so a shuffle does not disturb RANDOM.
        var random = Scramble((uint)(sequence.Counter * 7919 + visits / count * 104729 + state.Seed));
        for (var i = 0; i < count; i++)
        {
            random = Scramble(random + 0x9E3779B9);
            var other = (int)(random % (uint)(i + 1));
            // Part i takes a random slot among the first i + 1, and what was there moves to slot
            // i. Drawing 0, 0, 2 gives [0], then [1, 0], then [1, 0, 2].
            order[i] = order[other];
            order[other] = i;
        }
        return order[visits % count];
    }

    /// <summary>
    /// Mixes the bits of a number; products wrap at 32 bits. Both factors are odd and each shift
    /// can be undone, so no two inputs share a result, and 0 stays 0.
    /// </summary>
    private static uint Scramble(uint x)
    {
        x = (x ^ (x >> 16)) * 0x7FEB352D;
        x = (x ^ (x >> 15)) * 0x846CA68B;
        return x ^ (x >> 16);
    }
}
