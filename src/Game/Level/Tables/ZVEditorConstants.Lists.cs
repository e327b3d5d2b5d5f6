/*
 * Fixed tables of the themes, sounds, characters, eases and narration categories that the editor
 * offers. They are filled when the class is initialized, and none of them reads another, so their
 * order doesn't matter. The two theme tables hold only the exceptions, so a lookup must expect a
 * missing key. Sound lists are cut out of the enumeration by number, while character lists are
 * written by hand and keep the order given here. The arrays are shared by all callers, so code
 * that wants to sort or alter one should copy it first.
 */
using Zomvara;

namespace ZVLevelEditor;

// What the editor's pickers offer.
public static partial class ZVEditorConstants
{
    /// <summary>How many variants a theme has. Themes that aren't listed have one.</summary>
    public static readonly IReadOnlyDictionary<ZVTheme, int> ThemeVariants = new Dictionary<ZVTheme, int>
    {
        [ZVTheme.Intimate] = 2,
        [ZVTheme.OrientalTechno] = 2,
        [ZVTheme.InsomniacDay] = 2,
        [ZVTheme.CrossesStraight] = 2,
        [ZVTheme.CubesFalling] = 2,
        [ZVTheme.Rooftop] = 3,
        [ZVTheme.Sky] = 2,
        [ZVTheme.CoffeeShop] = 2,
        [ZVTheme.Garden] = 2,
        [ZVTheme.TrainDay] = 2,
        [ZVTheme.DesertDay] = 2,
        [ZVTheme.HospitalWard] = 2,
        [ZVTheme.ZadiWardNight] = 2,
        [ZVTheme.Skyline] = 2,
        [ZVTheme.FloatingHeart] = 2,
        [ZVTheme.FloatingHeartBroken] = 2,
        [ZVTheme.Stadium] = 2,
        [ZVTheme.AthleteWard] = 2,
    };

    /// <summary>How far the background of a theme can scroll, in pixels. Themes that aren't listed can't.</summary>
    public static readonly IReadOnlyDictionary<ZVTheme, (float min, float max)> EditorThemeBounds = new Dictionary<
        ZVTheme,
        (float min, float max)
    >
    {
        // The lower limit comes first and the upper one second, and nothing checks that order.
        // Here the background can move between -528 and 176, a span of 704 pixels. Day and night
        // are separate keys, so a theme that has both needs an entry for each, as TrainDay and
        // TrainNight do. For a theme that isn't listed the indexer throws, so TryGetValue is the
        // way to ask whether it scrolls.
        [ZVTheme.TrainDay] = (-528, 176),
        [ZVTheme.TrainNight] = (-528, 176),
        [ZVTheme.DesertDay] = (-528, 176),
        [ZVTheme.DesertNight] = (-528, 176),
        [ZVTheme.HospitalWard] = (-490, 1172),
        [ZVTheme.VuzuzOffice] = (-358, 42),
        [ZVTheme.Basement] = (-32, 320),
        [ZVTheme.RollerDisco] = (-1000, 1000),
        [ZVTheme.AthleteWard] = (0, 732),
        [ZVTheme.AthleteWardNight] = (0, 732),
        [ZVTheme.Airport] = (0, 248),
        [ZVTheme.RecordsRoom] = (-475, 0),
        [ZVTheme.AbandonedWard] = (-42, 706),
    };

    // Each list of sounds is a group of the enumeration.

    /// <summary>For rows and beats.</summary>
    public static readonly SoundEffect[] BeatSounds = Sounds(SoundEffect.Shaker, before: SoundEffect.ClapHit);

    /// <summary>Claps of player 1.</summary>
    public static readonly SoundEffect[] ClapSoundsP1 = Sounds(SoundEffect.ClapHit, before: SoundEffect.ClapHitP2);

    /// <summary>Claps of player 2.</summary>
    public static readonly SoundEffect[] ClapSoundsP2 = Sounds(SoundEffect.ClapHitP2, before: SoundEffect.ClapHitCPU);

    /// <summary>Claps of the computer.</summary>
    public static readonly SoundEffect[] ClapSoundsCPU = Sounds(SoundEffect.ClapHitCPU, before: SoundEffect.MistakeSmall3);

    /// <summary>More sounds for a single sound event.</summary>
    public static readonly SoundEffect[] PlaySounds = [.. Enum.GetValues<SoundEffect>().Where(static s => s >= SoundEffect.MistakeSmall3)];

