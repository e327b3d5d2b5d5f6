namespace Zomvara;

/// <summary>The café's side by the pool. Whoever goes out passes between the two pictures: the pool, and the wall with its panes.</summary>
public sealed class PoolCorner : ZVClass
{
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
