using System.Globalization;

namespace Zomvara;

public static class RXUtils
{
    /// <summary>From RRGGBB or RRGGBBAA without "#"; less than that is black, and other letters fail.</summary>
    public static Color HexToColor(string? text)
    {
        if (text is null || text.Length < 6)
            return Color.black;
        return new Color(Part(0), Part(2), Part(4), text.Length >= 8 ? Part(6) : 1);

        float Part(int at) => byte.Parse(text.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    /// <summary>"#RRGGBB". Parts are cut, not rounded: half is 7F.</summary>
    public static string ToHex(Color color)
    {
        return $"#{Part(color.r):X2}{Part(color.g):X2}{Part(color.b):X2}";

        static int Part(float value) => (int)(Math.Clamp(value, 0, 1) * 255);
    }
}
