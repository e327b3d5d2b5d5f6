namespace Zomvara.Engine;

public enum LoopKind
{
    /// <summary>From the start again.</summary>
    Restart,

    /// <summary>Back and forth.</summary>
    Yoyo,

    /// <summary>On from where the last one ended.</summary>
    Onward,
}

/// <summary>Everything that can be said of a tween, handed over in the starting call.</summary>
public struct TweenOptions
{
    public Ease ease;

    /// <summary>Swing of the Back family, legs of the Flash family; 0 is the usual one.</summary>
    public float overshoot;

    /// <summary>A curve or function in place of the named ease.</summary>
    public AnimationCurve? curve;
    public Func<float, float>? easing;

    public float delay;

    /// <summary>How often it runs: 0 and 1 are once, -1 is for ever.</summary>
    public int loops;
    public LoopKind loop;

    /// <summary>Runs on real time: the time scale does not touch it.</summary>
    public bool unscaled;

    /// <summary>Whole units only.</summary>
    public bool snap;

    /// <summary>For "kill all but these".</summary>
    public string? id;

    /// <summary>Whom it moves: it dies with it, and is found by it. The shortcuts set it.</summary>
    public object? target;

    public Action? onStart;

    public Action? onUpdate;

    public Action? onComplete;

    /// <summary>It is back at its start, by rewinding or by playing backwards.</summary>
    public Action? onRewind;

    /// <summary>Runs on every end, completion included.</summary>
    public Action? onKill;
}
