namespace Zomvara.Engine;

/// <summary>
/// Tweens one after another, beside each other or at set times. They are made inside the builder function of <see cref="Play"/>,
/// where they only take their place; their start values are read when their time comes.
/// </summary>
public sealed class Sequence : Tween
{
    private readonly List<(float At, float End, Tween Tween)> steps = [];
    private float lastStart;

    /// <summary>How far this loop has been walked; below 0 what stands at its very start is still to come.</summary>
    private float walked = -1;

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

    protected override void WasEnded()
    {
        foreach (var (_, _, tween) in steps) tween.End();
    }

    protected override void Travel(float from, float to, bool callbacks)
    {
        if (loopDuration <= 0)
        {
            Walk(-1, 0, callbacks);
            return;
        }
        var place = Within(to, out var lastRound);
        if (to < from || !callbacks)
        {
            StandAt(IsWayBack(lastRound) ? loopDuration - place : place);
            walked = to <= 0 ? -1 : place;
            return;
        }
        // Whole loops that were passed in one go are all walked, so that no callback is lost.
        Within(from, out var round);
        for (; round < lastRound; round++)
        {
            Turn(loopDuration, round);
            walked = -1;
        }
        Turn(place, round);
        walked = place;
    }

    private bool IsWayBack(int round) => Loop == LoopKind.Yoyo && round % 2 == 1;

    private void Turn(float to, int round)
    {
        if (IsWayBack(round))
        {
            WalkBack(loopDuration - to);
            return;
        }
        if (walked < 0 && round > 0) WalkBack(0);
        Walk(walked, to, true);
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
        {
            var (at, end, tween) = steps[i];
            if (tween is CallTween || end <= to && at < to) continue;
            if (at >= to) tween.ReturnToStart();
            else tween.PlaceInSequence(to - at, false);
        }
    }

    /// <summary>Everything as it is at this time of a loop, wherever it was before.</summary>
    private void StandAt(float at)
    {
        WalkBack(at);
        Walk(-1, at, false);
    }

    private float Within(float seconds, out int round)
    {
        round = (int)MathF.Floor(seconds / loopDuration);
        if (loops > 0 && round >= loops) round = loops - 1;
        return seconds - round * loopDuration;
    }
}
