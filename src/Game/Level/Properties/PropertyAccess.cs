using System.Reflection;
using System.Runtime.CompilerServices;

namespace ZVLevelEditor;

/// <summary>Makes typed ways to get and set a property, so that reading a level needs no reflection.</summary>
internal static class PropertyAccess
{
    public static Func<object, T> Getter<T>(PropertyInfo property) =>
        Make<Func<object, T>>(nameof(MakeGetter), property.GetMethod, property.DeclaringType!, typeof(T))!;

    /// <summary>Null for a property that can only be read.</summary>
    public static Action<object, T>? Setter<T>(PropertyInfo property) =>
        Make<Action<object, T>>(nameof(MakeSetter), property.SetMethod, property.DeclaringType!, typeof(T));

    // Enumerations travel as whole numbers: one compiled road for all of them.
    public static Func<object, int?> OptionalEnumGetter(PropertyInfo property, Type enumType) =>
        Make<Func<object, int?>>(nameof(MakeOptionalEnumGetter), property.GetMethod, property.DeclaringType!, enumType)!;

    public static Action<object, int?>? OptionalEnumSetter(PropertyInfo property, Type enumType) =>
        Make<Action<object, int?>>(nameof(MakeOptionalEnumSetter), property.SetMethod, property.DeclaringType!, enumType);

    // An array of an enumeration passes as one of whole numbers.
    public static Func<object, T[]> ArrayGetter<T>(PropertyInfo property) =>
        Make<Func<object, T[]>>(nameof(MakeArrayGetter), property.GetMethod, property.DeclaringType!, property.PropertyType, typeof(T))!;

    public static Action<object, T[]>? ArraySetter<T>(PropertyInfo property) =>
        Make<Action<object, T[]>>(nameof(MakeArraySetter), property.SetMethod, property.DeclaringType!, property.PropertyType, typeof(T));

    public static Func<object, bool> Predicate(MethodInfo method) =>
        Make<Func<object, bool>>(nameof(MakeGetter), method, method.DeclaringType!, typeof(bool))!;

    private static TDelegate? Make<TDelegate>(string maker, MethodInfo? method, params Type[] types) where TDelegate : Delegate =>
        method is null ? null : (TDelegate)typeof(PropertyAccess).GetMethod(maker, BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(types).Invoke(null, [method])!;

    private static Func<object, T> MakeGetter<TOwner, T>(MethodInfo method) where TOwner : class
    {
        var get = method.CreateDelegate<Func<TOwner, T>>();
        return owner => get((TOwner)owner);
    }

    private static Action<object, T> MakeSetter<TOwner, T>(MethodInfo method) where TOwner : class
    {
        var set = method.CreateDelegate<Action<TOwner, T>>();
        return (owner, value) => set((TOwner)owner, value);
    }

    private static Func<object, int?> MakeOptionalEnumGetter<TOwner, TEnum>(MethodInfo method) where TOwner : class where TEnum : struct, Enum
    {
        var get = method.CreateDelegate<Func<TOwner, TEnum?>>();
        return owner => get((TOwner)owner) is { } value ? Unsafe.BitCast<TEnum, int>(value) : null;
    }

    private static Action<object, int?> MakeOptionalEnumSetter<TOwner, TEnum>(MethodInfo method) where TOwner : class where TEnum : struct, Enum
    {
        var set = method.CreateDelegate<Action<TOwner, TEnum?>>();
        return (owner, value) => set((TOwner)owner, value is { } v ? Unsafe.BitCast<int, TEnum>(v) : null);
    }

    private static Func<object, T[]> MakeArrayGetter<TOwner, TArray, T>(MethodInfo method) where TOwner : class where TArray : class
    {
        var get = method.CreateDelegate<Func<TOwner, TArray>>();
        return owner => (T[])(object)get((TOwner)owner);
    }

    private static Action<object, T[]> MakeArraySetter<TOwner, TArray, T>(MethodInfo method) where TOwner : class where TArray : class
    {
        var set = method.CreateDelegate<Action<TOwner, TArray>>();
        return (owner, value) => set((TOwner)owner, (TArray)(object)value);
    }
}
