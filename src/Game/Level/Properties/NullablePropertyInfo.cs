/*
 * Describes properties of type Nullable, where null means switched off. The abstract record holds
 * what needs no type argument: the off switch, the default state and the value used for switching
 * on. The generic record adds typed access to the property and leaves the format of the value
 * itself to an underlying info. Callers should ask HasValue before WriteValue, which needs a value
 * to be there.
 */
using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Describes a value that can be switched off. Then it isn't written, and a value that is missing in a file is off.</summary>
public abstract record NullablePropertyInfo : BasePropertyInfo
{
    /// <summary>
    /// Filled on first use from a new instance of the declaring class, or earlier by
    /// UpdateToggleOnValue, in which case no instance is made. It belongs to the property's
    /// description and not to one event, so a change applies to each later use.
    /// </summary>
    private object? switchedOn;

    public abstract BasePropertyInfo underlyingPropertyInfo { get; }

    /// <summary>Whether the value is off in new events.</summary>
    public bool offByDefault { get; }

    protected NullablePropertyInfo(PropertyInfo property)
        : base(property) => offByDefault = Declarations.Of<OffAttribute>(property) is not null;

    public override BasePropertyInfo NullableUnderlying => underlyingPropertyInfo;

    public bool IsUsed(object levelEvent) => HasValue(levelEvent);

    /// <summary>
    /// Does the same as reading a file that lacks the key: the property becomes null.
    /// </summary>
    public void SwitchOff(object levelEvent) => ReadMissing(levelEvent);

    /// <summary>The value that the property gets when the author switches it on.</summary>
    public object toggleOnValue =>
        switchedOn ??=
            propertyInfo.GetValue(Activator.CreateInstance(propertyInfo.DeclaringType!))
            ?? throw new InvalidOperationException(
                $"Event Automation: Field '{propertyInfo.Name}' of event '{propertyInfo.DeclaringType!.FullName}' is of type Nullable<>, but is "
                    + "initialized to null. If you would like to have it to be disabled by default in the UI, please add the [Off] attribute to the "
                    + "field and initialize it to whatever value you would like it to be set to when it is toggled on."
            );

    public void UpdateToggleOnValue(object value) => switchedOn = value;
}

public sealed record NullablePropertyInfo<T> : NullablePropertyInfo
    where T : struct
{
    private readonly Func<object, T?> get;
    private readonly Action<object, T?>? set;
    private readonly ValuePropertyInfo<T> underlying;

    public override BasePropertyInfo underlyingPropertyInfo => underlying;

    public NullablePropertyInfo(PropertyInfo property, Type underlyingType)
        : base(property)
    {
        // The cast holds only if T is the type in which the underlying info stores its values,
        // which is int for an enumeration.
        underlying = (ValuePropertyInfo<T>)FromProperty(property, underlyingType);
        // The As variants build the delegate for the property's real type, so an optional
        // enumeration can be handled here as int?.
        get = PropertyAccess.GetterAs<T?>(property);
        set = PropertyAccess.SetterAs<T?>(property);
    }

    public override object? Decode(JsonValue value) => value.IsNull ? null : underlying.Decode(value);

    public override void EncodeWithoutKey(object? value, LevelText text)
    {
        if (value is null)
            text.Add("null");
        else
            underlying.EncodeWithoutKey(value, text);
    }

    /// <summary>
    /// Goes through the typed DecodeValue rather than Decode, which would box the value. A property
    /// without a setter is skipped, and the JSON isn't decoded either.
    /// </summary>
    internal override void Read(object owner, JsonValue value) => set?.Invoke(owner, value.IsNull ? null : underlying.DecodeValue(value));

    internal override void ReadMissing(object owner) => set?.Invoke(owner, null);

    internal override bool HasValue(object owner) => get(owner).HasValue;

    /// <summary>
    /// Throws when the property is null, so it must be called only after HasValue has returned
    /// true.
    /// </summary>
    internal override void WriteValue(object owner, LevelText text) => underlying.EncodeValue(get(owner)!.Value, text);

    internal override void Copy(object from, object to) => set?.Invoke(to, get(from));
}
