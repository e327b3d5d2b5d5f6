/*
 * Reflects each condition class into a shared description of its name, attribute and properties,
 * which conditions use to decode, copy, compare and encode themselves. Lookup by name finds the
 * class, then goes through the lookup by type, so both use one cache.
 */
using System.Collections.Concurrent;
using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Reflection;

namespace ZVLevelEditor;

/// <summary>Describes a kind of conditions. It is made from the class when the kind is first used, then shared.</summary>
public sealed record ConditionalInfo
{
    private const string ClassPrefix = "ZVLevelEditor.Conditional_";

    private static readonly ConcurrentDictionary<Type, ConditionalInfo> byClass = new();
    /// <summary>
    /// Built on first use of All; an enum name without a matching class makes this throw.
    /// </summary>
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
        // Cuts by length without checking the prefix: "ZVLevelEditor.Conditional_Custom" gives
        // "Custom", which Conditional.type parses as an enum name.
        name = conditionalClass.FullName![ClassPrefix.Length..];
        propertiesInfo = BasePropertyInfo.DeclaredBy(conditionalClass);
    }

    /// <summary>
    /// Racing threads may each build a description, but all receive the stored one. AsksTheSame
    /// relies on this, because property arrays compare by reference.
    /// </summary>
    public static ConditionalInfo Of(Type conditionalClass) => byClass.GetOrAdd(conditionalClass, type => new ConditionalInfo(type));

    /// <summary>The description of a kind by its exact name. Null for unknown names.</summary>
    public static ConditionalInfo? Of(string name) =>
        Enum.GetNames<ConditionalType>().Contains(name) ? Of(typeof(ConditionalInfo).Assembly.GetType(ClassPrefix + name)!) : null;

    /// <summary>
    /// The class needs a public constructor without parameters.
    /// </summary>
    public Conditional NewConditional() => (Conditional)Activator.CreateInstance(conditionalClass)!;
}
