using System.Numerics;

namespace Zomvara;

/// <summary>Shows the events of a tab on a grid of beats. It is drawn again only after a change, at the end of the frame.</summary>
public sealed class Timeline : ZVEditorBase
{
    private const int ColumnsAfterEnd = 16;
    private const int TickHeight = 4;
    private const float ScrollSeconds = 0.3f;

    private readonly List<(Image Line, Image Tick, Text Number)> bars = [];
    private readonly Dictionary<Int2Key, Texture2D> tiles = [];
    private BlockLayer blocks = null!;
    private Tween? scrolling;
    private EditorChange pending = EditorChange.Everything;
    private Vector2 shownOffset;
    private Vector2 shownSize;

    /// <summary>The lines, without the numbers of the bars above them.</summary>
    public TimelineScroll scrollRect = null!;
    public RawImage grid = null!;
    public RawImage beatLines = null!;
    public RectTransform numbers = null!;
    public Image playhead = null!;

    private readonly record struct Int2Key(int Width, int Height);

    protected override int FrameEndOrder => 50;

    private static TimelineGrid geometry => model.grid;

    public static Timeline Make(RectTransform parent) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Timeline", parent).Fill(left: EditorLook.SidePanelWidth);
            return root.gameObject.AddComponent<Timeline>(t =>
            {
                var ruler = EditorLook.Block(root, "Ruler", Theme.Ink).rectTransform;
                ruler.PutAcross(1, 0, EditorLook.RulerHeight);
                ruler.gameObject.AddComponent<ClipRect>();
                ruler.gameObject.AddComponent<ClickReport>().onClick = t.PlayFromPointer;
                t.beatLines = RawImage.Make(ruler, "BeatLines");
                t.beatLines.color = EditorLook.BarLine;
                t.numbers = ruler;

                var ground = EditorLook.Block(root, "Ground", Theme.Plum).rectTransform;
                ground.Fill(0, EditorLook.ScrollBarHeight, 0, EditorLook.RulerHeight);
                t.scrollRect = UI.ScrollView<TimelineScroll>(root, "Lines", bar: false);
                var lines = (RectTransform)t.scrollRect.transform;
                lines.Fill(0, EditorLook.ScrollBarHeight, 0, EditorLook.RulerHeight);
                t.scrollRect.horizontal = true;
                t.scrollRect.draggable = t.scrollRect.inertia = t.scrollRect.hideBars = false;
                t.scrollRect.onClick = t.ClickOnLines;
                t.grid = RawImage.Make(t.scrollRect.viewport, "Grid");
                t.grid.color = EditorLook.GridLine;
                t.grid.catchesPointer = t.beatLines.catchesPointer = false;
                t.grid.transform.SetAsFirstSibling();
                t.scrollRect.horizontalBar = UI.Scrollbar(root, "Scrollbar", vertical: false);
                t.scrollRect.horizontalBar.rectTransform.PutAcross(0, 0, EditorLook.ScrollBarHeight);
                t.playhead = Image.Make(t.scrollRect.viewport, "Playhead");
                t.playhead.color = Theme.Yellow;
                t.playhead.catchesPointer = false;
            });
        });

    /// <summary>Asks for a redraw at the end of the frame. Several requests cost one redraw.</summary>
    /// <param name="updateControls">Also draws the blocks again, because all of them lie elsewhere.</param>
    public void UpdateUI(bool updateControls) => pending |= updateControls ? EditorChange.Timing : EditorChange.Place;

    public void ZoomIn() => Zoom(1);

    public void ZoomOut() => Zoom(-1);

    /// <summary>Scrolls to a distance from the first beat and the first line. NaN leaves that direction as it is.</summary>
    public void ScrollTo(float x, float y, float seconds = ScrollSeconds)
    {
        var from = scrollRect.Offset;
        var to = new Vector2(float.IsNaN(x) ? from.X : x, float.IsNaN(y) ? from.Y : y);
        scrolling?.Kill();
        scrolling = Tween.To(
            () => scrollRect.Offset,
            offset => scrollRect.Offset = offset,
            to,
            seconds,
            new()
            {
                ease = Ease.OutExpo,
                unscaled = true,
                id = GC.NoKillOnReload,
            }
        );
    }

    /// <summary>The column under a point of the screen, with the part of the beat.</summary>
    public double ColumnAt(Vector2 screen) => scrollRect.content.ScreenToLocal(screen).X / (double)cellWidth;

    /// <summary>The cell under a point of the screen.</summary>
    public Int2 CellAt(Vector2 screen)
    {
        var local = scrollRect.content.ScreenToLocal(screen);
        return new Int2((int)Math.Max(0, local.X / cellWidth), geometry.GetRowIndexWithPosY(local.Y));
    }

    protected override void OnStart()
    {
        base.OnStart();
        blocks = new BlockLayer(model, scrollRect.content);
        model.document.changed += change => pending |= change;
        model.history.returned += state => ScrollTo(state.timelinePosX, state.timelinePosY);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var size = scrollRect.viewport.size;
        if (pending == EditorChange.None && scrollRect.Offset == shownOffset && size == shownSize)
            return;
        var change = pending;
        pending = EditorChange.None;
        if (change != EditorChange.None || size != shownSize)
            FitContent(size);
        shownSize = size;
        shownOffset = scrollRect.Offset;
        (geometry.scrollX, geometry.scrollY, geometry.viewWidth) = (shownOffset.X, shownOffset.Y, size.X);
        DrawGrid(size);
        DrawBars(size.X);
        playhead.rectTransform.Put(TextAnchor.UpperLeft, PosXOf(Math.Max(1, editor.startBar)) - shownOffset.X, 0, 2, size.Y);
        const EditorChange movesAll =
            EditorChange.Timing | EditorChange.Rows | EditorChange.Sprites | EditorChange.Place | EditorChange.Level;
        blocks.Show(new BlockPlace(shownOffset.X, shownOffset.Y, size.X, size.Y), everythingMoved: (change & movesAll) != 0);
    }

    private static float PosXOf(int bar) => geometry.GetPosXFromBarAndBeat(new BarAndBeat(bar, 1));

    private void FitContent(Vector2 view)
    {
        var width = PosXOf(Math.Max(1, model.document.lastBar)) + (ColumnsAfterEnd - 1) * cellWidth;
        var at = scrollRect.Offset;
        scrollRect.content.Put(TextAnchor.UpperLeft, 0, 0, Math.Max(view.X, width), geometry.usedRowCount * cellHeight);
        scrollRect.Offset = Vector2.Clamp(at, Vector2.Zero, Vector2.Max(Vector2.Zero, scrollRect.content.size - view));
    }

    /// <summary>The grid is one picture that repeats in each cell. Only its visible part exists.</summary>
    private void DrawGrid(Vector2 view)
    {
        var cell = new Vector2(cellWidth, cellHeight);
        var first = shownOffset / cell;
        grid.picture = TileOf(cellWidth, cellHeight);
        grid.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, view.X, view.Y);
        grid.uvRect = new Rect(first.X % 1, 1 - (first.Y % 1 + view.Y / cell.Y), view.X / cell.X, view.Y / cell.Y);
        beatLines.picture = TileOf(cellWidth, EditorLook.RulerHeight);
        beatLines.rectTransform.Put(TextAnchor.LowerLeft, 0, 0, view.X, TickHeight);
        beatLines.uvRect = new Rect(first.X % 1, 0.5f, view.X / cell.X, 0.1f);
    }

    private void DrawBars(float width)
    {
        var bar = geometry.GetBarAndBeatWithPosX(shownOffset.X).bar;
        var used = 0;
        for (float x; (x = PosXOf(bar) - shownOffset.X) < width; bar++, used++)
        {
            if (used == bars.Count)
                bars.Add(MakeBar());
            var (line, tick, number) = bars[used];
            Show(true, line, tick, number);
            line.rectTransform.Put(TextAnchor.UpperLeft, x, 0, 1, shownSize.Y);
            tick.rectTransform.Put(TextAnchor.LowerLeft, x, 0, 1, EditorLook.RulerHeight - 2);
            number.text = $"{bar}";
            number.rectTransform.Put(TextAnchor.UpperLeft, x + 4, -1, 30, 13);
        }
        for (; used < bars.Count; used++)
            Show(false, bars[used].Line, bars[used].Tick, bars[used].Number);

        static void Show(bool on, params ReadOnlySpan<Graphic> parts)
        {
            foreach (var part in parts)
                part.gameObject.SetActive(on);
        }
    }

    private (Image, Image, Text) MakeBar()
    {
        var line = EditorLook.Block(scrollRect.viewport, "BarLine", EditorLook.BarLine);
        line.transform.SetSiblingIndex(1);
        var number = Text.Make(numbers, "Bar", "", TextAnchor.UpperLeft, Theme.Paper);
        number.font = Fonts.Bold;
        line.catchesPointer = false;
        return (line, EditorLook.Block(numbers, "Tick", EditorLook.BarLine), number);
    }

    /// <summary>A cell with a line at its left and its lower edge.</summary>
    private Texture2D TileOf(int width, int height)
    {
        if (tiles.TryGetValue(new(width, height), out var tile))
            return tile;
        tile = new Texture2D(width, height) { wrap = TextureWrap.Repeat };
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            tile.SetPixel(x, y, x == 0 || y == 0 ? Color.white : Color.clear);
        tile.Apply();
        return tiles[new(width, height)] = tile;
    }

    private void Zoom(int steps)
    {
        var middle = (scrollRect.Offset.X + shownSize.X / 2) / cellWidth;
        if (!geometry.Zoom(steps))
        {
            LevelEditorPlaySound("sndEditorErrorSmall", MixerPath.LevelEditorActive);
            return;
        }
        var pitch = ZVUtils.PitchSemitonesToPercent(2 * geometry.zoomIndex - TimelineGrid.LastZoom);
        LevelEditorPlaySound(steps > 0 ? "sndEditorZoomIn" : "sndEditorZoomOut", MixerPath.LevelEditorTimeline, pitch: pitch);
        UpdateUI(updateControls: true);
        FitContent(shownSize);
        scrollRect.Offset = scrollRect.Offset with { X = Math.Max(0, middle * cellWidth - shownSize.X / 2) };
    }

    private void PlayFromPointer() =>
        editor.ScrubToBar(model.document.bars.PositionAt(ColumnAt(Input.mousePosition)).bar, playAfterScrubbing: true);

    /// <summary>Deselects everything, or marks the place for a new event.</summary>
    private void ClickOnLines(PointerEvent e)
    {
        if (e.button != 0)
            return;
        var hadSelection = model.selection.selectedControls.Count > 0;
        model.selection.DeselectAllEventControls(sound: hadSelection);
        if (!hadSelection)
            editor.AddEventAt(CellAt(e.position));
    }
}
