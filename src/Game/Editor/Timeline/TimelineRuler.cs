/*
 * Draws the background of the visible part of the timeline from the scroll position and cell size
 * that Draw is given. Grid, beat lines and shade are single images with repeating textures, moved
 * by their texture coordinates and not by more objects. Bars are separate marks, because their
 * distances come from the geometry. Marks and cell textures are kept and reused between calls, so
 * scrolling creates few new objects.
 */
using System.Globalization;
using System.Numerics;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The grid behind the blocks with its bars, the numbers above it, and the shade over lines that the tab doesn't use.</summary>
internal sealed class TimelineRuler
{
    private const int TickHeight = 4;
    private const int NumberWidth = 30;
    private const int ShadeSize = 2;

    /// <summary>Where bars are narrower than this, some of them have no number.</summary>
    private const int LeastNumberDistance = 22;

    private readonly RectTransform view;
    private readonly RectTransform numbers;
    private readonly RawImage grid;
    private readonly RawImage beatLines;
    private readonly RawImage shade;
    /// <summary>
    /// A pool that grows to the largest number of bars seen at once. Marks beyond those in use are
    /// hidden, not removed.
    /// </summary>
    private readonly List<BarMark> bars = [];
    private readonly Dictionary<(int Width, int Height), Texture2D> tiles = [];

    private sealed record BarMark(Image Line, Image Tick, Text Number)
    {
        /// <summary>The bar whose number it shows; 0 for none.</summary>
        public int Shown;
    }

    public TimelineRuler(RectTransform view, RectTransform numbers)
    {
        this.view = view;
        this.numbers = numbers;
        grid = RawImage.Make(view, "Grid");
        grid.color = EditorLook.GridLine;
        beatLines = RawImage.Make(numbers, "BeatLines");
        beatLines.color = EditorLook.BarLine;
        shade = RawImage.Make(view, "Shade", MakeShade());
        shade.color = Theme.Ink;
        grid.catchesPointer = beatLines.catchesPointer = shade.catchesPointer = false;
    }

