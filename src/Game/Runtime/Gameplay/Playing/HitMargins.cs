namespace Zomvara;

/// <summary>How far a press or a release may be from its time. All values are seconds on either side of it.</summary>
public static class HitMargins
{
    public static float OfHit(ZVPlayer player) =>
        InLevel(
            player switch
            {
                ZVPlayer.P1 => OfHit(scnGame.p1DefibMode),
                ZVPlayer.P2 => OfHit(scnGame.p2DefibMode),
                _ => GC.GAME_MARGIN_HIT,
            }
        );

    public static float OfRelease(ZVPlayer player) =>
        InLevel(
            (player == ZVPlayer.P2 ? scnGame.p2DefibMode : scnGame.p1DefibMode) switch
            {
                DefibMode.Unmissable or DefibMode.VeryEasy => GC.GAME_MARGIN_COUNTED,
                DefibMode.Easy => GC.GAME_MARGIN_EASY,
                _ => GC.GAME_MARGIN_HIT,
            }
        );

    private static float OfHit(DefibMode mode) =>
        mode switch
        {
            DefibMode.Unmissable => GC.GAME_MARGIN_UNMISSABLE,
            DefibMode.VeryEasy => GC.GAME_MARGIN_VERYEASY,
            DefibMode.Easy => GC.GAME_MARGIN_EASY,
            DefibMode.Hard => GC.GAME_MARGIN_HARD,
            _ => GC.GAME_MARGIN_HIT,
        };

    private static float InLevel(float margin) =>
        scnGame.instance?.currentLevel is { hitMarginMultiplier: > 0 } level ? margin * level.hitMarginMultiplier : margin;
}
