using ZVLevelEditor;

namespace Zomvara;

/// <summary>Each of the four lines is one of the windows.</summary>
public sealed class TabSection_Windows : TabSection
{
    public override Tab tab => Tab.Windows;

    protected override void BuildPanel()
    {
        for (var i = 0; i < ZVEditorConstants.WindowCount; i++)
            LineLabel(tabPanel, i, 3).text = ZVString.Get("editor.windowIndex").Replace("[index]", $"{i + 1}");
    }
}
