using System.Globalization;

namespace Zomvara.Bench;

/// <summary>Prints a line for each figure: its name, the measured value, the required value, and "ok" or "short".</summary>
public static class Figure
{
    public static int Short { get; private set; }

    public static void AtMost(string name, double measured, double asked, string unit) =>
        Print(name, measured, "at most", asked, unit, measured <= asked);

    public static void AtLeast(string name, double measured, double asked, string unit) =>
        Print(name, measured, "at least", asked, unit, measured >= asked);

    private static void Print(string name, double measured, string relation, double asked, string unit, bool ok)
    {
        if (!ok)
            Short++;
        Console.WriteLine(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{name, -48} {measured, 12:0.###} {unit, -8} {relation} {asked:0.###} {unit}  {(ok ? "ok" : "short")}"
            )
        );
    }
}
