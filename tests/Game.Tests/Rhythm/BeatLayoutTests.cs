/*
 * Lays beats into rows and compares when their pulses, hits and releases come, mostly in seconds
 * from the start of the next bar. PlayedRows supplies a game at 120 BPM, so a beat lasts 0.5 s and
 * a bar of eight beats 4 s. Many tests add a beat and read its times without starting the clock.
 * Those about sounds, streams and loops start it, let it run, and look at the notes played or at
 * the beats laid for each bar through PreBar and AfterPreBar.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class BeatLayoutTests
{
    private static float[] PulseTimes(PlayedRows played, BeatClassic beat) =>
        [.. beat.beats.Select(p => (float)Math.Round(p.timeAbs - played.Clock.startOfNextBar, 3))];

    /// <summary>
    /// Swing moves every second pulse, while a pair of pulses still lasts 1 s. A swing of .25 makes
    /// the first gap 1.25 ticks, or .625 s, and the second .375 s. The reversed swing begins with
    /// the short gap, so its first pulse is at .75 s and the hit moves to 3.75 s.
    /// </summary>
    [Theory]
    [InlineData(SwingBeatType.Normal, 0, new[] { 0, .5f, 1, 1.5f, 2, 2.5f, 3 })]
    [InlineData(SwingBeatType.SwingSimpleThird, 0, new[] { 0, .833f, 1, 1.833f, 2, 2.833f, 3 })]
    [InlineData(SwingBeatType.SwingCustomNew, .5f, new[] { 0, .75f, 1, 1.75f, 2, 2.75f, 3 })]
    [InlineData(SwingBeatType.SwingCustomReverse, .5f, new[] { .75f, 1, 1.75f, 2, 2.75f, 3, 3.75f })]
    [InlineData(SwingBeatType.SwingDefineSpacing, .25f, new[] { 0, .625f, 1, 1.625f, 2, 2.625f, 3 })]
    public void Pulses_swing(SwingBeatType type, float swing, float[] expected)
    {
        using var played = new PlayedRows();
        var beat = played.Game.AddBeat(0, 0, 1, type, swing)!;
        Assert.Equal(expected, PulseTimes(played, beat));
        Assert.Equal([1, 2, 3, 4, 5, 6, 7], beat.beats.Select(p => p.beatboxNumber));
        // The hit belongs to the seventh pulse, so it has to follow the swing as well.
        Assert.Equal(expected[6], beat.inputTimeSansCalibration - played.Clock.startOfNextBar, 3);
    }

    [Fact]
    public void The_old_swing_counts_from_the_bars_start()
    {
        // The beat is laid on beat 1, which would be .5 s, yet its first pulse comes at .75 s. The
        // odd beats of the bar are the late ones, not every second pulse of the pattern.
        using var played = new PlayedRows();
        Assert.Equal(
            [.75f, 1, 1.75f, 2, 2.75f, 3, 3.75f],
            PulseTimes(played, played.Game.AddBeat(0, 1, 1, SwingBeatType.SwingCustom, .5f)!)
        );
    }

    [Fact]
    public void Pulses_after_the_syncopated_one_come_earlier()
    {
        using var played = new PlayedRows();
        // The pulses are counted from 0, so index 3 is the one at 1.5 s. The gap after it shrinks
        // from .5 s to .25 s, and all later pulses move forward by the same quarter of a second.
        played.Game.rows[0].SetSyncopation(3, 0);
        Assert.Equal([0, .5f, 1, 1.5f, 1.75f, 2.25f, 2.75f], PulseTimes(played, played.Game.AddBeat(0, 0)!));
    }

    [Fact]
    public void Short_patterns_end_on_the_seventh_box_and_rows_have_their_own_tick()
    {
        using var played = new PlayedRows();
        // A tick of half a beat puts .25 s between the pulses. The call names no tick, so that of
        // the row is used.
        played.Game.rows[0].tick = 0.5f;
        var beat = played.Game.AddBeat(0, 0, length: 3)!;
        Assert.Equal([5, 6, 7], beat.beats.Select(p => p.beatboxNumber));
        Assert.Equal([0, .25f, .5f], PulseTimes(played, beat));
    }

    [Fact]
    public void A_pause_before_the_seventh_beat_moves_hit_and_release_together()
    {
        using var played = new PlayedRows(level: l => l.pauseOn7thBeat = true);
        var plain = played.Game.AddBeat(0, 0)!;
        // The gap before the seventh pulse doubles, so the hit comes at 3.5 s instead of 3 s.
        Assert.Equal([0, .5f, 1, 1.5f, 2, 2.5f, 3.5f], PulseTimes(played, plain));
        Assert.False(plain.isHeldClap);
        var held = played.Game.AddBeatHold(0, 0)!;
        // The pause is as long as this hold. If it moved the hit but not the release, nothing
        // would be left between them.
        Assert.Equal(0.5, held.releaseTime - held.inputTime, 4);
        // A negative hold gives an ordinary beat instead of a release before the hit.
        Assert.False(played.Game.AddBeatHold(0, 0, 1, -2)!.isHeldClap);
    }

    [Fact]
    public void Only_the_level_makes_a_lone_seventh_beat_a_bomb()
    {
        using var played = new PlayedRows(level: l => l.bombBeats = true);
        // A bomb needs both the level's setting and a pattern of nothing but the seventh beat. The
        // setting is changed on the running level, so it is read when a beat is made.
        Assert.True(played.Game.AddBeatFreeFlex(0, [7], [1])!.bomb);
        Assert.False(played.Game.AddBeatFreeFlex(0, [6, 7], [1, 2])!.bomb);
        played.Game.currentLevel.bombBeats = false;
        Assert.False(played.Game.AddBeatFreeFlex(0, [7], [1])!.bomb);
    }

    [Fact]
    public void Every_pulse_and_the_hit_sound_at_their_exact_times()
    {
        using var played = new PlayedRows();
        // The x silences the third pulse, at 1 s. The six signs stand for the pulses before the
        // hit, and the seventh still sounds at 3 s.
        played.Game.rows[0].showBeats = "--x---";
        played.Start(() => played.Game.AddBeat(0, 0));
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 4);
        // A note starts earlier by the offset of its sound, so that its audible part falls on the
        // beat. Adding the offset again gives the time that is heard.
        var kicks = Audio
            .Notes.Where(n => n.Name == "sndKick")
            .Select(n => n.Time - start + scrConductor.songOffsets.Get("sndKick").offset);
        Assert.Equal([0, .5, 1.5, 2, 2.5, 3], kicks.Select(t => Math.Round(t, 4)));
        var clap = ZVGameSounds.Get(GameSoundType.ClapSoundP1Classic).filename;
        var claps = Audio
            .Notes.Where(n => n.Name == Path.GetFileName(clap))
            .Select(n => n.Time - start + scrConductor.songOffsets.Get(clap).offset);
        Assert.Equal([3], claps.Select(t => Math.Round(t, 4)));
    }

    [Fact]
    public void A_freezeshot_hits_later_and_a_hold_lasts()
    {
        using var played = new PlayedRows(type: RowType.Oneshot);
        // Both times are in seconds from the start of the bar. The second one comes a tick later,
        // and a delay of 2 beats makes this 3 beats, or 1.5 s.
        var plain = played.Game.AddBeatOneshot(0, 0)!;
        Assert.Equal((0, 0.5f), (plain.boomTime, plain.chakTime));
        var frozen = played.Game.AddBeatOneshot(0, 0, 1, delay: 2)!;
        Assert.Equal((true, 1.5f), (frozen.freezeshot, frozen.chakTime));
        var held = played.Game.AddBeatOneshot(0, 0, 4, holdDuration: 1)!;
        Assert.Equal(0.5, held.releaseTime - held.inputTime, 4);
    }

    [Fact]
    public void Of_oneshots_at_one_time_a_single_one_is_hit()
    {
        using var played = new PlayedRows(type: RowType.Oneshot);
        // Two ticks from beat 0 and one tick from beat 1 both end on beat 2. The first one laid
        // stays the one to hit, until a hold comes for the same time and takes over.
        var first = played.Game.AddBeatOneshot(0, 0, 2)!;
        var second = played.Game.AddBeatOneshot(0, 1, 1)!;
        Assert.Equal((false, true), (first.unhittable, second.unhittable));
        var held = played.Game.AddBeatOneshot(0, 1, 1, holdDuration: 1)!;
        Assert.Equal((true, true, false), (first.unhittable, second.unhittable, held.unhittable));
        // All three share a single list, so a later change of who is hit reaches each of them.
        Assert.Same(first.friends, held.friends);
        Assert.Equal(3, first.friends!.Count);
    }

    [Fact]
    public void A_missed_subdivision_makes_the_others_weigh_less_once()
    {
        using var played = new PlayedRows(type: RowType.Oneshot, level: l => l.subdivisionMissWeight = 0.5f);
        var parts = Enumerable.Range(0, 3).Select(i => played.Game.AddBeatOneshot(0, i, 1, subdivCount: 3, subdivIndex: i)!).ToList();
        // The list also holds the part itself, so the missed part loses weight like the others.
        foreach (var part in parts)
            part.subdivBuddies = parts;
        parts[0].KillSubdivBuddyWeights();
        // A second miss in the same group must not halve the weights again, which would give 0.25.
        parts[1].KillSubdivBuddyWeights();
        Assert.All(parts, p => Assert.Equal(0.5f, p.weight));
    }

    [Fact]
    public void Streams_of_oneshots_change_their_pace_and_step_over_the_seventh_beat()
    {
        using var played = new PlayedRows(type: RowType.Oneshot);
        var laid = new List<(int, float)>();
        // The changes are made while a bar is prepared, so they hold in this bar already. Bar 2
        // keeps the old pace up to beat 4 and goes on in steps of three, and in bar 3 nothing is
        // laid from beat 4 on.
        played.Game.PreBar = bar =>
        {
            if (bar == 1)
                played.Game.OnBeatOneshotConstInterval(0, 0, 0, 1);
            if (bar == 2)
                played.Game.ChangeLoopOneshot(0, 4, 2, 3);
            if (bar == 3)
                played.Game.KillOneshot(0, 4);
            // The pause is switched on before the loop changes, so the bar is laid with it: the
            // oneshot due on beat 6 comes on beat 7.
            if (bar == 4)
                played.Game.currentLevel.pauseOn7thBeat = true;
            if (bar == 4)
                played.Game.ChangeLoopOneshot(0, 0, 1);
        };
        played.Game.AfterPreBar = bar =>
            laid.AddRange(
                played
                    .Game.beats.OfType<BeatOneshot>()
                    .Where(b => b.bar == played.Clock.barNumberMonotonic)
                    .Select(b => (bar, MathF.Round(b.boomTime * 2, 2)))
            );
        played.Start();
        played.RunTo(played.Clock.startOfNextBar + 15);
        Assert.Equal(
            [(1, 0), (1, 2), (1, 4), (1, 6), (2, 0), (2, 2), (2, 4), (2, 7), (3, 0), (3, 3), (4, 0), (4, 2), (4, 4), (4, 7)],
            laid
        );
        Assert.True(float.IsFinite(Time.timeScale));
    }

    [Fact]
    public void A_loop_lays_every_second_bar()
    {
        using var played = new PlayedRows();
        var bars = new List<int>();
        played.Game.PreBar = bar =>
        {
            if (bar == 1)
                played.Game.OnBeatClassic(0, 0, 0, 1, 2);
        };
        played.Game.AfterPreBar = bar =>
        {
            if (played.Game.beats.Exists(b => b.bar == played.Clock.barNumberMonotonic))
                bars.Add(bar);
        };
        played.Start();
        // Bar 5 starts after 16 s and bar 6 after 20 s. The run ends long before bar 6 is
        // prepared.
        played.RunTo(played.Clock.startOfNextBar + 16);
        Assert.Equal([1, 3, 5], bars);
    }
}
