/*
 * Runs the level editor against real files in a test folder and checks that failed, cancelled or
 * interrupted operations keep the author's work. A test typically writes its levels with Write,
 * starts the editor scene on one of them with Open, acts through Editor.files or a command, and
 * then compares the disk with the editor's state. FileDialog.Stand answers in place of a file
 * dialog, so it has to be set before the call that would show one. Game.Frames gives the editor
 * time to carry an action through before its check. The package tests drive LevelPublisher
 * directly.
 */
using Xunit;
using Zomvara.Game.Tests.Menus;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Whatever happens to files, the author's work stays.</summary>
public class EditorFilesTests : EditorPlay
{
    [Fact]
    public void A_level_that_cannot_be_read_leaves_the_open_one()
    {
        var file = Write("good", "main.zvlevel", LevelTexts.Read(67, "{ \"type\": \"Flash\", \"bar\": 2 }").Encode());
        // The JSON ends inside an object, so parsing fails after the file itself was found and
        // read.
        var damaged = Write("bad", "main.zvlevel", "{ \"settings\": ");
        Open(file);
        // Taken before the failed attempt, so that a half-replaced level would show as a
        // difference in the text.
        var text = Editor.EncodeData();
        Assert.False(Editor.files.OpenFileWithPath(damaged));
        Assert.Equal((file, text), (Editor.openedFilePath, Editor.EncodeData()));
        // The path that failed must not be remembered as the last one used either.
        Assert.Equal(file, scnEditor.GetLastUsedFilePath());
    }

    [Fact]
    public void A_condition_that_cannot_be_read_costs_only_itself()
    {
        // The type Tarot is one the editor can't read. LevelTexts.Write hands over the text as it
        // is, so the entry reaches the file, and the event refers to it by id 1 in "1d0". That id
        // stays taken, which is why the next new condition gets 2.
        const string condition = "\"conditionals\": [{ \"type\": \"Tarot\", \"id\": 1, \"name\": \"a\" }]";
        var file = Write("later", "main.zvlevel", LevelTexts.Write(67, "{ \"type\": \"Flash\", \"if\": \"1d0\" }", more: condition));
        Open(file);
        Assert.Equal(file, Editor.openedFilePath);
        // The event still refers to it, and must not get another one in its place.
        Assert.Equal(2, Editor.model.conditions.AddNew(ConditionalType.LastHit).id);
        Editor.files.SaveFile();
        // Saving writes what the editor understood, so the earlier text has to survive in
        // main_old.zvlevel. ChangeExtension with null cuts the extension off, so that the suffix
        // comes before it.
        Assert.Contains(condition, File.ReadAllText(Path.ChangeExtension(file, null) + "_old.zvlevel"));
    }

    [Fact]
    public void What_could_not_be_read_stays_beside_a_copy_of_the_level_too()
    {
        // Tickle is an event type that the editor can't read, so a saved level lacks it.
        var file = Write("later", "main.zvlevel", LevelTexts.Write(67, "{ \"type\": \"Tickle\" }"));
        Open(file);
        var copy = Path.Combine(FileFolder, "mine", "main.zvlevel");
        FileDialog.Stand = _ => [copy];
        Editor.files.SaveFileAs(cloning: true);
        Game.Frames(3);
        // The second save goes to the copy and must not overwrite the kept text with the copy's
        // own, which no longer has the unread event.
        Editor.files.SaveFile();
        // The two files are main.zvlevel and main_old.zvlevel.
        Assert.Equal(2, Directory.GetFiles(Path.GetDirectoryName(copy)!).Length);
        Assert.Equal(File.ReadAllText(file), File.ReadAllText(Path.ChangeExtension(copy, null) + "_old.zvlevel"));
    }

    [Fact]
    public void Another_level_has_sounds_of_its_own_under_the_same_names()
    {
        Open(Write("first", "main.zvlevel", LevelTexts.Read(67).Encode()));
        // The key has the file name but no folder, so preview.mp3 of two levels would share one
        // entry.
        var key = "preview.mp3" + GC.ExternalSoundSuffix;
        // Puts a clip into the library by hand, as if the first level had loaded its preview.
        // Opening the second level has to remove it, or that level would play the wrong sound.
        AudioManager.Instance!.audioLib[key] = AudioClip.Create(key, 100, 1, 48000);
        Assert.True(Editor.files.OpenFileWithPath(Write("second", "main.zvlevel", LevelTexts.Read(67).Encode())));
        Assert.False(AudioManager.Instance.audioLib.ContainsKey(key));
    }

