/*
 * Shows a live picture of each game window on its line. BuildPanel makes the lines once, and
 * ShowPictures then refreshes their colours and pictures from the running game, matching line,
 * dancer and view by index.
 */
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
        var dancers = game?.windowChoreographer?.dancers ?? [];
        // Only a virtual choreographer has views. Without one the array is empty, and each line is
        // given null as its picture.
        var views = (game?.windowChoreographer as VirtualWindowChoreographer)?.controller.views ?? [];
        // While the pointer is over a line, colours tell which window is which.
        var isColored = Array.Exists(previews, static line => line.isPointedAt);
        for (var i = 0; i < previews.Length; i++)
        {
            previews[i].outline.color = isColored ? ZVEditorConstants.windowColors[i] : Theme.Ink;
            if (i < views.Length)
                views[i].borderImage.color = isColored ? ZVEditorConstants.windowColors[i] : Color.white;
            // With no dancers at all, each label keeps the normal colour. Otherwise a window whose
            // dancer is missing or not visible gets a faded one.
            var isVisible = dancers.Length == 0 || dancers.ElementAtOrDefault(i) is { visible: true };
            previews[i].label.color = isVisible ? Theme.Ink : Theme.Faded;
            previews[i].Show(i < views.Length ? views[i].rawImage.picture : null);
        }
    }
}
