namespace Zomvara;

/// <summary>
/// Resets all singletons when the game starts. The search for ResetStatics methods can't find them, because a generic class has separate
/// statics for each type argument.
/// </summary>
internal static class Singletons
{
    private static readonly List<Action> resets = [];

    public static void AddReset(Action reset) => resets.Add(reset);

    internal static void ResetStatics()
    {
        resets.ForEach(reset => reset());
        resets.Clear();
    }
}
