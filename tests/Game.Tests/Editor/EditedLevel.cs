using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>A small level that is open in the editor: three rows in two rooms, and no scene around it.</summary>
internal static class EditedLevel
{
    public static EditorModel Open(params LevelEvent_Base[] events)
    {
        var model = new EditorModel();
        var level = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        level.settings.songLabelHue = 0.5f;
        foreach (var (room, row) in new[] { (0, 0), (0, 1), (1, 2) })
            level.rows.Add(new LevelEvent_MakeRow { room = room, row = row });
        foreach (var id in new[] { "lamp", "cat", "door" })
            level.sprites.Add(new LevelEvent_MakeSprite { spriteId = id });
        level.levelEvents.AddRange(events);
        model.Open(level);
        return model;
    }

    public static T At<T>(int bar, float beat, int row = 0)
        where T : LevelEvent_Base, new() => new() { barAndBeat = new BarAndBeat(bar, beat), row = row };

    /// <summary>The block of the only event of this type.</summary>
    public static LevelEventControl_Base BlockOf<T>(this EditorModel model)
        where T : LevelEvent_Base => model.document.eventControls.Single(block => block.levelEvent is T);
}
