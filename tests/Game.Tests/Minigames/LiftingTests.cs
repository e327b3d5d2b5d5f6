/*
 * Plays the lifting game through its real scene, with keys, mouse and pads, and checks screens,
 * saved progress and recorded sounds. A test usually starts the scene, holds both buttons to get
 * past the title, skips the talk and then lifts or opens a menu. Tests which need other progress
 * start the scene, change the save and enter the scene again, so that it begins with the new
 * values. The waits matter: they leave time for changes of the screen, and a key pressed too early
 * would meet the wrong one.
 */
using Xunit;
using Zomvara.Game.Tests.Menus;
using Zomvara.RozezoZideruzedori;
using LiftLevel = Zomvara.RozezoZideruzedori.Level;
using LiftScreen = Zomvara.scnRozezoZideruzedori.Screen;

namespace Zomvara.Game.Tests.Minigames;

public sealed class LiftingTests : MenuPlay
{
    /// <summary>
    /// The keys for the two sides. In the menus the right one also confirms a choice.
    /// </summary>
    private const Key Left = Key.F;
    private const Key Right = Key.J;

    /// <summary>
    /// Asks for the current instance at each use, as many tests enter the scene again and an
    /// instance kept from before would be the old one.
    /// </summary>
    private static scnRozezoZideruzedori Scene => scnRozezoZideruzedori.gameInstance!;

    /// <summary>
    /// Goes from an empty save to the second level: the score has to be saved and the next level
    /// unlocked before the score is dismissed.
    /// </summary>
    [Fact]
    public void A_first_good_lift_leads_to_the_next_level()
    {
        Begin();
        Assert.Equal((LiftScreen.Gameplay, 0), (Scene.screen, Scene.LevelIndex));
        Lift();
        Assert.True(LiftLevel.lastScore > 120);
        Assert.Equal(LiftLevel.lastScore, Persistence.GetRozezoZideruzedoriScore(0));
        Assert.Equal(1, Persistence.GetRozezoZideruzedoriLastLevel());
        Dismiss();
        Assert.Equal((LiftScreen.Gameplay, 1, 2), (Scene.screen, Scene.LevelIndex, Scene.Barbell.p1Weight.CurrentWeight));
        Lift();
    }

    [Fact]
    public void The_cabinet_in_the_ward_opens_the_game_and_the_game_leads_back()
    {
        Start(GC.SceneLevelSelect);
        Wait(1);
        scnLevelSelect.instance!.GoToLevelSequence(nameof(Zomvara.Level.RozezoZideruzedori));
        // The scene loads some time after the call, so the test waits for its instance, at most 10
        // seconds.
        Assert.True(Game.Until(static () => Scene is not null, 10));
        Wait(1.5);
        Press(Key.Escape, 1.5);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
    }

    [Fact]
    public void A_lost_lift_can_be_tried_again()
    {
        Begin();
        SkipTalk();
        // Only the right side is lifted while the left one stays down, which ends the attempt.
        Press(Right);
        Press(Right, 0.1);
        Assert.True(Game.Until(static () => Scene.gameState == scnRozezoZideruzedori.GameState.NoLift, 2));
        // Playing alone isn't enough, as Lift presses its keys soon after and the scene has to
        // take them.
        Assert.True(Game.Until(static () => Scene.gameState == scnRozezoZideruzedori.GameState.Playing && Scene.canReceiveInput, 4));
        Lift();
    }

    [Fact]
    public void The_pause_menu_leads_to_the_levels_and_these_lead_out()
    {
        Begin();
        SkipTalk();
        Press(Key.Escape);
        Assert.True(Scene.paused);
        // Three steps from the first option end at index 2, as the choice stops at the last one.
        Press(Key.Right, Key.Right, Key.Right);
        Assert.Equal(2, Scene.pausedOptionIndex);
        // Whoever takes another break begins at "Go on".
        Press(Key.Escape, 1);
        Press(Key.Escape, 1);
        Assert.Equal((true, 0), (Scene.paused, Scene.pausedOptionIndex));
        Press(Key.Right, Key.Right);
        Press(Right, 2);
        Assert.Equal(LiftScreen.LevelSelect, Scene.screen);
        // The second level is still locked.
        Press(Key.Right);
        Assert.Equal(0, Scene.LevelIndex);
        // Escape pauses during a lift, but among the levels it leads back to the ward.
        Press(Key.Escape, 2);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
    }

