using System.Diagnostics;

namespace Zomvara.Engine;

/// <summary>
/// What the steps of each class and the drawing of each shader cost, while somebody measures it. Otherwise nothing is counted.
/// </summary>
public static class StepCosts
{
    private static Dictionary<string, (long Ticks, long Bytes)>? costs;

    internal static bool areCounted => costs is not null;

    /// <summary>The time for <see cref="Add"/>, which is only read while somebody measures.</summary>
    internal static long now => areCounted ? Stopwatch.GetTimestamp() : 0;

    public static void Begin() => costs = [];

    /// <summary>Ends the measurement. The most expensive comes first.</summary>
    public static (string Name, double Seconds, long Bytes)[] End()
    {
        var found = costs ?? [];
        costs = null;
        return
        [
            .. found
                .OrderByDescending(static cost => cost.Value.Ticks)
                .Select(static cost => (cost.Key, cost.Value.Ticks / (double)Stopwatch.Frequency, cost.Value.Bytes)),
        ];
    }

    internal static void Count(Component component, Action<Component> step)
    {
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var began = Stopwatch.GetTimestamp();
        try
        {
            step(component);
        }
        finally
        {
            Add(component.GetType().Name, began, GC.GetAllocatedBytesForCurrentThread() - bytes);
        }
    }

    internal static void Add(string name, long began, long bytes = 0)
    {
        if (costs is null)
            return;
        var before = costs.GetValueOrDefault(name);
        costs[name] = (before.Ticks + Stopwatch.GetTimestamp() - began, before.Bytes + bytes);
    }
}
