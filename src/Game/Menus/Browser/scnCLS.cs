namespace Zomvara;

/// <summary>The browser of levels that players made.</summary>
public class scnCLS : scnBase, IWorkshopBrowser
{
    /// <summary>Picture, song and hash of a level, loaded when it is first shown.</summary>
    public sealed class LevelPendingData
    {
        public Texture2D? previewImage;
        public AudioClip? clip;
        public string hash = "";
    }

    public static readonly Key[] WardShortcuts = [Key.Tab, Key.Escape, Key.I, Key.Space];

    private const int MaxPendingLevels = 9;

    public static new scnCLS? instance;

    /// <summary>What the link said with which the game was started. The browser follows it when it opens.</summary>
    public static string urlProtocolArg = "";

    /// <summary>All levels, in the order in which they are shown.</summary>
    public List<CustomLevelData> levelsData = [];

    /// <summary>What was loaded for the levels that were shown last, by their folders, the oldest first.</summary>
    public OrderedDictionary<string, LevelPendingData> lastLevelsPendingData = [];
    public PreviewSongPlayer? previewSongPlayer;
    public LevelImporter importer = null!;
    public KeyInfoPanel? infoPanel;
    public ZVDialog dialog = null!;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        instance = null;
        urlProtocolArg = "";
    }

    public override PresencePlace presencePlace => PresencePlace.CustomLevelSelect;

    /// <summary>The entrance is shown, not the list of levels.</summary>
    public bool ShowingWard { get; set; } = true;
    public bool CanReceiveInput { get; set; }

    protected override bool hasSamuraiMode => false;

    public void SetOverlayShown(bool shown) => CanReceiveInput = !shown;

    public IEnumerator<Wait> ListLevels(IReadOnlyList<WorkshopFolder> items) =>
        DesktopLevelLoader.LoadLevels(items, LevelValidation.CustomLevelsPath);

    public void RemoveLevel(WorkshopFolder item) => levelsData.RemoveAll(level => level.publishedId == item.publishedId);

    /// <summary>Keeps the picture of a level that is being shown. Only the last few are kept.</summary>
    public void AddLevelFileDataToCache(Texture2D image, string levelPath)
    {
        if (levelsData.Find(level => level.path == levelPath) is not { } shown)
            return;
        lastLevelsPendingData[levelPath] = new LevelPendingData { previewImage = image, hash = shown.Hash };
        if (lastLevelsPendingData.Count > MaxPendingLevels)
            lastLevelsPendingData.RemoveAt(0);
    }

    public AudioSource? CLSPlaySound(
        string sound,
        float volume = 1,
        string groupPath = MixerPath.CustomLevelSelect,
        float pitch = 1,
        float pan = 0
    ) => scrConductor.PlayImmediately(sound, volume, ZVUtils.GetMixerGroup(groupPath), pitch, pan, ignoreListenerPause: true);

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        DesktopLevelLoader.InitializeCacheLevelsDict();
        importer.Initialize();
        importer.onHidden = GoToMainMenu;
    }

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(DesktopLevelLoader.LoadLevelsPreviewFromPath(LevelValidation.CustomLevelsPath));
        importer.Showing = true;
        if (urlProtocolArg == "")
            return;
        importer.ToggleInsertUrlContainer(show: true, select: true, playSound: false);
        importer.urlInput.text = urlProtocolArg;
        importer.ValidateUrl();
        urlProtocolArg = "";
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance == this)
            instance = null;
    }
}
