/*
 * Keeps sound names as compile-time strings, so that callers can spell a constant instead of a
 * literal. The counting voices can also be looked up while the game runs: GetCountingSoundFilename
 * turns a CountingVoiceSource into text, searches GC for a field of that name and returns its
 * string. The compiler does not check this link, so a counting constant and its enum member must
 * be renamed together.
 */
namespace Zomvara;

// Names of sounds that the code plays by itself.
public static partial class GC
{
    public const string ShakerSound = "sndShaker";
    public const string HammerSound = "sndHammer";
    public const string KickSound = "sndKick";
    public const string KickChromaSound = "sndKickChroma";
    public const string KickCleanSound = "sndKickClean";
    public const string KickTightSound = "sndKickTight";
    public const string PunchSound = "sndPunch";
    public const string ChuckSound = "sndChuck";
    public const string ClavesHighSound = "sndClavesHigh";
    public const string ClavesLowSound = "sndClavesLow";
    public const string WoodblockHighSound = "sndWoodblockHigh";
    public const string WoodblockLowSound = "sndWoodblockLow";
    public const string StickSound = "sndStick";
    public const string SizzleSound = "sndSizzle";
    public const string ClosedHatSound = "sndClosedHat";
    public const string HatTightSound = "sndHatTight";
    public const string TomMidGSound = "sndTomMidG";
    public const string TomMidBSound = "sndTomMidB";
    /// <summary>
    /// The string need not follow the constant's name: this one ends in 2, and EnterLevelSound
    /// holds "sndMenuSelect". Look the value up here rather than building it from the name.
    /// </summary>
    public const string RideSound = "sndRide2";
    public const string SidestickSound = "sndSidestick";
    public const string SwitchSound = "sndSwitch";
    public const string SpotlightOffSound = "sndSpotlightOff";
    public const string SpotlightSweepSound = "sndSpotlightSweep";
    public const string EnterLevelSound = "sndMenuSelect";
    public const string EnterBossLevelSound = "sndMenuSelectBoss";
    public const string PressToContinueSound = "sndPressToContinue";
    public const string SyncoModifierOnSound = "sndSyncoModifierOn";
    public const string SyncoModifierOffSound = "sndSyncoModifierOff";
    public const string SyncoPullSound = "sndSyncoPull";
    public const string SyncoReleaseSound = "sndSyncoRelease";
    public const string SyncoFirstPulseSound = "sndSyncoFirstPulse";
    public const string SyncopationBeepLowSound = "sndSyncopationBeepLow";
    public const string SyncopationBeepMidSound = "sndSyncopationBeepMid";
    public const string SyncopationBeepHighSound = "sndSyncopationBeepHigh";
    public const string PopSound = "sndMenuPop";
    public const string PopSound2 = "sndMenuPop2";
    public const string PopSoundLarge = "sndMenuPopLarge";
    public const string PopSoundLarge2 = "sndMenuPopLarge2";
    public const string PopSoundSpring = "sndMenuPopSpring";
    public const string PopSoundSpring2 = "sndMenuPopSpring2";
    public const string PopSoundGold = "sndMenuPopGold";
    public const string PopSoundGold2 = "sndMenuPopGold2";
    public const string CursorSound = "sndPagerCursorMove";
    public const string BorderSound = "sndPagerCursorBorder";
    public const string ButtonSound = "sndPagerButton";
    public const string ValueSound = "sndPagerValue";
    /// <summary>
    /// Shares the "sndQoru - " beginning with the counting voices below but is a complete name,
    /// with no number to append. The spaces around the hyphen belong to the string.
    /// </summary>
    public const string RankSound = "sndQoru - Rank";
    public const string PatientConnectSound = "sndPatientConnect";
    public const string PatientUpdateSound = "sndPatientUpdate";
    public const string PatientDisconnectSound = "sndPatientDisconnect";
    public const string DoctorOnlineSound = "sndZudaActivate";
    public const string DoctorOfflineSound = "sndZudaDeactivate";

    // Counting voices. Their sounds are numbered ("sndBird1", "sndBird2" ...), and each constant has the name of its CountingVoiceSource.
    public const string QoruCount = "sndQoru - ChineseCount";
    public const string QoruCountLegacy = "sndQoru - ChineseCountLegacy";
    public const string QoruCountFast = "sndQoru - ChineseCountFast";
    public const string QoruCountCalm = "sndQoru - ChineseCountCalm";
    public const string QoruCountTired = "sndQoru - ChineseCountTired";
    /// <summary>
    /// The string shortens "VeryTired" to "VTired", so only the constant's name, not its value, can
    /// be matched with the enum.
    /// </summary>
    public const string QoruCountVeryTired = "sndQoru - ChineseCountVTired";
    public const string QoruCountJapanese = "sndQoru - JapaneseCount";
    public const string ZirCount = "sndZir - ChineseCount";
    public const string ZirCountFast = "sndZir - ChineseCountFast";
    public const string ZirCountCalm = "sndZir - ChineseCountCalm";
    public const string ZirCountSlow = "sndZir - ChineseCountSlow";
    /// <summary>
    /// Unlike the other Zir variants above it, this string has no "Chinese" in it.
    /// </summary>
    public const string ZirCountSlower = "sndZir - CountSlower";
    public const string WhistleCount = "sndWhistle";
    public const string BirdCount = "sndBird";
    public const string ParrotCount = "sndParrot";
    public const string OwlCount = "sndOwl";
    public const string OrioleCount = "sndOriole";
    public const string WrenCount = "sndWren";
    public const string CanaryCount = "sndCanary";
    public const string SpearCount = "sndSpear";
    public const string QoruCountEnglish = "sndQoru - CountEnglish";
    public const string ZirCountEnglish = "sndZir - CountEnglish";
    /// <summary>
    /// For the English variants the manner stands beside the speaker, before the hyphen. Cutting
    /// the prefix gives "ZirCalm - CountEnglish".
    /// </summary>
    public const string ZirCountEnglishCalm = "sndZirCalm - CountEnglish";
    public const string ZirCountEnglishSlow = "sndZirSlow - CountEnglish";

    /// <summary>
    /// The name of a counting voice's sounds without their number, and without "snd" unless the internal name is asked for. Null if there
    /// is no such voice.
    /// </summary>
    public static string? GetCountingSoundFilename(CountingVoiceSource voiceSource, bool useInternalFilename)
    {
        // ToString gives the member's name, such as "QoruCount", and GetField searches the public
        // fields of the whole class, not just the voices. A number outside the enum becomes
        // digits, which match no field, so the result is null. GetRawConstantValue throws on a
        // static readonly field, so a voice must stay a const. A constant that is not a string
        // becomes null through "as".
        var name = typeof(GC).GetField(voiceSource.ToString())?.GetRawConstantValue() as string;
        // The cut drops three characters without checking them, so each voice's string must begin
        // with "snd": QoruCount gives "Qoru - ChineseCount", or "sndQoru - ChineseCount" as the
        // internal name. The sound's number is left to the caller. A missing voice stays null,
        // because the cut is skipped for null.
        return useInternalFilename ? name : name?[3..];
    }
}
