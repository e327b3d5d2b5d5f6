using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A change over time. The start value is read when it starts; killing leaves the value, completing jumps to the end.
/// A duration of 0 or less without a delay applies the end and runs the callbacks inside the starting call.
/// </summary>
public abstract class Tween
{
    private readonly Ease ease;
    private readonly float overshoot;
    private readonly Func<float, float>? easing;
    private readonly Action? onStart, onUpdate, onComplete, onRewind, onKill;
    private readonly LoopKind loop;
    private readonly int bornInFrame = Time.frameCount;
    private float delayLeft;
    private bool begun;
    private bool backwards;
    private bool runsOn;
    private readonly bool simple;

    public long serial { get; internal set; }
    public string? id { get; }
    public object? target { get; }
    public bool unscaled { get; }
    public float timeScale { get; set; } = 1;

    /// <summary>Seconds of one loop.</summary>
    public float loopDuration { get; protected set; }

    public int loops { get; }

    /// <summary>Seconds with all loops, without the delay; endless for -1 loops.</summary>
    public float duration => loops < 0 ? float.PositiveInfinity : loopDuration * loops;

    /// <summary>Seconds run so far, over all loops.</summary>
    public float elapsed { get; private set; }

    /// <summary>The value that it runs to, for those that move one.</summary>
    public virtual object? endValue => null;

    public bool isActive { get; private set; } = true;
    public bool isPaused { get; private set; }
    public bool isPlaying => isActive && !isPaused;
    public bool isComplete { get; private set; }

    internal Scene Home = Scenes.Current;

    protected Tween(float seconds, in TweenOptions o)
    {
        loopDuration = float.IsFinite(seconds) ? MathF.Max(seconds, 0) : 0;
        (ease, overshoot, loop, id, target, unscaled) = (o.ease, o.overshoot, o.loop, o.id, o.target, o.unscaled);
        easing = o.curve is { } c ? c.Evaluate : o.easing;
        (onStart, onUpdate, onComplete, onRewind, onKill) = (o.onStart, o.onUpdate, o.onComplete, o.onRewind, o.onKill);
        loops = o.loops == 0 ? 1 : o.loops;
        simple = loops == 1 && easing is null && onUpdate is null;
        delayLeft = delay = MathF.Max(o.delay, 0);
    }

    internal readonly float delay;

    /// <summary>The last one to move a value wins: puts a tween in the place of the one that moved it before.</summary>
    public static void Replace(ref Tween? running, Tween next)
    {
        running?.Kill();
        running = next;
    }

    public static Tween To(Func<float> get, Action<float> set, float end, float seconds, in TweenOptions options = default) =>
        new ValueTween<float, FloatMath>(get, set, end, seconds, options).Begin();

    public static Tween To(Func<Vector2> get, Action<Vector2> set, Vector2 end, float seconds, in TweenOptions options = default) =>
        new ValueTween<Vector2, Vector2Math>(get, set, end, seconds, options).Begin();

    public static Tween To(Func<Vector3> get, Action<Vector3> set, Vector3 end, float seconds, in TweenOptions options = default) =>
        new ValueTween<Vector3, Vector3Math>(get, set, end, seconds, options).Begin();

    public static Tween To(Func<Vector4> get, Action<Vector4> set, Vector4 end, float seconds, in TweenOptions options = default) =>
        new ValueTween<Vector4, Vector4Math>(get, set, end, seconds, options).Begin();

    public static Tween To(Func<Color> get, Action<Color> set, Color end, float seconds, in TweenOptions options = default) =>
        new ValueTween<Color, ColorMath>(get, set, end, seconds, options).Begin();

    /// <summary>Whole numbers, rounded on the way.</summary>
    public static Tween To(Func<int> get, Action<int> set, int end, float seconds, in TweenOptions options = default) =>
        new ValueTween<float, FloatMath>(() => get(), v => set((int)MathF.Round(v)), end, seconds, options).Begin();

    /// <summary>Hands the eased share of the way, 0 to 1, to the function in every frame.</summary>
    public static Tween Run(float seconds, Action<float> step, in TweenOptions options = default) =>
        new ValueTween<float, FloatMath>(() => 0, step, 1, seconds, options).Begin();

    /// <summary>Calls once after the delay; a delay of 0 calls at the next tween step.</summary>
    public static Tween Call(float delaySeconds, Action action, in TweenOptions options = default) =>
        new CallTween(action, options with { delay = delaySeconds }).Begin();

    /// <summary>Stops it. The value stays, or jumps to the end with its callbacks.</summary>
    public void Kill(bool complete = false)
    {
        if (!isActive) return;
        if (complete) Complete();
        End();
    }

    /// <summary>Jumps to the end (of this loop where it is endless) and stops.</summary>
    public void Complete(bool withCallbacks = true)
    {
        // Callbacks may ask for what is already under way.
        if (!isActive || isComplete) return;
        isComplete = true;
        delayLeft = 0;
        try
        {
            EnsureBegun();
            MoveTo(loops < 0 ? (MathF.Floor(elapsed / MathF.Max(loopDuration, 1e-6f)) + 1) * loopDuration : duration, withCallbacks);
            if (isActive && withCallbacks) Guard(onComplete);
        }
        finally
        {
            End();
        }
    }

    public void Pause() => (isPaused, runsOn) = (true, false);
    public void Play() => isPaused = false;
    public void PlayForwards() => (backwards, isPaused) = (false, false);
    public void PlayBackwards() => (backwards, isPaused, runsOn) = (true, false, false);
    public void Flip() => (backwards, runsOn) = (!backwards, false);

