using ZVLevelEditor;

namespace Zomvara;

/// <summary>Shows the decorations of one room. Each is a line of the timeline.</summary>
public sealed class TabSection_Sprites : TabSection
{
    private const int NamesX = 20;

    private readonly List<Text> names = [];

    public override Tab tab => Tab.Sprites;

    protected override EditorChange shownChanges => EditorChange.Sprites | EditorChange.Place;

    public override void UpdateUI()
    {
        ShowPageButton();
        var sprites = model.sprites.currentPageSpritesData;
        while (names.Count < sprites.Count)
            names.Add(LineLabel(tabPanel, names.Count, NamesX));
        for (var i = 0; i < names.Count; i++)
        {
            names[i].transform.parent!.gameObject.SetActive(i < sprites.Count);
            if (i < sprites.Count)
                names[i].text = sprites[i].filename ?? "";
        }
    }

    protected override void BuildPanel()
    {
        Heading(tabPanel, "editor.room");
        MakePageButtons();
    }
}
