/*
 * Evaluates a condition typed as text, from scratch at each check. Check fills in the curly
 * brackets, then offers the text to Fixed, which knows the special words, and passes it on to
 * Compare only when Fixed answers null. Both give three answers: true, false, or null for "cannot
 * tell". Negation turns true and false round but leaves null failing.
 */
using System.Globalization;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>A condition that the author writes: one of some fixed words, a comparison, or a formula over the level's variables.</summary>
[ConditionalInfo(isConstant: false)]
public sealed class Conditional_Custom : Conditional
{
    private const string PerfectsWord = "atLeastNPerfects";
    private const string RankWord = "atLeastRank";
    private const string LevelWord = "passedLevel";
    private const string WrappedWord = "var";
    /// <summary>
    /// The first sign in this order that occurs anywhere in the text is used, not the leftmost one.
    /// A longer sign that contains a shorter one has to stand before it.
    /// </summary>
    private static readonly string[] operators = ["==", ">", "<", "!="];

    [JsonProperty("expression"), InputField(characterLimit: 1000)]
    public string? customExpression { get; set; }

    public override bool Check(LevelEvent_Base levelEvent, bool negated)
    {
        // Without a level the condition fails, negated or not.
        if (level is null)
            return false;
        try
        {
            var text = level.EvaluateCurlyBracketsInString((customExpression ?? "").Trim());
            // Null fails this pattern, so neither the condition nor its negation holds. An
            // exception from a malformed text ends the same way below.
            return (Fixed(text, levelEvent, level) ?? Compare(text, level)) is { } holds && holds != negated;
        }
        catch (Exception e)
        {
            Log.Error($"The condition \"{customExpression}\" cannot be evaluated: {e.Message}");
            return false;
        }
    }

    /// <summary>
    /// Compares the raw expression exactly, blanks included. Anything but these four gets an empty
    /// text.
    /// </summary>
    public override string ToString() =>
        customExpression switch
        {
            "voiceLanguage==English" =>
                $"{ZVString.Get("enum.SystemLanguage.English")} {ZVString.Get("editor.Conditionals.customLanguage")}",
            "voiceLanguage==Chinese" =>
                $"{ZVString.Get("enum.SystemLanguage.Chinese")} {ZVString.Get("editor.Conditionals.customLanguage")}",
            "platform==Windows" => $"Windows {ZVString.Get("editor.Conditionals.customPlatform")}",
            "platform==Mac" => $"Mac {ZVString.Get("editor.Conditionals.customPlatform")}",
            _ => "",
        };

    /// <summary>
    /// Null means that the text is none of the fixed words. False is a real answer, which a
    /// negation turns into true.
    /// </summary>
    private static bool? Fixed(string text, LevelEvent_Base levelEvent, ILevelState level)
    {
        if (text.StartsWith(PerfectsWord, StringComparison.Ordinal))
            return AtLeastPerfects(Arguments(text, PerfectsWord).Split(','), level);
        if (text.StartsWith(RankWord, StringComparison.Ordinal))
            return AtLeastRank(Arguments(text, RankWord), level);
        // An unknown level name gives false rather than null, so the negated condition holds for
        // it.
        if (text.StartsWith(LevelWord, StringComparison.Ordinal))
            return Enum.TryParse<Level>(Arguments(text, LevelWord), out var story) && level.Passed(story);
        // Blanks are dropped for this first group only, so "neverRun" and "never Run" are the
        // same. The inner words must match the text as it stands.
        return text.Replace(" ", "") switch
        {
            "neverRun" => levelEvent.timesRun == 0,
            "buttonPressCount>2" => level.ButtonPressCount > 2,
            "voiceLanguage==English" => level.VoiceLanguage == SystemLanguage.English,
            "voiceLanguage==Chinese" => level.VoiceLanguage == SystemLanguage.Chinese,
            "platform==Windows" => OperatingSystem.IsWindows(),
            "platform==Mac" => OperatingSystem.IsMacOS(),
            "windowDanceCanVerticalWrap==true" or "true" => true,
            "windowDanceCanVerticalWrap==false" or "false" => false,
            _ => text switch
            {
                "2pMode" => level.TwoPlayerMode,
                "1pMode" => !level.TwoPlayerMode,
                "narration" => level.NarrationEnabled,
                "booth" => level.IsBooth,
                "vuzuzLeaves" => level.VuzuzLeaves,
                _ => null,
            },
        };
    }

