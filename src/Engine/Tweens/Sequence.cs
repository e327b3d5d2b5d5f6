namespace Zomvara.Engine;

/// <summary>
/// Plays tweens one after another, together or at given times. They are made inside the builder function of <see cref="Play"/>, where they
/// don't start yet. Each one reads its start value when its time comes.
/// </summary>
public sealed class Sequence : Tween
{
    /// <summary>The maximum number of loops that are played within one frame.</summary>
    private const int MaxLoopsInAFrame = 1000;

    private readonly List<(float At, float End, Tween Tween)> steps = [];
    private float lastStart;

    /// <summary>Counts the moves in time. If a callback moves the sequence to another time, the current move ends.</summary>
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

    /// <summary>Adds a tween after all others.</summary>
    public Sequence Append(Tween tween) => Insert(loopDuration, tween);

    /// <summary>Adds a tween that starts together with the one added last.</summary>
    public Sequence Join(Tween tween) => Insert(lastStart, tween);

    public Sequence Insert(float at, Tween tween)
    {
        lastStart = at;
        var start = at + tween.delay;
        var end = start + tween.duration;
        // Sorted by time. Tweens that begin together keep the order in which they were added.
        steps.Insert(steps.FindLastIndex(s => s.At <= start) + 1, (start, end, tween));
        // A tween with endless loops runs as long as the sequence.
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
            SetTo(seconds, IsWayBack(last));
            return;
        }
        // If whole loops were passed at once, all of them are played, so that no callback is lost.
        var first = loopDuration > 0 ? RoundAt(from, out _) : 0;
        for (var round = Math.Max(first, last - MaxLoopsInAFrame); round < last && move == moves; round++)
        {
            PlayLoop(round, loopDuration);
            if (move == moves && !IsWayBack(round + 1))
                RewindTo(0);
        }
        if (move == moves)
            PlayLoop(last, seconds);
    }

    /// <summary>Sets all tweens to the state at a time of a loop, whatever their state was.</summary>
    private void SetTo(double seconds, bool wayBack)
    {
        var at = wayBack ? loopDuration - seconds : seconds;
        RewindTo(at);
        if (at > 0 || isComplete && !wayBack)
            PlayTo(at, callbacks: false);
    }

    private void PlayLoop(double round, double to)
    {
        if (IsWayBack(round))
            RewindTo(loopDuration - to);
        else
            PlayTo(to, callbacks: true);
    }

    private void PlayTo(double to, bool callbacks)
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

    private void RewindTo(double to)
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
