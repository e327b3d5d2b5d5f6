namespace Zomvara;

/// <summary>Draws beats as the rows of the game show them: a bed in the patient's colours with a box for each pulse.</summary>
/// <param name="drawing">Where it draws.</param>
/// <param name="tones">The colours of the row.</param>
/// <param name="outline">The colour around the bed.</param>
/// <param name="height">The height of the timeline's line.</param>
/// <param name="cell">The width that a mark has to itself, from its exact time on.</param>
/// <param name="size">The size of a box, which is smaller where beats lie close together.</param>
internal readonly record struct BeatMarks(BoxDrawing drawing, RowTones tones, Color outline, float height, float cell, float size)
{
    /// <summary>Boxes of this size have a drawing inside.</summary>
    public const int FullSize = 9;

    private const int LeastSize = 1;
    private const int SmallSize = 3;
    private const int FramedSize = 4;

    private float top => MathF.Floor((height - boxHeight) / 2);
    private float boxHeight => MathF.Max(size, SmallSize);

    /// <param name="distance">Between two marks, in units.</param>
    /// <param name="height">The height of the line.</param>
    public static float SizeFor(float distance, float height) =>
        Math.Clamp(MathF.Floor(distance) - 2, LeastSize, height > FullSize ? FullSize : SmallSize);

    public void Bed(float width)
    {
        drawing.Add(1, 0, width - 2, height, outline);
        drawing.Add(0, 1, width, height - 2, outline);
        drawing.Add(1, 1, width - 2, height - 2, tones.Light);
        var shade = height > FullSize ? 2 : 1;
        drawing.Add(1, height - 1 - shade, width - 2, shade, tones.Shade);
        drawing.Add(4, MathF.Floor(height / 2) - 1, width - 8, 1, RowTones.Paper);
    }

    public void Pulse(float x)
    {
        if (!Box(ref x, tones.Shade))
            return;
        var y = top;
        drawing.Add(x + 1, y + 4, 7, 1, tones.Light);
        drawing.Add(x + 2, y + 4, 1, 1, RowTones.Paper);
        drawing.Add(x + 3, y + 2, 1, 2, RowTones.Paper);
        drawing.Add(x + 4, y + 4, 1, 2, RowTones.Paper);
        drawing.Add(x + 5, y + 4, 1, 1, RowTones.Paper);
    }

    public void Skipped(float x)
    {
        if (!Box(ref x, RowTones.Ink))
            return;
        for (var i = 0; i < 5; i++)
        {
            drawing.Add(x + 2 + i, top + 2 + i, 1, 1, tones.Light);
            drawing.Add(x + 6 - i, top + 2 + i, 1, 1, tones.Light);
        }
    }

    public void Hit(float x, Color color)
    {
        if (Box(ref x, color))
            drawing.Add(x + 3, top + 3, 3, 3, RowTones.Paper);
    }

    /// <summary>A bar from one time to another, for what is held or belongs together.</summary>
    public void Bar(float x, float length, Color color)
    {
        var y = MathF.Floor(height / 2) - 2;
        drawing.Add(x, y, length, 4, RowTones.Ink);
        drawing.Add(x, y + 1, length - 1, 2, color);
    }

    /// <summary>A thin line at an exact time.</summary>
    public void Line(float x, Color color)
    {
        drawing.Add(MathF.Round(x) - 1, 1, 3, height - 2, RowTones.Ink);
        drawing.Add(MathF.Round(x), 2, 1, height - 4, color);
    }

    /// <summary>Draws a box. True if it has room for a drawing inside; x is then its left edge.</summary>
    private bool Box(ref float x, Color color)
    {
        x = MathF.Round(x + (cell - size) / 2);
        if (size < FramedSize || height < FullSize)
        {
            drawing.Add(x, top, size, boxHeight, color == RowTones.Ink ? tones.Shade : color);
            return false;
        }
        drawing.Add(x + 1, top, size - 2, boxHeight, RowTones.Ink);
        drawing.Add(x, top + 1, size, boxHeight - 2, RowTones.Ink);
        drawing.Add(x + 1, top + 1, size - 2, boxHeight - 2, color);
        return size >= FullSize;
    }
}
