/*
 * Lines up children in a row or a column, with Vertical choosing the axis. Preferred adds up sizes
 * along the line and takes the largest across it. OnArrange works in two passes: it first sizes
 * each child and lays out its contents, then measures the whole line and places the children from
 * the resulting sizes. Setters only mark the group dirty, so a change shows at the next layout.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Places its children in one line. They keep their sizes, unless the group is set to fit or stretch them.</summary>
public abstract class LinearLayoutGroup : LayoutGroup
{
    private float spacing_;
    private bool fitWidth;
    private bool fitHeight;
    private bool stretch;
    private bool reversed;

    public float spacing
    {
        get => spacing_;
        set
        {
            spacing_ = value;
            MarkDirty();
        }
    }

    /// <summary>When true, children get their preferred width.</summary>
    public bool fitChildWidth
    {
        get => fitWidth;
        set
        {
            fitWidth = value;
            MarkDirty();
        }
    }
    public bool fitChildHeight
    {
        get => fitHeight;
        set
        {
            fitHeight = value;
            MarkDirty();
        }
    }

    /// <summary>When true, children of a column become as wide as the group, and those of a row as high.</summary>
    public bool stretchAcross
    {
        get => stretch;
        set
        {
            stretch = value;
            MarkDirty();
        }
    }

    /// <summary>When true, the last child comes first.</summary>
    public bool reverse
    {
        get => reversed;
        set
        {
            reversed = value;
            MarkDirty();
        }
    }

    protected abstract bool Vertical { get; }

    internal override Vector2 Preferred
    {
        get
        {
            var (along, across, count) = (0f, 0f, 0);
            for (var i = 0; i < transform.childCount; i++)
            {
                if (!TakesPart(transform.GetChild(i), out var child))
                    continue;
                var size = SizeOf(child);
                along += Vertical ? size.Y : size.X;
                across = MathF.Max(across, Vertical ? size.X : size.Y);
                count++;
            }
            // Gaps lie only between children: heights 10, 20 and 30 with spacing 4 need 60 + 8 =
            // 68. Without children just the padding remains.
            along += Math.Max(0, count - 1) * spacing_;
            var (w, h) = Vertical ? (across, along) : (along, across);
            return new Vector2(w + padding.left + padding.right, h + padding.top + padding.bottom);
        }
    }

    protected override void OnArrange()
    {
        var inner = rectTransform.size - new Vector2(padding.left + padding.right, padding.top + padding.bottom);
        // Widths first: the heights of wrapped texts follow from them.
        for (var i = 0; i < transform.childCount; i++)
        {
            if (!TakesPart(transform.GetChild(i), out var child))
                continue;
            // Across the line, stretching wins over fitting; along it, only fitting can change the
            // size.
            if (Vertical && stretch)
                child.SetSize(width: inner.X);
            else if (fitWidth)
                child.SetSize(width: UILayout.PreferredWidth(child));
            if (!Vertical && stretch)
                child.SetSize(height: inner.Y);
            else if (fitHeight)
                child.SetSize(height: UILayout.PreferredHeight(child));
            // Nested groups and fitters settle here, because they may change the child's size,
            // which the measuring and placing below read.
            UILayout.Rebuild(child);
        }
        // Padding is taken off again, so need compares directly with inner.
        var need = Preferred - (rectTransform.size - inner);
        // Anchor value 5 gives column 1 and row .5, so right and middle.
        var column = (int)childAlignment % 3 / 2f;
        var row = (int)childAlignment / 3 / 2f;
        // The free space along the line is shared out once, for the line as a whole: with inner
        // height 100, need 68 and row .5, a column starts 16 below the top padding. If the
        // children need more than there is, the offset is negative and they overflow on both sides
        // or at the start.
        var at = Vertical ? padding.top + MathF.Floor((inner.Y - need.Y) * row) : padding.left + MathF.Floor((inner.X - need.X) * column);
        for (var k = 0; k < transform.childCount; k++)
        {
            var i = reversed ? transform.childCount - 1 - k : k;
            if (!TakesPart(transform.GetChild(i), out var child))
                continue;
            // Across the line each child is aligned by its own size, so children of different
            // widths can each be centred.
            if (Vertical)
                PlaceChild(child, padding.left + MathF.Floor((inner.X - child.width) * column), at);
            else
                PlaceChild(child, at, padding.top + MathF.Floor((inner.Y - child.height) * row));
            at += (Vertical ? child.height : child.width) + spacing_;
        }
    }

    /// <summary>
    /// Must pick sizes by the same fit flags as OnArrange, or the group would report a size that
    /// its children don't get.
    /// </summary>
    private Vector2 SizeOf(RectTransform child) =>
        new(fitWidth ? UILayout.PreferredWidth(child) : child.width, fitHeight ? UILayout.PreferredHeight(child) : child.height);
}
