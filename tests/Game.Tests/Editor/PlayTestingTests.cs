/*
 * Drives the level editor scene through its own calls and simulated keys and pads, and checks how
 * a level starts, pauses, stops and restarts beside the editor. A test starts the scene with
 * Start, or with Open when it needs events of its own, and usually waits for the preview before it
 * acts. Then it steps frames, waits for a condition or lets time pass before it asserts, since
 * loading and the start of play take several frames. PlacesInBar3 and Objects turn the scene into
 * values that can be compared between two runs.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Authors play their level beside the editor, from any bar and as often as they like.</summary>
public class PlayTestingTests : EditorPlay
{
    /// <summary>
    /// One scene goes through starts, pauses and stops without being reloaded, so the steps depend
    /// on each other: the counts taken at the beginning are compared at the very end.
    /// </summary>
    [Fact]
    public void Play_begins_at_a_bar_and_leaves_nothing_behind()
    {
        Start("scnEditor");
        WaitForPreview();
        // The level is put away first, so that the baseline below holds only what belongs to the
        // editor.
        Editor.RewindButtonClick();
        Game.Frames(3);
        Assert.Null(scnEditor.gameInstance);
        var objects = Objects();
        var manager = scrGameManager.instance;

        // The steps of 4 give two rounds, bar 1 and bar 5. The second begins while the first is
        // still playing.
        for (var bar = 1; bar <= 5; bar += 4)
        {
            Editor.ScrubToBar(bar, playAfterScrubbing: true);
            Game.Frames(2);
            WaitForPreview();
            // Gives up after 600 frames without failing by itself; the assertion on isPlaying
            // below reports a level that never began.
            for (var i = 0; i < 600 && !Editor.isPlaying; i++)
                Game.Frame();
            Game.Frames(30);
            Assert.True(Editor.isPlaying);
            // The first bar begins a little later than the play.
            Assert.InRange(ZVBase.conductor.barNumber, bar, bar + 1);
            Assert.NotNull(scnEditor.gameInstance!.currentLevel.data);
        }

        // A pause, and the rest of the level.
        Press(Key.P);
        Assert.False(Editor.isPlaying);
        Press(Key.P);
        Assert.True(Editor.isPlaying);

        // Play can follow at once, while the level is still being loaded.
        Press(Key.Home);
        // No frames are stepped by hand and no preview is awaited between Home and P, so the wish
        // to play must survive the loading that Home set off.
        Press(Key.P);
        WaitForPreview();
        Game.Frames(30);
        Assert.True(Editor.isPlaying);

        // The first time, the level goes back to its start; the second time, it goes away until somebody presses.
        GoBackAndAway();
        // The level is gone here, so this press has to bring it back and begin it. That takes an
        // unknown number of frames, hence Until.
        Press(Key.Space);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        GoBackAndAway();
        // The manager must be the same object and the number of transforms must be the old one, so
        // neither a second manager nor leftovers of the plays may remain.
        Assert.Same(manager, scrGameManager.instance);
        Assert.Equal(objects, Objects());
        Assert.DoesNotContain(Game.Lines, line => line.StartsWith("Exception", StringComparison.Ordinal));

        // Expects a level that is playing. The first Home leaves a stopped preview, the second
        // leaves no game instance after three frames; the wait between them keeps the second press
        // from meeting a level that is still loading.
        void GoBackAndAway()
        {
            Press(Key.Home);
            WaitForPreview();
            Assert.False(Editor.isPlaying);
            Press(Key.Home);
            Game.Frames(3);
            Assert.Null(scnEditor.gameInstance);
        }
    }

    [Fact]
    public void Autoplay_and_two_players_can_be_chosen_in_a_level_that_begins_while_Zuda_sleeps()
    {
        Start("scnEditor");
        WaitForPreview();
        var bar = GameObject.FindComponents<TransportBar>().Single();
        // The autoplay button does not vanish with the preview at once, so its state is awaited,
        // while the button for two players is expected to be there already.
        Assert.True(Game.Until(() => !bar.autoplay.gameObject.activeSelf));
        Assert.True(bar.twoPlayer.gameObject.activeSelf);
        Press(Key.P);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Wait(2);
        Assert.Equal((true, true), (bar.autoplay.gameObject.activeSelf, bar.twoPlayer.gameObject.activeSelf));
    }

    [Fact]
    public void A_press_plays_the_level_from_the_bar_that_was_chosen()
    {
        Start("scnEditor");
        WaitForPreview();
        // Scrubbing without playing only chooses the bar. The later press must begin there, which
        // startBar shows.
        Editor.ScrubToBar(3, playAfterScrubbing: false);
        Wait(1);
        Press(Key.Space);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Assert.Equal(3, Editor.startBar);
    }

    [Fact]
    public void Nobody_is_asked_to_begin_a_level_that_plays_from_a_bar_chosen_while_it_was_loaded()
    {
        Start("scnEditor");
        // Waits only until the game instance exists, not for the finished preview, so that the
        // scrub falls into the loading.
        Assert.True(Game.Until(static () => scnEditor.gameInstance.Exists()));
        Editor.ScrubToBar(3, playAfterScrubbing: true);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Wait(1);
        var sign = scnEditor.gameInstance!.statusText;
        // The sign counts as hidden at or below hiddenYPos. A failure quotes its text, which tells
        // which request was left on the screen.
        Assert.True(sign.rect.anchoredY <= sign.hiddenYPos, $"\"{sign.text}\" is shown");
    }

    [Fact]
    public void A_level_cannot_take_the_author_away_from_the_editor()
    {
        Start("scnEditor");
        WaitForPreview();
        // Calls the way out directly, as a level could, and leaves three frames in which a change
        // of scene would show.
        scnBase.GoToMainMenu();
        Game.Frames(3);
        Assert.Equal("scnEditor", SceneName);
    }

    /// <summary>
    /// The order of the two starts matters: the first leaves the mode for two switched on, and the
    /// second, without a file, must switch it off again.
    /// </summary>
    [Fact]
    public void A_level_for_two_begins_with_two_players_and_a_new_one_after_the_next_start_with_one()
    {
        var file = Path.Combine(FileFolder, "ward.2p.zvlevel");
        File.WriteAllText(file, LevelTexts.Read(67, "", "{ \"row\": 0, \"character\": \"Boy\" }").Encode());
        Start("scnEditor", file);
        WaitForPreview();
        Assert.True(GC.twoPlayerMode);

        Start("scnEditor");
        WaitForPreview();
        Assert.False(GC.twoPlayerMode);
    }

    [Fact]
    public void Whoever_has_only_a_pad_can_begin_the_level_and_leave_it()
    {
        Start("scnEditor");
        WaitForPreview();
        var pad = InputFeed.ConnectPad("Pad");
        // An open popup is needed so that the first press of East has something to close.
        Editor.popups.Get<LinkPopup>().Show();
        Wait(1);
        // The second press of a double one that closes a popup neither begins the level nor leaves the editor.
        Push(PadButton.East);
        // Push takes ten frames, so this press begins ten frames after the one before, as in a
        // quick double press.
        Push(PadButton.East);
        Assert.False(scnEditor.gameInstance!.startTheGameCalled || Editor.isLeaving);
        // Lets the time pass in which a further press would still count as part of the double one.
        Wait(1);
        Push(PadButton.South);
        Assert.True(Editor.isPlaying);
        // While the level plays, East must not leave the editor; only Start does so.
        Push(PadButton.East);
        Assert.False(Editor.isLeaving);
        Push(PadButton.Start);
        Assert.True(Editor.isLeaving);

        // Holds the button for two frames and then lets eight go by, so that two pushes in a row
        // are seen as separate presses.
        void Push(PadButton button)
        {
            InputFeed.PadDown(pad, button);
            Game.Frames(2);
            InputFeed.PadUp(pad, button);
            Game.Frames(8);
        }
    }

    /// <summary>
    /// Space is pressed three times, with a popup open, with a block selected and with neither.
    /// Only the last may reach the level, which proves that the first two were held back and not
    /// merely lost.
    /// </summary>
    [Fact]
    public void Keys_for_the_editor_are_no_presses_of_the_player()
    {
        Start("scnEditor");
        WaitForPreview();
        var publish = Editor.popups.Get<ZVPublishPopup>();
        publish.Show();
        Press(Key.Space);
        Assert.False(scnEditor.gameInstance!.startTheGameCalled);
        publish.Hide();

        // The click on the timeline leaves a base block selected, which is the state that the next
        // press needs.
        Click(Editor.timelineScript.scrollRect);
        Assert.True(Editor.selectedControl!.isBase);
        Press(Key.Space);
        Assert.False(scnEditor.gameInstance.startTheGameCalled);
        Editor.model.selection.DeselectAllEventControls(sound: false);
        Press(Key.Space);
        Assert.True(scnEditor.gameInstance.startTheGameCalled);
    }

    [Fact]
    public void A_level_is_muted_until_the_author_wants_to_hear_it_again()
    {
        Start("scnEditor");
        WaitForPreview();
        // The loudness is measured and not written down, so the test holds for whatever volume the
        // mixer begins with.
        var loudness = ZVUtils.GetMixerParameter(MixerParameters.MasterVolume);
        Editor.view.ToggleMute();
        Game.Frame();
        var silence = ZVUtils.GetMixerParameter(MixerParameters.MasterVolume);
        Assert.True(silence < loudness);
        // Losing the focus must not touch a muted level, and the focus is still away when the mute
        // is lifted, yet the old loudness must return exactly.
        Game.Focus(false);
        Game.Frame();
        Assert.Equal(silence, ZVUtils.GetMixerParameter(MixerParameters.MasterVolume));
        Editor.view.ToggleMute();
        Game.Frame();
        Assert.Equal(loudness, ZVUtils.GetMixerParameter(MixerParameters.MasterVolume));
    }

    [Fact]
    public void An_author_hears_a_new_volume_of_the_level_at_once()
    {
        Start("scnEditor");
        WaitForPreview();
        var loudness = ZVUtils.GetMixerParameter(MixerParameters.LevelMasterVolume);
        // The value is written straight into the document and nobody is told, so a single frame
        // must be enough for the mixer to follow.
        Model.document.levelSettings.levelVolume = 0.5f;
        Game.Frame();
        Assert.True(ZVUtils.GetMixerParameter(MixerParameters.LevelMasterVolume) < loudness);
    }

    [Fact]
    public void The_pointer_stays_away_from_a_picture_on_the_whole_screen()
    {
        Start("scnEditor");
        WaitForPreview();
        // The whole screen is chosen before the play begins, and the pointer is checked only once
        // the preview is there again. Leaving the whole screen must bring it back without a
        // further frame.
        Editor.FullscreenButtonClick();
        Editor.ScrubToBar(3, playAfterScrubbing: true);
        Game.Frames(2);
        WaitForPreview();
        Assert.False(Pointer.visible);
        Editor.FullscreenButtonClick();
        Assert.True(Pointer.visible);
    }

    /// <summary>The jump to the first bar that is played runs all events before it at once, and within the opening.</summary>
    [Fact]
    public void Rooms_rows_and_hands_are_where_they_would_be_if_the_level_had_begun_in_its_first_bar()
    {
        // Bar 3 shows the sum of these events. Both hands are shown and lowered, then the left one
        // is raised, so only the left arm is active; the row's line is visible because of the last
        // event, late in bar 2.
        string[] events =
        [
            "\"type\": \"ShowRooms\", \"bar\": 1, \"beat\": 1, \"rooms\": [0, 1], \"transitionTime\": 2",
            "\"type\": \"MoveRoom\", \"bar\": 1, \"beat\": 4, \"y\": 1, \"pivot\": [30, 80], \"duration\": 0",
            "\"type\": \"ShowHands\", \"bar\": 1, \"beat\": 2, \"rooms\": [0], \"hand\": \"Both\", \"action\": \"Show\"",
            "\"type\": \"ShowHands\", \"bar\": 1, \"beat\": 5, \"rooms\": [0], \"hand\": \"Both\", \"action\": \"Lower\"",
            "\"type\": \"ShowHands\", \"bar\": 2, \"beat\": 1, \"rooms\": [0], \"hand\": \"Left\", \"action\": \"Raise\"",
            "\"type\": \"HideRow\", \"bar\": 2, \"beat\": 6, \"row\": 0, \"show\": \"Visible\", \"transition\": \"Full\"",
        ];
        Open(events);
        Game.Frames(3);
        // The play from bar 1 is the reference. Its places are also compared with fixed values, as
        // two plays that are wrong in the same way would otherwise agree.
        var played = PlacesInBar3(from: 1);
        Assert.Equal((new Vector2(70.4f, -59.4f), true, false, true), played);
        Assert.Equal(played, PlacesInBar3(from: 3));
    }

    [Fact]
    public void The_preview_has_the_shape_of_the_desktop_on_which_windows_dance()
    {
        Open("\"type\": \"NewWindowDance\", \"bar\": 1, \"beat\": 1, \"tab\": \"Windows\"");
        WaitForPreview();
        Editor.view.currentWindowMovement = WindowMovement.Simulate;
        Editor.view.CycleWindowDanceRatio();
        Editor.ScrubToBar(1, playAfterScrubbing: true);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Game.Frames(2);
        var size = Editor.view.gameView.rectTransform.size;
        // The ratio 22 to 9 is about 2.444, and the tolerance lets 2.394 to 2.494 pass, enough for
        // sizes rounded to whole pixels.
        Assert.Equal(22f / 9, size.X / size.Y, 0.05f);
    }

    /// <summary>
    /// The question stands in bar 2. A play from there must still be asking after the wait, since
    /// nobody answers, while a play from bar 8 must not be held up by it.
    /// </summary>
    [Theory]
    [InlineData("Passive")]
    [InlineData("Active")]
    public void Behind_its_bar_a_question_was_answered_long_ago(string type)
    {
        // The text is escaped twice, once for C# and once for JSON: the level holds a backslash
        // and an n, which become a line break only when it is read.
        Open(
            "\"type\": \"ShowDialogue\", \"bar\": 2, \"beat\": 1, \"text\": "
                + $"\"[[ink:this]]~ setDialogueType(\\\"{type}\\\")\\nGently?\\n* [Yes.]\\n  Soft.\\n* [No.]\\n  Loud.\\n- -> END\""
        );
        WaitForPreview();
        Assert.True(IsAskedFrom(bar: 2));
        Assert.False(IsAskedFrom(bar: 8));

        bool IsAskedFrom(int bar)
        {
            Editor.ScrubToBar(bar, playAfterScrubbing: true);
            Game.Frames(2);
            WaitForPreview();
            Assert.True(Game.Until(() => Editor.isPlaying && ZVBase.conductor.barNumber == bar));
            Wait(5);
            // The pattern is false for a missing dialogue too, so a dialogue that never came and
            // one that has ended both count as not asked.
            return ZVInk.mainDialogue is { isPlaying: true };
        }
    }

    /// <summary>
    /// Takes the inside of each event without its braces, adds them, and joins the events with
    /// commas. The level also gets one row, which events with row 0 need. A second call in a test
    /// replaces the file.
    /// </summary>
    private void Open(params string[] events)
    {
        File.WriteAllText(
            LevelPath,
            LevelTexts.Read(67, string.Join(", ", events.Select(static text => $"{{ {text} }}")), "{ \"row\": 0 }").Encode()
        );
        Start("scnEditor", LevelPath);
    }

    /// <summary>
    /// Plays from the given bar and reads the places in bar 3. Waiting for isPlaying alone would
    /// read too early after a start in bar 1. The position is rounded to one decimal, so that tiny
    /// differences between the two ways do not count.
    /// </summary>
    private (Vector2 Image, bool LeftArm, bool RightArm, bool Line) PlacesInBar3(int from)
    {
        Editor.ScrubToBar(from, playAfterScrubbing: true);
        Game.Frames(2);
        WaitForPreview();
        Assert.True(Game.Until(static () => Editor.isPlaying && ZVBase.conductor.barNumber == 3));
        Wait(4);
        var level = scnEditor.gameInstance!;
        var image = level.rooms[1].renderQuad!.transform.localPosition;
        var hands = level.GetHandControllerFromInt(0);
        return (
            new(MathF.Round(image.X, 1), MathF.Round(image.Y, 1)),
            hands.leftArm.gameObject.activeSelf,
            hands.rightArm.gameObject.activeSelf,
            level.rows[0].ent!.lineLeft.visible
        );
    }

    /// <summary>
    /// Inactive objects count as well, as something left behind may merely be switched off.
    /// </summary>
    private static int Objects() => GameObject.FindComponents<Transform>(includeInactive: true).Count;

    /// <summary>
    /// The hold is long so that Home comes while the key is still down. The release that the beat
    /// would bring by itself never happens, so stopping the level has to do it.
    /// </summary>
    [Fact]
    public void The_key_that_autoplay_holds_goes_up_when_the_author_stops_the_level()
    {
        Open("\"type\": \"AddClassicBeat\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"tick\": 1, \"hold\": 8");
        WaitForPreview();
        Editor.AutoplayButtonClick();
        Press(Key.P);
        Assert.True(Game.Until(static () => ZVInput.p1IsPressed));
        Press(Key.Home);
        WaitForPreview();
        Assert.False(ZVInput.p1IsPressed);
    }

    [Fact]
    public void An_author_reads_that_players_cannot_open_a_level_with_too_many_pictures()
    {
        const string film = "{ \"type\": \"SetForeground\", \"bar\": 1, \"beat\": 1, \"rooms\": [0], \"image\": [\"0.png\", \"1.png\"] }";
        using var level = new LevelFolder(LevelTexts.Write(67, film, Row)).AddPicture("0.png", 8192).AddPicture("1.png", 8192);
        Start("scnEditor", level.Level);
        WaitForPreview();
        Assert.True(Editor.dialog.gameObject.activeSelf);

        // The dialog is closed before the same file is opened again, so that the second assertion
        // cannot be met by the first warning.
        Editor.dialog.Hide(null);
        Wait(1);
        Editor.files.OpenFileWithPath(level.Level);
        Wait(1);
        WaitForPreview();
        Assert.True(Editor.dialog.gameObject.activeSelf);
    }

    [Fact]
    public void A_change_while_the_level_is_loaded_marks_the_play_as_old()
    {
        Open("\"type\": \"Flash\", \"bar\": 1, \"beat\": 3");
        WaitForPreview();
        Editor.ScrubToBar(1, playAfterScrubbing: true);
        // Deletes the only event that was written, right after the scrub and before any frame. The
        // play that then begins must know that the document has moved on.
        Model.events.DeleteEventControl(Model.document.eventControls[^1], selectControlToTheLeft: false, sound: false);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        Game.Frames(2);
        Assert.True(Editor.preview.playsOldLevel);
    }

    [Fact]
    public void A_level_that_is_stopped_prepares_no_further_bar()
    {
        Start("scnEditor");
        WaitForPreview();
        Press(Key.P);
        Assert.True(Game.Until(static () => Editor.isPlaying));
        // The conductor is kept from before the stop, so the assertion is about the clock of the
        // stopped level. No frame passes in between: the clock must stand still at once.
        var clock = ZVBase.conductor;
        Editor.RewindButtonClick();
        Assert.False(clock.enabled);
    }
}
