namespace Zomvara;

/// <summary>The sounds of a held beat: those at its start and at its end, for a long one and for a short one.</summary>
public readonly record struct HoldSounds(GameSoundType LongStart, GameSoundType LongEnd, GameSoundType ShortStart, GameSoundType ShortEnd)
{
    public static readonly HoldSounds player1 = new(
        GameSoundType.ClapSoundHoldLongStart,
        GameSoundType.ClapSoundHoldLongEnd,
        GameSoundType.ClapSoundHoldShortStart,
        GameSoundType.ClapSoundHoldShortEnd
    );

    public static readonly HoldSounds player2 = new(
        GameSoundType.ClapSoundHoldLongStartP2,
        GameSoundType.ClapSoundHoldLongEndP2,
        GameSoundType.ClapSoundHoldShortStartP2,
        GameSoundType.ClapSoundHoldShortEndP2
    );

    public static readonly HoldSounds oneshot = new(
        GameSoundType.HoldshotSoundClapStart,
        GameSoundType.HoldshotSoundClapLongEnd,
        GameSoundType.HoldshotSoundClapStart,
        GameSoundType.HoldshotSoundClapShortEnd
    );
}