    [Fact]
    public void A_level_counts_as_saved_only_after_it_was_written()
    {
        Open(Write("good", "main.zvlevel", LevelTexts.Read(67, "{ \"type\": \"Flash\", \"bar\": 2 }").Encode()));
        // Moves the event from bar 2 to 3, which gives the level a change that the failed save
        // must leave marked as unsaved.
        Editor.model.BlockOf<LevelEvent_Flash>().bar = 3;
        Editor.model.BlockOf<LevelEvent_Flash>().UpdateUI();
        // A file stands where the folder should be.
        FileDialog.Stand = _ => [Path.Combine(Editor.openedFilePath, "sub", "main.zvlevel")];
        var wentOn = false;
        // The callback carries on whatever waited for the save, so it must not run when writing
        // fails.
        Editor.files.SaveFileAs(() => wentOn = true);
        Game.Frames(3);
        Assert.False(wentOn);
        Assert.True(Editor.model.document.hasUnsavedChanges);
    }

    [Fact]
    public void A_level_that_is_too_long_to_be_opened_again_does_not_replace_its_file()
    {
        var file = Write("good", "main.zvlevel", LevelTexts.Read(67).Encode());
        var saved = new FileInfo(file).Length;
        Open(file);
        // Each "a" takes one byte, so the description alone fills the limit and the JSON around it
        // goes beyond.
        Editor.model.document.levelSettings.description = new string('a', (int)LevelBudget.MaxTextBytes);
        Editor.files.SaveFile();
        Game.Frames(3);
        // The old file keeps its length, and a dialog tells the author that the save was refused.
        Assert.Equal((saved, true), (new FileInfo(file).Length, Editor.dialog.gameObject.activeSelf));
        // With a short description the same call succeeds, so a refusal doesn't block later saves.
        Editor.model.document.levelSettings.description = "";
        Editor.files.SaveFile();
        Assert.False(Editor.model.document.hasUnsavedChanges);
    }

    /// <summary>
    /// Confirming at once keeps the file that lies beside the level. Moving Left before confirming
    /// picks the replacement.
    /// </summary>
    [Theory]
    [InlineData(Key.Return, "old")]
    [InlineData(Key.Left, "new")]
    public void A_file_beside_the_level_is_replaced_only_if_the_author_chooses_that(Key key, string content)
    {
        Open(Write("good", "main.zvlevel", LevelTexts.Read(67).Encode()));
        var old = Write("good", "song.ogg", "old");
        // An empty folder name puts this file directly into FileFolder, outside the level's
        // folder. It has to be copied in, where its name is already taken.
        var chosen = Write("", "song.ogg", "new");
        FileDialog.Stand = _ => [chosen];
        var name = "";
        FileSelectors.ShowFileSelectorForAudio("Song", FileSelectors.NoLimit, file => name = file);
        // The question has to be on screen before the keys arrive, and the answer needs time to
        // take effect.
        Wait(0.5);
        Press(key, Key.Return);
        Wait(0.5);
        // The selector reports song.ogg in both cases, so only the content tells which file won.
        Assert.Equal(("song.ogg", content), (name, File.ReadAllText(old)));
    }

    [Fact]
    public void Saving_elsewhere_takes_the_files_along()
    {
        // Covers the ways a level names files. The speaker Nora_wet leads to Nora.json and
        // Nora.png, and map.png is a speaker that is itself a picture. Note follows a second colon
        // in its line, so it is plain text and no speaker. The raw string leaves \n to the JSON,
        // which turns it into line breaks.
        var level = LevelTexts.Read(
            67,
            """
            { "type": "PlaySong", "bar": 1, "song": { "filename": "song.ogg" } },
            { "type": "PlaySound", "bar": 1, "sound": { "filename": "../outside.ogg" } },
            { "type": "ShowDialogue", "bar": 1, "text": "It rains.\nNora_wet: Note: take this.\nmap.png: Here." }
            """
        );
        level.settings.canBePlayedOn = LevelPlayMode.BothModes;
        // Only this setting names two.zvlevel, and only that level names duet.ogg, so the search
        // for files has to go through the second level too.
        level.settings.separate2PLevelFilename = "two.zvlevel";
        var file = Write("first", "main.zvlevel", level.Encode());
        Write(
            "first",
            "two.zvlevel",
            LevelTexts.Read(67, """{ "type": "PlaySong", "bar": 1, "song": { "filename": "duet.ogg" } }""").Encode()
        );
        // Note and unused.png exist as well, so that their absence from the copy proves a choice
        // and not a missing file.
        foreach (var name in (string[])["song.ogg", "duet.ogg", "Nora.json", "Nora.png", "Note", "map.png", "unused.png"])
            Write("first", name, "{}");
        // Lies exactly where ../outside.ogg leads from the level's folder. It exists and is still
        // not taken along, because it is outside that folder.
        Write("", "outside.ogg", "not the level's");
        Open(file);
        var copy = Path.Combine(FileFolder, "second", "main.zvlevel");
        FileDialog.Stand = _ => [copy];
        Editor.files.SaveFileAs(cloning: true);
        Game.Frames(3);
        Assert.Equal(copy, Editor.openedFilePath);
        // The order in which GetFiles lists names is not guaranteed, so they are sorted without
        // regard to case before the comparison.
        Assert.Equal(
            ["duet.ogg", "main.zvlevel", "map.png", "Nora.json", "Nora.png", "song.ogg", "two.zvlevel"],
            Directory.GetFiles(Path.GetDirectoryName(copy)!).Select(Path.GetFileName).Order(StringComparer.OrdinalIgnoreCase)
        );
    }

