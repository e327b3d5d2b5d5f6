/*
 * Drives tweens and sequences in a headless game whose clock is moved by hand, and compares the
 * number they write with one worked out on paper. Most tests create a game, start tweens through
 * To, step time with Frame or Frames, and read the field that those tweens share. The game has to
 * exist before the first tween and is disposed when the test ends. Tests that need several values
 * at once use locals or transforms instead of the field. The ease test calls Eases directly and
 * needs no game.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class TweenTests
{
    /// <summary>
    /// xUnit builds a new instance for each test case, so this starts at 0 every time and many
    /// expected values rely on that.
    /// </summary>
    private float value;

    /// <summary>
    /// Getter and setter both use the field, so two of these running together overwrite each other,
    /// and a later one starts from whatever the earlier one left.
    /// </summary>
    private Tween To(float end, float seconds, TweenOptions o = default) => Tween.To(() => value, v => value = v, end, seconds, o);

    [Fact]
    public void A_tween_reads_its_start_when_it_starts_and_ends_exactly()
    {
        using var game = Headless.Empty();
        var ends = 0;
        To(
            10,
            .2f,
            new()
            {
                ease = Ease.Linear,
                delay = .1f,
                onComplete = () => ends++,
            }
        );
        game.Frame(.05);
        // Changed while the delay still runs. The tween must read its start afterwards: halfway is
        // then 2 + (10 - 2) / 2 = 6, while a start read inside To would give 5.
        value = 2;
        game.Frame(.05);
        Assert.Equal(2, value, 4);
        game.Frame(.1);
        Assert.Equal(6, value, 4);
        game.Frame(.1);
        Assert.Equal(10, value);
        // One more frame after the end shows that onComplete does not fire again.
        game.Frame(.1);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void No_duration_applies_the_end_inside_the_call()
    {
        using var game = Headless.Empty();
        var told = "";
        // No frame is run here, so whatever is told must have happened before To returned, in the
        // order start, update, complete, kill.
        To(
            3,
            0,
            new()
            {
                onStart = () => told += "s",
                onUpdate = () => told += "u",
                onComplete = () => told += "c",
                onKill = () => told += "k",
            }
        );
        Assert.Equal(3, value);
        Assert.Equal("suck", told);
    }

    /// <summary>
    /// The value goes from 4 to 10, a step of 6. Restart ends at 10 after any number of loops, two
    /// Yoyo loops come back to 4, and three Onward loops add up to 4 + 3 * 6 = 22. Endless loops
    /// count as one here.
    /// </summary>
    [Theory]
    [InlineData(-1, LoopKind.Restart, 10)]
    [InlineData(3, LoopKind.Restart, 10)]
    [InlineData(2, LoopKind.Yoyo, 4)]
    [InlineData(3, LoopKind.Onward, 22)]
    public void Loops_without_a_duration_end_where_long_ones_would(int loops, LoopKind loop, float end)
    {
        using var game = Headless.Empty();
        value = 4;
        To(10, 0, new() { loops = loops, loop = loop });
        Assert.Equal(end, value);
    }

    [Fact]
    public void Killing_leaves_the_value_and_completing_jumps()
    {
        using var game = Headless.Empty();
        var ended = false;
        var tween = To(10, 1, new() { ease = Ease.Linear, onComplete = () => ended = true });
        game.Frame(.1);
        tween.Kill();
        Assert.Equal(1, value, 3);
        Assert.False(ended);
        // Starts from the 1 that the killed tween left behind. Complete finds it by its target and
        // returns how many it completed.
        To(10, 1, new() { target = "me", onComplete = () => ended = true });
        Assert.Equal(1, Tweens.Complete("me"));
        Assert.Equal(10, value);
        Assert.True(ended);
    }

    [Fact]
    public void Loops_restart_swing_back_and_go_on()
    {
        using var game = Headless.Empty();
        var seen = new Dictionary<LoopKind, float>();
        // Each pass has its own kind variable, so every setter writes its own entry of the
        // dictionary.
        foreach (var kind in Enum.GetValues<LoopKind>())
            Tween.To(
                () => 0f,
                v => seen[kind] = v,
                1,
                .1f,
                new()
                {
                    ease = Ease.Linear,
                    loops = -1,
                    loop = kind,
                }
            );
        game.Frame(.1);
        // Now .13 s have passed in loops of .1 s, which is 1.3 loops: Restart shows .3, Yoyo is on
        // its way back at 1 - .3, and Onward has added a whole loop to .3.
        game.Frame(.03);
        Assert.Equal(.3f, seen[LoopKind.Restart], 3);
        Assert.Equal(.7f, seen[LoopKind.Yoyo], 3);
        Assert.Equal(1.3f, seen[LoopKind.Onward], 3);
    }

    [Fact]
    public void A_sequence_runs_each_step_in_its_time_and_each_callback_once_a_loop()
    {
        using var game = Headless.Empty();
        var other = 0f;
        var calls = 0;
        // One loop lasts .3 s: both first tweens until .1, a gap until .2, the callback at .2,
        // then the last tween from 1 to 3. Two loops take .6 s.
        Sequence.Play(
            s =>
                s.Append(To(1, .1f, new() { ease = Ease.Linear }))
                    .Join(Tween.To(() => other, v => other = v, 5, .1f, new() { ease = Ease.Linear }))
                    .Interval(.1f)
                    .Callback(() => calls++)
                    .Append(To(3, .1f, new() { ease = Ease.Linear })),
            new() { loops = 2 }
        );
        Assert.Equal(0, value);
        game.Frame(.05);
        Assert.Equal((.5f, 2.5f, 0), (value, other, calls));
        game.Frame(.1);
        Assert.Equal((1f, 5f, 0), (value, other, calls));
        // At .25 s the callback at .2 has been passed once, and the last tween is halfway from 1
        // to 3.
        game.Frame(.1);
        Assert.Equal(2, value, 3);
        Assert.Equal(1, calls);
        // Five more frames lead to .75 s, past the end at .6, so the second loop has made its own
        // call and nothing is left playing.
        for (var i = 0; i < 5; i++)
            game.Frame(.1);
        Assert.Equal(3, value, 3);
        Assert.Equal(2, calls);
        Assert.Empty(Tweens.Playing());
    }

    [Fact]
    public void Completing_a_sequence_runs_the_callbacks_in_between()
    {
        using var game = Headless.Empty();
        var told = "";
        var s = Sequence.Play(q => q.Append(To(1, 1)).Callback(() => told += "a").Append(To(2, 1)).Callback(() => told += "b"));
        s.Complete();
        Assert.Equal("ab", told);
        Assert.Equal(2, value);
    }

    [Fact]
    public void Jumping_to_a_time_goes_on_from_there()
    {
        using var game = Headless.Empty();
        var back = 0;
        var tween = To(10, 1, new() { ease = Ease.Linear, onRewind = () => back++ });
        // Moves the value at once, without a frame, and the next frame continues from .5 to .6.
        tween.Goto(.5f);
        Assert.Equal(5, value, 3);
        game.Frame(.1);
        Assert.Equal(6, value, 3);
        tween.PlayBackwards();
        game.Frame(.1);
        game.Frame(.1);
        Assert.Equal(4, value, 3);
        // Backwards from .4 s the start is reached after four frames. The other six must not call
        // onRewind again, and the end value stays 10.
        game.Frames(10, .1);
        Assert.Equal((0f, 1, 10f), (value, back, tween.endValue));
    }

    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "a")]
    public void A_sequence_that_catches_up_calls_what_it_passes(bool catchesUp, string expected)
    {
        using var game = Headless.Empty();
        var told = "";
        // Both ways lead to .5 s and the value 5. Only CatchUp makes the call at .2 that lies in
        // between; Goto skips it.
        var sequence = Sequence.Play(s => s.Append(To(10, 1, new() { ease = Ease.Linear })).InsertCallback(.2f, () => told += "a"));
        if (catchesUp)
            sequence.CatchUp(.5);
        else
            sequence.Goto(.5);
        Assert.Equal((expected, 5f), (told, value));
    }

    [Theory]
    [InlineData(.5, 0)]
    [InlineData(1.5, 5)]
    public void A_tween_that_catches_up_waits_for_the_rest_of_its_delay(double seconds, float expected)
    {
        using var game = Headless.Empty();
        // The delay uses up the time first: .5 s leave the tween waiting at 0, while 1.5 s leave
        // .5 s for the tween itself, which is halfway.
        To(10, 1, new() { ease = Ease.Linear, delay = 1 }).CatchUp(seconds);
        Assert.Equal(expected, value);
    }

    [Fact]
    public void Callbacks_may_complete_what_is_being_completed()
    {
        using var game = Headless.Empty();
        var ends = 0;
        To(1, .5f, new() { target = "me" });
        To(
            2,
            .5f,
            new()
            {
                target = "me",
                onUpdate = () => Tweens.Complete("me"),
                onComplete = () => ends += Tweens.Kill("me", complete: true),
            }
        );
        // This frame is much shorter than the .5 s of the tweens, so they can end only through the
        // Complete call in onUpdate. The sum in ends is what the nested Kill calls report, and it
        // must be 1 in total.
        game.Frame(.1);
        Assert.Equal(1, ends);
        Assert.Equal(2, value);
        Assert.Empty(Tweens.Playing());
    }

    [Fact]
    public void Those_with_a_kept_id_survive_and_so_does_a_delayed_destruction()
    {
        using var game = Headless.Empty();
        var kept = To(1, 1, new() { id = "keep" });
        var other = To(1, 1);
        var thing = new GameObject("thing");
        thing.Destroy(.05f);

        Tweens.KillAllExcept("keep");
        Tweens.Kill(thing);
        Tweens.Complete(thing);
        // The pending destruction was neither called off nor carried out early by the three calls
        // above; it still happens in the frames below.
        Assert.True(thing.Exists());
        game.Frame(.1);
        game.Frame(.1);

        Assert.True(kept.isActive);
        Assert.False(other.isActive);
        Assert.False(thing.Exists());
    }

    [Fact]
    public void A_tween_dies_with_its_target_and_a_broken_one_alone()
    {
        using var game = Headless.Empty();
        var thing = new GameObject("thing");
        var move = thing.transform.TweenLocalX(100, 1);
        // Its setter throws during the frame. The tween created after it must still get its step
        // and reach .1.
        Tween.To(() => 0f, _ => throw new InvalidOperationException("bad setter"), 1, 1);
        var after = To(1, 1, new() { ease = Ease.Linear });
        thing.Destroy();
        game.Frame(.1);
        Assert.False(move.isActive);
        Assert.Equal(.1f, value, 3);
        Assert.True(after.isActive);
    }

    [Theory]
    [MemberData(nameof(AllEases))]
    public void Every_ease_begins_at_0_and_ends_at_1(Ease ease)
    {
        Assert.Equal(0, Eases.Evaluate(ease, 0), 3);
        Assert.Equal(1, Eases.Evaluate(ease, 1), 3);
        // The symmetric eases are picked by their name, so a new one that starts with InOut is
        // checked at its middle as well.
        if (ease.ToString().StartsWith("InOut"))
            Assert.Equal(.5f, Eases.Evaluate(ease, .5f), 2);
    }

    public static TheoryData<Ease> AllEases() => [.. Enum.GetValues<Ease>()];

    [Fact]
    public void Shakes_punches_and_jumps_end_where_they_should()
    {
        using var game = Headless.Empty();
        var t = new GameObject("t").transform;
        t.localPosition = new Vector3(5, 6, 7);
        t.TweenShakePosition(.3f, new Vector3(4, 4, 0));
        game.Frame(.05);
        Assert.NotEqual(new Vector3(5, 6, 7), t.localPosition);
        // Begins while the first shake has the transform displaced. It must still come to rest at
        // (5, 6, 7) and not at the displaced position.
        t.TweenShakePosition(.3f, new Vector3(4, 4, 0));
        game.Frame(.05);
        game.Frames(10, .05);
        Assert.Equal(new Vector3(5, 6, 7), t.localPosition);
        // One jump of height 10 from y = 6, so y is 16 in the middle, after .1 of .2 s. The frame
        // of .11 then passes the end.
        t.TweenJump(new Vector3(15, 6, 7), 10, 1, .2f);
        game.Frame(.1);
        Assert.Equal(16, t.y, 2);
        game.Frame(.11);
        Assert.Equal(new Vector3(15, 6, 7), t.localPosition);
    }

    [Fact]
    public void Whoever_stops_a_tween_in_its_first_callback_finds_the_value_untouched()
    {
        using var game = Headless.Empty();
        Tween? paused = null;
        Tween? killed = null;
        Tween? deaf = null;
        var told = 0;
        // The lambdas use the variable that receives the result of To, so onStart must not run
        // before To has returned. With a duration above 0 it waits for a frame.
        paused = To(1, 1, new() { onStart = () => paused!.Pause() });
        killed = To(1, 1, new() { onStart = () => killed!.Kill(), onUpdate = () => told++ });
        // Kills itself from its setter, after the first write has begun. Neither onUpdate nor
        // onComplete may follow, so told stays 0.
        deaf = Tween.To(() => 0f, _ => deaf!.Kill(), 1, 1, new() { onUpdate = () => told++, onComplete = () => told++ });
        game.Frames(3, .1);
        Assert.Equal((0f, 0), (value, told));
        Assert.True(paused.isActive);
    }

    [Fact]
    public void Shakes_and_jumps_in_whole_units_move_all_the_same()
    {
        using var game = Headless.Empty();
        var (shaken, hopping) = (new GameObject("shaken").transform, new GameObject("hopping").transform);
        shaken.TweenShakePosition(1, new Vector3(6, 0, 0), randomness: 0, o: new() { snap = true });
        hopping.TweenJump(new Vector3(10, 0, 0), 7, 1, 1, new() { snap = true });
        game.Frame(.1);
        // At .24 s the jump is at x = 2.4, which snaps to 2. Rounding must apply to the whole way
        // and not to each step, as steps of 1, .7 and .7 would round to 1 each and give 3.
        game.Frames(2, .07);
        Assert.InRange(MathF.Abs(shaken.x), 1, 6);
        Assert.Equal((MathF.Round(shaken.x), 2f, 5f), (shaken.x, hopping.x, hopping.y));
    }

    [Fact]
    public void Completing_many_gets_past_a_broken_one()
    {
        using var game = Headless.Empty();
        Tween.To(() => 0f, _ => throw new InvalidOperationException("bad setter"), 1, 1, new() { target = "me" });
        To(1, 1, new() { target = "me" });
        // The broken tween counts as completed too, its error lands in the log, and the other one
        // still gets its end value.
        Assert.Equal(2, Tweens.Complete("me"));
        Assert.Equal(1, value);
        Assert.Contains(game.Lines, l => l.Contains("bad setter"));
    }

    [Fact]
    public void Endless_ones_run_backwards_from_far_away_and_complete_their_loop()
    {
        using var game = Headless.Empty();
        var tween = To(100, 100, new() { ease = Ease.Linear, loops = -1 });
        game.Frames(40, .1);
        tween.PlayBackwards();
        // The value falls by 1 a second in loops of 100 s, so whole loops leave it at 4. Ten
        // million seconds need a double: a float has steps of a whole second there and would lose
        // each frame.
        tween.Goto(tween.elapsed + 100_000.0 * tween.loopDuration);
        Assert.Equal(4, value, 3);
        game.Frames(60);
        Assert.Equal(3, value, 3);
        // Four more seconds backwards from 3 cross the start of the loop after three, and go on
        // from 100 down to 99.
        game.Frames(240);
        Assert.Equal(99, value, 3);
        tween.Complete();
        Assert.Equal((100f, false), (value, tween.isActive));

        // An endless tween without a length plays only once, or it would never end.
        var calls = 0;
        To(
            5,
            0,
            new()
            {
                delay = .05f,
                loops = -1,
                onUpdate = () => calls++,
            }
        );
        game.Frames(5, .1);
        Assert.Equal((5f, 1), (value, calls));
    }

    [Fact]
    public void A_delayed_call_can_be_sent_forward_like_any_tween()
    {
        using var game = Headless.Empty();
        var calls = 0;
        // The wait is the duration of the call and not a delay, which is why Goto can move within
        // it: from 2 s, nine frames lead to 2.9 and two more pass 3.
        var call = Tween.Call(3, () => calls++);
        Assert.Equal(3, call.duration);
        call.Goto(2);
        game.Frames(9, .1);
        Assert.Equal(0, calls);
        game.Frames(2, .1);
        Assert.Equal(1, calls);
        Tween.Call(3, () => calls++).Complete(withCallbacks: false);
        Assert.Equal(1, calls);
        Tween.Call(3, () => calls++).Complete();
        Assert.Equal(2, calls);
    }

    [Fact]
    public void A_second_game_shakes_like_the_first_whatever_speed_that_one_had()
    {
        Assert.Equal(Shaken(), Shaken());

        static Vector3 Shaken()
        {
            using var game = Headless.Empty();
            var t = new GameObject("t").transform;
            t.TweenShakePosition(1, new Vector3(5, 5, 0));
            Tweens.timeScale = float.NaN;
            game.Frames(3, .1);
            // Set after the last frame, so it cannot change this result. It could only reach the
            // second game if the static value outlived the first.
            Tweens.timeScale = 3;
            // If the shake did not move at all, both results would be equal and the comparison
            // would prove nothing.
            Assert.True(t.x != 0);
            return t.localPosition;
        }
    }
}
