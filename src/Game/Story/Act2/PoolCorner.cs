namespace Zomvara;

/// <summary>
/// The wall of the café that looks out on the pool. The pool and the wall with its panes are two pictures, so that people outside can be drawn
/// between them.
/// </summary>
public sealed class PoolCorner : ZVClass
{
    /// <summary>The sorting order of people outside: before the pool, behind the wall.</summary>
    public const int OrderOutside = -4;

    private readonly CafeCorner pool = new("CafePool_View", order: OrderOutside - 2);
    private readonly CafeCorner wall = new("CafePool_Room");

    public bool isShown => wall.isShown;

    /// <param name="seconds">How long it takes until the other light has come.</param>
    public void Show(bool night, float seconds)
    {
        foreach (var part in (ReadOnlySpan<CafeCorner>)[pool, wall])
        {
            part.SetNight(night, seconds);
            part.Show(true);
        }
    }
}
