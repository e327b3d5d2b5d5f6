using System.Globalization;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Opens and saves the level of the editor. What a file holds is replaced only by a whole new text, and a level counts as saved only after
/// that.
/// </summary>
public sealed class EditorFiles(scnEditor editor)
{
    public const string LevelExtension = GC.LevelFileExtension;

    private const double SecondsBetweenBackups = 300;

    /// <summary>A message has no room for more names of files.</summary>
    private const int MaxMissingNames = 10;

    /// <summary>No file can have a colon in its name.</summary>
    private const string TimeFormatInNames = "yyyy-MM-dd HH.mm";

    private readonly EditorModel model = editor.model;
    private readonly LevelBackups backups = new();
    private BackupQuestion question => field ??= new(editor, backups);

    /// <summary>The time of the last backup in seconds of real time.</summary>
    private double timeSinceLastBackup;

    /// <summary>What the level's file held when this editor read or wrote it last. Empty if there was none.</summary>
    private string knownText = "";

    /// <summary>The level is one of those that the author plays, and hasn't been saved since it was opened.</summary>
    private bool didNotSaveCustomLevelOnce;

    /// <summary>The level's file. Empty until it was saved for the first time.</summary>
    public string openedFilePath
    {
        get;
        private set
        {
            field = value;
            // The level's pictures and sounds lie beside it.
            scnGame.currentLevelPath = value;
        }
    } = "";

    /// <summary>The folder of the level's file, or null until it was saved for the first time.</summary>
    public string? levelFolder => openedFilePath == "" ? null : Path.GetDirectoryName(openedFilePath);

    public string levelName => openedFilePath == "" ? ZVString.Get("editor.untitled") : Path.GetFileNameWithoutExtension(openedFilePath);

    /// <summary>What a new level begins with, if the author has put one there.</summary>
    public static string DefaultLevelPath =>
        Path.Combine(Path.GetDirectoryName(LevelValidation.CustomLevelsPath)!, "template." + LevelExtension);

    private static FileKind LevelFile => new(ZVString.Get("editor.dialog.levelFileFormat"), LevelExtension);

    /// <summary>Begins a level: the author's template, or one row that plays a song. The author can also go on with one that has no file yet.</summary>
    public void LoadDefaultLevel()
    {
        BeginLevel();
        question.Ask(openedFilePath);
    }

    /// <summary>Asks where the new level shall lie, and begins it there.</summary>
    public void NewFile()
    {
        editor.PauseIfUnpaused();
        CheckIfNeedsToSaveFile(() =>
            AskWhereToSave(
                "editor.dialog.newFile",
                path =>
                {
                    BeginLevel();
                    Write(path, null);
                }
            )
        );
    }

    /// <summary>Asks for a level or a package and opens it.</summary>
    public void OpenFile()
    {
        editor.PauseIfUnpaused();
        FileKind[] kinds = [LevelFile with { extensions = "zvlevel;zvzip;zip" + (ZVBase.isDev ? ";json" : "") }];
        CheckIfNeedsToSaveFile(() =>
            Ask(FileDialog.OpenFile(ZVString.Get("editor.dialog.openFile"), scnEditor.GetLastUsedFolder(), kinds: kinds), OpenAny)
        );
    }

    /// <summary>Opens the file that was opened or saved last. In the menu, Control shows it in its folder instead.</summary>
    public void OpenMostRecentFile(bool forceOpenInEditor)
    {
        var path = scnEditor.GetLastUsedFilePath();
        if (!ZVFile.Exists(path))
            return;
        if (Input.control && !forceOpenInEditor)
            ZVUtils.RevealInExplorer(path);
        else
            CheckIfNeedsToSaveFile(() => OpenFileWithPath(path));
    }

