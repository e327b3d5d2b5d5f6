using System.Reflection;

namespace Zomvara;

/// <summary>A method or a variable that level files know by its name.</summary>
public sealed class LevelMember
{
    private const BindingFlags Reachable = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static;

    private static readonly Dictionary<string, Type> kinds = new()
    {
        ["bool"] = typeof(bool),
        ["int"] = typeof(int),
        ["float"] = typeof(float),
        ["string"] = typeof(string),
    };

    private readonly MethodInfo? method;
    private readonly FieldInfo? variable;
    private bool told;

    public LevelMember(Type owner, string name, string[]? parameterKinds, bool refused)
    {
        this.name = name;
        this.refused = refused;
        if (parameterKinds is null)
            variable = owner.GetField(name, Reachable);
        else
        {
            parameters = Array.ConvertAll(parameterKinds, static k => kinds[k]);
            method = Array.Find(owner.GetMethods(Reachable), m => m.Name == name && Takes(m.GetParameters()));
        }
    }

    public string name { get; }

    /// <summary>Known, but not for level files.</summary>
    public bool refused { get; }

    /// <summary>None for a variable.</summary>
    public Type[]? parameters { get; }

    public bool isVariable => parameters is null;

    /// <summary>False for what is part of the format and still to come.</summary>
    public bool hasEffect => method is not null || variable is not null;

    /// <summary>The log says once why a call has no effect.</summary>
    private bool IsSilent
    {
        get
        {
            if (!refused && hasEffect)
                return false;
            if (!told)
                Log.Warning($"CallCustomMethod: {name} {(refused ? "is refused to level files" : "has no effect yet")}");
            return told = true;
        }
    }

    /// <summary>A value that a level file can write.</summary>
    public static bool IsPlain(Type type) => kinds.ContainsValue(type);

    public void Call(object target, object[] arguments)
    {
        if (IsSilent)
            return;
        if (arguments.Length != parameters!.Length)
            throw new ArgumentException($"{name} takes {parameters.Length} values, not {arguments.Length}");
        var wanted = method!.GetParameters();
        method.Invoke(
            target,
            BindingFlags.DoNotWrapExceptions,
            null,
            [.. arguments.Select((a, i) => Fit(a, wanted[i].ParameterType))],
            null
        );
    }

    /// <summary>Stores a value worked out from the old one; its type decides what is stored.</summary>
    public void Change(object target, Func<object?, Type, object?> change)
    {
        if (!IsSilent)
            variable!.SetValue(target, change(variable.GetValue(target), variable.FieldType));
    }

    private bool Takes(ParameterInfo[] declared)
    {
        if (declared.Length != parameters!.Length)
            return false;
        for (var i = 0; i < declared.Length; i++)
            if (declared[i].ParameterType != parameters[i] && !(declared[i].ParameterType.IsEnum && parameters[i] == typeof(int)))
                return false;
        return true;
    }

    /// <summary>A whole number also serves as one with a fraction, or as the number of a choice.</summary>
    private object Fit(object value, Type type) =>
        value switch
        {
            int whole when type == typeof(float) => (float)whole,
            int whole when type.IsEnum && Enum.IsDefined(type, whole) => Enum.ToObject(type, whole),
            // What moves by infinity never comes back.
            float number when !float.IsFinite(number) => throw new ArgumentException($"{name} needs a finite number"),
            _ when value.GetType() == type => value,
            _ => throw new ArgumentException($"{name} cannot take {value}"),
        };
}
