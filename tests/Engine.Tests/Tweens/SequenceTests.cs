using Xunit;

namespace Zomvara.Engine.Tests;

public class SequenceTests
{
    private float a, b;

    private static TweenOptions Even => new() { ease = Ease.Linear };

    private Tween MoveA(float seconds, TweenOptions o) => Tween.To(() => a, v => a = v, 1, seconds, o);
    private Tween MoveB(float seconds, TweenOptions o) => Tween.To(() => b, v => b = v, 1, seconds, o);

    [Fact]
    public void What_stands_at_the_start_is_called_once_even_if_time_stands_still()
    {
        using var game = Headless.Empty();
        var calls = 0;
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
        var sequence = Sequence.Play(s => s
            .Append(step = MoveA(.02f, Even with { onComplete = () => completed++, onKill = () => killed++ }))
            .Append(MoveB(.28f, Even)), new() { loops = 3 });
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
        game.Frames(11, .1);
        sequence.PlayBackwards();
        game.Frames(3, .1);
        Assert.Equal(atA, a, 2);
        Assert.Equal(atB, b, 2);
        sequence.Goto(1.25f);
        Assert.Equal(loop == LoopKind.Yoyo ? (1, .5f) : (.5f, 0), (a, b));
    }
}
