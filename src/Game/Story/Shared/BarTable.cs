namespace Zomvara;

/// <summary>
/// What a story level does in which bar, written like a score. A level fills it while it loads, and calls <see cref="StartPrebar"/> and
/// <see cref="StartBar"/> from its two bar hooks.
/// </summary>
public sealed class BarTable : ZVClass
{
    private readonly Dictionary<int, List<Action>> prebars = [];
    private readonly Dictionary<int, List<Action>> bars = [];

    /// <summary>Does something a latency before the bar: beats, songs and tempos must be known by then.</summary>
    public void Before(int bar, Action action) => prebars.GetOrAdd(bar).Add(action);

    public void Before(int[] severalBars, Action action)
    {
        foreach (var bar in severalBars)
            Before(bar, action);
    }

    /// <summary>Does something as the bar begins.</summary>
    public void At(int bar, Action action) => bars.GetOrAdd(bar).Add(action);

    public void At(int[] severalBars, Action action)
    {
        foreach (var bar in severalBars)
            At(bar, action);
    }

    /// <summary>Does something during the bar. Beats count from 0, and beats after its end fall into the next bar.</summary>
    public void At(int bar, float beat, Action action) => At([bar], beat, action);

    public void At(int[] severalBars, float beat, Action action) => At(severalBars, () => scrExecuteOnCertainBeat.Add(action, beat));

    public void StartPrebar() => Run(prebars);

    public void StartBar() => Run(bars);

    /// <summary>An action may change the number of the bar. Its other actions still run.</summary>
    private static void Run(Dictionary<int, List<Action>> table)
    {
        if (!table.TryGetValue(conductor.barNumber, out var actions))
            return;
        foreach (var action in actions)
            action();
    }
}
