using System.Globalization;

namespace Zomvara;

/// <summary>Helpers for reading and writing values in level files.</summary>
public static partial class ZVEditorUtils
{
    private const string White = "ffffff";
    private const string Opaque = "ff";

    /// <summary>Escapes backslashes, quotes, tabs and line breaks.</summary>
    public static string EscapeTextForJSON(string? text)
    {
        var escaped = new LevelText((text?.Length ?? 0) + 16);
        escaped.AddQuoted(text);
        return escaped.ToString()[1..^1];
    }

    /// <summary>Reads a member of an enumeration by its name in any letter case, or by its number. Other texts give the member 0.</summary>
    public static T DecodeEnum<T>(JsonValue value)
        where T : struct, Enum => value.DecodeEnum<T>();

    /// <summary>Returns the text when it is a palette entry or a colour in hexadecimal digits. Anything else becomes white.</summary>
    public static string DecodeColor(string? value, bool hasAlpha)
    {
        if (value is null)
            throw new FormatException("The colour is no text.");
        if (
            value.StartsWith("pal", StringComparison.Ordinal)
            && int.TryParse(value.Replace("pal", ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out var index)
            && index is >= 0 and < ZVLevelData.ColorPaletteSize
        )
            return value;
        if (!StringIsValidHexColor(value))
            return hasAlpha ? White + Opaque : White;
        return hasAlpha && value.Length == White.Length ? value + Opaque : value;
    }

    /// <summary>True if white letters are easy to read on the colour.</summary>
    public static bool ColorIsDark(Color color)
    {
        const float half = 0.5f;
        return color.PerceivedBrightness() < half * half;
    }

    public static bool StringIsValidHexColor(string s) => s.Length is 6 or 8 && IsHex(s);

    public static bool StringIsValidHexColor(string s, bool hasAlpha) => s.Length == (hasAlpha ? 8 : 6) && IsHex(s);

    private static bool IsHex(string s) => uint.TryParse(s, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out _);
}
