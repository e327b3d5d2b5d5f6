/*
 * Converts colours to hue, saturation and lightness and back. From goes through linear RGB, XYZ
 * and the u and v axes to a chroma and hue; ToColor takes the same steps in reverse. Both scale
 * saturation by MaxChroma, so they must keep sharing it to stay inverse. Alpha is not carried
 * through.
 */
namespace Zomvara;

/// <summary>Hue (degrees), saturation and lightness (0 to 100) as the eye sees them: equal steps look equal.</summary>
public static class HSLuv
{
    /// <summary>
    /// Subtracting RefU and RefV puts greys at u = v = 0, where chroma is 0.
    /// </summary>
    private const double RefU = 0.19783000664283;
    private const double RefV = 0.46831999493879;
    private const double Kappa = 903.2962962;
    /// <summary>
    /// The two lightness formulas meet here: Epsilon times Kappa is about 8, the limit that ToColor
    /// tests.
    /// </summary>
    private const double Epsilon = 0.0088564516;

    private static readonly double[][] xyzToRgb =
    [
        [3.240969941904521, -1.537383177570093, -0.498610760293],
        [-0.96924363628087, 1.87596750150772, 0.041555057407175],
        [0.055630079696993, -0.20397695888897, 1.056971514242878],
    ];

    private static readonly double[][] rgbToXyz =
    [
        [0.41239079926595, 0.35758433938387, 0.18048078840183],
        [0.21263900587151, 0.71516867876775, 0.072192315360733],
        [0.019330818715591, 0.11919477979462, 0.95053215224966],
    ];

    public static (double h, double s, double l) From(Color color)
    {
        var (x, y, z) = Multiply(rgbToXyz, ToLinear(color.r), ToLinear(color.g), ToLinear(color.b));
        var l = y <= Epsilon ? y * Kappa : 116 * Math.Cbrt(y) - 16;
        // Black must leave early, because sum would be 0 and the divisions below would give NaN.
        if (l < 1e-8)
            return (0, 0, 0);
        var sum = x + 15 * y + 3 * z;
        var (u, v) = (13 * l * (4 * x / sum - RefU), 13 * l * (9 * y / sum - RefV));
        var chroma = Math.Sqrt(u * u + v * v);
        // Greys get hue 0, as their angle would be rounding noise. Atan2 can be negative, so -90
        // becomes 270.
        var hue = chroma < 1e-8 ? 0 : (Math.Atan2(v, u) * 180 / Math.PI + 360) % 360;
        return l > 99.9999999 ? (hue, 0, 100) : (hue, chroma / MaxChroma(l, hue) * 100, l);
    }

    public static Color ToColor(double h, double s, double l)
    {
        // Both ends return early: near white the chroma limit shrinks towards 0, and at black the
        // division by l fails.
        if (l > 99.9999999)
            return Color.white;
        if (l < 1e-8)
            return Color.black;
        var chroma = MaxChroma(l, h) / 100 * s;
        var angle = h / 180 * Math.PI;
        var (u, v) = (Math.Cos(angle) * chroma / (13 * l) + RefU, Math.Sin(angle) * chroma / (13 * l) + RefV);
        var y = l <= 8 ? l / Kappa : Math.Pow((l + 16) / 116, 3);
        var x = y * 9 * u / (4 * v);
        // The third argument is Z, solved from the u and v formulas in From.
        var (r, g, b) = Multiply(xyzToRgb, x, y, (9 * y - 15 * v * y - v * x) / (3 * v));
        return new Color(FromLinear(r), FromLinear(g), FromLinear(b));
    }

    /// <summary>The highest chroma that a screen can show at this lightness and hue.</summary>
    private static double MaxChroma(double l, double h)
    {
        var angle = h / 180 * Math.PI;
        var sub1 = Math.Pow(l + 16, 3) / 1560896;
        // The Y that belongs to this lightness, by the same two formulas as in ToColor.
        var sub2 = sub1 > Epsilon ? sub1 : l / Kappa;
        var max = double.MaxValue;
        foreach (var m in xyzToRgb)
            for (var edge = 0; edge < 2; edge++)
            {
                // Each channel reaches 0 (edge 0) or 1 (edge 1) along a straight line in the u, v
                // plane, with slope top1 / bottom and intercept top2 / bottom. The length is the
                // distance from grey to that line in the direction of the hue.
                var top1 = (284517 * m[0] - 94839 * m[2]) * sub2;
                var top2 = (838422 * m[2] + 769860 * m[1] + 731718 * m[0]) * l * sub2 - 769860 * edge * l;
                var bottom = (632260 * m[2] - 126452 * m[1]) * sub2 + 126452 * edge;
                var length = top2 / bottom / (Math.Sin(angle) - top1 / bottom * Math.Cos(angle));
                // Negative lengths lie behind the start. The nearest of the others is the limit.
                if (length >= 0)
                    max = Math.Min(max, length);
            }
        return max;
    }

    private static (double, double, double) Multiply(double[][] m, double a, double b, double c) =>
        (m[0][0] * a + m[0][1] * b + m[0][2] * c, m[1][0] * a + m[1][1] * b + m[1][2] * c, m[2][0] * a + m[2][1] * b + m[2][2] * c);

    private static double ToLinear(double c) => c > 0.04045 ? Math.Pow((c + 0.055) / 1.055, 2.4) : c / 12.92;

    /// <summary>
    /// Clamping catches results that fall slightly outside 0 to 1 at the edge of the displayable
    /// colours.
    /// </summary>
    private static float FromLinear(double c) => (float)Math.Clamp(c <= 0.0031308 ? 12.92 * c : 1.055 * Math.Pow(c, 1 / 2.4) - 0.055, 0, 1);
}
