/*
 * Plays an author who edits events in the panel with keys, text and mouse, and compares what the
 * panel, the event and the encoded level hold afterwards. A test typically opens a level from JSON
 * on a fitting tab, selects an event so that Panel shows its controls, edits there and then
 * asserts. Input given through InputFeed is handled when frames run, so the place of each
 * Game.Frame, Game.Frames and Wait belongs to the case: an extra frame between two inputs can hide
 * what the test is about. After an undo or redo, tests read the event from the document or the
 * selected control again.
 */
using System.Numerics;
using System.Text.Json;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>What authors set in the panel of an event is what the event holds.</summary>
public class EditedValueTests : EditorPlay
{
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
        // The comma is taken as a decimal point, so 2,5 gives beat 2.5, and bar -5 is raised to 1.
        // The fields must show these corrected values and not the typed ones.
        Type(Panel.position!.beat, "2,5", end);
        Type(Panel.position!.bar, "-5", end);
        Assert.Equal((1, 2.5f, "1", "2.5"), (beat.bar, beat.beat, Panel.position.bar.text, Panel.position.beat.text));
    }

    [Fact]
    public void Escape_keeps_what_redo_has_brought_into_the_field()
    {
        Open(Beat, Tab.Rows);
        SelectFirst<LevelEvent_AddClassicBeat>();
        var field = Panel.Control<PropertyControl_InputField>("tick");
        Type(field, "3", Key.Return);
        // The field is active while Control+Z takes the 3 away and Control+Y brings it back, so
        // its value changes from outside during an edit. Escape then ends that edit and must leave
        // 3 in both the field and the event.
        field.inputField.ActivateInputField();
        PressWithControl(Key.Z);
        PressWithControl(Key.Y);
        Press(Key.Escape);
        Assert.Equal(("3", 3f), (field.inputField.text, ((LevelEvent_AddClassicBeat)Editor.selectedControl!.levelEvent).tick));
    }

    /// <summary>
    /// The comma in 12,5 becomes a point, while the one in {max(1,2)} separates two arguments and
    /// has to stay. In the third case the full-width braces and digits and the long vowel mark are
    /// turned into plain characters, which gives {1-2}.
    /// </summary>
    [Theory]
    [InlineData("12,5", "12.5")]
    [InlineData("{max(1,2)}", "{max(1,2)}")]
    [InlineData("｛１ー２｝", "{1-2}")]
    public void A_comma_is_the_point_of_a_number_but_not_of_a_formula(string typed, string taken)
    {
        Open("{ \"type\": \"MoveRow\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"angle\": 1 }", Tab.Actions);
        SelectFirst<LevelEvent_MoveRow>();
        var angle = Panel.Control<PropertyControl_InputField>("angle");
        Type(angle, typed, Key.Return);
        Assert.Equal(taken, angle.inputField.text);
    }

    [Fact]
    public void The_opacity_of_a_tint_is_what_its_slider_says()
    {
        Open("{ \"type\": \"TintRows\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"tint\": true }", Tab.Actions);
        var tint = (LevelEvent_TintRows)SelectFirst<LevelEvent_TintRows>().levelEvent;
        var opacity = Panel.Control<PropertyControl_SliderAlpha>("tintOpacity");
        Type(opacity, "60", Key.Return);
        Type(opacity, "50", Key.Return);
        PressWithControl(Key.Z);
        // The event is taken from the selected control again after the undo, so that the last
        // check reads the event that the editor holds now.
        tint = (LevelEvent_TintRows)Editor.selectedControl!.levelEvent;
        Type(Panel.Control<PropertyControl_SliderAlpha>("tintOpacity"), "30", Key.Return);
        Editor.EncodeData();
        // The opacity is kept in tintOpacity alone. After 60, 50, an undo and 30 it is 30, and the
        // alpha of the colour is still 1, also after the level has been encoded.
        Assert.Equal((1f, 30), (tint.tintColor.alpha, tint.tintOpacity));
    }

    [Fact]
    public void An_effect_that_is_chosen_after_the_bloom_has_its_usual_strength()
    {
        Open(
            "{ \"type\": \"SetVFXPreset\", \"bar\": 1, \"beat\": 1, \"rooms\": [0], \"preset\": \"Vignette\", \"enable\": true }",
            Tab.Actions
        );
        var effect = (LevelEvent_SetVFXPreset)SelectFirst<LevelEvent_SetVFXPreset>().levelEvent;
        var presets = Panel.Control<PropertyControl_Dropdown>("preset");
        // Each preset is chosen on top of the strength that the one before has left. Bloom brings
        // 5, and OrangeBloom must then go up to 100 instead of keeping that 5; Drawing follows as
        // a preset without bloom in its name.
        foreach (var (preset, strength) in new[] { ("Bloom", 5f), ("OrangeBloom", 100f), ("Drawing", 100f) })
        {
            presets.dropdown.value = Array.IndexOf(presets.dropdownOptions, preset);
            Game.Frames(2);
            Assert.Equal(strength, effect.intensity);
        }
    }

    [Fact]
    public void An_effect_that_is_switched_off_and_on_keeps_its_values()
    {
        const string Values = "\"intensity\": 40, \"color\": \"112233FF\"";
        Open(
            $"{{ \"type\": \"SetVFXPreset\", \"bar\": 1, \"beat\": 1, \"rooms\": [0], \"preset\": \"Embers\", \"enable\": true, {Values} }}",
            Tab.Actions
        );
        var block = SelectFirst<LevelEvent_SetVFXPreset>();
        var effect = (LevelEvent_SetVFXPreset)block.levelEvent;
        var before = effect.Encode();
        // The level is encoded while the effect is off, too, and that must not clear the intensity
        // and the colour in the event. The second round switches the effect on, after which its
        // text must equal the one taken before.
        foreach (var isOn in new[] { false, true })
        {
            Model.events.Change(block, _ => effect.enable = isOn);
            Editor.EncodeData();
        }
        Assert.Equal(before, effect.Encode());
    }

    [Fact]
    public void Values_that_a_check_box_hides_are_there_again_when_it_is_ticked_again()
    {
        const string Place = "\"customPosition\": true, \"rowPosition\": [20, 30], \"angle\": 45";
        Open($"{{ \"type\": \"MoveRow\", \"bar\": 1, \"beat\": 1, \"row\": 0, {Place} }}", Tab.Actions);
        var move = (LevelEvent_MoveRow)SelectFirst<LevelEvent_MoveRow>().levelEvent;
        var before = move.Encode();
        var box = Panel.Control<PropertyControl_Checkbox>("customPosition").checkbox;
        Click(box);
        Wait(1);
        // The encoded level leaves the position out while the box is not ticked, but the event has
        // to remember [20, 30], because the second click must bring back exactly the text from
        // before.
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
        // The cases have different event types, so the base type is used to select whichever event
        // the level holds.
        var block = SelectFirst<LevelEvent_Base>();
        var row = Panel.properties.Single(row => row.propertyInfo.name == name);
        // A value that the event already encodes needs two clicks, off and on. One that is missing
        // needs a single click: the Bloom event is written without an intensity, so one click
        // switches it on and gives 5.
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
        // The two events differ in their second corner, [100, 0] and [90, 0], so the expected text
        // can only come from the later one. Its first corner is off and must become [0, 0], not
        // the [30, 40] of the earlier event.
        Open(
            $"{{ {Move}, \"beat\": 1, \"cornerPositions\": [[30, 40], [100, 0], [0, 100], [100, 100]] }}, "
                + $"{{ {Move}, \"beat\": 3, \"cornerPositions\": [[null, null], [90, 0], [0, 100], [100, 100]] }}",
            Tab.Rooms
        );
        SelectFirst<LevelEvent_SetRoomPerspective>();
        // Right moves the selection from the first event to the second, whose corner is off.
        Press(Key.Right);
        Click(Panel.GetComponentInChildren<PropertyControl_SetRoomPerspective>()!.GetComponentInChildren<Toggle>()!);
        Wait(1);
        Assert.Contains("[[0, 0], [90, 0]", Editor.EncodeData());
    }

    [Fact]
    public void A_colour_of_six_digits_is_opaque()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1 }", Tab.Actions);
        SelectFirst<LevelEvent_SetBackgroundColor>();
        var picker = Panel.GetComponentInChildren<ColorPicker>()!;
        // The expected value has eight digits, which only makes sense for a picker that stores an
        // alpha. This guards the assumption before the six digits are typed.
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
        InputFeed.Text("18");
        // Tab stands between two pieces of text with no frame in between, so the input has to be
        // handled in its order: 18 belongs to R, and 52 to the field after it.
        InputFeed.KeyDown(Key.Tab);
        InputFeed.KeyUp(Key.Tab);
        // Shift goes down only after Tab. Code that looked at the state of the keys at the end of
        // the frame would see Shift+Tab and go back instead of on.
        InputFeed.KeyDown(Key.LeftShift);
        InputFeed.KeyDown(Key.Digit5);
        InputFeed.Text("52");
        Game.Frames(4);
        Editor.popups.HideAll();
        // The shares are typed as decimal numbers: 18 is 12 in hexadecimal and 52 is 34. Red and
        // green change, while blue and alpha keep their FF.
        Assert.Equal("1234FFFF", picker.color);
    }

    [Fact]
    public void Keys_within_one_long_frame_change_a_text_in_the_order_in_which_they_were_pressed()
    {
        Open("{ \"type\": \"Comment\", \"bar\": 1, \"beat\": 1, \"text\": \"abcd\" }", Tab.Actions);
        SelectFirst<LevelEvent_Comment>();
        var field = Panel.GetComponentsInChildren<InputField>().Single(f => f.text == "abcd");
        Click(field);
        // The caret starts behind the d. Left puts it before the d, and the two Backspaces remove
        // c and then b, which leaves ad. If the Backspaces were handled before Left, the result
        // would be ab.
        field.caretPosition = 4;
        foreach (var key in new[] { Key.Left, Key.Backspace, Key.Backspace })
        {
            InputFeed.KeyDown(key);
            InputFeed.KeyUp(key);
        }
        Game.Frames(3);
        Assert.Equal("ad", field.text);
    }

    [Fact]
    public void Tab_shows_the_field_to_which_it_goes()
    {
        Open("{ \"type\": \"FloatingText\", \"bar\": 1, \"beat\": 1, \"text\": \"Here\" }", Tab.Actions);
        SelectFirst<LevelEvent_FloatingText>();
        Click(Panel.GetComponentsInChildren<InputField>().Single(static f => f.text == "Here"));
        Press(Key.Tab);
        Game.Frames(2);
        var field = EventSystem.selected!.GetComponent<InputField>()!.rectTransform;
        var view = field.GetComponentInParent<ScrollView>()!.viewport;
        // The same corner of both rectangles is compared on the screen. A field that is still
        // scrolled out past that edge of the viewport would have the smaller Y.
        Assert.True(view.LocalToScreen(view.rect.position).Y <= field.LocalToScreen(field.rect.position).Y);
    }

    [Fact]
    public void Tab_goes_on_to_a_field_that_only_the_typed_number_brings()
    {
        Open("{ \"type\": \"AddOneshotBeat\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"tick\": 1 }", Tab.Rows);
        var shot = (LevelEvent_AddOneshotBeat)SelectFirst<LevelEvent_AddOneshotBeat>().levelEvent;
        // The 3 in loops is what brings the field for the interval. Tab ends the typing and has to
        // go on to that new field, so the 4 typed next becomes the interval.
        Type(Panel.transform.Find("loops")!, "3", Key.Tab);
        InputFeed.Text("4");
        Press(Key.Return);
        Assert.Equal((3, 4f), (shot.loops, shot.interval));

        // A field that is off takes no letters, so the next one gets them.
        Panel.transform.Find("loops")!.GetComponentInChildren<InputField>()!.interactable = false;
        // Tab leaves tick with loops switched off, so it has to pass over loops. The 5 arrives in
        // the interval, and loops keeps its 3.
        Type(Panel.transform.Find("tick")!, "2", Key.Tab);
        InputFeed.Text("5");
        Press(Key.Return);
        Assert.Equal((3, 5f), (shot.loops, shot.interval));
    }

    [Fact]
    public void Tab_selects_no_field_behind_a_question_about_the_typed_text()
    {
        Open("{ \"type\": \"PlaySong\", \"bar\": 1 }", Tab.Song);
        SelectFirst<LevelEvent_PlaySong>();
        Type(Panel.GetComponentInChildren<PropertyControl_SoundInput>()!, "nothing.ogg", Key.Tab);
        // The typed name leads to a question in the dialog. Tab would normally go on to the next
        // field, but then the keys meant for the question would be written into a field behind it.
        Assert.Equal((true, false), (Editor.dialog.gameObject.activeSelf, EventSystem.isTyping));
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
        // Choosing -1 after entry 2 cuts the link to the palette but keeps the shade: the picker
        // then holds the plain hexadecimal colour of that entry and no longer pal2.
        Click(palette.Find("-1")!);
        Editor.popups.HideAll();
        Assert.Equal(new ColorOrPalette(2).ToColor(Model.document.colorPalette).ToHex(true), picker.color);
    }

    [Fact]
    public void A_colour_of_the_palette_can_be_made_clearer()
    {
        Open("{ \"type\": \"SetBackgroundColor\", \"bar\": 1, \"beat\": 1, \"color\": \"pal2\" }", Tab.Actions);
        SelectFirst<LevelEvent_SetBackgroundColor>();
        var picker = Panel.GetComponentInChildren<ColorPicker>()!;
        Click(picker);
        Wait(0.5);
        Click(Editor.popups.Get<ZVColorPickerPopup>().transform.GetChild(0).Find("Alpha")!);
        Editor.popups.HideAll();
        var chosen = picker.colorOrPalette.ToColor(Model.document.colorPalette);
        // The expected colour borrows the chosen alpha, so this line compares only red, green and
        // blue with entry 2. The alpha is checked by itself in the next line, with a range because
        // it depends on where the click lands.
        Assert.Equal(new ColorOrPalette(2).ToColor(Model.document.colorPalette).WithAlpha(chosen.a), chosen);
        Assert.InRange(chosen.a, 0.3f, 0.7f);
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
        // The letters ab are no complete colour. Escape gives up only this typing: the popup stays
        // open, and the entry chosen before remains the colour.
        Press(Key.Escape);
        Assert.True(popup.isOpen);
        // The popup is still open, so its choice must already count as a step for undo. Control+Z
        // closes the popup and returns to 112233FF, and the redo below proves that pal2 was the
        // step taken back.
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
        // The first click takes the colour and ends the crosshair. The second follows at once and
        // belongs to the same double click, so it must not count as a click beside the popup,
        // which would close it.
        Click(Editor.view.gameView);
        Click(Editor.view.gameView);
        Assert.Equal((null, true), (Editor.pickerUsingCrosshair, popup.isOpen));
        // After this pause the next click is one of its own and no longer part of the double
        // click, so it closes the popup as usual.
        Wait(0.6);
        Click(Editor.view.gameView);
        Assert.False(popup.isOpen);
    }

    [Fact]
    public void Whoever_types_no_expression_can_choose_one_from_the_pictures()
    {
        Open("{ \"type\": \"PlayExpression\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"expression\": \"happy\" }", Tab.Actions);
        SelectFirst<LevelEvent_PlayExpression>();
        var pictures = Panel.Control<PropertyControl_CharacterPicker>("expression").characterPicker;
        // The callback is called directly, which switches from the pictures to typing. Return
        // without any typed text then has to bring the pictures back, or there would be no way to
        // choose an expression from them.
        pictures.onTypeExpression!();
        Game.Frame();
        Assert.False(pictures.isActiveAndEnabled);
        Press(Key.Return);
        Assert.True(pictures.isActiveAndEnabled);
    }

    [Fact]
    public void One_undo_takes_back_the_whole_drag_of_a_slider()
    {
        Open("{ \"type\": \"CustomFlash\", \"bar\": 1, \"beat\": 1, \"rooms\": [0], \"startOpacity\": 100 }", Tab.Actions);
        SelectFirst<LevelEvent_CustomFlash>();
        Drag(Panel.Control<PropertyControl_SliderAlpha>("startOpacity").slider.rectTransform, new Vector2(-20, 0));
        var first = Opacity();
        Drag(Panel.Control<PropertyControl_SliderAlpha>("startOpacity").slider.rectTransform, new Vector2(20, 0));
        // The first drag must end below 50 and the second above it, so that the two results surely
        // differ. Otherwise the undo checks could pass without showing which drag was taken back.
        Assert.True(first < 50 && Opacity() > 50, $"{first}, {Opacity()}");
        // Two drags need exactly two undos. The first returns to the end of the first drag, not to
        // a value from the middle of the second, and the next one to the 100 of the file.
        Editor.Undo();
        Assert.Equal(first, Opacity());
        Editor.Undo();
        Assert.Equal(100, Opacity());

        // Reads the document at each call, so it stays right even if an undo puts another event
        // object there.
        static int? Opacity() => Model.document.EventsOf<LevelEvent_CustomFlash>().Single().startOpacity;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Undo_in_the_moment_of_the_release_takes_back_the_drag_and_nothing_else(bool isInPopup)
    {
        Open("{ \"type\": \"PlaySong\", \"bar\": 1 }", Tab.Song);
        // Adding a row leaves a step in the history before the drag. An undo that went one step
        // too far would take this row away, and the count at the end would no longer be 2.
        Model.rows.AddNewRow(new LevelEvent_MakeRow());
        Component sliders;
        if (isInPopup)
        {
            SelectFirst<LevelEvent_PlaySong>();
            Click(Panel.GetComponentInChildren<PropertyControl_SoundInput>()!.transform.Find("soundOn")!);
            sliders = Editor.popups.Get<SoundSettingsPopup>();
        }
        else
        {
            InspectorPanel_MakeRow.ShowRow(0);
            sliders = Panel.transform.Find("volume")!;
        }
        Wait(0.5);
        var slider = sliders.GetComponentInChildren<Slider>()!.rectTransform;
        // The slider may lie outside the visible part of its scroll view, where the mouse would
        // miss it. A slider without a scroll view around it needs no scrolling.
        slider.GetComponentInParent<ScrollView>()?.ScrollTo(slider);
        Game.Frame();
        // Grab leaves the mouse button pressed and returns the place of the pointer, from which
        // the drag goes on by 20.
        InputFeed.MouseMove(Grab(slider) + new Vector2(20, 0));
        Game.Frame();
        // No frame is run here between the release and Control+Z, so the drag may not have been
        // entered as a step yet when the undo arrives.
        InputFeed.MouseUp(0);
        PressWithControl(Key.Z);
        Game.Frames(2);
        // Both volumes are checked in both cases: the dragged one must be back at 100, and the
        // other must not have been touched.
        Assert.Equal((2, 100), (Model.document.rowsData.Count, Model.document.rowsData[0].pulseSound.volume));
        Assert.Equal(100, Model.document.EventsOf<LevelEvent_PlaySong>().Single().song.volume);
        AssertNoException();
    }

    /// <summary>
    /// Home and a digit must not disturb a drag, so its value is kept. Escape takes the value back
    /// to 100 while the button is held, but comes too late once the button has been released.
    /// </summary>
    [Theory]
    [InlineData(Key.Home, false, true)]
    [InlineData(Key.Digit3, false, true)]
    [InlineData(Key.Escape, false, false)]
    [InlineData(Key.Escape, true, true)]
    public void A_key_during_the_drag_of_a_slider_loses_nothing_and_Escape_takes_it_back(Key key, bool isReleased, bool isKept)
    {
        Open(Beat, Tab.Rows);
        InspectorPanel_MakeRow.ShowRow(0);
        Wait(0.5);
        var slider = Panel.transform.Find("volume")!.GetComponentInChildren<Slider>()!;
        slider.GetComponentInParent<ScrollView>()?.ScrollTo(slider.rectTransform);
        Game.Frame();
        Grab(slider.rectTransform);
        var dragged = (int)slider.value;
        // Grabbing alone already moves the slider. If it stayed at 100, the kept and the restored
        // value would be the same and the test would prove nothing.
        Assert.NotEqual(100, dragged);
        if (isReleased)
            InputFeed.MouseUp(0);
        Press(key);
        Game.Frames(2);
        // In the case that was released before, this is a second release, which must change
        // nothing.
        InputFeed.MouseUp(0);
        Game.Frames(2);
        Assert.Equal(isKept ? dragged : 100, Model.document.rowsData[0].pulseSound.volume);
        AssertNoException();
    }

    [Fact]
    public void The_arrows_belong_to_the_slider_and_then_to_the_events()
    {
        // The second event is a copy of the first at beat 8, so that Right has a later event to go
        // to.
        Open($"{Beat}, {Beat.Replace("\"beat\": 1", "\"beat\": 8")}", Tab.Rows);
        WaitForPreview();
        var (first, second) = (SelectFirst<LevelEvent_AddClassicBeat>(), Model.document.eventControls[^1]);
        // While the slider is selected, Right changes the swing and leaves the selected event
        // alone. Once nothing is selected in the EventSystem, the same key moves from event to
        // event.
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
    public void A_slider_whose_drag_was_cut_off_changes_nothing_when_the_popup_opens_again()
    {
        Open(Beat, Tab.Rows);
        SelectFirst<LevelEvent_AddClassicBeat>();
        var popup = Editor.popups.Get<SoundSettingsPopup>();
        var changes = 0;
        Toggle();
        Wait(0.5);
        var slider = popup.GetComponentInChildren<Slider>()!;
        Grab(slider.rectTransform, fromLeft: 5);
        Assert.True(slider.isPressed);
        // This call closes the popup while the slider is still pressed, so the release below
        // reaches no open slider. The third call opens it again, and the cut-off drag must not go
        // on or report a value.
        Toggle();
        InputFeed.MouseUp(0);
        Game.Frame();
        Toggle();
        Game.Frames(2);
        Assert.Equal((true, 0), (popup.isOpen, changes));

        // Opens or closes the popup, depending on its state. Each call hands over a callback that
        // raises the shared counter, so a change is counted whichever opening it comes from.
        void Toggle() =>
            popup.Toggle(Panel.propertiesContainer.rectTransform, new SoundDataStruct("Shaker"), showOffset: false, (_, _) => changes++);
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
        // The point lies a seventh of the width to the right of the centre. In percent that is 50
        // + 100 / 7 = 64.2857, which has to be stored as 64.3.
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
        // Right selects the second event while the crosshair waits for a click. The choice must
        // end here, or the next click in the picture would set a place for an event that is no
        // longer the one shown.
        Press(Key.Right);
        Assert.Null(Editor.pickerUsingCrosshair);
    }

    /// <summary>
    /// A known name before the colon is replaced together with its expression, whatever its case,
    /// with a space before the colon or with a full-width colon. New is no speaker, so it stays as
    /// text behind the added name. Ink tags and the marks of a choice, such as * (yes) or * [Yes.],
    /// stay in front of the speaker.
    /// </summary>
    [Theory]
    [InlineData("Is it my turn?", "Vuzuz_happy: Is it my turn?")]
    [InlineData("Samurai: Hello.\nZir_angry: Note: it rains.", "Samurai: Hello.\nVuzuz_happy: Note: it rains.")]
    [InlineData("Zir：雨です。", "Vuzuz_happy: 雨です。")]
    [InlineData("Zir : Il pleut.", "Vuzuz_happy: Il pleut.")]
    [InlineData("New: a song.", "Vuzuz_happy: New: a song.")]
    [InlineData("zir: Rain.", "Vuzuz_happy: Rain.")]
    [InlineData("[[ink:this]]Zir: Rain?", "[[ink:this]]Vuzuz_happy: Rain?")]
    [InlineData("[[ink:this]]Zir: Rain?\n* (yes) Zir: Yes.", "[[ink:this]]Zir: Rain?\n* (yes) Vuzuz_happy: Yes.")]
    [InlineData("[[ink:this]]Zir: Rain?\n* [Yes.] Zir: Good.", "[[ink:this]]Zir: Rain?\n* [Yes.] Vuzuz_happy: Good.")]
    public void Who_speaks_begins_the_last_line_until_the_author_clicks_elsewhere(string text, string spoken)
    {
        Open($"{{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": {JsonSerializer.Serialize(text)} }}", Tab.Actions);
        var dialogue = (LevelEvent_ShowDialogue)SelectFirst<LevelEvent_ShowDialogue>().levelEvent;
        Panel.GetComponentInChildren<CharacterPicker>()!.onEndEdit!(new(Character.Vuzuz, expression: "happy"));
        Assert.Equal(spoken, dialogue.text);
        Panel.GetComponentInChildren<LetterMovementPicker>()!.onEndEdit!(LetterMovementType.Wave);
        // Skips the seven characters of the last "happy: ", so words holds what the last speaker
        // says. The wave has to enclose just these words, without the name and the earlier lines.
        var words = spoken[(spoken.LastIndexOf("happy: ", StringComparison.Ordinal) + 7)..];
        Assert.Equal(spoken.Replace(words, $"<wave>{words}</wave>"), dialogue.text);
    }

    /// <summary>
    /// A text that ends with a line break gets the speaker on its empty last line. In the second
    /// case the name goes in front of Good, yet the caret must be at the end, so that the typed
    /// words follow Good and not the name.
    /// </summary>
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
        InputFeed.Text(typed);
        // Return writes a line break in this field instead of ending the edit, which is why the
        // expected text has one more \n. The edit ends when the selection is cleared.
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
    public void A_speaker_for_an_empty_line_leaves_the_next_line_alone()
    {
        Open("{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": \"Hello.\\n\\nZir: Good night.\" }", Tab.Actions);
        var dialogue = (LevelEvent_ShowDialogue)SelectFirst<LevelEvent_ShowDialogue>().levelEvent;
        var field = Panel.GetComponentInChildren<PropertyControl_ShowDialogue>()!.inputField;
        field.ActivateInputField();
        // The caret stands on the empty second line. The field then loses the focus, but the
        // picker still has to use this line: it gets the name alone, and Zir on the third line is
        // not replaced.
        field.caretPosition = "Hello.\n".Length;
        EventSystem.selected = null;
        Panel.GetComponentInChildren<CharacterPicker>()!.onEndEdit!(new(Character.Vuzuz));
        Assert.Equal("Hello.\nVuzuz: \nZir: Good night.", dialogue.text);
    }

    /// <summary>
    /// Without a mark, as with 4 and 4, the word at the caret is taken, here Good. A marked line
    /// break stays outside the tags. In all cases the letters typed afterwards follow the closing
    /// tag.
    /// </summary>
    [Theory]
    [InlineData("Good night", 5, 10, "Good <wave>night</wave>day")]
    [InlineData("Good night", 4, 4, "Good<wave>day</wave> night")]
    [InlineData("Good\nZir: Night", 0, 5, "<wave>Good</wave>day\nZir: Night")] // the line break is marked, too
    public void After_letters_move_the_author_goes_on_where_they_are(string text, int anchor, int caret, string said)
    {
        Open($"{{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": {JsonSerializer.Serialize(text)} }}", Tab.Actions);
        var dialogue = (LevelEvent_ShowDialogue)SelectFirst<LevelEvent_ShowDialogue>().levelEvent;
        var field = Panel.GetComponentInChildren<PropertyControl_ShowDialogue>()!.inputField;
        field.ActivateInputField();
        (field.selectionAnchorPosition, field.selectionFocusPosition) = (anchor, caret);
        Game.Frames(2);
        EventSystem.Click(Panel.GetComponentInChildren<LetterMovementPicker>()!.gameObject);
        // The field loses the focus before a movement is chosen, so the mark and the place to go
        // on writing have to outlast that.
        EventSystem.selected = null;
        Game.Frames(2);
        Editor.popups.Get<ZVLetterMovementPickerPopup>().SelectLetterMovementType(LetterMovementType.Wave);
        Game.Frames(3);
        InputFeed.Text("day");
        Game.Frames(2);
        EventSystem.selected = null;
        Game.Frames(2);
        Assert.Equal(said, dialogue.text);
    }

    [Fact]
    public void A_click_into_a_long_formula_does_not_cut_it()
    {
        // Both values are long on purpose: the formula has 65 characters and the tag 300. A field
        // that limited its text would show less than the event holds.
        var formula = $"{{i1+{new string('1', 60)}}}";
        var tag = new string('t', 300);
        Open(
            $"{{ \"type\": \"MoveRow\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"angle\": \"{formula}\" }}, "
                + $"{{ \"type\": \"TagAction\", \"bar\": 1, \"beat\": 1, \"Tag\": \"{tag}\" }}",
            Tab.Actions
        );
        var row = (LevelEvent_MoveRow)SelectFirst<LevelEvent_MoveRow>().levelEvent;
        Leave("angle");
        Assert.Equal(formula, row.angle!.ToString());
        var action = (LevelEvent_TagAction)SelectFirst<LevelEvent_TagAction>().levelEvent;
        Leave("Tag");
        Assert.Equal(tag, action.Tag);

        // Enters the field and leaves it without typing. Ending the edit may hand the text of the
        // field back to the event, so a shortened text would overwrite the whole value.
        void Leave(string property)
        {
            Panel.Control<PropertyControl_InputField>(property).inputField.ActivateInputField();
            Game.Frames(2);
            EventSystem.selected = null;
            Game.Frames(2);
        }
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
        // The whole text is marked, but each line gets tags of its own. The name of the speaker
        // and the empty line between stay without any.
        Assert.Equal("Samurai: <shake>Hello.</shake>\n\n<shake>Who is it?</shake>", dialogue.text);
        // Another choice replaces the first one, also when the mark ends inside a tag.
        picker.onEndEdit!(LetterMovementType.Wave);
        Assert.Equal("Samurai: <wave>Hello.</wave>\n\n<wave>Who is it?</wave>", dialogue.text);
        // The text now ends with </wave>, which has seven characters, so a mark that leaves out
        // the last three ends inside this tag.
        MarkAllBut(3);
        picker.onEndEdit!(LetterMovementType.Swirl);
        Assert.Equal("Samurai: <swirl>Hello.</swirl>\n\n<swirl>Who is it?</swirl>", dialogue.text);
        // What isn't marked moves as before.
        MarkAllBut("is it?</swirl>".Length);
        picker.onEndEdit!(LetterMovementType.Wave);
        // The swirl of the last line is split where the mark ends: "Who " gets the wave with its
        // space, and the rest keeps a swirl with an opening tag of its own.
        Assert.Equal("Samurai: <wave>Hello.</wave>\n\n<wave>Who </wave><swirl>is it?</swirl>", dialogue.text);

        // Marks everything with Control+A and then draws the end of the mark back by one character
        // for each Left. Shift must be held for this, as Left alone would drop the mark. Clearing
        // the selection ends the edit, and the picker works with the mark that was left.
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

    [Theory]
    [InlineData(Key.Return)]
    [InlineData(Key.KeypadEnter)]
    public void After_a_typed_number_the_keys_are_commands_again(Key end)
    {
        Open(Beat, Tab.Rows);
        SelectFirst<LevelEvent_AddClassicBeat>();
        Type(Panel.Control<PropertyControl_InputField>("tick"), "3", end);
        // If the field still had the keyboard, Delete would act on its text. It has to reach the
        // editor instead and remove the only event of the level.
        Press(Key.Delete);
        Assert.Empty(Editor.eventControls);
    }
}
