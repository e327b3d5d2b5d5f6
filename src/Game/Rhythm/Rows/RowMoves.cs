namespace Zomvara;

/// <summary>The tweens that move one part of a row. A new tween ends the one before it.</summary>
public sealed class RowMoves
{
    public Tween? x;
    public Tween? y;
    public Tween? scaleX;
    public Tween? scaleY;
}
