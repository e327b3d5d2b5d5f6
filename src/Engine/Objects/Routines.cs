namespace Zomvara.Engine;

/// <summary>Resumes the routines: those that wait for the frame's end after drawing, all others after the frame steps.</summary>
internal static class Routines
{
    private static readonly List<Routine> all = [];

    public static int Count => all.Count;

    public static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps);
        owner.RoutineCount++;
        if (!owner.Exists() || !owner.gameObject.activeInHierarchy)
        {
            Log.Error($"A routine cannot start on \"{owner.name}\", which is not active");
            routine.Stop();
            return routine;
        }
        // Listed before its first step, which may already end its owner.
        all.Add(routine);
        var before = Scenes.Current;
        routine.Step();
        Scenes.Current = before;
        return routine;
    }

    public static void StopAll(Component owner)
    {
        if (owner.RoutineCount == 0)
            return;
        for (var i = 0; i < all.Count; i++)
            if (all[i].Owner == owner)
                all[i].Stop();
    }

    public static void Run(bool frameEnd)
    {
        // What starts during the pass has already run its first step in this frame.
        var count = all.Count;
        for (var i = 0; i < count; i++)
            if (all[i].WaitsForFrameEnd == frameEnd)
                all[i].Step();
        all.RemoveAll(static r => r.isDone);
    }

    /// <summary>A frame that the caller drives begins when the tasks that routines wait for are done.</summary>
    public static void FinishTasks()
    {
        for (var i = 0; i < all.Count; i++)
            if (all[i].PendingTask is { IsCompleted: false } task)
                try
                {
                    task.Wait(TimeSpan.FromSeconds(60));
                }
                catch (AggregateException)
                { /* whoever started it looks at the task */
                }
    }

    public static void Reset()
    {
        foreach (var r in all.ToArray())
            r.Stop();
        all.Clear();
    }
}
