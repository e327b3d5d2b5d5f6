/*
 * Lays out child rectangles in equal cells, filling each line from the left before starting the
 * next one below. Changing a property queues the group through MarkDirty, and UILayout later calls
 * Arrange, which runs OnArrange. Preferred and OnArrange both take the line length from Columns,
 * so the measured size and the placement agree.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Places its children in cells of one size, line by line.</summary>
public sealed class GridLayoutGroup : LayoutGroup
{
    private Vector2 cell = new(16);
    private Vector2 gap;
    private int columns_;

    public Vector2 cellSize
    {
        get => cell;
        set
        {
            cell = value;
            MarkDirty();
        }
    }
    public Vector2 spacing
    {
        get => gap;
        set
        {
            gap = value;
            MarkDirty();
        }
    }

    /// <summary>Cells in each line. 0 takes as many as fit.</summary>
    public int columns
    {
        get => columns_;
        set
        {
            columns_ = value;
            MarkDirty();
        }
    }

    internal override Vector2 Preferred
    {
        get
        {
            var count = 0;
            for (var i = 0; i < transform.childCount; i++)
                if (TakesPart(transform.GetChild(i), out _))
                    count++;
            // With 7 children and 5 columns, across is 5 and lines is (7 + 4) / 5 = 2. Without
            // children the width still holds one cell, but the height is only the padding.
            var across = Math.Max(1, Math.Min(Columns, count));
            var lines = (count + Columns - 1) / Columns;
            return new Vector2(
                padding.left + padding.right + across * (cell.X + gap.X) - gap.X,
                padding.top + padding.bottom + Math.Max(0, lines * (cell.Y + gap.Y) - gap.Y)
            );
        }
    }

    protected override void OnArrange()
    {
        var inner = rectTransform.size - new Vector2(padding.left + padding.right, padding.top + padding.bottom);
        var need = Preferred - (rectTransform.size - inner);
        // The anchor's remainder by 3 gives the column and its quotient the row; halved, they are
        // the share (0, .5 or 1) of the free space put before the cells.
        var x0 = padding.left + MathF.Floor((inner.X - need.X) * ((int)childAlignment % 3 / 2f));
        var y0 = padding.top + MathF.Floor((inner.Y - need.Y) * ((int)childAlignment / 3 / 2f));
        var index = 0;
        for (var i = 0; i < transform.childCount; i++)
        {
            if (!TakesPart(transform.GetChild(i), out var child))
                continue;
            child.SetSize(cell.X, cell.Y);
            // The index counts only children that take part, so skipped ones leave no empty cell.
            PlaceChild(child, x0 + index % Columns * (cell.X + gap.X), y0 + index / Columns * (cell.Y + gap.Y));
            index++;
            UILayout.Rebuild(child);
        }
    }

    /// <summary>
    /// Width 88, cell 16 and gap 2 without padding give 90.01 / 18, so 5 columns. The .01 keeps
    /// rounding from losing a column that just fits.
    /// </summary>
    private int Columns =>
        columns_ > 0
            ? columns_
            : Math.Max(1, (int)((rectTransform.width - padding.left - padding.right + gap.X + .01f) / MathF.Max(1, cell.X + gap.X)));
}
