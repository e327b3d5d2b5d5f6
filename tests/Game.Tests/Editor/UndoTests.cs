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
        var saved = model.document.Encode();
        var level = ZVLevelData.Read(text);
        // The editor orders rows by their rooms. A level that has them in another order is the same from the second time on.
        if (!level.rows.SequenceEqual(level.rows.OrderBy(static row => row.room)))
        {
            model.Open(ZVLevelData.Read(saved));
            level = ZVLevelData.Read(saved);
        }
        Assert.Equal(level.Encode(), model.document.Encode());
        Assert.False(model.document.hasUnsavedChanges);
    }

    [Fact]
    public void Undo_and_redo_return_to_exactly_the_same_text()
    {
        var random = new Random(7);
        var model = EditedLevel.Open([.. Enumerable.Range(0, 30).Select(_ => AnyEvent(random))]);
        foreach (var block in model.document.eventControls)
            block.UpdateUI();
        var states = new List<string> { StateOf(model) };
        var at = 0;
        for (var i = 0; i < 400; i++)
        {
            var choice = random.Next(4);
            if (choice == 0 && at > 0)
            {
                model.history.Undo();
                at--;
            }
            else if (choice == 1 && at < states.Count - 1)
            {
                model.history.Redo();
                at++;
            }
            else
            {
                using (new SaveStateScope(model.history))
                    Edit(model, random);
                states.RemoveRange(at + 1, states.Count - at - 1);
                // A step without a change isn't remembered.
                if (StateOf(model) is var state && state != states[at])
                    states.Add(state);
                if (states.Count > UndoHistory.MaxUndoSteps + 1)
                    states.RemoveAt(0);
                at = states.Count - 1;
            }
            Assert.Equal(states[at], StateOf(model));
        }

        // Two events can be exchanged without a change of the file, so the ids count too.
        static string StateOf(EditorModel model) => model.document.Encode() + model.document.TakeSnapshot();
    }

    [Fact]
    public void A_hundred_steps_can_be_undone()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1));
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
        Assert.Equal(12, model.BlockOf<LevelEvent_Flash>().bar);
        model.history.NavigationalRedo();
        model.history.NavigationalRedo();
        Assert.Equal(Tab.Rooms, model.place.tab);
    }

    private static void Move(EditorModel model, int bar)
    {
        using var step = new SaveStateScope(model.history);
        var block = model.BlockOf<LevelEvent_Flash>();
        block.bar = bar;
        block.UpdateUI();
    }

    private static LevelEvent_Base AnyEvent(Random random)
    {
        var types = LevelEventInfo.All.Values.Where(info => info.attribute.usesType).OrderBy(info => info.eventTypeEnum).ToArray();
        var levelEvent = types[random.Next(types.Length)].NewEvent();
        levelEvent.barAndBeat = new BarAndBeat(1 + random.Next(6), 1 + random.Next(24) / 3f);
        levelEvent.y = random.Next(4);
        if (levelEvent.info.usesRow)
            levelEvent.row = random.Next(3);
        if (levelEvent.defaultTab == Tab.Sprites)
            levelEvent.target = "cat";
        return levelEvent;
    }

    /// <summary>Does one of all things that an author can do.</summary>
    private static void Edit(EditorModel model, Random random)
    {
        var document = model.document;
        var block = document.eventControls.Count > 0 ? document.eventControls[random.Next(document.eventControls.Count)] : null;
        var row = document.rowsData.ElementAtOrDefault(random.Next(4));
        var sprite = document.spritesData.ElementAtOrDefault(random.Next(4));
        switch (random.Next(14))
        {
            case 0 or 1:
                var added = AnyEvent(random);
                model.events.CreateEventControl(added, added.defaultTab);
                break;
            case 2 when block is not null:
                model.events.DeleteEventControl(block, selectControlToTheLeft: true, sound: false);
                break;
            case 3 when block is not null:
                model.selection.AddEventControlToSelection(block, sound: false);
                break;
            case 4:
                model.clipboard.Copy();
                model.clipboard.Paste(random.Next(2) == 0);
                break;
            case 5:
                model.clipboard.Clone();
                break;
            case 6:
                model.selection.OffsetSelectedEventsByBar(random.Next(-1, 3));
                break;
            case 7 when document.rowsData.Count < GC.MaxRowCount:
                model.rows.AddNewRow(new LevelEvent_MakeRow { room = random.Next(4), player = (ZVPlayer)random.Next(3) });
                break;
            case 8 when document.rowsData.Count > 1:
                model.rows.lastUsedRow = random.Next(document.rowsData.Count);
                model.rows.DeleteRowClick();
                break;
            case 9 when row is not null:
                model.rows.lastUsedRow = document.rowsData.IndexOf(row);
                model.rows.MoveRowVertically(row, (VerticalDirection)random.Next(2));
                break;
            case 10 when sprite is not null:
                model.sprites.lastUsedSprite = sprite.spriteId;
                if (!model.sprites.MoveSpriteVertically(sprite, VerticalDirection.Down))
                    model.sprites.DeleteSpriteClick();
                break;
            case 11:
                model.sprites.AddNewSprite(new LevelEvent_MakeSprite { room = random.Next(4) });
                break;
            case 12:
                document.colorPalette[random.Next(21)] = $"{random.Next(1 << 24):x6}ff";
                document.levelSettings.song = $"Song {random.Next(5)}";
                break;
            case 13 when block is not null:
                Change(block, random);
                break;
        }
    }

    private static void Change(LevelEventControl_Base block, Random random)
    {
        foreach (
            var property in block.levelEvent.info.propertiesInfo.Select(info => info.propertyInfo).Where(property => property.CanWrite)
        )
            if (property.PropertyType == typeof(float))
                property.SetValue(block.levelEvent, random.Next(1, 40) / 4f);
            else if (property.PropertyType == typeof(bool))
                property.SetValue(block.levelEvent, random.Next(2) == 0);
        block.levelEvent.active = random.Next(2) == 0;
        block.UpdateUI();
    }
}
