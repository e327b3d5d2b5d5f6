/*
 * Reads, writes and copies array-valued properties by passing the items to the description of
 * their element type, which the constructor gets from FromProperty. Read and WriteValue work
 * directly on the owner through get and set, while Decode and EncodeWithoutKey handle the array as
 * a plain object. Both routes meet in DecodeValue and EncodeValue, so a change to the list format
 * belongs there.
 */
using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Describes a list. With a fixed length, lists in files are cut or filled up to it.</summary>
public sealed record ArrayPropertyInfo<T> : BasePropertyInfo
{
    private readonly Func<object, T[]> get;
    private readonly Action<object, T[]>? set;
    private readonly ValuePropertyInfo<T> element;
    /// <summary>
    /// For an enumeration T is int and this is the enumeration itself, so that DecodeValue creates
    /// arrays of the type the property really has.
    /// </summary>
    private readonly Type elementType;
    /// <summary>
    /// -1 leaves the length to the file. 0 counts as fixed and gives an empty array.
    /// </summary>
    private readonly int fixedLength;

    public BasePropertyInfo arrayTypeProperty => element;

    public ArrayPropertyInfo(PropertyInfo property, Type elementType)
        : base(property)
    {
        this.elementType = elementType;
        element = (ValuePropertyInfo<T>)FromProperty(property, elementType);
        get = PropertyAccess.GetterAs<T[]>(property);
        set = PropertyAccess.SetterAs<T[]>(property);
        fixedLength = Declarations.Of<FixedLengthAttribute>(property)?.length ?? -1;
    }

    public override object? Decode(JsonValue value) => DecodeValue(value, null);

    public override void EncodeWithoutKey(object? value, LevelText text) => EncodeValue((T[])value!, text);

    public override object? MakeCopy(object? source) => ((T[]?)source)?.Clone();

    internal override void Read(object owner, JsonValue value) => set?.Invoke(owner, DecodeValue(value, get(owner)));

    internal override void WriteValue(object owner, LevelText text) => EncodeValue(get(owner), text);

    /// <summary>
    /// Without the clone, both owners would share one array, and a change to an item would show in
    /// both.
    /// </summary>
    internal override void Copy(object from, object to) => set?.Invoke(to, (T[])get(from).Clone());

    /// <param name="defaults">What stands where the list of the file is too short.</param>
    private T[] DecodeValue(JsonValue value, T[]? defaults)
    {
        value.RequireList();
        var length = fixedLength >= 0 ? fixedLength : value.Count;
        var items = (T[])(object)Array.CreateInstance(elementType, length);
        // With a fixed length of 4, present items 1, 2, 3, 4 and a list 9, 8 in the file, the
        // result is 9, 8, 3, 4. Decode passes no defaults, so there the last two would be 0.
        defaults?.AsSpan(0, Math.Min(length, defaults.Length)).CopyTo(items);
        var i = 0;
        foreach (var item in value.Elements)
        {
            if (i == length)
                break;
            items[i++] = element.DecodeValue(item);
        }
        return items;
    }

    private void EncodeValue(T[] items, LevelText text)
    {
        text.Add('[');
        for (var i = 0; i < items.Length; i++)
        {
            if (i > 0)
                text.Add(", ");
            element.EncodeValue(items[i], text);
        }
        text.Add(']');
    }
}
