using ZVLevelEditor;

namespace Zomvara;

/// <summary>Shows the rows of one room. Each is a line of the timeline.</summary>
public sealed class TabSection_Rows : TabSection
{
    private const int NamesX = 20;

    private readonly List<Text> names = [];

    public override Tab tab => Tab.Rows;

    protected override EditorChange shownChanges => EditorChange.Rows | EditorChange.Place;

    public override void UpdateUI()
    {
        ShowPageButton();
        var rows = model.rows.currentPageRowsData;
        for (var i = 0; i < names.Count; i++)
        {
            names[i].transform.parent!.gameObject.SetActive(i < rows.Count);
            if (i < rows.Count)
                names[i].text = ZVString.GetEnumValue(rows[i].character);
        }
    }

    protected override void BuildPanel()
    {
        Heading(tabPanel, "editor.room");
        MakePageButtons();
        for (var i = 0; i < ZVEditorConstants.MaxRowsPerPage; i++)
            names.Add(LineLabel(tabPanel, i, NamesX));
    }
}
