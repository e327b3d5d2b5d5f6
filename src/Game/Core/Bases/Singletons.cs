namespace Zomvara;

/// <summary>Forgets all single instances: a generic class has statics of its own for each kind, and nobody finds them by name.</summary>
internal static class Singletons
{
    private static readonly List<Action> forgetters = [];

    public static void Remember(Action forget) => forgetters.Add(forget);

    internal static void ResetStatics()
    {
        forgetters.ForEach(forget => forget());
        forgetters.Clear();
    }
}
