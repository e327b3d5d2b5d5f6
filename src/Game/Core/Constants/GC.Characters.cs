/*
 * Holds the tables that give a character its beat sound, its voice and its faces. The two sound
 * tables are written with the sound first, which keeps them short, and ByCharacter turns them
 * round for lookup by character. The faces come from NewExpressions, which runs once for the field
 * and again whenever ResetStatics refills that same dictionary. A character that no row names has
 * no entry, so a lookup has to allow for a missing key.
 */
using static Zomvara.Character;

namespace Zomvara;

// Default sounds and faces of the characters.
public static partial class GC
{
    /// <summary>The beat sound that a new row of this character gets.</summary>
    public static readonly Dictionary<Character, string> defaultCharacterPulseSounds = ByCharacter(
        ("sndPunch", [Farmer, FarmerAlternate, Zir, Treble]),
        (
            "sndKick",
            [Samurai, SamuraiGreen, SamuraiBlue, SamuraiYellow, SamuraiGirl, SamuraiBaseball, SamuraiPirate, SmokinBarista, Quaver]
        ),
        ("sndSizzle", [Girl, GirlCNY, Allison]),
        ("sndKickChroma", [HoodieBoy, HoodieBoyAlternate, HoodieBoyBlue, Viz]),
        ("sndKickClean", [Athlete, AthleteAlt, AthletePhysio, Clef]),
        ("sndKickTight", [Mark]),
        ("sndHatTight", [MrRizodovoz, MrRizodovozTango, MrStevendog]),
        ("sndClosedHat", [MrsRizodovoz, MrsRizodovozTango, MrsStevendog, Buro]),
        ("sndStick", [Vuzuz, Adog, ZodiriNurse]),
        ("sndSidestick", [Rivar, ZodiriSecurity, Cranky]),
        ("sndChuck", [Barista, ZodiriJanitor, ZodiriJanitorReal, Character.Beat, Marija]),
        ("sndHammer", [Politician, Bodybuilder, Purritician]),
        ("sndClavesLow", [Cockatiel]),
        ("sndClavesHigh", [Parrot, Lune]),
        ("sndWoodblockLow", [Owl, Wren]),
        ("sndWoodblockHigh", [Oriole, Canary]),
        ("sndShaker", [Saturday]),
        ("sndRide2", [Sophia])
    );

    /// <summary>The voice in the names of this character's speech sounds.</summary>
    public static readonly Dictionary<Character, string> defaultCharacterSpeechSounds = ByCharacter(
        ("Vuzuz", [Vuzuz]),
        ("Zir", [Zir]),
        ("ZirMuffled", [ZirBubble]),
        ("Rivar", [Rivar]),
        ("Janitor", [Janitor]),
        ("Farmer", [Farmer, FarmerAlternate]),
        ("Samurai", [Samurai, SamuraiGreen, SamuraiBlue, SamuraiYellow, SamuraiGirl, SamuraiPirate]),
        ("Rozuv", [Boy, BoyTangzhuang, BoyRaya]),
        ("Vododi", [Girl, GirlCNY]),
        ("Insomniac", [SamuraiBoss, SamuraiBossAlt]),
        ("Zadi", [HoodieBoy, HoodieBoyAlternate, HoodieBoyBlue, ZadiGuitar, ZadiSynth]),
        ("Zureda", [SmokinBarista, ZuredaCigs, ZuredaCoffee, ZuredaMints]),
        ("MrRizodovoz", [MrRizodovoz, MrRizodovozTango]),
        ("MrsRizodovoz", [MrsRizodovoz, MrsRizodovozTango]),
        ("Richard", [Politician]),
        ("Miner", [Miner]),
        ("Athlete", [Athlete, AthletePhysio, AthleteAlt, LuckyBaseball, LuckyIce, LuckyJersey, LuckyBag]),
        ("Mark", [Mark, BookRivar, BookEye, BookDiary]),
        ("Lucia", [Lucia]),
        ("Undaunted", [Quaver, Character.Beat, Treble, Clef]),
        ("Buro", [Buro]),
        ("Marija", [Marija]),
        ("Viz", [Viz]),
        ("BrightStillness", [Saturday, Allison]),
        ("ZodiriSecurity", [ZodiriSecurity]),
        ("ZodiriJanitor", [ZodiriJanitor]),
        ("ZodiriNurse", [ZodiriNurse]),
        ("ZodiriJanitorReal", [ZodiriJanitorReal]),
        ("Generic", [Character.None])
    );

    /// <summary>
    /// The face that a character shows for a level that is locked, not passed, passed and perfected. Start-up adds the other characters.
    /// </summary>
    public static readonly Dictionary<Character, CharacterExpressionGroup> characterExpressions = NewExpressions();

    /// <summary>
    /// Builds a new dictionary on each call, so a reset starts from these entries and loses
    /// whatever was added to the old table since. The field is filled before the body of the static
    /// constructor runs, which is why ResetStatics can already clear it there.
    /// </summary>
    private static Dictionary<Character, CharacterExpressionGroup> NewExpressions()
    {
        // The four names stand for locked, not passed, passed and perfected, in this order: a boss
        // shows headspin until its level is passed, then neutral, and happy once it is perfected.
        var boss = new CharacterExpressionGroup("headspin", "headspin", "neutral", "happy");
        var always = new CharacterExpressionGroup("neutral", "neutral", "neutral", "neutral");
        // Faces are names of clips, and the last two can be null, as for MrsRizodovozTango once
        // the level is passed. At those same stages MrRizodovozTango shows the clips that begin
        // with "pair_". Code that reads a group has to expect the null.
        var all = new Dictionary<Character, CharacterExpressionGroup>
        {
            [Samurai] = new("barely", "barely", "neutral", "happy"),
            [Zir] = new("sighing", "sighing", "explaining", "explaining"),
            [SamuraiBoss] = boss,
            [SamuraiBossAlt] = boss,
            [SmokinBarista] = new("smokeLoop", "smokeLoop", "neutral", "happy"),
            [LuckyJersey] = new("neutral", "neutral", "coach", "coach"),
            [Saturday] = new("neutral", "neutral", "happyLoop", "happyLoop"),
            [MrRizodovozTango] = new("neutral", "neutral", "pair_neutral", "pair_happy"),
            [MrsRizodovozTango] = new("neutral", "neutral", null, null),
        };
        // These characters keep the neutral face at all four stages. The assignment replaces an
        // entry that is already there, so a character that also stood in the table above would
        // lose its own faces without an error.
        foreach (
            var c in (Character[])
                [
                    Vuzuz,
                    ZadiGuitar,
                    ZadiSynth,
                    ZuredaCigs,
                    ZuredaCoffee,
                    ZuredaMints,
                    Controller,
                    ZirBubble,
                    LuckyBaseball,
                    LuckyIce,
                    LuckyBag,
                ]
        )
            all[c] = always;
        return all;
    }

    /// <summary>
    /// Makes one entry for each character of a row: the row "sndHatTight" with three characters
    /// becomes three entries with that same sound. A character may stand only once in a table,
    /// because ToDictionary throws on a repeated key, and here that would make the set-up of the
    /// whole class fail.
    /// </summary>
    private static Dictionary<Character, string> ByCharacter(params (string Name, Character[] Characters)[] rows) =>
        rows.SelectMany(r => r.Characters, (r, c) => (c, r.Name)).ToDictionary();
}
