using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A change of a value over time. The start value is read when the tween starts. Killing it leaves the value; completing it jumps to the
/// end. With a duration of 0 or less and no delay, the call that starts it sets the end value and runs the callbacks.
/// </summary>
public abstract class Tween
{
    private readonly Ease ease;
    private readonly float overshoot;
    private readonly Func<float, float>? easing;
    private readonly Action? onStart;
    private readonly Action? onUpdate;
    private readonly Action? onComplete;
    private readonly Action? onRewind;
    private readonly Action? onKill;
    private readonly LoopKind loop;
    private readonly int bornInFrame = Time.frameCount;
    private float delayLeft;

    /// <summary>The number of loops. For an endless tween it is infinite until the tween is completed.</summary>
    private double rounds;
    private bool begun;
    private bool backwards;

    /// <summary>True while <see cref="TryFastStep"/> can do the steps.</summary>
    private bool canStepFast;
    private readonly bool simple;

    public long serial { get; internal set; }
    public string? id { get; }
    public object? target { get; }
    public bool unscaled { get; }
    public float timeScale { get; set; } = 1;

    /// <summary>The length of one loop in seconds.</summary>
    public float loopDuration { get; protected set; }

    /// <summary>The length of all loops in seconds, without the delay. Infinite for -1 loops.</summary>
    public float duration => (float)(loopDuration * rounds);

    /// <summary>The elapsed seconds over all loops. A double, so that it stays exact for days.</summary>
    public double elapsed { get; private set; }

    /// <summary>The final value, or null for tweens without one.</summary>
    public virtual object? endValue => null;

    public bool isActive { get; private set; } = true;
    public bool isPaused { get; private set; }
    public bool isPlaying => isActive && !isPaused;
    public bool isComplete { get; private set; }

    internal Scene Home = Scenes.Current;

    protected Tween(float seconds, in TweenOptions o)
    {
        loopDuration = float.IsFinite(seconds) ? MathF.Max(seconds, 0) : 0;
        ease = o.ease;
        overshoot = o.overshoot;
        loop = o.loop;
        id = o.id;
        target = o.target;
        unscaled = o.unscaled;
        easing = o.curve is { } c ? c.Evaluate : o.easing;
        onStart = o.onStart;
        onUpdate = o.onUpdate;
        onComplete = o.onComplete;
        onRewind = o.onRewind;
        onKill = o.onKill;
        rounds = o.loops < 0 ? double.PositiveInfinity : Math.Max(o.loops, 1);
        simple = rounds == 1 && easing is null && onUpdate is null;
        delayLeft = delay = MathF.Max(o.delay, 0);
    }

    /// <summary>The seconds before the tween starts.</summary>
    public readonly float delay;

    /// <summary>Starts to use a new tween for a value, and kills the one that changed it before.</summary>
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

    /// <summary>Changes a whole number. Values in between are rounded.</summary>
    public static Tween To(Func<int> get, Action<int> set, int end, float seconds, in TweenOptions options = default) =>
        new ValueTween<float, FloatMath>(() => get(), v => set((int)MathF.Round(v)), end, seconds, options).Begin();

    /// <summary>Calls a function in every frame with the eased progress from 0 to 1.</summary>
    public static Tween Run(float seconds, Action<float> step, in TweenOptions options = default) =>
        Run(static () => { }, step, seconds, options);

    /// <summary>
    /// Like <see cref="Run(float, Action{float}, in TweenOptions)"/>, for changes of several values, which are read first. The function
    /// must apply <see cref="TweenOptions.snap"/> itself.
    /// </summary>
    internal static Tween Run(Action readStart, Action<float> step, float seconds, in TweenOptions options) =>
        new ValueTween<float, FloatMath>(
            () =>
            {
                readStart();
                return 0;
            },
            step,
            1,
            seconds,
            options with
            {
                snap = false,
            }
        ).Begin();

