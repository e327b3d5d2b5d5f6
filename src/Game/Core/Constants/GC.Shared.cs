namespace Zomvara;

// Values that several parts share while the game runs.
public static partial class GC
{
    /// <summary>Enough for large screens, and little enough for the memory of a graphics card.</summary>
    private const int MaxRoomRenderTextureScale = 16;

    public static bool levelEditor_streamMP3Loading;
    public static bool customLevelSelect_streamMP3Loading;
    public static bool twoPlayerMode;

    /// <summary>The path of the last dialogue file that a fetch of texts wrote.</summary>
    public static string lastWrittenInkFilePath = "";

    /// <summary>The store's branch that this copy came from; null without a store.</summary>
    public static string? steamBranchName;

    public static bool showAbsoluteOffsets;
    public static bool d_auto7th;
    public static bool beatSoundsEnabled;
    public static bool d_showMarginsNumerically;
    public static bool d_separateP2Calibration;
    public static bool allowDoubleSpeed;
    public static float VolBeatsounds;
    public static float VolSongs;
    public static float VolMenuSounds;
    public static int GameHUDLayer;
    public static int EffectsLayer;
    public static int InfiniteZoomLayer;

    // With two players, each hears their sounds on one side. The input hub sets the strength and both sides from the settings.
    public static float TWO_PLAYER_PANNING_STRENGTH;
    public static float PanP1;
    public static float PanP2;

    public static string VersionText = "";
    public static string CurrentReleaseMonth = "";
    public static string NextReleaseDate = "";
    public static Level MonthlyLevelToGo;

    public static Dictionary<Level, LevelMetadata> levelMetadata = [];

    /// <summary>How many levels count towards completion.</summary>
    public static int levelCount;

    public static bool gameHasFocus => App.isFocused;

    /// <summary>True for a build that holds only the level editor.</summary>
    public static bool editorBuild => GameStart.Options.title.Contains("Editor", StringComparison.Ordinal);

    public static bool onBetaBranch => SteamIntegration.initialized && betaBranches.Contains(steamBranchName);

    /// <summary>Pixels a unit in the pictures of the rooms. It is set only by editing the settings file, which can hold any number.</summary>
    public static int RoomRenderTextureScale => Math.Clamp(Persistence.GetRenderTextureScale(), 1, MaxRoomRenderTextureScale);

    static GC() => ResetStatics();

    internal static void ResetStatics()
    {
        levelEditor_streamMP3Loading = false;
        customLevelSelect_streamMP3Loading = true;
        twoPlayerMode = false;
        lastWrittenInkFilePath = "";
        steamBranchName = null;
        showAbsoluteOffsets = false;
        d_auto7th = true;
        beatSoundsEnabled = true;
        d_showMarginsNumerically = false;
        d_separateP2Calibration = true;
        allowDoubleSpeed = true;
        VolBeatsounds = VolSongs = VolMenuSounds = 1;
        GameHUDLayer = 11;
        EffectsLayer = 12;
        InfiniteZoomLayer = 13;
        TWO_PLAYER_PANNING_STRENGTH = 0.9f;
        PanP1 = 0.9f;
        PanP2 = -0.9f;
        VersionText = "Preorder";
        CurrentReleaseMonth = "2019";
        NextReleaseDate = "None";
        MonthlyLevelToGo = Level.InsomniacHard;
        levelMetadata = [];
        levelCount = 0;
        characterExpressions.Clear();
        foreach (var (character, group) in NewExpressions())
            characterExpressions[character] = group;
    }
}
