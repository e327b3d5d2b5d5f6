/*
 * Plays story levels without a person and checks how they end: with a rank, with the level that
 * follows, or with a lost fight and its tip. A test makes a Play, prepares saved data or switches,
 * calls Begin, and steps frames with Until or RunTo; with Auto on, the beats are hit for it.
 * PressToGoOn answers whatever waits for a press, and AssertLeads repeats it until the scene
 * changes. The current scene, the main dialogue and the saved progress are reached through static
 * members, so after a restart a test waits for another scnGame.instance before it goes on.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

public class StoryLevelTests
{
    /// <summary>
    /// Limit for waits that span a whole level. Until returns false when it runs out, and the
    /// assertion around it turns an endless level into a failed test.
    /// </summary>
    private const double LongestLevelSeconds = 300;
    private const string OnePlayer = "switcherTwoPlayer=0";
    private const string TwoPlayers = "switcherTwoPlayer=1";

    [Theory]
    [InlineData(Level.OrientalTechno)]
    [InlineData(Level.OrientalDubstep)]
    [InlineData(Level.Intimate)]
    [InlineData(Level.IntimateH)]
    [InlineData(Level.Lofi)]
    [InlineData(Level.Montage2)]
    [InlineData(Level.ArtExercise)]
    [InlineData(Level.SVT)]
    [InlineData(Level.Unreachable)]
    [InlineData(Level.Smokin)]
    [InlineData(Level.SongOfTheSea)]
    [InlineData(Level.Boss2)]
    [InlineData(Level.Boss2Booth)]
    [InlineData(Level.CareLess)]
    [InlineData(Level.Murmurs)]
    [InlineData(Level.BeansHopper)]
    [InlineData(Level.Boss2Hard)]
    [InlineData(Level.Garden)]
    [InlineData(Level.Lounge)]
    [InlineData(Level.GAndTonic)]
    [InlineData(Level.Classy)]
    [InlineData(Level.ClassyH)]
    [InlineData(Level.DistantDuet)]
    [InlineData(Level.DistantDuetH)]
    [InlineData(Level.Heldbeats)]
    [InlineData(Level.Rollerdisco)]
    [InlineData(Level.Invisible)]
    [InlineData(Level.Steinway)]
    [InlineData(Level.SteinwayH)]
    [InlineData(Level.KnowYou)]
    [InlineData(Level.FlyAway)]
    [InlineData(Level.LuckyBreak)]
    [InlineData(Level.Injury)]
    [InlineData(Level.Freezeshot)]
    [InlineData(Level.FreezeshotH)]
    [InlineData(Level.FreezeshotBooth)]
    [InlineData(Level.AthleteTherapy)]
    [InlineData(Level.RizodovozsTango)]
    [InlineData(Level.AthleteFinale)]
    [InlineData(Level.Blurred)]
    [InlineData(Level.VododiDuet)]
    [InlineData(Level.RivarRave)]
    [InlineData(Level.MeetAndTweet)]
    [InlineData(Level.SparkLine)]
    [InlineData(Level.Undaunted)]
    [InlineData(Level.BrightStillness)]
    [InlineData(Level.Pulsebrick)]
    [InlineData(Level.BlackestLuxuryCar)]
    [InlineData(Level.TapeStopNight)]
    [InlineData(Level.The90sDecision)]
    [InlineData(Level.GongXi)]
    [InlineData(Level.Halloween)]
    [InlineData(Level.Bitterness)]
    [InlineData(Level.HelpingHands)]
    public void Whoever_presses_on_every_beat_heals_the_patient(Level level)
    {
        // Both modes get a Play of their own, disposed at the end of each pass, so the second run
        // doesn't go on with the first one's scene.
        foreach (var players in (string[])[OnePlayer, TwoPlayers])
        {
            using var play = Begin(level, players);
            DebugSettings.instance.Auto = true;
            Assert.True(
                play.Until(static () => SpeedrunValues.currentGameState == GameState.RankShown, LongestLevelSeconds),
                "the level doesn't end"
            );
            // A night shift may share its class with the day, and some visitors have none.
            if (play.Scene.currentLevel.GetType() != typeof(LevelBase))
                Assert.StartsWith(play.Scene.currentLevel.GetType().Name, "Level_" + level);
            // The end and the rank alone wouldn't show that there was something to hit.
            Assert.NotEmpty(play.Hits);
            Assert.True(play.Rank.ToNormal() == Rank.S, "the rank is " + play.Rank);
            AssertNoComplaints(play);
        }
    }

    /// <summary>
    /// The second value is the identifier of the scene that must follow, which for a lesson may be
    /// a level of another name. Null means that no game scene follows.
    /// </summary>
    [Theory]
    [InlineData(Level.Intro, nameof(Level.OrientalTechno))]
    [InlineData(Level.Tutorial_1, nameof(Level.OrientalTechno))]
    [InlineData(Level.Montage, nameof(Level.Montage2))]
    [InlineData(Level.Tutorial_2, nameof(Level.Intimate))]
    [InlineData(Level.Tutorial_OneshotIntro, nameof(Level.Lofi))]
    [InlineData(Level.Tutorial_Boss2, nameof(Level.Lofi))]
    [InlineData(Level.Tutorial_Oneshot, nameof(Level.SVT))]
    [InlineData(Level.Tutorial_EighthDelay, nameof(Level.EighthDelay))]
    [InlineData(Level.Tutorial_DistantDuet, nameof(Level.DistantDuet))]
    [InlineData(Level.OpeningCreds, null)]
    [InlineData(Level.OrientalInsomniac, null)]
    [InlineData(Level.InsomniacHard, null)]
    [InlineData(Level.Diduza, null)]
    public void Levels_without_a_rank_lead_on(Level level, string? next)
    {
        foreach (var players in (string[])[OnePlayer, TwoPlayers])
        {
            using var play = Begin(level, players);
            DebugSettings.instance.Auto = true;
            AssertLeads(play, next);
        }
    }

    /// <summary>Levels to which nothing in the ward leads. Some have nothing to press, or no end.</summary>
    [Theory]
    [InlineData(nameof(Level.OST), true)]
    [InlineData(nameof(Level.Lean), true)]
    [InlineData(nameof(Level.FinalRemix), true)]
    [InlineData("ClassyC", true)]
    [InlineData(nameof(Level.Playground), false)]
    [InlineData(nameof(Level.djtest), false)]
    [InlineData(nameof(Level.AfterimageTest), false)]
    public void Test_beds_run_without_a_complaint(string level, bool hasEnd)
    {
        foreach (var players in (string[])[OnePlayer, TwoPlayers])
        {
            // Some beds start on their own while the Play is made. Begin is called just for the
            // others, as a level must not be started twice.
            using var play = new Play(level, settings: players);
            if (!play.Scene.startTheGameCalled)
                play.Begin();
            DebugSettings.instance.Auto = true;
            Assert.Equal("Level_" + level, play.Scene.currentLevel.GetType().Name);
            // A bed without an end can't be waited for until its rank is shown, so it counts as
            // sound once bar 17 is reached.
            Assert.True(
                play.Until(
                    () => hasEnd ? SpeedrunValues.currentGameState == GameState.RankShown : play.Clock.barNumber > 16,
                    LongestLevelSeconds
                )
            );
            AssertNoComplaints(play);
        }
    }

    [Theory]
    [InlineData(Level.CareLess)]
    [InlineData(Level.Heldbeats)]
    [InlineData(Level.Steinway)]
    [InlineData(Level.KnowYou)]
    [InlineData(Level.Freezeshot)]
    [InlineData(Level.RivarRave)]
    public void A_lesson_leads_to_its_level(Level level)
    {
        // Lesson and level share one identifier here. The switch loads the lesson first, and the
        // type of the level tells the two apart before and after the change.
        using var play = new Play(level.ToString(), settings: [OnePlayer, "switcherLoadTutorial=1"]).Begin();
        Assert.Equal(LevelType.Tutorial, play.Scene.currentLevel.levelType);
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(() => play.Scene.handController0.rightArm.currentAction == HandAction.Show, 30), "the player has no hand");
        AssertLeads(play, level.ToString());
        // A new scene instance may be there before its level is. Its type is read after this wait.
        Assert.True(play.WaitForLevel());
        Assert.NotEqual(LevelType.Tutorial, play.Scene.currentLevel.levelType);
    }

    [Fact]
    public void Whoever_only_hears_the_titles_knows_when_and_what_to_press()
    {
        const string Help = "Press Space on the seventh beat. ";
        using var play = Begin(Level.OpeningCreds, OnePlayer);
        // The first help comes by bar 5 with "Get ready." in front. The second, asked for after a
        // pause, ends with the way to pause instead, so the two sentences can't be mistaken for
        // each other.
        play.Until(() => play.Clock.barNumber == 5);
        Assert.Contains("Get ready. " + Help, Speech.Spoken);
        // Two toggles in a row open the pause and end it again, with no frame between them.
        play.Scene.TogglePauseGame();
        play.Scene.TogglePauseGame();
        Narration.SayInstructions();
        play.Until(() => play.Clock.barNumber == 6);
        Assert.Contains(Help + "Press Escape to pause. ", Speech.Spoken);
    }

    [Theory]
    [InlineData(Level.Montage, "GameOver_Montage_WithDeaths_1")]
    [InlineData(Level.Montage2, "GameOver_Montage2_WithDeaths_1")]
    [InlineData(Level.OrientalInsomniac, "GameOver_WithDeaths_1")]
    [InlineData(Level.Boss2, "GameOver_WithDeaths_1")]
    [InlineData(Level.Boss2Booth, "GameOver_WithDeaths_1")]
    [InlineData(Level.AthleteFinale, "GameOver_WithDeaths_1")]
    [InlineData(Level.PaigesReckoning, "GameOver_WithDeaths_1")]
    [InlineData(Level.Bitterness, "GameOver_WithDeaths_1")]
    [InlineData(Level.InsomniacHard, "GameOver0")]
    public void Whoever_never_presses_loses_the_fight_and_hears_a_tip(Level level, string tip)
    {
        using var play = Begin(level, OnePlayer);
        // Auto stays off, so the beats are missed. The taps just get past a stop at the beginning,
        // and the wait ends as soon as the dialogue stands at the expected knot.
        Assert.True(
            play.Until(
                () =>
                {
                    // The Fox stops the game before it begins.
                    if (scnGame.pauseBlocked)
                        play.Tap(Play.P1);
                    return ZVInk.mainDialogue!.currentKnot == tip;
                },
                120
            )
        );
        Assert.True(play.Scene.currentLevel.failedLevel);
        // This has to come while the tip is on screen, since the place of the sign is judged by
        // where the dialogue stands. AssertLeads afterwards presses on and leaves the scene.
        AssertSaysHowToTryAgain(play);
        Assert.Equal(LevelState.NotPassed, Persistence.GetStateFromLevel(level));
        AssertLeads(play, null);
    }

    [Theory]
    [InlineData(Level.OrientalInsomniac, 10)]
    [InlineData(Level.InsomniacHard, 8)]
    [InlineData(Level.Boss2, 105)]
    public void The_picture_sticks_in_time_with_the_song(Level level, int bar)
    {
        // Pictures are needed here because the stutter keeps recorded frames. The small size
        // leaves fewer pixels to draw, 352 times 198.
        using var play = new Play(
            GameStart.Options with
            {
                width = 352,
                height = 198,
            },
            level.ToString(),
            pictures: true,
            AudioMode.NotesOnly,
            [OnePlayer]
        ).Begin();
        DebugSettings.instance.Auto = true;
        var kept = 0;
        while (play.Clock.barNumberUpdateOnBar <= bar)
        {
            // Talks wait for the player.
            if (scnGame.pauseBlocked)
                play.Tap(Play.P1);
            // Drawing is switched on when the wanted bar begins; the frames before it run without.
            // The loop goes on to the end of that bar, as its condition still holds when the two
            // are equal.
            play.Game.draws = play.Clock.barNumberUpdateOnBar >= bar;
            play.Frame();
            // The greatest number is remembered, because the count may have fallen again by the
            // time the loop ends.
            kept = Math.Max(kept, play.Scene.rooms[0].stutter.recordedFrames.Kept);
        }
        Assert.True(kept > 0);
    }

    [Fact]
    public void A_lost_fight_stands_still_while_the_game_is_paused_and_offers_another_try()
    {
        using var play = Begin(Level.Boss2, OnePlayer);
        play.RunTo(5);
        play.Scene.FailLevel(play.Scene.rows[0].ent);
        play.Scene.TogglePauseGame();
        // Here a wait that runs out is the wanted result: the fight is lost, but its dialogue must
        // not start during the pause. After the next toggle the same wait has to succeed.
        Assert.False(play.Until(static () => ZVInk.mainDialogue!.isPlaying, 10));
        Assert.Equal(PauseContentName.Restart, play.Scene.pauseMenu.currentMode!.CurrentContentData.name);
        Assert.Matches("^Short break, menu .* Restart, button", Speech.Spoken[^1]);
        play.Scene.TogglePauseGame();
        Assert.True(play.Until(static () => ZVInk.mainDialogue!.isPlaying, 10));
        // While the sign is there, its promise holds.
        var lost = play.Scene;
        Assert.True(play.Until(static () => !ZVInk.mainDialogue!.isPlaying, 30));
        AssertSaysHowToTryAgain(play);
        // The dialogue is over and the sign offers another try. A pause now must hold the scene:
        // for the whole wait, no other instance may take its place.
        lost.TogglePauseGame();
        Assert.False(play.Until(() => scnGame.instance != lost, 10));
        Assert.Equal(PauseContentName.Restart, lost.pauseMenu.currentMode!.CurrentContentData.name);
    }

    [Theory]
    [InlineData(Level.AthleteFinale, DefibMode.Normal, "\"Comfort\"")]
    [InlineData(Level.Montage2, DefibMode.Easy, "\"Easier still\"")]
    public void Zir_helps_with_a_boss_that_was_lost_three_times_and_no_more_when_it_is_won(Level boss, DefibMode button, string setting)
    {
        // The button is set before the first Begin. The loop then loses three times, and its first
        // assertion shows that neither the first nor the second loss brings help; after the third,
        // levelToHelpWith names the boss.
        using var play = new Play(boss.ToString());
        Persistence.SetDefibrillatorP1(button);
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal(Level.None, PlayerAdvice.levelToHelpWith);
            var lost = play.Scene;
            play.Begin().RunTo(1);
            lost.currentLevel.missesToCrackHeart = -1;
            // A MontageBoss is lost through a mistake, the others through FailLevel. The limit set
            // just before is what the mistake is measured with.
            if (lost.currentLevel is MontageBoss)
                lost.currentLevel.OnMistake(null);
            else
                lost.FailLevel(null);
            lost.Restart();
            // Restart doesn't replace the scene at once. The instance may be null in between, so
            // the pattern asks for one that exists and differs from the lost one.
            Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != lost, 20));
            Assert.True(play.WaitForLevel());
        }
        Assert.Equal(boss, PlayerAdvice.levelToHelpWith);
        Assert.Contains(Speech.Spoken, text => text.Contains(setting, StringComparison.Ordinal));
        play.Begin().RunTo(1);
        // So many mistakes cure nobody but the patients of a fight.
        play.Scene.mistakesManager.AddMistake(ZVPlayer.P1, 0, play.Scene.currentLevel.rankLowerBounds[Rank.B] + 1);
        // Two steps of the rank screen are taken before the result is read. The pass must then be
        // saved, and the help withdrawn.
        play.Scene.rankscreen.AdvanceGameover(isPlayer: true);
        play.Scene.rankscreen.AdvanceGameover(isPlayer: true);
        Assert.True(Persistence.GetLevelRank(boss).passed);
        Assert.Equal(Level.None, PlayerAdvice.levelToHelpWith);
    }

    /// <summary>Each beat gets the first press that comes near it, and that is always early.</summary>
    [Fact]
    public void Whoever_presses_all_the_time_is_not_sent_to_the_calibration()
    {
        using var play = Begin(Level.OrientalTechno, OnePlayer);
        // A press each 0.3 from 0 to 69.9 makes 234 presses, planned before the clock runs. RunTo
        // then plays through them.
        for (var time = 0.0; time < 70; time += 0.3)
            play.PressAt(time);
        play.RunTo(70);
        play.Scene.mistakesManager.SaveMistakesData();
        // A negative habit means early. It has to be found first, from at least five mistakes;
        // otherwise the missing advice below would show nothing, as there would be no habit to
        // advise about.
        Assert.True(play.Scene.mistakesManager.GetHabit(leastMistakes: 5) < 0);
        Assert.Equal(Advice.None, PlayerAdvice.due);
    }

    [Fact]
    public void A_talk_ends_when_the_last_press_before_it_loses_the_fight()
    {
        using var play = Begin(Level.InsomniacHard, OnePlayer);
        DebugSettings.instance.Auto = true;
        Assert.True(
            play.Until(
                () =>
                {
                    // The Fox stops the game before it begins.
                    if (scnGame.pauseBlocked)
                        play.Tap(Play.P1);
                    return ZVInk.mainDialogue!.isPlaying;
                },
                120
            )
        );
        // The wait above stops in the first frame in which a dialogue plays. The knot shows that
        // it is the talk in the middle of the fight, not some other one.
        Assert.Equal("Interlude", ZVInk.mainDialogue!.currentKnot);
        play.Scene.FailLevel(play.Scene.rows[0].ent);
        // No frame runs between the loss and this line, so FailLevel itself has to end the talk.
        Assert.False(ZVInk.mainDialogue.isPlaying);
    }

    [Fact]
    public void The_talks_of_the_night_can_be_skipped_from_the_second_try_on_and_the_fight_stays_the_same()
    {
        using var first = Begin(Level.InsomniacHard, OnePlayer);
        var whole = Fight(first);
        // The first Play is let go before the second is made, as both work with the same static
        // scene. The using declaration disposes it once more at the end of the test, so Dispose
        // has to bear a second call.
        first.Dispose();
        using var second = new Play(nameof(Level.InsomniacHard), settings: OnePlayer);
        // One earlier try is written after the Play is made and before Begin, so the second fight
        // starts with it while the first had none.
        Persistence.SetTriesToClearLevel(nameof(Level.InsomniacHard), 1);
        var skipped = Fight(second.Begin());
        Assert.Equal(whole.Hits, skipped.Hits);
        // Both fights are measured between the same two bars. The difference is the time saved in
        // the talks, while the number of hits has to be equal.
        Assert.InRange(whole.Seconds - skipped.Seconds, 18, 27);

        // Somebody holds the button in each talk.
        static (double Seconds, int Hits) Fight(Play play)
        {
            // Measured from bar 4 to bar 184, so the time before the fight gets going doesn't
            // count.
            var (fight, end) = (4, 184);
            DebugSettings.instance.Auto = true;
            Assert.True(play.Until(() => At(fight), 60));
            var start = play.Now;
            var wasTalk = false;
            Assert.True(
                play.Until(() =>
                {
                    var isTalk = play.Scene.gameState is GameState.CutsceneSkippable or GameState.Cutscene;
                    // One long press at the start of a talk. Without wasTalk, a new press would be
                    // planned in each frame of it.
                    if (isTalk && !wasTalk)
                        play.PressAt(play.Now, 2);
                    wasTalk = isTalk;
                    return At(end);
                })
            );
            // The presses held for the talks must not count as mistakes in the fight.
            Assert.Equal(0, play.Mistakes);
            return (play.Now - start, play.Hits.Count);

            // More than a question: each call also presses on where the game waits, so the run
            // would stop at the first prompt if this were replaced by a plain comparison.
            bool At(int bar)
            {
                PressToGoOn(play);
                return play.Clock.barNumberUpdateOnBar == bar;
            }
        }
    }

    [Fact]
    public void A_jump_from_the_very_start_of_the_night_ends_on_the_second_try_too()
    {
        using var play = Begin(Level.InsomniacHard, OnePlayer);
        var first = play.Scene;
        // This flag is static and outlives the scene. Set before Restart, it makes the next scene
        // begin as one in which the glitch has been seen.
        Level_InsomniacHard.hasGlitched = true;
        first.Restart();
        Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != first, 20));
        Assert.True(play.WaitForLevel());
        play.Begin();
        // The jump must start from the gap between the pre-bar and bar 1, the earliest place in
        // the song. A later start wouldn't test this case.
        Assert.True(play.Until(() => play.Clock is { barNumber: 1, betweenPrebarAndBar: true }, 5));
        play.Scene.StartRoutine(play.Clock.ScrubToBarNum(20));
        // Both parts are needed: the bar may already be reached while the clock is still
        // scrubbing.
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: >= 20 }, 5));
    }

    [Fact]
    public void The_tape_stops_rewinding_for_whoever_asks_for_a_calm_picture_meanwhile()
    {
        using var play = Begin(Level.InsomniacHard, OnePlayer);
        var rewind = ZVBase.Vfx.GetCamera(0).GetFilter("TapeRewind");
        // At bar 66 the rewind has to be running, or its absence at bar 166 would prove nothing.
        // The calm picture is asked for between the two, while the filter is on.
        GoTo(66);
        Assert.True(rewind.enabled);
        play.Scene.reducedFlash = true;
        GoTo(166);
        Assert.False(rewind.enabled);

        void GoTo(int bar)
        {
            play.Scene.StartRoutine(play.Clock.ScrubToBarNum(bar));
            Assert.True(play.Until(() => play.Clock.barNumberUpdateOnBar >= bar, 20));
            // One more frame after the bar is reached, so the filter is read after the game has
            // had a turn there.
            play.Frame();
        }
    }

    [Fact]
    public void Whoever_fights_the_night_again_gets_no_more_messages()
    {
        using var play = Begin(Level.InsomniacHard, OnePlayer);
        var first = play.Scene;
        // Both tries go through the same function up to bar 27, so the restart is what differs
        // between them.
        Assert.True(SeesMessages());
        first.Restart();
        Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != first, 20));
        Assert.True(play.WaitForLevel());
        play.Begin();
        Assert.False(SeesMessages());

        bool SeesMessages()
        {
            DebugSettings.instance.Auto = true;
            Assert.True(
                play.Until(
                    () =>
                    {
                        PressToGoOn(play);
                        return play.Clock.barNumberUpdateOnBar == 27;
                    },
                    120
                )
            );
            // Counts what hangs below the notifications at that moment. Messages that came and
            // were removed before bar 27 wouldn't be noticed.
            return play.Scene.notifications.transform.childCount > 0;
        }
    }

    [Fact]
    public void The_result_of_a_fight_that_was_won_with_the_last_life_isnt_red()
    {
        using var play = Begin(Level.Boss2, OnePlayer);
        // The warning is switched on by hand in place of a fight that nearly went wrong. The first
        // step of the rank screen has to take it away.
        scrVfxControl.instance.ShowLowHealth(true);
        play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        Assert.False(play.Scene.frontOfAllOverlay.gameObject.activeSelf);
    }

    [Fact]
    public void The_mistakes_of_two_players_take_the_place_of_their_health()
    {
        using var play = Begin(Level.Boss2, TwoPlayers);
        var health = play.Scene.hpController;
        health.Show(show: true, 0);
        // The health must be fully visible first, or hiding it would be no change. Three steps of
        // the rank screen later, both the flag and the alpha have to say that it is gone.
        Assert.Equal(1, health.canvasGroup.alpha);
        for (var step = 0; step < 3; step++)
            play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        Assert.Equal((false, 0), (health.visible, health.canvasGroup.alpha));
    }

    [Fact]
    public void The_red_warning_ends_with_the_fight_also_when_two_hearts_were_in_danger()
    {
        using var play = Begin(Level.Boss2, OnePlayer);
        play.RunTo(5);
        var fighters = play.Scene.rows.Take(2).Select(static row => row.ent!).ToArray();
        // Both hearts are brought to one mistake before the crack: with a limit of 10, for
        // example, each gets 9. One more for the first loses the fight while the second is still
        // in danger, and the warning must end all the same.
        foreach (var fighter in fighters)
            fighter.CrackAdvance(play.Scene.currentLevel.missesToCrackHeart - 1, ignoreBoss2Hack: true);
        Assert.True(play.Scene.frontOfAllOverlay.gameObject.activeSelf);
        fighters[0].CrackAdvance(1, ignoreBoss2Hack: true);
        Assert.True(play.Scene.currentLevel.failedLevel);
        Assert.False(play.Scene.frontOfAllOverlay.gameObject.activeSelf);
    }

    [Fact]
    public void Zadi_is_back_in_his_bed_when_the_fight_is_lost_to_the_misprints()
    {
        using var play = Begin(Level.Bitterness, OnePlayer);
        DebugSettings.instance.Auto = true;
        // By bar 58 he is out of sight. That is checked before the loss, so that his return is a
        // real change.
        Assert.True(play.Until(() => play.Clock.barNumber == 58, 120));
        var zadi = play.Scene.rows[0].ent!;
        Assert.False(zadi.character.visible);
        play.Scene.FailLevel(zadi);
        Assert.True(play.Until(() => zadi.character.visible, 1));
    }

    [Fact]
    public void The_way_to_another_try_stands_at_the_lower_edge_when_the_talk_is_at_the_upper_one()
    {
        using var play = Begin(Level.Bitterness, OnePlayer);
        play.RunTo(5);
        // The row is looked for in room 1, as the room of the lost patient matters for where the
        // talk stands. Rows without an ent are passed over, because FailLevel is given the ent.
        play.Scene.FailLevel(play.Scene.rows.First(static row => row.ent is not null && row.room == 1).ent);
        Assert.True(play.Until(static () => ZVInk.mainDialogue!.isPlaying, 10));
        Assert.Equal(1, ZVInk.mainDialogue!.anchorY);
        AssertSaysHowToTryAgain(play);
    }

    [Fact]
    public void The_round_through_the_house_begins_alone_also_when_it_is_restarted()
    {
        using var play = Begin(Level.Trailer, OnePlayer);
        DebugSettings.instance.Auto = true;
        // The level begins with one player and changes to two on its way. The restart comes after
        // that change, when the static mode and the pan of the sound could be carried into the new
        // scene.
        Assert.True(play.Until(static () => GC.twoPlayerMode, 80));
        var first = play.Scene;
        first.Restart();
        Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != first, 20));
        Assert.True(play.WaitForLevel());
        Assert.False(GC.twoPlayerMode);
        Assert.Equal(0, ZVGameSounds.Get(GameSoundType.Hand1PopSound).pan);
    }

    [Fact]
    public void The_player_decides_whether_Vuzuz_stays()
    {
        using var play = Begin(Level.PaigesReckoning, OnePlayer);
        DebugSettings.instance.Auto = true;
        // The wait stops at the question, before it is answered, so the ending must still be
        // unset. The presses inside AssertLeads then give the answer and leave the scene.
        Assert.True(play.Until(static () => ZVInk.mainDialogue!.currentKnot == "ticket", LongestLevelSeconds));
        Assert.False(Persistence.GetVuzuzEnding());
        AssertLeads(play, null);
        Assert.True(Persistence.GetVuzuzEnding());
    }

    [Theory]
    [InlineData(false, "rankscreen.levelFailed")]
    [InlineData(true, "rankscreen.dogtor")]
    public void Whoever_never_presses_comes_too_late_for_the_scissors_unless_she_is_a_dog(bool dogMode, string header)
    {
        using var play = new Play(nameof(Level.Diduza), settings: OnePlayer);
        // The mode is set on the level of the first scene and has to survive the restart; the
        // fight is played in the second scene. Auto stays off in both cases, so no beat is hit.
        if (dogMode)
        {
            var first = play.Scene;
            first.currentLevel.dogMode = true;
            first.Restart();
            Assert.True(play.Game.Until(() => scnGame.instance is { } next && next != first, 20));
            Assert.True(play.WaitForLevel());
        }
        play.Begin();
        Assert.True(play.Until(static () => SpeedrunValues.currentGameState == GameState.RankShown, LongestLevelSeconds));
        // Without the mode the level is failed, with it the level is not, and the header differs
        // as well. The pairs are compared together so that a failure shows both values.
        Assert.Equal((!dogMode, ZVString.Get(header)), (play.Scene.currentLevel.failedLevel, play.Scene.currentLevel.customGameoverHeader));
        AssertNoComplaints(play);
    }

    [Fact]
    public void The_title_of_the_third_boss_lies_over_both_strips_in_the_second_bar()
    {
        using var play = new Play(nameof(Level.Diduza), pictures: true, settings: OnePlayer);
        play.Begin().RunTo(2);
        // Red that is there without the title is counted first and taken off afterwards.
        var before = RedPixels();
        play.RunTo(6.4);
        // The picture has four bytes a pixel, so its length divided by 4 is the number of pixels.
        // At least 3 in 100 must have turned red: 3000 of 100 000, for example. There is no upper
        // limit.
        Assert.InRange(RedPixels() - before, 0.03 * play.Picture.Length / 4, double.MaxValue);

        int RedPixels() => play.Picture.Chunk(4).Count(static p => p[0] > 200 && p[1] < 100 && p[2] < 130);
    }

    /// <summary>
    /// Starts a level unless it has started by itself while the Play was made. The caller owns the
    /// result and has to dispose it.
    /// </summary>
    private static Play Begin(Level level, string players)
    {
        var play = new Play(level.ToString(), settings: players);
        return play.Scene.startTheGameCalled ? play : play.Begin();
    }

    /// <summary>The sign is out, and doesn't lie under the dialogue.</summary>
    private static void AssertSaysHowToTryAgain(Play play)
    {
        var sign = play.Scene.statusText;
        Assert.Equal(ZVString.Get("status.bossFailRestart"), sign.text);
        // A dialogue anchored above the middle leaves the lower edge free for the sign. Otherwise
        // the sign goes up, and its own height is taken off as well, so that it keeps the same
        // distance from the upper edge as it usually has from the lower one.
        var isLow = ZVInk.mainDialogue!.anchorY > 0.5f;
        Assert.Equal(isLow ? LEDSign.UsualY : scrVfxControl.CanvasHeight - sign.rect.height - LEDSign.UsualY, sign.rect.anchoredY);
    }

    /// <param name="next">The level that follows. None if the level leads out of the scene.</param>
    private static void AssertLeads(Play play, string? next)
    {
        // The scene is remembered because a change is noticed by instance, not by name: a lesson
        // and its level have the same identifier. Null counts as a change too.
        var scene = play.Scene;
        var left = play.Until(
            () =>
            {
                PressToGoOn(play);
                return scnGame.instance != scene;
            },
            LongestLevelSeconds
        );
        Assert.True(left, "the level doesn't end");
        // After leaving the game there is no instance, and the identifier isn't asked for. It is
        // compared as null, which is what a caller expects who passes null.
        Assert.Equal(next, scnGame.instance is null ? null : scnGame.internalIdentifier);
        AssertNoComplaints(play);
    }

    private static void AssertNoComplaints(Play play) => AssertNoComplaints(play.Complaints);

    internal static void AssertNoComplaints(string[] complaints) => Assert.Empty(complaints);

    /// <summary>Whoever reads presses now and then.</summary>
    private static void PressToGoOn(Play play)
    {
        // Taps in one frame out of 60, about once a second at 60 frames a second, and just when
        // something asks. It has to be called in each frame, or it may miss the frame whose number
        // fits.
        if (Play.IsAsked && Time.frameCount % 60 == 0)
            play.Tap(Play.P1);
    }

    /// <summary>
    /// With rank F the words must appear, with rank B the level counts as cured and both rows stay
    /// silent. An empty set joins to an empty text, which is what the second case expects.
    /// </summary>
    [Theory]
    [InlineData(Rank.F, "Late, On the seventh!", "Late")]
    [InlineData(Rank.B, "", "")]
    public void Words_explain_mistakes_until_the_patient_is_cured(int rank, string besideClassicRow, string besideOneshots)
    {
        using var play = new Play(nameof(Level.Classy));
        // The rank is saved before Begin, so the level starts with it.
        Persistence.SetLevelRank(Level.Classy, (Rank)rank);
        play.Begin();
        // A word stays for many frames but is kept once in its set. The sets are separate for each
        // type of row, since the two types get different words.
        var said = new Dictionary<RowType, HashSet<string>> { [RowType.Classic] = [], [RowType.Oneshot] = [] };
        play.Until(() =>
        {
            foreach (var row in play.Scene.rows)
                if (GameObject.Find($"Margin{row.id}") is { } word)
                    said[row.rowType].Add(word.GetComponent<CountText>()!.text);
            return play.Clock.barNumber == 14;
        });
        Assert.Equal(besideClassicRow, string.Join(", ", said[RowType.Classic]));
        Assert.Equal(besideOneshots, string.Join(", ", said[RowType.Oneshot]));
    }

    [Fact]
    public void The_last_words_about_a_rank_also_come_when_the_last_press_of_a_fast_level_decides_it()
    {
        using var play = new Play(nameof(Level.Intimate), settings: [OnePlayer, "switcherGameSpeed=1.5"]).Begin();
        DebugSettings.instance.Auto = true;
        Assert.True(play.Until(() => play.Clock is { barNumber: 26, betweenPrebarAndBar: false }));
        // The mistakes are put right at the bound for B near the end of the song. Auto then goes
        // off, so what is still to be pressed is missed and tips the result.
        play.Scene.mistakesManager.AddMistake(ZVPlayer.P1, 0, play.Scene.currentLevel.rankLowerBounds[Rank.B]);
        DebugSettings.instance.Auto = false;
        Assert.True(play.Until(() => play.Scene.rankscreen.asksForAnotherTry, 60));
    }

    [Theory]
    [InlineData(Level.PaigesReckoning)]
    [InlineData(Level.Bitterness)]
    public void The_menu_is_gone_when_a_fight_is_lost_right_after_a_pause(Level boss)
    {
        using var play = Begin(boss, OnePlayer);
        play.RunTo(5);
        var lost = play.Scene;
        lost.TogglePauseGame();
        // The condition is never true, so this just lets time pass with the menu open.
        play.Until(static () => false, 1);
        lost.TogglePauseGame();
        // The loss comes in the same frame as the end of the pause, before the menu has had a
        // frame to go away. It must still be out of sight within the next wait.
        lost.FailLevel(lost.rows[0].ent);
        Assert.True(play.Until(() => !lost.pauseMenu.isInSight, 1));
    }
}
