using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// The data of a pointer event. The same object is used again for later events of the button, so keep its values and not the object.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>0 left, 1 right, 2 middle; -1 for events without a button.</summary>
    public int button { get; init; } = -1;

    /// <summary>Screen pixels from the lower left.</summary>
    public Vector2 position { get; set; }

    /// <summary>The position where the button was pressed.</summary>
    public Vector2 pressPosition { get; set; }

    /// <summary>The movement since the last frame.</summary>
    public Vector2 delta { get; set; }
    public Vector2 scroll { get; set; }

    /// <summary>1 for a single click, 2 for the second click of a double click, and so on.</summary>
    public int clickCount { get; set; }
    public int frame { get; set; }

    /// <summary>True during a drag.</summary>
    public bool dragging { get; set; }

    /// <summary>The topmost element under the pointer.</summary>
    public GameObject? target { get; set; }

    // The objects that were under the pointer when the button was pressed, by the events that they handle
    internal GameObject? Pressed;
    internal GameObject? Clicked;
    internal GameObject? Dragged;
    internal GameObject? LastClicked;
    internal bool MayClick;

    internal double LastClickTime = double.MinValue;
    internal double? SecondsUntilNextClick;
}