    [Fact]
    public void What_an_author_saves_lies_beside_no_installed_level()
    {
        Start("scnEditor");
        Game.Frames(3);
        var level = Path.Combine(LevelValidation.CustomLevelsPath, "Mop", "main.zvlevel");
        Directory.CreateDirectory(Path.GetDirectoryName(level)!);
        File.WriteAllText(level, LevelTexts.Read(67).Encode());
        Editor.files.OpenFileWithPath(level);
        var documents = Path.GetDirectoryName(LevelValidation.CustomLevelsPath)!;
        var offered = new List<string>();
        // Notes the folder that each dialog starts in, relative to the parent of the levels
        // folder, and returns no path, which counts as cancelling.
        FileDialog.Stand = dialog =>
        {
            offered.Add(Path.GetRelativePath(documents, Path.GetDirectoryName(dialog.start)!));
            return [];
        };
        // Mop is taken, so the copy is offered Mop0 next to it. The new levels after it are
        // offered the parent folder, shown as a dot.
        Editor.files.SaveFileAs(cloning: true);
        Editor.files.NewFile();
        // The author has installed a package meanwhile.
        scnEditor.SaveLastUsedFolder(Path.Combine(FileFolder, "Mop.zvzip"));
        Editor.files.NewFile();
        Game.Frames(3);
        // A copy lies where the library finds it, in a folder of its own.
        Assert.Equal([Path.Combine("Levels", "Mop0"), ".", "."], offered);
        // Only Mop is there: a folder that was merely offered must not be created when the author
        // cancels.
        Assert.Single(Directory.GetDirectories(LevelValidation.CustomLevelsPath));
    }

    [Fact]
    public void A_link_opens_its_level_and_leaves_neither_the_package_nor_unsaved_changes_behind()
    {
        using var server = new PackageServer();
        OpenLink(server);
        var popup = Editor.popups.Get<LinkPopup>();
        // The popup closes when the level has arrived, so its closing ends the wait. A timeout
        // makes Download return false.
        Assert.True(Download(() => !popup.isOpen));
        // The package was to be stored as arrived.zvzip, and its content goes into a folder of the
        // same name beside it.
        Assert.Equal(Path.Combine(FileFolder, "arrived", "main.zvlevel"), Editor.openedFilePath);
        Game.Frames(3);
        Assert.False(File.Exists(Path.Combine(FileFolder, "arrived.zvzip")));

        // An unsaved change makes the same command ask first, so the dialog is active and the
        // popup stays closed.
        Editor.model.document.levelSettings.song = "Mine";
        Editor.commands.Run("openFromLink");
        Game.Frames(3);
        Assert.Equal((true, false), (Editor.dialog.gameObject.activeSelf, popup.isOpen));
    }

    [Fact]
    public void While_the_author_is_asked_about_a_level_none_takes_its_place()
    {
        using var server = new PackageServer();
        var file = OpenLink(server);
        Editor.model.document.levelSettings.song = "Mine";
        Editor.ShowQuitDialog();
        // The condition is never met, so this waits the full ten seconds and gives the download
        // its chance to replace the level while the question is open. The result is of no
        // interest.
        Download(static () => false, seconds: 10);
        Assert.Equal(file, Editor.openedFilePath);
    }

    [Fact]
    public void What_is_being_typed_stays_in_its_level_when_another_one_opens()
    {
        var second = Write("second", "main.zvlevel", LevelTexts.Read(67).Encode());
        Open(Write("first", "main.zvlevel", LevelTexts.Read(67).Encode()));
        Editor.LevelSettingsClick();
        Editor.levelSettingsPanel.ShowExport();
        Game.Frames(3);
        var song = Editor.levelSettingsPanel.GetComponentsInChildren<InputField>().First();
        Click(song);
        // The text is typed but not confirmed, so the field still holds it when the other level
        // opens.
        InputFeed.Text("Mine");
        Game.Frame();
        Assert.EndsWith("Mine", song.text);
        Editor.files.OpenFileWithPath(second);
        Game.Frames(5);
        // If the field handed over its text late, "Mine" would land in the second level and mark
        // it as changed.
        Assert.False(Editor.model.document.hasUnsavedChanges);
    }

