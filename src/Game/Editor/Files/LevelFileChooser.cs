/*
 * Opens a file dialog, checks what was chosen and copies it beside the level, so that the level
 * can name files without a path. The three selectors pass their file kind and size limit to Ask,
 * which wraps their answer around Take and leaves the dialog to Choose. A routine waits until the
 * dialog is done, so the answer comes after the selector has returned. Take checks and copies file
 * by file, and Copy hands a name that is already in use to the author and Replace.
 */
namespace Zomvara;

/// <summary>
/// Lets the author choose pictures and sounds from anywhere, and copies them into the level's folder. The answer holds their names there. It
/// is empty if the author cancelled, and null if a file can't be used.
/// </summary>
public sealed class LevelFileChooser(scnEditor editor)
{
    private const int KiloByte = 1000;

    /// <summary>
    /// No file is longer than this, so the size check needs no special case for it.
    /// </summary>
    public const long NoLimit = long.MaxValue;

    /// <summary>The folder of the level's file, or null if it was never saved.</summary>
    public string? folder => editor.files.openedFilePath is { Length: > 0 } path ? Path.GetDirectoryName(path) : null;

    public void ShowFileSelectorForAudio(string title, Action<string?> answer, long maximumSize = NoLimit) =>
        Ask(title, "audioFileFormat", GC.SupportedAudioFiles, "saveBeforeImportingSounds", maximumSize, many: false, First(answer));

    public void ShowFileSelectorForImage(string title, Action<string?> answer, long maximumSize = NoLimit) =>
        Ask(title, "imageFileFormat", GC.SupportedImageFiles, "saveBeforeImportingImages", maximumSize, many: false, First(answer));

    public void ShowFileSelectorForImages(string title, Action<string[]?> answer, long maximumSize = NoLimit) =>
        Ask(title, "imageFileFormat", GC.SupportedImageFiles, "saveBeforeImportingImages", maximumSize, many: true, answer);

    /// <summary>Asks for a file without copying it. The level must have a folder.</summary>
    public void Choose(string title, FileKind kind, bool many, string notSavedKey, Action<IReadOnlyList<string>> answer)
    {
        // Without a folder only the request to save appears. The answer isn't called, and the
        // author has to start the choice again.
        if (folder is null)
            editor.files.AskUserToSaveLevel(ZVString.Get("editor.dialog." + notSavedKey));
        else
            editor.StartRoutine(Choose(FileDialog.OpenFile(title, scnEditor.GetLastUsedFolder(), many, kind), answer));
    }

    public static FileKind KindOf(string nameKey, IEnumerable<string> extensions) =>
        new(ZVString.Get("editor.dialog." + nameKey), string.Join(';', extensions));

    /// <summary>
    /// Both an empty array and null become null here, so a caller that wants one file can't tell a
    /// cancelled dialog from a refused file.
    /// </summary>
    private static Action<string[]?> First(Action<string?> answer) => files => answer(files?.FirstOrDefault());

    private static IEnumerator<Wait> Choose(FileDialog dialog, Action<IReadOnlyList<string>> answer)
    {
        yield return Wait.Until(() => dialog.isDone);
        answer(dialog.paths);
    }

    private void Ask(
        string title,
        string nameKey,
        string[] extensions,
        string notSavedKey,
        long maximumSize,
        bool many,
        Action<string[]?> answer
    ) => Choose(title, KindOf(nameKey, extensions), many, notSavedKey, paths => answer(Take(paths, maximumSize)));

    /// <summary>
    /// Reads the folder when the dialog is done, not when it was opened, so the files go to the
    /// level that is open by then.
    /// </summary>
    private string[]? Take(IReadOnlyList<string> paths, long maximumSize)
    {
        if (folder is not { } target)
            return null;
        var names = new List<string>();
        foreach (var path in paths)
        {
            var name = Path.GetFileName(path);
            // A forbidden character ends the whole import with null, though files copied earlier
            // in the loop stay in the folder. A file that is too large is only skipped.
            if (Array.Find(LevelValidation.InvalidFileNameChars, name.Contains) is { } invalid)
            {
                var text = ZVString.Get("editor.dialog.openedFileWithInvalidChar");
                editor.dialog.Tell(text.Replace("[filename]", name).Replace("[invalidChar]", invalid));
                return null;
            }
            // A file of exactly the maximum size is accepted.
            if (new FileInfo(path).Length > maximumSize)
            {
                editor.dialog.Tell(ZVString.Get("editor.LevelSettings.tooBigImage").Replace("[size]", SizeOf(maximumSize)));
                continue;
            }
            if (!Copy(path, Path.Combine(target, name)))
                return null;
            names.Add(name);
        }
        // Of three files with one too large, the other two names are returned. If all were too
        // large the result is null, while no chosen paths give an empty array.
        return names.Count > 0 || paths.Count == 0 ? [.. names] : null;
    }

    /// <summary>Copies a file into the level's folder. If it has another one of that name, the author decides.</summary>
    private bool Copy(string from, string to)
    {
        // A file chosen from the level's own folder is used as it is, since it can't be copied
        // onto itself.
        if (Path.GetFullPath(from) == Path.GetFullPath(to))
            return true;
        try
        {
            if (!File.Exists(to))
            {
                File.Copy(from, to);
                return true;
            }
            editor.dialog.Show(
                ZVString.Get("editor.dialog.overwriteFiles").Replace("[files]", Path.GetFileName(to)),
                [ZVString.Get("editor.dialog.overwrite"), ZVString.Get("editor.dialog.cancel")],
                choice => editor.dialog.Hide(choice == 0 ? () => Replace(from, to) : null)
            );
            // True means that a file of this name is in the folder. The question may still be
            // open, and if the author cancels, the name stands for the file that was there before.
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            TellFailure(to, e);
            return false;
        }
    }

    /// <summary>
    /// Runs from the dialog's answer, when Copy has already returned, so it has to catch its own
    /// failures.
    /// </summary>
    private void Replace(string from, string to)
    {
        try
        {
            File.Copy(from, to, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            TellFailure(to, e);
            return;
        }
        // The old sound of that name may have been heard already.
        AudioManager.Instance?.audioLib.Remove(Path.GetFileName(to) + GC.ExternalSoundSuffix);
        editor.model.document.Tell(EditorChange.Blocks);
    }

    private void TellFailure(string path, Exception e)
    {
        Log.Error($"{path} cannot be written: {e.Message}");
        editor.dialog.Tell(ZVString.Get("editor.MakeRow.errorCopying"));
    }

    /// <summary>
    /// Counts in thousands and drops the remainder: 999,999 bytes give 999 with the kilobyte label,
    /// 1,500,000 give 1 with the megabyte label.
    /// </summary>
    private static string SizeOf(long bytes) =>
        bytes < KiloByte * KiloByte
            ? bytes / KiloByte + ZVString.Get("editor.LevelSettings.kbLabel")
            : bytes / (KiloByte * KiloByte) + ZVString.Get("editor.LevelSettings.mbLabel");
}
