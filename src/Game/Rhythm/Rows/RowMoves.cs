namespace Zomvara;

/// <summary>The running tweens of one part of a row: a new one ends the old.</summary>
public sealed class RowMoves
{
    public Tween? x;
    public Tween? y;
    public Tween? scaleX;
    public Tween? scaleY;
}
