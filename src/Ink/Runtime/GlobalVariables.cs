namespace Zomvara.Ink;

/// <summary>The variables that a story declares by VAR and LIST, by name.</summary>
public sealed class GlobalVariables
{
    private readonly Script script;
    private readonly StoryState state;

    internal GlobalVariables(Script script, StoryState state)
    {
        this.script = script;
        this.state = state;
    }

    public bool Declares(string name) => Find(name) >= 0;

    /// <summary>A bool, int, float, string, <see cref="InkList"/> or place; null if the story does not declare it.</summary>
    public object? this[string name] => Find(name) is >= 0 and var symbol ? state.Global(symbol).ToObject() : null;

    /// <summary>Returns false, and changes nothing, if the story does not declare it.</summary>
    public bool TrySet(string name, object? value)
    {
        var symbol = Find(name);
        if (symbol < 0)
            return false;
        state.SetGlobal(symbol, Interpreter.KeepOrigins(state.Global(symbol), Value.From(value)));
        return true;
    }

    private int Find(string name) => script.FindSymbol(name) is { } symbol && state.IsDeclared(symbol) ? symbol : -1;
}
