/*
 * Turns the attributes of a property into an object that can save, load and copy its value.
 * DeclaredBy walks through a class and calls FromProperty, which picks the subclass that fits the
 * property's type; the constructor here then gathers what the subclasses have in common.
 * Afterwards Read, Write and Copy work on an owner passed in, so a description holds no event's
 * values. Decode, Encode and MakeCopy do the same for single values outside an owner.
 */
using System.Collections.Immutable;
using System.Numerics;
using System.Reflection;
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// Describes one saved property: its key, its bounds, when it is written, and how it is read, copied and edited. It is made once from the
/// attributes of the property and shared by all events of a type.
/// </summary>
public abstract record BasePropertyInfo
{
    /// <summary>
    /// The quoted key with its colon, built once because Write adds it for every owner it saves.
    /// </summary>
    private readonly string member;

    public string name { get; }
    public string unit { get; }
    public string? customLocalizationKey { get; }
    public string placeholder { get; }
    public bool required { get; }
    public bool enabled { get; }

    /// <summary>The property is only a text or a button in the panel. It isn't saved.</summary>
    public bool onlyUI { get; }
    public Func<object, bool>? enableIf { get; }
    public Func<object, bool>? saveIf { get; }
    public ControlAttribute controlAttribute { get; }
    public PropertyInfo propertyInfo { get; }

    protected BasePropertyInfo(PropertyInfo property)
    {
        propertyInfo = property;
        // The property must carry a JsonPropertyAttribute, or the next line throws. DeclaredBy
        // filters for it before it calls FromProperty.
        var json = Declarations.Of<JsonPropertyAttribute>(property)!;
        // Without an explicit name, the C# name becomes the key in the file, so renaming such a
        // property changes the saved format.
        name = json.name == "" ? property.Name : json.name;
        member = $"\"{name}\": ";
        unit = json.unit;
        customLocalizationKey = json.customLocalizationKey;
        placeholder = json.placeholder;
        required = json.required;
        enabled = json.enabled;
        // The method is looked up in the class that declares the property, not in the subclass
        // being described. A wrong name or signature therefore throws as soon as the description
        // is made.
        if (json.enableIfMethod is not null)
            enableIf = GetEnableIfMethod(json.enableIfMethod, property.DeclaringType);
        if (json.saveIfMethod is not null)
            saveIf = GetEnableIfMethod(json.saveIfMethod, property.DeclaringType);
        // The default follows the declared type of the property. The element description of an
        // array without a control attribute thus gets a dropdown too, even if the element is a
        // number.
        controlAttribute = Declarations.Of<ControlAttribute>(property) ?? GetDefaultControlAttribute(property);
        onlyUI = controlAttribute is DescriptionAttribute or ButtonAttribute;
    }

    /// <summary>For an optional value, the description of its type without the option. Otherwise this one.</summary>
    public virtual BasePropertyInfo NullableUnderlying => this;

    public abstract object? Decode(JsonValue value);

    public abstract void EncodeWithoutKey(object? value, LevelText text);

    /// <summary>
    /// Handing back the same object is enough for values that can't change. A type with changeable
    /// content must override this, as ArrayPropertyInfo does by cloning.
    /// </summary>
    public virtual object? MakeCopy(object? source) => source;

    public string Encode(string key, object? value, bool isLastKey)
    {
        var text = new LevelText();
        text.Key(key);
        EncodeWithoutKey(value, text);
        if (!isLastKey)
            text.Add(", ");
        return text.ToString();
    }

    public string EncodeWithoutKey(object? value)
    {
        var text = new LevelText();
        EncodeWithoutKey(value, text);
        return text.ToString();
    }

    // The same without boxing, because whole levels are read and written this way.
    internal abstract void Read(object owner, JsonValue value);

    internal abstract void WriteValue(object owner, LevelText text);

    internal abstract void Copy(object from, object to);

    /// <summary>
    /// Does nothing by default, so the owner keeps the value it has.
    /// </summary>
    internal virtual void ReadMissing(object owner) { }

    internal virtual bool HasValue(object owner) => true;

    /// <summary>
    /// A condition that isn't declared gives null, which is not equal to false, so it doesn't hold
    /// back the property. HasValue is asked before the two conditions, and the first refusal skips
    /// the rest. The enabled flag plays no part here.
    /// </summary>
    internal void Write(object owner, LevelText text)
    {
        if (onlyUI || !HasValue(owner) || enableIf?.Invoke(owner) == false || saveIf?.Invoke(owner) == false)
            return;
        text.Add(member);
        WriteValue(owner, text);
        // Each written property ends with a separator, even the last one, so the caller has to
        // deal with the one left over at the end.
        text.Add(", ");
    }

