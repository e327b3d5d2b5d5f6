namespace Zomvara.Engine;

/// <summary>Continues the routines: those that wait for the frame's end after drawing, and all others after the frame's steps.</summary>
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
        // The routine is listed before its first step, because that step may already destroy its owner.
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
        // Routines that start during the loop have already run their first step in this frame.
        var count = all.Count;
        for (var i = 0; i < count; i++)
            if (all[i].WaitsForFrameEnd == frameEnd)
                all[i].Step();
        all.RemoveAll(static r => r.isDone);
    }

    /// <summary>Waits for the tasks of all routines. Headless games call this before a frame.</summary>
    public static void FinishTasks()
    {
        for (var i = 0; i < all.Count; i++)
            if (all[i].PendingTask is { IsCompleted: false } task)
                try
                {
                    task.Wait(TimeSpan.FromSeconds(60));
                }
                catch (AggregateException)
                { /* the code that started the task handles its exception */
                }
    }

    public static void Reset()
    {
        foreach (var r in all.ToArray())
            r.Stop();
        all.Clear();
    }
}
