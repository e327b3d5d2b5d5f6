using System.Collections.Frozen;

namespace Zomvara.Engine;

/// <summary>Removes accents from letters, and compares names as players expect. Without ICU, .NET can do neither.</summary>
public static class PlainLetters
{
    private static readonly FrozenDictionary<char, char> plain = (
        "AÀÁÂÃÄÅĀĂĄ CÇĆĈĊČ DĎĐ EÈÉÊËĒĔĖĘĚ GĜĞĠĢ HĤĦ IÌÍÎÏĨĪĬĮİ JĴ KĶ LĹĻĽĿŁ NÑŃŅŇ OÒÓÔÕÖØŌŎŐ RŔŖŘ SŚŜŞŠȘ TŢŤŦȚ UÙÚÛÜŨŪŬŮŰŲ WŴ YÝŶŸ ZŹŻŽ "
        + "ΑΆ ΕΈ ΗΉ ΙΊΪ ΟΌ ΥΎΫ ΩΏ ГҐ ЕЁ ИЙ ІЇ iı"
    )
        .Split(' ')
        .SelectMany(row => row.Skip(1).SelectMany(c => new[] { (c, row[0]), (char.ToLowerInvariant(c), char.ToLowerInvariant(row[0])) }))
        .DistinctBy(pair => pair.Item1)
        .ToFrozenDictionary(pair => pair.Item1, pair => pair.Item2);

    public static char Of(char c) => c < 128 ? c : plain.GetValueOrDefault(c, c);

    /// <summary>A letter, digit or blank in its usual width. Japanese keyboards have wide ones, too.</summary>
    public static char Narrow(char c) =>
        c switch
        {
            '\u3000' => ' ',
            >= '\uFF01' and <= '\uFF5E' => (char)(c - '\uFF01' + '!'),
            _ => c,
        };

    /// <summary>A character of a number, however a Japanese keyboard writes it: "ー１。５".</summary>
    public static char InNumber(char c) =>
        c switch
        {
            'ー' or '−' => '-',
            '。' => '.',
            '、' => ',',
            _ => Narrow(c),
        };

    /// <summary>Compares two names. It ignores case and accents, and puts "Ward 2" before "Ward 10".</summary>
    public static int Compare(string a, string b)
    {
        int i = 0;
        int j = 0;
        while (i < a.Length && j < b.Length)
        {
            var by =
                char.IsAsciiDigit(a[i]) && char.IsAsciiDigit(b[j])
                    ? CompareNumbers(Number(a, ref i), Number(b, ref j))
                    : char.ToUpperInvariant(Of(a[i++])).CompareTo(char.ToUpperInvariant(Of(b[j++])));
            if (by != 0)
                return by;
        }
        var left = (a.Length - i).CompareTo(b.Length - j);
        return left != 0 ? left : string.CompareOrdinal(a, b);
    }

    private static ReadOnlySpan<char> Number(string text, ref int at)
    {
        var start = at;
        while (at < text.Length && char.IsAsciiDigit(text[at]))
            at++;
        return text.AsSpan(start, at - start).TrimStart('0');
    }

    private static int CompareNumbers(ReadOnlySpan<char> a, ReadOnlySpan<char> b) =>
        a.Length != b.Length ? a.Length.CompareTo(b.Length) : a.SequenceCompareTo(b);
}