    /// <summary>For rows.</summary>
    public static readonly Character[] AvailableCharacters =
    [
        Character.Samurai,
        Character.Boy,
        Character.Girl,
        Character.SamuraiBoss,
        Character.Farmer,
        Character.Vuzuz,
        Character.HoodieBoy,
        Character.SmokinBarista,
        Character.Politician,
        Character.MrRizodovoz,
        Character.MrsRizodovoz,
        Character.Miner,
        Character.Athlete,
        Character.Mark,
        Character.Cockatiel,
        Character.Parrot,
        Character.Owl,
        Character.Oriole,
        Character.Lucia,
        Character.Bodybuilder,
        Character.Barista,
        Character.SamuraiBlue,
        Character.SamuraiYellow,
        Character.SamuraiGreen,
        Character.SamuraiBaseball,
        Character.SamuraiPirate,
        Character.BoyTangzhuang,
        Character.BoyRaya,
        Character.GirlCNY,
        Character.SamuraiBossAlt,
        Character.HoodieBoyBlue,
        Character.MrRizodovozTango,
        Character.MrsRizodovozTango,
        Character.AthleteAlt,
        Character.Beat,
        Character.Quaver,
        Character.Clef,
        Character.Treble,
        Character.Viz,
        Character.Buro,
        Character.Marija,
        Character.Wren,
        Character.Canary,
        Character.Saturday,
        Character.Allison,
        Character.Sophia,
        Character.Lune,
        Character.Cranky,
    ];

    /// <summary>People who only talk. In a dialogue they are offered right after the character that stands here with them.</summary>
    public static readonly IReadOnlyDictionary<Character, Character[]> AvailableDialogueCharacters = new Dictionary<Character, Character[]>
    {
        [Character.Vuzuz] = [Character.Zir, Character.Rivar],
        [Character.Barista] = [Character.Janitor, Character.ZodiriSecurity, Character.ZodiriNurse, Character.ZodiriJanitor],
    };

    /// <summary>A new row gets one of these.</summary>
    public static readonly Character[] AvailableRandomCharacters =
    [
        Character.Samurai,
        Character.Boy,
        Character.Girl,
        Character.SamuraiBoss,
        Character.HoodieBoy,
        Character.Vuzuz,
        Character.Politician,
        Character.Miner,
        Character.Farmer,
        Character.MrRizodovoz,
        Character.MrsRizodovoz,
        Character.SmokinBarista,
        Character.Cockatiel,
        Character.Parrot,
        Character.Owl,
        Character.Oriole,
        Character.Lucia,
        Character.Athlete,
        Character.Mark,
    ];

    /// <summary>For decorations.</summary>
    public static readonly Character[] AvailableSpriteCharacters =
    [
        Character.DancingCouple,
        Character.ZuredaMints,
        Character.ZuredaCigs,
        Character.ZuredaCoffee,
        Character.ZadiGuitar,
        Character.ZadiSynth,
        Character.Controller,
        Character.LuckyBaseball,
        Character.LuckyJersey,
        Character.LuckyIce,
        Character.LuckyBag,
        Character.BookRivar,
        Character.BookEye,
        Character.BookDiary,
    ];

    /// <summary>For the marker of a row that the computer plays.</summary>
    public static readonly Character[] AvailableCPUCharacters =
    [
        Character.Zuda,
        Character.Zir,
        Character.Vuzuz,
        Character.Rivar,
        Character.BlankCPU,
    ];

    /// <summary>Only for developers.</summary>
    public static readonly Character[] UnsafeEditorCharacters =
    [
        Character.Zuda,
        Character.Custom,
        Character.Player,
        Character.BlankCPU,
        Character.New,
        Character.Weightlifter,
    ];

    /// <summary>
    /// Picks by number, with both ends included, so the list depends on the order in which Ease
    /// numbers its members. Members below Linear or above InOutBounce are left out. A new ease
    /// appears here only if its number lies between the two, and one added after InOutBounce would
    /// need a new upper end.
    /// </summary>
    public static readonly Ease[] availableEases =
    [
        .. Enum.GetValues<Ease>().Where(static ease => ease is >= Ease.Linear and <= Ease.InOutBounce),
    ];

    /// <summary>What a text of a level can be for somebody who listens.</summary>
    public static readonly NarrationCategory[] availableNarrationCategories =
    [
        NarrationCategory.Notification,
        NarrationCategory.Description,
        NarrationCategory.Subtitles,
        NarrationCategory.Instruction,
    ];

    /// <summary>
    /// Takes the members from first up to, but not including, before, comparing their numbers.
    /// ClapSoundsP1 therefore starts with ClapHit and stops ahead of ClapHitP2, which opens
    /// ClapSoundsP2. The groups share their borders in this way from Shaker on, and PlaySounds
    /// takes everything from MistakeSmall3 to the end. A sound inserted into the enumeration joins
    /// the group around it without a change here, but moving a border member alters the groups on
    /// both sides. If first isn't below before, the result is empty and no error is raised.
    /// </summary>
    private static SoundEffect[] Sounds(SoundEffect first, SoundEffect before) =>
        [.. Enum.GetValues<SoundEffect>().Where(sound => sound >= first && sound < before)];
}
