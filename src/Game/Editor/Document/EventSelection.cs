using ZVLevelEditor;

namespace Zomvara;

/// <summary>The selected events, on whatever tab they are, and what can be done with all of them at once.</summary>
public sealed class EventSelection(EditorModel editor)
{
    private readonly EditorDocument document = editor.document;

    /// <summary>In the order in which they were selected.</summary>
    public readonly List<LevelEventControl_Base> selectedControls = [];

    /// <summary>The selected block, if there is exactly one.</summary>
    public LevelEventControl_Base? selectedControl => selectedControls.Count == 1 ? selectedControls[0] : null;

    /// <summary>Selects this block alone.</summary>
    public void SelectEventControl(LevelEventControl_Base block, bool sound)
    {
        if (selectedControl == block)
            return;
        UseRowOf(block);
        DeselectAllEventControls(sound: false);
        AddEventControlToSelection(block, sound);
    }

    /// <summary>Selects this block too, or deselects it if it was selected.</summary>
    public void AddEventControlToSelection(LevelEventControl_Base block, bool sound)
    {
        if (block.selected)
        {
            DeselectEventControl(block);
            return;
        }
        Add(block);
        if (sound)
            editor.Play(selectedControls.Count > 1 ? "sndEditorEventSelectAdditional" : "sndEditorEventSelect");
        document.Tell(EditorChange.Selection);
    }

    /// <summary>Deselects the block. One whose type wasn't chosen yet is deleted.</summary>
    public void DeselectEventControl(LevelEventControl_Base block)
    {
        if (block.isBase)
            editor.events.Delete([block]);
        else
            Drop(block);
        document.Tell(EditorChange.Selection);
    }

    public void DeselectAllEventControls(bool sound)
    {
        if (sound)
            editor.Play("sndEditorEventDeselect");
        if (selectedControls.Count == 0)
            return;
        var withoutType = selectedControls.FindAll(static block => block.isBase);
        Forget();
        if (withoutType.Count > 0)
            editor.events.Delete(withoutType);
        document.Tell(EditorChange.Selection);
    }

    /// <summary>Selects exactly these blocks.</summary>
    public void SelectEventControls(IEnumerable<LevelEventControl_Base> blocks)
    {
        var wanted = blocks.ToArray();
        DeselectAllEventControls(sound: false);
        foreach (var block in wanted)
            if (!block.isDeleted && !block.selected)
                Add(block);
        document.Tell(EditorChange.Selection);
    }

    /// <summary>Selects the events with these ids. Those that are gone are skipped.</summary>
    public void SelectLevelEventControlsWithIds(IEnumerable<int> ids) =>
        SelectEventControls(ids.Select(document.Find).OfType<LevelEventControl_Base>());

    public LevelEventControl_Base? GetControlToTheLeft(LevelEventControl_Base block) => Neighbour(block, -1);

    public LevelEventControl_Base? GetControlToTheRight(LevelEventControl_Base block) => Neighbour(block, 1);

    public void SelectAllSubsequentEvents(bool onlyInTab) =>
        SelectFromFirst(onlyInTab, static (place, first) => place.CompareTo(first) >= 0);

    public void SelectAllPrecedingEvents(bool onlyInTab) =>
        SelectFromFirst(onlyInTab, static (place, first) => place.CompareTo(first) <= 0);

    public void DeleteAllSelectedEventControls(bool sound) => editor.events.DeleteEventControlsFromList(selectedControls, sound);

    /// <summary>Switches an event on or off. If it is selected, all that are selected change.</summary>
    public void SwitchEvents(LevelEventControl_Base clicked)
    {
        using var step = new SaveStateScope(editor.history);
        var active = 0;
        foreach (var block in clicked.selected ? selectedControls : [clicked])
        {
            editor.events.Change(block, static levelEvent => levelEvent.active = !levelEvent.active);
            active += block.levelEvent.active ? 1 : -1;
        }
        editor.Play(active > 0 ? "sndEditorEventEnable" : "sndEditorEventDisable");
    }

