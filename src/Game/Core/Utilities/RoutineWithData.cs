namespace Zomvara;

/// <summary>Runs a routine of an owner and keeps the last value that it gave, so that whoever waits for it can read the result.</summary>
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

    /// <summary>A value that is a wait is waited for; any other counts as one frame.</summary>
    private IEnumerator<Wait> Run()
    {
        while (steps.MoveNext())
        {
            result = steps.Current;
            yield return result is Wait wait ? wait : Wait.Frame;
        }
    }
}
