/*
 * Holds a colour as four floats and converts it to and from hex text and 32-bit integers.
 * Arithmetic works on the raw floats without limiting the channels, so results may leave the range
 * from 0 to 1; the limit is applied in Packed, through Byte. ToHex builds on Packed, while
 * TryParseHex reads the digits itself. The two integer layouts differ: Packed has red in the
 * lowest byte, the parsed number has it in the highest.
 */
using System.Globalization;
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A straight (not premultiplied) colour with channels from 0 to 1. Values for shaders may be larger.</summary>
public readonly record struct Color(float r, float g, float b, float a = 1)
{
    public static readonly Color white = new(1, 1, 1);
    public static readonly Color black = new(0, 0, 0);
    public static readonly Color clear = new(0, 0, 0, 0);
    public static readonly Color red = new(1, 0, 0);
    public static readonly Color green = new(0, 1, 0);
    public static readonly Color blue = new(0, 0, 1);
    public static readonly Color yellow = new(1, 1, 0);
    public static readonly Color gray = new(.5f, .5f, .5f);

    /// <summary>From 0xRRGGBB.</summary>
    public static Color Rgb(uint rgb, float a = 1) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, a);

    public Color WithAlpha(float alpha) => this with { a = alpha };

    public static Color Lerp(Color from, Color to, float k)
    {
        k = Math.Clamp(k, 0, 1);
        return LerpUnclamped(from, to, k);
    }

    /// <summary>
    /// A k outside 0 to 1 goes past the ends: a channel going from 0 to 1 with k = 1.5 gives 1.5.
    /// </summary>
    public static Color LerpUnclamped(Color from, Color to, float k) =>
        new(from.r + (to.r - from.r) * k, from.g + (to.g - from.g) * k, from.b + (to.b - from.b) * k, from.a + (to.a - from.a) * k);

    public static Color operator *(Color c, float k) => new(c.r * k, c.g * k, c.b * k, c.a * k);

    public static Color operator *(Color c, Color d) => new(c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a);

    public static Color operator +(Color c, Color d) => new(c.r + d.r, c.g + d.g, c.b + d.b, c.a + d.a);

    /// <summary>Reads RGB, RGBA, RRGGBB or RRGGBBAA, with or without "#".</summary>
    public static bool TryParseHex(ReadOnlySpan<char> text, out Color color)
    {
        // On failure the caller gets transparent black.
        color = default;
        if (text.StartsWith("#"))
            text = text[1..];
        Span<char> full = stackalloc char[8];
        if (text.Length is 3 or 4)
            for (var i = 0; i < text.Length; i++)
                full[2 * i] = full[2 * i + 1] = text[i];
        else if (text.Length is 6 or 8)
            text.CopyTo(full);
        else
            return false;
        // These forms carry no alpha, so the last two digits make the colour opaque: "#f80"
        // becomes "ff8800ff".
        if (text.Length is 3 or 6)
            full[6] = full[7] = 'f';
        if (!uint.TryParse(full, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var v))
            return false;
        color = new Color((v >> 24) / 255f, (v >> 16 & 255) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f);
        return true;
    }

    /// <summary>"RRGGBB", or "RRGGBBAA" when asked for alpha.</summary>
    public string ToHex(bool alpha = false)
    {
        var p = Packed;
        // Red is the lowest byte of p, so the bytes are printed from the bottom up. A channel
        // above 1 comes out as FF.
        var rgb = $"{p & 255:X2}{p >> 8 & 255:X2}{p >> 16 & 255:X2}";
        return alpha ? $"{rgb}{p >> 24:X2}" : rgb;
    }

    public Vector4 Vector => new(r, g, b, a);

    /// <summary>The colour with eight bits a channel and red in the lowest byte, as in textures and vertices.</summary>
    public uint Packed => Byte(r) | Byte(g) << 8 | Byte(b) << 16 | Byte(a) << 24;

    public static Color FromPacked(uint p) => new((p & 255) / 255f, (p >> 8 & 255) / 255f, (p >> 16 & 255) / 255f, (p >> 24) / 255f);

    /// <summary>
    /// The cast cuts off the fraction, so adding a half rounds to the nearest step: 0.5 gives 127.5
    /// + 0.5 = 128.
    /// </summary>
    private static uint Byte(float v) => (uint)(Math.Clamp(v, 0f, 1f) * 255 + .5f);
}