    /// <summary>Calls a function once after the delay. With a delay of 0, that is at the next step of the tweens.</summary>
    public static Tween Call(float delaySeconds, Action action, in TweenOptions options = default) =>
        new CallTween(action, delaySeconds, options).Begin();

    /// <summary>Stops the tween. The value stays, or jumps to the end with all callbacks.</summary>
    public void Kill(bool complete = false)
    {
        if (!isActive)
            return;
        if (complete)
            Complete();
        End();
    }

    /// <summary>Jumps to the end and stops. An endless tween jumps to the end of its current loop.</summary>
    public void Complete(bool withCallbacks = true)
    {
        // A callback may call this while the tween is being completed.
        if (!isActive || isComplete)
            return;
        isComplete = true;
        delayLeft = 0;
        try
        {
            EnsureBegun();
            if (double.IsInfinity(rounds))
                rounds = Math.Floor(elapsed / loopDuration) + 1;
            MoveTo(rounds * loopDuration, withCallbacks);
            if (isActive && withCallbacks)
                Guard(onComplete);
            End();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    public void Pause()
    {
        isPaused = true;
        canStepFast = false;
    }

    public void Play() => isPaused = false;

    public void PlayForwards()
    {
        backwards = false;
        isPaused = false;
    }

    public void PlayBackwards()
    {
        backwards = true;
        isPaused = false;
        canStepFast = false;
    }

    public void Flip()
    {
        backwards = !backwards;
        canStepFast = false;
    }

    /// <summary>Returns to the start value and pauses.</summary>
    public void Rewind()
    {
        if (!isActive || !begun)
            return;
        MoveTo(0, callbacks: false);
        Pause();
        Guard(onRewind);
    }

    /// <summary>Jumps to a time (over all loops, without the delay), and plays on from there or pauses.</summary>
    public void Goto(double seconds, bool andPlay = true) => Jump(seconds, andPlay, callbacks: false);

    /// <summary>
    /// Plays on as if so many seconds had passed, the delay included. What a sequence calls on the way there is called.
    /// </summary>
    public void CatchUp(double seconds)
    {
        if (seconds < delay)
            delayLeft = (float)(delay - seconds);
        else
            Jump(seconds - delay, andPlay: true, callbacks: true);
    }

    internal Tween Begin()
    {
        // Endless loops without a length are played once.
        if (loopDuration <= 0 && double.IsInfinity(rounds))
            rounds = 1;
        // Inside the builder of a sequence, the sequence starts the tween later.
        if (Sequence.Collecting is not null)
            return this;
        Tweens.Add(this);
        if (loopDuration <= 0 && delay <= 0 && this is not CallTween)
            Complete();
        return this;
    }

    /// <summary>
    /// A fast step for the many tweens with one loop and no callback for each step. It returns false if the tween needs <see
    /// cref="Advance"/>, for example at its end.
    /// </summary>
    internal virtual bool TryFastStep(float seconds) => false;

    /// <summary>The progress after some more seconds. False at the end, or if the tween can't use the fast step.</summary>
    private protected bool NextShare(float seconds, out float share)
    {
        share = 0;
        if (!canStepFast)
            return false;
        var next = elapsed + seconds * timeScale;
        if (next >= loopDuration)
            return false;
        elapsed = next;
        share = Eases.Evaluate(ease, (float)next / loopDuration, overshoot);
        return true;
    }

    internal void Advance(float seconds)
    {
        if (isPaused)
            return;
        seconds *= timeScale;
        // The time of a tween that was started in this frame begins now.
        if (bornInFrame == Time.frameCount)
            seconds = 0;
        if (delayLeft > 0)
        {
            delayLeft -= seconds;
            if (delayLeft > 0)
                return;
            seconds = -delayLeft;
            delayLeft = 0;
        }
        EnsureBegun();
        if (!isPlaying)
            return;
        var next = elapsed + (backwards ? -seconds : seconds);
        if (next <= 0 && backwards)
        {
            MoveTo(0, callbacks: true);
            isPaused = true;
            Guard(onRewind);
            return;
        }
        if (next >= loopDuration * rounds)
        {
            Complete();
            return;
        }
        MoveTo(next, callbacks: true);
        canStepFast = simple && !backwards && !isPaused;
    }

    /// <summary>For sequences: sets the tween to a time of its own or to its end, as if it had run.</summary>
    internal void PlaceInSequence(double seconds, bool isOver, bool callbacks)
    {
        if (!isActive)
            return;
        if (Tweens.IsGone(target))
        {
            End();
            return;
        }
        try
        {
            EnsureBegun(callbacks);
            isComplete = isOver;
            MoveTo(isOver ? loopDuration * rounds : seconds, callbacks);
            if (isOver && callbacks && isActive)
                Guard(onComplete);
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    /// <summary>For sequences: sets the tween back to its state before its start.</summary>
    internal void ReturnToStart()
    {
        if (elapsed == 0 && !isComplete || !isActive || Tweens.IsGone(target))
            return;
        isComplete = false;
        MoveTo(0, callbacks: false);
    }

    /// <summary>Logs an exception of the getter or the setter, and ends the tween.</summary>
    internal void Fail(Exception e)
    {
        Log.Exception(e, Owner);
        End();
    }

    internal void End()
    {
        if (!isActive)
            return;
        isActive = canStepFast = false;
        Tweens.HasEnded = true;
        WasEnded();
        Guard(onKill);
    }

    protected virtual void WasEnded() { }

    /// <summary>Reads the start value.</summary>
    protected abstract void ReadStart();

    /// <summary>Sets the value for a progress, which can lie outside of 0 to 1.</summary>
    protected abstract void Apply(float share);

    /// <summary>Moves from one time to another, both over all loops.</summary>
    protected virtual void Travel(double from, double to, bool callbacks)
    {
        var round = RoundAt(to, out var seconds);
        var share = isComplete ? 1 : 0f;
        if (loopDuration > 0)
            share = (float)(seconds / loopDuration);
        Apply(Shape(IsWayBack(round) ? 1 - share : share) + (loop == LoopKind.Onward ? (float)round : 0));
    }

    /// <summary>The index of the loop at a time, and the seconds since its start. The end of the tween belongs to the last loop.</summary>
    protected double RoundAt(double time, out double seconds)
    {
        seconds = 0;
        // Loops without a length end all at once.
        if (loopDuration <= 0)
            return isComplete ? rounds - 1 : 0;
        var round = Math.Min(Math.Floor(time / loopDuration), rounds - 1);
        seconds = time - round * loopDuration;
        return round;
    }

    protected bool IsWayBack(double round) => loop == LoopKind.Yoyo && round % 2 == 1;

    protected void Guard(Action? callback)
    {
        if (callback is null)
            return;
        try
        {
            callback();
        }
        catch (Exception e)
        {
            Log.Exception(e, Owner);
        }
    }

    private object Owner => target ?? "Tween";

    private float Shape(float k) => easing is null ? Eases.Evaluate(ease, k, overshoot) : easing(k);

    private void Jump(double seconds, bool andPlay, bool callbacks)
    {
        if (!isActive)
            return;
        delayLeft = 0;
        EnsureBegun();
        if (seconds >= duration)
        {
            Complete();
            return;
        }
        MoveTo(Math.Max(0, seconds), callbacks);
        if (andPlay)
            Play();
        else
            Pause();
    }

    private void MoveTo(double seconds, bool callbacks)
    {
        // If the first callback killed the tween, the value must stay.
        if (!isActive)
            return;
        var from = elapsed;
        elapsed = seconds;
        Travel(from, seconds, callbacks);
        if (callbacks && isActive)
            Guard(onUpdate);
    }

    private void EnsureBegun(bool callbacks = true)
    {
        if (begun)
            return;
        begun = true;
        ReadStart();
        if (callbacks)
            Guard(onStart);
    }
}