    [Fact]
    public void The_mouse_alone_leads_out_of_a_lift()
    {
        Begin();
        SkipTalk();
        // The same exit opens the pause menu during a lift and leaves for the ward when clicked
        // among the levels below.
        Click(Scene.stage.exit!);
        Wait(1);
        Assert.True(Scene.paused);
        Click(Scene.stage.board.pauseOptions.Find("rozezoZideruzedori.quit")!);
        Wait(2);
        Assert.Equal(LiftScreen.LevelSelect, Scene.screen);
        Click(Scene.stage.exit!);
        Wait(2);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
    }

    [Fact]
    public void A_pause_in_the_air_costs_no_lift()
    {
        Begin();
        SkipTalk();
        // No time is waited after these presses, so the pause comes while both sides are still in
        // the air.
        Press(Left, 0.0);
        Press(Right, 0.0);
        Press(Key.Escape, 1);
        Assert.True(Scene.paused);
        // One side is put at the top while the other hangs low. Such a gap must end the lift
        // neither during the pause nor in the second after it.
        Scene.Barbell.p1Y = Scene.Barbell.maxY;
        Wait(0.1);
        Press(Key.Escape, 1);
        Assert.Equal((scnRozezoZideruzedori.GameState.Playing, Failure.None), (Scene.gameState, Scene.failure));
        Lift();
    }

    [Fact]
    public void A_damaged_save_begins_with_the_first_level()
    {
        Start(GC.SceneRozezoZideruzedori);
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(-1);
        // The scene has already started with the old save, so it is entered again to meet the
        // damaged value. An index of -1 has to lead to level 0.
        scnBase.GoToRozezoZideruzedori();
        Hold();
        Assert.Equal((LiftScreen.Gameplay, 0), (Scene.screen, Scene.LevelIndex));
    }

    [Fact]
    public void Progress_is_deleted_only_when_the_player_asks_twice()
    {
        Start(GC.SceneRozezoZideruzedori);
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(5);
        Persistence.SetRozezoZideruzedoriScore(3, 150);
        scnBase.GoToRozezoZideruzedori();
        Wait(1.5);
        PressReset();
        Assert.Equal(LiftScreen.DeleteData, Scene.screen);
        // Whoever presses it twice doesn't leave the game too.
        Press(Key.Escape, 0.15);
        Press(Key.Escape, 2);
        Assert.Equal((LiftScreen.Intro, 5), (Scene.screen, Persistence.GetRozezoZideruzedoriLastLevel()));
        Assert.Equal(GC.SceneRozezoZideruzedori, SceneName);
        // The first press only opens the question and the second one answers it, after which both
        // the scene and the save are back at 0.
        PressReset();
        PressReset();
        Assert.Equal((LiftScreen.Intro, 0), (Scene.screen, Scene.lastUnlockedLevelIndex));
        Assert.Equal((0, 0), (Persistence.GetRozezoZideruzedoriLastLevel(), Persistence.GetRozezoZideruzedoriScore(3)));

        // R counts only together with Control and Shift here, so both are held around it and let
        // go before the wait for the next screen.
        void PressReset()
        {
            InputFeed.KeyDown(Key.LeftControl);
            InputFeed.KeyDown(Key.LeftShift);
            Press(Key.R, 0.1);
            InputFeed.KeyUp(Key.LeftControl);
            InputFeed.KeyUp(Key.LeftShift);
            Wait(2);
        }
    }

