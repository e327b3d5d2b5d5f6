using ZVLevelEditor;

namespace Zomvara;

/// <summary>Opens and saves the level of the editor.</summary>
public sealed class EditorFiles(scnEditor editor)
{
    private const string LevelExtension = "zvlevel";

    private readonly EditorModel model = editor.model;
    private bool mayQuit;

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

    public string levelName => openedFilePath == "" ? ZVString.Get("editor.untitled") : Path.GetFileNameWithoutExtension(openedFilePath);

    /// <summary>Begins a level with one row that plays a song.</summary>
    public void LoadDefaultLevel()
    {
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
        openedFilePath = "";
        model.Open(level);
    }

    /// <summary>Opens a level. If it can't be read, the level that was open before stays.</summary>
    public bool OpenFileWithPath(string path)
    {
        try
        {
            var level = ZVLevelData.Read(ZVFile.ReadAllText(path, ZVEditorConstants.DefaultLevelEncoding));
            if (level.errorName == LevelErrorName.None)
            {
                openedFilePath = Path.GetFullPath(path);
                scnEditor.SaveLastUsedFile(openedFilePath);
                model.Open(level);
                return true;
            }
            editor.ShowLevelLoadingError(level.errorName);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or FormatException or ArgumentException)
        {
            Log.Error($"Error opening file {path}:\n{e.Message}");
            editor.dialog.Tell(ZVString.Get("editor.openFailed"));
        }
        return false;
    }

    /// <summary>Asks for a level and opens it.</summary>
    public void OpenFile() =>
        CheckIfNeedsToSaveFile(() =>
            editor.StartRoutine(
                Ask(
                    FileDialog.OpenFile(ZVString.Get("editor.dialog.openFile"), scnEditor.GetLastUsedFolder(), kinds: LevelFile),
                    path => OpenFileWithPath(path)
                )
            )
        );

    /// <summary>Saves the level. One without a file gets one first.</summary>
    /// <param name="then">Runs only after the level was saved.</param>
    public void SaveFile(Action? then = null)
    {
        if (openedFilePath != "")
            Write(openedFilePath, then);
        else
            SaveFileAs(then);
    }

    public void SaveFileAs(Action? then = null)
    {
        var suggestion = Path.Combine(scnEditor.GetLastUsedFolder(), "level." + LevelExtension);
        editor.StartRoutine(
            Ask(FileDialog.SaveFile(ZVString.Get("editor.dialog.saveFile"), suggestion, LevelFile), path => Write(path, then))
        );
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
        editor.dialog.Show(
            ZVString.Get("editor.dialog.unsavedChanges"),
            answers,
            answer =>
                editor.dialog.Hide(() =>
                {
                    if (answer == 0)
                        SaveFile(goOn);
                    else if (answer == 1)
                        goOn();
                })
        );
    }

    /// <summary>Explains why the level needs a file first, and saves it if the author agrees.</summary>
    public void AskUserToSaveLevel(string message) =>
        editor.dialog.Show(
            message,
            [ZVString.Get("editor.dialog.saveLevel"), ZVString.Get("editor.dialog.cancel")],
            answer => editor.dialog.Hide(answer == 0 ? () => SaveFile() : null)
        );

    /// <summary>The window is being closed. With unsaved changes, the question is asked first.</summary>
    public bool MayQuit()
    {
        if (mayQuit || !model.document.hasUnsavedChanges)
            return true;
        CheckIfNeedsToSaveFile(() =>
        {
            mayQuit = true;
            App.Quit();
        });
        return false;
    }

    private static FileKind LevelFile => new(ZVString.Get("editor.dialog.levelFileFormat"), LevelExtension);

    private void Write(string path, Action? then)
    {
        var text = model.document.Encode();
        var encoding = ZVEditorConstants.DefaultLevelEncoding;
        try
        {
            KeepWhatWasNotRead(path);
            SafeFile.Write(path, [.. encoding.GetPreamble(), .. encoding.GetBytes(text)]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be written: {e.Message}");
            editor.dialog.Tell(ZVString.Get("editor.saveFailed"));
            return;
        }
        var wasUnsaved = model.document.hasUnsavedChanges;
        ZVEditorBase.LevelEditorPlaySound("sndEditorSave", MixerPath.LevelEditor, pitch: wasUnsaved ? 1 : 2.2f);
        openedFilePath = Path.GetFullPath(path);
        scnEditor.SaveLastUsedFile(openedFilePath);
        model.document.MarkSaved();
        model.document.Tell(EditorChange.Place);
        then?.Invoke();
    }

    /// <summary>Some of the old file couldn't be read and isn't in the level, so a copy of the file stays beside it.</summary>
    private void KeepWhatWasNotRead(string path)
    {
        if (!model.document.somethingLeftOut || !ZVFile.Exists(path))
            return;
        ZVFile.Copy(path, ZVUtils.GetAvailableFilename(Path.ChangeExtension(path, null) + "_old", "." + LevelExtension));
        model.document.somethingLeftOut = false;
    }

    private static IEnumerator<Wait> Ask(FileDialog dialog, Action<string> answer)
    {
        yield return Wait.Until(() => dialog.isDone);
        if (dialog.path is { } path)
            answer(path);
    }
}
