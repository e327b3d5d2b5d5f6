/*
 * Identifies a character in code and, through its name, in text: CharacterNames builds lookup keys
 * from it and the changeCharacter command parses it, so renaming a member changes what both find.
 */
namespace Zomvara;

/// <summary>The built-in characters. Level files and resources name them by these names.</summary>
public enum Character
{
    Samurai, SamuraiGirl, SamuraiBoss, SamuraiBossAlt, Farmer, Boy, Girl, Bodybuilder, Vuzuz, Zir, Politician, MrRizodovoz,
    MrsRizodovoz, HoodieBoy, Barista, SmokinBarista, Tentacle, Miner, BoyTangzhuang, BoyRaya, GirlCNY, Rivar, Adog, MrStevendog,
    /// <summary>
    /// Custom stands for any character that a level brings along; its data is looked up in the
    /// running level by a separate name.
    /// </summary>
    MrsStevendog, Purritician, None, Zuda, HoodieBoyAlternate, FarmerAlternate, Custom, Rodney, HoodieBoyBlue, Lucia, ZadiGuitar,
    ZadiSynth, ZuredaCigs, ZuredaCoffee, ZuredaMints, Cockatiel, Parrot, Owl, Oriole, DancingCouple, ZirBubble, Controller,
    SamuraiBlue, SamuraiYellow, SamuraiGreen, SamuraiPirate, Janitor, Beat, Quaver, Clef, Treble, Viz, Marija, Buro, Player,
    BlankCPU, Wren, Canary, Athlete, AthletePhysio, AthleteAlt, SamuraiBaseball, LuckyBaseball, LuckyIce, LuckyBag, LuckyJersey,
    Saturday, Allison, New, Weightlifter, Lune, Sophia, Mark, MrRizodovozTango, MrsRizodovozTango, Beans, ZodiriSecurity,
    ZodiriJanitor, ZodiriNurse, ZodiriJanitorReal, BookRivar, BookEye, BookDiary, Cranky,
}
