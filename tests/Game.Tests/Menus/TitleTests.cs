/*
 * Plays the menu scenes without a window: keys, clicks and pad buttons go in as a player would
 * give them, and the scene, the section and the chosen option are read back. A test begins with
 * Start, or with a Headless game of its own, then lets game time pass with Wait or with the number
 * that follows a key in Press. These pauses are part of what is tested: a second press after 0.1
 * to 0.4 seconds stands for a double press, a longer pause for a decision. Presses act on whatever
 * the menu shows at that moment, so the steps of a test can't change places.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The way from the splash through title, options and save slots into a level.</summary>
public sealed class TitleTests : MenuPlay
{
    [Fact]
    public void One_key_leads_from_the_first_start_into_a_level()
    {
        // No key is pressed here: the splash has to lead to the logo by itself within ten seconds.
        Start(GC.SceneSplash);
        Assert.True(Game.Until(() => SceneName == GC.SceneLogo, 10));
        Wait(0.5);
        Assert.True(scnLogo.instance!.showingFirstTimeSetup);
        // Whoever only presses goes from the language to the row that ends the first set-up. A double press goes no further.
        Press(Key.Space, 0.1);
        Press(Key.Space, 0.6);
        Assert.True(scnLogo.instance!.showingFirstTimeSetup);
        // The double press that closes it doesn't leave the scene too: nobody would have seen the warning.
        Press(Key.Space, 0.3);
        Press(Key.Space, 1.5);
        Assert.Equal(GC.SceneLogo, SceneName);
        // More than a second has passed since the double press, so this one counts as a press of
        // its own and leaves the scene.
        Press(Key.Space);
        Assert.True(Game.Until(() => SceneName == GC.SceneMainMenu, 5));
        Wait(1);
        // The four presses go through the title, the options, the slot and its start.
        // WardTests.OpenWard sends the same four, but notes a finished calibration first and
        // therefore doesn't stop at that scene.
        Press(Key.Space, Key.Space, Key.Space, Key.Space);
        // Who never measured their timing does so before the first level, or skips it.
        Assert.True(Game.Until(() => SceneName == GC.SceneCalibration, 5));
        Wait(1);
        Press(Key.Escape);
        Assert.True(Game.Until(() => SceneName == GC.SceneGame, 5));
    }

    [Fact]
    public void The_number_of_an_option_opens_it()
    {
        Start(GC.SceneMainMenu);
        Wait(0.5);
        Press(Key.Space, 0.6);
        // The number is read from the label before its key is pressed, so that what the player
        // sees and what the key does can't drift apart. An option added before the credits changes
        // both.
        Assert.Equal("6", Menu.options.transform.Find("credits/Number")!.GetComponent<Text>()!.text);
        Press(Key.Digit6, 0.6);
        Assert.Equal((MenuSection.Credits, "credits"), (Menu.section, Menu.options.currentName));
    }

    [Theory]
    [InlineData("storyMode")]
    [InlineData("settings")]
    [InlineData("credits")]
    public void Escape_closes_what_still_opens(string option)
    {
        Start(GC.SceneMainMenu);
        Wait(0.5);
        Press(Key.Space, 0.6);
        // Moves the highlight by name and not by position, so options may change their order. The
        // names in the InlineData must exist, since nothing else ends this loop.
        while (Menu.options.currentName != option)
            Menu.HighlightOption(Menu.options.currentOption + 1, animated: false, sound: false);
        Press(Key.Space, 0.1);
        // Proves that the press began to open something. Without this check, the last assertion
        // would also hold for a press that did nothing.
        Assert.True(Menu.changingSection || Menu.showingSettings);
        Press(Key.Escape, 2);
        Assert.Equal((MenuSection.MainMenu, false, option), (Menu.section, Menu.showingPauseMenu, Menu.options.currentName));
    }

    [Fact]
    public void Nobody_passes_behind_the_title_who_also_looks_over_it()
    {
        Start(GC.SceneMainMenu);
        Wait(0.5);
        // An empty list would pass the next check without testing anything.
        Assert.NotEmpty(Menu.mainWard.possibleWalkingChars);
        Assert.DoesNotContain(
            Menu.mainWard.possibleWalkingChars,
            static w => Logo.crowdMembers.Contains(w.GetComponent<scrChar>()!.character)
        );
    }

    [Fact]
    public void The_menu_and_the_save_slots_show_their_keys()
    {
        Start(GC.SceneMainMenu);
        // The strip and its first label are fetched once and read in every section below, so the
        // menu has to change these objects and not replace them.
        var strip = Menu.keys.shortcutsPanel.rect;
        var whatPressDoes = Menu.keys.shortcutKeyHelpers[0].text;
        Wait(1);
        // At 0 the strip is put away, and a negative value means that it has slid into the
        // picture.
        Assert.Equal(0, strip.anchoredX);
        Press(Key.Space, 1);
        Assert.True(strip.anchoredX < 0);
        // The place on the screen is kept to show that the strip stands still while the menu moves
        // from the options to the slots.
        var place = strip.LocalToScreen(default);
        Press(Key.Space, 1.5);
        Assert.Equal((MenuSection.SlotMenu, place), (Menu.section, strip.LocalToScreen(default)));
        Assert.Equal("Open", whatPressDoes.text);
        // An open story has its buttons above the strip.
        Press(Key.Space, 1);
        Assert.True(strip.anchoredX < 0);
        // Y grows upwards on the screen: the upper edge of the strip may reach the lower edge of
        // the copy button, but not pass it. The 1 demands that the upper edge is still in the
        // picture.
        Assert.InRange(TopOf(strip), 1, BottomOf(Menu.slotSection.copy.rectTransform));
        Assert.Equal("Choose", whatPressDoes.text);
        // The label tells what the next press would do. After Down and Space it is "Copy", and the
        // press that follows brings "Open" back.
        Press(Key.Down, Key.Space);
        Assert.Equal("Copy", whatPressDoes.text);
        Press(Key.Space, 1);
        Assert.Equal("Open", whatPressDoes.text);

        static float TopOf(RectTransform place) => place.LocalToScreen(new(0, place.rect.yMax)).Y;
        static float BottomOf(RectTransform place) => place.LocalToScreen(new(0, place.rect.yMin)).Y;
    }

    [Fact]
    public void Arrows_move_where_the_menu_is_going()
    {
        // Shorter than the movements of the menu, so the next key arrives while the last one is
        // still being carried out.
        const double Quick = 0.05;
        Start(GC.SceneMainMenu);
        Wait(0.5);
        // The highlight starts on the first option and goes round: quit, credits, settings. Only
        // the last step gets time to settle, because only there the name is read.
        Press(Key.Space, Quick);
        Press(Key.Up, Quick); // Quit
        Press(Key.Up, Quick); // Credits
        Press(Key.Up, 0.6);
        Assert.Equal("settings", Menu.options.currentName);
        // Right and Down come while the settings are still opening. They must already count for
        // the page: Right changes the category, Down the entry in it.
        Press(Key.Space, Quick);
        Press(Key.Right, Quick);
        Press(Key.Down, 0.8);
        var page = Menu.settingsMenu.currentMode!;
        Assert.Equal(
            (PauseModeName.AccessibilitySettings, PauseContentName.DefibrillatorP1),
            (page.CurrentCategory.modeName, page.CurrentContentData.name)
        );
        // A quarter of a second after Escape, Down must move the options again, from the settings
        // to the credits, and no longer the page.
        Press(Key.Escape, 0.25);
        Press(Key.Down, Quick);
        Assert.Equal("credits", Menu.options.currentName);
    }

    [Fact]
    public void The_warning_is_left_at_once_if_the_player_switched_it_off()
    {
        // The first Start only provides a game whose settings can be written. SaveAll has to come
        // before the second Start, which stands for opening the game again and knows only what was
        // saved.
        Start(GC.SceneSplash);
        Persistence.SetDidCalibration(true);
        Persistence.SetShowStartupWarnings(false);
        Persistence.SaveAll();
        Start(GC.SceneLogo);
        // The short limit is the test: no key is pressed, so the scene has to leave without
        // waiting for one.
        Assert.True(Game.Until(() => SceneName == GC.SceneMainMenu, 0.2));
    }

    [Fact]
    public void The_game_can_be_played_where_nothing_can_be_saved()
    {
        // The temporary file really exists, and no folder can be created below a file. So the data
        // folder can't come into being, whatever rights the user has.
        var file = Path.GetTempFileName();
        var options = GameStart.Options with { resourceFolder = BuiltContent.Folder, dataFolder = Path.Combine(file, "Zomvara") };
        // The test builds its own game because it needs another data folder. The scene comes from
        // the command line instead of Start.
        using (var game = new Headless(options, arguments: ["--scene", GC.SceneMainMenu]))
        {
            game.Frames(10);
            Assert.Equal(0, Menu.options.currentOption);
        }
        // Deleted only after the game has ended: without the file, the data folder could be
        // created after all.
        File.Delete(file);
    }

    [Fact]
    public void A_link_is_kept_for_the_browser_of_levels()
    {
        // The second argument is the link with which the game was opened. Only its scheme is cut
        // off, and "level/42" is left for the scene that lists the levels.
        Start(GC.SceneLogo, "zomvara://level/42");
        scnLogo.instance!.Exit();
        Assert.Equal("level/42", scnCLS.urlProtocolArg);
    }

    [Fact]
    public void A_link_to_a_package_waits_for_the_player_to_install_it()
    {
        Start(GC.SceneLogo, "zomvara://https://levels.example/a%2Fb.zvzip?key=1");
        scnLogo.instance!.Exit();
        // The next scene needs time to load, since its instance is read below.
        Wait(2);
        // The address must arrive unchanged behind the scheme: "%2F" isn't decoded to a slash, and
        // the query stays. Single also makes sure that the link was entered once.
        Assert.Equal("https://levels.example/a%2Fb.zvzip?key=1", Assert.Single(scnCLS.instance!.importer.toInstallIS.levels).path);
    }

    [Fact]
    public void Options_go_round_in_both_directions()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space);
        Assert.Equal((MenuSection.MainMenu, "storyMode"), (Menu.section, Menu.options.currentName));
        // Up on the first option goes round to the last one, and Down comes back the same way.
        Press(Key.Up);
        Assert.Equal("quit", Menu.options.currentName);
        Press(Key.Down);
        Assert.Equal("storyMode", Menu.options.currentName);
        Press(Key.Escape);
        Assert.Equal(MenuSection.TitleScreen, Menu.section);
    }

    [Fact]
    public void A_double_press_on_the_title_does_not_end_the_game()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        // Prepares the dangerous case: Space opens the options, Up goes round to "quit", and
        // Escape returns to the title, which remembers that option.
        Press(Key.Space, Key.Up, Key.Escape);
        // This press opens the options with "quit" chosen, and the next one follows so soon that
        // it must not confirm it. Only the third press, made after that check, ends the game.
        Press(Key.Space, 0.4);
        Press(Key.Space);
        Assert.Equal(("quit", false), (Menu.options.currentName, App.isQuitting));
        Press(Key.Space);
        Assert.True(App.isQuitting);
    }

    [Fact]
    public void A_hidden_word_chooses_nothing_in_the_menu_and_belongs_to_the_slot_that_is_played()
    {
        Start(GC.SceneMainMenu);
        // Slot 1 is the one played last, and then the index is moved to 2 as if the player had
        // only looked at another slot. The level must start in slot 1.
        Persistence.PlaySlot(1);
        Persistence.currentSlotIndex = 2;
        scnBase.GoToMainMenu();
        Wait(1);
        // All letters but the last go in first, to show that none of them opens an option on the
        // way. The last one then starts the level.
        foreach (var letter in scnBase.SongOfTheSeaCheatCode.SkipLast(1))
            Press(letter, 0.7);
        Assert.Equal(MenuSection.MainMenu, Menu.section);
        Press(scnBase.SongOfTheSeaCheatCode[^1], 1);
        Assert.Equal((nameof(Level.SongOfTheSea), 1), (scnGame.internalIdentifier, Persistence.currentSlotIndex));
    }

    /// <summary>
    /// With false, the level is still locked: playing it changes no story and leads back to the
    /// title. With true, it was opened before, so it counts and leads back to the ward.
    /// </summary>
    [Theory]
    [InlineData(false, GC.SceneMainMenu)]
    [InlineData(true, GC.SceneLevelSelect)]
    public void A_hidden_word_leaves_a_story_alone_that_has_not_come_so_far(bool hasComeSoFar, string wayBack)
    {
        Start(GC.SceneMainMenu);
        if (hasComeSoFar)
            Persistence.SetLevelRank(Level.SongOfTheSea, Rank.NotFinished);
        // The player comes from a level that was faster.
        scnGame.levelSpeed = 1.5f;
        scnBase.GoToMainMenu();
        Wait(1);
        foreach (var letter in scnBase.SongOfTheSeaCheatCode)
            Press(letter, 0.7);
        // The scene exists before its level is ready, so the test waits for the end of loading
        // before it reads the level's values.
        Assert.True(Game.Until(static () => scnGame.instance is { levelFinishedLoading: true }, 20));
        // The speed of 1.5 set above must be gone: a level started by the word runs at normal
        // speed.
        Assert.Equal((hasComeSoFar, GC.NormalLevelSpeed), (scnGame.instance.changesStory, scnGame.levelSpeed));
        scnGame.instance.EndLevel();
        Wait(0.5);
        Assert.Equal(wayBack, SceneName);
        // Without the progress, neither the first-time mark nor the lock of the level may have
        // changed.
        Assert.Equal(!hasComeSoFar, Persistence.GetFirstTimePlaying());
        Assert.Equal(!hasComeSoFar, ZVUtils.Locked(Level.SongOfTheSea));
    }

    [Fact]
    public void The_song_begins_anew_every_17_bars()
    {
        Start(GC.SceneMainMenu);
        // The time must hold two starts of the song but not three. At 100 beats a minute, for
        // example, 17 bars would last 17 * 4 * 60 / 100 = 40.8 seconds. A much faster or slower
        // song needs another wait.
        Wait(52);
        var starts = Audio.Notes.Where(static n => n.Name.Contains(scnMenu.songName)).Select(static n => n.Time).ToArray();
        Assert.Equal(2, starts.Length);
        Assert.Equal(17 * 4 * 60.0 / scnMenu.songBPM, starts[1] - starts[0], 4);
    }

    [Fact]
    public void Credits_end_by_themselves_and_by_a_key()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space);
        Press(Key.Up, Key.Up, Key.Space);
        Assert.Equal(MenuSection.Credits, Menu.section);
        Press(Key.Escape);
        Assert.Equal(MenuSection.MainMenu, Menu.section);
        // The credits are still chosen after Escape, so one press opens them again.
        Press(Key.Space);
        // Up stays down until the credits are over. That Space opens the credits again afterwards
        // shows that the held key didn't move the highlight.
        InputFeed.KeyDown(Key.Up);
        Assert.True(Game.Until(static () => Menu.section == MenuSection.MainMenu, 20));
        InputFeed.KeyUp(Key.Up);
        Wait(1);
        Press(Key.Space);
        Assert.Equal(MenuSection.Credits, Menu.section);
    }

    [Fact]
    public void The_settings_take_the_keys_and_give_them_back()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space);
        while (Menu.options.currentName != "settings")
            Press(Key.Down);
        Press(Key.Space);
        Assert.True(Menu.showingPauseMenu);
        Press(Key.Escape);
        Assert.False(Menu.showingPauseMenu);
        // Down moves the options again, so the closed settings no longer take the keys.
        Press(Key.Down);
        Assert.Equal("credits", Menu.options.currentName);
    }

    [Fact]
    public void Whoever_comes_up_from_the_slots_into_the_settings_sees_the_ward_at_its_usual_height()
    {
        Start(GC.SceneMainMenu);
        var eye = Menu.wrldCamera!.transform;
        // Taken before anything moves, as the measure for both comparisons below.
        var before = eye.localPosition;
        Wait(1);
        Press(Key.Space, Key.Space);
        Wait(1);
        // Escape leaves the slots, and the 5 for the settings comes about half a second later,
        // close to the camera's way back.
        Press(Key.Escape, 0.52);
        Press(Key.Digit5, 2);
        Assert.True(Menu.showingPauseMenu);
        // Only the height has to be right while the settings are open. After they are closed, the
        // whole position is compared.
        Assert.Equal(before.Y, eye.localPosition.Y);
        Press(Key.Escape, 2);
        Assert.Equal(before, eye.localPosition);
    }

    [Fact]
    public void The_mouse_does_what_the_keys_do()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        Press(Key.Space);
        Click(Menu.options.transform.Find("storyMode")!.GetComponent<Image>()!);
        Wait(1.2);
        Assert.Equal(MenuSection.SlotMenu, Menu.section);
        Click(Menu.slotSection.slots[2]);
        Wait(0.6);
        Assert.Equal((true, 2), (Menu.slotSection.slotOpen, Menu.slotSection.currentSlotIndex));
        // The click asks for confirmation first and erases nothing yet.
        Click(Menu.slotSection.erase);
        Assert.True(Menu.slotSection.confirmingSlotToErase);
    }

    [Fact]
    public void A_pad_alone_is_enough()
    {
        Start(GC.SceneLogo);
        Wait(0.5);
        // The pad is connected while the scene is already running, so the game has to notice it
        // then.
        var pad = InputFeed.ConnectPad("Pad", family: PadFamily.Xbox);
        Wait(0.5);
        // Up goes to the row that ends the set-up, and South confirms it. The next South leaves
        // the logo.
        Use(PadButton.Up, 0.6);
        Use(PadButton.South, 1.5);
        Assert.False(scnLogo.instance!.showingFirstTimeSetup);
        Use(PadButton.South, 2.5);
        Assert.Equal(GC.SceneMainMenu, SceneName);
        Use(PadButton.South, 0.6);
        Use(PadButton.Down, 0.3);
        Assert.Equal((MenuSection.MainMenu, 1), (Menu.section, Menu.options.currentOption));
        Use(PadButton.Up, 0.3);
        Use(PadButton.South, 1.2);
        Use(PadButton.Right, 0.3);
        Use(PadButton.South, 0.6);
        Assert.Equal((true, 1), (Menu.slotSection.slotOpen, Menu.slotSection.currentSlotIndex));
        // East goes back one level at a time: first the open slot closes, then the slots give way
        // to the options.
        Use(PadButton.East, 0.6);
        Use(PadButton.East, 1.2);
        Assert.Equal(MenuSection.MainMenu, Menu.section);

        // Does for the pad what Press does for keys. The frame between down and up is needed so
        // that the game sees the button held at all.
        void Use(PadButton button, double waitSeconds)
        {
            InputFeed.PadDown(pad, button);
            Game.Frame();
            InputFeed.PadUp(pad, button);
            Wait(waitSeconds);
        }
    }
}
