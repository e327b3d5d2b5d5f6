namespace Zomvara;

/// <summary>How far a press may be from its beat. All values are seconds on either side of it.</summary>
/// <param name="Perfect">A press within this time is a hit.</param>
/// <param name="Barely">Beyond this time, a press is not just slightly early or late any more.</param>
/// <param name="Counted">A press beyond this time doesn't mean the beat at all, and without a press the beat now counts as missed.</param>
public readonly record struct HitWindow(float Perfect, float Barely, float Counted)
{
    private const float BombSeconds = 0.08f;

    /// <summary>A bomb is only hit by presses very close to it, and all of them are equal.</summary>
    public static readonly HitWindow Bomb = AllPerfect(BombSeconds);

    /// <summary>Every press that counts at all is perfect.</summary>
    public static readonly HitWindow Lenient = AllPerfect(GC.GAME_MARGIN_COUNTED);

    /// <summary>The player decides when the hit comes, so only a press before the beat is none.</summary>
    public static readonly HitWindow Open = AllPerfect(float.PositiveInfinity) with { IsOnlyAfter = true };

    /// <summary>Presses before the beat don't count.</summary>
    public bool IsOnlyAfter { get; init; }

    /// <summary>The window of an ordinary beat. It follows the player's difficulty and the level.</summary>
    public static HitWindow Of(ZVPlayer player) =>
        Ordinary(
            player switch
            {
                ZVPlayer.P1 => SecondsOf(scnGame.p1DefibMode),
                ZVPlayer.P2 => SecondsOf(scnGame.p2DefibMode),
                _ => GC.GAME_MARGIN_HIT,
            }
        );

    /// <summary>The window in which a held beat has to be released.</summary>
    public static HitWindow OfRelease(ZVPlayer player) =>
        Ordinary(
            (player == ZVPlayer.P2 ? scnGame.p2DefibMode : scnGame.p1DefibMode) switch
            {
                DefibMode.Unmissable or DefibMode.VeryEasy => GC.GAME_MARGIN_COUNTED,
                DefibMode.Easy => GC.GAME_MARGIN_EASY,
                _ => GC.GAME_MARGIN_HIT,
            }
        );

    /// <summary>A press that is so many seconds late (or early, below 0) means the beat, whether it hits it or not.</summary>
    public bool Reaches(double offset) => IsOnlyAfter ? offset > 0 : Math.Abs(offset) < Counted;

    /// <summary>A press that is so many seconds late hits the beat.</summary>
    public bool Hits(double offset) => Reaches(offset) && Math.Abs(offset) < Perfect;

    /// <summary>How a press that reaches the beat is judged.</summary>
    public OffsetType Judge(double offset)
    {
        // On the lowest difficulty, hits reach further than the second limit. There it still holds for late presses, but not for early ones.
        if (offset > Barely)
            return OffsetType.VeryLate;
        if (offset >= Perfect)
            return OffsetType.SlightlyLate;
        if (offset > -Perfect)
            return OffsetType.Perfect;
        return offset <= -Barely ? OffsetType.VeryEarly : OffsetType.SlightlyEarly;
    }

    private static HitWindow AllPerfect(float counted) => new(float.PositiveInfinity, float.PositiveInfinity, counted);

    private static HitWindow Ordinary(float perfect)
    {
        if (scnGame.instance?.currentLevel is { hitMarginMultiplier: > 0 } level)
            perfect *= level.hitMarginMultiplier;
        return new(perfect, GC.GAME_MARGIN_BARELY, GC.GAME_MARGIN_COUNTED);
    }

    private static float SecondsOf(DefibMode mode) =>
        mode switch
        {
            DefibMode.Unmissable => GC.GAME_MARGIN_UNMISSABLE,
            DefibMode.VeryEasy => GC.GAME_MARGIN_VERYEASY,
            DefibMode.Easy => GC.GAME_MARGIN_EASY,
            DefibMode.Hard => GC.GAME_MARGIN_HARD,
            _ => GC.GAME_MARGIN_HIT,
        };
}