    /// <summary>On pads all buttons lift, but among the levels the cross chooses and one button goes back.</summary>
    [Fact]
    public void Two_pads_choose_a_level_lift_and_leave()
    {
        Start(GC.SceneRozezoZideruzedori);
        var right = InputFeed.ConnectPad("One", family: PadFamily.Xbox);
        var left = InputFeed.ConnectPad("Two", family: PadFamily.Xbox);
        // Unlocks the last index, which is the endless mode. One step to the left therefore lands
        // on Length - 2, the last level of the campaign.
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(Scene.levels.Length - 1);
        scnBase.GoToRozezoZideruzedori();
        // Both are held before the picture is there. Where one chooses, the right one's button goes back, but its release doesn't.
        InputFeed.PadDown(right, PadButton.East);
        InputFeed.PadDown(left, PadButton.Left);
        Wait(4);
        InputFeed.PadUp(right, PadButton.East);
        InputFeed.PadUp(left, PadButton.Left);
        Wait(2);
        Assert.Equal(LiftScreen.LevelSelect, Scene.screen);
        Push(PadButton.Left, 0.3);
        Assert.Equal((LiftScreen.LevelSelect, Scene.levels.Length - 2), (Scene.screen, Scene.LevelIndex));
        Push(PadButton.South, 3);
        Assert.Equal(LiftScreen.Gameplay, Scene.screen);
        Push(PadButton.South, 0.1);
        // The sum of both heights is compared with both sides at rest, so it doesn't matter which
        // side this button lifts.
        Assert.True(Scene.Barbell.p1Y + Scene.Barbell.p2Y > 2 * Scene.Barbell.minY);
        Push(PadButton.Start, 1);
        Assert.True(Scene.paused);
        // Two steps to the right reach the option that quits, as with the keys.
        Push(PadButton.Right, 0.2);
        Push(PadButton.Right, 0.2);
        Push(PadButton.South, 2);
        Assert.Equal(LiftScreen.LevelSelect, Scene.screen);
        Push(PadButton.East, 2);
        Assert.Equal(GC.SceneLevelSelect, SceneName);

        void Push(PadButton button, double seconds)
        {
            InputFeed.PadDown(right, button);
            // The button stays down for one frame, so the game sees it held before it is released.
            Game.Frame();
            InputFeed.PadUp(right, button);
            Wait(seconds);
        }
    }

    [Fact]
    public void The_title_names_the_buttons_of_the_device_in_use()
    {
        Start(GC.SceneRozezoZideruzedori);
        Wait(1);
        // The same text object is read twice, so its words have to change while the title is open,
        // once a button of the pad has been pressed.
        var words = scnRozezoZideruzedori.gameInstance!.stage.howToBegin;
        Assert.Contains("F and J", words.text);
        var pad = InputFeed.ConnectPad("Pad");
        Game.Frame();
        InputFeed.PadDown(pad, PadButton.South);
        Wait(0.1);
        Assert.Contains("both buttons", words.text);
    }

    [Fact]
    public void What_lifts_does_nothing_else()
    {
        Begin();
        SkipTalk();
        // A and L lift as well as F and J, and must not switch the metronome on.
        InputFeed.KeyDown(Key.A);
        InputFeed.KeyDown(Key.L);
        Game.Frames(2);
        Assert.Equal((true, true, false), (Lifted(Scene.Barbell.p1Y), Lifted(Scene.Barbell.p2Y), Scene.Metronome));
        InputFeed.KeyUp(Key.A);
        InputFeed.KeyUp(Key.L);
        var pad = InputFeed.ConnectPad("One", family: PadFamily.Xbox);
        foreach (var button in (PadButton[])[PadButton.West, PadButton.East])
        {
            // Without the reset the side would still be up from the button before, and the check
            // would pass even if the next one lifted nothing.
            Scene.Barbell.Reset();
            Game.Frame();
            InputFeed.PadDown(pad, button);
            Game.Frames(2);
            InputFeed.PadUp(pad, button);
            Game.Frames(2);
            Assert.Equal((true, false, false), (Lifted(Scene.Barbell.p1Y), Scene.Metronome, Scene.paused));
        }

        static bool Lifted(float height) => height > Scene.Barbell.minY;
    }

    [Fact]
    public void Phones_choose_the_language_in_the_pause_menu()
    {
        Start(GC.SceneRozezoZideruzedori);
        DebugSettings.instance.EmulateMobile = true;
        // Enters the scene again, so that it is built with the phone setting.
        scnBase.GoToRozezoZideruzedori();
        Game.Frame();
        Hold();
        // Here the talk is passed with the lifting button, not with Escape as in SkipTalk.
        while (Scene.DialoguePlaying)
            Press(Right, 0.5);
        Wait(1.2);
        Press(Key.Escape);
        // On phones the third step reaches one more option, the language, where the computer's
        // list has already ended.
        Press(Key.Right, Key.Right, Key.Right);
        Press(Right, 2);
        Assert.Equal(LiftScreen.LanguageSelection, Scene.screen);
        Press(Left, 0.2);
        Press(Right, 0.2);
        Press(Right, 0.2);
        Assert.Equal(ZVString.AvailableLanguages.Count - 1, Scene.LanguageIndex);
        Press(Key.Escape, 2);
        Assert.Equal(LiftScreen.Gameplay, Scene.screen);
    }

