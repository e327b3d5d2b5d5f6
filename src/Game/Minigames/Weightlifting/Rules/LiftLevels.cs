using static Zomvara.RozezoZideruzedori.LevelCharacterName;

namespace Zomvara.RozezoZideruzedori;

/// <summary>The levels of the campaign, and last the entry that opens the infinite mode.</summary>
public static class LiftLevels
{
    /// <summary>
    /// Equal loads are lifted together, different ones against each other. The fastest tempo of the last level is the one at which six
    /// plates still rise.
    /// </summary>
    public static Level[] Make()
    {
        Level[] levels =
        [
            new(1, 1, zureda, zir),
            new(2, 2, zureda, zir),
            new(2, 1, samurai, zir),
            new(1, 2, samurai, lucky),
            new(3, 3, zureda, lucky),
            new(1, 3, zir, samurai),
            new(2, 3, lucky, zureda),
            new(4, 4, samurai, zureda),
            new(4, 2, zir, lucky),
            new(3, 4, lucky, samurai),
            new(5, 1, zir, zureda, 185),
            new(5, 5, samurai, lucky, 200),
            new(1, 6, lucky, zir, 165),
            new(6, 6, zureda, samurai, 200),
            new(1, 1, zir, zir),
        ];
        for (var i = 0; i < levels.Length; i++)
            levels[i].index = i;
        return levels;
    }
}