    /// <summary>
    /// Opens a level. If it can't be read, the level that was open before stays. A backup is opened as unsaved changes of its level.
    /// </summary>
    public bool OpenFileWithPath(string filePath)
    {
        var before = ZVLevelData.current;
        try
        {
            var path = Path.GetFullPath(PathOf(filePath));
            if (LevelValidation.IsBackup(path))
                return Open(LevelBackup.Read(path));
            var text = LevelFiles.ReadLevel(path);
            backups.ForgetAnswers();
            return Open(path, text, text);
        }
        catch (Exception e) when (IsExpected(e))
        {
            ZVLevelData.current = before;
            Log.Error($"Error opening file {filePath}:\n{e.Message}\n{e.StackTrace}");
            Tell(ZVString.Get("editor.openFailed"));
            return false;
        }
    }

    /// <summary>Opens a level file, or unpacks a package and opens what is inside.</summary>
    public void OpenAny(string path)
    {
        if (Path.GetExtension(path).ToLowerInvariant() is ".zvzip" or ".zip")
            editor.StartRoutine(editor.links.OpenLevelPackage(PathOf(path)));
        else
            OpenFileWithPath(path);
    }

    /// <summary>Saves the level. One without a file gets one first.</summary>
    /// <param name="then">Runs only after the level was saved.</param>
    public void SaveFile(Action? then = null)
    {
        // The folder may have been moved meanwhile. A new one in its place would lack the level's pictures and sounds.
        if (!Directory.Exists(levelFolder))
            AskWhereToSave("editor.dialog.saveFile", path => Write(path, then));
        else if (didNotSaveCustomLevelOnce)
            CustomLevelSavingPopup(then);
        else
            Write(openedFilePath, then);
    }

    /// <summary>Saves the level under another name. In another folder, it can take its pictures and sounds along.</summary>
    /// <param name="then">Runs only after the level was saved.</param>
    /// <param name="cloning">The level is to work on its own, so the files come along without a question.</param>
    public void SaveFileAs(Action? then = null, bool cloning = false)
    {
        editor.PauseIfUnpaused();
        AskWhereToSave("editor.dialog.saveFileAs", path => SaveAs(path, then, cloning), isCopy: true);
    }

    /// <summary>Goes on at once if nothing is unsaved, else after the author's answer.</summary>
    public void CheckIfNeedsToSaveFile(Action goOn)
    {
        if (!model.document.hasUnsavedChanges)
        {
            goOn();
            return;
        }
        string[] answers = [ZVString.Get("editor.save"), ZVString.Get("editor.dialog.discard"), ZVString.Get("editor.dialog.cancel")];
        Choose(
            ZVString.Get("editor.dialog.unsavedChanges"),
            answers,
            answer =>
            {
                if (answer == 0)
                    SaveFile(goOn);
                else if (answer == 1)
                    goOn();
            }
        );
    }

    /// <summary>Explains why the level needs a file first, and saves it if the author agrees.</summary>
    /// <param name="message">The explanation.</param>
    /// <param name="then">Goes on with what the author wanted. Runs only after the level was saved.</param>
    public void AskUserToSaveLevel(string message, Action then) =>
        Choose(
            message,
            [ZVString.Get("editor.dialog.saveLevel"), ZVString.Get("editor.dialog.cancel")],
            answer =>
            {
                if (answer == 0)
                    SaveFile(then);
            }
        );

    /// <summary>Saves the level and plays it as players will. The editor opens it again afterwards.</summary>
    public void RunAsStandaloneCustomLevel() =>
        SaveFile(() =>
        {
            EditorReturn.Keep(editor);
            editor.DoSceneChange(() =>
            {
                scnBase.currentLevelSelect = GC.SceneLevelEditor;
                scnEditor.customLevelPath = openedFilePath;
                scnBase.GoToLevel(openedFilePath);
            });
        });

    /// <summary>Writes what isn't saved into a backup every few minutes. Runs in each frame.</summary>
    public void UpdateBackup()
    {
        var now = Time.realtimeSinceStartup;
        if (now - timeSinceLastBackup <= SecondsBetweenBackups)
            return;
        timeSinceLastBackup = now;
        editor.typing.HandOverText();
        if (model.document.hasUnsavedChanges)
            BackupSave();
    }

