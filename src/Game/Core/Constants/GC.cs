/*
 * Gathers fixed numbers, names and lists that the rest of the game can share without creating an
 * object. Plain values are const and are built into the code that uses them, while arrays, sets
 * and the rectangle are created once, when the class is initialized. The file-type lists build on
 * each other: extension constants fill the arrays, and the arrays fill the sets and the sprite
 * list, so their order in the source matters.
 */
using System.Collections.Immutable;

namespace Zomvara;

/// <summary>Constants of the whole game.</summary>
public static partial class GC
{
    // Rows
    public const bool oneRatio = true;
    public const int DefaultVerticalRowSpacing = 42;
    public const int RowPositionX = 35;
    public const int PlayerboxCenterX = 0;
    public const int SubdivisionPlayerboxCenterX = -39;
    public const int PlayerboxWidth = 24;
    /// <summary>
    /// Equal to RowPositionX but written separately, so changing one leaves the other where it is.
    /// Being readonly rather than const, it cannot be used in constant expressions such as case
    /// labels.
    /// </summary>
    public static readonly int StripCenterX = 35;
    public const int MaxBeatloopIDCount = 200;
    public const int MaxRowCount = 16;
    public const int RoomsCount = 4;
    public const int DefaultRoomRenderTextureScale = 4;
    public const int PlayerCount = 3;
    /// <summary>
    /// Has as many entries as PlayerCount; keep the two in step. Readonly protects the reference
    /// only, so code that writes to an element changes the order for all users of the array.
    /// </summary>
    public static readonly ZVPlayer[] MultiplayerRowOrder = [ZVPlayer.P1, ZVPlayer.P2, ZVPlayer.CPU];
    public static readonly Rect GUIRect = new(0, 0, 400, 800);

    // Hit margins in seconds
    public const float GAME_MARGIN_COUNTED = 0.4f;
    public const float GAME_MARGIN_BARELY = 0.2f;
    public const float GAME_MARGIN_UNMISSABLE = 0.4f;
    /// <summary>
    /// From here to GAME_MARGIN_COMPO the margins shrink from 0.2 to 0.025, that is from 200 to 25
    /// milliseconds. Keep this order when tuning one of them.
    /// </summary>
    public const float GAME_MARGIN_VERYEASY = 0.2f;
    public const float GAME_MARGIN_EASY = 0.12f;
    public const float GAME_MARGIN_HIT = 0.08f;
    public const float GAME_MARGIN_HARD = 0.04f;
    public const float GAME_MARGIN_COMPO = 0.025f;
    /// <summary>
    /// A factor, not a time: applied to GAME_MARGIN_HIT it gives 0.08 * 3 = 0.24 seconds.
    /// </summary>
    public const float GAME_MARGIN_FREETIMEBEAT_MULTIPLIER = 3.0f;
    /// <summary>
    /// Slightly below two thirds, so an exact 2/3 lies above the threshold.
    /// </summary>
    public const float HoldCueThreshold = 0.666f;

    // Level speeds
    public const float IceLevelSpeed = 0.75f;
    /// <summary>
    /// The other two speeds are relative to this 1: at 0.75, 60 seconds of music last 80, and at
    /// 1.5 they last 40.
    /// </summary>
    public const float NormalLevelSpeed = 1.0f;
    public const float ChiliLevelSpeed = 1.5f;

    // Pans
    public const float PAN_FULL_LEFT = -1.0f;
    /// <summary>
    /// Negative is left and positive is right, with full deflection at 1 and these named half steps
    /// between.
    /// </summary>
    public const float PAN_LEFT = -0.5f;
    public const float PAN_CENTER = 0.0f;
    public const float PAN_RIGHT = 0.5f;
    public const float PAN_FULL_RIGHT = 1.0f;

