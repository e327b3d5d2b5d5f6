/*
 * Checks the rules of the timeline on the model alone, with no frames or pointer. A level is
 * opened around a few events, and the tests then drag blocks, select, filter, paste or undo by
 * calling the model. The model edits the very events that were handed in, so results are read from
 * them directly, but after an undo the tests ask the model for its blocks again. Columns count
 * from 0 and beats from 1, and a bar has eight beats unless an event changes that.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class TimelineTests
{
    /// <summary>
    /// The steps a beat is divided into while dragging, so movements come out in multiples of 0.25.
    /// </summary>
    private const int Quarters = 4;

    [Fact]
    public void Dragged_blocks_keep_their_distances_and_stop_at_the_start()
    {
        var (first, second) = (EditedLevel.At<LevelEvent_Flash>(1, 2), EditedLevel.At<LevelEvent_Stutter>(1, 4.5f));
        var model = EditedLevel.Open(first, second);
        model.place.tab = Tab.Actions;
        model.selection.SelectEventControls(model.document.eventControls);
        var drag = new BlockDrag(model, model.BlockOf<LevelEvent_Stutter>(), DraggingPosition.Middle, 3.6, 0, Quarters);

        // A tenth of a beat is less than half a step, so nothing moves. The null says so, and no
        // undo state may be left behind for it.
        Assert.Null(drag.MoveTo(3.7, 0));
        Assert.Empty(model.history.undoStates);
        Assert.NotNull(drag.MoveTo(4.4, 1));
        // From 3.6 to 4.4 is 0.8 beats, which the grid makes 0.75: beat 2 becomes 2.75 and 4.5
        // becomes 5.25.
        Assert.Equal((2.75f, 5.25f), (first.beat, second.beat));
        Assert.Equal((1, 1), (first.y, second.y));
        drag.MoveTo(-20, 1);
        // The first event stops at beat 1, one beat before its old place, and that limits the
        // whole group. The second therefore goes to 3.5, still 2.5 beats behind.
        Assert.Equal((1, 3.5f), (first.beat, second.beat));
        drag.End();

        // All movements between grabbing and End make one undo state, so one undo leads back to
        // 4.5.
        Assert.Single(model.history.undoStates);
        model.history.Undo();
        Assert.Equal(4.5f, model.BlockOf<LevelEvent_Stutter>().beat);
    }

    [Fact]
    public void A_beat_that_is_rounded_up_past_its_bar_is_the_first_of_the_next()
    {
        var flash = EditedLevel.At<LevelEvent_Flash>(1, 8.6f);
        // With whole beats, 8.6 becomes 9, but the bar ends after beat 8. The place must be
        // written as beat 1 of bar 2.
        EditedLevel.Open(flash).BlockOf<LevelEvent_Flash>().SnapBeatToGrid(1);
        Assert.Equal(new BarAndBeat(2, 1), flash.barAndBeat);
    }

    [Fact]
    public void Beats_are_stretched_at_their_edges()
    {
        var beat = EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1);
        var model = EditedLevel.Open(beat);
        Drag(model, DraggingPosition.Right, 6.9, 9.9);
        // Six ticks lie between the start and the hit, so three beats more at the right edge add
        // half a beat to each tick.
        Assert.Equal(1.5f, beat.tick);
        // The hit stays where it is.
        Drag(model, DraggingPosition.Left, 0, 3);
        // The hit was at 1 + 6 * 1.5 = 10 and still is, as 4 + 6 * 1 = 10.
        Assert.Equal((4, 1), (beat.beat, beat.tick));

        // With a length of 1 there are no ticks to stretch between the start and the hit, so the
        // drag below must leave the tick as it is.
        beat.length = 1;
        Drag(model, DraggingPosition.Right, 3.9, 9.9);
        Assert.Equal(1, beat.tick);
    }

    [Fact]
    public void The_last_hit_of_a_repeated_shot_stays_when_its_begin_is_dragged_too_far()
    {
        var shot = EditedLevel.At<LevelEvent_AddOneshotBeat>(1, 1);
        shot.loops = 3;
        Drag(EditedLevel.Open(shot), DraggingPosition.Left, 0, 4);
        // The start follows the pointer only to beat 2, where the tick has shrunk to 0. Going on
        // to beat 5 would need a negative tick or push the last hit along.
        Assert.Equal((2, 0), (shot.beat, shot.tick));
    }

    [Fact]
    public void A_frozen_shot_is_stretched_to_the_start_by_one_quick_movement()
    {
        var shot = EditedLevel.At<LevelEvent_AddOneshotBeat>(1, 5);
        shot.freezeBurnMode = FreezeBurnMode.Freezeshot;
        shot.Validate();
        // Drag makes a single movement, so the start goes from beat 5 to beat 1 in one leap,
        // without the places between that a slow hand would pass.
        Drag(EditedLevel.Open(shot), DraggingPosition.Left, 4, 0);
        Assert.Equal((1, 5), (shot.beat, shot.tick));
    }

    [Fact]
    public void A_oneshot_is_repeated_as_often_as_its_corner_is_dragged_past_its_interval()
    {
        var shot = EditedLevel.At<LevelEvent_AddOneshotBeat>(1, 1);
        var model = EditedLevel.Open(shot);
        Drag(model, DraggingPosition.TopRight, 2, 8);
        Assert.Equal(3, shot.loops);
        // Six columns gave three repeats above. With an interval of 0 there is nothing to divide
        // the distance by, so the number must stay at 3.
        shot.interval = 0;
        Drag(model, DraggingPosition.TopRight, 2, 30);
        Assert.Equal(3, shot.loops);
    }

    [Fact]
    public void A_copy_that_is_dragged_away_and_back_does_not_stay()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 2));
        model.place.tab = Tab.Actions;
        var block = model.BlockOf<LevelEvent_Flash>();
        var drag = Grab(model, DraggingPosition.Middle, 1.5, copies: true);
        drag.MoveTo(4.5, 1);
        // The copy exists as soon as the drag has moved, not only at its end. Back at the start it
        // has to go again, leaving the very same block, selected.
        Assert.Equal(2, model.document.eventControls.Count);
        drag.MoveTo(1.5, 0);
        drag.End();
        Assert.Equal([block], model.document.eventControls);
        Assert.Equal([block], model.selection.selectedControls);
    }

    [Theory]
    [InlineData(6, 1)]
    [InlineData(9, 2)]
    public void Of_copies_that_are_stretched_only_those_stay_that_became_longer(double to, int beats)
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1), EditedLevel.At<LevelEvent_Flash>(1, 2));
        // Both events are copied, but a flash has no length to stretch, so its copy is dropped in
        // both cases. The beat's copy stays only when the edge really moves, from 6 to 9.
        var drag = Grab(model, DraggingPosition.Right, 6, copies: true);
        drag.MoveTo(to, 0);
        drag.End();
        Assert.Single(model.document.EventsOf<LevelEvent_Flash>());
        Assert.Equal(beats, model.document.EventsOf<LevelEvent_AddClassicBeat>().Count());
        model.history.Undo();
        Assert.Equal(2, model.document.eventControls.Count);
    }

    [Fact]
    public void Beats_only_go_to_rows_of_their_kind()
    {
        var beat = EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1);
        var model = EditedLevel.Open(beat);
        model.place.tab = Tab.Rows;
        model.document.rowsData[1].rowType = RowType.Oneshot;
        var drag = Grab(model, DraggingPosition.Middle, 0.5);
        drag.MoveTo(0.5, 1);
        // The beat stays in row 0, and the drag remembers the line that refused it. Without a
        // refusal, this is -1.
        Assert.Equal((0, 1), (beat.row, drag.refusedLine));
        model.document.rowsData[1].rowType = RowType.Classic;
        // The pointer goes back to the first line, so that the next call is a real change of line
        // and the row is judged anew by its new kind.
        drag.MoveTo(0.5, 0);
        drag.MoveTo(0.5, 1);
        Assert.Equal((1, -1), (beat.row, drag.refusedLine));
        Assert.Equal([model.BlockOf<LevelEvent_AddClassicBeat>()], model.document.eventControls_rows[1]);
    }

    [Fact]
    public void A_new_beat_repeats_the_selected_one()
    {
        var model = EditedLevel.Open(new LevelEvent_AddClassicBeat { barAndBeat = new(1, 1), tick = 0.5f });
        model.place.tab = Tab.Rows;
        model.selection.SelectEventControls(model.document.eventControls);
        var made = (LevelEvent_AddClassicBeat)model.events.CreateInCell(9, 1)!.levelEvent;
        Assert.Equal((2, 2f, 1, 0.5f), (made.bar, made.beat, made.row, made.tick));
        Assert.Null(model.events.CreateInCell(9, 2));
    }

    [Fact]
    public void A_line_of_a_text_is_drawn_as_long_as_it_stays()
    {
        var text = EditedLevel.At<LevelEvent_FloatingText>(1, 1);
        var next = EditedLevel.At<LevelEvent_AdvanceText>(1, 3);
        next.fadeOutDuration = null;
        var block = EditedLevel.Open(text, next).BlockOf<LevelEvent_AdvanceText>();
        // This is set after the level was opened, so the length can't have been fixed then. A line
        // without a duration of its own takes that of its text, and its own value of 2 wins
        // further below.
        text.fadeOutDuration = 5;
        Assert.Equal(5, block.lengthInBeats);
        next.fadeOutDuration = 2;
        Assert.Equal(2, block.lengthInBeats);
    }

    [Fact]
    public void Bookmarks_stay_on_their_beats_when_bars_change()
    {
        var model = EditedLevel.Open();
        model.bookmarks.Toggle(16);
        model.bookmarks.Toggle(4);
        model.events.CreateEventControl(new LevelEvent_SetCrotchetsPerBar { barAndBeat = new(1, 1), crotchetsPerBar = 16 }, Tab.Song);
        var saved = ZVLevelData.Read(model.document.Encode());
        // Column 16 was the start of bar 3 and is that of bar 2 once bar 1 has sixteen beats. The
        // bookmarks are saved in the order they were set, while stepping through them below goes
        // by time.
        Assert.Equal([new BarAndBeat(2, 1), new BarAndBeat(1, 5)], saved.bookmarks.Select(bookmark => bookmark.barAndBeat));
        Assert.Equal([4, 16, null], [model.bookmarks.Go(1), model.bookmarks.Go(1), model.bookmarks.Go(1)]);
        // The column already has a bookmark, so this removes it. Undo brings it back.
        model.bookmarks.Toggle(16);
        Assert.Equal(new BookmarkData(new BarAndBeat(1, 5), 0), Assert.Single(model.document.bookmarks));
        model.history.Undo();
        Assert.Equal(2, model.document.bookmarks.Count);
    }

    [Fact]
    public void Events_that_are_switched_off_shape_neither_the_bars_nor_the_song()
    {
        var bars = new LevelEvent_SetCrotchetsPerBar { barAndBeat = new(1, 1), crotchetsPerBar = 4 };
        var model = EditedLevel.Open(bars, new LevelEvent_SetBeatsPerMinute { barAndBeat = new(2, 1) });
        // Each pass checks first and then switches both events. They start switched on, so the
        // second pass sees them off, with eight beats to the bar and no tempo, and the third sees
        // them on again.
        foreach (var (beats, tempos) in new[] { (4, 1), (8, 0), (4, 1) })
        {
            Assert.Equal((beats, tempos), (model.document.bars.BeatsIn(1), model.grid.setBeatsPerMinuteEvents.Count));
            foreach (var block in model.document.eventControls)
                model.selection.SwitchEvents(block);
        }
    }

    [Fact]
    public void The_last_event_is_found_behind_a_longer_one()
    {
        var model = EditedLevel.Open(
            new LevelEvent_MoveCamera { barAndBeat = new(1, 1), duration = 400 },
            EditedLevel.At<LevelEvent_Flash>(39, 1),
            EditedLevel.At<LevelEvent_Stutter>(40, 1)
        );
        // The camera moves for 400 beats, which is 50 bars and reaches bar 51. The last bar goes
        // by where events begin, so it is 40, and it has to be found again after a deletion or a
        // move.
        Assert.Equal(40, model.document.lastBar);
        model.events.Delete([model.BlockOf<LevelEvent_Stutter>()]);
        Assert.Equal(39, model.document.lastBar);
        model.events.Change(model.BlockOf<LevelEvent_Flash>(), static flash => flash.bar = 45);
        Assert.Equal(45, model.document.lastBar);
    }

    [Fact]
    public void A_song_that_is_measured_late_stays_out_of_the_next_level()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_PlaySong>(40, 1));
        var song = model.BlockOf<LevelEvent_PlaySong>();
        model.Open(new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] });
        Assert.Equal(1, model.document.lastBar);
        // The block still belongs to the level that was closed. Updating it late must not stretch
        // the new, empty level to bar 40.
        song.UpdateUI();
        Assert.Equal(1, model.document.lastBar);
    }

    [Fact]
    public void What_the_filter_hides_is_neither_selected_nor_deleted()
    {
        var model = EditedLevel.Open(
            EditedLevel.At<LevelEvent_SetTheme>(1, 1),
            EditedLevel.At<LevelEvent_Flash>(2, 1),
            EditedLevel.At<LevelEvent_SetTheme>(3, 1),
            EditedLevel.At<LevelEvent_PlaySound>(4, 1)
        );
        model.ShowTab(Tab.Actions);
        model.filter.ShowOnly(LevelEventType.SetTheme);
        model.selection.SelectEventControl(model.document.eventControls_actions[0], sound: false);
        model.selection.SelectAllSubsequentEvents(onlyInTab: true);
        // The two themes are selected. The flash between them is hidden by the filter, and the
        // sound belongs to another tab.
        Assert.Equal(2, model.selection.selectedControls.Count);
        model.clipboard.Copy();
        // Hiding the selected events also takes them out of the selection, so no command can
        // change what nobody sees. Pasting then has to show their type again, or the new events
        // would be invisible.
        model.filter.ShowOnly(LevelEventType.Flash);
        Assert.Empty(model.selection.selectedControls);
        model.clipboard.Paste();
        Assert.Equal((2, true), (model.selection.selectedControls.Count, model.filter.ActionTypeIsVisible(LevelEventType.SetTheme)));

        // On another tab, nobody sees the filter, and what is moved there must take the whole level along.
        model.filter.ShowOnly(LevelEventType.SetTheme);
        model.ShowTab(Tab.Song);
        model.selection.SelectEventControl(model.BlockOf<LevelEvent_PlaySound>(), sound: false);
        model.selection.SelectAllPrecedingEvents(onlyInTab: false);
        // The flash is on the tab whose filter hides it, but here the filter doesn't count. Once
        // the Actions tab is open again, it must drop out of the selection.
        Assert.Contains(model.BlockOf<LevelEvent_Flash>(), model.selection.selectedControls);
        model.ShowTab(Tab.Actions);
        Assert.DoesNotContain(model.BlockOf<LevelEvent_Flash>(), model.selection.selectedControls);
    }

    [Fact]
    public void The_filter_hides_types_and_rooms_of_the_Actions_tab()
    {
        var (flash, text, next) = (new LevelEvent_Flash(), new LevelEvent_FloatingText(), new LevelEvent_AdvanceText());
        flash.rooms = [1];
        var model = EditedLevel.Open(flash, text, next, EditedLevel.At<LevelEvent_ShowRooms>(1, 1));
        model.place.tab = Tab.Actions;
        model.filter.Toggle(LevelEventType.FloatingText);
        // The type of a floating text also decides over the lines that advance it, so hiding one
        // hides both.
        Assert.Equal((true, false, false), Seen());
        model.filter.ShowOnly(LevelEventType.FloatingText);
        Assert.Equal((false, true, true), Seen());
        model.filter.Toggle(LevelEventType.Flash);
        model.filter.ShowRooms([0, 2, 3]);
        // Its type is shown again, but its only room, 1, is not among those shown. An event must
        // pass both filters. On the Song tab, neither applies.
        Assert.False(model.filter.EventIsVisible(flash));
        model.place.tab = Tab.Song;
        Assert.True(model.filter.EventIsVisible(flash));
        model.Open(new ZVLevelData());
        Assert.False(model.filter.hidesAnything);

        (bool, bool, bool) Seen() =>
            (model.filter.EventIsVisible(flash), model.filter.EventIsVisible(text), model.filter.EventIsVisible(next));
    }

    private static BlockDrag Grab(EditorModel model, DraggingPosition position, double column, bool copies = false)
    {
        model.selection.SelectEventControls(model.document.eventControls);
        return new BlockDrag(model, model.document.eventControls[0], position, column, 0, Quarters, copies: copies);
    }

    private static void Drag(EditorModel model, DraggingPosition position, double from, double to)
    {
        var drag = Grab(model, position, from);
        // There is just one movement, straight to the end. Tests that need places between use Grab
        // and call MoveTo themselves.
        drag.MoveTo(to, 0);
        drag.End();
    }

    [Fact]
    public void On_the_same_beat_a_change_of_tempo_counts_more_than_that_of_a_song()
    {
        var model = EditedLevel.Open(new LevelEvent_SetBeatsPerMinute { beatsPerMinute = 150 }, new LevelEvent_PlaySong { bpm = 100 });
        // Both events lie on the same beat and were handed in the other way round. The song has to
        // come first in the list, so that the tempo of 150 follows it and holds from there on.
        Assert.Equal([100, 150], model.grid.setBeatsPerMinuteEvents.Select(static tempo => tempo.beatsPerMinute));
    }
}
