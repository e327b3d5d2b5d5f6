/*
 * Runs a fixed list of startup steps from Setup and leaves the results in static fields of other
 * classes, such as GC, ZVC and ZVBase. The order carries meaning: the store client is opened
 * before its branch is asked for, and the saves are loaded before SetupApplicationSettings reads
 * the VSync choice from them. A flag lets the list run once, until ResetStatics clears it.
 * EnsureRuntimeManagersAfterLoad is a second entry that catches its own errors, whereas Setup lets
 * them through.
 */
namespace Zomvara;

/// <summary>
/// Prepares the game before its first scene. Each step writes its name to the log. No step fails because of the player's files, whatever is
/// in them.
/// </summary>
public static partial class ZVStartup
{
    /// <summary>A word on the command line: windows of the desktop dance on systems too where players only get simulated ones.</summary>
    public const string RealWindows = "--real-windows";

    private const int TargetFrameRate = 120;

    /// <summary>
    /// The scene with which the game was started. The gameplay scene clears it when it has read its level from the command line.
    /// </summary>
    public static string firstScene = "";

    /// <summary>How often the players lost since the game was started, by class of the level and bar.</summary>
    public static readonly Dictionary<Type, Dictionary<int, int>> levelDeathsAtBars = [];

    /// <summary>How often each class of level was started since the game was started.</summary>
    public static readonly Dictionary<Type, int> levelTries = [];

    private static bool hasInitialized;

    /// <summary>
    /// Puts the static state back to its starting values, so that Setup runs its whole list again.
    /// The two dictionaries are readonly and therefore emptied in place: whoever holds a reference
    /// to them sees them empty too.
    /// </summary>
    internal static void ResetStatics()
    {
        firstScene = "";
        levelDeathsAtBars.Clear();
        levelTries.Clear();
        hasInitialized = false;
        errorCanvas = null;
        InputManagerInstance = null;
        InputManagerUsable = true;
    }

    /// <summary>Runs before the first scene is loaded.</summary>
    public static void Setup()
    {
        if (hasInitialized)
            return;
        // Set before the steps and not after them: a call from within a step returns at once, and
        // if a step throws, a later call doesn't start the list again.
        hasInitialized = true;

        Step("SetDebugMode", () => DebugSettings.instance.Debug = BuildKind.IsDevelopment);
        ZVC.booth = BuildKind.IsShowFloor;
        Step("DeterminePlatform", DeterminePlatform);
        Step("DetermineAppLocation", DetermineAppLocation);
        Step("SetBuildDateAndCommit", SetBuildDateAndCommit);
        if (!DebugSettings.instance.ForceNoSteamworks && IsSteamCapablePlatform())
            Step("Loading Steam SDK", LoadStoreClient);
        Step("Creating runtime managers", CreateRuntimeManagers);
        Step("Persistence.Load", LoadSaves);
        Step("LoadNarration", () => Narration.LoadNarration(feedback: false));
        Step("LoadLevelMetadata", LoadLevelMetadata);
        Step("LoadPlatformHelpers", LoadPlatformHelpers);
        Step("SetupApplicationSettings", SetupApplicationSettings);
        Step("SetupSystems", SetupSystems);
        Step("LoadSavedVolumes", scrGameManager.LoadSavedVolumes);
        if (!scnBase.isMobile)
        {
            Step(
                "GetSteamBranch",
                () => GC.steamBranchName = SteamIntegration.initialized ? SteamIntegration.GetCurrentBetaName(20) : null
            );
            Step("DeleteTempUnzippingFolder", TempFolders.Begin);
            Step("LoadRichPresence", LoadRichPresence);
            Step("LoadFanArt", static () => new GameObject("FanArt").AddComponent<FanArtLoader>());
            Step("SetupFileURLHandler", SetupFileURLHandler);
            Step("InitResolution", WindowFit.InitResolution);
        }
        Step("LoadRowMarkers", LoadRowMarkers);
        Step("PopulateExpressionGroupDictionary", PopulateExpressionGroupDictionary);
        Step("LoadLevelEditorProperties", LoadLevelEditorProperties);
        // Reads no character yet: it only sets up the lazy map, which loads one when somebody asks
        // for it.
        Step("LoadCharacters", LoadBaseCharacters);
        StartupLog("<color=green>ZVStartup done!</color>");
    }

    /// <summary>Runs after the first scene is loaded, and makes the managers again if loading removed them.</summary>
    public static void EnsureRuntimeManagersAfterLoad()
    {
        // An error here is logged and goes no further. If the managers fail, this call doesn't
        // reach the narration.
        try
        {
            EnsureRuntimeManagers();
            Narration.LoadNarration(feedback: false);
        }
        catch (Exception e)
        {
            StartupLogError("Runtime manager creation failed: " + e);
        }
    }

    public static void StartupLog(string message) => Log.Info("Startup: " + message);

    public static void StartupLogError(string message) => Log.Error("Startup Error: " + message);

    public static void PrintArguments()
    {
        for (var i = 0; i < App.arguments.Count; i++)
            Log.Info($"ARG {i}: {App.arguments[i]}");
    }

    /// <summary>
    /// Logs the name before the step runs, so the last step named in the log is the one that threw.
    /// Nothing is caught: an exception leaves Setup, and the remaining steps don't run.
    /// </summary>
    private static void Step(string name, Action step)
    {
        StartupLog(name);
        step();
    }

    // The platform

    private static void DeterminePlatform()
    {
        ZVBase.platform = FindPlatform();
        StartupLog($"Setting platform to {ZVBase.platform}.");
    }

