/*
 * Checks tabs, keys, lists, the tool strip, settings, the first steps and the way out to a level
 * and back. Nearly all tests begin with Open, and those about screen sizes set ScreenSize before
 * it. They wait for the preview where they need a loaded level, then act by mouse, key, pad or
 * direct call. Some tests load the scene again, after which Editor is another object, so anything
 * needed from before is kept in locals. SpanOf gives the edges by which tools are checked for
 * overlaps.
 */
using System.Numerics;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Tabs, tools, lists and the menu do what authors mean, at every size and in every language.</summary>
public class EditorScreenTests : EditorPlay
{
    [Fact]
    public void A_level_with_dancing_windows_opens_with_their_tab()
    {
        // This level has no window event, so the button of the tab is hidden at first.
        Open(Beat, Tab.Song);
        var windows = Editor.tabSections[ZVEditorBase.WindowsTabIndex].button.gameObject;
        Assert.False(windows.activeSelf);
        const string Dance = "{ \"type\": \"NewWindowDance\", \"bar\": 1, \"beat\": 1, \"tab\": \"Windows\" }";
        File.WriteAllText(LevelPath, LevelTexts.Read(67, Dance, Row).Encode());
        // Opens the rewritten file in the running editor, without a new start, so the button must
        // appear through loading alone.
        Editor.files.OpenFileWithPath(LevelPath);
        Game.Frames(2);
        Assert.True(windows.activeSelf);
    }

    [Fact]
    public void The_readout_begins_with_the_first_beat()
    {
        Open("", Tab.Actions);
        var place = Editor.strip.Find("Place")!.GetComponent<Text>()!;
        WaitForPreview();
        Press(Key.P, 0.0);
        // Until the second beat, each frame must read 1:1, so a count before the first beat would
        // fail. The limit of 900 frames ends a play that never gets there, and the last assertion
        // reports it.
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
        // Must close only the list. The event below it stays selected.
        Press(Key.Escape);
        Assert.Equal((false, theme), (list.isOpen, Editor.selectedControl));
        Click(list);
        var before = list.value;
        // Two down and one up make one step down, so the value ends at before + 1.
        Press(Key.Down, Key.Down, Key.Up, Key.Return);
        Assert.Equal((false, before + 1), (list.isOpen, list.value));
        Assert.Equal(list.captionText!.text, EnumChoices.TextOf(typeof(ZVTheme), $"{((LevelEvent_SetTheme)theme.levelEvent).preset}"));
        // An undo may change the panel below the list.
        Click(list);
        // Undo is pressed while the list is open: it must close the list and also bring back the
        // old value.
        PressWithControl(Key.Z);
        Assert.Equal((false, before), (list.isOpen, list.value));
    }

    [Fact]
    public void Keys_open_only_tabs_that_have_a_button()
    {
        Open("", Tab.Actions);
        // No button is shown for this key's tab, so the current tab stays. Key 4 has one and opens
        // the rooms.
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
        // The second click goes to the same spot without moving the pointer. It must not create an
        // event, so the beat remains the only one.
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
        Assert.Single(Editor.eventControls);

        var tab = Editor.tabSections[(int)Tab.Rows].button;
        Click(tab);
        // A second click on an open tab could fold the panels away. As part of a double click it
        // must not.
        Click(tab);
        Assert.Equal((Tab.Rows, false), (Editor.currentTab, Editor.tabPanelsHidden));

        var beat = (LevelEvent_AddClassicBeat)SelectFirst<LevelEvent_AddClassicBeat>().levelEvent;
        beat.tick = 1.5f;
        // The tick was set directly on the event, so the panel has to be told to show 1.5.
        Panel.UpdateUI(beat);
        var field = Panel.Control<PropertyControl_InputField>("tick").inputField;
        Click(field);
        // After two clicks the whole number must still be selected, so that typing 2 gives 2 and
        // doesn't add a digit to 1.5.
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
        // Keeps the old editor for the comparison, since Editor gives the new one after the
        // restart.
        var (before, path) = (Editor, Editor.openedFilePath);
        Editor.ShowSettings();
        Wait(0.5);
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        // Closing the settings is what applies the language, by starting the editor again with the
        // same file and tab.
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
        // The first hit is the topmost part. It must be the row itself and nothing of the level's
        // picture.
        Assert.Same(row.gameObject, EventSystem.HitTest(row.LocalToScreen(row.rect.center))[0].gameObject);
    }