    /// <summary>
    /// Cuts off the word, one character after it and the last one: "atLeastNPerfects(8,5)" gives
    /// "8,5". A text too short for both brackets gives an empty string.
    /// </summary>
    private static string Arguments(string text, string word) => text.Length >= word.Length + 2 ? text[(word.Length + 1)..^1] : "";

    private static bool AtLeastPerfects(string[] numbers, ILevelState level)
    {
        // With "8,5", at least 5 of the last 8 hits over all rows must be perfect. If fewer than 8
        // were judged, those there are count. A missing or unreadable number throws, and Check
        // catches it.
        var last = int.Parse(numbers[0], CultureInfo.InvariantCulture);
        var perfects = int.Parse(numbers[1], CultureInfo.InvariantCulture);
        return level.HitsOfRow(LevelEvent_Base.AllRows).TakeLast(last).Count(hit => hit == OffsetType.Perfect) >= perfects;
    }

    /// <summary>
    /// "S+" asks for exactly that rank, while other ranks are a minimum.
    /// </summary>
    private static bool AtLeastRank(string rank, ILevelState level) =>
        rank == "S+" ? level.CurrentRank == Rank.Splus : level.CurrentRank.ComparativeInt >= Rank.FromString(rank).ComparativeInt;

    /// <summary>Null when a number is missing. Then the condition doesn't hold, and its negation doesn't either.</summary>
    private static bool? Compare(string text, ILevelState level)
    {
        // Unwraps "var(x>3)" to "x>3" by dropping four characters in front and one at the end.
        if (text.StartsWith(WrappedWord, StringComparison.Ordinal))
            text = text.Length > 4 ? text[4..^1] : "";
        var sign = operators.FirstOrDefault(text.Contains);
        // Without a sign the whole text is a formula, and only a boolean true holds; a number
        // doesn't.
        if (sign is null)
            return level.EvalStringWithVariables(text) is true;
        var at = text.IndexOf(sign, StringComparison.Ordinal);
        var left = text[..at];
        var right = text[(at + sign.Length)..];
        // Here the left side is looked up as a variable's name, not evaluated. Anything but a
        // boolean true counts as false, so "x==false" also holds when x is a number.
        if (right.Trim() is "true" or "false")
            return (level.GetVariable(left.Trim()) is true == (right.Trim() == "true")) != (sign == "!=");

        var a = level.EvalStringWithVariables(left);
        var b = level.EvalStringWithVariables(right);
        if (a is bool first && b is bool second)
        {
            if (sign is "==" or "!=")
                return first == second == (sign == "==");
            Log.Error("operation not compatible with bool");
            return false;
        }
        // Unlike an unreadable number below, a mixed comparison answers false, so its negation
        // holds.
        if (a is bool || b is bool)
        {
            Log.Error("attempted bool to non-bool comparison");
            return false;
        }
        if (!TryNumber(a, out var x) || !TryNumber(b, out var y))
        {
            Log.Error("parsing error - couldnt convert to double");
            return null;
        }
        // Numbers are compared exactly, without tolerance. The last case stands for "!=", so a
        // sign added to the operators needs its own case here.
        return sign switch
        {
            "==" => x == y,
            ">" => x > y,
            "<" => x < y,
            _ => x != y,
        };
    }

    /// <summary>
    /// Goes through culture-free text, so numbers and numeric strings are both accepted, even
    /// "1,000". Null becomes an empty text, which is no number.
    /// </summary>
    private static bool TryNumber(object value, out double number) =>
        double.TryParse(
            Convert.ToString(value, CultureInfo.InvariantCulture),
            NumberStyles.Float | NumberStyles.AllowThousands,
            CultureInfo.InvariantCulture,
            out number
        );
}
