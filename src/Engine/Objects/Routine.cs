namespace Zomvara.Engine;

/// <summary>A running routine: a method that waits between its steps.</summary>
public sealed class Routine
{
    private readonly IEnumerator<Wait> steps;
    private Wait wait;
    private double until;
    private int steppedInFrame = -1;
    private bool running;

    internal readonly Component Owner;

    internal Routine(Component owner, IEnumerator<Wait> steps)
    {
        Owner = owner;
        this.steps = steps;
    }

    public bool isDone { get; private set; }

    /// <summary>What ended it before its time, if anything did.</summary>
    public Exception? error { get; private set; }

    internal bool WaitsForFrameEnd => wait.kind == Wait.Kind.FrameEnd;

    /// <summary>Ends it where it waits; its "finally" blocks run.</summary>
    public void Stop()
    {
        if (isDone)
            return;
        isDone = true;
        Owner.RoutineCount--;
        // A routine that stops itself is still inside its step: it is disposed when that returns.
        if (!running)
            Close();
    }

    /// <summary>The first step, or the next one where the wait is over.</summary>
    internal void Step()
    {
        if (isDone)
            return;
        running = true;
        Scenes.Current = Owner.gameObject.scene;
        try
        {
            // The condition that it waits for may have stopped it.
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
            until = Time.time + next.seconds;
        else if (next.kind == Wait.Kind.RealSeconds)
            until = Time.realtimeSinceStartup + next.seconds;
    }

    private bool IsReady() =>
        wait.kind switch
        {
            Wait.Kind.FrameEnd => true,
            // Who waits goes on in the next frame at the earliest, also when a frame step has started it in this one.
            _ when steppedInFrame == Time.frameCount => false,
            // Asked this way round, a time that is no number is over at once.
            Wait.Kind.Seconds => !(Time.time < until),
            Wait.Kind.RealSeconds => !(Time.realtimeSinceStartup < until),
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

    /// <summary>The task that this routine waits for, so that a caller-driven frame can wait for it too.</summary>
    internal Task? PendingTask => !isDone && wait.kind == Wait.Kind.Task ? (Task)wait.what! : null;
}
