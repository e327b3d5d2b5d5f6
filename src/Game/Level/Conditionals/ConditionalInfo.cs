using System.Collections.Concurrent;
using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Reflection;

namespace ZVLevelEditor;

/// <summary>All that the game knows of a kind of conditions. Made from the class at the first use, then shared.</summary>
public sealed record ConditionalInfo
{
    private const string ClassPrefix = "ZVLevelEditor.Conditional_";

    private static readonly ConcurrentDictionary<Type, ConditionalInfo> byClass = new();
    private static readonly Lazy<FrozenDictionary<string, ConditionalInfo>> all = new(() =>
        Enum.GetNames<ConditionalType>().Select(Of).OfType<ConditionalInfo>().ToFrozenDictionary(info => info.name)
    );

    private readonly Type conditionalClass;

    public string name { get; }
    public ConditionalInfoAttribute attribute { get; }
    public ImmutableArray<BasePropertyInfo> propertiesInfo { get; }

    public static FrozenDictionary<string, ConditionalInfo> All => all.Value;

    public ConditionalInfo(Type conditionalClass)
    {
        this.conditionalClass = conditionalClass;
        attribute =
            conditionalClass.GetCustomAttribute<ConditionalInfoAttribute>()
            ?? throw new InvalidOperationException(
                $"Conditional '{conditionalClass}' does not have an '{nameof(ConditionalInfoAttribute)}' attribute."
            );
        name = conditionalClass.FullName![ClassPrefix.Length..];
        propertiesInfo = BasePropertyInfo.DeclaredBy(conditionalClass);
    }

    public static ConditionalInfo Of(Type conditionalClass) => byClass.GetOrAdd(conditionalClass, type => new ConditionalInfo(type));

    /// <summary>By the exact name that a level file gives; null when there is no such kind.</summary>
    public static ConditionalInfo? Of(string name) =>
        Enum.GetNames<ConditionalType>().Contains(name) ? Of(typeof(ConditionalInfo).Assembly.GetType(ClassPrefix + name)!) : null;

    public Conditional NewConditional() => (Conditional)Activator.CreateInstance(conditionalClass)!;
}
