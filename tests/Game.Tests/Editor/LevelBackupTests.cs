/*
 * Plays through crashes, saves and restarts of the level editor and checks which backups exist and
 * which changes are offered again. MakeLevel writes a level whose flash is in bar 2, MoveFlash
 * makes an unsaved change, and a long frame lets the backup fall due. Open starts the editor scene
 * afresh, which stands for the restart after a crash. The bar of the flash then tells which
 * version was loaded. Backups lie beside the level, or in the folder of new levels if there is no
 * file or no way to write there.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>The game ends without a word, and what the author hasn't saved comes back.</summary>
public class LevelBackupTests : EditorPlay
{
    /// <summary>
    /// A single Game.Frame with this value makes the next backup due, and with unsaved changes one
    /// is written.
    /// </summary>
    private const int UntilBackup = 301;

    private static bool IsAsked => Editor.dialog.gameObject.activeSelf;
    private static int FlashBar => Editor.model.BlockOf<LevelEvent_Flash>().bar;
    private static string[] NewLevels => [.. LevelBackup.FilesIn(LevelBackup.FolderOfNewLevels)];
    /// <summary>
    /// The folder is read at each access, so two uses in one test can differ. Sorting makes the
    /// order independent of the file system.
    /// </summary>
    private string[] Backups => [.. LevelBackup.FilesIn(FileFolder).Order()];

    [Fact]
    public void Changes_from_before_a_crash_are_offered_and_stay_until_they_are_saved()
    {
        var file = MakeLevel("main");
        var saved = File.ReadAllText(file);
        LoseChange(file, bar: 3);

        Open(file);
        Assert.True(IsAsked);
        Assert.Contains(File.GetLastWriteTime(file).ToString("yyyy-MM-dd\u00A0HH:mm"), Editor.dialog.message.text);
        // Return takes the answer that is selected at first, which is the backup here because it
        // is newer than the file.
        Press(Key.Return);
        // The restored level belongs to its old file but counts as unsaved. The file itself must
        // stay as it was until the author saves.
        Assert.Equal((3, file, true), (FlashBar, Editor.openedFilePath, Editor.model.document.hasUnsavedChanges));
        Assert.Equal(saved, File.ReadAllText(file));

        // Another crash loses nothing either.
        Open(file);
        Press(Key.Return);
        // Saving is what makes the backup needless; answering the question isn't enough to delete
        // it.
        Editor.files.SaveFile();
        Assert.Empty(Backups);
        Open(file);
        Assert.Equal((false, 3), (IsAsked, FlashBar));
    }

    [Fact]
    public void What_the_game_could_not_read_stays_beside_the_level_after_a_crash_too()
    {
        var file = MakeLevel("main");
        // Puts an event of an unknown type at the head of the list. The search text must match the
        // line break and tab that Encode writes, or nothing is inserted.
        var whole = File.ReadAllText(file).Replace("\"events\":" + Environment.NewLine + "\t[", "\"events\": [ { \"type\": \"Tickle\" },");
        File.WriteAllText(file, whole);
        LoseChange(file, bar: 3);
        Open(file);
        Press(Key.Return);
        Editor.files.SaveFile();
        Assert.DoesNotContain("Tickle", File.ReadAllText(file));
        // The backup no longer has the unknown event, so after the save this copy is the one place
        // that still holds it. It must equal the file from before, character by character.
        Assert.Equal(whole, File.ReadAllText(Path.Combine(FileFolder, "main_old.zvlevel")));
    }

    [Fact]
    public void Changes_that_the_author_did_not_choose_are_never_overwritten()
    {
        var file = MakeLevel("main");
        LoseChange(file, bar: 3);
        var lost = File.ReadAllText(Backups.Single());

        Open(file);
        // Escape declines the backup and loads the file, with the flash in bar 2 and nothing to
        // save.
        Press(Key.Escape);
        Assert.Equal((2, false), (FlashBar, Editor.model.document.hasUnsavedChanges));
        MoveFlash(4);
        Game.Frame(UntilBackup);
        // The new change must go to a second file. One of the two still has the lost text, and
        // false sorts before true.
        Assert.Equal([false, true], Backups.Select(backup => File.ReadAllText(backup) == lost).Order());
        Editor.files.SaveFile();
        Assert.Empty(Backups);
    }

    [Theory]
    [InlineData(-1, 3)]
    [InlineData(1, 2)]
    public void The_newer_of_the_two_levels_is_selected_at_first(int savedHoursLater, int bar)
    {
        var file = MakeLevel("main");
        LoseChange(file, bar: 3);
        // An hour earlier than the backup, the file is the older one and Return restores bar 3. An
        // hour later, the file is selected and bar 2 stays.
        File.SetLastWriteTime(file, File.GetLastWriteTime(Backups.Single()).AddHours(savedHoursLater));
        Open(file);
        Press(Key.Return);
        Assert.Equal(bar, FlashBar);
    }

    [Fact]
    public void Two_copies_of_the_game_can_each_leave_changes()
    {
        var file = MakeLevel("main");
        LoseChange(file, bar: 3);
        Open(file);
        Press(Key.Escape);
        // The declined backup with bar 3 stays, and this change adds one with bar 4, as a second
        // running copy would.
        MoveFlash(4);
        Game.Frame(UntilBackup);

        Open(file);
        // The newest backup is offered first. Declining bar 4 brings a second question about bar
        // 3, after a short wait for the box.
        Press(Key.Escape);
        Wait(0.6);
        Press(Key.Return);
        Assert.Equal(3, FlashBar);
        Editor.files.SaveFile();
        Assert.Empty(Backups);
    }

    [Fact]
    public void Discarded_changes_are_not_offered()
    {
        var file = MakeLevel("main");
        Open(file);
        MoveFlash(3);
        Game.Frame(UntilBackup);
        // A backup exists by now, so the empty folder at the end shows two things: discarding
        // deletes it, and no new one is written on the way out.
        Editor.Quit(quittingFromWantsToQuit: false);
        Wait(0.6);
        Press(Key.Right, Key.Return);
        Wait(0.3);
        // The next backup would be due while the picture fades.
        Game.Frame(UntilBackup);
        Wait(2);
        Assert.Empty(Backups);
    }

    [Fact]
    public void Levels_in_one_folder_have_backups_of_their_own()
    {
        var (first, second) = (MakeLevel("main"), MakeLevel("solo"));
        LoseChange(first, bar: 3);
        Open(second);
        Assert.False(IsAsked);
        MoveFlash(4);
        Game.Frame(UntilBackup);
        // The second level must not take over the backup of the first. It gets a file with another
        // name, backup0.zvlevel, which is opened next.
        Assert.Equal(2, Backups.Length);

        // Whoever opens the file of a backup gets its level.
        Open(Backups.Single(static backup => backup.EndsWith("backup0.zvlevel")), second);
        Assert.Equal((4, true), (FlashBar, Editor.model.document.hasUnsavedChanges));
        Open(first);
        Press(Key.Return);
        Assert.Equal(3, FlashBar);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_backup_goes_with_a_renamed_level_and_not_with_the_neighbour_of_a_deleted_one(bool isRenamed)
    {
        var (lost, other) = (MakeLevel("main"), Path.Combine(FileFolder, "other.zvlevel"));
        LoseChange(lost, bar: 3);
        // A further level in the folder, with other contents. It must not confuse the search for
        // the level that the backup belongs to.
        File.WriteAllText(Path.Combine(FileFolder, "another.zvlevel"), File.ReadAllText(lost).Replace("\"bar\": 2", "\"bar\": 6"));
        File.Move(lost, other);
        // After the move no main.zvlevel is left, so the contents have to decide. Unchanged,
        // other.zvlevel is the renamed level and its backup is offered. With bar 5 it is a
        // different level, and the backup is left alone but kept.
        if (!isRenamed)
            File.WriteAllText(other, File.ReadAllText(other).Replace("\"bar\": 2", "\"bar\": 5"));
        Open(other);
        Assert.Equal((isRenamed, 1), (IsAsked, Backups.Length));
    }

    [Fact]
    public void No_level_gets_the_name_of_a_backup()
    {
        var file = MakeLevel("main");
        Open(file);
        // Stand answers in place of the file dialog. The save must be refused with a message, the
        // level must keep its old path, and no file may appear.
        FileDialog.Stand = _ => [Path.Combine(FileFolder, "backup.zvlevel")];
        Editor.files.SaveFileAs();
        Game.Frames(3);
        Assert.Equal((true, file, 0), (IsAsked, Editor.openedFilePath, Backups.Length));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(-1, false)]
    public void A_backup_of_an_older_version_counts_if_it_is_newer_than_the_level(int hoursLater, bool isOffered)
    {
        var file = MakeLevel("main");
        var backup = Path.Combine(FileFolder, "backup.zvlevel");
        // A plain copy of a level, without the mark that names its owner, so its time against that
        // of the level decides.
        File.WriteAllText(backup, File.ReadAllText(file).Replace("\"bar\": 2", "\"bar\": 3"));
        File.SetLastWriteTime(backup, File.GetLastWriteTime(file).AddHours(hoursLater));
        Open(file);
        Assert.Equal(isOffered, IsAsked);
    }

    [Fact]
    public void A_backup_whose_mark_is_damaged_still_belongs_to_its_level()
    {
        var file = MakeLevel("main");
        LoseChange(file, bar: 3);
        var backup = Backups.Single();
        // A backslash before a q is no valid escape in JSON, so the name in the mark can't be read
        // as it stands.
        File.WriteAllText(backup, File.ReadAllText(backup).Replace("main.zvlevel", "ma\\qin.zvlevel"));
        Open(file);
        Press(Key.Return);
        Assert.Equal(3, FlashBar);
    }

    [Fact]
    public void A_level_without_a_file_comes_back_too()
    {
        Start("scnEditor");
        Game.Frames(3);
        Editor.model.document.levelSettings.song = "Mine";
        Game.Frame(UntilBackup);
        var backup = NewLevels.Single();
        // The open stream lets others read the file but not write to it, as a running editor
        // would. Such a backup is in use and must not be offered.
        using (new FileStream(backup, FileMode.Open, FileAccess.Read, FileShare.Read))
        {
            // Another copy of the game still works on it.
            Start("scnEditor");
            Wait(0.5);
            Assert.False(IsAsked);
        }
        Start("scnEditor");
        Wait(0.5);
        Press(Key.Return);
        // The restored level still has no path, so the save below has to ask for one, and Stand
        // gives it.
        Assert.Equal(("Mine", ""), (Editor.model.document.levelSettings.song, Editor.openedFilePath));
        FileDialog.Stand = _ => [Path.Combine(FileFolder, "main.zvlevel")];
        Editor.files.SaveFile();
        Game.Frames(3);
        Assert.Empty(NewLevels);
    }

    [Fact]
    public void A_level_without_a_file_is_deleted_only_after_a_second_question()
    {
        Start("scnEditor");
        Game.Frames(3);
        Editor.model.document.levelSettings.song = "Mine";
        Game.Frame(UntilBackup);
        // Right and Return choose to delete, which leads to the second question. Return alone
        // keeps the level there, so it is offered again at the next start; Left and Return
        // confirm.
        Answer(Key.Right, Key.Return, Key.Return);
        Assert.Single(NewLevels);
        Answer(Key.Right, Key.Return, Key.Left, Key.Return);
        Assert.Empty(NewLevels);

        void Answer(params Key[] keys)
        {
            Start("scnEditor");
            Wait(0.5);
            foreach (var key in keys)
            {
                // The question must be open before each key and gone after the last, so a missing
                // or an extra question fails here.
                Assert.True(IsAsked);
                Press(key);
                Wait(0.5);
            }
            Assert.False(IsAsked);
        }
    }

    [Fact]
    public void The_backup_is_written_before_the_question_at_the_end()
    {
        Open(MakeLevel("main"));
        MoveFlash(3);
        // No long frame comes before this, so the backup can stem from the attempt to quit alone.
        // The game stays open until the author has answered.
        App.Quit();
        Assert.Equal((false, 1), (App.isQuitting, Backups.Length));
    }

    [Fact]
    public void Changes_come_back_also_if_nothing_could_be_written_beside_the_level()
    {
        var file = MakeLevel("main");
        // The file beside the new backup can't be made: a folder has its name.
        var obstacle = Directory.CreateDirectory(Path.Combine(FileFolder, "backup.zvlevel.new"));
        LoseChange(file, bar: 3);
        // The backup went to the folder of new levels but still knows its file, which is why
        // opening that file offers it.
        Assert.Equal((0, 1), (Backups.Length, NewLevels.Length));
        obstacle.Delete();
        Open(file);
        Press(Key.Return);
        Assert.Equal((3, true), (FlashBar, Editor.model.document.hasUnsavedChanges));
        Editor.files.SaveFile();
        Assert.Empty(NewLevels);
    }

    [Fact]
    public void Only_the_newest_changes_stay_when_the_disk_fills_up_between_two_backups()
    {
        LoseChange(MakeLevel("main"), bar: 3);
        var obstacle = Directory.CreateDirectory(Path.Combine(FileFolder, "backup.zvlevel.new"));
        MoveFlash(4);
        Game.Frame(UntilBackup);
        // The backup beside the level has bar 3 and is out of date once bar 4 is written
        // elsewhere. If it stayed, the author could be offered the older change.
        Assert.Equal((0, 1), (Backups.Length, NewLevels.Length));
        obstacle.Delete();
        MoveFlash(5);
        Game.Frame(UntilBackup);
        // When writing beside the level works again, the backup returns there and the one in the
        // other folder goes.
        Assert.Equal((1, 0), (Backups.Length, NewLevels.Length));
    }

    [Fact]
    public void Changes_survive_when_the_folder_was_moved()
    {
        Open(MakeLevel("main"));
        MoveFlash(3);
        Directory.Move(FileFolder, FileFolder + "-moved");
        Game.Frame(UntilBackup);
        // The backup must not create the old folder again, as that would leave a stray one beside
        // the moved level.
        Assert.Equal((false, 1), (Directory.Exists(FileFolder), NewLevels.Length));
        // The moved folder lies outside FileFolder, so the test removes it itself.
        Headless.DeleteFolder(FileFolder + "-moved");
    }

    [Theory]
    [InlineData(0, 3, 5)]
    [InlineData(1, 3, null)]
    [InlineData(2, 5, null)]
    public void A_file_that_was_changed_elsewhere_is_replaced_only_if_the_author_says_so(int answer, int barInFile, int? barBeside)
    {
        var file = MakeLevel("main");
        Open(file);
        MoveFlash(3);
        // Stands for another program that writes bar 5 while the editor holds bar 3. The first
        // answer saves 3 and keeps the foreign version in a file beside it, the second saves 3
        // without a copy, and the third cancels, so the file stays at 5 and the change stays
        // unsaved.
        File.WriteAllText(file, File.ReadAllText(file).Replace("\"bar\": 2", "\"bar\": 5"));
        Editor.files.SaveFile();
        Wait(0.6);
        for (var i = 0; i < answer; i++)
            Press(Key.Right);
        Press(Key.Return);
        Assert.Contains($"\"bar\": {barInFile}", File.ReadAllText(file));
        Assert.Equal(answer == 2, Editor.model.document.hasUnsavedChanges);
        // SingleOrDefault also fails if more than one extra file was left.
        var beside = Directory.GetFiles(FileFolder).Except([file]).SingleOrDefault();
        Assert.Equal(barBeside is not null, beside is not null);
        if (beside is not null)
            Assert.Contains($"\"bar\": {barBeside}", File.ReadAllText(beside));
    }

    [Fact]
    public void A_level_of_the_library_that_the_author_changes_is_asked_about_once()
    {
        Start("scnEditor");
        var level = Path.Combine(LevelValidation.CustomLevelsPath, "Mop", "main.zvlevel");
        Directory.CreateDirectory(Path.GetDirectoryName(level)!);
        File.Copy(MakeLevel("main"), level);
        Save(isAsked: true);
        Press(Key.Left, Key.Return);
        Save(isAsked: false);
        // The consent is kept for the folder of the level. Once it is removed, the question must
        // come back.
        OwnLevels.Remove(Path.GetDirectoryName(level)!);
        Save(isAsked: true);

        void Save(bool isAsked)
        {
            // The level is opened anew for each save, so the consent has to outlast a restart of
            // the editor.
            Open(level);
            Editor.files.SaveFile();
            Wait(0.6);
            Assert.Equal(isAsked, IsAsked);
        }
    }

    [Fact]
    public void After_the_save_that_it_needs_an_import_goes_on()
    {
        Start("scnEditor");
        Wait(0.5);
        var song = Path.Combine(FileFolder, "song.ogg");
        File.WriteAllText(song, "la");
        var level = Path.Combine(FileFolder, "new", "main.zvlevel");
        // Two dialogs open in this test, and their titles tell them apart: the one for saving gets
        // the path of the level, the other one the song.
        FileDialog.Stand = dialog => [dialog.title == ZVString.Get("editor.dialog.saveFile") ? level : song];
        var name = "";
        FileSelectors.ShowFileSelectorForAudio("Song", FileSelectors.NoLimit, chosen => name = chosen);
        Wait(0.6);
        Press(Key.Return);
        Wait(0.5);
        // The import hands over the bare file name, because the song was copied into the folder of
        // the level. That folder doesn't exist before the save.
        Assert.Equal(("song.ogg", true), (name, File.Exists(Path.Combine(FileFolder, "new", "song.ogg"))));
    }

    private string MakeLevel(string name)
    {
        var path = Path.Combine(FileFolder, name + ".zvlevel");
        // Encoding the level gives the layout that other tests rely on when they search for "bar":
        // 2 in the text.
        File.WriteAllText(path, LevelTexts.Read(67, "{ \"type\": \"Flash\", \"bar\": 2 }").Encode());
        return path;
    }

    /// <summary>Changes a level, and ends the game before the author has saved.</summary>
    private void LoseChange(string file, int bar)
    {
        // The editor is left open after the backup. The crash happens when the next Open starts
        // the scene without saving, and a test may also go on in the same session.
        Open(file);
        MoveFlash(bar);
        Game.Frame(UntilBackup);
    }

    private static void MoveFlash(int bar)
    {
        var flash = Editor.model.BlockOf<LevelEvent_Flash>();
        flash.bar = bar;
        flash.UpdateUI();
    }

    private void Open(string file) => Open(file, file);

    /// <summary>
    /// The second path is the one that the editor must report as open. It differs from the first
    /// when a backup is opened, since the level behind it counts. The wait gives a question time to
    /// appear.
    /// </summary>
    private void Open(string file, string level)
    {
        Start("scnEditor", file);
        Wait(0.6);
        Assert.Equal(level, Editor.openedFilePath);
    }
}
