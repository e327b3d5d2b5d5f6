using System.Numerics;
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows the events of a tab on a grid of beats. It is drawn again only after a change, at the end of the frame.</summary>
public sealed class Timeline : ZVEditorBase
{
    private const int ColumnsAfterEnd = 16;
    private const float ScrollSeconds = 0.3f;
    private const float CenterSeconds = 0.1f;

    /// <summary>In follow mode, the view goes so much of the way in each frame.</summary>
    private const float ContentLerpSpeed = 0.8f;
    private const float FollowedExactly = 4;
    private const float PassiveSoundSeconds = 0.075f;

    /// <summary>What must stay visible besides the lines: the rest of the timeline with the tabs, and above them the menu and a panel's title.</summary>
    private const int UnitsBesideLines =
        EditorLook.RulerHeight + EditorLook.ScrollBarHeight + EditorLook.StripHeight + EditorLook.FileStripHeight + EditorLook.TitleHeight;

    private readonly List<tlBookmark> bookmarks = [];
    private readonly HashSet<(float X, bool IsCurrent)> drawnFlags = [];
    private readonly HashSet<(float X, bool IsCurrent)> drawnMarks = [];
    private readonly List<LevelEventControl_Base> found = [];
    private BlockLayer blocks = null!;
    private TimelineRuler ruler = null!;
    private Playhead playhead = null!;
    private SongWaves waves = null!;
    private CopiedLabel copiedLabel = null!;
    private Tween? scrolling;
    private BlockDrag? drag;
    private EditorChange pending = EditorChange.Everything;
    private bool everythingMoved;
    private Vector2 shownOffset;
    private Vector2 shownSize;
    private float soundTriggerTimer;

    /// <summary>The lines, without the numbers of the bars above them.</summary>
    public TimelineScroll scrollRect = null!;
    public RectTransform numbers = null!;
    public BoxSelection selectionBox = null!;

    /// <summary>The blocks that lay on top of each other at the last click.</summary>
    internal readonly List<LevelEventControl_Base> clickedStack = [];

    /// <summary>The view keeps the playhead in its middle.</summary>
    public bool followPlayhead { get; private set; }

    public bool isDraggingBlocks => drag is not null;

    /// <summary>With these keys, the wheel edits the selected events. In a drag, they only ask for copies.</summary>
    public bool wheelEdits => (Input.control || Input.alt) && !isDraggingBlocks;

    protected override int FrameEndOrder => 50;

    private static TimelineGrid geometry => model.grid;

