using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The level that is open in the editor and all that the author can do with it, without any view. The scene makes one, and each test too.
/// </summary>
public sealed class EditorModel
{
    public readonly EditorDocument document = new();
    public readonly EditorPlace place = new();
    public readonly TimelineGrid grid;
    public readonly EventSelection selection;
    public readonly UndoHistory history;
    public readonly EventEdits events;
    public readonly RowEdits rows;
    public readonly SpriteEdits sprites;
    public readonly BookmarkEdits bookmarks;
    public readonly ActionFilter filter;
    public readonly EditorClipboard clipboard;
    public readonly ConditionalEdits conditions;
    public readonly OneshotEdits oneshots;
    public readonly FloatingTexts texts;

    /// <summary>Plays a sound of the editor, higher or lower by so many semitones.</summary>
    public Action<string, float>? player;

    public EditorModel()
    {
        grid = new TimelineGrid(this);
        selection = new EventSelection(this);
        history = new UndoHistory(this);
        events = new EventEdits(this);
        rows = new RowEdits(this);
        sprites = new SpriteEdits(this);
        bookmarks = new BookmarkEdits(this);
        filter = new ActionFilter(this);
        clipboard = new EditorClipboard(this);
        conditions = new ConditionalEdits(this);
        oneshots = new OneshotEdits(this);
        texts = new FloatingTexts(this);
    }

    /// <summary>Opens a level. The clipboard keeps its events, so they can be pasted into it.</summary>
    /// <param name="level">Its content.</param>
    /// <param name="isSaved">False if the level's file holds something else.</param>
    public void Open(ZVLevelData level, bool isSaved = true)
    {
        selection.Forget();
        clipboard.LeaveLevel();
        conditions.editingId = 0;
        document.Load(level);
        history.Clear();
        place.Reset();
        filter.Reset();
        document.MarkSaved(isSaved);
        document.Tell(EditorChange.Everything | EditorChange.Level);
    }

    /// <summary>Shows another tab, as an undo step of its own.</summary>
    public void ShowTab(Tab tab)
    {
        if (tab == place.tab)
            return;
        selection.DropPlace();
        using var step = new SaveStateScope(history);
        place.tab = tab;
        selection.DropHidden();
        document.Tell(EditorChange.Place);
    }

    /// <summary>Shows another page, that is, another room, of the Rows or the Sprites tab.</summary>
    public void ShowPage(Tab tab, int page)
    {
        selection.DropPlace();
        using var step = new SaveStateScope(history);
        place.tab = tab;
        place.SetPage(tab, page);
        document.Tell(EditorChange.Place);
    }

    internal void PlayMove(VerticalDirection direction)
    {
        const float Semitones = 5.8f;
        Play(direction == VerticalDirection.Up ? "sndButtonClickOn" : "sndButtonClick", Semitones);
    }

    internal void Play(string sound, float semitones = 0) => player?.Invoke(sound, semitones);
}
