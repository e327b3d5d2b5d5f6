/*
 * Plays the editor as an author would: a test opens a level from event text on a chosen tab, feeds
 * mouse and key input or calls the model, lets frames pass, and compares events, selection or
 * panels. The order of input and frames is part of a gesture, so a frame that is moved or dropped
 * can turn it into another one. Distances are given in cells times the scale factor, to match the
 * pointer. PressInDrag and DragOver keep a gesture open so that something can happen before the
 * button is let go.
 */
using System.Numerics;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Authors make, drag and delete events with the mouse and the keys.</summary>
public class TimelineEventTests : EditorPlay
{
    [Fact]
    public void The_conditions_of_an_event_that_was_taken_back_close()
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        Model.events.SetLevelEventControlType(LevelEventType.Flash, copyRow: false);
        Game.Frames(2);
        Editor.ShowPanelConditionals(Panel);
        Game.Frames(2);
        // Undo removes the event whose conditions are on show. A panel that stayed open would go
        // on editing an event that is no longer in the level.
        PressWithControl(Key.Z);
        Game.Frames(2);
        Assert.False(Editor.conditionalsPanel.gameObject.activeSelf);
    }

    [Theory]
    [InlineData(Key.None, false)]
    [InlineData(Key.LeftAlt, true)]
    [InlineData(Key.LeftControl, true)]
    public void A_drag_moves_an_event_or_a_copy_of_it(Key held, bool copies)
    {
        Open(Flashes, Tab.Actions);
        if (held != Key.None)
            InputFeed.KeyDown(held);
        Drag(Model.document.eventControls[0].element!.rectTransform, new Vector2(0, -TimelineGrid.DefaultCellSize * Editor.scaleFactor));
        // The pointer goes down by one cell. A plain move leaves the two events, while a copy
        // leaves the first where it was and adds a third.
        Assert.Equal(copies ? 3 : 2, Editor.eventControls.Count);
        // The count is 2 again in all three cases, but only the copying ones can fail here, since
        // a move never changed it.
        Model.history.Undo();
        Assert.Equal(2, Editor.eventControls.Count);
        // A copy that goes nowhere would lie unseen on its event.
        Game.Frames(2);
        // The key from the start was not let go, so in the copying cases this tiny movement is
        // again a drag with a copy in mind. The count has to stay 2, and the event itself ends up
        // selected.
        Drag(Model.document.eventControls[0].element!.rectTransform, new Vector2(0, 6));
        Assert.Equal(2, Editor.eventControls.Count);
        Assert.True(Model.document.eventControls[0].selected);
    }

    [Fact]
    public void Quick_clicks_go_through_all_events_at_one_place()
    {
        const string Flash = "{ \"type\": \"Flash\", \"bar\": 1, \"beat\": 3 }";
        Open($"{Flash}, {Flash}, {Flash}", Tab.Actions);
        var place = Grab(Model.document.eventControls[0].element!.rectTransform);
        InputFeed.MouseUp(0);
        Game.Frame();
        // The set holds each event once. Three clicks give a count of 3 only if each of them chose
        // another of the three equal events that lie on top of each other.
        HashSet<LevelEventControl_Base> seen = [Editor.selectedControl!];
        for (var i = 0; i < 2; i++)
        {
            QuickClick(button: 0);
            seen.Add(Editor.selectedControl!);
        }
        Assert.Equal(3, seen.Count);
        // Each right click takes away just one event of the pile: 2 are left, then 1, then 0.
        for (var left = 2; left >= 0; left--)
        {
            QuickClick(button: 1);
            Assert.Equal(left, Editor.eventControls.Count);
        }

        void QuickClick(int button)
        {
            Game.Frames(10);
            InputFeed.MouseMove(place);
            InputFeed.MouseDown(button);
            Game.Frame();
            InputFeed.MouseUp(button);
            Game.Frame();
        }
    }

    [Fact]
    public void An_event_can_be_dragged_right_after_the_click_that_added_it()
    {
        Open(Flashes, Tab.Actions);
        var cell = new Vector2(TimelineGrid.DefaultCellSize * Editor.scaleFactor, 0);
        var flash = Model.document.eventControls[0].element!.rectTransform;
        // The place is one cell to the right of the first flash, so the click doesn't meet that
        // event but adds a new one, at beat 4.
        var place = flash.LocalToScreen(flash.rect.center) + cell;
        InputFeed.MouseMove(place);
        Game.Frame();
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frames(10);
        Assert.Equal(4, Editor.selectedControl?.levelEvent.beat);
        // The pointer hasn't moved since the click, so this press lands on the new event. Two
        // cells further, beat 4 becomes beat 6.
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseMove(place + 2 * cell);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
        Assert.Equal(6, Editor.selectedControl?.levelEvent.beat);
    }

    [Fact]
    public void An_event_that_is_deleted_in_a_drag_is_gone_at_once()
    {
        Open(Flashes, Tab.Actions);
        var element = Model.document.eventControls[0].element!;
        // The helper moves the pointer on and lets the button go after the key, so the checks
        // below also show that the rest of the gesture doesn't bring the event back.
        PressInDrag(element, Key.Delete);
        Assert.Single(Editor.eventControls);
        Assert.False(element.gameObject.activeSelf);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(0)]
    public void Escape_in_a_drag_puts_the_event_back(int beats)
    {
        Open(Flashes, Tab.Actions);
        Wait(0.5);
        var places = Places();
        // With 0 beats the event hasn't left its place when the key comes. The pointer still moves
        // three cells afterwards with the button down, and that must not carry the event away
        // either.
        PressInDrag(Model.document.eventControls[0].element!, Key.Escape, beats);
        Assert.Equal(places, Places());
        Assert.Empty(Editor.selectedControls);

        static BarAndBeat[] Places() => [.. Editor.eventControls.Select(static block => block.levelEvent.barAndBeat)];
    }

    [Fact]
    public void Escape_in_a_drag_that_went_back_by_hand_keeps_the_change_before_it()
    {
        Open(Flashes, Tab.Actions);
        // This finished drag of the other event is the change that has to survive. The text taken
        // after it is what the level must still be at the end.
        Drag(Model.document.eventControls[1].element!.rectTransform, new Vector2(3 * TimelineGrid.DefaultCellSize * Editor.scaleFactor, 0));
        var text = Editor.EncodeData();
        var rect = Model.document.eventControls[0].element!.rectTransform;
        var start = rect.LocalToScreen(rect.rect.center);
        InputFeed.MouseMove(start);
        Game.Frame();
        InputFeed.MouseDown(0);
        // The pointer goes out by two cells and returns to where it began, with the button still
        // down. The drag is then open but has changed nothing in the end.
        foreach (var beats in new[] { 1, 2, 1, 0 })
        {
            InputFeed.MouseMove(start + new Vector2(beats * TimelineGrid.DefaultCellSize * Editor.scaleFactor, 0));
            Game.Frames(2);
        }
        // Escape may only take back the open drag. If it undid one step more, the second event
        // would jump back by three cells and the texts would differ.
        Press(Key.Escape);
        InputFeed.MouseUp(0);
        Game.Frames(2);
        Assert.Equal(text, Editor.EncodeData());
    }

    /// <summary>The pointer drags an event by so many beats, and a bit further after the key.</summary>
    private void PressInDrag(Component element, Key key, int beats = 2)
    {
        var rect = (RectTransform)element.transform;
        var cell = TimelineGrid.DefaultCellSize * Editor.scaleFactor;
        var start = rect.LocalToScreen(rect.rect.center);
        InputFeed.MouseMove(start);
        Game.Frame();
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseMove(start + new Vector2(beats * cell, 0));
        Game.Frame();
        Press(key);
        // The key has to end the drag at once, while the button is still down, and not only when
        // it is let go.
        Assert.False(Editor.timelineScript.isDraggingBlocks);
        // A drag that had secretly gone on would now put the event three cells from its start,
        // where the checks of the caller would find it.
        InputFeed.MouseMove(start + new Vector2(3 * cell, 0));
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
    }

    [Fact]
    public void A_drag_between_the_events_selects_them()
    {
        Open(Flashes, Tab.Actions);
        var cell = TimelineGrid.DefaultCellSize * Editor.scaleFactor;
        // From the middle to the upper left
        var lines = (RectTransform)Editor.timelineScript.scrollRect.transform;
        // Half the width to the left is the edge of the timeline, and 2.5 cells back from there
        // the pointer stops in the middle of the third column. The box then covers both events.
        Drag(lines, new Vector2(-lines.width * Editor.scaleFactor / 2 + 2.5f * cell, 2 * cell));
        Assert.Equal(2, Editor.selectedControls.Count);
        Assert.Equal(2, Editor.eventControls.Count);
        // A click still adds an event.
        Click(Editor.timelineScript.scrollRect);
        Click(Editor.timelineScript.scrollRect);
        // An event is a base one as long as it has no type. That it is selected shows that the
        // click made a new place and didn't choose one of the flashes.
        Assert.True(Editor.selectedControl!.isBase);
    }

    [Fact]
    public void Escape_ends_the_box_and_selects_nothing()
    {
        Open(Flashes, Tab.Actions);
        var lines = (RectTransform)Editor.timelineScript.scrollRect.transform;
        // Escape is pressed after the last movement and before the button is let go. The release
        // that follows must not select what the box had covered.
        DragOver(lines, button: 0, fromX: 150, toX: 5, before: () => Press(Key.Escape));
        Assert.Empty(Editor.selectedControls);
    }

    [Fact]
    public void Alt_also_copies_when_it_comes_after_the_press()
    {
        Open(Flashes, Tab.Actions);
        // Both events are selected, so dragging one takes the other along. With a copy of each,
        // two events become four.
        Model.selection.SelectEventControls(Editor.eventControls);
        var rect = Model.document.eventControls[0].element!.rectTransform;
        var start = rect.LocalToScreen(rect.rect.center);
        InputFeed.MouseMove(start);
        Game.Frame();
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.KeyDown(Key.LeftAlt);
        Game.Frame();
        InputFeed.MouseMove(start + new Vector2(3 * TimelineGrid.DefaultCellSize * Editor.scaleFactor, 0));
        Game.Frames(2);
        // The button went down on an event, so the key that came later may turn the move into a
        // copy but must not start a selection box.
        Assert.False(Editor.timelineScript.selectionBox.isStarted);
        InputFeed.MouseUp(0);
        InputFeed.KeyUp(Key.LeftAlt);
        Game.Frames(2);
        Assert.Equal(4, Editor.eventControls.Count);
    }

    [Fact]
    public void Only_what_is_in_view_is_erased()
    {
        Open(Flashes + ", { \"type\": \"Flash\", \"bar\": 4 }, { \"type\": \"Flash\", \"bar\": 90 }", Tab.Actions);
        // The view starts 300 to the right, which puts the flashes at the beginning out of sight
        // on the left, just where the eraser is going to be dragged.
        Editor.timelineScript.ScrollTo(300, 0, seconds: 0);
        Game.Frames(3);
        // The pointer ends far to the left of the timeline.
        DragOver((RectTransform)Editor.timelineScript.scrollRect.transform, button: 1, fromX: 60, toX: -300);
        Assert.Equal(3, Editor.eventControls.Count);
        // One step brings back what the whole stroke erased, from 3 events to 4.
        Model.history.Undo();
        Assert.Equal(4, Editor.eventControls.Count);
    }

    /// <summary>Drags along the first line, between two distances from the left edge of the timeline.</summary>
    private void DragOver(RectTransform lines, int button, int fromX, int toX, Action? before = null, Action? beforePress = null)
    {
        InputFeed.MouseMove(PlaceAt(fromX));
        Game.Frame();
        // This runs with the pointer already at its start but the button still up, whereas the
        // other action runs after the last movement with the button still down.
        beforePress?.Invoke();
        InputFeed.MouseDown(button);
        Game.Frame();
        for (var step = 1; step <= 10; step++)
        {
            // The product is divided last, so the tenth step lands exactly on the end though whole
            // numbers are used. From 150 to 5, the first step is -145 / 10 = -14, which gives 136,
            // and the last gives 5.
            InputFeed.MouseMove(PlaceAt(fromX + (toX - fromX) * step / 10));
            Game.Frame();
        }
        before?.Invoke();
        InputFeed.MouseUp(button);
        Game.Frames(2);

        // Seven units below the upper edge lies the first line. A negative distance gives a place
        // to the left of the timeline.
        Vector2 PlaceAt(int x) => lines.LocalToScreen(new Vector2(lines.rect.xMin + x, lines.rect.yMax - 7));
    }

    [Fact]
    public void The_timeline_always_scrolls_past_its_end()
    {
        Open("", Tab.Actions);
        // The wish is far beyond the end, so what remains is the limit. Even a level without
        // events can be scrolled by 16 cells.
        Editor.timelineScript.ScrollTo(10000, 0, seconds: 0);
        Wait(0.1);
        Assert.Equal(16 * TimelineGrid.DefaultCellSize, Model.grid.scrollX);
    }

    [Fact]
    public void The_scroll_bar_leads_away_from_what_plays()
    {
        Open("{ \"type\": \"Flash\", \"bar\": 60 }", Tab.Actions);
        Editor.timelineScript.ToggleFollowPlayhead();
        Game.Frame();
        // The event in bar 60 makes the timeline long enough for 50 pixels on the bar to move the
        // view by more than 100. Dragging the bar also has to switch off the following, or the
        // playhead would pull the view back.
        Drag(Editor.timelineScript.scrollRect.horizontalBar!.rectTransform, new Vector2(50, 0));
        Wait(0.1);
        Assert.True(Model.grid.scrollX > 100);
        Assert.False(Editor.timelineScript.followPlayhead);
    }

    [Fact]
    public void A_key_that_chooses_an_event_twice_does_nothing_else()
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        Game.Frames(2);
        Press(Key.Digit1, 0.1);
        Assert.False(Editor.selectedControl!.isBase);
        // The key means two things: it chooses a type for a waiting event, and otherwise it opens
        // a tab. This press comes soon after the choice and must do neither, while the later one
        // opens the Song tab.
        Press(Key.Digit1, 0.4);
        Assert.Equal(Tab.Actions, Editor.currentTab);
        Press(Key.Digit1);
        Assert.Equal(Tab.Song, Editor.currentTab);
    }

    [Theory]
    [InlineData(Key.RightControl, Key.S)]
    [InlineData(Key.LeftControl, Key.S)]
    [InlineData(Key.LeftControl, Key.F)]
    public void Keys_of_a_command_choose_no_event(Key control, Key key)
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        Game.Frames(2);
        // No frame passes between these four inputs, so the editor must still recognise the
        // command when both keys went down and up before it could look. The waiting event has to
        // stay without a type.
        InputFeed.KeyDown(control);
        InputFeed.KeyDown(key);
        InputFeed.KeyUp(key);
        InputFeed.KeyUp(control);
        Game.Frames(2);
        Assert.True(Editor.selectedControl!.isBase);
    }

    [Fact]
    public void Nothing_is_deleted_behind_the_picture()
    {
        Open(Flashes, Tab.Actions);
        SelectFirst<LevelEvent_Flash>();
        Editor.FullscreenButtonClick();
        Press(Key.Delete);
        Assert.Equal(2, Editor.eventControls.Count);
    }

    [Fact]
    public void Nothing_is_added_behind_the_picture()
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        Game.Frames(2);
        Editor.FullscreenButtonClick();
        Press(Key.P);
        // Playing doesn't start at once, so the test waits for it. Only then does the count show
        // that the key played the level and gave the waiting event no type.
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Assert.Equal(2, Editor.eventControls.Count);
    }

    [Fact]
    public void Undo_takes_back_a_place_that_waits_for_its_event()
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        PressWithControl(Key.Z);
        // No type was chosen and no frame has passed, yet undo has to remove the waiting place
        // from the level and from the selection. The two flashes remain.
        Assert.Equal((2, 0), (Editor.eventControls.Count, Editor.selectedControls.Count));
    }

    [Fact]
    public void Only_events_that_the_row_can_play_are_offered_for_it()
    {
        Open("", Tab.Rows);
        // Tests run as a developer, who has the advanced features.
        DebugSettings.instance.NoPro = true;
        Model.events.CreateInCell(2, 0, choosesType: true);
        Game.Frames(2);
        Press(Key.Digit2);
        // A key for a type that the row can't play is refused without using up the waiting event,
        // so the other key can still choose a classic beat for it below.
        Assert.True(Editor.selectedControl!.isBase);
        Wait(0.5);
        Press(Key.Digit1);
        Assert.IsType<LevelEvent_AddClassicBeat>(Editor.selectedControl!.levelEvent);
    }

    [Fact]
    public void The_button_for_new_events_adds_them_to_the_selected_row()
    {
        Open(Beat, Tab.Rows);
        Model.rows.AddNewRow(new LevelEvent_MakeRow());
        Model.rows.AddNewRow(new LevelEvent_MakeRow());
        // In the first row, a beat is already there.
        foreach (var row in new[] { 2, 1, 0 })
        {
            Model.rows.lastUsedRow = row;
            Game.Frames(2);
            // Each pass expects another line than the one before, so an answer left over from the
            // previous row would fail.
            Assert.Equal(row, Editor.timelineScript.FindLineFor(0));
        }
    }

    [Fact]
    public void The_button_for_new_events_gives_a_decoration_several_on_one_beat()
    {
        Open(Beat, Tab.Sprites);
        Model.sprites.AddNewSprite(new LevelEvent_MakeSprite());
        Model.sprites.AddNewSprite(new LevelEvent_MakeSprite());
        Model.sprites.lastUsedSprite = Model.document.spritesData[0].spriteId;
        for (var i = 0; i < 2; i++)
        {
            // The line is asked for anew in each pass. The second time, the first Move already
            // lies on this beat, and the answer must still be the line of the first decoration.
            // Both events end up there, hence 2 and 0.
            Model.events.CreateInCell(0, Editor.timelineScript.FindLineFor(0), choosesType: true);
            Model.events.SetLevelEventControlType(LevelEventType.Move, copyRow: false);
            Game.Frames(2);
        }
        Assert.Equal([2, 0], Model.document.eventControls_sprites.Select(static blocks => blocks.Count));
    }

    [Fact]
    public void An_event_that_gets_another_row_in_its_panel_belongs_to_that_row()
    {
        Open("{ \"type\": \"PulseFreeTimeBeat\", \"bar\": 1, \"beat\": 1, \"row\": 0 }", Tab.Rows);
        Model.rows.AddNewRow(new LevelEvent_MakeRow());
        var pulse = SelectFirst<LevelEvent_PulseFreeTimeBeat>();
        Panel.row!.value = 1;
        Game.Frames(2);
        Assert.Equal((1, 0), (pulse.levelEvent.row, Model.document.eventControls_rows[0].Count));
        // The block has to change lists along with its event. If it stayed in the first one, the
        // row in the data and the line on the timeline would disagree.
        Assert.Equal([pulse], Model.document.eventControls_rows[1]);

        DebugSettings.instance.NoPro = true;
        Model.rows.AddNewRow(new LevelEvent_MakeRow { rowType = RowType.Oneshot });
        Game.Frames(2);
        // A row for oneshots can't take this beat. The event stays in row 1, and the panel must go
        // back to 1 as well, so that it doesn't show a row the event hasn't got.
        Panel.row!.value = 2;
        Assert.Equal((1, 1), (pulse.levelEvent.row, Panel.row.value));
    }

    [Fact]
    public void A_tint_for_one_row_that_is_meant_for_all_reaches_those_of_every_room()
    {
        Open("{ \"type\": \"TintRows\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"duration\": 0 }", Tab.Actions);
        Model.events.CreateEventControl(new LevelEvent_ShowRooms(), Tab.Rooms);
        var tint = SelectFirst<LevelEvent_TintRows>().levelEvent;
        // In this list, entry 0 stands for all rows, although the event had row 0 before. Choosing
        // it must also widen the rooms, which are then saved as 4.
        Panel.row!.value = 0;
        Game.Frames(2);
        Assert.Contains("\"rooms\": [4]", tint.Encode());
        Assert.Contains(Panel.position!.GetComponentsInChildren<Toggle>(), static room => room.isOn);
    }

    [Fact]
    public void The_tools_beside_the_lines_leave_patients_and_decorations_of_other_rooms_alone()
    {
        Open(Beat, Tab.Rows);
        Model.rows.AddNewRow(new LevelEvent_MakeRow { room = 1 });
        Model.sprites.AddNewSprite(new LevelEvent_MakeSprite { room = 1, spriteId = "lamp" });
        // The last used row and decoration both lie in room 1 while the page shows another room.
        // The bin must not reach for them, so both rows and the lamp survive the first two clicks.
        Model.rows.lastUsedRow = 1;
        Model.sprites.lastUsedSprite = "lamp";
        ClickBin();
        Assert.Equal(2, Editor.rowsData.Count);
        Editor.ShowTabSection(Tab.Sprites, playSound: false);
        ClickBin();
        Assert.Single(Editor.spritesData);
        // The second page shows room 1, where the lamp is in view, so the same click now deletes
        // it.
        Editor.currentTabSection.ChangePage(1);
        ClickBin();
        Assert.Empty(Editor.spritesData);

        void ClickBin()
        {
            Wait(0.6);
            // The section is looked up at each click, so this presses the bin of the tab that is
            // open at that moment.
            Click(Editor.currentTabSection.tabPanel.Find("delete")!);
        }
    }

    [Fact]
    public void The_wheel_moves_events_by_parts_of_a_beat_except_for_those_of_whole_bars()
    {
        Open("{ \"type\": \"SetCrotchetsPerBar\", \"bar\": 3 }, { \"type\": \"SetBeatsPerMinute\", \"bar\": 3, \"beat\": 1 }", Tab.Song);
        Model.selection.SelectEventControls(Model.document.eventControls);
        InputFeed.KeyDown(Key.LeftAlt);
        // One turn is a quarter of a beat. A quarter before beat 1 of bar 3 is beat 8.75 of bar 2,
        // as bars have eight beats. The change of the bar length comes second in the list and
        // stays at the start of its bar.
        foreach (var (turns, tempoAt) in new[] { (1, new BarAndBeat(3, 1.25f)), (-1, new(3, 1)), (-1, new(2, 8.75f)) })
        {
            InputFeed.Wheel(new Vector2(0, turns));
            Game.Frame();
            var places = Model.document.eventControls.Select(static block => block.levelEvent.barAndBeat);
            Assert.Equal([tempoAt, new(3, 1)], places);
        }
    }

    [Fact]
    public void The_highest_timeline_leaves_the_tabs_in_view()
    {
        Open("", Tab.Rows);
        Editor.timelineScript.SetRowCellCount(100);
        Game.Frames(2);
        var covered = EditorLook.FileStripHeight + EditorLook.TitleHeight;
        // A hundred lines are more than fit, so the height has to stop where the strips above the
        // timeline still have room.
        Assert.True(Editor.bottomPanel.height + EditorLook.StripHeight <= Editor.canvas.rectTransform.height - covered);
    }

    [Fact]
    public void A_new_event_is_seen_though_the_filter_hides_its_type()
    {
        Open("", Tab.Actions);
        Model.filter.ShowOnly(LevelEventType.SetTheme, LevelEventType.ShowHands);
        Model.filter.ShowRooms([2]);
        Assert.True(Model.events.CreateInCell(2, 0)!.isBase);
        Model.events.SetLevelEventControlType(LevelEventType.Flash, copyRow: false);
        Assert.True(Model.filter.EventIsVisible(Editor.selectedControl!.levelEvent));
        // The filter opens just for the new event. Other types that it hid, such as this one, stay
        // hidden.
        Assert.False(Model.filter.ActionTypeIsVisible(LevelEventType.PulseCamera));
    }

    [Theory]
    [InlineData(Key.None, 2)]
    [InlineData(Key.LeftControl, 3)]
    public void The_wheel_takes_along_what_is_dragged(Key held, int events)
    {
        Open(Beat + ", { \"type\": \"AddClassicBeat\", \"bar\": 60, \"beat\": 1, \"row\": 0, \"tick\": 1 }", Tab.Rows);
        const int Cell = TimelineGrid.DefaultCellSize;
        if (held != Key.None)
            InputFeed.KeyDown(held);
        var start = Grab(Model.document.eventControls[0].element!.rectTransform);
        InputFeed.MouseMove(start + new Vector2(2 * Cell * Editor.scaleFactor, 0));
        Game.Frames(2);
        // The wheel turns while the button is still down, and the second beat in bar 60 leaves
        // room to scroll. The dragged event must travel with the view.
        InputFeed.Wheel(new Vector2(0, -5));
        Game.Frames(2);
        InputFeed.MouseUp(0);
        Game.Frames(2);
        var beat = (LevelEvent_AddClassicBeat)Editor.selectedControl!.levelEvent;
        Assert.True(Model.grid.scrollX > 0);
        Assert.Equal((1, events), (beat.tick, Editor.eventControls.Count));
        // Measured from the left edge of the view, the event is still two cells in, give or take
        // one, because it stays under the pointer although the timeline moved beneath it.
        Assert.Equal(2f * Cell, Model.grid.GetPosXFromBarAndBeat(beat.barAndBeat) - Model.grid.scrollX, (float)Cell);
        // Dragging, scrolling and copying count as one step, so a single undo restores both the
        // number of events and the first bar.
        Model.history.Undo();
        Assert.Equal((2, 1), (Editor.eventControls.Count, Model.document.eventControls[0].bar));
    }

    [Fact]
    public void The_right_button_in_the_middle_of_a_box_neither_erases_nor_adds_events()
    {
        Open(Flashes, Tab.Actions);
        var lines = (RectTransform)Editor.timelineScript.scrollRect.transform;
        // The right button goes down, drags over events and comes up while the box of the left
        // button is open. On its own, such a drag would erase.
        DragOver(lines, button: 0, fromX: 150, toX: 75, before: () => DragOver(lines, button: 1, fromX: 75, toX: 20));
        Assert.Equal((2, 2), (Editor.eventControls.Count, Editor.selectedControls.Count));
        // The box can end first.
        DragOver(lines, button: 1, fromX: 150, toX: 20, before: EndBox, beforePress: static () => InputFeed.MouseDown(0));
        Assert.Equal((2, 2), (Editor.eventControls.Count, Editor.selectedControls.Count));

        void EndBox()
        {
            InputFeed.MouseUp(0);
            Game.Frame();
            // The box is closed but the right button is still down. This small movement gives the
            // eraser a chance to start late, which it must not take.
            InputFeed.MouseMove(Input.mousePosition - new Vector2(2, 0));
            Game.Frame();
        }
    }
}
