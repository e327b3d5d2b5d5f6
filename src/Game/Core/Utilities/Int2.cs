namespace Zomvara;

/// <summary>A pair of whole numbers.</summary>
public struct Int2(int x, int y)
{
    public int x = x;
    public int y = y;

    public int[] asArray
    {
        readonly get => [x, y];
        set
        {
            x = value[0];
            y = value[1];
        }
    }

    public override readonly string ToString() => $"x: {x} y: {y}";
}