    /// <summary>Moves the selected events by whole bars.</summary>
    public void OffsetSelectedEventsByBar(int offset)
    {
        using var step = new SaveStateScope(editor.history);
        foreach (var block in selectedControls)
            editor.events.Change(block, levelEvent => levelEvent.bar += offset);
    }

    /// <summary>The selected events that <see cref="SetLastConditionalToSelectedEvents"/> would change.</summary>
    public IEnumerable<LevelEventControl_Base> withoutLastConditional =>
        editor.conditions.Find(editor.conditions.editingId) is { id: var id }
            ? selectedControls.Where(block =>
                block is LevelEventControl_Action or LevelEventControl_Room && block.levelEvent.HasConditional(id) is null
            )
            : [];

    /// <summary>Gives the condition that was edited last to all selected events of the Actions and Rooms tabs.</summary>
    public void SetLastConditionalToSelectedEvents()
    {
        using var step = new SaveStateScope(editor.history);
        foreach (var block in withoutLastConditional)
            editor.events.Change(block, levelEvent => levelEvent.conditionals.Add(editor.conditions.editingId));
    }

    /// <summary>Empties the selection without telling anybody.</summary>
    internal void Forget()
    {
        foreach (var block in selectedControls)
            block.ShowAsDeselected();
        selectedControls.Clear();
    }

    internal void Drop(LevelEventControl_Base block)
    {
        if (selectedControls.Remove(block))
            block.ShowAsDeselected();
    }

    /// <summary>New events and copies go to the row or decoration of this one. A place without a type changes nothing.</summary>
    internal void UseRowOf(LevelEventControl_Base block)
    {
        if (block.isBase)
            return;
        if (block.tab == Tab.Sprites)
            editor.sprites.lastUsedSprite = block.levelEvent.target;
        else
            editor.rows.lastUsedRow = block.levelEvent.row < 0 ? EditorPlace.NoRow : block.levelEvent.row;
    }

    /// <summary>The author leaves the page on which a place waits for its event. Elsewhere, it would lie on another line, or on none.</summary>
    internal void DropPlace()
    {
        if (selectedControl is { isBase: true } place)
            DeselectEventControl(place);
    }

    /// <summary>Deselects what the filter hides now.</summary>
    internal void DropHidden()
    {
        var hidden = selectedControls.FindAll(block => !editor.filter.EventIsVisible(block.levelEvent));
        if (hidden.Count == 0)
            return;
        hidden.ForEach(Drop);
        document.Tell(EditorChange.Selection);
    }

    /// <summary>Nothing can be done to an event that the filter hides, whoever selects it.</summary>
    private void Add(LevelEventControl_Base block)
    {
        if (!editor.filter.EventIsVisible(block.levelEvent))
            return;
        selectedControls.Add(block);
        block.ShowAsSelected();
    }

    private LevelEventControl_Base? Neighbour(LevelEventControl_Base block, int direction)
    {
        if (selectedControl is null || document.ContainerOf(block) is not { } container)
            return null;
        var line = container.OrderBy(static other => other.levelEvent.sortOrder).ThenBy(static other => other.levelEvent.y).ToList();
        for (var i = line.IndexOf(block) + direction; i >= 0 && i < line.Count; i += direction)
            if (editor.filter.EventIsVisible(line[i].levelEvent))
                return line[i];
        return null;
    }

    private void SelectFromFirst(bool onlyInTab, Func<(int, float), (int, float), bool> isWanted)
    {
        if (selectedControls.Count == 0)
            return;
        var first = selectedControls[0];
        var candidates = document.eventControls;
        if (onlyInTab)
            candidates = document.ContainerOf(first) ?? [first];
        SelectEventControls(candidates.FindAll(block => isWanted(PlaceOf(block), PlaceOf(first))));

        static (int, float) PlaceOf(LevelEventControl_Base block) => (block.levelEvent.bar, block.levelEvent.beat);
    }
}
