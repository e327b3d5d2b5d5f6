namespace Zomvara;

/// <summary>
/// Makes one undo step of all changes until it is disposed: it remembers the state before them, and scopes inside it remember nothing.
/// </summary>
public readonly struct SaveStateScope : IDisposable
{
    private readonly UndoHistory history;

    /// <param name="history">The history of the open level.</param>
    /// <param name="clearRedo">The change is a new one, so that what was undone before can't be done again.</param>
    /// <param name="skipSaving">Only keeps the scopes inside from taking steps.</param>
    /// <param name="skipTimelinePos">Undoing the change won't scroll the timeline.</param>
    public SaveStateScope(UndoHistory history, bool clearRedo = true, bool skipSaving = false, bool skipTimelinePos = false)
    {
        this.history = history;
        if (!skipSaving)
            history.SaveState(clearRedo, skipTimelinePos);
        history.changingState++;
    }

    public void Dispose() => history.changingState--;
}