    /// <summary>Writes the backup beside the level. If that can't be, it lies where those of new levels lie.</summary>
    public void BackupSave()
    {
        var text = model.document.Encode();
        if (!Directory.Exists(levelFolder) || !backups.TryWrite(levelFolder, openedFilePath, text, knownText))
            backups.TryWrite(LevelBackup.FolderOfNewLevels, openedFilePath, text, knownText);
    }

    /// <summary>The author leaves the level. What isn't saved by now is what he doesn't want.</summary>
    public void Leave()
    {
        question.Stop();
        backups.DeleteOwn();
    }

    /// <summary>The editor's scene ends. Unless the author has left the level, the backups stay.</summary>
    public void Close() => backups.Dispose();

    /// <summary>Shows the files' dialog, and hands on the answer if there is one.</summary>
    internal void Ask(FileDialog dialog, Action<string> answer)
    {
        editor.StartRoutine(Waiting());

        IEnumerator<Wait> Waiting()
        {
            yield return Wait.Until(() => dialog.isDone);
            if (dialog.path is { } path)
                answer(path);
        }
    }

    /// <summary>Shows a message that the author can only close.</summary>
    internal void Tell(string text, Action? then = null) => editor.dialog.Tell(text, then);

    private void TellUnsaved(Exception e) => Tell($"{ZVString.Get("editor.saveFailed")}:\n{FileErrors.Describe(e)}");

    /// <summary>
    /// Asks a question. Answers are handled when the box is gone, so that they can lead to another one.
    /// </summary>
    /// <param name="harmless">The answer that changes nothing, which Escape gives too. Usually it is the last one.</param>
    /// <param name="first">The answer that is selected at first.</param>
    internal void Choose(string text, string[] answers, Action<int> answered, int? harmless = null, int first = 0) =>
        editor.dialog.Show(
            text,
            answers,
            answer => editor.dialog.Hide(() => answered(answer)),
            onEscape: harmless ?? answers.Length - 1,
            first
        );

    internal static byte[] BytesOf(string text)
    {
        var encoding = ZVEditorConstants.DefaultLevelEncoding;
        return [.. encoding.GetPreamble(), .. encoding.GetBytes(text)];
    }

    /// <summary>Whether a file from outside can be the cause. Anything else is a fault of the game.</summary>
    internal static bool IsExpected(Exception e) =>
        e
            is IOException
                or UnauthorizedAccessException
                or FormatException
                or ArgumentException
                or NotSupportedException
                or InvalidDataException;

    /// <summary>Some systems hand over paths as addresses. A path that exists is never changed.</summary>
    private static string PathOf(string path) =>
        ZVFile.Exists(path) ? path : Uri.UnescapeDataString(path.Replace("file://", "").Replace("file:", ""));

    private void BeginLevel()
    {
        openedFilePath = "";
        didNotSaveCustomLevelOnce = false;
        Show(DefaultLevel());
    }

    private ZVLevelData DefaultLevel()
    {
        try
        {
            if (ZVFile.Exists(DefaultLevelPath))
            {
                var template = ZVLevelData.Read(LevelFiles.ReadLevel(DefaultLevelPath), forceLatestVersion: true);
                LevelValidation.ForceSettingsValidation(Path.GetDirectoryName(DefaultLevelPath)!, ref template.settings);
                if (template.errorName == LevelErrorName.None)
                    return template;
            }
        }
        catch (Exception e) when (IsExpected(e))
        {
            Log.Error($"Error opening default template file {DefaultLevelPath}:\n{e.Message}\n{e.StackTrace}");
            Tell(ZVString.Get("editor.openFailed"));
        }
        var level = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        level.rows.Add(new LevelEvent_MakeRow());
        LevelEvent_Base[] events =
        [
            new LevelEvent_PlaySong(),
            new LevelEvent_AddClassicBeat(),
            new LevelEvent_SetTheme { preset = ZVTheme.OrientalTechno },
        ];
        foreach (var levelEvent in events)
            levelEvent.OnCreate();
        level.levelEvents.AddRange(events);
        return level;
    }

