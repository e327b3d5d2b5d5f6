using ZVLevelEditor;

namespace Zomvara;

/// <summary>How mistakes and the precision of presses make a rank.</summary>
public static class RankRules
{
    /// <summary>Presses closer to their beat than this are precise: with most of them precise, the rank gets a plus.</summary>
    private const float PreciseSeconds = 0.04f;

    /// <summary>Presses further from their beat than this are sloppy: with most of them sloppy, the rank gets a minus.</summary>
    private const float SloppySeconds = 0.08f;

    /// <summary>Oneshots closer than this, in beats, ask for one press.</summary>
    private const float SamePress = 0.001f;

    /// <summary>Nobody presses more often than this: a level that asks for it is broken.</summary>
    private const int MaxPresses = 1_000_000;

    /// <param name="mistakes">Misses, each with its weight.</param>
    /// <param name="lowerBounds">How many mistakes each rank allows, from F to S.</param>
    public static Rank FromMistakes(float mistakes, float[] lowerBounds)
    {
        if (mistakes == 0)
            return Rank.S;
        for (var rank = Rank.A; rank > Rank.F; rank--)
            if (mistakes <= lowerBounds[rank])
                return rank;
        return Rank.F;
    }

    /// <summary>Adds a plus or a minus to the rank.</summary>
    /// <param name="offsets">Seconds between each press and its beat.</param>
    public static Rank WithPrecision(Rank rank, IEnumerable<float> offsets)
    {
        var count = 0;
        var precise = 0;
        var sloppy = 0;
        foreach (var offset in offsets)
        {
            count++;
            if (offset < PreciseSeconds)
                precise++;
            if (offset > SloppySeconds)
                sloppy++;
        }
        if (count == 0 || precise > count / 2)
            return rank.ToPlus();
        return sloppy > count / 2 ? rank.ToMinus() : rank;
    }

    /// <summary>How many presses the events ask for. Oneshots that fall together count once.</summary>
    public static int CountPresses(List<LevelEvent_Base> events, BarLengths bars)
    {
        var count = 0;
        var oneshots = new List<float>();
        foreach (var levelEvent in events)
        {
            if (!levelEvent.active)
                continue;
            if (levelEvent is LevelEvent_AddClassicBeat or LevelEvent_AddFreeTimeBeat)
                count++;
            if (levelEvent is not LevelEvent_AddOneshotBeat oneshot)
                continue;
            var first = LevelEvent_Base.BarAndBeatToAbsoluteBeat(oneshot.barAndBeat, bars) + oneshot.tick + oneshot.delay;
            var parts = Math.Max(1, oneshot.subdivisions);
            for (var loop = 0; loop <= oneshot.loops && oneshots.Count < MaxPresses; loop++)
            for (var part = 0; part < parts; part++)
                oneshots.Add(first + loop * oneshot.interval + part * oneshot.tick / parts);
        }
        oneshots.Sort();
        for (var i = 0; i < oneshots.Count; i++)
            if (i == 0 || oneshots[i] - oneshots[i - 1] >= SamePress)
                count++;
        return count;
    }
}