    /// <summary>The last lift of the campaign brings the score over that of all champions, or not.</summary>
    [Theory]
    [InlineData(200, 1)]
    [InlineData(150, 3)]
    [InlineData(10, 6)]
    public void The_championship_ends_with_a_reward_for_the_place(int scoreOfEachLevel, int place)
    {
        Start(GC.SceneRozezoZideruzedori);
        // The last index is the endless mode, so the campaign ends one before it.
        var last = Scene.levels.Length - 2;
        // The final level starts with a score of 0, so the lift below is what completes the
        // campaign and settles the sum.
        for (var i = 0; i <= last; i++)
            Persistence.SetRozezoZideruzedoriScore(i, i < last ? scoreOfEachLevel : 0);
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(last);
        Persistence.SaveCurrentSlot();
        scnBase.GoToRozezoZideruzedori();
        Game.Frame();
        Hold();
        SkipTalk();
        LiftLevel.lastSpeed = 0;
        // Both sides above the top count as a finished lift, without any presses.
        Scene.Barbell.p1Y = Scene.Barbell.p2Y = Scene.Barbell.maxY + 1;
        Wait(3);
        Dismiss();
        Assert.Equal(LiftScreen.Ending, Scene.screen);
        // The arrow shows that the page is complete and waits for a press. Its text may take a
        // while, so the test waits for the arrow and not for a fixed time.
        Assert.True(Game.Until(static () => Scene.stage.ending.endingDownArrow.activeSelf, 20));
        Assert.Equal(place, Scene.stage.ending.playerHighScoreRank);
        Press(Right, 1);
        Assert.True(Game.Until(static () => Scene.stage.ending.endingDownArrow.activeSelf, 20));
        Assert.Equal(3, Scene.stage.ending.resultDescription.text.Split('\n').Length);
        Press(Right, 2);
        Assert.Equal(LiftScreen.Intro, Scene.screen);
        Hold();
        // With the campaign finished, holding both buttons at the title leads to the choice of
        // levels and no longer straight into a lift.
        Assert.Equal((LiftScreen.LevelSelect, true), (Scene.screen, Scene.finishedCampaign));
    }

    [Fact]
    public void An_endless_run_ends_with_the_third_lost_lift()
    {
        Start(GC.SceneRozezoZideruzedori);
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(Scene.levels.Length - 1);
        scnBase.GoToRozezoZideruzedori();
        Game.Frame();
        Hold();
        // With the last index unlocked, the endless mode is already chosen, and one press starts
        // the run.
        Assert.True(Scene.isInfiniteMode);
        Press(Right, 3);
        SkipTalk();
        Assert.Equal(3, Scene.infinite.infiniteModeCurrentLives);
        // Wins the first round by lifting both sides above the top.
        Scene.Barbell.p1Y = Scene.Barbell.p2Y = Scene.Barbell.maxY + 1;
        Wait(4);
        Scene.infinite.easyLevels = Scene.infinite.mediumLevels;
        Press(Right, 3);
        Assert.Equal(2, Scene.infinite.currentInfiniteModeRound);
        // Whoever leaves in the middle of a run keeps the round.
        Assert.Equal(2, Persistence.GetBestInfiniteRound());
        // One side at the top and the other below topples the bar and costs a life. Three losses
        // count down 2, 1, 0, and each wait covers the fall and the next attempt.
        for (var lives = 2; lives >= 0; lives--)
        {
            Scene.Barbell.p1Y = Scene.Barbell.maxY;
            Wait(4);
            Assert.Equal(lives, Scene.infinite.infiniteModeCurrentLives);
        }
        Assert.Equal(2, Persistence.GetBestInfiniteRound());
        Press(Right, 3);
        Assert.Equal(LiftScreen.LevelSelect, Scene.screen);
        Assert.False(Scene.stage.livesIndicators.gameObject.activeSelf);
        var (right, left) = (Scene.stage.barbell.p1, Scene.stage.barbell.p2);
        // Back among the levels, both outer collars have to stand at their first position again,
        // not where the plates of the run had pushed them.
        Assert.Equal(
            (right.collarOuterXPos[0], left.collarOuterXPos[0]),
            (right.collarOuter.localPosition.X, left.collarOuter.localPosition.X)
        );
        Press(Key.Left, 0.5);
        Press(Right, 3);
        // The 1 is the opacity of the player indicators: a normal level after an endless run has
        // to show them in full again.
        Assert.Equal((LiftScreen.Gameplay, 1), (Scene.screen, Scene.stage.playerIndicators.alpha));
    }

