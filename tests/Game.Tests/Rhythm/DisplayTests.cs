/*
 * Checks what the player sees of the game's state: health bars, the status sign, joined rows, hit
 * strips and particle sparks. Each test builds its own PlayedRows, a running game whose clock it
 * moves with RunTo, Frame or PressAt, changes state through the game's objects and then reads
 * positions, visibility or animation frames. Values that are animated are read only after the
 * clock has moved on, while logical values such as Health can be read at once. The using
 * declaration disposes the game when the test ends.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

public class DisplayTests
{
    /// <summary>
    /// Misses are kept apart from hits. The expected values fit hits divided by the maximum less
    /// the misses: after 4 hits and 2 misses Health is 1 - 4 / (10 - 2) = 0.5 while the shown bar
    /// stays at 0.6, and with 6 misses 1 - 4 / (10 - 6) = 0, which the shown bar follows. The last
    /// call brings the misses up to the whole maximum, and Health must still be 0.
    /// </summary>
    [Fact]
    public void The_bar_of_a_boss_falls_with_hits_and_its_misses_count_only_when_they_end_it()
    {
        using var played = new PlayedRows();
        var bar = played.Game.hpController.bossHP;
        bar.SetMaxHP(10, compensateMisses: true);
        bar.DealDamage(HitType.Hit, 4, instant: true);
        Assert.Equal(0.6f, bar.shownHealth, 4);
        bar.DealDamage(HitType.BigMiss, 2, instant: true);
        Assert.Equal((0.6f, 0.5f), (MathF.Round(bar.shownHealth, 4), bar.Health));
        bar.DealDamage(HitType.BigMiss, 4, instant: true);
        Assert.Equal((0, 0), (bar.shownHealth, bar.Health));
        bar.DealDamage(HitType.BigMiss, 4, instant: true);
        Assert.Equal(0, bar.Health);
    }

    [Fact]
    public void The_bar_of_a_patient_shows_the_heart_that_breaks_first_unless_the_level_counts_all()
    {
        using var played = new PlayedRows(
            rows: 2,
            level: l =>
            {
                l.levelType = LevelType.Boss;
                l.missesToCrackHeart = 8;
            }
        );
        var bars = played.Game.hpController;
        bars.Setup();
        bars.Show(show: true, 1);
        // With 8 misses to a broken heart the rows stand at 6/8 and 4/8. The bar takes the worse
        // one, 1 - 4/8 = 0.5, and not the mean or the sum.
        played.Game.rows[0].ent!.rowMisses = 2;
        played.Game.rows[1].ent!.rowMisses = 4;
        bars.RefreshBars(playRecoverySound: false);
        played.RunTo(played.Now + 1);
        Assert.Equal(0.5f, bars.player1HP.shownHealth, 4);
        Assert.Equal(1, bars.canvasGroup.alpha);
        Assert.Equal(0, bars.rectTransform.anchoredY);
        // Now the misses of both rows are added up: 1 - (2 + 4) / 8 = 0.25. Health is read without
        // moving the clock, so it must change at the refresh itself and not with the animation.
        played.Game.currentLevel.noBossFail = true;
        bars.RefreshBars(playRecoverySound: false);
        Assert.Equal(0.25f, bars.player1HP.Health, 4);
    }

    [Theory]
    [InlineData("Two\nlines")]
    [InlineData("A status that somebody wrote without any thought of its length, because the field took it all, and then some more")]
    public void The_sign_is_as_high_as_its_text_and_hides_all_of_it(string text)
    {
        using var played = new PlayedRows();
        var sign = played.Game.statusText;
        sign.SetStatusText(text);
        Assert.InRange(sign.rect.width, 0, scrVfxControl.CanvasWidth);
        // The lower bound of 1 makes the test fail if nothing was drawn, since empty ink would fit
        // into any sign.
        Assert.InRange(sign.message.inkBounds.width, 1, sign.message.rectTransform.width);
        Assert.InRange(sign.message.inkBounds.height, 1, sign.rect.height - 4);
        sign.Hide();
        played.RunTo(played.Now + 1);
        // Hidden means moved down by at least the sign's own height. A fixed distance would leave
        // the top of a sign with many lines in sight.
        Assert.InRange(sign.rect.anchoredY, -100, -sign.rect.height);
    }

    [Fact]
    public void The_sign_comes_with_a_text_and_goes_when_its_time_is_over()
    {
        using var played = new PlayedRows();
        var sign = played.Game.statusText;
        sign.SetStatusText("Well done", Color.red, 1);
        played.RunTo(played.Now + 0.5);
        Assert.Equal((sign.showYPos, "Well done"), (sign.rect.anchoredY, sign.text));
        // This is 1.5 s after the text was set, half a second past its duration of 1, which leaves
        // time for the slide out.
        played.RunTo(played.Now + 1);
        Assert.Equal(sign.hiddenYPos, sign.rect.anchoredY);
        sign.SetStatusText("Well done");
        sign.SetStatusText("");
        played.RunTo(played.Now + 0.5);
        Assert.Equal(sign.hiddenYPos, sign.rect.anchoredY);
    }

    [Fact]
    public void A_joined_row_shares_its_heart_and_gets_heart_and_patient_back()
    {
        using var played = new PlayedRows(rows: 3, level: l => l.missesToCrackHeart = 10);
        played.RunTo(played.Now + 1);
        // The limit is 10 misses, and the expected frames fit 1 + floor(5 * misses / 10). Joined,
        // the main heart counts the sum: 2 + 3 gives frame 3, and 2 + 3 + 3 gives frame 5. Alone,
        // 2 or 3 misses give frame 2.
        var (main, other, healthy) = (played.Game.rows[0].ent!, played.Game.rows[1].ent!, played.Game.rows[2].ent!);
        (main.rowMisses, other.rowMisses) = (2, 3);
        var joined = new GameObject("joined", main.transform).AddComponent<SpinningRows>().Setup(main);
        joined.Connect(other);
        Assert.Equal((3, false), (main.heart.prevCrackFrame, other.rowIsVisible));
        joined.Connect(healthy);
        Assert.Equal(3, main.heart.prevCrackFrame);
        healthy.rowMisses = 4;
        // Healing a joined row must redraw the heart of the main row, because that is where its
        // misses are shown.
        healthy.Heal(1);
        Assert.Equal(5, main.heart.prevCrackFrame);
        // Healing by nothing still redraws the main heart, which must not fall back to the main
        // row's own 2 misses.
        main.Heal(0);
        Assert.Equal(5, main.heart.prevCrackFrame);
        healthy.Heal(3);
        // A row that lies exactly on the main row leaves the patient there in sight.
        joined.Split(other);
        played.Frame();
        Assert.Equal((true, true, false), (other.rowIsVisible, main.furniture.head.visible, other.furniture.head.visible));
        // At 135 degrees the row points to the left, so its X axis turns negative, but the heart
        // must stay upright for the player.
        joined.spinningRows[main].Rotate(135, 0, Ease.Linear);
        played.Frame();
        Assert.True(main.rowContainer.TransformVector(Vector3.UnitX).X < 0);
        Assert.True(main.heartContainer.TransformVector(Vector3.UnitY).Y > 0.99f);
        joined.Disconnect(other);
        Assert.Equal((2, true, true), (other.heart.prevCrackFrame, other.rowIsVisible, other.character.visible));
        Assert.Equal(2, main.heart.prevCrackFrame);
    }

    [Theory]
    [InlineData(40, 1)]
    [InlineData(41, 2)]
    public void Rows_whose_presses_lie_close_share_a_hit_strip(int apart, int strips)
    {
        using var played = new PlayedRows(rows: 2);
        played.RunTo(played.Now + 1);
        // The limit lies between 40 and 41: presses 40 apart still share one strip.
        played.Game.rows[1].ent!.transform.x += apart;
        played.Game.PreBar = bar =>
        {
            for (var row = 0; bar == 1 && row < 2; row++)
                played.Game.AddBeat(row, 0);
        };
        played.Start();
        played.PressAt(played.Clock.startOfNextBar + 3);
        // The pattern also skips empty slots, as null does not match it.
        Assert.Equal(strips, played.Game.hitStripManager.hitstrips.Count(s => s is { flashing: true }));
    }

    [Fact]
    public void The_sparks_of_a_held_beat_fly_beside_the_row_of_each_player()
    {
        using var played = new PlayedRows(rows: 2);
        GC.twoPlayerMode = true;
        played.Game.rows[1].multiplayer = ZVPlayer.P2;
        played.Game.RepositionRowsAndStrips(instant: true);
        // The rows are flashed one after the other, so that each strip can be found by its main
        // row and compared with that row's own height.
        foreach (var row in played.Game.rows[..2])
        {
            played.Game.hitStripManager.FlashGroup([row], row.GetCurrentPlayer(), isHeldBeat: true);
            played.Frame();
            var strip = played.Game.hitStripManager.hitstrips.Single(s => s?.mainRow == row)!;
            Assert.Equal(row.ent!.yGlobal, strip.leftParticles.transform.position.Y, 2);
        }
    }

    [Fact]
    public void The_sparks_of_a_burnshot_end_with_it_also_if_its_row_is_joined_to_another_meanwhile()
    {
        using var played = new PlayedRows(rows: 2, type: RowType.Oneshot);
        played.Start(() => played.Game.AddBeatOneshot(1, 0, 1, delayBeatOffset: 2, isBurnshot: true));
        var start = played.Clock.startOfNextBar;
        var (main, burning) = (played.Game.rows[0].ent!, played.Game.rows[1].ent!);
        // Taken before the join, so that the same particles are checked even if joining changes
        // what the row shows.
        var sparks = burning.oneshotRowController.charSparks;
        played.RunTo(start + 0.7);
        Assert.NotEqual(0, sparks.rate);
        // Joined while the sparks are flying. The end of the burnshot must still reach the sparks
        // of the row that was taken in.
        new GameObject("joined", main.transform).AddComponent<SpinningRows>().Setup(main).Connect(burning);
        played.RunTo(start + 2);
        Assert.Equal(0, sparks.rate);
    }
}
