using ZVLevelEditor;

namespace Zomvara;

/// <summary>Each of the four lines is one of the windows.</summary>
public sealed class TabSection_Windows : TabSection
{
    private readonly LinePicture[] previews = new LinePicture[ZVEditorConstants.WindowCount];

    public override Tab tab => Tab.Windows;

    public override void UpdateUI() => Array.ForEach(previews, static line => line.Place());

    protected override void BuildPanel()
    {
        for (var i = 0; i < previews.Length; i++)
            previews[i] = LinePicture.Make(lines, i, ZVString.Get("editor.windowIndex").Replace("[index]", $"{i + 1}"));
    }

    protected override void ShowPictures()
    {
        var views = (game?.windowChoreographer as VirtualWindowChoreographer)?.controller.views ?? [];
        for (var i = 0; i < previews.Length; i++)
            previews[i].Show(views.ElementAtOrDefault(i)?.rawImage.picture);
    }
}
