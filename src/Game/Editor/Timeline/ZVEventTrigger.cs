namespace Zomvara;

/// <summary>Gets an event of the pointer.</summary>
public delegate void ZVPointerEventData(PointerEvent e);

/// <summary>Receives the pointer on an element of the editor. Others set its callbacks or derive from it.</summary>
public class ZVEventTrigger
    : ZVEditorBase,
        IPointerClick,
        IPointerEnter,
        IPointerExit,
        IPointerDown,
        IPointerUp,
        IPointerMove,
        IBeginDrag,
        IDrag,
        IEndDrag
{
    /// <summary>A drag that began here is going on.</summary>
    public bool isDragging;

    /// <summary>The frame of the last event, so that another control can ignore a second one in it.</summary>
    public int lastEventFrame = -1;

    public ZVPointerEventData? onClick;
    public ZVPointerEventData? onPointerEnter;
    public ZVPointerEventData? onPointerDown;
    public ZVPointerEventData? onPointerUp;
    public ZVPointerEventData? onPointerExit;
    public ZVPointerEventData? onBeginDrag;
    public ZVPointerEventData? onEndDrag;

    public virtual void OnBeginDrag(PointerEvent e)
    {
        isDragging = true;
        Pass(onBeginDrag, e);
    }

    public virtual void OnEndDrag(PointerEvent e)
    {
        isDragging = false;
        Pass(onEndDrag, e);
    }

    public virtual void OnPointerClick(PointerEvent e) => Pass(onClick, e);

    public virtual void OnPointerEnter(PointerEvent e) => Pass(onPointerEnter, e);

    public virtual void OnPointerExit(PointerEvent e) => Pass(onPointerExit, e);

    public virtual void OnPointerDown(PointerEvent e) => Pass(onPointerDown, e);

    public virtual void OnPointerUp(PointerEvent e) => Pass(onPointerUp, e);

    public virtual void OnPointerMove(PointerEvent e) { }

    public virtual void OnDrag(PointerEvent e) { }

    private void Pass(ZVPointerEventData? callback, PointerEvent e)
    {
        callback?.Invoke(e);
        lastEventFrame = Time.frameCount;
    }
}
