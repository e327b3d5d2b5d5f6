/*
 * Checks how presses, releases and computer players are turned into judgements, mistakes and
 * cracked hearts. A typical test builds a PlayedRows, adds beats in the callback given to Start or
 * in PreBar, plays input at times counted from startOfNextBar, and reads the offsets recorded in
 * allHitOffsets or rowsHitOffsets. The clock is moved forward from step to step, so presses must
 * be given in the order of their times. Difficulty, tapsOnly and Auto are static or shared
 * settings, which the tests set after PlayedRows is built and before the input that depends on
 * them.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

/// <summary>
/// The times follow from the beats: a plain beat at offset 0 is due 3 s after the bar starts, and
/// one unit of offset or hold length is half a second. So AddBeat(1, 0.5f) is due 0.25 s after
/// AddBeat(0, 0), and a hold of 2 lasts 1 s. Bars follow each other every 4 s.
/// </summary>
public class JudgingTests
{
    [Theory]
    [InlineData(0, OffsetType.Perfect)]
    [InlineData(0.07, OffsetType.Perfect)]
    [InlineData(-0.07, OffsetType.Perfect)]
    [InlineData(0.1, OffsetType.SlightlyLate)]
    [InlineData(-0.1, OffsetType.SlightlyEarly)]
    [InlineData(0.25, OffsetType.VeryLate)]
    [InlineData(-0.25, OffsetType.VeryEarly)]
    [InlineData(0.5, OffsetType.Missed)]
    public void A_press_is_classed_by_its_distance_from_the_seventh_beat(double offset, OffsetType expected)
    {
        using var played = new PlayedRows();
        played.Start(() => played.Game.AddBeat(0, 0));
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit + offset);
        // Runs well past the beat, so that a second judgement, such as a miss after the press,
        // would show up in the list.
        played.RunTo(hit + 1);
        Assert.Equal([expected], played.Game.rowsHitOffsets[0].Select(h => h.offsetType));
        Assert.Equal(expected == OffsetType.Perfect ? 0 : 1, played.Game.mistakesManager.mistakes);
        Assert.Empty(played.Game.beats);
    }

    [Theory]
    [InlineData(false, 6)]
    [InlineData(true, 0)]
    public void A_press_whose_time_the_player_chooses_is_never_late(bool playerChooses, int framesLate)
    {
        using var played = new PlayedRows(level: level => level.playerDrives7thBeat = playerChooses);
        played.Start(() => played.Game.AddBeat(0, 0));
        played.PressAt(played.Clock.startOfNextBar + 3.1);
        Assert.Single(played.Game.allHitOffsets);
        // The sum counts sixtieths of a second: 0.1 s late is 6. Where the player drives the beat,
        // the same press adds nothing.
        Assert.Equal(framesLate, played.Game.mistakesManager.lateOffsetsSum);
    }

    [Theory]
    [InlineData(0.01)]
    [InlineData(0.05)]
    public void Keys_of_one_hand_that_miss_a_beat_leave_the_next_one_alone(double apart)
    {
        using var played = new PlayedRows(rows: 2);
        // The tuple only serves to put two calls into one expression. They run from left to right,
        // so the beats are added in that order.
        played.Start(() => _ = (played.Game.AddBeat(0, 0), played.Game.AddBeat(1, 0.5f)));
        var hit = played.Clock.startOfNextBar + 3;
        const double Late = 0.1;
        const double NextBeat = 0.25;
        played.PressAt(hit + Late);
        // The second finger lands at 0.11 or 0.15 s. It must be ignored, or it would take the beat
        // at 0.25 s, which at 0.15 s would be 0.1 s early, and leave nothing for the press that is
        // meant for it.
        played.PressAt(hit + Late + apart);
        played.PressAt(hit + NextBeat);
        Assert.Equal([OffsetType.SlightlyLate, OffsetType.Perfect], played.Game.allHitOffsets.Select(static h => h.offsetType));
    }

    /// <summary>
    /// A release is judged more mildly than a press: letting go half a second early is still only
    /// slightly early, while a press 0.25 s off is already very early or very late.
    /// </summary>
    [Theory]
    [InlineData(1.0, 0, OffsetType.Perfect, "status.perfectFeedback")]
    [InlineData(0.5, 1, OffsetType.SlightlyEarly, "status.tooEarlyFeedback")]
    [InlineData(1.3, 1, OffsetType.SlightlyLate, "status.tooLateFeedback")]
    public void A_held_beat_is_judged_when_it_is_let_go(double heldFor, int mistakes, OffsetType expected, string onSign)
    {
        using var played = new PlayedRows();
        LEDSign.showMarginError = true;
        played.Start(() => played.Game.AddBeatHold(0, 0, 1, 2));
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit);
        Assert.NotNull(played.Game.rows[0].playerBox!.currentHoldBeat);
        // The press alone records nothing. The one judgement of a held beat comes with its
        // release.
        Assert.Empty(played.Game.allHitOffsets);
        played.ReleaseAt(hit + heldFor);
        Assert.Null(played.Game.rows[0].playerBox!.currentHoldBeat);
        Assert.Equal([expected], played.Game.allHitOffsets.Select(h => h.offsetType));
        Assert.Equal(mistakes, played.Game.mistakesManager.mistakes);
        Assert.Equal(ZVString.Get(onSign), played.Game.statusText.text);
        // Past the end of the hold nothing more may be recorded, also where the key went up early.
        played.RunTo(hit + 2);
        Assert.Single(played.Game.allHitOffsets);
        Assert.Empty(played.Game.beats);
    }

    [Theory]
    [InlineData("keys", 0, 0)]
    [InlineData("keys", 0, 1)]
    [InlineData("keys", 1, 0)]
    [InlineData("taps", 0, 0)]
    [InlineData("taps", 0, 1)]
    [InlineData("taps", 1, 0)]
    [InlineData("only the first", 0, 0)]
    public void A_held_beat_can_begin_where_another_ends(string pressed, int firstRow, int secondRow)
    {
        using var played = new PlayedRows(rows: 2);
        scnGame.tapsOnly = pressed == "taps";
        // The second hold has offset 2, which is 1 s later and just where the first one ends.
        played.Start(() => _ = (played.Game.AddBeatHold(firstRow, 0, 1, 2), played.Game.AddBeatHold(secondRow, 2, 1, 2)));
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit);
        if (pressed != "taps")
            played.ReleaseAt(hit + 0.96);
        // With taps this one press has two jobs: it ends the first hold and begins the second.
        // With keys the first hold was already ended by the release at 0.96.
        if (pressed != "only the first")
            played.PressAt(hit + 1.04);
        if (pressed == "keys")
            played.ReleaseAt(hit + 2);
        if (pressed == "taps")
            played.PressAt(hit + 2);
        played.RunTo(hit + 3);
        var second = pressed == "only the first" ? OffsetType.Missed : OffsetType.Perfect;
        Assert.Equal([OffsetType.Perfect, second], played.Game.allHitOffsets.Select(static h => h.offsetType));
        Assert.Empty(played.Game.beats);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 1)]
    public void The_next_finger_can_begin_a_held_beat_before_the_last_one_goes_up(int firstRow, int secondRow)
    {
        using var played = new PlayedRows(rows: 2);
        played.Start(() => _ = (played.Game.AddBeatHold(firstRow, 0, 1, 2), played.Game.AddBeatHold(secondRow, 2, 1, 2)));
        var hit = played.Clock.startOfNextBar + 3;
        // The second key goes down 0.03 s before the end of the first hold, and the first goes up
        // 0.03 s after it. The press of K must begin the second hold, and the release of J must
        // not end it, even if both holds are on the same row.
        At(hit, () => InputFeed.KeyDown(Key.J));
        At(hit + 0.97, () => InputFeed.KeyDown(Key.K));
        At(hit + 1.03, () => InputFeed.KeyUp(Key.J));
        At(hit + 2, () => InputFeed.KeyUp(Key.K));
        Assert.Equal([OffsetType.Perfect, OffsetType.Perfect], played.Game.allHitOffsets.Select(static h => h.offsetType));

        // Moves the clock to the time, changes the keys and plays one frame, so that the game
        // reads each change before the next one comes.
        void At(double time, Action change)
        {
            played.RunTo(time);
            change();
            played.Frame();
        }
    }

    [Fact]
    public void Where_only_taps_count_two_fingers_that_land_together_are_one_tap()
    {
        using var played = new PlayedRows();
        scnGame.tapsOnly = true;
        played.Start(() => _ = (played.Game.AddBeatHold(0, 0, 1, 2), played.Game.AddBeat(0, 1.35f)));
        var hit = played.Clock.startOfNextBar + 3;
        // The taps at 0.03 and 1.03 are the second finger of a pair. Without being merged, the one
        // at 0.03 would end the hold that the first finger has just begun.
        foreach (var time in new[] { hit, hit + 0.03, hit + 1, hit + 1.03, hit + 1.35 })
            played.PressAt(time);
        played.RunTo(hit + 3);
        Assert.Equal([OffsetType.Perfect, OffsetType.Perfect], played.Game.allHitOffsets.Select(static h => h.offsetType));
    }

    /// <summary>Beats on other patients count as hit while one is held. The tap that ends it may come right after such a beat.</summary>
    [Fact]
    public void Where_only_taps_count_a_beat_of_another_patient_swallows_no_tap()
    {
        using var played = new PlayedRows(rows: 2);
        scnGame.tapsOnly = true;
        played.Start(() => _ = (played.Game.AddBeatHold(0, 0, 1, 2), played.Game.AddBeat(1, 2)));
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit);
        // This tap comes 0.03 s after the other patient's beat, which the hold has hit by itself.
        // The same gap between two real taps makes them one, so the gap must be counted from the
        // last tap and not from the last hit.
        played.PressAt(hit + 1.03);
        played.RunTo(hit + 3);
        Assert.All(played.Game.allHitOffsets, static h => Assert.Equal(OffsetType.Perfect, h.offsetType));
        Assert.Equal(2, played.Game.allHitOffsets.Count);
    }

    [Theory]
    [InlineData(ZVPlayer.CPU, ZVPlayer.P1)]
    [InlineData(ZVPlayer.P1, ZVPlayer.CPU)]
    public void A_held_beat_is_no_burden_for_the_next_player_of_its_row(ZVPlayer first, ZVPlayer second)
    {
        using var played = new PlayedRows(player: first);
        scnGame.tapsOnly = true;
        played.Game.PreBar = bar =>
        {
            // Bar 1 brings the held beat and bar 2 the plain one that checks whether anything of
            // the hold is left over.
            if (bar < 3)
                _ = bar == 1 ? played.Game.AddBeatHold(0, 0, 1, 2) : played.Game.AddBeat(0, 0);
        };
        played.Start();
        var hit = played.Clock.startOfNextBar + 3;
        if (first == ZVPlayer.P1)
            played.PressAt(hit);
        played.RunTo(hit + 0.5);
        Assert.NotNull(played.Game.rows[0].playerBox!.currentHoldBeat);
        // The row changes hands in the middle of the hold, so nobody who began it is there to end
        // it. It must still come out as perfect.
        played.Game.PostChangeRowPlayers(singleplayer: true, [second], null, indexOffset: 0);
        played.RunTo(hit + 2);
        played.Game.PostChangeRowPlayers(singleplayer: true, [ZVPlayer.P1], null, indexOffset: 0);
        // The beat of the next bar, 4 s later. If the hold were still open, this tap could be
        // taken for its end.
        played.PressAt(hit + 4);
        Assert.Equal([OffsetType.Perfect, OffsetType.Perfect], played.Game.allHitOffsets.Select(static h => h.offsetType));
        Assert.Equal(0, played.Game.mistakesManager.mistakes);
    }

    [Fact]
    public void A_patient_who_is_gone_needs_no_release_and_comes_back_with_half_a_heart()
    {
        using var played = new PlayedRows(
            rows: 2,
            level: l =>
            {
                l.levelType = LevelType.Boss;
                l.missesToCrackHeart = 4;
            }
        );
        GC.twoPlayerMode = true;
        played.Game.rows[1].multiplayer = ZVPlayer.P2;
        played.Start(() => played.Game.AddBeatHold(0, 0, 1, 2));
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit);
        // 4 misses are the whole limit, so the patient is gone while the key is still down. The
        // release that follows must then leave no judgement.
        played.Game.currentLevel.DamageHeart(0, 4);
        played.ReleaseAt(hit + 0.5);
        Assert.True(played.Game.rows[0].dead);
        Assert.Empty(played.Game.allHitOffsets);
        var patient = played.Game.rows[0].ent!;
        // Damage to a patient who is gone is not counted, so the misses stay at the limit of 4.
        played.Game.currentLevel.DamageHeart(0);
        Assert.Equal(4, patient.rowMisses);
        played.Game.ReviveDeadRows();
        // Half of 4 misses remain, which shows as frame 3, the same as for a heart that got there
        // by its mistakes.
        Assert.Equal((2, 3), (patient.rowMisses, patient.heart.prevCrackFrame));

        // Beats that come while the bed slides in cost nothing.
        var soon = played.Game.AddBeatOneshot(0, 0)!;
        var later = played.Game.AddBeatOneshot(0, 4)!;
        // Neither beat is pressed. The first is marked dead and costs nothing, and the second, 4
        // units later, shows that misses count again.
        played.RunTo(soon.inputTime + 0.5);
        Assert.Equal((true, 2), (soon.dead, patient.rowMisses));
        played.RunTo(later.inputTime + 0.5);
        Assert.NotEqual(2, patient.rowMisses);
    }

    [Theory]
    [InlineData("before the press")]
    [InlineData("during the hold")]
    [InlineData("after the release")]
    public void Nothing_of_a_held_beat_shows_on_a_hidden_row(string hidden)
    {
        using var played = new PlayedRows();
        played.Start(() => played.Game.AddBeatHold(0, 0, 1, 2));
        var hit = played.Clock.startOfNextBar + 3;
        var row = played.Game.rows[0].ent!;
        HideIf("before the press");
        played.PressAt(hit);
        // The bar of the hold must follow the row: in sight on a visible row, and never begun on
        // one that is already hidden.
        Assert.Equal(row.rowIsVisible, row.holdBar.visible);
        HideIf("during the hold");
        played.ReleaseAt(hit + 0.5);
        HideIf("after the release");
        played.Frame();
        Assert.Equal((false, false, false), (row.playerBox.visible, row.holdBar.visible, row.holdBar.border.visible));

        // Called at each of the three moments, but hides the row only at the one that the case
        // names.
        void HideIf(string now)
        {
            if (hidden == now)
                row.Hide(keepCharacterVisible: false, effects: false);
        }
    }

    [Fact]
    public void A_press_out_of_reach_of_the_earliest_beat_means_the_next_one()
    {
        // The cast gives the list a type, which foreach needs. Each round has its own game,
        // disposed before the next begins.
        foreach (var smart in (ReadOnlySpan<bool>)[true, false])
        {
            using var played = new PlayedRows(level: l => l.noSmartJudgment = !smart);
            played.Start(() => _ = (played.Game.AddBeat(0, 0), played.Game.AddBeat(0, 0.6f)));
            var first = played.Clock.startOfNextBar + 3;
            // The second beat is due 0.6 units or 0.3 s after the first, so this press is exactly
            // on it. With smart judgement it counts there, and without it the earliest beat takes
            // it as very late. The list is read at once, before the first beat can run out.
            played.PressAt(first + 0.3);
            Assert.Equal([smart ? OffsetType.Perfect : OffsetType.VeryLate], played.Game.allHitOffsets.Select(h => h.offsetType));
        }
    }

    /// <summary>
    /// The beats are 0.25 s apart. Without smart judgement the extra press takes the second beat,
    /// the press meant for the second takes the third, and so on, so 7 of the 8 beats are hit too
    /// early. With it, an extra press after 0.02 s is free and one after 0.1 s costs a single
    /// mistake.
    /// </summary>
    [Theory]
    [InlineData(0.02, true, 0)]
    [InlineData(0.1, true, 1)]
    [InlineData(0.1, false, 7)]
    public void One_press_too_many_in_a_fast_row_costs_at_most_one_mistake(double afterFirst, bool smart, int mistakes)
    {
        using var played = new PlayedRows(level: l => l.noSmartJudgment = !smart);
        var presses = new List<double>();
        played.Game.PreBar = bar =>
        {
            for (var i = 0; bar == 1 && i < 8; i++)
                presses.Add(played.Game.AddBeat(0, i / 2f, length: 1)!.inputTime);
        };
        played.Start();
        // Put in second place to keep the times in order. The last entry is still the last beat,
        // which the end of the run is taken from.
        presses.Insert(1, presses[0] + afterFirst);
        foreach (var press in presses)
            played.PressAt(press);
        played.RunTo(presses[^1] + 1);
        Assert.Equal(mistakes, played.Game.mistakesManager.mistakes);
    }

    [Fact]
    public void A_late_press_never_means_a_beat_of_somebody_else()
    {
        using var played = new PlayedRows(rows: 2);
        played.Game.rows[1].singleplayer = ZVPlayer.CPU;
        played.Start(() => _ = (played.Game.AddBeat(0, 0), played.Game.AddBeat(1, 0.3f)));
        var hit = played.Clock.startOfNextBar + 3;
        // The computer's beat is due 0.15 s after the player's, so this press is only 0.05 s away
        // from it and 0.1 s from the right one. The nearest beat must not win where it belongs to
        // another player.
        played.PressAt(hit + 0.1);
        played.RunTo(hit + 1);
        Assert.Equal([OffsetType.SlightlyLate], played.Game.rowsHitOffsets[0].Select(static h => h.offsetType));
    }

    [Fact]
    public void One_press_hits_the_beats_of_all_rows_at_that_time_and_none_that_comes_soon_after()
    {
        using var played = new PlayedRows(rows: 3);
        played.Game.PreBar = bar =>
        {
            // Only the first bar gets beats. The third row's beat comes 0.25 s after the other two
            // and must still be waiting after the press.
            for (var row = 0; bar == 1 && row < 3; row++)
                played.Game.AddBeat(row, row == 2 ? 0.5f : 0);
        };
        played.Start();
        played.PressAt(played.Clock.startOfNextBar + 3);
        Assert.Equal([1, 1, 0], played.Game.rowsHitOffsets.Take(3).Select(r => r.Count));
    }

    [Fact]
    public void A_row_can_hand_its_hits_to_another()
    {
        using var played = new PlayedRows(rows: 2);
        played.Game.rows[0].transferTarget = 1;
        played.Start(() => played.Game.AddBeat(0, 0));
        played.PressAt(played.Clock.startOfNextBar + 3);
        // The hit is recorded for the target row and not for the row that had the beat, and it
        // must sound once, not once for each of the two rows.
        Assert.Equal([0, 1], played.Game.rowsHitOffsets.Take(2).Select(r => r.Count));
        Assert.Single(played.Clock.explosionAudioSources);
    }

    [Fact]
    public void A_bomb_must_be_left_alone()
    {
        foreach (var press in (ReadOnlySpan<bool>)[true, false])
        {
            using var played = new PlayedRows(level: l => l.bombBeats = true);
            played.Start(() => played.Game.AddBeatFreeFlex(0, [7], [1]));
            var hit = played.Clock.startOfNextBar + 1;
            if (press)
                played.PressAt(hit);
            played.RunTo(hit + 1);
            // The judgement is turned round: a press right on the beat counts as missed, and doing
            // nothing counts as perfect.
            Assert.Equal([press ? OffsetType.Missed : OffsetType.Perfect], played.Game.allHitOffsets.Select(h => h.offsetType));
            Assert.Equal(press ? 1 : 0, played.Game.mistakesManager.mistakes);
        }
    }

    [Theory]
    [InlineData(ZVPlayer.CPU, false, 2)]
    [InlineData(ZVPlayer.P1, true, 2)]
    [InlineData(ZVPlayer.P1, true, 0)]
    public void The_computer_and_autoplay_hit_and_hold_everything(ZVPlayer player, bool auto, float hold)
    {
        using var played = new PlayedRows(rows: 2, player: player);
        DebugSettings.instance.Auto = auto;
        played.Game.PreBar = bar =>
        {
            // Three bars with two rows make the 6 judgements expected below. The beat of row 1
            // comes 0.25 s after that of row 0, so where row 0 has a held beat of 0.5 s it falls
            // inside the hold.
            for (var row = 0; row < 2 && bar < 4; row++)
                _ = row == 0 && hold > 0 ? played.Game.AddBeatHold(row, 0, 1, 1) : played.Game.AddBeat(row, row * 0.5f);
        };
        played.Start();
        // The third bar begins 8 s after the first and its beats are due 3 s later, so 14 s leave
        // time for the last hold to end.
        played.RunTo(played.Clock.startOfNextBar + 14);
        Assert.Equal(6, played.Game.allHitOffsets.Count);
        Assert.All(played.Game.allHitOffsets, h => Assert.Equal(OffsetType.Perfect, h.offsetType));
        Assert.Equal(0, played.Game.mistakesManager.mistakes);
        Assert.Empty(played.Game.beats);
        Assert.Null(played.Game.rows[0].playerBox!.currentHoldBeat);
    }

    [Fact]
    public void Beats_under_a_hold_are_hit_with_it()
    {
        using var played = new PlayedRows(rows: 2);
        // The plain beat is due half a second into the hold of 1 s. No press is made for it, and
        // the hold must hit it at its own time.
        played.Start(() => _ = (played.Game.AddBeatHold(0, 0, 1, 2), played.Game.AddBeat(1, 1)));
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit);
        played.ReleaseAt(hit + 1);
        Assert.Equal([OffsetType.Perfect], played.Game.rowsHitOffsets[1].Select(h => h.offsetType));
        Assert.Equal(0, played.Game.mistakesManager.mistakes);
    }

    /// <summary>
    /// On the same level the computer has twice the margin of the player. A multiplier of 0 does
    /// not take the lowest difficulty's margin away: it is still 0.4 s.
    /// </summary>
    [Theory]
    [InlineData(DefibMode.Hard, 2, ZVPlayer.P1, 0.08f)]
    [InlineData(DefibMode.Hard, 2, ZVPlayer.CPU, 0.16f)]
    [InlineData(DefibMode.Unmissable, 0, ZVPlayer.P1, 0.4f)]
    public void Margins_follow_difficulty_and_level(DefibMode mode, float multiplier, ZVPlayer player, float expected)
    {
        using var played = new PlayedRows(level: l => l.hitMarginMultiplier = multiplier);
        scnGame.p1DefibMode = mode;
        Assert.Equal(expected, scnGame.GetHitMargin(player), 5);
    }

    [Fact]
    public void Hearts_crack_with_the_mistakes_and_break()
    {
        using var played = new PlayedRows(level: l => l.missesToCrackHeart = 4);
        var heart = played.Game.rows[0].ent!.heart;
        var frames = new List<int>();
        for (var miss = 1; miss <= 3; miss++)
        {
            // Counting the mistake and cracking the heart are two calls, and both are made for
            // each miss. With a limit of 4 the frames go 2, 3, 4, and the fourth miss breaks the
            // heart and plays its clip instead.
            played.Game.mistakesManager.AddMistake(ZVPlayer.P1, 0, 1);
            played.Game.rows[0].ent!.CrackAdvance(1, ignoreBoss2Hack: false);
            frames.Add(heart.prevCrackFrame);
        }
        Assert.Equal([2, 3, 4], frames);
        played.Game.mistakesManager.AddMistake(ZVPlayer.P1, 0, 1);
        played.Game.rows[0].ent!.CrackAdvance(1, ignoreBoss2Hack: false);
        Assert.True(heart.IsCurrentEntityClip("fastfracture"));
    }

    /// <summary>
    /// The sign gives the direction and the size the degree: negative is early, positive is late,
    /// and 0 leaves the computer perfect. The test presses nothing itself.
    /// </summary>
    [Theory]
    [InlineData(-2, OffsetType.VeryEarly)]
    [InlineData(-1, OffsetType.SlightlyEarly)]
    [InlineData(0, OffsetType.Perfect)]
    [InlineData(2, OffsetType.VeryLate)]
    public void A_clumsy_computer_player_presses_too_early_or_too_late(int clumsiness, OffsetType expected)
    {
        using var played = new PlayedRows(player: ZVPlayer.CPU);
        played.Game.currentLevel.SetClumsyRow(0, clumsiness);
        played.Start(() => played.Game.AddBeat(0, 0));
        played.RunTo(played.Clock.startOfNextBar + 4);
        Assert.Equal([expected], played.Game.rowsHitOffsets[0].Select(static h => h.offsetType));
    }

    [Fact]
    public void Each_pulse_of_a_beat_can_have_its_own_pitch_and_so_can_the_heart()
    {
        using var played = new PlayedRows();
        ZVConstants.data.beatSoundMode = BeatSoundMode.CustomPitchForEachBeat;
        // Index 6 is the seventh pulse, the one that is hit. Pitches are set before Start, because
        // they are read as soon as the beat is added.
        ZVConstants.data.beat_customBeatPitches[6] = 1.25f;
        ZVGameSounds.Set(GameSoundType.HeartExplosion, "Hammer", pitch: 1.5f);
        var pitches = new List<float>();
        played.Start(() => pitches.AddRange(played.Game.AddBeat(0, 0)!.beats.Select(static b => b.audioSource!.pitch)));
        // Compared with another pulse of the same beat, so that a pitch common to all pulses
        // cancels out.
        Assert.Equal(1.25f, pitches[6] / pitches[4], 3);
        played.PressAt(played.Clock.startOfNextBar + 3);
        Assert.Equal(1.5f, Assert.Single(played.Clock.explosionAudioSources).Key.pitch);
    }

    [Theory]
    [InlineData(HeartExplodeType.Disabled)]
    [InlineData(HeartExplodeType.Instant)]
    public void A_heart_that_was_hit_still_explodes_when_the_level_changes_its_hearts_before(HeartExplodeType next)
    {
        using var played = new PlayedRows();
        played.Start(() => played.Game.AddBeat(0, 0));
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit);
        var heart = played.Game.rows[0].ent!.heart;
        // Makes sure that the setting is changed while the heart is still charging, as otherwise
        // the test would prove nothing.
        Assert.True(heart.explodeCharging);
        played.Game.currentLevel.heartExplodeType = next;
        played.RunTo(hit + 2);
        // Charging, size and flash must all be back at rest. A heart left halfway would stay
        // swollen or white.
        Assert.Equal((false, 1, 0), (heart.explodeCharging, heart.transform.localScale.X, heart.sprite.flash));
    }

    [Theory]
    [InlineData("press")]
    [InlineData("hold")]
    [InlineData("release")]
    public void Beats_of_a_patient_who_is_gone_take_no_press_from_another(string how)
    {
        using var played = new PlayedRows(rows: 2);
        played.Game.rows[0].dead = true;
        // The beat of the patient who is gone is put where it could do harm: 0.05 s before the
        // living one's beat, in the middle of the hold, or right where the hold is let go. It must
        // neither take the press nor record a miss.
        played.Start(() =>
            _ = how switch
            {
                "press" => (played.Game.AddBeat(0, 0), played.Game.AddBeat(1, 0.1f)),
                _ => (played.Game.AddBeat(0, how == "hold" ? 1 : 2), played.Game.AddBeatHold(1, 0, 1, 2)),
            }
        );
        var hit = played.Clock.startOfNextBar + 3;
        played.PressAt(hit + (how == "press" ? 0.05 : 0));
        if (how != "press")
            played.ReleaseAt(hit + 0.97);
        played.RunTo(hit + 2);
        Assert.Empty(played.Game.rowsHitOffsets[0]);
        Assert.Equal([OffsetType.Perfect], played.Game.rowsHitOffsets[1].Select(static h => h.offsetType));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_held_beat_that_the_level_stops_needs_no_release(bool auto)
    {
        using var played = new PlayedRows();
        DebugSettings.instance.Auto = auto;
        played.Start(() => played.Game.AddBeatHold(0, 0, 1, 4));
        var hit = played.Clock.startOfNextBar + 3;
        if (!auto)
            played.PressAt(hit);
        played.RunTo(hit + 0.5);
        Assert.NotNull(played.Game.rows[0].playerBox!.currentHoldBeat);
        // Stopped 0.5 s into a hold of 2 s, long before a release is due.
        played.Game.currentLevel.StopAllBeats();
        played.RunTo(hit + 1);
        // Autoplay holds its key by emulation, so stopping the beats must also let that key go, or
        // it would stay down with nothing to release it.
        Assert.False(ZVInput.emuStates[0].GetKey(ZVInput.PlayerEmuKey.IsDown));
        if (!auto)
            played.ReleaseAt(hit + 1.1);
        Assert.Null(played.Game.rows[0].playerBox!.currentHoldBeat);
        Assert.Equal(0, played.Game.mistakesManager.mistakes);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_held_oneshot_that_is_missed_is_heard_also_where_a_short_one_ends_with_it(bool shortFirst)
    {
        using var played = new PlayedRows(type: RowType.Oneshot);
        played.Start(() =>
        {
            // Both oneshots are added at the same place, in either order, and differ only in their
            // hold.
            foreach (var hold in shortFirst ? (ReadOnlySpan<float>)[0, 1] : [1, 0])
                played.Game.AddBeatOneshot(0, 0, 1, holdDuration: hold);
        });
        // Single also checks that just one of the two can still be hit. That one must keep its
        // mistake sound, whichever was added first.
        Assert.False(played.Game.beats.Single(static b => !b.unhittable).dontPlayMistakeSound);
    }

    [Fact]
    public void On_the_lowest_difficulty_one_missed_beat_is_one_mistake()
    {
        using var played = new PlayedRows();
        scnGame.p1DefibMode = DefibMode.Unmissable;
        var presses = new List<double>();
        played.Game.PreBar = bar =>
        {
            for (var i = 0; bar == 1 && i < 8; i++)
                presses.Add(played.Game.AddBeat(0, i / 2f, length: 1)!.inputTime);
        };
        played.Start();
        // The first beat gets no press. With the margin of 0.4 s expected in
        // Margins_follow_difficulty_and_level and beats 0.25 s apart, the press for the second
        // beat is also within reach of the first, and the one gap must not cost a mistake for
        // every beat after it.
        foreach (var press in presses.Skip(1))
            played.PressAt(press);
        played.RunTo(presses[^1] + 1);
        Assert.Equal(1, played.Game.mistakesManager.mistakes);
    }
}
