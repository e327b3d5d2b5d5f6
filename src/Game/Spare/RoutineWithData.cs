namespace Zomvara;

/// <summary>Runs a routine and keeps the last value that it yielded, as its result.</summary>
public sealed class RoutineWithData
{
    private readonly IEnumerator<object?> steps;

    public Routine routine { get; }
    public object? result { get; private set; }

    public RoutineWithData(Component owner, IEnumerator<object?> steps)
    {
        this.steps = steps;
        routine = owner.StartRoutine(Run());
    }

    /// <summary>Waits for each value that is a <see cref="Wait"/>, and one frame after any other value.</summary>
    private IEnumerator<Wait> Run()
    {
        while (steps.MoveNext())
        {
            result = steps.Current;
            yield return result is Wait wait ? wait : Wait.Frame;
        }
    }
}
