namespace Zomvara;

/// <summary>Where the pointer holds a block. The edges of beats stretch them, and the upper right corner repeats a oneshot.</summary>
public enum DraggingPosition
{
    Left,
    Middle,
    Right,
    TopRight,
}