    [Fact]
    public void Who_cancels_to_save_first_keeps_the_language_of_the_panels()
    {
        Open("{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1 }", Tab.Actions);
        SelectFirst<LevelEvent_Flash>();
        // Makes an unsaved change, so that closing the settings asks before it restarts the
        // editor.
        Press(Key.Delete);
        var (editor, language) = (Editor, ZVString.language);
        Editor.ShowSettings();
        Wait(0.5);
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        Editor.settingsMenu.Hide();
        Wait(1);
        // The third button cancels: the same editor must stay, and the language must return to the
        // one before.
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
        // Compared as a whole column, so a shift by less than a cell doesn't matter.
        var column = (int)(Model.grid.scrollX / Model.grid.cellWidth);
        Editor.TwoPlayerButtonClick();
        // Leaves the editor for the game scene. Tab, start bar, scroll position and the mode for
        // two players must survive until the return.
        Editor.files.RunAsStandaloneCustomLevel();
        Wait(3);
        Assert.Equal("scnGame", SceneName);
        scnBase.GoToLevelEditor();
        Wait(1);
        Assert.Equal((Tab.Actions, 30, true), (Editor.currentTab, Editor.startBar, GC.twoPlayerMode));
        Assert.Equal(column, (int)(Model.grid.scrollX / Model.grid.cellWidth));
        // The pad with which the author has played is still in the hand.
        var pad = InputFeed.ConnectPad("Pad");
        Game.Frame();
        // In a newly opened editor this button leaves it. After a return from playing it must not.
        InputFeed.PadDown(pad, PadButton.East);
        Game.Frames(2);
        Assert.False(Editor.isLeaving);
        InputFeed.PadUp(pad, PadButton.East);
        WaitForPreview();
        Press(Key.Space);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Game.Frames(30);
        // After 30 frames the play is still in its first bars, so bar 30 or 31 shows that it began
        // at the start bar and not at bar 1.
        Assert.InRange(ZVBase.conductor.barNumber, 30, 31);
    }

    [Theory]
    [InlineData(760, 440)]
    [InlineData(1056, 594)]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    public void The_largest_editor_has_room_for_all_tools(int width, int height)
    {
        // Set before Open, so that the editor is laid out for this size from the start.
        ScreenSize = (width, height);
        Open("", Tab.Actions);
        // Enough steps to reach the largest size, at which the strip has the least room.
        for (var i = 0; i < 8; i++)
            Editor.ChangeSize(1);
        Game.Frames(2);
        // Tuples sort by their left edge first, so comparing neighbours is enough to find an
        // overlap. Tools may touch, as equal edges pass.
        var tools = Editor.strip.GetComponentsInChildren<Button>().Select(static tool => SpanOf(tool.rectTransform)).Order().ToArray();
        for (var i = 1; i < tools.Length; i++)
            Assert.True(tools[i - 1].right <= tools[i].left, $"{tools[i - 1]} and {tools[i]}");
    }

