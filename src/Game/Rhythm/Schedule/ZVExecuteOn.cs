namespace Zomvara;

/// <summary>
/// An action that the song clock runs for somebody. Making one registers it. <see cref="Remove"/> only marks it: the clock drops marked
/// ones at the frame's end, so that callbacks may remove actions while the clock walks the list.
/// </summary>
public abstract class ZVExecuteOn : ZVClass
{
    public bool enabled = true;
    public bool removed;
    public Action? action;

    /// <summary>Who scheduled it, for the debug list.</summary>
    public string callingMethod = "";

    protected ZVExecuteOn() => executes.Add(this);

    protected static List<ZVExecuteOn> executes => conductor.executes;

    public override string ToString() => $"{GetType().Name} called by {callingMethod}";

    public virtual void OnBeat() { }

    public virtual void OnFrame() { }

    public virtual void OnFrameEnd() { }

    public void Remove() => removed = true;

    public static List<T> FindAll<T>()
        where T : ZVExecuteOn => [.. executes.OfType<T>()];

    /// <summary>Takes them out at once.</summary>
    public static void ClearAll<T>()
        where T : ZVExecuteOn => executes.RemoveAll(static e => e is T);
}
