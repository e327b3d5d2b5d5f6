using System.Reflection;

namespace Zomvara;

/// <summary>
/// Two static methods that any class of the game may have, public or not, found by name and run at every start of the game:
/// "void ResetStatics()" puts back the first values of statics, for they outlive scenes and, in tests, whole games;
/// "void Register()" registers the class's scenes and templates.
/// </summary>
public static class Conventions
{
    private const BindingFlags Own = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly List<Action> resets = [], registers = [];

    static Conventions()
    {
        var seen = new HashSet<Type>();
        foreach (var type in typeof(Conventions).Assembly.GetTypes())
            // A generic class has its own statics for each class that is made from it.
            for (var t = type; t is not null && t.Assembly == type.Assembly; t = t.BaseType)
            {
                if (t.ContainsGenericParameters || !seen.Add(t)) continue;
                if (t.GetMethod("ResetStatics", Own, []) is { } reset) resets.Add(reset.CreateDelegate<Action>());
                if (t.GetMethod("Register", Own, []) is { } register) registers.Add(register.CreateDelegate<Action>());
            }
    }

    public static void ResetAll() => resets.ForEach(reset => reset());
    public static void RegisterAll() => registers.ForEach(register => register());
}
