using System.Globalization;

namespace Zomvara.Bench;

/// <summary>One line a figure: its name, what was measured, what was asked, "ok" or "short".</summary>
public static class Figure
{
    /// <summary>Figures that were met without a line.</summary>
    private static int met;

    private static readonly List<string> rows = [];

    /// <summary>Everything measured so far, as rows of a Markdown table. Each begins with its measurement.</summary>
    public static IReadOnlyList<string> Rows => rows;

    /// <summary>The name of the measurement that runs.</summary>
    public static string Measurement { get; set; } = "";

    public static int Short { get; private set; }

    /// <param name="onlyShort">A figure that is met has no line; <see cref="PrintMet"/> counts them.</param>
    public static void AtMost(string name, double measured, double asked, string unit, bool onlyShort = false) =>
        Print(name, measured, "at most", asked, unit, measured <= asked, onlyShort);

    public static void AtLeast(string name, double measured, double asked, string unit, bool onlyShort = false) =>
        Print(name, measured, "at least", asked, unit, measured >= asked, onlyShort);

    public static void PrintMet(string prefix)
    {
        Console.WriteLine($"{prefix}{met} more figures are met");
        met = 0;
    }

    private static void Print(string name, double measured, string relation, double asked, string unit, bool ok, bool onlyShort)
    {
        if (!ok)
        {
            Short++;
        }
        else if (onlyShort)
        {
            met++;
            return;
        }
        var result = ok ? "ok" : "short";
        Console.WriteLine(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{name, -48} {measured, 12:0.###} {unit, -8} {relation} {asked:0.###} {unit}  {result}"
            )
        );
        rows.Add(
            string.Create(
                CultureInfo.InvariantCulture,
                $"| {Measurement} | {name.Trim()} | {measured:0.###} {unit} | {relation} {asked:0.###} {unit} | {result} |"
            )
        );
    }
}