    /// <summary>
    /// The first match wins, and whatever none of the checks recognises counts as Windows.
    /// </summary>
    private static Platform FindPlatform()
    {
        if (OperatingSystem.IsAndroid())
            return Platform.Android;
        if (OperatingSystem.IsIOS())
            return Platform.iOS;
        if (OperatingSystem.IsMacOS())
            return Platform.Mac;
        if (OperatingSystem.IsLinux())
            return Platform.Linux;
        return OperatingSystem.IsBrowser() ? Platform.WebGL : Platform.Windows;
    }

    /// <summary>If the game lies in the library of the store client, its saves stay in the same folder.</summary>
    public static void DetermineAppLocation()
    {
        StartupLog("Platform: " + Environment.OSVersion.Platform);
        ZVBase.appIsInSteamLibrary = IsInStoreLibrary(PlayerPrefsJson.GameFolder);
        StartupLog("isInSteamLibrary: " + ZVBase.appIsInSteamLibrary);
    }

    /// <summary>
    /// Compares the names of the two folders above the game, and case matters. For
    /// steamapps/common/Game they are "common" and "steamapps", so the answer is true. The path
    /// must not end with a separator, because GetDirectoryName would then strip only that. A root
    /// folder has no parent and gives false.
    /// </summary>
    internal static bool IsInStoreLibrary(string gameFolder)
    {
        var library = Path.GetDirectoryName(gameFolder);
        return Path.GetFileName(library) == "common" && Path.GetFileName(Path.GetDirectoryName(library)) == "steamapps";
    }

    /// <summary>
    /// Both texts are optional. A missing one leaves its field in Releases as it is and drops out
    /// of the log line; with neither, the line has no brackets.
    /// </summary>
    private static void SetBuildDateAndCommit()
    {
        var details = new List<string>();
        if (Resources.LoadText("buildDate") is { } date)
        {
            Releases.buildDate = date.Trim();
            details.Add(Releases.buildDate);
        }
        if (Resources.LoadText("buildCommit") is { } commit)
        {
            Releases.buildCommit = commit.Trim();
            details.Add(Releases.buildCommit);
        }
        StartupLog($"Version r{Releases.releaseNumber}" + (details.Count > 0 ? $" ({string.Join(", ", details)})" : ""));
    }

    private static bool IsSteamCapablePlatform() => scnBase.isDesktop;

    private static void LoadStoreClient()
    {
        SteamIntegration.Setup();
        SteamIntegration.OpenConnection();
        if (SteamIntegration.initialized)
            SteamWorkshop.Initialize();
    }

    // The player's files

    private static void LoadSaves()
    {
        Persistence.Load();
        new GameObject("SaveKeeper").AddComponent<SaveKeeper>();
        GC.showAbsoluteOffsets = Persistence.GetFrameOffsets();
        GC.d_showMarginsNumerically = Persistence.GetErrorMargins();
        DebugSettings.instance.InstantDialogue = Persistence.GetInstantDialogue();
        DebugSettings.instance.VuzuzStays = Persistence.GetVuzuzEnding();

        var movement = Persistence.GetWindowMovement();
        // Happens only once, because the flag is saved with the new choice: whoever goes back to
        // Full later keeps it. The search for OBS stands last, so it runs only if the other two
        // conditions hold. The local variable changes too, since the check below uses it.
        if (!Persistence.GetOBSFirstDetected() && movement == WindowMovement.Full && ZVUtils.IsOBSActive())
        {
            StartupLog("OBS detected for the first time, setting window dance movement to one screen");
            Persistence.SetOBSFirstDetected(true);
            Persistence.SetWindowMovement(movement = WindowMovement.OneScreen);
        }
        var offered = PauseMenuContentData.WindowMovements;
        // A saved choice that isn't offered gives way to the first offered one, but the save keeps
        // the old value. The list must not be empty.
        ZVC.windowMovement = offered.Contains(movement) ? movement : offered[0];
        // Comes last, so that the command line wins over the save and the list. It isn't saved
        // either.
        if (App.arguments.Contains(RealWindows))
            ZVC.windowMovement = WindowMovement.Full;
    }

    // The program

    public static void LoadPlatformHelpers() =>
        PlatformHelper.instance = scnBase.isMobile ? new PlatformHelperAndroid() : new PlatformHelperWindows();

    private static void SetupApplicationSettings()
    {
        firstScene = App.FirstScene(BuildKind.IsShowFloor ? GC.SceneExpoLevelSelect : GC.SceneSplash);
        App.runInBackground = true;
        App.targetFrameRate = TargetFrameRate;
        StartupLog($"Framerate set to {App.targetFrameRate}fps");
        App.vsync = Persistence.GetVSync() || scnBase.isXbox;
        Time.timeScale = 1;
        LEDSign.showMarginError = false;
    }

    private static void SetupSystems()
    {
        ZVString.Setup();
        FileDialog.Words = FileTexts.Read;
        // Given as a function, so the dialog learns whether a pad is in use when it asks, not at
        // startup.
        FileDialog.IsUsedByPad = static () => PadPlayers.lastActive is not null;
        ZVInput.Setup();
        ZVCalibration.Setup();
    }

    private static void LoadRichPresence()
    {
        if (scnBase.isDesktop || scnBase.isXbox)
            new GameObject("RichPresence").AddComponent<ZVRichPresence>();
    }

    private static void SetupFileURLHandler()
    {
        StartupLog("UrlProtocolHandler.SetupProtocol");
        UrlProtocolHandler.SetupProtocol();
    }
}
