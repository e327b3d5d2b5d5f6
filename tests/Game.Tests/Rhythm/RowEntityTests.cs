/*
 * Follows the look of a row in a running headless scene: the frost and ice of a freezeshot, and
 * the length of a row. The frozen tests add one delayed oneshot while bar 1 is prepared, then move
 * the clock to moments before, during and after the freeze and look at the visible sprites.
 * Hiding, showing or joining the row in between must not leave the ice out of step with the
 * patient. The last two tests call the row directly and need no beats.
 */
using Xunit;

namespace Zomvara.Game.Tests.Rhythm;

/// <summary>A beat lasts half a second.</summary>
public class RowEntityTests
{
    /// <summary>The last row freezes in the first bar.</summary>
    private static PlayedRows WithFrozenRow(int rows = 1)
    {
        var played = new PlayedRows(rows: rows, type: RowType.Oneshot);
        played.Game.PreBar = bar =>
        {
            // The hook runs for later bars too, and without this check each of them would freeze
            // the row again. It has to be set before Start, which prepares bar 1 at once.
            if (bar == 1)
                played.Game.AddBeatOneshot(rows - 1, 0, 1, delay: 2);
        };
        return played;
    }

    [Fact]
    public void A_frozen_row_has_frost_from_its_first_cue_on_and_ice_only_while_the_patient_is_there()
    {
        using var played = WithFrozenRow();
        var row = played.Game.rows[0].ent!;
        played.Start();
        // Read once, right after Start, while the next bar is still bar 1. The clock moves this
        // value on when it prepares later bars.
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 0.1);
        var look = row.blanket.sprite.look!;
        Assert.NotNull(look.overlayTexture);
        Assert.InRange(look.overlayTexturePower, 0.2f, 0.8f);
        Assert.False(row.iceBlock!.visible);
        played.RunTo(start + 0.6);
        Assert.True(row.iceBlock.visible);

        row.Hide(keepCharacterVisible: false, effects: false);
        Assert.False(row.iceBlock.visible);
        // By now the ice would have burst. As the row was hidden before, no pieces may fly from an
        // empty place.
        played.RunTo(start + 1.55);
        Assert.DoesNotContain(row.freezeshotIceController.sprites, static piece => piece.visible);
    }

    [Fact]
    public void A_frozen_patient_who_comes_back_is_still_in_the_ice_until_it_bursts()
    {
        using var played = WithFrozenRow();
        var row = played.Game.rows[0].ent!;
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 0.6);
        row.Hide(keepCharacterVisible: false, effects: false);
        row.Show(ShowAnimationType.FullAnimation, setup: false, keepCharacterVisible: true);
        Assert.True(row.iceBlock!.visible);
        played.RunTo(start + 0.7);
        // 0.1 s after Show the patient is still sliding in from the left, so x is below 0. The ice
        // must have the same x in the middle of the slide, not just at its end.
        Assert.InRange(row.character.transform.x, -99, -1);
        Assert.Equal(row.character.transform.x, row.freezeshotIceController.transform.x);
        played.RunTo(start + 1.55);
        Assert.False(row.iceBlock.visible);
        Assert.Contains(row.freezeshotIceController.sprites, static piece => piece.visible);
    }

    [Fact]
    public void A_row_that_is_joined_to_another_while_it_is_frozen_comes_back_without_ice()
    {
        using var played = WithFrozenRow(rows: 2);
        var (main, row) = (played.Game.rows[0].ent!, played.Game.rows[1].ent!);
        played.Start();
        var start = played.Clock.startOfNextBar;
        played.RunTo(start + 0.6);
        Assert.True(row.iceBlock!.visible);
        // The row is joined while its ice is visible and is let go after the moment of the burst.
        // The ice has to be cleared although the row was not on its own at that moment.
        var joined = new GameObject("joined", main.transform).AddComponent<SpinningRows>().Setup(main);
        joined.Connect(row);
        played.RunTo(start + 1.55);
        joined.Disconnect(row);
        Assert.Equal((true, false), (row.character.visible, row.iceBlock.visible));
    }

    [Fact]
    public void A_characters_own_ice_lies_over_it_and_breaks_into_the_frames_of_its_sheet()
    {
        using var played = new PlayedRows(type: RowType.Oneshot);
        var row = played.Game.rows[0].ent!;
        var ice = row.freezeshotIceController;
        // The sheet is cut into squares of its height, so 400 by 100 gives 4 sprites. The first is
        // the whole block and the other three are the pieces, which is why breaking it hides the
        // first and shows the rest.
        ice.Setup(new Texture2D(400, 100));
        Assert.Equal(4, ice.sprites.Length);
        row.ShowIceBlock(show: true);
        Assert.Equal(row.character.transform.position, ice.iceBlock.transform.position);
        row.ShowIceBlock(show: false);
        Assert.Equal([false, true, true, true], ice.sprites.Select(static piece => piece.visible));

        // A sheet that isn't a row of squares is one block, which doesn't break.
        ice.Setup(new Texture2D(150, 100));
        Assert.Equal((1, new(150, 100)), (ice.sprites.Length, ice.size));
    }

    [Fact]
    public void The_last_length_of_a_row_counts_even_if_an_older_change_takes_longer()
    {
        using var played = new PlayedRows();
        var row = played.Game.rows[0].ent!;
        row.SetRowLength(2, 2);
        played.RunTo(played.Now + 0.5);
        row.SetRowLength(7, 0.5f);
        // Waits until the older change would be over as well. If it still ran, it could pull the
        // row back towards length 2 or leave boxes at a scale other than 1 after the newer one has
        // finished.
        played.RunTo(played.Now + 2.5);
        Assert.Equal(7, row.visualRowLength);
        Assert.All(row.classicRowController.beatboxes, static box => Assert.Equal(1, box.transform.localScale.X));
    }
}
