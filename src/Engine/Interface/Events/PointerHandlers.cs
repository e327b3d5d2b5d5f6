namespace Zomvara.Engine;

// An event goes to the nearest object, from the one that was met upwards, with a component that handles this kind. All of them on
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

/// <summary>Down and up on the same handler.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent e);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent e);
}

/// <summary>Goes on outside the element and until the button is let go. Whoever drags implements this one.</summary>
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

/// <summary>Became the selected object, or is it no longer.</summary>
public interface ISelectionChange
{
    void OnSelectionChange(bool selected);
}
