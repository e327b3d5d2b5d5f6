using ZVLevelEditor;

namespace Zomvara;

/// <summary>Adds, deletes and moves the decorations of the level.</summary>
public sealed class SpriteEdits(EditorModel editor)
{
    private readonly EditorDocument document = editor.document;

    /// <summary>The decorations of the room that the Sprites tab shows.</summary>
    public List<LevelEvent_MakeSprite> currentPageSpritesData =>
        document.spritesData.FindAll(sprite => sprite.room == editor.place.PageOf(Tab.Sprites));

    /// <summary>The id of the selected decoration, which new events get.</summary>
    public string? lastUsedSprite
    {
        get => editor.place.selectedSprite;
        set
        {
            if (value == editor.place.selectedSprite)
                return;
            editor.place.selectedSprite = value;
            document.Tell(EditorChange.Place);
        }
    }

    /// <inheritdoc cref="RowEdits.LastRowOfRoom"/>
    public int LastSpriteOfRoom(int room) => RowEdits.LastOfRoom(document.spritesData, room);

    public void AddNewSprite(LevelEvent_MakeSprite data)
    {
        using var step = new SaveStateScope(editor.history);
        var last = LastSpriteOfRoom(data.room);
        document.spritesData.Insert(last == EditorPlace.NoRow ? document.spritesData.Count : last + 1, data);
        Finish();
    }

    /// <summary>Deletes the selected decoration with all its events.</summary>
    public void DeleteSpriteClick()
    {
        var id = lastUsedSprite;
        if (id is null || document.spritesData.Find(sprite => sprite.spriteId == id) is not { } sprite)
        {
            Log.Info("no sprite selected, ignoring");
            return;
        }
        using var step = new SaveStateScope(editor.history);
        editor.Play("sndEditorPanelDelete");
        editor.events.Delete(document.eventControls.FindAll(block => block.tab == Tab.Sprites && block.levelEvent.target == id));
        document.spritesData.Remove(sprite);
        editor.place.selectedSprite = null;
        Finish();
    }

    /// <summary>Exchanges the decoration with the next one of its room. False if it is already the first or last.</summary>
    public bool MoveSpriteVertically(LevelEvent_MakeSprite sprite, VerticalDirection direction)
    {
        if (lastUsedSprite is null)
        {
            Log.Info("no row was selected");
            return false;
        }
        if (RowEdits.NextOfRoom(document.spritesData, sprite, direction) is not { } other)
            return false;
        Log.Info($"SpriteToSwap: {other.filename}");
        using var step = new SaveStateScope(editor.history);
        SwapSpritePositions(sprite, other);
        return true;
    }

    /// <summary>Makes the decoration the last one of another room, and shows that room.</summary>
    public void MoveToRoom(LevelEvent_MakeSprite sprite, int room)
    {
        using var step = new SaveStateScope(editor.history);
        document.spritesData.Remove(sprite);
        sprite.room = room;
        var last = LastSpriteOfRoom(room);
        document.spritesData.Insert(last == EditorPlace.NoRow ? document.spritesData.Count : last + 1, sprite);
        editor.place.SetPage(Tab.Sprites, room);
        Finish();
    }

    /// <summary>Moves the selected decoration by one place, or to the end. Each place is an undo step.</summary>
    public void MoveSprite(VerticalDirection direction, bool goAllTheWay)
    {
        if (document.spritesData.Find(other => other.spriteId == lastUsedSprite) is not { } sprite)
            return;
        while (MoveSpriteVertically(sprite, direction) && goAllTheWay) { }
        editor.PlayMove(direction);
    }

    public void SwapSpritePositions(LevelEvent_MakeSprite a, LevelEvent_MakeSprite b)
    {
        var (p, q) = (document.spritesData.IndexOf(a), document.spritesData.IndexOf(b));
        (document.spritesData[p], document.spritesData[q]) = (b, a);
        Finish();
    }

    private void Finish()
    {
        document.FindSpriteRows();
        document.Regroup();
        document.Tell(EditorChange.Sprites | EditorChange.Blocks | EditorChange.Place);
    }
}
