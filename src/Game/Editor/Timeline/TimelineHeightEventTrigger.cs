/*
 * Changes how many lines the timeline shows, through a thin clear area with a small grip on it.
 * Make builds both. A press records the starting height and line count, a drag works out a new
 * count from the distance to that start, and a click without a drag cycles the heights. The count
 * itself lives in the shared grid, which the timeline script changes.
 */
using System.Numerics;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The handle over the timeline: a drag gives it more or fewer lines, and a click goes through the usual heights.</summary>
public sealed class TimelineHeightEventTrigger : ZVEventTrigger
{
    private const int Height = 6;
    private const int GripWidth = 26;

    private Image grip = null!;
    private float dragStartY;
    private int dragStartRows;

    public static void Make(RectTransform strip) =>
        GameObject.Assemble(() =>
        {
            var area = EditorLook.Block(strip, "HeightHandle", Color.clear);
            area.rectTransform.PutAcross(1, Height - 2, Height, EditorLook.InspectorWidth);
            area.rectTransform.pivot = new Vector2(0, 1);
            return area.gameObject.AddComponent<TimelineHeightEventTrigger>(handle =>
            {
                handle.grip = EditorLook.Block(area.transform, "Grip", EditorLook.BarLine);
                handle.grip.rectTransform.Put(TextAnchor.LowerCenter, 0, 1, GripWidth, 2);
                // The grip lets the pointer through to the area, which holds the handlers.
                handle.grip.catchesPointer = false;
            });
        });

    public override void OnPointerEnter(PointerEvent e)
    {
        base.OnPointerEnter(e);
        grip.color = Theme.Yellow;
    }

    public override void OnPointerExit(PointerEvent e)
    {
        base.OnPointerExit(e);
        grip.color = EditorLook.BarLine;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        dragStartY = e.position.Y;
        dragStartRows = model.grid.rowCellCount;
        LevelEditorPlaySound("sndSliderGrab", MixerPath.LevelEditorPassive);
    }

    public override void OnDrag(PointerEvent e)
    {
        var before = model.grid.rowCellCount;
        // Measured from the press and not from the last event, so that rounding errors can't add
        // up: from 4 lines, a rise of 1.6 default cells gives 4 + 2 = 6.
        var lines = (e.position.Y - dragStartY) / editor.canvas.scaleFactor / TimelineGrid.DefaultCellSize;
        editor.timelineScript.SetRowCellCount(dragStartRows + (int)MathF.Round(lines));
        if (model.grid.rowCellCount != before)
            LevelEditorPlaySound("sndSliderTick", MixerPath.LevelEditorPassive);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        base.OnEndDrag(e);
        LevelEditorPlaySound("sndSliderRelease", MixerPath.LevelEditorPassive);
    }

    public override void OnPointerClick(PointerEvent e)
    {
        base.OnPointerClick(e);
        // The flag stays set until OnEndDrag, so a click that is reported before then doesn't also
        // cycle the heights.
        if (isDragging || e.button != 0)
            return;
        editor.timelineScript.CycleExpanded(playSound: true);
    }
}
