using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows a bookmark: a flag on the numbers, a line over the events, and a mark on the scroll bar.</summary>
public sealed class tlBookmark : ZVEditorBase
{
    private const int FlagWidth = 7;
    private const int FlagHeight = 9;

    /// <summary>The colours that a bookmark can have, in their order.</summary>
    private static readonly (string Name, Color Color)[] colors =
    [
        ("red", Theme.Red),
        ("yellow", Theme.Yellow),
        ("teal", Color.Rgb(0x1fc4a0)),
        ("violet", Color.Rgb(0x9a62ea)),
        ("pink", Color.Rgb(0xf45aa5)),
    ];

    public Image image = null!;
    public Image line = null!;

    /// <summary>The mark over the scroll bar.</summary>
    public Image lineImage = null!;

    internal static tlBookmark Make(RectTransform lines, RectTransform numbers, RectTransform scrollBar) =>
        GameObject.Assemble(() =>
        {
            var flag = Image.Make(numbers, "Bookmark", Theme.Frame("bookmark_red"));
            return flag.gameObject.AddComponent<tlBookmark>(b =>
            {
                b.image = flag;
                b.line = EditorLook.Block(lines, "BookmarkLine", Theme.Red);
                b.lineImage = EditorLook.Block(scrollBar, "BookmarkMark", Theme.Red);
                b.image.catchesPointer = b.line.catchesPointer = b.lineImage.catchesPointer = false;
            });
        });

    /// <summary>Whether a part of the flag at this place can be seen.</summary>
    internal static bool IsInView(float x, float width) => x > -FlagWidth && x < width + FlagWidth;

    /// <param name="bookmark">What it shows.</param>
    /// <param name="x">From the left edge of the view. Null shows neither flag nor line.</param>
    /// <param name="height">The height of the lines.</param>
    /// <param name="onScrollBar">The place on the scroll bar, or null for no mark there.</param>
    internal void Show(BookmarkData bookmark, float? x, float height, float? onScrollBar)
    {
        SetActive(x is not null, onScrollBar is not null);
        var (name, color) = colors[Math.Clamp(bookmark.colorIndex, 0, colors.Length - 1)];
        var isCurrent = model.bookmarks.IsCurrent(bookmark);
        image.sprite = Theme.Frame("bookmark_" + name);
        line.color = lineImage.color = isCurrent ? Theme.Paper : color;
        if (x is { } inView)
        {
            image.rectTransform.Put(TextAnchor.UpperLeft, inView - FlagWidth / 2, isCurrent ? 0 : -1, FlagWidth, FlagHeight);
            line.rectTransform.Put(TextAnchor.UpperLeft, inView, 0, 1, height);
        }
        if (onScrollBar is { } mark)
            lineImage.rectTransform.Put(TextAnchor.LowerLeft, mark, 2, 2, EditorLook.ScrollBarHeight - 4);
    }

    internal void Hide() => SetActive(flag: false, mark: false);

    private void SetActive(bool flag, bool mark)
    {
        image.gameObject.SetActive(flag);
        line.gameObject.SetActive(flag);
        lineImage.gameObject.SetActive(mark);
    }
}
