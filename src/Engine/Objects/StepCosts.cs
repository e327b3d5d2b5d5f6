using System.Diagnostics;

namespace Zomvara.Engine;

/// <summary>What the frames of each class cost, while somebody measures it. Otherwise nothing is counted.</summary>
public static class StepCosts
{
    private static Dictionary<Type, (long Ticks, long Bytes)>? costs;

    internal static bool areCounted => costs is not null;

    public static void Begin() => costs = [];

    /// <summary>Ends the measurement. The most expensive class comes first.</summary>
    public static (string Name, double Seconds, long Bytes)[] End()
    {
        var found = costs ?? [];
        costs = null;
        return
        [
            .. found
                .OrderByDescending(static cost => cost.Value.Ticks)
                .Select(static cost => (cost.Key.Name, cost.Value.Ticks / (double)Stopwatch.Frequency, cost.Value.Bytes)),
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
            var ticks = Stopwatch.GetTimestamp() - began;
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            // The step may have ended the measurement.
            if (costs is not null)
            {
                var before = costs.GetValueOrDefault(component.GetType());
                costs[component.GetType()] = (before.Ticks + ticks, before.Bytes + bytes);
            }
        }
    }
}
