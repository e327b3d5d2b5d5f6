using ZVLevelEditor;

namespace Zomvara;

/// <summary>Copies events and pastes them, also into another level.</summary>
public sealed class EditorClipboard(EditorModel editor)
{
    private readonly EditorDocument document = editor.document;
    private readonly EventSelection selection = editor.selection;

    public readonly List<LevelEvent_Base> clipboard = [];

    /// <summary>The conditions of the level from which the events are, if that is no longer open.</summary>
    private Conditional[]? brought;

    /// <summary>The selected events were copied or duplicated. They are deleted after that if they were cut.</summary>
    public event Action? copied;

    /// <summary>Events were pasted after the selection, which began here.</summary>
    public event Action<BarAndBeat>? pastedAfter;

    public void Copy(bool isCut = false, bool sound = true)
    {
        if (selection.selectedControls.Count == 0)
        {
            if (sound)
                editor.Play("sndEditorErrorSmall");
            return;
        }
        if (sound)
            editor.Play(isCut ? "sndEditorEventCut" : "sndEditorEventCopy");
        // A box or a drag may have led to another row than the one that was selected last.
        selection.selectedControls.ForEach(selection.UseRowOf);
        clipboard.Clear();
        brought = null;
        clipboard.AddRange(TypedOf(selection.selectedControls).Select(static block => block.levelEvent.Clone()));
        if (clipboard.Count > 0)
            copied?.Invoke();
    }

    public void Cut()
    {
        // The lines of a text are deleted with it, so they come along.
        if (selection.selectedControls.Count > 0)
            selection.SelectEventControls(editor.events.WithLines(selection.selectedControls));
        Copy(isCut: true);
        if (selection.selectedControls.Count > 0)
            selection.DeleteAllSelectedEventControls(sound: false);
    }

    /// <summary>Pastes the events at the middle of the visible timeline.</summary>
    /// <param name="onNextBar">Pastes them after the selection instead, at a distance as long as they are.</param>
    public void Paste(bool onNextBar = false)
    {
        if (clipboard.Count == 0)
        {
            editor.Play("sndEditorErrorSmall");
            return;
        }
        editor.Play(clipboard.Count > 1 ? "sndEditorEventCreateMultiple" : "sndEditorEventCreate");
        var firstBar = clipboard.Min(static levelEvent => levelEvent.bar);
        var lastBar = clipboard.Max(static levelEvent => levelEvent.bar);
        var anchor = selection.selectedControls.MinBy(static block => block.levelEvent.sortOrder)?.levelEvent;
        var targetBar = onNextBar && anchor is not null ? lastBar - firstBar + anchor.bar + 1 : editor.grid.middle.bar;

        using var step = new SaveStateScope(editor.history);
        AimAtSelectedRow();
        var copies = clipboard.Where(Fits).Select(static levelEvent => levelEvent.Clone()).ToArray();
        if (brought is not null)
            BringConditions(copies, brought);
        foreach (var copy in copies)
        {
            copy.bar += targetBar - firstBar;
            AimAtExisting(copy);
            editor.filter.Reveal(copy);
        }
        selection.SelectEventControls(AddAll(copies));
        if (onNextBar && anchor is not null)
            pastedAfter?.Invoke(anchor.barAndBeat);
    }

    /// <summary>Makes copies at the same places and selects them. Returns the copy of one block, which the pointer then drags.</summary>
    public LevelEventControl_Base? Clone(LevelEventControl_Base? dragged = null, bool skipSaveState = false)
    {
        var originals = TypedOf(selection.selectedControls).ToArray();
        if (originals.Length == 0)
            return null;
        using var step = new SaveStateScope(editor.history, skipSaving: skipSaveState);
        editor.Play(originals.Length > 1 ? "sndEditorEventCreateMultiple" : "sndEditorEventCreate");
        // The copies lie exactly on the events, so nothing else would show that they are there.
        if (dragged is null)
            copied?.Invoke();
        var copies = originals.Select(static block => block.levelEvent.Clone()).ToArray();
        var blocks = AddAll(copies);
        selection.SelectEventControls(blocks);
        var draggedCopy = copies.ElementAtOrDefault(Array.IndexOf(originals, dragged));
        return blocks.Find(block => block.levelEvent == draggedCopy);
    }