    /// <summary>All files of a package lie in one folder.</summary>
    [Fact]
    public void A_package_finds_the_icon_and_the_preview_that_had_a_folder()
    {
        // One path uses a slash and the other a backslash, and both have to lead to the file in
        // art.
        var level = LevelTexts.Read(67);
        (level.settings.syringeIconName, level.settings.previewSongName) = ("art/icon.png", "art\\preview.ogg");
        Open(Write("level", "main.zvlevel", level.Encode()));
        Write("level/art", "icon.png", "icon");
        Write("level/art", "preview.ogg", "preview");
        var publisher = new LevelPublisher(Editor.openedFilePath, level);
        // Gather does its work in steps, and the loop runs them to the end without waiting for
        // frames. Results may be read only after that.
        for (var steps = publisher.Gather(null!, (_, _) => { }); steps.MoveNext(); ) { }
        Assert.Null(publisher.problem);
        var settings = ZVLevelData.Read(File.ReadAllText(Path.Combine(publisher.folder, LevelValidation.MainFilename))).settings;
        // The published settings have to lose the folder, since the files lie directly beside the
        // level.
        Assert.Equal(("icon.png", "preview.ogg"), (settings.syringeIconName, settings.previewSongName));
        Assert.All((string[])["icon.png", "preview.ogg"], name => Assert.True(File.Exists(Path.Combine(publisher.folder, name))));
    }

    [Fact]
    public void A_package_has_the_level_for_two_players_also_if_that_was_the_main_one()
    {
        var level = LevelTexts.Read(67);
        (level.settings.canBePlayedOn, level.settings.song, level.settings.seizureWarning) = (LevelPlayMode.BothModes, "For two", true);
        Write("level", "main.zvlevel", level.Encode());
        // Reuses the level object after its first state was written, so main.zvlevel keeps the
        // warning and "For two" while solo.zvlevel gets neither.
        level.settings.seizureWarning = false;
        (level.settings.separate2PLevelFilename, level.settings.song) = ("main.zvlevel", "For one");
        Open(Write("level", "solo.zvlevel", level.Encode()));
        var publisher = new LevelPublisher(Editor.openedFilePath, level);
        for (var steps = publisher.Gather(null!, (_, _) => { }); steps.MoveNext(); ) { }
        Assert.True(publisher.isComplete);
        // The opened solo level takes the main name in the package, so the one for two players has
        // to move to another, which is read from the publisher's own settings.
        Assert.Contains("For one", ReadPublished(LevelValidation.MainFilename));
        Assert.Contains("For two", ReadPublished(publisher.level.settings.separate2PLevelFilename!));
        // Only the level for two had the warning. The main level of the package must show it if
        // either of them needs it.
        Assert.Contains("\"seizureWarning\": true", ReadPublished(LevelValidation.MainFilename));

        string ReadPublished(string name) => File.ReadAllText(Path.Combine(publisher.folder, name));
    }

    /// <summary>Windows finds a file whatever the case of its name, and can't have two names that differ only in that.</summary>
    [Theory]
    [InlineData(true, "a.png")]
    [InlineData(false, "a.png", "A.PNG")]
    public void No_two_names_in_a_package_differ_only_in_capital_letters(bool isComplete, params string[] files)
    {
        // The two settings name files that differ only in case. With a.png alone both can be
        // served by one file, but with two different pictures one would be lost.
        var level = LevelTexts.Read(67);
        (level.settings.previewImageName, level.settings.artistPermissionFileName) = ("a.png", "A.PNG");
        var path = Write("level", "main.zvlevel", level.Encode());
        foreach (var file in files)
            Write("level", file, "picture " + file);
        Open(path);
        var publisher = new LevelPublisher(path, level);
        for (var steps = publisher.Gather(null!, (_, _) => { }); steps.MoveNext(); ) { }
        Assert.Equal(isComplete, publisher.isComplete);
        // One picture is gathered in both cases. When the package is incomplete, the problem has
        // to name the one left out.
        Assert.Single(publisher.files, static file => file.EndsWith(".png", StringComparison.OrdinalIgnoreCase));
        Assert.True(isComplete || publisher.problem!.Contains("A.PNG"), publisher.problem);
    }

