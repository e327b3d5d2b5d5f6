using System.Globalization;

namespace Zomvara;

/// <summary>Where the janitor stands, and what he has to say. He has one place in each ward, and three in the first.</summary>
public static class Janitors
{
    private const int LongWard = 1;
    private const int Cellar = 3;
    private const int Train = 5;
    private const int TrainJanitor = 4;

    /// <summary>The janitor with this number stays where he is; all others are not seen.</summary>
    /// <param name="justPlayed">The last level that was played.</param>
    /// <param name="playedIn">The ward of its patient.</param>
    public static bool Stays(SelectableEntity janitor, Level justPlayed, int playedIn)
    {
        var number = int.Parse(janitor.id[^1..], CultureInfo.InvariantCulture);
        var ward = playedIn == Cellar ? LongWard : playedIn;
        if (janitor.group != ward)
            return ward == Train && number == TrainJanitor;
        return ward != LongWard || number == (playedIn == Cellar ? 1 : Stage(justPlayed));
    }

    /// <summary>Nobody is about after the very first level, nor while Lucky still dreams.</summary>
    public static bool AreAllAway(Level justPlayed) =>
        justPlayed == Level.Intro || justPlayed == Level.LuckyBreak && !ZVUtils.Passed(Level.LuckyBreak);

    /// <summary>He reviews the last level by the mess that it made.</summary>
    public static string CurrentDialogue(Func<string, bool> hasKnot)
    {
        var level = LevelSelector.LevelFromString(Persistence.GetLastPlayedLevel());
        if (level != Level.None && !ZVUtils.Passed(level))
            level = level == Level.Montage2 ? Level.Montage : Level.None;
        var knot = "Janitor_" + level;
        return hasKnot(knot) ? knot : "Janitor_Default";
    }

    /// <summary>How far the story has got, by the value of the level.</summary>
    private static int Stage(Level level) =>
        level switch
        {
            < Level.Lofi => 1,
            <= Level.BeansHopper => 2,
            _ => 3,
        };
}