    private bool Open(LevelBackup backup)
    {
        if (!Open(backup.level, backup.text, TextOf(backup.level)))
            return false;
        backups.Take(backup.path);
        return true;
    }

    /// <param name="path">The level's file, which may not exist yet. Empty if it has none.</param>
    /// <param name="text">The level.</param>
    /// <param name="saved">What its file holds.</param>
    private bool Open(string path, string text, string saved)
    {
        var isSaved = text == saved;
        var before = ZVLevelData.current;
        var level = ZVLevelData.Read(text);
        // Everything else that can't be read costs only itself, and stays in a copy when the level is saved.
        if (level.errorName == LevelErrorName.LevelSettingsNull)
        {
            ZVLevelData.current = before;
            editor.ShowLevelLoadingError(level.errorName);
            return false;
        }
        // A backup holds only what could be read of the level.
        level.somethingLeftOut |= !isSaved && HasUnreadParts(saved);
        if (path != "")
        {
            LevelValidation.ForceSettingsValidation(Path.GetDirectoryName(path)!, ref level.settings);
            scnEditor.SaveLastUsedFile(path);
        }
        openedFilePath = path;
        knownText = saved;
        didNotSaveCustomLevelOnce = levelFolder is { } folder && OwnLevels.IsInLibrary(folder) && !OwnLevels.Contains(folder);
        Show(level, isSaved);
        if (isSaved)
            question.Ask(openedFilePath);
        return true;
    }

    /// <summary>Replaces the level that is open, and the preview.</summary>
    /// <param name="level">The new one.</param>
    /// <param name="isSaved">Until something changes, there is nothing to save.</param>
    private void Show(ZVLevelData level, bool isSaved = true)
    {
        // What is typed now still belongs to the old level.
        editor.typing.End();
        // Another level can have other sounds and pictures under the same names.
        scrVfxControl.FlushCustomLevelData();
        Leave();
        timeSinceLastBackup = Time.realtimeSinceStartup;
        model.Open(level, isSaved);
        editor.startBar = 0;
        editor.timelineScript.ScrollTo(0, 0, seconds: 0);
        editor.ReloadGameScene(playAsSoonItReloads: false, isNewlyOpenedFile: true);
        if (level.settings.version > ZVEditorConstants.CurrentVersion)
            Tell(ZVString.Get("editor.dialog.levelWasSavedOnNewerVersion"));
    }

    /// <param name="title">The key of the dialog's title.</param>
    /// <param name="answer">Gets the chosen file.</param>
    /// <param name="isCopy">The level's pictures and sounds may come along.</param>
    private void AskWhereToSave(string title, Action<string> answer, bool isCopy = false)
    {
        // Where the author has chosen a package or a picture last doesn't matter.
        var folder = Path.GetDirectoryName(scnEditor.GetLastUsedFilePath()) ?? "";
        var installed = InstalledLevelOf(folder);
        // An author's first level lies near those that the game knows. Beside an installed one it wouldn't be listed, and be deleted with it.
        if (!Directory.Exists(folder) || installed is not null)
            folder = Path.GetDirectoryName(DefaultLevelPath)!;
        // Copies of different levels have files with the same names, and the library lists what has a folder there.
        var made =
            isCopy && installed is not null
                ? ZVUtils.GetAvailableDirectoryName(Path.Combine(LevelValidation.CustomLevelsPath, installed))
                : null;
        if (made is not null && TryCreate(made))
            folder = made;
        // In a folder of its own, the library lists it under the name of the folder, with its picture and colours.
        const string nameInOwnFolder = "main." + LevelExtension;
        // Whoever only confirms doesn't replace the last level by this one.
        var suggestion =
            folder == made
                ? Path.Combine(folder, nameInOwnFolder)
                : ZVUtils.GetAvailableFilename(Path.Combine(folder, "level"), "." + LevelExtension);
        var dialog = FileDialog.SaveFile(ZVString.Get(title), suggestion, LevelFile);
        dialog.nameInNewFolder = nameInOwnFolder;
        Ask(
            dialog,
            path =>
            {
                if (LevelValidation.IsBackup(path))
                    Tell(ZVString.Get("editor.dialog.nameOfBackup").Replace("[filename]", Path.GetFileName(path)));
                else
                    answer(path);
            }
        );
        if (folder == made)
            editor.StartRoutine(DeleteIfUnused(dialog, made));
    }

