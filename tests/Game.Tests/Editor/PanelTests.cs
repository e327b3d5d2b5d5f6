/*
 * Drives the editor's inspector panels and popups with simulated input, and checks both the
 * document and what the widgets show. Every test starts the scnEditor scene, prepares events or
 * settings in the model and opens a panel, whose lines are then found by transform name through
 * LineOf. Choose clicks a widget directly, Type replaces the text of a field and ends its editing,
 * and InputFeed sends raw keys and mouse buttons where timing matters. Widgets follow the model
 * over frames, so waits stand between an action and the next lookup. Where a whole document is
 * compared, its encoded text is taken just before the action under test.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>The panels whose widgets are made by hand, as an author uses them.</summary>
public class PanelTests : EditorPlay
{
    /// <summary>
    /// Returned by reference, so that an assignment such as Settings.levelVolume = 0.5f writes into
    /// the open document and not into a copy. The document is looked up again at every use, so it
    /// stays right after another level is opened.
    /// </summary>
    private static ref ZVLevelSettings Settings => ref Model.document.levelSettings;

    [Fact]
    public void Looking_at_panels_changes_nothing()
    {
        Begin();
        // The missing song, the missing image and the high volume are values that a panel might be
        // tempted to correct while it shows them.
        Settings.previewSongName = "gone.ogg";
        Settings.previewSongStartTime = 12.5f;
        Settings.levelVolume = 2.5f;
        Model.sprites.AddNewSprite(new LevelEvent_MakeSprite { filename = "gone.png", character = Character.Custom });
        // Taken after the sprite is added, so that the preparation doesn't count as a change made
        // by looking.
        var text = Editor.EncodeData();
        var steps = Model.history.undoStates.Count;
        // The order matters for the export page: its button is looked up in the settings panel
        // that the entry before it opens.
        Action[] openings =
        [
            () => InspectorPanel_MakeRow.ShowRow(0),
            () => InspectorPanel_MakeSprite.ShowSprite(Model.document.spritesData[0].spriteId),
            Editor.LevelSettingsClick,
            () => Choose(PanelOf<InspectorPanel_LevelSettings>().transform.Find("Line/Control/export")!),
            Editor.AllConditionalsClick,
            Editor.CalibrationClick,
            () => InspectorPanel_CharacterTemplateGenerator.ShowFor(0),
        ];
        foreach (var open in openings)
        {
            open();
            Game.Frames(3);
            // Ending the editing of a field is the moment when its text is stored. Entering and
            // leaving it untouched must not write back a rounded or limited value. The array keeps
            // the list fixed while frames pass inside the loop.
            foreach (var field in Panel.GetComponentsInChildren<InputField>().ToArray())
            {
                field.ActivateInputField();
                field.DeactivateInputField();
                Game.Frame();
            }
        }
        Assert.Equal(text, Editor.EncodeData());
        // Counted as well as the text, because an undo step that holds no difference would leave
        // the text equal and still cost the author one useless undo.
        Assert.Equal(steps, Model.history.undoStates.Count);
        AssertNoException();
    }

    [Fact]
    public void An_open_panel_stays_when_nothing_is_there_to_be_cut()
    {
        Begin();
        Model.sprites.AddNewSprite(new LevelEvent_MakeSprite());
        // With no event selected, Control+X has nothing to cut, and that is the case under test.
        Model.selection.DeselectAllEventControls(sound: false);
        Game.Frames(2);
        Action[] openings =
        [
            () => InspectorPanel_MakeRow.ShowRow(0),
            () => InspectorPanel_MakeSprite.ShowSprite(Model.document.spritesData[0].spriteId),
            Editor.LevelSettingsClick,
        ];
        foreach (var open in openings)
        {
            open();
            Game.Frames(2);
            var panel = Panel;
            PressWithControl(Key.X);
            Game.Frames(2);
            // Compares the instance, so a panel that was closed or replaced by another one fails.
            Assert.Same(panel, Editor.inspectorPanelManager.GetCurrent());
        }
    }

    /// <summary>
    /// A volume of 250 is cut to 200, an empty volume becomes 100, and a song name keeps its quotes
    /// as typed.
    /// </summary>
    [Theory]
    [InlineData("levelVolume", "250", "200")]
    [InlineData("levelVolume", "", "100")]
    [InlineData("song", "Night \"shift\"", "Night \"shift\"")]
    public void Settings_show_what_was_stored_and_one_undo_takes_it_back(string line, string typed, string shown)
    {
        Begin();
        Editor.LevelSettingsClick();
        var panel = PanelOf<InspectorPanel_LevelSettings>();
        if (line == "song")
            Choose(panel.transform.Find("Line/Control/export")!);
        Game.Frame();
        // Half volume differs from both results, 200 and 100, so even the empty input has to
        // change the encoded text. It is written before the text is taken, which makes it the
        // state that the undo must bring back.
        Settings.levelVolume = 0.5f;
        var text = Editor.EncodeData();
        var field = LineOf(line).GetComponentInChildren<InputField>()!;
        Type(field, typed);
        Assert.Equal(shown, field.text);
        Assert.NotEqual(text, Editor.EncodeData());
        Editor.Undo();
        Game.Frames(2);
        Assert.Equal(text, Editor.EncodeData());
        // The undo must refresh the panel in place, not close it or put another in its stead.
        Assert.Same(panel, Editor.inspectorPanelManager.GetCurrent());
    }

    [Fact]
    public void A_row_moves_to_another_room_unless_that_is_full()
    {
        Begin();
        // Four rows fill room 1, while row 0 stays in room 0. The first choice below is therefore
        // refused, and the second, of the empty room 2, is accepted.
        for (var i = 0; i < 4; i++)
            Model.rows.AddNewRow(new LevelEvent_MakeRow { room = 1 });
        InspectorPanel_MakeRow.ShowRow(0);
        Game.Frames(2);
        var room = LineOf("room").GetComponentInChildren<Dropdown>()!;
        room.value = 1;
        Game.Frames(2);
        // A refused move must also set the dropdown back to 0, or it would show a room that the
        // row isn't in.
        Assert.Equal((0, 0), (room.value, Model.document.rowsData[0].room));
        room.value = 2;
        Game.Frames(2);
        // The moved row now comes last, after the four of room 1, so its index changes from 0 to
        // 4. The selection has to follow it, or the panel would go on to edit another row.
        Assert.Equal([1, 1, 1, 1, 2], Model.document.rowsData.Select(row => row.room));
        Assert.Equal((4, 2), (Model.place.selectedRowIndex, room.value));
        Editor.Undo();
        Game.Frames(2);
        // After the undo the row is at index 0 again, so it is looked up there and not at 4.
        Assert.Equal(0, Model.document.rowsData[0].room);
        AssertNoException();
    }

    [Fact]
    public void A_row_with_beats_changes_its_kind_only_after_a_question()
    {
        Begin();
        // One beat on the row is enough to make the change of kind ask first, since the beats are
        // lost with it.
        Model.events.CreateEventControl(new LevelEvent_AddClassicBeat { row = 0 }, Tab.Rows);
        InspectorPanel_MakeRow.ShowRow(0);
        Game.Frames(2);
        Choose(LineOf("rowType").Find("Control/Oneshot")!);
        Wait(1);
        // Until the dialog is answered, nothing may have changed.
        Assert.Equal(RowType.Classic, Model.document.rowsData[0].rowType);
        // The second button is the one that agrees: after it the row is a oneshot row and its beat
        // is gone.
        Editor.dialog.SelectedOption(Editor.dialog.buttons[1]);
        Wait(1);
        Assert.Equal(RowType.Oneshot, Model.document.rowsData[0].rowType);
        Assert.Empty(Model.document.eventControls_rows[0]);
        Assert.Same(PanelOf<InspectorPanel_MakeRow>(), Panel);
        // Other panels know it at once, although the preview still plays the old row.
        Assert.True(new LevelEvent_SetCountingSound().EnableOffsetIf());
    }

    [Fact]
    public void A_double_click_on_a_line_that_moves_changes_only_that_line_and_the_cue_has_room()
    {
        Begin();
        var oneshot = new LevelEvent_AddOneshotBeat();
        Model.selection.SelectEventControl(Model.events.CreateEventControl(oneshot, Tab.Rows), sound: false);
        // The expanded panel gets half a second to settle, because the clicks that follow depend
        // on where a line is.
        Editor.ToggleExpandLeftPanel();
        Wait(0.5);
        Click(LineOf("burnshot"));
        // The second press comes 0.05 seconds after the first click, without moving the pointer.
        // By then the lines have moved, so another one may lie under it; hold staying false shows
        // that the press didn't reach that line.
        Wait(0.05);
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frames(2);
        Assert.Equal((FreezeBurnMode.Burnshot, false), (oneshot.freezeBurnMode, oneshot.hold));
        // The event was made without a position. Choosing the burnshot puts it on beat 3 to leave
        // time for its cue, and typing beat 1 afterwards is not accepted for the same reason.
        Assert.Equal(new BarAndBeat(1, 3), oneshot.barAndBeat);
        Type(LineOf("editor.beat").GetComponent<InputField>()!, "1");
        Assert.Equal(new BarAndBeat(1, 3), oneshot.barAndBeat);
    }

    [Fact]
    public void A_file_that_the_author_has_just_chosen_for_a_row_is_heard()
    {
        // The folder has to last until the test ends, as the sound is read from it after the level
        // is opened.
        using var level = new LevelFolder(LevelTexts.Write(67, rows: "{ \"row\": 0, \"character\": \"Samurai\" }")).AddSilence(
            "own.wav",
            1
        );
        Begin();
        Assert.True(Editor.files.OpenFileWithPath(level.Level));
        Game.Frames(3);
        InspectorPanel_MakeRow.ShowRow(0);
        Game.Frames(2);
        // The name goes straight into the document, without the panel. The change of volume is
        // thus the first edit there that can make the sound heard, and it must be played exactly
        // once.
        Model.document.rowsData[0].pulseSound.filename = "own.wav";
        Type(LineOf("volume").GetComponentInChildren<InputField>()!, "50");
        Assert.Single(Audio.Notes, static note => note.Name.StartsWith("own"));
        AssertNoException();
    }

    [Fact]
    public void A_condition_is_made_for_an_event_negated_and_deleted()
    {
        Begin();
        var block = Model.events.CreateEventControl(new LevelEvent_Flash(), Tab.Actions);
        Model.selection.SelectEventControl(block, sound: false);
        Game.Frames(2);
        Choose(Panel.transform.Find("Conditions/Add")!);
        Game.Frames(2);
        var panel = Editor.conditionalsPanel;
        panel.AddNew();
        Game.Frames(2);
        // An event stores the ids of its conditions, and AddNew attaches the new one to the
        // selected event at once.
        Assert.Equal([1], block.levelEvent.conditionals);
        Assert.Equal("1", Model.document.conditionals[0].tag);
        panel.ShowListPanel(visible: true);
        Game.Frames(2);
        Choose(panel.GetComponentsInChildren<ConditionalButton>().Single(button => button.conditionId == 1));
        Game.Frames(2);
        // A negated condition is stored as the bitwise complement of its id, so 1 becomes ~1,
        // which is -2. Clicking its button in the list switches between the two.
        Assert.Equal([~1], block.levelEvent.conditionals);
        // CheckDelete asks first, and the second button agrees.
        panel.CheckDelete(1);
        Wait(1);
        Editor.dialog.SelectedOption(Editor.dialog.buttons[1]);
        Wait(1);
        // The event refers to the condition as ~1 here, so the deletion must find negated
        // references too, or the event would keep an id that no condition has.
        Assert.Empty(block.levelEvent.conditionals);
        Assert.Empty(Model.document.conditionals);
        AssertNoException();
    }

    [Fact]
    public void Conditions_of_every_kind_can_be_edited()
    {
        Begin();
        var panel = Editor.conditionalsPanel;
        // Goes through the enum itself, so a newly added kind fails here until it has an icon and
        // an entry in the table of kinds.
        foreach (var type in Enum.GetValues<ConditionalType>())
        {
            var made = Model.conditions.AddNew(type);
            Assert.True(Resources.FindSprite(made.GetSprite()) is not null, $"{type} has no icon in conditions.txt");
            // Opened without an event, so the conditions are edited on their own and not attached
            // to anything.
            panel.Open(null);
            panel.Edit(made.id);
            Game.Frames(2);
            Assert.True(
                InspectorPanel_Conditionals.kinds.ContainsKey(type),
                $"{type} has no row in the table of InspectorPanel_Conditionals"
            );
        }
        // Checked once after the loop, because the lines collected in Game.Lines cover the kinds
        // shown before.
        Assert.DoesNotContain(Game.Lines, static line => line.Contains("no key"));
        AssertNoException();
    }

    [Fact]
    public void A_colour_that_is_switched_on_is_that_of_the_effect()
    {
        Begin();
        // A null colour means that the property is switched off. A click on its label switches it
        // on, and the value it gets must be the default of the Embers preset.
        var effect = new LevelEvent_SetVFXPreset { preset = ZVThemeFX.Embers, color = null };
        Model.selection.SelectEventControl(Model.events.CreateEventControl(effect, Tab.Actions), sound: false);
        Game.Frames(2);
        Choose(Panel.properties.Single(static row => row.propertyInfo.name == "color").label);
        // The stored value may name a palette entry, so it is resolved with the document's palette
        // before it is compared.
        Assert.Equal(effect.presetInfo.defaultColor, effect.color?.ToColor(Model.document.colorPalette));
    }

    [Fact]
    public void The_filter_offers_the_rooms_of_a_level_that_uses_them()
    {
        Begin();
        // An event on the rooms tab is what makes this level one that uses rooms.
        Model.events.CreateEventControl(new LevelEvent_ShowRooms(), Tab.Rooms);
        Editor.inspectorPanelManager.ShowFilter();
        Game.Frames(2);
        Choose(Editor.inspectorPanelManager.GetComponentsInChildren<Button>().Single(button => button.name == "Rooms"));
        var rooms = Editor.popups.Get<RoomsSelectionPopup>().GetComponentsInChildren<Toggle>().ToList();
        Choose(rooms[1]);
        // The filter begins with rooms 0 to 4 shown, so clicking the second toggle takes out room
        // 1 and leaves the other four.
        Assert.Equal([0, 2, 3, 4], Model.filter.rooms);
        AssertNoException();
    }

    /// <summary>The sound of a mistake changes on its beat, and can wait for what happens until then.</summary>
    [Theory]
    [InlineData(typeof(LevelEvent_SetBeatsPerMinute), true)]
    [InlineData(typeof(LevelEvent_SetClapSounds), true)]
    [InlineData(typeof(LevelEvent_SetGameSound), false)]
    public void A_condition_of_an_event_that_needs_to_know_early_stays_one_that_never_changes(Type type, bool isEarly)
    {
        Begin();
        var block = Model.events.CreateEventControl((LevelEvent_Base)Activator.CreateInstance(type)!, Tab.Song);
        Model.selection.SelectEventControl(block, sound: false);
        Game.Frames(2);
        Editor.ShowPanelConditionals(Panel);
        Editor.conditionalsPanel.AddNew();
        Game.Frames(2);
        // The dropdown holds translated names, so the kind is looked for by its translated text.
        // LastHit depends on how the level is played and can't be known early, which is why it
        // must be missing for the two early types.
        var kinds = LineOf("type").GetComponentInChildren<Dropdown>()!.options.Select(static kind => kind.text);
        Assert.Equal(isEarly, !kinds.Contains(ZVString.GetEnumValue(ConditionalType.LastHit)));
    }

    /// <summary>The key "8" with and without Shift, and with a key that belongs to other commands.</summary>
    [Theory]
    [InlineData(Key.None, typeof(LevelEvent_ShowDialogue))]
    [InlineData(Key.LeftShift, typeof(LevelEvent_ShowHands))]
    [InlineData(Key.LeftAlt, typeof(LevelEvent_Base))]
    public void Keys_choose_the_type_of_an_event(Key held, Type chosen)
    {
        Begin();
        Model.ShowTab(Tab.Actions);
        // A plain base event holds the place at bar 3, beat 2. The key must give it a type without
        // moving it.
        var place = new LevelEvent_Base { barAndBeat = new BarAndBeat(3, 2) };
        Model.selection.SelectEventControl(Model.events.AddNewEventControl(place, Tab.Actions), sound: false);
        Game.Frames(2);
        // The held key goes down first and isn't released, so it is still down when 8 is pressed.
        if (held != Key.None)
            InputFeed.KeyDown(held);
        Press(Key.Digit8, 0.1);
        // IsType accepts no subclasses. With Alt, the expected LevelEvent_Base therefore means
        // that the event is still untyped.
        Assert.IsType(chosen, Editor.selectedControl!.levelEvent);
        Assert.Equal(new BarAndBeat(3, 2), Editor.selectedControl.levelEvent.barAndBeat);
    }

    [Theory]
    [InlineData("../nurse", false)]
    [InlineData("..", false)]
    [InlineData("a/b", false)]
    [InlineData("Night nurse", true)]
    public void A_new_character_gets_only_names_that_files_can_have(string name, bool isAllowed)
    {
        Begin();
        InspectorPanel_CharacterTemplateGenerator.ShowFor(0);
        Game.Frames(2);
        var field = LineOf("name").GetComponentInChildren<InputField>()!;
        Type(field, name);
        // A refused name is replaced in the field once the editing ends, so a text equal to what
        // was typed means that it was accepted.
        Assert.Equal(isAllowed, field.text == name);
    }

    /// <summary>Otherwise, the lines of a dialogue would show the face of the one from the game.</summary>
    [Theory]
    [InlineData("sophia", false)]
    [InlineData("Mark", false)]
    [InlineData("Old Mark", true)]
    public void A_new_character_gets_no_name_of_the_game_s_people(string name, bool isAllowed)
    {
        Begin();
        InspectorPanel_CharacterTemplateGenerator.ShowFor(0);
        Game.Frames(2);
        // The comparison ignores case, as "sophia" is refused, but takes the name as a whole: "Old
        // Mark" contains a known name and is allowed.
        Type(LineOf("name").GetComponentInChildren<InputField>()!, name);
        Choose(
            Panel
                .GetComponentsInChildren<Button>()
                .Single(static b => b.words is Text words && words.text == ZVString.Get("editor.CharacterTemplateGenerator.generate"))
        );
        // Generating with a refused name opens the dialog, so the dialog must be showing exactly
        // when the name isn't allowed.
        Assert.Equal(!isAllowed, Editor.dialog.gameObject.activeSelf);
    }

    [Fact]
    public void A_comment_can_be_read_on_its_ground_and_while_it_is_typed()
    {
        Begin();
        var comment = new LevelEvent_Comment { color = Color.black, text = "Quiet here" };
        Model.selection.SelectEventControl(Model.events.CreateEventControl(comment, Tab.Actions), sound: false);
        Game.Frames(2);
        var field = LineOf("text").GetComponentInChildren<InputField>()!;
        // At rest, the field takes the comment's black as its ground, and the letters turn white
        // to stand out.
        Assert.Equal((Color.white, Color.black), Shown());
        field.ActivateInputField();
        Game.Frames(2);
        var (letters, ground) = Shown();
        // While typing, the ground is white whatever the comment's colour, so the letters have to
        // be dark.
        Assert.Equal((true, Color.white), (ZVEditorUtils.ColorIsDark(letters), ground));
        // Green is a bright colour for the eye.
        comment.color = new Color(0, 1, 0);
        Assert.True(ZVEditorUtils.ColorIsDark(comment.GetCommentColors(editing: false).text));
        // Through a clear one, the light panel is seen.
        comment.color = Color.clear;
        Assert.True(ZVEditorUtils.ColorIsDark(comment.GetCommentColors(editing: false).text));
        // The colour was set on the event directly, so the panel is told to update. A clear ground
        // needs a clear highlight as well, or the field would gain a visible ground under the
        // pointer.
        PanelOf<InspectorPanel_Comment>().UpdateTextColor(comment, editing: false);
        Assert.Equal(0, field.colors.highlighted.a);

        (Color, Color) Shown() => (field.textComponent.color, field.targetGraphic!.color);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_double_click_near_the_end_of_a_scrolled_panel_changes_one_line_however_few_frames_it_takes(int frames)
    {
        Begin();
        var text = new LevelEvent_FloatingText { text = "Quiet here" };
        Model.selection.SelectEventControl(Model.events.CreateEventControl(text, Tab.Actions), sound: false);
        Editor.ToggleExpandLeftPanel();
        Wait(0.5);
        // Zero is the bottom of the scroll view. When a line disappears there, the content gets
        // shorter and the lines under the pointer shift, which is what could lead the second click
        // astray.
        Editor.inspectorPanelManager.GetComponentInChildren<ScrollView>()!.verticalNormalizedPosition = 0;
        Wait(0.5);
        // Kept before the click, so that the line can still be asked about once it is hidden.
        var category = LineOf("narrationCategory").gameObject;
        Click(LineOf("narrate").GetComponentInChildren<ToggleGroup>()!.toggles[0]);
        // With 1, no extra frame passes between the click and the next press; with 3, two do. The
        // result must not depend on whether the panel has been laid out anew by then.
        Game.Frames(frames - 1);
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frames(2);
        // The first click switches the reading off and hides the category. The second must neither
        // switch it on again nor open a list that has moved under the pointer.
        Assert.Equal((false, false, false), (text.narrate, category.activeSelf, scnEditor.isListOpen));
    }

    [Theory]
    [InlineData(LevelEventType.TintRows, "editor.bar", "row")]
    [InlineData(LevelEventType.SetVFXPreset, "editor.bar", "preset")]
    [InlineData(null, "author", "separate2PLevel")]
    public void The_click_that_ends_the_change_of_a_field_opens_a_list(LevelEventType? type, string changed, string clicked)
    {
        Begin();
        // No type stands for the level settings, which have no event to select.
        if (type is { } known)
        {
            var block = Model.events.CreateEventControl(LevelEventInfo.Of(known)!.NewEvent(), Tab.Actions);
            Model.selection.SelectEventControl(block, sound: false);
        }
        else
        {
            Settings.canBePlayedOn = LevelPlayMode.BothModes;
            Editor.LevelSettingsClick();
            PanelOf<InspectorPanel_LevelSettings>().ShowExport();
        }
        Wait(0.5);
        var list = LineOf(clicked).GetComponentInChildren<Dropdown>()!;
        // The click below goes to a point on the screen, so the list must first be scrolled into
        // view.
        list.GetComponentInParent<ScrollView>()!.ScrollTo(list.rectTransform);
        LineOf(changed).GetComponentInChildren<InputField>()!.ActivateInputField();
        Game.Frame();
        InputFeed.Text("7");
        Game.Frame();
        // Taken while the field is still being edited. That the text differs later proves that the
        // click itself ended the typing and stored the 7.
        var text = Editor.EncodeData();
        InputFeed.MouseMove(list.rectTransform.LocalToScreen(list.rectTransform.rect.center));
        Game.Frame();
        // A short click can begin and end in the same frame.
        InputFeed.MouseDown(0);
        InputFeed.MouseUp(0);
        Game.Frames(3);
        Assert.NotEqual(text, Editor.EncodeData());
        // Storing the value refreshes the panel between press and release. The list has to survive
        // that as the same object, or the click would be lost.
        Assert.True(list.isOpen);
    }

    [Fact]
    public void A_double_click_on_who_plays_a_row_chooses_and_another_click_takes_it_back()
    {
        Begin();
        var change = new LevelEvent_ChangePlayersRows();
        Model.selection.SelectEventControl(Model.events.CreateEventControl(change, Tab.Actions), sound: false);
        Wait(0.5);
        var second = Panel.GetComponentsInChildren<Toggle>().First(static t => t.name == "P2");
        // If the second click counted on its own, it would take the choice back and leave
        // NoChange. After a pause of one second, the same click is a new one and does so.
        Click(second);
        Click(second);
        Assert.Equal(ZVPlayer.P2, change.players[0]);
        Wait(1);
        Click(second);
        Assert.Equal(ZVPlayer.NoChange, change.players[0]);
    }

    [Fact]
    public void A_double_click_on_the_label_of_the_bar_shows_the_tag()
    {
        Begin();
        Model.selection.SelectEventControl(Model.events.CreateEventControl(new LevelEvent_Flash(), Tab.Actions), sound: false);
        Wait(0.5);
        var position = Panel.position!;
        Click(position.GetComponentsInChildren<Text>().First(static label => label.text == ZVString.Get("editor.bar")));
        // Short enough for the press that follows to count as the second half of a double click.
        Wait(0.1);
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
        Assert.True(Editor.tagFieldMode);
        // Nobody expects the tag where the bar of a new event should be.
        Model.events.CreateInCell(2, 0);
        Assert.False(Editor.tagFieldMode);
    }

    [Fact]
    public void Free_time_beats_with_a_tag_say_that_they_are_played_anyway_and_can_depend_on_what_happens()
    {
        Begin();
        var beat = new LevelEvent_AddFreeTimeBeat { tag = "later" };
        Model.selection.SelectEventControl(Model.events.CreateEventControl(beat, Tab.Rows), sound: false);
        Game.Frames(2);
        // A label named WaitsForTag would tell the author that the beat is held back until its tag
        // is called, so it must not be there for a free time beat.
        Assert.DoesNotContain(Panel.position!.GetComponentsInChildren<Text>(), static text => text.name == "WaitsForTag");
        var conditions = PanelOf<InspectorPanel_Conditionals>();
        conditions.Open(Panel);
        // False means that conditions which change during play are offered too.
        Assert.False(conditions.ShowOnlyConstantConditionals);
    }

    [Fact]
    public void How_a_text_is_read_aloud_is_asked_only_if_it_is()
    {
        Begin();
        var text = new LevelEvent_FloatingText { text = "Quiet here" };
        Model.selection.SelectEventControl(Model.events.CreateEventControl(text, Tab.Actions), sound: false);
        Game.Frames(2);
        var category = LineOf("narrationCategory").gameObject;
        // The first toggle is the one for no. The category line is hidden with it and returns on
        // undo, as the same object.
        Choose(LineOf("narrate").GetComponentInChildren<ToggleGroup>()!.toggles[0]);
        Assert.Equal((false, false), (text.narrate, category.activeSelf));
        Editor.Undo();
        Game.Frames(2);
        Assert.True(category.activeSelf);
    }

    [Fact]
    public void Typing_an_artist_lists_those_who_are_known()
    {
        Begin();
        // The known artists are set by hand, one for each of three approval levels, so the search
        // has a fixed list to work on.
        EditorWebServices.artists =
        [
            new(1, "Night Nurse", [], "https://www.nurse.example/songs", null, ApprovalLevel.Allowed),
            new(2, "The Nurses", [], null, null, ApprovalLevel.Declined),
            new(3, "Nurse", [], null, null, ApprovalLevel.Pending),
        ];
        Editor.LevelSettingsClick();
        var panel = PanelOf<InspectorPanel_LevelSettings>();
        Choose(panel.transform.Find("Line/Control/export")!);
        LineOf("artist").GetComponentInChildren<InputField>()!.ActivateInputField();
        Game.Frame();
        InputFeed.Text("nurse");
        Game.Frames(3);
        var popup = Editor.popups.Get<ArtistSearchPopup>();
        var names = popup.GetComponentsInChildren<Button>().Select(button => ((Text)button.words!).text).ToList();
        // The allowed and the declined artist are listed, in either order, but not the pending
        // one. The third entry offers the typed text itself: the lower-case "nurse" would not
        // match the pending "Nurse".
        Assert.Equal(["Night Nurse", "The Nurses"], names.Take(2).Order());
        Assert.Contains("nurse", names[2]);
        Choose(popup.GetComponentsInChildren<Button>().Single(button => ((Text)button.words!).text == "Night Nurse"));
        Game.Frames(2);
        Assert.Equal("Night Nurse", Settings.artist);
        Assert.True(Editor.popups.Get<ArtistUIDisclaimer>().isOpen);
        // The popup shows the host alone, without scheme, "www" or path, as a whole text must
        // equal it.
        Assert.Contains(
            "nurse.example",
            Editor.popups.Get<ArtistUIDisclaimer>().GetComponentsInChildren<Text>().Select(static t => t.text)
        );

        // Return ends the typing, and nothing stays open.
        Editor.popups.HideAll();
        LineOf("artist").GetComponentInChildren<InputField>()!.ActivateInputField();
        InputFeed.Text("s");
        Game.Frames(3);
        Assert.True(popup.isOpen);
        // Return has to close the list of names together with the typing.
        Press(Key.Return);
        Assert.False(popup.isOpen);

        // So does the button of a pad that goes back.
        LineOf("artist").GetComponentInChildren<InputField>()!.ActivateInputField();
        InputFeed.Text("n");
        Game.Frames(3);
        Assert.True(popup.isOpen);
        InputFeed.PadDown(InputFeed.ConnectPad("Pad"), PadButton.East);
        Game.Frames(3);
        Assert.False(popup.isOpen);

        // With a complete name it also asks for the conditions. A double press doesn't close them unread.
        var artist = LineOf("artist").GetComponentInChildren<InputField>()!;
        // Emptied first, so that the typed letters make up the whole name. "the nurses" then
        // matches "The Nurses" although the case differs.
        artist.text = "";
        artist.ActivateInputField();
        InputFeed.Text("the nurses");
        Game.Frames(3);
        // The second Return comes 0.1 seconds later and would press a button of the disclaimer
        // that has just opened if it weren't ignored.
        Press(Key.Return, 0.1);
        Press(Key.Return);
        Assert.True(Editor.popups.Get<ArtistUIDisclaimer>().isOpen);

        // And a double press on Escape closes only these. The next one ends the typing, and the one after it closes the panel.
        Press(Key.Escape, 0.1);
        Press(Key.Escape);
        Assert.False(Editor.popups.hasOpen);
        // The field still has the focus, which shows that the second, quick Escape was swallowed
        // and did not also end the typing.
        Assert.True(artist.isFocused);
        Press(Key.Escape);
        Assert.True(panel.isActiveAndEnabled);
        Press(Key.Escape);
        Assert.False(panel.isActiveAndEnabled);
        AssertNoException();
    }

    [Fact]
    public void The_part_that_players_hear_ends_with_the_song_and_is_silent_beside_the_level()
    {
        using var level = new LevelFolder(LevelTexts.Write(67)).AddSilence("song.wav", 30);
        Start("scnEditor", level.Level);
        Game.Frames(3);
        (Settings.previewSongName, Settings.previewSongDuration) = ("song.wav", 20);
        Editor.LevelSettingsClick();
        var panel = PanelOf<InspectorPanel_LevelSettings>();
        panel.ShowExport();
        var tester = panel.GetComponent<PreviewSongTester>()!;
        // The clip loads over several frames, and its length is needed to limit the part. The
        // count ends the wait if it never arrives.
        for (var i = 0; i < 300 && tester.loadedClip is null; i++)
            Game.Frame();
        Type(LineOf("previewSongStartTime").GetComponentInChildren<InputField>()!, "25");
        // The song lasts 30 seconds. A start at 25 leaves 5, so the duration is cut from 20 to 5.
        Assert.Equal((25f, 5f), (Settings.previewSongStartTime, Settings.previewSongDuration));
        panel.TogglePlayPreviewSong();
        Game.Frames(2);
        Assert.True(tester.isPlaying);
        // Another popup over the panel must stop the sample.
        Editor.popups.Get<ZVPublishPopup>().Show();
        Game.Frames(2);
        Assert.False(tester.isPlaying);

        // Without a song, there is nothing to play.
        Assert.Contains(panel.GetComponentsInChildren<Button>(), static button => button.name == "Play");
        // An empty name removes the Play button. The check before it makes sure that the button
        // was there at all.
        Type(LineOf("previewSong").GetComponentInChildren<InputField>()!, "");
        Assert.DoesNotContain(panel.GetComponentsInChildren<Button>(), static button => button.name == "Play");
    }

    [Fact]
    public void Whoever_types_on_while_the_chosen_song_is_loaded_keeps_the_text()
    {
        using var level = new LevelFolder(LevelTexts.Write(67)).AddSilence("song.wav", 30);
        Start("scnEditor", level.Level);
        Game.Frames(3);
        // A start at 40 lies beyond the 30 seconds of the song, so it is set to 0 once the clip is
        // known. The test uses that change as the sign that loading has ended.
        Settings.previewSongStartTime = 40;
        Editor.LevelSettingsClick();
        PanelOf<InspectorPanel_LevelSettings>().ShowExport();
        Game.Frames(2);
        var (song, tags) = (FieldOf("previewSong"), FieldOf("tags"));
        song.ActivateInputField();
        song.text = "song.wav";
        // Moving on to the next field ends the editing of the song name, which starts the loading
        // while the tags are being typed.
        tags.ActivateInputField();
        tags.text = "calm";
        Assert.True(Game.Until(static () => Settings.previewSongStartTime == 0));
        Game.Frames(3);
        // The refresh after loading must leave the focused field alone, as its text isn't stored
        // yet and would be overwritten with the old tags.
        Assert.Equal((true, "calm"), (tags.isFocused, tags.text));
        tags.DeactivateInputField();
        Game.Frames(2);
        // The start time reads 0 in its field, so the panel was indeed refreshed and the tags
        // weren't kept merely because nothing happened.
        Assert.Equal(("calm", "0"), (Settings.tags, FieldOf("previewSongStartTime").text));

        static InputField FieldOf(string line) => LineOf(line).GetComponentInChildren<InputField>()!;
    }

    private void Begin()
    {
        // Starts the editor without a level file and lets a few frames pass before the first
        // lookup.
        Start("scnEditor");
        Game.Frames(3);
    }

    /// <summary>Clicks a widget, also if it isn't on the small screen of the test.</summary>
    private void Choose(Component at)
    {
        EventSystem.Click(at.gameObject);
        Game.Frames(2);
    }

    private static T PanelOf<T>()
        where T : InspectorPanel, new() => Editor.inspectorPanelManager.Get<T>();

    /// <summary>
    /// Searches the panel that is open now and takes the first match, so the right panel has to be
    /// shown beforehand. First throws if no line has that name.
    /// </summary>
    private static Transform LineOf(string key) => Panel.GetComponentsInChildren<Transform>().First(t => t.name == key);

    /// <summary>
    /// Replaces the whole text, where InputFeed.Text types into what is there. Leaving the field is
    /// what stores the value, and the frames after it let the panel show the result, which may
    /// differ from what was typed.
    /// </summary>
    private void Type(InputField field, string text)
    {
        field.ActivateInputField();
        Game.Frame();
        field.text = text;
        field.DeactivateInputField();
        Game.Frames(2);
    }
}
