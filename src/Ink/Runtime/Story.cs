namespace Zomvara.Ink;

/// <summary>
/// A running story. Bind the game's functions, move to a knot, then take line after line while it can continue, and choose when it cannot.
/// Variables, visit counts and used-up choices live as long as this object.
/// </summary>
public sealed class Story
{
    private readonly Script script;
    private readonly StoryState state;
    private readonly Interpreter interpreter;
    private readonly ExternalFunctions externals = new();
    private readonly List<string> tags = [];
    private readonly List<Choice> choices = [];

    // Reported while looking ahead. They count only if the story does not come back to this line's end.
    private readonly List<InkMessage> messages = [];
    private int messagesAtMark;

    // Which move the running Continue began behind, or -1. A function of the game can move the story while it runs.
    private int runningMove = -1;

    internal Story(Script script)
    {
        this.script = script;
        state = new StoryState(script);
        interpreter = new Interpreter(script, state, externals, Report);
        Variables = new GlobalVariables(script, state);
        state.Random = (uint)System.Random.Shared.Next();
        state.Seed = System.Random.Shared.Next();
        SetGlobals();
        state.Begin(new Place(script.Root, -1));
    }

    /// <summary>Gets errors and warnings of the running story. After an error the story has ended, but can be moved elsewhere.</summary>
    public Action<InkMessage>? OnMessage { get; set; }

    public GlobalVariables Variables { get; }

    public bool CanContinue => interpreter.HasNext;

    /// <summary>The line that <see cref="Continue"/> brought last, with its line end.</summary>
    public string CurrentText { get; private set; } = "";

    public IReadOnlyList<string> CurrentTags => tags;

    /// <summary>Empty while the story can continue.</summary>
    public IReadOnlyList<Choice> CurrentChoices => choices;

    /// <summary>What the story calls, but neither the game nor the story itself has.</summary>
    public IEnumerable<string> MissingFunctions =>
        script.Externals.Where(name => externals.Find(name) is null && script.Root.Find(name) is null);

    /// <summary>Reads a compiled story of the versions 19 to 21. If it is none, says why and returns null.</summary>
    public static Story? FromJson(string json, Action<InkMessage>? onMessage = null)
    {
        try
        {
            return new Story(StoryReader.Read(json)) { OnMessage = onMessage };
        }
        catch (FormatException e)
        {
            onMessage?.Invoke(new InkMessage(InkSeverity.Error, e.Message));
            return null;
        }
    }

    /// <summary>The compiled story, version 21.</summary>
    public string ToJson() => StoryWriter.Write(script);

    /// <summary>
    /// Gives the game's function to the story, which calls it with whatever stands in its brackets. One that is safe to look ahead may be
    /// called before the line ahead of it is returned, and once more after it; any other is called once, when the story really comes to it.
    /// </summary>
    public void BindGeneralFunction(string name, Func<object?[], object?> function, bool isSafeToLookAhead = true) =>
        externals.Bind(name, new ExternalFunctions.Function(function, isSafeToLookAhead));

    /// <summary>Whether there is such a knot, or "knot.stitch".</summary>
    public bool HasPath(string path) => !FindPath(path).IsNone;

    /// <summary>Goes there and forgets the calls and choices that were open. Returns false, and stays where it is, if there is no such path.</summary>
    public bool MoveTo(string path)
    {
        var place = FindPath(path);
        if (place.IsNone)
            return false;
        state.End();
        state.Forget();
        state.Moves++;
        interpreter.BeginLine();
        interpreter.GoTo(place);
        choices.Clear();
        return true;
    }

    /// <summary>
    /// Runs the story up to the end of its next line and returns that line. If a function of the game moves the story meanwhile, the line
    /// that called it is given up, and the story goes on from there.
    /// </summary>
    public string Continue()
    {
        if (!CanContinue || runningMove == state.Moves)
            return "";
        runningMove = state.Moves;
        state.Output.Clear();
        state.EndedWell = false;
        messages.Clear();
        interpreter.BeginLine();
        try
        {
            while (CanContinue && !RunOneStep()) { }
            if (state.IsMarked)
                ReturnToLineEnd();
            if (!CanContinue)
                CheckEnd();
        }
        catch (StoryMoved)
        {
            return "";
        }
        catch (StoryError e)
        {
            Fail(e);
        }
        runningMove = -1;
        CurrentText = state.Output.Read(tags);
        choices.Clear();
        if (!CanContinue)
            choices.AddRange(state.Choices.Where(choice => !choice.IsFallback));
        if (messages.Count > 0)
            foreach (var message in messages.ToArray())
                OnMessage?.Invoke(message);
        return CurrentText;
    }

    /// <summary>Takes one of the current choices, counted from 0.</summary>
    public void Choose(int index)
    {
        var choice = choices[index];
        choices.Clear();
        state.Turn++;
        interpreter.Take(choice);
    }

    /// <summary>Returns true when the line is complete. That shows only when the next text begins, since glue can still join them.</summary>
    private bool RunOneStep()
    {
        interpreter.Step();
        if (interpreter.StoppedBeforeCall)
            return true;
        if (!CanContinue)
            interpreter.TakeFallback();
        if (state.Output.IsInText)
            return false;
        if (state.IsMarked)
        {
            if (state.Output.LostLineEnd(state.MarkedOutput))
                state.Forget();
            else if (state.Output.WentOn(state.MarkedOutput))
                return true;
        }
        if (!state.Output.EndsInLineEnd)
            return false;
        if (!CanContinue)
            state.Forget();
        else if (!state.IsMarked)
        {
            interpreter.Spend(state.Mark());
            messagesAtMark = messages.Count;
        }
        return false;
    }

    private void ReturnToLineEnd()
    {
        state.ReturnToMark();
        messages.RemoveRange(messagesAtMark, messages.Count - messagesAtMark);
    }

    private void CheckEnd()
    {
        if (state.EndedWell || state.Choices.Count > 0)
            return;
        throw new StoryError(
            state.Frame.Kind switch
            {
                FrameKind.Tunnel => "unexpectedly reached end of content. Do you need a '->->' to return from a tunnel?",
                FrameKind.Function => "unexpectedly reached end of content. Do you need a '~ return'?",
                _ => "ran out of content. Do you need a '-> DONE' or '-> END'?",
            }
        );
    }

    /// <summary>An error behind the line's end belongs to the next line, which will meet it again.</summary>
    private void Fail(StoryError error)
    {
        if (state.IsMarked)
        {
            ReturnToLineEnd();
            if (!error.IsEndless)
                return;
        }
        Report(InkSeverity.Error, error.Message);
        state.End();
    }

    private void Report(InkSeverity severity, string text)
    {
        var kind = severity == InkSeverity.Error ? "RUNTIME ERROR" : "RUNTIME WARNING";
        messages.Add(new InkMessage(severity, $"{kind}: {text}", interpreter.Line.File ?? "", interpreter.Line.Number));
    }

    /// <summary>Only knots and what lies in them can be reached from outside.</summary>
    private Place FindPath(string path)
    {
        var dot = path.IndexOf('.');
        var knot = dot < 0 ? path : path[..dot];
        return knot != Script.GlobalsName && script.Root.Named?.ContainsKey(knot) == true ? script.Find(path) : default;
    }

    private void SetGlobals()
    {
        if (script.Root.Find(Script.GlobalsName) is not { } globals)
            return;
        state.Begin(new Place(globals, -1));
        interpreter.BeginLine();
        try
        {
            while (CanContinue)
                interpreter.Step();
        }
        catch (StoryError e)
        {
            throw new FormatException(e.Message);
        }
        state.End();
        state.Output.Clear();
    }
}