    /// <summary>On a screen of 1280 x 720, title bar and frame leave so much for a maximized window, and for the largest other one.</summary>
    [Theory]
    [InlineData(1246, 701)]
    [InlineData(1232, 693)]
    public void On_a_small_screen_authors_see_the_tempo_and_the_button_for_events_in_every_language(int width, int height)
    {
        ScreenSize = (width, height);
        // A tempo with this many digits takes a lot of room, which makes it a hard case for the
        // strip.
        Open("{ \"type\": \"PlaySong\", \"bar\": 1, \"beat\": 1, \"song\": { \"filename\": \"None\" }, \"bpm\": 1127.35 }", Tab.Actions);
        foreach (var language in ZVString.AvailableLanguages)
        {
            Editor.SwitchLanguageAndRestart(language);
            Wait(3);
            // Looked up again for each language, because the restart has replaced the strip.
            var tempo = Editor.strip.Find("Tempo")!.GetComponent<Text>()!;
            var add = (RectTransform)Editor.strip.Find("AddEvent")!;
            Assert.Equal((language, "1127.35 bpm"), (ZVString.language, tempo.text));
            Assert.Equal((true, true), (tempo.gameObject.activeSelf, add.gameObject.activeSelf));
            // Both being active isn't enough, since the tempo could still run under the button.
            Assert.True(SpanOf(tempo.rectTransform).right <= SpanOf(add).left);
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Escape_leaves_the_first_steps(double seconds)
    {
        Open(Flashes, Tab.Actions);
        SelectFirst<LevelEvent_Flash>();
        // With 0 seconds Escape comes while the first steps are only beginning, with 3 when they
        // are well under way. Either way the preview and the selection must be there afterwards.
        Press(Key.F1, seconds);
        Press(Key.Escape);
        Wait(2);
        Assert.Equal((false, false), (Editor.inkEditor!.isPlaying, Editor.inkEditor.panel.panelUI.gameObject.activeSelf));
        Assert.NotNull(scnEditor.gameInstance);
        Assert.NotNull(Editor.selectedControl);
    }

    [Fact]
    public void Tools_tell_their_names_and_keys()
    {
        Open("", Tab.Actions);
        // Found beside the button for two players, as a child of the same parent.
        var metronome = Editor.transport.twoPlayer.transform.parent!.Find("metronome")!;
        InputFeed.MouseMove(((RectTransform)metronome).LocalToScreen(((RectTransform)metronome).rect.center));
        Game.Frames(2);
        // Only the key at the end is checked, not the name before it.
        Assert.EndsWith("(M)", Editor.canvas.transform.Find("EventTooltip")!.GetComponentInChildren<Text>()!.text);
    }

    [Fact]
    public void After_a_change_the_jump_buttons_tell_that_the_play_is_old()
    {
        Open(Flashes, Tab.Actions);
        WaitForPreview();
        var jump = (Image)Editor.strip.Find("rewind")!.GetComponent<Button>()!.words!;
        var usual = jump.sprite;
        // Plays for a second and stops with the next press, so that there is a play which a change
        // can make old.
        Press(Key.P, 1);
        Press(Key.P);
        // Selecting alone is no change, so the button must still look as usual. Only the deletion
        // may alter it.
        SelectFirst<LevelEvent_Flash>();
        Assert.Equal((Color.white, usual), (jump.color, jump.sprite));
        Press(Key.Delete);
        // Red would be black on a dark icon.
        Assert.Equal((Theme.Red, true), (jump.color, jump.sprite != usual));
    }

    [Fact]
    public void The_way_from_a_small_picture_to_its_tools_is_open()
    {
        Open("", Tab.Actions);
        WaitForPreview();
        var camera = (RectTransform)Editor.canvas.transform.Find("ViewTools/camera")!;
        var (from, to) = (Middle(Editor.view.gameView.rectTransform), Middle(camera));
        // Nine stops lead from the middle of the picture to the middle of the tool, each an eighth
        // of the way. At each one the tools must still be shown, or the pointer could never reach
        // them.
        for (var i = 0; i <= 8; i++)
        {
            InputFeed.MouseMove(Vector2.Lerp(from, to, i / 8f));
            Game.Frames(2);
            Assert.True(camera.gameObject.activeSelf);
        }

        static Vector2 Middle(RectTransform part) => part.LocalToScreen(part.rect.center);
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
        // In the editor itself these keys would delete the selected Flash, change the tab and
        // start to play. Both events, the tab and the stopped preview must remain.
        foreach (var key in new[] { Key.Delete, Key.Digit1, Key.P })
            Press(key, 0.4);
        Assert.Equal((2, Tab.Actions, false), (Editor.eventControls.Count, Editor.currentTab, Editor.preview.isAboutToPlay));
    }

    [Fact]
    public void The_words_of_the_first_steps_have_all_keys_until_a_question_lies_over_them()
    {
        Open(Flashes, Tab.Actions);
        var flash = SelectFirst<LevelEvent_Flash>();
        // Puts the focus into a field, which the first steps must take over and give back when
        // Escape ends them.
        Click(Panel.GetComponentInChildren<InputField>()!);
        Press(Key.F1, 1);
        // If these keys reached the field, they could empty it or move the focus on. The bar must
        // still be 1.
        Press(Key.Delete, Key.Tab);
        Assert.Equal((1, false), (flash.levelEvent.bar, EventSystem.isTyping));
        Press(Key.Escape);
        Assert.True(EventSystem.isTyping);

        // Its letters choose the type of the new event, but not yet.
        EventSystem.selected = null;
        Model.events.CreateInCell(2, 0);
        var rows = Model.grid.rowCellCount;
        Press(Key.F1, 1);
        Press(Key.K);
        InputFeed.KeyDown(Key.LeftShift);
        // With Shift held as well, this shortcut would change the height of the rows, which is why
        // their count is compared.
        PressWithControl(Key.Up);
        InputFeed.KeyUp(Key.LeftShift);
        Assert.Equal((true, rows), (Editor.selectedControl!.isBase, Model.grid.rowCellCount));
        // The question lies over the words, so the next Escape belongs to it and the first steps
        // keep running.
        Editor.dialog.Tell("Saved.");
        Wait(0.5);
        Press(Key.Escape);
        Assert.Equal((false, true), (Editor.dialog.gameObject.activeSelf, Editor.tutorial.isRunning));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_click_on_what_has_opened_over_the_picture_chooses_no_place(bool isQuestion)
    {
        Open("{ \"type\": \"FloatingText\", \"bar\": 1, \"beat\": 1, \"text\": \"Here\" }", Tab.Actions);
        WaitForPreview();
        var text = (LevelEvent_FloatingText)SelectFirst<LevelEvent_FloatingText>().levelEvent;
        var place = text.textPosition;
        // Clicks the crosshair directly, which starts the choice of a place in the picture. The
        // assertion below makes sure that it is waiting for one.
        EventSystem.Click(Panel.GetComponentInChildren<PositionPicker>()!.crosshair.gameObject);
        Wait(0.6);
        Assert.NotNull(Editor.pickerUsingCrosshair);
        if (isQuestion)
            Editor.dialog.Tell("Saved.");
        else
            Editor.popups.Get<LinkPopup>().Show();
        Wait(0.6);
        // This button lies over the picture. The click must only close what has opened and not
        // count as the chosen place, so the text keeps its position.
        Click(isQuestion ? Editor.dialog.buttons[0] : Editor.popups.Get<LinkPopup>().GetComponentsInChildren<Button>()[^1]);
        Wait(0.5);
        Assert.Equal((place, false, false), (text.textPosition, Editor.dialog.gameObject.activeSelf, Editor.popups.hasOpen));
    }

    /// <summary>
    /// Left and right edge in screen pixels, so that parts with different parents can be compared.
    /// The height given is of no account, as only X is read.
    /// </summary>
    private static (float left, float right) SpanOf(RectTransform part) =>
        (part.LocalToScreen(new Vector2(part.rect.xMin, 0)).X, part.LocalToScreen(new Vector2(part.rect.xMax, 0)).X);

    [Fact]
    public void Why_a_level_could_not_be_played_outside_is_said_in_the_editor()
    {
        Open("", Tab.Actions);
        Editor.files.RunAsStandaloneCustomLevel();
        Wait(3);
        // What a level over its budget leaves behind.
        scnBase.errorLoadingLevel = true;
        scnBase.levelError = "Too large";
        // The level was started from the editor, so this way out must lead back there, where the
        // dialog gives the reason and the error is cleared so that it isn't reported again.
        scnBase.GoToLevelSelect();
        Wait(1);
        Assert.True(Editor.dialog.gameObject.activeSelf);
        Assert.Contains("Too large", Editor.dialog.message.text);
        Assert.False(scnBase.errorLoadingLevel);
    }
}
