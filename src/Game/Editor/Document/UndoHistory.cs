using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The states of the level before each change. Authors can also go through them without changing the level, to return to where they were.
/// </summary>
public sealed class UndoHistory(EditorModel editor)
{
    public const int MaxUndoSteps = 100;

    /// <summary>The last one is the state before the latest change.</summary>
    public readonly List<EditorState> undoStates = [];

    /// <summary>The last one is the state that was undone last.</summary>
    public readonly List<EditorState> redoStates = [];

    public bool undoEnabled = true;

    /// <summary>The state to which the next undo returns.</summary>
    public EditorState? latestStep => undoStates.LastOrDefault();

    /// <summary>The place among all states, from the newest, that the author has gone back to without undoing anything.</summary>
    private int navigationalStateIndex;

    /// <summary>The number of open scopes. No state is remembered meanwhile.</summary>
    public int changingState { get; internal set; }

    /// <summary>The author returned to this state. The timeline scrolls to where it was then.</summary>
    public event Action<EditorState>? returned;

    private bool isBlocked => changingState > 0 || !undoEnabled;

    public void Undo()
    {
        // A place that waits for its event is no step yet, but the last thing that the author did.
        if (editor.selection.selectedControl is { isBase: true })
        {
            editor.selection.DeselectAllEventControls(sound: true);
            return;
        }
        if (undoStates.Count == 0 || isBlocked)
            return;
        using var scope = new SaveStateScope(this, clearRedo: false);
        // The last state is the present one. Without an earlier one, there is nothing to undo.
        if (undoStates.Count < 2)
            return;
        redoStates.Add(TakeLast(undoStates));
        navigationalStateIndex = redoStates.Count;
        Return(TakeLast(undoStates), withLevel: true);
    }

    /// <summary>The level isn't as it was before the latest step. It can be, when that step was taken back by hand.</summary>
    public bool hasLatestChange => undoStates.Count > 0 && Capture() is { } now && !undoStates[^1].data.IsSameAs(now.data);

    public void Redo()
    {
        if (redoStates.Count == 0 || isBlocked)
            return;
        using var scope = new SaveStateScope(this, clearRedo: false);
        navigationalStateIndex = redoStates.Count;
        Return(TakeLast(redoStates), withLevel: true);
    }

    public void NavigationalUndo() => Navigate(1);

    public void NavigationalRedo() => Navigate(-1);

    /// <summary>Remembers the present state, before it changes. Usually, <see cref="SaveStateScope"/> does this.</summary>
    public void SaveState(bool clearRedo, bool skipTimelinePos = false) => Remember(Capture(skipTimelinePos), clearRedo);

    /// <summary>The present state, for a change that may turn out to be none. Null while no states are remembered.</summary>
    public EditorState? Capture(bool skipTimelinePos = false)
    {
        // The level changes without a step. An undo to an earlier one would take back everything since.
        if (!undoEnabled)
            Clear();
        if (isBlocked)
            return null;
        // Events are mostly edited while they are selected. So a forgotten call of UpdateUI costs nothing here.
        foreach (var block in editor.selection.selectedControls)
            LevelSnapshots.Changed(block.levelEvent);
        var place = editor.place;
        return new EditorState
        {
            data = editor.document.TakeSnapshot(),
            selectedIds = [.. editor.selection.selectedControls.Select(static block => block.levelEvent.uid)],
            tab = place.tab,
            rowsTabIndex = place.PageOf(Tab.Rows),
            rowSelected = place.selectedRowIndex,
            spritesTabIndex = place.PageOf(Tab.Sprites),
            spriteSelected = place.selectedSprite,
            timelinePosX = skipTimelinePos ? float.NaN : editor.grid.scrollX,
            timelinePosY = skipTimelinePos ? float.NaN : editor.grid.scrollY,
        };
    }

    /// <summary>Makes an undo step that leads back to the state. If the last one is the same, only its selection changes.</summary>
    public void Remember(EditorState? state, bool clearRedo = true)
    {
        if (state is null)
            return;
        if (undoStates.Count > 0 && undoStates[^1] is var last && last.IsAt(editor.place) && last.data.IsSameAs(state.data))
        {
            last.selectedIds = state.selectedIds;
            return;
        }
        undoStates.Add(state);
        if (clearRedo)
        {
            redoStates.Clear();
            navigationalStateIndex = 0;
            // The state that an undo adds first doesn't count.
            if (undoStates.Count > MaxUndoSteps)
                undoStates.RemoveAt(0);
        }
        editor.document.Tell(EditorChange.Step);
    }

    /// <summary>Makes a change that may turn out to be none. Returns true if it was one, and then it is an undo step.</summary>
    /// <param name="describe">Writes down what may change.</param>
    /// <param name="change">Makes the change.</param>
    /// <param name="step">The change belongs to this step, if that is still the latest one.</param>
    public bool Try(Func<string> describe, Action change, EditorState? step = null)
    {
        var state = Capture();
        var before = describe();
        using (new SaveStateScope(this, skipSaving: true))
            change();
        if (describe() == before)
            return false;
        if (step is null || step != latestStep)
            Remember(state);
        return true;
    }

    public void Clear()
    {
        undoStates.Clear();
        redoStates.Clear();
        navigationalStateIndex = 0;
    }

    private void Navigate(int by)
    {
        var index = navigationalStateIndex + by;
        if (isBlocked || index < 0 || index >= redoStates.Count + undoStates.Count)
            return;
        using var scope = new SaveStateScope(this, skipSaving: true);
        navigationalStateIndex = index;
        var isRedo = index < redoStates.Count;
        Return(isRedo ? redoStates[index] : undoStates[undoStates.Count + redoStates.Count - index - 1], withLevel: false);
    }

    private void Return(EditorState state, bool withLevel)
    {
        if (withLevel)
            editor.document.Restore(state.data);
        var place = editor.place;
        place.tab = state.tab;
        place.SetPage(Tab.Rows, state.rowsTabIndex);
        place.SetPage(Tab.Sprites, state.spritesTabIndex);
        place.selectedRowIndex = state.rowSelected < editor.document.rowsData.Count ? state.rowSelected : EditorPlace.NoRow;
        place.selectedSprite = state.spriteSelected;
        editor.selection.SelectLevelEventControlsWithIds(state.selectedIds);
        editor.document.Tell(withLevel ? EditorChange.Everything : EditorChange.Place | EditorChange.Selection);
        returned?.Invoke(state);
    }

    private static EditorState TakeLast(List<EditorState> states)
    {
        var last = states[^1];
        states.RemoveAt(states.Count - 1);
        return last;
    }
}
