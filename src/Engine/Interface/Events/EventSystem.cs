using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Sends pointer events to the elements under the pointer, and keeps the selected object. On release the order is: up, click, end of drag.
/// </summary>
public static class EventSystem
{
    /// <summary>How many screen pixels the pointer moves before a press becomes a drag.</summary>
    public const float DragThresholdPixels = 5;

    /// <summary>The longest time between the two clicks of a double click.</summary>
    public const double DoubleClickSeconds = .5;

    /// <summary>Two clicks that are farther apart are no double click. A finger doesn't hit the same spot twice.</summary>
    private const float DoubleClickPixels = 24;

    private static readonly List<GameObject> hovered = [];
    private static readonly List<GameObject> leaving = [];
    private static readonly List<PointerHit> hits = [];
    private static readonly List<Canvas> order = [];
    private static PointerEvent hover = new();
    private static PointerEvent[] buttons = NewButtons();
    private static GameObject? selected_;
    private static Vector2 lastPosition = new(float.NaN);
    private static int lastDrawn;
    private static bool on = true;
    private static bool hadKeyboard;
    private static GameObject? runner;

    /// <summary>
    /// When false, elements get no pointer events, except for those of an open file list. <see cref="Input"/> still has the keys and
    /// buttons.
    /// </summary>
    public static bool enabled
    {
        get => on;
        set
        {
            if (on == value)
                return;
            on = value;
            if (!value)
                LeaveAll();
        }
    }

    /// <summary>The selected object, of which there is one in the whole interface. Null clears the selection.</summary>
    public static GameObject? selected
    {
        get => selected_.Exists() ? selected_ : null;
        set
        {
            if (selected_ == value)
                return;
            var old = selected_;
            selected_ = value;
            if (old is not null)
                Tell<ISelectionChange>(old, hover, static (h, _) => h.OnSelectionChange(selected: false), inactiveToo: true);
            // A handler may have selected another object meanwhile.
            if (value is not null && selected_ == value)
                Tell<ISelectionChange>(value, hover, static (h, _) => h.OnSelectionChange(selected: true), inactiveToo: true);
        }
    }

    /// <summary>True if a text field is selected, with or without a caret.</summary>
    public static bool isTyping => selected?.GetComponent<InputField>() is not null;

    /// <summary>The topmost element under the pointer in this frame, also for those who ask before the elements get their events.</summary>
    public static GameObject? pointed
    {
        get
        {
            var position = Input.mousePosition;
            if (!on || !Input.isPointerInside || float.IsNaN(lastPosition.X) || position == lastPosition)
                return hovered.Count > 0 ? hovered[0] : null;
            HitTest(position, hits);
            return hits.Count > 0 ? hits[0].gameObject : null;
        }
    }

    /// <summary>True if the pointer is over this object or one of its children.</summary>
    public static bool IsPointedAt(GameObject o) => hovered.Contains(o);

    /// <summary>All elements under a point of the screen that catch the pointer, topmost first.</summary>
    public static void HitTest(Vector2 screen, List<PointerHit> into)
    {
        into.Clear();
        order.Clear();
        for (var i = 0; i < Canvas.All.Count; i++)
            order.Add(Canvas.All[i]);
        if (order.Count > 1)
            order.Sort(static (a, b) => Compare(b, a));
        foreach (var canvas in order)
            canvas.CollectHits(screen, into);
    }

    public static List<PointerHit> HitTest(Vector2 screen)
    {
        var found = new List<PointerHit>();
        HitTest(screen, found);
        return found;
    }

    /// <summary>
    /// Sends an event to the nearest handler from an object upwards, and returns the handler's object. Code can also use it for simulated
    /// events.
    /// </summary>
    public static GameObject? Send<T>(GameObject? from, PointerEvent e, Action<T, PointerEvent> call)
        where T : class
    {
        var handler = FindHandler<T>(from);
        if (handler is not null)
            Tell(handler, e, call);
        return handler;
    }

    /// <summary>The nearest object, from this one upwards, that handles this kind of event.</summary>
    public static GameObject? FindHandler<T>(GameObject? from)
        where T : class
    {
        for (var t = from.Exists() ? from.transform : null; t is not null; t = t.parent)
        {
            var components = t.gameObject.Components;
            for (var i = 0; i < components.Count; i++)
                if (components[i] is T && components[i].isActiveAndEnabled)
                    return t.gameObject;
        }
        return null;
    }

