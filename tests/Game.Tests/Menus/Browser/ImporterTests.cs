/*
 * Drives the import panel of the level browser in a headless game, from adding packages to the
 * page of results. The constructor opens the scene and shows the panel. Drop, TypeLinks and Press
 * feed input and run the frames in which the panel reacts, and Install waits until the page of
 * results is there. Tests then look at the panel's three lists, toInstallIS, installedIS and
 * errorsIS, and at the folder of installed levels. Many pauses are counted in frames, since the
 * panel treats a quick second press differently from a later one.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Installs packages with the import panel, as a player does.</summary>
public sealed class ImporterTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly PackageServer server = new();
    private readonly Headless game;

    public ImporterTests()
    {
        // The data folder lies in the test's own folder, so levels installed by one test are not
        // seen by the next.
        game = new Headless(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
                dataFolder = folder.Path,
            },
            arguments: ["--scene", "scnCLS"]
        );
        // The scene has to be up before the next line, because Importer is reached through
        // scnCLS.instance. The 60 frames after it let the panel come to rest before a test sends
        // input.
        game.Frames(2);
        Importer.Showing = true;
        game.Frames(60);
    }

    public void Dispose()
    {
        // The game ends before the server it may be loading from and the folder it works in.
        game.Dispose();
        server.Dispose();
        folder.Dispose();
    }

    private static LevelImporter Importer => scnCLS.instance!.importer;

    private static string Installed => LevelValidation.CustomLevelsPath;

    private string Package(string name, params (string Name, string Text)[] files) =>
        LevelFolders.Pack(Path.Combine(folder.Path, "packages", name), files);

    private string Package(string name, string song) => LevelFolders.Pack(Path.Combine(folder.Path, "packages", name), song);

    private void Drop(params string[] files)
    {
        InputFeed.DropFiles(files);
        game.Frames(3);
    }

    private void TypeLinks(params string[] links)
    {
        Importer.ToggleInsertUrlContainer_Public(show: true);
        Importer.urlInput.text = string.Join('\n', links);
        // The text is set directly, so the panel has to be told to look at it. Each line is one
        // link.
        Importer.ValidateUrl();
        game.Frames(3);
    }

    private void Press(Key key)
    {
        // One frame with the key down and three after its release make four frames for a press.
        // One_press_takes_out_one_package counts on this number.
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        game.Frames(3);
    }

    private void Install()
    {
        // Calls the panel directly, so it doesn't matter which button is selected. The 30 frames
        // at the end let the page of results accept keys again.
        Importer.Install_Public();
        Until(static () => Importer.CurrentContentName == LevelImporter.ContentName.LevelsInstalled);
        game.Frames(30);
    }

    private void Until(Func<bool> condition) =>
        Assert.True(
            game.Until(() =>
            {
                // Frames can pass faster than packages are loaded and unpacked, so each check
                // gives that work a millisecond of real time.
                Thread.Sleep(1);
                return condition();
            })
        );

    /// <summary>The only refused package says this, and nothing is left of it.</summary>
    private void IsRefused(string reason, int installed = 0)
    {
        // Looks at the list of errors, the text on screen and the disk. The number of installed
        // levels is the whole content of the folder, so a half-installed one would be counted too.
        var refused = Assert.Single(Importer.errorsIS.levels);
        Assert.StartsWith(reason, refused.errorToken);
        Assert.Contains(refused.errorToken, refused.infoText.text);
        Assert.Equal(installed, Directory.GetFileSystemEntries(Installed).Length);
        Assert.False(Directory.Exists(LevelValidation.TempLevelsFolder));
    }

    [Fact]
    public void Dropped_packages_are_installed_one_after_the_other()
    {
        // "%25" could be read as an escaped "%".
        Drop(Package("50%25 off.zvzip", "One"), Package("Two.zvzip", "Two"), Package("Three.zvzip", ("readme.txt", "")));
        // This path is already waiting, so it isn't added again and the list stays at three.
        Drop(Path.Combine(folder.Path, "packages", "Two.zvzip"));
        Assert.Equal(3, Importer.toInstallIS.levels.Count);
        Install();

        // Each folder is named after its package, not after its song, and "%25" is kept as
        // written. The third package holds only a text file and is refused.
        Assert.Equal(["50%25 off", "Two"], Directory.GetDirectories(Installed).Select(Path.GetFileName).Order());
        IsRefused(ZVString.Get("zvPackageInstaller.zvLevelNotFound"), installed: 2);
        Assert.Equal(["One", "Two"], scnCLS.instance!.levelsData.Select(static level => level.name).Order());
        // A new cache object reads the file again, which proves that the installation wrote the
        // entry to disk. The key is "Local/" and the name of the folder.
        var cache = new LevelCache(DesktopLevelLoader.CacheLevelsFilePath);
        cache.Read();
        Assert.True(cache.TryGet("Local/50%25 off", out var known));
        Assert.Equal((12f, 123f), (known.firstSongoffset, known.bpm));

        // The same song by the same people is there already, whatever its package is called.
        Press(Key.Return);
        // Nothing is waiting any more, so Return leads back to the empty page with its browse
        // button.
        Assert.Equal(LevelImporter.ContentName.InstallLevelsDraggable, Importer.CurrentContentName);
        Assert.True(Importer.draggableBrowseButton.isSelected);
        Drop(Package("Again.zvzip", "Two"));
        Install();
        IsRefused(ZVString.Get("customLevelSelect.import.sameHashError"), installed: 2);

        // An author tries his own package.
        OwnLevels.Add(Path.Combine(Installed, "Two"));
        Press(Key.Return);
        Drop(Path.Combine(folder.Path, "packages", "Again.zvzip"));
        Install();
        // The level is refused as before, but an author gets a message of its own.
        IsRefused(ZVString.Get("customLevelSelect.import.ownLevelError"), installed: 2);

        // The player deletes it by hand.
        Directory.Delete(Path.Combine(Installed, "Two"), recursive: true);
        Press(Key.Return);
        Drop(Path.Combine(folder.Path, "packages", "Again.zvzip"));
        Install();
        // The same package goes in now, so a level counts as present only while its folder is
        // there.
        Assert.Empty(Importer.errorsIS.levels);
        Assert.True(File.Exists(Path.Combine(Installed, "Again", "main.zvlevel")));
    }

    [Fact]
    public void Of_endless_settings_only_the_beginning_stays_in_memory()
    {
        // Twice the limit, so that a text that was cut can be told from one that wasn't.
        var endless = new string('a', 2 * LevelBudget.MaxText);
        // Adds a second PlaySong event with 90 beats per minute to the end of the event list. It
        // plays the file that is also the preview song, so the tempo expected at the end is 90,
        // not that of the first song.
        var text = LevelFolders
            .Text("One", more: $"\"previewImage\": \"cover.png\", \"previewSong\": \"second.ogg\", \"artistLinks\": \"{endless}\",")
            .Replace("}]", """}, { "bar": 9, "beat": 1, "type": "PlaySong", "filename": "second.ogg", "bpm": 90 }]""");
        // The two packages differ only in name, so the second is refused as the same level. That
        // puts settings into the list of errors as well.
        string[] packages =
        [
            .. new[] { "One.zvzip", "Again.zvzip" }.Select(name =>
                Package(name, ("main.zvlevel", text), ("cover.png", "x"), ("second.ogg", "x"))
            ),
        ];
        Drop(packages);
        Install();
        var installed = Assert.Single(Importer.installedIS.levels).customLevel!;
        IsRefused(ZVString.Get("customLevelSelect.import.sameHashError"), installed: 1);
        // Three places keep settings: the installed level, its line in the list and the line of
        // the refused package. Each of them must hold the cut text.
        Assert.All(
            [installed.settings, Importer.installedIS.levels[0].settings, Importer.errorsIS.levels[0].settings],
            static kept => Assert.Equal(LevelBudget.MaxText, kept.artistLinks!.Length)
        );
        // The cut applies to memory only; the file on disk keeps the full text.
        Assert.Equal(text, File.ReadAllText(installed.mainZVLevelFilePath));
        // The label beats in time with the song that is heard in the list.
        Assert.Equal((12f, 90f), (installed.settings.firstSongoffset, installed.settings.bpm));
    }

    [Fact]
    public void A_double_click_on_Add_links_leaves_the_keys_to_the_field()
    {
        game.Frames(60);
        var button = Importer.addFromUrlButton.rectTransform;
        InputFeed.MouseMove(button.LocalToScreen(button.rect.center));
        game.Frames(2);
        // The second click begins only seven frames after the first. It must neither close the
        // field that the first one opened nor take the selection away from it.
        for (var click = 0; click < 2; click++)
        {
            InputFeed.MouseDown(0);
            game.Frames(2);
            InputFeed.MouseUp(0);
            game.Frames(5);
        }
        Assert.True(Importer.insertURlContainer.activeSelf);
        Assert.Same(Importer.urlInput.gameObject, EventSystem.selected);
    }

    [Fact]
    public void A_double_press_on_Escape_closes_only_the_field_for_links()
    {
        Drop(Package("One.zvzip", "One"));
        Importer.ToggleInsertUrlContainer_Public(show: true);
        // The first press closes the field. The second follows four frames later and must not go
        // on to the list, where the package still waits.
        Press(Key.Escape);
        Press(Key.Escape);
        Assert.False(Importer.insertURlContainer.activeSelf);
        Assert.Single(Importer.toInstallIS.levels);
    }

    [Fact]
    public void A_double_press_on_More_levels_asks_for_no_files()
    {
        Drop(Package("One.zvzip", "One"));
        Install();
        var asksForFiles = false;
        // Stands in for the system's file dialog and only notes that it was asked for. An empty
        // result means that nothing was chosen.
        FileDialog.Stand = _ =>
        {
            asksForFiles = true;
            return [];
        };
        // The first press leads to the page whose browse button is selected. The second comes too
        // soon after it and must not press that button.
        Press(Key.Return);
        Press(Key.Return);
        Assert.Equal(LevelImporter.ContentName.InstallLevelsDraggable, Importer.CurrentContentName);
        Assert.False(asksForFiles);
    }

    [Fact]
    public void Escape_right_after_Install_still_shows_what_became_of_the_package()
    {
        Drop(Package("One.zvzip", "One"));
        game.Frames(40);
        // Install is pressed with the key here, after a pause in which the panel gets ready for
        // it.
        Press(Key.Return);
        Until(static () => Importer.CurrentContentName == LevelImporter.ContentName.LevelsInstalled);
        // This press comes right after the results appear, so the panel stays open and the player
        // can read them. The same key closes it 30 frames later.
        Press(Key.Escape);
        game.Frames(30);
        Assert.True(Importer.Showing);
        Press(Key.Escape);
        Assert.False(Importer.Showing);
    }

    [Fact]
    public void Keys_take_packages_out_of_the_list_and_tell_what_is_wrong_with_them()
    {
        Drop(Package("One.zvzip", "One"), Package("Two.zvzip", ("readme.txt", "")), Package("Three.zvzip", ("readme.txt", "")));
        // From the install button, the way up leads to the last package in the list, so Return
        // further down removes "Three.zvzip".
        Press(Key.Up);
        Assert.True(Importer.removeButton.isSelected);
        // The way back leads out of the list first.
        Press(Key.Escape);
        Assert.True(Importer.installButton.isSelected);
        Press(Key.Up);
        Assert.True(Importer.removeButton.isSelected);
        Press(Key.Return);
        Assert.Equal(["One.zvzip", "Two.zvzip"], Importer.toInstallIS.levels.Select(static level => level.infoText.text));
        // From the last line, the way down leads back to the buttons.
        Press(Key.Down);
        Assert.True(Importer.installButton.isSelected);
        // One package is good and the other holds no level, so the results have a group of errors
        // and a group of installed levels.
        Install();

        // The way up leads to the package that was chosen last.
        Press(Key.Up);
        Assert.True(Importer.checkIssuesButton.isSelected);
        Press(Key.Return);
        Assert.Equal(LevelImporter.ContentName.Issues, Importer.CurrentContentName);
        Assert.Contains(ZVString.Get("zvPackageInstaller.zvLevelNotFound"), Importer.issuesErrorText.text);
        Assert.Contains(ZVString.Get("zvPackageInstaller.zvLevelNotFound"), Speech.Spoken[^1]);
        // The list is hidden, so the way up leads nowhere.
        Press(Key.Up);
        Assert.True(Importer.backToLevelsInstalledButton.isSelected);
        Press(Key.Return);
        Press(Key.Up);
        Assert.True(Importer.checkIssuesButton.isSelected);

        // A heading goes with its lines, and the next one takes its place.
        Press(Key.Up);
        // The key before this one moved from the line to the heading above it. Return there clears
        // the whole group of errors and leaves the one installed level.
        Press(Key.Return);
        Assert.Equal((0, 1), (Importer.errorsIS.levels.Count, Importer.installedIS.levels.Count));
        Assert.True(Importer.clearButton.isSelected);

        // After the last one, the voice tells what is there instead.
        game.Frames(20);
        // The 20 frames before this press make it count as a new one. It clears the last group, so
        // the panel goes back to its first page.
        Press(Key.Return);
        Assert.Equal(LevelImporter.ContentName.InstallLevelsDraggable, Importer.CurrentContentName);
        Assert.Contains(Importer.draggableBrowseButton.GetComponentInChildren<Text>()!.text, Speech.Spoken[^1]);
    }

    /// <summary>
    /// The frames are counted from one press to the next. Seven are too few for the second press to
    /// count, so one package goes; 17 are enough, so two go.
    /// </summary>
    [Theory]
    [InlineData(7, 1)]
    [InlineData(17, 2)]
    public void One_press_takes_out_one_package(int frames, int removed)
    {
        Drop(Package("One.zvzip", "One"), Package("Two.zvzip", "Two"), Package("Three.zvzip", "Three"));
        Press(Key.Up);
        for (var i = 0; i < 2; i++)
        {
            Press(Key.Return);
            // Press has already run four frames, so only the rest is waited for: 3 of 7 or 13 of
            // 17.
            game.Frames(frames - 4);
        }
        Assert.Equal(3 - removed, Importer.toInstallIS.levels.Count);
        // The second of two fast presses doesn't open the dialog for files either, which takes the place of the last package.
        while (Importer.toInstallIS.levels.Count > 0)
        {
            // More than the 17 frames that are known to be enough, so each press removes one
            // package and the loop comes to an end.
            game.Frames(20);
            Press(Key.Return);
        }
        // Follows four frames after the last package was removed, when the browse button has taken
        // its place. If the dialog had opened, the scene would not take input.
        Press(Key.Return);
        Assert.True(scnCLS.instance!.CanReceiveInput);
    }

    [Fact]
    public void What_is_dropped_during_an_installation_waits_for_the_next()
    {
        Drop(Package("One.zvzip", "One"));
        Importer.Install_Public();
        // The installation has begun but isn't finished, so this package must neither join it nor
        // be lost.
        Drop(Package("Two.zvzip", "Two"));
        Until(static () => Importer.CurrentContentName == LevelImporter.ContentName.LevelsInstalled);
        Assert.Equal("Two.zvzip", Assert.Single(Importer.toInstallIS.levels).infoText.text);
        Drop(Package("Three.zvzip", "Three"));
        // A drop on the page of results leads back to the waiting list, which now holds two
        // packages.
        Assert.Equal(LevelImporter.ContentName.InstallLevelsList, Importer.CurrentContentName);
        Install();
        // The list of installed levels grows from one installation to the next: one from the first
        // and two from the second.
        Assert.Equal(3, Importer.installedIS.levels.Count);
    }

    [Fact]
    public void A_title_cannot_hide_where_its_package_came_from()
    {
        // In this verbatim string, "\n" is a backslash and a letter, which a text field might
        // still turn into a line break. The last two digits of the colour make what follows
        // transparent, which would hide the package's name.
        Drop(Package("One.zvzip", @"Title\n\n<color=#FFFFFF00>"));
        Install();
        Assert.Equal("Pip - Title\n(One.zvzip)", Importer.installedIS.levels[0].infoText.text);
    }

    [Theory]
    [InlineData(SystemLanguage.Japanese, "One")]
    [InlineData(SystemLanguage.English, "春")]
    public void Both_lines_of_a_package_fit_in_whatever_letters(SystemLanguage language, string song)
    {
        // Each case mixes two scripts, one in the panel's language and the other in the title, so
        // letters of different heights can meet in one line.
        ZVString.ChangeLanguage(language, setLanguageForVoice: false);
        Drop(Package("One.zvzip", song));
        Install();
        // The lower bound makes sure that something is drawn at all.
        Assert.InRange(Importer.installedIS.levels[0].infoText.inkBounds.height, 10, LevelImporter.ContentHeight);
    }

    [Fact]
    public void A_pad_or_the_space_bar_installs_what_was_chosen()
    {
        var pad = InputFeed.ConnectPad("One");
        Drop(Package("One.zvzip", "One"), Package("Two.zvzip", "Two"));
        game.Frames(30);
        InputFeed.PadDown(pad, PadButton.South);
        game.Frames(2);
        // A second press doesn't stop what the first one began.
        Press(Key.Space);
        Until(static () => Importer.CurrentContentName == LevelImporter.ContentName.LevelsInstalled);
        Assert.Equal(2, Importer.installedIS.levels.Count);
        game.Frames(30);
        Press(Key.Space);
        Assert.Equal(LevelImporter.ContentName.InstallLevelsDraggable, Importer.CurrentContentName);
        // While a link is typed, these keys write.
        Press(Key.Down);
        // From the browse button, the key before this one led down to the button for links. This
        // press opens the field, and the next must write a space instead of closing it.
        Press(Key.Space);
        Press(Key.Space);
        Assert.True(Importer.insertURlContainer.activeSelf);
    }

    /// <summary>
    /// In a .zvzip, the main level must lie at the top under its fixed name. In a .zip, another
    /// name in a subfolder is enough, as the last case shows.
    /// </summary>
    [Theory]
    [InlineData("a.zvzip", "sub/main.zvlevel", "level", "customLevelSelect.import.mainFileNotFoundError")]
    [InlineData("a.zvzip", "main.zvlevel", "{}", "customLevelSelect.import.mainFileEmptyError")]
    [InlineData("a.zvzip", "main.zvlevel", "no level", "customLevelSelect.import.mainFileCorruptError")]
    [InlineData("a.zvzip", "main.zvlevel", "level", "customLevelSelect.import.checkErrors")]
    [InlineData("a.zip", "sub/old.zvlevel", "no level", "customLevelSelect.import.mainFileCorruptError")]
    [InlineData("a.zip", "../old.zvlevel", "level", "customLevelSelect.import.unzippingError")]
    [InlineData("a.zip", "sub/old.zvlevel", "level", null)]
    public void A_bad_package_says_what_is_wrong_and_leaves_nothing(string package, string file, string text, string? error)
    {
        // The word "level" is replaced by the text of a whole level; other texts go into the file
        // as they are.
        Drop(Package(package, (file, text == "level" ? LevelFolders.Text("Song") : text)));
        Install();
        if (error is null)
        {
            // This level lay in a folder of the package, and it is that folder's name that is
            // used, not the name of the package.
            Assert.Equal(["sub"], Directory.GetDirectories(Installed).Select(Path.GetFileName));
            return;
        }
        // Message texts can hold a placeholder in square brackets, which the panel fills in. Only
        // the part before it is the same in both.
        IsRefused(ZVString.Get(error).Split('[')[0]);
        // Opens the details of the refused package. For a level whose files are missing, they must
        // name the picture that wasn't packed.
        Importer.CheckLevelsIssues(Importer.errorsIS.levels[0]);
        if (error.EndsWith("checkErrors", StringComparison.Ordinal))
            Assert.Contains("cover.png", Importer.issuesErrorText.text);
    }

    [Fact]
    public void A_file_that_is_gone_or_no_package_is_refused()
    {
        var package = Package("Gone.zvzip", "Gone");
        Drop(package);
        // The package was there when it was dropped, so the loss is noticed only during the
        // installation.
        File.Delete(package);
        Install();
        IsRefused(ZVString.Get("customLevelSelect.import.levelPackageNotFound"));
        Assert.Equal("There were problems", Importer.titleText.text);
    }

    [Fact]
    public void Links_are_followed_as_they_are_written()
    {
        var body = File.ReadAllBytes(Package("x.zvzip", "Linked"));
        // The address must be sent just as it is written. Decoded, "%2F" would become a slash and
        // so another path, and "%252" would lose its escaped percent sign.
        server.Add("files/a%2Fb.zvzip?key=1%252", body, "Content-Disposition: attachment; filename*=UTF-8''Lied%20\u00fc.zvzip\r\n");
        server.Add("short", [], "Location: /files/a%2Fb.zvzip?key=1%252\r\n", "302 Found");
        // The same link twice with an empty line between them gives one package. It is a redirect
        // to the address above.
        TypeLinks(server.Address("short"), "", server.Address("short"));
        Assert.Single(Importer.toInstallIS.levels);
        Install();

        Assert.Empty(Importer.errorsIS.levels);
        // The folder is named after the file name in the server's header, not after the link.
        Assert.Equal(["Lied \u00fc"], Directory.GetDirectories(Installed).Select(Path.GetFileName));
    }

    /// <summary>
    /// A missing page fails while loading, and a web page loads well but is no zip. With half the
    /// length the download ends in order but the package is cut short; with double the length the
    /// missing bytes already fail the download.
    /// </summary>
    [Theory]
    [InlineData("missing", "zvPackageInstaller.downloadError")]
    [InlineData("page", "zvPackageInstaller.fakeZipError")]
    [InlineData("short", "customLevelSelect.import.unzippingError")]
    [InlineData("cut", "zvPackageInstaller.downloadError")]
    public void A_bad_download_is_refused_and_the_next_one_installed(string kind, string error)
    {
        var body = File.ReadAllBytes(Package("x.zvzip", "Good"));
        server.Add("page.zvzip", "<html>"u8.ToArray());
        server.Add("short.zvzip", body, length: body.Length / 2);
        server.Add("cut.zvzip", body, length: body.Length * 2);
        // The good package comes second, so this also shows that a failure doesn't end the
        // installation.
        TypeLinks(server.Address(kind + ".zvzip"), server.Add("good.zvzip", body));
        Install();

        IsRefused(ZVString.Get(error).Split('[')[0], installed: 1);
    }

    [Fact]
    public void The_panel_is_played_with_keys_alone()
    {
        Press(Key.Down);
        Press(Key.Return);
        Assert.True(Importer.insertURlContainer.activeSelf);
        // The whole link arrives as one piece of input, and the frames of the next key press bring
        // it into the field.
        InputFeed.Text("https://x.example/f.zvzip");
        Press(Key.F);
        Assert.StartsWith("https://x.example/f.zvzip", Importer.urlInput.text);
        // So many letters at once were pasted, so Return confirms them.
        Assert.True(Importer.addButton.isSelected);
        Press(Key.Return);
        Assert.Equal("https://x.example/f.zvzip", Assert.Single(Importer.toInstallIS.levels).path);
        Assert.Equal("f.zvzip\nx.example", Importer.toInstallIS.levels[0].infoText.text);

        Press(Key.Right);
        Press(Key.Right);
        Press(Key.Right);
        Assert.Equal(Importer.installButton, Importer.CurrentTopButton);
        Press(Key.Escape);
        Assert.False(Importer.Showing);
    }

    [Fact]
    public void Only_packages_can_be_chosen_in_the_dialog()
    {
        var package = Package("A.ZVZIP", "A");
        // The dialog returns a song as well, which the panel must leave out. The package counts
        // although its extension is in capitals.
        FileDialog.Stand = _ => [package, Path.Combine(folder.Path, "song.ogg")];
        Press(Key.Return);
        Assert.Equal(package, Assert.Single(Importer.toInstallIS.levels).path);
        Assert.Equal(Path.GetDirectoryName(package), scnEditor.GetLastUsedFolder());
        // The editor doesn't offer a package as the author's last level.
        Assert.Equal("", scnEditor.GetLastUsedFilePath());
    }

    [Theory]
    [InlineData("dialog")]
    [InlineData("drop")]
    [InlineData("link")]
    public void Whoever_listens_hears_how_many_wait_and_where_Install_is(string way)
    {
        var package = Package("A.zvzip", "A");
        // Remembers how much was spoken before, so that only what this way of adding a package
        // brings is looked at.
        var said = Speech.Spoken.Count;
        if (way == "dialog")
        {
            FileDialog.Stand = _ => [package];
            Press(Key.Return);
        }
        else if (way == "drop")
            Drop(package);
        else
            TypeLinks("https://x.example/f.zvzip");
        game.Frames(10);
        var heard = string.Concat(Speech.Spoken.Skip(said));
        Assert.Contains("Install, button", heard);
        // The number of waiting packages has to come last, after the button that is now selected.
        Assert.EndsWith("Waiting (1). ", heard);
    }

    /// <summary>The file name comes from a stranger's link: it could bring lines of its own, or make the line below it invisible.</summary>
    [Theory]
    [InlineData("https://x.example/f.zvzip", "f.zvzip\nx.example")]
    [InlineData("https://x.example/a%0Agood.example%0A%0A.zvzip", "agood.example.zvzip\nx.example")]
    [InlineData("https://x.example/%3Ccolor=%2300000000%3Ea%E2%80%AE.zvzip", "a.zvzip\nx.example")]
    [InlineData("https://www.good.example-files-and-downloads.bad.example/f.zip", "f.zip\n...es-and-downloads.bad.example")]
    public void A_link_can_t_hide_its_server(string link, string shown)
    {
        // The decoded line breaks of the second link, the colour tag of the third and its mark for
        // reversed writing are taken out, so the server always has the second line to itself. A
        // long server name is cut at its beginning, because the end tells whose it is:
        // "bad.example", not "good.example".
        TypeLinks(link);
        Assert.Equal(shown, Assert.Single(Importer.toInstallIS.levels).infoText.text);
    }

    [Fact]
    public void A_text_that_is_no_link_is_told_and_can_be_corrected()
    {
        // Only the middle line becomes a package. The last is a valid address, but one of a local
        // file.
        TypeLinks("no link", "https://x.example/f.zvzip", "file:///etc/hostname");
        game.Frames(30);
        Assert.Single(Importer.toInstallIS.levels);
        Assert.True(scnCLS.instance!.dialog.gameObject.activeSelf);
        // Closes the message. Afterwards the field must have the focus again, so that the player
        // can correct the text at once.
        Press(Key.Return);
        game.Frames(40);
        Assert.True(scnCLS.instance.CanReceiveInput);
        Assert.True(Importer.urlInput.isFocused);
        // Escape closes the field, and the next look finds the same words.
        Press(Key.Escape);
        Importer.ToggleInsertUrlContainer_Public(show: true);
        // The good link has moved to the list, so just the two refused lines are left in the
        // field.
        Assert.Equal("no link\nfile:///etc/hostname", Importer.urlInput.text);
    }

    [Theory]
    [InlineData("slow.zvzip", "50%")]
    [InlineData("silent.zvzip", "0%")]
    public void Stop_ends_a_download_and_keeps_its_link_for_later(string name, string progress)
    {
        var body = File.ReadAllBytes(Package("x.zvzip", "Slow"));
        // The server holds this answer back, so the download is still going on when Stop is
        // called. The second package shows what happens to those whose turn hasn't come.
        TypeLinks(server.Add(name, body, waits: true));
        Drop(Package("Next.zvzip", "Next"));
        Importer.Install_Public();
        game.Frames(5);
        // Kept in a variable, because this same line in the list gets another address further
        // down.
        var slow = Importer.toInstallIS.levels[0];
        Until(() => slow.progress.text == progress);
        Importer.Stop();
        Until(static () => Importer.CurrentContentName == LevelImporter.ContentName.LevelsInstalled);

        // Both packages still wait: the one that was stopped and the one that was never begun.
        Assert.Equal(2, Importer.toInstallIS.levels.Count);
        Assert.Empty(Directory.GetFileSystemEntries(Installed));
        // The temporary folder may go a little later than the page changes, so this is waited for
        // rather than checked at once.
        Until(static () => !Directory.Exists(LevelValidation.TempLevelsFolder));

        // The wish to stop ends with the installation.
        slow.path = server.Add("good.zvzip", body);
        // The first line now points to an address that answers in full, so nothing holds up either
        // package.
        Install();
        Assert.Equal(2, Importer.installedIS.levels.Count);
    }

    [Fact]
    public void The_level_that_is_shown_gets_its_picture_and_the_latest_song()
    {
        // These packages come with the game's built content, so they have real pictures and songs
        // to load, unlike the small ones that other tests pack.
        Drop([
            .. new[] { "Morning Round", "Two Hearts" }.Select(static name =>
                Path.Combine(BuiltContent.Folder, "Packages", name + ".zvzip")
            ),
        ]);
        Install();
        var browser = scnCLS.instance!;
        // Both levels are asked for without waiting, as when a player moves quickly through the
        // list. Both must get a picture, but only the second, asked for last, is required to have
        // its song.
        foreach (var level in browser.levelsData)
            browser.StartRoutine(DesktopLevelLoader.LoadPendingLevelFiles(level, onlyPreviewSong: false));
        Until(static () => !DesktopLevelLoader.isLoadingSong && scnCLS.instance!.lastLevelsPendingData.Count == 2);

        var (first, second) = (browser.lastLevelsPendingData.GetAt(0).Value, browser.lastLevelsPendingData.GetAt(1).Value);
        Assert.True(first.previewImage!.width > 1 && second.previewImage!.width > 1);
        Assert.True(second.clip!.Length > 10);
        // The second entry must belong to the level asked for last, so the song checked above is
        // not one from the first level.
        Assert.Equal(browser.levelsData[1].Hash, second.hash);
    }
}