    /// <summary>Must be called before another level opens. There, the numbers of the events' conditions mean others.</summary>
    internal void LeaveLevel() => brought ??= [.. document.conditionals.DistinctBy(static condition => condition.id)];

    /// <summary>Whether an event that can still be pasted has this condition of the level.</summary>
    internal bool RefersTo(int conditionalId) =>
        brought is null
        && clipboard.Exists(levelEvent => levelEvent.HasAnyConditionals && levelEvent.HasConditional(conditionalId) is not null);

    private void BringConditions(LevelEvent_Base[] copies, Conditional[] conditions)
    {
        foreach (var copy in copies)
        {
            if (!copy.HasAnyConditionals)
                continue;
            var before = copy.conditionals.ToArray();
            copy.conditionals.Clear();
            foreach (var condition in conditions)
                if (before.Contains(condition.id))
                    copy.conditionals.Add(editor.conditions.Take(condition));
                else if (before.Contains(~condition.id))
                    copy.conditionals.Add(~editor.conditions.Take(condition));
        }
    }

    /// <summary>Adds the events. Floating texts get new ids, and the events that advance them follow.</summary>
    private List<LevelEventControl_Base> AddAll(LevelEvent_Base[] copies)
    {
        var blocks = new List<LevelEventControl_Base>();
        var newIds = new Dictionary<int, int>();
        foreach (var text in copies.OfType<LevelEvent_FloatingText>())
        {
            var id = editor.events.NewTextId();
            newIds.TryAdd(text.id, id);
            text.id = id;
            blocks.Add(editor.events.CreateEventControl(text, text.defaultTab));
        }
        foreach (var copy in copies)
        {
            if (copy is LevelEvent_FloatingText)
                continue;
            if (copy is LevelEvent_AdvanceText next)
                next.id = newIds.GetValueOrDefault(next.id, next.id);
            blocks.Add(editor.events.CreateEventControl(copy, copy.defaultTab));
        }
        return blocks;
    }

    /// <summary>Events of other rows go to the selected row, unless one of them is from there. The same goes for decorations.</summary>
    private void AimAtSelectedRow()
    {
        var row = editor.rows.lastUsedRow;
        if (row != EditorPlace.NoRow && !clipboard.Exists(levelEvent => levelEvent.row == row))
            foreach (var levelEvent in clipboard)
                if (levelEvent.isClassicRowEvent || levelEvent.isOneshotRowEvent)
                    levelEvent.row = row;
        var sprite = editor.sprites.lastUsedSprite;
        if (document.spritesData.Exists(other => other.spriteId == sprite) && !clipboard.Exists(levelEvent => levelEvent.target == sprite))
            foreach (var levelEvent in clipboard)
                if (levelEvent.defaultTab == Tab.Sprites)
                    levelEvent.target = sprite;
    }

    /// <summary>The event's row or decoration can be gone, or in another level. Then it is for one that the author sees.</summary>
    private void AimAtExisting(LevelEvent_Base copy)
    {
        if (copy.info.usesRow)
            copy.row = Math.Min(copy.row, Math.Max(0, document.rowsData.Count - 1));
        else if (copy.defaultTab == Tab.Sprites && !document.spritesData.Exists(sprite => sprite.spriteId == copy.target))
            copy.target = (editor.sprites.currentPageSpritesData.FirstOrDefault() ?? document.spritesData[0]).spriteId;
    }

    /// <summary>False for beats whose row doesn't exist or is of the other kind, and for events of decorations if there are none.</summary>
    private bool Fits(LevelEvent_Base levelEvent) =>
        levelEvent.isClassicRowEvent || levelEvent.isOneshotRowEvent
            ? document.rowsData.ElementAtOrDefault(levelEvent.row) is { } row && RowEdits.Suits(levelEvent.info, row.rowType)
            : levelEvent.defaultTab != Tab.Sprites || document.spritesData.Count > 0;

    private static IEnumerable<LevelEventControl_Base> TypedOf(List<LevelEventControl_Base> blocks) =>
        blocks.Where(static block => !block.isBase);
}
