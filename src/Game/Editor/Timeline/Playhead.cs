using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows where the preview plays, or from which bar it will start: on the lines, on the numbers and on the scroll bar.</summary>
public sealed class Playhead
{
    private const int Width = 2;
    private const int HeadWidth = 10;

    private readonly Image line;
    private readonly Image stem;
    private readonly Image head;
    private readonly Image mark;
    private (float X, float Mark, float Height) shown = (float.NaN, 0, 0);

    internal Playhead(RectTransform lines, RectTransform numbers, RectTransform scrollBar)
    {
        line = Part(EditorLook.Block(lines, "Playhead", Theme.Yellow));
        stem = Part(EditorLook.Block(numbers, "PlayheadStem", Theme.Yellow));
        head = Part(Image.Make(numbers, "PlayheadHead", Theme.Frame("playhead")));
        mark = Part(EditorLook.Block(scrollBar, "PlayheadMark", Theme.Yellow));
    }

    /// <summary>The column at which the preview plays now. A column is one beat from the start of the level.</summary>
    public static double Column
    {
        get
        {
            var (editor, bars) = (ZVEditorBase.editor, ZVEditorBase.model.document.bars);
            var isPlaying = ZVEditorBase.game is { started: true, levelFinishedLoading: true } && !editor.scrubbing;
            if (!isPlaying || ZVEditorBase.conductor.barNumber < editor.startBar)
                return bars.FirstColumnOf(Math.Max(1, editor.startBar));
            var bar = ZVEditorBase.conductor.barNumberUpdateOnBar;
            if (bar < 1)
                return 0;
            var progress = ZVEditorBase.conductor.progressOnCurrentBar;
            return bars.FirstColumnOf(bar) + (progress is > 0 ? Math.Min(progress, 1) : 0) * bars.BeatsIn(bar);
        }
    }

    /// <param name="x">From the left edge of the view.</param>
    /// <param name="height">The height of the lines.</param>
    /// <param name="onScrollBar">The place on the scroll bar.</param>
    internal void Put(float x, float height, float onScrollBar)
    {
        if (shown == (x, onScrollBar, height))
            return;
        shown = (x, onScrollBar, height);
        line.rectTransform.Put(TextAnchor.UpperLeft, x, 0, Width, height);
        stem.rectTransform.Put(TextAnchor.LowerLeft, x, 0, Width, EditorLook.RulerHeight / 2);
        head.rectTransform.Put(TextAnchor.UpperLeft, x + (Width - HeadWidth) / 2, -1, HeadWidth, head.sprite!.height);
        mark.rectTransform.Put(TextAnchor.LowerLeft, onScrollBar, 1, Width, EditorLook.ScrollBarHeight - 2);
    }

    /// <summary>Keeps it over what was made later.</summary>
    internal void BringToFront()
    {
        line.transform.SetAsLastSibling();
        stem.transform.SetAsLastSibling();
        head.transform.SetAsLastSibling();
    }

    private static Image Part(Image image)
    {
        image.catchesPointer = false;
        return image;
    }
}