    [Fact]
    public void Secret_steps_among_the_levels_let_a_dog_lift()
    {
        Start(GC.SceneRozezoZideruzedori);
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(Scene.levels.Length);
        scnBase.GoToRozezoZideruzedori();
        Game.Frame();
        Hold();
        // The order of these 16 steps is the secret. They follow each other quickly, 0.05 seconds
        // apart.
        foreach (var step in "LLRRLRLRLLLRRRLR")
            Press(step == 'L' ? Key.Left : Key.Right, 0.05);
        Assert.True(Scene.DogMode);
        Press(Right, 3);
        SkipTalk();
        Press(Right, 0.1);
        // The sounds played are recorded, so the lift is recognised by the name of its note.
        Assert.Contains(Audio.Notes, static note => note.Name == "sndLiftDogHigh");
    }

    [Fact]
    public void The_metronome_ticks_as_often_as_there_are_plates()
    {
        Start(GC.SceneRozezoZideruzedori);
        Persistence.SetRozezoZideruzedoriLastLevelUnlocked(6);
        scnBase.GoToRozezoZideruzedori();
        Game.Frame();
        Hold();
        SkipTalk();
        // Notes from before the metronome was switched on are left out by their count.
        var before = Audio.Notes.Count;
        // The second option of the pause menu switches the metronome. The right button chooses it,
        // and Escape goes back to the lift.
        Press(Key.Escape, Key.Right);
        Press(Right, 0.1);
        // A bar of four beats at 220 lasts 1.09 seconds, so this waits for four bars and a little
        // more. With two plates on the right that gives about 8 ticks, hence 7 to 9.
        Press(Key.Escape, 4 * 60.0 / 220 * 4 + 0.2);
        var ticks = Audio.Notes.Skip(before).Where(static note => note.Name.StartsWith("sndLiftTick", StringComparison.Ordinal)).ToArray();
        var right = ticks
            .Where(static note => note.Name.EndsWith("Right", StringComparison.Ordinal))
            .Select(static note => note.Time)
            .ToArray();
        var left = ticks
            .Where(static note => note.Name.EndsWith("Left", StringComparison.Ordinal))
            .Select(static note => note.Time)
            .ToArray();
        Assert.InRange(right.Length, 7, 9);
        // Each side divides the bar by its plates: two give a tick every 0.545 seconds, three on
        // the left every 0.364. Comparing neighbouring ticks leaves open when the first one falls.
        Assert.All(right.Zip(right.Skip(1)), static pair => Assert.Equal(60 / 220.0 * 4 / 2, pair.Second - pair.First, 4));
        Assert.All(left.Zip(left.Skip(1)), static pair => Assert.Equal(60 / 220.0 * 4 / 3, pair.Second - pair.First, 4));
    }

    /// <summary>Each start has an audio source of its own, which goes after the sound.</summary>
    [Fact]
    public void The_other_back_end_schedules_to_the_sample_too()
    {
        Start(GC.SceneRozezoZideruzedori);
        var sound = new RWSoundHandler_EngineAudio(Scene);
        sound.Setup(AudioManager.Instance!.FindOrLoadAudioClip("sndLiftTickLeft"), volume: 1, pan: 0, Scene.transform);
        var first = Audio.Time + 0.5;
        sound.Schedule(first);
        // 0.1234 seconds are 7.4 frames at 60 a second, so a start rounded to whole frames would
        // miss the four decimals compared below.
        sound.Schedule(first + 0.1234);
        Wait(1);
        var times = Audio.Notes.Where(static note => note.Name == "sndLiftTickLeft").Select(static note => note.Time).ToArray();
        Assert.Equal(first, times[0], 4);
        Assert.Equal(first + 0.1234, times[1], 4);
        Wait(1);
        Assert.Empty(sound.activeAudioSources);
        // This start is taken back before its time comes, so the count of notes stays at 2.
        sound.Schedule(Audio.Time + 0.5);
        sound.Unschedule();
        Wait(1);
        Assert.Equal(2, Audio.Notes.Count(static note => note.Name == "sndLiftTickLeft"));
    }

