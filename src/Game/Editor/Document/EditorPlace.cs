using ZVLevelEditor;

namespace Zomvara;

/// <summary>Where the author is in the level: on which tab and page, at which row or decoration.</summary>
public sealed class EditorPlace
{
    public const int NoRow = -10;

    private int rowsPage;
    private int spritesPage;

    public Tab tab = Tab.Song;

    /// <summary>The selected row, and the one that new events get.</summary>
    public int selectedRowIndex = NoRow;

    /// <summary>The id of the selected decoration.</summary>
    public string? selectedSprite;

    /// <summary>The heads of all panels show the events' tags instead of their bars.</summary>
    public bool showsTags;

    /// <summary>The room that the tab shows. Tabs without pages always show their first.</summary>
    public int PageOf(Tab of) =>
        of switch
        {
            Tab.Rows => rowsPage,
            Tab.Sprites => spritesPage,
            _ => 0,
        };

    public void SetPage(Tab of, int page)
    {
        if (of == Tab.Rows)
            rowsPage = page;
        else if (of == Tab.Sprites)
            spritesPage = page;
    }

    internal void Reset()
    {
        tab = Tab.Song;
        rowsPage = spritesPage = 0;
        selectedRowIndex = NoRow;
        selectedSprite = null;
        showsTags = false;
    }
}
