using System.Data;
using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>Works out the formulas in level files. They know the level's public fields and properties by name.</summary>
public sealed partial class LevelFormulas(LevelBase level)
{
    private const string randPrefix = "Rand(";

    private const BindingFlags Readable = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static;

    private static readonly char[] formulaEnds = ['}', ']'];
    private static readonly string[] formulaWords = ["And", "Or", "Not", "IIf"];
    private static readonly DataTable dt = new() { Locale = CultureInfo.InvariantCulture };

    /// <summary>Texts that the log has named. Some are worked out in each frame.</summary>
    private readonly HashSet<string> failedTexts = [];

    /// <summary>The text has a formula in curly brackets whose value can be another one in each frame.</summary>
    public static bool CanChange(string text) => Formula().IsMatch(text) && !ThrowsDice(text);

    /// <summary>Such a value is kept: in each frame, it would be a new one.</summary>
    public static bool ThrowsDice(string text) => text.Contains(randPrefix, StringComparison.Ordinal);

    /// <summary>
    /// The value of "true", "false", or a public field or property of <see cref="LevelBase"/>. A "!" in front negates a bool. Null for
    /// unknown names.
    /// </summary>
    public object? GetVariable(string str)
    {
        var name = str.TrimStart('!');
        var negated = (str.Length - name.Length) % 2 == 1;
        var value = name switch
        {
            // With a capital, they are what stood in curly brackets.
            "true" or "True" => true,
            "false" or "False" => false,
            _ => typeof(LevelBase).GetField(name, Readable)?.GetValue(level)
                ?? typeof(LevelBase).GetProperty(name, Readable) switch
                {
                    { CanRead: true } property when property.GetIndexParameters().Length == 0 => property.GetValue(level),
                    _ => null,
                },
        };
        return negated && value is bool b ? !b : value;
    }

    /// <summary>Replaces each formula in curly brackets by its value. Throws when one can't be worked out.</summary>
    public string EvaluateCurlyBracketsInString(string str)
    {
        if (!str.Contains('{'))
            return str;
        var result = new StringBuilder();
        var done = 0;
        // It reads the text once from left to right, because no text of a level may take long.
        for (var at = 0; str.IndexOf('{', at) is >= 0 and var open && open + 1 < str.Length; )
        {
            // A formula has no "]", and at least one character.
            var end = str[open + 1] == ']' ? open + 1 : str.IndexOfAny(formulaEnds, open + 2);
            if (end < 0)
                break;
            at = end + 1;
            if (str[end] == ']')
                continue;
            result.Append(str, done, open - done).Append(Text(EvalStringWithVariables(str[(open + 1)..end])));
            done = at;
        }
        return result.Append(str, done, str.Length - done).ToString();
    }

    /// <summary>Replaces formulas in a text that players see. When one can't be worked out, the text stays as it is written.</summary>
    public string WithValues(string text)
    {
        text = text.Truncate(LevelBudget.MaxText)!;
        try
        {
            // A value can be a text that is far longer than its name.
            return EvaluateCurlyBracketsInString(text).Truncate(LevelBudget.MaxText)!;
        }
        catch (Exception e)
        {
            if (failedTexts.Add(text))
                Log.Warning("Using curly brackets but is not a variable: " + e.Message);
            return text;
        }
    }

    /// <summary>Works out a formula. Throws when that isn't possible.</summary>
    public object EvalStringWithVariables(string str)
    {
        CheckLength(str);
        var result = EvalString(ReplaceVarsWithValues(str, [], out var hasRandWrapper));
        return hasRandWrapper ? RXRandom.Range(1, Convert.ToInt32(result, CultureInfo.InvariantCulture) + 1) : result;
    }

    public string ReplaceVarsWithValues(string str, Dictionary<string, string> variableCache, out bool hasRandWrapper)
    {
        var inner = RemoveRand(str);
        hasRandWrapper = inner is not null;
        return Word()
            .Replace(
                inner ?? str,
                word =>
                {
                    if (Array.IndexOf(formulaWords, word.Value) >= 0)
                        return word.Value;
                    if (variableCache.TryGetValue(word.Value, out var known))
                        return known;
                    // A text could bring functions into the formula that levels may not use.
                    return variableCache[word.Value] = GetVariable(word.Value) switch
                    {
                        null => throw new ArgumentException($"\"{word.Value}\" is no variable"),
                        (bool or int or long or float or double) and var value => Text(value),
                        _ => throw new ArgumentException($"\"{word.Value}\" is no number"),
                    };
                }
            );
    }

    public static object EvalString(string str)
    {
        CheckLength(str);
        return dt.Compute(str, "");
    }

    /// <summary>The text inside "Rand(...)". Null when the formula doesn't begin so.</summary>
    public static string? RemoveRand(string str)
    {
        if (!str.StartsWith(randPrefix, StringComparison.Ordinal))
            return null;
        var inner = str[randPrefix.Length..].TrimEnd(' ');
        return (inner.EndsWith(')') ? inner[..^1] : inner).TrimEnd(' ');
    }

    /// <summary>Evaluating nests one call for each operator, so a very long formula would overflow the stack.</summary>
    private static void CheckLength(string formula)
    {
        if (formula.Length > LevelBudget.MaxFormula)
            throw new ArgumentException("The formula is too long");
    }

    private static string Text(object value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    [GeneratedRegex("!*[a-zA-Z][a-zA-Z0-9]+")]
    private static partial Regex Word();

    [GeneratedRegex(@"\{[^{}\]]+\}")]
    private static partial Regex Formula();
}
