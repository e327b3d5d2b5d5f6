namespace Zomvara;

/// <summary>
/// The part of the desktop on which windows dance: the largest rectangle without gaps, as monitors may lie beside each other in any way.
/// Places on it count up and right from its lower left corner, those of the desktop down and right from its upper left one.
/// </summary>
public readonly record struct Stage(int left, int top, int right, int bottom)
{
    public Int2 size => (right - left, bottom - top);

    private long area => (long)(right - left) * (bottom - top);

    /// <summary>Converts the lower left corner of a window on the stage to its upper left one on the desktop.</summary>
    public Int2 ToDesktop(Int2 place, Int2 windowSize) => (left + place.x, bottom - place.y - windowSize.y);

    public Int2 FromDesktop(Int2 point) => (point.x - left, bottom - point.y);

    public bool Touches(Int2 place, Int2 windowSize) =>
        place.x < size.x && place.y < size.y && place.x + windowSize.x > 0 && place.y + windowSize.y > 0;

    /// <summary>Finds the stage on these monitors. It lies on the game's own one, or level with its middle.</summary>
    public static Stage Find(IReadOnlyList<Stage> monitors, int own)
    {
        if (monitors.Count == 0)
            return default;
        var best = default(Stage);
        var xs = Edges(monitors.SelectMany(static m => (int[])[m.left, m.right]));
        var ys = Edges(monitors.SelectMany(static m => (int[])[m.top, m.bottom]));
        foreach (var (left, right) in Pairs(xs))
        foreach (var (top, bottom) in Pairs(ys))
        {
            var stage = new Stage(left, top, right, bottom);
            if (stage.area > best.area && stage.Belongs(monitors[own]) && stage.IsCovered(monitors, xs, ys))
                best = stage;
        }
        return best;
    }

    private bool Belongs(Stage monitor)
    {
        var (x, y) = (monitor.left + (monitor.right - monitor.left) / 2, monitor.top + (monitor.bottom - monitor.top) / 2);
        var isAbove = left <= x && x <= right;
        var isBeside = top <= y && y <= bottom;
        return (isAbove || top <= monitor.top && bottom >= monitor.bottom) && (isBeside || left <= monitor.left && right >= monitor.right);
    }

    /// <summary>Between neighbouring edges a field lies wholly on a monitor, or on none.</summary>
    private bool IsCovered(IReadOnlyList<Stage> monitors, int[] xs, int[] ys)
    {
        foreach (var x in xs)
        foreach (var y in ys)
            if (
                x >= left
                && x < right
                && y >= top
                && y < bottom
                && !monitors.Any(m => m.left <= x && x < m.right && m.top <= y && y < m.bottom)
            )
                return false;
        return true;
    }

    private static int[] Edges(IEnumerable<int> all) => [.. all.Distinct().Order()];

    private static IEnumerable<(int From, int To)> Pairs(int[] edges)
    {
        for (var i = 0; i < edges.Length; i++)
        for (var j = i + 1; j < edges.Length; j++)
            yield return (edges[i], edges[j]);
    }
}
