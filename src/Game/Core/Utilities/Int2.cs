namespace Zomvara;

/// <summary>A pair of whole numbers.</summary>
public struct Int2(int x, int y)
{
    public int x = x;
    public int y = y;

    public int[] asArray
    {
        readonly get => [x, y];
        set => (x, y) = (value[0], value[1]);
    }

    public override readonly string ToString() => $"x: {x} y: {y}";
}
