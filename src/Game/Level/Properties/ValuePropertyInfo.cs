using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Describes a saved property whose values are read and written as T.</summary>
public abstract record ValuePropertyInfo<T> : BasePropertyInfo
{
    private readonly Func<object, T>? get;
    private readonly Action<object, T>? set;

    /// <param name="property">Where the declarations stand.</param>
    /// <param name="whole">False when this only describes the elements or the optional value of the property.</param>
    protected ValuePropertyInfo(PropertyInfo property, bool whole)
        : base(property)
    {
        if (!whole || onlyUI)
            return;
        get = PropertyAccess.Getter<T>(property);
        set = PropertyAccess.Setter<T>(property);
    }

    public abstract T DecodeValue(JsonValue value);

    public abstract void EncodeValue(T value, LevelText text);

    public override object? Decode(JsonValue value) => DecodeValue(value);

    public override void EncodeWithoutKey(object? value, LevelText text) => EncodeValue((T)value!, text);

    internal override void Read(object owner, JsonValue value) => set?.Invoke(owner, DecodeValue(value));

    internal override void WriteValue(object owner, LevelText text) => EncodeValue(get!(owner), text);

    internal override void Copy(object from, object to) => set?.Invoke(to, get!(from));
}
