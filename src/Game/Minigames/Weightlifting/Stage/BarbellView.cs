using System.Numerics;

namespace Zomvara.RozezoZideruzedori;

/// <summary>The barbell as it is seen: the rod, and the plates at both ends.</summary>
public sealed class BarbellView : ZVBase
{
    /// <summary>How far the ends of the rod are from the middle.</summary>
    public const float EndX = 62;

    private const float RodWidth = 3;
    private const float ContourWidth = 5;
    private const int RodOrder = 6;

    private static readonly Color steel = Color.Rgb(0xD5DCEC);

    public WeightView p1 = null!;
    public WeightView p2 = null!;

    /// <summary>The line between the two sides, and its contour.</summary>
    public LineRenderer weightRod = null!;
    private LineRenderer contour = null!;

    public static BarbellView Make(Transform hall, Barbell barbell) =>
        GameObject.Assemble(() =>
        {
            var view = new GameObject("Barbell", hall).AddComponent<BarbellView>();
            view.contour = Line(view.transform, Theme.Ink, ContourWidth, RodOrder - 1);
            view.weightRod = Line(view.transform, steel, RodWidth, RodOrder);
            view.p1 = WeightView.Make(view.transform, barbell.p1Weight);
            view.p2 = WeightView.Make(view.transform, barbell.p2Weight);
            return view;
        });

    /// <summary>The height of the bar at a place between its ends.</summary>
    public float HeightAt(float x) => float.Lerp(p2.Position.Y, p1.Position.Y, (x + EndX) / (2 * EndX));

    /// <summary>Turns both sides along the bar.</summary>
    public void Follow()
    {
        var (right, left) = (p1.Position, p2.Position);
        var degrees = float.RadiansToDegrees(MathF.Atan2(right.Y - left.Y, right.X - left.X));
        p1.sprite.angle = p2.sprite.angle = degrees;
        SetPoints(contour, right, left);
        SetPoints(weightRod, right, left);
    }

    private static void SetPoints(LineRenderer line, Vector3 right, Vector3 left)
    {
        line.points[0] = right;
        line.points[1] = left;
    }

    private static LineRenderer Line(Transform parent, Color color, float width, int order)
    {
        var line = new GameObject("Rod", parent).AddComponent<LineRenderer>();
        line.points.AddRange([default, default]);
        line.color = color;
        line.width = width;
        line.sortingOrder = order;
        return line;
    }
}
