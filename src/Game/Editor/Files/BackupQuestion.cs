using System.Globalization;

namespace Zomvara;

/// <summary>Tells the author of changes that he hadn't saved when the game ended the last time, and offers to open them.</summary>
public sealed class BackupQuestion(scnEditor editor, LevelBackups backups)
{
    /// <summary>The blank keeps both in one line.</summary>
    private const string TimeFormat = "yyyy-MM-dd\u00A0HH:mm";

    /// <summary>Waits until the author can be asked.</summary>
    private Routine? offering;

    /// <summary>Asks as soon as nothing else lies over the level. Without a backup, there is no question.</summary>
    /// <param name="level">The level's file. Empty if it has none yet.</param>
    public void Ask(string level)
    {
        if (backups.Find(level) is { } backup)
            offering = editor.StartRoutine(Offer(backup));
    }

    /// <summary>The author leaves the level, and isn't asked any more.</summary>
    public void Stop() => offering?.Stop();

    private IEnumerator<Wait> Offer(LevelBackup backup)
    {
        yield return Wait.Until(() => editor.keysAreFor == KeyOwner.Level);
        var changedAt = File.GetLastWriteTimeUtc(backup.path);
        var time = TextOfTime(changedAt);
        if (backup.level == "")
            editor.files.Choose(
                ZVString.Get("editor.dialog.unsavedLevelFound").Replace("[time]", time),
                [
                    ZVString.Get("editor.dialog.unsavedLevelOpen"),
                    ZVString.Get("editor.dialog.unsavedLevelDelete"),
                    ZVString.Get("editor.dialog.unsavedLevelLater"),
                ],
                answer =>
                {
                    if (answer == 0)
                        editor.files.OpenFileWithPath(backup.path);
                    else if (answer == 1)
                        AskToDelete(backup);
                }
            );
        else
        {
            var savedAt = SafeFile.WrittenAt(backup.level);
            editor.files.Choose(
                ZVString.Get("editor.dialog.backupFound").Replace("[time]", time).Replace("[saved]", TextOfTime(savedAt)),
                [ZVString.Get("editor.dialog.backupOpen"), ZVString.Get("editor.dialog.backupIgnore")],
                answer =>
                {
                    if (answer == 0)
                        editor.files.OpenFileWithPath(backup.path);
                    else
                    {
                        backups.Decline(backup);
                        // Two copies of the game can have left one each.
                        Ask(backup.level);
                    }
                },
                // A power cut right after the level was saved leaves older changes behind.
                first: savedAt > changedAt ? 1 : 0
            );
        }

        static string TextOfTime(DateTime utc) => utc.ToLocalTime().ToString(TimeFormat, CultureInfo.InvariantCulture);
    }

    /// <summary>There is no other copy of the level, and the first question is answered by whoever presses many keys.</summary>
    private void AskToDelete(LevelBackup backup) =>
        editor.files.Choose(
            ZVString.Get("customLevelSelect.deleteLevelPrompt"),
            [ZVString.Get("editor.dialog.unsavedLevelDelete"), ZVString.Get("editor.dialog.unsavedLevelLater")],
            answer =>
            {
                if (answer == 0)
                    LevelBackups.Delete(backup.path);
            },
            first: 1
        );
}
