using ZVLevelEditor;

namespace Zomvara;

/// <summary>Each of the four lines is one of the rooms.</summary>
public sealed class TabSection_Rooms : TabSection
{
    public override Tab tab => Tab.Rooms;

    protected override void BuildPanel()
    {
        for (var i = 0; i < ZVEditorConstants.RoomCount; i++)
            LineLabel(tabPanel, i, 3).text = ZVString.Get("editor.roomIndex").Replace("[index]", $"{i + 1}");
    }
}
