namespace Zomvara.Engine;

/// <summary>What a routine yields to tell how long it waits.</summary>
public readonly struct Wait
{
    internal enum Kind : byte
    {
        Frame,
        FrameEnd,
        Seconds,
        RealSeconds,
        Until,
        Routine,
        Tween,
        Task,
        Scene,
    }

    internal readonly Kind kind;
    internal readonly double seconds;
    internal readonly object? what;

    private Wait(Kind kind, double seconds = 0, object? what = null)
    {
        this.kind = kind;
        this.seconds = seconds;
        this.what = what;
    }

    /// <summary>Until the next frame.</summary>
    public static Wait Frame => new(Kind.Frame);

    /// <summary>Until this frame was drawn.</summary>
    public static Wait FrameEnd => new(Kind.FrameEnd);

    /// <summary>For some game seconds, which stop in a pause.</summary>
    public static Wait Seconds(double seconds) => new(Kind.Seconds, seconds);

    public static Wait RealSeconds(double seconds) => new(Kind.RealSeconds, seconds);

    /// <summary>Until the condition is true. It is checked once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, 0, condition);

    /// <summary>Until the other routine has ended. If it failed, <see cref="Zomvara.Engine.Routine.error"/> is set.</summary>
    public static Wait For(Routine routine) => new(Kind.Routine, 0, routine);

    /// <summary>Until the tween has ended or was killed.</summary>
    public static Wait For(Tween tween) => new(Kind.Tween, 0, tween);

    /// <summary>Until the task has ended. The caller checks the task for its result or exception.</summary>
    public static Wait For(Task task) => new(Kind.Task, 0, task);

    public static Wait For(SceneLoad load) => new(Kind.Scene, 0, load);
}
