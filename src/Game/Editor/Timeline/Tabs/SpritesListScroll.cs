namespace Zomvara;

/// <summary>The wheel over what stands beside the lines scrolls through the lines.</summary>
public sealed class SpritesListScroll : ZVEditorBase, IWheel
{
    public void OnWheel(PointerEvent e) => editor.timelineScript.ScrollLines(e.scroll.Y);
}
