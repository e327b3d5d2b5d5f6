using System.Globalization;
using System.Runtime.CompilerServices;

namespace Zomvara.Bench;

/// <summary>What was asked of a level (levels.txt).</summary>
/// <param name="From">The song that its own is an arrangement of.</param>
/// <param name="Silent">Why its presses fall into silence; empty when they shouldn't.</param>
public readonly record struct LevelGoal(string Level, double PressesAMinute, string Song, string From, string Silent);

public static class LevelList
{
    private const string Medley = "*";

    public static IReadOnlyList<LevelGoal> Goals { get; } =
    [
        .. File.ReadLines(Path.Combine(Path.GetDirectoryName(ThisFile())!, "levels.txt"))
            .Where(line => line.Length > 0 && line[0] != '#')
            .Select(line => line.Split(' ', 6, StringSplitOptions.RemoveEmptyEntries))
            .Select(f => new LevelGoal(f[0], double.Parse(f[1], CultureInfo.InvariantCulture), f[2], f[3], f.Length > 5 ? f[5] : "")),
    ];

    /// <summary>Whether two songs may share a tune: one is an arrangement of the other, both are of a third, or one is a medley.</summary>
    public static bool AreRelated(string song, string other) =>
        Original(song) is var first && Original(other) is var second && (first == second || first == Medley || second == Medley);

    private static string Original(string song)
    {
        var from = Goals.FirstOrDefault(g => g.Song == song && g.From != "-").From;
        return from is null or Medley ? from ?? song : Original(from);
    }

    private static string ThisFile([CallerFilePath] string path = "") => path;
}
