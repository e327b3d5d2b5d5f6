/*
 * Plays lessons with typical mistakes, such as late, early, missing or too many presses, and
 * checks by the knot of the main dialogue, the status text or the scene how the game answers. Many
 * tests poll through play.Until, whose condition also does the pressing: it dismisses talks,
 * schedules one press for each new beat and says when to stop. Says and DismissTalk both read the
 * static ZVInk.mainDialogue, so they follow whatever talk is current. Flags set inside a loop keep
 * what may be gone when the loop ends.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.StoryLevels;

/// <summary>What lessons say to those who can't do it yet.</summary>
public class LessonTests
{
    /// <summary>
    /// Seconds after the inputTime of a beat, for presses that the lesson should take as too late.
    /// </summary>
    private const double Late = 0.12;

    [Fact]
    public void After_a_lesson_that_is_skipped_as_it_begins_the_level_waits_for_its_first_press()
    {
        using var play = new Play(nameof(Level.Intro));
        scnBase.GoToLevel(nameof(Level.Intimate), loadGameScene: true, attemptToLoadTutorial: true);
        Assert.True(play.Until(() => play.Scene is { levelIdentifier: nameof(Level.Tutorial_2), startTheGameCalled: true }, 20));
        play.Scene.TogglePauseGame();
        play.Scene.WinLevel();
        Assert.True(play.Until(() => play.Scene is { levelIdentifier: nameof(Level.Intimate), levelFinishedLoading: true }, 20));
        // The condition never holds, so this only lets two seconds pass, in which a level that
        // starts by itself would show.
        play.Until(static () => false, 2);
        Assert.False(play.Scene.startTheGameCalled);
    }

    [Fact]
    public void In_the_cellar_whoever_presses_on_every_beat_is_told_to_leave_six_alone()
    {
        using var play = new Play(nameof(Level.Intro));
        var frames = 0;
        Assert.True(PressUntil("EveryBeat"));
        // Who goes on like that presses too early at each seventh beat, but not because of a wrong calibration.
        Assert.True(PressUntil("tutorial1Miss"));
        // Either knot ends the wait, so the next line fails if the lesson blames the calibration
        // before it repeats its advice.
        PressUntil("EveryBeat", "AlwaysEarly");
        Assert.True(Says("EveryBeat"));

        bool PressUntil(params string[] knots) =>
            play.Until(
                () =>
                {
                    // Three presses a second
                    if (++frames % 20 == 0)
                        play.Tap(Play.P1);
                    return knots.Any(Says);
                },
                120
            );
    }

    [Fact]
    public void In_the_cellar_whoever_presses_once_a_bar_is_not_told_to_leave_six_alone()
    {
        using var play = new Play(nameof(Level.Intro));
        const int MissedSevens = 10;
        // Add is true only for a beat that is new, so each beat gets one press. Where is lazy and
        // adds a beat just before the loop handles it, so seen.Count is the number of that beat: 1
        // for the first, which is pressed late, 2 for the second, which is pressed a beat early.
        var seen = new HashSet<Beat>();
        var isOver = play.Until(
            () =>
            {
                DismissTalk(play);
                // The first and the last press are late. All others come one beat too early, where they count for nothing.
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime) + (seen.Count is 1 or MissedSevens ? Late : -60 / Lesson.BPM));
                // The eleventh beat ends the run, after presses for ten; EveryBeat ends it sooner
                // and makes the last assertion fail.
                return Says("EveryBeat") || seen.Count > MissedSevens;
            },
            200
        );
        Assert.True(isOver);
        Assert.False(Says("EveryBeat"));
    }

    [Fact]
    public void In_the_cellar_no_beat_comes_while_somebody_reads_what_helps()
    {
        using var play = new Play(nameof(Level.Intro));
        var seen = new HashSet<Beat>();
        var isHelped = play.Until(
            () =>
            {
                DismissTalk(play);
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime) + Late);
                return Says("tutorial1Miss");
            },
            120
        );
        Assert.True(isHelped);
        // Stops at the first beat or at the end of the talk, whichever comes first. A beat that
        // comes during the talk is therefore still in the list for the assertion, as would be a
        // missed one that was never removed.
        play.Until(() => !Says("tutorial1Miss") || play.Scene.beats.Count > 0, 20);
        Assert.Empty(play.Scene.beats);
    }

    [Fact]
    public void In_the_cellar_whoever_misses_the_fourth_seven_gets_it_again_and_hears_what_comes_next()
    {
        using var play = new Play(nameof(Level.Intro));
        var seen = new HashSet<Beat>();
        var isHelped = false;
        play.Until(
            () =>
            {
                DismissTalk(play);
                // Only the beat that raises seen.Count to 4 gets 0.12 seconds of delay; the three
                // before it and those after it are pressed on time.
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime) + (seen.Count == 4 ? Late : 0));
                isHelped |= Says("tutorial1Miss");
                return Says("tutorial4") || Says("tutorial5");
            },
            200
        );
        Assert.True(isHelped);
        // The loop also ends at tutorial5, so a lesson that skips tutorial4 fails here at once and
        // not after 200 seconds.
        Assert.True(Says("tutorial4"));
    }

    [Fact]
    public void In_the_cellar_whoever_is_always_late_is_sent_to_the_alarm_clock_and_comes_back_to_the_lesson()
    {
        using var play = new Play(nameof(Level.Intro));
        var seen = new HashSet<Beat>();
        var isSent = play.Until(
            () =>
            {
                // This knot is left open, since a press could end it before the check below sees
                // it.
                if (!Says("AlwaysLate"))
                    DismissTalk(play);
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime) + Late);
                return Says("AlwaysLate");
            },
            200
        );
        Assert.True(isSent);
        // Counts the beats that have appeared: the verdict must not come before the third nor
        // after the sixth.
        Assert.InRange(seen.Count, 3, 6);
        play.Until(
            () =>
            {
                DismissTalk(play);
                return scnBase.instance is scnCalibration;
            },
            30
        );
        play.Tap(Key.Escape);
        Assert.True(play.Until(static () => Says("part1_AGAIN"), 20));
    }

    [Fact]
    public void In_the_cellar_whose_calibration_lets_no_press_count_is_sent_to_the_alarm_clock()
    {
        using var play = new Play(nameof(Level.Intro));
        const float Calibration = 0.6f;
        ZVCalibration.calibration_i = Calibration;
        var seen = new HashSet<Beat>();
        var isSent = play.Until(
            () =>
            {
                DismissTalk(play);
                // With a calibration of 0.6 a beat at 10.0 seconds gets its press at 9.4, so the
                // whole offset lies between them.
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime) - Calibration);
                return Says("AlwaysEarly");
            },
            200
        );
        Assert.True(isSent);
        Assert.InRange(seen.Count, 3, 6);
    }

    [Fact]
    public void Whoever_alone_presses_for_two_reads_how_to_play_alone()
    {
        using var play = new Play(nameof(Level.OrientalTechno), settings: "switcherTwoPlayer=1");
        var request = play.Scene.statusText.text;
        // The press of P2 breaks the row of P1, so after these four taps P1 has only two in a row
        // and the text stays. The tap after them is the third in a row and brings the advice; the
        // next one of P2 takes it back.
        foreach (var key in (Key[])[Play.P1, Play.P2, Play.P1, Play.P1])
            play.Tap(key);
        Assert.Equal(request, play.Scene.statusText.text);
        play.Tap(Play.P1);
        Assert.Equal(ZVString.Get("status.beginLevelAlone"), play.Scene.statusText.text);
        play.Tap(Play.P2);
        Assert.Equal(request, play.Scene.statusText.text);
    }

    [Theory]
    [InlineData(nameof(Level.CareLess))]
    [InlineData(nameof(Level.Classy))]
    [InlineData(nameof(Level.DistantDuet))]
    [InlineData(nameof(Level.Freezeshot))]
    [InlineData(nameof(Level.Heldbeats))]
    [InlineData(nameof(Level.Intimate))]
    [InlineData(nameof(Level.Intro))]
    [InlineData(nameof(Level.KnowYou))]
    [InlineData(nameof(Level.Lofi))]
    [InlineData(nameof(Level.RivarRave))]
    [InlineData(nameof(Level.Steinway))]
    [InlineData(nameof(Level.SVT))]
    public void Two_players_read_in_each_lesson_which_of_them_presses(string level)
    {
        using var play = new Play(level, settings: ["switcherTwoPlayer=1", "switcherLoadTutorial=1"]);
        var isTold = play.Until(
            () =>
            {
                DismissTalk(play);
                return play.Scene.statusText.text.StartsWith(ZVString.Get("rankscreen.playerOne"), StringComparison.OrdinalIgnoreCase);
            },
            60
        );
        Assert.True(isTold);
    }

    [Fact]
    public void After_a_lost_pad_both_players_read_that_they_share_the_other_one()
    {
        using var play = new Play(nameof(Level.OrientalTechno), settings: "switcherTwoPlayer=1");
        Pad[] pads = [InputFeed.ConnectPad("One"), InputFeed.ConnectPad("Two")];
        play.Begin().RunTo(2);
        // The second pad is pressed and released, with a frame for each, so that it has been in
        // use before it is lost.
        InputFeed.PadDown(pads[1], PadButton.South);
        play.Frame();
        InputFeed.PadUp(pads[1], PadButton.South);
        play.Frame();
        InputFeed.DisconnectPad(pads[1]);
        play.Until(() => play.Scene.paused, 1);
        Assert.True(play.Scene.paused);
        // The call toggles, so it resumes only because the lost pad has paused the game; the
        // assertion before makes sure of that.
        play.Scene.TogglePauseGame();
        play.Frame();
        play.Frame();
        Assert.Equal(ZVString.Get("status.sharedPad"), play.Scene.statusText.text);
    }

    [Theory]
    [InlineData(nameof(Level.Intro), "EveryBeat")]
    [InlineData(nameof(Level.Tutorial_1), "expoTwoPlayerEveryBeat")]
    public void Presses_in_the_pause_menu_are_none_on_the_beats(string lesson, string complaint)
    {
        using var play = new Play(lesson);
        var begins = play.Until(
            () =>
            {
                DismissTalk(play);
                return play.Scene.beats.Count > 0;
            },
            120
        );
        Assert.True(begins);
        play.Scene.TogglePauseGame();
        play.Until(static () => false, 0.5);
        // The presses are for a switch on another page.
        PauseMenu.inputsLocked = true;
        for (var i = 0; i < 10; i++)
        {
            play.Tap(Play.P1);
            play.Until(static () => false, 0.1);
        }
        play.Scene.TogglePauseGame();
        // Until returns true as soon as the complaint is heard, so false means that half a second
        // after the pause went by without it.
        Assert.False(play.Until(() => Says(complaint), 0.5));
    }

    [Fact]
    public void A_late_press_gets_help_once_and_the_lesson_goes_back_to_its_instruction()
    {
        using var play = new Play(nameof(Level.Tutorial_OneshotIntro));
        // Stays true until two beats have been seen, since it is set anew after the presses of
        // each check: the first two presses are late, the third is on time.
        var isLate = true;
        var helped = 0;
        var bars = new List<int>();
        var seen = new HashSet<Beat>();
        var wasHelping = false;
        play.Until(
            () =>
            {
                DismissTalk(play);
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime) + (isLate ? Late : 0));
                var helps = Says("FirstMiss");
                // Counts only the change from no help to help, as a talk lasts for many checks;
                // two separate talks would give 2.
                if (helps && !wasHelping)
                    helped++;
                wasHelping = helps;
                // The second press is late as well.
                isLate = seen.Count < 2;
                // Notes a bar only when it differs from the last one, so a jump back shows up.
                // LastOrDefault gives 0 for an empty list, so a leading bar 0 isn't noted.
                if (bars.LastOrDefault() != play.Clock.barNumberUpdateOnBar)
                    bars.Add(play.Clock.barNumberUpdateOnBar);
                return Says("Interlude1");
            },
            120
        );
        Assert.Equal(1, helped);
        // Bar 3 comes again after bar 4: that is the way back to the instruction. Entries after
        // the sixth may be anything.
        Assert.Equal([1, 2, 3, 4, 3, 4], bars.Where(static bar => bar > 0).Take(6));
        Assert.True(Says("Interlude1"));
    }

    [Fact]
    public void A_patient_who_speaks_keeps_the_face_of_the_line_until_it_is_over()
    {
        using var play = new Play(nameof(Level.Tutorial_OneshotIntro));
        var seen = new HashSet<Beat>();
        var isPraised = play.Until(
            () =>
            {
                DismissTalk(play);
                foreach (var beat in play.Scene.beats.Where(seen.Add))
                    play.PressAt(play.Since(beat.inputTime));
                return Says("FirstHitPerfect");
            },
            120
        );
        Assert.True(isPraised);
        var face = play.Scene.rows[1].ent!.character.customAnimation;
        play.RunTo(play.Now + 2);
        Assert.True(Says("FirstHitPerfect"));
        Assert.Equal(GC.HappyExpression, face.currentClip!.name);
        Assert.True(play.Until(static () => !ZVInk.mainDialogue!.visible, 5));
        Assert.NotEqual(GC.HappyExpression, face.currentClip!.name);
    }

    [Theory]
    [InlineData(nameof(Level.Tutorial_OneshotIntro))]
    [InlineData(nameof(Level.Tutorial_EighthDelay))]
    public void The_press_follows_set_as_set_follows_get(string lesson)
    {
        using var play = new Play(lesson).Begin();
        var isDue = play.Until(
            () =>
            {
                DismissTalk(play);
                return Clicks().Length == 2;
            },
            60
        );
        Assert.True(isDue);
        var clicks = Clicks();
        // Get, set and press must be evenly spaced: with clicks at 10.0 and 10.5 seconds the first
        // beat is due at 11.0, give or take a millisecond.
        Assert.Equal(clicks[1] - clicks[0], play.Scene.beats[0].inputTime - clicks[1], 0.001);

        static double[] Clicks() =>
            [.. Audio.Notes.Where(static n => n.Name.EndsWith("sndClickMid", StringComparison.Ordinal)).Select(static n => n.Time)];
    }

    [Theory]
    [InlineData(nameof(Level.CareLess))]
    [InlineData(nameof(Level.Classy))]
    [InlineData(nameof(Level.Freezeshot))]
    [InlineData(nameof(Level.Heldbeats))]
    [InlineData(nameof(Level.KnowYou))]
    [InlineData(nameof(Level.RivarRave))]
    [InlineData(nameof(Level.Steinway))]
    public void A_lesson_that_is_a_chart_helps_after_a_miss_and_leads_to_its_level(string level)
    {
        using var play = new Play(nameof(Level.Intro));
        scnBase.GoToLevel(level, loadGameScene: true, attemptToLoadTutorial: true);
        Assert.True(play.Game.Until(() => IsIn(level + "Tutorial", LevelType.Tutorial), 10));
        // Nobody presses here, so the beats of the player are missed. The talk is gone by the time
        // the level is loaded, so the flag has to remember the help.
        var hasHelped = false;
        var leaves = play.Game.Until(
            () =>
            {
                // One of them has a single talk, which remembers that it helped.
                if (ZVInk.mainDialogue is { isPlaying: true } talk)
                    hasHelped |= talk.currentKnot.EndsWith("_missed", StringComparison.Ordinal) || talk.story!.Variables["helped"] is true;
                return IsIn(level, LevelType.Regular);
            },
            90
        );
        Assert.True(leaves);
        Assert.True(hasHelped);

        // False as long as no game scene or level is there, so it can be polled during the change
        // of scenes. The type has to fit as well as the name.
        static bool IsIn(string level, LevelType type) =>
            scnGame.instance is { currentLevel: { } current } scene && scene.levelIdentifier == level && current.levelType == type;
    }

    [Theory]
    [InlineData(Rank.NotFinished, PauseContentName.Continue)]
    [InlineData(Rank.D, PauseContentName.Skip)]
    public void Whoever_pauses_a_lesson_before_a_level_he_has_played_can_skip_it_at_once(int rank, PauseContentName selected)
    {
        using var play = new Play(nameof(Level.Tutorial_Oneshot));
        // The rank of SVT, the level this lesson leads to, decides which entry the menu selects: D
        // counts as played, NotFinished doesn't.
        Persistence.SetLevelRank(Level.SVT, rank, force: true);
        play.Tap(Key.Escape);
        play.Until(static () => false, 1);
        Assert.Equal(selected, Selected());

        // A pad that drops out is no reason to skip it.
        play.Tap(Key.Escape);
        play.Until(static () => false, 1);
        play.Scene.PauseForLostDevice();
        play.Until(static () => false, 1);
        Assert.Equal(PauseContentName.Continue, Selected());

        PauseContentName Selected() => play.Scene.pauseMenu.currentMode!.CurrentContentData.name;
    }

    /// <summary>The teacher stops waiting for a first press and points at the button.</summary>
    [Fact]
    public void Whoever_presses_nothing_at_first_gets_one_bed_and_no_talk_twice()
    {
        using var play = new Play(nameof(Level.Tutorial_1));
        var talks = new List<string>();
        var bedCameEarly = false;
        play.Until(
            () =>
            {
                var dialogue = ZVInk.mainDialogue!;
                // Notes a knot only when it differs from the last one, so a talk that plays for
                // many checks is listed once, but one that returns later is listed again.
                if (dialogue.isPlaying && talks.LastOrDefault() != dialogue.currentKnot)
                    talks.Add(dialogue.currentKnot);
                // While expoTwoPlayer1 plays, no row may have its ent yet; a single check that
                // finds one is enough to fail.
                bedCameEarly |= Says("expoTwoPlayer1") && play.Scene.rows.Count(static row => row.ent is not null) > 0;
                return Says("expoTwoPlayer01Nurse");
            },
            60
        );
        Assert.Equal(["expoTwoPlayer0", "expoTwoPlayer0NoInput", "expoTwoPlayer1", "expoTwoPlayer01Nurse"], talks);
        Assert.False(bedCameEarly);
    }

    [Fact]
    public void A_pause_in_the_last_moment_of_a_lesson_holds_and_whoever_quits_has_left()
    {
        using var play = new Play(nameof(Level.Tutorial_DistantDuet)).Begin();
        var lesson = play.Scene;
        Lesson.WheelIn(RowType.Classic, 1);
        new Lesson(lesson.currentLevel, "diaTutorialDistantDuet").Leave();
        play.Until(static () => false, 0.5);
        lesson.TogglePauseGame();
        // The pause has to hold back the leaving for three seconds; the condition would be true as
        // soon as another scene, or none, were current.
        Assert.False(play.Until(() => scnBase.instance != lesson, 3));
        lesson.Quit();
        Assert.True(play.Until(() => scnBase.instance is { } scene && scene != lesson, 20));
        Assert.Null(scnGame.instance);
    }

    [Fact]
    public void The_lesson_names_the_button_in_the_language_that_was_chosen_meanwhile()
    {
        using var play = new Play(nameof(Level.Intro));
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        Assert.True(
            play.Until(
                () =>
                {
                    DismissTalk(play);
                    return play.Scene.beats.Count > 0;
                },
                120
            )
        );
        // The name is looked up after the change of language, so a story that still held the
        // earlier name would differ.
        Assert.Equal(ZVString.Get("dialogue.P1ControlName"), ZVInk.mainDialogue!.story!.Variables["P1ControlName"]);
    }

    [Fact]
    public void A_level_asks_for_its_first_press_in_the_language_that_was_chosen_in_a_pause()
    {
        using var play = new Play(nameof(Level.OrientalTechno));
        Persistence.SetLevelToHelpWith(nameof(Level.OrientalTechno));
        play.Scene.TogglePauseGame();
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        play.Scene.Localize();
        play.Scene.TogglePauseGame();
        // Both texts are looked up after the change to German, so one left in the earlier language
        // fails.
        Assert.Equal(ZVString.Get("status.beginLevelInstructions"), play.Scene.statusText.text);
        Assert.Contains(GameObject.FindComponents<Text>(), static text => text.text == ZVString.Get("status.advice.EasierButton"));
    }

    /// <summary>
    /// False without a main dialogue and after a talk has ended, even if currentKnot still holds
    /// its name.
    /// </summary>
    private static bool Says(string knot) => ZVInk.mainDialogue is { isPlaying: true } dialogue && dialogue.currentKnot == knot;

    /// <summary>Talks before the lesson wait for a press.</summary>
    private static void DismissTalk(Play play)
    {
        // Only talks of type Active get a press, and only on each 60th frame, about once a second.
        // A press during other talks could count for a beat and spoil what the test measures.
        if (ZVInk.mainDialogue is { isPlaying: true, type: ZVInkType.Active } && Time.frameCount % 60 == 0)
            play.Tap(Play.P1);
    }
}
