namespace Zomvara.Engine;

/// <summary>
/// Tweens one after another, beside each other or at set times. They are made inside the builder function of <see cref="Play"/>,
/// where they only take their place; their start values are read when their time comes.
/// </summary>
public sealed class Sequence : Tween
{
    /// <summary>However short its loops are, a frame walks no more of them than this.</summary>
    private const int MostLoopsAtOnce = 1000;

    private readonly List<(float At, float End, Tween Tween)> steps = [];
    private float lastStart;

    /// <summary>Counts its moves in time: a callback may send it elsewhere, and then the move that called it is over.</summary>
    private int moves;

    [ThreadStatic]
    internal static Sequence? Collecting;

    private Sequence(in TweenOptions options)
        : base(0, options with { ease = options.ease == Ease.Unset ? Ease.Linear : options.ease }) { }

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
        var end = start + tween.duration;
        // In the order of their times; what begins together keeps the order in which it was added.
        steps.Insert(steps.FindLastIndex(s => s.At <= start) + 1, (start, end, tween));
        // An endless one runs for as long as the sequence lasts.
        loopDuration = MathF.Max(loopDuration, float.IsInfinity(end) ? start + tween.loopDuration : end);
        return this;
    }

    public Sequence Interval(float seconds)
    {
        lastStart = loopDuration;
        loopDuration += MathF.Max(0, seconds);
        return this;
    }

    public Sequence Callback(Action action) => InsertCallback(loopDuration, action);

    public Sequence InsertCallback(float at, Action action) => Insert(at, new CallTween(action, 0, default));

    protected override void ReadStart() { }

    protected override void Apply(float share) { }

    protected override void WasEnded()
    {
        foreach (var (_, _, tween) in steps)
            tween.End();
    }

    protected override void Travel(double from, double to, bool callbacks)
    {
        var move = ++moves;
        var last = RoundAt(to, out var seconds);
        if (to < from || !callbacks)
        {
            StandAt(seconds, IsWayBack(last));
            return;
        }
        // Whole loops that were passed in one go are all walked, so that no callback is lost.
        var first = loopDuration > 0 ? RoundAt(from, out _) : 0;
        for (var round = Math.Max(first, last - MostLoopsAtOnce); round < last && move == moves; round++)
        {
            Walk(round, loopDuration);
            if (move == moves && !IsWayBack(round + 1))
                WalkBack(0);
        }
        if (move == moves)
            Walk(last, seconds);
    }

    /// <summary>Everything as it is at this time of a loop, wherever it was before. At the very start all is still to come.</summary>
    private void StandAt(double seconds, bool wayBack)
    {
        var at = wayBack ? loopDuration - seconds : seconds;
        WalkBack(at);
        if (at > 0 || isComplete && !wayBack)
            WalkOn(at, callbacks: false);
    }

    private void Walk(double round, double to)
    {
        if (IsWayBack(round))
            WalkBack(loopDuration - to);
        else
            WalkOn(to, callbacks: true);
    }

    private void WalkOn(double to, bool callbacks)
    {
        var move = moves;
        foreach (var (at, end, tween) in steps)
        {
            if (at > to)
                return;
            if (!tween.isComplete)
                tween.PlaceInSequence(to - at, to >= end, callbacks);
            if (move != moves)
                return;
        }
    }

    private void WalkBack(double to)
    {
        for (var i = steps.Count - 1; i >= 0; i--)
        {
            var (at, end, tween) = steps[i];
            if (at >= to)
                tween.ReturnToStart();
            else if (end > to && tween.elapsed > to - at)
                tween.PlaceInSequence(to - at, isOver: false, callbacks: false);
        }
    }
}
