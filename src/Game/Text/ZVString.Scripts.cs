using System.Text;

namespace Zomvara;

// Which script a text is written in, and where texts without blanks may break.
public static partial class ZVString
{
    /// <summary>A soft hyphen, which allows an invisible line break.</summary>
    public const string ZeroWidthSpace = "\u00AD";

    private const string CJKPunctuation = "\uFF0C\uFF01\uFF1F\uFF1B\uFF1A\uFF08\uFF09\uFF3B\uFF3D\u3010\u3011\u3002";

    public static bool IsCharacterChinese(char c) =>
        c is >= '\u4E00' and <= '\u9FFF' or >= '\u3400' and <= '\u4DBF' or >= '\uF900' and <= '\uFAFF';

    public static bool IsCharacterJapanese(char c) =>
        c is >= '\u30A0' and <= '\u30FF' or >= '\u31F0' and <= '\u31FF' or >= '\u3040' and <= '\u309F';

    public static bool IsCharacterKorean(char c) =>
        c is >= '\u3130' and <= '\u318F' or >= '\uAC00' and <= '\uD7FF' or >= '\u1100' and <= '\u11FF' or >= '\uA960' and <= '\uA97F';

    public static bool IsCharacterCJK(char c) => IsCharacterChinese(c) || IsCharacterJapanese(c) || IsCharacterKorean(c);

    public static bool StringHasChineseCharacters(string s) => s.Any(IsCharacterChinese);

    public static bool StringHasJapaneseCharacters(string s) => s.Any(IsCharacterJapanese);

    public static bool StringHasKoreanCharacters(string s) => s.Any(IsCharacterKorean);

    public static bool StringHasCJKCharacters(string s) => s.Any(IsCharacterCJK);

    public static bool CharIsCJKPunctuation(char c) => CJKPunctuation.Contains(c);

    public static string AddSpacesToChineseString(string s) => AddBreaks(s, " ", IsCharacterChinese);

    public static string AddSpacesToJapaneseString(string s) => AddBreaks(s, ZeroWidthSpace, IsCharacterJapanese);

    public static string Reverse(string s) => string.Concat(s.Reverse());

    /// <summary>Inserts breaks next to characters of a script. It checks only every second pair, in a text that grows meanwhile.</summary>
    private static string AddBreaks(string s, string between, Predicate<char> ofScript)
    {
        var text = new StringBuilder(s);
        for (var i = 0; i + 1 < text.Length; i += 2)
            if (!CharIsCJKPunctuation(text[i + 1]) && (ofScript(text[i]) || ofScript(text[i + 1])))
                text.Insert(i + 1, between);
        return text.ToString();
    }
}
