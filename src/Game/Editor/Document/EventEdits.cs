using ZVLevelEditor;

namespace Zomvara;

/// <summary>Adds events to the level, deletes them, and gives them another type.</summary>
public sealed class EventEdits(EditorModel editor)
{
    private readonly EditorDocument document = editor.document;

    /// <summary>
    /// Changes an event, in an undo step of its own or as a part of the one that is open. Block, timeline and undo history follow.
    /// </summary>
    public void Change(LevelEventControl_Base block, Action<LevelEvent_Base> change)
    {
        using var step = new SaveStateScope(editor.history);
        change(block.levelEvent);
        block.UpdateUI();
    }

    /// <summary>Adds an event to a tab.</summary>
    /// <param name="skipSaveState">The caller has already made an undo step.</param>
    public LevelEventControl_Base CreateEventControl(LevelEvent_Base levelEvent, Tab tab, bool skipSaveState = false)
    {
        using var step = new SaveStateScope(editor.history, skipSaving: skipSaveState, skipTimelinePos: true);
        return AddNewEventControl(levelEvent, tab);
    }

    /// <summary>Adds an event without an undo step. One without a type isn't part of the level until it gets one.</summary>
    public LevelEventControl_Base AddNewEventControl(LevelEvent_Base levelEvent, Tab tab)
    {
        var block = BlockKinds.Make(levelEvent, tab);
        if (tab == Tab.Sprites && !block.isBase)
        {
            var number = document.spritesData.FindIndex(sprite => sprite.spriteId == levelEvent.target);
            if (number < 0)
                Log.Error(EditorDocument.NoSprite);
            levelEvent.row = Math.Max(0, number);
        }
        document.Add(block);
        return block;
    }

    /// <summary>
    /// Adds an event in a cell of the timeline and selects it. On the Rows tab it is a beat like the selected one. On other tabs the author
    /// still has to choose its type, unless the filter shows only one. Null if nothing can be there.
    /// </summary>
    /// <param name="column">The beat, counted from the start of the level.</param>
    /// <param name="line">The line of the tab.</param>
    /// <param name="choosesType">The author chooses the type also on the Rows tab.</param>
    public LevelEventControl_Base? CreateInCell(int column, int line, bool choosesType = false)
    {
        var tab = editor.place.tab;
        // Whoever has looked at tags before expects the bar of a new event, and would type its number into the tag.
        editor.place.showsTags = false;
        var position = document.bars.PositionAt(column);
        if (tab == Tab.Rows && !choosesType)
            return CreateBeat(position, line);
        var place = new LevelEvent_Base { barAndBeat = position, y = line };
        if (tab == Tab.Rows)
        {
            if (editor.rows.currentPageRowsData.ElementAtOrDefault(line) is not { } row)
                return null;
            editor.rows.lastUsedRow = place.row = document.rowsData.IndexOf(row);
        }
        if (tab == Tab.Sprites)
        {
            if (editor.sprites.currentPageSpritesData.ElementAtOrDefault(line) is not { } sprite)
            {
                Log.Info("no sprites or index is too high!");
                return null;
            }
            editor.sprites.lastUsedSprite = place.target = sprite.spriteId;
            place.row = document.spritesData.IndexOf(sprite);
        }
        else if (tab is Tab.Rooms or Tab.Windows && line >= ZVEditorConstants.RoomCount)
            return null;
        editor.selection.DeselectAllEventControls(sound: false);
        var block = AddNewEventControl(place, tab);
        editor.selection.SelectEventControl(block, sound: false);
        editor.Play("sndEditorEventCreate");
        if (tab != Tab.Actions || editor.filter.onlyType is not { } type)
            return block;
        SetLevelEventControlType(type, copyRow: false);
        return editor.selection.selectedControl;
    }

    /// <summary>Puts an event on a line of its tab. What advances a text lies beside it, and the line of a window is its number.</summary>
    public void PutOnLine(LevelEventControl_Base block, int line)
    {
        block.levelEvent.y = line;
        if (block.tab == Tab.Windows && !block.isBase)
            block.levelEvent.rooms = [line];
        block.UpdateUI();
        if (block.levelEvent is not LevelEvent_FloatingText text)
            return;
        foreach (var other in document.eventControls_actions)
            if (other.levelEvent is LevelEvent_AdvanceText next && next.id == text.id && next.y != line)
            {
                next.y = line;
                other.UpdateUI();
            }
    }

    public void DeleteEventControl(LevelEventControl_Base block, bool selectControlToTheLeft, bool sound)
    {
        var left = selectControlToTheLeft ? editor.selection.GetControlToTheLeft(block) : null;
        if (sound)
            editor.Play("sndEditorEventDelete");
        Delete([block]);
        if (left is { isDeleted: false })
            editor.selection.SelectEventControl(left, sound: false);
    }

