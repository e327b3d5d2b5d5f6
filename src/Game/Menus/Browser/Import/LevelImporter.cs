namespace Zomvara;

/// <summary>
/// The panel that installs level packages: files that the player chooses or drops on the window, and links. It collects them in a list and
/// installs them one after the other. It belongs to the browser of levels and opens over it.
/// </summary>
public sealed partial class LevelImporter : ZVBase
{
    /// <summary>What the panel shows.</summary>
    public enum ContentName
    {
        /// <summary>Nothing is chosen yet.</summary>
        InstallLevelsDraggable,
        InstallLevelsList,
        Installing,
        LevelsInstalled,

        /// <summary>What is wrong with one package.</summary>
        Issues,
    }

    public const float ContentHeight = 18;
    public const string InvalidUrlToken = Texts + "addFromURLError";
    public static readonly string[] ValidExtensions = [GC.ZVZipFileExtension, "zip"];

    private const string Texts = "customLevelSelect.import.";

    private const int MaxNameLetters = 200;
    private const int MaxServerLetters = 28;

    /// <summary>More lines made in one frame would be seen as a halt.</summary>
    private const int FilesAFrame = 50;

    public LevelImporterInfoSection toInstallIS = null!;
    public LevelImporterInfoSection errorsIS = null!;
    public LevelImporterInfoSection installedIS = null!;

    /// <summary>The packages that are being installed.</summary>
    public List<ImportLevel> levelsToInstall = [];

    /// <summary>The package that is being installed was refused.</summary>
    public bool errorsImportingLevel;
    public Text titleText = null!;
    public Text issuesLevelText = null!;
    public Text issuesErrorText = null!;
    public InputField urlInput = null!;
    public ScrollView infoScrollView = null!;

    /// <summary>Tells the player what can be done while nothing is chosen.</summary>
    public Text dropInstructions = null!;
    public FileDragAndDrop dragAndDrop = null!;

    private bool isInstalling;
    private bool wantsToStop;

    public ContentName CurrentContentName { get; private set; }

    /// <summary>Files that are dropped on the window are added.</summary>
    public bool CanDragAndDrop => dragAndDrop.isActiveAndEnabled;

    private LevelImporterInfoSection[] sections => [toInstallIS, errorsIS, installedIS];

    /// <summary>Called once by the scene when it is made.</summary>
    public void Initialize()
    {
        dragAndDrop.OnFilesDropped = AddFiles;
        toInstallIS.titleKey = Texts + "waiting";
        errorsIS.titleKey = Texts + "errors";
        installedIS.titleKey = Texts + "levelsInstalled";
        foreach (var section in sections)
            section.Clear();
        InitializeNavigation();
        gameObject.SetActive(false);
    }

    public void Close() => Showing = false;

    // Choosing packages

    /// <summary>Lets the player choose packages in the system's dialog.</summary>
    public void Browse()
    {
        ToggleInsertUrlContainer(show: false, select: false, playSound: false);
        StartRoutine(ChooseFiles());
    }

    /// <summary>Adds every link of the text field, one a line. What is no link stays there to be corrected.</summary>
    public void ValidateUrl()
    {
        var lines = urlInput.text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        if (lines.Length == 0)
            urlInput.ActivateInputField();
        var refused = new List<string>();
        foreach (var line in lines)
        {
            if (!ZVPackageInstaller.IsWebAddress(line, out var address))
            {
                refused.Add(line);
                continue;
            }
            ToggleInsertUrlContainer(show: false, select: false, playSound: false);
            StartRoutine(AddContent(line, Describe(line, address)));
        }
        urlInput.text = string.Join('\n', refused);
        if (refused.Count > 0)
            TellInvalidUrl();
    }

    /// <summary>Adds a package to the list, if it isn't there yet.</summary>
    /// <param name="name">The name of a link. Files have none.</param>
    public IEnumerator<Wait> AddContent(string path, string? name = null)
    {
        Add(path, name);
        return ShowAdded();
    }

    // Lines and sections

    /// <summary>Takes a waiting package out of the list.</summary>
    public void RemoveImportedLevel(ImportLevel level)
    {
        HideToggleableButtons();
        toInstallIS.Remove(level);
        level.gameObject.Destroy();
        AfterRemoving();
    }

    public void ClearSection(LevelImporterInfoSection section)
    {
        HideToggleableButtons();
        section.Clear();
        AfterRemoving();
    }

    /// <summary>Shows what is wrong with a package.</summary>
    public void CheckLevelsIssues(ImportLevel level)
    {
        PlaySound("sndImportIssuesButtonClick");
        ShowContent(ContentName.Issues);
        MenuWords.SetInFont(issuesLevelText, level.infoText.text.Split('\n')[0]);
        MenuWords.SetInFont(
            issuesErrorText,
            ZVString.Get(Texts + "issuesWithLevel") + string.Concat(IssuesOf(level).Select(static issue => "\n - " + issue))
        );
        Narration.Set($"{issuesLevelText.text}\n{issuesErrorText.text}", ElementType.None, -1);
        NarrateItem(-1);
    }

    public void BackToLevelsInstalled()
    {
        ShowContent(ContentName.LevelsInstalled);
        PlayHammer();
        NarrateContext();
    }

    public void StartOver()
    {
        ClearSections();
        ShowContent(ContentName.InstallLevelsDraggable);
        PlayHammer();
        NarrateContext();
    }

