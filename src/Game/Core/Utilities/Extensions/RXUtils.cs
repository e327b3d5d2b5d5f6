using System.Globalization;

namespace Zomvara;

public static class RXUtils
{
    /// <summary>Reads RRGGBB or RRGGBBAA, without "#". A shorter text gives black; other characters throw.</summary>
    public static Color HexToColor(string? text)
    {
        if (text is null || text.Length < 6)
            return Color.black;
        return new Color(Channel(0), Channel(2), Channel(4), text.Length >= 8 ? Channel(6) : 1);

        float Channel(int at) => byte.Parse(text.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    /// <summary>Writes "#RRGGBB". Channels are rounded down: 0.5 becomes 7F.</summary>
    public static string ToHex(Color color)
    {
        return $"#{Channel(color.r):X2}{Channel(color.g):X2}{Channel(color.b):X2}";

        static int Channel(float value) => (int)(Math.Clamp(value, 0, 1) * 255);
    }
}
