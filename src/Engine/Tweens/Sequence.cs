namespace Zomvara.Engine;

/// <summary>
/// Tweens one after another, beside each other or at set times. They are made inside the builder function of <see cref="Play"/>,
/// where they only take their place; their start values are read when their time comes.
/// </summary>
public sealed class Sequence : Tween
{
    private readonly List<(float At, float End, Tween Tween)> steps = [];
    private float lastStart;

    [ThreadStatic] internal static Sequence? Collecting;

    private Sequence(in TweenOptions options) : base(0, options with { ease = options.ease == Ease.Unset ? Ease.Linear : options.ease }) { }

    public static Sequence Play(Action<Sequence> build, in TweenOptions options = default)
    {
        var sequence = new Sequence(options);
        var outer = Collecting;
        Collecting = sequence;
        try
        {
            build(sequence);
        }
        finally
        {
            Collecting = outer;
        }
        sequence.steps.Sort(static (a, b) => a.At.CompareTo(b.At));
        sequence.Begin();
        return sequence;
    }

    /// <summary>After everything so far.</summary>
    public Sequence Append(Tween tween) => Insert(loopDuration, tween);

    /// <summary>Together with the one added last.</summary>
    public Sequence Join(Tween tween) => Insert(lastStart, tween);

    public Sequence Insert(float at, Tween tween)
    {
        lastStart = at;
        var start = at + tween.delay;
        var end = start + (float.IsInfinity(tween.duration) ? tween.loopDuration : tween.duration);
        steps.Add((start, end, tween));
        loopDuration = MathF.Max(loopDuration, end);
        return this;
    }

    public Sequence Interval(float seconds)
    {
        lastStart = loopDuration;
        loopDuration += MathF.Max(0, seconds);
        return this;
    }

    public Sequence Callback(Action action) => InsertCallback(loopDuration, action);

    public Sequence InsertCallback(float at, Action action) => Insert(at, new CallTween(action, default));

    protected override void ReadStart() { }
    protected override void Apply(float share) { }

    protected override void Travel(float from, float to, bool callbacks)
    {
        if (loopDuration <= 0)
        {
            Walk(-1, 0, callbacks);
            return;
        }
        if (to < from)
        {
            WalkBack(Within(to, out _));
            return;
        }
        // Whole loops that were passed in one go are all walked, so that no callback is lost.
        var at = Within(from, out var round);
        Within(to, out var lastRound);
        if (from == 0) at = -1;
        for (; round < lastRound; round++)
        {
            Turn(at, loopDuration, round, callbacks);
            at = -1;
        }
        Turn(at, Within(to, out _), round, callbacks);
    }

    private void Turn(float from, float to, int round, bool callbacks)
    {
        if (Loop == LoopKind.Yoyo && round % 2 == 1) WalkBack(loopDuration - to);
        else Walk(from, to, callbacks);
    }

    private void Walk(float from, float to, bool callbacks)
    {
        foreach (var (at, end, tween) in steps)
        {
            if (at > to) break;
            // Each end is reached once: what ended before this walk began is left alone.
            if (end <= from && from >= 0) continue;
            if (tween is CallTween)
            {
                if (callbacks && at > from) tween.PlaceInSequence(0, true);
            }
            else tween.PlaceInSequence(to - at, callbacks);
        }
    }

    private void WalkBack(float to)
    {
        for (var i = steps.Count - 1; i >= 0; i--)
            if (steps[i] is var (at, end, tween) && end > to && tween is not CallTween) tween.PlaceInSequence(MathF.Max(0, to - at), false);
    }

    private float Within(float seconds, out int round)
    {
        round = (int)MathF.Floor(seconds / loopDuration);
        if (loops > 0 && round >= loops) round = loops - 1;
        return seconds - round * loopDuration;
    }
}
