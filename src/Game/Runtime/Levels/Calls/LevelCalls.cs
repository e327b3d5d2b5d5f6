using System.Collections.Concurrent;
using System.Reflection;

namespace Zomvara;

/// <summary>
/// What level files may call or change by name: the members marked <see cref="LevelCallAttribute"/> of the running level's class, of the
/// screen effects ("vfx.") and of a room ("room1.").
/// </summary>
public static class LevelCalls
{
    private const BindingFlags DeclaredHere = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Names that some level files use although they would break what is running, or change the player's window and settings.
    /// </summary>
    private static readonly Dictionary<Type, string> refused = new()
    {
        [typeof(LevelBase)] = """
            Init Update preactions actions basePreactions baseActions OnLevelStartedBase PrepareMusic GameOverExit
            failedLevel loadingSuccessful missedAny runningFromTag floatingTextsCreatedCount loadedHeldBeatSounds
            """,
        [typeof(scrVfxControl)] = """
            FlushCustomLevelData CheckKeyComboForResolutionChange CycleWindowResolutions SetFullscreen SetDefaultFullscreenResolution
            CheckForWindowDanceChanges firstFrame
            """,
        [typeof(ZVRoom)] = "Setup index",
    };

    /// <summary>The members that each class itself has. Story levels share those of their bases.</summary>
    private static readonly ConcurrentDictionary<Type, Dictionary<string, LevelMember>> byClass = new();

    /// <summary>Reads a choice that a level file calls by its name, such as an ease.</summary>
    public static T Choice<T>(string name)
        where T : struct, Enum =>
        Enum.TryParse<T>(name, out var choice)
            ? choice
            : throw new FormatException($"there is no {typeof(T).Name} \"{name}\". It can be {string.Join(", ", Enum.GetNames<T>())}");

    /// <summary>The member of this class that level files know by this name. A story level's own member wins over the common one.</summary>
    public static LevelMember? Find(Type owner, string name)
    {
        for (var type = owner; type is not null; type = type.BaseType)
            if (byClass.GetOrAdd(type, MembersOf).TryGetValue(name, out var found))
                return found;
        return null;
    }

    /// <summary>What level files know of this class, without what it has from its bases.</summary>
    public static IEnumerable<LevelMember> OwnOf(Type type) => byClass.GetOrAdd(type, MembersOf).Values;

    private static Dictionary<string, LevelMember> MembersOf(Type type)
    {
        var members = new Dictionary<string, LevelMember>();
        foreach (var method in type.GetMethods(DeclaredHere).Where(IsMarked))
            members.TryAdd(method.Name, new LevelMember(method));
        foreach (var property in type.GetProperties(DeclaredHere).Where(IsMarked))
            if (property.GetSetMethod() is { } setter)
                members.TryAdd(setter.Name, new LevelMember(setter));
        foreach (var field in type.GetFields(DeclaredHere).Where(IsMarked))
            members.TryAdd(field.Name, new LevelMember(field));
        foreach (var name in Words(refused.GetValueOrDefault(type)))
            members.TryAdd(name, new LevelMember(name));
        return members;
    }

    /// <summary>An override has the mark of the method that it overrides.</summary>
    private static bool IsMarked(MemberInfo member) => Attribute.IsDefined(member, typeof(LevelCallAttribute), inherit: true);

    private static string[] Words(string? text) => text?.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries) ?? [];
}