    /// <summary>Describes the saved properties of a class, in the order of their declaration. Those that it shares with others come last.</summary>
    public static ImmutableArray<BasePropertyInfo> DeclaredBy(Type type) =>
        [
            .. type.GetProperties(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
                .OrderBy(property => property.MetadataToken)
                .Where(property => Declarations.Of<JsonPropertyAttribute>(property) is not null)
                .Select(property => FromProperty(property)),
            .. type.BaseType is { IsAbstract: true } shared && shared.IsSubclassOf(typeof(LevelEvent_Base)) ? DeclaredBy(shared) : [],
        ];

    /// <summary>
    /// Types are compared exactly, so a long or double finds no match and throws. Arrays and
    /// optional values come back here through their inner type: for int[], Generic makes an
    /// ArrayPropertyInfo&lt;int&gt;, whose constructor calls this again with int as typeOverride
    /// and gets an IntPropertyInfo.
    /// </summary>
    public static BasePropertyInfo FromProperty(PropertyInfo property, Type? typeOverride = null)
    {
        var t = typeOverride ?? property.PropertyType;
        // False when the description is for an inner type, such as the element of an array, while
        // the property itself holds something else.
        var whole = typeOverride is null;
        if (t == typeof(bool))
            return new BoolPropertyInfo(property, whole);
        if (t == typeof(int))
            return new IntPropertyInfo(property, whole);
        if (t == typeof(float))
            return new FloatPropertyInfo(property, whole);
        if (t == typeof(string))
            return new StringPropertyInfo(property, whole);
        if (t == typeof(Vector2))
            return new Vector2PropertyInfo(property, whole);
        if (t == typeof(Float2))
            return new Float2PropertyInfo(property, whole);
        if (t == typeof(FloatExpression))
            return new FloatExpressionPropertyInfo(property, whole);
        if (t == typeof(FloatExpression2))
            return new FloatExpression2PropertyInfo(property, whole);
        if (t == typeof(ColorOrPalette))
            return new ColorPropertyInfo(property, whole);
        if (t == typeof(SoundDataStruct))
            return new SoundDataPropertyInfo(property, whole);
        if (t.IsEnum)
            return new EnumPropertyInfo(property, t, whole);
        if (t.IsArray)
            return Generic(typeof(ArrayPropertyInfo<>), t.GetElementType()!, property);
        if (Nullable.GetUnderlyingType(t) is { } underlying)
            return Generic(typeof(NullablePropertyInfo<>), underlying, property);
        throw new NotSupportedException($"I have no idea how to serialize '{t.Name}'!");
    }

    /// <summary>
    /// The option is stripped first, so int? gets the same control as int. A new type in
    /// FromProperty also needs a case here, unless its properties all declare a control.
    /// </summary>
    public static ControlAttribute GetDefaultControlAttribute(PropertyInfo property)
    {
        var t = Nullable.GetUnderlyingType(property.PropertyType) ?? property.PropertyType;
        if (t == typeof(bool))
            return new ToggleGroupAttribute();
        if (t == typeof(int) || t == typeof(float) || t == typeof(string) || t == typeof(Vector2) || t == typeof(FloatExpression))
            return new InputFieldAttribute();
        if (t == typeof(Float2))
            return new PositionPickerAttribute();
        if (t == typeof(FloatExpression2))
            return new ExpPositionPickerAttribute();
        if (t == typeof(ColorOrPalette))
            return new ColorAttribute();
        if (t == typeof(SoundDataStruct))
            return new SoundAttribute();
        if (t.IsEnum || t.IsArray)
            return new DropdownAttribute();
        throw new NotSupportedException($"I have no idea how to implement '{t.Name}'!");
    }

    public static Func<object, bool> GetEnableIfMethod(string? methodName, Type? containingType)
    {
        var method = FindMethod(methodName, containingType, typeof(bool), "return bool");
        // The predicate receives only the owner, so there would be nothing to pass for a
        // parameter. This check serves saveIf as well as enableIf.
        if (method.GetParameters().Length > 0)
            throw new ArgumentException($"Method '{methodName}' should have no parameters.");
        return PropertyAccess.Predicate(method);
    }

    /// <summary>The method of an event that runs when a button in the panel is pressed.</summary>
    public static Action GetAction(string? methodName, Type? containingType, object currentLevelEvent) =>
        FindMethod(methodName, containingType, typeof(void), "return void").CreateDelegate<Action>(currentLevelEvent);

    /// <summary>
    /// Finds only public methods, and an overloaded name throws because the match is ambiguous. The
    /// return type must be exactly the one asked for. Parameters are left to the callers:
    /// GetEnableIfMethod counts them, and in GetAction creating the delegate fails if they don't
    /// fit.
    /// </summary>
    private static MethodInfo FindMethod(string? methodName, Type? containingType, Type returns, string rule)
    {
        ArgumentNullException.ThrowIfNull(methodName);
        ArgumentNullException.ThrowIfNull(containingType);
        var method =
            containingType.GetMethod(methodName)
            ?? throw new MissingMethodException($"Cannot find method with name '{methodName}' in type '{containingType.FullName}'.");
        return method.ReturnType == returns ? method : throw new ArgumentException($"Method '{methodName}' should {rule}.");
    }

    /// <summary>
    /// Enumerations are handled as int, which the runtime allows because an array of an int-based
    /// enumeration can be cast to int[]. The real type goes along as the second argument, so both
    /// kinds need a public constructor that takes the property and a Type. An exception in that
    /// constructor arrives wrapped in a TargetInvocationException.
    /// </summary>
    private static BasePropertyInfo Generic(Type kind, Type inner, PropertyInfo property) =>
        (BasePropertyInfo)Activator.CreateInstance(kind.MakeGenericType(inner.IsEnum ? typeof(int) : inner), property, inner)!;
}
