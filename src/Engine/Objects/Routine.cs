namespace Zomvara.Engine;

/// <summary>A running routine: a method that waits between its steps.</summary>
public sealed class Routine
{
    private readonly IEnumerator<Wait> steps;
    private Wait wait;
    private double until;
    private bool running;

    internal readonly Component Owner;

    internal Routine(Component owner, IEnumerator<Wait> steps) => (Owner, this.steps) = (owner, steps);

    public bool isDone { get; private set; }

    /// <summary>What ended it before its time, if anything did.</summary>
    public Exception? error { get; private set; }

    internal bool WaitsForFrameEnd => wait.kind == Wait.Kind.FrameEnd;

    /// <summary>Ends it where it waits; its "finally" blocks run.</summary>
    public void Stop()
    {
        if (isDone) return;
        isDone = true;
        Owner.RoutineCount--;
        // A routine that stops itself is still inside its step: it is disposed when that returns.
        if (!running) Close();
    }

    internal void StepIfReady()
    {
        if (!isDone && IsReady()) Step();
    }

    internal void Step()
    {
        running = true;
        Scenes.Current = Owner.gameObject.scene;
        try
        {
            if (steps.MoveNext()) Note(steps.Current);
            else Stop();
        }
        catch (Exception e)
        {
            error = e;
            Log.Exception(e, Owner);
            Stop();
        }
        running = false;
        if (isDone) Close();
    }

    private void Note(Wait next)
    {
        wait = next;
        if (next.kind == Wait.Kind.Seconds) until = Time.time + next.seconds;
        else if (next.kind == Wait.Kind.RealSeconds) until = Time.realtimeSinceStartup + next.seconds;
    }

    private bool IsReady()
    {
        switch (wait.kind)
        {
            case Wait.Kind.Seconds: return Time.time >= until;
            case Wait.Kind.RealSeconds: return Time.realtimeSinceStartup >= until;
            case Wait.Kind.Routine: return ((Routine)wait.what!).isDone;
            case Wait.Kind.Tween: return !((Tween)wait.what!).isActive;
            case Wait.Kind.Task: return ((Task)wait.what!).IsCompleted;
            case Wait.Kind.Scene: return ((SceneLoad)wait.what!).isDone;
            case Wait.Kind.Until:
                try
                {
                    return ((Func<bool>)wait.what!)();
                }
                catch (Exception e)
                {
                    error = e;
                    Log.Exception(e, Owner);
                    Stop();
                    return false;
                }
            default: return true;
        }
    }

    private void Close()
    {
        try
        {
            steps.Dispose();
        }
        catch (Exception e)
        {
            Log.Exception(e, Owner);
        }
    }

    /// <summary>The task that this routine waits for, so that a caller-driven frame can wait for it too.</summary>
    internal Task? PendingTask => !isDone && wait.kind == Wait.Kind.Task ? (Task)wait.what! : null;
}