    /// <summary>
    /// On a new save this leads straight into the first level, with its talk still open.
    /// </summary>
    private void Begin()
    {
        Start(GC.SceneRozezoZideruzedori);
        Hold();
    }

    /// <summary>Holds both buttons until the hall is open.</summary>
    private void Hold()
    {
        // The title needs a moment before it takes the buttons, and they are held well beyond a
        // tap.
        Wait(1.2);
        InputFeed.KeyDown(Left);
        InputFeed.KeyDown(Right);
        Wait(2.2);
        InputFeed.KeyUp(Left);
        InputFeed.KeyUp(Right);
        Wait(0.8);
    }

    private void SkipTalk()
    {
        // Escape skips a talk but would open the pause menu outside of one, so the wait lets the
        // talk end before the loop asks again.
        while (Scene.DialoguePlaying)
            Press(Key.Escape, 1.2);
        Wait(1.2);
    }

    /// <summary>Lifts both sides together, a little faster than the metronome.</summary>
    private void Lift()
    {
        SkipTalk();
        // The metronome's bar lasts 60 / bpm * 4 seconds and has one press for each plate; the
        // last divisor makes it a fifth faster. With 220 beats and two plates that is 1.09 / 2 /
        // 1.2 = 0.45 seconds. The plates of the first player set the pace for both sides.
        var interval = 60 / Scene.CurrentLevel.bpm * 4 / Scene.CurrentLevel.player1Weight / 1.2;
        // The limit of 40 presses ends a lift that never succeeds, which then fails at the check
        // below.
        for (var presses = 0; presses < 40 && !Scene.ShowingScore; presses++)
        {
            InputFeed.KeyDown(Left);
            InputFeed.KeyDown(Right);
            Wait(interval / 2);
            InputFeed.KeyUp(Left);
            InputFeed.KeyUp(Right);
            Wait(interval / 2);
        }
        Assert.True(Scene.ShowingScore);
        Wait(2);
    }

    /// <summary>
    /// Ends any talk about the score first, then closes the score with the right button, so it has
    /// to follow a finished lift.
    /// </summary>
    private void Dismiss()
    {
        SkipTalk();
        Press(Right, 2);
    }

    [Fact]
    public void Changes_of_the_page_are_as_bright_as_the_player_wants_flashes()
    {
        Begin();
        Persistence.SetFlashIntensity(10);
        Scene.Flash(null);
        Wait(0.4);
        // Red alone is read as the measure of brightness, and at this low setting it has to stay
        // at 0.2 or below.
        Assert.InRange(GameObject.Find("Flash")!.GetComponentInChildren<Image>()!.color.r, 0, 0.2f);
    }

    [Fact]
    public void The_help_key_tells_how_to_lift_also_after_a_pause_and_a_failed_lift()
    {
        Begin();
        Narration.ForceNarrationOn(feedback: false);
        SkipTalk();
        AssertTold();
        Press(Key.Escape, 1);
        Press(Key.Escape, 1);
        AssertTold();
        // Two presses on the left alone lose the lift, and the help has to answer in that state
        // too.
        Press(Left);
        Press(Left);
        Assert.True(Game.Until(static () => Scene.gameState == scnRozezoZideruzedori.GameState.NoLift, 2));
        AssertTold();

        void AssertTold()
        {
            Press(Key.F1);
            // Looks at the last words spoken, so nothing else may speak between the key and this
            // check.
            Assert.Contains("until both are at the top", Speech.Spoken[^1], StringComparison.Ordinal);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_only_taps_begins_with_a_tap_on_each_side(bool hasPlayedLevel)
    {
        Start(GC.SceneRozezoZideruzedori);
        Persistence.SetTapsOnly(true);
        // This static setting stands for a level played before. With either value the title has to
        // follow the saved choice.
        scnGame.tapsOnly = hasPlayedLevel;
        Wait(1.2);
        // A tap can be shorter than a frame.
        InputFeed.KeyDown(Left);
        InputFeed.KeyUp(Left);
        Wait(0.6);
        Press(Right, 3);
        Assert.Equal(LiftScreen.Gameplay, Scene.screen);
    }

    [Fact]
    public void A_lift_pauses_when_another_window_takes_the_keyboard()
    {
        Begin();
        SkipTalk();
        // One frame after the loss of focus has to be enough for the pause, without any key.
        Game.Focus(false);
        Game.Frame();
        Assert.True(Scene.paused);
    }
}
