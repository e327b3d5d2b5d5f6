namespace Zomvara.Engine;

/// <summary>
/// Finds phrases in Japanese, which writes no blanks. It has no dictionary: a phrase usually begins where the script changes after kana, or
/// after a particle. A place that it overlooks costs little, so in doubt it says no. In Chinese it finds punctuation and foreign words.
/// </summary>
internal static class JapanesePhrases
{
    private const char FirstHiragana = '\u3041';
    private const char LastHiragana = '\u309F';
    private const string Pauses = "、。，．！？：；…";
    private const string ClosingBrackets = "）」』】〕》〉";
    private const string Openings = "（「『【〔《〈";

    // "お医者さん", "ご飯": these belong to the word that follows.
    private const string Politeness = "おご";

    // "取り消す", "受け皿": after a Chinese character, these join it to the next one.
    private const string Joints = "えきぎけげしじせちつねびべみめりれ";

    // These Chinese words belong to the one before.
    private const string ChineseParticles = "的了吗嗎呢吧";

    // Each particle with the kana that may follow it inside a word or another particle: "では", "上がる", "落とす".
    private static readonly (char Particle, string Continued)[] particles =
    [
        ('は', "、"),
        ('が', "るりっられろえし"),
        ('に', "はもな"),
        ('で', "すしはもきせなるてあ"),
        ('と', "すしさはもか"),
        ('も', "るりっらしう"),
        ('の', "はがにをでともかみばびぞ"),
        ('へ', "のは"),
    ];

    // "押して|ください", "見て|いる".
    private const string AfterTe = "くおいあほ";

    /// <summary>Whether the text has kana. Chinese has none.</summary>
    public static bool IsWrittenIn(string text) => text.AsSpan().ContainsAnyInRange(FirstHiragana, LastHiragana);

    /// <summary>Whether a reader pauses before this character.</summary>
    public static bool FollowsPause(ReadOnlySpan<char> text, int index) =>
        index > 0 && index < text.Length && Pauses.Contains(text[index - 1]);

    /// <summary>Whether a phrase begins with this character.</summary>
    public static bool BeginsAt(ReadOnlySpan<char> text, int index)
    {
        if (index < 1 || index >= text.Length)
            return false;
        var (last, next) = (text[index - 1], text[index]);
        if (Pauses.Contains(last) || Openings.Contains(next))
            return true;
        if (!IsHiragana(last))
            return (char.IsWhiteSpace(last) || ClosingBrackets.Contains(last)) && !JoinsWordBefore(next);
        var before = index > 1 ? text[index - 2] : ' ';
        if (!IsHiragana(next))
            return !Politeness.Contains(last) && !(IsKanji(before) && IsKanji(next) && Joints.Contains(last));
        return last switch
        {
            'を' => true,
            'て' => AfterTe.Contains(next),
            _ => EndsWord(before) && Array.Exists(particles, p => p.Particle == last && !p.Continued.Contains(next)),
        };
    }

    /// <summary>Whether a word begins with this character, because it is of another script than the one before. Numbers belong to their unit.</summary>
    public static bool BeginsWordAt(ReadOnlySpan<char> text, int index)
    {
        if (index < 1 || index >= text.Length)
            return false;
        var (last, next) = (text[index - 1], text[index]);
        return !IsHiragana(last) && !JoinsWordBefore(next) && !char.IsAsciiDigit(last) && IsKanji(last) != IsKanji(next);
    }

    private static bool JoinsWordBefore(char c) => IsHiragana(c) || ChineseParticles.Contains(c);

    private static bool EndsWord(char c) => c is '」' or '』' or ']' or 'ー' || (char.IsLetterOrDigit(c) && !IsHiragana(c));

    private static bool IsHiragana(char c) => c is >= FirstHiragana and <= LastHiragana;

    private static bool IsKanji(char c) => c is >= '\u4E00' and <= '\u9FFF' or '々';
}
