namespace Zomvara;

/// <summary>
/// Lets the author choose files from anywhere. They are copied beside the level, which then names them without a path. The callbacks run only
/// for an answer, and only if the same event is still selected.
/// </summary>
public static class FileSelectors
{
    private const string AudioExtensions = "mp3;wav;ogg;aiff;aif";
    private const string ImageExtensions = "jpeg;jpg;png;gif";
    private const long Million = 1_000_000;
    public const long NoLimit = -1;

    /// <summary>Begins the names of the preferences that say where the last file of a kind was found.</summary>
    private const string FolderKey = "editor_folder_";

    private static scnEditor editor => ZVBase.editor;

    /// <param name="title">The heading of the dialog.</param>
    /// <param name="maximumSize">In bytes. Larger files are refused.</param>
    /// <param name="then">Gets the name of the file in the level's folder.</param>
    public static void ShowFileSelectorForAudio(string title, long maximumSize, Action<string> then)
    {
        editor.PauseIfUnpaused();
        Show(title, "audio", AudioExtensions, "saveBeforeImportingSounds", maximumSize, many: false, names => then(names[0]));
    }

    public static void ShowFileSelectorForImage(string title, long maximumSize, Action<string> then) =>
        Show(title, "image", ImageExtensions, "saveBeforeImportingImages", maximumSize, many: false, names => then(names[0]));

    /// <param name="title">The heading of the dialog.</param>
    /// <param name="maximumSize">In bytes. Larger files are refused.</param>
    /// <param name="then">Gets the names of the files in the level's folder.</param>
    /// <param name="cancelled">Runs if the author chose nothing.</param>
    public static void ShowFileSelectorForImages(string title, long maximumSize, Action<string[]> then, Action? cancelled = null) =>
        Show(title, "image", ImageExtensions, "saveBeforeImportingImages", maximumSize, many: true, then, cancelled);

    public static void ShowFileSelectorForText(string title, long maximumSize, Action<string> then) =>
        Show(title, "json", "json", "saveBeforeImporting", maximumSize, many: false, names => then(names[0]));

    private static void Show(
        string title,
        string kind,
        string extensions,
        string messageIfUnsaved,
        long maximumSize,
        bool many,
        Action<string[]> then,
        Action? cancelled = null
    )
    {
        if (editor.openedFilePath == "")
        {
            var selected = editor.selectedControl;
            editor.files.AskUserToSaveLevel(
                ZVString.Get("editor.dialog." + messageIfUnsaved),
                () =>
                {
                    if (editor.selectedControl == selected)
                        Show(title, kind, extensions, messageIfUnsaved, maximumSize, many, then, cancelled);
                }
            );
            return;
        }
        var files = new FileKind(ZVString.Get($"editor.dialog.{kind}FileFormat"), extensions);
        // Songs lie beside songs, and seldom beside levels.
        var folder = Preferences.GetString(FolderKey + kind);
        var dialog = FileDialog.OpenFile(title, Directory.Exists(folder) ? folder : scnEditor.GetLastUsedFolder(), many, files);
        editor.StartRoutine(Import(dialog, kind, maximumSize, then, cancelled));
    }

    private static IEnumerator<Wait> Import(FileDialog dialog, string kind, long maximumSize, Action<string[]> then, Action? cancelled)
    {
        var selected = editor.selectedControl;
        yield return Wait.Until(() => dialog.isDone);
        if (dialog.path is { } first)
            Preferences.SetString(FolderKey + kind, Path.GetDirectoryName(first) ?? "");
        var folder = editor.levelFolder!;
        var names = new List<string>();
        foreach (var path in dialog.paths)
        {
            var name = Path.GetFileName(path);
            if (Array.Find(LevelValidation.InvalidFileNameChars, name.Contains) is { } sign)
            {
                editor.files.Tell(
                    ZVString.Get("editor.dialog.openedFileWithInvalidChar").Replace("[filename]", name).Replace("[invalidChar]", sign)
                );
                yield break;
            }
            if (maximumSize >= 0 && new FileInfo(path).Length >= maximumSize)
            {
                editor.files.Tell(ZVString.Get("editor.LevelSettings.tooBigImage").Replace("[size]", SizeText(maximumSize)));
                continue;
            }
            var target = Path.Combine(folder, name);
            if (Path.GetFullPath(path) != target)
            {
                var overwrites = !File.Exists(target);
                if (!overwrites)
                {
                    var isAnswered = false;
                    editor.files.Choose(
                        ZVString.Get("editor.dialog.overwriteFiles").Replace("[files]", name),
                        [ZVString.Get("editor.dialog.overwrite"), ZVString.Get("editor.PublishLevel.dialogCancel")],
                        answer => (overwrites, isAnswered) = (answer == 0, true),
                        first: 1
                    );
                    yield return Wait.Until(() => isAnswered || !editor.dialog.gameObject.activeSelf);
                }
                if (overwrites && !TryCopy(path, target))
                    yield break;
            }
            // This copy or another program can have replaced a sound that was heard before.
            AudioManager.Instance?.ForgetExternal(target);
            editor.timelineScript.ForgetSong(name);
            names.Add(name);
        }
        if (editor.selectedControl != selected)
            yield break;
        if (names.Count > 0)
            then([.. names]);
        else if (dialog.paths.Count == 0)
            cancelled?.Invoke();
    }

    private static bool TryCopy(string path, string target)
    {
        try
        {
            SafeFile.Copy(path, target);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be copied: {e.Message}");
            editor.files.Tell(ZVString.Get("editor.MakeRow.errorCopying"));
            return false;
        }
    }

    private static string SizeText(long bytes) =>
        bytes < Million
            ? bytes / 1000 + ZVString.Get("editor.LevelSettings.kbLabel")
            : bytes / Million + ZVString.Get("editor.LevelSettings.mbLabel");
}
