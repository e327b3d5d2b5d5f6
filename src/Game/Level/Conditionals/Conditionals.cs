using Zomvara;

namespace ZVLevelEditor;

/// <summary>The conditions that every level has.</summary>
public static class Conditionals
{
    private static List<Conditional>? global;

    /// <summary>What the conditions that every level has mean when they are negated, by their ids.</summary>
    private static readonly Dictionary<string, string> globalNegatedDescriptions = [];

    /// <summary>The ids that files may use. "h" never got a condition, so references to it are ignored.</summary>
    public static readonly string[] usedGlobalConditionals = ["p", "f", "h", "n", "o"];

    public static IReadOnlyList<Conditional> GetGlobalConditionals() =>
        global ??= [
            Named("p", "2p", new Conditional_PlayerMode { playerModeIsTwoPlayer = true }),
            Named("f", "flashy", new Conditional_Accessibility { effectType = ConditionalEffectType.Flashy }),
            Named("n", "narration", new Conditional_Narration { narrationEnabled = true }),
            Named("o", "once", new Conditional_TimesExecuted { maxTimes = 1 }),
        ];

    public static string NegatedDescriptionOf(Conditional conditional) => globalNegatedDescriptions[conditional.gid!];

    /// <summary>Finds the condition that a reference means. Null when there is none.</summary>
    public static Conditional? Find(ConditionalID reference, IReadOnlyList<Conditional> ofLevel)
    {
        foreach (var conditional in reference.global ? GetGlobalConditionals() : ofLevel)
            if (conditional.Matches(reference))
                return conditional;
        return null;
    }

    /// <summary>Forgets the conditions. They are made again with descriptions in the player's current language.</summary>
    internal static void ResetStatics()
    {
        global = null;
        globalNegatedDescriptions.Clear();
    }

    private static Conditional Named(string gid, string word, Conditional conditional)
    {
        conditional.gid = gid;
        conditional.description = ZVString.Get($"editor.GlobalConditionals.{word}");
        var negated = ZVString.GetWithCheck($"editor.GlobalConditionals.{word}.negated", out var exists);
        globalNegatedDescriptions[gid] = exists ? negated : conditional.description;
        return conditional;
    }
}
