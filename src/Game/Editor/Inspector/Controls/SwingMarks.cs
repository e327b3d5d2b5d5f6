/*
 * Picks in each frame the beat whose pulses are to be seen. Show moves the showingPulses flag from
 * the old beat to the new one, and redraws the two only when the choice has changed.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>While the author points at the slider or drags it, the selected beat shows the exact times of its pulses.</summary>
internal sealed class SwingMarks : ZVEditorBase, IPointerEnter, IPointerExit
{
    private LevelEventControl_AddClassicBeat? shownOn;
    private bool isPointed;

    public void OnPointerEnter(PointerEvent e) => isPointed = true;

    public void OnPointerExit(PointerEvent e) => isPointed = false;

    protected override void OnFrame()
    {
        base.OnFrame();
        // A held button counts only once a beat is shown. So a drag that leaves the slider keeps
        // its marks, but a press begun elsewhere brings up none.
        var isDragged = shownOn is not null && Input.GetMouseButton(0);
        Show(isPointed || isDragged ? model.selection.selectedControl as LevelEventControl_AddClassicBeat : null);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        isPointed = false;
        if (scnEditor.instance is not null)
            Show(null);
    }

    private void Show(LevelEventControl_AddClassicBeat? beat)
    {
        if (beat == shownOn)
            return;
        foreach (var changed in new[] { shownOn, beat }.OfType<LevelEventControl_AddClassicBeat>())
        {
            changed.showingPulses = changed == beat;
            editor.timelineScript.Redraw(changed);
        }
        shownOn = beat;
    }
}
