namespace Zomvara.Engine;

// An event goes to the nearest object, from the one that was hit upwards, with a component that handles this kind. All of them on
// that object get it, in the order of the components.

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent e);
}

public interface IPointerMove
{
    void OnPointerMove(PointerEvent e);
}

public interface IPointerDown
{
    void OnPointerDown(PointerEvent e);
}

public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

/// <summary>The button was pressed and released over the same handler.</summary>
public interface IPointerClick
{
    /// <summary>
    /// How long the next click at the same place does nothing. Without a value, the handler takes each click, and anything else that comes under
    /// the pointer takes none that may be the second one of a double click.
    /// </summary>
    double? secondsUntilNextClick => null;

    void OnPointerClick(PointerEvent e);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent e);
}

/// <summary>Called for each movement of a drag, even outside the element. A component needs this interface to be dragged.</summary>
public interface IDrag
{
    void OnDrag(PointerEvent e);
}

public interface IEndDrag
{
    void OnEndDrag(PointerEvent e);
}

public interface IWheel
{
    void OnWheel(PointerEvent e);
}

/// <summary>The object was selected, or is no longer.</summary>
public interface ISelectionChange
{
    void OnSelectionChange(bool selected);
}
