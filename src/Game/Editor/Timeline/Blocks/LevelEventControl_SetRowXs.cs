using ZVLevelEditor;

namespace Zomvara;

/// <summary>The pattern of skipped beats of a row.</summary>
public sealed class LevelEventControl_SetRowXs(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent)
{
    private const int PatternWidth = 28;
    private const int BoxWidth = 4;

    public override BlockPlace Measure(TimelineGrid grid) => At(grid, visualRowIndex, PatternWidth);

    /// <summary>Each box of the row: a line, or a cross if it is skipped. The syncopated one has a dot above it.</summary>
    protected override void Draw(BlockElement on, TimelineGrid grid)
    {
        var pattern = (LevelEvent_SetRowXs)levelEvent;
        var boxes = (pattern.pattern ?? "").Length;
        var middle = MathF.Floor(on.rectTransform.height / 2);
        for (var i = 0; i < Math.Min(boxes, Row.BeatboxCount); i++)
        {
            var x = 2 + i * BoxWidth;
            if (pattern.pattern![i] == 'x')
                DrawCross(on.drawing, x, middle - 1);
            else
                on.drawing.Add(x, middle, BoxWidth, 1, Theme.Paper);
            if (i == pattern.syncoBeat)
                on.drawing.Add(x + 1, middle - 3, 2, 2, Theme.Yellow);
        }
    }

    private static void DrawCross(BoxDrawing drawing, float x, float y)
    {
        for (var i = 0; i < 3; i++)
        {
            drawing.Add(x + i, y + i, 1, 1, Theme.Yellow);
            drawing.Add(x + i, y + 2 - i, 1, 1, Theme.Yellow);
        }
    }
}