    public static Timeline Make(RectTransform parent) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Timeline", parent).Fill(left: EditorLook.SidePanelWidth);
            return root.gameObject.AddComponent<Timeline>(t => t.Build(root));
        });

    /// <summary>Asks for a redraw at the end of the frame. Several requests cost one redraw.</summary>
    /// <param name="updateControls">Also draws the blocks again, because all of them lie elsewhere.</param>
    public void UpdateUI(bool updateControls)
    {
        pending |= EditorChange.Bookmarks;
        everythingMoved |= updateControls;
    }

    /// <summary>The waves of a song can be drawn now.</summary>
    internal void ShowSong() => pending |= EditorChange.Timing;

    /// <summary>A file of the level was overwritten, and it may have been a song.</summary>
    internal void ForgetSong(string name)
    {
        waves.Forget(name);
        pending |= EditorChange.Timing;
    }

    /// <summary>Draws one block again, although its event is the same.</summary>
    internal void Redraw(LevelEventControl_Base block)
    {
        block.shouldUpdateUI = true;
        pending |= EditorChange.Blocks;
    }

    public void ZoomIn() => Zoom(1);

    public void ZoomOut() => Zoom(-1);

    /// <summary>Switches between lines of full and of half height.</summary>
    public void ZoomVert()
    {
        var middle = (scrollRect.Offset.Y + shownSize.Y / 2) / cellHeight;
        geometry.ZoomVert();
        PlayZoomSound(geometry.zoomVertIndex > 0, geometry.zoomVertIndex);
        FitContent(shownSize, scrollRect.Offset.X + shownSize.X);
        JumpTo(scrollRect.Offset.X, middle * cellHeight - shownSize.Y / 2);
        UpdateUI(updateControls: true);
    }

    /// <summary>Sets how many lines of full height the timeline has, as far as the screen has room for them.</summary>
    public void SetRowCellCount(int lines)
    {
        var most = (int)(Screen.height / Math.Max(1, editor.canvas.scaleFactor) - UnitsBesideLines) / TimelineGrid.DefaultCellSize;
        lines = Math.Max(1, Math.Min(lines, most));
        if (lines == geometry.rowCellCount)
            return;
        geometry.rowCellCount = lines;
        UpdateUI(updateControls: false);
    }

    /// <summary>Goes through the usual heights: 4, 8 and 12 lines.</summary>
    public void CycleExpanded(bool playSound)
    {
        var before = geometry.rowCellCount;
        SetRowCellCount(before < 12 ? before / 4 * 4 + 4 : 4);
        if (geometry.rowCellCount == before)
            SetRowCellCount(4);
        if (playSound)
            LevelEditorPlaySound(
                "sndEditorTogglePanelExpand",
                MixerPath.LevelEditorActive,
                pitch: ZVUtils.PitchSemitonesToPercent(
                    geometry.rowCellCount.CompareTo(8) switch
                    {
                        < 0 => -2,
                        0 => 0,
                        _ => 3,
                    }
                )
            );
    }

    /// <summary>Scrolls to a distance from the first beat and the first line. NaN leaves that direction as it is.</summary>
    public void ScrollTo(float x, float y, float seconds = ScrollSeconds)
    {
        var from = scrollRect.Offset;
        var to = Inside(new Vector2(float.IsNaN(x) ? from.X : x, float.IsNaN(y) ? from.Y : y));
        StopScrolling();
        if (to == from)
            return;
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

    /// <summary>Brings a distance from the first beat to the middle of the view.</summary>
    public void CenterOnPosition(float x, float seconds) => ScrollTo(x - shownSize.X / 2, float.NaN, seconds);

    /// <summary>Scrolls only if the place can't be seen.</summary>
    public void Reveal(BarAndBeat place)
    {
        var x = (float)model.document.bars.ColumnOf(place) * cellWidth;
        if (x < scrollRect.Offset.X || x > scrollRect.Offset.X + shownSize.X)
            CenterOnPosition(x, CenterSeconds);
    }

    public void CenterOnPlayhead() => CenterOnPosition((float)(Playhead.Column * cellWidth), CenterSeconds);

    public void PreviousPage() => TurnPage(-1);

    public void NextPage() => TurnPage(1);

    public void PreviousBookmark() => GoToBookmark(-1);

    public void NextBookmark() => GoToBookmark(1);

    public void ToggleFollowPlayhead()
    {
        followPlayhead = !followPlayhead;
        LevelEditorPlaySound(followPlayhead ? "sndEditorToggleFollowOn" : "sndEditorToggleFollowOff", MixerPath.LevelEditorTimeline);
    }

    public void UnfollowPlayhead() => followPlayhead = false;

    /// <summary>Plays a sound of something that the pointer sweeps over, but not too many in a row.</summary>
    public void PlayPassiveSoundIfCooldown(string sound, float pitch = 1)
    {
        if (soundTriggerTimer > 0)
            return;
        soundTriggerTimer = PassiveSoundSeconds;
        LevelEditorPlaySound(sound, MixerPath.LevelEditorPassive, pitch: pitch);
    }

    /// <summary>The column under a point of the screen, with the part of the beat.</summary>
    public double ColumnAt(Vector2 screen) => PlaceOf(screen).X / (double)cellWidth;

    /// <summary>The cell under a point of the screen.</summary>
    public Int2 CellAt(Vector2 screen)
    {
        var place = PlaceOf(screen);
        return new Int2(Math.Max(0, (int)(place.X / cellWidth)), LineAt(place));
    }

    /// <summary>A point of the screen, counted from the first beat and the first line, with y downwards.</summary>
    internal Vector2 PlaceOf(Vector2 screen)
    {
        var local = scrollRect.content.ScreenToLocal(screen);
        return new Vector2(local.X, -local.Y);
    }

    internal bool IsInView(Vector2 place)
    {
        var inView = place - scrollRect.Offset;
        return inView == Vector2.Clamp(inView, Vector2.Zero, shownSize);
    }

    /// <summary>Adds the visible blocks that lie at a place, each once.</summary>
    internal void FindBlocksAt(Vector2 place, List<LevelEventControl_Base> into)
    {
        var before = into.Count;
        FindBlocksIn(place, place, into);
        for (var i = into.Count - 1; i >= before; i--)
            if (into.IndexOf(into[i]) < before)
                into.RemoveAt(i);
    }

    /// <summary>Adds the blocks that a rectangle touches, also those that are scrolled out of view.</summary>
    internal void FindBlocksIn(Vector2 low, Vector2 high, List<LevelEventControl_Base> into)
    {
        found.Clear();
        model.document.FindBlocks(model.place.tab, low.X / cellWidth, high.X / cellWidth, found);
        foreach (var block in found)
        {
            if (!blocks.IsVisible(block))
                continue;
            var place = block.Measure(geometry);
            if (place.x <= high.X && place.right >= low.X && place.y <= high.Y && place.bottom >= low.Y)
                into.Add(block);
        }
    }

    /// <summary>The line for a new event: that of the selected row or decoration, or else the highest one with an empty cell.</summary>
    internal int FindLineFor(int column)
    {
        if (selectedLine is >= 0 and var selected)
            return selected;
        var taken = new List<LevelEventControl_Base>();
        for (var line = 0; line < geometry.usableRowCount; line++)
        {
            taken.Clear();
            FindBlocksAt(new Vector2((column + 0.5f) * cellWidth, (line + 0.5f) * cellHeight), taken);
            // Without a type, an event makes way for the new one: the button was pressed twice.
            if (taken.TrueForAll(static block => block.isBase))
                return line;
        }
        return 0;
    }

    internal void ScrollBy(float units)
    {
        StopScrolling();
        scrollRect.Offset = Inside(scrollRect.Offset + new Vector2(units, 0));
    }

    /// <summary>Scrolls through the lines by turns of the wheel.</summary>
    internal void ScrollLines(float turns)
    {
        StopScrolling();
        scrollRect.Offset = Inside(scrollRect.Offset - new Vector2(0, turns * scrollRect.scrollSensitivity));
    }

    internal void StopScrolling()
    {
        scrolling?.Kill();
        scrolling = null;
    }

    /// <summary>Begins to drag the selected blocks.</summary>
    internal void BeginDrag(LevelEventControl_Base grabbed, DraggingPosition position, Vector2 pointer, bool copies)
    {
        EndDrag();
        var (column, line) = (ColumnAt(pointer), LineAt(PlaceOf(pointer)));
        drag = new BlockDrag(model, grabbed, position, column, line, editor.denominator, ZVBase.isAdvanced, copies);
    }

    internal void Drag(Vector2 pointer)
    {
        if (drag is null)
            return;
        var place = PlaceOf(pointer);
        var line = (int)MathF.Floor(place.Y / cellHeight);
        if (drag.MoveTo(place.X / (double)cellWidth, line) is { } sound)
            PlayPassiveSoundIfCooldown(sound, drag.pitch);
        ((TabSection_Rows)editor.tabSections[RowsTabIndex]).ShowRefusal(drag.refusedLine);
    }

    internal void EndDrag()
    {
        if (drag is null)
            return;
        drag.End();
        drag = null;
        ((TabSection_Rows)editor.tabSections[RowsTabIndex]).ShowRefusal(-1);
    }

    /// <summary>When <see cref="CancelDrag"/> was last called. A drag that would come of a press before it doesn't begin.</summary>
    internal double dragCancelledAt { get; private set; } = double.MinValue;

    /// <summary>Puts the dragged blocks back to where they were, or ends the box that is being drawn.</summary>
    internal void CancelDrag()
    {
        selectionBox.Cancel();
        dragCancelledAt = Time.unscaledTime;
        var hasChanged = drag is { hasChanged: true };
        EndDrag();
        // The pointer may have brought the blocks back already. An undo would then take back what came before.
        if (hasChanged && model.history.hasLatestChange)
            model.history.Undo();
    }

    protected override void OnStart()
    {
        base.OnStart();
        blocks = new BlockLayer(model, scrollRect.content);
        model.document.changed += Follow;
        model.history.returned += state =>
        {
            EndDrag();
            UnfollowPlayhead();
            ScrollTo(state.timelinePosX, state.timelinePosY);
        };
        model.clipboard.copied += () => copiedLabel.Show(model.selection.selectedControls);
        model.clipboard.pastedAfter += position =>
        {
            UnfollowPlayhead();
            ScrollTo(geometry.GetPosXFromBarAndBeat(position), float.NaN);
        };
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        soundTriggerTimer -= Time.unscaledDeltaTime;
        if (editor.view.fullscreen)
            return;
        if (ZVInput.controlIsPressed && Input.shift && editor.takesCommands)
        {
            if (Input.GetKeyDown(Key.Up))
                SetRowCellCount(geometry.rowCellCount + 1);
            else if (Input.GetKeyDown(Key.Down))
                SetRowCellCount(geometry.rowCellCount - 1);
            else if (Input.GetKeyDown(Key.A))
                SelectBar();
        }
        selectionBox.Update();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (editor.view.fullscreen)
            return;
        // What is dragged stays under the pointer, also while the wheel or a key scrolls.
        if (scrollRect.Offset != shownOffset)
            Drag(Input.mousePosition);
        var size = scrollRect.viewport.size;
        if (size != shownSize)
            SetRowCellCount(geometry.rowCellCount);
        var change = pending;
        pending = EditorChange.None;
        const EditorChange changesEnd = EditorChange.Timing | EditorChange.Level;
        if ((change & changesEnd) != 0)
            waves.Lay();
        // When the last events are deleted, the author still points at where they were.
        if (change != EditorChange.None || size != shownSize)
            FitContent(size, (change & EditorChange.Level) != 0 ? 0 : scrollRect.Offset.X + size.X);
        if (followPlayhead)
            FollowPlayhead();
        if (change != EditorChange.None || scrollRect.Offset != shownOffset || size != shownSize)
            Draw(size, change);
        PutPlayhead();
    }

    /// <summary>The line of the selected row or decoration; -1 if the tab shows none.</summary>
    internal static int selectedLine =>
        model.place.tab switch
        {
            Tab.Rows => model.rows.currentPageRowsData.FindIndex(static row =>
                model.document.rowsData.IndexOf(row) == model.rows.lastUsedRow
            ),
            Tab.Sprites => model.sprites.currentPageSpritesData.FindIndex(static sprite => sprite.spriteId == model.sprites.lastUsedSprite),
            _ => -1,
        };

    private static int LineAt(Vector2 place) => geometry.GetRowIndexWithPosY(-place.Y);

    private void Build(RectTransform root)
    {
        numbers = EditorLook.Block(root, "Ruler", Theme.Ink).rectTransform;
        numbers.PutAcross(1, 0, EditorLook.RulerHeight);
        numbers.gameObject.AddComponent<ClipRect>();
        numbers.gameObject.AddComponent<TimelineEventTrigger>().isOnNumbers = true;

        var ground = EditorLook.Block(root, "Ground", Theme.Plum).rectTransform;
        ground.Fill(0, EditorLook.ScrollBarHeight, 0, EditorLook.RulerHeight);
        scrollRect = UI.ScrollView<TimelineScroll>(root, "Lines", bar: false);
        ((RectTransform)scrollRect.transform).Fill(0, EditorLook.ScrollBarHeight, 0, EditorLook.RulerHeight);
        scrollRect.horizontal = true;
        scrollRect.draggable = scrollRect.inertia = scrollRect.hideBars = false;
        scrollRect.gameObject.AddComponent<TimelineEventTrigger>();
        var bar = scrollRect.horizontalBar = UI.Scrollbar(root, "Scrollbar", vertical: false);
        bar.rectTransform.PutAcross(0, 0, EditorLook.ScrollBarHeight);
        // Only the pointer moves it with a notice.
        bar.onValueChanged = _ => UnfollowPlayhead();

        var view = scrollRect.viewport;
        ruler = new TimelineRuler(view, numbers);
        waves = new SongWaves(this, BoxDrawing.Make(view, "Waves"));
        scrollRect.content.SetAsLastSibling();
        playhead = new Playhead(view, numbers, bar.rectTransform);
        selectionBox = new BoxSelection(this, BoxDrawing.Make(view, "SelectionBox"));
        copiedLabel = new CopiedLabel(this, view);
    }

    private void Follow(EditorChange change)
    {
        pending |= change;
        if ((change & EditorChange.Level) == 0)
            return;
        EndDrag();
        clickedStack.Clear();
        waves.Forget();
    }

    private void Draw(Vector2 size, EditorChange change)
    {
        shownSize = size;
        shownOffset = scrollRect.Offset;
        (geometry.scrollX, geometry.scrollY, geometry.viewWidth) = (shownOffset.X, shownOffset.Y, size.X);
        ruler.Draw(geometry, size);
        waves.Draw(size.X, size.Y);
        DrawBookmarks();
        const EditorChange movesAll =
            EditorChange.Timing
            | EditorChange.Rows
            | EditorChange.Sprites
            | EditorChange.Place
            | EditorChange.Level
            | EditorChange.Texts
            | EditorChange.Palette;
        blocks.Show(new BlockPlace(shownOffset.X, shownOffset.Y, size.X, size.Y), everythingMoved || (change & movesAll) != 0);
        everythingMoved = false;
    }

    /// <summary>Flags are only drawn in view, and of several bookmarks on one pixel only the first. A level can have thousands.</summary>
    private void DrawBookmarks()
    {
        drawnFlags.Clear();
        drawnMarks.Clear();
        var drawn = 0;
        foreach (var bookmark in model.document.bookmarks)
        {
            var x = (float)(model.bookmarks.ColumnOf(bookmark) * cellWidth);
            var (inView, onScrollBar) = (MathF.Round(x - shownOffset.X), OnScrollBar(x));
            var isCurrent = model.bookmarks.IsCurrent(bookmark);
            var hasFlag = tlBookmark.IsInView(inView, shownSize.X) && drawnFlags.Add((inView, isCurrent));
            var hasMark = drawnMarks.Add((onScrollBar, isCurrent));
            if (!hasFlag && !hasMark)
                continue;
            if (drawn == bookmarks.Count)
            {
                bookmarks.Add(tlBookmark.Make(scrollRect.viewport, numbers, scrollRect.horizontalBar!.rectTransform));
                playhead.BringToFront();
            }
            bookmarks[drawn++].Show(bookmark, hasFlag ? inView : null, shownSize.Y, hasMark ? onScrollBar : null);
        }
        for (; drawn < bookmarks.Count; drawn++)
            bookmarks[drawn].Hide();
    }

    private void PutPlayhead()
    {
        var x = (float)(Playhead.Column * cellWidth);
        playhead.Put(MathF.Round(x - shownOffset.X), shownSize.Y, OnScrollBar(x));
    }

    private float OnScrollBar(float x) => MathF.Round(Math.Clamp(x / scrollRect.content.width, 0, 1) * shownSize.X);

    private void FitContent(Vector2 view, float leastWidth = 0)
    {
        var lastColumn = model.document.bars.FirstColumnOf(Math.Max(1, model.document.lastBar)) - 1;
        var end = (float)Math.Max(lastColumn, waves.endColumn) * cellWidth;
        var at = scrollRect.Offset;
        var width = Math.Max(Math.Max(view.X, end) + ColumnsAfterEnd * cellWidth, leastWidth);
        scrollRect.content.Put(TextAnchor.UpperLeft, 0, 0, width, geometry.usedRowCount * cellHeight);
        scrollRect.Offset = Inside(at);
    }

    private Vector2 Inside(Vector2 offset) =>
        Vector2.Clamp(offset, Vector2.Zero, Vector2.Max(Vector2.Zero, scrollRect.content.size - scrollRect.viewport.size));

    private void JumpTo(float x, float y)
    {
        StopScrolling();
        scrollRect.Offset = Inside(new Vector2(x, y));
    }

    private void FollowPlayhead()
    {
        StopScrolling();
        var to = MathF.Round(Math.Max(0, (float)(Playhead.Column * cellWidth) - scrollRect.viewport.width / 2));
        var next = float.Lerp(scrollRect.Offset.X, to, ContentLerpSpeed);
        if (MathF.Abs(next - to) < FollowedExactly)
            next = to;
        scrollRect.Offset = Inside(scrollRect.Offset with { X = next });
    }

    private void TurnPage(int direction)
    {
        UnfollowPlayhead();
        JumpTo(scrollRect.Offset.X + direction * shownSize.X, scrollRect.Offset.Y);
    }

    private void GoToBookmark(int direction)
    {
        if (model.bookmarks.Go(direction) is not { } column)
            return;
        UnfollowPlayhead();
        JumpTo((float)column * cellWidth - shownSize.X / 2, scrollRect.Offset.Y);
    }

    /// <summary>Selects the events of the bar in the middle of the view, on all tabs.</summary>
    private void SelectBar()
    {
        var bar = geometry.middle.bar;
        foreach (var block in model.document.eventControls)
            if (block.bar == bar && !block.selected)
                model.selection.AddEventControlToSelection(block, sound: false);
        model.Play("sndEditorEventSelectMultiple");
    }

    private void Zoom(int steps)
    {
        var middle = (scrollRect.Offset.X + shownSize.X / 2) / cellWidth;
        if (!geometry.Zoom(steps))
        {
            LevelEditorPlaySound("sndEditorErrorSmall", MixerPath.LevelEditorActive);
            return;
        }
        PlayZoomSound(steps > 0, geometry.zoomIndex);
        FitContent(shownSize);
        JumpTo(middle * cellWidth - shownSize.X / 2, scrollRect.Offset.Y);
        UpdateUI(updateControls: true);
    }

    private static void PlayZoomSound(bool isLarger, int index) =>
        LevelEditorPlaySound(
            isLarger ? "sndEditorZoomIn" : "sndEditorZoomOut",
            MixerPath.LevelEditorTimeline,
            pitch: ZVUtils.PitchSemitonesToPercent(2 * index - TimelineGrid.LastZoom)
        );
}
