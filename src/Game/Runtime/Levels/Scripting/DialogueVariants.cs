namespace Zomvara;

/// <summary>Chooses which of several dialogues is played, by how often something has happened.</summary>
public static class DialogueVariants
{
    /// <summary>In place of a number of variants: play the dialogue of the first time.</summary>
    private const int AsTheFirst = -1;

    /// <summary>In place of a number of variants: play the dialogue of the last time.</summary>
    private const int AsTheLast = -2;

    /// <summary>The dialogue for where and how often the player failed, and how many variants it has.</summary>
    public static (string Knot, int Variations) AfterFailure(
        List<GameOverBarInfo> places,
        GameOverBarInfo anywhere,
        string prefix,
        Dictionary<int, int> deathsAtBars,
        int lastBar
    )
    {
        var reached = places.Where(p => p.bar <= lastBar).Select(static p => p.bar).DefaultIfEmpty(-1).Max();
        var place = places.Find(p => p.bar == reached);
        if (reached < 0 || place.deathVariantInfo is [AsTheFirst])
            return ForTime(prefix, "_WithDeaths_", deathsAtBars.Values.Sum(), anywhere.deathVariantInfo);

        // Deaths count for a place up to the next one, and for the last place up to the end.
        var end = places[^1].bar == reached ? int.MaxValue : places.Find(p => p.bar > reached).bar;
        return ForTime(
            $"{prefix}_AfterBar_{reached}",
            "_WithDeaths_",
            deathsAtBars.Where(d => d.Key >= reached && d.Key < end).Sum(static d => d.Value),
            place.deathVariantInfo
        );
    }

    /// <summary>The dialogue for the n-th time. Later times than the list knows get its last one.</summary>
    public static (string Knot, int Variations) ForTime(string knot, string suffix, int times, int[] variations)
    {
        if (variations is [var only])
            return (knot, only);
        times = Math.Max(times, 1);
        var forms = variations[^1] == AsTheFirst ? AsTheFirst : AsTheLast;
        if (times < variations.Length)
            forms = variations[times - 1];
        return forms switch
        {
            AsTheFirst => ($"{knot}{suffix}1", variations[0]),
            AsTheLast => ($"{knot}{suffix}Max", variations[^1]),
            _ => ($"{knot}{suffix}{times}", forms),
        };
    }
}
