using System.Reflection;
using System.Runtime.CompilerServices;

namespace ZVLevelEditor;

/// <summary>Makes typed delegates that get and set a property, so that reading a level needs no reflection.</summary>
internal static class PropertyAccess
{
    public static Func<object, T> Getter<T>(PropertyInfo property) =>
        Open<Func<object, T>>(property.GetMethod!, typeof(Func<,>), typeof(T));

    /// <summary>Null for a property that can only be read.</summary>
    public static Action<object, T>? Setter<T>(PropertyInfo property) =>
        property.SetMethod is { } method ? Open<Action<object, T>>(method, typeof(Action<,>), typeof(T)) : null;

    public static Func<object, bool> Predicate(MethodInfo method) => Open<Func<object, bool>>(method, typeof(Func<,>), typeof(bool));

    /// <summary>The same for properties whose type is stored like T: enumerations, and lists of them, are set as numbers.</summary>
    public static Func<object, T> GetterAs<T>(PropertyInfo property) =>
        Open<Func<object, T>>(property.GetMethod!, typeof(Func<,>), property.PropertyType);

    public static Action<object, T>? SetterAs<T>(PropertyInfo property) =>
        property.SetMethod is { } method ? Open<Action<object, T>>(method, typeof(Action<,>), property.PropertyType) : null;

    /// <summary>
    /// A delegate that takes the owner as its first argument. It is made for the owner's own class and then passed off as one for any
    /// object: a wrapper that casts would have to be compiled for each of some hundred classes, which players would notice.
    /// </summary>
    private static TDelegate Open<TDelegate>(MethodInfo method, Type shape, Type value)
        where TDelegate : Delegate => Unsafe.As<TDelegate>(method.CreateDelegate(shape.MakeGenericType(method.DeclaringType!, value)));
}
