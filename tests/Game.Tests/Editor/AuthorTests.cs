/*
 * Drives the level editor with fed keys, text and mouse input, and checks the document, panels and
 * selection afterwards. Most tests call Open, which writes a small level, starts the editor with
 * it and shows a tab; SelectFirst then brings up an event's inspector panel, and Type, Press,
 * Click or Drag act on it. Editor, Model and Panel are looked up at each use, so they follow a
 * restarted editor and a changed selection. Input takes effect when frames run, which is why
 * frames or waits stand between the steps.
 */
using System.Numerics;
using System.Text.Json;
using Xunit;
using Zomvara.Game.Tests.Menus;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>What authors type, press and drag does what they mean, also when they are quick.</summary>
public class AuthorTests : MenuPlay
{
    /// <summary>
    /// Open adds this row to the level, so that events with "row": 0 have one to refer to.
    /// </summary>
    private const string Row = "{ \"row\": 0, \"character\": \"Boy\" }";
    /// <summary>
    /// Some tests make a second beat by replacing "beat": 1 in this text. The spelling, with its
    /// space, has to stay, or the replacement finds nothing and both beats lie on the same place.
    /// </summary>
    private const string Beat = "{ \"type\": \"AddClassicBeat\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"tick\": 1 }";
    /// <summary>
    /// Two events of one type, two beats apart and in the order of time. Tests count on the number
    /// two and on index 0 being the earlier one.
    /// </summary>
    private const string Flashes = "{ \"type\": \"Flash\", \"bar\": 1, \"beat\": 3 }, { \"type\": \"Flash\", \"bar\": 1, \"beat\": 5 }";

    private string file => Path.Combine(FileFolder, "ward.zvlevel");

    /// <summary>
    /// A restart of the scene puts another instance here. Whoever wants to compare old and new has
    /// to keep the old one in a variable first.
    /// </summary>
    private static scnEditor Editor => scnEditor.instance!;
    private static EditorModel Model => Editor.model;
    /// <summary>
    /// Belongs to the current selection, so it is asked for again after another event is selected.
    /// With no panel shown there is nothing to work on.
    /// </summary>
    private static InspectorPanel Panel => Editor.inspectorPanelManager.GetCurrent()!;

    [Theory]
    [InlineData(Key.Return)]
    [InlineData(Key.Tab)]
    public void After_each_typed_value_the_panel_shows_what_the_event_holds(Key end)
    {
        Open(Beat, Tab.Rows);
        var beat = (LevelEvent_AddClassicBeat)SelectFirst<LevelEvent_AddClassicBeat>().levelEvent;
        // The longest swing follows from the tick.
        Type(Panel.Control<PropertyControl_InputField>("tick"), "3", end);
        Type(Panel.Control<PropertyControl_Slider>("swing"), "5", end);
        Assert.Equal((3f, 5f), (beat.tick, beat.swing));
        // The panel corrects both values: "2,5" ends as beat 2.5, written with a point, and bar -5
        // ends as bar 1. The event and the texts are compared together, since a field could still
        // show what was typed while the event already holds something else.
        Type(Panel.position!.beat, "2,5", end);
        Type(Panel.position!.bar, "-5", end);
        Assert.Equal((1, 2.5f, "1", "2.5"), (beat.bar, beat.beat, Panel.position.bar.text, Panel.position.beat.text));
    }

    /// <summary>
    /// In a formula the comma parts the arguments, so {max(1,2)} has to come back unchanged; with a
    /// point it would be a call with one number. The plain 12,5 becomes 12.5.
    /// </summary>
    [Theory]
    [InlineData("12,5", "12.5")]
    [InlineData("{max(1,2)}", "{max(1,2)}")]
    public void A_comma_is_the_point_of_a_number_but_not_of_a_formula(string typed, string taken)
    {
        Open("{ \"type\": \"MoveRow\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"angle\": 1 }", Tab.Actions);
        SelectFirst<LevelEvent_MoveRow>();
        var angle = Panel.Control<PropertyControl_InputField>("angle");
        Type(angle, typed, Key.Return);
        Assert.Equal(taken, angle.inputField.text);
    }

    [Fact]
    public void Values_that_a_check_box_hides_are_there_again_when_it_is_ticked_again()
    {
        const string Place = "\"customPosition\": true, \"rowPosition\": [20, 30], \"angle\": 45";
        Open($"{{ \"type\": \"MoveRow\", \"bar\": 1, \"beat\": 1, \"row\": 0, {Place} }}", Tab.Actions);
        var move = (LevelEvent_MoveRow)SelectFirst<LevelEvent_MoveRow>().levelEvent;
        // The whole encoded event is kept, not just the position, so a lost angle would be noticed
        // too.
        var before = move.Encode();
        var box = Panel.Control<PropertyControl_Checkbox>("customPosition").checkbox;
        Click(box);
        Wait(1);
        // While the box is not ticked, the hidden values are missing from the saved level. The
        // event therefore has to remember them elsewhere for the second click.
        Assert.DoesNotContain("rowPosition", Editor.EncodeData());
        Click(box);
        Wait(1);
        Assert.Equal(before, move.Encode());
    }

    [Theory]
    [InlineData("\"type\": \"SpinningRows\", \"row\": 0, \"action\": \"WavyRotation\", \"amplitude\": 33", "amplitude", "33")]
    [InlineData("\"type\": \"MoveRow\", \"row\": 0, \"customPosition\": true, \"rowPosition\": [20, 30]", "rowPosition", "[20, 30]")]
    // It was off in the file, and its usual value is too much for this effect.
    [InlineData("\"type\": \"SetVFXPreset\", \"rooms\": [0], \"preset\": \"Bloom\", \"enable\": true", "intensity", "5")]
    public void A_value_that_is_switched_off_and_on_is_what_it_was(string levelEvent, string name, string value)
    {
        Open($"{{ {levelEvent}, \"bar\": 1, \"beat\": 1 }}", Tab.Actions);
        var block = SelectFirst<LevelEvent_Base>();
        var row = Panel.properties.Single(row => row.propertyInfo.name == name);
        // An encoded event leaves out a property that is off, so its name in the text tells the
        // state. A property that is on gets two clicks, off and on again; one that is off gets a
        // single click. Thus the Bloom case, whose file has no intensity, also ends switched on
        // and can be compared in the same way.
        var isOn = block.levelEvent.Encode().Contains(name);
        for (var i = 0; i < (isOn ? 2 : 1); i++)
        {
            Click(row.GetComponentInChildren<Toggle>()!);
            Wait(1);
        }
        Assert.Contains($"\"{name}\": {value}", block.levelEvent.Encode());
    }

    [Fact]
    public void A_corner_that_was_off_in_the_file_can_be_switched_on()
    {
        const string Move = "\"type\": \"SetRoomPerspective\", \"bar\": 1";
        Open(
            $"{{ {Move}, \"beat\": 1, \"cornerPositions\": [[30, 40], [100, 0], [0, 100], [100, 100]] }}, "
                + $"{{ {Move}, \"beat\": 3, \"cornerPositions\": [[null, null], [90, 0], [0, 100], [100, 100]] }}",
            Tab.Rooms
        );
        SelectFirst<LevelEvent_SetRoomPerspective>();
        // SelectFirst takes the event on beat 1, and the arrow goes on to the one on beat 3, whose
        // first corner is null. The panel has just shown [30, 40] for the first event; these
        // numbers must not slip into the corner that is now switched on, which begins at [0, 0].
        Press(Key.Right);
        Click(Panel.GetComponentInChildren<PropertyControl_SetRoomPerspective>()!.GetComponentInChildren<Toggle>()!);
        Wait(1);
        Assert.Contains("[[0, 0], [90, 0]", Editor.EncodeData());
    }

