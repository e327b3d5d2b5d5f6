/*
 * Gives each sound role a number, with separate roles in many cases for the player and for the
 * start and end of a hold.
 */
namespace Zomvara;

/// <summary>The roles of the sounds that the game plays by itself.</summary>
public enum GameSoundType
{
    /// <summary>
    /// The first four values are 0 to 3, then SmallMistake jumps to 20. From there each member is
    /// one more than the member before it, so BigMistake is 21 and Hand1PopSound 22. A member
    /// inserted in between shifts the values after it.
    /// </summary>
    ClapSoundP1Classic, ClapSoundP2Classic, ClapSoundP1Oneshot, ClapSoundP2Oneshot, SmallMistake = 20, BigMistake, Hand1PopSound,
    Hand2PopSound, HeartExplosion, HeartExplosion2, HeartExplosion3, ClapSoundHoldLongEnd, ClapSoundHoldLongStart,
    ClapSoundHoldShortEnd, ClapSoundHoldShortStart, PulseSoundHoldStart, PulseSoundHoldShortEnd, PulseSoundHoldEnd,
    PulseSoundHoldStartAlt, PulseSoundHoldShortEndAlt, PulseSoundHoldEndAlt, ClapSoundCPUClassic, ClapSoundCPUOneshot,
    ClapSoundHoldLongEndP2, ClapSoundHoldLongStartP2, ClapSoundHoldShortEndP2, ClapSoundHoldShortStartP2, PulseSoundHoldStartP2,
    PulseSoundHoldShortEndP2, PulseSoundHoldEndP2, PulseSoundHoldStartAltP2, PulseSoundHoldShortEndAltP2, PulseSoundHoldEndAltP2,
    FreezeshotSoundCueLow, FreezeshotSoundCueHigh, FreezeshotSoundRiser, FreezeshotSoundCymbal, BurnshotSoundCueLow,
    BurnshotSoundCueHigh, BurnshotSoundRiser, BurnshotSoundCymbal, ClapSoundHold, PulseSoundHold, ClapSoundHoldP2,
    PulseSoundHoldP2, FreezeshotSound, BurnshotSound, Skipshot, HoldshotSound, HoldshotSoundCue, HoldshotSoundClapStart,
    HoldshotSoundClapLongEnd, HoldshotSoundClapShortEnd,
}
