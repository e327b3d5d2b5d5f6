using System.Globalization;

namespace Zomvara;

/// <summary>Numbers as files and players write them: "." as decimal point on every system, seven significant digits.</summary>
public static class NumberText
{
    private const int Digits = 7;

    /// <summary>Files take a number without a point for a whole one, and a whole number with an exponent reads as 0.</summary>
    private const string LargeFormat = "0.0#####E+00";
    private const int ExactDigits = 15; // a double holds that many decimal digits, and powers of ten up to 22, without a loss

    private static readonly double[] powers =
    [
        .. Enumerable.Range(0, 23).Select(i => double.Parse($"1e{i}", CultureInfo.InvariantCulture)),
    ];

    public static string Write(float number)
    {
        Span<char> text = stackalloc char[24];
        return text[..Write(number, text)].ToString();
    }

    /// <summary>
    /// Writes a number like the format "G7", only faster, and large ones always with a point. Infinity and NaN become 0. Returns the length.
    /// </summary>
    public static int Write(float number, Span<char> to)
    {
        if (!float.IsFinite(number))
            number = 0;
        var size = Math.Abs(number);
        if (size < 1e7f && size == (int)size)
        {
            ((int)number).TryFormat(to, out var whole, default, CultureInfo.InvariantCulture);
            return whole;
        }
        if (size is < 1e-4f or >= 1e7f)
        {
            number.TryFormat(to, out var general, size < 1 ? "G7" : LargeFormat, CultureInfo.InvariantCulture);
            return general;
        }
        // A float times a power of ten up to 10 is exact in a double, so this rounds as the slow way does.
        var places = Digits - 1;
        for (var limit = 10f; size >= limit; limit *= 10)
            places--;
        for (var limit = 1d; size < limit; limit /= 10)
            places++;
        var digits = (long)Math.Round(size * powers[places]);
        while (places > 0 && digits % 10 == 0)
        {
            digits /= 10;
            places--;
        }
        return WriteDigits(digits, places, number < 0, to);
    }

    /// <summary>Reads a number. Infinity is none: it would spread to times and positions, and nothing could set them right again.</summary>
    public static bool TryRead(string? text, out float number) =>
        float.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out number)
        && float.IsFinite(number);

    /// <summary>A number with a point; 0 when it cannot be read or is too large for a float.</summary>
    internal static double ReadDouble(ReadOnlySpan<char> text)
    {
        long digits = 0;
        int seen = 0,
            places = 0,
            i = text[0] == '-' ? 1 : 0;
        var point = false;
        for (; i < text.Length; i++)
        {
            if (char.IsAsciiDigit(text[i]))
            {
                digits = digits * 10 + text[i] - '0';
                seen++;
                if (point)
                    places++;
            }
            else if (text[i] == '.' && !point)
                point = true;
            else
                break;
            if (seen > ExactDigits)
                break;
        }
        if (i == text.Length && seen > 0)
            return (text[0] == '-' ? -digits : digits) / powers[places];
        var readable = double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        return readable && float.IsFinite((float)number) ? number : 0;
    }

    private static int WriteDigits(long digits, int places, bool negative, Span<char> to)
    {
        Span<char> all = stackalloc char[20];
        digits.TryFormat(all, out var length, default, CultureInfo.InvariantCulture);
        var at = 0;
        if (negative)
            to[at++] = '-';
        var before = length - places;
        if (before > 0)
        {
            all[..before].CopyTo(to[at..]);
            at += before;
        }
        else
            to[at++] = '0';
        if (places <= 0)
            return at;
        to[at++] = '.';
        for (; before < 0; before++)
            to[at++] = '0';
        all[before..length].CopyTo(to[at..]);
        return at + length - before;
    }
}
