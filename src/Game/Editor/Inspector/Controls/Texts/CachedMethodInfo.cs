using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

public enum CustomMethodVisibility
{
    Public,

    /// <summary>It has no explanation for authors yet.</summary>
    DevOnly,

    /// <summary>Only the class of one story level has it.</summary>
    ClassOnly,
}

/// <summary>A method that levels can call by its name, as the editor suggests it.</summary>
/// <param name="name">Without what stands before the dot.</param>
/// <param name="stringified">With types and names of its values.</param>
/// <param name="key">The key of its explanation.</param>
/// <param name="args">Values to begin with.</param>
/// <param name="visibility">Who sees it.</param>
public sealed record CachedMethodInfo(string name, string stringified, string? key, string args, CustomMethodVisibility visibility)
{
    private static readonly Dictionary<Type, (string Word, string Default)> supportedArgumentTypes = new()
    {
        [typeof(int)] = ("int", "0"),
        [typeof(float)] = ("float", "0"),
        [typeof(string)] = ("string", "\"\""),
        [typeof(bool)] = ("bool", "false"),
    };

    private static readonly Dictionary<(Type, string), CachedMethodInfo[]> cache = [];

    internal static void ResetStatics() => cache.Clear();

    /// <summary>The methods of a class that the editor suggests, in their order.</summary>
    /// <param name="owner">The class.</param>
    /// <param name="scope">The word that stands before the dot.</param>
    public static CachedMethodInfo[] Of(Type owner, string scope)
    {
        if (cache.TryGetValue((owner, scope), out var known))
            return known;
        return cache[(owner, scope)] = [
            .. LevelCalls
                .OwnOf(owner)
                .Where(static member => member.isMethod)
                .Select(member => From(member, owner, scope))
                .OfType<CachedMethodInfo>()
                .OrderBy(static method => method.visibility)
                .ThenBy(static method => method.name, StringComparer.OrdinalIgnoreCase),
        ];
    }

    /// <summary>What a value is at first. Some names say it.</summary>
    public static string GetDefaultArg(string name, Type type) =>
        type == typeof(string) && name.StartsWith("ease", StringComparison.Ordinal) ? "\"Linear\""
        : type == typeof(string)
        && (name.StartsWith("color", StringComparison.Ordinal) || name.StartsWith("colHex", StringComparison.Ordinal))
            ? "\"ffffff\""
        : type == typeof(float) && name is "scale" or "alpha" or "opacity" ? "1"
        : supportedArgumentTypes[type].Default;

    /// <summary>Whether authors can write all values that a method takes.</summary>
    internal static bool TakesPlainValues(IEnumerable<ParameterInfo> parameters) =>
        parameters.All(static parameter => supportedArgumentTypes.ContainsKey(parameter.ParameterType));

    private static CachedMethodInfo? From(LevelMember member, Type owner, string scope)
    {
        if (!member.isMethod || !TakesPlainValues(member.Parameters))
            return null;
        var key = $"customMethod.{scope}.{member.name}";
        ZVString.GetWithCheck(key, out var isExplained);
        var visibility = isExplained ? CustomMethodVisibility.Public : CustomMethodVisibility.DevOnly;
        if (owner != typeof(LevelBase) && owner.IsSubclassOf(typeof(LevelBase)) && typeof(LevelBase).GetMethod(member.name) is null)
            visibility = CustomMethodVisibility.ClassOnly;
        else if (!isExplained && !ZVBase.isDev)
            return null;
        var values = string.Join(", ", member.Parameters.Select(static p => $"{supportedArgumentTypes[p.ParameterType].Word} {p.Name}"));
        var args = string.Join(", ", member.Parameters.Select(static p => GetDefaultArg(p.Name!, p.ParameterType)));
        return new(member.name, $"{member.name}({values})", isExplained ? key : null, args, visibility);
    }
}