    /// <summary>Deletes the events in one undo step. The list may be the selection itself.</summary>
    public void DeleteEventControlsFromList(IReadOnlyList<LevelEventControl_Base> blocks, bool sound)
    {
        if (sound)
            editor.Play(
                blocks.Count switch
                {
                    0 => "sndEditorErrorSmall",
                    1 => "sndEditorEventDelete",
                    _ => "sndEditorEventDeleteMultiple",
                }
            );
        Delete(blocks);
    }

    /// <summary>Deletes what is selected. After a single event, the one to its left is selected.</summary>
    public void DeleteEventClick()
    {
        if (editor.selection.selectedControl is { } block)
            DeleteEventControl(block, selectControlToTheLeft: true, sound: true);
        else if (editor.selection.selectedControls.Count > 0)
            editor.selection.DeleteAllSelectedEventControls(sound: true);
    }

    /// <summary>Replaces the selected event by one of another type at the same place.</summary>
    public void SetLevelEventControlType(LevelEventType type, bool copyRow)
    {
        if (editor.selection.selectedControl is not { } old || LevelEventInfo.Of(type) is not { } info)
            return;
        var levelEvent = info.NewEvent();
        levelEvent.CopyBasePropertiesFrom(old.levelEvent, copyBarAndBeat: true, copyRow);
        levelEvent.roomsUsage = info.attribute.roomsUsage;
        levelEvent.SanitizeRoomsData();
        if (info.attribute.defaultRow >= 0)
            levelEvent.row = Math.Max(0, old.tab == Tab.Rows ? old.levelEvent.row : editor.rows.lastUsedRow);
        levelEvent.OnCreate();
        if (levelEvent is LevelEvent_FloatingText text)
            text.id = NewTextId();
        using var step = new SaveStateScope(editor.history, skipTimelinePos: true);
        Delete([old]);
        var block = CreateEventControl(levelEvent, old.tab);
        editor.filter.Reveal(levelEvent);
        editor.selection.SelectEventControl(block, sound: false);
    }

    /// <summary>The smallest id that no floating text has.</summary>
    public int NewTextId()
    {
        var used = document.EventsOf<LevelEvent_FloatingText>().Select(static text => text.id).ToHashSet();
        var id = 0;
        while (used.Contains(id))
            id++;
        return id;
    }

    private LevelEventControl_Base? CreateBeat(BarAndBeat position, int line)
    {
        if (editor.rows.currentPageRowsData.ElementAtOrDefault(line) is not { } row)
            return null;
        LevelEvent_Base? beat = row.rowType switch
        {
            RowType.Classic => new LevelEvent_AddClassicBeat(),
            RowType.Oneshot => new LevelEvent_AddOneshotBeat(),
            _ => null,
        };
        if (beat is null)
        {
            Log.Warning($"We don't yet support {row.rowType} row type");
            return null;
        }
        beat.OnCreate();
        if (editor.selection.selectedControl?.levelEvent is { } selected && selected.type == beat.type)
            beat.CopyPropertiesFrom(selected);
        beat.row = document.rowsData.IndexOf(row);
        beat.barAndBeat = position;
        beat.y = line;
        editor.oneshots.LeaveRoomForCue(beat);
        var block = CreateEventControl(beat, Tab.Rows);
        editor.selection.SelectEventControl(block, sound: false);
        editor.Play("sndEditorEventCreate");
        return block;
    }

    /// <summary>Adds the events that show the next lines of these texts. Without its text, none of them means anything.</summary>
    internal LevelEventControl_Base[] WithLines(IEnumerable<LevelEventControl_Base> blocks)
    {
        LevelEventControl_Base[] all = [.. blocks];
        var texts = all.Select(static block => block.levelEvent)
            .OfType<LevelEvent_FloatingText>()
            .Select(static text => text.id)
            .ToHashSet();
        if (texts.Count == 0)
            return all;
        return
        [
            .. all.Union(document.eventControls.Where(block => block.levelEvent is LevelEvent_AdvanceText next && texts.Contains(next.id))),
        ];
    }

    internal void Delete(IReadOnlyList<LevelEventControl_Base> blocks)
    {
        var gone = WithLines(blocks.Where(static block => !block.isDeleted));
        if (gone.Length == 0)
            return;
        // An event without a type isn't part of the level, so deleting it is no step.
        using var step = new SaveStateScope(editor.history, skipSaving: gone.All(static block => block.isBase));
        foreach (var block in gone)
        {
            if (!block.isBase)
                block.levelEvent.OnDelete();
            editor.selection.Drop(block);
        }
        document.Remove(gone);
        document.Tell(EditorChange.Selection);
    }
}
