using ZVLevelEditor;

namespace Zomvara;

/// <summary>Shows the rows of one room. Each is a line of the timeline.</summary>
public sealed class TabSection_Rows : TabSection
{
    public readonly List<RowHeader> rowHeaders = [];

    public override Tab tab => Tab.Rows;

    protected override EditorChange shownChanges => EditorChange.Rows | EditorChange.Place;

    public override void UpdateUI()
    {
        ShowPageButton();
        var rows = model.rows.currentPageRowsData;
        // Levels of strangers can have more rows in a room than there is room for.
        while (rowHeaders.Count < Math.Max(rows.Count, ZVEditorConstants.MaxRowsPerPage))
            rowHeaders.Add(RowHeader.Make(lines, rowHeaders.Count));
        for (var i = 0; i < rowHeaders.Count; i++)
            rowHeaders[i].UpdateUI(rows.ElementAtOrDefault(i), i == rows.Count && i < ZVEditorConstants.MaxRowsPerPage);
    }

    /// <summary>Marks the row that can't take the event that is dragged over it. -1 marks none.</summary>
    internal void ShowRefusal(int line)
    {
        foreach (var header in rowHeaders)
            header.ShowRefusal(header.index == line);
    }

    protected override void SelectFirst()
    {
        if (model.rows.currentPageRowsData.Count > 0)
            rowHeaders[0].Select();
    }

    protected override void BuildPanel()
    {
        Heading(tabPanel, "editor.room");
        MakePageButtons();
        MakeLineTools((direction, _) => model.rows.MoveRowClick(direction), () => model.rows.DeleteRowClick());
    }
}
