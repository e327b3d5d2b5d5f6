/*
 * Plays an author at the keyboard of the level editor and checks what is left in the text field,
 * in the document and in the undo history. Tests about a dialogue text start with BeginText, which
 * leaves the caret in the field; the others open a level of their own and click into another
 * field. Keys then go in through Press and PressWithControl and letters through InputFeed.Text,
 * which needs a frame before its effect can be read. Assertions on field.text show what the author
 * sees, those on Model.document what has reached the level, and isFocused whether typing can go
 * on.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>What authors type stays when a command, a question or another window comes in between, and undo takes it back in steps.</summary>
public class TypingTests : EditorPlay
{
    [Fact]
    public void A_typed_text_that_one_key_replaced_comes_back()
    {
        var field = BeginText(" and a long new line!");
        // Takes off the "!", so the text to come back is "Old and a long new line". The single
        // Backspace forms no step of its own: the last undo of this test goes from that text
        // straight to "Old".
        Press(Key.Backspace);
        PressWithControl(Key.A);
        InputFeed.Text("x");
        Game.Frame();
        Assert.Equal("x", field.text);
        PressWithControl(Key.Z);
        Assert.Equal((true, "Old and a long new line"), (field.isFocused, field.text));
        PressWithControl(Key.Y);
        Assert.Equal("x", field.text);
        PressWithControl(Key.Z);
        // Then undo takes back steps of the level again.
        PressWithControl(Key.Z);
        Assert.Equal("Old", Model.document.EventsOf<LevelEvent_ShowDialogue>().Single().text);
    }

    [Fact]
    public void A_typed_text_that_was_deleted_letter_by_letter_comes_back()
    {
        var field = BeginText();
        // Eight presses for the eight letters of " and new" leave "Old". One undo must bring back
        // the whole run, not its last letter.
        for (var i = 0; i < " and new".Length; i++)
            Press(Key.Backspace);
        PressWithControl(Key.Z);
        Assert.Equal("Old and new", field.text);
    }

    [Fact]
    public void Lines_pasted_texts_and_letters_elsewhere_are_taken_back_one_by_one()
    {
        var field = BeginText();
        Press(Key.Return);
        InputFeed.Text("Second line.");
        Game.Frame();
        Clipboard.text = " Pasted.";
        PressWithControl(Key.V);
        Press(Key.Home);
        InputFeed.Text("My ");
        Game.Frame();
        // Newest first: the first undo drops "My ", typed at another place, the second the pasted
        // text, the third the second line together with its line break, the fourth " and new". A
        // pasted text must therefore not melt into the letters typed before it, though it follows
        // them directly.
        foreach (var text in (string[])["Old and new\nSecond line. Pasted.", "Old and new\nSecond line.", "Old and new", "Old"])
        {
            PressWithControl(Key.Z);
            Game.Frames(3);
            Assert.Equal(text, field.text);
        }
    }

    [Fact]
    public void A_letter_that_is_deleted_after_the_level_was_saved_is_a_step_of_its_own()
    {
        var field = BeginText();
        for (var i = 0; i < " and new".Length; i++)
            Press(Key.Backspace);
        // The save ends the run of deletions. The next Backspace makes "Ol", and the first undo
        // may go back just to the saved "Old"; without the border it would jump to "Old and new"
        // at once.
        PressWithControl(Key.S);
        Press(Key.Backspace);
        PressWithControl(Key.Z);
        Assert.Equal("Old", field.text);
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
        // Two texts were written, but undo is pressed three times, so it also goes past the first
        // of them. Three redos must then get through to "Newer", which is read from the document
        // and not from the field.
        foreach (var key in (Key[])[Key.Z, Key.Z, Key.Z, Key.Y, Key.Y, Key.Y])
        {
            PressWithControl(key);
            Game.Frames(3);
        }
        Assert.Equal("Newer", Model.document.EventsOf<LevelEvent_ShowDialogue>().Single().text);
    }

    [Fact]
    public void A_long_text_counts_as_a_change_and_comes_into_the_backup_while_it_is_written()
    {
        var field = BeginText();
        // Nothing has ended the typing yet, so the mark must react to the letters themselves and
        // not to leaving the field.
        Assert.True(Editor.unsavedMark.gameObject.activeSelf);
        // One frame with a large argument, not 301 frames. The backup must then hold the text
        // though the field still has the focus, as the last assertion checks.
        Game.Frame(301);
        Assert.Contains("Old and new", File.ReadAllText(Path.Combine(FileFolder, "backup.zvlevel")));
        Assert.True(field.isFocused);
    }

    [Theory]
    [InlineData(typeof(CharacterPicker), Key.Escape, false)]
    [InlineData(typeof(CharacterPicker), Key.Escape, true)]
    [InlineData(typeof(CharacterPicker), Key.Return, false)]
    [InlineData(typeof(LetterMovementPicker), Key.Escape, false)]
    [InlineData(typeof(LetterMovementPicker), Key.Escape, true)]
    public void Whoever_chooses_no_speaker_and_no_movement_types_on(Type picker, Key key, bool isDoublePress)
    {
        var field = BeginText();
        Click(Panel.GetComponentsInChildren<ZVEditorBase>().First(picker.IsInstanceOfType));
        Wait(0.5);
        // With a double press the second key comes shortly after the first has closed the picker.
        // It must not end the typing in the field behind it.
        if (isDoublePress)
            Press(key, 0.1);
        // Return begins a new line in this field, so the expected "Old and new!" also proves that
        // the key which closed the picker didn't reach the text.
        Press(key);
        InputFeed.Text("!");
        Game.Frame();
        Assert.Equal("Old and new!", field.text);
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
        // The name is typed and then removed, which leaves the field empty. Saving must not take
        // that empty name for a choice: the sprite keeps the character it had.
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
        // A result of false means that the window must stay open for now, because a question is
        // shown. Ctrl+N puts the same question for the level.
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
            // KeyDown without InputFeed.Text adds no letter, so the expected text has no "1" in
            // it. A digit that was taken for a command would show in the current tab, which the
            // last assertion compares.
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
        PressWithControl(Key.U);
        Wait(0.6);
        // The click lands outside the text field and so could take the focus from it. The "!"
        // arrives in the text only if the field has the caret again once the popup is gone.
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
        // If the key went through to the field, the text would end with a line break before the
        // "!".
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
        // Space commonly presses a selected button, so a typed blank could answer the question by
        // accident. The message is compared too, since another question in the same dialog would
        // also leave it active.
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
        // The popup is still open here. The colour picked in it must already count as unsaved
        // work, or the window would close without a question.
        Assert.False(Editor.ShowQuitDialog());
    }

    [Fact]
    public void The_mouse_button_that_leads_back_keeps_what_was_typed()
    {
        var field = BeginText();
        // Two separate visits to the field, each adding one "!". End puts the caret behind the
        // text, wherever the click has set it.
        for (var i = 0; i < 2; i++)
        {
            EventSystem.selected = null;
            Click(field);
            Press(Key.End);
            InputFeed.Text("!");
            Game.Frame();
        }
        // Going back to an earlier place must not undo the text: the document keeps both marks,
        // and the caret is in the field again.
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
        // Calls the game's handler directly, so the test needs no comment event that the preview
        // would have to reach.
        scnEditor.gameInstance!.commentShown!(new LevelEvent_Comment());
        Game.Frames(3);
        Assert.True(EventSystem.isTyping);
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
        // The value is read from the document again and not from flash, so the check holds whether
        // or not undo keeps the event object. The count of two shows that undo took back the
        // duration and not an event.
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
        // The name a fresh condition gets is not spelled out here; it is enough that "new" is gone
        // and the caret has stayed.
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
        PressWithControl(Key.S);
        Game.Frames(3);
        // If the save lost the selection made by the click, the 3 would be added to the old digits
        // instead of replacing them.
        InputFeed.Text("3");
        Game.Frame();
        Assert.Equal("3", field.text);
    }

    /// <summary>
    /// Delete and "!" at the end show where the caret is. Saving leaves it behind "New and ", so
    /// Delete takes the "O" and "New and !ld" results. Undo puts it back where the typing began: at
    /// the start this gives "!ld", at the end Delete finds nothing and "Old!" results.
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

    /// <summary>
    /// Right Alt can be reported together with the left Ctrl key, as Windows does for AltGr. The
    /// third case plays this, and Ctrl+N must then not begin a new level.
    /// </summary>
    [Theory]
    [InlineData(Key.S, "ś")]
    [InlineData(Key.Q, "@")]
    [InlineData(Key.N, "ń", Key.LeftControl)]
    public void Letters_that_are_typed_with_the_right_Alt_key_are_no_commands(Key key, string letter, Key reportedToo = Key.None)
    {
        var field = BeginText();
        InputFeed.KeyDown(reportedToo);
        InputFeed.KeyDown(Key.RightAlt);
        InputFeed.KeyDown(key);
        InputFeed.Text(letter);
        Game.Frames(3);
        // Everything is released before the left Alt key is tried, or the last check would run
        // with the right one still down.
        foreach (var up in (Key[])[key, reportedToo, Key.RightAlt])
            InputFeed.KeyUp(up);
        Game.Frames(3);
        Assert.Equal((KeyOwner.Level, true, "Old and new" + letter), (Editor.keysAreFor, field.isFocused, field.text));
        // The left one is for commands alone.
        InputFeed.KeyDown(Key.LeftAlt);
        Press(Key.S);
        Assert.Equal(KeyOwner.Settings, Editor.keysAreFor);
    }

    /// <summary>The author has added to a text, and still has the caret in it.</summary>
    private InputField BeginText(string typed = " and new")
    {
        // The caret must stand behind "Old" after the click, since the default text is expected to
        // give "Old and new". Tests that pass "" get the focused field with its text unchanged and
        // do their own typing.
        Open("{ \"type\": \"ShowDialogue\", \"bar\": 1, \"beat\": 1, \"text\": \"Old\" }", Tab.Actions);
        SelectFirst<LevelEvent_ShowDialogue>();
        var field = Panel.Control<PropertyControl_ShowDialogue>("text").inputField;
        Click(field);
        InputFeed.Text(typed);
        Game.Frame();
        return field;
    }

    [Fact]
    public void A_tag_for_several_events_can_be_taken_back_while_typing()
    {
        Open(Flashes, Tab.Actions);
        Model.selection.SelectEventControls([.. Editor.eventControls]);
        Editor.tagFieldMode = true;
        Game.Frames(2);
        // Single also checks that the panel shows one field for the whole selection, not one for
        // each event.
        var field = Panel.GetComponentsInChildren<InputField>().Single();
        Click(field);
        InputFeed.Text("intro");
        Game.Frame();
        PressWithControl(Key.Z);
        Game.Frames(3);
        // One undo must clear the tag in both events, although it was typed once, and leave null
        // rather than an empty text.
        Assert.All(Editor.eventControls, static block => Assert.Null(block.levelEvent.tag));
        Assert.True(field.isFocused);
    }

    [Fact]
    public void Undo_in_the_tag_of_several_events_leaves_other_tags_alone()
    {
        Open("{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1, \"tag\": \"boss\" }, " + Flashes, Tab.Actions);
        var boss = Editor.eventControls.Single(static block => block.levelEvent.tag == "boss");
        Model.selection.SelectEventControl(boss, sound: false);
        // This is the last step in the history when the tag field is clicked. Nothing is typed
        // there, so Ctrl+Z takes back this step and the bar goes from 3 to 2.
        Model.events.Change(boss, static levelEvent => levelEvent.bar = 3);
        Model.selection.SelectEventControls([.. Editor.eventControls.Where(block => block != boss)]);
        Editor.tagFieldMode = true;
        Game.Frames(2);
        Click(Panel.GetComponentsInChildren<InputField>().Single());
        PressWithControl(Key.Z);
        Game.Frames(3);
        // The field stands for the other events, which are not tagged "boss". If undo wrote its
        // content into the event it changes, "boss" would be lost.
        Assert.Equal((2, "boss"), (boss.levelEvent.bar, boss.levelEvent.tag));
    }
}
