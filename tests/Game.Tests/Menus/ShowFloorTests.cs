/*
 * Runs the builds for shows and the demo, and checks what visitors can reach and what is erased.
 * Most tests go through Start and key presses, while the first one creates its own Headless games,
 * because it has to compare the data folders of two runs. BoothTimer is static state that the
 * tests set directly, with its limit in fractions of a minute to keep the waits short.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The builds for shows: their menu, what it erases, and that none of it reaches a player at home.</summary>
public sealed class ShowFloorTests : MenuPlay
{
    private const string DataHome = "XDG_DATA_HOME";

    [Fact]
    public void A_show_never_touches_the_saves_of_a_player_at_home()
    {
        using var root = new TestFolder();
        var before = Environment.GetEnvironmentVariable(DataHome);
        // This has to happen before UsualDataFolder is called, so that the home folder lies inside
        // the temporary one. The variable belongs to the whole process, which is why the finally
        // block puts it back; a null there removes it.
        Environment.SetEnvironmentVariable(DataHome, root.Path);
        try
        {
            var home = GameStart.Options with { dataFolder = App.UsualDataFolder(GameStart.Options.folderName) };
            using (new Headless(home))
            {
                // The current slot itself is the counter, so each SetLevelRank goes to another
                // slot. The loop stops at index SlotCount - 1 without writing there, and slot 0 is
                // made current again afterwards.
                for (
                    Persistence.currentSlotIndex = 0;
                    Persistence.currentSlotIndex < Persistence.SlotCount - 1;
                    Persistence.currentSlotIndex++
                )
                    Persistence.SetLevelRank(Level.Lofi, Rank.S);
                Persistence.currentSlotIndex = 0;
            }
            // The home game has been disposed by now, so its files are complete. Without the check
            // for content, two empty folders would count as equal at the end.
            var saves = Read(home.dataFolder!);
            Assert.NotEmpty(saves);

            string[] arguments = [BuildKind.ShowFloor];
            var show = GameStart.OptionsFor(arguments);
            // A game from a store keeps its saves beside the program, and the show must not follow it there either.
            using (var game = new Headless(show, arguments: arguments))
            {
                // The flag is on only while the path is checked, and the rest of the show runs
                // without it.
                ZVBase.appIsInSteamLibrary = true;
                Assert.StartsWith(show.dataFolder!, PlayerPrefsJson.GetFileFolderPath());
                ZVBase.appIsInSteamLibrary = false;
                Persistence.SetLevelRank(Level.Lofi, Rank.B);
                BoothTimer.dontRestart = false;
                BoothTimer.instance.RestartDemo();
                // The rank given before the restart must be gone once these frames have run.
                game.Frames(5);
                Assert.Equal(LevelState.NotAvailable, Persistence.GetStateFromLevel(Level.Lofi));
                Choose(game, "startAfresh", times: 2);
                Choose(game, "mainGame", times: 1);
                Assert.Equal(GC.SceneMainMenu, SceneName);
            }
            // The show must have written files of its own, or the untouched home folder would
            // prove nothing.
            Assert.NotEmpty(Read(show.dataFolder!));
            Assert.Equal(saves, Read(home.dataFolder!));
        }
        finally
        {
            Environment.SetEnvironmentVariable(DataHome, before);
        }

        // Maps each path to its content as Base64 text, which compares by value. A file that was
        // added, removed or changed makes two such readings differ.
        static Dictionary<string, string> Read(string folder) =>
            Directory
                .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                // The lock of a run is held until its program ends.
                .Where(static f => Path.GetExtension(f) != ".lock")
                .ToDictionary(static f => f, static f => Convert.ToBase64String(File.ReadAllBytes(f)));

        // Waits a second's worth of frames for the menu, steps right until the wanted option is
        // current, and calls its handler directly instead of pressing a key. The option must be in
        // the list, or the loop doesn't end.
        static void Choose(Headless game, string option, int times)
        {
            game.Frames(60);
            var line = GameObject.FindComponent<TextSwitch>()!;
            while (line.options[line.currentOption] != "expo.options." + option)
                line.RightAction();
            for (var i = 0; i < times; i++)
            {
                line.optionSelected!(line.currentOption);
                game.Frames(5);
            }
        }
    }

    [Fact]
    public void At_home_there_is_no_show_floor_and_no_timer_erases_anything()
    {
        // No build kind is passed here, so the request for the show floor ends at the splash
        // scene.
        Start(GC.SceneExpoLevelSelect);
        Assert.Equal(GC.SceneSplash, SceneName);
        Persistence.SetLevelRank(Level.Lofi, Rank.B);
        BoothTimer.instance.Run();
        // 0.05 minutes are 3 seconds, well within the 10 seconds that follow the key press. A
        // timer that worked at home would have erased the rank by then.
        BoothTimer.minutesForInactivity = 0.05f;
        Press(Key.Space, 10);
        Assert.Equal(LevelState.Passed, Persistence.GetStateFromLevel(Level.Lofi));

        scnBase.GoToExpoLevelSelect();
        Wait(0.1);
        Assert.NotEqual(GC.SceneExpoLevelSelect, SceneName);
        Assert.Contains(Game.Lines, static line => line.StartsWith("Error: There is no scene", StringComparison.Ordinal));
    }

    [Fact]
    public void Visitors_go_from_the_curtain_to_a_level_and_an_idle_stand_begins_anew()
    {
        StartShow();
        Press(Key.Space, 1);
        Press(Key.Space, 1);
        // Two of the eight aren't there, and the ends are joined.
        for (var i = 0; i < 6; i++)
            Press(Key.Right, 0.2);
        Press(Key.Space, 4);
        Assert.Equal((GC.SceneGame, nameof(Level.Intro)), (SceneName, scnGame.internalIdentifier));

        // 0.1 minutes are 6 seconds, so the 10 seconds after this press are enough for the stand
        // to return to its start.
        BoothTimer.minutesForInactivity = 0.1f;
        Press(Key.Space, 10);
        Assert.Equal(GC.SceneExpoLevelSelect, SceneName);
        Assert.DoesNotContain(Game.Lines, static line => line.StartsWith("Exception") || line.Contains("no key"));
    }

    [Fact]
    public void Starting_afresh_has_to_be_chosen_twice_in_a_row()
    {
        StartShow();
        Persistence.SetLevelRank(Level.Lofi, Rank.B);
        // Three steps to the left reach the option that starts afresh, because the line of options
        // goes round.
        for (var i = 0; i < 3; i++)
            Press(Key.Left, 0.1);
        Press(Key.Space, 0.3);
        // Stepping away and back cancels the first choice. The next Space counts as a first one
        // again and leaves the rank alone, and only the one after it erases.
        Press(Key.Left, 0.1);
        Press(Key.Right, 0.1);
        Press(Key.Space, 0.3);
        Assert.Equal(LevelState.Passed, Persistence.GetStateFromLevel(Level.Lofi));
        Press(Key.Space, 0.3);
        Assert.Equal(LevelState.NotAvailable, Persistence.GetStateFromLevel(Level.Lofi));
    }

    [Fact]
    public void Whoever_comes_back_to_the_stand_still_hears_its_music()
    {
        StartShow();
        Wait(10);
        scnBase.GoToSleevePaint();
        Wait(1);
        // The stand's scene is left and entered again. Three seconds later the volume must be back
        // at 1, whatever leaving did to it.
        scnBase.GoToLevelSelect();
        Wait(3);
        Assert.Equal((GC.SceneExpoLevelSelect, 1), (SceneName, Audio.Volume));
    }

    /// <summary>
    /// With nothing passed five levels are shown. Four passed levels make it six, two perfect ranks
    /// among them seven, and five perfect ones all eight.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 5)]
    [InlineData(4, 0, 6)]
    [InlineData(4, 2, 7)]
    [InlineData(5, 5, 8)]
    public void The_demo_opens_further_levels_for_good_players(int passed, int perfected, int shown)
    {
        Start(GC.SceneMainMenu);
        // Entries without a level are left out before counting, so that "passed" is the number of
        // levels that really get a rank. The first "perfected" of them get S and the others B.
        var levels = scnDemoLevels.levels1p.Where(static e => e.Level != Level.None).Take(passed).ToArray();
        for (var i = 0; i < levels.Length; i++)
            Persistence.SetLevelRank(levels[i].Level, i < perfected ? Rank.S : Rank.B);
        scnBase.GoToScene(GC.SceneDemoLevels);
        Wait(0.2);
        Assert.Equal(shown, Enumerable.Range(0, 8).Count(static i => GameObject.Find("Level1P_" + i) is not null));
    }

    [Fact]
    public void The_demo_shows_a_chart_before_the_level_and_knows_it_by_another_name()
    {
        Start(GC.SceneMainMenu);
        // The ranks have to be set before the scene is loaded, since the two S ranks decide what
        // it offers.
        foreach (var entry in scnDemoLevels.levels1p.Take(2))
            Persistence.SetLevelRank(entry.Level, Rank.S);
        scnBase.GoToScene(GC.SceneDemoLevels);
        Wait(1);
        for (var i = 0; i < 4; i++)
            Press(Key.Right, 0.2);
        // The first Space opens the chart and the second starts the level from it.
        Press(Key.Space, 1);
        Press(Key.Space, 5);
        Assert.Equal((GC.SceneGame, nameof(Level.DistantDuet)), (SceneName, scnGame.internalIdentifier));
        Assert.True(GC.twoPlayerMode);
    }

    [Fact]
    public void Escape_twice_closes_only_the_chart_of_the_demo()
    {
        Start(GC.SceneDemoLevels);
        Wait(1);
        Press(Key.Space, 1);
        // The second Escape comes 0.1 seconds after the first. It must not count as a further step
        // back, which would leave the scene.
        Press(Key.Escape, 0.1);
        Press(Key.Escape, 3);
        Assert.Equal((GC.SceneDemoLevels, false), (SceneName, ((scnDemoLevels)scnBase.instance!).heartMonitor.visible));
    }

    private void StartShow()
    {
        Start(GC.SceneExpoLevelSelect, BuildKind.ShowFloor);
        Wait(1);
    }
}