    /// <summary>Simulates a click by the player: down, up and click.</summary>
    /// <param name="position">Where on the screen. Usually, this is where the pointer is.</param>
    public static void Click(GameObject target, int button = 0, Vector2? position = null)
    {
        var e = new PointerEvent
        {
            button = button,
            frame = Time.frameCount,
            clickCount = 1,
            target = target,
            position = position ?? hover.position,
        };
        Send<IPointerDown>(target, e, static (h, e) => h.OnPointerDown(e));
        Send<IPointerUp>(target, e, static (h, e) => h.OnPointerUp(e));
        Send<IPointerClick>(target, e, static (h, e) => h.OnPointerClick(e));
    }

    internal static void EnsureRunning()
    {
        if (runner.Exists())
            return;
        runner = new GameObject("EventSystem");
        runner.AddComponent<EventRunner>();
        runner.SurviveSceneLoads();
    }

    internal static void ResetStatics()
    {
        hovered.Clear();
        hits.Clear();
        order.Clear();
        hover = new PointerEvent();
        buttons = NewButtons();
        selected_ = null;
        runner = null;
        lastPosition = new Vector2(float.NaN);
        lastDrawn = 0;
        on = true;
        hadKeyboard = false;
    }

    /// <summary>Must be called when an element is hidden or destroyed. It ends hovering and selection.</summary>
    internal static void NoteHidden(GameObject o)
    {
        if (hovered.Remove(o))
            Tell<IPointerExit>(o, hover, static (h, e) => h.OnPointerExit(e), inactiveToo: true);
        if (selected_ == o)
            selected = null;
    }

    internal static void RunFrame()
    {
        var position = Input.mousePosition;
        // Until the mouse has moved for the first time, its position is unknown.
        if (!on && Input.Listener is null || position == Vector2.Zero && float.IsNaN(lastPosition.X))
            return;
        var moved = position != lastPosition;
        // When the pointer comes back, elements get their events again.
        if (!Input.isPointerInside)
        {
            hover.target = null;
            lastDrawn = 0;
        }
        else if (CanvasesChanged() | moved)
        {
            HitTest(position, hits);
            hover.target = hits.Count > 0 ? hits[0].gameObject : null;
        }
        Fill(hover, position, moved);
        UpdateHover();
        if (moved)
            FollowPointer();
        if (moved && !float.IsNaN(lastPosition.X))
            Send<IPointerMove>(hover.target, hover, static (h, e) => h.OnPointerMove(e));
        foreach (var e in buttons)
        {
            Fill(e, position, moved);
            e.target = hover.target;
            var (held, up) = (Input.GetMouseButton(e.button), Input.GetMouseButtonUp(e.button));
            // The button was released and pressed again within one frame.
            if (up && held)
                Release(e);
            if (Input.GetMouseButtonDown(e.button))
                Press(e);
            Drag(e, moved);
            if (up && !held)
                Release(e);
        }
        if (Input.mouseScroll != Vector2.Zero)
        {
            hover.scroll = Input.mouseScroll;
            Send<IWheel>(hover.target, hover, static (h, e) => h.OnWheel(e));
            hover.scroll = default;
        }
        lastPosition = position;
        hadKeyboard = App.isFocused;
    }

    private static void Fill(PointerEvent e, Vector2 position, bool moved)
    {
        e.position = position;
        e.delta = moved && !float.IsNaN(lastPosition.X) ? position - lastPosition : Vector2.Zero;
        e.frame = Time.frameCount;
    }

    /// <summary>True if any canvas has changed, so that another element may be under a resting pointer.</summary>
    private static bool CanvasesChanged()
    {
        var sum = Canvas.All.Count;
        for (var i = 0; i < Canvas.All.Count; i++)
        {
            Canvas.All[i].Refresh();
            sum = sum * 31 + Canvas.All[i].drawVersion;
        }
        if (sum == lastDrawn)
            return false;
        lastDrawn = sum;
        return true;
    }