    /// <summary>Back to the start value, stopped there.</summary>
    public void Rewind()
    {
        if (!isActive || !begun) return;
        MoveTo(0, false);
        Pause();
        Guard(onRewind);
    }

    /// <summary>Jumps to a time (over all loops, without the delay) and goes on from there, or stands still.</summary>
    public void Goto(float seconds, bool andPlay = true)
    {
        if (!isActive) return;
        delayLeft = 0;
        EnsureBegun();
        if (seconds >= duration)
        {
            Complete();
            return;
        }
        MoveTo(MathF.Max(0, seconds), false);
        if (andPlay) Play();
        else Pause();
    }

    internal Tween Begin()
    {
        // Inside the builder of a sequence it only takes its place there.
        if (Sequence.Collecting is not null) return this;
        Tweens.Add(this);
        if (loopDuration <= 0 && delay <= 0 && this is not CallTween) Complete();
        return this;
    }

    /// <summary>
    /// One step of a tween that just runs on: one loop, nobody to tell, nothing special. Nearly all are of this kind, and there are many.
    /// False hands it back to the long way, which also ends it.
    /// </summary>
    internal virtual bool RunOn(float seconds) => false;

    /// <summary>The share of the way after so many more seconds; false when that is the end, or nothing for the short way.</summary>
    private protected bool NextShare(float seconds, out float share)
    {
        share = 0;
        if (!runsOn) return false;
        var next = elapsed + seconds * timeScale;
        if (next >= loopDuration) return false;
        elapsed = next;
        share = Eases.Evaluate(ease, next / loopDuration, overshoot);
        return true;
    }

    internal void Advance(float seconds)
    {
        if (isPaused) return;
        seconds *= timeScale;
        // It was started within this frame: its time counts from here.
        if (bornInFrame == Time.frameCount) seconds = 0;
        if (delayLeft > 0)
        {
            delayLeft -= seconds;
            if (delayLeft > 0) return;
            seconds = -delayLeft;
            delayLeft = 0;
        }
        if (!begun) EnsureBegun();
        var next = elapsed + (backwards ? -seconds : seconds);
        if (next <= 0 && backwards)
        {
            MoveTo(0, true);
            isPaused = true;
            Guard(onRewind);
            return;
        }
        if (loops >= 0 && next >= loopDuration * loops)
        {
            Complete();
            return;
        }
        MoveTo(next, true);
        runsOn = simple && !backwards;
    }

    /// <summary>For a sequence: stands at this time of its own, as if it had run.</summary>
    internal void PlaceInSequence(float seconds, bool callbacks)
    {
        if (!isActive) return;
        if (Tweens.IsGone(target))
        {
            End();
            return;
        }
        EnsureBegun(callbacks);
        var was = elapsed;
        MoveTo(Math.Clamp(seconds, 0, float.IsInfinity(duration) ? seconds : duration), callbacks);
        if (seconds < duration || was >= duration && duration > 0) return;
        isComplete = true;
        if (callbacks) Guard(onComplete);
    }

    /// <summary>For a sequence: stands as before its time came.</summary>
    internal void ReturnToStart()
    {
        if (!begun || !isActive || Tweens.IsGone(target)) return;
        if (loopDuration > 0) MoveTo(0, false);
        else Apply(Shape(0));
    }

    internal void End()
    {
        if (!isActive) return;
        isActive = runsOn = false;
        Tweens.HasEnded = true;
        WasEnded();
        Guard(onKill);
    }

    protected virtual void WasEnded() { }

    /// <summary>Reads the start value.</summary>
    protected abstract void ReadStart();

    /// <summary>Writes the value for this share of the way (not held between 0 and 1).</summary>
    protected abstract void Apply(float share);

    /// <summary>Moves from one time to another, both over all loops.</summary>
    protected virtual void Travel(float from, float to, bool callbacks)
    {
        if (loopDuration <= 0)
        {
            // All loops are over at once: only a last way back ends at the start.
            var isBack = loop == LoopKind.Yoyo && loops > 0 && loops % 2 == 0;
            Apply(Shape(isBack ? 0 : 1) + (loop == LoopKind.Onward ? Math.Max(loops, 1) - 1 : 0));
            return;
        }
        var share = to / loopDuration;
        if (loops == 1)
        {
            Apply(Shape(MathF.Min(share, 1)));
            return;
        }
        var round = MathF.Floor(share);
        // The very end belongs to the last loop, not to one after it.
        if (loops > 0 && round >= loops) round = loops - 1;
        share -= round;
        if (loop == LoopKind.Yoyo && round % 2 == 1) share = 1 - share;
        Apply(Shape(share) + (loop == LoopKind.Onward ? round : 0));
    }

    protected LoopKind Loop => loop;

    protected static void Guard(Action? callback)
    {
        if (callback is null) return;
        try
        {
            callback();
        }
        catch (Exception e)
        {
            Log.Exception(e, "Tween");
        }
    }

    private float Shape(float k) => easing is null ? Eases.Evaluate(ease, k, overshoot) : easing(k);

    private void MoveTo(float seconds, bool callbacks)
    {
        var from = elapsed;
        elapsed = seconds;
        Travel(from, seconds, callbacks);
        if (callbacks && onUpdate is not null) Guard(onUpdate);
    }

    private void EnsureBegun(bool callbacks = true)
    {
        if (begun) return;
        begun = true;
        ReadStart();
        if (callbacks) Guard(onStart);
    }
}
