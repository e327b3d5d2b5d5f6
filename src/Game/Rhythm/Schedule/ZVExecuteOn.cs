namespace Zomvara;

/// <summary>
/// An action that the song clock runs later. A new one is registered at once. <see cref="Remove"/> only marks it, because the song clock
/// may be going through the list; marked ones leave the list at the end of the frame.
/// </summary>
public abstract class ZVExecuteOn : ZVClass
{
    public bool enabled = true;
    public bool removed;
    public Action? action;

    /// <summary>Who made this action. Whoever looks for a fault sets it, and finds it in the list of the debug screen.</summary>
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

    /// <summary>Removes all actions of this kind at once.</summary>
    public static void ClearAll<T>()
        where T : ZVExecuteOn => executes.RemoveAll(static e => e is T);
}