    /// <summary>
    /// Sends exit events to the objects that the pointer has left, from the innermost up, and then enter events to the new ones.
    /// </summary>
    private static void UpdateHover()
    {
        if (hovered.Count > 0 ? hovered[0] == hover.target : hover.target is null)
            return;
        leaving.Clear();
        foreach (var o in hovered)
            if (!IsAbove(o, hover.target))
                leaving.Add(o);
        // A handler may disable the event system, which empties this list during the loop.
        while (leaving.Count > 0)
        {
            var o = leaving[0];
            leaving.RemoveAt(0);
            hovered.Remove(o);
            if (o.Exists())
                Tell<IPointerExit>(o, hover, static (h, e) => h.OnPointerExit(e));
        }
        if (!hover.target.Exists())
            return;
        var at = 0;
        for (Transform? t = hover.target.transform; t is not null; t = t.parent)
        {
            if (hovered.Contains(t.gameObject))
                break;
            hovered.Insert(Math.Min(at++, hovered.Count), t.gameObject);
            Tell<IPointerEnter>(t.gameObject, hover, static (h, e) => h.OnPointerEnter(e));
        }
        // What has appeared under a resting pointer doesn't look chosen beside the button that is.
        if (hover.delta == Vector2.Zero && selected?.GetComponent<Selectable>() is { isChosenByKeys: true } and not InputField)
            LeavePointed();
    }

    /// <summary>Must be called when keys choose a widget: one under a resting pointer no longer looks chosen.</summary>
    internal static void LeavePointed()
    {
        foreach (var o in hovered)
            if (o != selected_ && o.GetComponent<Selectable>() is { } widget)
                widget.ShowPointer(isOver: false);
    }

    /// <summary>When the pointer moves over a widget, it takes over what keys have chosen. So only one looks chosen, and Return presses that.</summary>
    private static void FollowPointer()
    {
        foreach (var o in hovered)
        {
            if (o.GetComponent<Selectable>() is not { } widget)
                continue;
            widget.ShowPointer(isOver: true);
            var takesOver = widget is Button { canBeSelected: true, isInteractable: true };
            if (takesOver && selected?.GetComponent<Selectable>() is { isChosenByKeys: true } and not InputField)
                widget.Select();
            return;
        }
    }

    private static bool IsAbove(GameObject o, GameObject? below)
    {
        for (var t = below.Exists() ? below.transform : null; t is not null; t = t.parent)
            if (t.gameObject == o)
                return true;
        return false;
    }

    private static void Press(PointerEvent e)
    {
        var clicked = FindHandler<IPointerClick>(e.target);
        if (IsRestOfDoubleClick(e, clicked))
            return;
        var isNear = Vector2.Distance(e.position, e.pressPosition) < DoubleClickPixels;
        e.pressPosition = e.position;
        e.dragging = false;
        e.MayClick = true;
        FollowPointer();
        // A press on something that can't be selected ends the selection.
        if (selected is { } before && FindHandler<ISelectionChange>(e.target) != before)
            selected = null;
        e.Clicked = clicked;
        e.Dragged = FindHandler<IDrag>(e.target);
        var isSoon = Time.unscaledTime - e.LastClickTime < DoubleClickSeconds;
        var quick = e.Clicked is not null && e.Clicked == e.LastClicked && isSoon && isNear;
        e.clickCount = quick ? e.clickCount + 1 : 1;
        e.LastClicked = e.Clicked;
        e.SecondsUntilNextClick = WaitAfter(e.Clicked);
        e.LastClickTime = Time.unscaledTime;
        e.Pressed = Send<IPointerDown>(e.target, e, static (h, e) => h.OnPointerDown(e)) ?? e.Clicked;
    }

    /// <summary>The second click of a double click is meant for what the first one hit, and not for what has come under the pointer since then.</summary>
    private static bool IsRestOfDoubleClick(PointerEvent e, GameObject? clicked)
    {
        if (Vector2.Distance(e.position, e.pressPosition) >= DragThresholdPixels)
            return false;
        var wait = e.SecondsUntilNextClick ?? (clicked == e.LastClicked ? 0 : DoubleClickSeconds);
        return Time.unscaledTime - e.LastClickTime < wait;
    }

