/*
 * Runs the library scene in a headless game, feeds it keys, text, wheel, mouse and pad through
 * InputFeed, and looks at the state of the scene afterwards. Enter starts the game in a temporary
 * data folder and waits for the entrance, called the ward; Open writes levels and then presses
 * Space to go in. Press and Click wait with Settle until the library is ready again, while Tap
 * returns after a given number of frames, for tests in which the next input comes too early on
 * purpose. The frame counts in such tests are therefore part of what is tested.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Uses the library of levels with keys, as a player does.</summary>
public sealed class LibraryTests : IDisposable
{
    private readonly TestFolder folder = new();
    /// <summary>
    /// Not readonly, because one test replaces it with a game that has pictures.
    /// </summary>
    private Headless game;

    public LibraryTests() => game = Enter(pictures: false);

    public void Dispose()
    {
        game.Dispose();
        folder.Dispose();
    }

    /// <summary>
    /// Looked up on each use, since the scene is left and entered again within some tests and then
    /// has another instance. It is null while another scene runs.
    /// </summary>
    private static scnCLS Browser => scnCLS.instance!;
    private static string? Song => Browser.CurrentLevelData?.settings.song;

    private Headless Enter(bool pictures)
    {
        // The other start options stay as they are; levels and saved data go into the temporary
        // folder.
        var options = GameStart.Options with { resourceFolder = BuiltContent.Folder, dataFolder = folder.Path };
        var started = new Headless(options, pictures, arguments: ["--scene", "scnCLS"]);
        started.Until(static () => Browser.CanReceiveInput);
        return started;
    }

    /// <summary>
    /// Ten frames and Settle follow each key, so the next key meets a library that is ready for it.
    /// </summary>
    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Tap(key, 10);
            Settle();
        }
    }

    /// <summary>Presses a key without waiting for what it does.</summary>
    private void Tap(Key key, int frames)
    {
        // The key is down for one frame. With zero further frames, the next input follows at once.
        InputFeed.KeyDown(key);
        game.Frame();
        InputFeed.KeyUp(key);
        game.Frames(frames);
    }

    private void Click(Component at) => Click((RectTransform)at.transform);

    /// <param name="x">So far right of the middle.</param>
    private void Click(RectTransform place, float x = 0) =>
        ClickAt(place.LocalToScreen(place.rect.center + new System.Numerics.Vector2(x, 0)));

    /// <summary>
    /// The pointer rests for two frames before the button goes down, and the button is held for
    /// two, so that the game sees each step in a frame of its own.
    /// </summary>
    private void ClickAt(System.Numerics.Vector2 place)
    {
        InputFeed.MouseMove(place);
        game.Frames(2);
        InputFeed.MouseDown(0);
        game.Frames(2);
        InputFeed.MouseUp(0);
        game.Frames(20);
        Settle();
    }

    /// <summary>Waits until the next key does something: the television has its picture.</summary>
    private void Settle() => Assert.True(game.Until(static () => scnCLS.instance is null || IsReady));

    /// <summary>
    /// Input must be accepted, and one of four states reached: the entrance, a level that can be
    /// selected, typing in the search, or a library without levels. Without the last one, Settle
    /// would fail in an empty library.
    /// </summary>
    private static bool IsReady =>
        Browser.CanReceiveInput
        && (Browser.ShowingWard || Browser.canSelectLevel || Browser.search.Searching || !Browser.feed.hasLoadedAnyLevel);

    [Fact]
    public void Why_a_level_could_not_be_loaded_is_read_to_its_end()
    {
        Open("A");
        Narration.ForceNarrationOn(feedback: false);
        // The state is saved and the error flag set by hand, so the library opens as after a
        // failed start without a level that really fails.
        scnCLS.CachedData.SaveData();
        scnBase.errorLoadingLevel = true;
        scnBase.GoToCustomLevelSelect();
        game.Frames(5);
        Assert.True(game.Until(static () => scnCLS.instance is { ShowingWard: false, CanReceiveInput: true }));
        // The last text spoken is still the message, so nothing was read over it. The library
        // introduces itself only after Return.
        Assert.StartsWith(ZVString.Get("customLevelSelect.errorLoadingLevel"), Speech.Spoken[^1], StringComparison.Ordinal);
        game.Frames(60);
        Press(Key.Return);
        game.Frames(40);
        Assert.StartsWith("Library", Speech.Spoken[^1], StringComparison.Ordinal);
    }

    /// <summary>
    /// Each song is also the name of its folder. The levels must be on disk before Space is
    /// pressed, as the library reads them when it opens. Without songs, the check demands that no
    /// loaded list is showing.
    /// </summary>
    private void Open(params string[] songs)
    {
        foreach (var song in songs)
            LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, song), LevelFolders.Text(song));
        Press(Key.Space);
        Assert.Equal(songs.Length > 0, !Browser.ShowingWard && Browser.feed.hasLoadedAnyLevel);
    }

    /// <summary>
    /// Two digits keep the order of names equal to the order of numbers: "Song 02" comes before
    /// "Song 10".
    /// </summary>
    private static string[] Songs(int count) => [.. Enumerable.Range(0, count).Select(static i => $"Song {i:00}")];

    /// <summary>The beds that can be seen stand in the order of the list, with the current level in the middle.</summary>
    private static void WheelIsRight(int count)
    {
        var carousel = Browser.carousel;
        Assert.Equal(CustomLevelSyringe.Middle, carousel.CurrentLevel!.currentPositionIndex);
        foreach (var bed in carousel.visibleLevels)
        {
            Assert.Same(Browser.levelsData[bed.currentDataIndex], bed.level);
            // Negative places lie before the current level. Only beds up to three places away are
            // compared. With 23 levels and level 0 in the middle, the bed at -2 must show (0 - 2 +
            // 23) % 23 = 21.
            var places = bed.currentPositionIndex - CustomLevelSyringe.Middle;
            if (Math.Abs(places) > 3)
                continue;
            Assert.Equal((carousel.CurrentLevelIndex + places + count) % count, bed.currentDataIndex);
        }
    }

    [Theory]
    [InlineData("", false, "beta", "gamma")]
    [InlineData("gam", false, "gamma")]
    [InlineData("g\n", false, "gamma")]
    [InlineData("g\u001b", true, "beta", "gamma")]
    public void A_search_that_was_asked_for_while_the_library_opens_gets_what_was_typed(string typed, bool isClosed, params string[] found)
    {
        foreach (var song in (string[])["beta", "gamma"])
            LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, song), LevelFolders.Text(song));
        // Five frames are too few for the library to open, so all that follows is typed ahead.
        Tap(Key.Space, 5);
        // The letter is also a text, which the search must not get.
        InputFeed.Text("s");
        Tap(Key.S, 2);
        foreach (var letter in typed)
            if (letter == '\n')
                Tap(Key.Return, 2);
            else if (letter == '\u001b')
                Tap(Key.Escape, 2);
            else
            {
                InputFeed.Text($"{letter}");
                // The key is G for every letter, because the text event alone says what is typed.
                Tap(Key.G, 12);
            }
        // Proves that the typing was over before the library took any input. Otherwise the test
        // would show nothing about keys that have to wait.
        Assert.False(Browser.CanReceiveInput);
        Settle();
        game.Frames(60);
        Assert.Equal(found, Browser.CurrentLevelsData.Select(static level => level.settings.song));
        Assert.Equal((false, false, !isClosed), (Browser.ShowingWard, Browser.SelectedLevel, Browser.search.showingSearchContent));
        // The field has the focus only if neither Escape nor Return came last.
        Assert.Equal(!isClosed && !typed.EndsWith('\n'), Browser.search.Searching && Browser.search.searchBarInputField.isFocused);
    }

    [Fact]
    public void A_search_that_was_asked_for_at_the_entrance_opens_no_level()
    {
        foreach (var song in (string[])["beta", "gamma"])
            LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, song), LevelFolders.Text(song));
        // S at the entrance opens the library and the search in one go. Its own letter must be
        // dropped, so "gam" remains and not "sgam", and none of the keys may act on a level.
        foreach (var (key, letter) in ((Key, string)[])[(Key.S, "s"), (Key.G, "g"), (Key.A, "a"), (Key.M, "m")])
        {
            InputFeed.Text(letter);
            Tap(key, 6);
        }
        Settle();
        game.Frames(60);
        Assert.Equal(["gamma"], Browser.CurrentLevelsData.Select(static level => level.settings.song));
        Assert.Equal((false, "gam"), (Browser.SelectedLevel, Browser.search.searchBarInputField.text));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(8)]
    [InlineData(9)]
    [InlineData(10)]
    [InlineData(11)]
    [InlineData(23)]
    public void The_wheel_keeps_the_order_of_the_list(int count)
    {
        Open(Songs(count));
        WheelIsRight(count);
        var expected = 0;
        foreach (var step in "uuudddddddddddddduudu")
        {
            Press(step == 'u' ? Key.Up : Key.Down);
            // The list is a ring. With five levels, one step up from 0 gives (0 - 1 + 5) % 5 = 4;
            // with a single level the index stays 0.
            expected = (expected + (step == 'u' ? -1 : 1) + count) % count;
            Assert.Equal(expected, Browser.carousel.CurrentLevelIndex);
            WheelIsRight(count);
        }
    }

    [Theory]
    [InlineData(3)]
    [InlineData(20)]
    [InlineData(30)]
    public void Escape_closes_the_menu_of_a_level_while_it_opens(int frames)
    {
        Open("A", "B");
        // The first press only uncovers the level.
        Press(Key.Space);
        game.Frames(60);
        // Tap instead of Press, so that Escape arrives while the menu is still moving in.
        Tap(Key.Space, frames);
        Assert.True(Browser.SelectedLevel);
        Tap(Key.Escape, 8);
        // The search needn't wait either.
        Tap(Key.S, 2);
        Assert.True(Browser is { SelectedLevel: false, ShowingWard: false, search.Searching: true });
        game.Frames(60);
        // A movement that was broken off must not leave the television halfway: it has to be back
        // at its idle place.
        Assert.Equal(LevelDetail.IdleLevelsPos.X, Browser.detail.rect.anchoredX, 2);
    }

    /// <summary>
    /// A second Escape after five frames counts as a double press and stays in the library. After
    /// 25 frames it is a press of its own and leads to the entrance.
    /// </summary>
    [Theory]
    [InlineData(Key.Down, 5, "B")]
    [InlineData(Key.Space, 5, "A open")]
    [InlineData(Key.Escape, 5, "A")]
    [InlineData(Key.Escape, 25, "entrance")]
    public void While_the_menu_of_a_level_closes_the_next_key_counts(Key next, int frames, string expected)
    {
        Open("A", "B");
        Press(Key.Space);
        game.Frames(60);
        Press(Key.Space);
        Assert.True(Browser.SelectedLevel);
        Tap(Key.Escape, frames);
        Tap(next, 90);
        Settle();
        Assert.Equal(expected, Browser.ShowingWard ? "entrance" : Song + (Browser.SelectedLevel ? " open" : ""));
        // The television has one resting place for the entrance and another for the list, and it
        // must have reached the right one.
        Assert.Equal(Browser.ShowingWard ? LevelDetail.IdleWardPos.X : LevelDetail.IdleLevelsPos.X, Browser.detail.rect.anchoredX, 2);
    }

    /// <summary>The television needs a moment for the picture of the next level.</summary>
    [Theory]
    [InlineData("B open", Key.Space)]
    [InlineData("A", Key.Space, Key.Up)]
    [InlineData("B", Key.Space, Key.Escape, Key.Escape)]
    [InlineData("A found", Key.S)]
    public void A_press_right_after_an_arrow_opens_the_level_that_was_reached(string expected, params Key[] keys)
    {
        Open("A", "B");
        // Both levels are uncovered once in advance, first A and then B. That way the last arrow
        // reaches a level whose menu a single Space can open.
        Press(Key.Space, Key.Down);
        game.Frames(60);
        Press(Key.Space, Key.Up);
        game.Frames(60);
        // Four frames after the arrow the level has changed, but the keys come before the
        // television is ready. They must be kept and applied to B, not to A.
        Tap(Key.Down, 4);
        foreach (var key in keys)
            Tap(key, 2);
        game.Frames(90);
        Assert.False(Browser.ShowingWard);
        // A later key can undo a waiting one: Up after Space leads back to A with no menu open,
        // and Escape after Space leaves B closed without going on to the entrance.
        Assert.Equal(expected, Song + (Browser.SelectedLevel ? " open" : "") + (Browser.search.Searching ? " found" : ""));
    }

    [Theory]
    [InlineData(Key.Right, 7)]
    [InlineData(Key.End, 11)]
    [InlineData(Key.Home, 0)]
    public void Pages_turn_right_after_an_arrow_and_their_level_is_read_aloud(Key key, int expected)
    {
        Open(Songs(12));
        Narration.ForceNarrationOn(feedback: false);
        // Down leads from 0 to 1, and Right then turns a page of six: 1 + 6 = 7. End and Home go
        // to 11 and 0, wherever the arrow has led.
        Tap(Key.Down, 8);
        Tap(key, 30);
        Assert.Equal(expected, Browser.carousel.CurrentLevelIndex);
        Assert.StartsWith(Song!, Speech.Spoken[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void Each_tap_on_an_arrow_leads_one_level_further()
    {
        Open(Songs(12));
        // Four frames lie between two taps, and none may get lost because the wheel is still
        // turning: five taps, index 5.
        for (var i = 0; i < 5; i++)
            Tap(Key.Down, 3);
        game.Frames(40);
        Assert.Equal(5, Browser.carousel.CurrentLevelIndex);
    }

    [Fact]
    public void Escape_is_kept_until_what_opens_can_be_closed()
    {
        Tap(Key.I, 5);
        Tap(Key.Escape, 5);
        // The import panel is still there after the early Escape, and then it closes with no
        // further key. The press was kept, not dropped.
        Assert.True(Browser.importer.Showing);
        Assert.True(game.Until(static () => !Browser.importer.Showing));
        game.Frames(60);
        // It was done once: the sign of the way out isn't chosen.
        Assert.Equal(WardOptionName.ImportLevels, Browser.ward.CurrentWardOption.optionName);
    }

    [Fact]
    public void A_level_is_opened_played_and_found_again()
    {
        Open("A", "B", "C");
        Press(Key.Down, Key.Space);
        // The rank is there as soon as the level has been uncovered, before its menu was ever
        // opened.
        Assert.Equal((Rank)Rank.NotFinished, Persistence.GetCustomLevelRank(Browser.CurrentLevelData!.Hash, 1));
        game.Frames(60);
        Assert.False(Browser.SelectedLevel);
        Press(Key.Space);
        Assert.True(Browser.SelectedLevel);
        // Down goes to the speed, Right raises it to 1.5, and Up returns to the start of the
        // level.
        Press(Key.Down, Key.Right, Key.Up);
        // Taken before the start, since the library and its current level are gone once the game
        // scene runs.
        var hash = Browser.CurrentLevelData.Hash;
        Press(Key.Space);
        Assert.True(game.Until(static () => scnGame.instance is not null));
        Assert.Equal((1.5f, hash), (scnGame.levelSpeed, scnBase.CurrentLevelHash));
        Assert.EndsWith(Path.Combine("B", "main.zvlevel"), scnGame.currentLevelPath);

        scnBase.GoToLevelSelect();
        Assert.True(game.Until(static () => scnCLS.instance is { ShowingWard: false, CanReceiveInput: true }));
        // Coming back, the library skips the entrance and restores both the level and the chosen
        // speed.
        Assert.Equal(("B", LevelSpeed.Chili), (Song, Browser.detail.speed.CurrentLevelSpeedName));
    }

    [Fact]
    public void A_long_description_keeps_its_colour_on_all_pages_and_runs_on_after_it_was_read()
    {
        // Thirty repeats of 14 letters make 420 within the colour, enough for several pages.
        var description = $"<color=red>{string.Concat(Enumerable.Repeat("More to read. ", 30))}</color> End";
        var text = LevelFolders.Text("A", more: $"\"previewImage\": \"cover.png\", \"description\": \"{description}\",");
        LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, "A"), text);
        Press(Key.Space, Key.Space);
        game.Frames(60);
        Press(Key.Space);
        Assert.True(Browser.SelectedLevel);
        Assert.True(Runs());
        Press(Key.Up, Key.Space);
        // A page shown by itself would lose the colour if the tag stood only on the first one, so
        // the tag is repeated.
        Assert.All(Browser.detail.description.descriptionPagesForNarration, static page => Assert.StartsWith("<color=red>", page));
        Assert.False(Runs());
        Press(Key.Escape);
        Assert.True(Runs());

        bool Runs()
        {
            // A text may rest before it moves, so three times sixty frames pass first. Then a
            // higher place after ten more frames means that it runs.
            game.Frames(180);
            var place = Browser.detail.description.descriptionText.rectTransform;
            var y = place.anchoredY;
            game.Frames(10);
            return place.anchoredY > y;
        }
    }

    /// <summary>Under its new name, the search doesn't find the level any more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_edited_level_comes_back_with_its_new_name_and_ranks_are_stored_under_it(bool isSearched)
    {
        Open("A", "B", "C");
        if (isSearched)
        {
            // Here B is reached as a result of the search. Once it is called "New" it no longer
            // matches, and the library must show all three levels instead of an empty result.
            Press(Key.S);
            InputFeed.Text("B");
            Press(Key.B, Key.Return, Key.Space);
        }
        else
            Press(Key.Down, Key.Space);
        game.Frames(60);
        // Called directly, so the test doesn't depend on the place of this row in the menu.
        Browser.detail.SelectSetting(LevelDetail.DetailOptionName.EditLevel);
        // The scene exists before its level is open, so the path is waited for as well.
        Assert.True(game.Until(static () => scnEditor.instance is { openedFilePath.Length: > 0 }));
        game.Frames(60);
        Rename("New", hours: 1);
        scnEditor.instance!.Quit(quittingFromWantsToQuit: false);
        Assert.True(game.Until(static () => scnCLS.instance is { ShowingWard: false, CanReceiveInput: true }));
        Assert.Equal(("New", 3), (Song, Browser.CurrentLevelsData.Count));

        // In another window the author changes it once more.
        Rename("Newest", hours: 2);
        // The library still lists "New" at this moment. The hash at the end is made from "Newest",
        // so the file must have been read again before the level started.
        Press(Key.Space);
        game.Frames(60);
        Press(Key.Space, Key.Space);
        Assert.True(game.Until(static () => scnGame.instance is not null));
        Assert.Equal(ZVUtils.GetHash("Hen", "Pip", "Newest"), scnBase.CurrentLevelHash);

        static void Rename(string song, int hours)
        {
            // The folder stays B; only the text changes. Times one and two hours ahead differ from
            // each other and from the first one, so the cache can't take the file for unchanged.
            var folder = LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, "B"), LevelFolders.Text(song));
            File.SetLastWriteTimeUtc(Path.Combine(folder, "main.zvlevel"), DateTime.UtcNow.AddHours(hours));
        }
    }

    [Fact]
    public void Whoever_has_changed_a_copy_of_a_level_comes_back_to_the_copy()
    {
        Open("A", "B", "C");
        Press(Key.Down, Key.Space);
        game.Frames(60);
        Browser.detail.SelectSetting(LevelDetail.DetailOptionName.EditLevel);
        Assert.True(game.Until(static () => scnEditor.instance is { openedFilePath.Length: > 0 }));
        game.Frames(60);
        // No dialog opens: the path that it would start with is taken as the answer.
        FileDialog.Stand = static dialog => [dialog.start!];
        scnEditor.instance!.files.SaveFileAs(cloning: true);
        game.Frames(60);
        scnEditor.instance.Quit(quittingFromWantsToQuit: false);
        Assert.True(game.Until(static () => scnCLS.instance is { ShowingWard: false, CanReceiveInput: true }));
        // Copy and level have the same song, so the folder tells them apart. The copy of B lies in
        // B0 and makes four levels of three.
        Assert.Equal(("B0", 4), (Path.GetFileName(Browser.CurrentLevelData!.path), Browser.levelsData.Count));
    }

    /// <summary>
    /// Side 0 writes a text in place of a picture. Side 4000 gives a valid PNG from 4000 * 4000 * 4
    /// = 64,000,000 bytes.
    /// </summary>
    [Theory]
    [InlineData(4000, true)]
    [InlineData(0, false)]
    public void A_picture_that_is_too_large_keeps_no_level_from_being_played_and_a_damaged_one_is_named(int side, bool isPlayable)
    {
        var folder = LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, "A"), LevelFolders.Text("A"));
        var picture = side == 0 ? "damaged"u8.ToArray() : PictureFile.EncodePng(new byte[side * side * 4], side, side);
        File.WriteAllBytes(Path.Combine(folder, "cover.png"), picture);
        // The first press only uncovers the level.
        Press(Key.Space, Key.Space);
        game.Frames(60);
        Press(Key.Space);
        var expected = isPlayable ? LevelDetail.ScreenName.PlayableLevel : LevelDetail.ScreenName.NonPlayableLevel;
        Assert.Equal(expected, Browser.detail.currentOptionScreenName);
        if (isPlayable)
            return;
        // On the screen of a level that can't be played, Space opens the list of errors, which has
        // to name the picture.
        Press(Key.Space);
        Assert.Contains("Preview picture", Browser.detail.errors.levelErrorPresentation.errorsText.text);
    }

    [Fact]
    public void The_cat_stays_awake_while_the_player_browses_with_a_pad()
    {
        Open(Songs(5));
        var pad = InputFeed.ConnectPad("One");
        var mascot = Browser.detail.mascot;
        // The sleep time is set high so that the cat would soon doze off. Twelve pushes of 120
        // frames follow; unless the stick resets the time, it ends far above 3.
        mascot.currentChickenSleepTime = 119;
        for (var i = 0; i < 12; i++)
        {
            InputFeed.MoveAxis(pad, PadAxis.LeftY, -1);
            game.Frames(4);
            // The stick returns to the middle, so each round is a new push and not one long one.
            InputFeed.MoveAxis(pad, PadAxis.LeftY, 0);
            game.Frames(116);
        }
        Assert.InRange(mascot.currentChickenSleepTime, 0, 3);
        Assert.True(Browser.CanReceiveInput);
    }

    /// <summary>The sheet is off a moment before the television has the level's picture, and a press may come between the two.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Who_hammers_Space_opens_a_new_level_and_gets_out_again(int framesBefore)
    {
        // Both games use the same data folder, so the first one ends before the second starts.
        game.Dispose();
        game = Enter(pictures: true);
        Open("A");
        game.Frames(framesBefore);
        for (var i = 0; i < 120; i++)
        {
            // One frame down and one frame up is the quickest hammering possible. It stops as soon
            // as the menu is open, or after 120 presses.
            InputFeed.KeyDown(Key.Space);
            game.Frame();
            InputFeed.KeyUp(Key.Space);
            game.Frame();
            if (Browser.SelectedLevel)
                break;
        }
        Assert.True(game.Until(static () => Browser is { SelectedLevel: true, CanReceiveInput: true }));
        // None of the presses may have started the level or moved on in the menu. Two Escapes must
        // then still lead out.
        Assert.Equal(LevelDetail.DetailOptionName.StartLevel, Browser.detail.CurrentOption.optionName);
        Press(Key.Escape);
        game.Frames(20);
        Press(Key.Escape);
        Assert.True(Browser.ShowingWard);
    }

    [Fact]
    public void The_mouse_alone_opens_plays_and_deletes_levels_and_leaves()
    {
        Open("A", "B", "C");
        var detail = Browser.detail;
        // One notch down on the wheel leads to the next level.
        InputFeed.Wheel(new(0, -1));
        game.Frames(30);
        Settle();
        Assert.Equal("B", Song);
        Click(Browser.carousel.visibleLevels.Find(static bed => bed.level.settings.song == "C")!.songText);
        Assert.Equal("C", Song);
        // The sheet flies off, and then the television opens the menu.
        Click(Browser.carousel.CurrentLevel!.songText);
        game.Frames(60);
        Settle();
        Click(detail.previewImage);
        game.Frames(60);
        Assert.True(Browser.SelectedLevel);
        // Right of the middle lies the side that raises the speed.
        Click(Find(LevelDetail.DetailOptionName.LevelSpeed).mainLabel.rectTransform, 45);
        Assert.Equal(LevelSpeed.Chili, detail.speed.CurrentLevelSpeedName);
        for (var i = 0; i < 3; i++)
        {
            // With the menu open, the wheel moves its rows and not the levels, which brings the
            // row for deleting into reach.
            InputFeed.Wheel(new(0, -1));
            game.Frames(2);
        }
        game.Frames(60);
        var delete = Find(LevelDetail.DetailOptionName.DeleteLevel);
        Click(delete.rect);
        // Somebody clicks twice.
        Click(delete.confirmOption!.rect);
        game.Frames(40);
        Assert.Equal(3, Browser.levelsData.Count);
        Click(delete.confirmOption!.rect);
        game.Frames(90);
        Settle();
        Assert.Equal(["A", "B"], LevelsOnDisk());

        var bed = Browser.carousel.CurrentLevel!;
        Click(bed.songText);
        game.Frames(60);
        Settle();
        Click(bed.songText);
        game.Frames(60);
        Assert.True(Browser.SelectedLevel);
        // A click on nothing goes back one step at a time, like Escape: first out of the menu,
        // then out of the library.
        ClickBeside();
        Assert.False(Browser.SelectedLevel);
        ClickBeside();
        Assert.True(Browser.ShowingWard);

        LevelDetailOption Find(LevelDetail.DetailOptionName name) => detail.CurrentOptions.First(option => option.optionName == name);

        void ClickBeside()
        {
            ClickAt(new(Screen.width * 0.5f, Screen.height * 0.97f));
            game.Frames(60);
            Settle();
        }
    }

    [Fact]
    public void An_author_sees_what_lies_in_the_folder_before_it_is_deleted()
    {
        Open("A", "B");
        var own = Browser.CurrentLevelData!.path;
        // A file that doesn't belong to the written level, which the question has to mention by
        // name.
        File.WriteAllText(Path.Combine(own, "My song.zvzip"), "");
        Press(Key.Space);
        game.Frames(60);
        Press(Key.Space);
        while (Browser.detail.CurrentOption.optionName != LevelDetail.DetailOptionName.DeleteLevel)
            Press(Key.Down);
        ChooseDelete();
        Assert.Contains("My song.zvzip", Browser.dialog.message.text);
        // Somebody who presses on keeps the level.
        Press(Key.Return);
        game.Frames(60);
        Assert.True(Directory.Exists(own));
        Assert.True(Browser.SelectedLevel);
        ChooseDelete();
        Press(Key.Left, Key.Space);
        game.Frames(90);
        Settle();
        Assert.Equal(["B"], LevelsOnDisk());

        void ChooseDelete()
        {
            Press(Key.Space);
            // The question takes no answer right after it appears, so Left has to wait. Here a yes
            // leads to the dialog about the folder instead of deleting at once.
            game.Frames(40);
            Press(Key.Left, Key.Space);
            game.Frames(60);
            Assert.True(Browser.dialog.gameObject.activeSelf);
        }
    }

    /// <summary>
    /// Frames are counted from one press to the next, and each round spends four of them itself: 18
    /// leaves 14 after the release. The search for "song" matches all twelve levels, so the wheel
    /// must behave alike with results.
    /// </summary>
    [Theory]
    [InlineData(1, 18, "")]
    [InlineData(2, 7, "")]
    [InlineData(2, 7, "song")]
    public void A_double_click_on_another_bed_brings_that_one(int places, int frames, string search)
    {
        Open(Songs(12));
        if (search != "")
        {
            Press(Key.S);
            InputFeed.Text(search);
            Press(Key.F);
        }
        var bed = Browser.carousel.visibleLevels.Find(bed => bed.currentPositionIndex == CustomLevelSyringe.Middle + places)!;
        // Remembered before the clicks, because the first one turns the wheel and another bed then
        // lies under the pointer. The second click must not choose that one.
        var song = bed.level.settings.song;
        InputFeed.MouseMove(bed.rect.LocalToScreen(bed.rect.rect.center));
        for (var click = 0; click < 2; click++)
        {
            game.Frames(2);
            InputFeed.MouseDown(0);
            game.Frames(2);
            InputFeed.MouseUp(0);
            game.Frames(frames - 4);
        }
        game.Frames(30);
        Assert.Equal(song, Song);
    }

    /// <summary>
    /// Taking half a second as 30 frames: at 21 frames apart, only the second click falls into it,
    /// so 9 - 1 = 8 clicks count, or 16 levels at two places each. At 9 frames apart, the clicks at
    /// 9, 18 and 27 fall into it, which leaves 6. With three levels, eight steps around the ring
    /// end at 8 % 3 = 2.
    /// </summary>
    [Theory]
    [InlineData(24, 1, 21, 8)]
    [InlineData(24, 2, 21, 16)]
    [InlineData(24, 1, 9, 6)]
    [InlineData(3, 1, 21, 2)]
    public void Quick_clicks_at_one_place_go_through_the_list_and_not_out_of_it(int levels, int places, int frames, int expected)
    {
        Open(Songs(levels));
        var bed = Browser.carousel.visibleLevels.Find(bed => bed.currentPositionIndex == CustomLevelSyringe.Middle + places)!;
        var first = Browser.carousel.CurrentLevelIndex;
        InputFeed.MouseMove(bed.rect.LocalToScreen(bed.rect.rect.center));
        game.Frame();
        // Those that come within half a second of the first one may belong to a double click.
        for (var click = 0; click < 9; click++)
        {
            InputFeed.MouseDown(0);
            game.Frames(2);
            InputFeed.MouseUp(0);
            game.Frames(frames - 2);
        }
        game.Frames(30);
        // Clicks that keep hitting the same place must neither open a menu nor hide the list.
        Assert.Equal((false, expected), (Browser.SelectedLevel, Browser.carousel.CurrentLevelIndex - first));
        Assert.False(Browser.hidingLevels);
    }

    /// <summary>A deleted level may still lie there for a moment, under a hidden name.</summary>
    private static IEnumerable<string?> LevelsOnDisk() =>
        Directory.GetDirectories(LevelValidation.CustomLevelsPath).Select(Path.GetFileName).Where(static name => name![0] != '.').Order();

    [Theory]
    [InlineData(LevelDetail.DetailOptionName.StartLevel)]
    [InlineData(LevelDetail.DetailOptionName.EditLevel)]
    [InlineData(LevelDetail.DetailOptionName.ShowInFolder)]
    [InlineData(LevelDetail.DetailOptionName.DeleteLevel)]
    public void The_library_forgets_a_level_whose_folder_is_gone(LevelDetail.DetailOptionName option)
    {
        Open("A", "B", "C");
        Press(Key.Space);
        game.Frames(60);
        Press(Key.Space);
        var level = Browser.CurrentLevelData!;
        // The folder vanishes behind the library's back while the menu of its level is open.
        Directory.Delete(level.path, recursive: true);
        while (Browser.detail.CurrentOption.optionName != option)
            Press(Key.Down);
        Press(Key.Space);
        // Starting, editing and showing the folder tell the player in a dialog that has to be
        // closed. Deleting needs none, since the level is already gone.
        if (option != LevelDetail.DetailOptionName.DeleteLevel)
        {
            Assert.True(Browser.dialog.gameObject.activeSelf);
            game.Frames(30);
            Press(Key.Escape);
        }
        game.Frames(90);
        Settle();
        Assert.DoesNotContain(level, Browser.levelsData);
        Assert.False(Browser.dialog.gameObject.activeSelf);
        Assert.False(Browser.SelectedLevel);
        // The two levels left must stand on the wheel in the right order, with no gap where the
        // lost one was.
        WheelIsRight(2);
    }

    [Fact]
    public void A_search_leads_to_a_level_and_back_to_the_library()
    {
        // The slash in the coloured name makes a folder within a folder, and that level must be
        // found as well.
        Open("Elevator", "Fever", "Mop", "<color=#ff0000>Fe</color>ather");
        Narration.ForceNarrationOn(feedback: false);
        Press(Key.S);
        InputFeed.Text("fe");
        Press(Key.F);
        // "fe" matches Fever and the coloured Feather. The tag between "Fe" and "ather" is not
        // part of the name for the search.
        Assert.Equal(2, Browser.CurrentLevelsData.Count);
        Press(Key.Return, Key.Down);
        Assert.False(Browser.search.Searching);
        Assert.Contains(KeyInfoPanel.lastShortcuts!, static hint => hint.localizationKey.EndsWith("select", StringComparison.Ordinal));
        var found = Song;
        Tap(Key.Escape, 2);
        // Whoever presses twice doesn't leave the library.
        Press(Key.Escape);
        // The first Escape ends the search with the whole list and the same level. The second
        // follows two frames later and must do nothing.
        Assert.Equal((4, found, false), (Browser.CurrentLevelsData.Count, Song, Browser.ShowingWard));
        // Whoever changes their mind while typing hears where they are.
        Press(Key.S);
        InputFeed.Text("mo");
        Press(Key.M, Key.Escape);
        // "mo" had led to another level, so Escape goes back to the one before the search and
        // reads its name aloud.
        Assert.Equal(found, Song);
        Assert.StartsWith(found!, Speech.Spoken[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void After_the_only_result_was_deleted_the_search_leads_back_to_the_level_before()
    {
        Open("Elevator", "Fever", "Mop", "Night");
        // Two steps down lead to Mop, the level to return to.
        Press(Key.Down, Key.Down, Key.S);
        InputFeed.Text("fe");
        Press(Key.F, Key.Return);
        // The deletion is started directly, without menu and question. With Fever gone the results
        // are empty, so there is no current result that Escape could keep.
        Browser.StartRoutine(Browser.deletion.RemoveLevel(Browser.CurrentLevelData!));
        game.Frames(90);
        Assert.Empty(Browser.CurrentLevelsData);
        Press(Key.Escape);
        Assert.Equal("Mop", Song);
    }

    [Fact]
    public void A_picture_that_its_author_has_replaced_is_shown_when_the_library_opens_again()
    {
        Open("A");
        Press(Key.Space);
        game.Frames(60);
        Settle();
        // The new picture is two pixels wide, the old one was one. A width of 2 therefore proves
        // that the file was read again and no kept picture was used.
        File.WriteAllBytes(Path.Combine(Browser.CurrentLevelData!.path, "cover.png"), PictureFile.EncodePng(new byte[8], 2, 1));
        Press(Key.Escape, Key.Space);
        Assert.Equal(2, Browser.detail.previewImage.picture!.width);
    }

    [Fact]
    public void Where_left_and_right_change_nothing_the_keys_of_the_row_are_told()
    {
        Open("Elevator");
        Narration.ForceNarrationOn(feedback: false);
        // The first press only uncovers the level, so Space is repeated until the menu is open.
        while (!Browser.SelectedLevel)
            Press(Key.Space);
        // Two rows down is the editor, where Right has nothing to change. The player hears which
        // key works there, not silence.
        Press(Key.Down, Key.Down, Key.Right);
        Assert.Equal(LevelDetail.DetailOptionName.EditLevel, Browser.detail.CurrentOption.optionName);
        Assert.StartsWith("Press Return to select", Speech.Spoken[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void Closing_the_search_closes_the_menu_of_a_level_too()
    {
        Open("Elevator", "Fever");
        Press(Key.S);
        InputFeed.Text("fe");
        Press(Key.F, Key.Return, Key.Space);
        game.Frames(60);
        Press(Key.Space);
        Assert.True(Browser.SelectedLevel);
        Click(Browser.search.closeButton);
        game.Frames(60);
        // One click closes both the search and the menu, and the menu must leave no height behind
        // in the television.
        Assert.Equal((false, false, 0f), (Browser.SelectedLevel, Browser.ShowingWard, Browser.detail.ContentHeight));
    }

    [Fact]
    public void The_button_that_closes_the_search_closes_the_list_of_errors_first()
    {
        // An empty artist makes a level that is listed but can't be played, so it has errors to
        // show.
        LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, "ill"), LevelFolders.Text("Fever", artist: ""));
        Open("Elevator");
        Press(Key.S);
        InputFeed.Text("fe");
        Press(Key.F, Key.Return, Key.Space);
        game.Frames(60);
        Press(Key.Space);
        game.Frames(60);
        Press(Key.Space);
        Assert.True(Browser.detail.errors.showingErrorsContainer);
        Click(Browser.search.closeButton);
        game.Frames(60);
        // The first click takes away only the list of errors; the menu beneath stays. The second
        // closes the menu together with the search.
        Assert.Equal((false, true), (Browser.detail.errors.showingErrorsContainer, Browser.SelectedLevel));
        Click(Browser.search.closeButton);
        Assert.Equal((false, false), (Browser.SelectedLevel, Browser.search.showingSearchContent));
    }

    [Fact]
    public void A_list_of_errors_that_closes_is_not_shown_again_and_leaves_the_keys_to_the_menu()
    {
        LevelFolders.Write(Path.Combine(LevelValidation.CustomLevelsPath, "ill"), LevelFolders.Text("Fever", artist: ""));
        Open("Elevator");
        Press(Key.Down, Key.Space);
        game.Frames(60);
        Press(Key.Space);
        game.Frames(60);
        Press(Key.Space);
        Assert.True(Browser.detail.errors.showingErrorsContainer);
        Tap(Key.Escape, 4);
        // The list is still shrinking when the second Escape comes. Its scale of at most a half
        // shows that it goes on closing and wasn't opened again.
        Tap(Key.Escape, 0);
        Assert.InRange(Browser.detail.errors.errorsContainer.localScale.X, 0, 0.5f);
        Tap(Key.Down, 0);
        // The second Escape hasn't closed the menu, and Down already moves to its second row
        // although the list of errors is not quite gone.
        Assert.Equal((true, 1), (Browser.SelectedLevel, Browser.detail.CurrentOptionIndex));
    }

    [Fact]
    public void After_a_click_that_shows_no_results_the_player_goes_on_typing()
    {
        Open("Elevator", "Fever");
        Press(Key.S);
        // Nothing has been typed yet, so there are no results for the click to show, and the field
        // must keep the focus.
        Click(Browser.carousel.visibleLevels[0]);
        InputFeed.Text("fe");
        Press(Key.F);
        Assert.Equal("fe", Browser.search.searchBarInputField.text);
    }

    [Theory]
    [InlineData(Key.Return)]
    [InlineData(Key.KeypadEnter)]
    public void Enter_shows_what_was_found_unless_it_ends_a_word_of_an_input_method(Key enter)
    {
        Open("桜", "Fever");
        // With an empty field, Enter has nothing to show and the player stays in it.
        Press(Key.S, enter);
        Assert.True(Browser.search.searchBarInputField.isFocused);
        InputFeed.Composition("さ", 1);
        game.Frame();
        // The input method ends its word with Enter: the composition is emptied, the finished text
        // arrives, and the key comes with it. That Enter belongs to the word; only the next one
        // shows the results.
        InputFeed.Composition("", 0);
        InputFeed.Text("桜");
        Tap(enter, 10);
        Assert.Equal((true, 1), (Browser.search.searchBarInputField.isFocused, Browser.CurrentLevelsData.Count));
        Press(enter);
        Assert.Equal((false, true, "桜"), (Browser.search.Searching, Browser.search.showingSearchContent, Song));
    }

    [Fact]
    public void The_wide_blank_of_a_Japanese_keyboard_is_a_blank()
    {
        Open("桜 夜", "Fever");
        Press(Key.S);
        foreach (var typed in (string[])["桜", "\u3000", "夜"])
        {
            InputFeed.Text(typed);
            game.Frames(2);
            Assert.Equal("桜 夜", Assert.Single(Browser.CurrentLevelsData).settings.song);
        }
    }

    [Theory]
    [InlineData(" Fever ", 1)]
    [InlineData(" ", 2)]
    public void Blanks_around_a_pasted_name_change_nothing(string pasted, int found)
    {
        Open("Fever", "Mop");
        Press(Key.S);
        // Neither song has a z, so the list is empty before the name is pasted and the count can't
        // be right by chance.
        InputFeed.Text("z");
        game.Frames(2);
        Browser.search.searchBarInputField.text = pasted;
        // Blanks alone count as nothing typed, so both songs are listed.
        Assert.Equal(found, Browser.CurrentLevelsData.Count);
    }

    /// <summary>
    /// Marks on letters don't count on either side, whether typed or in the name. The cases also
    /// cover é as one sign and as e with a separate accent, wide Latin letters, two blanks for one,
    /// and the Turkish i with and without its dot.
    /// </summary>
    [Theory]
    [InlineData("Żółw", "zolw")]
    [InlineData("Zolw", "Żół")]
    [InlineData("Cafe\u0301 noir", "café n")]
    [InlineData("Radio", "ＲＡ")]
    [InlineData("Winter Bells", "winter  be")]
    [InlineData("İstanbul Kadın", "istanbul kadin")]
    public void Songs_are_found_however_a_keyboard_writes_them(string song, string typed)
    {
        Open(song, "Fever");
        Press(Key.S);
        InputFeed.Text(typed);
        game.Frames(2);
        Assert.Equal(song, Assert.Single(Browser.CurrentLevelsData).settings.song);
    }

    [Fact]
    public void Whoever_types_again_right_after_Return_sees_the_search_in_the_television()
    {
        Open("Elevator", "Fever");
        Press(Key.S);
        InputFeed.Text("fe");
        Press(Key.F);
        // S comes four frames after Return, while the television is still changing to the result.
        // The change that was begun must not cover the search or leave the noise on.
        Tap(Key.Return, 4);
        Tap(Key.S, 60);
        Assert.True(Browser.detail.contents[DetailContent.Search].gameObject.activeSelf);
        Assert.False(Browser.ShowDetailStaticNoise);
    }

    [Fact]
    public void Only_the_confirmed_level_is_deleted()
    {
        Open("A", "B", "C");
        Press(Key.End, Key.Space);
        game.Frames(60);
        // The first Space opens the menu, and four rows down is the one for deleting.
        Press(Key.Space, Key.Down, Key.Down, Key.Down, Key.Down);
        Press(Key.Space);
        game.Frames(20);
        // Space without Left takes the answer that keeps the level.
        Press(Key.Space);
        game.Frames(20);
        // Who is too fast deletes nothing.
        Press(Key.Space, Key.Left);
        game.Frames(20);
        Press(Key.Space);
        Assert.Equal(3, Browser.levelsData.Count);
        game.Frames(20);
        Press(Key.Space);
        game.Frames(20);
        Press(Key.Left, Key.Space);
        game.Frames(60);
        // C was the last one, so the level before it becomes the current one.
        Assert.Equal("B", Song);
        Assert.Equal(["A", "B"], LevelsOnDisk());
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Space)]
    public void A_double_press_closes_the_question_whether_to_delete_and_no_more(Key key)
    {
        Open("A", "B");
        Press(Key.Space);
        game.Frames(60);
        Press(Key.Space, Key.Down, Key.Down, Key.Down, Key.Down, Key.Space);
        game.Frames(30);
        Assert.True(Browser.detail.CurrentOption.ShowingOptions);
        // The first press closes the question. The second, twelve frames later, must neither close
        // the menu, as Escape would, nor open the question again, as Space would.
        Tap(key, 12);
        Tap(key, 60);
        Assert.True(Browser.SelectedLevel);
        Assert.False(Browser.detail.CurrentOption.ShowingOptions);
    }

    [Fact]
    public void An_empty_library_offers_to_import_levels()
    {
        Open();
        Press(Key.Space);
        Assert.True(Browser.importer.Showing);
        Press(Key.Escape);
        // The panel is gone in the middle of the way out of the library.
        game.Frames(10);
        // Escape must count although the panel has only just closed, and it leads to the entrance.
        Press(Key.Escape);
        Assert.True(Browser.ShowingWard);
    }

    /// <summary>At this tempo, the last frame of a loop ends together with the beat.</summary>
    [Fact]
    public void The_cat_falls_asleep_again_after_it_was_woken()
    {
        Open("A");
        BpmAnimationManager.instance!.SetBpm(90, 0);
        var mascot = Browser.detail.mascot;
        // The second round shows that waking has left nothing behind that keeps the cat awake.
        for (var night = 0; night < 2; night++)
        {
            mascot.currentChickenSleepTime = 119;
            Assert.True(game.Until(() => mascot.CurrentChickenAnimName == ChickenAnimName.Sleep, maxSeconds: 15));
            // Any key would do to wake it; Tab is used here, and one frame later the animation
            // must have changed.
            Tap(Key.Tab, 1);
            Assert.Equal(ChickenAnimName.Wakeup, mascot.CurrentChickenAnimName);
            Assert.True(game.Until(() => mascot.CurrentChickenAnimName == ChickenAnimName.Idle, maxSeconds: 10));
        }
    }

    [Fact]
    public void A_click_on_the_cat_wakes_it_and_changes_nothing_else()
    {
        Open("A", "B");
        var mascot = Browser.detail.mascot;
        mascot.currentChickenSleepTime = 119;
        Assert.True(game.Until(() => mascot.CurrentChickenAnimName == ChickenAnimName.Sleep, maxSeconds: 15));
        ClickCat();
        Assert.Equal(ChickenAnimName.Wakeup, mascot.CurrentChickenAnimName);
        // The click lands on the cat and not beside the television, where it would lead out of the
        // library.
        Assert.False(Browser.ShowingWard);

        Press(Key.S);
        // In the search, the click must not take the focus from the field, or the letter would be
        // lost.
        ClickCat();
        InputFeed.Text("b");
        game.Frames(30);
        Assert.Equal("b", Browser.search.searchBarInputField.text);

        // A point 40 to the right of the left edge and 25 below the top, so inside the cat's place
        // near a corner.
        void ClickCat() => ClickAt(mascot.chicken.LocalToScreen(new(mascot.chicken.rect.xMin + 40, mascot.chicken.rect.yMax - 25)));
    }

    [Fact]
    public void A_click_on_a_hint_does_what_it_says()
    {
        Open("A", "B");
        ClickHint("Search");
        InputFeed.Text("B");
        game.Frames(30);
        ClickHint("Show them");
        Assert.False(Browser.search.searchBarInputField.isFocused);
        ClickHint("Search");
        Assert.True(Browser.search.searchBarInputField.isFocused);
        ClickHint("Back");
        // As with the key, the first "Back" leaves the search and the second the library.
        Assert.False(Browser.search.showingSearchContent);
        ClickHint("Back");
        Assert.True(Browser.ShowingWard);

        void ClickHint(string word)
        {
            game.Frames(60);
            // Hints are found by the words shown at the moment. Those that are switched off are
            // passed over, since they may still hold old words.
            var hint = Browser.infoPanel.shortcutKeyHelpers.Find(hint => hint.gameObject.activeSelf && hint.text.text == word)!;
            // The words begin at the left edge of a wide place.
            Click(hint.text.rectTransform, -45);
            game.Frames(10);
        }
    }

    /// <summary>The feet stick out of the bed, and the ticket out of the television.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_click_on_the_feet_or_the_ticket_selects_the_level(bool isOnFeet)
    {
        Open("A");
        Press(Key.Space);
        // The level was never played, so the ticket is brought out by hand.
        Browser.detail.speed.ToggleRankTicket(Rank.A);
        game.Frames(60);
        var feet = Browser
            .carousel.CurrentLevel!.gameObject.GetComponentsInChildren<Image>()
            .Find(static i => i.gameObject.name == "Feet")!
            .rectTransform;
        if (isOnFeet)
            Click(feet, feet.width / 2 - 2);
        else
            Click(Browser.detail.speed.rankTicket);
        Assert.True(Browser.SelectedLevel);
    }

    [Fact]
    public void Escape_pressed_twice_at_the_entrance_only_leads_to_the_way_out()
    {
        Tap(Key.Escape, 7);
        // The second press comes seven frames after the first and must not leave. After 180 more
        // frames the scene is still there, and a press of its own ends it.
        Tap(Key.Escape, 180);
        Assert.True(scnCLS.instance is { ShowingWard: true });
        Tap(Key.Escape, 1);
        Assert.True(game.Until(static () => scnCLS.instance is null));
    }

    [Fact]
    public void Escape_leads_out_while_the_cat_sleeps()
    {
        Open("A");
        Browser.detail.mascot.currentChickenSleepTime = 119;
        Assert.True(game.Until(static () => Browser.detail.mascot.CurrentChickenAnimName == ChickenAnimName.Sleep));
        // A single press must lead out; it may not be used up by waking the cat.
        Press(Key.Escape);
        Assert.True(Browser.ShowingWard);
    }

    [Fact]
    public void With_a_calm_picture_the_noise_in_the_television_is_slow()
    {
        Persistence.SetReducedFlash(true);
        Browser.ShowDetailStaticNoise = true;
        var changes = 0;
        for (var i = 0; i < 60; i++)
        {
            var before = Browser.staticNoise.sprite;
            game.Frame();
            // Counts the frames in which the picture of the noise has changed. Four to six changes
            // in sixty frames mean a new picture every 10 to 15 frames.
            changes += Browser.staticNoise.sprite == before ? 0 : 1;
        }
        Assert.InRange(changes, 4, 6);
    }

    [Fact]
    public void With_a_calm_picture_no_beds_run_past()
    {
        Persistence.SetReducedFlash(true);
        Open(Songs(24));
        game.Frames(60);
        InputFeed.KeyDown(Key.Down);
        for (var i = 0; i < 90; i++)
        {
            game.Frame();
            // Checked after every frame: a bed that slid would be seen between two places at some
            // point. They have to jump from one place to the next.
            Assert.All(Browser.carousel.visibleLevels, static bed => Assert.Equal(bed.GetPosition(), bed.rect.anchoredPosition));
        }
        InputFeed.KeyUp(Key.Down);
        // The held key must still move on through the list, by more than ten levels in ninety
        // frames.
        Assert.True(Browser.carousel.CurrentLevelIndex > 10);
    }

    [Theory]
    [InlineData("micasol.bandcamp.com", MediaLinkType.Bandcamp, "https://micasol.bandcamp.com")]
    [InlineData("nodot, www.youtube.com/x", MediaLinkType.YouTube, "www.youtube.com/x")]
    [InlineData("http://example.org/a.b", MediaLinkType.Other, "http://example.org/a.b")]
    [InlineData("https://youtube.evil.example", MediaLinkType.Other, "https://youtube.evil.example")]
    [InlineData("mybandcamp.com", MediaLinkType.Other, "https://mybandcamp.com")]
    [InlineData("https://youtube.com@evil.example", MediaLinkType.Other, "https://youtube.com@evil.example")]
    public void Links_of_artists_are_recognised(string links, MediaLinkType type, string address) =>
        Assert.Equal(new MediaLink(type, address), Assert.Single(MediaLink.ReadAll(links)));

    [Theory]
    [InlineData("https://www.social.example/@a", "social.example")]
    [InlineData("youtube.com.evil.example", "...evil.example")]
    [InlineData("x.com", "Twitter")]
    public void Links_to_other_places_are_named_after_the_server(string link, string name) =>
        Assert.Equal(name, MediaLink.ReadAll(link)[0].name);

    [Theory]
    [InlineData("Of 1000 letters, the last ones are half a wo", "Of 1000 letters, the last ones are half a ...")]
    [InlineData("This one has as many, and is whole.", "This one has as many, and is whole.")]
    public void A_long_description_ends_with_a_whole_word(string end, string shown)
    {
        // Filled up so that the whole is exactly as long as allowed. Such a text may have been
        // cut: if it ends in the middle of a word, that word gives way to three dots, while a full
        // stop shows that it is whole.
        var start = new string('a', LevelValidation.MaxDescriptionLength - end.Length);
        Assert.Equal(start + shown, LevelDescription.EndAtWord(start + end));
        // The same ending in a short text stays as it is, since nothing can have been cut there.
        Assert.Equal(end, LevelDescription.EndAtWord(end));
    }

    /// <summary>A menu with a hundred thousand rows would stop the game as soon as the level is chosen.</summary>
    [Fact]
    public void Only_some_links_of_an_artist_are_shown() =>
        Assert.Equal(20, MediaLink.ReadAll(string.Concat(Enumerable.Repeat("a.example,", 100_000))).Count);

    [Fact]
    public void Escape_in_the_search_while_the_television_is_brought_back_locks_nothing()
    {
        Open("A");
        Press(Key.S);
        // Just before the moment at which the television is brought back and input is locked,
        // which happens here while the search is open.
        Browser.detail.mascot.currentChickenSleepTime = 139.9f;
        Assert.True(game.Until(static () => !Browser.CanReceiveInput, maxSeconds: 5));
        game.Frames(150);
        // The Escape falls into the locked time. Whatever it does, the lock has to be lifted
        // within ten seconds.
        Tap(Key.Escape, 1);
        Assert.True(game.Until(static () => Browser.CanReceiveInput, maxSeconds: 10));
    }
}