    // Scenes
    public const string SceneGame = "scnGame";
    public const string SceneWarning = "scnWarning";
    public const string SceneDemoLevels = "scnDemoLevels";
    public const string SceneExpoLevelSelect = "scnExpoMenu";
    public const string SceneLevelSelect = "scnLevelSelect";
    public const string SceneMonthlyLevel = "scnMonthlyLevel";
    public const string SceneCustomLevelSelect = "scnCLS";
    public const string SceneAlphaLevelSelect = "scnAlphaLevelSelect";
    public const string SceneMainMenu = "scnMenu";
    public const string SceneCalibration = "scnCalibration";
    public const string SceneLevelEditor = "scnEditor";
    public const string SceneSignup = "scnSignup";
    public const string SceneSRT = "scnZVSRT";
    public const string SceneLevelURL = "scnLevelURL";
    public const string SceneSleevePaint = "scnSleevePaint";
    public const string SceneLogo = "scnLogo";
    public const string SceneSplash = "scnSplash";
    public const string SceneVevuvur = "scnVevuvur";
    public const string SceneZodiriStacker = "scnZodiriStacker";
    public const string SceneZirDesktop = "scnZirDesktop";
    public const string SceneRozezoZideruzedori = "scnRozezoZideruzedori";

    // Expressions
    public const string NeutralExpression = "neutral";
    public const string HappyExpression = "happy";
    public const string BarelyExpression = "barely";
    public const string MissedExpression = "missed";
    public const string BeepExpression = "beep";
    public const string PrehitExpression = "prehit";

    // Files, folders and prefixes; extensions stand without their dot
    public const string LevelPrefix = "Level_";
    /// <summary>
    /// The asterisks cannot occur in a Windows file name, so there the prefix cannot be mistaken
    /// for a real folder.
    /// </summary>
    public const string InternalLevelPrefix = "*internal*/";
    public const string LevelFileExtension = "zvlevel";
    public const string JSONFileExtension = "json";
    public const string ZVZipFileExtension = "zvzip";
    public const string ZipFileExtension = "zip";
    public const string ExternalSoundSuffix = "*external";
    public const string OggVorbisFileExtension = "ogg";
    public const string MP3FileExtension = "mp3";
    public const string WavFileExtension = "wav";
    public const string AiffFileExtension = "aiff";
    public const string AifFileExtension = "aif";
    public const string JPEGFileExtension = "jpeg";
    public const string JPGFileExtension = "jpg";
    public const string PNGFileExtension = "png";
    public const string GIFFileExtension = "gif";
    /// <summary>
    /// This folder and the next end with a slash, so a file name can be appended directly.
    /// InternalLevelsFolder and CutscenesFolder do not, and need a separator.
    /// </summary>
    public const string InternalSongsFolder = "Music/";
    public const string InternalSoundEffectsFolder = "Sfx/";
    public const string InternalLevelsFolder = "InternalLevels";
    public const string CutscenesFolder = "Cutscenes";

    /// <summary>Tweens with this id survive the start of a scene.</summary>
    public const string NoKillOnReloadGeneral = "noKillOnReloadGeneral";
    /// <summary>
    /// A different string from NoKillOnReloadGeneral, so a comparison with one id does not match
    /// the other.
    /// </summary>
    public const string NoKillOnReload = "noKillOnReload";

    public static readonly string[] SupportedJSONFiles = [JSONFileExtension];
    public static readonly string[] SupportedAudioFiles =
    [
        MP3FileExtension,
        WavFileExtension,
        OggVorbisFileExtension,
        AiffFileExtension,
        AifFileExtension,
    ];
    /// <summary>
    /// Static fields are initialized from top to bottom, so this must stay below
    /// SupportedAudioFiles; above it, the spread would meet null and the class would fail to
    /// initialize. Lookups are case-sensitive and without the dot: "mp3" is found, "MP3" and ".mp3"
    /// are not.
    /// </summary>
    public static readonly ImmutableHashSet<string> SupportedAudioFilesSet = [.. SupportedAudioFiles];
    public static readonly string[] SupportedImageFiles = [JPEGFileExtension, JPGFileExtension, PNGFileExtension, GIFFileExtension];
    public static readonly ImmutableHashSet<string> SupportedImageFilesSet = [.. SupportedImageFiles];
    /// <summary>
    /// Copies the four image extensions and adds "json", so it must stay below SupportedImageFiles.
    /// A new image type added there reaches this list too.
    /// </summary>
    public static readonly string[] SupportedSpriteFiles = [.. SupportedImageFiles, JSONFileExtension];
    public static readonly string[] betaBranches = ["beta", "alpha", "accessibility"];
}
