/*
 * Plays sequences of tweens in a headless game, frame by frame, and checks the values and the
 * number of callbacks. MoveA and MoveB move the fields a and b to 1. Both begin at 0 in each case,
 * because xUnit creates a new instance for it. The steps are linear, so a value is simply the
 * share of the step's time that has passed.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class SequenceTests
{
    private float a;
    private float b;

    private static TweenOptions Even => new() { ease = Ease.Linear };

    private Tween MoveA(float seconds, TweenOptions o) => Tween.To(() => a, v => a = v, 1, seconds, o);

    private Tween MoveB(float seconds, TweenOptions o) => Tween.To(() => b, v => b = v, 1, seconds, o);

    [Fact]
    public void What_stands_at_the_start_is_called_once_even_if_time_stands_still()
    {
        using var game = Headless.Empty();
        var calls = 0;
        // Five frames pass without any game time, so the callback must come from the start itself
        // and not from progress. The later frames must not repeat it.
        Time.timeScale = 0;
        Sequence.Play(s => s.Callback(() => calls++).Append(MoveA(.2f, Even)));
        game.Frames(5);
        Time.timeScale = 1;
        game.Frames(30);
        Assert.Equal((1, 1f), (calls, a));
    }

    [Fact]
    public void Every_loop_begins_as_the_first_one_did()
    {
        using var game = Headless.Empty();
        var (completed, killed) = (0, 0);
        Tween step = null!;
        // The first step is shorter than a frame and one loop lasts .3 seconds. After 7 frames, at
        // .35, the second loop has passed the first step again and b is .03 / .28, about .1. The
        // step completes once per loop but is killed only once, at the very end.
        var sequence = Sequence.Play(
            s =>
                s.Append(step = MoveA(.02f, Even with { onComplete = () => completed++, onKill = () => killed++ }))
                    .Append(MoveB(.28f, Even)),
            new() { loops = 3 }
        );
        game.Frames(7, .05);
        Assert.Equal(.1f, b, 1);
        game.Frames(20, .05);
        Assert.Equal((3, 1), (completed, killed));
        Assert.False(sequence.isActive || step.isActive);
    }

    [Theory]
    [InlineData(LoopKind.Restart, 1, .6f)]
    [InlineData(LoopKind.Yoyo, 1, .6f)]
    public void Played_backwards_it_finds_its_way_through_the_loop_before(LoopKind loop, float atA, float atB)
    {
        using var game = Headless.Empty();
        var sequence = Sequence.Play(s => s.Append(MoveA(.5f, Even)).Append(MoveB(.5f, Even)), new() { loops = -1, loop = loop });
        // From 1.1 seconds it runs back to .8, inside the first loop, which runs forwards for both
        // kinds: a is done and b is .3 / .5.
        game.Frames(11, .1);
        sequence.PlayBackwards();
        game.Frames(3, .1);
        Assert.Equal(atA, a, 2);
        Assert.Equal(atB, b, 2);
        sequence.Goto(1.25f);
        // 1.25 is .25 into the second loop. Restart has a halfway there; Yoyo runs that loop
        // backwards and so stands at .75, with b halfway.
        Assert.Equal(loop == LoopKind.Yoyo ? (1, .5f) : (.5f, 0), (a, b));
    }

    [Fact]
    public void What_begins_together_keeps_its_order()
    {
        using var game = Headless.Empty();
        var told = new List<int>();
        Sequence.Play(s =>
        {
            foreach (var i in Enumerable.Range(0, 40))
                s.InsertCallback(i % 2 * .1f, () => told.Add(i));
        });
        game.Frames(3, .1);
        // Even numbers stand at 0 and odd ones at .1. OrderBy is stable, so within each group the
        // order of insertion is expected.
        Assert.Equal(Enumerable.Range(0, 40).OrderBy(i => i % 2), told);
    }

    [Fact]
    public void Callbacks_may_send_their_sequence_back_or_complete_it()
    {
        using var game = Headless.Empty();
        var (calls, later, ends) = (0, 0, 0);
        // The callback captures this variable, which is set only when Play returns, so it relies
        // on being called in a later frame.
        Sequence sequence = null!;
        sequence = Sequence.Play(
            s =>
                s.Append(MoveA(.1f, Even))
                    .Callback(() =>
                    {
                        if (++calls < 3)
                            sequence.Goto(0);
                        else
                            sequence.Complete();
                    })
                    .Callback(() => later++)
                    .Append(MoveB(5, Even)),
            new() { onComplete = () => ends++ }
        );
        game.Frames(2, .05);
        // The jump back happens before the second callback is reached, so later is still 0 and a
        // is at its start again.
        Assert.Equal((1, 0, 0f), (calls, later, a));
        game.Frames(4, .05);
        // The third call completes the sequence, which still runs the callback behind it and
        // brings b to its end without waiting 5 seconds.
        Assert.Equal((3, 1, 1), (calls, later, ends));
        Assert.Equal((1f, 1f), (a, b));
    }

    [Fact]
    public void A_broken_step_ends_alone_and_loops_of_no_length_hold_up_no_frame()
    {
        using var game = Headless.Empty();
        var calls = 0;
        Sequence.Play(s =>
            s.Append(Tween.To(() => 0f, _ => throw new InvalidOperationException("bad setter"), 1, .1f)).Append(MoveA(.1f, Even))
        );
        // A frame of .1 seconds would hold 100 million of these loops, so the upper bound below
        // shows that their number per frame is limited.
        Sequence.Play(s => s.Interval(1e-9f).Callback(() => calls++), new() { loops = -1 });
        game.Frames(3, .1);
        Assert.Equal(1, a);
        Assert.InRange(calls, 1, 10_000);
    }

    [Fact]
    public void Who_jumps_into_a_later_step_starts_it_where_the_earlier_ones_end()
    {
        using var game = Headless.Empty();
        var sequence = Sequence.Play(s =>
            s.Append(Sequence.Play(inner => inner.Append(MoveA(0, Even))))
                .Append(MoveB(.1f, Even))
                .Append(Sequence.Play(inner => inner.Append(Tween.To(() => a, v => a = v, 3, .2f, Even))))
        );
        // The last step lasts from .1 to .3, so .2 is its middle. It must start from the 1 that
        // the step of no length leaves: halfway from 1 to 3 is 2, while a start at 0 would give
        // 1.5.
        sequence.Goto(.2f, andPlay: false);
        Assert.Equal((2f, 1f), (MathF.Round(a, 3), b));
        sequence.Goto(.05f, andPlay: false);
        Assert.Equal((1f, .5f), (a, b));
    }
}
