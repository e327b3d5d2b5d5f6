/*
 * Checks the editor's model on its own, without a scene or files. EditedLevel.At makes an event at
 * a bar and beat, and EditedLevel.Open puts such events into a small level with three rows and
 * some decorations and returns its model. The tests then act through parts of the model such as
 * rows, sprites, selection, clipboard and history, and read the outcome from the document. These
 * parts share the selection and the last used row and decoration, so a test sets those before it
 * deletes or pastes. The clipboard outlives the opening of another level.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class EditorModelTests
{
    [Fact]
    public void Everything_that_refers_to_a_row_follows_it()
    {
        // The events, the condition and the tag below refer to row 2 in different ways: as a
        // target, as a place in an array, as the event's own row and as a number inside text. Each
        // has to change when rows shift.
        var spinning = EditedLevel.At<LevelEvent_SpinningRows>(1, 1);
        spinning.toRow = 2;
        var players = EditedLevel.At<LevelEvent_ChangePlayersRows>(1, 1);
        (players.players[0], players.players[2]) = (ZVPlayer.P1, ZVPlayer.P2);
        players.cpuMarkers[2] = Character.Vuzuz;
        var beat = EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1, row: 2);
        var model = EditedLevel.Open(spinning, players, beat);
        // Row 2 copies row 1. This index follows a different row than the others, and is checked
        // once row 1 has moved.
        model.document.rowsData[2].mimicsRow = true;
        model.document.rowsData[2].rowToMimic = 1;
        var condition = (Conditional_LastHit)model.conditions.AddNew(ConditionalType.LastHit);
        condition.row = 2;
        beat.tag = "[onHit][row2]";

        // The new row is the last of its room, so those of later rooms move down.
        model.rows.AddNewRow(new LevelEvent_MakeRow { room = 0 });
        Assert.Equal((3, 3, 3), (beat.row, spinning.toRow, condition.row));
        // The entry of row 2 moves to place 3, and the new row at place 2 starts with NoChange
        // instead of inheriting P2.
        Assert.Equal([ZVPlayer.P1, ZVPlayer.NoChange, ZVPlayer.NoChange, ZVPlayer.P2], players.players[..4]);
        Assert.Equal(Character.Vuzuz, players.cpuMarkers[3]);
        Assert.Equal("[onHit][row3]", beat.tag);
        // The lists of blocks per row have to shift along with the row numbers in the events.
        Assert.Equal([model.BlockOf<LevelEvent_AddClassicBeat>()], model.document.eventControls_rows[3]);

        model.rows.lastUsedRow = 0;
        // The first row has nowhere to go, so the move reports false.
        Assert.False(model.rows.MoveRowVertically(model.document.rowsData[0], VerticalDirection.Up));
        Assert.True(model.rows.MoveRowVertically(model.document.rowsData[0], VerticalDirection.Down));
        // Rows 0 and 1 changed places. The last used row followed from 0 to 1, and the copied row
        // went from 1 to 0.
        Assert.Equal((1, 0), (model.rows.lastUsedRow, model.document.rowsData[3].rowToMimic));

        model.rows.lastUsedRow = 0;
        // Row 0 is now the one being copied. Its deletion moves row 3 back to 2 and ends the
        // copying, as there is nothing left to copy.
        model.rows.DeleteRowClick();
        Assert.Equal((2, 2, 2), (beat.row, spinning.toRow, condition.row));
        Assert.Equal((ZVPlayer.P2, Character.Vuzuz), (players.players[2], players.cpuMarkers[2]));
        Assert.False(model.document.rowsData[2].mimicsRow);
    }

    [Fact]
    public void Deleting_a_row_deletes_its_events_and_aims_others_at_an_existing_row()
    {
        // This event sits on row 1, while the beat and the MoveRow sit on row 0 and are deleted
        // with it.
        var aimed = EditedLevel.At<LevelEvent_SpinningRows>(1, 1, row: 1);
        var model = EditedLevel.Open(aimed, EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1), EditedLevel.At<LevelEvent_MoveRow>(2, 1));
        var condition = (Conditional_LastHit)model.conditions.AddNew(ConditionalType.LastHit);
        condition.row = 0;
        model.rows.lastUsedRow = 0;
        model.rows.DeleteRowClick();
        Assert.Same(aimed, model.document.eventControls.Single().levelEvent);
        // The event follows its row from 1 to 0, and its target has to be a row that exists. The
        // condition widens to AnyRow, because keeping 0 would tie it to a different row.
        Assert.Equal((0, 0, Conditional_LastHit.AnyRow), (aimed.row, aimed.toRow, condition.row));
    }

    [Fact]
    public void Events_of_a_decoration_follow_it()
    {
        var (lamp, door) = (EditedLevel.At<LevelEvent_Move>(1, 1), EditedLevel.At<LevelEvent_Tint>(1, 1));
        (lamp.target, door.target) = ("lamp", "door");
        var model = EditedLevel.Open(lamp, door);
        model.sprites.lastUsedSprite = "cat";
        model.sprites.DeleteSpriteClick();
        // No event belongs to the cat, but its removal closes the gap, so the row numbers of lamp
        // and door have to fit the new order.
        Assert.Equal((0, 1), (lamp.row, door.row));
        model.sprites.lastUsedSprite = "lamp";
        model.sprites.DeleteSpriteClick();
        // The Move goes with the lamp, and the door takes place 0 with its Tint.
        Assert.Equal([model.BlockOf<LevelEvent_Tint>()], model.document.eventControls_sprites[0]);
    }

    [Fact]
    public void Pasted_texts_get_an_id_of_their_own()
    {
        var (text, next) = (EditedLevel.At<LevelEvent_FloatingText>(5, 1), EditedLevel.At<LevelEvent_AdvanceText>(6, 2));
        // The shared id is what ties the AdvanceText to its text.
        text.id = next.id = 3;
        var model = EditedLevel.Open(text, next);
        model.selection.SelectEventControls(model.document.eventControls.ToArray());
        model.clipboard.Copy();
        model.clipboard.Paste(onNextBar: true);

        var pasted = model.selection.selectedControls.Select(block => block.levelEvent).ToArray();
        // The copied events end in bar 6, so pasting starts in bar 7. Both move by two bars, 5 to
        // 7 and 6 to 8, and keep their beats.
        Assert.Equal([(7, 1f), (8, 2f)], pasted.Select(levelEvent => (levelEvent.bar, levelEvent.beat)));
        // Both copies get the same new id, so they belong together and not to the originals, which
        // keep 3.
        Assert.Equal((0, 0), (((LevelEvent_FloatingText)pasted[0]).id, ((LevelEvent_AdvanceText)pasted[1]).id));
        Assert.Equal(3, next.id);
        // Deleting a text deletes what advances it.
        model.events.DeleteEventControl(model.selection.selectedControls[0], selectControlToTheLeft: false, sound: false);
        // The copied AdvanceText went with the copied text, while the originals are untouched.
        Assert.Equal([text, next], model.document.eventControls.Select(block => block.levelEvent));
    }

    [Fact]
    public void Conditions_travel_with_copied_events()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1));
        var flash = model.document.eventControls[0];
        model.conditions.Attach(flash, model.conditions.AddNew(ConditionalType.LastHit).id, null, state: true);
        model.selection.SelectEventControl(flash, sound: false);
        model.clipboard.Copy();
        var other = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        // Takes id 1 in the second level, so the condition that arrives with the event needs
        // another number.
        other.conditionals.Add(new Conditional_Language { id = 1 });
        model.Open(other);
        // The first paste brings the condition along as id 2. The second has to find and reuse it,
        // or the list below would have three entries.
        for (var i = 0; i < 2; i++)
        {
            model.clipboard.Paste();
            // The event stores ~2, which is -3, so the complemented form has to survive the change
            // of number.
            Assert.Equal([~2], model.selection.selectedControl!.levelEvent.conditionals);
        }
        Assert.Equal([ConditionalType.Language, ConditionalType.LastHit], model.document.conditionals.Select(static c => c.type));

        // A new condition doesn't take the place of the deleted one in events that are pasted later.
        model.clipboard.Copy();
        model.conditions.Delete(2);
        Assert.Equal(3, model.conditions.AddNew(ConditionalType.Custom).id);
    }

    /// <summary>
    /// The beat comes from row 0 and is pasted with row 2 selected. A classic row takes it, and a
    /// oneshot row must not get it.
    /// </summary>
    [Theory]
    [InlineData(RowType.Classic, 1)]
    [InlineData(RowType.Oneshot, 0)]
    public void Beats_are_pasted_on_the_selected_row_if_they_fit(RowType type, int expected)
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1));
        model.selection.SelectEventControl(model.document.eventControls[0], sound: false);
        model.clipboard.Copy();
        model.document.rowsData[2].rowType = type;
        model.rows.lastUsedRow = 2;
        model.clipboard.Paste();
        Assert.Equal(expected, model.document.eventControls_rows[2].Count);
    }

    [Fact]
    public void New_events_and_copies_go_to_the_row_that_was_selected_last()
    {
        var model = EditedLevel.Open(
            EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1),
            EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1, row: 1)
        );
        // Makes row 1 the last used one, so that the selection by box below has something to
        // change.
        model.selection.SelectEventControl(model.document.eventControls[1], sound: false);
        // A box selects without a click.
        model.selection.SelectEventControls([model.document.eventControls[0]]);
        model.clipboard.Copy();
        model.clipboard.Paste(onNextBar: true);
        // The original and its copy. Had the box not updated the last used row, the copy would lie
        // on row 1.
        Assert.Equal(2, model.document.eventControls_rows[0].Count);

        model.rows.lastUsedRow = 1;
        foreach (var (tab, type) in new[] { (Tab.Sprites, LevelEventType.Tint), (Tab.Actions, LevelEventType.MoveRow) })
        {
            model.ShowTab(tab);
            // Creates a place without a type, which the next call turns into the event.
            model.events.CreateInCell(2, 2);
            model.events.SetLevelEventControlType(type, copyRow: false);
        }
        // The decoration event made in between must not disturb the last used row, so the MoveRow
        // still lands on row 1.
        Assert.Equal(1, model.BlockOf<LevelEvent_MoveRow>().levelEvent.row);
    }

    [Fact]
    public void A_text_that_is_cut_and_pasted_keeps_its_lines()
    {
        var (text, next) = (EditedLevel.At<LevelEvent_FloatingText>(5, 1), EditedLevel.At<LevelEvent_AdvanceText>(6, 2));
        text.id = next.id = 3;
        var model = EditedLevel.Open(text, next);
        // Only the text is selected, although deleting a text also deletes what advances it. After
        // cutting and pasting, an AdvanceText has to be there with the id of the pasted text.
        model.selection.SelectEventControl(model.BlockOf<LevelEvent_FloatingText>(), sound: false);
        model.clipboard.Cut();
        model.clipboard.Paste();
        var pasted = (LevelEvent_FloatingText)model.BlockOf<LevelEvent_FloatingText>().levelEvent;
        Assert.Equal(pasted.id, ((LevelEvent_AdvanceText)model.BlockOf<LevelEvent_AdvanceText>().levelEvent).id);
    }

    [Fact]
    public void An_event_for_all_rows_selects_none()
    {
        var model = EditedLevel.Open(new LevelEvent_TintRows(), EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1));
        model.selection.SelectEventControl(model.BlockOf<LevelEvent_AddClassicBeat>(), sound: false);
        model.clipboard.Copy();
        // Replaces the row that selecting the beat had set, so that no row is selected any more.
        model.selection.SelectEventControl(model.BlockOf<LevelEvent_TintRows>(), sound: false);
        model.rows.DeleteRowClick();
        model.clipboard.Paste();
        // All three rows are still there, since the deletion had no row to act on. The paste works
        // nevertheless and adds one event to the two.
        Assert.Equal((3, 3), (model.document.rowsData.Count, model.document.eventControls.Count));
    }

    [Fact]
    public void A_place_that_waits_for_its_event_goes_with_its_page_and_its_decoration()
    {
        var model = EditedLevel.Open();
        model.ShowTab(Tab.Sprites);
        model.events.CreateInCell(2, 1);
        // Leaving the page drops the waiting place, which would otherwise remain where nobody sees
        // it.
        model.ShowPage(Tab.Sprites, 3);
        Assert.Empty(model.document.eventControls);
        model.ShowPage(Tab.Sprites, 0);
        model.events.CreateInCell(2, 1);
        // On page 0 the place belongs to a decoration, and goes when that one is deleted.
        model.sprites.DeleteSpriteClick();
        Assert.Empty(model.document.eventControls);
    }

    [Fact]
    public void A_place_without_a_type_becomes_an_event_and_is_no_step_until_then()
    {
        var model = EditedLevel.Open();
        model.place.tab = Tab.Actions;
        var mark = model.events.AddNewEventControl(new LevelEvent_Base { barAndBeat = new BarAndBeat(3, 2.5f), y = 1 }, Tab.Actions);
        model.selection.SelectEventControl(mark, sound: false);
        // Giving up the selection discards the place. It must leave no step behind, or an undo
        // would appear to do nothing.
        model.selection.DeselectAllEventControls(sound: false);
        Assert.Empty(model.document.eventControls);
        Assert.Empty(model.history.undoStates);

        mark = model.events.AddNewEventControl(new LevelEvent_Base { barAndBeat = new BarAndBeat(3, 2.5f), y = 1 }, Tab.Actions);
        model.selection.SelectEventControl(mark, sound: false);
        model.events.SetLevelEventControlType(LevelEventType.MoveCamera, copyRow: false);
        var camera = model.selection.selectedControl!.levelEvent;
        // The new event takes bar, beat and height from the place it fills.
        Assert.Equal((3, 2.5f, 1), (camera.bar, camera.beat, camera.y));
        // One undo removes the event entirely and doesn't bring the empty place back.
        model.history.Undo();
        Assert.Empty(model.document.eventControls);
    }

    [Fact]
    public void Columns_follow_the_lengths_of_bars()
    {
        var shorter = EditedLevel.At<LevelEvent_SetCrotchetsPerBar>(3, 1);
        // Bars have eight beats until bar 3, which has four, as do those after it.
        shorter.crotchetsPerBar = 4;
        var grid = EditedLevel.Open(shorter).grid;
        // A beat is 14 wide, so bar 2 starts at 8 * 14 = 112. Bar 4 starts after 8 + 8 + 4 = 20
        // beats, at 280.
        Assert.Equal(112, grid.GetPosXFromBarAndBeat(new BarAndBeat(2, 1)));
        Assert.Equal(20 * 14, grid.GetPosXFromBarAndBeat(new BarAndBeat(4, 1)));
        // 290 is 10 past the start of bar 4, and 10 / 14 is about 0.71 beats. Beats count from 1,
        // which gives 1.71.
        Assert.Equal((4, 1.71f), Rounded(grid.GetBarAndBeatWithPosX(290)));
        // Bar 2 has only eight beats, so its beat 10 is beat 2 of bar 3.
        Assert.Equal((3, 2f), Rounded(grid.FixBarAndBeat(new BarAndBeat(2, 10))));
        // Positions that need no correction keep their exact numbers.
        Assert.Equal(new BarAndBeat(3, 4.3333335f), grid.FixBarAndBeat(new BarAndBeat(3, 4.3333335f)));

        static (int, float) Rounded(BarAndBeat position) => (position.bar, MathF.Round(position.beat, 2));
    }

    [Fact]
    public void Blocks_are_found_where_they_are_visible()
    {
        var text = EditedLevel.At<LevelEvent_FloatingText>(1, 1);
        // Makes the text reach across the ranges below, so it has to be found far from where it
        // starts.
        text.fadeOutDuration = 900;
        var flash = EditedLevel.At<LevelEvent_Flash>(100, 1);
        var model = EditedLevel.Open(text, flash);
        // Ranges are counted in beats from the start. Bar 100 begins after 99 * 8 = 792 of them.
        Assert.Equal([text, flash], Between(790, 800));
        Assert.Equal([text], Between(300, 310));
        model.BlockOf<LevelEvent_Flash>().bar = 40;
        // The search has to notice the new bar. Bar 40 begins after 39 * 8 = 312 beats.
        model.BlockOf<LevelEvent_Flash>().UpdateUI();
        Assert.Equal([text, flash], Between(300, 320));
        // Other lengths of bars move everything after them.
        model.events.CreateEventControl(new LevelEvent_SetCrotchetsPerBar { crotchetsPerBar = 4 }, Tab.Song);
        // With four beats per bar, bar 40 begins after 39 * 4 = 156, although the flash itself
        // wasn't touched.
        Assert.Equal([text, flash], Between(150, 160));

        IEnumerable<LevelEvent_Base> Between(double from, double to)
        {
            var found = new List<LevelEventControl_Base>();
            // FindBlocks adds its results to the list it is given, so each search starts with a
            // fresh one.
            model.document.FindBlocks(Tab.Actions, from, to, found);
            return found.Select(block => block.levelEvent);
        }
    }

    [Fact]
    public void Blocks_are_found_after_each_undo()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1));
        // Each creation is a step of its own, while the flash the level was opened with is none.
        // Three undos therefore lead from four events to one.
        for (var bar = 2; bar <= 4; bar++)
            model.events.CreateEventControl(EditedLevel.At<LevelEvent_Flash>(bar, 1), Tab.Actions);
        for (var left = 3; left > 0; left--)
        {
            model.history.Undo();
            var found = new List<LevelEventControl_Base>();
            // Bar 4 begins at beat 24, so the range covers every flash, and one that was undone
            // but still indexed would be counted.
            model.document.FindBlocks(Tab.Actions, 0, 100, found);
            Assert.Equal(left, found.Count);
        }
    }

    [Fact]
    public void Events_of_another_level_are_pasted_for_a_row_and_a_decoration_that_exist()
    {
        var (move, lift) = (EditedLevel.At<LevelEvent_Move>(1, 1), EditedLevel.At<LevelEvent_MoveRow>(1, 1, row: 2));
        move.target = "door";
        var model = EditedLevel.Open(move, lift);
        model.selection.SelectEventControls(model.document.eventControls.ToArray());
        model.clipboard.Copy();
        var other = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        other.rows.Add(new LevelEvent_MakeRow());
        model.Open(other);
        model.clipboard.Paste();
        // The level has a row but no decoration, so the Move has nothing to act on and is left
        // out.
        Assert.IsType<LevelEvent_MoveRow>(model.document.eventControls.Single().levelEvent);

        other = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        other.rows.Add(new LevelEvent_MakeRow());
        other.sprites.Add(new LevelEvent_MakeSprite { spriteId = "sun" });
        model.Open(other);
        model.clipboard.Paste();
        // Now there is a decoration, though none called door, so the Move is aimed at the one that
        // exists.
        Assert.Equal("sun", model.BlockOf<LevelEvent_Move>().levelEvent.target);
        // Row 2 doesn't exist here either, and the event falls back to row 0.
        Assert.Equal(0, model.BlockOf<LevelEvent_MoveRow>().levelEvent.row);
    }
}
