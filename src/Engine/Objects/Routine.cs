namespace Zomvara.Engine;

/// <summary>A running routine: a method that waits between its steps.</summary>
public sealed class Routine
{
    private readonly IEnumerator<Wait> steps;
    private Wait wait;
    private double endTime;
    private int steppedInFrame = -1;
    private bool running;

    internal readonly Component Owner;

    internal Routine(Component owner, IEnumerator<Wait> steps)
    {
        Owner = owner;
        this.steps = steps;
    }

    public bool isDone { get; private set; }

    /// <summary>The exception that ended the routine, or null.</summary>
    public Exception? error { get; private set; }

    internal bool WaitsForFrameEnd => wait.kind == Wait.Kind.FrameEnd;

    /// <summary>Ends the routine at its current wait. Its "finally" blocks run.</summary>
    public void Stop()
    {
        if (isDone)
            return;
        isDone = true;
        Owner.RoutineCount--;
        // A routine that stops itself is still running its step, and is disposed after it.
        if (!running)
            Close();
    }

    /// <summary>Runs the next step if the wait is over.</summary>
    internal void Step()
    {
        if (isDone)
            return;
        running = true;
        Scenes.Current = Owner.gameObject.scene;
        try
        {
            // The condition that is waited for may have stopped this routine.
            if (IsReady() && !isDone)
            {
                if (steps.MoveNext())
                    Note(steps.Current);
                else
                    Stop();
            }
        }
        catch (Exception e)
        {
            error = e;
            Log.Exception(e, Owner);
            Stop();
        }
        running = false;
        if (isDone)
            Close();
    }

    private void Note(Wait next)
    {
        wait = next;
        steppedInFrame = Time.frameCount;
        if (next.kind == Wait.Kind.Seconds)
            endTime = Time.time + next.seconds;
        else if (next.kind == Wait.Kind.RealSeconds)
            endTime = Time.realtimeSinceStartup + next.seconds;
    }

    private bool IsReady() =>
        wait.kind switch
        {
            Wait.Kind.FrameEnd => true,
            // A wait ends in the next frame at the earliest, even if the routine was started in this frame.
            _ when steppedInFrame == Time.frameCount => false,
            // With this comparison, a time that is not a number is over at once.
            Wait.Kind.Seconds => !(Time.time < endTime),
            Wait.Kind.RealSeconds => !(Time.realtimeSinceStartup < endTime),
            Wait.Kind.Routine => ((Routine)wait.what!).isDone,
            Wait.Kind.Tween => !((Tween)wait.what!).isActive,
            Wait.Kind.Task => ((Task)wait.what!).IsCompleted,
            Wait.Kind.Scene => ((SceneLoad)wait.what!).isDone,
            Wait.Kind.Until => ((Func<bool>)wait.what!)(),
            _ => true,
        };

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

    /// <summary>The task that this routine waits for, or null. Headless games finish it before the next frame.</summary>
    internal Task? PendingTask => !isDone && wait.kind == Wait.Kind.Task ? (Task)wait.what! : null;
}
