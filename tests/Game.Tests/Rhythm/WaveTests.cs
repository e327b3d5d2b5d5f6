/*
 * Plays rows of one-shot beats against a test clock and checks the pulse that leads up to a press.
 * Oneshots builds the PlayedRows, and a callback from the test fills bar 1 with beats. A test then
 * calls Start, takes startOfNextBar as its zero and moves on with RunTo, so its offsets are
 * seconds into that bar. One beat lasts half a second.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class WaveTests
{
    [Theory]
    [InlineData(WaveType.BoomAndRush, "Boom", "Rush")]
    [InlineData(WaveType.Spike, "SpikeBoom", "Rush")]
    [InlineData(WaveType.Spring, "SpringBoom", "SpringRush")]
    [InlineData(WaveType.Single, "Single", "Single")]
    public void A_pulse_rises_at_the_cue_rushes_to_the_press_and_is_flat_after_it(WaveType type, string cue, string rush)
    {
        // The cue is on the first beat and the press is due one beat later, at 0.5. The checks
        // therefore lie just after the cue, shortly before the press and one frame behind it.
        using var played = Oneshots(game => game.AddBeatOneshot(0, 0, 1));
        var waves = played.Game.rows[0].ent!.oneshotRowController.waveManager;
        waves.waveType = type;
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 0.02);
        Assert.Equal(cue, waves.firstWave!.waveAnimation!.name);
        played.RunTo(start + 0.45);
        Assert.Equal(rush, waves.firstWave.waveAnimation.name);
        played.PressAt(start + 0.5);
        played.Frame();
        Assert.Equal("Flat", waves.firstWave.waveAnimation.name);
        Assert.Equal([OffsetType.Perfect], played.Game.allHitOffsets.Select(static h => h.offsetType));
    }

    [Fact]
    public void Cues_that_are_hit_together_share_one_pulse_which_rushes_when_the_last_has_come()
    {
        using var played = Oneshots(game =>
        {
            // Cues on beats 0, 1 and 2 wait 3, 2 and 1 beats, so their presses coincide on beat 3,
            // at 1.5 seconds. By 0.6 two cues have come, by 1.4 the third one too.
            for (var cue = 0; cue < 3; cue++)
                game.AddBeatOneshot(0, cue, 3 - cue);
        });
        played.Start();
        var start = played.Clock.startOfNextBar;
        var waves = played.Game.rows[0].ent!.oneshotRowController.waveManager;
        played.RunTo(start + 0.6);
        Assert.Equal((2, "Boom"), (waves.firstWave!.friendsAdded, waves.firstWave.waveAnimation!.name));
        Assert.All(waves.allWaves.Skip(1), static w => Assert.Null(w.assignedBeat));
        played.RunTo(start + 1.4);
        Assert.Equal((3, "Rush"), (waves.firstWave.friendsAdded, waves.firstWave.waveAnimation.name));
    }

    [Fact]
    public void A_frozen_pulse_waits_and_its_rush_with_it()
    {
        // A delay of one beat moves the press from 0.5 to 1.0. The pulse freezes at about 0.5,
        // which makes 0.4 seconds of frost by 0.9.
        using var played = Oneshots(game => game.AddBeatOneshot(0, 0, 1, delay: 1));
        played.Start();
        var start = played.Clock.startOfNextBar;
        var wave = played.Game.rows[0].ent!.oneshotRowController.firstWave!;
        played.RunTo(start + 0.3);
        Assert.True(wave.freezeshotAndNotFrozenYet);
        played.RunTo(start + 0.9);
        Assert.True(wave.frozen);
        Assert.Equal(0.4, wave.timeSpentFrozen, 1);
        played.PressAt(start + 1);
        Assert.Equal(0, played.Game.mistakesManager.mistakes);
    }

    [Fact]
    public void A_quick_pulse_leaves_shadows_that_show_on_the_cloth()
    {
        using var played = Oneshots(game => game.AddBeatOneshot(0, 0, 0.5f));
        played.Start();
        var row = played.Game.rows[0].ent!;
        // Half a beat of interval puts the press at 0.25, so this looks at the pulse just before
        // it ends.
        played.RunTo(played.Clock.startOfNextBar + 0.24);
        var shadows = row.oneshotRowController.waveManager.shadows.Where(static s => s.Line.visible).ToList();
        Assert.NotEmpty(shadows);
        Assert.All(shadows, shadow => Assert.NotEqual(row.tones.Light, shadow.Line.lineColor.WithAlpha(1)));
    }

    private static PlayedRows Oneshots(Action<TestGame> firstBar)
    {
        var played = new PlayedRows(type: RowType.Oneshot);
        // Has to be set before Start, because the beats of bar 1 are added from this callback.
        // Other bars stay empty.
        played.Game.PreBar = bar =>
        {
            if (bar == 1)
                firstBar(played.Game);
        };
        return played;
    }
}
