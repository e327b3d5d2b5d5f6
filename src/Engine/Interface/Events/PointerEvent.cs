using System.Numerics;

namespace Zomvara.Engine;

/// <summary>What a handler learns of the pointer. One lives on for each button: keep its values, not the event.</summary>
public sealed class PointerEvent
{
    /// <summary>0 left, 1 right, 2 middle; -1 for events without a button.</summary>
    public int button { get; init; } = -1;

    /// <summary>Screen pixels from the lower left.</summary>
    public Vector2 position { get; set; }

    /// <summary>Where the button went down.</summary>
    public Vector2 pressPosition { get; set; }

    /// <summary>The way since the last frame.</summary>
    public Vector2 delta { get; set; }
    public Vector2 scroll { get; set; }

    /// <summary>1, or 2 for the second click of a double click, and so on.</summary>
    public int clickCount { get; set; }
    public int frame { get; set; }

    /// <summary>The button is held and a drag has begun.</summary>
    public bool dragging { get; set; }

    /// <summary>The topmost element under the pointer.</summary>
    public GameObject? target { get; set; }

    // What the button went down on.

    // What the button went down on.
    internal GameObject? Pressed;

    // What the button went down on.
    internal GameObject? Clicked;

    // What the button went down on.
    internal GameObject? Dragged;

    // What the button went down on.
    internal GameObject? LastClicked;
    internal bool MayClick;
    internal double LastClickTime = double.MinValue;
}