    /// <summary>The grid is one picture that repeats in each cell. Only its visible part exists.</summary>
    public void Draw(TimelineGrid geometry, Vector2 size)
    {
        var cell = new Vector2(geometry.cellWidth, geometry.cellHeight);
        // The scroll position in cells. Its fraction shifts the picture: at 50 with cells 20 wide
        // it is 2.5, so the left edge starts half a cell in.
        var first = new Vector2(geometry.scrollX, geometry.scrollY) / cell;
        grid.picture = TileOf(geometry.cellWidth, geometry.cellHeight);
        grid.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, size.X, size.Y);
        // Texture coordinates rise from the bottom while scrolling counts from the top, hence the
        // subtraction. With cells 20 high, a scroll of 5 and a view of 100, the rectangle starts
        // at 1 - (0.25 + 5) = -4.25 and ends at 0.75, a quarter cell below the top of a tile. The
        // repeat wrap makes the negative start valid.
        grid.uvRect = new Rect(first.X % 1, 1 - (first.Y % 1 + size.Y / cell.Y), size.X / cell.X, size.Y / cell.Y);
        beatLines.picture = TileOf(geometry.cellWidth, EditorLook.RulerHeight);
        beatLines.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, size.X, TickHeight);
        // A thin slice from the middle of the tile misses the line at its lower edge, so just the
        // upright beat lines appear.
        beatLines.uvRect = new Rect(first.X % 1, 0.5f, size.X / cell.X, 0.1f);
        DrawBars(geometry, size);
        DrawShade(geometry, size);
    }

    private void DrawBars(TimelineGrid geometry, Vector2 size)
    {
        // Starts with the bar that contains the left edge, so the first mark can lie left of the
        // view.
        var bar = geometry.GetBarAndBeatWithPosX(geometry.scrollX).bar;
        var used = 0;
        var lastNumber = float.MinValue;
        for (float x; (x = geometry.GetPosXFromBarAndBeat(new BarAndBeat(bar, 1)) - geometry.scrollX) < size.X; bar++, used++)
        {
            if (used == bars.Count)
                bars.Add(MakeBar());
            var mark = bars[used];
            // The distance counts from the last bar with a number, not from the last bar. With
            // bars 10 apart, numbers stand at 0, 30 and 60, as 20 is still too near. The very low
            // start value gives the first bar a number.
            var hasNumber = x - lastNumber >= LeastNumberDistance;
            if (hasNumber)
                lastNumber = x;
            Show(mark, true, hasNumber);
            mark.Line.rectTransform.Put(TextAnchor.UpperLeft, x, 0, 1, size.Y);
            mark.Tick.rectTransform.Put(TextAnchor.LowerLeft, x, 0, 1, EditorLook.RulerHeight - 2);
            if (!hasNumber)
                continue;
            // The text is set again just when the mark passes to another bar. A mark whose number
            // is hidden keeps its old text and Shown together, so the two still agree later.
            if (mark.Shown != bar)
                mark.Number.text = bar.ToString(CultureInfo.InvariantCulture);
            mark.Shown = bar;
            mark.Number.rectTransform.Put(TextAnchor.UpperLeft, x + 4, -1, NumberWidth, 13);
        }
        for (; used < bars.Count; used++)
            Show(bars[used], false, false);

        static void Show(BarMark mark, bool on, bool hasNumber)
        {
            mark.Line.gameObject.SetActive(on);
            mark.Tick.gameObject.SetActive(on);
            mark.Number.gameObject.SetActive(hasNumber);
        }
    }

    private void DrawShade(TimelineGrid geometry, Vector2 size)
    {
        // Where the usable lines end, measured from the top of the view: 4 lines of 20 with a
        // scroll of 30 end at 50. Once they are scrolled out above, 0 lets the shade cover the
        // whole view.
        var top = Math.Max(0, geometry.usableRowCount * geometry.cellHeight - geometry.scrollY);
        shade.gameObject.SetActive(top < size.Y);
        if (top >= size.Y)
            return;
        shade.rectTransform.Put(TextAnchor.UpperLeft, 0, -top, size.X, size.Y - top);
        shade.uvRect = new Rect(0, 0, size.X / ShadeSize, (size.Y - top) / ShadeSize);
    }

    private BarMark MakeBar()
    {
        var line = EditorLook.Block(view, "BarLine", EditorLook.BarLine);
        // Right after the grid and so before the shade among the siblings, however late the bar is
        // made.
        line.transform.SetSiblingIndex(grid.transform.siblingIndex + 1);
        var tick = EditorLook.Block(numbers, "Tick", EditorLook.BarLine);
        tick.transform.SetAsFirstSibling();
        var number = Text.Make(numbers, "Bar", "", TextAnchor.UpperLeft, Theme.Paper);
        number.transform.SetAsFirstSibling();
        number.font = Fonts.Bold;
        line.catchesPointer = tick.catchesPointer = number.catchesPointer = false;
        return new BarMark(line, tick, number);
    }

    /// <summary>A cell with a line at its left and its lower edge.</summary>
    private Texture2D TileOf(int width, int height)
    {
        // One texture for each cell size that has been used. It is white on clear, so the colour
        // of the image tints it.
        if (tiles.TryGetValue((width, height), out var tile))
            return tile;
        tile = new Texture2D(width, height) { wrap = TextureWrap.Repeat };
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            tile.SetPixel(x, y, x == 0 || y == 0 ? Color.white : Color.clear);
        tile.Apply();
        return tiles[(width, height)] = tile;
    }

    private static Texture2D MakeShade()
    {
        var dots = new Texture2D(ShadeSize, ShadeSize) { wrap = TextureWrap.Repeat };
        for (var y = 0; y < ShadeSize; y++)
        for (var x = 0; x < ShadeSize; x++)
            dots.SetPixel(x, y, x == y ? Color.white : Color.white.WithAlpha(0.4f));
        dots.Apply();
        return dots;
    }
}
