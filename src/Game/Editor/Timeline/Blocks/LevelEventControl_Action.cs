using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event of the Actions tab, or a comment on any tab.</summary>
public sealed class LevelEventControl_Action(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    public override BlockPlace Measure(TimelineGrid grid)
    {
        var cell = levelEvent is LevelEvent_AdvanceText ? grid.cellWidth / 2f : grid.cellWidth;
        return At(grid, tab == Tab.Sprites ? SpriteLine : levelEvent.y, Math.Min(cell, IconCell));
    }

    /// <summary>Selects a floating text with all events that advance it.</summary>
    public override void OnDoubleClick(EditorModel editor)
    {
        if (IdOf(levelEvent) is not { } id)
            return;
        editor.Play("sndEditorEventSelectMultiple");
        foreach (var other in document.eventControls_actions)
            if (!other.selected && IdOf(other.levelEvent) == id)
                editor.selection.AddEventControlToSelection(other, sound: false);
    }

    private static int? IdOf(LevelEvent_Base levelEvent) =>
        levelEvent switch
        {
            LevelEvent_FloatingText text => text.id,
            LevelEvent_AdvanceText next => next.id,
            _ => null,
        };
}