    /// <summary>All files of a package lie in one folder, where only one of them could have the name.</summary>
    [Theory]
    [InlineData("moon", true)]
    [InlineData("sun", false)]
    public void Of_two_different_files_with_one_name_none_gets_lost_in_a_package(string second, bool isComplete)
    {
        var level = LevelTexts.Read(67);
        (level.settings.previewImageName, level.settings.artistPermissionFileName) = ("one/a.png", "two/a.png");
        var path = Write("level", "main.zvlevel", level.Encode());
        Write("level/one", "a.png", "moon");
        // With "moon" both files have equal content, so one can stand for both. With "sun" they
        // differ, and the problem has to name two/a.png.
        Write("level/two", "a.png", second);
        Open(path);
        var publisher = new LevelPublisher(path, level);
        for (var steps = publisher.Gather(null!, (_, _) => { }); steps.MoveNext(); ) { }
        Assert.Equal((isComplete, !isComplete), (publisher.isComplete, publisher.problem?.Contains("two/a.png") == true));
    }

    /// <summary>
    /// CON alone is refused, as Windows keeps that name for a device, while CON.wav passes. A
    /// leading dot, a colon, a line break and a name of only dots and spaces are refused too.
    /// </summary>
    [Theory]
    [InlineData("song.ogg", true)]
    [InlineData("CON.wav", true)]
    [InlineData("CON", false)]
    [InlineData(".hidden.png", false)]
    [InlineData("a:b.png", false)]
    [InlineData(" . ", false)]
    [InlineData("line\nbreak.png", false)]
    public void Some_names_are_not_published(string name, bool isPublishable) =>
        Assert.Equal(isPublishable, LevelPublisher.IsPublishable(name));

    /// <summary>Opens a level, and then a copy of it from behind a link.</summary>
    private string OpenLink(PackageServer server)
    {
        var file = Write("first", "main.zvlevel", LevelTexts.Read(67).Encode());
        Open(file);
        var package = Path.Combine(FileFolder, "sent.zvzip");
        ZipUtils.Zip(package, [file]);
        // Answers the question of where to store the package, so it must be set before the command
        // runs.
        FileDialog.Stand = _ => [Path.Combine(FileFolder, "arrived.zvzip")];
        Editor.commands.Run("openFromLink");
        Editor.links.OpenUrl(server.Add("sent.zvzip", File.ReadAllBytes(package)));
        // This is the level that is open while the download runs, not the one that arrives. The
        // caller has to wait for that with Download.
        return file;
    }

    [Fact]
    public void A_new_level_is_not_offered_the_file_of_the_last_one()
    {
        Open(Write("mine", "level.zvlevel", LevelTexts.Read(67).Encode()));
        var offered = "";
        FileDialog.Stand = dialog =>
        {
            offered = dialog.start!;
            return [];
        };
        Editor.files.NewFile();
        Game.Frames(3);
        // The folder of the last level is kept, but a 0 is added to the name, so that confirming
        // the dialog can't overwrite level.zvlevel.
        Assert.Equal(Path.Combine(FileFolder, "mine", "level0.zvlevel"), offered);
    }

    [Fact]
    public void A_decoration_can_be_a_character_with_a_dot_in_its_name()
    {
        // Path functions would take ". Mop" for an extension and the name for a picture. The list
        // has to add .json all the same.
        var level = LevelTexts.Read(67, decorations: "{ \"rooms\": [0], \"row\": 0, \"id\": \"a\", \"filename\": \"Dr. Mop\" }");
        Assert.Contains("Dr. Mop.json", LevelFileList.GetFilesForLevel(Path.Combine(FileFolder, "main.zvlevel"), [], level));
    }

    /// <summary>The download takes real time, and frames take next to none.</summary>
    private bool Download(Func<bool> isDone, double seconds = 60) =>
        Game.Until(
            () =>
            {
                // The pause gives the server and the download real time between two checks.
                Thread.Sleep(1);
                return isDone();
            },
            seconds
        );

    /// <summary>
    /// Starts the editor scene with a file that must already exist. The check makes a test fail
    /// here, and not later with a misleading result, if the level didn't open.
    /// </summary>
    private void Open(string file)
    {
        Start("scnEditor", file);
        Game.Frames(3);
        Assert.Equal(file, Editor.openedFilePath);
    }

    /// <summary>
    /// Creates missing folders, replaces an existing file and returns the full path. The folder may
    /// be empty, for FileFolder itself, or have several parts.
    /// </summary>
    private string Write(string inside, string name, string text)
    {
        var path = Path.Combine(FileFolder, inside, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return path;
    }
}
