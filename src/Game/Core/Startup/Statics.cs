using System.Reflection;

namespace Zomvara;

/// <summary>
/// Statics outlive scenes and, in tests, whole games. A class whose statics change has a method "static void ResetStatics()" that puts back
/// their first values; all of them run at every start of the game.
/// </summary>
public static class Statics
{
    private const string MethodName = "ResetStatics";
    private const BindingFlags Own = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Action[] resets = [.. FindAll()];

    public static void ResetAll()
    {
        foreach (var reset in resets) reset();
    }

    private static IEnumerable<Action> FindAll()
    {
        var seen = new HashSet<Type>();
        foreach (var type in typeof(Statics).Assembly.GetTypes())
            // A generic class has its own statics for each class that is made from it.
            for (var t = type; t is not null && t.Assembly == type.Assembly; t = t.BaseType)
                if (!t.ContainsGenericParameters && seen.Add(t) && t.GetMethod(MethodName, Own, []) is { } method)
                    yield return method.CreateDelegate<Action>();
    }
}
