/*
 * Turns pointer events on a timeline block into selection, deletion, dragging and border
 * highlights. It shares its object with a BlockElement, which is reused for different blocks, so
 * the block at hand is read anew from the element. Clicks go to the selection model, while a drag
 * is handed to the timeline, from BeginDrag through Drag to EndDrag. OnDisable closes a drag whose
 * element goes away before the button is released.
 */
using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The pointer on a block: a click selects it or the next one below it, the right button deletes it, and a drag moves or stretches all that is
/// selected. With Control or Alt, it drags a copy.
/// </summary>
public sealed class LevelEventControlEventTrigger : ZVEventTrigger, IPointerClick
{
    /// <summary>
    /// A block rather than an element, since the element may show another block by the next click.
    /// </summary>
    private LevelEventControl_Base? lastClicked;
    private double lastClickTime = double.MinValue;
    private double pressedAt;

    private BlockElement element => field ??= GetComponent<BlockElement>()!;
    private LevelEventControl_Base? control => element.block;
    private static Timeline timeline => editor.timelineScript;

    /// <summary>Several blocks can lie at one place, and quick clicks go through them.</summary>
    double? IPointerClick.secondsUntilNextClick => 0;

    public override void OnPointerEnter(PointerEvent e)
    {
        base.OnPointerEnter(e);
        ShowBorders(true, GripAt(e.position));
    }

    public override void OnPointerMove(PointerEvent e)
    {
        base.OnPointerMove(e);
        if (!isDragging && !Input.alt)
            ShowBorders(true, GripAt(e.position));
    }

    public override void OnPointerExit(PointerEvent e)
    {
        base.OnPointerExit(e);
        // A drag can leave the block behind, so the borders stay until OnEndDrag checks where the
        // pointer is.
        if (!isDragging)
            ShowBorders(false, DraggingPosition.Middle);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        pressedAt = Time.unscaledTime;
        if (e.button == 0)
            timeline.selectionBox.isDisabled = true;
    }

    public override void OnPointerClick(PointerEvent e)
    {
        base.OnPointerClick(e);
        if (isDragging || control is not { } clicked)
            return;
        if (e.button == 1)
            ClickRight(clicked);
        else if (e.button != 0)
            return;
        else if (Input.shift || Input.command)
            model.selection.AddEventControlToSelection(clicked, sound: true);
        else if (Input.control)
            model.selection.SwitchEvents(clicked);
        else
            ClickPlainly(clicked, e.position);
        var isSecond = lastClicked == clicked && Time.unscaledTime - lastClickTime < EventSystem.DoubleClickSeconds;
        (lastClicked, lastClickTime) = (clicked, Time.unscaledTime);
        // A left click and a quick right click on one block also count as a pair, but the right
        // click may have deleted it.
        if (isSecond && !clicked.isDeleted)
            clicked.OnDoubleClick(model);
    }

    public override void OnBeginDrag(PointerEvent e)
    {
        // A press made before the last cancel can't start a drag: pressed at 10.0 and cancelled at
        // 10.4, it takes a new press.
        if (e.button != 0 || control is not { } grabbed || pressedAt <= timeline.dragCancelledAt)
            return;
        base.OnBeginDrag(e);
        if (!grabbed.selected)
            model.selection.SelectEventControl(grabbed, sound: true);
        // Set before the timeline moves anything, so that BlockLayer keeps this element when its
        // block scrolls out of view.
        element.isHeld = true;
        timeline.BeginDrag(grabbed, GripAt(e.pressPosition), e.pressPosition, copies: Input.alt || Input.control);
    }

    public override void OnDrag(PointerEvent e)
    {
        if (e.button == 0 && isDragging)
            timeline.Drag(e.position);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        if (!isDragging || e.button != 0)
            return;
        base.OnEndDrag(e);
        element.isHeld = false;
        timeline.EndDrag();
        if (!EventSystem.IsPointedAt(gameObject))
            ShowBorders(false, DraggingPosition.Middle);
    }

    /// <summary>The block can go in the middle of a drag, for example when it is deleted.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        if (!isDragging || scnEditor.instance is null)
            return;
        // Cleared before EndDrag, so that a late OnEndDrag returns early and doesn't end the drag
        // twice.
        isDragging = element.isHeld = false;
        timeline.EndDrag();
    }

    private static void ClickRight(LevelEventControl_Base clicked)
    {
        if (model.selection.selectedControls.Count > 1)
            model.selection.DeselectAllEventControls(sound: true);
        else
            model.events.DeleteEventControl(clicked, selectControlToTheLeft: false, sound: true);
    }

    /// <summary>Selects the block. Another click at the same place selects the next one that lies there.</summary>
    private static void ClickPlainly(LevelEventControl_Base clicked, Vector2 position)
    {
        var stack = EventSystem
            .HitTest(position)
            .Select(static hit => hit.gameObject.GetComponentInParent<BlockElement>()?.block)
            .OfType<LevelEventControl_Base>()
            .Distinct()
            .ToList();
        var chosen = clicked;
        var eventControls = timeline.clickedStack;
        // Compared as sets, because a selected block is brought to the front, which changes the
        // order of the hits. With A, B and C remembered and B selected, 1 + 1 picks C; after C, 3
        // % 3 picks A; with none selected, -1 + 1 picks A. The count check keeps the remainder
        // from dividing by zero.
        if (eventControls.Count > 0 && eventControls.ToHashSet().SetEquals(stack))
            chosen = eventControls[(eventControls.FindIndex(static block => block.selected) + 1) % eventControls.Count];
        else
        {
            eventControls.Clear();
            eventControls.AddRange(stack);
        }
        SoundDataStruct? heard = chosen.levelEvent switch
        {
            LevelEvent_PlaySound sound => sound.sound,
            LevelEvent_SetBeatSound sound => sound.sound,
            _ => null,
        };
        EditorSounds.Stop();
        // An event with a sound of its own plays that in place of the selection sound.
        model.selection.SelectEventControl(chosen, sound: heard is null);
        if (heard is { } preview)
            timeline.StartRoutine(EditorSounds.LoadAndPlay(preview, MixerPath.LevelEditorInspectorPanel));
    }

    private DraggingPosition GripAt(Vector2 screen)
    {
        if (control is not LevelEventControl_AddClassicBeat beat)
            return DraggingPosition.Middle;
        var rect = element.rectTransform;
        var local = rect.ScreenToLocal(screen);
        // Turns a point relative to the pivot, with y upwards, into distances from the upper left
        // corner. With xMin -10 and yMax 5, the point (4, 3) becomes (14, 2).
        return beat.DetermineDraggingPosition(local.X - rect.rect.xMin, rect.rect.yMax - local.Y, rect.width);
    }

    private void ShowBorders(bool show, DraggingPosition position)
    {
        // Also called when the editor closes.
        if (control is not { } block || scnEditor.instance is null)
            return;
        var beat = block as LevelEventControl_AddClassicBeat;
        // Pointer moves come often, so the block is redrawn only on a change. The grip counts only
        // for beats.
        if (block.showingBorders == show && (beat is null || beat.mouseOverPosition == position))
            return;
        block.showingBorders = show;
        beat?.mouseOverPosition = position;
        timeline.Redraw(block);
    }
}
