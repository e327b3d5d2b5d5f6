/*
 * Lists sound names that SoundDataStruct.LocalizedName looks up: a filename that matches a member
 * is shown translated, and any other is shown as it is.
 */
namespace Zomvara;

/// <summary>The built-in sounds that the editor offers. A level file names them by these names.</summary>
public enum SoundEffect
{
    /// <summary>
    /// The spelling counts, including upper and lower case, and is also part of the translation
    /// key, so a renamed member is no longer found for levels that store the earlier name. StickOld
    /// is what "Stick" turns into when a level of version 42 or below is read.
    /// </summary>
    Shaker, None, ShakerHi, Stick, StickOld, Sidestick, Punch, Ride2, Kick, KickChroma, KickClean, KickTight, KickHouse,
    KickRupture, KickEcho, Hammer, Jumpsnare, Chuck, ClosedHat, HatTight, HatHouse, Sizzle, ClavesLow, ClavesHigh, TomLowE,
    TomMidG, TomMidB, TomHighD, WoodblockHigh, WoodblockLow, TriangleMute, Cowbell, TimbaleHigh, TimbaleLow, ClapHit, ReverbClap,
    ClapHitEcho, ClapHitMassivePreEcho, SnareAcoustic2, SnareHouse, SnareVapor, ClapHitP2, ReverbClapP2, ClapHitEchoP2,
    ClapHitMassivePreEchoP2, SnareAcoustic4, SnareHouseP2, SnareVaporP2, ClapHitCPU, MistakeSmall3, MistakeBig, InsomniacVirusCue,
    Switch, Vibraslap, Squareshot, Triangleshot1, Triangleshot2, Triangleshot3, Triangleshot4, FreezeshotTick, FreezeshotCymbal,
    BurnshotCymbal, HoldshotCue, HoldshotClapShortEnd, HoldshotClapLongEnd, ZudaActivate, ZudaDeactivate, MetronomeClickLow,
    MetronomeClickMid, MetronomeClickHigh, SyncoModifierOn, SyncoModifierOff, SyncoFirstPulse, SyncoPull, SyncoRelease,
    SyncopationBeepLow, SyncopationBeepMid, SyncopationBeepHigh, RefereeLow, RefereeShort, RefereeHigh,
}
