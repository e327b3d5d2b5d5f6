/*
 * Turns the state of a running level into text for the author, and tells when that text is worth
 * building again. HasChanged reduces mistakes and variables to a hash and compares it with the one
 * from its last call, kept in shown. GetEmptyPanelStrings joins the mistakes and the variables
 * that differ from their start values. Both ways get the variables through Read, which copies them
 * into spans of Count elements.
 */
using System.Globalization;
using System.Text;

namespace Zomvara;

/// <summary>What the author can read about the level that is tried out: the mistakes so far, and the variables that have changed.</summary>
public sealed class PlayReadout
{
    /// <summary>A level has so many variables of each kind.</summary>
    private const int Count = 10;
    private const int Decimals = 4;

    /// <summary>
    /// Hash from the last call of HasChanged. HashCode is seeded anew in each process, so the value
    /// means nothing outside this run.
    /// </summary>
    private int shown;

    /// <summary>True if the values have changed since the last call.</summary>
    public bool HasChanged(scnGame? game)
    {
        var hash = new HashCode();
        if (game?.currentLevel is { } level)
        {
            // On the stack, so that repeated calls leave no arrays for the garbage collector.
            Span<bool> booleans = stackalloc bool[Count];
            Span<int> integers = stackalloc int[Count];
            Span<float> floats = stackalloc float[Count];
            Read(level, booleans, integers, floats);
            hash.Add(game.mistakesManager.mistakesP1);
            hash.Add(game.mistakesManager.mistakesP2);
            for (var i = 0; i < Count; i++)
            {
                hash.Add(booleans[i]);
                hash.Add(integers[i]);
                hash.Add(floats[i]);
            }
        }
        // Without a game or a level nothing is added, and the hash of nothing is the same each
        // time, so this state counts as changed only once.
        var now = hash.ToHashCode();
        var hasChanged = now != shown;
        shown = now;
        return hasChanged;
    }

    public static string GetEmptyPanelStrings(scnGame? game)
    {
        var mistakes = GetMistakesString(game?.mistakesManager);
        // The blank line between the two parts appears only if there are mistakes. The two line
        // breaks at the start are always there.
        return "\n\n" + mistakes + (mistakes == "" ? "" : "\n\n") + GetZVCodeVariables(game?.currentLevel);
    }

    /// <summary>Empty if there are none.</summary>
    public static string GetMistakesString(MistakesManager? manager)
    {
        if (manager is null || manager.mistakes == 0)
            return "";
        var number = TextOf(manager.mistakes);
        // For two players, the text becomes a sum such as "1.5 + 2 = 3.5". The total is the
        // manager's own value, not added up here.
        if (GC.twoPlayerMode)
            number = $"{TextOf(manager.mistakesP1)} + {TextOf(manager.mistakesP2)} = {number}";
        return ZVString.Get("rankscreen.mistakes").Replace("[mistakes]", number);
    }

    /// <summary>A line for each variable that isn't as it began.</summary>
    public static string GetZVCodeVariables(LevelBase? level)
    {
        if (level is null)
            return "";
        Span<bool> booleans = stackalloc bool[Count];
        Span<int> integers = stackalloc int[Count];
        Span<float> floats = stackalloc float[Count];
        Read(level, booleans, integers, floats);
        var text = new StringBuilder();
        // The start value of booleans depends on the level: if they begin as true, only false ones
        // are listed, such as "b3: False". Numbers begin at 0.
        for (var i = 0; i < Count; i++)
            if (booleans[i] != level.booleansDefaultToTrue)
                text.Append(CultureInfo.InvariantCulture, $"b{i}: {booleans[i]}\n");
        for (var i = 0; i < Count; i++)
            if (integers[i] != 0)
                text.Append(CultureInfo.InvariantCulture, $"i{i}: {integers[i]}\n");
        for (var i = 0; i < Count; i++)
            if (floats[i] != 0)
                text.Append(CultureInfo.InvariantCulture, $"f{i}: {floats[i]}\n");
        return text.ToString();
    }

    /// <summary>
    /// Rounding hides the noise of float sums, and the format drops zeros at the end: 2 gives "2",
    /// and 1.25 gives "1.25" with a point in any culture.
    /// </summary>
    private static string TextOf(float mistakes) => Math.Round(mistakes, Decimals).ToString("0.####", CultureInfo.InvariantCulture);

    private static void Read(LevelBase l, Span<bool> booleans, Span<int> integers, Span<float> floats)
    {
        // The position in the list becomes the number in the text, so the order must be kept.
        // CopyTo throws if a target is shorter than its list, so Count must not be less than 10.
        ReadOnlySpan<bool> b = [l.b0, l.b1, l.b2, l.b3, l.b4, l.b5, l.b6, l.b7, l.b8, l.b9];
        ReadOnlySpan<int> i = [l.i0, l.i1, l.i2, l.i3, l.i4, l.i5, l.i6, l.i7, l.i8, l.i9];
        ReadOnlySpan<float> f = [l.f0, l.f1, l.f2, l.f3, l.f4, l.f5, l.f6, l.f7, l.f8, l.f9];
        b.CopyTo(booleans);
        i.CopyTo(integers);
        f.CopyTo(floats);
    }
}
