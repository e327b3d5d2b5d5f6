using System.Text.Json;
using Tabulo;

namespace Zomvara;

/// <summary>How long the typing of a dialogue rests after each character.</summary>
public static class Punctuation
{
    private const string DelaysResource = "punctuationMarks";
    private const string ExceptionsKey = "dialogue.punctuationDelayExceptions";

    // Seconds after a character, on top of the usual time
    private static readonly Dictionary<char, float> delays = [];

    /// <summary>Words such as "Mr", after which a full stop is no end of a sentence.</summary>
    private static readonly List<string> exceptions = [];

    internal static void ResetStatics()
    {
        delays.Clear();
        exceptions.Clear();
    }

    /// <summary>Reads the tables once in the life of the game.</summary>
    public static void Load()
    {
        if (delays.Count == 0 && Resources.LoadText(DelaysResource) is { } text)
            foreach (var (mark, seconds) in JsonSerializer.Deserialize<Dictionary<string, float>>(text) ?? [])
                if (mark.Length > 0)
                    delays[mark[0]] = seconds;
        if (exceptions.Count == 0)
            exceptions.AddRange(
                Enum.GetValues<LangCode>()
                    .Select(static code => Localization.GetLocalizedString(ExceptionsKey, LangSection.Translations, code))
                    .Where(static words => words != ExceptionsKey)
                    .SelectMany(static words => words.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                    .Distinct()
            );
    }

    public static bool IsAnyPunctuationMark(string text, int index) =>
        delays.ContainsKey(text[index]) && !(text[index] == '.' && EndsInException(text.AsSpan(0, index)));

    /// <summary>
    /// The seconds before each character, and after the last one before the line counts as typed. Marks that follow each other make one
    /// pause, after the last of them.
    /// </summary>
    public static float[] Times(LineMarkup line, float timePerChar)
    {
        var text = line.colorlessText;
        var times = new float[text.Length + 1];
        for (var i = 0; i < text.Length; i++)
        {
            times[i + 1] = timePerChar;
            var runGoesOn = i + 1 < text.Length && IsAnyPunctuationMark(text, i + 1);
            if (IsAnyPunctuationMark(text, i) && !runGoesOn && !IsEllipsisInWord(text, i))
                times[i + 1] += delays[text[i]];
        }
        foreach (var action in line.actions)
            if (action.action == "0")
                times[action.position] = timePerChar;
        return times;
    }

    private static bool EndsInException(ReadOnlySpan<char> text)
    {
        foreach (var word in exceptions)
            if (text.EndsWith(word, StringComparison.Ordinal))
                return true;
        return false;
    }

    private static bool IsEllipsisInWord(string text, int last)
    {
        var upTo = text.AsSpan(0, last + 1);
        return last + 1 < text.Length
            && !char.IsWhiteSpace(text[last + 1])
            && (upTo.EndsWith("...", StringComparison.Ordinal) || upTo.EndsWith("……", StringComparison.Ordinal));
    }
}
