using System.Data;
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>Works out the formulas in level files. They know the level's public fields and properties by name.</summary>
public sealed partial class LevelFormulas(LevelBase level)
{
    private const string randPrefix = "Rand(";

    /// <summary>Evaluating nests one call for each operator, so a very long formula would overflow the stack.</summary>
    private const int MaxFormulaLength = 2000;

    private const BindingFlags Readable = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static;

    /// <summary>A text of many "{" without an end would take the square of its length with backtracking.</summary>
    private static readonly Regex curlyPiece = new(@"\{([^]]+?)\}", RegexOptions.NonBacktracking);

    private static readonly string[] formulaWords = ["And", "Or", "Not", "IIf"];
    private static readonly DataTable dt = new() { Locale = CultureInfo.InvariantCulture };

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
    public string EvaluateCurlyBracketsInString(string str) =>
        curlyPiece.Replace(str, piece => Text(EvalStringWithVariables(piece.Groups[1].Value)));

    /// <summary>Replaces formulas in a text that players see. When one can't be worked out, the text stays as it is written.</summary>
    public string WithValues(string text)
    {
        text = text.Truncate(LevelBudget.MaxShownText)!;
        try
        {
            // A value can be a text that is far longer than its name.
            return EvaluateCurlyBracketsInString(text).Truncate(LevelBudget.MaxShownText)!;
        }
        catch (Exception e)
        {
            Log.Warning("Using curly brackets but is not a variable: " + e.Message);
            return text;
        }
    }

    /// <summary>Works out a formula. Throws when that isn't possible.</summary>
    public object EvalStringWithVariables(string str)
    {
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
                    var value = GetVariable(word.Value) ?? throw new ArgumentException($"\"{word.Value}\" is no variable");
                    return variableCache[word.Value] = Text(value);
                }
            );
    }

    public static object EvalString(string str) =>
        str.Length <= MaxFormulaLength ? dt.Compute(str, "") : throw new ArgumentException("The formula is too long");

    /// <summary>The text inside "Rand(...)". Null when the formula doesn't begin so.</summary>
    public static string? RemoveRand(string str)
    {
        if (!str.StartsWith(randPrefix, StringComparison.Ordinal))
            return null;
        var inner = str[randPrefix.Length..].TrimEnd(' ');
        return (inner.EndsWith(')') ? inner[..^1] : inner).TrimEnd(' ');
    }

    private static string Text(object value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    [GeneratedRegex("!*[a-zA-Z][a-zA-Z0-9]+")]
    private static partial Regex Word();
}
