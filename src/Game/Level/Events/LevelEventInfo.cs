using System.Collections.Concurrent;
using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Describes a type of events. It is made from the class when the type is first used, and shared by all its events.</summary>
public sealed record LevelEventInfo
{
    private const string ClassPrefix = "ZVLevelEditor.LevelEvent_";

    private static readonly ConcurrentDictionary<Type, LevelEventInfo> byClass = new();
    private static readonly LevelEventInfo?[] byType = new LevelEventInfo?[(int)Enum.GetValues<LevelEventType>().Max() + 1];
    private static readonly Dictionary<string, LevelEventType>.AlternateLookup<ReadOnlySpan<char>> typesByName =
        Enum.GetValues<LevelEventType>()
            .Where(type => type != LevelEventType.None)
            .ToDictionary(type => type.ToString())
            .GetAlternateLookup<ReadOnlySpan<char>>();
    private static readonly Lazy<FrozenDictionary<LevelEventType, LevelEventInfo>> all = new(() =>
        Enum.GetValues<LevelEventType>().Select(Of).OfType<LevelEventInfo>().ToFrozenDictionary(info => info.eventTypeEnum)
    );

    private readonly Func<LevelEvent_Base> create;

    public LevelEventType eventTypeEnum { get; }
    public LevelEventInfoAttribute attribute { get; }
    public ImmutableArray<BasePropertyInfo> propertiesInfo { get; }

    /// <summary>The properties that can hold a colour of the palette.</summary>
    internal ImmutableArray<BasePropertyInfo> Colors { get; }

    internal EventKeys Keys { get; }

    /// <summary>The class overrides <see cref="LevelEvent_Base.Prepare"/>, because it loads something before the level starts.</summary>
    internal bool Prepares { get; }

    /// <summary>Every type that has a class.</summary>
    public static FrozenDictionary<LevelEventType, LevelEventInfo> All => all.Value;

    public string name { get; }
    public bool usesRow => attribute.defaultRow != LevelEvent_Base.InvalidRow;

    /// <summary>Whether the panel lets the author choose a row. Events on the line of their row don't need that.</summary>
    public bool showsRowControl => usesRow && (attribute.rowKind == RowKind.None || attribute.choosesRow);

    public LevelEventInfo(Type eventClass)
    {
        attribute =
            eventClass.GetCustomAttribute<LevelEventInfoAttribute>()
            ?? throw new InvalidOperationException($"Event '{eventClass}' does not have an '{nameof(LevelEventInfoAttribute)}' attribute.");
        name = eventClass.FullName![ClassPrefix.Length..];
        eventTypeEnum = Enum.Parse<LevelEventType>(name);
        propertiesInfo = BasePropertyInfo.DeclaredBy(eventClass);
        Colors = [.. propertiesInfo.Where(static info => HoldsColor(info.propertyInfo))];
        Keys = new EventKeys(propertiesInfo);
        Prepares = eventClass.GetMethod(nameof(LevelEvent_Base.Prepare))!.DeclaringType != typeof(LevelEvent_Base);
        create = typeof(LevelEventInfo)
            .GetMethod(nameof(Create), BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(eventClass)
            .CreateDelegate<Func<LevelEvent_Base>>();
    }

    public static LevelEventInfo Of(Type eventClass) => byClass.GetOrAdd(eventClass, type => new LevelEventInfo(type));

    /// <summary>The description of a type. Null for the two types without a class.</summary>
    public static LevelEventInfo? Of(LevelEventType type)
    {
        if ((uint)type >= (uint)byType.Length)
            return null;
        return byType[(int)type] ??= typeof(LevelEventInfo).Assembly.GetType(ClassPrefix + type) is { } found ? Of(found) : null;
    }

    /// <summary>The description of a type by its exact name. Null for unknown names.</summary>
    public static LevelEventInfo? Of(ReadOnlySpan<char> typeName) => typesByName.TryGetValue(typeName, out var type) ? Of(type) : null;

    public LevelEvent_Base NewEvent() => create();

    private static bool HoldsColor(PropertyInfo property) =>
        property.PropertyType == typeof(string)
            ? property.Name.Contains("Color", StringComparison.OrdinalIgnoreCase)
            : (Nullable.GetUnderlyingType(property.PropertyType) ?? property.PropertyType) == typeof(ColorOrPalette);

    private static LevelEvent_Base Create<T>()
        where T : LevelEvent_Base, new() => new T();
}
