using System.Numerics;

namespace Zomvara;

/// <summary>
/// The box that a drag draws around blocks. It begins between them. The blocks in it look selected at once, and join the selection when it
/// ends. Near the edges, the timeline scrolls.
/// </summary>
public sealed class BoxSelection(Timeline timeline, BoxDrawing drawing)
{
    private const float DefaultScrollAreaWidthPercentage = 0.1f;
    private const float MinScrollAreaWidthPercentage = 0.02f;
    private const float ScrollUnitsPerSecond = 400;

    private static EditorModel model => ZVEditorBase.model;
    private readonly List<LevelEventControl_Base> marked = [];
    private readonly HashSet<LevelEventControl_Base> inside = [];
    private readonly List<LevelEventControl_Base> found = [];
    private Vector2 corner;
    private float leftArea;
    private float rightArea;

    /// <summary>The press was on a block, which is copied instead, also when Alt comes later. This ends when button and Alt are released.</summary>
    public bool isDisabled;

    public bool isStarted { get; private set; }

    /// <summary>The drag began between the blocks, so Alt doesn't matter.</summary>
    private bool needsNoAlt;

    /// <summary>Runs in each frame.</summary>
    public void Update()
    {
        if (!Input.alt && !Input.GetMouseButton(0))
            isDisabled = false;
        var isHeld = Input.GetMouseButton(0) && (needsNoAlt || Input.GetKey(Key.LeftAlt) && !isDisabled);
        // Something else can lie over the timeline.
        if (
            isHeld
            && !isStarted
            && (Input.GetMouseButtonDown(0) || Input.GetKeyDown(Key.LeftAlt))
            && EventSystem.IsPointedAt(timeline.scrollRect.gameObject)
            && !timeline.isDraggingBlocks
        )
            Begin(Input.mousePosition);
        if (isStarted && isHeld)
            Continue(Input.mousePosition);
        else if (isStarted)
            End();
    }

    /// <summary>A drag of the left button begins between the blocks.</summary>
    public void BeginDrag(Vector2 pointer)
    {
        needsNoAlt = true;
        if (!isStarted)
            Begin(pointer);
    }

    /// <summary>Ends the box without selecting what is in it.</summary>
    public void Cancel()
    {
        if (!isStarted)
            return;
        foreach (var block in marked)
            if (!block.selected)
            {
                block.ShowAsDeselected();
                timeline.Redraw(block);
            }
        marked.Clear();
        End();
    }

    private void Begin(Vector2 pointer)
    {
        var view = timeline.scrollRect.viewport;
        if (!Input.shift)
            model.selection.DeselectAllEventControls(sound: false);
        isStarted = true;
        marked.Clear();
        corner = timeline.PlaceOf(pointer);
        // A box that begins near an edge doesn't scroll at once.
        var share = (view.ScreenToLocal(pointer).X - view.rect.xMin) / view.width;
        leftArea = Math.Min(DefaultScrollAreaWidthPercentage, share);
        rightArea = Math.Min(DefaultScrollAreaWidthPercentage, 1 - share);
    }

    private void Continue(Vector2 pointer)
    {
        Scroll(pointer);
        var other = Vector2.Clamp(timeline.PlaceOf(pointer), Vector2.Zero, timeline.scrollRect.content.size);
        var (low, high) = (Vector2.Min(corner, other), Vector2.Max(corner, other));
        Draw(low - timeline.scrollRect.Offset, high - low);
        Mark(low, high);
    }

    private void End()
    {
        isStarted = needsNoAlt = false;
        drawing.Clear();
        foreach (var block in marked)
            if (!block.isDeleted && !block.selected)
                model.selection.AddEventControlToSelection(block, sound: false);
        marked.Clear();
    }

    private void Scroll(Vector2 pointer)
    {
        var view = timeline.scrollRect.viewport;
        var share = (view.ScreenToLocal(pointer).X - view.rect.xMin) / view.width;
        var speed = Speed(share - (1 - rightArea), rightArea) - Speed(leftArea - share, leftArea);
        if (speed != 0)
            timeline.ScrollBy(speed * ScrollUnitsPerSecond * Time.unscaledDeltaTime);

        // At the very edge, the timeline scrolls at full speed.
        static float Speed(float depth, float area)
        {
            if (depth <= 0)
                return 0;
            return area - depth < MinScrollAreaWidthPercentage ? 1 : depth / area;
        }
    }

    private void Mark(Vector2 low, Vector2 high)
    {
        found.Clear();
        inside.Clear();
        timeline.FindBlocksIn(low, high, found);
        foreach (var block in found)
        {
            inside.Add(block);
            if (block.looksSelected)
                continue;
            block.ShowAsSelected(notBeingActuallySelected: true);
            marked.Add(block);
            timeline.Redraw(block);
            timeline.PlayPassiveSoundIfCooldown("sndEditorEventSelectAdditional");
        }
        if (Input.shift)
            return;
        for (var i = marked.Count - 1; i >= 0; i--)
        {
            var block = marked[i];
            if (inside.Contains(block))
                continue;
            marked.RemoveAt(i);
            if (block.selected)
                continue;
            block.ShowAsDeselected();
            timeline.Redraw(block);
            timeline.PlayPassiveSoundIfCooldown("sndEditorEventDeselect");
        }
    }

    private void Draw(Vector2 at, Vector2 size)
    {
        drawing.Clear();
        drawing.Add(at.X, at.Y, size.X, size.Y, Theme.Paper.WithAlpha(0.2f));
        drawing.Add(at.X, at.Y, size.X, 1, Theme.Paper);
        drawing.Add(at.X, at.Y + size.Y - 1, size.X, 1, Theme.Paper);
        drawing.Add(at.X, at.Y, 1, size.Y, Theme.Paper);
        drawing.Add(at.X + size.X - 1, at.Y, 1, size.Y, Theme.Paper);
        drawing.Show();
    }
}
