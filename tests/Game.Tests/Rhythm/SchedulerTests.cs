/*
 * Covers the actions that are tied to beats, periods, hits and frames. Most tests add them from
 * PreBar, so they belong to the bar being prepared, then call Start and move the clock, and
 * compare what ran and when. At 120 bpm a beat is 0.5 s and a bar of 8 beats is 4 s, and a bar is
 * prepared 0.6 s before it begins. Start comes before startOfNextBar is read, as the expected
 * times count from there.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class SchedulerTests
{
    private const double Frame = PlayedRows.Step;

    [Fact]
    public void What_sets_up_sound_runs_a_latency_before_its_beat()
    {
        using var played = new PlayedRows();
        var ran = new Dictionary<string, double>();
        played.Game.PreBar = bar =>
        {
            if (bar != 1)
                return;
            scrExecuteOnCertainBeat.Add(() => ran["seen"] = played.Now, 2);
            scrExecuteOnCertainBeat.Add(() => ran["heard"] = played.Now, 2, minusLatency: true);
            // A negative beat is not waited for: the action has run by the end of Start, before
            // any frame, and Add returns null because nothing is left pending.
            Assert.Null(scrExecuteOnCertainBeat.Add(() => ran["at once"] = played.Now, -0.5f));
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        Assert.True(ran.ContainsKey("at once"));
        played.RunTo(start + 2);
        // Beat 2 is 1 s into the bar, and with the latency of 0.6 s taken off it is 0.4 s. An
        // action runs in a frame that ends at or after its time, so it may be late by a frame or
        // two but not early.
        Assert.InRange(ran["seen"] - start - 1, 0, 2 * Frame);
        Assert.InRange(ran["heard"] - start - 0.4, 0, 2 * Frame);
        Assert.DoesNotContain(played.Clock.executes, e => e is scrExecuteOnCertainBeat);
    }

    [Fact]
    public void Actions_that_a_long_frame_makes_due_together_run_in_the_order_of_their_beats()
    {
        using var played = new PlayedRows();
        var ran = new List<float>();
        played.Game.PreBar = bar =>
        {
            // Beat 3 is added first, so running in the order of adding would give a wrong list.
            if (bar == 1)
                foreach (var beat in (float[])[3, 0, 1, 2])
                    scrExecuteOnCertainBeat.Add(() => ran.Add(beat), beat);
        };
        played.Start();
        played.RunTo(played.Clock.startOfNextBar - 0.1);
        // This frame goes from 0.1 s before the bar to 1.1 s into it, so beats 0, 1 and 2 (0, 0.5
        // and 1 s) become due together. Beat 3, at 1.5 s, is left for the next frame.
        played.Frame(1.2);
        played.Frame(1);
        Assert.Equal([0, 1, 2, 3], ran);
    }

    [Fact]
    public void Pending_actions_run_in_the_order_of_their_beats_when_they_are_cleared()
    {
        using var played = new PlayedRows();
        var ran = new List<string>();
        foreach (var (name, beat, tag) in (ReadOnlySpan<(string, float, string)>)[("late", 5, ""), ("early", 1, ""), ("tagged", 0, "x")])
            scrExecuteOnCertainBeat.Add(() => ran.Add(name), beat, tag);
        // Drops the tagged action without running it, so it is missing from the list although its
        // beat is the earliest. The second call runs what is left.
        scrExecuteOnCertainBeat.Clear(execute: false, "x");
        scrExecuteOnCertainBeat.Clear(execute: true);
        Assert.Equal(["early", "late"], ran);
    }

    [Fact]
    public void A_periodic_action_follows_the_tempo()
    {
        using var played = new PlayedRows();
        var times = new List<double>();
        played.Game.PreBar = bar =>
        {
            if (bar == 1)
                scrExecuteOnPeriodicBeat.Add(() => times.Add(played.Now), 2);
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 1.1);
        played.Clock.SetBPM(60);
        played.RunTo(start + 4.2);
        // The tempo halves at 1.1 s. The run already planned for 2 s keeps its time, and only the
        // one after it waits two beats of 1 s, which gives 4 instead of 3.
        Assert.Equal([0, 1, 2, 4], times.Select(t => (int)Math.Round(t - start, 1)));
    }

    [Fact]
    public void A_periodic_action_that_is_made_before_the_first_bar_waits_for_it()
    {
        using var played = new PlayedRows();
        var times = new List<double>();
        played.Start();
        var start = played.Clock.startOfNextBar;
        Assert.True(played.Now < start);
        scrExecuteOnPeriodicBeat.Add(() => times.Add(played.Now), 1);
        played.RunTo(start + 1.2);
        Assert.Equal([0, 0.5, 1], times.Select(t => Math.Round(t - start, 1)));
    }

    [Fact]
    public void A_periodic_action_stays_on_its_beats_when_the_song_clock_jumps()
    {
        using var played = new PlayedRows();
        var times = new List<double>();
        played.Game.PreBar = bar =>
        {
            // Every second beat from beat 1 on, so the action belongs to the odd beats.
            if (bar == 1)
                scrExecuteOnPeriodicBeat.Add(() => times.Add(played.Now), 2, 1);
        };
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + 1.2);
        times.Clear();
        played.Clock.ScrubToNextBar();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 2);
        // Beat 7 of the bar before is 0.5 s ahead of the new bar, then come beats 1 and 3.
        // Counting a period from the moment of the jump would lose the odd beats.
        Assert.Equal([-0.5, 0.5, 1.5], times.Select(t => Math.Round(t - start, 1)));
    }

    /// <summary>The next bar and its tempo are known 0.6 s before it begins.</summary>
    [Fact]
    public void A_periodic_action_that_begins_near_the_end_of_a_bar_keeps_to_the_beats_of_a_slower_and_longer_one()
    {
        using var played = new PlayedRows();
        var times = new List<double>();
        played.Game.PreBar = bar =>
        {
            // The periodic action is made at beat 7, which is 3.5 s into bar 1. Bar 2 was prepared
            // at 3.4 s, so the clock already knows the slower tempo while bar 1 still runs at the
            // old one. The gaps are therefore 0.5 s up to the bar line at 4 s, and 1 s after it.
            if (bar == 1)
                scrExecuteOnCertainBeat.Add(() => scrExecuteOnPeriodicBeat.Add(() => times.Add(played.Now), 1, 7), 7);
            else if (bar == 2)
            {
                played.Clock.crotchetsPerBar = 16;
                played.Clock.SetBPM(60);
            }
        };
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 6.2);
        Assert.Equal([3.5, 4, 5, 6], times.Select(t => Math.Round(t - start, 1)));
    }

    [Fact]
    public void Hit_actions_replace_each_other_unless_told_otherwise()
    {
        using var played = new PlayedRows();
        var ran = new List<string>();
        scrExecuteOnHit.Add(() => ran.Add("old"), HitType.Hit, persistent: true, rowID: 0);
        scrExecuteOnHit.Add(() => ran.Add("new"), HitType.Hit, persistent: true, rowID: 0);
        scrExecuteOnHit.Add(() => ran.Add("own"), HitType.Hit, persistent: true, rowID: 0, overwrite: false);
        scrExecuteOnHit.Add(() => ran.Add("once"), HitType.Hit, persistent: false);
        scrExecuteOnHit.AddWithRow(_ => ran.Add("never"), HitType.BigMiss, persistent: true, autoDelete: true);
        // Adds the beat again for every bar. It is pressed at beat 6, 3 s into the bar, so the
        // presses come at 3 s and at 4 + 3 = 7 s.
        played.Game.PreBar = _ => played.Game.AddBeat(0, 0);
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.PressAt(start + 3);
        Assert.Equal(["new", "own", "once"], ran);
        played.PressAt(start + 7);
        Assert.Equal(["new", "own", "once", "new", "own"], ran);
        // The persistent "new" and "own" remain. "old" was replaced, "once" was used up by the
        // first hit, and the one with autoDelete is gone although its BigMiss did not come.
        Assert.Equal(2, played.Clock.executes.OfType<scrExecuteOnHit>().Count());
    }

    [Fact]
    public void One_failing_action_does_not_stop_the_others()
    {
        using var played = new PlayedRows();
        var ran = 0;
        // The failing action is added first, so an exception that got out of the loop would keep
        // the counter from rising.
        scrExecuteOnUpdate.Add(() => throw new InvalidOperationException("on purpose"));
        scrExecuteOnUpdate.Add(() => ran++);
        played.Frame();
        played.Frame();
        Assert.Equal(2, ran);
    }

    [Fact]
    public void Tweens_of_skipped_events_arrive_where_they_would_be()
    {
        using var played = new PlayedRows();
        var value = new Dictionary<string, float> { ["short"] = 0, ["long"] = 0 };
        played.Game.PreBar = bar =>
        {
            if (bar != 1)
                return;
            scrExecuteOnCertainBeat.Add(
                () => Tween.To(() => value["short"], v => value["short"] = v, 1, 1, new() { ease = Ease.Linear }),
                4
            );
            scrExecuteOnCertainBeat.Add(
                () => Tween.To(() => value["long"], v => value["long"] = v, 1, 100, new() { ease = Ease.Linear }),
                4
            );
        };
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + 0.5);
        // Beat 4 is 2 s into bar 1 and the clock is at 0.5 s, so the jump itself has to start both
        // tweens and move them on by the time skipped after that beat. The short one lasts 1 s and
        // must stop at its end value.
        played.Clock.ScrubToBarNumNoCoroutine(4);
        Assert.Equal(1, value["short"]);
        // The jump goes from beat 4 of bar 1 to the moment in which bar 4 is prepared: 12 - 2 - 0.6 seconds.
        Assert.Equal(0.094f, value["long"], 2);
    }
}