    [Fact]
    public void A_level_with_dancing_windows_opens_with_their_tab()
    {
        Open(Beat, Tab.Song);
        var windows = Editor.tabSections[ZVEditorBase.WindowsTabIndex].button.gameObject;
        Assert.False(windows.activeSelf);
        const string Dance = "{ \"type\": \"NewWindowDance\", \"bar\": 1, \"beat\": 1, \"tab\": \"Windows\" }";
        // The second level overwrites the file and is opened in the running editor instead of
        // through Start. So the very button that was hidden a moment ago has to appear, and not
        // that of a new editor.
        File.WriteAllText(file, LevelTexts.Read(67, Dance, Row).Encode());
        Editor.files.OpenFileWithPath(file);
        Game.Frames(2);
        Assert.True(windows.activeSelf);
    }

    [Fact]
    public void A_colour_of_six_digits_is_opaque()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1 }", Tab.Actions);
        SelectFirst<LevelEvent_SetBackgroundColor>();
        var picker = Panel.GetComponentInChildren<ColorPicker>()!;
        // A picker without alpha would give six digits, and the FF expected below would say
        // nothing about typed colours.
        Assert.True(picker.storesAlpha);
        Click(picker);
        Wait(0.5);
        var popup = Editor.popups.Get<ZVColorPickerPopup>();
        Type(popup.transform.GetChild(0).Find("Hex")!, "12ab34", Key.Return);
        Editor.popups.HideAll();
        Assert.Equal("12AB34FF", picker.color);
    }

    [Fact]
    public void Digits_after_an_emptied_share_of_a_colour_are_the_new_share_and_Tab_goes_to_the_next()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1, \"color\": \"FFFFFFFF\" }", Tab.Actions);
        SelectFirst<LevelEvent_SetBackgroundColor>();
        var picker = Panel.GetComponentInChildren<ColorPicker>()!;
        Click(picker);
        Wait(0.5);
        Click(Editor.popups.Get<ZVColorPickerPopup>().transform.GetChild(0).Find("R")!);
        Press(Key.Backspace);
        // All of this comes within one long frame.
        InputFeed.KeyDown(Key.Digit1);
        // The shares are typed as decimal numbers: 18 is 12 in hexadecimal and 52 is 34, so
        // FFFFFFFF becomes 1234FFFF.
        InputFeed.Text("18");
        // Tab lies between the two texts within the same frame, so keys and text have to be
        // handled in the order in which they came. If the text were taken in one piece, 1852 would
        // end up in the red field.
        InputFeed.KeyDown(Key.Tab);
        InputFeed.KeyUp(Key.Tab);
        // Shift goes down only after Tab was released. Whoever looked at Shift at the end of the
        // frame would take that Tab for a step backwards.
        InputFeed.KeyDown(Key.LeftShift);
        InputFeed.KeyDown(Key.Digit5);
        InputFeed.Text("52");
        Game.Frames(4);
        Editor.popups.HideAll();
        Assert.Equal("1234FFFF", picker.color);
    }

    [Fact]
    public void A_colour_of_the_palette_can_be_the_beginning_of_another()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1, \"color\": \"112233FF\" }", Tab.Actions);
        SelectFirst<LevelEvent_SetBackgroundColor>();
        var picker = Panel.GetComponentInChildren<ColorPicker>()!;
        Click(picker);
        Wait(0.5);
        var palette = Editor.popups.Get<ZVColorPickerPopup>().transform.GetChild(0).Find("Palette")!;
        Click(palette.Find("2")!);
        // Child "2" ties the colour to entry 2 of the palette, which the picker would hold as
        // pal2. Child "-1" unties it and keeps the look, so the picker ends with the plain digits
        // of that entry, ready to be changed.
        Click(palette.Find("-1")!);
        Editor.popups.HideAll();
        Assert.Equal(new ColorOrPalette(2).ToColor(Model.document.colorPalette).ToHex(true), picker.color);
    }

    [Fact]
    public void A_chosen_colour_survives_a_typing_error_and_counts_for_undo_before_its_popup_is_closed()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1, \"color\": \"112233FF\" }", Tab.Actions);
        SelectFirst<LevelEvent_SetBackgroundColor>();
        var picker = Panel.GetComponentInChildren<ColorPicker>()!;
        Click(picker);
        Wait(0.5);
        var popup = Editor.popups.Get<ZVColorPickerPopup>();
        Click(popup.transform.GetChild(0).Find("Palette")!.Find("2")!);
        Click(popup.transform.GetChild(0).Find("Hex")!);
        InputFeed.Text("ab");
        Game.Frame();
        // Escape ends the typing in the Hex field, where "ab" is too short for a colour. The popup
        // stays open, and the palette colour chosen before is still the valid one.
        Press(Key.Escape);
        Assert.True(popup.isOpen);
        // One undo closes the popup and returns to 112233FF, and one redo leads to pal2. The
        // unfinished "ab" must not have become a step between them.
        PressWithControl(Key.Z);
        Assert.Equal((false, "112233FF"), (popup.isOpen, picker.color));
        PressWithControl(Key.Y);
        Assert.Equal("pal2", picker.color);
    }

    [Fact]
    public void A_double_click_that_takes_a_colour_from_the_picture_leaves_the_popup_open()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1 }", Tab.Actions);
        WaitForPreview();
        SelectFirst<LevelEvent_SetBackgroundColor>();
        Click(Panel.GetComponentInChildren<ColorPicker>()!);
        Wait(0.5);
        var popup = Editor.popups.Get<ZVColorPickerPopup>();
        popup.SelectUsingCrosshair();
        Game.Frames(2);
        // The first click takes the colour and ends the use of the crosshair. The second comes at
        // once and now lies outside the popup, where a click of its own would close it, so it has
        // to be known as the rest of a double click.
        Click(Editor.view.gameView);
        Click(Editor.view.gameView);
        Assert.Equal((null, true), (Editor.pickerUsingCrosshair, popup.isOpen));
        // After this pause the next click is no longer part of the double click, and closes the
        // popup as usual.
        Wait(0.6);
        Click(Editor.view.gameView);
        Assert.False(popup.isOpen);
    }

    [Fact]
    public void A_typed_text_that_one_key_replaced_comes_back()
    {
        var field = BeginText(" and a long new line!");
        Press(Key.Backspace);
        PressWithControl(Key.A);
        // One letter replaces the whole marked text. Undo has to bring back the text as it was
        // just before, which is without the "!" that Backspace took, and the field has to keep the
        // caret.
        InputFeed.Text("x");
        Game.Frame();
        Assert.Equal("x", field.text);
        PressWithControl(Key.Z);
        Assert.Equal((true, "Old and a long new line"), (field.isFocused, field.text));
        PressWithControl(Key.Y);
        Assert.Equal("x", field.text);
        // This undo goes from "x" to the long text, and the one after it from there to "Old". The
        // result is read from the document, as it is the level that has to be back.
        PressWithControl(Key.Z);
        // Then undo takes back steps of the level again.
        PressWithControl(Key.Z);
        Assert.Equal("Old", Model.document.EventsOf<LevelEvent_ShowDialogue>().Single().text);
    }

    [Fact]
    public void A_typed_text_that_was_deleted_letter_by_letter_comes_back()
    {
        var field = BeginText();
        // Eight single deletions leave "Old". One undo has to return the eight letters together
        // and not just the last one.
        for (var i = 0; i < " and new".Length; i++)
            Press(Key.Backspace);
        PressWithControl(Key.Z);
        Assert.Equal("Old and new", field.text);
    }

    [Fact]
    public void A_text_that_was_written_anew_twice_comes_again_after_all_was_taken_back()
    {
        BeginText("");
        foreach (var text in (string[])["New", "Newer"])
        {
            PressWithControl(Key.A);
            InputFeed.Text(text);
            Game.Frame();
        }
        // There is one undo more than there are replacements, so the text is already back at "Old"
        // when the third one comes. Three redos after it must still find the way through "New" to
        // "Newer".
        foreach (var key in (Key[])[Key.Z, Key.Z, Key.Z, Key.Y, Key.Y, Key.Y])
        {
            PressWithControl(key);
            Game.Frames(3);
        }
        Assert.Equal("Newer", Model.document.EventsOf<LevelEvent_ShowDialogue>().Single().text);
    }

    [Fact]
    public void The_name_of_a_file_that_was_deleted_again_changes_nothing()
    {
        Open("", Tab.Sprites);
        Model.sprites.AddNewSprite(new LevelEvent_MakeSprite { character = Character.Samurai });
        var sprite = Model.document.spritesData[0];
        InspectorPanel_MakeSprite.ShowSprite(sprite.spriteId);
        Game.Frames(2);
        Click(Panel.GetComponentsInChildren<InputField>().First(static f => f.contentType == ContentType.Any));
        InputFeed.Text("picture.png");
        Game.Frame();
        // The name is emptied again, and the save hands over the empty field while the caret is
        // still in it. An empty name must not count as a picture, or the sprite would lose its
        // character.
        PressWithControl(Key.A);
        Press(Key.Delete);
        PressWithControl(Key.S);
        Assert.Equal(Character.Samurai, Model.document.spritesData[0].character);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_closes_the_window_or_the_level_while_typing_is_asked_first_and_may_type_on(bool closesWindow)
    {
        var field = BeginText();
        // ShowQuitDialog returns false when the window has to stay open because the author is
        // asked. Ctrl+N leads to the question for a level that is to be replaced by a new one.
        if (closesWindow)
            Assert.False(Editor.ShowQuitDialog());
        else
            PressWithControl(Key.N);
        Wait(0.5);
        InputFeed.KeyDown(Key.Escape);
        Game.Frame();
        // Keys that come before the caret is back are no commands.
        for (var i = 0; i < 60; i++)
        {
            // Digit1 opens the song tab when nobody types, so a key that got through during these
            // frames would show in currentTab. The key is fed without text, so the field itself
            // must gain nothing but the "!" at the end.
            InputFeed.KeyDown(Key.Digit1);
            Game.Frame();
            InputFeed.KeyUp(Key.Digit1);
        }
        InputFeed.Text("!");
        Game.Frame();
        Assert.Equal((Tab.Actions, "Old and new!"), (Editor.currentTab, field.text));
    }

    [Fact]
    public void Whoever_closes_a_popup_with_the_mouse_types_on()
    {
        var field = BeginText();
        PressWithControl(Key.S);
        Game.Frames(3);
        // Ctrl+U brings up the LinkPopup while the caret is in the text. The click on its last
        // button closes it and takes the focus with it, so the "!" arrives behind "new" only if
        // both the field and the place of the caret are restored.
        PressWithControl(Key.U);
        Wait(0.6);
        Click(Editor.popups.Get<LinkPopup>().GetComponentsInChildren<Button>()[^1]);
        Wait(0.6);
        InputFeed.Text("!");
        Game.Frame();
        Assert.Equal("Old and new!", field.text);
    }

    [Fact]
    public void The_key_that_closes_a_message_does_not_go_into_the_text_behind_it()
    {
        var field = BeginText();
        Editor.dialog.Tell("Ready");
        Wait(0.6);
        // In this field Return makes a new line. If the key that closes the message were passed
        // on, a line break would stand before the "!".
        Press(Key.Return);
        InputFeed.Text("!");
        Game.Frame();
        Assert.Equal("Old and new!", field.text);
    }

    [Fact]
    public void Whoever_types_on_does_not_answer_a_question()
    {
        BeginText();
        Editor.ShowQuitDialog();
        var question = Editor.dialog.message.text;
        Wait(0.5);
        // Space commonly presses the button that has the focus, and an author who types on uses it
        // all the time. The message is compared as well, because an answer could have led to
        // another question in the same dialog.
        foreach (var key in (Key[])[Key.Space, Key.A, Key.Space])
            Press(key);
        Assert.Equal((true, question), (Editor.dialog.gameObject.activeSelf, Editor.dialog.message.text));
    }

    [Fact]
    public void Whoever_closes_the_window_while_choosing_a_colour_is_asked_first()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1, \"color\": \"112233FF\" }", Tab.Actions);
        SelectFirst<LevelEvent_SetBackgroundColor>();
        Click(Panel.GetComponentInChildren<ColorPicker>()!);
        Wait(0.5);
        Click(Editor.popups.Get<ZVColorPickerPopup>().transform.GetChild(0).Find("Palette")!.Find("2")!);
        // The popup is still open here. The colour chosen in it must already count as an unsaved
        // change, or the window would close without a question.
        Assert.False(Editor.ShowQuitDialog());
    }

    [Fact]
    public void The_mouse_button_that_leads_back_keeps_what_was_typed()
    {
        var field = BeginText();
        for (var i = 0; i < 2; i++)
        {
            // Without a selection the typing ends, so each "!" is an edit of its own. End is
            // needed after the click, because the click may have put the caret into the middle of
            // the text.
            EventSystem.selected = null;
            Click(field);
            Press(Key.End);
            InputFeed.Text("!");
            Game.Frame();
        }
        // The button must hand the typed text over to the document without taking back either of
        // the two edits, and the caret has to stay in the field.
        InputFeed.MouseDown(3);
        Game.Frames(4);
        var text = Model.document.EventsOf<LevelEvent_ShowDialogue>().Single().text;
        Assert.Equal((true, "Old and new!!"), (field.isFocused, text));
    }

    [Fact]
    public void A_comment_that_shows_itself_does_not_disturb_who_types()
    {
        BeginText();
        WaitForPreview();
        Game.Frame();
        // Calls the handler directly, as if the running level had reached a comment. The game
        // instance has to be loaded for that, hence the wait above.
        scnEditor.gameInstance!.commentShown!(new LevelEvent_Comment());
        Game.Frames(3);
        Assert.True(EventSystem.isTyping);
    }

    [Fact]
    public void The_conditions_of_an_event_that_was_taken_back_close()
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        // CreateInCell has left a selected place without a type; this call turns it into a Flash.
        // The conditions opened below thus belong to an event that a single undo can remove.
        Model.events.SetLevelEventControlType(LevelEventType.Flash, copyRow: false);
        Game.Frames(2);
        Editor.ShowPanelConditionals(Panel);
        Game.Frames(2);
        PressWithControl(Key.Z);
        Game.Frames(2);
        // An open panel would go on changing an event that is no longer in the level.
        Assert.False(Editor.conditionalsPanel.gameObject.activeSelf);
    }

    [Fact]
    public void How_long_the_conditions_of_an_event_hold_can_be_taken_back()
    {
        Open(Flashes, Tab.Actions);
        var flash = SelectFirst<LevelEvent_Flash>().levelEvent;
        Editor.ShowPanelConditionals(Panel);
        Game.Frames(2);
        Type(Editor.conditionalsPanel.GetComponentsInChildren<Transform>().First(static line => line.name == "duration"), "3", Key.Return);
        Assert.Equal(3, flash.conditionalDuration);
        PressWithControl(Key.Z);
        // After an undo the event is looked up in the document again, as the object in flash need
        // not be the one in the level any more. The count of two shows that the undo took back the
        // value and no event.
        Assert.Equal((2, 0f), (Editor.eventControls.Count, Model.document.EventsOf<LevelEvent_Flash>().First().conditionalDuration));
    }

    [Fact]
    public void What_was_taken_back_while_typing_about_a_condition_comes_again()
    {
        Open(Flashes, Tab.Actions);
        Editor.AllConditionalsClick();
        Editor.conditionalsPanel.AddNew();
        Game.Frames(2);
        var field = Editor.conditionalsPanel.GetComponentsInChildren<InputField>().First();
        Click(field);
        field.SelectAll();
        InputFeed.Text("new");
        Game.Frame();
        PressWithControl(Key.Z);
        Game.Frames(3);
        // The field has to keep the focus through the undo, so that the redo that follows goes to
        // the same text. What the condition was called before doesn't matter here, as long as it
        // isn't "new".
        Assert.Equal((true, false), (field.isFocused, field.text == "new"));
        PressWithControl(Key.Y);
        Game.Frames(3);
        Assert.Equal("new", field.text);
    }

    [Fact]
    public void A_number_that_was_selected_is_replaced_after_a_save_too()
    {
        Open(Flashes, Tab.Actions);
        SelectFirst<LevelEvent_Flash>();
        var field = Panel.GetComponentsInChildren<InputField>().First(static f => f.contentType == ContentType.Integer);
        Click(field);
        // The click has marked the number. If the save dropped that mark, the 3 would be added
        // beside the old digits instead of replacing them.
        PressWithControl(Key.S);
        Game.Frames(3);
        InputFeed.Text("3");
        Game.Frame();
        Assert.Equal("3", field.text);
    }

    /// <summary>
    /// Delete and "!" show where the caret is after the key. In the first case it stays behind "New
    /// and ", so the O goes and "New and !ld" is left. In the second, undo removes "New and " and
    /// must lead the caret from the end back to the start, where the change was, which gives "!ld".
    /// In the third the change was at the end, so Delete finds nothing to remove and the result is
    /// "Old!".
    /// </summary>
    [Theory]
    [InlineData(Key.S, Key.Home, "New and ", "New and !ld")]
    [InlineData(Key.Z, Key.Home, "New and ", "!ld")]
    [InlineData(Key.Z, Key.End, " and bold", "Old!")]
    public void Whoever_saves_or_takes_back_while_typing_types_on(Key key, Key place, string typed, string text)
    {
        var field = BeginText("");
        Press(place);
        InputFeed.Text(typed);
        Game.Frame();
        // Elsewhere in the text, for whoever takes back
        if (key == Key.Z)
            Press(Key.End);
        PressWithControl(key);
        Game.Frames(3);
        Press(Key.Delete);
        InputFeed.Text("!");
        Game.Frame();
        Assert.Equal((true, text), (field.isFocused, field.text));
    }

    [Fact]
    public void The_arrows_belong_to_the_slider_and_then_to_the_events()
    {
        Open($"{Beat}, {Beat.Replace("\"beat\": 1", "\"beat\": 8")}", Tab.Rows);
        WaitForPreview();
        var (first, second) = (SelectFirst<LevelEvent_AddClassicBeat>(), Model.document.eventControls[^1]);
        // With the focus on the slider, the arrow changes the swing and the selection stays. Once
        // the focus is gone, the same key goes from the first beat to the second, so each press
        // has one meaning.
        Panel.Control<PropertyControl_Slider>("swing").slider.Select();
        Press(Key.Right);
        Assert.Same(first, Editor.selectedControl);
        Assert.NotEqual(0, ((LevelEvent_AddClassicBeat)first.levelEvent).swing);
        EventSystem.selected = null;
        Press(Key.Right);
        Assert.Same(second, Editor.selectedControl);
        Press(Key.Left);
        Assert.Same(first, Editor.selectedControl);
    }

    [Fact]
    public void The_settings_of_a_sound_close_with_their_panel()
    {
        Open($"{Beat}, {Beat.Replace("\"beat\": 1", "\"beat\": 8")}, {Flashes}", Tab.Rows);
        var popup = Editor.popups.Get<SoundSettingsPopup>();
        SelectFirst<LevelEvent_AddClassicBeat>();
        popup.Toggle(Panel.propertiesContainer.rectTransform, new SoundDataStruct("Shaker"), showOffset: false, static (_, _) => { });
        // The next event has the same panel.
        Press(Key.Right);
        Assert.True(popup.isOpen);
        // A flash has another panel than a beat. The popup was opened at the properties of the
        // beat's panel and must not stay behind with nothing to set.
        SelectFirst<LevelEvent_Flash>();
        Assert.False(popup.isOpen);
    }

    [Fact]
    public void A_voice_of_the_authors_own_begins_with_the_sounds_that_the_panel_shows()
    {
        Open("{ \"type\": \"SetCountingSound\", \"bar\": 1, \"beat\": 1, \"row\": 0 }", Tab.Song);
        var counting = (LevelEvent_SetCountingSound)SelectFirst<LevelEvent_SetCountingSound>().levelEvent;
        var voices = Panel.Control<PropertyControl_Dropdown>("voiceSource");
        voices.dropdown.value = Array.IndexOf(voices.dropdownOptions, nameof(CountingVoiceSource.Custom));
        // The file names no voice source, and the undo below shows that QoruCount was in force.
        // Custom therefore has to begin with the seven sounds of that voice, so that the author
        // changes what he has just seen and doesn't start from an empty list.
        Assert.Equal(Enumerable.Range(1, 7).Select(static n => $"Qoru - ChineseCount{n}"), counting.sounds.Select(static s => s.filename));
        PressWithControl(Key.Z);
        Assert.Equal(CountingVoiceSource.QoruCount, Model.document.EventsOf<LevelEvent_SetCountingSound>().Single().voiceSource);
    }

    [Fact]
    public void A_slider_whose_drag_was_cut_off_changes_nothing_when_the_popup_opens_again()
    {
        Open(Beat, Tab.Rows);
        SelectFirst<LevelEvent_AddClassicBeat>();
        var popup = Editor.popups.Get<SoundSettingsPopup>();
        var changes = 0;
        Toggle();
        // Setting the value stands for a drag whose end never comes. Closing the popup has to drop
        // that change: after it is opened again and two frames have run, the callback must not
        // have been called.
        popup.GetComponentInChildren<Slider>()!.value = 50;
        Toggle();
        Toggle();
        Game.Frames(2);
        Assert.Equal((true, 0), (popup.isOpen, changes));

        void Toggle() =>
            popup.Toggle(Panel.propertiesContainer.rectTransform, new SoundDataStruct("Shaker"), showOffset: false, (_, _) => changes++);
    }

    [Fact]
    public void The_readout_begins_with_the_first_beat()
    {
        Open("", Tab.Actions);
        var place = Editor.strip.Find("Place")!.GetComponent<Text>()!;
        WaitForPreview();
        Press(Key.P, 0.0);
        // Until the second beat, the readout has to stay at 1:1, also while the play is only about
        // to begin. The limit of 900 frames ends the loop if the play doesn't get going, and the
        // last assertion then fails.
        for (var i = 0; i < 900 && place.text != "1:2"; i++)
        {
            Assert.Equal("1:1", place.text);
            Game.Frame();
        }
        Assert.Equal("1:2", place.text);
    }

    [Fact]
    public void An_open_list_has_the_keys()
    {
        Open("{ \"type\": \"ShowHands\", \"bar\": 1, \"beat\": 1 }, { \"type\": \"SetTheme\", \"bar\": 1, \"beat\": 1 }", Tab.Actions);
        var theme = SelectFirst<LevelEvent_SetTheme>();
        var list = Panel.Control<PropertyControl_Dropdown>("preset").dropdown;
        Click(list);
        // Escape closes the list alone. The event behind it stays selected, though the same key
        // could also have cleared the selection.
        Press(Key.Escape);
        Assert.Equal((false, theme), (list.isOpen, Editor.selectedControl));
        Click(list);
        var before = list.value;
        // Two steps down and one up make one step, so the list ends at before + 1, and Return
        // takes that entry. The caption is then compared with the preset in the event, so list and
        // level have to agree.
        Press(Key.Down, Key.Down, Key.Up, Key.Return);
        Assert.Equal((false, before + 1), (list.isOpen, list.value));
        Assert.Equal(list.captionText!.text, EnumChoices.TextOf(typeof(ZVTheme), $"{((LevelEvent_SetTheme)theme.levelEvent).preset}"));
        // An undo may change the panel below the list.
        Click(list);
        // The undo works though the list is open. It closes the list and shows the old value
        // again.
        PressWithControl(Key.Z);
        Assert.Equal((false, before), (list.isOpen, list.value));
    }

    [Fact]
    public void Keys_open_only_tabs_that_have_a_button()
    {
        Open("", Tab.Actions);
        // In this level, Digit6 asks for a tab without a button, so nothing changes. Digit4
        // afterwards proves that digits do open tabs in this state.
        Press(Key.Digit6);
        Assert.Equal(Tab.Actions, Editor.currentTab);
        Press(Key.Digit4);
        Assert.Equal(Tab.Rooms, Editor.currentTab);
    }

    [Fact]
    public void A_double_click_does_what_one_click_means()
    {
        Open(Beat, Tab.Actions);
        // The first click makes the timeline so high that the second one is on its lines.
        Click(Editor.strip.gameObject.GetComponentInChildren<TimelineHeightEventTrigger>()!);
        // The pointer hasn't moved, but the timeline has grown under it. This second press has to
        // belong to the first one; taken alone it would add an event beside the only beat.
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
        Assert.Single(Editor.eventControls);

        var tab = Editor.tabSections[(int)Tab.Rows].button;
        // As a separate click, the second one would hit the tab that is already open, which can
        // hide the panels. Within a double click it has to count for nothing.
        Click(tab);
        Click(tab);
        Assert.Equal((Tab.Rows, false), (Editor.currentTab, Editor.tabPanelsHidden));

        var beat = (LevelEvent_AddClassicBeat)SelectFirst<LevelEvent_AddClassicBeat>().levelEvent;
        // The value is set in the event itself, so UpdateUI is needed to bring it into the field.
        // It has a fraction on purpose: a double click that marked just one part of "1.5" would
        // mix the typed 2 with the rest.
        beat.tick = 1.5f;
        Panel.UpdateUI(beat);
        var field = Panel.Control<PropertyControl_InputField>("tick").inputField;
        Click(field);
        Click(field);
        InputFeed.Text("2");
        Game.Frame();
        Press(Key.Return);
        Assert.Equal(2, beat.tick);
    }

    [Fact]
    public void After_a_change_of_the_language_the_whole_editor_speaks_it()
    {
        Open("{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1 }", Tab.Actions);
        var (before, path) = (Editor, Editor.openedFilePath);
        Editor.ShowSettings();
        Wait(0.5);
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        // Leaving the settings puts the new language into force by way of a new editor. The
        // instance is therefore another one, while the opened file and the tab have to be carried
        // over.
        Editor.settingsMenu.Hide();
        Wait(3);
        Assert.NotSame(before, Editor);
        Assert.Equal((path, Tab.Actions), (Editor.openedFilePath, Editor.currentTab));
    }

    [Fact]
    public void The_pointer_reaches_the_settings_over_a_level_that_waits_for_its_first_press()
    {
        Open("{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1 }", Tab.Actions);
        Editor.ShowSettings();
        Wait(1);
        var row = Editor.settingsMenu.currentMode!.CurrentCategory.Find(PauseContentName.VSync)!.rect;
        // The first hit is the part that receives the pointer. It has to be the row of the
        // settings itself and not something of the level that lies over it.
        Assert.Same(row.gameObject, EventSystem.HitTest(row.LocalToScreen(row.rect.center))[0].gameObject);
    }

    [Fact]
    public void Who_cancels_to_save_first_keeps_the_language_of_the_panels()
    {
        Open("{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1 }", Tab.Actions);
        SelectFirst<LevelEvent_Flash>();
        // The deletion leaves an unsaved change, so the change of language can't simply restart
        // the editor but has to ask first.
        Press(Key.Delete);
        var (editor, language) = (Editor, ZVString.language);
        Editor.ShowSettings();
        Wait(0.5);
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        Editor.settingsMenu.Hide();
        Wait(1);
        // The third button cancels. The editor then stays the same instance, and the language has
        // to return to the old one, since the panels were built in it.
        Editor.dialog.SelectedOption(Editor.dialog.buttons[2]);
        Wait(3);
        Assert.Equal((editor, language), (Editor, ZVString.language));
    }

    [Fact]
    public void After_a_play_outside_the_editor_authors_are_where_they_were()
    {
        Open("{ \"type\": \"Flash\", \"bar\": 40, \"beat\": 3 }", Tab.Actions);
        Editor.startBar = 30;
        Editor.timelineScript.CenterOnPlayhead();
        Wait(1);
        // The place is compared in whole cells, so a difference of less than a cell does not
        // matter unless it crosses into the next one.
        var column = (int)(Model.grid.scrollX / Model.grid.cellWidth);
        Editor.TwoPlayerButtonClick();
        Editor.files.RunAsStandaloneCustomLevel();
        Wait(3);
        Assert.Equal("scnGame", SceneName);
        scnBase.GoToLevelEditor();
        Wait(1);
        // The start bar and the mode for two players were set only in the editor that was left.
        // They have to outlast the scene of the game in between.
        Assert.Equal((Tab.Actions, 30, true), (Editor.currentTab, Editor.startBar, GC.twoPlayerMode));
        Assert.Equal(column, (int)(Model.grid.scrollX / Model.grid.cellWidth));
        // The pad with which the author has played is still in the hand.
        var pad = InputFeed.ConnectPad("Pad");
        Game.Frame();
        // East must not be taken for a wish to leave the editor, though the pad was in use for
        // playing a moment ago.
        InputFeed.PadDown(pad, PadButton.East);
        Game.Frames(2);
        Assert.False(Editor.isLeaving);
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
        // The cell size is in units of the canvas, and scaleFactor turns it into pixels of the
        // screen. The movement is one cell downwards. The held key is not released afterwards, so
        // the second drag below is also one that would copy.
        Drag(Model.document.eventControls[0].element!.rectTransform, new Vector2(0, -TimelineGrid.DefaultCellSize * Editor.scaleFactor));
        Assert.Equal(copies ? 3 : 2, Editor.eventControls.Count);
        // One undo takes back the copy or the movement as a whole.
        Model.history.Undo();
        Assert.Equal(2, Editor.eventControls.Count);
        // A copy that goes nowhere would lie unseen on its event.
        Game.Frames(2);
        // Six pixels up don't bring the event to another cell, so with a held key a copy would lie
        // exactly on it. Neither a third event nor a lost selection may come of this.
        Drag(Model.document.eventControls[0].element!.rectTransform, new Vector2(0, 6));
        Assert.Equal(2, Editor.eventControls.Count);
        Assert.True(Model.document.eventControls[0].selected);
    }

    [Fact]
    public void An_event_that_is_deleted_in_a_drag_is_gone_at_once()
    {
        Open(Flashes, Tab.Actions);
        var element = Model.document.eventControls[0].element!;
        // When this returns, the pointer has moved on and the button is up. The event must not
        // come back with the drop, and its element, kept from before, has to be hidden already.
        PressInDrag(element, Key.Delete);
        Assert.Single(Editor.eventControls);
        Assert.False(element.gameObject.activeSelf);
    }

    /// <summary>
    /// With 2 the event is already on its way when Escape comes. With 0 the button is down but the
    /// pointer hasn't moved, and the movement after the key must not begin a drag either.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(0)]
    public void Escape_in_a_drag_puts_the_event_back(int beats)
    {
        Open(Flashes, Tab.Actions);
        Wait(0.5);
        var places = Places();
        PressInDrag(Model.document.eventControls[0].element!, Key.Escape, beats);
        Assert.Equal(places, Places());
        Assert.Empty(Editor.selectedControls);

        static BarAndBeat[] Places() => [.. Editor.eventControls.Select(static block => block.levelEvent.barAndBeat)];
    }

    [Fact]
    public void Escape_in_a_drag_that_went_back_by_hand_keeps_the_change_before_it()
    {
        Open(Flashes, Tab.Actions);
        // This drag is finished and makes a real step in the history. The text encoded after it is
        // what the end of the test has to find again.
        Drag(Model.document.eventControls[1].element!.rectTransform, new Vector2(3 * TimelineGrid.DefaultCellSize * Editor.scaleFactor, 0));
        var text = Editor.EncodeData();
        var rect = Model.document.eventControls[0].element!.rectTransform;
        var start = rect.LocalToScreen(rect.rect.center);
        InputFeed.MouseMove(start);
        Game.Frame();
        InputFeed.MouseDown(0);
        foreach (var beats in new[] { 1, 2, 1, 0 })
        {
            InputFeed.MouseMove(start + new Vector2(beats * TimelineGrid.DefaultCellSize * Editor.scaleFactor, 0));
            Game.Frames(2);
        }
        // The event lies at its old place again, so this drag has changed nothing that could be
        // taken back. An Escape that simply undid the last step would hit the finished drag of the
        // other event.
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
        // The key has to end the drag at once, while the button is still down.
        Assert.False(Editor.timelineScript.isDraggingBlocks);
        // The pointer goes on to the third cell whatever beats was, and lets go there. If the drag
        // had only paused, this would move the event after all.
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
        // Half the width leads from the middle to the left edge, and 2.5 cells back from there end
        // in the middle of the third cell. With one cell to a beat that is the flash on beat 3, so
        // the frame touches it and holds the one on beat 5.
        Drag(lines, new Vector2(-lines.width * Editor.scaleFactor / 2 + 2.5f * cell, 2 * cell));
        Assert.Equal(2, Editor.selectedControls.Count);
        Assert.Equal(2, Editor.eventControls.Count);
        // A click still adds an event.
        Click(Editor.timelineScript.scrollRect);
        Click(Editor.timelineScript.scrollRect);
        Assert.True(Editor.selectedControl!.isBase);
    }

    [Fact]
    public void The_timeline_always_scrolls_past_its_end()
    {
        Open("", Tab.Actions);
        // 10000 is far beyond an empty level, so the timeline stops at its end. Even without
        // events that leaves 16 cells to scroll. With zero seconds the movement is not spread over
        // time.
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
        // The flash in bar 60 makes the level so long that 50 pixels on the bar are more than 100
        // on the lines. Following has to end with the drag, or the playhead would pull the view
        // back.
        Drag(Editor.timelineScript.scrollRect.horizontalBar!.rectTransform, new Vector2(50, 0));
        Wait(0.1);
        Assert.True(Model.grid.scrollX > 100);
        Assert.False(Editor.timelineScript.followPlayhead);
    }

    [Theory]
    [InlineData(760, 440)]
    [InlineData(1056, 594)]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    public void The_largest_editor_has_room_for_all_tools(int width, int height)
    {
        // Set before Open, so that the editor starts on a screen of this size.
        ScreenSize = (width, height);
        Open("", Tab.Actions);
        for (var i = 0; i < 8; i++)
            Editor.ChangeSize(1);
        Game.Frames(2);
        // The spans are in the order of their left edges, so comparing neighbours is enough: if
        // none reaches into the next, no two overlap. Edges that touch are allowed.
        var tools = Editor.strip.GetComponentsInChildren<Button>().Select(static tool => SpanOf(tool.rectTransform)).Order().ToArray();
        for (var i = 1; i < tools.Length; i++)
            Assert.True(tools[i - 1].right <= tools[i].left, $"{tools[i - 1]} and {tools[i]}");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Escape_leaves_the_first_steps(double seconds)
    {
        Open(Flashes, Tab.Actions);
        SelectFirst<LevelEvent_Flash>();
        // With 0 seconds, Escape follows F1 directly, while the first steps are only beginning;
        // with 3 they have been running for a while. Both have to end without a trace.
        Press(Key.F1, seconds);
        Press(Key.Escape);
        Wait(2);
        Assert.Equal((false, false), (Editor.inkEditor!.isPlaying, Editor.inkEditor.panel.panelUI.gameObject.activeSelf));
        // The preview and the selection are still there, so Escape ended the first steps alone and
        // did not also act on the editor behind them.
        Assert.NotNull(scnEditor.gameInstance);
        Assert.NotNull(Editor.selectedControl);
    }

    [Fact]
    public void Tools_tell_their_names_and_keys()
    {
        Open("", Tab.Actions);
        var metronome = Editor.transport.twoPlayer.transform.parent!.Find("metronome")!;
        InputFeed.MouseMove(((RectTransform)metronome).LocalToScreen(((RectTransform)metronome).rect.center));
        Game.Frames(2);
        // Only the end is compared, so the wording of the name before the key can change freely.
        Assert.EndsWith("(M)", Editor.canvas.transform.Find("EventTooltip")!.GetComponentInChildren<Text>()!.text);
    }

    [Fact]
    public void After_a_change_the_jump_buttons_tell_that_the_play_is_old()
    {
        Open(Flashes, Tab.Actions);
        WaitForPreview();
        var jump = (Image)Editor.strip.Find("rewind")!.GetComponent<Button>()!.words!;
        var usual = jump.sprite;
        // The first P plays for a second and the next one stops. Neither this nor the selection
        // below changes the level, so the buttons have to look as before; only the deletion makes
        // the play old.
        Press(Key.P, 1);
        Press(Key.P);
        SelectFirst<LevelEvent_Flash>();
        Assert.Equal((Color.white, usual), (jump.color, jump.sprite));
        Press(Key.Delete);
        // Red would be black on a dark icon.
        Assert.Equal((Theme.Red, true), (jump.color, jump.sprite != usual));
    }

    [Fact]
    public void A_place_that_is_chosen_in_the_picture_has_tenths()
    {
        Open("{ \"type\": \"FloatingText\", \"bar\": 1, \"beat\": 1, \"text\": \"Here\" }", Tab.Actions);
        WaitForPreview();
        var text = (LevelEvent_FloatingText)SelectFirst<LevelEvent_FloatingText>().levelEvent;
        EventSystem.Click(Panel.GetComponentInChildren<PositionPicker>()!.crosshair.gameObject);
        Game.Frames(2);
        var picture = Editor.view.gameView.rectTransform;
        // A seventh of the width right of the middle is 50 + 100 / 7 = 64.2857 percent, which has
        // to be stored as 64.3.
        var screen = picture.LocalToScreen(picture.rect.center + new Vector2(picture.width / 7, 0));
        InputFeed.MouseMove(screen);
        Game.Frames(2);
        InputFeed.MouseDown(0);
        Game.Frames(2);
        InputFeed.MouseUp(0);
        Game.Frames(2);
        Assert.Equal("64.3", $"{text.textPosition.x}");
    }

    [Fact]
    public void A_place_is_not_chosen_for_the_next_event()
    {
        const string text = "{ \"type\": \"FloatingText\", \"bar\": 1, \"beat\": 1, \"text\": \"Here\" }";
        Open($"{text}, {text.Replace("\"beat\": 1", "\"beat\": 3", StringComparison.Ordinal)}", Tab.Actions);
        SelectFirst<LevelEvent_FloatingText>();
        EventSystem.Click(Panel.GetComponentInChildren<PositionPicker>()!.crosshair.gameObject);
        Game.Frames(2);
        Assert.NotNull(Editor.pickerUsingCrosshair);
        // The crosshair was taken up for the first event, and the arrow selects the second. If the
        // crosshair stayed, the next click in the picture would give a place to an event the
        // author didn't mean.
        Press(Key.Right);
        Assert.Null(Editor.pickerUsingCrosshair);
    }

    [Fact]
    public void The_way_from_a_small_picture_to_its_tools_is_open()
    {
        Open("", Tab.Actions);
        WaitForPreview();
        var camera = (RectTransform)Editor.canvas.transform.Find("ViewTools/camera")!;
        var (from, to) = (Middle(Editor.view.gameView.rectTransform), Middle(camera));
        // Nine places on a straight line, from the middle of the picture to the middle of the
        // tool. The tool has to be there at each of them: if it vanished on the way, nobody could
        // reach it.
        for (var i = 0; i <= 8; i++)
        {
            InputFeed.MouseMove(Vector2.Lerp(from, to, i / 8f));
            Game.Frames(2);
            Assert.True(camera.gameObject.activeSelf);
        }

        static Vector2 Middle(RectTransform part) => part.LocalToScreen(part.rect.center);
    }

    [Theory]
    [InlineData("\"type\": \"PlaySong\", \"song\"", "song", 0)]
    [InlineData("\"type\": \"PlaySound\", \"sound\"", "sound", 1)]
    public void A_chosen_sound_is_heard_at_once_but_no_whole_song(string held, string property, int times)
    {
        // The held text ends with the name of the property, so the colon and the sound can follow
        // it here.
        Open($"{{ \"bar\": 1, {held}: {{ \"filename\": \"sndTutorial\" }} }}", Tab.Song);
        Model.selection.SelectEventControl(Model.document.eventControls[0], sound: false);
        Game.Frames(2);
        Type(Panel.Control<PropertyControl_Sound>(property), "sndGarden", Key.Return);
        Wait(1);
        // The typed sound is counted among the notes played: none for a song, and exactly one for
        // a sound, so it must not be heard twice either.
        Assert.Equal(times, Audio.Notes.Count(static note => note.Name == "sndGarden"));
    }

    [Fact]
    public void A_new_export_of_a_song_keeps_the_offset_and_another_song_is_measured()
    {
        const int Header = 44;
        using var songs = new LevelFolder("").AddSilence("mine.wav", 1).AddSilence("other.wav", 1);
        using (var other = File.OpenWrite(Path.Combine(songs.Folder, "other.wav")))
        {
            // Nothing moves at 128. A fifth of a second has 9600 samples.
            other.Position = Header;
            other.Write(Enumerable.Repeat((byte)128, 9600).ToArray());
        }
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"mine.wav\", \"offset\": 70 } }", Tab.Song);
        var song = (LevelEvent_PlaySong)SelectFirst<LevelEvent_PlaySong>().levelEvent;
        // The same file name again means a new export of the same song, so the 70 set by the
        // author stays.
        Assert.Equal(("mine.wav", 70), Choose("mine.wav"));
        // Another name, so the 70 is given up and the silence at the beginning is measured. The
        // even bytes last for 9600 samples, a fifth of a second, which makes 200 milliseconds.
        Assert.Equal(("other.wav", 200), Choose("other.wav"));
        Editor.Undo();
        // Choose reads this variable. After the undo it has to point to the event that is in the
        // document now.
        song = Model.document.EventsOf<LevelEvent_PlaySong>().Single();
        Assert.Equal(("mine.wav", 70), (song.song.filename, song.song.offset));

        (string?, int) Choose(string name)
        {
            // Answers in place of the file dialog, so the click below gets this path without a
            // window.
            FileDialog.Stand = _ => [Path.Combine(songs.Folder, name)];
            Click(Panel.Control<PropertyControl_Sound>("song").soundInput.transform.Find("open")!.GetComponent<Button>()!);
            Wait(1);
            return (song.song.filename, song.song.offset);
        }
    }

    [Theory]
    [InlineData("broken.wav", ZVAudioLoadType.ErrorLoadingWAV)]
    [InlineData("gone.ogg", ZVAudioLoadType.ErrorFileNotFound)]
    public void A_song_that_cannot_be_read_is_named(string name, ZVAudioLoadType fault)
    {
        // A file with the right ending but without any sound in it lies beside the level. No
        // gone.ogg is written, which gives the two cases their different faults.
        File.WriteAllText(Path.Combine(Path.GetDirectoryName(file)!, "broken.wav"), "no sound");
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"sndTutorial\" } }", Tab.Song);
        SelectFirst<LevelEvent_PlaySong>();
        Type(Panel.Control<PropertyControl_Sound>("song"), name, Key.Return);
        Wait(1);
        // One text of the dialog has to be exactly this line, so the message must name the file as
        // well as the fault.
        Assert.Contains(
            $"{name}: {ZVString.GetEnumValue(fault)}",
            Editor.dialog.GetComponentsInChildren<Text>().Select(static t => t.text)
        );
    }

    [Fact]
    public void The_tempo_can_be_tapped_with_keys_that_usually_do_something_while_autoplay_plays()
    {
        // Each piece begins with a comma, so the eight beats can be joined directly to the song
        // below.
        var beats = string.Concat(
            Enumerable.Range(1, 8).Select(static bar => $", {{ \"type\": \"AddClassicBeat\", \"bar\": {bar}, \"beat\": 1 }}")
        );
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"sndTutorial\" } }" + beats, Tab.Song);
        ZVBase.debugSettings.Auto = true;
        SelectFirst<LevelEvent_PlaySong>();
        Click(Panel.GetComponentInChildren<BPMCalculator>()!.GetComponentInChildren<Button>()!);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        // Outside of tapping, these keys play or stop, delete the selected event and open the song
        // tab. While tapping, each has to be a tap and nothing else.
        Key[] keys = [Key.P, Key.Backspace, Key.Digit1];
        // Some taps come after the last one that counts.
        for (var i = 0; i < 26; i++)
            Press(keys[i % 3], 0.4);
        // Had Backspace come through as a command, the song would be deleted and nothing would be
        // selected here.
        var song = Assert.IsType<LevelEvent_PlaySong>(Editor.selectedControl?.levelEvent);
        // A tap about every 0.4 seconds makes 60 / 0.4 = 150 beats a minute. The range leaves room
        // for the frames that each press takes.
        Assert.InRange(song.bpm, 120, 160);
        Wait(0.5f);
        // After a short pause the tapping is over, and the same key deletes the song.
        Press(Key.Backspace);
        Assert.Null(Editor.selectedControl);
    }

    [Fact]
    public void After_a_search_for_the_tempo_was_stopped_the_next_key_is_a_command()
    {
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"song\": { \"filename\": \"sndTutorial\" } }", Tab.Song);
        SelectFirst<LevelEvent_PlaySong>();
        var button = Panel.GetComponentInChildren<BPMCalculator>()!.GetComponentInChildren<Button>()!;
        Click(button);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Wait(0.6f);
        Click(button);
        Assert.False(Editor.isPlaying);
        // The search is over, so P must not be swallowed as one more tap but has to start the
        // play.
        Press(Key.P);
        Assert.True(Game.Until(static () => Editor.isPlaying));
    }

    [Fact]
    public void A_key_that_chooses_an_event_twice_does_nothing_else()
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        Game.Frames(2);
        Press(Key.Digit1, 0.1);
        Assert.False(Editor.selectedControl!.isBase);
        // The press before chose the event for the waiting place. This one follows after only 0.1
        // seconds and counts as a repetition of it; the third comes 0.4 seconds later and opens
        // the song tab.
        Press(Key.Digit1, 0.4);
        Assert.Equal(Tab.Actions, Editor.currentTab);
        Press(Key.Digit1);
        Assert.Equal(Tab.Song, Editor.currentTab);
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
        // While a place waits for its event, a key can choose one, as Digit1 does elsewhere.
        // Behind the full picture P has to play instead, and the count of two shows that no event
        // was made.
        Press(Key.P);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Assert.Equal(2, Editor.eventControls.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Keys_do_not_reach_the_level_behind_the_menu_or_the_first_steps(bool isMenu)
    {
        Open(Flashes, Tab.Actions);
        SelectFirst<LevelEvent_Flash>();
        if (isMenu)
            Click(Editor.menuButton);
        else
            Editor.BeginTutorial();
        foreach (var key in new[] { Key.Delete, Key.Digit1, Key.P })
            Press(key, 0.4);
        // Each key would leave its own trace if it got through: Delete in the count, Digit1 in the
        // tab and P in the preview.
        Assert.Equal((2, Tab.Actions, false), (Editor.eventControls.Count, Editor.currentTab, Editor.preview.isAboutToPlay));
    }

    [Fact]
    public void Undo_takes_back_a_place_that_waits_for_its_event()
    {
        Open(Flashes, Tab.Actions);
        Model.events.CreateInCell(2, 0);
        PressWithControl(Key.Z);
        // The undo removes the waiting place and its selection, and leaves both flashes alone.
        Assert.Equal((2, 0), (Editor.eventControls.Count, Editor.selectedControls.Count));
    }

    [Fact]
    public void A_new_event_is_seen_though_the_filter_hides_its_type()
    {
        Open("", Tab.Actions);
        Model.filter.ShowOnly(LevelEventType.SetTheme, LevelEventType.ShowHands);
        Model.filter.ShowRooms([2]);
        Assert.True(Model.events.CreateInCell(2, 0)!.isBase);
        // Flash is neither among the shown types nor sure to be in the shown room, so the filter
        // has to open for it. It may open only as far as needed: PulseCamera, hidden by the same
        // call, stays hidden.
        Model.events.SetLevelEventControlType(LevelEventType.Flash, copyRow: false);
        Assert.True(Model.filter.EventIsVisible(Editor.selectedControl!.levelEvent));
        Assert.False(Model.filter.ActionTypeIsVisible(LevelEventType.PulseCamera));
    }

    [Theory]
    [InlineData("Is it my turn?", "Vuzuz_happy: Is it my turn?")]
    [InlineData("Samurai: Hello.\nZir_angry: Note: it rains.", "Samurai: Hello.\nVuzuz_happy: Note: it rains.")]
    public void Who_speaks_begins_the_last_line_until_the_author_clicks_elsewhere(string text, string spoken)
    {
        Open($"{{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": {JsonSerializer.Serialize(text)} }}", Tab.Actions);
        var dialogue = (LevelEvent_ShowDialogue)SelectFirst<LevelEvent_ShowDialogue>().levelEvent;
        // Calls the handler of the picker directly, as if the author had chosen there. In the
        // second case only the last line gets the new speaker, in place of Zir_angry; "Note:" is
        // part of what is said and has to stay.
        Panel.GetComponentInChildren<CharacterPicker>()!.onEndEdit!(new(Character.Vuzuz, expression: "happy"));
        Assert.Equal(spoken, dialogue.text);
        Panel.GetComponentInChildren<LetterMovementPicker>()!.onEndEdit!(LetterMovementType.Wave);
        // Cuts off everything up to the last "happy: ", which has seven letters, so "Vuzuz_happy:
        // Is it my turn?" leaves "Is it my turn?". The tags have to enclose just these words and
        // not the name.
        var words = spoken[(spoken.LastIndexOf("happy: ", StringComparison.Ordinal) + 7)..];
        Assert.Equal(spoken.Replace(words, $"<wave>{words}</wave>"), dialogue.text);
    }

    [Theory]
    [InlineData("Zir: Hello.\n", "Good night.", "Zir: Hello.\nVuzuz: Good night.")]
    [InlineData("Good", " night.", "Vuzuz: Good night.")]
    public void After_the_speaker_the_author_goes_on_writing(string text, string typed, string spoken)
    {
        Open($"{{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": {JsonSerializer.Serialize(text)} }}", Tab.Actions);
        var dialogue = (LevelEvent_ShowDialogue)SelectFirst<LevelEvent_ShowDialogue>().levelEvent;
        var speaker = Panel.GetComponentInChildren<CharacterPicker>()!;
        speaker.onEndEdit!(new(Character.Vuzuz));
        Game.Frames(2);
        // Typed without a click: choosing the speaker has to put the caret at the end of the text.
        // The first text ends with a line break, so Vuzuz gets a new line; the second gets the
        // name before "Good" and goes on behind it.
        InputFeed.Text(typed);
        Press(Key.Return);
        Game.Frames(2);
        EventSystem.selected = null;
        Game.Frames(2);
        Assert.Equal(spoken + "\n", dialogue.text);
        // The next speaker has the next line.
        speaker.onEndEdit!(new(Character.Zir));
        Assert.Equal(spoken + "\nZir: ", dialogue.text);
    }

    [Fact]
    public void Letters_move_in_all_marked_lines_but_not_in_the_names_of_speakers()
    {
        Open("{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": \"Samurai: Hello.\\n\\nWho is it?\" }", Tab.Actions);
        var dialogue = (LevelEvent_ShowDialogue)SelectFirst<LevelEvent_ShowDialogue>().levelEvent;
        var field = Panel.GetComponentInChildren<PropertyControl_ShowDialogue>()!.controlObject.GetComponent<InputField>()!;
        MarkAllBut(0);
        var picker = Panel.GetComponentInChildren<LetterMovementPicker>()!;
        picker.onEndEdit!(LetterMovementType.Shake);
        Assert.Equal("Samurai: <shake>Hello.</shake>\n\n<shake>Who is it?</shake>", dialogue.text);
        // Another choice replaces the first one, also when the mark ends inside a tag.
        picker.onEndEdit!(LetterMovementType.Wave);
        Assert.Equal("Samurai: <wave>Hello.</wave>\n\n<wave>Who is it?</wave>", dialogue.text);
        MarkAllBut(3);
        // The mark now ends three letters before the end, inside the closing tag </wave>. The tag
        // must neither be cut in two nor left beside the new one.
        picker.onEndEdit!(LetterMovementType.Swirl);
        Assert.Equal("Samurai: <swirl>Hello.</swirl>\n\n<swirl>Who is it?</swirl>", dialogue.text);
        // What isn't marked moves as before.
        MarkAllBut("is it?</swirl>".Length);
        // The mark ends before "is it?", so the old movement has to be split: "Who " gets the
        // wave, and the rest keeps its swirl with an opening tag of its own.
        picker.onEndEdit!(LetterMovementType.Wave);
        Assert.Equal("Samurai: <wave>Hello.</wave>\n\n<wave>Who </wave><swirl>is it?</swirl>", dialogue.text);

        // Marks the whole text and takes the given number of letters away from its end. Tags count
        // as letters too. Afterwards the field has no focus, as when an author goes to the picker,
        // so the mark has to be remembered.
        void MarkAllBut(int letters)
        {
            field.ActivateInputField();
            Game.Frames(2);
            InputFeed.KeyDown(Key.LeftControl);
            Press(Key.A);
            InputFeed.KeyUp(Key.LeftControl);
            Game.Frame();
            InputFeed.KeyDown(Key.LeftShift);
            for (var i = 0; i < letters; i++)
                Press(Key.Left);
            InputFeed.KeyUp(Key.LeftShift);
            EventSystem.selected = null;
            Game.Frame();
        }
    }

    /// <summary>
    /// The file has to be written before the scene starts, because the editor reads it then. The
    /// tab is shown one frame later, when there is an editor to ask. An empty text for the events
    /// gives a level with just the row.
    /// </summary>
    private void Open(string events, Tab tab)
    {
        File.WriteAllText(file, LevelTexts.Read(67, events, Row).Encode());
        Start("scnEditor", file);
        Game.Frame();
        Editor.ShowTabSection(tab, playSound: false);
        Game.Frames(2);
    }

    /// <summary>The author has added to a text, and still has the caret in it.</summary>
    private InputField BeginText(string typed = " and new")
    {
        Open("{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": \"Old\" }", Tab.Actions);
        SelectFirst<LevelEvent_ShowDialogue>();
        var field = Panel.Control<PropertyControl_ShowDialogue>("text").inputField;
        Click(field);
        // No key ends the typing, so the caller gets a focused field, with "Old and new" in it by
        // default. An empty text leaves "Old" and sets only the caret.
        InputFeed.Text(typed);
        Game.Frame();
        return field;
    }

    private void WaitForPreview()
    {
        // A missing game and one that is still loading both mean waiting. After 600 frames this
        // returns without failing, so a level that doesn't load shows only in what the test does
        // next.
        for (var i = 0; i < 600 && scnEditor.gameInstance is not { levelFinishedLoading: true }; i++)
            Game.Frame();
    }

    private LevelEventControl_Base SelectFirst<T>()
        where T : LevelEvent_Base
    {
        // Takes the first match in the order of the document and throws if the level has no such
        // event. With LevelEvent_Base it is simply the first event.
        var block = Model.document.eventControls.First(block => block.levelEvent is T);
        Model.selection.SelectEventControl(block, sound: false);
        // Panel is used right after this call in most tests, so the inspector gets two frames to
        // show the new selection.
        Game.Frames(2);
        return block;
    }

    private void PressWithControl(Key key)
    {
        // Control has to be down before the key and up after it, or the key would be a plain one.
        // The frame at the end lets the release be seen before more input comes.
        InputFeed.KeyDown(Key.LeftControl);
        Press(key);
        InputFeed.KeyUp(Key.LeftControl);
        Game.Frame();
    }

    /// <summary>Types into a field, or into the one of a control.</summary>
    private void Type(Component at, string text, Key end)
    {
        var field = at.GetComponentInChildren<InputField>()!;
        // A field that is already in use isn't clicked again. Whatever it holds is then marked, so
        // the text replaces it and isn't added to it.
        if (!field.isFocused)
            Click(field);
        field.SelectAll();
        InputFeed.Text(text);
        Game.Frame();
        // The end key, Return or Tab, is what hands the value over; until then it is only in the
        // field.
        Press(end, 0.1);
    }

    /// <summary>
    /// The edges are turned into places on the screen, so parts with different parents can be
    /// compared. Only the horizontal direction counts.
    /// </summary>
    private static (float left, float right) SpanOf(RectTransform part) =>
        (part.LocalToScreen(new Vector2(part.rect.xMin, 0)).X, part.LocalToScreen(new Vector2(part.rect.xMax, 0)).X);
}
