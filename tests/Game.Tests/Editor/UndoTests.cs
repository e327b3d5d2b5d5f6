/*
 * Checks the undo history on an EditorModel alone, without the running editor. Each test builds
 * its own model, so they share no state and need no order. Changes go through Move, which wraps
 * one new bar for the flash in a SaveStateScope and so makes one step, or through RandomEdits. The
 * tests then call the history and compare bars, event objects, colours or the whole encoded level
 * with what was there before.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class UndoTests
{
    [Theory]
    [MemberData(nameof(BuiltLevelTests.Levels), MemberType = typeof(BuiltLevelTests))]
    public void Every_level_of_the_game_is_saved_as_it_was(string path)
    {
        var text = File.ReadAllText(Path.Combine(BuiltContent.Folder, path));
        var model = new EditorModel();
        model.Open(ZVLevelData.Read(text));
        // The file is read a second time for comparison, so a change that opening makes to its own
        // data can't hide. Encoded forms are compared, because the text of a file may be laid out
        // differently.
        Assert.Equal(ZVLevelData.Read(text).Encode(), model.document.Encode());
        Assert.False(model.document.hasUnsavedChanges);
    }

    [Fact]
    public void Undo_and_redo_return_to_exactly_the_same_level()
    {
        // Run gives null if no difference was found, otherwise a text that becomes the message of
        // the failed test. The fixed seed lets a failure be repeated.
        var difference = new RandomEdits(seed: 7).Run(400);
        Assert.True(difference is null, difference);
    }

    [Fact]
    public void Colours_that_a_file_leaves_out_stay_the_same_after_an_undo()
    {
        const string Flash = "{ \"type\": \"Flash\", \"bar\": 1, \"beat\": 1 }";
        var model = new EditorModel();
        model.Open(LevelTexts.Read(67, Flash, more: "\"colorPalette\": [\"ff0000ff\"]"));
        var before = Colours();
        model.selection.SelectEventControl(model.BlockOf<LevelEvent_Flash>(), sound: false);
        Move(model, 5);
        model.history.Undo();
        Assert.Equal(before, Colours());
        Assert.False(model.document.hasUnsavedChanges);

        // Resolves the palette when it is called, so the second call sees what undo has left. The
        // file names one colour; the other places are filled in and must stay equal too.
        Color[] Colours() =>
            [.. Enumerable.Range(0, ZVLevelData.ColorPaletteSize).Select(i => new ColorOrPalette(i).ToColor(model.document.colorPalette))];
    }

    [Fact]
    public void A_hundred_steps_can_be_undone()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1));
        // Bars 2 to 151 make 150 steps. The history keeps the last hundred, so undo stops at 151 -
        // 100 = 51 and the remaining 50 calls change nothing.
        for (var bar = 2; bar <= 151; bar++)
            Move(model, bar);
        for (var i = 0; i < 150; i++)
            model.history.Undo();
        Assert.Equal(51, model.BlockOf<LevelEvent_Flash>().bar);
    }

    [Fact]
    public void Undo_keeps_the_blocks_of_events_that_it_does_not_change()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1), EditedLevel.At<LevelEvent_Stutter>(2, 1));
        var (flash, stutter) = (model.BlockOf<LevelEvent_Flash>(), model.BlockOf<LevelEvent_Stutter>());
        var untouched = stutter.levelEvent;
        model.selection.SelectEventControl(flash, sound: false);
        Move(model, 5);
        Assert.True(model.document.hasUnsavedChanges);
        model.history.Undo();

        // Same instead of Equal: the block, the selection and the event of the untouched stutter
        // must be the very same objects, so that whoever holds them still has the right ones.
        Assert.Same(flash, model.BlockOf<LevelEvent_Flash>());
        Assert.Equal(1, flash.bar);
        Assert.Same(untouched, stutter.levelEvent);
        Assert.Same(flash, model.selection.selectedControl);
        Assert.False(model.document.hasUnsavedChanges);
        // There is nothing else to undo, whatever was remembered without a change.
        using (new SaveStateScope(model.history)) { }
        model.history.Undo();
        Assert.Equal(1, flash.bar);
    }

    [Fact]
    public void Authors_can_return_to_where_they_were_without_changing_the_level()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1));
        model.ShowTab(Tab.Actions);
        Move(model, 9);
        model.ShowTab(Tab.Rooms);
        Move(model, 12);
        model.history.NavigationalUndo();
        model.history.NavigationalUndo();

        Assert.Equal(Tab.Actions, model.place.tab);
        // A plain Undo would have put the flash back to bar 9. The way back through places changes
        // the tab and leaves the level as it is.
        Assert.Equal(12, model.BlockOf<LevelEvent_Flash>().bar);
        model.history.NavigationalRedo();
        model.history.NavigationalRedo();
        Assert.Equal(Tab.Rooms, model.place.tab);
    }

    private static void Move(EditorModel model, int bar)
    {
        // Opened before the change and closed at the end of the method, after UpdateUI, so that
        // one call is one step.
        using var step = new SaveStateScope(model.history);
        var block = model.BlockOf<LevelEvent_Flash>();
        block.bar = bar;
        block.UpdateUI();
    }

    [Fact]
    public void Undo_that_was_off_for_a_while_takes_back_nothing_that_was_done_meanwhile()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1));
        Move(model, 2);
        model.history.undoEnabled = false;
        Move(model, 9);
        model.history.undoEnabled = true;
        model.history.Undo();
        // Bar 1 would mean that the older step from 1 to 2 was still taken back, which would wipe
        // out the move to 9 as well.
        Assert.Equal(9, model.BlockOf<LevelEvent_Flash>().bar);
    }
}
