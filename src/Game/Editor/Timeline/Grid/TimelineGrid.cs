using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The geometry of the timeline: where each bar, beat and line lies. x is in units from bar 1, beat 1. Line i begins at y = -i * <see
/// cref="cellHeight"/>.
/// </summary>
public sealed class TimelineGrid
{
    public const int DefaultCellSize = 14;
    public const int LastZoom = 6;

    public static readonly float[] zoomFactors = [0.5f, 1, 1.5f, 2, 3, 4, 8];
    public static readonly float[] zoomVertFactors = [0.5f, 1];

    private readonly EditorModel editor;
    private List<LevelEvent_SetRowXs>? setRowXs;
    private List<LevelEvent_SetBeatsPerMinute>? tempos;

    /// <summary>The patterns of each row in their order, with their columns.</summary>
    private readonly Dictionary<int, List<(double Column, LevelEvent_SetRowXs Pattern)>> patterns = [];

    public int zoomIndex = 1;
    public int zoomVertIndex = 1;

    /// <summary>The height of the timeline in lines of 14 units, whatever the zoom is.</summary>
    public int rowCellCount = 4;

    /// <summary>What the view shows of the timeline. The view keeps these up to date.</summary>
    public float scrollX;
    public float scrollY;
    public float viewWidth;

    public TimelineGrid(EditorModel editor)
    {
        this.editor = editor;
        editor.document.changed += change =>
        {
            if ((change & (EditorChange.Timing | EditorChange.Rows | EditorChange.Level)) == 0)
                return;
            setRowXs = null;
            tempos = null;
        };
    }

    public float zoomFactor => zoomFactors[zoomIndex];
    public float zoomVertFactor => zoomVertFactors[zoomVertIndex];
    public int cellWidth => (int)(zoomFactor * DefaultCellSize);
    public int cellHeight => (int)(zoomVertFactor * DefaultCellSize);

    /// <summary>How many lines are visible at once.</summary>
    public int scaledRowCellCount => (int)MathF.Round(rowCellCount / zoomVertFactor);
    public int height => scaledRowCellCount * cellHeight;

    /// <summary>The lowest line that the tab uses.</summary>
    public int maxUsedY =>
        editor.place.tab switch
        {
            Tab.Song or Tab.Actions => Math.Max(0, editor.document.LastLineOf(editor.place.tab)),
            Tab.Sprites => editor.sprites.currentPageSpritesData.Count - 1,
            // There is no line for another row below the last one.
            Tab.Rows => editor.rows.currentPageRowsData.Count - 2,
            _ => 0,
        };

    /// <summary>How many lines the tab has, with an empty one below its events.</summary>
    public int usedRowCount =>
        editor.place.tab is Tab.Rooms or Tab.Windows ? scaledRowCellCount : Math.Max(scaledRowCellCount, maxUsedY + 2);

    /// <summary>How many lines can have events. The others are shaded.</summary>
    public int usableRowCount =>
        editor.place.tab switch
        {
            Tab.Rows => editor.rows.currentPageRowsData.Count,
            Tab.Sprites => editor.sprites.currentPageSpritesData.Count,
            Tab.Rooms or Tab.Windows => ZVEditorConstants.RoomCount,
            _ => usedRowCount,
        };

    /// <summary>The position at the middle of the visible timeline.</summary>
    public BarAndBeat middle => GetBarAndBeatWithPosX(scrollX + viewWidth / 2);

    /// <summary>Changes of tempo, also by songs, in their order.</summary>
    public List<LevelEvent_SetBeatsPerMinute> setBeatsPerMinuteEvents =>
        tempos ??= [
            .. editor
                .document.eventControls_sounds.Where(static block => block.levelEvent.active)
                // On the same beat, a change of tempo counts more than that of a song, as in the level.
                .OrderByDescending(static block => block.levelEvent is LevelEvent_PlaySong)
                .Select(static block =>
                    block.levelEvent is LevelEvent_PlaySong song
                        ? new LevelEvent_SetBeatsPerMinute { barAndBeat = song.barAndBeat, beatsPerMinute = song.bpm }
                        : block.levelEvent as LevelEvent_SetBeatsPerMinute
                )
                .OfType<LevelEvent_SetBeatsPerMinute>()
                .OrderBy(static tempo => tempo.sortOrder),
        ];

    /// <summary>The events that skip beats of rows, in their order.</summary>
    public List<LevelEvent_SetRowXs> setBeatModifiersEvents => setRowXs ??= FindPatterns();

    public float GetPosXFromBarAndBeat(BarAndBeat position) => (float)(editor.document.bars.ColumnOf(position) * cellWidth);

    /// <param name="minX">Some events need this much room before them.</param>
    public BarAndBeat GetBarAndBeatWithPosX(float x, float minX = 0) =>
        editor.document.bars.PositionAt(Math.Max(x, minX) / (double)cellWidth);

    public BarAndBeat FixBarAndBeat(BarAndBeat position) => editor.document.bars.Fix(position);

    public float GetPosYFromRowIndex(int line) => -line * cellHeight;

    public int GetRowIndexWithPosY(float y) => Math.Clamp((int)(-Math.Min(0, y) / cellHeight), 0, usedRowCount - 1);

    /// <summary>The pattern of skipped beats that a row has at this position, or null.</summary>
    public LevelEvent_SetRowXs? GetClosestSetBeatModifiersEventWithRow(int row, BarAndBeat position)
    {
        if (setBeatModifiersEvents.Count == 0 || !patterns.TryGetValue(row, out var ofRow))
            return null;
        var column = editor.document.bars.ColumnOf(position);
        var (from, to) = (0, ofRow.Count);
        while (from < to)
        {
            var middle = (from + to) / 2;
            if (ofRow[middle].Column <= column)
                from = middle + 1;
            else
                to = middle;
        }
        return from == 0 ? null : ofRow[from - 1].Pattern;
    }

    /// <summary>Shows less or more of the timeline. False at the last step.</summary>
    public bool Zoom(int steps)
    {
        var next = Math.Clamp(zoomIndex + steps, 0, LastZoom);
        if (next == zoomIndex)
            return false;
        zoomIndex = next;
        return true;
    }

    /// <summary>Switches between lines of full and of half height.</summary>
    public void ZoomVert() => zoomVertIndex = 1 - zoomVertIndex;

    private List<LevelEvent_SetRowXs> FindPatterns()
    {
        patterns.Clear();
        List<LevelEvent_SetRowXs> found =
        [
            .. editor
                .document.eventControls_rows.SelectMany(static row => row)
                .Select(static block => block.levelEvent)
                .OfType<LevelEvent_SetRowXs>()
                .OrderBy(static pattern => pattern.sortOrder),
        ];
        foreach (var pattern in found)
        {
            if (!pattern.active)
                continue;
            if (!patterns.TryGetValue(pattern.row, out var ofRow))
                patterns[pattern.row] = ofRow = [];
            ofRow.Add((editor.document.bars.ColumnOf(pattern.barAndBeat), pattern));
        }
        foreach (var ofRow in patterns.Values)
            ofRow.Sort(static (a, b) => a.Column.CompareTo(b.Column));
        return found;
    }
}
