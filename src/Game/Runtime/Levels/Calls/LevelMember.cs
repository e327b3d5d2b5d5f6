using System.Reflection;

namespace Zomvara;

/// <summary>A method or a field that level files know by its name.</summary>
public sealed class LevelMember
{
    private readonly MethodInfo? method;
    private readonly ParameterInfo[] parameters = [];
    private readonly FieldInfo? variable;

    public LevelMember(MethodInfo method)
    {
        this.method = method;
        name = method.Name;
        parameters = method.GetParameters();
    }

    public LevelMember(FieldInfo field)
    {
        variable = field;
        name = field.Name;
    }

    /// <summary>A name that level files know and may not use.</summary>
    public LevelMember(string name) => this.name = name;

    public string name { get; }

    public IReadOnlyList<ParameterInfo> Parameters => parameters;
    public bool isRefused => !isField && !isMethod;
    public bool isField => variable is not null;
    public bool isMethod => method is not null;

    public void Call(object target, object[] arguments)
    {
        if (arguments.Length != parameters.Length)
            throw new ArgumentException($"{name} takes {parameters.Length} values, not {arguments.Length}");
        var fitting = arguments.Select((argument, i) => Fit(argument, parameters[i].ParameterType)).ToArray();
        method!.Invoke(target, BindingFlags.DoNotWrapExceptions, null, fitting, null);
    }

    /// <summary>Stores a value worked out from the old one and from the field's type.</summary>
    public void Change(object target, Func<object?, Type, object?> change) =>
        variable!.SetValue(target, Finite(change(variable.GetValue(target), variable.FieldType)));

    /// <summary>A whole number also serves as one with a fraction, or as the number of a choice.</summary>
    private object Fit(object value, Type type) =>
        value switch
        {
            int whole when type == typeof(float) => (float)whole,
            int whole when type.IsEnum && Enum.IsDefined(type, whole) => Enum.ToObject(type, whole),
            _ when value.GetType() == type => Finite(value)!,
            _ => throw new ArgumentException($"{name} cannot take {value}"),
        };

    /// <summary>Infinity would spread to positions and times, and nothing could set them right again.</summary>
    private object? Finite(object? value) =>
        value is float number && !float.IsFinite(number) ? throw new ArgumentException($"{name} needs a finite number") : value;
}
