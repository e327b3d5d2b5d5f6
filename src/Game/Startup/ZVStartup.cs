namespace Zomvara;

/// <summary>
/// Prepares the game before its first scene, step by step; each says in the log that it begins. Whatever state the player's files are in,
/// the steps go through.
/// </summary>
public static partial class ZVStartup
{
    private const int TargetFrameRate = 120;

    /// <summary>The scene that the game opens first, until the gameplay scene has seen that it is the one.</summary>
    public static string firstScene = "";

    /// <summary>Deaths in this run of the program, by level class and bar.</summary>
    public static readonly Dictionary<Type, Dictionary<int, int>> levelDeathsAtBars = [];

    /// <summary>How often each level class was started in this run.</summary>
    public static readonly Dictionary<Type, int> levelTries = [];

    private static bool hasInitialized;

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

    /// <summary>Once, before the first scene.</summary>
    public static void Setup()
    {
        if (hasInitialized)
            return;
        hasInitialized = true;

        Step("SetDebugMode", () => DebugSettings.instance.Debug = BuildKind.IsDevelopment);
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
            Step("DeleteTempUnzippingFolder", DeleteTempUnzippingFolder);
            Step("LoadRichPresence", LoadRichPresence);
            Step("SetupFileURLHandler", SetupFileURLHandler);
            Step("InitResolution", WindowFit.InitResolution);
        }
        Step("LoadRowMarkers", LoadRowMarkers);
        Step("PopulateExpressionGroupDictionary", PopulateExpressionGroupDictionary);
        Step("LoadLevelEditorProperties", LoadLevelEditorProperties);
        Step("LoadCharacters", LoadBaseCharacters);
        StartupLog("<color=green>ZVStartup done!</color>");
    }

    /// <summary>Once, after the first scene: makes again what that scene took away.</summary>
    public static void EnsureRuntimeManagersAfterLoad()
    {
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

    private static void Step(string name, Action step)
    {
        StartupLog(name);
        step();
    }

    // Where it runs

    private static void DeterminePlatform()
    {
        ZVBase.platform =
            OperatingSystem.IsAndroid() ? Platform.Android
            : OperatingSystem.IsIOS() ? Platform.iOS
            : OperatingSystem.IsMacOS() ? Platform.Mac
            : OperatingSystem.IsLinux() ? Platform.Linux
            : OperatingSystem.IsBrowser() ? Platform.WebGL
            : Platform.Windows;
        StartupLog($"Setting platform to {ZVBase.platform}.");
    }

    /// <summary>In the library of the store client the saves stay beside the game.</summary>
    public static void DetermineAppLocation()
    {
        StartupLog("Platform: " + Environment.OSVersion.Platform);
        ZVBase.appIsInSteamLibrary = IsInStoreLibrary(PlayerPrefsJson.GameFolder);
        StartupLog("isInSteamLibrary: " + ZVBase.appIsInSteamLibrary);
    }

    internal static bool IsInStoreLibrary(string gameFolder)
    {
        var library = Path.GetDirectoryName(gameFolder);
        return Path.GetFileName(library) == "common" && Path.GetFileName(Path.GetDirectoryName(library)) == "steamapps";
    }

    private static void SetBuildDateAndCommit()
    {
        var version = "Version ";
        if (Resources.LoadText("buildDate") is { } date)
        {
            Releases.buildDate = date.Trim();
            version += $"r{Releases.releaseNumber} ({Releases.buildDate}";
        }
        if (Resources.LoadText("buildCommit") is { } commit)
        {
            Releases.buildCommit = commit.Trim();
            version += ", " + Releases.buildCommit;
        }
        StartupLog(version + ")");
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
        GC.showAbsoluteOffsets = Persistence.GetFrameOffsets();
        GC.d_showMarginsNumerically = Persistence.GetErrorMargins();
        DebugSettings.instance.InstantDialogue = Persistence.GetInstantDialogue();
        DebugSettings.instance.VuzuzStays = Persistence.GetVuzuzEnding();

        var movement = Persistence.GetWindowMovement();
        if (!Persistence.GetOBSFirstDetected() && movement == WindowMovement.Full && ZVUtils.IsOBSActive())
        {
            StartupLog("OBS detected for the first time, setting window dance movement to one screen");
            Persistence.SetOBSFirstDetected(true);
            Persistence.SetWindowMovement(movement = WindowMovement.OneScreen);
        }
        var offered = PauseMenuContentData.WindowMovements();
        ZVC.windowMovement = offered.Contains(movement) ? movement : offered[0];
    }

    private static void DeleteTempUnzippingFolder()
    {
        var folder = LevelValidation.TempLevelsFolder;
        if (!Directory.Exists(folder))
            return;
        _ = Task.Run(async () =>
        {
            try
            {
                ZVUtils.SetDirectoryAttributes(folder);
                if (await ZVUtils.TryDeleteDirectory(folder) != "")
                    Log.Warning("Error deleting temps folder");
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning("Error deleting temps folder: " + e.Message);
            }
        });
    }

    // The program

    public static void LoadPlatformHelpers() =>
        PlatformHelper.instance = scnBase.isMobile ? new PlatformHelperAndroid() : new PlatformHelperWindows();

    private static void SetupApplicationSettings()
    {
        firstScene = App.FirstScene(GC.SceneSplash);
        App.runInBackground = true;
        App.targetFrameRate = TargetFrameRate;
        StartupLog($"Framerate set to {App.targetFrameRate}fps");
        App.vsync = Persistence.GetVSync() || scnBase.isXbox;
        Time.timeScale = 1;
        LEDSign.showMarginError = false;
        scnGame.pauseBlocked = false;
    }

    private static void SetupSystems()
    {
        ZVString.Setup();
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