    /// <summary>The name of the installed level to which a folder belongs, or null.</summary>
    private static string? InstalledLevelOf(string folder)
    {
        if (folder == "")
            return null;
        var name = Path.GetRelativePath(LevelValidation.CustomLevelsPath, folder).Split(Path.DirectorySeparatorChar)[0];
        return name is "." or ".." || Path.IsPathRooted(name) ? null : name;
    }

    private static bool TryCreate(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static IEnumerator<Wait> DeleteIfUnused(FileDialog dialog, string folder)
    {
        yield return Wait.Until(() => dialog.isDone);
        if (Path.GetDirectoryName(dialog.path) == folder)
            yield break;
        try
        {
            Directory.Delete(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The author has put something there, or has deleted it.
            Log.Info($"The folder for a copy stays: {e.Message}");
        }
    }

    private void SaveAs(string path, Action? then, bool cloning)
    {
        var to = Path.GetDirectoryName(Path.GetFullPath(path))!;
        var companions = levelFolder is { } from && from != to ? new LevelCompanions(openedFilePath, model.document.Encode()) : null;
        if (companions is not { any: true })
            Write(path, then);
        else if (cloning)
            SaveWithCompanions(path, companions, then);
        else
            Choose(
                ZVString.Get("editor.dialog.saveAsDifferentDirectory"),
                [
                    ZVString.Get("editor.dialog.saveAsDiffDirectoryYes"),
                    ZVString.Get("editor.dialog.saveAsDiffDirectoryNo"),
                    ZVString.Get("editor.dialog.cancel"),
                ],
                answer =>
                {
                    if (answer == 0)
                        SaveWithCompanions(path, companions, then);
                    else if (answer == 1)
                        Write(path, then);
                }
            );
    }

    private void SaveWithCompanions(string path, LevelCompanions companions, Action? then)
    {
        var to = Path.GetDirectoryName(Path.GetFullPath(path))!;
        List<string> missing;
        try
        {
            missing = companions.CopyTo(to);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The level's files cannot be copied to {to}: {e.Message}");
            TellUnsaved(e);
            return;
        }
        Write(path, missing.Count == 0 ? then : null);
        if (missing.Count == 0)
            return;
        var some = string.Join(", ", missing.Take(MaxMissingNames)) + (missing.Count > MaxMissingNames ? ", ..." : "");
        Tell(ZVString.Get("editor.PublishLevel.missingFile").Replace("[filename]", some), then);
    }

    /// <summary>The level is one of those that the author plays: it can be changed itself, or the author works on a copy.</summary>
    private void CustomLevelSavingPopup(Action? then) =>
        Choose(
            ZVString.Get("editor.dialog.saveCustomLevel"),
            [
                ZVString.Get("editor.dialog.customLevelOverwrite"),
                ZVString.Get("editor.dialog.customLevelClone"),
                ZVString.Get("editor.dialog.cancel"),
            ],
            answer =>
            {
                if (answer == 0)
                    Write(openedFilePath, then);
                else if (answer == 1)
                    SaveFileAs(then, cloning: true);
            },
            first: 1
        );

    /// <summary>Saves the level. If its file has changed since the editor read it, the author is asked first.</summary>
    /// <param name="path">The file that gets the level.</param>
    /// <param name="then">Runs only after the level was saved.</param>
    /// <param name="keepsOther">The author's answer: whether a copy of the changed file stays. Null until he was asked.</param>
    private void Write(string path, Action? then, bool? keepsOther = null)
    {
        var text = model.document.Encode();
        var bytes = BytesOf(text);
        try
        {
            LevelFiles.RefuseTooLong(bytes.Length);
            if (keepsOther is null && path == openedFilePath && WasChangedElsewhere(text))
            {
                AskAboutOtherVersion(then);
                return;
            }
            if (keepsOther == true)
                KeepOtherVersion(path);
            KeepWhatWasNotRead(path);
            SafeFile.Write(path, bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be written: {e.Message}");
            TellUnsaved(e);
            return;
        }
        var wasUnsaved = model.document.hasUnsavedChanges;
        ZVEditorBase.LevelEditorPlaySound("sndEditorSave", MixerPath.LevelEditor, pitch: wasUnsaved ? 1 : 2.2f);
        // Under another name, the author has said nothing about the changes that he didn't choose.
        if (path == openedFilePath)
            backups.DeleteAll(path);
        else
            backups.DeleteOwn();
        openedFilePath = Path.GetFullPath(path);
        knownText = text;
        didNotSaveCustomLevelOnce = false;
        OwnLevels.Add(levelFolder!);
        scnEditor.SaveLastUsedFile(openedFilePath);
        model.document.MarkSaved();
        model.document.Tell(EditorChange.Place);
        then?.Invoke();
    }

    /// <summary>Another program has changed the level's file, or another editor has saved it.</summary>
    private bool WasChangedElsewhere(string text) => TextOf(openedFilePath) is not "" and var now && now != knownText && now != text;

    private void AskAboutOtherVersion(Action? then) =>
        Choose(
            ZVString.Get("editor.dialog.changedElsewhere").Replace("[filename]", Path.GetFileName(openedFilePath)),
            [
                ZVString.Get("editor.dialog.changedElsewhereKeep"),
                ZVString.Get("editor.dialog.overwrite"),
                ZVString.Get("editor.dialog.cancel"),
            ],
            answer =>
            {
                if (answer is 0 or 1)
                    Write(openedFilePath, then, keepsOther: answer == 0);
            }
        );

    private static void KeepOtherVersion(string path)
    {
        if (!File.Exists(path))
            return;
        var time = SafeFile.WrittenAt(path).ToLocalTime().ToString(TimeFormatInNames, CultureInfo.InvariantCulture);
        SafeFile.Copy(path, ZVUtils.GetAvailableFilename($"{Path.ChangeExtension(path, null)} {time}", "." + LevelExtension));
    }

    /// <summary>Empty if there is no such file.</summary>
    private static string TextOf(string path) => File.Exists(path) ? SafeFile.Insist(() => LevelFiles.ReadLevel(path)) : "";

    private static bool HasUnreadParts(string text)
    {
        try
        {
            return text != "" && ZVLevelData.ReadAside(text, onlyActiveEvents: false).somethingLeftOut;
        }
        catch (FormatException)
        {
            return true;
        }
    }

    /// <summary>
    /// Some of the opened file couldn't be read and isn't in the level, so a copy of the file stays beside what is saved now. That can be
    /// another file in another folder.
    /// </summary>
    private void KeepWhatWasNotRead(string path)
    {
        if (!model.document.somethingLeftOut || !ZVFile.Exists(openedFilePath))
            return;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        SafeFile.Copy(openedFilePath, ZVUtils.GetAvailableFilename(Path.ChangeExtension(path, null) + "_old", "." + LevelExtension));
        model.document.somethingLeftOut = false;
    }
}
