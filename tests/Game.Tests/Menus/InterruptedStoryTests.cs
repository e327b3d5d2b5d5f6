/*
 * Breaks off scenes of the story and checks that they return until they have ended, and only until
 * then. Cure writes the saves of a player who has just passed a level, GoToLevelSelect lets the
 * game choose what follows, and ReadUntil skips ahead to the expected scene. Kill and Start from
 * the base class then end and restart the game on the same save folder. What counts as playing is
 * read from Shown, which covers both cutscenes and talks in the ward.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Whoever closes the game in the middle of a scene of the story sees it again, and then the story goes on.</summary>
public sealed class InterruptedStoryTests : MenuPlay
{
    /// <summary>
    /// Limits the rounds of the loops that press through a talk, so a scene that doesn't end leads
    /// to a failed assertion and not to an endless test.
    /// </summary>
    private const int LongestTalk = 120;

    private static scnLevelSelect Ward => scnLevelSelect.instance!;

    /// <summary>The cutscene that plays, or the talk in the ward.</summary>
    private static string? Shown =>
        scnBase.instance switch
        {
            scnGame { currentLevel: not null } => scnGame.internalIdentifier,
            scnLevelSelect { dialogueIsPlaying: true } => ZVBase.ink.currentKnot,
            _ => null,
        };

    /// <summary>
    /// The values are the expected scene, the level just cured, the id of the door that leads to
    /// the scene, and the answer to Vuzuz. Without a level, Cure is skipped and the saves stay
    /// those of a new player.
    /// </summary>
    [Theory]
    // The ward opens with it.
    [InlineData("OpeningCredsIntro", null)]
    [InlineData("Act5_Start", Level.InsomniacHard)]
    [InlineData("Act6_Start", Level.AthleteFinale)]
    [InlineData("cutscene_airport", Level.PaigesReckoning)]
    // It follows on a cure.
    [InlineData("Level_Lofi_Passed", Level.Lofi)]
    [InlineData("Level_SVT_New", Level.Lofi)]
    [InlineData("Level_IntimateH_Passed", Level.IntimateH)]
    [InlineData("Intimate_passed", Level.Intimate)]
    [InlineData("Level_OrientalInsomniac_New", Level.Intimate)]
    [InlineData("PaigesReckoning_passed", Level.PaigesReckoning, null, true)]
    [InlineData("Level_Blurred_New", Level.PaigesReckoning)]
    [InlineData("Level_Blurred_New", Level.PaigesReckoning, null, true)]
    [InlineData("Level_Montage_New", Level.Bitterness)]
    [InlineData("cutscene_rivar", Level.Montage2)]
    // It waits behind a door.
    [InlineData("act3_cutsceneA", Level.Boss2, "ExitSVTWard")]
    [InlineData("act4_cutsceneA", Level.Diduza, "VendingMachineVuzuz")]
    [InlineData("Level_InsomniacHard_New", Level.KnowYou, "ExitTrain")]
    [InlineData("RivarPerformance/RivarPerformance", Level.AthleteFinale, "ExitAthleteWard")]
    [InlineData("Level_Bitterness_New", Level.Blurred, "ExitRecordsRoom")]
    [InlineData("cutscene_rooftop", Level.Bitterness, "ExitSVTWard")]
    [InlineData("cutscene_rooftop_vuzuz", Level.Bitterness, "ExitSVTWard", true)]
    public void It_comes_back_until_it_has_ended(string scene, Level? cured, string? door = null, bool vuzuzStays = false)
    {
        Start(GC.SceneMainMenu);
        // A scene behind a door needs a ward that is already open, so the presence of a door is
        // passed on as isKnown.
        if (cured is { } level)
            Cure(level, scene, door is not null, vuzuzStays);
        scnBase.GoToLevelSelect();
        if (door is not null)
        {
            // The ward needs a moment before the camera can be put on the door. Space then opens
            // whatever is selected there.
            Wait(1);
            Ward.MoveCamera(Ward.selectableEntities.FindIndex(e => e.id == door), animateCamera: false);
            Ward.UpdateUI();
            Press(Key.Space);
        }
        ReadUntil(scene);

        // Kill puts the save files back as they were before the shutdown, so the scene returns
        // only if its beginning was already written.
        Kill();
        Start(GC.SceneLevelSelect);
        ReadUntil(scene);

        // Closed by a key, the game saves everything once more.
        Persistence.SaveAll();
        Start(GC.SceneLevelSelect);
        ReadUntil(scene);
        // Reads on to the end of this scene. The loop stops as soon as Shown is something else, be
        // it null or the next scene.
        for (var presses = 0; presses < LongestTalk && Shown == scene; presses++)
            Press(Key.Space, 0.5);
        Assert.NotEqual(scene, Shown);
        Wait(3);
        // Whoever hasn't been on the top floor is sent there at each start.
        if (scene == "Level_Montage_New")
            WardUnlocks.Open(Level.Montage);
        Persistence.SaveAll();

        Start(GC.SceneLevelSelect);
        // Gives a scene that wrongly returns five seconds to begin before its absence is checked.
        Wait(5);
        Assert.NotEqual(scene, Shown);
        Assert.DoesNotContain(Game.Lines, static line => line.StartsWith("Exception") || line.StartsWith("Error"));
    }

    [Fact]
    public void The_titles_come_back_until_the_player_has_left_them()
    {
        const string titles = nameof(Level.OpeningCreds);
        Start(GC.SceneMainMenu);
        Cure(Level.OrientalTechno, titles, isKnown: false, vuzuzStays: false);
        scnBase.GoToLevelSelect();
        ReadUntil(titles);

        Kill();
        Start(GC.SceneLevelSelect);
        ReadUntil(titles);
        // Going to the ward is what counts as leaving the titles. After it, even a forced end must
        // lead to the next scene and not to the titles.
        scnBase.GoToLevelSelect();
        Wait(1);

        Kill();
        Start(GC.SceneLevelSelect);
        ReadUntil("Level_Intimate_New");
    }

    [Theory]
    [InlineData("cutscene_from_an_older_release")]
    [InlineData("../../Levels/Garden")]
    [InlineData("Classy")]
    public void A_scene_that_cannot_be_played_holds_nobody_up(string scene)
    {
        Start(GC.SceneMainMenu);
        Persistence.SetFirstTimePlaying(false);
        // Notes the scene as begun without playing it, which is what an interrupted game leaves
        // behind.
        Persistence.BeginScene(scene);
        scnBase.GoToLevelSelect();
        // Either the ward is free with something selected, or a talk has begun. The loop below
        // presses through such a talk until the controls are free.
        Assert.True(Game.Until(static () => Ward is { controlsAreLocked: false, selectedEntityIndex: >= 0 } || IsAsked(), 30));
        for (var presses = 0; presses < LongestTalk && Ward.controlsAreLocked; presses++)
            Press(Key.Space, 0.5);
        Assert.False(Ward.controlsAreLocked);
        Assert.Null(Persistence.ReturnToScene());

        static bool IsAsked() => Ward is { dialogueIsPlaying: true };
    }

    [Fact]
    public void A_scene_in_which_the_game_always_crashes_is_left_out_in_the_end()
    {
        Start(GC.SceneMainMenu);
        Persistence.SetFirstTimePlaying(false);
        Persistence.BeginScene("cutscene_airport");
        Persistence.SaveAll();
        var starts = 0;
        // Each round is a start that dies half a second into the scene. Rounds 0 to 4 still get
        // the scene and are killed; the sixth start lands in the ward, so starts is 5. If the
        // scene were never dropped, the count would end at 20.
        for (; starts < 20; starts++)
        {
            Start(GC.SceneLevelSelect);
            Wait(0.5);
            if (SceneName == GC.SceneLevelSelect)
                break;
            Kill();
        }
        Assert.Equal(5, starts);
    }

    [Theory]
    [InlineData(true, "PaigesReckoning_passed")]
    [InlineData(false, "cutscene_airport")]
    public void Another_answer_to_Vuzuz_has_its_scene_once(bool vuzuzStays, string scene)
    {
        Start(GC.SceneMainMenu);
        // The story begins with the opposite answer and nothing left to play. Only the change of
        // the answer in the loop may bring a scene.
        Cure(Level.Bitterness, "", isKnown: true, !vuzuzStays);
        Persistence.SetPlayedRooftopCutscene(true);
        Persistence.SetLastPlayedLevel(Level.PaigesReckoning);
        scnBase.GoToLevelSelect();
        Wait(1);
        Assert.Null(Shown);
        // In the first round the new answer plays its scene, in the second it plays nothing. Going
        // back to the old answer in between brings no scene in either round.
        for (var time = 0; time < 2; time++)
        {
            Persistence.SetVuzuzEnding(vuzuzStays);
            scnBase.GoToLevelSelect();
            Wait(1);
            Assert.Equal(time == 0 ? scene : null, Shown);
            scnBase.GoToLevelSelect();
            Wait(1);
            Assert.Null(Shown);
            Persistence.SetVuzuzEnding(!vuzuzStays);
            scnBase.GoToLevelSelect();
            Wait(1);
            Assert.Null(Shown);
        }
    }

    /// <summary>Sets the story to the moment after a cure.</summary>
    private static void Cure(Level level, string scene, bool isKnown, bool vuzuzStays)
    {
        Persistence.SetFirstTimePlaying(false);
        // IntimateH and Montage2 are looked up under Intimate and Montage. Take(last + 1) includes
        // the level itself: with index 4, five levels get a rank.
        var last = Array.IndexOf(
            WardStory.road,
            level == Level.IntimateH ? Level.Intimate
                : level == Level.Montage2 ? Level.Montage
                : level
        );
        foreach (var passed in WardStory.road.Take(last + 1))
            Persistence.SetLevelRank(passed, Rank.B, force: true);
        // Needed for IntimateH and Montage2, which the loop has only covered through the level
        // they are looked up under.
        Persistence.SetLevelRank(level, Rank.B, force: true);
        Persistence.SetLastPlayedLevel(level);
        Persistence.SetVuzuzEnding(vuzuzStays);
        // The flags below mark a scene as played unless this case waits for it. After Boss2, for
        // example, only the scene after act 2 is still open among the first three.
        Persistence.SetPlayedPostAct2Cutscene(level != Level.Boss2);
        Persistence.SetPlayedPostAct3Cutscene(level != Level.Diduza);
        Persistence.SetPlayedPostAct4Cutscene(level != Level.KnowYou);
        Persistence.SetPlayedPreAct5Cutscene(scene != "Act5_Start");
        // AthleteFinale leads to two of the scenes. Act6_Start needs this flag set, and the
        // performance behind the door needs it unset.
        Persistence.SetPlayedPreAct6Cutscene(level != Level.AthleteFinale || scene == "Act6_Start");
        Persistence.SetPlayedAct6Intro(level != Level.AthleteFinale);
        Persistence.SetPlayedVododiDuetIntroduction(true);
        Persistence.SetPlayedPreBitternessCutscene(level != Level.Blurred);
        Persistence.SetPlayedRooftopCutscene(level == Level.Montage2 || scene == "Level_Montage_New");
        if (isKnown)
            Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        if (isKnown || level == Level.IntimateH)
        {
            WardUnlocks.Open(Level.BeansHopper);
            // Opens the level that follows on the road, so the given level must not be the last
            // one there.
            WardUnlocks.Open(WardStory.road[last + 1]);
        }
        Persistence.SaveAll();
    }

    /// <summary>
    /// Presses Space only while another scene shows, so that nothing in the ward is chosen by
    /// accident. With nothing shown, it just waits another half second.
    /// </summary>
    private void ReadUntil(string scene)
    {
        for (var presses = 0; presses < LongestTalk && Shown != scene; presses++)
        {
            Wait(0.5);
            if (Shown is not null && Shown != scene)
                Press(Key.Space, 0.1);
        }
        Assert.Equal(scene, Shown);
        Wait(0.5);
    }
}
