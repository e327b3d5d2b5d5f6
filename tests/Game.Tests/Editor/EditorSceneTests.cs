/*
 * Runs whole sessions in the editor scene: editing and saving, popups, questions, the file dialog,
 * the first steps, the inspector and the timeline. Each test starts the scene, with a level file
 * written before or with none, lets some frames pass, sends input through InputFeed or calls the
 * editor directly, and then compares the editor's state. ReadWords serves the tests of the first
 * steps, and PressControl those with shortcuts. Waits matter here, because several tests check
 * that presses in quick succession count differently from slow ones.
 */
using System.Numerics;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>The editor as its users see it, with mouse and keys.</summary>
public class EditorSceneTests : EditorPlay
{
    private const string Scene = "scnEditor";

    [Fact]
    public void A_level_is_edited_with_the_mouse_and_saved()
    {
        var text = LevelTexts
            .Read(67, "{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1 }", "{ \"row\": 0, \"character\": \"Boy\" }")
            .Encode();
        File.WriteAllText(LevelPath, text);
        Start(Scene, LevelPath);
        Game.Frame();
        // Settings that no level may have are corrected.
        text = Editor.EncodeData();
        Editor.ShowTabSection(Tab.Actions, playSound: true);
        Game.Frames(2);

        // Drag the block by two beats, and edit its bar.
        var flash = Model.BlockOf<LevelEvent_Flash>();
        // Two cells to the right are two beats, so beat 1 becomes 3 and bar 2 stays. The scale
        // factor turns the cell size into the pixels that the mouse moves by.
        Drag(flash.element!.rectTransform, new Vector2(2 * TimelineGrid.DefaultCellSize * Editor.scaleFactor, 0));
        Assert.Equal((2, 3f), (flash.bar, flash.beat));
        Click(Editor.inspectorPanelManager.GetCurrent()!.position!.bar);
        // The click has to select the old number, since the typed 5 must replace the 2 and not
        // join it.
        InputFeed.Text("5");
        Press(Key.Return);
        Assert.Equal((5, 3f), (flash.bar, flash.beat));

        // The first click between the blocks deselects them, the second one marks a place for a new event.
        Click(Editor.timelineScript.scrollRect);
        Click(Editor.timelineScript.scrollRect);
        Assert.True(Editor.selectedControl!.isBase);
        Click(Editor.inspectorPanelManager.GetComponentInChildren<SelectLevelEventPanel>()!.transform.Find("SetTheme")!);
        Assert.IsType<LevelEvent_SetTheme>(Editor.selectedControl!.levelEvent);

        PressControl(Key.S);
        Assert.Equal(Editor.EncodeData(), File.ReadAllText(LevelPath));
        // Six undos must cover the drag, the new bar and the SetTheme event. The result is
        // compared with the text encoded after loading, not with the file as first written,
        // because loading may correct settings.
        for (var i = 0; i < 6; i++)
            PressControl(Key.Z);
        PressControl(Key.S);
        Assert.Equal(text, File.ReadAllText(LevelPath));
        Assert.DoesNotContain(Game.Lines, line => line.StartsWith("Exception", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pad_leaves_the_editor_only_if_nobody_works_there(bool works)
    {
        Start(Scene);
        Game.Frames(90);
        // One key press is enough to count as work, and from then on the East button must not
        // leave the editor.
        if (works)
            Press(Key.Space);
        var pad = InputFeed.ConnectPad("Pad");
        Game.Frame();
        InputFeed.PadDown(pad, PadButton.East);
        Game.Frames(2);
        Assert.Equal(!works, Editor.isLeaving);
    }

    [Theory]
    [InlineData(PadButton.South, null, true)]
    [InlineData(PadButton.East, null, false)]
    [InlineData(null, Key.Return, true)]
    [InlineData(null, Key.Escape, false)]
    public void The_first_question_can_be_answered_without_a_mouse(PadButton? button, Key? key, bool agrees)
    {
        Start(Scene);
        Game.Frames(90);
        // Cleared first, so that an acceptance at the end can only come from the answer. A refusal
        // leaves it false and leaves the editor.
        Persistence.SetAcceptedAgreement(false);
        Editor.popups.Get<AgreementPopup>().Show();
        var pad = InputFeed.ConnectPad("Pad");
        Wait(0.4);
        // Each row gives either a button or a key, so the key has a value whenever the button is
        // null.
        if (button is { } pressed)
            InputFeed.PadDown(pad, pressed);
        else
            InputFeed.KeyDown(key!.Value);
        Game.Frames(2);
        Assert.Equal((agrees, !agrees), (Persistence.GetAcceptedAgreement(), Editor.isLeaving));
    }

    [Fact]
    public void A_double_press_on_Escape_closes_the_dialog_for_files_and_nothing_below_it()
    {
        Start(Scene);
        Game.Frames(90);
        Editor.LevelSettingsClick();
        var popup = Editor.popups.Get<LinkPopup>();
        popup.Show();
        // Takes the focus away from the popup's text before the file dialog opens over it.
        EventSystem.selected = null;
        FileDialog.OpenFile("Level");
        Wait(0.2);
        Press(Key.Escape, 0.1);
        // Comes so soon after the first press that it must not reach the popup, although the
        // dialog is already closed. After the longer wait below, the same key does close the
        // popup, and the panel with the level settings still stays.
        Press(Key.Escape, 0.1);
        Assert.Equal((false, true), (FileDialog.isOpen, popup.isOpen));
        Wait(0.4);
        Press(Key.Escape, 0.1);
        Assert.False(popup.isOpen);
        Assert.True(Editor.inspectorPanelManager.GetComponentInChildren<InspectorPanel_LevelSettings>() is not null);
    }

    [Fact]
    public void The_question_before_the_end_is_asked_in_front_of_a_file_dialog()
    {
        Start(Scene);
        Game.Frames(90);
        // Gives the level an unsaved change, so that quitting has something to ask about.
        Model.events.CreateInCell(2, 0);
        Model.events.SetLevelEventControlType(LevelEventType.PlaySound, copyRow: false);
        Editor.files.SaveFileAs();
        Assert.True(Game.Until(static () => FileDialog.isOpen, 3));
        // Doesn't end the program here: the file dialog must close and the editor's question must
        // show in its place.
        App.Quit();
        Game.Frames(3);
        Assert.Equal((false, true), (FileDialog.isOpen, Editor.dialog.gameObject.activeSelf));
    }

    [Fact]
    public void The_click_that_the_first_steps_ask_for_folds_nothing_away()
    {
        Start(Scene);
        Game.Frames(90);
        Editor.BeginTutorial();
        var mask = ReadWords();
        // A click right after the place lights up would be taken for the end of a double click and
        // ignored.
        Wait(0.6);
        // A tab button can also fold the panels away. This click must only put out the light and
        // leave the panels open.
        Click(Editor.tabSections[ZVEditorBase.SongTabIndex].button);
        Assert.Equal((false, false), (mask.isLit, Editor.tabPanelsHidden));
    }

    /// <summary>Goes on with the words of the first steps until they light up a place.</summary>
    private TutorialMask ReadWords()
    {
        // The mask may still be inactive, so inactive ones are searched too. Single throws unless
        // there is exactly one.
        var mask = Editor.canvas.GetComponentsInChildren<TutorialMask>(includeInactive: true).Single();
        // The limit of 200 presses ends the loop if no place ever lights up, and the assertion
        // below then fails.
        for (var i = 0; i < 200 && !mask.isLit; i++)
            Press(Key.Return, 0.1);
        Assert.True(mask.isLit);
        return mask;
    }

    [Theory]
    [InlineData(0.6, 0)]
    // Whoever moves the pointer there needn't wait.
    [InlineData(0, 20)]
    public void A_double_click_that_ends_the_words_of_the_first_steps_is_no_click_on_the_lit_place(double seconds, float pixels)
    {
        Start(Scene);
        Game.Frames(90);
        Editor.BeginTutorial();
        // Skips ahead to the part whose lit place is in the timeline, where the clicks below land.
        Editor.tutorial.TutorialAdvance();
        var lines = Editor.timelineScript.scrollRect;
        var place = lines.viewport.LocalToScreen(lines.viewport.rect.center);
        // The pointer is there before the words end, so the place lights up beneath it, as for
        // someone who clicks through the words without moving.
        InputFeed.MouseMove(place);
        var mask = ReadWords();
        var events = Editor.model.document.eventControls.Count;
        // Plays the second half of a double click: the light must stay on and no event may appear.
        // The next click counts once 0.6 seconds have passed or the pointer has moved by 20
        // pixels; it adds one event and puts out the light.
        ClickHere();
        Assert.Equal((true, events), (mask.isLit, Editor.model.document.eventControls.Count));
        Wait(seconds);
        InputFeed.MouseMove(place + new Vector2(pixels, 0));
        Game.Frame();
        ClickHere();
        Assert.Equal((false, events + 1), (mask.isLit, Editor.model.document.eventControls.Count));

        // Presses and releases where the pointer already is, one frame each, because the place and
        // the timing of the clicks are what is tested.
        void ClickHere()
        {
            InputFeed.MouseDown(0);
            Game.Frame();
            InputFeed.MouseUp(0);
            Game.Frame();
        }
    }

    [Fact]
    public void After_the_first_steps_the_picture_shows_the_level_again()
    {
        Start(Scene);
        Game.Frames(90);
        Editor.BeginTutorial();
        // The last scene is enough.
        Editor.tutorial.TutorialAdvance();
        Editor.tutorial.TutorialAdvance();
        Wait(1);
        // The key that goes on with the words would also start a level.
        for (var i = 0; i < 100 && Editor.tutorial.isRunning; i++)
        {
            // While the words run, Space may only advance them. A game instance here would mean
            // that the key also reached the editor.
            Assert.Null(scnEditor.gameInstance);
            Press(Key.Space, 0.2);
        }
        // With the words gone, the key reaches the editor again: the game exists but hasn't
        // started, and the panel of the words is hidden.
        Press(Key.Space, 1);
        Assert.True(scnGame.instance is { started: false });
        Assert.False(Editor.inkEditor!.panel.panelUI.gameObject.activeSelf);
    }

    [Fact]
    public void A_pad_closes_a_popup_in_which_a_text_has_the_focus()
    {
        Start(Scene);
        Game.Frames(90);
        // Marks the editor as in use, so that the East button isn't taken as the wish to leave it.
        Press(Key.Space);
        var popup = Editor.popups.Get<LinkPopup>();
        popup.Show();
        var pad = InputFeed.ConnectPad("Pad");
        Wait(0.4);
        // Without the focus in a text the rest would prove nothing about typing.
        Assert.True(EventSystem.isTyping);
        InputFeed.PadDown(pad, PadButton.East);
        Game.Frames(2);
        Assert.False(popup.isOpen);
    }

    [Fact]
    public void Escape_answers_a_question_and_leaves_the_popup_below_it_open()
    {
        Start(Scene);
        Game.Frames(90);
        var popup = Editor.popups.Get<ZVPublishPopup>();
        popup.Show();
        // Puts a question in front of the popup. The first Escape must close only that, and the
        // second one the popup.
        popup.ForcePublish();
        Wait(1);
        Press(Key.Escape);
        Assert.False(Editor.dialog.gameObject.activeSelf);
        Assert.True(popup.isOpen);
        Press(Key.Escape);
        Assert.False(popup.isOpen);
    }

    [Theory]
    [InlineData("", "ward.zvlevel")]
    [InlineData("<color=red>Drip</color>", "Drip")]
    public void The_status_for_friends_names_the_song_or_the_file(string song, string shown)
    {
        // Inserts the song as the first setting by replacing text, so the level's text must
        // contain exactly this spelling of the settings key.
        File.WriteAllText(LevelPath, LevelTexts.Write(67).Replace("\"settings\": {", $"\"settings\": {{ \"song\": \"{song}\","));
        Start(Scene, LevelPath, "--set", "presence.applicationId=1");
        Game.Frames(3);
        // The level keeps the tags of the song's name. Only the status drops them, so the coloured
        // Drip is shown as plain Drip.
        Assert.Equal(song, ZVLevelData.current!.settings.song);
        Assert.Equal(shown, ZVRichPresence.instance!.cachedSong);
    }

    [Fact]
    public void The_inspector_deletes_the_selected_event_and_shows_the_one_before()
    {
        const string Events = "{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1 }, { \"type\": \"BassDrop\", \"bar\": 2, \"beat\": 3 }";
        File.WriteAllText(LevelPath, LevelTexts.Read(67, Events, "{ \"row\": 0, \"character\": \"Boy\" }").Encode());
        Start(Scene, LevelPath);
        Game.Frame();
        Editor.ShowTabSection(Tab.Actions, playSound: false);
        // The button is hidden as long as nothing is selected, and again after the last event is
        // gone.
        var delete = Editor.inspectorPanelManager.transform.Find("Title")!.Find("Delete")!;
        Assert.False(delete.gameObject.activeSelf);

        // Selects the later event, at beat 3. Deleting it must move the selection to the Flash at
        // beat 1 of the same bar.
        Model.selection.SelectEventControl(Model.BlockOf<LevelEvent_BassDrop>(), sound: false);
        Game.Frame();
        Click(delete);
        Assert.IsType<LevelEvent_Flash>(Editor.selectedControl!.levelEvent);
        // A double press deletes only one.
        Wait(1);
        Click(delete);
        Assert.Empty(Editor.eventControls);
        Assert.False(delete.gameObject.activeSelf);
    }

    [Fact]
    public void The_timeline_stays_where_it_is_when_its_last_bars_are_deleted()
    {
        const string Event = "{ \"type\": \"Flash\", \"bar\": 40, \"beat\": 1 }";
        File.WriteAllText(LevelPath, LevelTexts.Read(67, Event).Encode());
        Start(Scene, LevelPath);
        Game.Frames(2);
        var view = Editor.timelineScript;
        // Far more than the timeline's length, so the view ends up at its right end, near bar 40.
        view.ScrollTo(100_000, 0, seconds: 0);
        Game.Frames(2);
        var place = view.scrollRect.Offset;
        // Makes sure that the view has really scrolled. Near the start, the comparison after the
        // deletion would hold by itself.
        Assert.True(place.X > 2000);
        Model.events.Delete([Model.BlockOf<LevelEvent_Flash>()]);
        Game.Frames(2);
        Assert.Equal(place, view.scrollRect.Offset);
    }

    [Fact]
    public void The_pointer_tells_names_that_have_no_room()
    {
        // The prefix before the colon marks the character as custom and must not appear in the
        // tooltip.
        const string Long = "custom:A patient with a long name";
        const string Event = "{ \"type\": \"Flash\", \"bar\": 2, \"beat\": 1 }";
        File.WriteAllText(LevelPath, LevelTexts.Read(67, Event, $"{{ \"row\": 0, \"character\": \"{Long}\" }}").Encode());
        Start(Scene, LevelPath);
        Game.Frame();
        Editor.ShowTabSection(Tab.Rows, playSound: false);
        Game.Frames(2);
        var header = Editor.canvas.GetComponentInChildren<RowHeader>()!.background.rectTransform;
        var tooltip = Editor.canvas.transform.Find("EventTooltip")!;
        InputFeed.MouseMove(header.LocalToScreen(header.rect.center));
        Game.Frames(2);
        Assert.True(tooltip.gameObject.activeSelf);
        Assert.Equal("A patient with a long name", tooltip.GetComponentInChildren<Text>()!.text);
        InputFeed.MouseMove(Vector2.Zero);
        Game.Frames(2);
        Assert.False(tooltip.gameObject.activeSelf);

        // The opposite case: a label in the inspector that has enough room must keep its whole
        // text.
        Model.selection.SelectEventControl(Model.BlockOf<LevelEvent_Flash>(), sound: false);
        Editor.ToggleTagFields();
        Game.Frames(2);
        var words = (Text)Editor.inspectorPanelManager.GetCurrent()!.position!.evTagRunToggle.words!;
        Assert.Equal(("Also runs by itself", false), (words.text, words.isShortened));
    }

    [Fact]
    public void Looking_at_events_changes_nothing()
    {
        Start(Scene);
        Game.Frame();
        foreach (var info in LevelEventInfo.All.Values.Where(info => info.attribute.usesType))
        {
            var levelEvent = info.NewEvent();
            levelEvent.OnCreate();
            Model.events.CreateEventControl(levelEvent, levelEvent.defaultTab);
        }
        // Text and undo steps are taken after all events exist, so that a later difference can
        // only come from selecting them.
        var text = Editor.EncodeData();
        var steps = Model.history.undoStates.Count;
        // Walks over a copy, so the loop doesn't depend on the editor's own list staying
        // unchanged.
        foreach (var block in Editor.eventControls.ToArray())
        {
            Model.selection.SelectEventControl(block, sound: false);
            Game.Frame();
            var panel = Editor.inspectorPanelManager.GetCurrent()!;
            Assert.Same(block, panel.currentEventControl);
            // Also when a control reports a change that is none.
            panel.RegisterForChangeAction();
            // Compares with == to name the guilty event in the message, where Assert.Equal would
            // show a piece of two long texts.
            Assert.True(text == Editor.EncodeData(), $"The panel changes {block.levelEvent.name}");
        }
        Assert.Equal(steps, Model.history.undoStates.Count);
        Assert.DoesNotContain(Game.Lines, line => line.StartsWith("Exception", StringComparison.Ordinal));
    }

    /// <summary>
    /// Holds Control until the press is over and then releases it, so that the next key counts as a
    /// plain one.
    /// </summary>
    private void PressControl(Key key)
    {
        InputFeed.KeyDown(Key.LeftControl);
        Press(key, 0.1);
        InputFeed.KeyUp(Key.LeftControl);
        Game.Frame();
    }

    [Fact]
    public void The_first_steps_uncover_the_places_that_they_speak_of()
    {
        Start(Scene);
        Game.Frames(90);
        // Fullscreen and the expanded panel would both cover places that the first steps point at,
        // so beginning them must undo both.
        Editor.FullscreenButtonClick();
        Editor.inspectorPanelManager.ToggleHeight();
        Editor.BeginTutorial();
        Assert.Equal((false, false), (Editor.view.fullscreen, Editor.leftPanelIsExpanded));
    }
}