    private static double? WaitAfter(GameObject? clicked)
    {
        double? wait = null;
        if (clicked is not null)
            foreach (var component in clicked.Components)
                if (component is IPointerClick { secondsUntilNextClick: { } seconds })
                    wait = Math.Max(wait ?? 0, seconds);
        return wait;
    }

    private static void Drag(PointerEvent e, bool moved)
    {
        if (e.Dragged is null || !moved)
            return;
        if (!e.Dragged.Exists())
        {
            e.Dragged = null;
            e.dragging = false;
            return;
        }
        if (!e.dragging)
        {
            if ((e.position - e.pressPosition).Length() < DragThresholdPixels)
                return;
            e.dragging = true;
            Tell<IBeginDrag>(e.Dragged, e, static (h, e) => h.OnBeginDrag(e));
            // A drag of the list around a button releases the button without a click.
            if (e.Pressed != e.Dragged)
            {
                if (e.Pressed.Exists())
                    Tell<IPointerUp>(e.Pressed, e, static (h, e) => h.OnPointerUp(e));
                e.Pressed = null;
                e.MayClick = false;
            }
        }
        if (e.Dragged.Exists())
            Tell<IDrag>(e.Dragged, e, static (h, e) => h.OnDrag(e));
    }

    private static void Release(PointerEvent e)
    {
        if (e.Pressed.Exists())
            Tell<IPointerUp>(e.Pressed, e, static (h, e) => h.OnPointerUp(e));
        // When the window loses the focus, all buttons are released, which is no click.
        if (e.MayClick && (App.isFocused || !hadKeyboard) && e.Clicked.Exists() && FindHandler<IPointerClick>(e.target) == e.Clicked)
            Tell<IPointerClick>(e.Clicked, e, static (h, e) => h.OnPointerClick(e));
        if (e.dragging && e.Dragged.Exists())
            Tell<IEndDrag>(e.Dragged, e, static (h, e) => h.OnEndDrag(e));
        e.dragging = false;
        e.MayClick = false;
        e.Pressed = e.Clicked = e.Dragged = null;
    }

    /// <summary>Ends hovering and drags, as when the pointer leaves the window.</summary>
    private static void LeaveAll()
    {
        hover.target = null;
        UpdateHover();
        foreach (var e in buttons)
        {
            e.MayClick = false;
            e.target = null;
            Release(e);
        }
        lastPosition = new Vector2(float.NaN);
    }

    private static void Tell<T>(GameObject o, PointerEvent e, Action<T, PointerEvent> call, bool inactiveToo = false)
        where T : class
    {
        var components = o.Components;
        var before = Scenes.Current;
        Scenes.Current = o.scene;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not T handler || !inactiveToo && !components[i].isActiveAndEnabled)
                continue;
            try
            {
                call(handler, e);
            }
            catch (Exception problem)
            {
                Log.Exception(problem, handler);
            }
        }
        Scenes.Current = before;
    }

    /// <summary>Compares two canvases by which one lies above: those on the screen above those of cameras, then by drawing order.</summary>
    private static int Compare(Canvas a, Canvas b)
    {
        if (a.mode == CanvasMode.Screen != (b.mode == CanvasMode.Screen))
            return a.mode == CanvasMode.Screen ? 1 : -1;
        if (a.camera is { } p && b.camera is { } q && p.depth != q.depth)
            return p.depth.CompareTo(q.depth);
        if (a.sortingLayer != b.sortingLayer)
            return a.sortingLayer.CompareTo(b.sortingLayer);
        return a.sortingOrder != b.sortingOrder ? a.sortingOrder.CompareTo(b.sortingOrder) : a.Age.CompareTo(b.Age);
    }

    private static PointerEvent[] NewButtons() => [new() { button = 0 }, new() { button = 1 }, new() { button = 2 }];

    /// <summary>Runs the event system as one of the frame's steps.</summary>
    private sealed class EventRunner : Component
    {
        protected internal override int FrameOrder => -90;

        protected override void OnFrame()
        {
            base.OnFrame();
            // While one scene gets all input, new objects of the handlers belong to it.
            if (Input.Listener is { } listener)
                Scenes.Current = listener;
            EventSystem.RunFrame();
        }
    }
}