    public void UpdateInfoContentHeight()
    {
        var height = 0f;
        for (var i = 0; i < infoScrollView.content.childCount; i++)
            if (infoScrollView.content.GetChild(i) is RectTransform line && line.gameObject.activeSelf)
                height += line.height;
        infoScrollView.content.SetSize(height: height);
    }

    // Private steps

    /// <summary>
    /// The name of a linked file, and below it the server. Links also come from web pages, so nothing in the name may hide the server, and of
    /// a long server name the end is shown: it tells who owns it.
    /// </summary>
    private static string Describe(string link, Uri address)
    {
        var file = Path.GetFileName(address.LocalPath);
        var name = Plain(Path.HasExtension(file) ? file : link);
        var server = address.IdnHost;
        return $"{name}\n{(server.Length > MaxServerLetters ? "..." + server[^MaxServerLetters..] : server)}";
    }

    /// <summary>The name of a file as it is shown. Its tags and line breaks would change how the list looks.</summary>
    private static string Plain(string name) => name.Truncate(MaxNameLetters)!.RemoveInvisible().RemoveRichTextColorTags();

    private IEnumerator<Wait> ChooseFiles()
    {
        var title = ZVString.Get(Texts + "zvzipFiles");
        var kind = new FileKind(title, string.Join(';', ValidExtensions));
        // The keys belong to the dialog.
        cls.CanReceiveInput = false;
        var dialog = FileDialog.OpenFile(title, scnEditor.GetLastUsedFolder(), many: true, kind);
        yield return Wait.Until(() => dialog.isDone);
        cls.CanReceiveInput = true;
        if (dialog.path is { } first)
            scnEditor.SaveLastUsedFolder(first);
        else if (showing)
            NarrateContext();
        AddFiles([
            .. dialog.paths.Where(static path => ValidExtensions.Contains(Path.GetExtension(path).TrimStart('.').ToLowerInvariant())),
        ]);
    }

    private void AddFiles(string[] paths) => StartRoutine(AddInSteps(paths));

    private IEnumerator<Wait> AddInSteps(string[] paths)
    {
        foreach (var (step, part) in paths.Chunk(FilesAFrame).Index())
        {
            // The player may have closed the panel meanwhile.
            if (!showing)
                yield break;
            foreach (var path in part)
                Add(path, null);
            if (step == 0)
                StartRoutine(ShowAdded());
            else
                UpdateInfoContentHeight();
            yield return Wait.Frame;
        }
    }

    private void Add(string path, string? name)
    {
        var isUrl = name is not null;
        if (!isUrl)
            path = FindFile(path);
        if (toInstallIS.levels.Exists(level => level.path == path))
            return;
        var level = LevelImporterPanel.MakeLine(infoScrollView.content);
        level.path = path;
        level.isUrl = isUrl;
        toInstallIS.Add(level, name ?? Plain(Path.GetFileName(path)));
        level.transform.SetAsLastSibling();
    }

    private IEnumerator<Wait> ShowAdded()
    {
        // The dialog for files can stay open while others are installed.
        if (!isInstalling)
        {
            ShowContent(ContentName.InstallLevelsList);
            NarrateContext();
        }
        NarrateInfoSection(toInstallIS);
        UpdateInfoContentHeight();
        yield return Wait.Frame;
        infoScrollView.verticalNormalizedPosition = 1;
    }

    /// <summary>Some programs hand over an address in place of a path. A file whose name only looks like one is taken as it is.</summary>
    private static string FindFile(string path)
    {
        if (File.Exists(path))
            return path;
        var isAddress = path.StartsWith("file:", StringComparison.Ordinal) && Uri.TryCreate(path, UriKind.Absolute, out _);
        return isAddress ? new Uri(path).LocalPath : Uri.UnescapeDataString(path);
    }

    private void TellInvalidUrl()
    {
        cls.CanReceiveInput = false;
        // The player can also close the box without its button.
        cls.dialog.onHideComplete = () =>
        {
            cls.dialog.onHideComplete = null;
            cls.CanReceiveInput = true;
            // Other lines were links, and the list of packages took the place of the field.
            if (!isTypingUrl)
                ToggleInsertUrlContainer(show: true, select: false, playSound: false);
            urlInput.ActivateInputField();
            NarrateURLInput();
        };
        cls.dialog.Tell(ZVString.Get(InvalidUrlToken));
    }

    private static IEnumerable<string> IssuesOf(ImportLevel level) =>
        level.errorsName.Count == 0 ? [level.errorToken] : LevelErrorContainer.Shared.Describe(level.errorsName, level.settings);

    private void ClearSections()
    {
        HideToggleableButtons();
        foreach (var section in sections)
            section.Clear();
    }

    private void AfterRemoving()
    {
        removalDelay.Start();
        UpdateInfoContentHeight();
        if (Array.TrueForAll(sections, static section => section.levels.Count == 0))
        {
            ShowContent(ContentName.InstallLevelsDraggable);
            NarrateContext();
        }
        PlaySound("sndImportClearButtonClick");
    }

    private static void PlaySound(string sound, float semitones = 0) =>
        cls.CLSPlaySound(sound, pitch: ZVUtils.PitchSemitonesToPercent(semitones));

    private static void PlayHammer() => cls.PlayHammerSound(MixerPath.Interface);
}
