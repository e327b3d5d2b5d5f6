namespace Zomvara.Engine;

public enum LoopKind
{
    /// <summary>Each loop begins at the start value.</summary>
    Restart,

    /// <summary>Every second loop runs backwards.</summary>
    Yoyo,

    /// <summary>Each loop begins where the last one ended.</summary>
    Onward,
}

/// <summary>All settings of a tween. They are passed in the call that starts it.</summary>
public struct TweenOptions
{
    public Ease ease;

    /// <summary>How far a "Back" ease swings out, or the number of flashes of a "Flash" ease. 0 takes the default.</summary>
    public float overshoot;

    /// <summary>A curve or function in place of the named ease.</summary>
    public AnimationCurve? curve;
    public Func<float, float>? easing;

    public float delay;

    /// <summary>The number of loops: 0 and 1 play it once, -1 endlessly.</summary>
    public int loops;
    public LoopKind loop;

    /// <summary>When true, the tween uses real time and ignores the time scale.</summary>
    public bool unscaled;

    /// <summary>When true, the values are rounded to whole units.</summary>
    public bool snap;

    /// <summary>The id by which <see cref="Tweens.KillAllExcept"/> can spare the tween.</summary>
    public string? id;

    /// <summary>
    /// The object that the tween changes. The tween ends when it is destroyed, and can be found by it. Methods such as TweenColor set it.
    /// </summary>
    public object? target;
    public Action? onStart;
    public Action? onUpdate;
    public Action? onComplete;

    /// <summary>Called when the tween is back at its start, by rewinding or by playing backwards.</summary>
    public Action? onRewind;

    /// <summary>Called at every end of the tween, completion included.</summary>
    public Action? onKill;
}
