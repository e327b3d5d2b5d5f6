using ZVLevelEditor;

namespace Zomvara;

/// <summary>A state of the level to which the author can return, and where the author was then.</summary>
public sealed class EditorState
{
    public required LevelSnapshot data;

    /// <summary>The ids of the selected events, in the order in which they were selected.</summary>
    public required int[] selectedIds;
    public Tab tab;
    public int rowsTabIndex;
    public int rowSelected;
    public int spritesTabIndex;
    public string? spriteSelected;

    /// <summary>How far the timeline was scrolled, or NaN if the undo doesn't scroll it back.</summary>
    public float timelinePosX;
    public float timelinePosY;

    internal bool IsAt(EditorPlace place) =>
        tab == place.tab && rowsTabIndex == place.PageOf(Tab.Rows) && spritesTabIndex == place.PageOf(Tab.Sprites);
}
